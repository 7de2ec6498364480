/*
 * Checks that a thing deselected by the player stays so when the list behind it changes. The test
 * plays the server: it fills records, opens a panel, switches one cell off and presses the button.
 * What the client then sends is read from `Asked`, while `Say` and `Tell` bring answers and
 * changed data. The order matters, since the choice has to be made before the change that might
 * undo it.
 */
using static Vela.Client.CRoleObject;
using static Vela.Client.DataViewRecordNameDefine;

namespace Vela.Client.Tests.Features;

/// <summary>What the player has taken out of a choice is not used up.</summary>
public class KeptThingsTests : OwnServerTests
{
    /// <summary>
    /// Switches off the first cell through the action its toggle would call, then gives the panel
    /// time to take it in. The list must have at least one cell.
    /// </summary>
    void TakeOut(LoopList? list)
    {
        list!.CellAt(0)!.GetInChildren<NormalItem>()!.param.toggleAction!(false);
        _game.Run(.3);
    }

    /// <summary>
    /// After the leading 1 come the number of runes and their rows. With row 1 taken out and row 3
    /// added later, 2 and 3 remain; a changed filter selects all three again.
    /// </summary>
    [TestCase(false, "[1, 2, 2, 3]")]
    [TestCase(true, "[1, 3, 1, 2, 3]", Description = "whoever changes the filter chooses anew")]
    public void ARuneThatWasTakenOutStaysWhenAnotherComes(bool refilters, string takenApart)
    {
        const string ember = "215112";
        Open(AFMFunction.AFM_RUNE);
        Add(VIEWPORT_RUNE_BOX, 1, "a", ember);
        Add(VIEWPORT_RUNE_BOX, 2, "b", ember);
        var part = Show<BattlePatternPanel>(1).uiComBind!.Get<UICommonBind>("ResolveModel")!;
        var embers = part.Get<UIToggle>("UIToggle1")!;
        // Off and on again, so that the filter changes even if it was on from the start.
        embers.Set(false);
        embers.Set(true);
        _game.Run(.3);
        part.Get<LoopList>("UIScroll")!.CellAt(0)!.GetInChildren<NormalItem>()!.param.btnAction!();
        Add(VIEWPORT_RUNE_BOX, 3, "c", ember);
        if (refilters)
        {
            embers.Set(false);
            embers.Set(true);
        }
        Press(part.Get<Button>("DecomposeBtn"));
        Assert.That(Asked, Has.One.EqualTo("CLIENT_CUSTOMMSG_RUNE " + takenApart));
    }

    /// <summary>Plain swords for the fire, and the page that burns them.</summary>
    PetReSolvePanel OpenFire(int swords)
    {
        foreach (var line in new[] { "give 11010001-20", "wear 11010001", $"give 11010001-10 {swords}" })
            Do(line);
        return Show<PetReSolvePanel>();
    }

    string[] Smelted => AskedFor("CLIENT_CUSTOMMSG_SMELT");

    [Test]
    public void ASwordThatWasTakenOutStaysWhenTheOthersAreSmelted()
    {
        var panel = OpenFire(swords: 3);
        var swords = Role.GetPackageItemData()!.GetDevourItems().Select(static item => item.itemInfo!.uniqueId).ToArray();
        // The worn sword must not be among those offered for the fire.
        Assert.That(swords, Has.Length.EqualTo(3));
        TakeOut(panel.uiComBind!.Get<LoopList>("UIScroll"));
        Press(panel, "Btn_ReSolve");
        Assert.That(swords.Count(Smelted.Single().Contains), Is.EqualTo(2));
        // The answer reports success but nothing leaves the bag, so the second press has to ask
        // for the same two swords and not for the one taken out.
        Say(CallbackDefine.SERVER_CUSTOMMSG_SMELT, 1);
        Press(panel, "Btn_ReSolve");
        Assert.That(Smelted, Has.Length.EqualTo(2), "the server has left all of them there");
        Assert.That(Smelted[1], Is.EqualTo(Smelted[0]));
    }

    [Test]
    public void WhatIsLeftIsChosenForTheFireAlsoWhereTheRestGoesAfterTheAnswer()
    {
        var panel = OpenFire(swords: 22);
        Press(panel, "Btn_ReSolve");
        // The answer comes before the swords disappear. Of 22, the first request takes 20; the
        // other 2 must be selected by themselves for the second.
        Say(CallbackDefine.SERVER_CUSTOMMSG_SMELT, 20);
        Tell(() =>
        {
            // Copied to an array first, because removing a sword changes the list being read.
            foreach (var sword in ServerRole.Bag.Items.Where(thing => Smelted[0].Contains(thing.Text("UniqueID"))).ToArray())
                ServerRole.Bag.Remove(sword);
        });
        Press(panel, "Btn_ReSolve");
        Assert.That(Smelted.Select(static asked => asked.Count(static c => c == ',')), Is.EqualTo(new[] { 20, 2 }));
    }

    [Test]
    public void WhatABeastIsNotToEatStaysWhenAllIsDoubled()
    {
        const string horn = "219421", salt = "219401";
        Open(AFMFunction.AFM_BEAST);
        Have(MoneyRecordData.CapitalType.CAPITAL_GOLD, 1000);
        Add(VIEWPORT_BEAST_EQUIP_BOX, 1, "worn", horn);
        // `Index` counts from 0, the rows from 1. The first cell is "a", so only "b" and "c" may
        // be fed to the worn piece, even after the second toggle has changed.
        foreach (var (i, id) in new[] { "a", "b", "c" }.Index())
            Add(VIEWPORT_BEAST_BOX, i + 1, id, salt, ("SmeltExp", 1));
        var part = Show<BeastPanel>((int)BeastPage.Upgrade).uiComBind!.Get<UICommonBind>("root_Upgrade")!;
        part.Get<UIToggle>("Tog_selAll")!.isOn = true;
        _game.Run(.3);
        TakeOut(part.Get<LoopList>("PackageLoopScroll"));
        part.Get<UIToggle>("Tog_used")!.isOn = true;
        _game.Run(.3);
        Press(part.Get<Button>("Btn_cast"));
        Assert.That(Asked, Has.One.EndsWith("1, worn, b, c]"));
    }

    /// <summary>The worn one has the better colour.</summary>
    [TestCase(0, true)]
    [TestCase(30322, false)]
    public void OnlySpiritGearThatIsWeakerIsTakenApartWithAllOthers(int gives, bool isWeaker)
    {
        Add(VIEWPORT_SPIRIT_BOX, 1, "old", "230322", ("BasePackage", gives));
        Add(VIEWPORT_SPIRIT_EQUIP_BOX, 2, "worn", "230324");
        Press(Show<SpiritDecomposePanel>(), "Btn_Outgrown");
        if (isWeaker)
            SayYes();
        // Weaker gear is sent only after a yes. With 30322 in `BasePackage` the old piece no
        // longer counts as weaker, so nothing is sent, and no question may be open although nobody
        // answered one.
        Assert.That((Asked.Contains("CLIENT_CUSTOMMSG_SPIRIT [4, old]"), Question), Is.EqualTo((isWeaker, "")));
    }
}
