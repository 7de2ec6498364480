/*
 * Holds the kinds and counts of one grass patch, so that an editing step can be undone.
 * TrySnapshotAround must run before the grass is painted; Restore later writes the copy into the
 * main scene's patch and rebuilds its mesh.
 */
namespace Vela.Client;

/// <summary>What grows on one patch, to be brought back.</summary>
public sealed class GrassTape : Recordable
{
    readonly int _x, _y;
    readonly int[] _kinds;
    readonly ushort[] _counts;

    /// <summary>
    /// Copies, because the patch's own lists are changed in place. An empty patch keeps no counts.
    /// </summary>
    GrassTape(DetailPatch patch, int x, int y) => (_x, _y, _kinds, _counts) = (x, y, [.. patch.layerIndices], patch.IsEmpty() ? [] : [.. patch.numberOfObjects]);

    public string tag => TagOf(_x, _y);
    static string TagOf(int x, int y) => $"Grass:{x}_{y}";

    /// <summary>Keeps how the patches around a place were before the step that goes on.</summary>
    public static void TrySnapshotAround(EditSnapshot snapshot, GameScene scene, Vector3 place, float reach)
    {
        if (scene.detailDatabase is not { } grass || grass.GetPatchCount() is var count && count == 0)
            return;
        // With 10 patches over 100 metres, -12 falls into patch 3. Places beyond the border count
        // as the outermost patch.
        int At(float at, float size) => Math.Clamp((int)MathF.Floor((at / size + .5f) * count), 0, count - 1);
        var (width, height) = (scene.terrainConfig.sceneWidth, scene.terrainConfig.sceneHeight);
        for (var y = At(place.Z - reach, height); y <= At(place.Z + reach, height); y++)
            for (var x = At(place.X - reach, width); x <= At(place.X + reach, width); x++)
                if (!snapshot.HasRecorded(TagOf(x, y)))
                    snapshot.Record(new GrassTape(grass.GetPatch(x, y), x, y));
    }

    public void Restore()
    {
        if (GameScene.mainScene is not { detailDatabase: { } grass, terrainConfig: var config } scene)
            return;
        var patch = grass.GetPatch(_x, _y);
        patch.layerIndices.Clear();
        patch.layerIndices.AddRange(_kinds);
        // Cleared first, since an empty patch has no counts to write over the old ones.
        Array.Clear(patch.numberOfObjects);
        _counts.CopyTo(patch.numberOfObjects, 0);
        // The reverse of At: patch 3 of 10 over 100 metres has its middle at -15.
        var middle = new Vector3((_x + .5f) / grass.GetPatchCount() - .5f, 0, (_y + .5f) / grass.GetPatchCount() - .5f) * new Vector3(config.sceneWidth, 0, config.sceneHeight);
        scene.detailRenderer?.BuildMesh(middle, 0, DetailRenderer.detailDensity);
    }

    public Recordable ShotCurrent() => GameScene.mainScene?.detailDatabase is { } grass ? new GrassTape(grass.GetPatch(_x, _y), _x, _y) : this;
}
