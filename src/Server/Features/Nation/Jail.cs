using static Vela.Client.MoneyRecordData;

namespace Vela.Server;

/// <summary>Somebody who sits in jail and is played by nobody.</summary>
public sealed class PrisonerTpl : ITemplate<int>
{
    /// <summary>Who it is there.</summary>
    public int ID;
    /// <summary>And elsewhere.</summary>
    public string Name = "";
    public int Camp, Kills, Minutes;

    public int GetKey() => ID;
}

public sealed class PrisonerData : TemplateDict<int, PrisonerTpl>;

/// <summary>What a player still has to settle with the jail.</summary>
public sealed class Sentence : Kept
{
    /// <summary>When it was given, in seconds since 1970.</summary>
    public long Given { get; set; }
    public int Reason { get; set; }
    /// <summary>The player knows why.</summary>
    public bool IsTold { get; set; }
    /// <summary>Silver to bet with. What wasn't bet stays owed.</summary>
    public int Lent { get; set; }
    /// <summary>It is over, and until then the player may say goodbye.</summary>
    public long Leaves { get; set; }
}

public sealed partial class World
{
    /// <summary>It is there once somebody had to go there, or wanted to.</summary>
    internal Jail Jail => OpenJail ??= new(this);
    internal Jail? OpenJail { get; private set; }
    internal long Seconds => Milliseconds / 1000;
}

/// <summary>Whoever has struck down too many peaceful people sits here for some minutes; others visit. The property "InJailTime" says until when.</summary>
sealed class Jail
{
    internal const string Release = "InJailTime";
    const int Visitors = 2, VisitCopper = 40, SecondsOfPlea = 300;

    readonly World _world;
    readonly HashSet<string> _visitors = [];
    /// <summary>When those are free whom nobody plays. They are soon back.</summary>
    readonly Dictionary<string, long> _others = [];

    internal Jail(World world)
    {
        _world = world;
        Run = world.Open(int.Parse(world.Tables.Constant("JailScene")), player => player.IsHeld || _visitors.Contains(player.Uid));
        (Run.Stays, Run.TakesBack) = (true, true);
        foreach (var prisoner in Run.Room.Actors.OfType<Npc>())
            if (world.Tables.Get<PrisonerData>().GetTemplate(prisoner.Kind.ID, allowNull: true) is { } row && world.Person(row.Name) is ScriptedPlayer player)
            {
                prisoner.LookLike(player);
                prisoner.Object.Set("Weapon", 0);
                prisoner.Object.Set("Wing", 0);
                prisoner.Object.Set(Camps.Nation, row.Camp);
                player.BeLockedOut(int.MaxValue); // not also in the village
            }
    }

    internal Run Run { get; }

    internal bool Has(Player player) => player.Room == Run.Room;

    internal void Visit(Player player)
    {
        _visitors.Add(player.Uid);
        Run.Enter(player, player.Arrival(Run.Room.Kind.ID, Visitors));
    }

    internal void Forget(Player player) => _visitors.Remove(player.Uid);

    /// <summary>Somebody whom nobody plays sits here for a while, and is then back where he came from.</summary>
    internal void Hold(ScriptedPlayer player, int minutes)
    {
        player.Object.Set(Release, (int)_world.Seconds + minutes * 60);
        Run.Enter(player);
        _world.After(minutes * 60, () =>
        {
            player.Object.Set(Release, 0);
            Run.Leave(player);
        });
    }

    // Who sits here

    internal sealed record Prisoner(string Name, int Camp, int Job, int Sex, int Level, int Post, int Kills, long Release, Player? Player);

    internal IEnumerable<Prisoner> Prisoners =>
    [
        .. _world.Tables.Get<PrisonerData>().GetData().Select(row => Describe(row.Name, row.Camp, row.Kills, ReleaseOf(row), _world.Person(row.Name), null)),
        .. Run.Players.Where(static player => player.IsHeld).Select(static player => Describe(player.Name, Camps.CampOf(player), player.Object.Int("CriminalValue") / 10, player.Object.Int(Release), player, player)),
    ];

    static Prisoner Describe(string name, int camp, int kills, long release, Player? known, Player? here) =>
        new(name, camp, known?.Object.Int("Job") ?? 1, known?.Object.Int("Sex") ?? 1, known?.Level ?? 1, known?.Object.Int("NationPost") ?? 0, kills, release, here);

