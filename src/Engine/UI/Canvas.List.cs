namespace Vela.Engine;

public partial class Canvas
{
    /// <summary>What one graphic does at its turn.</summary>
    enum Turn : byte
    {
        Draw,
        /// <summary>Draws into the stencil too, which cuts all that follows.</summary>
        OpenMask,
        /// <summary>The same without being seen itself.</summary>
        OpenUnseen,
        CloseMask,
        /// <summary>Is only there for pointers.</summary>
        Unseen,
    }

    /// <summary>One graphic in the order of drawing, with what it inherits from above.</summary>
    struct Item
    {
        public UIGraphic Graphic;
        public Turn Turn;
        /// <summary>Masks around it.</summary>
        public byte Depth;
        public float Alpha;
        /// <summary>What rectangle masks leave of it, in the canvas's space.</summary>
        public Rect Window;
        /// <summary>Whether pointers hit it: its canvas listens, and no group lets them through.</summary>
        public CanvasRaycaster? Raycaster;
    }

    struct Inherited
    {
        public float Alpha;
        public bool Blocks;
        public byte Depth;
        public Rect Window;
        public CanvasRaycaster? Raycaster;

        public void Enter(CanvasGroup group)
        {
            Alpha = group.ignoreParentGroups ? group.alpha : Alpha * group.alpha;
            Blocks = group.blocksHits && (group.ignoreParentGroups || Blocks);
        }
    }

    static readonly Rect Everywhere = new(-4096, -4096, 8192, 8192);

    Item[] _items = [];
    int _itemCount;
    int _listVersion;
    readonly List<(UIRect Rect, int Version)> _windows = [];

    /// <summary>All it draws, in order; gathered anew only when something came, went or is shown in another way.</summary>
    Span<Item> Items
    {
        get
        {
            foreach (var (window, version) in _windows)
                _listIsStale |= window.Version != version;
            if (_listIsStale)
                GatherAll();
            return _items.AsSpan(0, _itemCount);
        }
    }

    void GatherAll()
    {
        _listIsStale = false;
        _listVersion++;
        _keepsMasks = false;
        _windows.Clear();
        var before = _itemCount;
        _itemCount = 0;
        var outside = new Inherited { Alpha = 1, Blocks = true, Window = Everywhere };
        EnterGroupsAbove(transform.parent, ref outside);
        Gather(rect, outside);
        if (_itemCount < before)
            Array.Clear(_items, _itemCount, before - _itemCount);
    }

    static void EnterGroupsAbove(Transform? at, ref Inherited outside)
    {
        if (at is null)
            return;
        EnterGroupsAbove(at.parent, ref outside);
        if (at is UIRect { Fade: { } group })
            outside.Enter(group);
    }

    void Gather(Transform at, Inherited from)
    {
        if (!at.sceneObject.activeSelf)
            return;
        Mask? mask = null;
        if (at is UIRect r)
        {
            if (r.Canvas is { } canvas)
            {
                if (canvas != this && canvas.overrideSorting)
                    return; // has a turn of its own
                from.Raycaster = r.sceneObject.Get<CanvasRaycaster>() is { IsActive: true } raycaster ? raycaster : null;
            }
            if (r.Fade is { } group)
                from.Enter(group);
            if (r.Graphic is { } graphic)
            {
                mask = r.Mask;
                if (mask is { IsPlainRectangle: true })
                {
                    Add(graphic, mask.showGraphic ? Turn.Draw : Turn.Unseen, from);
                    from.Window = from.Window.Intersect(AreaOf(r, default));
                    mask = null;
                }
                else
                    Add(graphic, mask is not null ? mask.showGraphic ? Turn.OpenMask : Turn.OpenUnseen : r.MaskEnd is not null ? Turn.CloseMask : Turn.Draw, from);
            }
            if (mask is not null)
            {
                from.Depth++;
                if (r.LocalToWorld is { M12: 0, M21: 0 }) // nothing shows beyond its picture, so nothing need be drawn there
                    from.Window = from.Window.Intersect(AreaOf(r, default));
            }
            if (r.Window is { } window)
                from.Window = from.Window.Intersect(AreaOf(r, window.padding));
        }
        foreach (var child in at.Children)
            Gather(child, from);
        if (mask is { keepForEffects: false })
        {
            from.Depth--;
            Add(((UIRect)at).Graphic!, Turn.CloseMask, from);
        }
        _keepsMasks |= mask is { keepForEffects: true } || at is UIRect { MaskEnd: not null };
    }

    void Add(UIGraphic graphic, Turn turn, in Inherited from)
    {
        if (_itemCount == _items.Length)
            Array.Resize(ref _items, Math.Max(_items.Length * 2, 16));
        _items[_itemCount++] = new()
        {
            Graphic = graphic,
            Turn = turn,
            Alpha = from.Alpha,
            Depth = graphic.maskable || turn != Turn.Draw ? from.Depth : (byte)0,
            Window = graphic.maskable ? from.Window : Everywhere,
            Raycaster = from.Blocks && turn != Turn.CloseMask ? from.Raycaster : null,
        };
    }

