using Vela.RedPoint;

namespace Vela.Client;

/// <summary>
/// A panel with several special activities: a tab for each on the left, and the view of the chosen one. A view is loaded when its tab is first pressed, and goes with the panel.
/// </summary>
/// <param name="badges">The node that knows which of them have something to take.</param>
public abstract class OPATabsPanel(OPAPanelType panelType, string badges, string closeButton) : PanelLogic
{
    const string NewOnes = "PlayerMainPanel_239_RedPoint";
    const int Locked = 17437;

    /// <summary>The views that are loaded, by activity; nothing for one that is on its way.</summary>
    readonly Dictionary<int, SubPanelLogic?> dicOpaPanels = [];
    Ticket _session = new();
    int curActivityID;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>(closeButton), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role || Shown(role) is not { Count: > 0 } ids)
        {
            HideSelf();
            return;
        }
        _session = new();
        Follow(DrawTabs, role.OnOPAAddCallback, role.OnOPAChangeCallback);
        Listeners.Add(role.OnOPADelCallback, OnOPARecordDel);
        Follow(DropOver, role.opActivityDoingRecordData);
        DrawTabs(); // also where none can be chosen yet
        Choose(ids.Find(role.CheckOPAOpen1) is not 0 and var runs ? runs : ids.Find(IsOpen) is not 0 and var open ? open : ids[0]);
    }

    static List<int> Shown(CRoleObject role, OPAPanelType panel) => role.GetOPAItems((int)panel);
    List<int> Shown(CRoleObject role) => Shown(role, panelType);

    /// <summary>Whether its tab can be chosen.</summary>
    protected virtual bool IsOpen(int id) => true;

    /// <summary>The badges have been looked at anew.</summary>
    public void RefreshLeftOpaItems() => DrawTabs();

    void DrawTabs()
    {
        if (Role is { } role)
            Child<LoopList>("ToggleContent").Show(Shown(role), (tab, id) =>
            {
                var item = TabOn(tab.sceneObject);
                item.onClickCallbacl = Choose;
                item.Open([id, IsOpen(id), HasBadge(id)]);
                item.SetSelect(id == curActivityID);
            });
    }

    /// <summary>The class of a tab.</summary>
    protected abstract OPATabItem TabOn(SceneObject tab);

    static RedPointNode? Badge(string flag) => Instance.Get<RedPointControl>()?.GetRPNode(flag);

    /// <summary>It is new, or has something to take.</summary>
    bool HasBadge(int id) => Badge(NewOnes) is OPARPNode news && news.GetValue(id) || Badge(badges) is OPABaseRPNode gifts && gifts.GetValue(id);

    void Choose(int id)
    {
        if (!IsOpen(id))
        {
            SystemText.ShowNoneSystemText(Locked, null);
            return;
        }
        (Badge(NewOnes) as OPARPNode)?.SetValue(id, false);
        if (id != curActivityID)
        {
            if (View(curActivityID) is { } before)
                before.Hide();
            curActivityID = id;
            OpenSubPanelLogic(id);
        }
        DrawTabs();
    }

    SubPanelLogic? View(int id) => dicOpaPanels.GetValueOrDefault(id).Alive();

    /// <summary>Shows the view of an activity, or asks for it.</summary>
    protected virtual void OpenSubPanelLogic(int id)
    {
        if (Role is not { } role || TypeOf(role, id) is not (> 0 and var type))
            return;
        if (View(id) is { } view)
            view.Open([id, type]);
        else if (dicOpaPanels.TryAdd(id, null))
        {
            var session = _session;
            role.LoadOPAPanel(id, type, (int)panelType, (_, _, loaded) => OnPanelLoad(session, id, type, loaded));
        }
    }

    protected virtual int TypeOf(CRoleObject role, int id) => role.opActivityDoingRecordData.GetItemByID(id)?.ActivityType ?? 0;

    void OnPanelLoad(Ticket session, int id, int type, SubPanelLogic view)
    {
        if (!session.IsOpen || !dicOpaPanels.ContainsKey(id))
        {
            EngineObject.Destroy(view.sceneObject); // nobody waits for it any more
            return;
        }
        dicOpaPanels[id] = view;
        OPAViewBase.Place(view, Child<UIRect>("ViewRoot"));
        if (id == curActivityID)
            view.Open([id, type]);
        else
            view.sceneObject.SetActive(false);
    }

    /// <summary>Its tab goes. When it was the one that shows, the next one does.</summary>
    void OnOPARecordDel(Args? args)
    {
        if (args is not [OpActivityDoingRecordItem { ActivityID: var id }, ..] || !dicOpaPanels.Remove(id, out var view) && id != curActivityID)
        {
            DrawSoon(DrawTabs);
            return;
        }
        Drop(view);
        if (id == curActivityID)
        {
            curActivityID = 0;
            if (Role is { } role && Shown(role).Find(other => other != id && IsOpen(other)) is not 0 and var next)
                Choose(next);
        }
        DrawSoon(DrawTabs);
    }

    /// <summary>One that is over may keep its row.</summary>
    void DropOver()
    {
        if (Role?.opActivityDoingRecordData.GetItemByID(curActivityID) is { ActivityState: (int)OPActivityState.OPA_STATE_CLEAN } over)
            OnOPARecordDel([over]);
        else
            DrawTabs();
    }

    static void Drop(SubPanelLogic? view)
    {
        if (view.Alive() is not { } shown)
            return;
        shown.Close();
        EngineObject.Destroy(shown.sceneObject);
    }

    protected override void OnLeave()
    {
        base.OnLeave();
        _session.Close();
        foreach (var view in dicOpaPanels.Values)
            Drop(view);
        dicOpaPanels.Clear();
        curActivityID = 0;
    }
}

