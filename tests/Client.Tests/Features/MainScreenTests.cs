/*
 * Logs one role into a game that runs together with its sample server, then checks the main panel,
 * the bag, cost lines, item cells and the rules for items. The tests share that one LoginGame:
 * Enter starts it, Leave disposes of it, and EmptyTheBag clears the bag after each test. A typical
 * test changes the server's Player, lets _game.Run or RunUntil pass the change on, and reads the
 * outcome through Role, Bag or Panel. Settings, skill slots and table values are shared too, so a
 * test that changes them puts them back before it ends.
 */
using System.Text.RegularExpressions;
using static Vela.Client.MessageDefine;
using static Vela.Client.NormalItem;
using static Vela.Client.PlayerMainPanel;

namespace Vela.Client.Tests.Features;

/// <summary>The main screen and the bag of a role that has just come into the sample world.</summary>
public class MainScreenTests
{
    const string Sword = "11010001", Draught = "200001", Tail = "200011";

    LoginGame _game = null!;

    /// <summary>
    /// The client's side of the role, while Player below is the server's record of it. Tests let
    /// the game run between writing to one and reading the other.
    /// </summary>
    static CRoleObject Role => ObjectManager.mRole!;
    static PackageDataView Bag => Role.GetPackageItemData();
    static PlayerMainPanel Panel => UIManager.GetPanelScript<PlayerMainPanel>()!;
    Player Player => _game.Server.World.Players.First();

    [OneTimeSetUp]
    public void Enter()
    {
        _game = new LoginGame();
        _game.EnterWorld("ann", "Ann");
        // Panel is dereferenced without a check in the tests, so none may start before it is
        // showing.
        _game.RunUntil(static () => UIManager.GetPanelScript<PlayerMainPanel>() is { isShowing: true });
        EmptyTheBag(); // each test can be the first one
    }

    [OneTimeTearDown]
    public void Leave() => _game.Dispose();

    [TearDown]
    public void EmptyTheBag()
    {
        // ToArray walks a copy, because taking the whole amount of an item changes the bag during
        // the loop.
        foreach (var item in Player.Bag.Items.ToArray())
            Player.Take(item.Text("Config"), item.Int("Amount"));
        // Gives the client time to hear of the removals, so that both sides start the next test
        // with an empty bag.
        _game.Run(.1);
    }

    // The quality and the name

    [TestCase(true, GameQuality.HIGH, GameQuality.MIDDLE)]
    [TestCase(false, GameQuality.MIDDLE, GameQuality.LOW)]
    public void TheWatchOverTheFrameRateOffersALowerQuality(bool forced, GameQuality from, GameQuality to)
    {
        var usual = SystemSetting.ImageQuality;
        var prompt = Panel.sceneObject.FindChild("MiddleBottom")!.Get<UICommonBind>()!;
        SystemSetting.ImageQuality = from;
        // The forced case goes through the frame driver's own check, the other one asks the panel
        // directly. Both have to end in the same question.
        if (forced)
        {
            SystemSetting.selectHQTimePoint = -10000; // long ago
            // The shared table row is shortened just for the call of CheckFps and restored right
            // after it, so later checks read the usual value again.
            var often = TemplateManager.GetTemplateData<GameConstClientData>()!.GetTemplate("CheckTime")!;
            var was = often.sValue;
            often.sValue = "1";
            Instance.Get<FrameDriver>()!.CheckFps(Panel);
            often.sValue = was;
            _game.RunUntil(() => prompt.Get<SceneObject>("Fps")!.activeInHierarchy, seconds: 3);
            // Checks once more while the question is already up. The click below must still close
            // it and leave forceUpdateFps false.
            Instance.Get<FrameDriver>()!.CheckFps(Panel);
        }
        else
            Panel.RefreshDownFrameObj(true, false);
        // The click hides the question and leads to SystemPrompt, whose "sure" is pressed next.
        // The quality is compared after that: one step down, from HIGH to MIDDLE or from MIDDLE to
        // LOW.
        prompt.Get<Button>("Btn")!.onClick.Raise();
        Assert.That((prompt.Get<SceneObject>("Fps")!.activeInHierarchy, Instance.Get<FrameDriver>()!.forceUpdateFps), Is.EqualTo((false, false)));
        _game.RunUntil(static () => UIManager.GetPanelScript<SystemPrompt>() is { isShowing: true });
        UIManager.GetPanelScript<SystemPrompt>()!.uiComBind!.Get<Button>("sure")!.onClick.Raise();
        Assert.That(SystemSetting.ImageQuality, Is.EqualTo(to));
        SystemSetting.ImageQuality = usual;
    }

