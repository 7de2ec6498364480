namespace Vela.Client;

/// <summary>
/// A part of a panel with a life of its own: a page, a view, a row of a list. Its owner calls <see cref="Init"/> once and
/// then opens, refreshes, hides and closes it; it shows while its object is active.
/// </summary>
public abstract class SubPanelLogic : UIBase
{
    /// <summary>Still as it was before while <see cref="OnOpen"/> runs.</summary>
    public bool IsOpened { get; private set; }
    public bool IsInited { get; private set; }
    internal override bool IsInSight => IsOpened;
    public override bool TakesPress => GetInParent<PanelLogic>() is not { TakesPress: false };

    public void Init()
    {
        OnInit();
        IsInited = true;
    }

    public void Open(Args? args = null)
    {
        SetShown(true);
        EndListening(); // rows of a list open time and again
        OnOpen(args);
        IsOpened = true;
    }

    public void Refresh(Args? args = null) => OnRefresh(args);

    public void Hide()
    {
        IsOpened = false;
        SetShown(false);
        OnHide();
        EndListening();
    }

    public void Show()
    {
        IsOpened = true;
        SetShown(true);
        OnShow();
    }

    public void Close()
    {
        IsOpened = false;
        SetShown(false);
        OnClose();
        EndListening();
    }

    /// <summary>An object that an inactive parent hides is left as it is.</summary>
    void SetShown(bool shown)
    {
        if (sceneObject.activeInHierarchy != shown)
            sceneObject.SetActive(shown);
    }

    /// <summary>The place to take the children.</summary>
    public virtual void OnInit() { }
    public virtual void OnOpen(Args? args) { }
    public virtual void OnRefresh(Args? args) { }
    public virtual void OnShow() { }
    /// <summary>What was opened below this part goes with it: call the base too.</summary>
    public virtual void OnHide()
    {
        SubUIManager.HideAllSubUIs(name);
        OnLeave();
    }

    /// <inheritdoc cref="OnHide"/>
    public virtual void OnClose()
    {
        SubUIManager.CloseAllSubUIs(name);
        OnLeave();
    }

    /// <summary>Either of them: the place to take back what <see cref="OnOpen"/> has registered.</summary>
    protected virtual void OnLeave() { }
}
