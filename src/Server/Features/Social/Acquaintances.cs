using Vela.Client;
using Vela.Client.Core;
using Vela.Server.Protocol;
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.MessageDefine;

namespace Vela.Server;

public partial class Player // its friends, what it knows of others, and whom it doesn't want to hear
{
    const string BlackListRecord = "blacklist_rec", FriendsRecord = DataViewRecordNameDefine.FriendMemRecordId, NearbyRecord = DataViewRecordNameDefine.NearbyRecommendRecordId;
    const int NewFriend = 100504;

    // Id, name, job, sex, VIP level and guild.
    [Schema]
    static void DeclareBlackList(ServerSchema schema) =>
        schema.AddRecord(BlackListRecord, OUTER_TYPE_STRING, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_WIDESTR);

    // Id, name, level, job, sex, power, guild, and then what their clients' views say.
    [Schema]
    static void DeclareFriends(ServerSchema schema)
    {
        schema.AddRecord(FriendsRecord, OUTER_TYPE_STRING, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_WIDESTR,
            OUTER_TYPE_DWORD, OUTER_TYPE_QWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD,
            OUTER_TYPE_DWORD, OUTER_TYPE_WIDESTR, OUTER_TYPE_QWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_STRING, OUTER_TYPE_STRING);
        schema.AddRecord(NearbyRecord, OUTER_TYPE_STRING, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_WIDESTR,
            OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_STRING, OUTER_TYPE_STRING, OUTER_TYPE_DWORD);
    }

    [Entering]
    void PrepareAcquaintances()
    {
        _ = Record(BlackListRecord);
        Record(NearbyRecord).Clear();
        ShowFriends();
    }

    Args Introduction => [Object.Text("Uid"), new WideStr(Name), Level, Object.Int("Job"), Object.Int("Sex"), Object.Int("BattleAbility"), new WideStr(Object.Text("GuildName"))];

    /// <summary>Those who are in the world may have new ids, and have changed.</summary>
    void ShowFriends()
    {
        var friends = Record(FriendsRecord);
        var names = Enumerable.Range(0, friends.GetRowCount()).Select(row => friends.GetRow(row)!.GetWideStr(1, "")).ToArray();
        foreach (var friend in World.Players.Where(player => names.Contains(player.Name)).ToArray())
        {
            friends.DeleteRow(FindName(friends, friend.Name));
            AddFriend(friend);
        }
    }

    void AddFriend(Player friend) => Record(FriendsRecord).AddRow(
    [
        .. friend.Introduction, 1, 0L, 0, 0, 0, 0, 0, 0, friend.Team?.Id ?? 0, 0, new WideStr(""), 0L, friend.Object.Int("VipLevel"), 0, new WideStr(""), 0, friend.Object.Text("HeadPhoto"), "",
    ]);

    void ShowNearby()
    {
        var nearby = Record(NearbyRecord);
        nearby.Clear();
        foreach (var player in Room!.Players)
            if (player != this && (Team is null || player.Team != Team))
                nearby.AddRow([.. player.Introduction, player.Team?.Id ?? 0, player.Object.Int("VipLevel"), player.Object.Text("HeadPhoto"), "", 0]);
    }

    static int FindName(GameTable record, string name)
    {
        var row = record.GetRowCount() - 1;
        while (row >= 0 && record.GetRow(row)!.GetWideStr(1, "") != name)
            row--;
        return row;
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_FRIEND)]
    void OnFriendRequest(ValueList args)
    {
        var (record, name) = (Record(BlackListRecord), args.GetString(1, ""));
        var row = FindName(record, name);
        switch ((FriendMsg)args.GetInt32(0, 0))
        {
            case FriendMsg.CS_FRIEND_ADD_BLACKLIST when row < 0 && World.Players.FirstOrDefault(player => player.Name == name && player != this) is { } other:
                var o = other.Object;
                record.AddRow(o.Text("Uid"), new WideStr(name), o.Int("Job"), o.Int("Sex"), o.Int("VipLevel"), new WideStr(o.Text("GuildName")));
                break;
            case FriendMsg.CS_FRIEND_ALL_NEARBY:
                ShowNearby();
                break;
            case FriendMsg.CS_FRIEND_REQUEST_ADD_FRIEND when FindName(Record(FriendsRecord), name) < 0 && World.Players.FirstOrDefault(player => player.Name == name && player != this) is { HasClient: false } friend:
                AddFriend(friend); // whom nobody plays is glad of any friend
                SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SYSINFO, NewFriend, new WideStr(name));
                break;
            case FriendMsg.CS_FRIEND_DELETE_BLACKLIST when row >= 0:
                record.DeleteRow(row);
                break;
        }
    }

    /// <summary>Who the players with these names are.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_QUERY_DATA)]
    void OnQueryPlayers(ValueList args)
    {
        const int firstName = 2;
        var names = Enumerable.Range(firstName, Math.Max(args.GetCount() - firstName, 0)).Select(i => args.GetString(i, "")).ToHashSet();
        var found = World.Players.Where(player => names.Contains(player.Name)).ToArray();
        if (found.Length == 0)
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_QUERY_DATA_RSP, (int)S2CQueryDataSubMsg.S2C_QUERYDATA_SUBMSG_FAILED);
        else
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_QUERY_DATA_RSP,
            [
                (int)S2CQueryDataSubMsg.S2C_QUERYDATA_SUBMSG_ATTR, found.Length, (int)QUERY_DATA_TYPE.QUERY_DATA_TYPE_BASE,
                .. found.SelectMany(static player => Describe(player)),
            ]);
    }

    /// <summary>How somebody looks: a page with names and values.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_SNS_DATA)]
    void OnQueryLook(ValueList args)
    {
        const int look = (int)SNS_DATA_Em.SNS_DATA_REQUEST_FORM_RANK_LIST_PLAYER, pages = 1, page = 0, perRow = 2;
        if (args.GetInt32(0, 0) != look || World.Players.FirstOrDefault(player => player.Name == args.GetString(1, "")) is not { } other)
            return;
        var o = other.Object;
        string[] numbers = ["Sex", "Job", "Level", "BattleAbility", "Hair", "Cloth", "Weapon", "Wing"];
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SNS_DATA,
        [
            look, pages, page, 0, 0, 0, numbers.Length + 2, perRow,
            "Name", new WideStr(other.Name), "GuildName", new WideStr(o.Text("GuildName")), .. numbers.SelectMany(name => new object?[] { name, o.Int(name) }),
            0, 0, 0, 0, 0, 0, // neither gear nor what was made of it
        ]);
    }

    static Args Describe(Player player)
    {
        const int online = 1, charm = 0;
        var o = player.Object;
        return [o.Text("Uid"), new WideStr(player.Name), player.Level, o.Int("Job"), o.Int("Sex"), new WideStr(o.Text("GuildName")), online, charm, o.Text("HeadPhoto")];
    }
}
