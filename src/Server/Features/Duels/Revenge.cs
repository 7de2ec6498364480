/*
 * Lets a player challenge somebody from its enemy record, at the price of an item, the glove, and
 * keeps the revenges that were won for others to list and praise. OnChallengeEnemy puts the glove
 * down as a Deposit and notes it in the challenger's _challenges; an answer or the timer clears
 * that field, and the glove is returned or used up. A yes creates a RevengeFight, which opens its
 * own scene, follows the phases of Battle and is decided once, in Settle. A player may be another
 * object after a broken line, so later steps go through Now.
 */
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

/// <summary>A revenge that was had, for others to praise.</summary>
public sealed class HadRevenge : Kept
{
    /// <summary>
    /// Names are kept here and not ids, which is why RenameInRevenges has to rewrite them.
    /// </summary>
    public string Winner { get; set; } = "";
    public string Loser { get; set; } = "";
    public int WinnerLevel { get; set; }
    /// <summary>
    /// Only the last digit of the player's Job, as RememberRevenge stores it: 23 would become 3.
    /// </summary>
    public int WinnerJob { get; set; }
    public int WinnerSex { get; set; }
    public int LoserLevel { get; set; }
    public int LoserJob { get; set; }
    public int LoserSex { get; set; }
    public int LoserCloth { get; set; }
    public int LoserWeapon { get; set; }
    public int Praise { get; set; }
}

public partial class Player // takes revenge on those whom it hasn't forgiven
{
    const string AvengedRecord = DataViewRecordNameDefine.revengePlayer;
    const int PraiseRest = 215, PraiseRestMilliseconds = 60_000, MostRevenges = 30;
    /// <summary>
    /// One text for both uses: it is given to the player and sent to the client as what he got.
    /// </summary>
    const string PraiseReward = "100000001:30";
    const int NoEnemy = 627311, EnemyAway = 627312, NoGlove = 627313, EnemyRefused = 627314, NotNowRevenge = 627315, Avenged = 627316, PraisedAlready = 627317;

    /// <summary>What a client hears that waits for a fight: there is none.</summary>
    const int NothingComesOfIt = 7;
    /// <summary>
    /// Added both to the challenger's timer and to the time in which Challenger still finds him, so
    /// the two end together.
    /// </summary>
    const double SecondsOnItsWay = 2;

    /// <summary>By id: the other one may have another name by the time of the answer.</summary>
    (string Uid, double Until, Deposit? Glove) _challenges;

    [Schema]
    static void DeclareRevenge(ServerSchema schema) => schema.AddRecord(AvengedRecord, OUTER_TYPE_STRING);

    /// <summary>
    /// The table is read at row 1 only.
    /// </summary>
    static RevengeArenaConfig RevengeRules(Player player) => player.World.Tables.Get<RevengeArenaConfigData>().GetTemplate(1)!;

    internal void TellRevenge(int what, params Args arguments) => SendCustom(CallbackDefine.SERVER_CUSTOMMSG_REVENGE_ARENA, [what, .. arguments]);

    /// <summary>A new day, and old wrongs are as fresh as ever.</summary>
    [NewDay]
    void ForgetRevenges() => Record(AvengedRecord).Clear();

    /// <summary>
    /// The first hindrance in the chain is the one that is told. Taking the glove comes last, so
    /// nobody loses it over an enemy who is away, busy or already avenged. Unlike a duel, the enemy
    /// may be in any room.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_REVENGE_RING, 0)]
    void OnChallengeEnemy(ValueList args)
    {
        const int challenged = 5, waits = 6, millisecondsPerSecond = 1000;
        // The time to answer comes from the table, in seconds; the client is sent it in
        // milliseconds.
        var (name, seconds) = (args.GetWideStr(1, ""), RevengeRules(this).ChallengeAnswerTime);
        var enemies = Record(EnemyRecord);
        var row = FindName(enemies, name);
        if (row < 0)
            Notify(NoEnemy, new WideStr(name));
        else if (Record(AvengedRecord).FindText(0, name) >= 0)
            Notify(Avenged, new WideStr(name));
        else if (World.Players.FirstOrDefault(player => player.Name == name && player != this) is not { } enemy)
            Notify(EnemyAway, new WideStr(name));
        else if (!MayDuel || !enemy.MayDuel || _challenges.Until > World.Time || enemy.Challenger is not null) // one at a time
            Notify(NotNowRevenge, new WideStr(name));
        else if (!Take(ConstantText("EnemyChallengItemId"), Constant("EnemyChallengItemNum")))
            Notify(NoGlove);
        else
        {
            // The item has left the bag by now; the Deposit stands for it until it is given back
            // or removed.
            var challenge = _challenges = (enemy.Uid, World.Time + seconds, PutDown($"{ConstantText("EnemyChallengItemId")}:{Constant("EnemyChallengItemNum")}"));
            TellRevenge(waits);
            enemy.TellRevenge(challenged, seconds * millisecondsPerSecond, new WideStr(Name), enemies.GetRow(row)!.GetInt64(LastWronged, 0));
            // With 15 seconds to answer this runs after 17.
            World.After(seconds + SecondsOnItsWay, () =>
            {
                // After an answer the field is cleared or holds a newer challenge, and then the
                // timer must not touch it.
                if (_challenges == challenge)
                    TakeGloveBack(EnemyRefused); // the other one has gone without a word
            });
        }
    }

