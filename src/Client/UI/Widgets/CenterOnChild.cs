namespace Vela.Client;

/// <summary>Makes a wheel of a scroll view over a grid: after a drag the nearest entry glides into the middle and is chosen.</summary>
public class CenterOnChild : Script, IDrag, IDragEnd, IScroll
{
    const float Near = .01f;

    public delegate void OnCenterHandler(SceneObject entry);

    /// <summary>For each entry, where the content lies when it is in the middle.</summary>
    readonly List<float> _childrenPos = [];
    ScrollView? _scrollView;
    UIRect? rect;
    float _targetPos;
    bool _centering;

    /// <summary>The share of the way that it glides in a second, as if it didn't slow down.</summary>
    [Authored] public float centerSpeed { get; set; } = 10;

    /// <summary>A drag ended, and this entry glides to the middle.</summary>
    public event OnCenterHandler? onCenter;

    protected override void Created()
    {
        _scrollView = Get<ScrollView>();
        if (_scrollView == null)
        {
            LogHelper.Error("CenterOnChild: No ScrollRect");
            return;
        }
        if (_scrollView.content.Alive()?.sceneObject.Get<GridGroup>() is not { } grid)
        {
            LogHelper.Error("CenterOnChild: No GridLayoutGroup on the ScrollRect's content");
            return;
        }
        _scrollView.movement = ScrollMovement.Unrestricted;
        rect = _scrollView.content;
        for (var i = 0; i < Math.Max(rect!.childCount, 1); i++)
            _childrenPos.Add(grid.cellSize.Y * .5f + i * (grid.cellSize.Y + grid.spacing.Y));
    }

    /// <summary>Glides to an entry, or to the first one for an index beyond the last.</summary>
    public void SetPos(int index)
    {
        if (_childrenPos.Count == 0)
            return;
        _targetPos = _childrenPos[index < _childrenPos.Count ? index : 0];
        _centering = true;
    }

    public void Drag(PointerEvent e) => _centering = false;

    public void DragEnd(PointerEvent e) => Choose();
    public void Scroll(PointerEvent e) => Choose();

    void Choose()
    {
        if (rect == null)
            return;
        _targetPos = FindClosestPos(rect.anchoredPosition.Y);
        _centering = true;
    }

    /// <summary>Where the nearest entry is in the middle. Whoever listens hears which one that is.</summary>
    public float FindClosestPos(float currentPos)
    {
        if (_childrenPos.Count == 0)
            return currentPos;
        var closest = _childrenPos.MinBy(at => MathF.Abs(at - currentPos));
        var index = _childrenPos.IndexOf(closest);
        if (index < rect.Alive()?.childCount)
            onCenter?.Invoke(rect!.GetChild(index).sceneObject);
        return closest;
    }

    protected override void Frame()
    {
        if (!_centering || rect == null)
            return;
        _scrollView.Alive()?.StopMovement();
        var at = rect.anchoredPosition;
        at.Y += (_targetPos - at.Y) * Math.Min(centerSpeed * Clock.Delta, 1);
        rect.anchoredPosition = at;
        _centering = MathF.Abs(_targetPos - at.Y) >= Near;
    }
}
