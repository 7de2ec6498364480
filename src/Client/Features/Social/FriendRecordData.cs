using Vela.Client.Core;

namespace Vela.Client;

/// <summary>A record of other players. Its items are copies of the server's rows.</summary>
public abstract class FriendBaseRecordData(int columns, Action<FriendRecordItem> read) : RecordData<string, FriendRecordItem>(columns, values => Read(new() { Values = values }, read))
{
    static FriendRecordItem Read(FriendRecordItem player, Action<FriendRecordItem> read)
    {
        player.id = player.Values.GetString(0, "");
        player.name = player.Values.GetWideStr(1, "");
        read(player);
        return player;
    }

    public override void OnRecordValueChanged(CGameObject obj, GameTable table, int nRow, int nCol)
    {
        if (GetValue(GetKey(table, nRow)) is { } player)
            Read(player, read);
        base.OnRecordValueChanged(obj, table, nRow, nCol);
    }

    private protected static int Job(int withRebirths) => withRebirths % 10;
}

/// <summary>The role's friends.</summary>
public sealed class FriendRecordData() : FriendBaseRecordData(columns: 25, static player =>
{
    var row = player.Values;
    (player.level, player.job, player.sex, player.power) = (row.GetInt32(2, 0), Job(row.GetInt32(3, 0)), row.GetInt32(4, 0), row.GetInt32(5, 0));
    (player.guildname, player.online, player.sumCharm, player.teamID) = (row.GetWideStr(6, ""), row.GetInt32(7, 0), row.GetInt32(12, 0), row.GetInt32(15, 0));
    (player.vipLevel, player.headIcon) = (row.GetInt32(19, 0), row.GetString(23, ""));
})
{
    public List<FriendRecordItem> GetOnlineFriendList() => [.. GetData().Values.Where(static friend => friend.online == 1)];
    public FriendRecordItem? TryGetMyFriend(string name) => GetData().Values.FirstOrDefault(friend => friend.name == name);
}

/// <summary>Players who are near.</summary>
public sealed class FriendNearRecordData() : FriendBaseRecordData(columns: 12, static player =>
{
    var row = player.Values;
    (player.level, player.job, player.sex, player.power) = (row.GetInt32(2, 0), Job(row.GetInt32(3, 0)), row.GetInt32(4, 0), row.GetInt32(5, 0));
    (player.guildname, player.teamID, player.vipLevel, player.headIcon) = (row.GetWideStr(6, ""), row.GetInt32(7, 0), row.GetInt32(8, 0), row.GetString(9, ""));
});