/// <summary>The tab of an activity. It opens with its number, whether it can be chosen, and whether it has a badge.</summary>
public abstract class OPATabItem : SubPanelLogic
{
    int activityID;

    /// <summary>Gets the number of the activity.</summary>
    internal Action<int>? onClickCallbacl;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Button"), () => onClickCallbacl?.Invoke(activityID));
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [int id, bool isOpen, bool hasBadge])
            return;
        activityID = id;
        Write("Text_01", OPAManager.GetOPAData<OPADataBase>(id)?.ActivityName ?? "");
        Show("Locked", !isOpen);
        Show("RedPoint", hasBadge);
    }

    public void SetSelect(bool b) => Show("Select", b);
}

/// <summary>The festival: most of what the server opens for some days.</summary>
public sealed class SplendidActivityPanel() : OPATabsPanel(OPAPanelType.SplendidActivityPanel, "PlayerMainPanel_240_RedPoint", "Btn_Close")
{
    public sealed class OPAItem : OPATabItem;

    protected override OPATabItem TabOn(SceneObject tab) => UIManager.ViewOn<OPAItem>(tab);
}

/// <summary>Bosses, and what they leave.</summary>
public sealed class DropOutActivityPanel() : OPATabsPanel(OPAPanelType.DropOutActivityPanel, "PlayerMainPanel_241_RedPoint", "Btn_Close")
{
    public sealed class DropTabItem : OPATabItem;

    protected override OPATabItem TabOn(SceneObject tab) => UIManager.ViewOn<DropTabItem>(tab);
}

public sealed class OpenServerTabItem : OPATabItem;

/// <summary>What there is in the first days of a server.</summary>
public sealed class OpenServerActivityPanel() : OPATabsPanel(OPAPanelType.OpenServerActivityPanel, "PlayerMainPanel_237_RedPoint", "Btn_CloseUi")
{
    protected override OPATabItem TabOn(SceneObject tab) => UIManager.ViewOn<OpenServerTabItem>(tab);

    protected override bool IsOpen(int id) => Role is { } role && role.opActivityDoingRecordData.GetItemByID(id) is not null && role.CheckOPAOpen(id);

    /// <summary>How the player stands now comes with it.</summary>
    protected override void OpenSubPanelLogic(int id)
    {
        base.OpenSubPanelLogic(id);
        if (Role is { } role)
            MessageHandler.OnLogicRequestOPARankState(TypeOf(role, id), id);
    }
}
