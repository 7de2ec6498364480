namespace Vela.Client;

/// <summary>
/// Dims the screen behind a panel and takes all clicks beside it: they close the panel, if the layout doesn't say otherwise.
/// It belongs on the root of a layout.
/// </summary>
public class UIBackground : Script
{
    UIImage? m_imgClickCloseBg;
    PanelLogic? m_curPanel;

    /// <summary>False leaves the screen as it is; clicks are taken all the same.</summary>
    [Authored] public bool isCreateBackground { get; set; } = true;
    [Authored] public Color BackgroundColor { get; set; } = new(0, 0, 0, .65f);
    [Authored] public bool isClickClose { get; set; } = true;
    /// <summary>A click raises <see cref="onClickClose"/> and doesn't close the panel.</summary>
    [Authored] public bool useClickCloseEvent { get; set; }

    public Signal onClickClose { get; } = new();

    protected override void Created()
    {
        var layer = new SceneObject("_bg_", ui: true) { layer = GameLayer.Layer_UI };
        layer.transform.SetParent(transform, keepWorld: false);
        layer.transform.SetAsFirstSibling();
        layer.rect!.pivot = Vector2.Zero;
        layer.rect.Stretch();
        m_imgClickCloseBg = layer.Add<UIImage>();
        (m_imgClickCloseBg.color, m_imgClickCloseBg.noGraphics) = (BackgroundColor, !isCreateBackground);
        if (!isClickClose)
            return;
        var button = layer.Add<UIButton>();
        button.transition = Transition.None;
        button.onClick.Add(OnClickClose);
    }

    public void OnClickClose()
    {
        if (useClickCloseEvent)
        {
            onClickClose.Raise();
            return;
        }
        m_curPanel = m_curPanel.Alive() ?? Get<PanelLogic>();
        if (m_curPanel.Alive() is not { TakesPress: false })
            UIManager.HidePanel(m_curPanel);
    }

    /// <summary>Takes the layer away for good.</summary>
    public void OnDestry()
    {
        DestroyNow(m_imgClickCloseBg.Alive()?.sceneObject);
        m_imgClickCloseBg = null;
    }
}
