using Vela.Client;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>
/// Small things that stand together, such as the fences and crates of a yard, become one thing with one mesh. They stay in the
/// files for those who change the scene, and the game shows the one.
/// </summary>
static class SceneYards
{
    const string Material = "Materials/Model.mat";
    const float Widest = 3.2f;
    const int Fewest = 3;

    public static void Make(Batch batch, SceneFiles files, Func<string, SceneModel?> modelOf)
    {
        var tile = files.Config.tileSize;
        var yards = files.Props.Where(p => p is { Class: StaticUnitType.Defaul, Kind: 0, ShownBy: < 0, IsScattered: false } && modelOf(p.Path) is { IsStill: true, Parts.Count: > 0 } model &&
                model.Parts.TrueForAll(static part => part is { Material: "Model", Mesh.SubMeshCount: 1 } && part.Mesh.bounds.Size.Length() < Widest * 2))
            .GroupBy(p => (X: (int)MathF.Floor(p.At.X / tile + .5f), Z: (int)MathF.Floor(p.At.Z / tile + .5f))).Where(static yard => yard.Count() >= Fewest).ToArray();
        var id = files.Props.Count == 0 ? 0 : files.Props.Max(static p => p.Id);
        foreach (var yard in yards)
        {
            var middle = yard.Aggregate(Vector3.Zero, static (sum, p) => sum + p.At) / yard.Count();
            var parts = yard.SelectMany(p => modelOf(p.Path)!.Parts.Select((part, i) => (InLight(part!.Mesh, p.Light.ElementAtOrDefault(i)), part.Place * p.ToWorld * Matrix4x4.CreateTranslation(-middle), false))).ToArray();
            var path = SceneRecipe.AddDrawn(batch, $"Scenes/{files.Id}/Yards/{yard.Key.X}_{yard.Key.Z}", OfOnePiece(MeshUtils.Combine(parts)), Material, batch.Files[0].Path);
            var one = new SceneProp(++id, path, middle, 0, 1, yard.Max(p => Vector3.Distance(p.At, middle)), yard.Max(static p => p.Seen), []) { Shows = [.. yard.Select(static p => p.Id)] };
            one.Light.Add(new() { rendererChildIndex = 0, lightmapIndex = 1, lightmapTilingOffset = new(1, 1, 0, 0), size = 1 });
            foreach (var prop in yard)
                files.Props[files.Props.IndexOf(prop)] = prop with { ShownBy = one.Id };
            files.Props.Add(one);
        }
    }

    /// <summary>A copy whose places in the picture of light are those of the thing itself.</summary>
    static Mesh InLight(Mesh mesh, LightmapPrototype? light)
    {
        var copy = EngineObject.Copy(mesh);
        var piece = light?.lightmapTilingOffset ?? default;
        var places = mesh.Uv2.Items.ToArray();
        var own = new Vector2[mesh.Positions.Count];
        for (var i = 0; i < own.Length; i++)
            own[i] = (i < places.Length ? places[i] * new Vector2(piece.X, piece.Y) : default) + new Vector2(piece.Z, piece.W);
        copy.Uv2.Set(own);
        return copy;
    }

    /// <summary>All parts have the same material, so one call draws them.</summary>
    static Mesh OfOnePiece(Mesh mesh)
    {
        var corners = new List<uint>();
        for (var i = 0; i < mesh.SubMeshCount; i++)
            corners.AddRange(mesh.Triangles(i));
        var one = new Mesh();
        one.Positions.Set(mesh.Positions.Items);
        one.Colors.Set(mesh.Colors.Items);
        one.Uv2.Set(mesh.Uv2.Items);
        one.SetTriangles([.. corners]);
        return one;
    }
}
