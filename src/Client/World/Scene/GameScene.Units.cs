namespace Vela.Client;

public sealed partial class GameScene // what stands and moves in it
{
    const int dynamicUnitStartCount = 500000; // the numbers below belong to what the scene's files place

    readonly Dictionary<int, GameObjectUnit> unitsMap = [];
    readonly List<StaticUnit> staticUnits = [];
    readonly List<DynamicUnit> dynamicUnits = [], dynamicUnitsCache = [];

    /// <summary>Things that stand still, near the eye.</summary>
    public IReadOnlyList<StaticUnit> StaticUnits => staticUnits;

    public int unitIdCount { get; private set; }
    public int unitCount => unitsMap.Count;

    /// <summary>False when there is one of this number already.</summary>
    public bool AddUnit(GameObjectUnit unit)
    {
        if (!unitsMap.TryAdd(unit.createID, unit))
            return false;
        unit.active = true;
        if (unit is DynamicUnit body)
            dynamicUnits.Add(body);
        else if (unit is StaticUnit thing)
            staticUnits.Add(thing);
        return true;
    }

    public bool RemoveUnit(GameObjectUnit? unit)
    {
        if (unit is null || unitsMap.GetValueOrDefault(unit.createID) != unit)
            return false;
        unitsMap.Remove(unit.createID);
        unit.active = false;
        if (unit is DynamicUnit body)
            dynamicUnits.Remove(body);
        else if (unit is StaticUnit thing)
            staticUnits.Remove(thing);
        return true;
    }

    public bool ContainUnit(GameObjectUnit unit) => unitsMap.ContainsKey(unit.createID);
    public GameObjectUnit? FindUnit(int createID) => unitsMap.GetValueOrDefault(createID);

    /// <summary>A body for something that moves. It shows once the eye is near.</summary>
    /// <param name="dynamiCullingDistance">How far it is seen; at most 0 for as far as usual in this scene.</param>
    public DynamicUnit CreateDynamicUnit(Vector3 position, string prePath, float radius, int uType, float dynamiCullingDistance)
    {
        var id = ++unitIdCount + dynamicUnitStartCount;
        DynamicUnit unit;
        if (dynamicUnitsCache.Count > 0)
        {
            unit = dynamicUnitsCache[^1];
            dynamicUnitsCache.RemoveAt(dynamicUnitsCache.Count - 1);
            unit.Reset(this, position, id, prePath, radius, dynamiCullingDistance);
        }
        else
            unit = new(this, position, id, prePath, radius, dynamiCullingDistance);
        unit.type = uType;
        AddUnit(unit);
        return unit;
    }

    /// <summary>The same, and it shows at once when it is near enough.</summary>
    public DynamicUnit CreateDynamicUnitImmediately(Vector3 position, string prePath, float radius, int uType, float dynamiCullingDistance) =>
        ShowAtOnce(CreateDynamicUnit(position, prePath, radius, uType, dynamiCullingDistance));

    /// <param name="ins">Its root, which stands there already.</param>
    public DynamicUnit CreateDynamicUnitImmediately(SceneObject ins, string prePath, float radius, int uType, float dynamiCullingDistance)
    {
        var unit = CreateDynamicUnit(ins.transform.position, prePath, radius, uType, dynamiCullingDistance);
        unit.ins = ins;
        return ShowAtOnce(unit);
    }

    DynamicUnit ShowAtOnce(DynamicUnit unit)
    {
        unit.viewDistance = MathUtils.Distance2D(eyePos, unit.position);
        if (unit.position.Y > NoHeight)
            unit.position = unit.position with { Y = SampleHeight(unit.position with { Y = eyePos.Y }, interpolation: true) };
        if (!terrainConfig.enableCulling || unit.far > unit.viewDistance)
            unit.Visible();
        return unit;
    }

    /// <param name="immediately">Now, and not with one of the next frames.</param>
    /// <param name="cache">Another may use the body.</param>
    public void RemoveDynamicUnit(DynamicUnit unit, bool cache, bool immediately)
    {
        if (!immediately)
        {
            unit.Stop(useSkill: false);
            unit.willRemoved = true;
            return;
        }
        if (!RemoveUnit(unit))
            return;
        unit.Invisible();
        unit.Destroy();
        unit.createID = -1;
        if (cache && !dynamicUnitsCache.Contains(unit))
            dynamicUnitsCache.Add(unit);
    }

    /// <summary>Those that were to go with one of the next frames go now.</summary>
    public void RemvoeWillRemoveDynUnits()
    {
        for (var i = dynamicUnits.Count - 1; i >= 0; i--)
            if (dynamicUnits[i].willRemoved)
                RemoveDynamicUnit(dynamicUnits[i], cache: true, immediately: true);
    }

    /// <summary>A step of physics: everything moves on.</summary>
    public void UpdateDynamicUnitsPos()
    {
        for (var i = 0; i < dynamicUnits.Count; i++) // a body may go when it arrives
            dynamicUnits[i].FixedUpdate();
    }

    /// <summary>The quality of shadows changed.</summary>
    public void UpdateStaticUnitLOD()
    {
        foreach (var unit in staticUnits)
            if (unit.ins.Alive() is not null)
                unit.UpdateLOD(-1);
    }
}
