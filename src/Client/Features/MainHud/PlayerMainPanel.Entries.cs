namespace Vela.Client;

/// <summary>A button of a corner and what it opens.</summary>
/// <param name="Page">What the panel is opened with; none for nothing.</param>
/// <param name="OnOccasion">It isn't always there, see <see cref="HudButtons.SetOccasion"/>.</param>
/// <param name="Click">What it does instead of opening the panel.</param>
readonly record struct HudEntry(string Button, string Panel, int? Page = null, bool OnOccasion = false, Action? Click = null)
{
    public void Open()
    {
        if (Click is not null)
            Click();
        else
            UIManager.CreatePanel(Panel, true, false, Page is { } page ? [page] : []);
    }
}

public partial class PlayerMainPanel // the buttons that lead to other panels
{
    const int ActivityRows = 4, UsualRowLength = 6;
    const float WidthOfActivity = 66;

    /// <summary>Free places at the end of the first row of activities.</summary>
    readonly List<SceneObject> _besideTarget = [];

    /// <summary>Which of them show.</summary>
    public HudButtons HudButtons { get; } = new();

    void BindEntries(UICommonBind region, HudEntry[] entries)
    {
        foreach (var entry in entries)
        {
            var button = region.Get<Button>(entry.Button)!;
            BindButton(button, entry.Open);
            HudButtons.Add(entry.Button, button.sceneObject, entry.Panel, entry.OnOccasion);
        }
    }

    /// <summary>Another role is here, or a function has opened to it.</summary>
    void RefreshHudButtons()
    {
        HudButtons.Refresh();
        LayEntries();
    }

    /// <summary>Some of them came or went.</summary>
    void LayEntries()
    {
        btnMenu.sceneObject.SetActive(MenuEntries.Any(entry => uiRightBottom.Get<Button>(entry.Button)!.sceneObject.activeSelf)); // without entries it would be a riddle
        activityTag.sceneObject.SetActive(LayActivities() > 1);
    }

    /// <summary>Four rows end above the keys below them. More entries make them longer, but for the first, beside which the bar of a target lies.</summary>
    int LayActivities()
    {
        var grid = uiRightTop.Get<GridGroup>("ActivityBtns")!;
        var (count, endOfFirstRow) = (0, grid.transform.childCount);
        for (var i = 0; i < grid.transform.childCount; i++)
            if (grid.transform.GetChild(i).sceneObject is { activeSelf: true } entry && !_besideTarget.Contains(entry) && ++count == UsualRowLength)
                endOfFirstRow = i + 1;
        grid.constraintCount = RowLength(count);
        while (_besideTarget.Count < grid.constraintCount - UsualRowLength)
        {
            var place = new SceneObject("BesideTarget", ui: true) { layer = grid.sceneObject.layer };
            place.transform.AttachTo(grid.transform);
            _besideTarget.Add(place);
        }
        foreach (var (i, place) in _besideTarget.Index())
        {
            place.SetActive(i < grid.constraintCount - UsualRowLength);
            if (place.transform.siblingIndex < endOfFirstRow)
                endOfFirstRow--;
            place.transform.siblingIndex = endOfFirstRow;
        }
        return count;
    }

    /// <summary>How far down from the top of the screen they reach, this far from its right side.</summary>
    internal float ActivitiesReach(float fromRight)
    {
        const float besideMap = 216, height = 64, top = 10, endOfFly = 322, endOfRide = 244, belowThem = 345;
        var grid = uiRightTop.Get<GridGroup>("ActivityBtns")!;
        if (fromRight < endOfFly && IsThere("Btn_FlyOn") || fromRight < endOfRide && IsThere("BtnRide"))
            return belowThem;
        if (!grid.sceneObject.activeInHierarchy)
            return 0;
        var cells = 0;
        for (var i = 0; i < grid.transform.childCount; i++)
            if (grid.transform.GetChild(i).sceneObject.activeSelf)
                cells++;
        var (column, columns) = ((int)Math.Max((fromRight - besideMap) / WidthOfActivity, 0), grid.constraintCount);
        return column >= Math.Min(columns, cells) ? 0 : top + height * ((cells - column + columns - 1) / columns);
    }

    /// <summary>What the rows take when they are longer than usual.</summary>
    internal float WidthOfMoreActivities => (uiRightTop.Get<GridGroup>("ActivityBtns")!.constraintCount - UsualRowLength) * WidthOfActivity;

    bool IsThere(string key) => uiRightBottom.Get<Button>(key) is { sceneObject.activeInHierarchy: true };

    /// <summary>How long the rows are that hold so many entries, the first of them no longer than usual.</summary>
    internal static int RowLength(int entries) => Math.Max((entries - UsualRowLength + ActivityRows - 2) / (ActivityRows - 1), UsualRowLength);
}
