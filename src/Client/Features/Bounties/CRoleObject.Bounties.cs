/*
 * Keeps the role's bounty data as the server tells them: the lists, the target it hunts and the
 * rankings. MessageHandler passes answers to the OnMsg methods, which read the rows, replace a
 * list through Refill and call those who registered for it. Callers register under the id of their
 * request, not of the answer, and find the rows in the role's list when called. The hunt runs
 * beside that: GoToWanted asks where the target is, and OnMsgWantedWantedTrack stores the place
 * and sets off. Rankings are asked from RankManager and come back through callbacks of their own,
 * but end in Refill as well.
 */
using static Vela.Client.MessageDefine.WantedC2SMsg;

namespace Vela.Client;

public partial class CRoleObject // bounties: those on the board, its own, and whom it hunts
{
    /// <summary>Gets how many rows the list has that has just come.</summary>
    public delegate void WantedCallback(int count);

    const float NearWanted = 6;

    /// <summary>Those who wait for a list, by what they have asked for. Each is called once.</summary>
    static readonly Dictionary<int, List<WantedCallback>> callbackList = [];

    /// <summary>
    /// Begun by GoToWanted and ended by the next track message, so that the role walks only when
    /// the player has asked for it.
    /// </summary>
    OneRequest _wayToWanted;

    public List<WantedItemData> wantedItemList { get; } = [];
    public List<MyWantedItemData> myWantedItemList { get; } = [];
    public List<MyRewardItemData> myRewardItemList { get; } = [];
    public List<WantedRankItemData> wantedRankItemList { get; } = [];
    public List<RewardRankItemData> rewardRankItemList { get; } = [];
    /// <summary>Those who hunt for one of its own bounties.</summary>
    public List<CommenTeamParam> commenTeamParamList { get; } = [];

    [RoleTable(DataViewRecordNameDefine.WantedTrackRecordId)]
    public WantedTrackRecordData wantedTrackRecordData { get; } = new();

    /// <summary>Whom it hunts, and where that one was when the server last said so.</summary>
    public WantedTrackData? WantedTrackData { get; private set; }

    /// <param name="key">A <see cref="WantedC2SMsg"/>, or a <see cref="WantedPanel.WantedLocalCallBackID"/> for rankings.</param>
    public static void RegistCallback(int key, WantedCallback callback)
    {
        if (!callbackList.TryGetValue(key, out var waiting))
            callbackList[key] = waiting = [];
        // Delegates are equal when target and method are, so a panel that asks twice with the same
        // method before the answer comes is called once.
        if (!waiting.Contains(callback))
            waiting.Add(callback);
    }

    static void Refill<T>(List<T> list, IEnumerable<T> rows, int key)
    {
        // The list object stays the same and only its content changes. As it is cleared before the
        // rows are read, and rows may be lazy as in RankRows, they must not be drawn from the list
        // itself.
        list.Clear();
        list.AddRange(rows);
        Call(key, list.Count);
    }

    /// <summary>Who asks anew meanwhile waits for the next answer.</summary>
    static void Call(int key, int count)
    {
        // The waiting list is taken out of the dictionary before the loop. A callback that
        // registers again thus gets a new list, and does not change the one being walked through,
        // which would throw.
        if (callbackList.Remove(key, out var waiting))
            foreach (var callback in waiting)
                callback(count);
    }

    // Lists

    /// <summary>Nobody sees his own bounties on the board.</summary>
    internal void OnMsgWantedGetWantedList(ValueList list, int start) =>
        Refill(wantedItemList, WantedItemData.ReadAll(list, start).Where(order => order.pulisherName != Name).Order(Comparer<WantedItemData>.Create(SortWantedList)), (int)OFFER_REWARD_CS_REQUEST_LIST);

    /// <summary>The highest comes first, and of those the one that has waited longest.</summary>
    public static int SortWantedList(WantedItemData a, WantedItemData b) => a.CompareTo(b) is not 0 and var order ? order : WantedItemData.CompareToByTime(a, b);

    /// <summary>
    /// Unlike the board, the player's own bounties and hunts stay in the order in which they are
    /// read, with nothing left out.
    /// </summary>
    internal void OnMsgWantedGetMyWanted(ValueList list, int start) => Refill(myWantedItemList, MyWantedItemData.ReadAll(list, start), (int)OFFER_REWARD_CS_REQUEST_OFFER_INFO);
    internal void OnMsgWantedGetMyRewardist(ValueList list, int start) => Refill(myRewardItemList, MyRewardItemData.ReadAll(list, start), (int)OFFER_REWARD_CS_REQUEST_SEIZE_INFO);