    /// <summary>Who waits for this one's answer.</summary>
    Player? Challenger => World.Players.FirstOrDefault(player => player._challenges.Uid == Uid && World.Time <= player._challenges.Until + SecondsOnItsWay);

    /// <summary>Also for somebody who has lost the line meanwhile, and is another object now.</summary>
    void TakeGloveBack(int reason)
    {
        // The name has to be read before _challenges is cleared below, for the id is lost with it.
        // The messages go to Now, while the challenge itself lies on this object.
        var (from, now) = (World.KnownById(_challenges.Uid)?.Name ?? "", Now);
        // A challenge made by the command line has no glove, and then there is nothing to return.
        if (_challenges.Glove is { } glove)
            World.Return(glove);
        _challenges = default;
        now.TellRevenge(NothingComesOfIt);
        now.Hear(reason, from);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_REVENGE_RING, 3)]
    void OnAnswerRevenge(ValueList args)
    {
        const int yes = 1;
        // Challenger is a search, so its result is kept: once _challenges is cleared the same
        // search would no longer find him. An answer other than 1 counts as no.
        var (challenger, agrees) = (Challenger, args.GetInt32(1, 0) == yes);
        if (!agrees)
        {
            // Nobody is found when the challenge has run out; then a no has no effect.
            challenger?.TakeGloveBack(EnemyRefused); // he hasn't even touched it
            return;
        }
        // Either may have died, left or begun a fight since the question, so both are checked
        // again.
        if (challenger is null || !MayDuel || !challenger.MayDuel)
        {
            // The challenger gets his glove back and hears why; the one who agreed is told
            // separately, because his client waits for a fight too.
            challenger?.TakeGloveBack(NotNowRevenge);
            TellRevenge(NothingComesOfIt);
            Notify(NotNowRevenge);
            return;
        }
        // The fight takes place, so the glove is used up. Its row goes before the field is
        // cleared, which holds the only reference used here.
        if (challenger._challenges.Glove is { } glove)
            World.Rows<Deposit>().Remove(glove);
        // Without this the timer would find its challenge unchanged and report a refusal in the
        // middle of the fight.
        challenger._challenges = default;
        // The constructor does it all, up to starting the battle.
        _ = new RevengeFight(challenger, this);
    }

    internal void RememberRevenge(Player loser)
    {
        // OnChallengeEnemy refuses names in this record until ForgetRevenges clears it on a new
        // day.
        Record(AvengedRecord).AddRow(loser.Name);
        var all = World.Rows<HadRevenge>();
        // Makes room before adding, so that the list stays at 30: with 30 rows the first goes and
        // the new one takes its place.
        if (all.Count >= MostRevenges)
            all.Remove(all.First());
        all.Add(new()
        {
            Winner = Name, WinnerLevel = Level, WinnerJob = Object.Int("Job") % 10, WinnerSex = Object.Int("Sex"), Loser = loser.Name, LoserLevel = loser.Level, LoserJob = loser.Object.Int("Job") % 10,
            LoserSex = loser.Object.Int("Sex"), LoserCloth = loser.Object.Int("Cloth"), LoserWeapon = loser.Object.Int("Weapon"),
        });
    }

    /// <summary>Old stories tell of people by the names that they have now, and another name makes nobody an enemy anew.</summary>
    [Deed]
    void RenameInRevenges(Renaming renaming)
    {
        // Winner and loser are checked one by one, as the renamed player may be on either side of
        // a story.
        foreach (var had in World.Rows<HadRevenge>().Where(had => had.Winner == renaming.Before || had.Loser == renaming.Before))
        {
            (had.Winner, had.Loser) = (had.Winner == renaming.Before ? Name : had.Winner, had.Loser == renaming.Before ? Name : had.Loser);
            had.Changed();
        }
        // These records belong to the other players, since each holds the names of those it has
        // beaten. Left as it was, an old name would let them challenge the same person again on
        // that day.
        foreach (var avenged in World.Players.Select(static player => player.Record(AvengedRecord)))
            if (avenged.FindText(0, renaming.Before) is >= 0 and var row)
                avenged.SetString(row, 0, Name);
    }

    // Praise

    [Request(CustomHeader.CLIENT_CUSTOMMSG_REVENGE_RING, 1)]
    void OnListRevenges(ValueList args)
    {
        const int list = 3;
        var all = World.Rows<HadRevenge>();
        // Each revenge becomes 13 values in a fixed order, the loser's job twice, as a number and
        // as text. Two revenges make the list number, a 2 and 26 values.
        TellRevenge(list, [all.Count, .. all.SelectMany(static had => new object[]
        {
            had.Id, had.Winner, had.WinnerLevel, had.WinnerJob, had.WinnerSex, had.Loser, had.LoserLevel, had.LoserJob, had.LoserSex, had.LoserJob.ToString(), had.LoserCloth, had.LoserWeapon, had.Praise,
        })]);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_REVENGE_RING, 2)]
    void OnPraiseRevenge(ValueList args)
    {
        const int praised = 4;
        if (World.Rows<HadRevenge>().Find(args.GetString(1, "")) is not { } had)
            return;
        // The rest belongs to the player and not to the revenge: after praising one, another can't
        // be praised for a minute either.
        if (!IsRested(PraiseRest))
        {
            Notify(PraisedAlready);
            return;
        }
        had.Praise++;
        had.Changed();
        // Begun only when the praise has counted, so an unknown id or a refused request doesn't
        // prolong the wait.
        CoolDown(PraiseRest, PraiseRestMilliseconds);
        GiveThings(PraiseReward, isShown: false);
        TellRevenge(praised, PraiseReward);
    }

    /// <summary>Somebody has wronged the player.</summary>
    [Command("wrong NAME")]
    void WrongByLine(string name) => Resent(World.Person(name) ?? throw new ArgumentException($"there is no {name}"));

    /// <summary>Somebody whom the player has wronged wants revenge.</summary>
    [Command("avenger NAME")]
    void BeChallengedByLine(string name)
    {
        const int challenged = 5, seconds = 15;
        var other = World.Players.FirstOrDefault(player => player.Name == name && player != this) ?? throw new ArgumentException($"there is no {name} here");
        // Written on the other player, as if he had asked, with no glove. No timer goes with it:
        // without an answer it lapses once Challenger no longer finds him, after 15 + 2 seconds.
        other._challenges = (Uid, World.Time + seconds, null);
        // The wrong is given as an hour old, in seconds.
        TellRevenge(challenged, seconds * 1000, new WideStr(name), World.Milliseconds / 1000 - 3600);
    }
}

