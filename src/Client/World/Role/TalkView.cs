namespace Vela.Client;

/// <summary>
/// How a talk is seen: with the role's own eyes, so that nothing can stand between the two. Whoever talks stands large before the
/// picture, so the world shows neither him nor the role, nor who crowds around it.
/// </summary>
[OfRole]
public sealed class TalkView
{
    static GameObjectUnit? _talker;
    /// <summary>The parts of all who are hidden, and the layers that they come back to.</summary>
    static readonly List<(SceneObject Part, int Layer)> Hidden = [];

    /// <summary>Who says something in this talk, wherever he stands.</summary>
    internal static IReadOnlyCollection<int> Speakers { get; set; } = [];

    float _pastWalls, _pastWallsFor = float.NaN;

    public bool IsOn { get; private set; }
    public int HiddenLayers => IsOn ? GameLayer.Mask_Player | GameLayer.Mask_NPC : 0;

    /// <summary>Two who talk face each other.</summary>
    internal static void FaceEachOther(int npcId)
    {
        if (ObjectManager.mRole?.mDynamicUnit is not { } body || FigureOf(npcId) is not { } other)
            return;
        other.LookAt(body.position);
        body.LookAt(other.position);
        if (_talker != other)
            ShowAll();
        _talker = other;
    }

    /// <summary>The scene goes, and they with it.</summary>
    internal static void Forget()
    {
        Hidden.Clear();
        _talker = null;
    }

    /// <summary>True when a talk has begun or ended.</summary>
    public bool Follow(bool talks)
    {
        if (talks)
            HideAll();
        if (IsOn == talks)
            return false;
        (IsOn, _pastWallsFor) = (talks, float.NaN);
        if (!talks)
            ShowAll();
        return true;
    }

    static GameObjectUnit? FigureOf(int npcId) =>
        SpecialCullingManager.taskNpcDic.GetValueOrDefault(npcId) ?? (GameObjectUnit?)ObjectManager.FindCNpcObjectByNpcID(npcId)?.mDynamicUnit;

    /// <summary>Whom the role has turned to last, if he still stands before it.</summary>
    static GameObjectUnit? Talker => ObjectManager.mRole is { } role && _talker is { } other && MathUtils.Distance2D(role.Position, other.position) < 5 ? other : null;

    /// <summary>Also who stands about near by, and would take the eye from them.</summary>
    static void HideAll()
    {
        const float nearBy = 7;
        const int firstWithFunction = 200; // of the types of NPCs
        Hide(Talker);
        foreach (var speaker in Speakers)
            Hide(FigureOf(speaker));
        if (ObjectManager.mRole is not { } role)
            return;
        foreach (var (_, other) in ObjectManager.mObjects)
            if (other is CNpcObject { mNpcInfo.NpcType: >= firstWithFunction, mDynamicUnit: { } body } && MathUtils.Distance2DLessEqual(role.Position, body.position, nearBy) &&
                body.ins.Alive()?.GetInChildren<DAnimatorAgent>() is not null) // boards and flags stay
                Hide(body);
    }

    static void Hide(GameObjectUnit? unit)
    {
        if (unit?.ins.Alive() is not { layer: not GameLayer.Layer_Invisible } figure)
            return;
        var parts = new List<Transform>();
        figure.GetAll(parts, children: true, inactive: true);
        foreach (var part in parts)
        {
            Hidden.Add((part.sceneObject, part.sceneObject.layer));
            part.sceneObject.layer = GameLayer.Layer_Invisible;
        }
    }

    static void ShowAll()
    {
        foreach (var (part, layer) in Hidden)
            if (part.IsAlive())
                part.layer = layer;
        Hidden.Clear();
    }

    /// <summary>Whoever talks before a house is seen with what lies beside it: how far the view turns for that, in degrees.</summary>
    public float PastWalls(Vector3 eye, float direction)
    {
        const float same = 2, step = 25, farthest = 100, wide = 22, near = 7;
        if (Math.Abs(MathUtils.DeltaAngle(_pastWallsFor, direction)) < same)
            return _pastWalls;
        _pastWallsFor = direction;
        var fewest = int.MaxValue;
        for (var turn = 0f; turn <= farthest && fewest > 0; turn += step)
            foreach (var way in (ReadOnlySpan<float>)[turn, -turn])
            {
                var walls = 0;
                for (var side = -1; side <= 1; side++)
                    if (ClearView.IsBehindHouse(eye, eye + Vector3.Transform(Vector3.UnitZ * near, Engine.Rotation.FromEuler(0, direction + way + side * wide, 0))))
                        walls++;
                if (walls < fewest)
                    (fewest, _pastWalls) = (walls, way);
            }
        return _pastWalls;
    }

    /// <summary>Whoever is still in the air looks down at the other.</summary>
    public static float TiltFrom(Vector3 place)
    {
        const float level = 2, steepest = 40;
        return Talker is { } other && place - other.position is var way
            ? Math.Clamp(float.RadiansToDegrees(MathF.Atan2(way.Y, MathF.Sqrt(way.X * way.X + way.Z * way.Z))), level, steepest) : level;
    }
}
