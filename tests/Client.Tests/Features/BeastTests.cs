/*
 * Checks beast gear and smelting, first as plain rule functions on small hand-made data, then in a
 * running world. The world tests hand things over through ServerRole or give commands through Do,
 * let the game run a moment so that the client can follow, and then read data views or panels. A
 * check made straight after a request could still see the old state.
 */
using Vela.RedPoint;

namespace Vela.Client.Tests.Features;

/// <summary>
/// NeedExp is what it takes to leave the row's level: from colour 2, level 3, it takes 100 to reach
/// 4 and 200 more to reach 5. The 300 in the row of the last level is not asked for.
/// </summary>
public class BeastRulesTests
{
    /// <summary>Colour 2 ends with level 5, colour 3 with level 1.</summary>
    static readonly BeastStrConfigData Levels = TestTables.Make<BeastStrConfigData>(
        """[["ID","NeedExp","ColorLevel","Level"],[1,100,"2","3"],[2,200,"2","4"],[3,300,"2","5"],[4,10,"3","0"],[5,0,"3","1"]]""");

    /// <summary>
    /// Towards names the level that the experience is filling. Exactly 100 still shows 4, and only
    /// 101 goes on to 5; past the last level the answer stays there.
    /// </summary>
    [ChangesNothing]
    [TestCase(2, 3, 1, 4)]
    [TestCase(2, 3, 100, 4)]
    [TestCase(2, 3, 101, 5)]
    [TestCase(2, 3, 9999, 5, Description = "there is no sixth")]
    [TestCase(3, 0, 11, 1)]
    [TestCase(3, 1, 50, 1)]
    public void ThePreviewEndsWithTheLastLevel(int color, int level, long exp, int towards) =>
        Assert.That(BeastStrengthenRules.Towards(Levels, color, level, exp), Is.EqualTo(towards));

    /// <summary>
    /// Reach gives the level attained and the rest. 299 pays 100 for level 4 and keeps 199, one
    /// short of the 200 for level 5. At the last level the rest is dropped, so 1000 leaves 0 and
    /// not 700.
    /// </summary>
    [ChangesNothing]
    [TestCase(2, 3, 99, 3, 99)]
    [TestCase(2, 3, 100, 4, 0)]
    [TestCase(2, 3, 299, 4, 199)]
    [TestCase(2, 3, 1000, 5, 0)]
    [TestCase(3, 1, 1000, 1, 0)]
    public void APieceKeepsWhatIsLeftOnTheWay(int color, int level, long exp, int reached, long left) =>
        Assert.That(BeastStrengthenRules.Reach(Levels, color, level, exp), Is.EqualTo((reached, left)));

    /// <summary>
    /// Missing counts up to the last level: 100 + 200, less the 40 already there, is 260.
    /// </summary>
    [ChangesNothing]
    [TestCase(2, 3, 40, ExpectedResult = 260)]
    [TestCase(2, 5, 0, ExpectedResult = 0, Description = "it is at its last level")]
    public long WhatAPieceStillTakes(int color, int level, long exp) => BeastStrengthenRules.Missing(Levels, color, level, exp);
}

public class SmeltRulesTests
{
    /// <summary>
    /// One factor for each colour, counted from 0, so colour 2 gets 1.5.
    /// </summary>
    const string Factors = "1,1,1.5";

    /// <summary>
    /// Type 101 is worth its SmeltPoint times the factor, 10 × 1.5 = 15, whatever the count. Type
    /// 803 ignores the factor and counts pieces, 10 × 5 = 50. A colour beyond the list gives 0
    /// instead of failing.
    /// </summary>
    [ChangesNothing]
    [TestCase(101, 2, 1, 15, Description = "gear, by its colour")]
    [TestCase(101, 2, 5, 15, Description = "it isn't stacked")]
    [TestCase(101, 9, 1, 0, Description = "a colour without a factor")]
    [TestCase(803, 2, 5, 50)]
    public void WhatThingsLeave(int type, int color, int count, double worth) =>
        Assert.That(SmeltRules.Worth(new() { iItemType = type, iColorLevel = color, SmeltPoint = 10 }, count, Factors), Is.EqualTo(worth));

