/*
 * Plays a role at the workbench, where worn pieces are strengthened and take gems, and checks what
 * was paid and what EquipPanel shows. The base class enters the world first, then OpenWorkbench
 * unlocks strengthening and gems. Tests give items on the server's side, send requests through
 * MessageHandler or click in the panel, and let frames pass before they read the client's copy of
 * the result. An error that the client logs on the way fails the test too, when the base class
 * leaves the world.
 */
namespace Vela.Client.Tests.Features;

/// <summary>What goes wrong at the workbench, or changes under the player's hands.</summary>
public class WorkbenchTests : InWorldTests
{
    const string Sword = "11010001", Coat = "12010001", Whetstone = "200021", Ruby = "300101", Draught = "200001";
    /// <summary>
    /// Weapon and Armour are positions of worn pieces, AnyGem is a place within a piece. Places
    /// count from 1 and the lists of gems from 0, hence AnyGem - 1. A ruby fits places 1 and 4, but
    /// not 2 and 3.
    /// </summary>
    const int Weapon = 1, Armour = 2, AnyGem = 4;

    static EquipPanel Panel => UIManager.GetPanelScript<EquipPanel>()!;

    /// <summary>It opens at levels 3 and 4, and all its places for gems to VIPs.</summary>
    [SetUp]
    public void OpenWorkbench()
    {
        // With 0 seconds Do runs no frame, so the client hears of VIP and functions together in
        // the one Run below.
        Do("vip 1 0", 0);
        foreach (var function in (CRoleObject.AFMFunction[])[CRoleObject.AFMFunction.AFM_EQUIP_STRENTH, CRoleObject.AFMFunction.AFM_JEWEL_INLAY])
            Do($"function {(int)function}", 0);
        _game.Run(.3);
    }

    void Open(params Args showParams)
    {
        UIManager.CreatePanel<EquipPanel>(true, showParams);
        // Where the panel already shows, this returns without a frame, and answers under way are
        // still to come.
        _game.RunUntil(static () => UIManager.GetPanelScript<EquipPanel>() is { isShowing: true });
    }

    /// <summary>
    /// Takes the first piece it finds, so a test wears what it was given before it is given
    /// another.
    /// </summary>
    static void WearNew() => MessageHandler.OnLogicDressEquip(Role.GetCertainKindOfItems((int)ItemInfoType.Equip).Values.First(), -1);

    static string Text(string part, string name) => Panel.uiComBind!.Get<UICommonBind>(part)!.Get<Text>(name)!.text;

    [Test]
    public void TheServerTakesNothingForWhatCantBeDone()
    {
        Do(() => ServerRole.Give(Ruby, 1));
        var (gem, draught) = (Role.GetIndexByItemId(Ruby), Role.GetIndexByItemId(Draught));
        foreach (var position in (int[])[-1, 0, Armour, 99])
            Do(() => MessageHandler.OnLogicStrenEquip(1, position));
        // Places 0 and 9 don't exist, 2 and 3 don't take a ruby, a draught is no gem, and slot 99
        // is empty. The requests go past the panel, so that it is the server that refuses.
        foreach (var (slot, position, place) in ((int, int, int)[])[(gem, Armour, 1), (gem, Weapon, 0), (gem, Weapon, 2), (gem, Weapon, 3), (gem, Weapon, 9), (draught, Weapon, AnyGem), (99, Weapon, AnyGem)])
            Do(() => MessageHandler.OnLogicGemMount(slot, position, place));
        Do(() => MessageHandler.OnLogicUpGemMount(Weapon, 1));
        Assert.That((Role.moneyData.MCopper, Role.GetItemCountByItemId(Ruby), UtilsItem.GetTotalStrLv(), UtilsItem.GetTotalJewelLv()), Is.EqualTo((1000, 1, 0, 0)));
    }

