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
    /// <summary>Which of them show.</summary>
    public HudButtons HudButtons { get; } = new();

    void BindEntries(UICommonBind region, HudEntry[] entries)
    {
        foreach (var entry in entries)
        {
            if (region.Get<Button>(entry.Button, optional: true) is not { } button)
                continue; // this game leads there another way
            BindButton(button, () =>
            {
                entry.Open();
                MoreActivities.SetActive(false); // the player has found what he looked for
            });
            HudButtons.Add(entry.Button, button.sceneObject, entry.Panel, entry.OnOccasion);
        }
    }

    /// <summary>Another role is here, or a function has opened to it.</summary>
    void RefreshHudButtons()
    {
        HudButtons.SetOccasion("BtnMarry", Role?.CheckFuncActivity(CRoleObject.AFMFunction.AFM_MARRY, showTip: false) != true); // from then on it is a page of the friends
        HudButtons.Refresh();
        LayEntries();
    }

    /// <summary>Some of them came or went.</summary>
    void LayEntries()
    {
        var (others, besideThem) = (0, Offered("Daily") + Offered("Now"));
        foreach (var group in (ReadOnlySpan<string>)["People", "Deeds", "Presents", "Wares"])
        {
            var count = Offered(group);
            uiRightTop.Show(group + "Head", count > 0);
            uiRightTop.Show(group, count > 0);
            others += count;
        }
        uiRightTop.Show("BtnMore", others > 1); // the mail alone is among the friends, too
        activityTag.sceneObject.SetActive(others + besideThem > 1);
    }

    int Offered(string grid)
    {
        var (entries, count) = (uiRightTop.Get<GridGroup>(grid)!.transform, 0);
        for (var i = 0; i < entries.childCount; i++)
            if (entries.GetChild(i).sceneObject.activeSelf)
                count++;
        return count;
    }

    /// <summary>Whoever leaves them unfolded for longer looks for nothing there.</summary>
    const double SecondsToChoose = 30;

    double _moreSince = double.MinValue;

    /// <summary>The player looks for an entry among those that have no place in the first row.</summary>
    internal bool IsMoreOpen => MoreActivities.activeInHierarchy && Clock.RealTime - _moreSince < SecondsToChoose;

    SceneObject MoreActivities => uiRightTop.Get<SceneObject>("MoreActivities")!;
}
