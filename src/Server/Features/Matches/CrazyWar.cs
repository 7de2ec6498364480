/*
 * Runs a free-for-all that lasts for the rest of the current half hour. OnEnter finds the running
 * war of the player's World in Wars, or opens a new one, and Join sets the player's Wildness
 * properties back and admits the player. Points come in through Score for beaten fighters and
 * through CountBeast for beaten Npcs; both end in Count, which moves the player from stage to
 * stage and pays for each. Meanwhile Follow pays those who stay alive, and CallNext fills free
 * places with scripted fighters.
 */
namespace Vela.Server;

/// <summary>
/// Everybody against everybody and all beasts on a field, until the half hour is over: what one strikes down counts towards the next stage, and whoever stays learns from
/// that, too.
/// </summary>
sealed class CrazyWar : Battle
{
    const int Activity = 34, Scene = 601;
    const int Players = 8, BeastsAtTower = 5;
    const int Fox = 633101, Wolf = 633402, Guardian = 633103, Tower = 627601;
    const int BeastScore = 2, PlayerScore = 6, GuardianScore = 12;
    const int StageReward = 627501, StayReward = 627502, SecondsOfStay = 30;
    /// <summary>
    /// These go to Notify, while the equal numbers of the line above go to GiveReward; they are two
    /// separate sets.
    /// </summary>
    const int NotFromHere = 627501, OnceADay = 627502, NearlyOver = 627503, StageDone = 627504;
    const int HalfHour = 1800, ShortestWar = 120;
    const float SecondsToReturn = 8;

    /// <summary>
    /// The running or last war of each World. The table doesn't keep a World alive, and OnEnter
    /// replaces an entry once its war is over.
    /// </summary>
    static readonly System.Runtime.CompilerServices.ConditionalWeakTable<World, CrazyWar> Wars = [];

    readonly int _seconds;
    /// <summary>
    /// The last side given out. It is raised before use, so the first fighter gets 1 and nobody
    /// shares a number with an earlier one.
    /// </summary>
    int _sides;

    /// <summary>
    /// The level is that of the player who opens the war: guardians and beasts grow to it once, and
    /// those who come in later don't change it.
    /// </summary>
    CrazyWar(World world, int seconds, int level) : base(world)
    {
        _seconds = seconds;
        // Each is a side of its own, also those of one team.
        var room = Open(Scene, CampManager.SceneAttackType.SCENE_ATTACK_CAMP, DeadPromptPanel.SceneReviveType.NO_REVIVE);
        foreach (var tower in Towers(world))
        {
            Npc.Add(room, Tower, tower);
            Npc.Add(room, Guardian, room.Near(tower, 5), secondsToReturn: SecondsToReturn * 5).GrowTo(level);
            // Even numbers give a fox and odd ones a wolf, so the five at a tower are three foxes
            // and two wolves.
            for (var i = 0; i < BeastsAtTower; i++)
                Npc.Add(room, i % 2 == 0 ? Fox : Wolf, room.Near(tower, 12), secondsToReturn: SecondsToReturn).GrowTo(level);
        }
    }

    /// <summary>
    /// The constant is a list of ids with commas, each of which needs its row in
    /// TargetPositionData. It is read anew at each enumeration. CallNext picks places by a
    /// remainder of 3, so there must be at least three ids.
    /// </summary>
    static IEnumerable<Vector2> Towers(World world) =>
        world.Tables.Constant("CrazyTowerIDs").Split(',').Select(id => world.Tables.Get<TargetPositionData>().GetTemplate(int.Parse(id))!).Select(static place => new Vector2(place.PosX, place.PosZ));

    protected override int SecondsToPrepare => 2;
    protected override int SecondsToFight => _seconds;

