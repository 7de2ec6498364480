namespace Vela.Client;

/// <summary>
/// Takes the size of another element one frame after the start, and so many columns as fit into it. A list on the same object
/// waits for that, switched off.
/// </summary>
public class GridSizeFitter : Script
{
    Action? fitCallBack;
    Vector2 m_size;

    [Authored] public Transform? m_reference { get; set; }
    [Authored] public GridGroup? m_content { get; set; }
    [Authored] public bool _mBInitInStart { get; set; } = true;

    protected override void FirstFrame()
    {
        if (_mBInitInStart)
            StartFit();
        fitCallBack?.Invoke();
        fitCallBack = null;
    }

    public void StartFit() => fitCallBack = () => StartRoutine(Fit());

    IEnumerator Fit()
    {
        yield return null;
        if (m_reference.Alive() is not UIRect reference || sceneObject.rect is not { } own)
            yield break;
        own.SetSize(m_size = reference.size);
        if (m_size.X > 0)
            FitGrid();
    }

    /// <summary>Drops columns until all fit, but for one.</summary>
    public void FitGrid()
    {
        if (m_content.Alive() is not { constraint: GridConstraint.Columns } grid)
            return;
        while (grid.constraintCount > 1 && m_size.X < grid.cellSize.X * grid.constraintCount + grid.spacing.X * (grid.constraintCount - 1))
            grid.constraintCount--;
        if (Get<LoopList>() is { } list)
            list.enabled = true;
    }
}
