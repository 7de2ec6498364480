/*
 * Collects the solids, lamps and places of one scene in a baker, bakes once, and saves three bytes
 * for each place as a pixel. Places are known by number: those of the ground are added first, so
 * its pixel numbers are its place numbers, while LayOut returns a table from pixel to place for
 * the things. Templates come through ModelOf, which keeps them for SceneYards, too; that runs
 * last, as it moves the light already laid out for small props into one mesh. On the way the props
 * and tiles of SceneFiles get their part of a picture, and lamps are added as props.
 */
using SkiaSharp;
using Vela.Client;
using Vela.Client.SceneCore;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>
/// Bakes the light of a scene into two pictures. The first one lies over its ground. The second has a piece for each thing that is
/// laid out flat ("baked" models), and one pixel for each other, which is then lit alike all over. What shines, and from where,
/// say looks: "light.Lamp" is that of the template ".../Lamp", with the element <c>lamp</c> for each light on it.
/// </summary>
sealed class SceneLighting(Batch batch, SceneFiles files, SceneGround ground)
{
    /// <summary>
    /// MostSide bounds both pictures, and a single piece gets at most a quarter of it, 512 pixels.
    /// PixelsPerMetre counts for pieces only; how fine the ground is follows from the width of the
    /// scene.
    /// </summary>
    const int Padding = 1, MostSide = 2048, PixelsPerMetre = 7;
    const float SeenByAuthors = 60;
    const string LightTemplate = "Prefabs/Other/Lamplight";
    /// <summary>
    /// In metres. Pieces use it as well, along their normal, so that a place doesn't lie in the
    /// very surface that it lights.
    /// </summary>
    const float AboveGround = .04f;
    /// <summary>How far a thing is looked into, so that it doesn't stand in its own light.</summary>
    const float OwnPart = .35f;

    readonly LightBaker _baker = new(Vector3.Transform(Vector3.UnitZ, files.Light.SunTurn));
    /// <summary>
    /// By path, failures included. Lamps are kept in the measure of the template, and Make places a
    /// copy for each prop.
    /// </summary>
    readonly Dictionary<string, (SceneModel? Model, Lamp[] Lamps)> _models = [];

    /// <summary>Where a renderer's light lies, once all pieces are laid out.</summary>
    sealed record Piece(SceneProp Prop, int Renderer, SceneModel.Part Part, Matrix4x4 ToWorld, int Side);

    public static void Make(Batch batch, SceneFiles files, SceneGround ground)
    {
        var lighting = new SceneLighting(batch, files, ground);
        lighting.Make();
        SceneYards.Make(batch, files, path => lighting.ModelOf(path).Model);
    }

    void Make()
    {
        var (pieces, alike) = (new List<Piece>(), new List<(SceneProp Prop, SceneModel Model, Matrix4x4 ToWorld)>());
        _baker.AddSolid(ground.Corners(), 0);
        foreach (var prop in files.Props)
        {
            if (ModelOf(prop.Path) is not { Model: { } model } known)
                continue;
            var toWorld = prop.ToWorld;
            // Solids and lamps of a prop carry the same id, by which the baker can tell what
            // belongs together; the ground has 0.
            _baker.AddSolid(model.Solid(toWorld), prop.Id);
            foreach (var lamp in known.Lamps)
                _baker.Lamps.Add(lamp with { At = Vector3.Transform(lamp.At, toWorld), Reach = lamp.Reach * prop.Scale, Owner = prop.Id });
            if (model.Parts.Exists(static p => p?.Mesh.Uv2.Count > 0))
            {
                // The index counts renderers without a mesh, too, so that it stays the one by
                // which the game finds the renderer.
                foreach (var (i, part) in model.Parts.Index())
                    if (part is not null) // sparks and the like bring their own light
                        pieces.Add(new(prop, i, part, part.Place * toWorld, SideOf(part.Mesh, prop.Scale)));
            }
            else if (model.Parts.Count > 0)
                alike.Add((prop, model, toWorld));
        }
        // Only after the loop above, as this adds to the list of props that the loop goes through.
        AddLights();
        var side = files.Config.sceneWidth > 160 ? MostSide : MostSide / 2;
        AddGround(side);
        var things = LayOut(pieces, alike);
        // Solids, lamps and places must all be in the baker by now. The answer has three bytes for
        // each place, in the order in which they were added.
        var light = _baker.Bake();
        Save(0, side, Enumerable.Range(0, side * side), light);
        // The table is a full square whose side is a power of two, so the root gives that side
        // exactly.
        if (things.Length > 0)
            Save(1, (int)MathF.Sqrt(things.Length), things, light);
        files.Lightmaps = things.Length > 0 ? 2 : 1;
        // A tile's share of the ground's picture, which has the middle of the scene at .5. With a
        // scene 256 wide and tiles of 64 it is .25, and a tile with its middle at -96 begins at
        // -.375 + .5 - .125 = 0.
        var tile = (float)files.Config.tileSize / files.Config.sceneWidth;
        foreach (var (_, _, name, middle) in files.Regions().SelectMany(files.TilesOf))
            files.TileOf(name).Light = new() { lightmapIndex = 0, lightmapTilingOffset = new(tile, tile, middle.X / files.Config.sceneWidth + .5f - tile / 2, middle.Y / files.Config.sceneWidth + .5f - tile / 2) };
    }