    long ReleaseOf(PrisonerTpl row)
    {
        if (_world.IsOver(_others.GetValueOrDefault(row.Name) - row.Minutes * 60, row.Minutes * 60))
            _others[row.Name] = _world.Seconds + row.Minutes * 60;
        return _others[row.Name];
    }

    void Shorten(Prisoner prisoner, int seconds)
    {
        if (prisoner.Player is { } player)
            player.Object.Add(Release, -seconds);
        else
            _others[prisoner.Name] -= seconds;
    }

    // What visitors do

    internal void Plead(Player visitor, string name)
    {
        var prisoner = Prisoners.FirstOrDefault(one => one.Name == name && one.Camp == Camps.CampOf(visitor));
        if (!May(visitor, "PleadNum", "PleadNumMax", prisoner, name))
            return;
        Shorten(prisoner!, SecondsOfPlea);
        prisoner!.Player?.Notify(JailNotice.Pleaded, new WideStr(visitor.Name));
        visitor.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_PRISONER, 1, new WideStr(name), SecondsOfPlea);
    }

    internal void Insult(Player visitor, string name)
    {
        var prisoner = Prisoners.FirstOrDefault(one => one.Name == name && one.Camp != Camps.CampOf(visitor));
        if (!May(visitor, "InsultNum", "PleadInsultNumMax", prisoner, name))
            return;
        prisoner!.Player?.Notify(JailNotice.Splashed, new WideStr(visitor.Name));
        visitor.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_PRISONER, 2, new WideStr(name));
    }

    /// <summary>Counts it, and thanks with some copper.</summary>
    bool May(Player visitor, string count, string most, Prisoner? prisoner, string name)
    {
        var reason = !Has(visitor) || prisoner is null ? JailNotice.Gone : name == visitor.Name ? JailNotice.NotOneself : visitor.Object.Int(count) >= visitor.Constant(most) ? JailNotice.Enough : 0;
        if (reason != 0)
        {
            visitor.Notify(reason);
            return false;
        }
        visitor.Object.Add(count, 1);
        visitor.AddMoney(CapitalType.CAPITAL_COPPER, VisitCopper);
        return true;
    }
}

/// <summary>Rows of <see cref="SystemInfoData"/>.</summary>
static class JailNotice
{
    internal const int LedOff = 628201, Stays = 628202, MinutesLeft = 628203, Lent = 628204, NoSilver = 628205, NotNow = 628206, Free = 628207, TooMuch = 628208, BoughtOff = 628209,
        Gone = 628210, NotOneself = 628211, Enough = 628212, Pleaded = 628213, Splashed = 628214, Visits = 628215, NotFromHere = 628216, FreeOnly = 628217;
}

public partial class Player // pays for what it did
{
    internal const int CrimeOfJail = 50, CrimeOfMinute = 10;
    const int SecondsOfMinute = 60, MinutesOfJail = 5, SecondsToGo = 3, SecondsOfGoodbye = 20, SecondsOfBet = 30, BetsLent = 2;

    [Schema]
    static void DeclareSentence(ServerSchema schema) => schema.AddRecord(DataViewRecordNameDefine.JailPunishRec,
        OuterDataType.OUTER_TYPE_DWORD, OuterDataType.OUTER_TYPE_WIDESTR, OuterDataType.OUTER_TYPE_DWORD, OuterDataType.OUTER_TYPE_QWORD);

    /// <summary>It sits in jail, or is on its way there.</summary>
    internal bool IsHeld => Object.Int(Jail.Release) is > 0 and var release && Own<Sentence>().Given is var given && !World.IsOver(given, release - given);
    int SecondsHeld => IsHeld ? (int)(Object.Int(Jail.Release) - World.Seconds) : 0;

    /// <summary>True, and the player is told, when it can't go anywhere.</summary>
    bool StaysInJail()
    {
        if (IsHeld)
            Notify(JailNotice.Stays);
        return IsHeld;
    }

    void SetCrimes(int crimes)
    {
        const int worst = 30;
        Object.Set(Crimes, crimes);
        Object.Set(CrimeState, crimes >= worst ? Red : crimes > 0 ? Grey : 0);
    }

    /// <summary>Too much is too much: a first sentence, or another minute.</summary>
    void JudgeCrimes()
    {
        if (HasClient && Object.Int(Crimes) >= CrimeOfJail)
            Condemn(JailReason.JR_DEAD_JAIL, IsHeld ? 1 : MinutesOfJail + (Object.Int(Crimes) - CrimeOfJail) / CrimeOfMinute);
    }

