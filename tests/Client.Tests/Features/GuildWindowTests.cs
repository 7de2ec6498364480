/*
 * Opens the guild's windows in a running game and checks what they show, what they ask of the
 * server and what they allocate. GuildWindowTests lets the world's own server answer and steers it
 * with commands through Do. GuildsElsewhereTests plays the server itself: Say sends a message,
 * Tell changes the server's role, and Asked and Times look at what the client has requested.
 * Windows and requests need frames to arrive, so most steps run the game before the next check.
 */
using Vela.RedPoint;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>The window of a guild with sixty members.</summary>
public class GuildWindowTests : InWorldTests
{
    [Test]
    public void NoPageAllocatesWhileNothingHappens()
    {
        Do("guild Slow Lanterns", 0);
        Do("function 16", 0); // cities
        _game.RunUntil(static () => Role.IsJionGuild());
        _game.Run(8);
        // Taken before any of these windows opens, but with guild and cities loaded, so that it
        // holds what a quiet frame costs anyway. Each page is measured against it.
        var without = LeastBytes();
        for (var tab = 0; tab < 5; tab++)
        {
            UIManager.CreatePanel<UnionPanel>(true, [tab]);
            // Opening a page allocates, so it gets time to load and settle before its frames are
            // measured.
            _game.Run(8);
            Assert.That(LeastBytes(), Is.AtMost(without), $"tab {tab}");
            UIManager.HidePanel(nameof(UnionPanel));
            _game.Run(.2);
        }
        foreach (var panel in (string[])[nameof(WarehousePanel), nameof(UnionBattlePanel)])
        {
            UIManager.CreatePanel(panel, true, false, []);
            _game.Run(8);
            // A window that never came up would add no allocations and pass the next check, so it
            // has to be showing first.
            Assert.That(UIManager.GetPanelScript(panel)?.isShowing, Is.True, panel);
            Assert.That(LeastBytes(), Is.AtMost(without), panel);
            UIManager.HidePanel(panel);
            _game.Run(.2);
        }
    }

    [Test]
    public void AnotherLeaderHardlyComesWhileTheirsIsHere()
    {
        Do("guild The Late Shift", 0);
        _game.RunUntil(static () => Role.IsJionGuild());
        UIManager.CreatePanel<UnionPanel>(true, [1]);
        Button? ask = null;
        // The page may come some frames after the panel. Each step of the chain gives null until
        // its part is there, and the wait goes on until the button is found.
        _game.RunUntil(() => (ask = UIManager.GetPanelScript<UnionPanel>()?.sceneObject.FindRecursively("Impeach")?.FindChild<Button>("Button")) is not null);
        _game.Run(1);
        Assert.That(ask!.looksOff, Is.False, "theirs never comes");
        foreach (var online in (int[])[1, 0])
        {
            var reply = new ValueList();
            // Four numbers stand before the member, as in the member list that
            // GuildsElsewhereTests sends, where the last two are the count. Write adds the
            // member's values in the order in which the client reads them.
            Args values = [0, 0, 1, 1, .. new GuildMemberUnit { guildPosition = (int)GuildPosition.MASTER, name = "Osk", online = online }.Write()];
            foreach (var value in values)
                reply.AddBoxed(value);
            Role.guildMemberInfoCallBack.ExecuteCalls([reply, 1]);
            // A leader who is online only makes the button look off; it can still be clicked. The
            // second round, with the leader away, shows that the look goes back again.
            Assert.That((ask.looksOff, ask.interactable), Is.EqualTo((online == 1, true)), "the guild may try all the same");
        }
    }

    /// <summary>What each frame allocates, whatever else goes on now and then.</summary>
    static long LeastBytes() => Enumerable.Range(0, 60).Min(static _ => BytesOfAFrame());

    /// <summary>
    /// The counter covers the current thread alone and only grows, so the difference is what this
    /// one frame allocated here; work on other threads is left out.
    /// </summary>
    static long BytesOfAFrame()
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        Loop.Frame(.03f);
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }
}

