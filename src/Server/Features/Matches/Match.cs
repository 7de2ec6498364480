/*
 * Runs a duel between side One, the player who asked, and side Other, a second player or a
 * scripted opponent. The constructor opens the ring and admits the players, or for a cross match
 * sends their clients off and waits until IsComplete sees them arrive. Begin finds the missing
 * opponent, BeginFight allows attacks and Follow watches for a beaten side. A beaten side, the end
 * of time, a player who leaves and an empty ring all lead to Settle, which takes effect once and
 * pays, shows the result and sets the end.
 */
namespace Vela.Server;

/// <summary>Two who don't choose each other, in a ring: here, or on another server.</summary>
sealed class Match : Battle
{
    public const int Activity = 27, CrossActivity = 26;
    const int Scene = 606, CrossScene = 903, One = 1, Other = 2;
    const int SecondsToSee = 12;
    const int WonPoints = 20, LostPoints = 5, CrossWonScore = 25, CrossLostScore = 8;

    readonly bool _isCross;
    readonly Player _first;
    readonly Player? _second;
    /// <summary>
    /// Stays null when there is a second player. Of knows the scripted opponent by this reference
    /// instead of asking SideOf.
    /// </summary>
    Player? _opponent;
    bool _isSettled;

    /// <param name="second">None when nobody else waits: somebody is found.</param>
    public Match(Player first, Player? second, bool isCross) : base(first.World)
    {
        (_first, _second, _isCross) = (first, second, isCross);
        // The ring opens in peace, so nobody can strike before BeginFight.
        var room = Open(isCross ? CrossScene : Scene, CampManager.SceneAttackType.SCENE_ATTACK_PEACE, DeadPromptPanel.SceneReviveType.NO_REVIVE);
        if (isCross)
            room.Scene.Set("CrossBattleType", (int)CrossBattleTypes.CROSS_BATTLE_TYPE_PVP);
        // In a cross match nobody is admitted here: the side is noted with Expect, and the player
        // counts as present only after its client has come back in.
        foreach (var (player, side) in Sides())
            if (isCross)
            {
                Expect(player, side);
                SendThere(player);
            }
            else
                Admit(player, side);
        Start();
    }

