namespace Vela.Client;

/// <summary>
/// A panel whose tabs show pages: each a <see cref="SubPanelLogic"/> with a layout and a row in UiPanel of its own, under the name of its class.
/// A page is loaded when it is first asked for, opens anew each time, and goes with the panel. The tab of one that the game hasn't stays hidden.
/// </summary>
public abstract class PagesPanel : PanelLogic
{
    /// <param name="Number">By which others ask for it: as a number, a text, or a value of an enum.</param>
    /// <param name="Toggle">The child that switches to it.</param>
    /// <param name="Class">Empty for a page that the panel shows by itself, with its tab.</param>
    /// <param name="IsOffered">Whether the tab shows. Without it the page still opens for whoever asks for it.</param>
    protected sealed record Page(int Number, string Toggle, string Class, Func<bool>? IsOffered = null);

    protected abstract IReadOnlyList<Page> Pages { get; }
    protected Page? Shown { get; private set; }

    UIToggle ToggleOf(Page page) => Child<UIToggle>(page.Toggle);
    bool IsThere(Page page) => page.Class.Length > 0 ? UiPanelData.GetTpl(page.Class) is not null : ToggleOf(page).sceneObject.activeSelf;

    public override void OnInit()
    {
        base.OnInit();
        foreach (var page in Pages)
            BindToggle(ToggleOf(page), on =>
            {
                if (on)
                    Show(page);
            });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        ShowTabs();
        SwitchTo(showParams is [{ } wanted, ..] ? wanted as int? ?? (wanted is Enum ? Convert.ToInt32(wanted) : TemplateUtilTools.IntParse(wanted.ToString())) : null);
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    protected virtual void ShowTabs()
    {
        foreach (var page in Pages)
            ToggleOf(page).sceneObject.SetActive(IsThere(page) && page.IsOffered?.Invoke() != false);
    }

    /// <param name="number">None for the first that is offered, and so for a page that the game hasn't.</param>
    void SwitchTo(int? number)
    {
        if ((Pages.FirstOrDefault(page => page.Number == number && IsThere(page)) ?? Pages.FirstOrDefault(page => ToggleOf(page).sceneObject.activeSelf)) is { } page)
            ToggleOf(page).SwitchToggleOn(); // also one that is on
    }

    void Show(Page page)
    {
        if (!ToggleOf(page).sceneObject.activeSelf)
        {
            // A hidden one is no member of the group that would do it.
            (ToggleOf(page).group.Alive() as UIToggleGroup)?.SetAllTogglesOff();
            foreach (var other in Pages)
                if (other != page)
                    ToggleOf(other).Set(false, sendCallback: false);
        }
        if (UIManager.PeekCachePanelStack() is { } entry && entry.panelName == panelName)
            entry.showParams = [page.Number]; // the player comes back to it from the shop and the like
        SubUIManager.HideAllSubUIs(panelName);
        Shown = page;
        OnSwitch(page);
        if (page.Class.Length > 0)
            SubUIManager.OpenSubUI(panelName, page.Class, Child<UIRect>("root_view"), args: []);
    }

    /// <summary>A page is about to show. The one before is hidden.</summary>
    protected virtual void OnSwitch(Page page) { }

    protected override void OnLeave() => Shown = null;
}
