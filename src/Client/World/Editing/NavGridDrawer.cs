/*
 * Draws the nav grid as coloured squares and turns a hit on a square back into its cell and
 * surface. DrawNavGrid makes a root with a child for each tile, DrawTerrainNavGrid fills a child
 * from NavGrid, and both it and DrawLerpedNavGrid collect corners in Squares and hand them to
 * Show. A surface's identity travels in the texture coordinates: Squares.Add writes it and
 * ParseNavGridSurfaceFromHit, which Pick ends in, reads it, so their corner order must change
 * together. Frame draws the stored links apart from the meshes.
 */
using System.Globalization;
using System.Text;
using SurfaceType = Vela.Client.NavGridCellData.SurfaceType;

namespace Vela.Client;

/// <summary>
/// Shows where one can stand: a coloured square for each surface of each cell. A square tells by its corners which surface it
/// shows, so that a click finds it.
/// </summary>
public sealed class NavGridDrawer : Script
{
    /// <summary>
    /// Lifts the squares off the surface, since two faces at one height would flicker through each
    /// other.
    /// </summary>
    const float Above = .01f;

    /// <summary>Stored ways, shown as arcs.</summary>
    public static NavLink[]? navLinks { get; set; }

    /// <summary>Shows all tiles that the scene shows. Where one is edited there is nothing to see before it has ground.</summary>
    public static SceneObject? DrawNavGrid(GameScene scene)
    {
        // Null comes back before an object is made, so the caller has nothing to destroy.
        if (!GameScene.isPlaying && scene.terrainData?.HasTiles != true)
            return null;
        var root = new SceneObject("__NavGrid");
        root.Add<NavGridDrawer>();
        foreach (var tile in scene.Tiles)
            DrawTerrainNavGrid(root, tile);
        // Comes after the tiles so that it reaches their children too; a tile drawn later sets its
        // own layer.
        root.SetLayerRecursively(GameLayer.Layer_NavGrid);
        return root;
    }

    /// <summary>Shows one tile, or shows it anew.</summary>
    public static void DrawTerrainNavGrid(SceneObject root, Tile? tile)
    {
        if (tile is not { scene.terrainConfig: { } config })
            return;
        var name = "NG_" + tile.name;
        // The tile's name is the key: on a second call the child and its material are kept and
        // Show replaces the mesh alone.
        var part = root.transform.Find(name)?.sceneObject;
        if (part is null)
        {
            part = new(name) { layer = GameLayer.Layer_NavGrid };
            part.transform.SetParent(root.transform);
            part.Add<MeshRenderer>().sharedMaterial = new Material("Editor/NavGrid");
        }
        var squares = new Squares();
        for (var z = tile.bounds.Min.Z; z < tile.bounds.Max.Z; z += config.gridSize)
            for (var x = tile.bounds.Min.X; x < tile.bounds.Max.X; x += config.gridSize)
            {
                // Asks for the middle of the cell, as rounding at a corner could give the
                // neighbour: with a gridSize of .5, the square at 10 asks at 10.25.
                var place = new Vector3(x + config.gridSize / 2, 0, z + config.gridSize / 2);
                NavGrid.WorldPositionToCellIndex(place, out var ix, out var iz);
                var count = NavGrid.GetCellWithIndex(ix, iz, out var surfaces);
                // The colour tells the type and the alpha the user bits: userData 5 has bits 0 and
                // 2, so UserCode gives .1 + .001 = .101.
                for (var i = 0; i < count; i++)
                    squares.Add(new(x, surfaces[i].y + Above, z), config.gridSize, NavGridGenerater.ColorOfSurface(surfaces[i]).WithAlpha(UserCode(surfaces[i].userData)), new(i, (int)surfaces[i].surfaceType), new(ix, iz));
            }
        Show(part, squares);
    }

    static void Show(SceneObject part, Squares squares)
    {
        var renderer = part.Get<MeshRenderer>()!;
        // The old mesh was made by Squares.Make for this part alone, so it can go as soon as a new
        // one takes its place.
        EngineObject.Destroy(renderer.mesh);
        renderer.mesh = squares.Make();
        (renderer.castsShadows, renderer.receivesShadows) = (false, false);
    }