    /// <summary>
    /// Two stars are enough even with colour 1, and colour 4 is enough without stars, while one
    /// star with colour 3 isn't.
    /// </summary>
    [TestCase(1, 3, 1, ExpectedResult = false)]
    [TestCase(2, 1, 1, ExpectedResult = true, Description = "stars")]
    [TestCase(0, 4, 1, ExpectedResult = true)]
    [TestCase(0, 2, 4, ExpectedResult = true, Description = "a necklace")]
    [TestCase(0, 1, 5, ExpectedResult = false)]
    public bool SomeGearIsAskedFor(int star, int color, int position) => SmeltRules.IsPrecious(new() { star = star, iColorLevel = color }, position);
}

public class ReSolveTests : InWorldTests
{
    void Open()
    {
        Do("level 25", 0); // from there on it is of use
        Do("dress", 0); // what would be a gain isn't chosen by itself
        _game.Run(.3);
        UIManager.CreatePanel("PetReSolvePanel", true, false, []);
        _game.RunUntil(static () => UIManager.GetPanelScript<PetReSolvePanel>() is { isShowing: true });
    }

    [Test]
    public void WithNothingChosenThePanelGoesOn()
    {
        Open();
        var panel = UIManager.GetPanelScript<PetReSolvePanel>()!;
        SceneObject Child(string name) => panel.uiComBind!.Get<SceneObject>(name)!;
        // This press has nothing to send. If it left the panel waiting for an answer, the sword
        // given next would not appear in the list.
        Child("Btn_ReSolve").Get<Button>()!.onClick.Raise();
        ServerRole.Give("11010001", 1, color: 1);
        _game.Run(.3);
        Assert.That((Child("BagNonePart").activeSelf, Child("UIScroll").activeSelf), Is.EqualTo((false, true)));
        panel.SelectForgeList(0);
        Child("Btn_ReSolve").Get<Button>()!.onClick.Raise();
        // A second press before the answer must neither count twice nor hold the panel up: the
        // points are 8, and the panel is empty again.
        Child("Btn_ReSolve").Get<Button>()!.onClick.Raise();
        _game.Run(.3);
        Assert.That((ServerRole.Money(MoneyRecordData.CapitalType.CAPITAL_SMELT), Child("BagNonePart").activeSelf), Is.EqualTo((8, true)));
    }

    [Test]
    public void ALostAnswerLeavesNothingWaiting()
    {
        ServerRole.Give("11010001", 1, color: 1);
        Open();
        _game.Run(.3);
        var panel = UIManager.GetPanelScript<PetReSolvePanel>()!;
        var names = panel.uiComBind!;
        names.Get<Button>("Btn_ReSolve")!.onClick.Raise();
        // With its handler gone the panel doesn't hear the answer. A new delegate with the same
        // target and method equals the subscribed one. The method is found by its name as text, so
        // renaming it breaks this only at run time.
        MessageHandler.equipForgeDelegate.RemoveCalls((UserDelegate.OnCallBack)Delegate.CreateDelegate(typeof(UserDelegate.OnCallBack), panel, "OnForgeCallBack"));
        _game.Run(1);
        Assert.That(names.Get<SceneObject>("BagNonePart")!.activeSelf, Is.False, "it waits");
        _game.Run(3);
        Assert.That(names.Get<SceneObject>("BagNonePart")!.activeSelf);
    }

    /// <summary>
    /// The sword is handed in by message, past the panel, so the panel's own choice of things can't
    /// be what keeps the plain one back.
    /// </summary>
    [TestCase(0, false)]
    [TestCase(1, true)]
    public void ATaskTakesOnlyWhatThePanelOffers(int star, bool isTaken)
    {
        const int shiny = 219441;
        Do($"task {shiny}", 0);
        ServerRole.Give("11010001", 1, color: 1, star: star);
        _game.Run(.3);
        PackDataViewBaseItem? Sword() => Role.GetPackageItemData()!.GetDevourItems().FirstOrDefault();
        MessageHandler.OnLogicSubmitTaskItem(shiny, Sword()!.itemInfo!.uniqueId);
        _game.Run(.3);
        Assert.That(Sword() is null, Is.EqualTo(isTaken));
    }
}

