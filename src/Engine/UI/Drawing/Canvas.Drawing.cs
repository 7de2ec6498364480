using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Vela.Engine;

public partial class Canvas
{
    /// <summary>A corner as the card gets it; see CanvasVertex.</summary>
    [StructLayout(LayoutKind.Sequential)]
    struct CardCorner
    {
        public Vector3 At;
        public uint Paint;
        public Vector2 Uv, Uv1;
        public ushort Left, Bottom, Right, Top;
        public byte Page, Look, _a, _b;
        public Vector3 Normal;
    }

    static readonly VertexPart[] CornerParts =
    [
        new(0, 3, VertexKind.Float, 0), new(1, 4, VertexKind.ByteFraction, 12), new(2, 4, VertexKind.Float, 16),
        new(3, 4, VertexKind.UShort, 32), new(4, 2, VertexKind.Byte, 40), new(5, 3, VertexKind.Float, 44),
    ];

    /// <summary>Where an item's pieces lie among all, and what they were made from.</summary>
    struct Slot
    {
        public int Look, Material, Place;
        public int First, Room;
        /// <summary>Whether its picture lies in the pages, and whether any piece is greyed or masked.</summary>
        public bool InPages, HasLooks;
        /// <summary>Where on the canvas it is seen.</summary>
        public Rect Area;
    }

    /// <summary>Neighbours that are drawn together.</summary>
    struct Run
    {
        public int First, Count;
        public Material? Material;
        /// <summary>The picture, if it lies in no page.</summary>
        public Texture? Texture;
        public bool InPages, HasLooks;
        public Turn Turn;
        public byte Depth;
    }

    /// <summary>No graphic has this version: it will be looked at again.</summary>
    const int NotYet = -1;

    Slot[] _slots = [];
    CardCorner[] _corners = [];
    readonly List<Run> _runs = [];
    int _pieces, _drawnList = -1, _drawnAtlas = -1;
    Geometry? _geometry;
    GraphicsDevice? _device;
    int _indexedPieces;

    public void Draw(DrawContext context)
    {
        var device = context.Device;
        if (Atlas.Current is not { } atlas)
            return;
        if (device != _device)
            (_device, _geometry, _parts, _drawnList, _indexedPieces) = (device, null, null, -1, 0);
        if (Update(Items, atlas))
            Send(device);
        if (_runs.Count == 0)
            return;
        var toClip = rootCanvas.mode == CanvasMode.Screen
            ? transform.LocalToWorld * Matrix4x4.CreateOrthographicOffCenter(0, Screen.width, 0, Screen.height, -10_000, 10_000)
            : transform.LocalToWorld * context.ViewProjection;
        if (!ShowStill(context, atlas, toClip))
            DrawRuns(device, atlas, toClip);
    }

    void DrawRuns(GraphicsDevice device, Atlas atlas, in Matrix4x4 toClip)
    {
        for (var i = 0; i < 4; i++)
            device.Gl.Enable(EnableCap.ClipDistance0 + i);
        foreach (ref readonly var run in CollectionsMarshal.AsSpan(_runs))
        {
            if (run.Texture is { IsLate: true })
                continue;
            if (run.Material.Alive() is { Shader.IsOverScreen: true } whole)
                DrawWhole(device, whole, run.Texture);
            else
                Draw(device, atlas, run, toClip);
        }
        for (var i = 0; i < 4; i++)
            device.Gl.Disable(EnableCap.ClipDistance0 + i);
    }

    /// <summary>Materials that fill the screen don't ask where corners lie. On a large picture that is far cheaper.</summary>
    static void DrawWhole(GraphicsDevice device, Material material, Texture? picture)
    {
        for (var i = 0; i < 4; i++)
            device.Gl.Disable(EnableCap.ClipDistance0 + i);
        if (!ReferenceEquals(material.mainTexture, picture))
            material.mainTexture = picture;
        material.DrawOverScreen(device, 0);
        for (var i = 0; i < 4; i++)
            device.Gl.Enable(EnableCap.ClipDistance0 + i);
    }

    void Draw(GraphicsDevice device, Atlas atlas, in Run run, in Matrix4x4 toClip)
    {
        var material = run.Material.Alive();
        var shader = CanvasShaders.ShaderOf(material);
        var program = CanvasShaders.On(device).Find(shader,
            (run.InPages ? CanvasShaders.Use.Pages : 0) | (run.HasLooks ? CanvasShaders.Use.Looks : 0) | (run.Turn is Turn.Draw ? 0 : CanvasShaders.Use.CutsMask));
        program.Use();
        material?.Values.Apply(device, program, null);
        program.Set("canvasToClip", toClip);
        ShaderValues.SendMatrices(program);
        if (program.Find("_GAME_CAM_MATRIX_VP") is >= 0 and var place && Camera.Main is { } main)
            program.Set(place, main.CardProjection);
        if (run.InPages)
            device.Bind(CanvasShaders.PagesUnit, atlas.Pictures!);
        else
        {
            device.Bind(CanvasShaders.PictureUnit, run.Texture);
            program.Set("pictureIsMultiplied", run.Texture is RenderTexture ? 1 : 0);
        }
        device.Apply(StateOf(run, shader.Passes[0].State));
        device.Draw(_geometry!, run.First * 6, run.Count * 6);
    }