    /// <summary>
    /// At 14:50:00 the day is 53400 seconds old, 1200 of them in this half hour, so 600 are left.
    /// Exactly on the half hour the answer is 1800, never 0.
    /// </summary>
    static int SecondsLeftAt(DateTime now) => HalfHour - (int)now.TimeOfDay.TotalSeconds % HalfHour;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_WILDNESS, MessageDefine.C2S_CRAZY.WF_C2S_ENTRY_SCENE)]
    static void OnEnter(Player player, ValueList args)
    {
        var left = SecondsLeftAt(player.World.Now);
        // The first reason that applies is the one told. WildnessJoin is 1 only after a completed
        // stage, so coming in and leaving without one doesn't use up the day.
        if (!player.CanGo || !player.IsOpen(CRoleObject.AFMFunction.AFM_WILDNESS_FIGHT))
            player.Notify(NotFromHere);
        else if (player.Object.Int("WildnessJoin") == 1)
            player.Notify(OnceADay);
        else if (left < ShortestWar)
            player.Notify(NearlyOver);
        else
        {
            // A war that has ended stays in the table, so IsOver has to be asked as well.
            if (!Wars.TryGetValue(player.World, out var war) || war.IsOver)
            {
                war = new(player.World, left, player.Level);
                Wars.AddOrUpdate(player.World, war);
                war.Join(player);
                war.Start();
            }
            else
                war.Join(player);
        }
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_WILDNESS, MessageDefine.C2S_CRAZY.WF_C2S_EXIT_SCENE)]
    static void OnLeave(Player player, ValueList args) => (player.Outing as CrazyWar)?.Leave(player);

    /// <summary>
    /// Coming back into the same war starts again from stage 0 and score 0, on a new side.
    /// </summary>
    void Join(Player player)
    {
        player.Object.Set("WildnessStage", 0);
        player.Object.Set("WildnessScore", 0);
        player.Object.Set("WildnessAddExp", 0L);
        // In seconds, not milliseconds: the first reward for staying is due 35 seconds after
        // joining, later ones follow after 30.
        player.Object.Set("WildnessLiveAwardTime", World.Milliseconds / 1000 + SecondsOfStay + 5);
        Admit(player, ++_sides);
        player.Did(new Join(Activity));
    }

    [NewDay]
    static void Renew(Player player) => player.Object.Set("WildnessJoin", 0);

    /// <summary>
    /// Adds one scripted fighter per call until there are eight. The pattern also binds the present
    /// count to i. The level is the highest among the fighters, so somebody has to be there
    /// already.
    /// </summary>
    protected override bool CallNext()
    {
        if (Fighters.Count is not (< Players and var i))
            return false;
        // Skill rises with the number already there: .35 with one, .65 with seven. The aim moves
        // on to the next tower after each 40 of World.Time, and level and length of name spread
        // the fighters: level 20, time 100 and a name of 5 letters give 20 + 2 + 5 = 27, so tower
        // 0.
        var fighter = Recruit(++_sides, Fighters.Max(static fighter => fighter.Level), new()
        {
            Skill = .3f + .05f * i, Gear = .7f, Sight = 13, SecondsAsDead = 6, Base = _ => Run!.Room.Near(Vector2.Zero, 35),
            Aim = fighter => Towers(World).ElementAt((fighter.Level + (int)(World.Time / 40) + fighter.Name.Length) % 3),
        });
        fighter.Put(Run!.Room.Near(Towers(World).ElementAt(i % 3), 9)); // not all where somebody has just come in
        return true;
    }

    protected override void Welcome(Player player, Fighter fighter) { } // its client goes by the role's properties
    protected override void BeginFight() { }

    protected override void Follow()
    {
        // Loops over a copy, so that Players may change while rewards are given. The dead get
        // nothing until they are back.
        foreach (var player in Run!.Players.Where(static player => player.HasClient && !player.IsDead).ToArray())
            if (player.Object.Long("WildnessLiveAwardTime") is > 0 and var due && World.IsOver(due - SecondsOfStay, SecondsOfStay))
            {
                // Counted from now and not from the old due time, so a reward that was held up is
                // paid once and not made up for by several.
                player.Object.Set("WildnessLiveAwardTime", World.Seconds + SecondsOfStay);
                Teach(player, StayReward);
            }
    }

    /// <summary>
    /// Gives a reward and adds the experience it brought to WildnessAddExp, found by comparing
    /// PlayerExp before and after. Going from 900 to 950 adds 50; rising a level and standing at 30
    /// afterwards adds 30.
    /// </summary>
    void Teach(Player player, int reward)
    {
        var (level, before) = (player.Level, player.Object.Long("PlayerExp"));
        player.GiveReward(reward, isTold: false);
        // Whoever rises meanwhile has learned at least what was missing.
        var learned = player.Level == level ? player.Object.Long("PlayerExp") - before : player.Object.Long("PlayerExp");
        player.Object.Set("WildnessAddExp", player.Object.Long("WildnessAddExp") + Math.Max(0, learned));
    }

    /// <summary>
    /// Only the one who strikes the last blow scores; helpers get nothing.
    /// </summary>
    protected override void Score(Fighter winner, Fighter loser, IReadOnlyList<Fighter> helpers) => Count(winner.Uid, PlayerScore);

    /// <summary>
    /// Fighters are counted by Score, so this takes Npcs alone. Whatever isn't a guardian counts as
    /// a beast.
    /// </summary>
    [Deed]
    static void CountBeast(Player player, Victory victory)
    {
        if (player.Outing is CrazyWar war && victory.Loser is Npc beast)
            war.Count(player.Uid, beast.Kind.ID == Guardian ? GuardianScore : BeastScore);
    }

    /// <summary>
    /// Adds points towards the next stage. Scripted fighters have no client and are passed over, as
    /// is whoever has left or has done the last stage.
    /// </summary>
    void Count(string uid, int score)
    {
        if (IsOver || Run!.Players.FirstOrDefault(player => player.Uid == uid && player.HasClient) is not { } player)
            return;
        var stages = World.Tables.Get<WildnessStageAwardData>();
        if (stages.GetTemplate(player.Object.Int("WildnessStage") + 1, allowNull: true) is not { } stage)
            return;
        // Points beyond the goal are lost: with 8 of 10, a player's 6 completes the stage and the
        // next one starts at 0, not at 4.
        if (player.Object.Int("WildnessScore") + score < stage.Score)
        {
            player.Object.Add("WildnessScore", score);
            return;
        }
        var isLast = stage.ID == stages.GetMaxStage();
        player.Object.Set("WildnessScore", isLast ? stage.Score : 0); // after it there is nothing left to count
        player.Object.Set("WildnessStage", stage.ID);
        player.Object.Set("WildnessJoin", 1); // whoever has to go before that may come again
        player.Notify(StageDone, stage.ID);
        Teach(player, StageReward);
        if (isLast)
            World.After(player.Constant("CrazyQuitTime"), () =>
            {
                // The player may have left during the wait, so only somebody still in this war's
                // room is taken out.
                if (player.Now is var winner && winner.Room == Run.Room)
                    Leave(winner);
            });
    }

    protected override void TimeIsUp() => End(3);

    /// <summary>
    /// Goes through Count, so one call completes one stage at most, however high the score.
    /// </summary>
    [Command("crazy SCORE")]
    static void CountByLine(Player player, int score) => (player.Outing as CrazyWar ?? throw new ArgumentException("you are in no war")).Count(player.Uid, score);
}
