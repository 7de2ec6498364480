namespace Vela.Client;

public partial class PlayerHeadPanel // which plates may be seen: of each kind, and in pictures that the player takes
{
    /// <summary>Monsters and villagers, other players, the role itself.</summary>
    public enum HeadInfoType { Other, Player, MainRole }

    const int All = 15;

    /// <summary>A bit for each kind that may be seen.</summary>
    int showHeadState = All;
    bool _takesPhoto, bRPShow;
    /// <summary>Whose bars come back after the picture.</summary>
    readonly List<string> _withBars = [];

    HeadInfoType KindOf(HeadInfoItem plate) => plate == roleHeadInfo ? HeadInfoType.MainRole : plate is PlayerHeadInfoItem ? HeadInfoType.Player : HeadInfoType.Other;

    public bool GetHIShowActive(HeadInfoType type) => (showHeadState & 1 << (int)type) != 0;

    public void SetHeadInfoActive(HeadInfoType type, bool show)
    {
        if (GetHIShowActive(type) == show)
            return;
        showHeadState ^= 1 << (int)type;
        RefreshHeadInfo(type);
    }

    public void SetAllHIAvtive(bool main, bool player, bool other)
    {
        SetHeadInfoActive(HeadInfoType.MainRole, main);
        SetHeadInfoActive(HeadInfoType.Player, player);
        SetHeadInfoActive(HeadInfoType.Other, other);
    }

    public void RefreshHeadInfo(HeadInfoType type)
    {
        foreach (var plate in allNames.Values)
            if (plate != null && KindOf(plate) == type)
                RefreshItemActive(plate, show: true);
    }

    /// <summary>All are seen again, as after a picture was taken.</summary>
    public void ResetHeadInfoActive()
    {
        (showHeadState, _takesPhoto) = (All, false);
        for (var type = HeadInfoType.Other; type <= HeadInfoType.MainRole; type++)
            RefreshHeadInfo(type);
        foreach (var ident in _withBars)
            Plate(ident)?.SetHPActive(true);
        _withBars.Clear();
        ReturnItemNames();
    }

    /// <summary>Nothing but names is wanted in a picture, and those only of whom it shows.</summary>
    public void StartTakePhoto()
    {
        _takesPhoto = true;
        HoldItemNames();
        _withBars.Clear();
        foreach (var (ident, plate) in allNames)
        {
            if (plate == null)
                continue;
            if (plate.HasHP)
                _withBars.Add(ident);
            plate.SetHPActive(false);
            plate.ShowTalk(false, "");
        }
        foreach (var npc in npcBroadCast.Keys)
            HideNpcBroadCast(npc);
    }

    public void RefreshTakePhoto(bool show)
    {
        bRPShow = show;
        foreach (var (ident, plate) in allNames)
            RefreshItemActive(plate, show && IsSeen(ident));
    }

    bool CheckTakePhoto(string ident) => !_takesPhoto || bRPShow && IsSeen(ident);

    static bool IsSeen(string ident) => ObjectManager.FindObject(ident)?.mDynamicUnit?.ins.Alive()?.activeSelf == true;
}