/// <summary>Guilds, as servers tell of them that have pages and parts of other sizes.</summary>
public class GuildsElsewhereTests : OwnServerTests
{
    /// <summary>
    /// One value leads the message, then each guild takes eleven values in a fixed order. The
    /// number also goes into the name, so a second part that begins at 11 continues a first part of
    /// ten without repeating a guild.
    /// </summary>
    void SayGuilds(int first, int count) => Say(CallbackDefine.SERVER_CUSTOMMSG_VIRTUALREC_ADD,
        ["", .. Enumerable.Range(first, count).SelectMany(static i => (object[])[i, new WideStr($"Guild {i}"), 1, new WideStr("Osk"), 1, 30, 1, 0, new WideStr(""), 1, 1])]);

    [Test]
    public void APageOfGuildsMayComeInTwoParts()
    {
        UIManager.CreatePanel<UnionListPanel>();
        _game.RunUntil(static () => UIManager.GetPanelScript<UnionListPanel>() is { isShowing: true });
        var scroll = UIManager.GetPanelScript<UnionListPanel>()!.uiComBind!.Get<UIScroll>("UILoopHorizontalScroll")!;
        int Pages() => Times($"CLIENT_CUSTOMMSG_GUILD [{(int)CSGuildMsg.CS_GUILD_GUILD_LIST},");
        // Opening the list has its own requests, so later counts are compared with this one and
        // not with zero.
        var one = Pages();
        SayGuilds(1, 10);
        // Raising the event stands for a player's scroll, which is what makes the list think of
        // its next page.
        scroll.onValueChanged.Raise(Vector2.Zero);
        Assert.That(Pages(), Is.EqualTo(one), "the rest of this page is still to come");
        SayGuilds(11, 5);
        scroll.onValueChanged.Raise(Vector2.Zero);
        _game.Run(.3);
        // Ten guilds did not finish the page, so scrolling asked for nothing; the five that
        // followed made it fifteen, and now one scroll brings one more request.
        Assert.That(Pages(), Is.EqualTo(one + 1));
    }

    [Test]
    public void TheWarehouseTellsOnceWhatHappenedAndFollowsThePoints()
    {
        var page = Show<WarehousePanel>();
        string Read(string name) => page.uiComBind!.Get<Text>(name)!.text;
        object[] old = [new WideStr("Osk"), "one", "11010002", "", 1, 1000L], recent = [new WideStr("Osk"), "two", "11010002", "", 1, 2000L];
        // The two entries are told again in part and then in full. They must be recognised as
        // known, so that the list ends with 2 lines and not with 5.
        foreach (var log in (Args[])[[2, .. old, .. recent], [1, .. recent], [2, .. old, .. recent]]) // whoever closes and opens the page asks twice
            Say(CallbackDefine.SERVER_CUSTOMMSG_GUILD, [(int)SCGuildMsg.SC_GUILD_REPERTORY_LOGS, .. log]);
        var lines = page.uiComBind!.Get<LoopList>("LogScroll")!.cellCount;

        Say(CallbackDefine.SERVER_CUSTOMMSG_GUILD, (int)SCGuildMsg.SC_GUILD_REPERTORY_ITEMS, 100, 0);
        page.OnClickOpenExchange(WarehousePanel.EquipInfo.ToExchange(200003, 30));
        // The points fall from 100 to 40 while the exchange window is open. At 30 apiece 100 would
        // pay for three, but 40 pays for one, so the limit has to follow at once.
        Say(CallbackDefine.SERVER_CUSTOMMSG_GUILD, (int)SCGuildMsg.SC_GUILD_REPERTORY_REDEEM_RESULT, 40, 1, "200003");
        Assert.That((lines, Read("MyNum"), page.uiComBind.Get<HowMany>("Count")!.Most), Is.EqualTo((2, "40", 1)), "the last exchange is paid only now");
    }

