using Vela.Client.Core;
using static Vela.Client.MessageDefine;

namespace Vela.Client;

public partial class CRoleObject // its friends, and those whom it would rather not meet
{
    [RoleTable(DataViewRecordNameDefine.BlackList)]
    public BlackListRecordData blackListRecord { get; } = new();

    /// <summary>Ids of those who want to be friends and wait for an answer.</summary>
    public List<string> applyFriendList { get; } = [];
    public UserDelegate applyFriendDelegate { get; } = new();

    /// <summary>Players whom the server was asked about, by their names.</summary>
    public Dictionary<string, FriendRecordItem> searchPlayerInfoDic { get; } = [];
    /// <summary>Called after each answer.</summary>
    public UserDelegate searchInfoDelegate { get; } = new();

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

    [RoleTable(DataViewRecordNameDefine.FriendMemRecordId)]
    public FriendRecordData friendRecord { get; } = new();

    /// <summary>Players near the role, as they were when it last asked.</summary>
    [RoleTable(DataViewRecordNameDefine.NearbyRecommendRecordId)]
    public FriendNearRecordData nearRecommendRecord { get; } = new();

    public bool IsInFriendList(string name) => name != Name && friendRecord.TryGetMyFriend(name) is not null;
    public bool IsInBlackList(string name) => blackListRecord.GetData().Values.Any(player => player.name == name);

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
        for (var at = i + 2; size > 0 && count-- > 0 && at + size <= list.GetCount(); at += size)
        {
            var player = new FriendRecordItem
            {
                id = list.GetString(at, ""), name = list.GetWideStr(at + 1, ""), level = list.GetInt32(at + 2, 0), job = list.GetInt32(at + 3, 0), sex = list.GetInt32(at + 4, 0),
                guildname = list.GetWideStr(at + 5, ""), online = list.GetInt32(at + 6, 0), sumCharm = list.GetInt32(at + 7, 0), headIcon = list.GetString(at + 8, ""),
            };
            searchPlayerInfoDic[player.name] = player;
        }
        searchInfoDelegate.ExecuteCalls([]);
    }
}
