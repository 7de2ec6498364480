namespace Vela.Client;

public partial class CRoleObject // its friends, and those whom it would rather not meet
{
    const int FriendCame = 101005, FriendLeft = 101006;

    [RoleTable(DataViewRecordNameDefine.FriendMemRecordId)]
    public FriendRecordData friendRecord { get; } = new();

    /// <summary>Players whom the server proposes or has found.</summary>
    [RoleTable(DataViewRecordNameDefine.FriendRecommendRecordId)]
    public FriendBaseRecordData friendRecommendRecord { get; } = new();

    /// <summary>Players near the role, as they were when it last asked.</summary>
    [RoleTable(DataViewRecordNameDefine.NearbyRecommendRecordId)]
    public FriendNearRecordData nearRecommendRecord { get; } = new();

    [RoleTable(DataViewRecordNameDefine.BlackList)]
    public BlackListRecordData blackListRecord { get; } = new();

    [RoleTable(DataViewRecordNameDefine.SwornApplyRecordId)]
    public SwornRecordData swornApplyRecord { get; } = new();

    public NearbyRecomRecordData nearbyRecomRecordData { get; } = new();

    /// <summary>Ids of those who want to be friends and wait for an answer.</summary>
    public List<string> applyFriendList { get; } = [];
    public UserDelegate applyFriendDelegate { get; } = new();

    /// <summary>Players whom the server was asked about, by their names.</summary>
    public Dictionary<string, FriendRecordItem> searchPlayerInfoDic { get; } = [];
    /// <summary>The same ones by their ids.</summary>
    public Dictionary<string, FriendRecordItem> searchPlayerInfoDicWithUID { get; } = [];
    /// <summary>Called after each answer.</summary>
    public UserDelegate searchInfoDelegate { get; } = new();

    partial void InitSocial()
    {
        friendRecord.OnlineChange.AppendCalls(FriendOnlineChange);
        enemyRecord.OnlineChange.AppendCalls(EnemyOnlineChange);
        enemyRecord.Follow(() => mPlayerMainPanel.Alive()?.ShowRevenge());
    }

    partial void ClearSocial()
    {
        friendRecord.OnlineChange.RemoveCalls(FriendOnlineChange);
        enemyRecord.OnlineChange.RemoveCalls(EnemyOnlineChange);
    }

    void FriendOnlineChange(Args? args)
    {
        if (args is [FriendRecordItem friend]) // the time may have come before what has happened
            WhenAllIsTold(() => SystemText.ShowNoneSystemText(friend.online == 1 ? FriendCame : FriendLeft, [friend.name]));
    }

    void EnemyOnlineChange(Args? args)
    {
        if (args is [FriendRecordItem enemy] && !IsInFriendList(enemy.name)) // of friends it is told already
            SystemText.ShowNoneSystemText(Local(enemy.online == 1 ? "FriendPanel_EnemyOnline" : "FriendPanel_EnemyOffline", enemy.name), 2);
    }

    public void AddApplyFriend(string uid)
    {
        applyFriendList.Add(uid);
        applyFriendDelegate.ExecuteCalls([]);
    }

    public void RemoveApplyFriend(string uid)
    {
        applyFriendList.Remove(uid);
        applyFriendDelegate.ExecuteCalls([]);
    }

    public bool IsInFriendList(string name) => name != Name && friendRecord.TryGetMyFriend(name) is not null;
    public bool IsInBlackList(string name) => blackListRecord.TryGetMyBlack(name) is not null;

    /// <summary>Ids of those with whom the role wrote last.</summary>
    public List<string> GetRecentFriendList() => [.. ChatModule.recentFriendDic.Keys];

    /// <summary>What somebody is to the role.</summary>
    public string GetRelationShipStr(string name) => GetString(
        friendRecord.TryGetMyFriend(name) is { } friend ? $"RelationShipFriend{friend.relation}"
        : blackListRecord.TryGetMyBlack(name) is not null ? "RelationShipBlack" : "RelationShipNoFriend", StringType.Null);

    internal void OnMsgSearchPlayers(ValueList list, int i)
    {
        const int perPlayer = 9, perPlayerWithLook = 14;
        var count = list.GetInt32(i, 0);
        var size = (QUERY_DATA_TYPE)list.GetInt32(i + 1, -1) switch
        {
            QUERY_DATA_TYPE.QUERY_DATA_TYPE_ALL => perPlayerWithLook,
            QUERY_DATA_TYPE.QUERY_DATA_TYPE_BASE => perPlayer,
            _ => 0,
        };
        var friends = friendRecord.GetAllFriendDic();
        for (var at = i + 2; size > 0 && count-- > 0 && at + size <= list.GetCount(); at += size)
        {
            var player = new FriendRecordItem
            {
                id = list.GetString(at, ""), name = list.GetWideStr(at + 1, ""), level = list.GetInt32(at + 2, 0), job = list.GetInt32(at + 3, 0), sex = list.GetInt32(at + 4, 0),
                guildname = list.GetWideStr(at + 5, ""), online = list.GetInt32(at + 6, 0), sumCharm = list.GetInt32(at + 7, 0), headIcon = list.GetString(at + 8, ""),
            };
            if (size == perPlayerWithLook)
                (player.weapon, player.cloth, player.hair, player.wing, player.power) =
                    (list.GetInt32(at + 9, 0), list.GetInt32(at + 10, 0), list.GetInt32(at + 11, 0), list.GetInt32(at + 12, 0), list.GetInt32(at + 13, 0));
            player.intimacyExp = friends.GetValueOrDefault(player.name)?.intimacyExp ?? 0;
            searchPlayerInfoDic[player.name] = searchPlayerInfoDicWithUID[player.id] = player;
        }
        searchInfoDelegate.ExecuteCalls([]);
    }

    /// <summary>Somebody wants to be a friend: that stands in the private chat, with the buttons to answer.</summary>
    internal void OnMsgApplyFriendCallBack(ValueList list, int i)
    {
        var (uid, name) = (list.GetString(i + 1, ""), list.GetString(i + 2, ""));
        ChatModule.AddPrivateToLocal(new() { uid = uid, text = Local("IsAddFriend", name), specialType = PrivateChatType.Friend }, bSend: false);
        if (!applyFriendList.Contains(uid))
            AddApplyFriend(uid);
    }

    /// <summary>Somebody has said yes.</summary>
    internal void OnMsgApplyFriendResultCallBack(ValueList list, int i) =>
        ChatModule.AddPrivateToLocal(new() { uid = list.GetString(i, ""), text = Local("FriendTip2", list.GetWideStr(i + 1, "")), specialType = PrivateChatType.Note }, bSend: true);
}