    /// <summary>Within so many masks pixels must have that many lowest bits; a mask sets one more, and takes it away at its end.</summary>
    static RenderState StateOf(in Run run, in RenderState pass)
    {
        static byte Bits(int depth) => (byte)((1 << depth) - 1);
        var inside = Bits(run.Depth);
        return RenderState.Overlay with
        {
            Source = BlendFactor.One,
            Target = pass.Target == BlendFactor.Zero ? BlendFactor.OneMinusSourceAlpha : pass.Target,
            ColorWrite = run.Turn != Turn.CloseMask && run.Turn != Turn.OpenUnseen && !(run.Material?.floats.TryGetValue("_ColorMask", out var mask) == true && mask == 0),
            Stencil = run.Turn switch
            {
                Turn.Draw => run.Depth == 0 ? new() : new(Compare.Equal, inside, inside, 0),
                Turn.CloseMask => new(Compare.Equal, inside, inside, (byte)~inside, StencilAction.Replace),
                _ => new(Compare.Equal, Bits(run.Depth + 1), inside, (byte)(1 << run.Depth), StencilAction.Replace),
            },
        };
    }

    /// <summary>Takes in what changed since the last picture; true when corners must be sent.</summary>
    bool Update(Span<Item> items, Atlas atlas)
    {
        if (_slots.Length < items.Length)
            _slots = new Slot[_items.Length];
        var changed = false;
        // Someone may outgrow his room, or pictures may move to new pages while they come in: then once more from the start.
        for (var all = _drawnList != _listVersion; !TryUpdate(items, atlas, all, ref changed);)
            all = true;
        _drawnList = _listVersion;
        return changed;
    }

    bool TryUpdate(Span<Item> items, Atlas atlas, bool all, ref bool changed)
    {
        _ = atlas.White; // makes the first page
        var version = atlas.Version;
        all |= _drawnAtlas != version;
        var findRuns = all;
        if (all)
            (_pieces, _isNew) = (0, true);
        var place = new Placing(this);
        for (var i = 0; i < items.Length; i++)
        {
            ref var item = ref items[i];
            ref var slot = ref _slots[i];
            var graphic = item.Graphic;
            if (!all && slot.Look == graphic.LookVersion && slot.Place == graphic.transform.Version && slot.Material == graphic.MaterialVersion)
                continue;
            changed = true;
            findRuns |= slot.Material != graphic.MaterialVersion;
            var count = item.Turn == Turn.Unseen ? 0 : (graphic.Below.Count + graphic.Mesh.Count) / 4;
            if (all)
                MakeRoom(ref slot, count);
            else if (count > slot.Room)
                return false;
            var had = (slot.InPages, slot.HasLooks);
            var before = slot.Area;
            var isThere = Write(item, ref slot, atlas, place);
            if (!all)
                _stale = Join(_stale, Join(before, slot.Area));
            findRuns |= had != (slot.InPages, slot.HasLooks);
            // Reading the place has settled it, so that the next change counts again.
            (slot.Look, slot.Place, slot.Material) = (isThere ? graphic.LookVersion : NotYet, graphic.transform.Version, graphic.MaterialVersion);
        }
        if (atlas.Version != version)
            return false;
        _drawnAtlas = version;
        if (findRuns)
            FindRuns(items);
        return true;
    }

    void MakeRoom(ref Slot slot, int count)
    {
        // Texts have some room to grow, so that a longer number moves nobody.
        slot.First = _pieces;
        slot.Room = count <= 1 ? count : (count + 7) / 8 * 8;
        _pieces += slot.Room;
        if (_corners.Length < _pieces * 4)
            Array.Resize(ref _corners, Math.Max(_corners.Length * 2, Math.Max(_pieces * 4, 256)));
    }

