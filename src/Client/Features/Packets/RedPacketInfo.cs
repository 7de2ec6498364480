namespace Vela.Client;

/// <summary>Whom a red packet is for.</summary>
public enum SendRPType { WORLD_RED_PACKET, GUILD_RED_PACKET, MAX_RED_PACKET_TYPE_NUM }

/// <summary>Money that somebody shares out to whoever comes first.</summary>
public sealed class RedPacketInfo
{
    public string uid = "";
    public SendRPType type = SendRPType.MAX_RED_PACKET_TYPE_NUM;
    /// <summary>Who gives it, or the text's key for somebody of the game.</summary>
    public string playerName = "";
    /// <summary>Shares that nobody has taken yet.</summary>
    public int residualCount;
    public string messageStr = "";
    /// <summary>What whoever takes a share says; empty when there is nothing to say.</summary>
    public string passwordStr = "";

    /// <summary>The player has just had a share: the record may tell so only later.</summary>
    public bool WasTaken;

    public bool IsTaken => WasTaken || ObjectManager.mRole?.takeRedPacketRecord.CheckTakeRP(uid) == true;
    /// <summary>The player could have a share.</summary>
    public bool IsOpen => residualCount > 0 && !IsTaken;
}

/// <summary>
/// How packets are written. Those of the game name texts: the giver by a key, words by a value and a key with "," between them. A player
/// whose name only looks like such a key stays what he is.
/// </summary>
static class RedPacketWords
{
    public static bool IsOfGame(string giver) => giver.Contains(MessageHandler.SYSTEMREDPACKET) && HasString(giver, StringType.Null);

    public static string Giver(string giver) => IsOfGame(giver) ? GetString(giver, StringType.Null) : giver;

    public static string Words(string giver, string words) =>
        !IsOfGame(giver) ? ChatModule.CleanMarkup(words) : Pair(words) is var (value, key) ? GetString(key, StringType.Null, [value]) : GetStringOrText(words);

    public static (string Value, string Key)? Pair(string words) => words.Split(',') is [var value, var key] ? (value, key) : null;
}

/// <summary>The packets of which the player has had a share.</summary>
public sealed class TakeRedPacketRecord() : RecordData<string, TakeRedPacketRecordItem>(columns: 1, static values => new(values))
{
    public bool CheckTakeRP(string uid) => HasKey(uid);
}

public readonly record struct TakeRedPacketRecordItem(RecordItem Values) : IRecordItem
{
    public string uid => Values.GetString(column: 0, missing: "");
}

/// <summary>What a player gives who leaves a packet.</summary>
public sealed class RedPacketRuleTpl : ITemplate<int>
{
    public int ID;
    /// <summary>How much of which currency.</summary>
    public int CostCapital, CostCapitalType;
    /// <summary>In so many shares.</summary>
    public int PacketNum;
    public int MinCapital, MaxCapital;

    public int GetKey() => ID;
}

public sealed class RedPacketRuleData : TemplateDict<int, RedPacketRuleTpl>;