    /// <summary>An upright rectangle in this canvas's space. When it moves, the list is gathered anew.</summary>
    Rect AreaOf(UIRect window, Vector4 padding)
    {
        var r = window.rect;
        var toCanvas = window.LocalToWorld * transform.WorldToLocal;
        _windows.Add((window, window.Version));
        var a = Vector3.Transform(new(r.Left + padding.X, r.Bottom + padding.Y, 0), toCanvas);
        var b = Vector3.Transform(new(r.Right - padding.Z, r.Top - padding.W, 0), toCanvas);
        var min = Vector3.Min(a, b);
        var max = Vector3.Max(a, b);
        return Rect.FromCorners(new(min.X, min.Y), new(max.X, max.Y));
    }

    /// <summary>Adds what lies under a pixel, the topmost first.</summary>
    internal void Raycast(Vector2 screen, List<PointerHit> hits, CanvasRaycaster? only)
    {
        var eye = camera;
        if (rootCanvas.mode != CanvasMode.Screen && eye is null || !rect.ScreenToWorld(screen, eye, out var world))
            return;
        var onCanvas = transform.InverseTransformPoint(world);
        var at = new Vector2(onCanvas.X, onCanvas.Y);
        var items = Items;
        for (var i = items.Length - 1; i >= 0; i--)
        {
            ref var item = ref items[i];
            if (item.Raycaster is null || only is not null && item.Raycaster != only || !item.Graphic.isHitTarget || !item.Window.Contains(at))
                continue;
            if (Contains(item.Graphic.rect, world, screen, eye) && item.Graphic.IsHit(screen, eye) && IsInMasks(item.Graphic, item.Depth, screen, eye))
                hits.Add(new(item.Graphic.sceneObject, item.Raycaster, eye));
        }
    }

    /// <summary>Nearly all lie upright in the canvas's plane: then the point is found without another ray.</summary>
    static bool Contains(UIRect rect, Vector3 world, Vector2 screen, Camera? eye)
    {
        ref readonly var m = ref rect.LocalToWorld;
        if (m.M12 != 0 || m.M13 != 0 || m.M21 != 0 || m.M11 == 0 || m.M22 == 0 || MathF.Abs(m.M43 - world.Z) > 1e-3f * MathF.Abs(m.M11))
            return rect.ContainsScreen(screen, eye);
        return rect.rect.Contains(new((world.X - m.M41) / m.M11, (world.Y - m.M42) / m.M22));
    }

    static bool IsInMasks(UIGraphic graphic, int depth, Vector2 screen, Camera? eye)
    {
        for (var t = graphic.transform.parent; depth > 0 && t is not null; t = t.parent)
            if (t is UIRect { Mask: not null, Graphic: not null } r)
            {
                if (!r.ContainsScreen(screen, eye))
                    return false;
                depth--;
            }
        return true;
    }

    /// <summary>Adds everything under a pixel over all canvases, the topmost first.</summary>
    internal static void RaycastAll(Vector2 screen, List<PointerHit> hits)
    {
        Sorted.Clear();
        foreach (var canvas in Active)
            if (canvas.IsDrawer && canvas.Eye is var (depth, seen) && seen)
                Sorted.Add((depth, ((IOrderedDrawing)canvas).sortingOrder, Sorted.Count, canvas));
        Sorted.Sort(static (a, b) =>
            a.Depth != b.Depth ? b.Depth.CompareTo(a.Depth) : a.Order != b.Order ? b.Order.CompareTo(a.Order) : b.Age.CompareTo(a.Age));
        foreach (var entry in Sorted)
            entry.Canvas.Raycast(screen, hits, only: null);
        Sorted.Clear(); // the next tap may be long after they have gone
    }

    static readonly List<(float Depth, int Order, int Age, Canvas Canvas)> Sorted = [];

    /// <summary>How late its camera draws, and whether that shows this canvas at all.</summary>
    (float Depth, bool Seen) Eye => camera is { } eye ? (eye.depth, eye.IsActive && (eye.cullingMask >> sceneObject.layer & 1) != 0)
        : (float.PositiveInfinity, rootCanvas.mode == CanvasMode.Screen);
}

/// <summary>Lets pointers reach the graphics of the canvas on its object. Switched off, they are looked through.</summary>
public class CanvasRaycaster : Script
{
    /// <summary>Adds what lies under a pixel on this canvas, the topmost first.</summary>
    public void Raycast(Vector2 screen, List<PointerHit> hits)
    {
        if (IsActive)
            Canvas.DrawerOf(transform)?.Raycast(screen, hits, this);
    }

    protected override void Enabled() => Canvas.TreeChanged(transform);
    protected override void Disabled() => Canvas.TreeChanged(transform);
}
