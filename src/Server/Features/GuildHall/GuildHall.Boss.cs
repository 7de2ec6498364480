/*
 * Lets a guild choose a boss, fight it in its hall and be rewarded. ChooseBoss takes the price
 * from the funds and stores the choice in Guild; MindBoss, called again and again, places the
 * boss, follows the fight and hands over to Win once it is dead. Win stores day and time, pays out
 * by Run.Damage and has clients ask anew, which TellBosses answers. Boss and BossBeatenOn of the
 * guild hold where things stand, while _boss and _fightBegan belong to the fight in this hall.
 */
namespace Vela.Server;

public sealed partial class Guild // the boss that it meets
{
    /// <summary>The one that it has chosen last, and the day on which that one was beaten; 0 for not yet.</summary>
    public int Boss { get; set; }
    public int BossBeatenOn { get; set; }
    /// <summary>The shortest fight against each, in seconds.</summary>
    public Dictionary<int, int> BossTimes { get; set; } = [];

    /// <summary>Whoever is there asks again how it stands.</summary>
    internal void TellOfBoss()
    {
        foreach (var player in Present.ToArray())
            player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GUILD_BOSS, (int)S2CGuildBoss.GB_S2C_SET_BOSS_SUC);
    }

    /// <summary>
    /// Chosen and not yet beaten. As long as this holds, MindBoss puts the boss into the hall.
    /// </summary>
    internal bool MeetsBoss => Boss != 0 && BossBeatenOn == 0;
    /// <summary>
    /// For a chosen boss, day 0 gives BORN and today gives BE_KILLED. An earlier day gives
    /// NOT_BORN, so the guild can choose again on the next day without anything being reset.
    /// </summary>
    internal BossState BossState => MeetsBoss ? BossState.GUILD_BOSS_BORN : Boss != 0 && BossBeatenOn == World.Today ? BossState.GUILD_BOSS_BE_KILLED : BossState.GUILD_BOSS_NOT_BORN;
}

public sealed partial class GuildHall // the boss, once the guild has chosen one
{
    const float BesideNest = 2;

    Npc? _boss;
    /// <summary>
    /// World.Time at which the boss was first seen hurt; 0 while no fight is on.
    /// </summary>
    double _fightBegan;
    /// <summary>
    /// The sum that was last sent, by which TellRanking sees whether there is news.
    /// </summary>
    long _damage;

    /// <summary>The chosen one stands there until it is beaten.</summary>
    void MindBoss()
    {
        // Death is looked at first, as the branch below takes any boss that is there for a living
        // one.
        if (_boss is { IsDead: true })
            Win(_boss);
        else if (_boss is { } boss)
        {
            // Full health means that no fight is on. Time and damage start over, so an attempt
            // that was given up counts neither for the record nor for the ranking.
            if (boss.HP == boss.MaxHP)
            {
                _fightBegan = 0; // it has shaken all off
                Run.Damage.Clear();
                return;
            }
            if (_fightBegan == 0)
                _fightBegan = World.Time;
            // Scripted players join in only here, after somebody has hurt the boss.
            foreach (var member in Run.Players.OfType<ScriptedPlayer>())
                member.HelpAgainst(boss);
            TellRanking();
        }
        else if (_guild.MeetsBoss && World.Tables.Get<TargetPositionData>().GetTemplate(_guild.Boss, allowNull: true) is { } place)
        {
            // Damage done in the hall before the boss came must not count for its ranking.
            Run.Damage.Clear();
            _boss = Npc.Add(Room, _guild.Boss, Room.Near(new(place.PosX, place.PosZ + 6), BesideNest), MathF.PI);
        }
    }

    void TellRanking()
    {
        // Nothing is sent while the sum stays the same, which spares the clients a list on every
        // call.
        if (Run.Damage.Values.Sum() is var damage && damage == _damage)
            return;
        _damage = damage;
        var ranking = Run.Ranking;
        // Each player gets the own place and damage, then the list. FindIndex gives -1 for
        // somebody without damage, so the place is 0 for them and 1 for the best.
        foreach (var player in Run.Players)
            player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_BOSS_DAMAGE_LIST, [Array.FindIndex(ranking, row => row.Who == player.Profile) + 1, Run.Damage.GetValueOrDefault(player.Profile), ranking.Length,
                .. ranking.SelectMany(static row => new object[] { new WideStr(row.Who.Name), row.Damage })]);
    }

    void Win(Npc boss)
    {
        var ranking = Run.Ranking;
        // At least one second. A boss that dies before MindBoss has ever seen it hurt has no
        // beginning, and counts as 1 as well.
        var seconds = _fightBegan == 0 ? 1 : Math.Max(1, (int)(World.Time - _fightBegan));
        var row = World.Tables.Get<GuildBossData>().GetTemplate(boss.Kind.ID)!;
        (_boss, _fightBegan) = (null, 0);
        // This makes MeetsBoss false. Without it the next MindBoss would place the same boss
        // again, as _boss is already null.
        _guild.BossBeatenOn = World.Today;
        // The shorter time stays: 120 before and 95 now give 95. The default of int.MaxValue lets
        // the first victory count in any case.
        _guild.BossTimes[row.ID] = Math.Min(seconds, _guild.BossTimes.GetValueOrDefault(row.ID, int.MaxValue));
        _guild.AddFunds(row.GuildReward);
        _guild.TellOfBoss();
        var name = World.TextOf("NpcName" + row.ID);
        _guild.Note(GuildLogType.GLT_GUILD_ACTIVITIY, HallNotice.BossBeaten, name, seconds);
        Notify(HallNotice.BossBeaten, new WideStr(name), seconds);
        // Only those who have done damage are rewarded. The place is counted from 1, in the
        // ranking that was read at the start.
        foreach (var player in Run.Those([.. Run.Damage.Keys.Select(static who => who.Uid)]))
            World.Safely(() => player.ShareVictory(row.MemberReward, Array.FindIndex(ranking, place => place.Who == player.Profile) + 1, Run.Damage[player.Profile]));
    }
}