    /// <summary>
    /// A row has five values: name, level, fight, start time and job. With i = 1 the name is value
    /// 1 and the job value 5.
    /// </summary>
    internal void OnMsgWantedTaskAcceptList(ValueList list, int start) => Refill(commenTeamParamList, ReadRows(list, start, width: 5, i =>
    {
        // Kept apart because both button actions need it later, when they are pressed, without
        // going back to the message.
        var name = list.GetWideStr(i, "");
        return new CommenTeamParam
        {
            name = name, level = list.GetInt32(i + 1, 0), fight = list.GetInt32(i + 2, 0), startTime = list.GetInt64(i + 3, 0), job = list.GetInt32(i + 4, 0),
            strButton1 = Local("CommenTeamPanel_Button_detail"), buttonFunc1 = () => WantedPanel.LookAt(name),
            strButton2 = Local("CommenTeamPanel_Button_AddFriend"), buttonFunc2 = () => MessageHandler.OnLogicAddFriend(name),
        };
    }), (int)OFFER_REWARD_CS_REQUEST_ACCEPT_LIST);

    /// <summary>What one of its own bounties has left is paid out: it is settled.</summary>
    internal void OnMsgWantedTakeMyWantedRewardSus(ValueList list, int start)
    {
        var uid = list.GetString(start, "");
        // Matched by id. For an id that is not in the list nobody is called; otherwise those who
        // wait for the player's own bounties get the new count, without a new request.
        if (myWantedItemList.RemoveAll(order => order.uID == uid) > 0)
            Call((int)OFFER_REWARD_CS_REQUEST_OFFER_INFO, myWantedItemList.Count);
    }

    // The hunt

    /// <summary>The bounty that it hunted for is over.</summary>
    internal void OnMsgWantedTaskComplete(ValueList list, int start)
    {
        SystemText.ShowNoneSystemText("WantedPanel_TaskComplete", 2);
        var result = (ORTaskResult)list.GetInt32(start, 0);
        // A known result ends the hunt below. An unknown one returns early and leaves
        // WantedTrackData as it is.
        switch (result)
        {
            case ORTaskResult.OFFER_REWARD_TASK_COMPLETE:
                var silver = UtilsItem.GetItemInfo("CapitalSilver", 0);
                // The amount of silver is the value after the result. If the item has no info the
                // panel opens with an empty list, so that the completion is still shown.
                RewardPanel.ShowAward(bTask: true, "", silver is null ? [] : [new PackDataViewBaseItem { itemInfo = silver, stackNumber = list.GetInt32(start + 1, 0) }]);
                break;
            case ORTaskResult.OFFER_REWARD_OTHER_COMPLETE: Tell("WantedPanel_CompleteByOthers"); break;
            case ORTaskResult.OFFER_REWARD_ISSUE_EXPIRE: Tell("WantedPanel_CompleteByIssueExpire"); break;
            case ORTaskResult.OFFER_REWARD_ACCEPT_EXPIRE: Tell("WantedPanel_CompleteByAcceptExpire"); break;
            default: return;
        }
        ClearWantedTask();
    }

    /// <summary>
    /// The text is looked up when the box is shown, not when the notice is asked for.
    /// </summary>
    static void Tell(string key) => Notices.Ask(NoticeKind.Happened, () => SystemPrompt.ShowMsgBox("BountyTitle", Local(key)), name: key);

    internal void OnMsgWantedWantedTrack(ValueList list, int start)
    {
        ClearWantedTask(); // it may have been somebody else
        // The values are scene, name, x and z; the height is not sent and set to 0. A missing
        // scene becomes -1, which stands for nowhere to be found.
        WantedTrackData = new() { sceneId = list.GetInt32(start, -1), targetName = list.GetWideStr(start + 1, ""), pos = new(list.GetFloat(start + 2, 0), 0, list.GetFloat(start + 3, 0)) };
        LogHelper.Info($"[Bounties] {WantedTrackData.targetName} is in scene {WantedTrackData.sceneId}");
        if (WantedTrackData.sceneId != -1)
            mPlayerHeadPanel.Alive()?.UpdateWantedPinkHead(WantedTrackData.targetName);
        // Without a request from GoToWanted the message only updates the data and the head panel.
        // Ending the request here, before the place is checked, lets the player ask again even if
        // the target is nowhere.
        if (!_wayToWanted.End())
            return;
        if (WantedTrackData is { sceneId: not -1, pos: var place })
            AutoMove(WantedTrackData.sceneId.ToString(), place.X, place.Y, place.Z, NearWanted, null, BesideTarget, AutoMoveMode.PLANE);
        else
            SystemText.ShowNoneSystemText("Wanted_Track_Nowhere", 2);
    }