/// <summary>One against one, for an old wrong. The loser pays the winner's supper, and sits in jail for a moment.</summary>
sealed class RevengeFight : Battle
{
    const int Scene = 605, Revenger = 1, Enemy = 2;
    /// <summary>
    /// These share one range with the numbers that Player sends through TellRevenge, which uses 3
    /// to 7, so a new message needs a number free in both places.
    /// </summary>
    const int Ready = 0, Begins = 1, Ends = 2, TimeLeft = 8;
    const int Milliseconds = 1000, SecondsToSee = 9;

    /// <summary>
    /// The objects as they were at the start. Whatever runs later and changes a player should ask
    /// for Now, as Settle does.
    /// </summary>
    readonly Player _revenger, _enemy;

    public RevengeFight(Player revenger, Player enemy) : base(revenger.World)
    {
        (_revenger, _enemy) = (revenger, enemy);
        // The scene has to be open before anybody is admitted, and both are in before Start. It
        // opens in peace, and only BeginFight allows blows between the camps.
        Open(Scene, CampManager.SceneAttackType.SCENE_ATTACK_PEACE, DeadPromptPanel.SceneReviveType.NO_REVIVE);
        foreach (var (player, side) in (ReadOnlySpan<(Player, int)>)[(revenger, Revenger), (enemy, Enemy)])
        {
            // Keeps MayDuel false for both until the timer in Settle sets it back to 0.
            player.Object.Set("CurAction", Player.InPvp);
            Admit(player, side);
        }
        Start();
    }

    /// <summary>
    /// The fight of 120 seconds comes after these 12.
    /// </summary>
    protected override int SecondsToPrepare => 12; // there is a film first
    protected override int SecondsToFight => 120;
    internal override bool KeepsFallen => true;

    protected override void Begin()
    {
        // Both start with full health, whatever they brought along. Scripted players get the other
        // one as their rival.
        foreach (var player in Run!.Players)
        {
            player.Object.Set("HP", player.MaxHP);
            (player as ScriptedPlayer)?.JoinBattle(Run.Room, new() { Skill = .5f, Gear = 1, Sight = 60 }, rival: player == _enemy ? _revenger : _enemy);
        }
    }

