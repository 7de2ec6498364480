namespace Vela.Client;

/// <summary>Who is about, as coloured dots on a map: one picture in all their colours.</summary>
public sealed class MapMarks : Image
{
    const float Small = 6, Usual = 7, Large = 13, Task = 18;

    readonly List<Vector3> _errands = [];

    /// <summary>For where tasks lead; of the same page as the dots.</summary>
    [Authored] public Sprite? errandSprite { get; set; }

    /// <summary>The map that they lie on.</summary>
    public MapPicture? Map { get; set; }

    /// <summary>Where the tasks of the role lead, if that is in this scene.</summary>
    public void FindErrands()
    {
        _errands.Clear();
        if (ObjectManager.mRole is not { } role)
            return;
        foreach (var task in role.taskRecordData.GetData().Keys)
            if (TargetPositionData.GetTpl(role.GetTargetPosId(task)) is { } place && place.SceneID == GameSceneManager.sceneID)
                _errands.Add(new(place.PosX, place.PosY, place.PosZ));
    }

    /// <summary>They have moved.</summary>
    public void Refresh() => SetVerticesDirty();

    protected override void BuildMesh(GraphicMesh mesh)
    {
        if (Map is null || overrideSprite is not { } dot)
            return;
        foreach (var ident in ObjectManager.mObjects.mList)
            if (ObjectManager.FindObject(ident) is { IsDead: false } o && LookOf(o) is { Size: > 0 } look)
                Add(mesh, Map.TranslateVecter(o.Position), look.Size / 2, look.Color, dot.OuterUv);
        if (errandSprite.Alive() is { } flag)
            foreach (var place in _errands)
                Add(mesh, Map.TranslateVecter(place), Task / 2, ColorDefine.MapErrand, flag.OuterUv);
    }

    static void Add(GraphicMesh mesh, Vector3 at, float half, Color color, Vector4 uv)
    {
        var quad = mesh.AddQuad();
        quad[0] = Corner(-half, -half, uv.X, uv.Y);
        quad[1] = Corner(-half, half, uv.X, uv.W);
        quad[2] = Corner(half, half, uv.Z, uv.W);
        quad[3] = Corner(half, -half, uv.Z, uv.Y);

        GraphicVertex Corner(float x, float y, float u, float v) => new() { position = at + new Vector3(x, y, 0), color = color, uv0 = new(u, v) };
    }

    static (float Size, Color Color) LookOf(CGameObject o) => o switch
    {
        CRoleObject or { mDynamicUnit: { isSneak: true } } => default,
        CPlayerObject { mFBX: null } => default, // nobody sees him yet
        CPlayerObject => (Usual, ObjectManager.mRole is { teamID: not 0 } role && role.teamID == o.teamID ? ColorDefine.MapFriend : ColorDefine.MapPlayer),
        _ when CNpcObject.bObjIsPet(o) => default,
        _ when CNpcObject.bCheckBoss(o) => (Large, ColorDefine.MapMonster),
        _ when CNpcObject.bCanAttack(o) => (Usual, ColorDefine.MapMonster),
        _ when CNpcObject.bFunctionNpc(o) => (Small, ColorDefine.MapVillager),
        _ => default,
    };
}