    [Test]
    public void ManyStepsEndWhereStonesAreMissing()
    {
        // With 1 it climbs as far as it can pay: from 0 to 2, where the stones are missing.
        Do(() => MessageHandler.OnLogicStrenEquip(1, Weapon));
        Assert.That(UtilsItem.GetEquipStrenCurLv(Weapon), Is.EqualTo(2), "the third step takes a whetstone");
        Do(() => ServerRole.Give(Whetstone, 1));
        Do(() => MessageHandler.OnLogicStrenEquip(0, Weapon));
        // The shown level counts differently: it is 1 here, though GetEquipStrenCurLv said 2 a
        // step earlier.
        Assert.That((UtilsItem.GetShowStrenCurLv(Weapon), Role.GetItemCountByItemId(Whetstone)), Is.EqualTo((1, 0)));
    }

    [Test]
    public void ABoundGemIsStillBoundWhenItComesOut()
    {
        Do(() => ServerRole.Give(Ruby, 1, isBound: true));
        Do(() => MessageHandler.OnLogicGemMount(Role.GetIndexByItemId(Ruby), Weapon, 1));
        // Given only once the bound ruby is mounted, so that the search by item id can't pick the
        // wrong one.
        Do(() => ServerRole.Give(Ruby, 1));
        Do(() => MessageHandler.OnLogicGemMount(Role.GetIndexByItemId(Ruby), Weapon, AnyGem));
        foreach (var place in (int[])[1, AnyGem])
            Do(() => MessageHandler.OnLogicExtireGem(UtilsItem.GetGemInfoByIdx(Weapon)[place - 1], Weapon, place));
        Assert.That((Role.GetPackageItemData().GetBindPackItemCountByItemId(Ruby), Role.GetPackageItemData().GetUnBindPackItemCountByItemId(Ruby)), Is.EqualTo((1, 1)));
    }

    [Test]
    public void TheLastPlaceIsForVipsAndKeepsItsGemAfterwards()
    {
        string Place() => UtilsItem.GetEquipJewel(Weapon)![AnyGem - 1];
        Do(() => ServerRole.Give(Ruby, 1));
        Do(() => MessageHandler.OnLogicGemMount(Role.GetIndexByItemId(Ruby), Weapon, AnyGem));
        Assert.That(Place(), Is.EqualTo(Ruby));
        Do("vip 1 1", 4);
        Assert.That((Role.CheckVip(), Place(), UtilsItem.GetEquipJewel(2)![AnyGem - 1]), Is.EqualTo((false, Ruby, "-1")));
        Do(() => MessageHandler.OnLogicExtireGem(UtilsItem.GetGemInfoByIdx(Weapon)[AnyGem - 1], Weapon, AnyGem));
        Do(() => MessageHandler.OnLogicGemMount(Role.GetIndexByItemId(Ruby), Weapon, AnyGem));
        // Both halves count: had the gem not come out, the place would still hold it, and had it
        // gone in again, no ruby would be left in the bag.
        Assert.That((Place(), Role.GetItemCountByItemId(Ruby)), Is.EqualTo(("-1", 1)));
    }

    [Test]
    public void GemsStayWhereTheyAreWhenAnotherPieceIsWorn()
    {
        Do(() => ServerRole.Give(Ruby, 2));
        Do(() => MessageHandler.OnLogicGemMount(Role.GetIndexByItemId(Ruby), Weapon, 1));
        Do(() => MessageHandler.OnLogicGemMount(Role.GetIndexByItemId(Ruby), Weapon, AnyGem));
        // The tip shows the old sword while the new one takes its place; an error from that would
        // fail the test at its end.
        Do(() => UIManager.CreatePanel<EquipTipsPanel>(true, [ShowTip.OpenType.Equip, UtilsItem.GetEquipInfoByIdx(Weapon)]), seconds: 1);
        Do(() => ServerRole.Give(Sword, 1, color: 2));
        Do(WearNew);
        Assert.That((UtilsItem.GetTotalJewelLv(), Role.GetItemCountByItemId(Ruby), UtilsItem.GetEquipInfoByIdx(Weapon)!.itemInfo!.iColorLevel), Is.EqualTo((2, 0, 2)));
    }

