namespace Vela.Client;

/// <summary>
/// An item on the canvases of the world, such as a name plate. It stays active, so that it keeps moving; what changes is the
/// layer of its own object, which decides whether a camera draws it.
/// </summary>
public abstract class SubItemLogic : UIBase
{
    public bool IsOpened { get; private set; }

    public void Init() => OnInit();

    public void Open(Args? args = null)
    {
        if (!sceneObject.activeInHierarchy)
            sceneObject.SetActive(true);
        IsOpened = true;
        Move(GameLayer.Layer_OutUI, GameLayer.Layer_UI);
        OnOpen(args);
    }

    public virtual void Refresh(Args? args = null) => OnRefresh(args);

    public void Show()
    {
        IsOpened = true;
        OnShow();
    }

    public void Hide()
    {
        IsOpened = false;
        OnHide();
    }

    public void Close()
    {
        IsOpened = false;
        Move(GameLayer.Layer_UI, GameLayer.Layer_OutUI);
        OnClose();
    }

    void Move(int from, int to)
    {
        if (sceneObject.layer == from)
            sceneObject.layer = to;
    }

    public virtual void OnInit() { }
    public virtual void OnOpen(Args? args) { }
    public virtual void OnRefresh(Args? args) { }
    public virtual void OnShow() => Move(GameLayer.Layer_OutUI, GameLayer.Layer_UI);
    /// <summary>Hides what the camera of the world's plates draws; others stay.</summary>
    public virtual void OnHide() => Move(GameLayer.Layer_HUD, GameLayer.Layer_OutUI);
    public virtual void OnClose() { }
}