    [Test]
    public void WhoeverChoosesAQualityIsNotAskedForOne()
    {
        var (usual, question) = (SystemSetting.ImageQuality, Panel.sceneObject.FindChild("MiddleBottom")!.Get<UICommonBind>()!.Get<SceneObject>("Fps")!);
        SystemSetting.ImageQuality = GameQuality.HIGH;
        Panel.RefreshDownFrameObj(true, true);
        _game.RunUntil(() => question.activeSelf);
        // The question was raised at HIGH, so accepting it would lead to MIDDLE, which is more
        // than the LOW chosen here. No frame runs before the assert, so the setter itself has to
        // take the question away.
        SystemSetting.ImageQuality = GameQuality.LOW;
        Assert.That(question.activeSelf, Is.False, "its yes would raise it");
        SystemSetting.ImageQuality = usual;
    }

    [Test]
    public void TheQuestionAndAnOfferOfGearShowSideBySide()
    {
        var question = Panel.sceneObject.FindChild("MiddleBottom")!.Get<UICommonBind>()!.Get<SceneObject>("Fps")!;
        Player.Give(Sword, 1, color: 3); // better than the one it wears
        _game.RunUntil(static () => UIManager.GetPanelScript<FastUseItemPanel>() is { isShowing: true });
        Panel.RefreshDownFrameObj(true, false);
        // Looks once a second for eight seconds, to catch a panel that closes or moves aside only
        // after a while.
        for (var seconds = 0; seconds < 8; seconds++)
        {
            Assert.That((question.activeSelf, UIManager.GetPanelScript<FastUseItemPanel>() is { isShowing: true, IsAside: false }), Is.EqualTo((true, true)));
            _game.Run(1);
        }
        Panel.RefreshDownFrameObj(false, false);
    }

    [Test]
    public void ANameRefusedInTheWorldLeavesTheRoleItsOwn()
    {
        const int NameTaken = 21101;
        // The error is fired straight into the client's events, because in the world no name is
        // being asked for that the server could refuse.
        Vela.Client.Core.SharedEvent.Fire<Vela.Client.Core.SysEventServerErrorCode, int>(NameTaken, static (e, code) => e.ErrorCode = code);
        _game.RunUntil(() => _game.Box is not null);
        _game.Answer(yes: true);
        Assert.That(_game.Login.SelectedRole, Is.EqualTo("Ann"), "a lost connection takes up the role by its name");
    }

    // Skills and menu

    [Test]
    public void SkillsLieWhereThePlayerPutThem()
    {
        var keys = Instance.Get<VirtualKeyControl>()!;
        // Reads three key codes in a row from Skill1 on, which relies on the enum values following
        // each other.
        string[] Skills() => [.. Enumerable.Range((int)CustomKeyCode.Skill1, 3).Select(key => keys.GetSkillNameByKeyCode((CustomKeyCode)key))];
        var usual = Skills();
        Assert.That(usual, Is.EqualTo(new[] { "12001", "12002", "12003" }));

        // SetSkillSlot stores the order under the role's uid, and InitSkillSlot makes the keys
        // take it up, so the two calls go together here and in the restoring lines below.
        Config.SetSkillSlot(Role.mstrUid, ["12003", "12001", "12002"]);
        Panel.InitSkillSlot();
        Assert.That(Skills(), Is.EqualTo(new[] { "12003", "12001", "12002" }));

        Config.SetSkillSlot(Role.mstrUid, usual);
        Panel.InitSkillSlot();
    }