    /// <summary>Lamps also stand in the files, for those who change the scene there.</summary>
    void AddLights()
    {
        // New ids go on from the highest, so they meet none that a prop already has.
        var id = files.Props.Count == 0 ? 0 : files.Props.Max(static p => p.Id);
        foreach (var lamp in _baker.Lamps)
        {
            using var data = new MemoryStream();
            new LightParser { color = files.Config.pointLightColor, intensity = lamp.Strength, range = lamp.Reach, cullingMask = -1 }.Write(new(data));
            files.Props.Add(new(++id, LightTemplate, lamp.At, 0, 1, 0, SeenByAuthors, []) { Layer = GameLayer.Layer_Light, Kind = UnitType.UnitType_Light, KindData = data.ToArray() });
        }
    }

    void AddGround(int side)
    {
        var step = (float)files.Config.sceneWidth / side;
        // The middle of a pixel in the world, where the scene lies around zero. With a width of
        // 256 and 2048 pixels, a step is .125 and pixel 0 lies at -127.9375.
        float At(int pixel) => (pixel + .5f) * step - files.Config.sceneWidth / 2f;
        var heights = new float[side * side];
        // Each row writes only its own heights, so rows can run side by side; HeightAt must bear
        // being called from several threads at once.
        Parallel.For(0, side, y =>
        {
            for (var x = 0; x < side; x++)
                heights[y * side + x] = ground.HeightAt(At(x), At(y));
        });
        // One after another, unlike the heights: the number of a place has to be that of its
        // pixel.
        for (var i = 0; i < heights.Length; i++)
        {
            var (x, y) = (i % side, i / side);
            // Two pixels to each side, fewer at the rim, which is why the slope is divided by the
            // true distance.
            var (left, right, front, back) = (Math.Max(x - 2, 0), Math.Min(x + 2, side - 1), Math.Max(y - 2, 0), Math.Min(y + 2, side - 1));
            // Height lost per pixel, with the step as the upward part, which saves dividing by
            // metres. With a step of .125 and heights of 1 on the left and 1.5 on the right, x is
            // -.125: the normal leans left by 45 degrees.
            var slope = new Vector3((heights[y * side + left] - heights[y * side + right]) / (right - left), step, (heights[front * side + x] - heights[back * side + x]) / (back - front));
            _baker.AddPlace(new(At(x), heights[i] + AboveGround, At(y)), Vector3.Normalize(slope));
        }
    }

    (SceneModel? Model, Lamp[] Lamps) ModelOf(string path)
    {
        if (_models.TryGetValue(path, out var known))
            return known;
        // The default has null for its lamps, not an empty array, so callers must look at the
        // model first.
        if (path.StartsWith("Scenes/", StringComparison.Ordinal) || batch.Load<SceneObject>(path + ".prefab") is not { } template)
            return _models[path] = default; // water and grass
        var lamps = new List<Lamp>();
        // A look may be one lamp itself or hold several; without a look the template has none.
        if (new Unfolding(batch.Look, "lights", "lamp").Make("light." + Path.GetFileName(path)) is { } look)
            foreach (var lamp in look.Kind == "lamp" ? [look] : look.Children)
            {
                // The owner is 0 only until Make puts in the id of the prop.
                lamps.Add(new(new(lamp.Take("at", 3, [0, 0, 0])), lamp.Take("reach", 8f), lamp.Take("strength", 1f), 0));
                lamp.CheckAllRead();
            }
        return _models[path] = (new(template), [.. lamps]);
    }

