namespace Vela.Client;

/// <summary>What has the screen. Several things can have it at once.</summary>
[Flags]
public enum ScreenUse
{
    Nothing = 0,
    /// <summary>Something that was opened, with the world around it.</summary>
    Window = 1,
    /// <summary>It covers the main screen.</summary>
    Page = 2,
    /// <summary>The player is asked something, or told how it went, for some seconds.</summary>
    Question = 4,
    /// <summary>A talk or a film.</summary>
    Story = 8,
    /// <summary>One has to see the ground.</summary>
    Fight = 16,
    /// <summary>The role fights by itself, and no boss.</summary>
    Hunt = 32,
    /// <summary>A new level, power or place in large words.</summary>
    Words = 64,
    /// <summary>A guide takes a new player by the hand.</summary>
    Guide = 128,
    /// <summary>Nothing lies before the view from above.</summary>
    Flight = 256,
    /// <summary>The words for a new level, also those that are about to come: what it brings is told afterwards.</summary>
    Level = 512,
}

public partial class UIManager // what has the screen now
{
    /// <summary>The one place that knows whether there is room: for what opens by itself, see <see cref="Notices"/>.</summary>
    public static ScreenUse ScreenUse => Taken(withNotices: true);

    /// <summary>Something lies over the world that one reads or presses.</summary>
    public static bool IsScreenTaken => (TakenByPanels(withNotices: true) & ~ScreenUse.Guide) != 0 || GuidePanel.HasPicture;

    /// <summary>What it is for those that wait for their turn: whoever reads a page has left the fight to the role.</summary>
    internal static ScreenUse TakenForNotices
    {
        get
        {
            var taken = Taken(withNotices: false);
            return (taken & (ScreenUse.Page | ScreenUse.Window)) == 0 ? taken : taken & ~(ScreenUse.Fight | ScreenUse.Hunt);
        }
    }

    static ScreenUse Taken(bool withNotices) => TakenByPanels(withNotices) | TakenByTale | TakenByRole | TakenByWords | TakenByHint | TakenByMenu;

    static ScreenUse TakenByTale => PlayerMainPanel.IsTalking || SequenceControl.IsShowing ? ScreenUse.Story : ScreenUse.Nothing;

    static ScreenUse TakenByWords => (SystemText.HasLargeWords ? ScreenUse.Words : ScreenUse.Nothing) | (SystemText.HasLevel && !IsScreenTaken ? ScreenUse.Level : ScreenUse.Nothing);

    static ScreenUse TakenByMenu => GetPanelScript<PlayerMainPanel>() is { IsMoreOpen: true } ? ScreenUse.Window : ScreenUse.Nothing;

    static ScreenUse TakenByHint => TaskHint.IsPointing ? ScreenUse.Guide : ScreenUse.Nothing;

    static ScreenUse TakenByRole => ObjectManager.mRole switch
    {
        { IsDead: true } => ScreenUse.Question, // which way back
        { } when GetPanelScript<PlayerMainPanel>() is { baseBattlePart: not null } or { HasLittleTime: true } => ScreenUse.Fight, // from the gate to the last point
        { MeetsGreatFoe: true } => ScreenUse.Fight,
        { IsInFly: true } => ScreenUse.Flight,
        { IsInFight: true } role => role.HangUp ? ScreenUse.Hunt : ScreenUse.Fight,
        _ => ScreenUse.Nothing,
    };

    static ScreenUse TakenByPanels(bool withNotices)
    {
        var taken = (TakePhotoPanel.bTakePhoto ? ScreenUse.Page : ScreenUse.Nothing) | (IsAsking ? ScreenUse.Question : ScreenUse.Nothing);
        foreach (var (panelName, panel) in panelMap)
            if (panel.IsAlive() && panel is { isShowing: true, IsAside: false } && (withNotices || !Notices.Has(panelName)))
                taken |= TakenBy(panelName);
        foreach (var (panelName, load) in loadingPanels)
            if (load is { IsShow: true, HasFailed: false } && (withNotices || !Notices.Has(panelName)))
                taken |= TakenBy(panelName);
        return taken;
    }

    static ScreenUse TakenBy(string panelName)
    {
        if (panelName == GuidePanelName)
            return GuidePanel.HoldsPlayer ? ScreenUse.Guide : ScreenUse.Nothing;
        if (panelName == LoadingPanelName)
            return ScreenUse.Story;
        if (IsPermanentPanel(panelName) || UiPanelData.GetTpl(panelName) is not { LiesBeside: false } row)
            return ScreenUse.Nothing;
        return row switch
        {
            { Layer: > UILayer.Guide and < UILayer.System } or { Layer: >= UILayer.System, HidePlayerMainPanel: 1 } => ScreenUse.Story,
            { Layer: >= UILayer.System } or { IsResult: 1 } => ScreenUse.Question,
            { HidePlayerMainPanel: 1 } => ScreenUse.Page,
            { Layer: >= UILayer.Normal } => ScreenUse.Window,
            _ => ScreenUse.Nothing,
        };
    }
}