    internal void Condemn(JailReason reason, int minutes, string by = "")
    {
        var sentence = Own<Sentence>();
        if (!IsHeld)
        {
            (sentence.Given, sentence.Reason, sentence.IsTold, sentence.Leaves) = (World.Seconds, (int)reason, false, 0);
            Object.Set(Jail.Release, (int)World.Seconds);
            Notify(JailNotice.LedOff);
        }
        else if (reason == JailReason.JR_DEAD_JAIL)
            sentence.Reason = (int)reason; // now it pays for its crimes, too
        Object.Add(Jail.Release, minutes * SecondsOfMinute);
        sentence.Changed();
        Record(DataViewRecordNameDefine.JailPunishRec).AddRow((int)(by.Length > 0 ? JailPunishType.JPT_OFFER_REWARD : JailPunishType.JPT_CRIME_STATE), new WideStr(by), minutes * SecondsOfMinute, World.Milliseconds);
    }

    /// <summary>Wherever it is, it comes back; and at the end it may go.</summary>
    [EachSecond]
    void ServeSentence()
    {
        if (Object.Int(Jail.Release) == 0 || IsDead)
            return;
        var (sentence, isIn) = (Own<Sentence>(), World.Jail.Has(this));
        if (!IsHeld)
        {
            if (isIn && sentence.Leaves == 0)
                SayGoodbye(sentence);
            else if (!isIn || World.IsOver(sentence.Leaves, 1))
                LeaveJail();
        }
        else if (!isIn)
        {
            if (World.Seconds >= sentence.Given + SecondsToGo)
                World.Jail.Run.Enter(this);
        }
        else if (SecondsHeld % SecondsOfMinute == 0)
            Notify(JailNotice.MinutesLeft, SecondsHeld / SecondsOfMinute);
    }