    /// <summary>Pixels along the sides of the square in which a mesh is laid out flat.</summary>
    static int SideOf(Mesh mesh, float scale)
    {
        var (area, flat) = (0f, 0f);
        var positions = mesh.Positions.Items;
        var places = mesh.Uv2.Items;
        if (places.Length == 0)
            return 1;
        var corners = mesh.Triangles();
        for (var i = 0; i < corners.Length; i += 3)
        {
            var (a, b, c) = ((int)corners[i], (int)corners[i + 1], (int)corners[i + 2]);
            area += Vector3.Cross(positions[b] - positions[a], positions[c] - positions[a]).Length();
            var (ab, ac) = (places[b] - places[a], places[c] - places[a]);
            flat += MathF.Abs(ab.X * ac.Y - ab.Y * ac.X);
        }
        // Both sums hold doubled areas, which cancels out, and the root is how many metres the
        // whole square spans. A quad of 2 by 2 metres on a quarter of the square gives 8 / .5 =
        // 16, so 4 metres and 28 pixels at scale 1.
        return Math.Clamp((int)(MathF.Sqrt(area / flat) * scale * PixelsPerMetre), 4, MostSide / 4);
    }

    /// <summary>Tells the things where their light lies. Answers for each pixel of the picture which place it shows, or -1.</summary>
    int[] LayOut(List<Piece> pieces, List<(SceneProp Prop, SceneModel Model, Matrix4x4 ToWorld)> alike)
    {
        if (pieces.Count + alike.Count == 0)
            return [];
        // Pieces first, then the single pixels; the loops below find their images by that order.
        var sizes = pieces.Select(static p => new Vector3(p.Side, p.Side, 0)).Concat(alike.Select(static _ => new Vector3(1, 1, 0))).ToArray();
        var largest = sizes.Max(static size => size.X) + 2 * Padding;
        var side = 256;
        while (side < largest)
            side *= 2;
        var packer = new TexPacker();
        var images = packer.Pack(sizes, side, Padding);
        // Packs anew at twice the side until all fits into one picture, as things can only point
        // to picture 1.
        while (packer.atlasCount > 1 && side < MostSide)
            images = packer.Pack(sizes, side *= 2, Padding);
        if (packer.atlasCount > 1)
            throw new ContentException(batch.Files[0].Path, "there are more \"baked\" things than fit into a picture of their light");
        var pixels = new int[side * side];
        // What stays -1, such as the padding, is saved as no lamps but full sky and sun.
        Array.Fill(pixels, -1);
        foreach (var (i, piece) in pieces.Index())
        {
            var (x, y) = (images[i].x + Padding, images[i].y + Padding);
            // Added in the order of the parts; SceneYards looks up a part's light by its position
            // in this list.
            piece.Prop.Light.Add(new() { rendererChildIndex = piece.Renderer, lightmapIndex = 1, lightmapTilingOffset = new((float)piece.Side / side, (float)piece.Side / side, (float)x / side, (float)y / side), size = piece.Side });
            LayOut(piece, pixels, side, x, y);
        }
        foreach (var (i, (prop, model, toWorld)) in alike.Index())
        {
            var image = images[pieces.Count + i];
            var (x, y) = (image.x + Padding, image.y + Padding);
            // A tiling of zero makes every corner of the mesh read the middle of the same pixel.
            for (var renderer = 0; renderer < model.Parts.Count; renderer++)
                prop.Light.Add(new() { rendererChildIndex = renderer, lightmapIndex = 1, lightmapTilingOffset = new(0, 0, (x + .5f) / side, (y + .5f) / side), size = 1 });
            var corners = model.Solid(toWorld);
            // Starts at the prop's own position, so a thing without solid triangles still gets a
            // place there.
            var box = corners.Aggregate(new Bounds(prop.At, prop.At), static (box, p) => box.With(p));
            // Without a normal, as the pixel stands for all sides. The distance grows with the
            // thing: a box with a diagonal of 5 metres is looked into for 1.75.
            pixels[y * side + x] = _baker.AddPlace(box.Center, default, box.Size.Length() * OwnPart);
        }
        return pixels;
    }

