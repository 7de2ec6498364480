using Vela.Client;
using Vela.Client.Core;
using static Vela.Client.MessageDefine;

namespace Vela.Server;

public sealed partial class World
{
    /// <summary>When the next scripted player may bite off too much.</summary>
    internal double NextFall { get; set; } = 60;
}

public partial class Player // helps others up
{
    const int ThanksForAHand = 612001;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_REVIVE, ReviveC2SMsg.CS_HELP_UP)]
    void OnHelpUp(ValueList args)
    {
        const float arm = 6;
        if (IsDead || Room is not { Run: null } || Room.Players.FirstOrDefault(other => other.Id == args.GetObject(1, default)) is not { IsDead: true } fallen || DistanceTo(fallen) > arm)
            return;
        if (fallen is not ScriptedPlayer friend)
        {
            if (!fallen._isCalledBack) // whoever plays may say no, and is asked once
                fallen.CallBack(["hand"]);
            return;
        }
        friend.StandUp();
        friend.Exclaim("helped", Name);
        if (friend.TakeHand())
            GiveReward(ThanksForAHand, isShown: false);
    }

    /// <summary>A beast has got the better of the nearest scripted player, two steps from here.</summary>
    [Command("fall")]
    void LetSomebodyFall()
    {
        var other = Room!.Players.OfType<ScriptedPlayer>().Where(static other => !other.IsDead).MinBy(DistanceTo) ?? throw new ArgumentException("there is nobody else");
        other.Put(Place + new Vector2(2, 0));
        other.Die(Room.Actors.OfType<Npc>().First(static npc => npc.CanFight));
    }
}

public sealed partial class ScriptedPlayer // now and then falls beside somebody who plays, and hopes for a hand
{
    const float Earshot = 40;
    const double SecondsBetweenFalls = 240, SecondsOfHope = 60;

    double _hopesUntil;

    internal bool HopesForAHand => World.Time < _hopesUntil;

    /// <summary>Whether it had hoped for one: it is thankful once for each fall.</summary>
    internal bool TakeHand()
    {
        var hoped = HopesForAHand;
        _hopesUntil = 0;
        return hoped;
    }

    Player? Helper => Room is { Run: null } room ? room.Players.FirstOrDefault(other => other is { HasClient: true, IsDead: false } && DistanceTo(other) < Earshot) : null;

    /// <summary>Each hunting ground has somebody to help, while there is anybody to do it.</summary>
    bool BitesOffTooMuch(Actor prey)
    {
        if (World.Time < World.NextFall || prey is not Npc || Team is not null || IsFlying || Helper is null)
            return false;
        World.NextFall = World.Time + SecondsBetweenFalls;
        Die(prey);
        return true;
    }

    protected override void OnDied(Actor killer)
    {
        base.OnDied(killer);
        if (killer is not Npc || Helper is null)
            return;
        _hopesUntil = World.Time + SecondsOfHope;
        Exclaim("fell");
    }

    internal void Exclaim(string occasion, string to = "")
    {
        if (Choose(World.Tables.Get<SmallTalkData>().QueryAll(row => row.After == occasion && IsChinese(row.Says) == World.SpeaksChinese)) is { } line)
            Say(ChatType.Scene, line.Says.Replace("{0}", to));
    }
}
