/*
 * Keeps the player's black list and tells the client about other players by their names. Both look
 * only among World.Players, so whoever isn't there can be neither added nor described, while
 * taking someone off the list needs just the name in its row. An entry is copied from the other
 * player when added, and nothing here renews it.
 */
using Vela.Client;
using Vela.Client.Core;
using Vela.Server.Protocol;
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.MessageDefine;

namespace Vela.Server;

public partial class Player // what it knows of others, and whom it doesn't want to hear
{
    const string BlackListRecord = "blacklist_rec";

    // Id, name, job, sex, VIP level and guild.
    [Schema]
    static void DeclareBlackList(ServerSchema schema) =>
        schema.AddRecord(BlackListRecord, OUTER_TYPE_STRING, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_WIDESTR);

    [Entering]
    void PrepareBlackList() => _ = Record(BlackListRecord);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_FRIEND)]
    void OnFriendRequest(ValueList args)
    {
        var (record, name) = (Record(BlackListRecord), args.GetString(1, ""));
        // Searches from the last row down and ends at -1 if the name isn't listed. Adding needs
        // that -1, so no name is listed twice; deleting needs a real row.
        var row = record.GetRowCount() - 1;
        while (row >= 0 && record.GetRow(row)!.GetWideStr(1, "") != name)
            row--;
        switch ((FriendMsg)args.GetInt32(0, 0))
        {
            case FriendMsg.CS_FRIEND_ADD_BLACKLIST when row < 0 && World.Players.FirstOrDefault(player => player.Name == name && player != this) is { } other:
                var o = other.Object;
                record.AddRow(o.Text("Uid"), new WideStr(name), o.Int("Job"), o.Int("Sex"), o.Int("VipLevel"), new WideStr(o.Text("GuildName")));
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
        // Names begin at argument 2, so five arguments hold three. Max gives 0 for a shorter
        // request, as Range throws on a negative count.
        var names = Enumerable.Range(firstName, Math.Max(args.GetCount() - firstName, 0)).Select(i => args.GetString(i, "")).ToHashSet();
        var found = World.Players.Where(player => names.Contains(player.Name)).ToArray();
        // Names that nobody has are left out silently; the request fails only if none is found.
        if (found.Length == 0)
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_QUERY_DATA_RSP, (int)S2CQueryDataSubMsg.S2C_QUERYDATA_SUBMSG_FAILED);
        else
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_QUERY_DATA_RSP,
            [
                (int)S2CQueryDataSubMsg.S2C_QUERYDATA_SUBMSG_ATTR, found.Length, (int)QUERY_DATA_TYPE.QUERY_DATA_TYPE_BASE,
                .. found.SelectMany(static player => Describe(player)),
            ]);
    }

    /// <summary>
    /// Nine values for each player, one block after the other, so a value more or less here shifts
    /// all that follow.
    /// </summary>
    static Args Describe(Player player)
    {
        const int online = 1, charm = 0;
        var o = player.Object;
        return [o.Text("Uid"), new WideStr(player.Name), player.Level, o.Int("Job"), o.Int("Sex"), new WideStr(o.Text("GuildName")), online, charm, o.Text("HeadPhoto")];
    }
}
