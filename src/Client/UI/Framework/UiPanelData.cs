namespace Vela.Client;

/// <summary>How one panel, or a part of one that is loaded by itself, is shown.</summary>
public sealed class UiPanelTpl : ITemplate<string>
{
    /// <summary>The name of the panel's class.</summary>
    public string ID = "";
    /// <summary>Its layout below "UI/Panel/".</summary>
    [TemplateStrPool] public string sResPath = "";
    /// <summary>Played when it opens; 0 for none.</summary>
    public int Sound;
    public UILayer Layer;
    /// <summary>1: a picture of the world stands behind it, and the world itself is not drawn.</summary>
    public byte HideCameraRender;
    /// <summary>1: it covers the main panel, which is not shown meanwhile.</summary>
    public byte HidePlayerMainPanel;
    /// <summary>1: hiding keeps it loaded.</summary>
    public byte HideNoDestroy;
    /// <summary>1: on the layer <see cref="UILayer.Normal"/> it takes the place of the panel before it, which comes back after it.</summary>
    public byte NeedNavigation;
    /// <summary>Of the parts of a panel in one group, one is shown at a time; 0 for none.</summary>
    public short GroupID;
    /// <summary>1: it tells how something has ended, and goes by itself after some seconds: whatever comes meanwhile waits for its end.</summary>
    public byte IsResult;
    /// <summary>Others wait while one of these shows, as a talk or a film; this one doesn't, nor do those of <see cref="UiPanelData.Delays"/>.</summary>
    public string OpensOver = "";

    /// <summary>It takes no screen from others, and stays when pages come and go: cards at the side, and what leaves the joystick alone.</summary>
    public bool LiesBeside => ID is nameof(GetTitlePanel) or nameof(TaskTipPanel) or nameof(MarryNoticePanel) or nameof(SecretCountDownPanel)
        || Layer < UILayer.Guide && UIManager.needJoyTitles.Contains(ID);

    public string GetKey() => ID;
}

public sealed class UiPanelData : TemplateDict<string, UiPanelTpl>
{
    public static UiPanelTpl? GetTpl(string panelName) => TemplateManager.GetTemplateData<UiPanelData>()?.GetTemplate(panelName, allowNull: true);

    /// <summary>By the panel that others wait for, those that needn't.</summary>
    internal Dictionary<string, List<string>> Delays => field ??= ReadDelays();

    Dictionary<string, List<string>> ReadDelays()
    {
        var delays = new Dictionary<string, List<string>>
        {
            ["TaskDialoguePanel"] = ["SystemPrompt", "UILoadingPanel"],
            ["CGPanel"] = ["TaskDialoguePanel", "TreatPanel", "CGShowPanel", "CGPanel", "UILoadingPanel"],
        };
        foreach (var panel in GetAll())
            foreach (var before in panel.OpensOver.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                if (delays.TryGetValue(before, out var allowed))
                    allowed.Add(panel.ID);
                else
                    delays[before] = [panel.ID];
        return delays;
    }
}

/// <summary>Panels of a higher layer lie in front. Between two values there is room for a panel's own parts.</summary>
public enum UILayer : short
{
    None = -1,
    Bottom = 0,
    Normal = 2,
    /// <summary>One above the other, in the order in which they were opened.</summary>
    Top = 4,
    Guide = 24,
    SystemLockJoy = 26,
    SystemTip = 28,
    System = 30,
    UpperSystem = 32,
    Loading = 34,
}
