using Vela.Engine;

namespace Vela.Content.Kinds;

sealed partial class SceneGround // what it is made of
{
    /// <summary>The colours between which a layer lies.</summary>
    public Color[] ColorsOf(string layer) => layer switch { "grass" => _grass, "earth" => _earth, "sand" => _sand, _ => _rock };

    /// <summary>How much of grass, earth, sand and rock lies there; together 1.</summary>
    public Vector4 SharesAt(Vector2 at)
    {
        if (_hands.GroundAt(at, SceneRecipe.TileSize) is { } painted)
            return painted;
        var shares = Vector4.Lerp(Vector4.UnitX, Vector4.UnitY, PathAt(at));
        var wear = Smooth(Noise(at * .19f + new Vector2(61)) * 4 - 2.9f) * .55f; // bare places in the meadow
        shares = Vector4.Lerp(shares, Vector4.UnitY, wear * shares.X);
        var y = HeightAt(at.X, at.Y);
        var washed = WaterLevel + .35f + .75f * Noise(at * .22f + new Vector2(17)); // sand reaches up to there: here far, there hardly
        shares = Vector4.Lerp(shares, Vector4.UnitZ, ShoreAt(at) * Smooth((washed - y) * 1.6f));
        return Vector4.Lerp(shares, Vector4.UnitW, Smooth((SlopeAt(at.X, at.Y) - .55f) * 2.5f));
    }

    /// <summary>The ground of a region with every second corner, as it is seen from afar. Its edges have those of the fine ground beside them.</summary>
    public Mesh MakeFar(Vector2 middle, int size)
    {
        const int leftOut = 2;
        var mesh = new Mesh();
        var side = size / Step / leftOut + 1;
        var (column, row) = ((int)(middle.X + Size / 2f - size / 2f) / Step, (int)(middle.Y + Size / 2f - size / 2f) / Step);
        var (positions, normals, colors, places) = (new Vector3[side * side], new Vector3[side * side], new uint[side * side], new Vector2[side * side]);
        for (var i = 0; i < positions.Length; i++)
        {
            var at = (row + i / side * leftOut) * _corners + column + i % side * leftOut;
            positions[i] = _positions[at] - new Vector3(middle.X, 0, middle.Y);
            normals[i] = NormalOf(at);
            colors[i] = TintAt(_positions[at], new(at)).Packed;
            places[i] = new(positions[i].X / size + .5f, positions[i].Z / size + .5f);
        }
        mesh.Positions.Set(positions);
        mesh.Normals.Set(normals);
        mesh.Colors.Set(colors);
        mesh.Uv.Set(places);
        mesh.Uv2.Set(places);
        mesh.SetTriangles(Squares(side));
        return mesh;
    }

    static uint[] Squares(int side)
    {
        var corners = new List<uint>();
        for (var r = 0; r < side - 1; r++)
            for (var c = 0; c < side - 1; c++)
            {
                var a = (uint)(r * side + c);
                var above = a + (uint)side;
                corners.AddRange([a, above, above + 1, a, above + 1, a + 1]);
            }
        return [.. corners];
    }

    /// <summary>Three for each of its triangles.</summary>
    public List<Vector3> Corners()
    {
        var corners = new List<Vector3>();
        for (var row = 0; row < _corners - 1; row++)
            for (var column = 0; column < _corners - 1; column++)
            {
                var at = row * _corners + column;
                var (a, b, c, d) = (_positions[at], _positions[at + _corners], _positions[at + _corners + 1], _positions[at + 1]);
                corners.AddRange([a, b, c, a, c, d]);
            }
        return corners;
    }

    /// <summary>Lays a little light and dark over the pictures of the ground, so that they don't repeat to the eye.</summary>
    Color TintAt(Vector3 p, Random random)
    {
        var at = new Vector2(p.X, p.Z);
        var dry = Noise(at * .06f + new Vector2(23)) * .8f + Noise(at * .17f) * .2f;
        var light = .9f + .1f * Noise(at * .08f) + (random.NextSingle() - .5f) * .05f - Smooth((SlopeAt(p.X, p.Z) - .6f) * 2) * random.NextSingle() * .12f;
        return (Color.Lerp(new(.9f, 1, .93f), new(1, .95f, .82f), dry) * light).WithAlpha(1);
    }
}
