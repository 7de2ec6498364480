/*
 * Lets two players in the same room fight until one loses or time or distance ends it.
 * OnAskForDuel stores a question on the asker and OnAnswerDuel clears it; a yes creates a Duel, if
 * both are still free. The Duel enters itself on both players and then looks at them every quarter
 * of a second: it waits, calls Begin, and at last End, which may also come from a player who gives
 * up. End undoes what the constructor and Begin have set, so a new way to finish a duel has to go
 * through it.
 */
using static Vela.Client.MessageDefine.S2C_InformalPVP_SubMsg;

namespace Vela.Server;

/// <summary>Two who met somewhere want to know who is better. Nobody falls: whoever would has lost.</summary>
public sealed class Duel
{
    internal const int LowestLevel = 10;
    const int SecondsToReady = 4, SecondsToFight = 120;
    const float Farthest = 35;
    const double SecondsBetweenLooks = .25;
    const int Won = 627301, Nobody = 627302, Lost = 627307;

    readonly World _world;
    readonly Player[] _two;
    /// <summary>
    /// The time limit counts from here too: a duel made at second 100 begins at 104 and is a draw
    /// after 224.
    /// </summary>
    readonly double _begins;

    /// <summary>
    /// Both must pass MayDuel beforehand, as nothing is checked here. Setting Duel and CurAction
    /// makes MayDuel false for both, so neither can enter a second one. The timer keeps the object
    /// going; the caller needn't hold it.
    /// </summary>
    internal Duel(Player asker, Player asked)
    {
        (_world, _two, _begins) = (asker.World, [asker, asked], asker.World.Time + SecondsToReady);
        foreach (var player in _two)
        {
            player.Duel = this;
            player.Object.Set("CurAction", Player.InPvp);
            Tell(player, S2C_INFORMAL_PVP_SUBMSG_READY_TIME, (int)(_world.Milliseconds / 1000) + SecondsToReady);
        }
        _world.After(SecondsBetweenLooks, Look);
    }

    /// <summary>
    /// End doesn't set this back, so it has to be read together with IsOver, as FightsDuelWith
    /// does.
    /// </summary>
    public bool IsFighting { get; private set; }
    public bool IsOver { get; private set; }
    /// <summary>
    /// Expects one of the two: for anybody else it returns the asker.
    /// </summary>
    public Player OtherThan(Player player) => player == _two[0] ? _two[1] : _two[0];

    internal static void Tell(Player player, S2C_InformalPVP_SubMsg what, params Args arguments) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_INFORMAL_PVP, [(int)what, .. arguments]);

    /// <summary>
    /// Checks for an end come before the start.
    /// </summary>
    void Look()
    {
        if (IsOver)
            return;
        if (Array.Find(_two, player => player.Room is null || player.Room != OtherThan(player).Room || player.IsDead) is { } gone)
            End(loser: gone);
        else if (_two[0].DistanceTo(_two[1]) > Farthest || _world.Time > _begins + SecondsToFight)
            End(loser: null);
        else if (!IsFighting && _world.Time >= _begins)
            Begin();
        // Also set after End was called just above; that last look finds IsOver and stops the
        // chain.
        _world.After(SecondsBetweenLooks, Look);
    }

    void Begin()
    {
        // Set first, because FightsDuelWith is false for both until then.
        IsFighting = true;
        foreach (var player in _two)
        {
            player.Object.Set("HP", player.MaxHP);
            Tell(player, S2C_INFORMAL_PVP_SUBMSG_PVP_TIME, SecondsToFight);
            (player as ScriptedPlayer)?.JoinBattle(player.Room!, new() { Skill = .45f, Gear = .9f, Sight = Farthest, Choose = (_, _) => IsOver ? null : OtherThan(player) }, OtherThan(player));
        }
    }

    /// <param name="loser">None when nobody has won.</param>
    internal void End(Player? loser)
    {
        // Giving up and a look can both lead here; the first call decides, and later ones change
        // nothing.
        if (IsOver)
            return;
        IsOver = true;
        foreach (var player in _two)
        {
            // Both this and CurAction must be cleared, or MayDuel would stay false.
            player.Duel = null;
            player.Object.Set("CurAction", 0);
            (player as ScriptedPlayer)?.LeaveBattle();
            // A duel that ends before it has begun leaves health as it is, and the dead are not
            // healed here.
            if (IsFighting && !player.IsDead)
                player.Object.Set("HP", player.MaxHP); // the next fox doesn't know that it was for fun
            Tell(player, S2C_INFORMAL_PVP_SUBMSG_PVP_RESULT);
            if (loser is null)
                player.Notify(Nobody);
            else
                player.Notify(player == loser ? Lost : Won, new WideStr(OtherThan(player).Name));
        }
        // A draw has no winner, so nobody is credited with a deed.
        if (loser is not null && OtherThan(loser) is { } winner)
            winner.Did(new DuelVictory());
    }
}