    [Test]
    public void TheMenuTakesThePlaceOfTheSkills()
    {
        var corner = Panel.sceneObject.FindChild("RightBottom")!.Get<UICommonBind>()!;
        // Joins the names of the active parts, so an assert also fails when both show ("SkillPart
        // MenuPart") or neither does (an empty text).
        string Shown() => string.Join(' ', new[] { "SkillPart", "MenuPart" }.Where(part => corner.Get<SceneObject>(part)!.activeSelf));
        Assert.That(Shown(), Is.EqualTo("SkillPart"));
        Panel.RefreshMenuBtn();
        Assert.That(Shown(), Is.EqualTo("MenuPart"));
        Panel.ForceRefreshMenuBtn(); // as when the role walks
        Assert.That(Shown(), Is.EqualTo("SkillPart"));
        // The skills are showing already. The second call proves that this method goes one way and
        // does not toggle.
        Panel.ForceRefreshMenuBtn();
        Assert.That(Shown(), Is.EqualTo("SkillPart"));
        Panel.ForceMenuBtn(RightBottomShowType.MenuPart);
        Panel.ForceMenuBtn(RightBottomShowType.SkillPart);
        Assert.That(Shown(), Is.EqualTo("SkillPart"));
        // Opens the menu again, so that the hint below has something to close.
        Panel.RefreshMenuBtn();
        const int inTheSaddle = 122008;
        TaskHint.Want(inTheSaddle);
        Assert.That(Shown(), Is.EqualTo("SkillPart"), "the button to ride is to be pressed");
    }

    [Test]
    public void TheMenuStaysOpenWhileTheRoleGoesByItselfAndWhatItGetsIsToldBesideIt()
    {
        Panel.RefreshMenuBtn();
        Role.AutoMove("11", 0, 0, 20, 1, null, 0, CRoleObject.AutoMoveMode.FOOT);
        // The menu is worth checking only while the role is really on its way, so this waits for
        // the state and not for a fixed time.
        _game.RunUntil(static () => Role.mRoleControl!.IsAutoMove);
        Player.Object.SetPropInt("WingMotionState", 0); // as before
        // One point of experience is enough to produce the line of text whose place is compared
        // with the buttons.
        Player.AddExp(1);
        var lines = UIManager.GetPanelScript<SystemText>()!.uiComBind!.Get<SceneObject>("RightTips")!.transform;
        _game.RunUntil(() => lines.GetChild(lines.childCount - 1).sceneObject.activeInHierarchy);
        var corner = Panel.sceneObject.FindChild("RightBottom")!.Get<UICommonBind>()!;
        var menu = corner.Get<SceneObject>("MenuPart")!;
        Assert.That(menu.activeSelf);
        var buttons = menu.All<Button>();
        // Not.Empty is needed beside All.False, which would also hold if no button were visible at
        // all.
        Assert.That(buttons.Where(static button => button.sceneObject.activeInHierarchy && button.transform is UIRect).Select(button => Meet((UIRect)button.transform, (UIRect)lines.GetChild(lines.childCount - 1))), Is.Not.Empty.And.All.False);
        Panel.ForceRefreshMenuBtn();
        Role.StopMove();

        static bool Meet(UIRect one, UIRect other)
        {
            // Corner 0 is taken as the lower left and corner 2 as the upper right. Two boxes meet
            // when each begins before the other ends, on both axes. The comparisons are strict, so
            // touching edges do not count: for 0 to 10 and 10 to 20, 10 < 10 is false.
            var (a, b) = (new Vector3[4], new Vector3[4]);
            one.GetWorldCorners(a);
            other.GetWorldCorners(b);
            return a[0].X < b[2].X && b[0].X < a[2].X && a[0].Y < b[2].Y && b[0].Y < a[2].Y;
        }
    }

