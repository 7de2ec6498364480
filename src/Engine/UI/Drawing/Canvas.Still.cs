using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Vela.Engine;

public partial class Canvas // what stands still is drawn once, into a picture of its own
{
    /// <summary>Whoever has no graphics card pays for each layer of each pixel, though most of the interface looks as in the frame before.</summary>
    const int FramesUntilStill = 4, CellSize = 32;
    /// <summary>Where more of it changes than this share, it is drawn as a whole: the picture would only be a detour.</summary>
    const float MostStale = .3f;

    RenderTexture? _still;
    Material? _laidOver;
    Matrix4x4 _stillClip;
    /// <summary>What changed since the picture was drawn, in the canvas's space.</summary>
    Rect _stale;
    bool _isNew = true, _isAllStale = true;
    int _calmFrames, _painted;
    /// <summary>It leaves masks for effects, or ends them: those lie in the target, not in a picture.</summary>
    bool _keepsMasks;
    bool[] _cells = [];
    /// <summary>The parts of the picture in which there is anything, in pixels.</summary>
    readonly List<Rect> _covered = [];
    readonly List<Vector4> _partCorners = [];
    Geometry? _parts;
    float _coveredArea;

    static Rect Join(Rect a, Rect b) => a.Width * a.Height == 0 ? b : b.Width * b.Height == 0 ? a : Rect.FromCorners(Vector2.Min(a.Min, b.Min), Vector2.Max(a.Max, b.Max));

    static Rect AreaOf(ReadOnlySpan<CardCorner> corners, Rect window)
    {
        if (corners.IsEmpty)
            return default;
        var (min, max) = (corners[0].At, corners[0].At);
        foreach (ref readonly var corner in corners)
            (min, max) = (Vector3.Min(min, corner.At), Vector3.Max(max, corner.At));
        return Rect.FromCorners(min.AsVector2(), max.AsVector2()).Intersect(window);
    }

    /// <summary>Shows the picture, brought up to date. False when the canvas is drawn as ever: much of it moves, or it shows what changes by itself.</summary>
    bool ShowStill(DrawContext context, Atlas atlas, in Matrix4x4 toClip)
    {
        if (!context.Device.IsSoftware || context.Target is not { } target || context.Camera.viewport != new Rect(0, 0, 1, 1) || !CanStandStill(atlas))
            return false;
        var size = new Vector2(target.width, target.height);
        var stale = ToPixels(_stale, toClip, size);
        var moves = _isNew || _stillClip != toClip || stale.Width * stale.Height > MostStale * Math.Max(_coveredArea, size.X * size.Y / 4);
        (_stale, _isNew, _stillClip, _calmFrames) = (default, false, toClip, moves ? 0 : _calmFrames + 1);
        _isAllStale |= moves || _still is null || (_still.width, _still.height) != (target.width, target.height);
        if (_isAllStale && _calmFrames < FramesUntilStill)
            return false;
        if (_isAllStale)
            stale = new(0, 0, size.X, size.Y);
        if (stale.Width * stale.Height > 0)
            Refresh(context, target, atlas, toClip, stale, size);
        _isAllStale = false;
        if (_covered.Count == 0)
            return true;
        context.Device.DrawInto(target, new(0, 0, 1, 1), hasDepth: false); // a driver without a card is several times as fast then
        _laidOver!.DrawOverScreen(context.Device, 0, _parts, _covered.Count);
        context.Device.DrawInto(target, new(0, 0, 1, 1));
        return true;
    }

    bool CanStandStill(Atlas atlas)
    {
        if (_keepsMasks)
            return false;
        var painted = atlas.Painted;
        foreach (ref readonly var run in CollectionsMarshal.AsSpan(_runs))
        {
            if (run.Material is not null || run.Texture is RenderTexture)
                return false;
            painted += run.Texture?.Version ?? 0;
        }
        (_isNew, _painted) = (_isNew || painted != _painted, painted);
        return true;
    }

