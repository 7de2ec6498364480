namespace Vela.Engine;

/// <summary>
/// A scrolled list of any length that keeps only the cells in sight. It asks for a cell, has it filled, and gives it
/// back once out of sight. A layout group on the content says how cells lie: a line of rows or columns, or a grid.
/// </summary>
public class LoopList : ScrollView
{
    [Authored] public int totalCount { get; set; }
    /// <summary>How long the way of a page is; 0 for as much as is in sight.</summary>
    [Authored] public float pageLength { get; set; }

    /// <summary>Brings the cell for an entry; it may come from one template or another.</summary>
    public Func<int, SceneObject?>? spawn { get; set; }
    /// <summary>Fills a cell for an entry; the last value is what <see cref="RefreshCells"/> was told.</summary>
    public Action<SceneObject, int, bool>? fill { get; set; }
    /// <summary>Takes back a cell.</summary>
    public Action<Transform, int>? despawn { get; set; }
    /// <summary>The list moved; hears how far the first entry lies behind the start, in cells.</summary>
    public Action<float>? moved { get; set; }

    public int firstShown => 0;
    public int shownCount => 0;
    /// <summary>The cell of an entry, if it is in sight.</summary>
    public SceneObject? CellAt(int index) => null;

    public void ClearCells() { }
    /// <summary>Shows the list from an entry on.</summary>
    public void RefillCells(int from = 0) { }
    /// <summary>Shows the last entries.</summary>
    public void RefillCellsFromEnd() { }
    /// <summary>Fills the cells in sight anew where they are; after a change of the count it adds and takes back cells as needed.</summary>
    public void RefreshCells(bool countChanged = true, bool refresh = true) { }
    /// <summary>Rolls to an entry at so many units a second.</summary>
    public void ScrollTo(int index, float speed, Action? end = null) { }
    /// <summary>Rolls so many pages on, or back.</summary>
    public void ScrollPages(int pages, float speed, Action? end = null) { }
}
