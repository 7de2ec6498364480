namespace Vela.Engine;

/// <summary>Nine places in a rectangle, row by row from the upper left.</summary>
public enum Alignment { UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight }

/// <summary>Places its active children. It holds them by the upper left corner.</summary>
public abstract class LayoutGroup : Script, ILayoutElement
{
    readonly (float Min, float Preferred, float Flexible)[] _asked = new (float, float, float)[2];
    private protected readonly List<UIRect> Placed = [];

    /// <summary>Left, top, right, bottom.</summary>
    [Authored] public Vector4 padding { get; set => Change(ref field, value); }
    [Authored] public Alignment childAlignment { get; set => Change(ref field, value); }

    public float minWidth => _asked[0].Min;
    public float minHeight => _asked[1].Min;
    public float preferredWidth => _asked[0].Preferred;
    public float preferredHeight => _asked[1].Preferred;
    public float flexibleWidth => _asked[0].Flexible;
    public float flexibleHeight => _asked[1].Flexible;
    public virtual int layoutPriority => 0;

    public UIRect rect => (UIRect)transform;

    // A list that holds only the cells in sight keeps room for the others: along its axis, before the first and in all.
    internal int ListAxis = -1;
    internal float ListBefore, ListLength;

    private protected float Before(int axis) => (axis == 0 ? padding.X : padding.Y) + (axis == ListAxis ? ListBefore : 0);
    private protected float Around(int axis) => Before(axis) + (axis == 0 ? padding.Z : padding.W);
    /// <summary>0 for left or top, 0.5 for the middle, 1 for right or bottom.</summary>
    private protected float AlignmentOn(int axis) => axis == ListAxis ? 0 : (axis == 0 ? (int)childAlignment % 3 : (int)childAlignment / 3) * .5f;

    /// <summary>Adds up what the children ask for.</summary>
    protected internal abstract void Measure(int axis);

    /// <summary>Places the children within the size it got.</summary>
    protected internal abstract void Arrange(int axis);

    /// <summary>Places the children without a look at what lies below them.</summary>
    internal void PlaceChildren()
    {
        for (var axis = 0; axis < 2; axis++)
        {
            Measure(axis);
            Arrange(axis);
        }
    }

    private protected void Ask(int axis, float min, float preferred, float flexible) =>
        _asked[axis] = axis == ListAxis ? (ListLength, ListLength, 0) : (min, Math.Max(min, preferred), flexible);

    private protected void FindChildren()
    {
        Placed.Clear();
        foreach (var child in transform.Children)
            if (child is UIRect r && child.sceneObject.activeSelf && child.sceneObject.Get<LayoutElement>() is not { IsActive: true, ignoreLayout: true })
                Placed.Add(r);
    }

    /// <summary>Puts a child so far from the left (axis 0) or the top (axis 1).</summary>
    private protected static void Place(UIRect child, int axis, float at, float length)
    {
        var (min, max, position) = (child.anchorMin, child.anchorMax, child.anchoredPosition);
        min[axis] = max[axis] = axis;
        (child.anchorMin, child.anchorMax) = (min, max);
        child.SetSize(axis, length);
        position[axis] = axis == 0 ? at + length * child.pivot.X : -at - length * (1 - child.pivot.Y);
        child.anchoredPosition = position;
    }

    private protected void Change<T>(ref T held, T value)
    {
        if (EqualityComparer<T>.Default.Equals(held, value))
            return;
        held = value;
        if (IsActive)
            Layout.MarkForRebuild(rect);
    }

    protected override void Enabled()
    {
        rect.Group = this;
        Layout.MarkForRebuild(rect);
    }

    protected override void Disabled()
    {
        Layout.MarkForRebuild(rect); // what it lies in goes on without it
        if (ReferenceEquals(rect.Group, this))
            rect.Group = null;
    }
}

/// <summary>Places children one after another.</summary>
public abstract class LineGroup(int line) : LayoutGroup
{
    [Authored] public float spacing { get; set => Change(ref field, value); }
    /// <summary>Gives children the sizes they ask for; otherwise they keep theirs.</summary>
    [Authored] public bool controlWidth { get; set => Change(ref field, value); }
    [Authored] public bool controlHeight { get; set => Change(ref field, value); }
    /// <summary>Shares out all room that is left.</summary>
    [Authored] public bool expandWidth { get; set => Change(ref field, value); }
    [Authored] public bool expandHeight { get; set => Change(ref field, value); }

    (float Min, float Preferred, float Flexible) AskChild(UIRect child, int axis)
    {
        var size = child.size[axis];
        var (min, preferred, flexible) = (axis == 0 ? controlWidth : controlHeight)
            ? (Layout.MinSize(child, axis), Layout.PreferredSize(child, axis), Layout.FlexibleSize(child, axis))
            : (size, size, 0);
        return (min, preferred, (axis == 0 ? expandWidth : expandHeight) ? Math.Max(flexible, 1) : flexible);
    }

    protected internal override void Measure(int axis)
    {
        FindChildren();
        var (min, preferred, flexible) = (0f, 0f, 0f);
        foreach (var child in Placed)
        {
            var c = AskChild(child, axis);
            (min, preferred, flexible) = axis == line
                ? (min + c.Min, preferred + c.Preferred, flexible + c.Flexible)
                : (Math.Max(min, c.Min), Math.Max(preferred, c.Preferred), Math.Max(flexible, c.Flexible));
        }
        var extra = Around(axis) + (axis == line ? spacing * Math.Max(Placed.Count - 1, 0) : 0);
        Ask(axis, min + extra, preferred + extra, flexible);
    }