    /// <summary>Sets off for whom it hunts, once the server has said where that is.</summary>
    public void GoToWanted()
    {
        // The message goes out only if Begin agrees. The walk itself starts in
        // OnMsgWantedWantedTrack when the answer is there.
        if (_wayToWanted.Begin())
            MessageHandler.OnLogicWantedRequsetTaskTrackTarget();
    }

    /// <summary>Hunts nobody any more.</summary>
    public void ClearWantedTask()
    {
        // The name is saved first, because the head panel has to be told whose plate changes. It
        // is told after the data are gone, since FindWanted takes the name from them. With nobody
        // hunted the name is empty.
        var before = WantedTrackData?.targetName ?? "";
        WantedTrackData = null;
        mPlayerHeadPanel.Alive()?.UpdateWantedPinkHead(before);
    }

    // Rankings

    /// <summary>Asks who has set most bounties.</summary>
    public void QueryWantedList(int key, WantedCallback callback) => QueryRank("WantedRankListID", query: 2, OnWantedRankListCallBack, key, callback);
    /// <summary>Asks who has earned most.</summary>
    public void QueryRewardList(int key, WantedCallback callback) => QueryRank("RewardRankListID", query: 1, OnRewardListCallBack, key, callback);

    static void QueryRank(string configKey, int query, RankManager.OnRank answer, int key, WantedCallback callback)
    {
        var id = WantedConfigData.GetConfig(configKey);
        // Without such a ranking nothing is asked, and the callback is not registered either: it
        // would wait for an answer that nobody has requested.
        if (RankInfoData.GetTpl(id) is not { } ranking)
        {
            LogHelper.Warning($"[Bounties] there is no ranking {configKey} \"{id}\"");
            return;
        }
        RankManager.QueryRankProp(query, ranking.RankName, ranking.Index + 1, ranking.Count, answer);
        RegistCallback(key, callback);
    }

    /// <summary>
    /// Columns are name, number of bounties set, money, job and sex. The rows are found by index;
    /// start is not used.
    /// </summary>
    public void OnWantedRankListCallBack(ValueList args, int row, int col, int index, int start) => Refill(wantedRankItemList, RankRows(args, row, col, index, i =>
        new WantedRankItemData { name = args.GetWideStr(i, ""), wantedTimesAmount = args.GetInt32(i + 1, 0), awardAmount = args.GetInt32(i + 2, 0), job = args.GetInt32(i + 3, 0), sex = args.GetInt32(i + 4, 0) }),
        (int)WantedPanel.WantedLocalCallBackID.WantedRankList);

    /// <summary>
    /// Same columns as for the publishers, except that the second is the number of rewards earned.
    /// </summary>
    public void OnRewardListCallBack(ValueList args, int row, int col, int index, int start) => Refill(rewardRankItemList, RankRows(args, row, col, index, i =>
        new RewardRankItemData { name = args.GetWideStr(i, ""), rewardTimesAmount = args.GetInt32(i + 1, 0), awardAmount = args.GetInt32(i + 2, 0), job = args.GetInt32(i + 3, 0), sex = args.GetInt32(i + 4, 0) }),
        (int)WantedPanel.WantedLocalCallBackID.RewardRankList);

    /// <summary>
    /// Yields nothing until it is enumerated, which Refill does at once. The two leading columns of
    /// a row are skipped, so read gets the index of the name.
    /// </summary>
    static IEnumerable<T> RankRows<T>(ValueList args, int rows, int width, int first, Func<int, T> read)
    {
        const int beforeColumns = 2, columns = 5;
        // Stops at the announced number of rows or where the values run out, and takes no row
        // narrower than 7. With first 4, width 7, 3 rows and 18 values, the rows at 4 and 11 are
        // read from 6 and 13; a third would end at 25 and is left out.
        for (var at = first; width >= beforeColumns + columns && rows-- > 0 && at + width <= args.GetCount(); at += width)
            yield return read(at + beforeColumns);
    }
}

/// <summary>The bounties that the player hunts for.</summary>
public sealed class WantedTrackRecordData() : RecordData<string, WantedTrackRecordItem>(columns: 1, values => new(values))
{
    /// <summary>
    /// The records are keyed by bounty id; the board uses this to turn off Get for what the player
    /// hunts already.
    /// </summary>
    public bool Has(string order) => HasKey(order);
}

public readonly record struct WantedTrackRecordItem(RecordItem Values) : IRecordItem
{
    public string taskUID => Values.GetString(column: 0, missing: "");
}

static partial class PlateNames
{
    /// <summary>
    /// Replaces the name in any case: without a role or a hunt it becomes empty.
    /// </summary>
    static partial void FindWanted(ref string name) => name = ObjectManager.mRole?.WantedTrackData?.targetName ?? "";
}
