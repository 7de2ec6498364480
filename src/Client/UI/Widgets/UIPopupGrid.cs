/*
 * Opens and closes a grid of buttons and fits its width to those that show. Created wires the main
 * button to toggle the object and sets the starting state; Enabled marks the grid as just opened.
 * Frame then refits the width and looks for a single touch that ends outside the buttons, which
 * closes the grid.
 */
namespace Vela.Client;

/// <summary>Buttons in a grid that one button opens and closes. A touch elsewhere closes it too.</summary>
public class UIPopupGrid : Script
{
    readonly List<PointerHit> _hits = [];
    bool _isNew;

    [Authored] public int maxColumnCount { get; set; } = 4;
    [Authored] public Button? btnMain { get; set; }
    [Authored] public bool bInitShow { get; set; }
    /// <summary>Where touches are looked for; without one, the canvas that it lies on.</summary>
    [Authored] public CanvasRaycaster? matchCanvas { get; set; }

    protected override void Created()
    {
        var fitter = sceneObject.GetOrAdd<SizeFitter>();
        (fitter.horizontal, fitter.vertical) = (Fit.Free, Fit.Preferred);
        sceneObject.GetOrAdd<GridGroup>().constraint = GridConstraint.Columns;
        sceneObject.rect!.pivot = new(.5f, 1);
        if (btnMain.Alive() is { } main)
        {
            // Handlers added to the button before this are dropped.
            main.onClick.Clear();
            main.onClick.Add(() => sceneObject.SetActive(!sceneObject.activeSelf));
            main.sceneObject.GetOrAdd<SubUIPopupBtn>().subTrans = transform;
        }
        matchCanvas = matchCanvas.Alive() ?? GetInParent<CanvasRaycaster>();
        SetGridSize();
        sceneObject.SetActive(bInitShow);
    }

    protected override void Enabled()
    {
        _isNew = true;
        SetGridSize();
    }

    /// <summary>As wide as the buttons that show.</summary>
    public void SetGridSize()
    {
        var grid = Get<GridGroup>()!;
        var columns = Math.Min(GetActiveChildCount(transform), maxColumnCount);
        grid.constraintCount = columns;
        // Six buttons, at most 4 columns, cells of 100, gaps of 10 and padding of 5 a side give
        // 400 + 10 + 30 = 440. With no buttons, the Max keeps the gaps from counting as -1.
        sceneObject.rect!.SetSize(0, grid.cellSize.X * columns + grid.padding.X + grid.padding.Z + grid.spacing.X * Math.Max(columns - 1, 0));
    }

    public static int GetActiveChildCount(Transform root)
    {
        var count = 0;
        // Direct children count if they are active and the layout does not ignore them; one
        // without a LayoutElement counts.
        for (var i = 0; i < root.childCount; i++)
            if (root.GetChild(i).sceneObject is { activeSelf: true } child && child.Get<LayoutElement>() is not { ignoreLayout: true })
                count++;
        return count;
    }

    protected override void Frame()
    {
        // Repeated each frame, since buttons may be shown or hidden while the grid is open.
        SetGridSize();
        if (_isNew)
        {
            _isNew = false; // the touch that opened it ends now
            return;
        }
        if (Input.touchCount != 1 || Input.GetTouch(0) is not { phase: TouchPhase.Ended } touch)
            return;
        if (!UIEvents.IsOverInterface(touch.fingerId))
        {
            sceneObject.SetActive(false);
            return;
        }
        _hits.Clear();
        matchCanvas.Alive()?.Raycast(touch.position, _hits);
        // The first hit decides. The grid's own background or something outside it closes the
        // grid, a button below keeps it open, and so does no hit.
        if (_hits.Count > 0 && (_hits[0].SceneObject == sceneObject || !_hits[0].SceneObject.transform.IsBelow(transform)))
            sceneObject.SetActive(false);
    }
}
