using System.Globalization;
using System.Text.RegularExpressions;
using Vela.Client;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>Brings what was changed in a scene back into its sources.</summary>
public sealed class SceneHandWork
{
    const int Pixels = TerrainConfig.TILE_PIXEL;

    readonly GameScene _scene;
    readonly string _recipe;
    short[,] _heights;
    Color[] _ground;
    ushort[] _grown;

    /// <param name="recipe">The scene's own file in the content folder.</param>
    public SceneHandWork(GameScene scene, string recipe)
    {
        (_scene, _recipe) = (scene, recipe);
        (_heights, _ground, _grown) = (Heights(), [.. Ground().Select(static p => p.Color)], Grown());
        NavGridGenerater.editMeta = null; // from now on it notes what is changed here
    }

    /// <summary>The recipe of a scene below a content folder.</summary>
    public static string? FindRecipe(string content, int id) => Directory.EnumerateFiles(content, "*.xml", SearchOption.AllDirectories)
        .Where(static path => Path.GetFileName(Path.GetDirectoryName(path)) == "scenes")
        .FirstOrDefault(path => Regex.IsMatch(File.ReadAllText(path), $"<scene\\s[^>]*id=\"{id}\""));

    short[,] Heights() => (short[,])_scene.terrainData!.heightmap!.Clone();

    /// <summary>What grows on each half metre, row by row.</summary>
    ushort[] Grown()
    {
        if (_scene.detailDatabase is not { } grass)
            return [];
        var side = grass.GetResolution();
        var all = new ushort[side * side];
        for (var i = 0; i < all.Length; i++)
            all[i] = grass.GetKinds(i % side, i / side);
        return all;
    }

    /// <summary>All pixels of the picture that blends the ground, from the middle of the scene.</summary>
    IEnumerable<(int X, int Z, Color Color)> Ground()
    {
        var (config, ground) = (_scene.terrainConfig, _scene.terrainData!);
        var half = config.sceneWidth / config.tileSize * Pixels / 2;
        for (var z = -half; z < half; z++)
            for (var x = -half; x < half; x++)
            {
                var place = new Vector3(x + .5f, 0, z + .5f) * config.tileSize / Pixels;
                if (ground.GetSplatsmapTexurePixelIndex(place, out _, out _, out var color))
                    yield return (x, z, color);
            }
    }

    /// <summary>Adds what changed since the scene was opened, or last saved, to what hands changed before.</summary>
    public void Save()
    {
        var path = _recipe + SceneHands.Suffix;
        var hands = File.Exists(path) ? SceneHands.Read(File.ReadAllText(path), path) : new();
        var now = Heights();
        var side = now.GetLength(0);
        for (var z = 0; z < side; z++)
            for (var x = 0; x < side; x++)
                if (now[z, x] != _heights[z, x])
                    hands.Raise(x - side / 2, z - side / 2, now[z, x] - _heights[z, x]);
        var pixels = Ground().ToArray();
        for (var i = 0; i < pixels.Length; i++)
            if (pixels[i].Color != _ground[i])
            {
                var packed = pixels[i].Color.Packed;
                hands.Paint(pixels[i].X, pixels[i].Z, (byte)packed, (byte)(packed >> 8), (byte)(packed >> 16), (byte)(packed >> 24));
            }
        var grown = Grown();
        var half = (int)MathF.Sqrt(grown.Length) / 2;
        for (var i = 0; i < grown.Length; i++)
            if (grown[i] != _grown[i])
                hands.Grow(i % (half * 2) - half, i / (half * 2) - half, grown[i]);
        SaveCells(hands);
        (_heights, _ground, _grown) = (now, [.. pixels.Select(static p => p.Color)], grown);
        Replace(path, hands.Write());
    }

    static void SaveCells(SceneHands hands)
    {
        if (NavGridGenerater.editMeta is not { } edits)
            return;
        for (var z = 0; z < edits.GetLength(0); z++)
            for (var x = 0; x < edits.GetLength(1); x++)
                for (var surface = 0; surface < edits[z, x].surfaceCount; surface++)
                    if (edits[z, x].HasSurfaceModified(surface))
                        hands.Stand(x - NavGrid.cellXCount / 2, z - NavGrid.cellZCount / 2, surface, edits[z, x].surfaceCount, NavGrid.GetCellSurface(x, z, surface).surfaceType);
        NavGridGenerater.editMeta = null;
    }

    /// <summary>Writes a way that was walked into the recipe's ground.</summary>
    public void AddPath(IEnumerable<Vector3> points, float width)
    {
        static string Number(float value) => value.ToString("0.#", CultureInfo.InvariantCulture);
        AddTo("</ground>", $"  <path points=\"{string.Join(' ', points.Select(static p => $"{Number(p.X)} {Number(p.Z)}"))}\" width=\"{Number(width)}\"/>\n  ");
    }

    /// <summary>Writes things that were set down into the recipe.</summary>
    public void AddProps(string template, IEnumerable<(Vector3 Place, float Turn)> things)
    {
        static string Number(float value) => value.ToString("0.##", CultureInfo.InvariantCulture);
        AddTo("</scene>", string.Concat(things.Select(thing => $"  <prop path=\"{template}\" at=\"{Number(thing.Place.X)} {Number(thing.Place.Z)}\" turn=\"{Number(thing.Turn)}\"/>\n")));
    }

    void AddTo(string end, string lines)
    {
        var text = File.ReadAllText(_recipe);
        var at = text.LastIndexOf(end, StringComparison.Ordinal);
        if (at < 0)
            throw new InvalidDataException($"{_recipe} has no {end}");
        Replace(_recipe, text.Insert(at, lines));
    }

    /// <summary>The old file stays until the new one is whole.</summary>
    static void Replace(string path, string text)
    {
        File.WriteAllText(path + ".new", text);
        File.Move(path + ".new", path, overwrite: true);
    }
}