public partial class Player // chooses the boss of its guild
{
    const int GuildBossOfDay = 30;

    internal void ShareVictory(int reward, int rank, long damage)
    {
        GiveReward(reward, isTold: !IsOnline); // who is away sees it on coming back
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GUILD_BOSS, (int)S2CGuildBoss.GB_S2C_SETTLE_INFO, rank, damage, reward);
        Did(new Join(GuildBossOfDay));
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD_BOSS, C2SGuildBoss.GB_C2S_SET_BOSS)]
    void ChooseBoss(ValueList args)
    {
        if (GuildWith(GuildPriv.GUILD_PRIV_SET_GUILD_BOSS) is not { } guild)
            return;
        // An unknown number gives null and is refused below. Paying is the last of the conditions
        // because AddFunds takes the money when it succeeds, so a choice refused for another
        // reason costs nothing.
        var row = World.Tables.Get<GuildBossData>().GetTemplate(TemplateUtilTools.IntParse(args.GetString(1, "")), allowNull: true);
        if (row is null)
            Notify(HallNotice.BossUnknown);
        else if (guild.Level < row.Level)
            Notify(HallNotice.BossLocked);
        else if (guild.BossState == BossState.GUILD_BOSS_BORN)
            Notify(HallNotice.BossChosen);
        else if (guild.BossState == BossState.GUILD_BOSS_BE_KILLED)
            Notify(HallNotice.BossTomorrow);
        else if (!guild.AddFunds(-row.ConsumeCapital))
            Notify(HallNotice.BossTooDear);
        else
        {
            (guild.Boss, guild.BossBeatenOn) = (row.ID, 0);
            var boss = World.TextOf("NpcName" + row.ID);
            guild.Note(GuildLogType.GLT_GUILD_ACTIVITIY, HallNotice.BossComes, Name, boss);
            foreach (var member in guild.Present.ToArray())
                member.Notify(HallNotice.BossComes, new WideStr(Name), new WideStr(boss));
            guild.TellOfBoss();
        }
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD_BOSS, C2SGuildBoss.GB_C2S_BOSS_INFO)]
    void TellBosses(ValueList args)
    {
        if (Guild is not { } guild)
            return;
        var fight = World.Tables.Get<DailyActivityData>().QueryAll(static row => row.LinkID == 67).First();
        var (now, begins, ends) = (World.SecondOfDay, UtilTools.GetTotleSecondsByTime(fight.sStartTime), UtilTools.GetTotleSecondsByTime(fight.sEndTime));
        // All three are seconds of the day. With a match time of 64800 and a fight from 72000 to
        // 73800, 70000 is START_SET, 72500 is START, and 60000 or 73800 is CLOSE.
        var phase = now >= begins && now < ends ? GuildBoss.GUILD_BOSS_START : now < begins && now >= World.Guilds.Constant("GuildBossMatchTime") ? GuildBoss.GUILD_BOSS_START_SET : GuildBoss.GUILD_BOSS_CLOSE;
        var open = World.Tables.Get<GuildBossData>().QueryAll(row => row.Level <= guild.Level).ToArray();
        // The third value is the moment at which today's fight ends: the present second plus what
        // is left, 1300 at 72500 in a fight that ends at 73800.
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GUILD_BOSS, [(int)S2CGuildBoss.GB_S2C_SET_BOSS_INFO, (int)phase, World.Milliseconds / 1000 + ends - now, (int)guild.BossState, open.Length,
            .. open.SelectMany(row =>
            {
                // The fastest among the ranked guilds that have beaten this boss. If none has,
                // MinBy gives null, and the name goes out empty with a time of 0.
                var best = World.Guilds.Ranked.Where(other => other.BossTimes.ContainsKey(row.ID)).MinBy(other => other.BossTimes[row.ID]);
                return new GuildBossInfo
                {
                    BossID = row.ID, Selected = guild.Boss == row.ID && guild.BossState != BossState.GUILD_BOSS_NOT_BORN ? 1 : 0, GuildKillTime = guild.BossTimes.GetValueOrDefault(row.ID),
                    ServerKillname = best?.Name ?? "", ServerkillTime = best?.BossTimes[row.ID] ?? 0,
                }.Write();
            })]);
    }

    /// <summary>A boss comes to the guild, for nothing; with 0 it may choose again.</summary>
    [Command("boss [ID]")]
    static void BringBossByLine(Player player, int boss = 618011)
    {
        var guild = player.Guild ?? throw new ArgumentException("you are in no guild");
        // 0 passes unchecked, since it stands for no boss.
        if (boss != 0 && !player.World.Tables.Get<GuildBossData>().HasTemplate(boss))
            throw new ArgumentException("guilds can't choose that one");
        // A boss that still waits to be beaten is left alone. Otherwise the day is cleared along
        // with the choice, so 0 allows choosing again even on the day of a victory.
        if (!guild.MeetsBoss)
            (guild.Boss, guild.BossBeatenOn) = (boss, 0);
    }
}
