using Vela.Client;
using Vela.Client.Core;
using static Vela.Client.MessageDefine;

namespace Vela.Server;

public partial class Player // death and coming back
{
    const int GoldToRevive = 10;
    const int MostKillers = 10;

    readonly List<Args> _killers = []; // the last players who have won against it

    protected override void OnDied(Actor killer)
    {
        FallDown();
        var isPlayer = killer is Player;
        if (isPlayer && killer != this)
        {
            var o = killer.Object;
            _killers.Insert(0, [new WideStr(killer.Name), o.Int("Sex"), o.Int("Job"), new WideStr(o.Text("GuildName")), killer.Level, o.Int("VipLevel"),
                World.Milliseconds / 1000, Room!.Kind.ID, Place.X, 0f, Place.Y]);
            if (_killers.Count > MostKillers)
                _killers.RemoveAt(MostKillers);
            ((Player)killer).Did(new Victory(this));
        }
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_REVIVE, (int)ReviveS2CMsg.SC_DEAD_PANEL, 0L, isPlayer ? PlayerType : 1,
            isPlayer ? new WideStr(killer.Name) : killer.Object.Text("Config"));
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_REVIVE)]
    void OnRevive(ValueList args)
    {
        if (args.GetInt32(0, 0) == (int)ReviveC2SMsg.CS_REQUEST_REVIVE)
            Revive((ReviveRule)args.GetInt32(1, 0));
        else
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_REVIVE, [(int)ReviveS2CMsg.SC_REV_DEAD_INFO, _killers.Count, .. _killers.SelectMany(static killer => killer)]);
    }

    /// <summary>In place for gold, otherwise where players come into the scene.</summary>
    public void Revive(ReviveRule how = ReviveRule.NEARBY_REVIVE)
    {
        if (!IsDead)
            return;
        if (how != ReviveRule.GOLD_LOCAL_REVIVE
            || !AddMoney(MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD, -GoldToRevive) && !AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, -GoldToRevive))
            Put(Arrival(Room!.Kind.ID));
        StandUp();
    }

    /// <summary>Alive, and in good health where it was dead.</summary>
    internal void StandUp()
    {
        if (!IsDead)
            return;
        Object.Set("HP", MaxHP);
        Object.Set("Dead", 0);
    }

    [Command("die")]
    void DieByLine() => Die(this);

    [Command("revive")]
    void ReviveByLine() => Revive();
}
