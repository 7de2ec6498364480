/*
 * Hands what somebody at a wedding does to the WeddingParty of the run that the player is in.
 * Player.WeddingParty is looked up anew for each request and is null anywhere else, so a message
 * that comes too late is dropped without an answer. Only the ranking needs no party: it comes from
 * the world's PartyRanks.
 */
using static Vela.Client.CustomHeader;
using static Vela.Client.MessageDefine.C2S_WeddingParty_SubMsg;

namespace Vela.Server;

/// <summary>What guests of a wedding do, and its hosts. Who is at none has old news.</summary>
static class PartyRequests
{
    [Request(CLIENT_CUSTOMMSG_WEDDING_PARTY, C2S_WEDDING_PARTY_SUBMSG_REQUEST_CEREMONY)]
    static void AskForCeremony(Player player, ValueList args) => player.WeddingParty?.AskForCeremony(player);

    /// <summary>
    /// Only 1 is a yes; a missing number is a no.
    /// </summary>
    [Request(CLIENT_CUSTOMMSG_WEDDING_PARTY, C2S_WEDDING_PARTY_SUBMSG_RESPONSE_CEREMONY)]
    static void AnswerCeremony(Player player, ValueList args) => player.WeddingParty?.AnswerCeremony(player, agrees: args.GetInt32(1, 0) == 1);

    [Request(CLIENT_CUSTOMMSG_WEDDING_PARTY, C2S_WEDDING_PARTY_SUBMSG_REQUEST_EAT)]
    static void EatAtWedding(Player player, ValueList args) => player.WeddingParty?.Eat(player);

    [Request(CLIENT_CUSTOMMSG_WEDDING_PARTY, C2S_WEDDING_PARTY_SUBMSG_REQUEST_FIREWORK)]
    static void LightFirework(Player player, ValueList args) => player.WeddingParty?.Light(player, args.GetInt32(1, 0));

    /// <summary>
    /// Dances are numbered from 1, as GiveOwnParty orders them.
    /// </summary>
    [Request(CLIENT_CUSTOMMSG_WEDDING_PARTY, C2S_WEDDING_PARTY_SUBMSG_REQUEST_DANCER)]
    static void OrderDance(Player player, ValueList args) => player.WeddingParty?.Dance(player, args.GetInt32(1, 0));

    [Request(CLIENT_CUSTOMMSG_WEDDING_PARTY, C2S_WEDDING_PARTY_SUBMSG_REQUEST_PICK_CANDY)]
    static void PickCandy(Player player, ValueList args) => player.WeddingParty?.PickCandy(player, args.GetObject(1, default));

    [Request(CLIENT_CUSTOMMSG_WEDDING_PARTY, C2S_WEDDING_PARTY_SUBMSG_REQUEST_LEAVE)]
    static void LeaveWedding(Player player, ValueList args) => player.WeddingParty?.Leave(player);

    [Request(CLIENT_CUSTOMMSG_WEDDING_PARTY, C2S_WEDDING_PARTY_SUBMSG_REQUEST_REPEAT_CG)]
    static void ShowCeremonyAgain(Player player, ValueList args) => player.WeddingParty?.ShowAgain(player);

    /// <summary>
    /// Sends the sub-message, the number of rows and then six values for each row, in the order in
    /// which PartyRanks holds the weddings.
    /// </summary>
    [Request(CLIENT_CUSTOMMSG_WEDDING_PARTY, C2S_WEDDING_PARTY_SUBMSG_REQUEST_HOT_RANKING)]
    static void AskForMerriest(Player player, ValueList args)
    {
        var rows = new List<object>();
        // Counts only hosts who are still known, so places have no gaps: if the second of three
        // hosts is unknown, the others get 1 and 2, and the client is told of 2 rows.
        var place = 0;
        foreach (var wedding in player.World.Own<PartyRanks>().Weddings)
            if (player.World.KnownById(wedding.Host) is { } host)
                rows.AddRange([++place, new WideStr(host.Name), wedding.Heat, host.Object.Int("Job"), host.Object.Int("Sex"), host.Level]);
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_WEDDING_PARTY, [(int)MessageDefine.S2C_WeddingParty_SubMsg.S2C_WEDDING_PARTY_SUBMSG_RANKING_DATA, place, .. rows]);
    }
}