    /// <summary>Finds for each pixel of a piece the place on the thing that it lights; the rim takes that of the nearest edge.</summary>
    void LayOut(Piece piece, int[] pixels, int side, int left, int bottom)
    {
        var mesh = piece.Part.Mesh;
        var (positions, places, corners) = (mesh.Positions.Items.ToArray(), mesh.Uv2.Items.ToArray(), mesh.Triangles().ToArray());
        var inside = new float[piece.Side * piece.Side];
        var found = new (Vector3 At, Vector3 Normal)[inside.Length];
        Array.Fill(inside, -2.5f); // so many pixels around each triangle, too
        for (var i = 0; i < corners.Length; i += 3)
        {
            var (a, b, c) = (places[corners[i]] * piece.Side, places[corners[i + 1]] * piece.Side, places[corners[i + 2]] * piece.Side);
            var (pa, pb, pc) = (Vector3.Transform(positions[corners[i]], piece.ToWorld), Vector3.Transform(positions[corners[i + 1]], piece.ToWorld), Vector3.Transform(positions[corners[i + 2]], piece.ToWorld));
            // Twice the area in pixels, with a sign for the winding. Triangles that are flat here
            // are left out, as the shares below are divided by it.
            var whole = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
            if (MathF.Abs(whole) < 1e-6f)
                continue;
            var normal = Vector3.Normalize(Vector3.Cross(pb - pa, pc - pa));
            var (min, max) = (Vector2.Min(a, Vector2.Min(b, c)) - new Vector2(2), Vector2.Max(a, Vector2.Max(b, c)) + new Vector2(2));
            for (var y = Math.Max((int)min.Y, 0); y <= Math.Min((int)max.Y, piece.Side - 1); y++)
                for (var x = Math.Max((int)min.X, 0); x <= Math.Min((int)max.X, piece.Side - 1); x++)
                {
                    var at = new Vector2(x + .5f, y + .5f);
                    // Above zero inside the triangle, below it outside. Where several triangles
                    // reach a pixel the deepest wins, so a rim never covers the inside of a
                    // neighbour.
                    var depth = MathF.Min(Beside(at, a, b, c), MathF.Min(Beside(at, b, c, a), Beside(at, c, a, b)));
                    if (depth <= inside[y * piece.Side + x])
                        continue;
                    inside[y * piece.Side + x] = depth;
                    var way = at - a;
                    // Shares of the ways from a to b and from a to c. Outside the triangle they
                    // are pulled back onto it: 1 and .6 become .625 and .375, which lies on the
                    // edge between b and c.
                    var (u, v) = ((way.X * (c.Y - a.Y) - way.Y * (c.X - a.X)) / whole, (way.Y * (b.X - a.X) - way.X * (b.Y - a.Y)) / whole);
                    (u, v) = (Math.Clamp(u, 0, 1), Math.Clamp(v, 0, 1));
                    if (u + v > 1)
                        (u, v) = (u / (u + v), v / (u + v));
                    found[y * piece.Side + x] = (pa + (pb - pa) * u + (pc - pa) * v, normal);
                }
        }
        // Places are added only now, when each pixel has its final triangle, so none is baked in
        // vain. A pixel without a normal was reached by no triangle and keeps its -1.
        for (var i = 0; i < found.Length; i++)
            if (found[i].Normal != default)
                pixels[(bottom + i / piece.Side) * side + left + i % piece.Side] = _baker.AddPlace(found[i].At + found[i].Normal * AboveGround, found[i].Normal);
    }

    /// <summary>How far a point lies on the inner side of an edge, which is that of the third corner.</summary>
    static float Beside(Vector2 p, Vector2 from, Vector2 to, Vector2 third)
    {
        var across = new Vector2(from.Y - to.Y, to.X - from.X);
        across /= Math.Max(across.Length(), 1e-6f);
        // The sign of the third corner makes the winding irrelevant. For an edge from (0, 0) to
        // (4, 0) and a third corner at (0, 4), the point (1, -2) gives -2.
        return Vector2.Dot(p - from, across) * MathF.Sign(Vector2.Dot(third - from, across));
    }

    void Save(int number, int side, IEnumerable<int> places, byte[] light)
    {
        var pixels = new SKColor[side * side];
        // Rows count from the bottom here but from the top in the saved picture. With a side of 4,
        // pixel 5 in the second row from below goes to 9.
        foreach (var (i, place) in places.Index())
            pixels[(side - 1 - i / side) * side + i % side] = place < 0 ? new(0, 255, 255) : new(light[place * 3], light[place * 3 + 1], light[place * 3 + 2]);
        batch.Add($"Scenes/{files.Id}/Lightmap/Lightmap-{number}.exr", nameof(Texture), TextureRecipe.ToPng(pixels, side));
        if (number == 0) // what the pictures hold
            batch.Add($"Scenes/{files.Id}/Lightmap/Shares.txt", nameof(TextAsset), "lamps, sky, sun"u8.ToArray());
    }
}