/// <summary>The player has won a duel.</summary>
public readonly record struct DuelVictory;

public partial class Player // asks others for a duel
{
    internal const int InPvp = 12;
    const double OnItsWay = 2;
    const int SecondsToAnswerDuel = 15, DuelTooLow = 627303, DuelNotNow = 627304, DuelRefused = 627305, DuelAsked = 627306;

    /// <summary>Whom, by id, and under which name it has asked: that is what the answer says.</summary>
    (string Uid, string As, double Until) _asksForDuel;

    internal Duel? Duel { get; set; }
    public bool FightsDuelWith(Player other) => Duel is { IsFighting: true, IsOver: false } duel && duel.OtherThan(this) == other;
    /// <summary>
    /// Asked of both sides twice, at the question and again at the answer, since either may have
    /// died, left or begun something else in between.
    /// </summary>
    bool MayDuel => !IsDead && Duel is null && Room is { Run: null } && Object.Int("CurAction") == 0;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_INFORMAL_PVP, C2S_InformalPVP_SubMsg.C2S_INFORMAL_PVP_SUBMSG_REQUEST)]
    void OnAskForDuel(ValueList args)
    {
        const float near = 25;
        // Only players in the same room are found. One without a client may be below the lowest
        // level, one with a client may not.
        var other = Room!.Players.FirstOrDefault(player => player != this && player.Name == args.GetWideStr(1, ""));
        if (Level < Duel.LowestLevel || other is { HasClient: true, Level: < Duel.LowestLevel })
            Notify(DuelTooLow, Duel.LowestLevel);
        else if (other is null || !MayDuel || !other.MayDuel || DistanceTo(other) > near || _asksForDuel.Until > World.Time)
            Notify(DuelNotNow);
        else
        {
            // The copy lets the timer tell this question from a later one, which has another end.
            var question = _asksForDuel = (other.Uid, Name, World.Time + SecondsToAnswerDuel);
            Notify(DuelAsked, new WideStr(other.Name));
            // If the other doesn't hear the asker, nothing is sent, and the question runs out like
            // one without an answer.
            if (other.Hears(this))
                Server.Duel.Tell(other, S2C_INFORMAL_PVP_SUBMSG_REQUEST, Name, SecondsToAnswerDuel);
            // Comes after 15 + 2 = 17 seconds, which is also how long OnAnswerDuel accepts an
            // answer.
            World.After(SecondsToAnswerDuel + OnItsWay, () =>
            {
                if (_asksForDuel != question)
                    return;
                _asksForDuel = default;
                Hear(DuelRefused, other.Name); // by silence
            });
        }
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_INFORMAL_PVP, C2S_InformalPVP_SubMsg.C2S_INFORMAL_PVP_SUBMSG_RESPONSE)]
    void OnAnswerDuel(ValueList args)
    {
        // The name is compared with the one sent along with the question, so an asker who was
        // renamed since is still found. He must be in the same room.
        var asker = Room!.Players.FirstOrDefault(player => player._asksForDuel.Uid == Uid && player._asksForDuel.As == args.GetWideStr(1, ""));
        if (asker is null || World.Time > asker._asksForDuel.Until + OnItsWay)
            return;
        // Cleared before the answer is read, so that the timer doesn't report a refusal as well
        // and a second answer finds nothing.
        asker._asksForDuel = default;
        if (args.GetInt32(2, 0) != (int)InformalPVPResponse.INFORMAL_PVP_RESPONSE_AGREE)
            asker.Notify(DuelRefused, new WideStr(Name));
        else if (MayDuel && asker.MayDuel)
            _ = new Duel(asker, this);
        else
            asker.Notify(DuelNotNow);
    }

    /// <summary>
    /// Also counts as a loss during the seconds before the fight; without a duel nothing happens.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_INFORMAL_PVP, C2S_InformalPVP_SubMsg.C2S_INFORMAL_PVP_SUBMSG_GIVEUP)]
    void OnGiveUpDuel(ValueList args) => Duel?.End(loser: this);

    /// <summary>Whoever comes into the world fights nobody.</summary>
    [Entering]
    void ForgetDuel()
    {
        // A CurAction left over from before would keep MayDuel false. With a duel or a room
        // present it is left alone.
        if (Duel is null && Room is null)
            Object.Set("CurAction", 0);
    }
}