    protected internal override void Arrange(int axis)
    {
        var controls = axis == 0 ? controlWidth : controlHeight;
        var room = rect.size[axis];
        if (axis != line)
        {
            room -= Around(axis);
            foreach (var child in Placed)
            {
                var (min, preferred, flexible) = AskChild(child, axis);
                var length = controls ? Math.Clamp(room, min, Math.Max(min, flexible > 0 ? room : preferred)) : child.size[axis];
                Place(child, axis, Before(axis) + (room - length) * AlignmentOn(axis), length);
            }
            return;
        }
        var (allMin, allPreferred, allFlexible) = axis == ListAxis ? (0, room, 0) : axis == 0 ? (minWidth, preferredWidth, flexibleWidth) : (minHeight, preferredHeight, flexibleHeight);
        var spare = room - allPreferred;
        var share = allPreferred > allMin ? Math.Clamp((room - allMin) / (allPreferred - allMin), 0, 1) : 1;
        var at = Before(axis) + (spare > 0 && allFlexible <= 0 ? spare * AlignmentOn(axis) : 0);
        foreach (var child in Placed)
        {
            var (min, preferred, flexible) = AskChild(child, axis);
            var slot = min + (preferred - min) * share + (spare > 0 && allFlexible > 0 ? flexible / allFlexible * spare : 0);
            var length = controls ? slot : child.size[axis];
            Place(child, axis, at + (slot - length) * AlignmentOn(axis), length);
            at += slot + spacing;
        }
    }
}

public class HorizontalGroup() : LineGroup(line: 0);
public class VerticalGroup() : LineGroup(line: 1);

public enum GridConstraint { Flexible, Columns, Rows }

/// <summary>Places children in cells of one size.</summary>
public class GridGroup : LayoutGroup
{
    [Authored] public Vector2 cellSize { get; set => Change(ref field, value); } = new(100);
    [Authored] public Vector2 spacing { get; set => Change(ref field, value); }
    [Authored] public GridConstraint constraint { get; set => Change(ref field, value); }
    /// <summary>So many columns or rows, whichever is held.</summary>
    [Authored] public int constraintCount { get; set => Change(ref field, Math.Max(value, 1)); } = 2;
    /// <summary>Fills columns before rows.</summary>
    [Authored] public bool vertical { get; set => Change(ref field, value); }
    /// <summary>One of the four corners.</summary>
    [Authored] public Alignment startCorner { get; set => Change(ref field, value); }

    /// <summary>How many cells fit side by side.</summary>
    int Fitting(int axis) =>
        Math.Max((int)((rect.size[axis] - Around(axis) + spacing[axis] + .001f) / Math.Max(cellSize[axis] + spacing[axis], .001f)), 1);

    /// <summary>Cells side by side in a list that goes along an axis.</summary>
    internal int Across(int axis) => constraint == (axis == 1 ? GridConstraint.Columns : GridConstraint.Rows) ? constraintCount : Fitting(1 - axis);

    /// <summary>Columns and rows for so many cells.</summary>
    (int Columns, int Rows) Shape(int count)
    {
        static int Lines(int count, int each) => (count + each - 1) / each;
        if (constraint == GridConstraint.Columns)
            return (Math.Min(constraintCount, Math.Max(count, 1)), Lines(count, constraintCount));
        if (constraint == GridConstraint.Rows)
            return (Lines(count, constraintCount), Math.Min(constraintCount, Math.Max(count, 1)));
        var fitting = Fitting(vertical ? 1 : 0);
        return vertical ? (Lines(count, fitting), Math.Min(fitting, count)) : (Math.Min(fitting, count), Lines(count, fitting));
    }

    protected internal override void Measure(int axis)
    {
        FindChildren();
        float Length(int cells) => Around(axis) + Math.Max(cells * (cellSize[axis] + spacing[axis]) - spacing[axis], 0);
        var (columns, rows) = Shape(Placed.Count);
        if (constraint != GridConstraint.Flexible)
            (columns, rows) = constraint == GridConstraint.Columns ? (constraintCount, rows) : (columns, constraintCount);
        // Without a constraint the width is free, and a square is as good as any.
        if (constraint == GridConstraint.Flexible && axis == 0)
            Ask(0, Length(1), Length((int)MathF.Ceiling(MathF.Sqrt(Placed.Count))), -1);
        else
            Ask(axis, Length(axis == 0 ? columns : rows), 0, -1);
    }

    protected internal override void Arrange(int axis)
    {
        var (columns, rows) = Shape(Placed.Count);
        var lines = axis == 0 ? columns : rows;
        var step = cellSize[axis] + spacing[axis];
        var spare = rect.size[axis] - Around(axis) - (lines * step - spacing[axis]);
        var start = Before(axis) + spare * AlignmentOn(axis);
        var backward = axis == 0 ? (int)startCorner % 3 == 2 : (int)startCorner / 3 == 2;
        for (var i = 0; i < Placed.Count; i++)
        {
            var line = axis == 0 ? vertical ? i / rows : i % columns : vertical ? i % rows : i / columns;
            Place(Placed[i], axis, start + (backward ? lines - 1 - line : line) * step, cellSize[axis]);
        }
    }
}
