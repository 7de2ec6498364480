/*
 * Tells the client who killed the player, and brings a dead player back when asked. Revive decides
 * only where that happens: on the spot if gold was asked for and paid, at the first place
 * otherwise; full health follows in both cases.
 */
using Vela.Client;
using Vela.Client.Core;
using static Vela.Client.MessageDefine;

namespace Vela.Server;

public partial class Player // death and coming back
{
    // How players ask to come back.
    const int ReviveNearby = 1, ReviveWithGold = 3;
    const int GoldToRevive = 10;

    /// <summary>
    /// Between players only the own "PKModel" counts, so one can be the other's enemy without the
    /// reverse.
    /// </summary>
    public override bool IsEnemy(Actor other) => other switch
    {
        Npc npc => npc.CanFight,
        Player player => player != this && Object.Int("PKModel") != 0,
        _ => false,
    };

    protected override void OnDied(Actor killer)
    {
        var isPlayer = killer is Player;
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_REVIVE, (int)ReviveS2CMsg.SC_DEAD_PANEL, 0L, isPlayer ? PlayerType : 1,
            isPlayer ? new WideStr(killer.Name) : killer.Object.Text("Config"));
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_REVIVE)]
    void OnRevive(ValueList args)
    {
        if (args.GetInt32(0, 0) == (int)ReviveC2SMsg.CS_REQUEST_REVIVE)
            Revive(args.GetInt32(1, ReviveNearby));
    }

    /// <summary>In place for gold, otherwise where new players come into the world.</summary>
    public void Revive(int how = ReviveNearby)
    {
        if (!IsDead)
            return;
        // Gold is touched only when that way was chosen. Too little of it doesn't leave the player
        // dead: it comes back at the first place.
        if (how != ReviveWithGold || !AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, -GoldToRevive))
            Put(FirstPlace);
        Object.Set("HP", MaxHP);
        Object.Set("Dead", 0);
    }

    [Command("die")]
    void DieByLine() => Die(this);

    [Command("revive")]
    void ReviveByLine() => Revive();
}