    /// <summary>Brings places to the canvas's space, and what stands upright to whole pixels of the screen.</summary>
    readonly struct Placing
    {
        readonly Matrix4x4 _toCanvas, _toRoot;
        readonly Vector2 _half;
        readonly float _scale;

        public Placing(Canvas canvas)
        {
            var root = canvas.rootCanvas;
            _toCanvas = canvas.transform.WorldToLocal;
            _toRoot = root == canvas ? _toCanvas : root.transform.WorldToLocal;
            _scale = root.mode == CanvasMode.World ? 0 : root.scaleFactor;
            _half = root.rect.size * _scale / 2;
        }

        public Matrix4x4 Of(UIRect rect)
        {
            ref readonly var world = ref rect.LocalToWorld;
            var m = world * _toCanvas;
            if (_scale == 0 || MathF.Abs(m.M12) + MathF.Abs(m.M21) + MathF.Abs(m.M11 - 1) + MathF.Abs(m.M22 - 1) > .001f)
                return m;
            var inRoot = world * _toRoot;
            var box = rect.rect;
            var corner = new Vector2(inRoot.M41 + box.Left, inRoot.M42 + box.Top) * _scale + _half;
            // Places in the world are rounded a little: a middle must not fall now here, now there.
            var moved = (Vector2.Round(corner + new Vector2(.01f)) - corner) / _scale;
            m.M41 += moved.X;
            m.M42 += moved.Y;
            return m;
        }
    }

    /// <summary>False while its picture is still on its way: it shows in one of the next frames, which don't wait for it.</summary>
    bool Write(in Item item, ref Slot slot, Atlas atlas, in Placing placing)
    {
        var graphic = item.Graphic;
        var target = _corners.AsSpan(slot.First * 4, slot.Room * 4);
        slot.Area = default;
        if (item.Turn == Turn.Unseen)
            return true;
        var (texture, isOwnPlace) = (graphic.mainTexture, graphic.SharesPages && !graphic.HasPageCoordinates);
        var part = isOwnPlace ? PartOf(graphic) : null;
        if (texture is { IsUnpacking: true } || (isOwnPlace ? atlas.MustWait(texture, part) : !graphic.SharesPages && texture is { MustWait: true }))
        {
            target.Clear();
            slot.InPages = graphic.SharesPages; // else all of the sheet that it is on would go to the card by itself
            return false;
        }
        var material = graphic.material.Alive();
        var area = isOwnPlace ? atlas.Find(texture, part) : graphic.SharesPages ? atlas.White : null;
        slot.InPages = area is not null;
        var writer = new Writer
        {
            ToCanvas = placing.Of(graphic.rect),
            Box = graphic.rect.rect,
            Paint = graphic.tint.WithAlpha(graphic.tint.A * item.Alpha),
            Area = area,
            HasPages = graphic.HasPageCoordinates,
            KeepsNormals = material is { Shader.IsOverScreen: false } && CanvasShaders.ShaderOf(material).Passes[0].Vertex.Length > 0,
            Window = item.Window,
        };
        writer.Write(graphic.Below.Vertices, target);
        slot.HasLooks = writer.Write(graphic.Mesh.Vertices, target[graphic.Below.Count..]);
        var used = graphic.Below.Count + graphic.Mesh.Count;
        target[used..].Clear();
        slot.Area = AreaOf(target[..used], item.Window);
        return true;
    }

    /// <summary>The sprite that it shows, in pixels of its picture; nothing when its corners reach beyond that.</summary>
    static Rect? PartOf(UIGraphic graphic)
    {
        if (graphic is not Image { overrideSprite: { } sprite } || sprite.texture is not { } picture)
            return null;
        const float almost = .01f; // of a pixel
        var size = new Vector2(picture.width, picture.height);
        var (min, max) = (new Vector2(sprite.area.X, size.Y - sprite.area.Top) - new Vector2(almost), new Vector2(sprite.area.Right, size.Y - sprite.area.Y) + new Vector2(almost));
        foreach (ref readonly var corner in graphic.Mesh.Vertices)
            if (!IsInside(corner.uv0) || SecondOf(corner) is var second && second != default && !IsInside(second))
                return null;
        return sprite.area;

        bool IsInside(Vector2 at) => Vector2.Clamp(at * size, min, max) == at * size;
    }

    /// <summary>The second set of coordinates says by 2 more on the one axis that a piece is grey, and on the other that it has no alpha of its own.</summary>
    static Vector2 SecondOf(in GraphicVertex corner) => corner.uv1 - new Vector2(corner.uv1.X >= 1.5f ? 2 : 0, corner.uv1.Y >= 1.5f ? 2 : 0);

