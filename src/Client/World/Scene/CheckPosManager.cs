namespace Vela.Client;

/// <summary>Looks twice a second which places the role has come to or left.</summary>
[OfRole]
public static class CheckPosManager
{
    const string CHECKPOSTIMEKEY = "CheckPosTimeKey";
    const float Period = .5f;

    static readonly List<CheckPos> list = [], Looked = [];

    internal static bool IsLoadingShown => UIManager.GetPanelScript<LoadingPanel>() is { } panel && panel.sceneObject.layer == GameLayer.Layer_UI;

    /// <summary>One for each task and for each NPC is enough.</summary>
    public static void Add(CheckPos check)
    {
        if (check.type == CheckPosType.Task && check.taskId != -1 && Contains(check.taskId) || check.type == CheckPosType.Npc && list.Exists(other => IsSameNpc(check, other)))
            return;
        list.Add(check);
        if (!TimerManager.IsHaveTimer(CHECKPOSTIMEKEY))
            TimerManager.AddTimerRepeat(CHECKPOSTIMEKEY, Period, Look);
    }

    static bool IsSameNpc(CheckPos check, CheckPos other) => check.NPCstrID.Length == 0 ? other.npcID == check.npcID : other.NPCstrID == check.NPCstrID;

    public static void Remove(CheckPos check) => list.Remove(check);

    public static bool Contains(int taskId) => GetCheckPos(taskId) is not null;
    public static CheckPos? GetCheckPos(int taskId) => list.Find(check => check.taskId == taskId);

    /// <summary>That of an NPC: the one that was made for it alone, or else for its kind.</summary>
    public static CheckPos? GetCheckPos(int npcID, string NPCstrID) =>
        list.Find(check => check.NPCstrID.Length > 0 ? check.NPCstrID == NPCstrID : check.npcID == npcID);

    /// <summary>The first place at which the role is.</summary>
    public static CheckPos? NowEnterCheckPos() => list.Find(static check => check.isEnter);

    /// <summary>The first such task for which there is something to do where the role is.</summary>
    public static CheckPos? NowEnterTask(Predicate<int> isMeant) => list.Find(check => check is { isEnter: true, type: CheckPosType.Task } && isMeant(check.taskId));

    /// <summary>The first NPC with this script at which the role is.</summary>
    public static CheckPos? NowEnterCheckPos(string script) => list.Find(check => check.isEnter && NPCManager.GetObjectInfo(script, check.npcID)?.sScript == script);

    /// <summary>Of all at whom the role is, and who have the same button, the one next to it.</summary>
    internal static CheckPos? NowEnterCheckPosWith(string btnName)
    {
        var (place, least, nearest) = (ObjectManager.mRole?.Position ?? default, float.MaxValue, default(CheckPos));
        foreach (var check in list)
        {
            if (!check.isEnter || check.btnName != btnName)
                continue;
            if (Vector3.DistanceSquared(check.targetPos, place) is var far && far < least)
                (least, nearest) = (far, check);
        }
        return nearest;
    }

    /// <summary>The role is elsewhere from one moment to the next, as in another line of the scene.</summary>
    public static void LeaveAll()
    {
        while (NowEnterCheckPos() is { } check)
            check.Leave();
    }

    /// <summary>The role goes.</summary>
    public static void Clear()
    {
        list.Clear();
        TimerManager.Destroy(CHECKPOSTIMEKEY);
    }

    static void Look(Args? args)
    {
        if (ObjectManager.mRole is not { IsRoleReady: true } role)
            return; // nothing can show yet where it is
        var (place, isLoading) = (role.Position, IsLoadingShown);
        Looked.Clear();
        Looked.AddRange(list); // those who are told may add and remove some
        foreach (var check in Looked)
            if (check.sceneId == GameSceneManager.sceneID && list.Contains(check))
                check.Look(place, isLoading);
        role.NameTalker();
        if (list.Count == 0)
            Clear();
    }
}
