/*
 * Keeps the gift tab of this panel in step with the activities offered for it, and loads its page
 * when it is first needed. RefreshOPAPart subscribes and picks the first activity as opaID, which
 * OpenOPAPanel then opens. When that activity ends, OnOPADataDel removes the page and picks the
 * next.
 */
namespace Vela.Client;

public sealed partial class VipPanel // gifts that are there again and again, while a special activity brings them
{
    SubPanelLogic? _gifts;
    Ticket? _coming;
    int opaID;

    static List<int> Offered => ObjectManager.mRole?.GetOPAItems((int)OPAPanelType.VipPanel) ?? [];

    /// <summary>At each opening; while the panel shows, offers may come and go.</summary>
    partial void RefreshOPAPart()
    {
        Listeners.Add(ObjectManager.mRole?.OnOPAChangeCallback, OnOPADataChange);
        Listeners.Add(ObjectManager.mRole?.OnOPADelCallback, OnOPADataDel);
        Follow(DropOver, ObjectManager.mRole?.opActivityDoingRecordData);
        ShowOPATab();
    }

    void ShowOPATab()
    {
        var (tab, offered) = (Child<UIToggle>("Btn_CycleBuy"), Offered);
        tab.sceneObject.SetActive(offered.Count > 0);
        // With nothing offered the tab is hidden and opaID keeps its last value.
        if (offered.Count == 0)
            return;
        opaID = offered[0];
        tab.GetInChildren<Text>(inactive: true)!.text = OPAManager.GetOPAData<OPADataBase>(opaID)?.ActivityName ?? "";
    }

    partial void OpenOPAPanel()
    {
        // A page that is still there is opened again with the current id instead of being loaded
        // twice.
        if (_gifts.Alive() is { } view)
            view.Open([opaID]);
        else if (ObjectManager.mRole is { } role && role.opActivityDoingRecordData.GetItemByID(opaID) is { } row)
            role.LoadOPAPanel(opaID, row.ActivityType, (int)OPAPanelType.VipPanel, (id, _, loaded) =>
            {
                // The page is kept before it opens, so hiding and closing can reach it from then
                // on.
                _gifts = loaded;
                OPAViewBase.Place(loaded, Child<UIRect>("root_view"));
                loaded.Open([id]);
            }, Ticket.Renew(ref _coming));
    }

    partial void HideOPAPanel()
    {
        // Closing the ticket gives up a page that is still loading, which would otherwise open
        // after the player has left the tab.
        _coming?.Close();
        _gifts.Alive()?.Hide();
    }

    partial void CloseOPAPanel()
    {
        _coming?.Close();
        if (_gifts.Alive() is { } view)
        {
            view.Close();
            EngineObject.Destroy(view.sceneObject);
        }
        _gifts = null;
    }

    void OnOPADataChange(Args? args)
    {
        // Only a change that carries the id alone counts, and only for activities of this panel.
        if (args is [int id] && OPAManager.GetOPAPanelType(id) == OPAPanelType.VipPanel)
            ShowOPATab();
    }

    /// <summary>One that is over may keep its row.</summary>
    void DropOver()
    {
        // A record in the CLEAN state is handled like a removed one, by passing it on in the same
        // form.
        if (ObjectManager.mRole?.opActivityDoingRecordData.GetItemByID(opaID) is { ActivityState: (int)OPActivityState.OPA_STATE_CLEAN } over)
            OnOPADataDel([over]);
    }

    /// <summary>The page goes with the last of them, and the first one comes in its place.</summary>
    void OnOPADataDel(Args? args)
    {
        if (args is not [OpActivityDoingRecordItem { ActivityID: var id }, ..] || id != opaID)
            return;
        // This is noted before the page and the tab change. Only a player who was on the gift page
        // is moved to the VIP tab.
        var showed = Shown?.Number == (int)VipPanelScript.SaleCharge;
        CloseOPAPanel();
        ShowOPATab();
        if (showed)
            Child<UIToggle>("tog_Vip").SwitchToggleOn();
    }
}