    /// <summary>Turns a graphic's corners into the card's.</summary>
    ref struct Writer
    {
        public Matrix4x4 ToCanvas;
        public Rect Box, Window;
        public Color Paint;
        /// <summary>Where the picture lies in the pages; none when it is bound by itself.</summary>
        public AtlasArea? Area;
        /// <summary>Corners say themselves where in the pages they look.</summary>
        public bool HasPages;
        public bool KeepsNormals;

        static ushort Eighths(float at) => (ushort)Math.Clamp((at + 4096) * 8, 0, 65535);

        /// <summary>True when some piece is greyed or masked.</summary>
        public readonly bool Write(ReadOnlySpan<GraphicVertex> corners, Span<CardCorner> target)
        {
            var pattern = new CardCorner { Left = Eighths(Window.Left), Bottom = Eighths(Window.Bottom), Right = Eighths(Window.Right), Top = Eighths(Window.Top) };
            var size = Vector2.Max(Box.Size, new(.001f));
            var looks = 0;
            for (var i = 0; i < corners.Length; i++)
            {
                ref readonly var from = ref corners[i];
                ref var to = ref target[i];
                to = pattern;
                to.At = Vector3.Transform(from.position, ToCanvas);
                to.Paint = (from.color * Paint).Packed;
                to.Normal = KeepsNormals ? from.normal : new((from.position.X - Box.X) / size.X, (from.position.Y - Box.Y) / size.Y, 0);
                if (HasPages)
                {
                    to.Page = (byte)from.uv0.X;
                    (to.Uv, to.Uv1) = (from.uv0 with { X = from.uv0.X - to.Page }, from.uv1);
                    continue;
                }
                to.Page = (byte)(Area?.Page ?? 0);
                to.Uv = InArea(from.uv0);
                var second = SecondOf(from);
                if (from.uv1.X >= 1.5f)
                    to.Look = 1;
                var isMasked = second != default && Vector2.DistanceSquared(second, from.uv0) > 1e-8f;
                to.Uv1 = isMasked ? InArea(second) : to.Uv;
                if (isMasked)
                    to.Look |= 2;
                looks |= to.Look;
            }
            if (looks == 0)
                return false;
            // A piece looks alike all over.
            for (var i = 0; i + 3 < corners.Length; i += 4)
            {
                var look = (byte)(target[i].Look | target[i + 1].Look | target[i + 2].Look | target[i + 3].Look);
                target[i].Look = target[i + 1].Look = target[i + 2].Look = target[i + 3].Look = look;
            }
            return true;
        }

        readonly Vector2 InArea(Vector2 uv)
        {
            if (Area is null)
                return uv;
            var corners = Area.Corners;
            return new(corners.X - Area.Page + uv.X * corners.Width, corners.Y + uv.Y * corners.Height);
        }
    }

    /// <summary>Gathers neighbours that can be drawn together.</summary>
    void FindRuns(Span<Item> items)
    {
        _runs.Clear();
        for (var i = 0; i < items.Length; i++)
        {
            ref var item = ref items[i];
            ref var slot = ref _slots[i];
            if (slot.Room == 0)
                continue;
            var run = new Run
            {
                First = slot.First, Count = slot.Room, Turn = item.Turn, Depth = item.Depth, InPages = slot.InPages, HasLooks = slot.HasLooks,
                Material = item.Graphic.material.Alive(), Texture = slot.InPages ? null : item.Graphic.mainTexture,
            };
            if (_runs.Count > 0 && _runs[^1] is var last && last.First + last.Count == run.First && ReferenceEquals(last.Material, run.Material) &&
                ReferenceEquals(last.Texture, run.Texture) && (last.InPages, last.Turn, last.Depth) == (run.InPages, Turn.Draw, run.Depth) && run.Turn == Turn.Draw)
                _runs[^1] = last with { Count = last.Count + run.Count, HasLooks = last.HasLooks || run.HasLooks };
            else
                _runs.Add(run);
        }
    }

    void Send(GraphicsDevice device)
    {
        _geometry ??= new(device, Marshal.SizeOf<CardCorner>(), CornerParts);
        _geometry.SetVertices<CardCorner>(_corners.AsSpan(0, _pieces * 4));
        if (_indexedPieces >= _pieces)
            return;
        // All canvases draw four-cornered pieces: the indices only grow.
        _indexedPieces = Math.Max(_pieces, _indexedPieces * 2);
        var indices = new uint[_indexedPieces * 6];
        for (uint i = 0, corner = 0; i < indices.Length; i += 6, corner += 4)
            (indices[i], indices[i + 1], indices[i + 2], indices[i + 3], indices[i + 4], indices[i + 5]) = (corner, corner + 1, corner + 2, corner + 2, corner + 3, corner);
        _geometry.SetIndices(indices, changesOften: false);
    }

    void FreeDrawing()
    {
        if (_device == GraphicsDevice.Current)
            _geometry?.Dispose();
        (_geometry, _drawnList, _indexedPieces) = (null, -1, 0);
        FreeStill();
    }
}