    void SayGoodbye(Sentence sentence)
    {
        sentence.Leaves = World.Seconds + SecondsOfGoodbye + 2;
        sentence.Changed();
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_JAIL, (int)JailS2CMsg.JAIL_S2C_LEAVE_JAIL, SecondsOfGoodbye * 1000);
    }

    /// <summary>What it sat for is paid, and the silver goes back. Whoever has only lost to an avenger keeps his bad name.</summary>
    void LeaveJail()
    {
        var sentence = Own<Sentence>();
        if ((int)Math.Min(sentence.Lent, Money(CapitalType.CAPITAL_TSILVER)) is > 0 and var back && AddMoney(CapitalType.CAPITAL_TSILVER, -back))
            sentence.Lent -= back;
        sentence.Leaves = 0;
        sentence.Changed();
        Object.Set(Jail.Release, 0);
        if (sentence.Reason != (int)JailReason.JR_OFFER_REWARD_JAIL)
            SetCrimes(0);
        if (Record(DataViewRecordNameDefine.JailPunishRec).GetRowCount() > 0)
            Record(DataViewRecordNameDefine.JailPunishRec).Clear();
        Notify(Object.Int(Crimes) > 0 ? JailNotice.FreeOnly : JailNotice.Free);
        World.Jail.Run.Leave(this);
    }

    [Ready]
    void ArriveInJail()
    {
        if (World.OpenJail?.Has(this) != true)
        {
            World.OpenJail?.Forget(this);
            return;
        }
        if (!IsHeld)
            return;
        var (sentence, cost) = (Own<Sentence>(), Constant("GambleCost"));
        if (!sentence.IsTold)
        {
            sentence.IsTold = true;
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_JAIL, (int)JailS2CMsg.JAIL_S2C_START_BE_JAIL, sentence.Reason);
            if (Money(CapitalType.CAPITAL_TSILVER) < cost && sentence.Lent == 0)
            {
                sentence.Lent = BetsLent * cost;
                AddMoney(CapitalType.CAPITAL_TSILVER, sentence.Lent);
                Notify(JailNotice.Lent, BetsLent);
            }
        }
        sentence.Changed();
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_JAIL, JailC2SMsg.JAIL_C2S_CONFIRM_LEAVE_JAIL)]
    void OnLeaveJail(ValueList args)
    {
        if (Object.Int(Jail.Release) != 0 && !StaysInJail())
            LeaveJail();
    }

    // What makes it shorter

    [Request(CustomHeader.CLIENT_CUSTOMMSG_JAIL, JailC2SMsg.JAIL_C2S_BEGIN_GAMBLE)]
    void OnJailBet(ValueList args)
    {
        var side = args.GetInt32(2, -1);
        if (!IsHeld || !World.Jail.Has(this) || side is not (0 or 1))
            Notify(JailNotice.NotNow);
        else if (!AddMoney(CapitalType.CAPITAL_TSILVER, -Constant("GambleCost")))
            Notify(JailNotice.NoSilver);
        else
        {
            var sentence = Own<Sentence>();
            sentence.Lent = Math.Max(sentence.Lent - Constant("GambleCost"), 0);
            sentence.Changed();
            var result = World.NextBet ?? World.Random.Next(2);
            var seconds = result == side ? Math.Min(SecondsOfBet, SecondsHeld) : 0;
            Object.Add(Jail.Release, -seconds);
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_JAIL, (int)JailS2CMsg.JAIL_S2C_GAMBLE_RESULT, side, result, seconds * 1000);
        }
    }

    /// <summary>With its crimes goes the same share of the time that is left.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_PK_MODEL, PKC2SMsg.PK_C2S_COST_MONEY_CLEAN_CRIME)]
    void OnBuyOff(ValueList args)
    {
        var (count, crimes) = (args.GetInt32(1, 0), Object.Int(Crimes));
        if (count < 1 || count > crimes)
            Notify(JailNotice.TooMuch, crimes);
        else if (!AddMoney(CapitalType.CAPITAL_GOLD, -2L * Constant("DecreaseCrimeVal") * count))
            Notify(CampNotice.NoGold);
        else
        {
            Object.Add(Jail.Release, -(int)((long)SecondsHeld * count / crimes));
            SetCrimes(crimes - count);
            Notify(JailNotice.BoughtOff, count);
        }
    }

    // Visits

    [NewDay]
    void RenewVisits()
    {
        Object.Set("PleadNum", 0);
        Object.Set("InsultNum", 0);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_PRISONER, 0)]
    void OnAskedForPrisoners(ValueList args)
    {
        var own = World.Jail.Prisoners.Where(one => one.Camp == Camps.CampOf(this)).ToArray();
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_PRISONER,
            [0, own.Length, .. own.SelectMany(static one => new object[] { new WideStr(one.Name), one.Job, one.Sex, one.Level, one.Post, one.Kills, one.Release })]);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_PRISONER, 1)]
    void OnPlead(ValueList args) => World.Jail.Plead(this, args.GetWideStr(1, ""));

    [Request(CustomHeader.CLIENT_CUSTOMMSG_PRISONER, 2)]
    void OnInsult(ValueList args) => World.Jail.Insult(this, args.GetWideStr(1, ""));

    [Request(CustomHeader.CLIENT_CUSTOMMSG_PRISONER, 3)]
    void OnVisitJail(ValueList args)
    {
        if (StaysInJail())
            return;
        if (!CanGo)
        {
            Notify(JailNotice.NotFromHere);
            return;
        }
        World.Jail.Visit(this);
        World.After(2, () => Notify(JailNotice.Visits));
    }

    // Console

    /// <summary>So bad is its name; from 50 on it goes to jail.</summary>
    [Command("crime N")]
    void SetCrimesByLine(int crimes)
    {
        SetCrimes(Math.Clamp(crimes, 0, 10_000));
        JudgeCrimes();
    }

    /// <summary>To jail with it: 0 for having struck down too many, 1 by order, 2 because somebody has paid for it.</summary>
    [Command("jail [REASON]")]
    void CondemnByLine(int reason = 0) => Condemn((JailReason)reason, MinutesOfJail, by: reason == (int)JailReason.JR_OFFER_REWARD_JAIL ? "Rook" : "");

    /// <summary>So many seconds of its sentence are left.</summary>
    [Command("free [SECONDS]")]
    void EndSentenceByLine(int seconds = 0) => Object.Set(Jail.Release, (int)World.Seconds + Math.Max(0, seconds));

    /// <summary>The next bets in jail end so: 1 for big, 0 for little; anything else is left to luck.</summary>
    [Command("jailbet SIDE")]
    void SetBetByLine(int side) => World.NextBet = side is 0 or 1 ? side : null;
}

public sealed partial class World
{
    internal int? NextBet { get; set; }
}