    [Test]
    public void AllMembersShowHoweverManyComeAtOnceAndNobodyAsksAgain()
    {
        const int part = 50, rest = 12;
        Tell(() => ServerRole.Object.SetWide("GuildName", "The Late Shift"));
        UIManager.CreatePanel<UnionPanel>(true, [1]);
        // The answers are sent only after the page has asked, as a server would do it.
        _game.RunUntil(() => Asked.Contains("CLIENT_CUSTOMMSG_GUILD [8]"));
        // Each message gives only its own count, 50 and then 12, so the page has to add the second
        // part to the first. All are online, which makes the expected number 62.
        foreach (var (first, count) in new[] { (0, part), (part, rest) })
            Say(CallbackDefine.SERVER_CUSTOMMSG_GUILD, [(int)SCGuildMsg.SC_GUILD_MEMBER_LIST, 0, count, count,
                .. Enumerable.Range(first, count).SelectMany(static i => new GuildMemberUnit { guildPosition = i == 0 ? 0 : 4, name = $"Member {i}", online = 1 }.Write())]);
        // News of the guild and a new applicant both reach the open page, and neither may make it
        // request the member list a second time.
        Role.guildInfoCallBack.ExecuteCalls([]);
        Say(CallbackDefine.SERVER_CUSTOMMSG_GUILD, (int)SCGuildMsg.SC_GUILD_NEW_APPLY, 1);
        var page = UIManager.GetPanelScript<UnionPanel>()!.GetSubPanel(UnionPanel.SubUIType.Member)!.Get<UICommonBind>()!;
        Assert.That(page.Get<Text>("Tex_OnlineMember")!.text, Does.Contain((part + rest).ToString()));
        Assert.That(Times("CLIENT_CUSTOMMSG_GUILD [8]"), Is.EqualTo(1));
    }

    [Test]
    public void BadgesOfTheGuildChangeAtOnceAndGoWithIt()
    {
        const int leader = 0, member = 4;
        (string Name, string Flag)[] badges = [("apply", "GuildPanel_0"), ("salary", "GuildPanel_3"), ("sign", "GuildPanel_6"), ("give", "GuildPanel_7"), ("build", "GuildPanel_8")];
        // Gives null until the node has been made, which is why the test waits for one before it
        // calls Lit.
        static RedPointNode? Badge(string flag) => Instance.Get<RedPointControl>()!.GetRPNode(flag + "_RedPoint");
        // Names come in the order of badges, whatever order they were lit in, and the expected
        // texts below follow that order.
        string Lit() => string.Join(' ', from badge in badges where Badge(badge.Flag)!.ShowRed select badge.Name);
        // No frame runs between the change and the reading, so this also checks that badges follow
        // a property at once.
        string After(string property, int value)
        {
            Tell(() => ServerRole.Object.Set(property, value));
            return Lit();
        }

        _game.RunUntil(static () => Badge("GuildPanel_8") is not null);
        _game.Run(1);
        Assert.That(Lit(), Is.Empty);
        Tell(() => ServerRole.Object.SetWide("GuildName", "The Late Shift"));
        Assert.That(After("GuildPosition", leader), Is.EqualTo("sign give"));
        Say(CallbackDefine.SERVER_CUSTOMMSG_GUILD, (int)SCGuildMsg.SC_GUILD_SALARY_INFO, 10, 0);
        Say(CallbackDefine.SERVER_CUSTOMMSG_GUILD, (int)SCGuildMsg.SC_GUILD_NEW_APPLY, 1);
        Assert.That(Lit(), Is.EqualTo("apply salary sign give"));
        // Losing the leader's position puts out the badge for applicants. Getting it back does not
        // light it again, because the applicant was announced once and that news is gone.
        Assert.That(After("GuildPosition", member), Is.EqualTo("salary sign give"), "others let people in");
        Assert.That(After("GuildPosition", leader), Is.EqualTo("salary sign give"), "it was told once");
        // The three calls run from left to right, and each puts out one badge: signing in, the
        // third donation, then taking the salary.
        Assert.That((After("GuildSignIn", 1), After("GuildDonateTimes", 3), After("GuildTakeSalary", 1)), Is.EqualTo(("salary give", "salary", "")));

        // Back to 0, so that these badges can be lit again and the end of the guild has all five
        // to clear.
        foreach (var property in (string[])["GuildSignIn", "GuildDonateTimes", "GuildTakeSalary"])
            After(property, 0);
        Say(CallbackDefine.SERVER_CUSTOMMSG_GUILD, (int)SCGuildMsg.SC_GUILD_BUILDING_INFO, 1, 1);
        Say(CallbackDefine.SERVER_CUSTOMMSG_GUILD, (int)SCGuildMsg.SC_GUILD_GUILD_NUM_INFO, 0, 5000);
        Say(CallbackDefine.SERVER_CUSTOMMSG_GUILD, (int)SCGuildMsg.SC_GUILD_NEW_APPLY, 1);
        // The building badge is not renewed at once like the others, so it needs this time to
        // light up after the building and the guild's 5000 are told.
        _game.Run(1);
        Assert.That(Lit(), Is.EqualTo("apply salary sign give build"));
        // An empty name means that the role has left its guild, which ends the reasons for all the
        // badges.
        Tell(() => ServerRole.Object.SetWide("GuildName", ""));
        Assert.That(Lit(), Is.Empty.Or.EqualTo("build"), "that one is looked at a moment later");
        _game.Run(1);
        Assert.That(Lit(), Is.Empty);
    }