public class BeastTests : InWorldTests
{
    const int Howler = 1, Stonehorn = 2;
    /// <summary>
    /// BrambleHorn is too plain for Stonehorn, DuskHorn is good enough for both beasts, and
    /// SaltLick can't be worn.
    /// </summary>
    const string BrambleHorn = "219421", BrambleTooth = "219422", DuskHorn = "219431", SaltLick = "219401";

    static BeastPanel Panel => UIManager.GetPanelScript<BeastPanel>()!;

    void Give(params string[] things)
    {
        foreach (var thing in things)
            ServerRole.Give(thing, 1);
        _game.Run(.3);
    }

    /// <summary>
    /// The request names the single piece by its uniqueId, not by its kind. First throws when the
    /// box holds none of that kind, so Give has to come before.
    /// </summary>
    void PutOn(int beast, string piece)
    {
        MessageHandler.OnLogicRequestBeastEquip(beast, Instance.Get<BeastBoxDataView>()!.GetAll().First(entry => entry.itemInfo!.strID == piece).uniqueId);
        _game.Run(.3);
    }

    /// <summary>One for which the beasts' box has no room lies among all other things.</summary>
    [Test]
    public void APieceHasItsWorthAmongOtherGear()
    {
        var horn = (BeastDebrisItemInfo)UtilsItem.GetItemInfo(DuskHorn, 0)!;
        Assert.That(UtilsProp.GetEquipBattleAbility(horn), Is.Positive.And.EqualTo(UtilsProp.GetBeastBattleAbility(horn)));
    }

    /// <summary>
    /// HasBetter is asked for one beast and one place, the badge for the whole panel. They part
    /// after the second BrambleHorn: it is no better for Howler, yet the badge shows.
    /// </summary>
    [Test]
    public void OnlyWhatABeastCanWearIsWorthALook()
    {
        Do("level 10", 0);
        bool Badge()
        {
            _game.Run(1);
            return Instance.Get<RedPointControl>()!.GetRPNode("BeastPanel_0_RedPoint")!.ShowRed;
        }
        Give(SaltLick);
        Assert.That((BeastRules.HasBetter(Howler, 1), Badge()), Is.EqualTo((false, false)), "nobody wears a stone");
        Give(BrambleHorn);
        Assert.That((BeastRules.HasBetter(Howler, 1), BeastRules.HasBetter(Stonehorn, 1), Badge()), Is.EqualTo((true, false, true)), "one of them wears nothing so plain");
        PutOn(Howler, BrambleHorn);
        Assert.That((BeastRules.HasBetter(Howler, 1), Badge()), Is.EqualTo((false, false)));
        Give(BrambleHorn);
        Assert.That((BeastRules.HasBetter(Howler, 1), Badge()), Is.EqualTo((false, true)), "as good as the worn one");
        Give(DuskHorn);
        Assert.That((BeastRules.HasBetter(Howler, 1), BeastRules.HasBetter(Stonehorn, 1)), Is.EqualTo((true, true)));
    }

    /// <summary>The other horn is stronger, but too plain for him.</summary>
    [Test]
    public void TheOnlyHornThatABeastWouldWearIsDear()
    {
        Do("level 10", 0);
        Give(BrambleHorn, DuskHorn);
        PackDataViewBeastBoxItem Horn(string kind) => Instance.Get<BeastBoxDataView>()!.GetAll().First(entry => entry.itemInfo!.strID == kind);
        // Makes the plain horn the stronger by one, so a choice by strength alone would overlook
        // the DuskHorn, the only one of the two that Stonehorn accepts.
        Horn(BrambleHorn).battleAbility = Horn(DuskHorn).BattleAbility + 1;
        Assert.That(Horn(DuskHorn).IsDear);
    }

