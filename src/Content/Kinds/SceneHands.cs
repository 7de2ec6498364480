using System.Globalization;
using System.Text;
using Vela.Client;
using SurfaceType = Vela.Client.NavGridCellData.SurfaceType;

namespace Vela.Content.Kinds;

/// <summary>
/// What was changed in a scene by hand: text beside its recipe ("Tarn.xml.hand"), laid over what the recipe makes. Places are
/// counted from the middle of the scene, so that it stays where it is when the scene grows.
/// <code>
/// height X Z 3 5 5 2      tenths of a metre above the recipe's ground, for each metre along x
/// ground X Z 00FF0000 …   shares of grass, earth, sand and rock, for each thirtieth of a tile
/// grows X Z 0002 0010 …   how many tufts of reeds, flowers, tall and meadow grass, for each half metre
/// cell X Z 0/1 Edge       what the first surface is for those who walk there, if there is one in all
/// </code>
/// </summary>
public sealed class SceneHands
{
    public const string Suffix = ".hand";
    const string HeightWord = "height", GroundWord = "ground", GrowsWord = "grows", CellWord = "cell";

    readonly SortedDictionary<(int Z, int X), int> _heights = [];
    readonly SortedDictionary<(int Z, int X), uint> _ground = [];
    readonly SortedDictionary<(int Z, int X), ushort> _grows = [];
    readonly SortedDictionary<(int Z, int X, int Surface), (int Of, SurfaceType Kind)> _cells = [];

    public bool IsEmpty => _heights.Count == 0 && _ground.Count == 0 && _grows.Count == 0 && _cells.Count == 0;

    public static SceneHands Read(string text, string name)
    {
        var hands = new SceneHands();
        foreach (var (line, words) in text.Split('\n').Select(static line => line.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)).Index())
        {
            if (words.Length == 0 || words[0].StartsWith('#'))
                continue;
            var kind = words[0];
            if (kind == CellWord && hands.ReadCell(words))
                continue;
            if (kind is not (HeightWord or GroundWord or GrowsWord) || words.Length < 4 || !int.TryParse(words[1], CultureInfo.InvariantCulture, out var x) || !int.TryParse(words[2], CultureInfo.InvariantCulture, out var z))
                throw new ContentException($"{name}:{line + 1}", "\"height X Z\", \"ground X Z\", \"grows X Z\" or \"cell X Z\" and values are expected");
            foreach (var word in words.Skip(3))
            {
                if (kind == HeightWord && int.TryParse(word, CultureInfo.InvariantCulture, out var height))
                    hands._heights[(z, x++)] = height;
                else if (kind == GroundWord && word.Length == 8 && uint.TryParse(word, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var shares))
                    hands._ground[(z, x++)] = shares;
                else if (kind == GrowsWord && word.Length == 4 && ushort.TryParse(word, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var tufts))
                    hands._grows[(z, x++)] = tufts;
                else
                    throw new ContentException($"{name}:{line + 1}", $"\"{word}\" is no value");
            }
        }
        return hands;
    }

    bool ReadCell(string[] words)
    {
        if (words is not [_, var column, var row, var surface, var kind] || !int.TryParse(column, CultureInfo.InvariantCulture, out var x) || !int.TryParse(row, CultureInfo.InvariantCulture, out var z) ||
            surface.Split('/') is not [var index, var count] || !int.TryParse(index, CultureInfo.InvariantCulture, out var i) || !int.TryParse(count, CultureInfo.InvariantCulture, out var of) || !Enum.TryParse<SurfaceType>(kind, out var type))
            return false;
        Stand(x, z, i, of, type);
        return true;
    }

    public string Write()
    {
        var text = new StringBuilder("# Changed by hand in ./scene. It lies over what the recipe makes.\n");
        Write(text, HeightWord, _heights.Where(static h => h.Value != 0), static value => value.ToString(CultureInfo.InvariantCulture));
        Write(text, GroundWord, _ground, static value => value.ToString("X8"));
        Write(text, GrowsWord, _grows, static value => value.ToString("X4"));
        foreach (var ((z, x, surface), (of, kind)) in _cells)
            text.Append(CultureInfo.InvariantCulture, $"{CellWord} {x} {z} {surface}/{of} {kind}\n");
        return text.ToString();
    }

    /// <summary>Neighbours along x share a line.</summary>
    static void Write<T>(StringBuilder text, string word, IEnumerable<KeyValuePair<(int Z, int X), T>> values, Func<T, string> write)
    {
        (int Z, int X)? last = null;
        foreach (var ((z, x), value) in values)
        {
            if (last != (z, x - 1))
                text.Append(last is null ? "" : "\n").Append(word).Append(' ').Append(x).Append(' ').Append(z);
            text.Append(' ').Append(write(value));
            last = (z, x);
        }
        text.Append(last is null ? "" : "\n");
    }

    // For those who change it

    /// <param name="tenths">Added to what was changed there before.</param>
    public void Raise(int x, int z, int tenths) => _heights[(z, x)] = _heights.GetValueOrDefault((z, x)) + tenths;

    public void Paint(int x, int z, byte grass, byte earth, byte sand, byte rock) => _ground[(z, x)] = (uint)(grass << 24 | earth << 16 | sand << 8 | rock);

    /// <param name="tufts">Four bits for each kind.</param>
    public void Grow(int x, int z, ushort tufts) => _grows[(z, x)] = tufts;

    /// <summary>Decides who can go where, whatever stands there.</summary>
    /// <param name="of">So many surfaces the cell has. With others it isn't the same place any more, and this doesn't count.</param>
    public void Stand(int x, int z, int surface, int of, SurfaceType kind) => _cells[(z, x, surface)] = (of, kind);

    // For the recipe

    internal void Change(NavGridCells grid)
    {
        foreach (var ((z, x, surface), (of, kind)) in _cells)
            if (grid.Column(x + grid.CountX / 2, z + grid.CountZ / 2) is var column && column.Length == of && surface < of)
                column[surface].surfaceType = kind;
    }

    /// <summary>What grows on half a metre, if somebody has decided that.</summary>
    internal ushort? GrownAt(int x, int z) => _grows.TryGetValue((z, x), out var tufts) ? tufts : null;

    /// <summary>How much higher the ground is at a place.</summary>
    internal float HeightAt(Vector2 at)
    {
        if (_heights.Count == 0)
            return 0;
        var (x, z) = ((int)MathF.Floor(at.X), (int)MathF.Floor(at.Y));
        var (u, v) = (at.X - x, at.Y - z);
        float At(int column, int row) => _heights.GetValueOrDefault((row, column)) / 10f;
        return float.Lerp(float.Lerp(At(x, z), At(x + 1, z), u), float.Lerp(At(x, z + 1), At(x + 1, z + 1), u), v);
    }

    /// <summary>What was painted at a place.</summary>
    internal Vector4? GroundAt(Vector2 at, int tileSize)
    {
        if (_ground.Count == 0)
            return null;
        var pixels = at / tileSize * TerrainConfig.TILE_PIXEL;
        return _ground.TryGetValue(((int)MathF.Floor(pixels.Y), (int)MathF.Floor(pixels.X)), out var s) ? new Vector4(s >> 24, s >> 16 & 255, s >> 8 & 255, s & 255) / 255 : null;
    }
}
