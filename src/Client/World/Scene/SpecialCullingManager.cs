namespace Vela.Client;

/// <summary>Decides which figures of <see cref="SceneFuncNpcData"/> stand in the scene now: some are only there during a part of the story or a task.</summary>
[OfRole]
public static partial class SpecialCullingManager
{
    /// <summary>Those that stand in the scene, by their kind.</summary>
    public static Dictionary<int, SpecStaticUnit> taskNpcDic { get; } = [];

    static readonly List<SpecStaticUnit> Statues = [];

    /// <summary>The scene is there, or the story has gone on: some come, and some are no longer there.</summary>
    public static void CreateAllSpecStaticUnit(int sceneId)
    {
        if (GameSceneManager.scene is not { } scene)
            return;
        foreach (var row in SceneFuncNpcData.GetSceneFuncNpcList(sceneId) ?? [])
        {
            if (row.Dynamic == 1)
                continue;
            var (figure, isThere) = (scene.FindFigure(row), CheckMainTask(row.mid));
            if (isThere && !IsTaskNpc(row.mid))
                Rank(row); // also where it has stood on while the player took up a lost line
            if (figure is null && isThere)
                Create(row);
            else if (figure is not null && !isThere)
            {
                scene.RemoveSpecStaticUnit(figure, bForever: true);
                taskNpcDic.Remove(row.mid);
            }
        }
    }

    static void Create(TplSceneFuncNpc row) => taskNpcDic[row.mid] = GameSceneManager.scene!.CreateSpecStaticUnit(row);

    /// <summary>Near some the player sees who fights a boss best.</summary>
    static void Rank(TplSceneFuncNpc row)
    {
        if (row.CheckPos == 1 && FuncNpcData.GetTpl(row.mid) is { } npc)
            AddBossRankChecks(row, npc.CollideRadius);
    }

    static partial void AddBossRankChecks(TplSceneFuncNpc row, float radius);
    static partial void RemoveBossRankChecks(int npcId);

    /// <summary>One that only stands there when it is asked for.</summary>
    /// <param name="npcId">Also the number of its place.</param>
    public static void AddeSpecStaticUnit(int npcId)
    {
        if (SceneFuncNpcData.GetTpl(npcId) is not { Dynamic: 1 } row || row.SceneID != GameSceneManager.sceneID || GameSceneManager.scene is null || taskNpcDic.ContainsKey(row.mid))
            return;
        Rank(row);
        Create(row);
    }

    public static void DelSpecStaticUnit(int npcId)
    {
        if (SceneFuncNpcData.GetTpl(npcId) is not { } row || !taskNpcDic.Remove(row.mid, out var unit))
            return;
        GameSceneManager.scene?.RemoveSpecStaticUnit(unit, bForever: true);
        RemoveBossRankChecks(row.mid);
    }

    public static bool IsTaskNpc(int npcId) => FuncNpcData.GetTpl(npcId) is { } npc && (npc.TaskIDMin != 0 || npc.TaskIDMax != 0);

    /// <summary>Whether somebody is there at this point of the story.</summary>
    public static bool CheckMainTask(int npcId) => FuncNpcData.GetTpl(npcId)?.IsThereDuring(ObjectManager.mRole?.CurMainTask ?? 0) != false;

    /// <summary>Shows or hides all of them.</summary>
    public static void ChangeTaskNpcLayer(bool show)
    {
        foreach (var unit in taskNpcDic.Values)
            unit.ins.Alive()?.SetLayerRecursively(show ? GameLayer.Layer_Monster : GameLayer.Layer_Invisible);
    }

    /// <summary>The players of the highest rank have statues; the server tells how they look.</summary>
    /// <param name="args">Their number, and for each: job, sex, the resources of wing, weapon and clothes, place and direction.</param>
    public static void RefreshWorships(int id, ValueList args, object? context)
    {
        const int valuesEach = 9;
        const float size = 2.5f;
        if (GameSceneManager.scene is not { } scene || args.GetInt32(0, 0) is not (> 0 and var count))
            return;
        foreach (var old in Statues)
            scene.RemoveSpecStaticUnit(old, bForever: true);
        Statues.Clear();
        for (var at = 1; at <= (long)count * valuesEach && at + valuesEach <= args.GetCount(); at += valuesEach) // whatever number is named
        {
            if (RoleConfigData.GetTemplate(args.GetInt32(at + 1, 0), args.GetInt32(at, 0)) is not { } role)
                continue;
            var look = new AssemblerControl.AssembleRoleForCustom();
            look.SetData(AvatarData.GetTpl(role.Avatar));
            (look.wingId, look.weaponId, look.clothId, look.scale) = ((ushort)args.GetInt32(at + 2, 0), (ushort)args.GetInt32(at + 3, 0), (ushort)args.GetInt32(at + 4, 0), size);
            var statue = scene.CreateSpecStaticUnit(new(args.GetFloat(at + 5, 0), args.GetFloat(at + 6, 0), args.GetFloat(at + 7, 0)), look);
            statue.rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, args.GetFloat(at + 8, 0));
            Statues.Add(statue);
        }
    }

    /// <summary>Two who talk face each other.</summary>
    public static void LookAtEachother(int npcId) => TalkView.FaceEachOther(npcId);

    /// <summary>The scene goes, and they with it.</summary>
    public static void RecycleNpcObj()
    {
        taskNpcDic.Clear();
        Statues.Clear();
        TalkView.Forget();
    }
}