    void Refresh(DrawContext context, RenderTexture target, Atlas atlas, in Matrix4x4 toClip, Rect stale, Vector2 size)
    {
        var device = context.Device;
        _still ??= new(target.width, target.height) { name = "Interface" };
        _still.Resize(target.width, target.height);
        _still.OnCard(device).Sample(TextureFilter.Point, repeat: false);
        _laidOver ??= new("Standard/LaidOver") { mainTexture = _still };
        FindCovered(toClip, size);
        SendParts(device, size);
        device.DrawInto(_still, new(0, 0, 1, 1));
        device.Scissor(stale);
        device.Apply(RenderState.Solid);
        device.Gl.ClearColor(0, 0, 0, 0);
        device.Gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.StencilBufferBit);
        DrawRuns(device, atlas, toClip);
        device.Scissor(null);
        device.DrawInto(target, new(0, 0, 1, 1));
    }

    void SendParts(GraphicsDevice device, Vector2 size)
    {
        _partCorners.Clear();
        foreach (var part in _covered)
            for (var i = 0; i < 6; i++)
                _partCorners.Add(new(part.Left / size.X, part.Bottom / size.Y, part.Right / size.X, part.Top / size.Y));
        _parts ??= new(device, Marshal.SizeOf<Vector4>(), new VertexPart((int)VertexColumns.Part, 4, VertexKind.Float, 0));
        _parts.SetVertices<Vector4>(CollectionsMarshal.AsSpan(_partCorners));
    }

    /// <summary>Whole pixels around a part of the canvas.</summary>
    static Rect ToPixels(Rect area, in Matrix4x4 toClip, Vector2 size)
    {
        if (area.Width * area.Height == 0)
            return default;
        Vector2 At(Vector2 place, in Matrix4x4 m) => Vector4.Transform(new Vector4(place, 0, 1), m) is var clip ? (new Vector2(clip.X, clip.Y) / clip.W + Vector2.One) / 2 * size : default;
        var (a, b) = (At(area.Min, toClip), At(area.Max, toClip));
        var (min, max) = (Vector2.Min(a, b) - Vector2.One, Vector2.Max(a, b) + Vector2.One);
        return Rect.FromCorners(new(MathF.Floor(min.X), MathF.Floor(min.Y)), new(MathF.Ceiling(max.X), MathF.Ceiling(max.Y))).Intersect(new(0, 0, size.X, size.Y));
    }

    /// <summary>Finds rows of cells in which there is anything, and joins those that lie on each other.</summary>
    void FindCovered(in Matrix4x4 toClip, Vector2 size)
    {
        var (columns, rows) = ((int)MathF.Ceiling(size.X / CellSize), (int)MathF.Ceiling(size.Y / CellSize));
        if (_cells.Length < columns * rows)
            _cells = new bool[columns * rows];
        Array.Clear(_cells);
        for (var i = 0; i < _itemCount; i++)
        {
            var area = ToPixels(_slots[i].Area, toClip, size);
            if (area.Width * area.Height == 0)
                continue;
            for (var y = (int)area.Bottom / CellSize; y < rows && y * CellSize < area.Top; y++)
                for (var x = (int)area.Left / CellSize; x < columns && x * CellSize < area.Right; x++)
                    _cells[y * columns + x] = true;
        }
        _coveredArea = 0;
        _covered.Clear();
        for (var y = 0; y < rows; y++)
        {
            for (var x = 0; x < columns; x++)
            {
                var from = x;
                while (x < columns && _cells[y * columns + x])
                    x++;
                if (x == from)
                    continue;
                var row = new Rect(from * CellSize, y * CellSize, (x - from) * CellSize, CellSize);
                _coveredArea += row.Width * row.Height;
                var below = _covered.Count - 1;
                while (below >= 0 && (_covered[below].X, _covered[below].Width, _covered[below].Top) != (row.X, row.Width, row.Y))
                    below--;
                if (below < 0)
                    _covered.Add(row);
                else
                    _covered[below] = _covered[below] with { Height = _covered[below].Height + CellSize };
            }
        }
    }

    void FreeStill()
    {
        DestroyNow(_still);
        DestroyNow(_laidOver);
        if (_device == GraphicsDevice.Current)
            _parts?.Dispose();
        (_still, _laidOver, _parts, _isNew) = (null, null, null, true);
    }
}
