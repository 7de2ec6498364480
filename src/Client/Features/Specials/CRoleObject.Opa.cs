using static Vela.Client.OPActivityState;
using static Vela.Client.OPActivityType;

namespace Vela.Client;

/// <summary>
/// The record says which special activities are there. The role asks for the data of each, and tells when one comes, goes or changes.
/// It is new in each scene, and asks anew.
/// </summary>
public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.OngoingOPARec)]
    public OpActivityDoingRecordData opActivityDoingRecordData { get; } = new();

    /// <summary>One came, or began anew: its row. Its data comes later.</summary>
    public UserDelegate OnOPAAddCallback { get; } = new();
    /// <summary>One goes, or begins anew: its row.</summary>
    public UserDelegate OnOPADelCallback { get; } = new();
    /// <summary>The data of one is here or has changed: its number, and what in it when that isn't all.</summary>
    public UserDelegate OnOPAChangeCallback { get; } = new();
    /// <summary>All that was there on arrival has its data.</summary>
    public UserDelegate OnOPARoleReadyCallback { get; } = new();

    readonly UserDelegate onOPARankCallback = new();
    /// <summary>The last of those that were asked for on arrival; 0 when its data is here.</summary>
    int lastOPAID;

    partial void OnRoleReadyOpa()
    {
        opActivityDoingRecordData.RegistCallback(OnOPARecordChange);
        OPAManager.ClearOPAData();
        UtilTools.WhenTimeIsKnown(CheckOPADatas);
    }

    partial void OnRoleRemoveOpa()
    {
        opActivityDoingRecordData.UnRegistCallback(OnOPARecordChange);
        UtilTools.CorrectionTime.RemoveCalls(CheckOPADatas);
    }

    public void CheckOPADatas(Args? args)
    {
        UtilTools.CorrectionTime.RemoveCalls(CheckOPADatas);
        foreach (var (id, item) in opActivityDoingRecordData.GetData())
            if (CheckOPAData(item) && item.ActivityType != (int)OPACTIVITY_TYPE_RETURN_CASH) // that one has no data among the others
                lastOPAID = id;
    }

    /// <summary>Asks for its data, unless it is here. False when there is nothing to ask.</summary>
    public bool CheckOPAData(OpActivityDoingRecordItem item)
    {
        if (item.ActivityState == (int)OPA_STATE_CLEAN || OPAManager.GetOPAData<OPADataBase>(item.ActivityID) is { ActivityID: not 0 })
            return false;
        MessageHandler.SendCheckOPAData(item.ActivityID, item.ActivityType);
        return true;
    }

    void OnOPARecordChange(RecordMode mode, int key, OpActivityDoingRecordItem? item)
    {
        if (item is null)
            return;
        if (mode == RecordMode.REMOVE)
        {
            OnOPADelCallback.ExecuteCalls([item]);
            OPAManager.DelData(key);
            if (item.ActivityType == (int)OPACTIVITY_TYPE_RETURN_CASH)
            {
                IsReceiveRebate = false;
                PlayerMainPanel.ShowRebateBtn();
            }
        }
        var begins = mode == RecordMode.ADD;
        if (mode == RecordMode.UPDATE && item.OpaType != item.ActivityState && item.ActivityState == (int)OPA_STATE_BEGIN && opActivityDoingRecordData.CheckVersion(key, item.ActivityVersion))
        {
            OPAManager.DelData(key);
            OnOPADelCallback.ExecuteCalls([item]);
            begins = true;
        }
        if (begins)
        {
            OnOPAAddCallback.ExecuteCalls([item]);
            CheckOPAData(item);
        }
        WhenAllIsTold(() => item.OpaType = item.ActivityState); // its version may be told right after its state
    }

    public void OnOPADataChange(Args args)
    {
        if (args is [int id, ..] && id == lastOPAID && id != 0)
        {
            OnOPARoleReadyCallback.ExecuteCalls([]);
            lastOPAID = 0;
        }
        OnOPAChangeCallback.ExecuteCalls(args);
    }

    /// <summary>Whether it is there, also as one of those of a server that has just opened.</summary>
    public bool CheckOPAOpen(int id) => opActivityDoingRecordData.GetItemByID(id) is { } item
        ? item.ActivityState != (int)OPA_STATE_CLEAN
        : OpenServer?.ListIDs.Contains(id) == true;

    /// <summary>Whether it runs.</summary>
    public bool CheckOPAOpen1(int id) => opActivityDoingRecordData.GetItemByID(id)?.ActivityState == (int)OPA_STATE_BEGIN;

    OPAOpenServerData? OpenServer => opActivityDoingRecordData.GetItemByType((int)OPACTIVITY_TYPE_OPEN_SERVER) is { } item ? OPAManager.GetOPAData<OPAOpenServerData>(item.ActivityID) : null;

    /// <summary>Those that a panel shows.</summary>
    public List<int> GetOPAItems(int panelType)
    {
        var ids = new List<int>();
        CollectOPAItems((OPAPanelType)panelType, ids);
        return ids;
    }

    /// <summary>The same for those who ask often: it fills their list.</summary>
    internal void CollectOPAItems(OPAPanelType panelType, List<int> ids)
    {
        ids.Clear();
        if (panelType == OPAPanelType.OpenServerActivityPanel)
        {
            if (OpenServer is { } all && CheckOPAOpen(all.ActivityID))
                ids.AddRange(all.ListIDs);
            ids.Sort();
            return;
        }
        foreach (var (id, item) in opActivityDoingRecordData.GetData())
            if (item.ActivityState != (int)OPA_STATE_CLEAN && OPAManager.GetOPAData<OPADataBase>(id)?.Panel == panelType)
                ids.Add(id);
    }

    /// <summary>What VIPs can buy again and again is there anew.</summary>
    public void OnOPAReset()
    {
        if (GetOPAItems((int)OPAPanelType.VipPanel) is [var shop, ..])
            MessageHandler.SendCheckOPAData(shop, (int)OPACTIVITY_TYPE_LIMIT_SHOP);
    }

    /// <summary>The places of a race that is over: the answer, and where in it the activity stands.</summary>
    public UserDelegate OPARankReplies => onOPARankCallback;
    public void RegistOPARankCallback(UserDelegate.OnCallBack cb) => onOPARankCallback.AppendCalls(cb);
    public void UnRegistOPARankCallback(UserDelegate.OnCallBack cb) => onOPARankCallback.RemoveCalls(cb);

    /// <param name="index">Where in the list the places begin.</param>
    public void OnOPARankCallback(ValueList list, int index) => onOPARankCallback.ExecuteCalls([list, index]);
}
