namespace Vela.Client;

/// <summary>A button that also tells when it is pressed, held and let go.</summary>
public class UIButton : Button
{
    const float HoldInterval = .1f;
    const string ClickProxy = "_click_proxy_";

    Routine? _holding;
    UIImage? m_clickProxy;

    public Signal onClickDown { get; set; } = new();
    public Signal onClickUp { get; set; } = new();
    /// <summary>At once and then ten times a second while it is held.</summary>
    public Signal onPress { get; set; } = new();

    /// <summary>Whether it is hit in <see cref="m_clickRect"/> instead of its picture.</summary>
    [Authored] public bool m_customClickRect { get; set; }
    /// <summary>How far the middle of the area lies from the middle of the button, and its size.</summary>
    [Authored] public Rect m_clickRect { get; set; } = new(0, 0, 1, 1);

    public bool isPress { get; private set; }
    public UIRect rectTransform => (UIRect)transform;

    protected override void Created()
    {
        base.Created();
        ProcessClickProxy();
    }

    /// <summary>Makes the area where the button is hit, after a change of it.</summary>
    public void ProcessClickProxy()
    {
        if (Get<UIImage>() is { } picture)
            picture.isHitTarget = !m_customClickRect;
        DestroyNow(transform.Find(ClickProxy)?.sceneObject);
        if (!m_customClickRect)
            return;
        var area = new SceneObject(ClickProxy, ui: true) { layer = GameLayer.Layer_UI };
        area.transform.SetParent(transform, keepWorld: false);
        area.transform.SetAsFirstSibling();
        (area.rect!.anchoredPosition, area.rect.sizeDelta) = (m_clickRect.Min, m_clickRect.Size);
        m_clickProxy = area.Add<UIImage>();
        m_clickProxy.noGraphics = true;
    }

    public override void PointerDown(PointerEvent e)
    {
        if (e.button == PointerButton.Left)
            Down();
    }

    public override void PointerUp(PointerEvent e)
    {
        if (e.button == PointerButton.Left)
            Up();
    }

    public void Down()
    {
        if (!IsInteractable)
            return;
        onClickDown.Raise();
        LetGo();
        isPress = true;
        _holding = StartRoutine(Hold());
    }

    IEnumerator Hold()
    {
        while (isPress)
        {
            Press();
            yield return Wait.RealSeconds(HoldInterval);
        }
    }

    public void Press()
    {
        if (isPress)
            onPress.Raise();
    }

    public void Up()
    {
        LetGo(); // also if it was switched off meanwhile: nobody holds it any more
        if (IsInteractable)
            onClickUp.Raise();
    }

    void LetGo()
    {
        isPress = false;
        StopRoutine(_holding);
    }

    protected override void Disabled()
    {
        base.Disabled();
        LetGo();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        DestroyNow(m_clickProxy.Alive()?.sceneObject);
    }
}
