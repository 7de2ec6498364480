namespace Vela.Engine;

/// <summary>What layout groups ask of their children. Less than 0 says nothing; the highest priority that says something counts.</summary>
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

/// <summary>Places rectangles: first all widths, then all heights.</summary>
public interface ILayoutController
{
    /// <summary>Sets widths (axis 0) or heights (axis 1).</summary>
    void Arrange(int axis);
}

/// <summary>Where layouts are brought up to date.</summary>
public static partial class Layout
{
    /// <summary>Has the layout that this rectangle takes part in done anew before the next picture.</summary>
    public static void MarkForRebuild(UIRect? rect) { }

    /// <summary>Does the layout of a rectangle and all below it at once.</summary>
    public static void RebuildNow(UIRect rect) { }

    public static float MinSize(UIRect rect, int axis) => 0;
    public static float PreferredSize(UIRect rect, int axis) => 0;
    public static float FlexibleSize(UIRect rect, int axis) => 0;
}

/// <summary>Says by hand what an object asks of the layout; less than 0 says nothing.</summary>
public class LayoutElement : Script, ILayoutElement
{
    [Authored] public bool ignoreLayout { get; set { field = value; Mark(); } }
    [Authored] public float minWidth { get; set { field = value; Mark(); } } = -1;
    [Authored] public float minHeight { get; set { field = value; Mark(); } } = -1;
    [Authored] public float preferredWidth { get; set { field = value; Mark(); } } = -1;
    [Authored] public float preferredHeight { get; set { field = value; Mark(); } } = -1;
    [Authored] public float flexibleWidth { get; set { field = value; Mark(); } } = -1;
    [Authored] public float flexibleHeight { get; set { field = value; Mark(); } } = -1;
    [Authored] public int layoutPriority { get; set { field = value; Mark(); } } = 1;

    void Mark()
    {
        if (IsActive)
            Layout.MarkForRebuild(sceneObject.rect);
    }
}

/// <summary>Nine places in a rectangle, from the upper left on.</summary>
public enum Alignment { UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight }

public abstract class LayoutGroup : Script, ILayoutElement, ILayoutController
{
    /// <summary>Left, top, right, bottom.</summary>
    [Authored] public Vector4 padding { get; set; }
    [Authored] public Alignment childAlignment { get; set; }

    public virtual float minWidth => -1;
    public virtual float minHeight => -1;
    public virtual float preferredWidth => -1;
    public virtual float preferredHeight => -1;
    public virtual float flexibleWidth => -1;
    public virtual float flexibleHeight => -1;
    public virtual int layoutPriority => 0;

    public abstract void Arrange(int axis);
}

/// <summary>Places children one after another.</summary>
public abstract class LineGroup : LayoutGroup
{
    [Authored] public float spacing { get; set; }
    /// <summary>Gives children the sizes they ask for; otherwise they keep theirs.</summary>
    [Authored] public bool controlWidth { get; set; }
    [Authored] public bool controlHeight { get; set; }
    /// <summary>Shares out what room is left.</summary>
    [Authored] public bool expandWidth { get; set; }
    [Authored] public bool expandHeight { get; set; }
    /// <summary>Whether a child's scale counts for its size.</summary>
    [Authored] public bool useScale { get; set; }

    public override void Arrange(int axis) { }
}

public class HorizontalGroup : LineGroup;
public class VerticalGroup : LineGroup;

public enum GridConstraint { Flexible, Columns, Rows }

public class GridGroup : LayoutGroup
{
    [Authored] public Vector2 cellSize { get; set; } = new(100);
    [Authored] public Vector2 spacing { get; set; }
    [Authored] public GridConstraint constraint { get; set; }
    /// <summary>So many columns or rows, whichever is held.</summary>
    [Authored] public int constraintCount { get; set; } = 2;
    /// <summary>Fills columns before rows.</summary>
    [Authored] public bool vertical { get; set; }
    [Authored] public Alignment startCorner { get; set; } = Alignment.UpperLeft;

    public override void Arrange(int axis) { }
}

public enum Fit { Free, Min, Preferred }

/// <summary>Gives its rectangle the size that its content asks for.</summary>
public class SizeFitter : Script, ILayoutController
{
    [Authored] public Fit horizontal { get; set; }
    [Authored] public Fit vertical { get; set; }

    public void Arrange(int axis) { }
}
