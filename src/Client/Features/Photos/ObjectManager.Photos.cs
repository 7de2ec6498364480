namespace Vela.Client;

public static partial class ObjectManager
{
    /// <summary>Shows somebody again, or with <paramref name="bShow"/> false only if the player wants such people in the picture.</summary>
    public static void ObjAddOrRemoveTakePhoto(CGameObject? cObj, bool bShow)
    {
        // Who is too far away or not there at this point of the story doesn't come into view by this.
        if (cObj?.mDynamicUnit is not { visible: true } body || body.ins.Alive() is not { } root)
            return;
        var isSeen = (bShow || IsWantedInPhoto(cObj)) && body.activeJudgeListener?.Invoke() != false;
        root.SetActive(isSeen);
        cObj.mFalun.Alive()?.SetActive(isSeen && !body.isSneak); // turns behind the back, and hangs on nobody
    }

    /// <summary>Somebody comes into view while the player takes pictures.</summary>
    internal static void ComeIntoPhoto(CGameObject o)
    {
        ObjAddOrRemoveTakePhoto(o, false);
        UIManager.GetPanelScript<PlayerHeadPanel>()?.ShowInfo(o.mstrIdent);
    }

    static bool IsWantedInPhoto(CGameObject o)
    {
        if (o is not CPlayerObject)
            return o is CNpcObject && TakePhotoPanel.bShowNpc;
        if (mRole is not { } role)
            return false;
        var isMarried = o.Name.Length > 0 && o.Name == role.marryName;
        var isInGuild = o.mstrGuildName.Length > 0 && o.mstrGuildName == role.mstrGuildName;
        var isFriend = role.friendRecord.TryGetMyFriend(o.Name) is not null;
        return isMarried && TakePhotoPanel.bShowMarried || isInGuild && TakePhotoPanel.bShowGuild || isFriend && TakePhotoPanel.bShowFriend
            || !isMarried && !isInGuild && !isFriend && TakePhotoPanel.bShowOther;
    }
}
