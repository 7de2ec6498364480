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
        btnMenu.sceneObject.SetActive(CountShown(uiRightBottom, MenuEntries) > 0); // without entries it would be a riddle
        var activities = CountShown(uiRightTop, ActivityEntries);
        activityTag.sceneObject.SetActive(activities > 1);
        // Four rows end above the keys below them; more entries make them longer.
        var columns = uiRightTop.Get<GridGroup>("ActivityBtns")!.constraintCount = Math.Max((activities + ActivityRows - 1) / ActivityRows, UsualRowLength);
        const float besideMap = 214, columnWidth = 66, rowHeight = 64;
        _entriesCorner = new(besideMap + columns * columnWidth, (activities + columns - 1) / columns * rowHeight);
    }

    Vector2 _entriesCorner;

    /// <summary>How far the activities reach from the upper right corner of the screen; not at all when they are folded.</summary>
    internal Vector2 EntriesCorner => uiRightTop != null && activityTag.isOn && lastRightTopShowType != RightTopShowType.TwoPart ? _entriesCorner : Vector2.Zero;

    static int CountShown(UICommonBind region, HudEntry[] entries) => entries.Count(entry => region.Get<Button>(entry.Button)!.sceneObject.activeSelf);
}
