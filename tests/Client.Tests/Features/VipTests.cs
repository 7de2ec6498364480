/*
 * Checks what a VIP level grants, how the VIP panels behave once the time is over, and how titles,
 * payment steps and pay buttons follow the server. The first fixture reads rights from a small
 * table that it loads before its cases and drops after them. The second plays the server itself:
 * it puts rows into EventTimerRecord, lets the game run and looks at the panels. The third sends
 * commands with Do and runs the game past the time they grant, so the seconds in a command and
 * those in Run belong together.
 */
using Vela.Server.Protocol;
using static Vela.Client.CRoleObject;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>What VIP levels are worth, and what the panels say of them.</summary>
public class VipRightTests
{
    /// <summary>
    /// A value is picked by level from sValueArray, and the last one holds for higher levels:
    /// "3,4,5,6" gives 5 at level 2 and 6 at level 9. Level is where a right begins to be listed.
    /// Rows with Level 0 appear only when they are worth something, so vip_smelt_point_rate is
    /// missing at level 0.
    /// </summary>
    [SetUp]
    public void MakeRights() => TestTables.Load<VipRightData>("""
        [["ID","sValueArray","Level"],["vip_guild_donate_num","3,4,5,6",0],["vip_smelt_point_rate","0,0.05",0],["vip_big_bugle","",1],["vip_north_abyss_num","0,0,2",2],["vip_right_team_god","0,0,0,1",2]]
        """);

    /// <summary>
    /// The table is held by the static TemplateManager, so without this its five rows would outlive
    /// the fixture.
    /// </summary>
    [TearDown]
    public void Forget() => TemplateManager.UnInit();

    /// <summary>
    /// Keeps the order of the list, so the cases check the order of the rights as well as their
    /// values.
    /// </summary>
    static string Lines(List<PrivilegeParam> rights) => string.Join(' ', rights.Select(static right => $"{right.dec}:{right.value}"));

    // One that is granted from some level on is told even while it is worth nothing.
    [TestCase(0, "vip_guild_donate_num:3", "vip_guild_donate_num:3")]
    [TestCase(1, "vip_guild_donate_num:4 vip_smelt_point_rate:0.05 vip_big_bugle:", "vip_guild_donate_num:4 vip_smelt_point_rate:0.05")]
    [TestCase(2, "vip_guild_donate_num:5 vip_smelt_point_rate:0.05 vip_big_bugle: vip_north_abyss_num:2 vip_right_team_god:0", "vip_guild_donate_num:5 vip_smelt_point_rate:0.05 vip_north_abyss_num:2")]
    [TestCase(9, "vip_guild_donate_num:6 vip_smelt_point_rate:0.05 vip_big_bugle: vip_north_abyss_num:2 vip_right_team_god:1",
        "vip_guild_donate_num:6 vip_smelt_point_rate:0.05 vip_north_abyss_num:2 vip_right_team_god:1")]
    [ChangesNothing]
    public void EachLevelTellsWhatItHas(int level, string ofLevel, string ofCard) =>
        Assert.That((Lines(PrivilegeParam.OfLevel(level)), Lines(PrivilegeParam.OfCard(level))), Is.EqualTo((ofLevel, ofCard)));
}

/// <summary>Beside a server that doesn't say when that time is over.</summary>
public class VipElsewhereTests : OwnServerTests
{
    [Test]
    public void WhoeverReadsOnWhenTheTimeIsOverIsLeftAlone()
    {
        // The time ends 3 seconds from now, so the 4 seconds of Run below pass its end while the
        // panel is open.
        Tell(() => Record(EventTimerRecord).AddRow(VipTimer, UtilTools.GetTotleSeconds() + 3L));
        var panel = Show<VipPanel>();
        _game.Run(4);
        var rights = panel.sceneObject.FindRecursively("scroll_VipCardRight1")!.Get<LoopList>()!;
        // Starts the list at its last entry, so that any later jump back to the top shows in the
        // position.
        rights.RefillCells(rights.totalCount - 1);
        _game.Run(.1);
        var place = rights.content!.anchoredPosition.Y;
        _game.Run(3);
        Assert.That((Role.CheckVip(), rights.content.anchoredPosition.Y), Is.EqualTo((false, place)));
        // A list that never left the top would pass the comparison above without proving anything.
        Assert.That(place, Is.Positive);
    }

