namespace Vela.Client;

/// <summary>Who is about, as coloured dots on a map: one picture in all their colours.</summary>
public sealed class MapMarks : Image
{
    const float Usual = 9, Large = 14;

    static readonly Color Monster = Color.FromBytes(232, 78, 68), Villager = Color.FromBytes(255, 214, 92), Player = Color.FromBytes(92, 166, 250), Friend = Color.FromBytes(110, 220, 120);

    /// <summary>The map that they lie on.</summary>
    public MapPicture? Map { get; set; }

    /// <summary>They have moved.</summary>
    public void Refresh() => SetVerticesDirty();

    protected override void BuildMesh(GraphicMesh mesh)
    {
        if (Map is null || overrideSprite is not { } dot)
            return;
        foreach (var ident in ObjectManager.mObjects.mList)
            if (ObjectManager.FindObject(ident) is { IsDead: false } o && LookOf(o) is { Size: > 0 } look)
            {
                var at = Map.TranslateVecter(o.Position);
                var (half, uv) = (look.Size / 2, dot.OuterUv);
                var quad = mesh.AddQuad();
                quad[0] = new() { position = new(at.X - half, at.Y - half, 0), color = look.Color, uv0 = new(uv.X, uv.Y) };
                quad[1] = new() { position = new(at.X - half, at.Y + half, 0), color = look.Color, uv0 = new(uv.X, uv.W) };
                quad[2] = new() { position = new(at.X + half, at.Y + half, 0), color = look.Color, uv0 = new(uv.Z, uv.W) };
                quad[3] = new() { position = new(at.X + half, at.Y - half, 0), color = look.Color, uv0 = new(uv.Z, uv.Y) };
            }
    }

    static (float Size, Color Color) LookOf(CGameObject o) => o switch
    {
        CRoleObject => default,
        CPlayerObject => (Usual, ObjectManager.mRole is { teamID: not 0 } role && role.teamID == o.teamID ? Friend : Player),
        _ when CNpcObject.bObjIsPet(o) => default,
        _ when CNpcObject.bCheckBoss(o) => (Large, Monster),
        _ when CNpcObject.bCanAttack(o) => (Usual, Monster),
        _ when CNpcObject.bFunctionNpc(o) => (Usual, Villager),
        _ => default,
    };
}
