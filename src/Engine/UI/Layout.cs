namespace Vela.Engine;

/// <summary>
/// What an object asks of the layout it takes part in. Less than 0 says nothing; of several components the one with the
/// highest priority that says something counts.
/// </summary>
public interface ILayoutElement
{
    float minWidth { get; }
    float minHeight { get; }
    float preferredWidth { get; }
    float preferredHeight { get; }
    float flexibleWidth { get; }
    float flexibleHeight { get; }
    int layoutPriority { get; }
}

/// <summary>
/// Brings layouts up to date: first all widths, then all heights, so that a text knows its width before it tells its
/// height. Each time what lies below tells its sizes first, and then groups place their children from the top down.
/// </summary>
public static class Layout
{
    static readonly List<UIRect> Dirty = [];

    static Layout()
    {
        Input.Start();
        Loop.On(FramePhase.Layout, static () =>
        {
            Atlas.Tidy();
            Canvas.FitAll();
            RebuildDirty();
            UIGraphic.BuildDirty();
        });
    }

    /// <summary>While its groups place their children, new sizes below it ask for no further layout.</summary>
    static UIRect? _arranged;

    /// <summary>Has the layout that this rectangle takes part in done anew before the next picture.</summary>
    public static void MarkForRebuild(UIRect? rect)
    {
        if (rect is null || _arranged is { } arranged && rect.IsBelow(arranged))
            return;
        var root = rect.Group is not null || rect.Fitter is not null ? rect : null;
        for (var above = rect.parent as UIRect; above?.Group is not null; above = above.parent as UIRect)
            root = above;
        if (root is null || root.LayoutIsDirty)
            return;
        root.LayoutIsDirty = true;
        Dirty.Add(root);
    }

    static void RebuildDirty()
    {
        // A layout may fill a list with new cells, which asks for another one.
        for (var round = 0; Dirty.Count > 0 && round < 10; round++)
        {
            var count = Dirty.Count;
            for (var i = 0; i < count; i++)
            {
                Dirty[i].LayoutIsDirty = false;
                if (!Dirty[i].IsDestroyed && Dirty[i].sceneObject.activeInHierarchy)
                    Guard.Run(Dirty[i], static r => RebuildNow(r));
            }
            Dirty.RemoveRange(0, count);
        }
    }

    /// <summary>Does the layout of a rectangle and all below it at once.</summary>
    public static void RebuildNow(UIRect rect)
    {
        var outer = _arranged;
        _arranged = rect;
        try
        {
            for (var axis = 0; axis < 2; axis++)
            {
                Measure(rect, axis);
                Arrange(rect, axis);
            }
        }
        finally
        {
            _arranged = outer;
        }
    }

    static void Measure(UIRect rect, int axis)
    {
        foreach (var child in rect.Children)
            if (child is UIRect r && child.sceneObject.activeSelf)
                Measure(r, axis);
        rect.Group?.Measure(axis);
        rect.Fitter?.Apply(axis);
    }

    static void Arrange(UIRect rect, int axis)
    {
        rect.Group?.Arrange(axis);
        foreach (var child in rect.Children)
            if (child is UIRect r && child.sceneObject.activeSelf)
                Arrange(r, axis);
    }

    public static float MinSize(UIRect rect, int axis) =>
        Ask(rect, axis == 0 ? static e => e.minWidth : static e => e.minHeight);

    public static float PreferredSize(UIRect rect, int axis) => Math.Max(MinSize(rect, axis),
        Ask(rect, axis == 0 ? static e => e.preferredWidth : static e => e.preferredHeight));

    public static float FlexibleSize(UIRect rect, int axis) =>
        Ask(rect, axis == 0 ? static e => e.flexibleWidth : static e => e.flexibleHeight);

    static float Ask(UIRect rect, Func<ILayoutElement, float> question)
    {
        var (answer, priority) = (0f, int.MinValue);
        var parts = rect.sceneObject.Components;
        for (var i = 1; i < parts.Count; i++)
        {
            if (parts[i] is not ILayoutElement element || !parts[i].IsActive || element.layoutPriority < priority)
                continue;
            var value = question(element);
            if (value < 0)
                continue;
            answer = element.layoutPriority > priority ? value : Math.Max(answer, value);
            priority = element.layoutPriority;
        }
        return answer;
    }
}

/// <summary>Says by hand what an object asks of the layout; less than 0 says nothing.</summary>
public class LayoutElement : Script, ILayoutElement
{
    [Authored] public bool ignoreLayout { get; set => Change(ref field, value); }
    [Authored] public float minWidth { get; set => Change(ref field, value); } = -1;
    [Authored] public float minHeight { get; set => Change(ref field, value); } = -1;
    [Authored] public float preferredWidth { get; set => Change(ref field, value); } = -1;
    [Authored] public float preferredHeight { get; set => Change(ref field, value); } = -1;
    [Authored] public float flexibleWidth { get; set => Change(ref field, value); } = -1;
    [Authored] public float flexibleHeight { get; set => Change(ref field, value); } = -1;
    [Authored] public int layoutPriority { get; set => Change(ref field, value); } = 1;

    void Change<T>(ref T held, T value) where T : IEquatable<T>
    {
        if (held.Equals(value))
            return;
        held = value;
        if (IsActive)
            Layout.MarkForRebuild(sceneObject.rect);
    }

    protected override void Enabled() => Layout.MarkForRebuild(sceneObject.rect);
    protected override void Disabled() => Layout.MarkForRebuild(sceneObject.rect);
}

public enum Fit { Free, Min, Preferred }

/// <summary>Gives its rectangle the size that its content asks for.</summary>
public class SizeFitter : Script
{
    [Authored] public Fit horizontal { get; set { field = value; Mark(); } }
    [Authored] public Fit vertical { get; set { field = value; Mark(); } }

    internal void Apply(int axis)
    {
        if ((axis == 0 ? horizontal : vertical) is var fit and not Fit.Free && sceneObject.rect is { } rect)
            rect.SetSize(axis, fit == Fit.Min ? Layout.MinSize(rect, axis) : Layout.PreferredSize(rect, axis));
    }

    void Mark()
    {
        if (IsActive)
            Layout.MarkForRebuild(sceneObject.rect);
    }

    protected override void Enabled()
    {
        if (sceneObject.rect is not { } rect)
            return;
        rect.Fitter = this;
        Layout.MarkForRebuild(rect);
    }

    protected override void Disabled()
    {
        if (sceneObject.rect is { } rect && ReferenceEquals(rect.Fitter, this))
            rect.Fitter = null;
    }
}
