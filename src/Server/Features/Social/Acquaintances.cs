/*
 * Holds the black list and the list of players nearby, and answers clients that ask about other
 * roles. The black list stores ids beside names: the client sends a name, World.Person finds the
 * role, and the id decides whether it is listed already. Putting somebody on it drops the
 * friendship first, and ListenTo takes a row off again, for a request here as well as when two
 * become friends. The nearby list is emptied on entering and built only on request.
 */
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

public partial class Player // what it knows of others, and whom it doesn't want to hear
{
    const string BlackListRecord = "blacklist_rec", NearbyRecord = DataViewRecordNameDefine.NearbyRecommendRecordId;

    [Schema]
    static void DeclareAcquaintances(ServerSchema schema)
    {
        // Id, name, job, sex, VIP level and guild.
        schema.AddRecord(BlackListRecord, OUTER_TYPE_STRING, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_WIDESTR);
        // The seven values of an Introduction come first, then team, VIP level, photo, a text and
        // a number. OnFindNearby has to add its twelve cells in this order.
        schema.AddRecord(NearbyRecord, OUTER_TYPE_STRING, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_WIDESTR,
            OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_STRING, OUTER_TYPE_STRING, OUTER_TYPE_DWORD);
    }

    [Entering]
    void PrepareAcquaintances()
    {
        Record(NearbyRecord).Clear();
        var unheard = Record(BlackListRecord);
        // OnTakeFromBlackList searches by name, so after a renaming an old name here would keep
        // the row from being found.
        for (var row = 0; row < unheard.GetRowCount(); row++)
            if (World.PersonById(unheard.GetRow(row)!.GetString(0, "")) is { } other)
                Set(unheard, row, 1, new WideStr(other.Name)); // clients know them by their names
    }

    Args Introduction => Profile.Introduction;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_FRIEND, FriendMsg.CS_FRIEND_ALL_NEARBY)]
    void OnFindNearby(ValueList args)
    {
        ShowFriends(); // some have a team now
        var nearby = Record(NearbyRecord);
        nearby.Clear();
        // Without the test for null, two players without a team would count as team mates and be
        // left out.
        foreach (var player in Room!.Players)
            if (player != this && (Team is null || player.Team != Team))
                nearby.AddRow([.. player.Introduction, player.Team?.Id ?? 0, player.Object.Int("VipLevel"), player.Object.Text("HeadPhoto"), "", 0]);
    }

    static int FindName(GameTable record, string name) => record.FindText(1, name);

    // Whom it doesn't want to hear

    [Request(CustomHeader.CLIENT_CUSTOMMSG_FRIEND, FriendMsg.CS_FRIEND_ADD_BLACKLIST)]
    void OnAddToBlackList(ValueList args)
    {
        var (name, record) = (args.GetString(1, ""), Record(BlackListRecord));
        if (World.Person(name) is not { } other)
            Notify(FriendNotice.Unknown, name);
        else if (other.Uid == Uid)
            Notify(FriendNotice.Oneself, name);
        else if (record.FindText(0, other.Uid) < 0 && !KeepsFriend(other.Uid))
        {
            // Does nothing for row -1, that is, when the other one wasn't a friend.
            DropFriend(FriendRow(other.Uid));
            record.AddRow(other.Uid, new WideStr(name), other.Object.Int("Job"), other.Object.Int("Sex"), other.Object.Int("VipLevel"), new WideStr(other.Object.Text("GuildName")));
            Notify(FriendNotice.Unheard, name);
        }
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_FRIEND, FriendMsg.CS_FRIEND_DELETE_BLACKLIST)]
    void OnTakeFromBlackList(ValueList args) => ListenTo(FindName(Record(BlackListRecord), args.GetString(1, "")));

    void ListenTo(int row)
    {
        if (row < 0)
            return;
        // Read before the row goes, as the notice needs the name.
        var name = Record(BlackListRecord).GetRow(row)!.GetWideStr(1, "");
        Record(BlackListRecord).DeleteRow(row);
        Notify(FriendNotice.HeardAgain, name);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_FRIEND, FriendMsg.CS_FRIEND_DELETE_ALL_BLACKLIST)]
    void OnEmptyBlackList(ValueList args) => Record(BlackListRecord).Clear();

    // What others may ask

    /// <summary>Who the players with these names or ids are, here or away.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_QUERY_DATA)]
    void OnQueryPlayers(ValueList args)
    {
        const int first = 2, most = 200;
        var (isById, kind) = (args.GetInt32(0, 0) == (int)C2SQueryDataSubMsg.C2S_QUERYDATA_SUBMSG_ATTR_BYUID, (QUERY_DATA_TYPE)args.GetInt32(1, 0));
        // Names or ids start at argument 2. The clamp keeps the count from falling below 0, at
        // which Range would throw, and lets 200 through at most; the set drops duplicates.
        var asked = Enumerable.Range(first, Math.Clamp(args.GetCount() - first, 0, most)).Select(i => args.GetString(i, "")).ToHashSet();
        // Unknown ones drop out here, so the number sent is of those found and may be smaller than
        // the number asked for.
        var found = asked.Select(who => isById ? World.KnownById(who) : World.Known(who)).OfType<Profile>().ToArray();
        if (found.Length == 0)
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_QUERY_DATA_RSP, (int)S2CQueryDataSubMsg.S2C_QUERYDATA_SUBMSG_FAILED);
        else
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_QUERY_DATA_RSP,
                [(int)S2CQueryDataSubMsg.S2C_QUERYDATA_SUBMSG_ATTR, found.Length, (int)kind, .. found.SelectMany(other => Describe(other, kind))]);
    }

    static Args Describe(Profile other, QUERY_DATA_TYPE kind)
    {
        var o = other.Object;
        // Nine values, or fourteen for QUERY_DATA_TYPE_ALL, follow one another without separators:
        // two roles with all of them make 28 after the three leading numbers. Another value here
        // would shift whatever comes after it.
        Args known = [other.Uid, new WideStr(other.Name), other.Level, o.Int("Job"), o.Int("Sex"), new WideStr(o.Text("GuildName")), other.IsOnline ? 1 : 0, o.Int(Charm), o.Text("HeadPhoto")];
        return kind == QUERY_DATA_TYPE.QUERY_DATA_TYPE_ALL ? [.. known, o.Int("Weapon"), o.Int("Cloth"), o.Int("Hair"), o.Int("Wing"), o.Int("BattleAbility")] : known;
    }
}