    [Test]
    public void EachBeastThatWaitsForAHornIsSparedOne()
    {
        const int horn = 1;
        Do("level 10", 0);
        var color = UtilsItem.GetItemInfo(DuskHorn, 0)!.iColorLevel;
        // Counts the beasts whose least colour for the horn's place is met by the DuskHorn. It is
        // read from the tables, so the test follows when beasts are added.
        var waiting = TemplateManager.GetTemplateData<BeastConfigData>()!.GetAll()!.Count(beast => BeastBoxConfigData.GetColor(beast.ID, horn) <= color);
        // One more than can be worn: if three beasts wait, four horns come and three are dear.
        // Once Howler wears his, two are.
        Give([.. Enumerable.Repeat(DuskHorn, waiting + 1)]);
        Assert.That((waiting > 1, Instance.Get<BeastBoxDataView>()!.GetAll().Count(static entry => entry.IsDear)), Is.EqualTo((true, waiting)));
        PutOn(Howler, DuskHorn);
        Assert.That(Instance.Get<BeastBoxDataView>()!.GetAll().Count(static entry => entry.IsDear), Is.EqualTo(waiting - 1));
    }

    [Test]
    public void APreviewTellsWhatGoodPiecesOftenHave()
    {
        Instance.Get<ShowTip>()!.ShowItemTip(UtilsItem.GetItemInfo(DuskHorn, 0), ShowTip.OpenType.RangTip);
        _game.RunUntil(static () => UIManager.GetPanelScript<BeastDebrisTipsPanel>() is { isShowing: true });
        _game.Run(.3);
        var tip = UIManager.GetPanelScript<BeastDebrisTipsPanel>()!.uiComBind!.Get<SceneObject>("prefab_Root")!.Get<UICommonBind>()!;
        var rows = tip.Get<SceneObject>("root_ModifyAddProp")!.transform;
        string[] names = [.. Enumerable.Range(0, rows.childCount).Select(i => rows.GetChild(i).Get<UICommonBind>()).OfType<UICommonBind>().Select(static row => row.Get<Text>("Tex_PropertyBase")!.text)];
        Assert.That((names.Length, names.All(static name => name.Contains("[Often]"))), Is.EqualTo((3, true)));
        Assert.That(new[] { "Btn_Equip", "Btn_UnEquip", "Btn_Upgrade", "root_Grade" }.Any(part => tip.Get<SceneObject>(part)!.activeSelf), Is.False);
    }

    [Test]
    public void ThePlaceThatCanBeBoughtIsOfferedAsLongAsThereIsOne()
    {
        Do("level 10", .3);
        UIManager.CreatePanel<BeastPanel>(true, []);
        _game.RunUntil(static () => UIManager.GetPanelScript<BeastPanel>() is { isShowing: true });
        var info = Panel.uiComBind!.Get<UICommonBind>("root_Info")!;
        (bool, string) Offer()
        {
            _game.Run(.3);
            return (info.Get<Button>("btn_AddBeast")!.sceneObject.activeSelf, info.Get<Text>("txt_BeastNum")!.text);
        }
        Assert.That(Offer(), Is.EqualTo((true, "0/1")));
        // One more place raises the limit from 1 to 2 and takes the button away. Setting it back
        // must undo both, so the panel can't just hide the button for good.
        ServerRole.Object.Set("ExpendNum", 1);
        Assert.That(Offer(), Is.EqualTo((false, "0/2")));
        ServerRole.Object.Set("ExpendNum", 0);
        Assert.That(Offer(), Is.EqualTo((true, "0/1")));
    }

    [Test]
    public void AnotherPieceCanBeAskedForWhileOneIsStrengthened()
    {
        Do("level 10", 0);
        Give(BrambleHorn, BrambleTooth);
        PutOn(Howler, BrambleHorn);
        PutOn(Howler, BrambleTooth);
        string Shown(BeastSlotType slot)
        {
            // The tooth opens the panel, and the horn is asked for while the tooth still shows.
            // CreatePanel then has to hand the new arguments to the open panel.
            UIManager.CreatePanel<BeastPanel>(true, [BeastPage.Upgrade, Instance.Get<BeastEquipBoxDataView>()!.GetItem(Howler, (int)slot)]);
            _game.RunUntil(static () => UIManager.GetPanelScript<BeastPanel>() is { isShowing: true });
            _game.Run(.3);
            return Panel.uiComBind!.Get<UICommonBind>("root_Upgrade")!.Get<Text>("Txt_itemname")!.text;
        }
        Assert.That((Shown(BeastSlotType.Tooth), Shown(BeastSlotType.Horn)), Is.EqualTo((UtilsItem.GetColorName(BrambleTooth, 0), UtilsItem.GetColorName(BrambleHorn, 0))));
    }
}