    [TestCase(true)]
    [TestCase(false, Description = "its row only comes anew")]
    public void AVipIsOfferedACardOnceHisOwnIsOver(bool isOver)
    {
        TellTime();
        // The end lies 1000 seconds ahead on the server's clock, so the 2 seconds of Run can't use
        // it up. Whatever ends the VIP here is the loss of the row.
        Tell(() => Record(EventTimerRecord).AddRow(VipTimer, ServerRole.World.Milliseconds / 1000 + 1000));
        // Clear leaves the record empty, and the offer must open. Renew brings the row anew, and a
        // row that is gone only for that moment must not count as the end.
        if (isOver)
            Tell(() => Record(EventTimerRecord).Clear());
        else
            Renew(EventTimerRecord);
        _game.Run(2);
        Assert.That(UIManager.HasPanel<VipexperiencePanel>(), Is.EqualTo(isOver));
    }

    [Test]
    public void AVipReadsOn()
    {
        Tell(() => Record(EventTimerRecord).AddRow(VipTimer, 0L));
        var page = Show<VipPanel>().sceneObject;
        var lists = new[] { "scroll_VipLvs", "scroll_VipCardRight2" }.Select(name => page.FindRecursively(name)!.Get<LoopList>()!).ToArray();
        foreach (var list in lists)
            list.RefillCells(list.totalCount - 1);
        _game.Run(.1);
        // Positions are cut to whole numbers, so a shift of less than one unit doesn't count as a
        // jump.
        string Places() => string.Join(' ', lists.Select(static list => (int)list.content!.anchoredPosition.Y));
        var before = Places();
        Renew(EventTimerRecord);
        Assert.That(Places(), Is.EqualTo(before));
        // The text holds two numbers, so the start rules out a first list at 0 and the end a
        // second one at 0.
        Assert.That(before, Does.Not.StartWith("0").And.Not.EndsWith(" 0"));
    }

    [Test]
    public void CardsHaveTheirPriceAsSoonAsTheGoodsHaveCome()
    {
        var card = VipCardData.All[^1];
        UIManager.CreatePanel<VipPanel>();
        // The page has to be up before the goods arrive, for the price must then be filled in by
        // the message and not while the page is built.
        _game.RunUntil(static () => SubUIManager.IsShowing<VipPanelVip>(nameof(VipPanel)));
        // Of these values the test reads back 77, which must turn up as the price of the item
        // named by card.ItemId.
        Say(CallbackDefine.SERVER_CUSTOMMSG_SHOP_INFO, (int)SERVER_SUB_MSG.SC_SUB_SHOP_RETRIEVE, (int)ShopType.SHOP_TYPE_GOLD, 1, 0, 0, 1, 1, card.ItemId.ToString(), 1, -1, 77, 0, 0f, 0);
        Assert.That(SubUIManager.GetSubUI<VipPanelVip>(nameof(VipPanel))!.Get<UICommonBind>()!.Get<Text>("txt_CardPrice")!.text, Is.EqualTo("77"));
    }
}

/// <summary>Being a VIP for a while, with the real server.</summary>
public class VipTimeTests : InWorldTests
{
    const VipRightType Gifts = VipRightType.vip_guild_donate_num;

    [Test]
    public void EveryRightIsDescribed() =>
        Assert.That(TemplateManager.GetTemplateData<VipRightData>()!.GetData().ToArray().Select(static right => right.ID).Where(static right => !TextManager.HasString(right, TextManager.StringType.Null)), Is.Empty);

    [Test]
    public void RightsComeAndGoWithTheTime()
    {
        // Level 3 for 4 seconds. One of them passes here, which leaves the checks below about 3
        // seconds in which the role is still a VIP.
        Do("vip 3 4", 1);
        Assert.That((Role.CheckVip(), Role.GetVipRightTimes(Gifts)), Is.EqualTo((true, 6f)));
        // The search starts from the role's own level. At level 3 the value is 5, and the next
        // larger one is 10 at index 4.
        Assert.That((VipRightData.GetVipRightNextTimes("0,0,5,5,10", out var more, out var level), more, level), Is.EqualTo((true, 10, 4)));
        // This list ends at index 3, the level the role already has, so nothing better follows.
        Assert.That(VipRightData.GetVipRightNextTimes("0,1,2,3.5", out _, out _), Is.False);
        _game.Run(5);
        // The role's own method gives 0 once the time is over, while the one of VipRightData falls
        // back to the value of level 0.
        Assert.That((Role.CheckVip(), Role.GetVipRightTimes(Gifts), VipRightData.GetVipRightTimes(Gifts)), Is.EqualTo((false, 0f, 3f)), "everybody has three");
        // A time of 0 means without end, not over at once.
        Do("vip 3 0", 1);
        Assert.That(Role.IsVipPerpetual);
    }

