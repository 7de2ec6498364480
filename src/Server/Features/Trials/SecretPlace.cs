/*
 * Adds the roll for things to an adventure with stages. Once the last stage is won, Pass chooses
 * the things and sets _rollEnds, which turns Watch from the fight to the roll. Roll keeps one
 * decision for each player and thing, until Share gives everything out, directly to those present
 * and by letter to those missing. The part of Player counts how often a day it has been there;
 * from this follow who may roll and whether the things are better.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.MessageDefine.SubTeamMsg;

namespace Vela.Server;

/// <summary>
/// A secret place of a team: stages as in a trial, and then all roll for what the last one leaves. So often a day there is the usual, then some better things, and then nothing more.
/// Whoever loses the line meanwhile can still roll on coming back; for those who don't come, Mortise does it.
/// </summary>
sealed class SecretPlace : StagedAdventure
{
    /// <summary>
    /// Opens, Rolled and Ends come first in a roll message and tell what it is about; Won follows
    /// Ends.
    /// </summary>
    const int SecondsToRoll = 15, MostPoints = 100, Opens = 0, Rolled = 1, Ends = 2, Won = 1;
    const double SecondsOfThought = 1.5;
    const string Letter = "617012";

    readonly TplTeamType _zone;
    /// <summary>
    /// The place in this list is the number of the thing in _rolls and in the messages, so the
    /// order must not change once players have been asked.
    /// </summary>
    readonly List<(string Item, int Count)> _things = [];
    /// <summary>What each player, by name, has rolled for each thing.</summary>
    readonly Dictionary<(string Player, int Thing), int> _rolls = [];
    /// <summary>
    /// 0 while they still fight; afterwards the world's time at which the roll is over.
    /// </summary>
    double _rollEnds;

    internal SecretPlace(TplTeamType zone, TeamInstaceStagesTpl kind, Player[] players) : base(TeamInstanceType.Team_Boss, kind, players) => _zone = zone;

    protected override int Level => Kind.OpenLevel;

    bool MayRoll(Player player) => player is ScriptedPlayer || player.TimesLeft(_zone) > 0;
    /// <summary>
    /// Worked out anew at each use, so it follows who comes, goes or has no times left.
    /// </summary>
    Player[] Rollers => [.. Run!.Players.Where(MayRoll)];

    /// <summary>
    /// Takes the place of Win: there is no grade and no reward for it, only the roll.
    /// </summary>
    protected override void Pass()
    {
        var place = World.Tables.Get<SecretItemData>().GetTemplate(_zone.SceneID)!;
        // One real player who may roll and has had the usual today is enough to bring the better
        // things for all, even if that player is missing just now.
        var things = Rollers.Concat(Missing.Where(MayRoll)).Any(player => player is not ScriptedPlayer && player.FindsBetter(_zone)) ? place.FirstStarPass : place.dropItems;
        _things.AddRange(Player.Amounts(things).Select(static thing => (thing.Key, thing.Value)));
        // Has to be set before anybody is asked: Ask tells the time left by it, and Roll refuses
        // while it is 0.
        _rollEnds = World.Time + SecondsToRoll;
        // With a client, the player sees the page and decides. The others decide on everything
        // after 1.5 to 3.5 seconds, and want each thing two times out of three.
        foreach (var player in Rollers)
            if (player.HasClient)
                Ask(player);
            else
                World.After(SecondsOfThought + World.Random.NextDouble() * 2, () =>
                {
                    for (var thing = 0; thing < _things.Count; thing++)
                        Roll(player, thing, wants: World.Random.Next(3) > 0);
                });
    }

    void Ask(Player player)
    {
        // Four values for each thing: number, item, count and what this player has rolled so far.
        // With the three in front, two things make eleven arguments.
        Args rows = [.. _things.Index().SelectMany(thing => new object[] { thing.Index, thing.Item.Item, thing.Item.Count, _rolls.GetValueOrDefault((player.Uid, thing.Index), RollItemParam.Undecided) })];
        player.TellTeam(CLIENT_CUSTOMMSG_TEAM_ROLL, [Opens, (int)Math.Ceiling(_rollEnds - World.Time), _things.Count, .. rows]);
    }

    protected override void Welcome(Player player)
    {
        base.Welcome(player);
        // Whoever comes back during the roll sees the page again, with the decisions already made.
        if (_rollEnds != 0 && MayRoll(player))
            Ask(player);
    }

    internal void Roll(Player player, int thing, bool wants)
    {
        var points = wants ? Points() : RollItemParam.GivenUp;
        // TryAdd stands last, so nothing is kept unless all else is right. The first decision
        // holds; a second one changes nothing and gets no answer.
        if (_rollEnds != 0 && !IsOver && thing >= 0 && thing < _things.Count && Rollers.Contains(player) && _rolls.TryAdd((player.Uid, thing), points))
            player.TellTeam(CLIENT_CUSTOMMSG_TEAM_ROLL, Rolled, thing, points);
    }

    /// <summary>
    /// The upper bound of Next is left out, so this gives 1 to 100.
    /// </summary>
    int Points() => World.Random.Next(1, MostPoints + 1);

    /// <summary>
    /// If the roll has begun, the things are still shared; before that there is nothing to share.
    /// </summary>
    protected override void EndEmpty()
    {
        if (_rollEnds != 0)
            Share();
    }

    bool HasDecided(Player player) => Enumerable.Range(0, _things.Count).All(thing => _rolls.ContainsKey((player.Uid, thing)));

    protected override void Watch()
    {
        // Once the roll has begun, the time of the fight no longer counts, so it can't fail any
        // more. The roll ends early only if all present have decided and nobody is missing, as a
        // missing player may still come back.
        if (_rollEnds == 0)
            base.Watch();
        else if (World.Time >= _rollEnds || Rollers.All(HasDecided) && !Missing.Any())
            Share();
    }

    /// <summary>Each thing goes to whoever has the most points for it; what nobody wants stays there.</summary>
    void Share()
    {
        var missing = Missing.Where(MayRoll).ToArray();
        // What a missing player rolled before leaving stays; the rest gets points as if it were
        // wanted.
        foreach (var player in missing)
            for (var thing = 0; thing < _things.Count; thing++)
                _rolls.TryAdd((player.Uid, thing), Points());
        Player[] rollers = [.. Rollers, .. missing];
        var won = rollers.ToDictionary(static player => player, static _ => new List<(string Item, int Count)>());
        // With 40, 87 and 87 points the second player gets it: MaxBy takes the first of equals, so
        // those present come before the missing.
        for (var thing = 0; thing < _things.Count; thing++)
            if (rollers.Select(player => (Player: player, Points: _rolls.GetValueOrDefault((player.Uid, thing)))).MaxBy(static roll => roll.Points) is { Points: > RollItemParam.GivenUp, Player: var best })
                won[best].Add(_things[thing]);
        var members = Run!.Players.ToArray();
        // The number of members, then name and damage of each, cut off at the greatest int.
        Args shares = [members.Length, .. members.SelectMany(player => new object[] { new WideStr(player.Name), (int)Math.Min(int.MaxValue, Run.Damage.GetValueOrDefault(player.Profile)) })];
        foreach (var player in members)
        {
            var own = string.Join(',', won.GetValueOrDefault(player, []).Select(static thing => $"{thing.Item}:{thing.Count}"));
            if (own.Length > 0)
                player.GiveThings(own, isShown: false);
            // Asks the list made before counting, because this very count can use up the last
            // time. It costs a time even if nothing was won.
            if (rollers.Contains(player))
                player.CountSecretPlace(_zone);
            player.Did(new Trying("secret"));
            player.TellTeam(CLIENT_CUSTOMMSG_TEAM_ROLL, [Ends, Won, .. shares, own]);
        }
        // They get their letter even if they won nothing; then it carries no things.
        foreach (var player in missing)
        {
            player.CountSecretPlace(_zone);
            player.Post("Mortise", Letter, $"{Letter},{player.Name}", items: string.Join(',', won[player].Select(thing => player.InLetter(thing.Item, thing.Count))));
        }
        Close();
    }

    protected override void Fail()
    {
        const int lost = 0;
        // Closes the matter for the team's page, too, before the usual failure is told.
        foreach (var player in Run!.Players)
            player.TellTeam(CLIENT_CUSTOMMSG_TEAM_ROLL, Ends, lost);
        base.Fail();
    }
}

public partial class Player // in secret places
{
    const string SecretTimes = DataViewRecordNameDefine.TeamSecretTime;
    /// <summary>All of today, and those that brought better things.</summary>
    const int AllTimes = 1, BetterTimes = 2;

    [Schema]
    static void DeclareSecretPlaces(ServerSchema schema) => schema.AddRecord(SecretTimes, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);

    [Entering]
    void PrepareSecretPlaces() => Record(SecretTimes);

    [NewDay]
    internal void RestFromSecretPlaces() => Record(SecretTimes).Clear();

    /// <summary>Times are counted by the kind and by how hard it is.</summary>
    static int TimesTypeOf(TplTeamType zone) => zone.SecretType + 2 * zone.Value;

    /// <summary>
    /// A secret type of 1 with a value of 2 has the row 1 + 2 * 2 = 5. Without a row nothing has
    /// been counted today.
    /// </summary>
    int SecretTimesOf(TplTeamType zone, int column) =>
        Record(SecretTimes) is var times && times.FindRow(TimesTypeOf(zone)) is >= 0 and var row ? times.GetRow(row)!.GetInt32(column, 0) : 0;

    /// <summary>
    /// With 3 NomalTimes and 2 ChivalryTimes, the first three visits bring the usual, the fourth
    /// and fifth better things, and then none are left. Without rules there are no times.
    /// </summary>
    TplTeamSecretTime? RulesOf(TplTeamType zone) => World.Tables.Get<TeamSecretTimesData>().GetTemplate(TimesTypeOf(zone), allowNull: true);

    /// <summary>So often today there is something for it.</summary>
    internal int TimesLeft(TplTeamType zone) =>
        RulesOf(zone) is { } rules ? rules.NomalTimes + rules.ChivalryTimes - SecretTimesOf(zone, AllTimes) : 0;

    /// <summary>It has had the usual today, so there is better.</summary>
    internal bool FindsBetter(TplTeamType zone) => RulesOf(zone) is { } rules && SecretTimesOf(zone, AllTimes) >= rules.NomalTimes;

    internal void CountSecretPlace(TplTeamType zone)
    {
        // FindsBetter is asked once, before AllTimes grows: with 3 NomalTimes the third visit
        // counts as a usual one, and the fourth counts in both columns.
        foreach (var column in FindsBetter(zone) ? new[] { AllTimes, BetterTimes } : [AllTimes])
            Record(SecretTimes).Count(TimesTypeOf(zone), column);
    }

    /// <summary>
    /// Only 1 means wanting it; anything else gives it up. A missing number becomes -1, which Roll
    /// refuses.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_TEAM, CLIENT_CUSTOMMSG_TEAM_ROLL)]
    void RollForThing(ValueList args) => (Outing as SecretPlace)?.Roll(this, args.GetInt32(1, -1), wants: args.GetInt32(2, 0) == 1);
}
