namespace Vela.Client;

public partial class CRoleObject // doors that hold the sides of a battle, and signs that show them the way afterwards
{
    const string BattleGuideTimer = nameof(BattleGuideTimer), DoorRoot = "Prefabs/Other/RoleRoot";
    const float DoorRadius = .5f;

    /// <summary>Those that are open: one that is loaded only now must not stay shut.</summary>
    readonly HashSet<int> _openDoors = [];
    bool _hasLeftDoors;

    /// <summary>What bars the way, by the row's number.</summary>
    public Dictionary<int, DynamicUnit> DynamicList { get; } = [];
    /// <summary>What is seen of the doors. Those that have opened and are still to be seen stay here.</summary>
    public Dictionary<int, BattlePassInfo> effectList { get; } = [];
    public Dictionary<int, SceneObject> guideList { get; } = [];

    /// <summary>Shuts doors, also those that were open: there may be another round.</summary>
    public void StartDoor(List<CampBattlePassTpl> rows)
    {
        foreach (var row in rows)
            if (_openDoors.Remove(row.ID) && effectList.Remove(row.ID, out var open))
                EngineObject.Destroy(open.obj);
        LoadDoor(rows, bClose: false);
        if (GameSceneManager.scene is not { } scene)
            return;
        foreach (var row in rows)
        {
            if (DynamicList.ContainsKey(row.ID))
                continue;
            var bar = DynamicList[row.ID] = scene.CreateDynamicUnit(UtilTools.ParseVector3(row.oriEffectPos), DoorRoot, DoorRadius, uType: 0, float.MaxValue);
            bar.grids = [.. MapCollisionData.GetMapCollistion(row.MapCollisionId) ?? []];
            scene.UpdateCollisionForStatic(bar, true);
        }
    }

    /// <param name="bClose">They are open already.</param>
    public void LoadDoor(List<CampBattlePassTpl> rows, bool bClose)
    {
        foreach (var row in rows)
        {
            if (effectList.ContainsKey(row.ID) || _openDoors.Contains(row.ID))
                continue;
            if (bClose)
                _openDoors.Add(row.ID);
            AssetManager.SpawnAsync(row.EffectPath, row.EffectPath, args => ShowDoor(row, args is [SceneObject door, ..] ? door : null));
        }
    }

    void ShowDoor(CampBattlePassTpl row, SceneObject? door)
    {
        if (door == null)
            return;
        if (_hasLeftDoors || !effectList.TryAdd(row.ID, new() { tpl = row, obj = door }))
        {
            AssetManager.Despawn(door);
            return;
        }
        Place(door, row, OnGround(UtilTools.ParseVector3(row.oriEffectPos)));
        if (_openDoors.Contains(row.ID))
            Open(row.ID);
    }

    static void Place(SceneObject thing, CampBattlePassTpl row, Vector3 at)
    {
        thing.SetActive(true);
        thing.transform.localScale = new(row.EffectXScale, 1, 1);
        thing.transform.localEulerAngles = new(0, row.EffectYRot, 0);
        thing.transform.position = at;
    }

    void Open(int id)
    {
        if (!effectList.TryGetValue(id, out var door) || door.obj == null)
            return;
        if (door.tpl!.EffectAction.Length > 0)
        {
            door.obj.GetInChildren<Animator>()?.Play(door.tpl.EffectAction);
            return;
        }
        EngineObject.Destroy(door.obj);
        effectList.Remove(id);
    }

    /// <summary>Opens all doors.</summary>
    public void OverDoor()
    {
        foreach (var (id, bar) in DynamicList)
        {
            FreeWay(bar);
            _openDoors.Add(id);
            Open(id);
        }
        DynamicList.Clear();
    }

    static void FreeWay(DynamicUnit bar)
    {
        if (bar.scene is not { } scene)
            return;
        scene.UpdateCollisionForStatic(bar, false);
        scene.RemoveDynamicUnit(bar, cache: true, immediately: false);
    }

    /// <summary>Shows the way for the first part of the fight. Told again meanwhile, or too late, the signs go.</summary>
    public void OverGuideEffs(List<CampBattlePassTpl> rows)
    {
        var seconds = battleCountDown - GameConfigManager.GetIntVal("AsuraBattleOverGuideTime");
        if (seconds <= 0 || TimerManager.IsHaveTimer(BattleGuideTimer))
        {
            DestoryBattleGuide();
            return;
        }
        TimerManager.AddDelayTimer(BattleGuideTimer, seconds, _ => DestoryBattleGuide());
        LoadBattleGuide(rows); // signs that are at hand stand there at once
    }

    public void LoadBattleGuide(List<CampBattlePassTpl> rows)
    {
        foreach (var row in rows)
            if (!guideList.ContainsKey(row.ID))
                AssetManager.SpawnAsync(row.EffectPath, row.EffectPath, args =>
                {
                    if (args is not [SceneObject sign, ..])
                        return;
                    if (!TimerManager.IsHaveTimer(BattleGuideTimer) || !guideList.TryAdd(row.ID, sign))
                        AssetManager.Despawn(sign);
                    else
                        Place(sign, row, UtilTools.ParseVector3(row.oriEffectPos));
                });
    }

    public void DestoryBattleGuide()
    {
        TimerManager.Destroy(BattleGuideTimer);
        foreach (var sign in guideList.Values)
            EngineObject.Destroy(sign);
        guideList.Clear();
    }

    /// <summary>The role leaves the scene: nothing of it may stand on in the next one.</summary>
    partial void RemoveDoors()
    {
        _hasLeftDoors = true;
        foreach (var bar in DynamicList.Values)
            FreeWay(bar);
        foreach (var door in effectList.Values)
            EngineObject.Destroy(door.obj);
        DynamicList.Clear();
        effectList.Clear();
        DestoryBattleGuide();
    }
}