    /// <summary>A digit behind the point for each of the four bits.</summary>
    static float UserCode(int userData) => (userData & 1) * .1f + (userData >> 1 & 1) * .01f + (userData >> 2 & 1) * .001f + (userData >> 3 & 1) * .0001f;

    /// <summary>Shows the smoothed height of the ground around a place.</summary>
    /// <param name="drawn">What an earlier call made; none the first time.</param>
    public static SceneObject DrawLerpedNavGrid(SceneObject? drawn, Vector3 center, float size, float step, SurfaceType surface)
    {
        if (drawn == null)
        {
            // The name keeps the first centre, even when later calls move the drawing.
            drawn = new(FormattableString.Invariant($"NG_({center.X:F1}, {center.Y:F1}, {center.Z:F1})")) { layer = GameLayer.Layer_NavGrid };
            drawn.Add<MeshRenderer>().sharedMaterial = new Material("Editor/NavGrid");
        }
        drawn.Get<MeshRenderer>()!.sharedMaterial!.SetFloat("CellSize", step);
        // Must come before the loops: HeightAt starts from this height for all other places.
        center.Y = HeightAt(center);
        var (squares, heights) = (new Squares(), new StringBuilder());
        for (var z = center.Z - size / 2; z < center.Z + size / 2; z += step)
        {
            for (var x = center.X - size / 2; x < center.X + size / 2; x += step)
            {
                // Each corner asks for its own height, so neighbours meet without gaps and follow
                // the slope. Surface and cell stay zero, so these squares tell of no cell of their
                // own.
                squares.Add(Corner(x, z), Corner(x + step, z), Corner(x + step, z + step), Corner(x, z + step), Color.Grey, default, default);
                heights.Append(CultureInfo.InvariantCulture, $"({x:F1}, {HeightAt(center with { X = x, Z = z }):F1}, {z:F1}) | ");
            }
            heights.Append('\n');
        }
        LogHelper.Debug(heights.Append('\n').ToString());
        Show(drawn, squares);
        return drawn;

        Vector3 Corner(float x, float z) => new(x, HeightAt(center with { X = x, Z = z }) + Above, z);

        // Where the grid gives no height, the place keeps the Y it came with, which in the loops
        // is that of the centre.
        float HeightAt(Vector3 place)
        {
            var y = place.Y;
            return NavGrid.GetLerpedSurfaceY(place, ref y, surface, 2, 1.8f) == 0 ? y : place.Y;
        }
    }

    /// <summary>The surface that a triangle of a drawn tile stands for.</summary>
    public static bool ParseNavGridSurfaceFromHit(Mesh mesh, int triangle, out int ix, out int iz, out int surfaceIndex, out SurfaceType surfaceType)
    {
        (ix, iz, surfaceIndex, surfaceType) = (0, 0, 0, default);
        // Checks the last index of the triangle: with 6 indices, triangle 1 ends at 5 and passes,
        // triangle 2 ends at 8 and fails. As uint, -1 becomes huge and fails as well.
        if ((uint)triangle * 3 + 2 >= (uint)mesh.Triangles().Length)
            return false;
        // For surface 1 of cell 12, 7 the first corner holds 1 and the type, the second 12 and 7.
        // Floats hold whole numbers exactly up to 16777216, so the casts lose nothing below that.
        var (first, second) = (mesh.Uv.Items[(int)mesh.Triangles()[triangle * 3]], mesh.Uv.Items[(int)mesh.Triangles()[triangle * 3 + 1]]);
        (ix, iz, surfaceIndex, surfaceType) = ((int)second.X, (int)second.Y, (int)first.X, (SurfaceType)(int)first.Y);
        return true;
    }

