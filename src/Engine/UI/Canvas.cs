namespace Vela.Engine;

public enum CanvasMode
{
    /// <summary>Over everything that cameras draw, in pixels of the window.</summary>
    Screen,
    /// <summary>Fills the view of its camera; other things can be drawn between such canvases.</summary>
    Camera,
    /// <summary>Stands where it is put, as any other object.</summary>
    World,
}

/// <summary>
/// Draws the interface below it. A canvas below another is drawn in its place in the order, or by an order of its own.
/// </summary>
public partial class Canvas : Script
{
    [Authored] public CanvasMode mode { get; set; } = CanvasMode.Camera;
    [Authored] public Camera? worldCamera { get; set; }
    /// <summary>How far in front of its camera it lies.</summary>
    [Authored] public float planeDistance { get; set; } = 100;
    /// <summary>Whether a canvas below another goes by its own <see cref="sortingOrder"/>.</summary>
    [Authored] public bool overrideSorting { get; set; }
    [Authored] public int sortingOrder { get; set; }
    /// <summary>The screen that layouts are made for. Other screens get it whole, with more room on the longer side; zero draws pixel by pixel.</summary>
    [Authored] public Vector2 referenceSize { get; set; } = new(1280, 720);

    /// <summary>Pixels for each unit of the layout.</summary>
    public float scaleFactor { get; private set; } = 1;

    /// <summary>The topmost canvas above this one, or itself.</summary>
    public Canvas rootCanvas => this;
}

/// <summary>Fades and switches all interface below it together.</summary>
public class CanvasGroup : Script
{
    [Authored] public float alpha { get; set; } = 1;
    [Authored] public bool interactable { get; set; } = true;
    /// <summary>Whether clicks stop here; otherwise they pass through all of it.</summary>
    [Authored] public bool blocksHits { get; set; } = true;
    /// <summary>Whether groups further up count no more.</summary>
    [Authored] public bool ignoreParentGroups { get; set; }
}

/// <summary>Lets clicks reach the graphics of its canvas. Switched off, its canvas is looked through.</summary>
public class CanvasRaycaster : Script
{
    /// <summary>Adds what lies under a pixel, the topmost first.</summary>
    public virtual void Raycast(Vector2 screen, List<PointerHit> hits) { }
}
