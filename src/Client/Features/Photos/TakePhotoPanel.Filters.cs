namespace Vela.Client;

public sealed partial class TakePhotoPanel // who is in the picture
{
    public static bool bShowName { get; private set; }
    /// <summary>Whom the role is married to.</summary>
    public static bool bShowMarried { get; private set; }
    public static bool bShowGuild { get; private set; }
    public static bool bShowFriend { get; private set; }
    /// <summary>Players who are none of these.</summary>
    public static bool bShowOther { get; private set; }
    /// <summary>Villagers and beasts.</summary>
    public static bool bShowNpc { get; private set; }
    /// <summary>What is far away is to be blurred. No effect does that yet.</summary>
    public static bool bShowDOF { get; private set; }

    UIToggle Choice(int number) => Child<UIToggle>("Toggle" + number);

    void InitFilters()
    {
        BindFilter(1, static on => bShowMarried = on);
        BindFilter(3, static on => bShowGuild = on);
        BindFilter(4, static on => bShowFriend = on);
        BindFilter(5, static on => bShowOther = on);
        BindFilter(6, static on => bShowNpc = on);
        BindToggle(Choice(2), on =>
        {
            bShowName = on;
            SetPlayerHeadPanel(on);
        });
        BindToggle(Choice(9), static on => bShowDOF = on);
    }

    void BindFilter(int number, Action<bool> set) => BindToggle(Choice(number), on =>
    {
        set(on);
        SetObjectsState(false);
    });

    /// <summary>Each digit is a choice: whom the role is married to, names, the guild, friends. The rest begins anew each time.</summary>
    void ReadFilters()
    {
        var stored = Config.GetTakePhoto();
        (bShowMarried, bShowName, bShowGuild, bShowFriend) = (stored / 1000 == 1, stored / 100 % 10 == 1, stored / 10 % 10 == 1, stored % 10 == 1);
        (bShowOther, bShowNpc, bShowDOF) = (false, false, false);
        foreach (var (number, on) in (ReadOnlySpan<(int, bool)>)
            [(1, bShowMarried), (2, bShowName), (3, bShowGuild), (4, bShowFriend), (5, false), (6, false), (7, true), (9, false)])
            Choice(number).SetIsOnSilently(on);
    }

    static void SaveFilters() =>
        Config.SaveTakePhoto((bShowMarried ? 1000 : 0) + (bShowName ? 100 : 0) + (bShowGuild ? 10 : 0) + (bShowFriend ? 1 : 0));

    /// <param name="b">All are seen again; otherwise those who are wanted.</param>
    public void SetObjectsState(bool b)
    {
        foreach (var ident in ObjectManager.mObjects.mList)
            if (ObjectManager.mObjects[ident] is var o and not CRoleObject)
                ObjectManager.ObjAddOrRemoveTakePhoto(o, b);
        foreach (var figure in SpecialCullingManager.taskNpcDic.Values)
            figure.ins.Alive()?.SetActive(b || bShowNpc);
        GameSceneManager.scene?.SetCameraCullMask(b || bShowNpc, GameLayer.Mask_SkillEffect);
        if (!b)
            SetPlayerHeadPanel(bShowName);
    }

    static void SetPlayerHeadPanel(bool show) => Plates.Alive()?.RefreshTakePhoto(show);
}