    /// <summary>The drawn surface that a ray meets first.</summary>
    public static bool Pick(SceneObject root, Ray ray, out int ix, out int iz, out int surfaceIndex, out SurfaceType surfaceType)
    {
        var (nearest, hit, triangle) = (float.MaxValue, (Mesh?)null, 0);
        var tiles = new List<MeshRenderer>();
        root.GetAll(tiles, children: true);
        foreach (var renderer in tiles)
        {
            if (renderer.mesh is not { } mesh)
                continue;
            var corners = mesh.Triangles();
            // Points are taken as stored, without the object's transform. The squares are built in
            // world coordinates, so the root and its children must stay unmoved.
            var points = mesh.Positions.Items;
            for (var i = 0; i + 2 < corners.Length; i += 3)
                if (Meets(ray, points[(int)corners[i]], points[(int)corners[i + 1]], points[(int)corners[i + 2]]) is { } away && away < nearest)
                    (nearest, hit, triangle) = (away, mesh, i / 3);
        }
        (ix, iz, surfaceIndex, surfaceType) = (0, 0, 0, default);
        return hit is not null && ParseNavGridSurfaceFromHit(hit, triangle, out ix, out iz, out surfaceIndex, out surfaceType);
    }

    /// <summary>How far away a ray meets a triangle.</summary>
    static float? Meets(Ray ray, Vector3 a, Vector3 b, Vector3 c)
    {
        // Solves for the point a + u * ab + v * ac on the ray. The sign of whole isn't asked, so a
        // triangle is met from both sides; near zero the ray runs along its plane. Example: from
        // (.25, 5, .25) straight down on (0, 0, 0), (1, 0, 0), (0, 0, 1), whole is -1, u and v are
        // .25 and away is 5.
        var (ab, ac) = (b - a, c - a);
        var across = Vector3.Cross(ray.Direction, ac);
        var whole = Vector3.Dot(ab, across);
        if (MathF.Abs(whole) < 1e-7f)
            return null;
        var from = ray.Origin - a;
        var u = Vector3.Dot(from, across) / whole;
        var up = Vector3.Cross(from, ab);
        var v = Vector3.Dot(ray.Direction, up) / whole;
        var away = Vector3.Dot(ac, up) / whole;
        return u >= 0 && v >= 0 && u + v <= 1 && away > 0 ? away : null;
    }

    protected override void Frame()
    {
        const int parts = 12;
        foreach (var link in navLinks ?? [])
        {
            var (from, to) = (link.from.position, link.to.position);
            var high = Vector3.UnitY * (Vector3.Distance(from, to) * .4f);
            for (var i = 0; i < parts; i++)
                DebugLines.Draw(Point(i / (float)parts), Point((i + 1f) / parts), Color.Blue);

            // The factor is 0 at both ends and 1 in the middle, so the arc meets its two places:
            // 10 apart, it rises by 4 halfway.
            Vector3 Point(float at) => Vector3.Lerp(from, to, at) + high * (4 * at * (1 - at));
        }
    }

    sealed class Squares
    {
        readonly List<Vector3> _positions = [];
        readonly List<uint> _colors = [], _triangles = [];
        readonly List<Vector2> _uv = [];

        public void Add(Vector3 corner, float size, Color color, Vector2 surface, Vector2 cell) =>
            Add(corner, corner + new Vector3(size, 0, 0), corner + new Vector3(size, 0, size), corner + new Vector3(0, 0, size), color, surface, cell);

        public void Add(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Color color, Vector2 surface, Vector2 cell)
        {
            var k = (uint)_positions.Count;
            _positions.AddRange([a, b, c, d]);
            _colors.AddRange(Enumerable.Repeat(color.Packed, 4));
            // Both triangles below begin at a and go on to c or d. So a holds the surface, c and d
            // both hold the cell, and b is left empty because it comes last.
            _uv.AddRange([surface, default, cell, cell]);
            // The second square has k = 4 and gives 4, 6, 5 and 4, 7, 6; both triangles wind the
            // same way.
            _triangles.AddRange([k, k + 2, k + 1, k, k + 3, k + 2]);
        }

        public Mesh Make()
        {
            var mesh = new Mesh();
            mesh.Positions.Set([.. _positions]);
            mesh.Colors.Set([.. _colors]);
            mesh.Uv.Set([.. _uv]);
            mesh.SetTriangles([.. _triangles]);
            return mesh;
        }
    }
}
