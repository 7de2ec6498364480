namespace Vela.Server;

public sealed partial class Npc // a blow that goes with somebody, and those who help
{
    /// <summary>Helpers have their time, too.</summary>
    const double SecondsOfHelp = 20;

    readonly List<Npc> _helpers = [];
    /// <summary>A helper takes this share of somebody's health, whatever he wears.</summary>
    float _peck;

    /// <summary>
    /// Calls one of those who fight it by name. The ring goes with him, and strikes all in it if there are several. Whoever stands
    /// alone gets visitors instead.
    /// </summary>
    void Call(BlowTpl blow, Player prey)
    {
        var foes = Room!.Players.Where(player => player == prey || IsFighter(player)).ToArray();
        var named = foes[World.Random.Next(foes.Length)];
        var cast = BeginSkill(blow.Skill, Direction(Place, named.Place));
        named.AddBuff(blow.Buff);
        foreach (var player in foes)
        {
            player.Notify(blow.Calls, new WideStr(named.Name));
            if (player is ScriptedPlayer friend && friend != named)
                friend.StepOut(place => Vector2.Distance(place, named.Place) > blow.Outer + 1, blow.Warning);
        }
        _mark = place => foes.Length > 1 && Vector2.Distance(place, named.Place) <= blow.Outer;
        World.After(blow.Warning, () =>
        {
            _mark = null;
            if (IsDead || !IsPrey(named))
                return;
            var struck = Room!.Players.Where(player => (player == named || IsFighter(player)) && player.DistanceTo(named) <= blow.Outer).ToArray();
            if (struck.Length > 1)
                StrikeAll(blow, blow.Skill, cast, foes, struck);
            else if (foes.Length == 1)
                SendHelpers(blow, named);
        });
    }

    bool IsFighter(Player player) => player.Foe == this && IsPrey(player) && DistanceTo(player) < HintReach;

    void SendHelpers(BlowTpl blow, Player to)
    {
        _helpers.RemoveAll(static helper => helper.IsDead || helper.Room is null);
        if (_helpers.Count == 0)
            to.Notify(blow.Alone);
        while (_helpers.Count < blow.Helpers)
        {
            var helper = Add(Room!, blow.Helper, Room!.Near(Place, 2));
            (helper._prey, helper._peck) = (to, blow.Peck);
            _helpers.Add(helper);
            World.After(SecondsOfHelp, helper.Vanish);
        }
    }

    /// <summary>Nobody stays without it.</summary>
    void SendHelpersHome()
    {
        foreach (var helper in _helpers)
            helper.Vanish();
        _helpers.Clear();
        (_hand, _handBlow, _mark) = (null, null, null);
    }

    /// <summary>The fallen go by themselves.</summary>
    void Vanish()
    {
        if (!IsDead)
            Room?.Leave(this);
    }
}