    [Test]
    public void ATeamThatIsAboutToStartCountsDown()
    {
        var corner = Panel.sceneObject.FindChild("RightTop")!.Get<UICommonBind>()!;
        (bool, string) Shown() => (corner.Get<SceneObject>("FightTime")!.activeInHierarchy, corner.Get<UIText>("CountDown")!.text);
        // Message 2 starts the countdown and message 1 below takes it away. Of the 2500
        // milliseconds about 2300 are left after the short run, and the label shows the whole
        // seconds, 00:02.
        Player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAMOFFER, 2, 2500);
        _game.Run(.2);
        Assert.That(Shown(), Is.EqualTo((true, "00:02")));
        Player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAMOFFER, 1);
        _game.Run(.2);
        Assert.That(Shown(), Is.EqualTo((false, "")));

        // Before the server's clock is known the last one waits, told as when it all began.
        UtilTools.SynTimer = false;
        // Both calls wait for the clock, and the second replaces the first, so the 90 must not
        // turn up later. Once the time is known, process takes off 35: 100 - 35 = 65 seconds,
        // shown as 01:05.
        Panel.ShowTimeDownPart(90);
        Panel.ShowTimeDownPart(100, process: static begin => begin - 35);
        _game.Run(.2);
        Assert.That(Shown().Item1, Is.False);
        // The server's answer makes its clock known to the client again, which releases the
        // waiting countdown.
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GET_SERVERTIME, []);
        _game.Run(.3);
        Assert.That(Shown(), Is.EqualTo((true, "01:05")));
        Panel.HideTimeDown();
    }

    [Test]
    public void SomeLinesForGameMastersAreForTheClient()
    {
        var camera = UIManager.GetCurrentCamera()!;
        var usual = camera.depth;
        // The client carries this line out itself: 1 hides the role and 0 shows it, then come a
        // camera's name and its new depth. The result can be read at once, without running the
        // game.
        Assert.That(GameCommand.SendGM("Invisible 1 UICamera -2"));
        Assert.That((Role.mFBX!.activeSelf, camera.depth), Is.EqualTo((false, -2f)));
        GameCommand.SendGM("Invisible 0 UICamera 1");
        Assert.That((Role.mFBX!.activeSelf, camera.depth), Is.EqualTo((true, 1f)));
        camera.depth = usual;

        GameCommand.SendGM("level 2"); // all else is for the server
        // This line has to reach the server and its effect has to come back, so frames must pass
        // before the level is read.
        _game.Run(.2);
        Assert.That(Role.mLevel, Is.EqualTo(2));
    }

    // Below 0 a flag leans to the attackers, above 0 to the defenders.
    [TestCase(GenieFlageNpcState.FLAGE_STATE_CANACT, 0, true)]
    [TestCase(GenieFlageNpcState.FLAGE_STATE_CANACT, -5, true)]
    [TestCase(GenieFlageNpcState.FLAGE_STATE_CANACT, 5, false)]
    [TestCase(GenieFlageNpcState.FLAGE_STATE_ACTIVED, 0, false)]
    public void AnAttackerMayTakeAFlag(GenieFlageNpcState state, int process, bool may)
    {
        // The flag's info below holds no camp of the role, so the camp has to arrive at the client
        // before bCarryFlag is asked.
        Player.Object.Set("Camp", (int)EnumCamp.Attack);
        _game.Run(.2);
        Assert.That(new AsuraBatleFlagInfo { state = state, curProcess = process }.bCarryFlag, Is.EqualTo(may));
        Player.Object.Set("Camp", 0);
    }

    // The bag

    [Test]
    public void OnlyWhatIsFreeCanBeTraded()
    {
        Player.Give(Draught, 3);
        _game.Run(.2);
        Assert.That((Bag.GetUnBindPackItemCountByItemId(Draught), Bag.GetBindPackItemCountByItemId(Draught)), Is.EqualTo((3, 0)));
        // Single holds because the bag was empty before. The same three pieces are bound where
        // they lie, so they move from the free count to the bound one while the total stays 3.
        Player.Bag.Items.Single().Set("BindStatus", 1);
        _game.Run(.2);
        Assert.That((Bag.GetUnBindPackItemCountByItemId(Draught), Bag.GetBindPackItemCountByItemId(Draught)), Is.EqualTo((0, 3)));
        Assert.That(Bag.GetPackItemCountByItemId(Draught), Is.EqualTo(3));
    }

    [Test]
    public void SeveralCostsAreMetWhenAllOfThemAre()
    {
        var layout = AssetManager.Spawn("SamplePage", "UI/Panel/SamplePage")!;
        var costs = UIManager.ViewOn<CostList>(layout.Get<UICommonBind>()!.Get<UICommonBind>("Costs")!.sceneObject);
        var told = "";
        // Writes down each call in order, so the last assert also notices a call too many.
        costs.Changed.Add(affordable => told += affordable ? "yes " : "no ");
        // The text "4/5" below counts on the role having had none of this money before.
        Player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_GENIE, 4);
        _game.Run(.2);
        costs.sceneObject.SetActive(true);
        // The list has the form id:amount, joined by commas. Id 7 is paid from CAPITAL_GENIE.
        costs.Show($"{Tail}:2,7:5");
        var texts = costs.sceneObject.All<UIText>();
        Assert.That((string.Join(' ', texts.Select(static text => text.text).Where(static text => text.Length > 0)), UtilTools.CanPay($"{Tail}:2,7:5")), Is.EqualTo(("<color=#ff0000ff>0</color>/2 Fox Tail <color=#ff0000ff>4</color>/5", false)));
        // With two tails but only 4 of 5 in money the whole is still out of reach, so nothing is
        // told. The fifth coin brings "yes", and losing the tails brings "no" again: Changed
        // speaks only when the overall answer turns.
        Player.Give(Tail, 2);
        _game.Run(.2);
        Player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_GENIE, 1);
        _game.Run(.2);
        Player.Bag.Remove(Player.Bag.Items.Single(static item => item.Text("Config") == Tail));
        _game.Run(.2);
        Assert.That(told, Is.EqualTo("no yes no "));
        costs.Close();
        AssetManager.Despawn(layout, AssetManager.DespawnType.Destroy);
    }

    [Test]
    public void ACostSaysWhetherThereIsEnough()
    {
        var layout = AssetManager.Spawn("SamplePage", "UI/Panel/SamplePage")!;
        var line = layout.Get<UICommonBind>()!.Get<UICommonBind>("Cost1")!;
        var cost = line.sceneObject.Add<CostItem>();
        cost.Init();
        bool? enough = null;
        void Open(CostParam param)
        {
            // Registered before Open, because opening already reports: the second use below reads
            // enough without a frame in between.
            cost.RegistCostChangedCallBack(can => enough = can);
            cost.Open([param]);
        }
        string Text() => line.Get<UIText>("txt_Num")!.text;

        Open(new() { itemID = Tail, costNum = 5, itemInfo = UtilsItem.GetItemInfo(Tail, 0) });
        Player.Give(Tail, 3);
        _game.Run(.2);
        Assert.That((Text(), enough), Is.EqualTo(("<color=#ff0000ff>3</color>/5", false)));
        // Brings the count from 3 to exactly 5, which is enough and turns the text from red to
        // green.
        Player.Give(Tail, 2);
        _game.Run(.2);
        Assert.That((Text(), enough), Is.EqualTo(("<color=#00ff00ff>5</color>/5", true)));
        cost.Hide();

        // More than an int holds, as the rich have it.
        const long fortune = 5_000_000_000;
        // The cost still fits an int, whose limit is 2,147,483,647, but the fortune does not. Cut
        // to 32 bits, 5,000,000,000 would become 705,032,704 and seem too little.
        Open(new() { itemID = "0", isCapitals = true, costNum = 2_000_000_000 });
        Assert.That(enough, Is.False);
        Player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_COPPER, fortune);
        _game.Run(.2);
        Assert.That(enough, Is.True);
        cost.Close();
        // Takes the fortune back after Close. The role can no longer pay, yet enough must stay
        // true, because no callback may come any more.
        Player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_COPPER, -fortune);
        _game.Run(.2);
        Assert.That((enough, cost.affordable), Is.EqualTo(((bool?)true, true)), "closed, it hears no more of the money");
        AssetManager.Despawn(layout, AssetManager.DespawnType.Destroy);
    }

    [Test]
    public void ThingsGoToTheFirstFreePlaceThatIsUnlocked()
    {
        Player.Give(Draught, 1);
        Player.Give(Sword, 1);
        Player.Give(Tail, 1);
        _game.Run(.2);
        // The three things fill places 1, 2 and 3 in the order given. Taking the sword frees place
        // 2 while 3 stays in use.
        Player.Take(Sword, 1);
        _game.Run(.2);
        Assert.That(Bag.GetFreeBagPos(), Is.EqualTo(2));
        var size = Bag.packageViewProp;
        // Locks all places but the first, which the draught holds. Places count from 1, so 0 means
        // that none is free.
        size.mLockedGrid = size.mCapactity - 1;
        Assert.That(Bag.GetFreeBagPos(), Is.Zero);
        // This is the object the bag itself reads, so the lock would stay for the tests that
        // follow.
        size.mLockedGrid = 0;
    }

    [Test]
    public void TidyingIsToldOnceItIsDone()
    {
        Player.Give(Tail, 2);
        Player.Give(Draught, 2);
        _game.Run(.2);
        var heard = new List<UpdataType>();
        void Hear(UpdataType type, string? slot, string? name) => heard.Add(type);
        Role.AddPackDataUpdataCallBack(Hear);
        // Raised before the server is asked, so that the role already counts as tidying when the
        // first changes arrive.
        Role.isClearUp = true;
        MessageHandler.OnLogicArrange(DataViewRecordNameDefine.VIEWPORT_ITEM_BOX);
        _game.Run(1);
        Role.RemovePackDataUpdataCallBack(Hear);
        Assert.That(Bag.mPackItems.Select(static item => (item.Key, item.Value.itemInfo!.strID)), Is.EqualTo(new[] { (1, Draught), (2, Tail) }));
        // The tails were given first and end up second, so things did move, but listeners hear a
        // single REMOVE instead of each move.
        Assert.That(heard, Is.EqualTo(new[] { UpdataType.REMOVE }));
    }

    // Cells

    [TestCase(Draught, 1, -1, "1")]
    [TestCase(Draught, 0, -1, "")]
    [TestCase(Draught, 99_999, -1, "99999")]
    [TestCase(Draught, 1_234_567, -1, "1230K")]
    [TestCase(Draught, 5, 7, "7/5")]
    [TestCase(Draught, 5, 4, "4/5")]
    [TestCase(Sword, 1, -1, "")]
    public void ACellSaysHowManyThereAre(string id, long count, long own, string text)
    {
        // With an own number of -1 just the count is written, otherwise own/count, as in 7/5. A
        // count of 0 leaves the label empty and hidden, and so does a single sword. 99,999 is
        // written in full, while 1,234,567 becomes 1230K.
        var cell = UIManager.CreateNormalItem(UtilsItem.GetItemInfo(id, 0)!, 0)!;
        cell.Open([new NormalItemParam { itemInfo = UtilsItem.GetItemInfo(id, 0), num = count, ownNum = own }]);
        var label = cell.uiCommonBind.Get<UIText>("ItemCount")!;
        // Strips the colour tags so that only the figures are compared. The lazy pattern ends at
        // the first closing bracket and so keeps the text between two tags.
        Assert.That(Regex.Replace(label.text, "<.*?>", ""), Is.EqualTo(text));
        Assert.That(label.sceneObject.activeSelf, Is.EqualTo(text.Length > 0));
        UIManager.RecycleCommonUI<NormalItem>("Prefab_NormalItem", cell.sceneObject);
    }

    // Rules of items

    [TestCase("11013001", 0, "11010001", 3, 0)]
    [TestCase("11013001", 4, "11010001", 4, 0)]
    [TestCase("11010001", 43, "11010001", 4, 3)]
    [TestCase("CapitalCopper", 0, "100000001", 1, 0)]
    public void AnItemIsFoundByItsIdAndQuality(string id, int quality, string found, int color, int star)
    {
        // For the sword, 43 means colour 4 with 3 stars, and 4 alone means colour 4 without stars.
        // With 0 the id decides: 11013001 leads to 11010001 in colour 3. What is no equipment
        // counts as having 0 stars.
        var info = UtilsItem.GetItemInfo(id, quality)!;
        Assert.That((info.strID, info.iColorLevel, (info as EquipItemInfo)?.star ?? 0), Is.EqualTo((found, color, star)));
    }

    /// <summary>
    /// An empty, unknown or unreadable id gives null and no exception. Even "7", which a cost list
    /// accepts as money, is no item here.
    /// </summary>
    [Test]
    public void UnknownItemsAreNone() => Assert.That(new[] { "", "7", "nonsense", "99999999" }.Select(static id => UtilsItem.GetItemInfo(id, 0)), Is.All.Null);

    /// <summary>
    /// The first two codes bring 150 and 50 to the same property, 200 in all. The 0, the "x" and
    /// the last, unknown code add nothing.
    /// </summary>
    [Test]
    public void ExtrasOfEquipmentAddUp() =>
        Assert.That(UtilsItem.GetEquipModifyProperty("50000150,50000050,0,x,51100200,99900001"), Is.EqualTo(new Dictionary<string, int> { ["HPRate"] = 200, ["Crit"] = 200 }));

    /// <summary>
    /// For job 1 the middle piece is dropped, and the others keep their order.
    /// </summary>
    [Test]
    public void RewardsAreForTheRolesJob() =>
        Assert.That(UtilsItem.ConvertToListEquip("", $"{Sword}:1,11040001:1,{Draught}:2", 1).Select(static piece => piece.itemInfo!.strID), Is.EqualTo(new[] { Sword, Draught }));

    [Test]
    public void ANewRingGoesToTheFreeFingerThenInPlaceOfTheWeaker()
    {
        // Rings have two places, 5 and 10, and a free one is taken first. When both are filled the
        // lower battleAbility gives way: 50 against 40 picks 10, then 30 against 40 picks 5. A
        // kind without a place, such as "Crown", gives 0.
        var worn = Instance.Get<RoleEquipDataView>()!.selfEquipDatas;
        Assert.That(UtilsItem.GetDressEquipPosition("Ring"), Is.EqualTo(5));
        worn[5] = new() { battleAbility = 50 };
        Assert.That(UtilsItem.GetDressEquipPosition("Ring"), Is.EqualTo(10));
        worn[10] = new() { battleAbility = 40 };
        Assert.That(UtilsItem.GetDressEquipPosition("Ring"), Is.EqualTo(10));
        worn[5].battleAbility = 30;
        Assert.That(UtilsItem.GetDressEquipPosition("Ring"), Is.EqualTo(5));
        // The dictionary belongs to the shared data view, so the made-up rings must not stay in
        // it.
        worn.Clear();
        Assert.That(UtilsItem.GetDressEquipPosition("Crown"), Is.Zero);
    }
}