    protected override void Welcome(Player player, Fighter fighter)
    {
        // Whoever comes in during the fight is told that it has begun and how much is left; before
        // that he gets the time to prepare, in milliseconds, and both fighters, the revenger
        // first.
        if (IsFighting)
            TellBegin(player);
        else
            player.TellRevenge(Ready, [SecondsOfPhase * Milliseconds, .. Describe(_revenger), .. Describe(_enemy)]);
    }

    static Args Describe(Player player) => [new WideStr(player.Name), player.Object.Int("Sex"), (player.Object.Int("Job") % 10).ToString(), player.Object.Int("Cloth"), player.Object.Int("Weapon")];

    protected override void BeginFight()
    {
        Run!.Room.Scene.Set("AttackType", (int)CampManager.SceneAttackType.SCENE_ATTACK_CAMP); // they may be of one team
        foreach (var player in Run.Players)
            TellBegin(player);
    }

    void TellBegin(Player player)
    {
        // The start and the time left are two messages; the time here is in seconds, unlike that
        // in Welcome.
        player.TellRevenge(Begins, 0);
        player.TellRevenge(TimeLeft, SecondsOfPhase);
    }

    /// <summary>
    /// Null when nobody of that side is in the run, and IsBeaten is asked with that null.
    /// </summary>
    Player? Find(int side) => Run!.Players.FirstOrDefault(player => SideOf(player) == side);

    protected override void Follow()
    {
        // The revenger is looked at first: if both are beaten at the same time the enemy wins,
        // just as when time runs out.
        if (IsBeaten(Revenger, Find(Revenger)))
            Settle(Enemy);
        else if (IsBeaten(Enemy, Find(Enemy)))
            Settle(Revenger);
    }

    /// <summary>Revenge that takes too long is none.</summary>
    protected override void TimeIsUp() => Settle(Enemy);

    /// <summary>
    /// Takes the winning side, not a player, so that it also works when one of them is gone.
    /// </summary>
    void Settle(int winner)
    {
        // Keeps rewards, money and jail from coming twice.
        if (IsOver)
            return;
        // No more blows while the two look at the result.
        Run!.Room.Scene.Set("AttackType", (int)CampManager.SceneAttackType.SCENE_ATTACK_PEACE);
        // Both are looked up anew, so somebody who came back as another object still gets his
        // reward or his sentence.
        var (best, other) = winner == Revenger ? (_revenger.Now, _enemy.Now) : (_enemy.Now, _revenger.Now);
        foreach (var player in Run.Players)
            player.TellRevenge(Ends, new WideStr(best.Name), 0, new WideStr(_revenger.Name));
        // Only a revenge that succeeded is remembered and rewarded. An enemy who wins gets no more
        // than the supper, and may be challenged again on the same day.
        if (winner == Revenger)
        {
            best.RememberRevenge(_enemy);
            best.GiveReward(TemplateUtilTools.IntParse(World.Tables.Get<RevengeArenaConfigData>().GetTemplate(1)!.RevengeWinReward), isTold: !best.IsOnline);
        }
        PaySupper(best, other);
        End(SecondsToSee);
        // Runs ten seconds after the decision, one second later than the time given to End, so
        // that jail and a free CurAction come after the result was seen.
        World.After(SecondsToSee + 1, () =>
        {
            // Now is asked again, for either may have lost the line during these ten seconds.
            foreach (var player in (ReadOnlySpan<Player>)[_revenger.Now, _enemy.Now])
            {
                player.Object.Set("CurAction", 0);
                (player as ScriptedPlayer)?.LeaveBattle();
            }
            // Comes after CurAction was reset for both, so the loser doesn't go to jail still
            // marked as fighting.
            SitDown(other.Now, best);
        });
    }

    /// <summary>In jail, where the winner may look in on him. It is the custom.</summary>
    static void SitDown(Player loser, Player winner)
    {
        const int minutes = 2;
        // Scripted players are held by the jail itself; others are condemned, with the winner's
        // name. Both get two minutes.
        if (loser is ScriptedPlayer scripted)
            loser.World.Jail.Hold(scripted, minutes);
        else
            loser.Condemn(MessageDefine.JailReason.JR_OFFER_REWARD_JAIL, minutes, by: winner.Name);
    }

    /// <summary>As far as he has the money. Who has none does the dishes.</summary>
    static void PaySupper(Player winner, Player loser)
    {
        const int price = 60, paid = 627318;
        var money = MoneyRecordData.CapitalType.CAPITAL_COPPER;
        // All or nothing: a loser with a client who lacks the 60 pays none of it, and the winner
        // gets nothing. A loser without a client isn't charged, yet the winner still receives the
        // full 60.
        if (loser.HasClient && !loser.AddMoney(money, -price))
            return;
        winner.AddMoney(money, price);
        winner.Notify(paid, new WideStr(loser.Name), price);
    }
}