    [Test]
    public void TheTitleOfAVipGoesWithTheLevelAndTheTime()
    {
        const int first = 32001, second = 32002;
        var rules = TemplateManager.GetTemplateData<VipRuleData>()!;
        // The rest relies on levels 3 and 4 having different titles, so the table is checked
        // first.
        Assert.That((rules.GetTemplate((byte)3)!.TitleId, rules.GetTemplate((byte)4)!.TitleId), Is.EqualTo((first, second)));
        (bool, bool) Titles() => (Role.GetTitleRecordItem(first) is not null, Role.GetTitleRecordItem(second) is not null);
        Do("vip 3 9", 1);
        // About one of the 9 seconds has passed; the range leaves room for the clock.
        Assert.That((Titles(), Role.GetTitleValidTime(first) is > 6 and <= 9), Is.EqualTo(((true, false), true)));
        Do($"set me CurTitle {first}", 0);
        Do("vip 4 4", 1);
        Assert.That((Titles(), Role.ReadInt("CurTitle")), Is.EqualTo(((false, true), second)), "whoever wears the one wears the other");
        // The 4 seconds of level 4 are over by now, so the title goes and the role wears none.
        _game.Run(5);
        Assert.That((Titles(), Role.ReadInt("CurTitle")), Is.EqualTo(((false, false), 0)));
    }

    /// <summary>The steps of payments, each once, and none before it is reached.</summary>
    [Test]
    public void WhatComesWithPaymentsIsTakenOnce()
    {
        int Lanterns() => Role.GetItemCountByItemId("232101");
        void Take(int step)
        {
            // The request returns before the server has answered, so the game runs on for half a
            // second before anything is counted.
            MessageHandler.OnLogicGetFirstCharge(step);
            _game.Run(.5);
        }
        Take(1);
        Assert.That((Lanterns(), Role.frontPayAwardRecordData.GetLevel()), Is.EqualTo((0, 1)), "nothing was paid");
        Do("pay gold600");
        // GetLevel is the step to be taken next. Step 2 is refused while that is 1, then step 1 is
        // granted and its repetition refused, which leaves one lantern and level 2.
        Take(2);
        Take(1);
        Take(1);
        Assert.That((Lanterns(), Role.frontPayAwardRecordData.GetLevel(), Role.payRecordData.IsFirstPay("gold600")), Is.EqualTo((1, 2, false)));
        Do("pay gold2500");
        Assert.That((Role.frontPayAwardRecordData.GetLevel(), Role.frontPayAwardRecordData.HasAward(3)), Is.EqualTo((2, true)), "the second waits, and the third behind it");
    }

    [Test]
    public void TheWayToPayIsTheSameInTheNextScene()
    {
        Do("level 20");
        Do("pay gold5000"); // all steps at once
        // Steps are granted in order, so they are asked for one by one until the table has no
        // further row.
        for (var step = 1; FirstChargeData.GetTpl(step) is not null; step++)
            Do(null, () => MessageHandler.OnLogicGetFirstCharge(step));
        Do("pay thirdGift");
        bool Shows(string button) => UIManager.GetPanelScript<PlayerMainPanel>()?.sceneObject.FindRecursively(button) is { activeSelf: true };
        _game.RunUntil(() => Shows("BtnChongzhi") && !Shows("BtnThirdCharge"));
        // A change of scene replaces the Role object. Comparing references tells when the new one
        // is there, and payShop.IsKnown that its payments have arrived.
        var before = Role;
        Do("scene 12", 0);
        _game.RunUntil(() => Role != before && Role is { payShop.IsKnown: true });
        Assert.That((Shows("BtnThirdCharge"), Shows("BtnChongzhi")), Is.EqualTo((false, true)));
    }
}
