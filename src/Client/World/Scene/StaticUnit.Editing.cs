namespace Vela.Client;

public sealed partial class StaticUnit // in the hands of those who change the scene
{
    const float Moved = .01f;

    Vector3 _lastPlace;

    /// <summary>A thing that somebody puts there.</summary>
    public static StaticUnit Create(GameScene scene, Vector3 position, int createID, string prePath)
    {
        var unit = new StaticUnit(scene, createID) { position = position, center = position, prePath = prePath };
        unit.UpdateViewRange();
        return unit;
    }

    /// <summary>Its model is missing: a cube keeps its place.</summary>
    void ShowPlaceholder()
    {
        var name = prePath.Split('/')[^1];
        var cube = new SceneObject(lightmapPrototypes is [var light, ..] ? $"{name}:LM{{{light.scale}}} : Unit_{createID}" : $"{name}:Unit_{createID}");
        cube.transform.AttachTo(GameScene.StaticInsRoot);
        cube.transform.SetLocal(position, rotation, new(2));
        var renderer = cube.Add<MeshRenderer>();
        (renderer.mesh, renderer.sharedMaterial) = (Shapes.Cube, new Material(SetAlphaForStaticUnit.DiffuseShaderName));
        ins = cube;
    }

    /// <summary>Finds the tiles into which it reaches, and how far it is seen by its size.</summary>
    public void ComputeTiles()
    {
        ClearTiles();
        mainTile = scene?.GetTileAt(position);
        if (mainTile is not null)
        {
            AddTile(mainTile);
            if (ComputeBounds() is { } around)
            {
                var box = around.bounds;
                EngineObject.DestroyNow(around); // or rays would meet it before the thing itself
                cullingFactor = box.Size.Length();
                UpdateViewRange();
                foreach (var tile in scene!.Tiles)
                    if (Meet(tile.bounds, box))
                        AddTile(tile);
            }
        }
        if (tiles.Count == 0)
            LogHelper.Error($"该单位没有所属切片, 无法进行存储! 单位编号[{createID}]");
    }

    /// <summary>Gives its model a box around all that is drawn of it, and takes the middle of that as its own. The caller drops the box.</summary>
    public BoxCollider? ComputeBounds()
    {
        if (ins.Alive() is not { } root || BoundsOf(root) is not { } drawn)
            return null;
        var (collider, own) = (root.Add<BoxCollider>(), drawn.Transformed(root.transform.WorldToLocal));
        (collider.center, collider.size, center) = (own.Center, own.Size, drawn.Center);
        return collider;
    }

    static Bounds? BoundsOf(SceneObject root)
    {
        Renderers.Clear();
        root.GetAll(Renderers, children: true);
        return Renderers.Count == 0 ? null : Renderers.Skip(1).Aggregate(Renderers[0].bounds, static (box, renderer) => box.With(renderer.bounds));
    }

    static bool Meet(Bounds a, Bounds b) =>
        a.Min.X <= b.Max.X && b.Min.X <= a.Max.X && a.Min.Y <= b.Max.Y && b.Min.Y <= a.Max.Y && a.Min.Z <= b.Max.Z && b.Min.Z <= a.Max.Z;

    public void ClearTiles()
    {
        while (tiles.Count > 0)
            tiles[^1].RemoveUnit(this);
    }

    /// <summary>Once for each tile.</summary>
    public void AddTile(Tile tile) => tile.AddUnit(this);

    /// <summary>Takes over what was done to its model.</summary>
    public override void Update()
    {
        if (GameScene.isPlaying || !isStatic || ins.Alive() is not { } root)
            return;
        var place = root.transform;
        if (MathF.Abs(place.position.X - _lastPlace.X) > Moved || MathF.Abs(place.position.Z - _lastPlace.Z) > Moved)
        {
            (_lastPlace, position) = (place.position, place.position);
            ComputeTiles();
        }
        (position, rotation, localScale, layer) = (place.position, place.rotation, place.localScale, root.layer);
        unitParser?.Update(root);
    }
}