    [Test]
    public void AFlagThatComesTooLateForItsPageIsNotTheOwnOne()
    {
        const int own = 3, other = 5;
        void SayFlag(int flag) => Say(CallbackDefine.SERVER_CUSTOMMSG_GUILD, (int)SCGuildMsg.SC_GUILD_GUILD_SYSMBOL, flag);
        Tell(() => ServerRole.Object.SetWide("GuildName", "The Late Shift"));
        SayFlag(own);
        UIManager.CreatePanel<GuildInfoPanel>(true, ["Nine Oars"]);
        _game.RunUntil(static () => UIManager.GetPanelScript<GuildInfoPanel>() is { isShowing: true });
        // The page closes before the flag it was opened for has come. The 5 that follows still
        // belongs to Nine Oars, so the own flag must stay 3.
        UIManager.GetPanelScript<GuildInfoPanel>()!.HideSelf();
        SayFlag(other);
        Assert.That(Role.curGuildFlag, Is.EqualTo(own));
    }

    [Test]
    public void OneCanGuessWhileAnOldFightIsListed()
    {
        const int city = 1;
        Do("function 16");
        void SayCities(int what, params Args more) => Say(CallbackDefine.SERVER_CUSTOMMSG_GUILD_PLUNDER, [what, .. more]);
        SayCities(3, (int)GuildPlunderState.GUILD_PLUNDER_STATE_GUESS, 600);
        SayCities(4, (int)GuildPlunderState.GUILD_PLUNDER_STATE_GUESS, 1, city, new WideStr(""), new WideStr("Nine Oars"), 20, new WideStr("Slow Lanterns"), 10);
        // The same city has a fight that is over, while the plunder as a whole is at the stage of
        // guessing. The button must go by the stage and not by the fight.
        SayCities(5, 1, city, (int)BattleState.BATTLE_STATE_END, 900);
        UIManager.CreatePanel<UnionBattlePanel>();
        _game.RunUntil(static () => UIManager.GetPanelScript<UnionBattlePanel>() is { isShowing: true });
        // The cities are told again with the window open, so that it has to draw them while it
        // already knows of the old fight.
        SayCities(4, (int)GuildPlunderState.GUILD_PLUNDER_STATE_GUESS, 1, city, new WideStr(""), new WideStr("Nine Oars"), 20, new WideStr("Slow Lanterns"), 10);
        var button = UIManager.GetPanelScript<UnionBattlePanel>()!.sceneObject.FindRecursively("Btn_Bindding")!.Get<Button>()!;
        button.onClick.Raise();
        // Gives the request time to get to the server before Asked is read.
        _game.Run(.3);
        Assert.That(Asked, Has.Member($"CLIENT_CUSTOMMSG_GUILD_PLUNDER [8, {city}]"));
    }
}
