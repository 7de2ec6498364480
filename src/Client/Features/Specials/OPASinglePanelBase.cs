namespace Vela.Client;

/// <summary>A panel that shows one special activity: the one it is opened with, or the first of its own kind of panel.</summary>
public abstract class OPASinglePanelBase(OPAPanelType panelType, string closeButton = "Btn_CloseUi") : PanelLogic
{
    const int First = -1;

    SubPanelLogic? _viewBase;
    Ticket? _coming;
    int _activityID, _shown;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>(closeButton), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        _activityID = First;
        Listeners.Add(Role?.OnOPADelCallback, args =>
        {
            if (args is [OpActivityDoingRecordItem row, ..] && row.ActivityID == _shown)
                HideSelf();
        });
        Follow(() =>
        {
            if (Role?.opActivityDoingRecordData.GetItemByID(_shown) is { ActivityState: (int)OPActivityState.OPA_STATE_CLEAN })
                HideSelf(); // it is over, and may keep its row
        }, Role?.opActivityDoingRecordData);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        if (showParams is [int id])
            _activityID = id;
        if (Role is not { } role || OPAManager.GetOPAData<OPADataBase>(_activityID != First ? _activityID : role.GetOPAItems((int)panelType).FirstOrDefault()) is not { } data)
        {
            HideSelf(); // it is over
            return;
        }
        if (_shown != data.ActivityID)
            DropView(); // another one may need another view
        _shown = data.ActivityID;
        NameAsItsButton(role.opActivityDoingRecordData.GetItemByID(data.ActivityID)?.ActivityType ?? 0);
        if (_viewBase.Alive() is { } view)
            view.Open([data.ActivityID]);
        else if (role.opActivityDoingRecordData.GetItemByID(data.ActivityID) is { } row)
            role.LoadOPAPanel(data.ActivityID, row.ActivityType, (int)panelType, OnLoadPanel, Ticket.Renew(ref _coming));
    }

    /// <summary>Each race has a button of its own, with its name.</summary>
    void NameAsItsButton(int type)
    {
        if (GetStringIfAny(type.ToString(), StringType.OPAName) is { } name && sceneObject.FindChild<Text>("Title") is { } title)
            title.text = name;
    }

    /// <summary>It fills the panel, below the last child: the button that closes.</summary>
    public void OnLoadPanel(int id, int type, SubPanelLogic subPanel)
    {
        _viewBase = subPanel;
        OPAViewBase.Place(subPanel, ChildIfAny<UIRect>("ViewRoot") ?? transform);
        if (subPanel.transform.parent == transform)
            subPanel.transform.siblingIndex = transform.childCount - 2;
        subPanel.Open([id]);
    }

    protected override void OnLeave()
    {
        base.OnLeave();
        DropView();
    }

    void DropView()
    {
        _coming?.Close();
        if (_viewBase.Alive() is { } view)
        {
            view.Close();
            EngineObject.Destroy(view.sceneObject);
        }
        _viewBase = null;
    }
}