    [Test]
    public void AnAnswerForAnotherPieceLeavesTheShownOneAsItIs()
    {
        Do(() => ServerRole.Give(Coat, 1));
        Do(WearNew);
        Open();
        Panel.uiComBind!.Get<UICommonBind>("StrenPart")!.Get<Button>("OneStren")!.onClick.Raise();
        // The click's answer is for the weapon, and the panel turns to the armour before a frame
        // can bring it. The weapon must still reach level 1, while the armour's slider stays at 0.
        Open(ItemDefine.EquipPanelTab.Strengthen, UtilsItem.GetEquipInfoByIdx(Armour));
        _game.Run(2);
        Assert.That((UtilsItem.GetEquipStrenCurLv(Weapon), Panel.GetSelectEquipPos()), Is.EqualTo((1, Armour)));
        Assert.That(Panel.uiComBind!.Get<UICommonBind>("StrenPart")!.Get<Slider>("Slider")!.value, Is.Zero);
    }

    /// <summary>Whoever clicks again, at once or because nothing happens on a slow line, wants the same thing once.</summary>
    [Test]
    public void SecondClicksOnGemsPayNothingMore()
    {
        Do(() => ServerRole.Give(Ruby, 2));
        Do(() => ServerRole.AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, 100));
        Open(ItemDefine.EquipPanelTab.GemMount);
        _game.Run(.5);
        var part = Panel.uiComBind!.Get<UICommonBind>("GemPart")!;
        Click(() => part.Get<UIScroll>("GemScrollRect")!.content!.GetChild(0).Get<UICommonBind>()!.Get<Button>("Button")!);
        var cost = ((JewelItemInfo)UtilsItem.GetItemInfo(Ruby, 0)!).iMountCost;
        Assert.That((Role.GetItemCountByItemId(Ruby), Role.moneyData.MCopper), Is.EqualTo((1, 1000 - cost)));

        part.Get<SceneObject>("GemMountGrid")!.FindChild("GemItem1")!.Get<UICommonBind>()!.Get<Button>("MountUpBtn")!.onClick.Raise();
        Click(() => part.Get<UICommonBind>("JewelUpView")!.Get<Button>("Btn_join")!);
        Assert.That(Role.moneyData.MGold, Is.EqualTo(100 - ((JewelItemInfo)UtilsItem.GetItemInfo(Ruby, 0)!).UpMoney));

        // Clicks at 0, .2 and 1.7 seconds while the servers stand still, so no answer can come
        // between. Then they get a second to work off whatever was sent. The button is looked up
        // anew each time, as the panel may have changed it, and one that is disabled isn't
        // clicked.
        void Click(Func<Button> button)
        {
            _game.IsQuiet = true;
            foreach (var pause in (double[])[.2, 1.5, .1])
            {
                if (button().interactable)
                    button().onClick.Raise();
                _game.Run(pause);
            }
            _game.IsQuiet = false;
            _game.Run(1);
        }
    }

    [Test]
    public void ATabThatIsClosedLeavesTheOneThatShowed()
    {
        Open(ItemDefine.EquipPanelTab.GemMount);
        // OpenWorkbench never unlocked this tab, so the choice must change nothing.
        Panel.SelectEquip(ItemDefine.EquipPanelTab.Cast);
        Assert.That(Panel.uiComBind!.Get<SceneObject>("GemPart")!.activeInHierarchy);
    }

    [Test]
    public void ABetterPieceTakesThePlaceOfTheOneThatIsWorkedOn()
    {
        // With a coat worn too, the panel has another piece to which it could wrongly turn.
        Do(() => ServerRole.Give(Coat, 1));
        Do(WearNew);
        Open();
        Do(() => ServerRole.Give(Sword, 1, color: 3));
        Do(WearNew);
        Assert.That(Text("StrenPart", "StrenLv"), Is.EqualTo("6"), "purple pieces can be strengthened twice as far");
    }
}
