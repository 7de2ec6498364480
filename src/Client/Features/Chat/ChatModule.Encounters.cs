/*
 * Remembers a limited number of other players whom the role has met in the chat or in a team.
 * AddToEncounter adds or updates an entry and asks the server about somebody new from the chat;
 * the answer comes in through OnPlayerQueryInfoCallback, which passes it to the listeners and then
 * corrects the stored power. The list is static and lasts until ClearEncounters.
 */
namespace Vela.Client;

public static partial class ChatModule // players that the role has met
{
    /// <summary>Where somebody was met.</summary>
    public enum QueryInfoType { Chat, Team }

    public delegate void QueryPlayerInfoCallback(string name, Dictionary<string, PlayerQueryInfo> values);

    const int MostEncounters = 21;

    static readonly List<FriendRecordItem> Met = []; // the one that was met last at the end
    static QueryPlayerInfoCallback? OnQueryPlayerInfoCallback;

    public static void RegistQueryPlayerInfo(QueryPlayerInfoCallback listener) => OnQueryPlayerInfoCallback += listener;
    public static void UnRegistQueryPlayerInfo(QueryPlayerInfoCallback listener) => OnQueryPlayerInfoCallback -= listener;

    /// <summary>Neither the role itself nor friends count.</summary>
    public static void AddToEncounter(string name, int sex, int job, int power, int level, QueryInfoType type)
    {
        if (ObjectManager.mRole is not { } role || name == role.Name || role.IsInFriendList(name))
            return;
        var known = Met.Find(player => player.name == name);
        // Somebody who talks a lot is asked about once, not with each line. A meeting in a team
        // goes on and updates the entry in its place.
        if (known is not null && type == QueryInfoType.Chat)
            return;
        var player = known ?? new FriendRecordItem { name = name };
        (player.sex, player.job, player.power, player.level) = (sex, job, power, level);
        if (known is null)
            Met.Add(player);
        // With the 22nd player the first entry goes, which leaves 21.
        if (Met.Count > MostEncounters)
            Met.RemoveAt(0);
        if (type == QueryInfoType.Chat)
            MessageHandler.OnLogicQueryPlayerInfo(name, ["BattleAbility", "Nation"]);
    }

    /// <summary>
    /// The list is a copy, but its entries are the stored ones: a later answer changes their power,
    /// too.
    /// </summary>
    public static List<FriendRecordItem> GetEncounters() => [.. Met];
    public static void ClearEncounters() => Met.Clear();

    /// <summary>The server has answered what was asked of a player.</summary>
    public static void OnPlayerQueryInfoCallback(string name, Dictionary<string, PlayerQueryInfo> values)
    {
        // Listeners hear of players outside the list as well, and before the stored power changes.
        OnQueryPlayerInfoCallback?.Invoke(name, values);
        if (Met.Find(player => player.name == name) is { } met && values.TryGetValue("BattleAbility", out var power))
            met.power = power.GetInt32();
    }
}