    /// <summary>The ring is on another server: here it is this one, which the client can't tell.</summary>
    void SendThere(Player player) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_CROSS_BATTLE,
        (int)CROSS_BATTLE_ENTER.S2C_CROSS_BATTLE_ENTER_ROOM, World.Address, $$"""{"token":"{{World.Accounts!.GiveTicket(player.Profile.Account)}}"}""");

    /// <summary>
    /// Compares Uids and not objects, so a player who arrives as a new object is recognised, too.
    /// </summary>
    protected override bool IsComplete => !_isCross || Sides().All(side => Run!.Players.Any(player => player.Uid == side.Item1.Uid));

    /// <summary>
    /// The people in the match, without a scripted opponent: that one is neither sent for, nor
    /// waited for, nor rewarded.
    /// </summary>
    IEnumerable<(Player, int)> Sides() => _second is null ? [(_first, One)] : [(_first, One), (_second, Other)];

    protected override int SecondsToPrepare => 6;
    protected override int SecondsToFight => 120;
    internal override bool KeepsFallen => true;

    /// <summary>
    /// Both kinds of match show the same things to the client, but under different message numbers,
    /// so callers name both and _isCross picks one.
    /// </summary>
    void Tell(Player player, S2CCampaignBeTopBattleMsg here, ROOM_S2C_PVP_SUB_MSG away, params Args arguments) =>
        player.SendCustom(_isCross ? CallbackDefine.SERVER_CUSTOMMSG_CROSS_PVP : CallbackDefine.SERVER_CUSTOMMSG_BETOP_BATTLE, [_isCross ? (int)away : (int)here, .. arguments]);

    protected override void Begin()
    {
        // The opponent is found before HP is filled, so that it also starts unhurt if it is among
        // the Players.
        if (_second is null)
            _opponent = FindOpponent();
        foreach (var player in Run!.Players)
            player.Object.Set("HP", player.MaxHP);
    }

    /// <summary>Somebody of about the same level; against another server one whom nobody here knows.</summary>
    ScriptedPlayer FindOpponent()
    {
        // Skill follows the player's own score: 0 gives .25, 100 gives .5, and from 240 on it
        // stays at .85. Gear grows with it, from about .84 to 1.05.
        var skill = Math.Clamp(.25f + _first.Object.Int(_isCross ? "CrossPvpScore" : "BeTopScore") / 400f, .25f, .85f);
        var style = new Tactics { Skill = skill, Gear = .75f + .35f * skill, Sight = 60 };
        if (!_isCross)
            return Recruit(Other, _first.Level, style);
        return ScriptedPlayer.FromAfar(Run!.Room, _first.Level, style, BaseOf(Other), Other);
    }

    /// <summary>
    /// Whoever comes in is told the time of the phase that is running, since the message of
    /// BeginFight reaches only those already there.
    /// </summary>
    protected override void Welcome(Player player, Fighter fighter)
    {
        if (IsFighting)
            Tell(player, S2CCampaignBeTopBattleMsg.S2C_BETOP_BATTLE_SUB_MSG_SHOW_BATTLE_END_TIME, ROOM_S2C_PVP_SUB_MSG.S2C_PVP_SUBMSG_SHOW_BATTLE_TIME, SecondsOfPhase);
        else
            Tell(player, S2CCampaignBeTopBattleMsg.S2C_BETOP_BATTLE_SUB_MSG_SHOW_READY, ROOM_S2C_PVP_SUB_MSG.S2C_PVP_SUBMSG_SHOW_READY_TIME, SecondsOfPhase);
    }

    protected override void BeginFight()
    {
        Run!.Room.Scene.Set("AttackType", (int)CampManager.SceneAttackType.SCENE_ATTACK_ALL);
        foreach (var player in Run.Players)
            Tell(player, S2CCampaignBeTopBattleMsg.S2C_BETOP_BATTLE_SUB_MSG_SHOW_BATTLE_END_TIME, ROOM_S2C_PVP_SUB_MSG.S2C_PVP_SUBMSG_SHOW_BATTLE_TIME, SecondsOfPhase);
    }

    /// <summary>
    /// Null when nobody of that side is in the ring any more; callers have to deal with that.
    /// </summary>
    Player? Of(int side) => Run!.Players.FirstOrDefault(player => player == _opponent ? side == Other : SideOf(player) == side);

    protected override void Follow()
    {
        // One is looked at first, so if both are down at the same look, Other wins.
        if (IsBeaten(One, Of(One)))
            Settle(Other);
        else if (IsBeaten(Other, Of(Other)))
            Settle(One);
    }

    /// <summary>
    /// Equal shares go to One.
    /// </summary>
    protected override void TimeIsUp() => Settle(Share(One) >= Share(Other) ? One : Other);
    /// <summary>
    /// Measured against the player's own maximum: 200 of 500 (.4) beats 300 of 1000 (.3). A side
    /// that isn't there has 0. Without the cast the division would drop the fraction.
    /// </summary>
    float Share(int side) => Of(side) is { } player ? (float)player.HP / player.MaxHP : 0;

    /// <summary>Whoever leaves before the end has lost.</summary>
    internal override void Leave(Player player)
    {
        // Settled before the player goes, so that the result can still be drawn up and sent with
        // both in the ring. After the end, leaving changes nothing about who won.
        if (!_isSettled)
            Settle(SideOf(player) == One ? Other : One);
        if (_isCross)
            SendHome(player);
        else
            base.Leave(player);
    }

    /// <summary>
    /// With nobody left the match still has to count, and the first player is taken as the loser.
    /// </summary>
    protected override void EndEmpty() => Settle(Other);

    void Settle(int winner)
    {
        if (_isSettled)
            return;
        // Set before the rest, so that a call that comes in while this one works returns at once.
        _isSettled = true;
        Run!.Room.Scene.Set("AttackType", (int)CampManager.SceneAttackType.SCENE_ATTACK_PEACE);
        // Drawn up before the rewards, which could otherwise change the level or ability on the
        // cards.
        var (best, loser) = (Card(winner, won: true), Card(winner == One ? Other : One, won: false));
        // Looks each player up again by Uid, so that somebody no longer in the ring is rewarded,
        // too. Whoever the World doesn't know now is passed over.
        foreach (var (player, side) in Sides())
            if (World.KnownById(player.Uid)?.Player is { } known)
                Reward(known, side == winner);
        // The winner's card goes first, whichever side that is.
        foreach (var player in Run.Players)
            Tell(player, S2CCampaignBeTopBattleMsg.S2C_BETOP_BATTLE_SUB_MSG_RESULT, ROOM_S2C_PVP_SUB_MSG.S2C_PVP_SUBMSG_END_BATTLE_INFO, [.. best, .. loser]);
        // Clients of a cross match are sent home after 9 seconds, 3 before the run ends.
        World.After(SecondsToSee - 3, () =>
        {
            if (_isCross)
                foreach (var player in Run.Players.ToArray())
                    SendHome(player);
        });
        End(SecondsToSee);
    }

    int Points(bool won) => _isCross ? won ? CrossWonScore : CrossLostScore : won ? WonPoints : LostPoints;

    Args Card(int side, bool won)
    {
        // Somebody who has left is shown from the reference kept since the start, so a card can be
        // made for an empty side.
        var who = Of(side) ?? (side == One ? _first : _second ?? _opponent ?? _first);
        return [new WideStr(who.Name), who.Object.Int("Job") % 10, who.Object.Int("Sex"), who.Level, who.Object.Int("BattleAbility"), Points(won), who.Object.Text("HeadIcon")];
    }

    /// <summary>
    /// Taking part counts whether won or lost, and the points are the same ones that the card
    /// shows.
    /// </summary>
    void Reward(Player player, bool won)
    {
        player.Did(new Join(_isCross ? CrossActivity : Activity));
        if (_isCross)
            Matches.CountCross(player, won, Points(won));
        else
            Matches.CountHere(player, won, Points(won));
    }

    /// <summary>Its client goes back to the server from which it came; whoever doesn't is brought back with the end.</summary>
    void SendHome(Player player)
    {
        const int leaveRoom = (int)CROSS_BATTLE_ENTER.S2C_CROSS_BATTLE_LEAVE_ROOM;
        // A client that is already elsewhere isn't told to leave, but its player is forgotten all
        // the same.
        if (player.HasClient && player.Room == Run!.Room)
            player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_CROSS_BATTLE, leaveRoom);
        Forget(player);
    }
}
