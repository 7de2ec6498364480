/*
 * Tests what mounts, servants and relics learn, take in and look like, and which page of their
 * panel a thing leads to. The mount tests play against the server: they open the mount with
 * "function 7", give things and compare levels and bag counts after each request. Others build an
 * ElementItem or a step by hand and check its lookups without a request.
 */
using Vela.RedPoint;

namespace Vela.Client.Tests.Features;

/// <summary>What the mount learns and takes in, and what is refused.</summary>
public class ElementTests : InWorldTests
{
    const string Sugar = "230001", Clover = "230011", Heather = "230012";
    const int Hooves = 630001, Back = 630002;

    static ElementItem Mount => ObjectManager.mRole!.GetElementByType(ElementType.RIDE_ELEMENT)!;

    /// <summary>
    /// Returns the level after the answer, so a refusal shows as an unchanged number. Feed does the
    /// same for stones.
    /// </summary>
    int Teach(int skill)
    {
        Do(() => MessageHandler.LogicPassiveSkillUpgradeWithItem(skill));
        return Role.GetPassiveSkillLevel(skill);
    }

    int Feed(string stone)
    {
        Do(() => MessageHandler.OnElementAddSoul(stone));
        return Mount.GetSoulNumByID(stone);
    }

    [Test]
    public void SkillsTakeThingsAndTheirStep()
    {
        Do(() => MessageHandler.LogicPassiveSkillUpgradeWithItem(Hooves));
        Assert.That(Role.GetPassiveSkillLevel(Hooves), Is.Zero, "who can't ride has nobody to teach");
        Do("function 7");
        Assert.That(Teach(Hooves), Is.Zero, "there is no sugar");
        ServerRole.Give(Sugar, 100);
        var power = Role.power;
        // The first two levels cost 3 sugar together.
        Assert.That((Teach(Hooves), Teach(Hooves), Role.GetItemCountByItemId(Sugar)), Is.EqualTo((1, 2, 97)));
        Assert.That(Role.power, Is.GreaterThan(power));
        Assert.That(Teach(Back), Is.Zero, "that is for the second step");
        Do("mountlevel 11");
        Assert.That(Teach(Back), Is.EqualTo(1));
        for (var i = 0; i < 5; i++)
            Teach(Hooves);
        // From level 2, three of the five tries succeed and two are refused at no cost. The five
        // levels take 19 sugar, and the one of Back takes 1.
        Assert.That((Role.GetPassiveSkillLevel(Hooves), Role.GetItemCountByItemId(Sugar)), Is.EqualTo((5, 100 - 19 - 1)), "the last level is the last");
    }

    [Test]
    public void StonesAreTakenInForGoodAndOnlySoMany()
    {
        // A node that doesn't exist yet counts as unlit.
        bool IsLit() => Instance.Get<RedPointControl>()!.GetRPNode("MountPanel_Soul_RedPoint")?.ShowRed == true;
        Do("function 7");
        ServerRole.Give(Heather, 1);
        _game.Run(2);
        Assert.That((Feed(Heather), Feed("200001"), IsLit()), Is.EqualTo((0, 0, false)), "one is for the second step, the other no stone");
        ServerRole.Give(Clover, 7);
        _game.Run(2);
        Assert.That(IsLit());
        for (var i = 0; i < 7; i++)
            Feed(Clover);
        _game.Run(2);
        // Five of the seven stones go in. The other two stay in the bag, and the badge goes out
        // although they are there.
        Assert.That((Mount.GetSoulNumByID(Clover), Role.GetItemCountByItemId(Clover), IsLit()), Is.EqualTo((5, 2, false)));
        // The left side is more than the mount's own properties are worth, so the stones count
        // towards the power.
        Assert.That(Role.horseBattleAbility, Is.GreaterThan(UtilsProp.GetBattleAbility(Mount.curProp, 1)));
    }

    /// <summary>
    /// The id is the skill's number followed by its level in three digits: 630001 at 2 gives
    /// 630001002. An entry without a proper number gives no skill, and 630002 behind an empty entry
    /// doesn't come out either.
    /// </summary>
    [TestCase("630001:2:1,skill9:1:0", "630001002")]
    [TestCase("630001:12:0,,630002:1:0", "630001012")]
    [TestCase("", "")]
    public void AStepNamesItsSkills(string text, string skills) =>
        Assert.That(string.Join(' ', new ElementStepTpl.Step { sSkill = text }.sSkillID.Select(static skill => skill.sSkillID)), Is.EqualTo(skills));

    /// <summary>
    /// The cases fit 30200 plus the level, held between 1 and 20: level 0 still gets the first pack
    /// and level 60 the twentieth.
    /// </summary>
    [TestCase(0, 30201)]
    [TestCase(3, 30203)]
    [TestCase(60, 30220)]
    public void TrainingGivesItsPack(int level, int pack) => Assert.That(new ElementItem { ElementType = ElementType.SERVANT_ELEMENT }.GetFightPack(level), Is.EqualTo(pack));

    [Test]
    public void ALookThatComesForThingsBringsASkill()
    {
        var servant = new ElementItem { ElementType = ElementType.SERVANT_ELEMENT, ElementLevel = 21 };
        // Look 30004 leads back to servant 30001, while 30001 itself gives 0, being no such look.
        Assert.That((servant.GetServantIDBySkin(30004), servant.GetServantIDBySkin(30001), servant.GetSkillsByFashinID(30004)[0].sSkillID, servant.NextSkin), Is.EqualTo((30001, 0, "630014001", 30003)));
    }

    /// <summary>From the tip of a thing; whoever has no servant yet sees what one would be.</summary>
    [Test]
    public void WhatServantsAndRelicsTakeLeadsToThePageWhereTheyTakeIt()
    {
        // Joins the first two parts that PageFor gives, the page and what to select there, and
        // writes an item as its id so that it can be compared as text.
        static string Page(ElementType type, string thing) => string.Join(' ', ElementPanel.PageFor(type, [UtilsItem.GetItemInfo(thing, 0)]).Take(2).Select(static part => part is ItemInfo item ? item.strID : part));
        Assert.That(Page(ElementType.SERVANT_ELEMENT, "230021"), Is.Empty);
        Do("level 26");
        Assert.That(new[] { "230021", "230022", "230023", "230031" }.Select(static thing => Page(ElementType.SERVANT_ELEMENT, thing)), Is.EqualTo(new[] { "FORM", "Skill", "FORM 30004", "Soul 230031" }));
        Assert.That(new[] { "231701", "231702", "231703", "231711" }.Select(static thing => Page(ElementType.IMMORTAL_WEAPON_ELEMENT, thing)), Is.EqualTo(new[] { "UPGRADE", "FORM 31804", "Skill", "Soul 231711" }));
    }

    [Test]
    public void OatsInTheBagLeadToWhoeverEatsThem()
    {
        Do("function 7");
        // Takes the way without parameters, so it is the thing handed along that has to lead to
        // the upgrade page.
        Role.GoToEvent(FuncRecData.WaysTo(nameof(MountPanel))!.Find(static way => way.Params.Length == 0)!, [UtilsItem.GetItemInfo("219301", 0)]);
        _game.Run(1);
        Assert.That(UIManager.GetPanelScript<MountPanel>()?.uiComBind!.Get<UIToggle>("toggle_Upgrade")!.isOn, Is.True);
    }
}
