/*
 * Checks the settings panel and what its choices lead to: changing the name, getting unstuck,
 * hunting while away, picture quality, quiet hours and selling found gear. Open and Close frame
 * the panel, and the picture settings take effect only on closing. Many tests compare what the
 * client shows with what the server holds. SystemSetting outlives a test, so the picture choices
 * are set back after each one.
 */
namespace Vela.Client.Tests.Features;

public class SettingsTests : InWorldTests
{
    const string Card = "211002", Sword = "11010001";

    static PlayerSettingPanel Panel => UIManager.GetPanelScript<PlayerSettingPanel>()!;
    /// <summary>
    /// Goes through two binds: the panel's names the page, the page's own names the part. The panel
    /// has to be open for it.
    /// </summary>
    static T Part<T>(string page, string name) where T : class => Panel.uiComBind!.Get<SceneObject>(page)!.Get<UICommonBind>()!.Get<T>(name)!;

    [TearDown]
    public void ForgetChoices() => (SystemSetting.ImageQuality, SystemSetting.ScreenCount) = (GameQuality.MIDDLE, 30);

    void Open()
    {
        UIManager.CreatePanel<PlayerSettingPanel>();
        _game.RunUntil(static () => UIManager.GetPanelScript<PlayerSettingPanel>() is { isShowing: true });
    }

    void Close()
    {
        Panel.HideSelf();
        _game.Run(.3);
    }

    // A name

    int Ask(string name)
    {
        // Sends the wish directly, without a dialog that might turn the name down before the
        // server sees it.
        MessageHandler.OnLogicChangeName(name);
        _game.Run(.3);
        return Role.GetItemCountByItemId(Card);
    }

    [TestCase("")]
    [TestCase("Ann", Description = "the own one: that would be a card for nothing")]
    [TestCase("A b")]
    [TestCase("ANN2", Description = "taken, in other letters")]
    [TestCase("A,b", Description = "lists part at commas")]
    public void WhatCantBeANameCostsNothing(string name)
    {
        // The other role belongs to another account, so names must be unique across the whole
        // world and not just among one's own.
        _game.Server.World.Roles.Create(_game.Server.Accounts.Login("bob", "pw")!, slot: 0, "Ann2", job: 1, sex: 1);
        // With a card in the bag, a refusal can't be put down to a missing one.
        ServerRole.Give(Card, 1);
        Assert.That((Ask(name), Role.Name, ServerRole.Name), Is.EqualTo((1, "Ann", "Ann")));
    }

    [Test]
    public void WithoutACardTheNameStays() => Assert.That((Ask("Wilma"), Role.Name), Is.EqualTo((0, "Ann")));

    [Test]
    public void TheNewNameHoldsOverALostConnectionAndTheOldOneIsFree()
    {
        ServerRole.Give(Card, 2);
        var id = Role.mstrUid;
        Assert.That((Ask("Wilma"), Role.Name), Is.EqualTo((1, "Wilma")));
        _game.Network.Cut();
        // First the old role has to be gone. Without this wait the next one would be met at once
        // by the role from before the cut.
        _game.RunUntil(static () => ObjectManager.mRole is not { IsRoleReady: true });
        _game.RunUntil(static () => ObjectManager.mRole is { IsRoleReady: true });
        Assert.That((_game.InWorldAs, Role.mstrUid), Is.EqualTo(("Wilma", id)), "and clients still know whose things they keep");

        _game.Login.ExitRole();
        _game.RunUntil(() => _game.Stage == LoginLauncher.LoginStage.ChooseRole);
        // Creating this role succeeds only if the change has freed the name. The new Ann has
        // another id and none of the cards left with Wilma.
        _game.CreateRole("Ann");
        _game.RunUntil(() => _game.InWorldAs == "Ann");
        _game.RunUntil(static () => ObjectManager.mRole is { IsRoleReady: true });
        Assert.That((Role.GetItemCountByItemId(Card), Role.mstrUid == id), Is.EqualTo((0, false)));
    }

    // Ways out

    [Test]
    public void WhoIsStuckGoesBackToWhereOneArrives()
    {
        var arrival = ServerRole.Place;
        // Twelve away is clearly more than the ten checked while the question is open, so a move
        // made too early would be noticed.
        ServerRole.Put(arrival + new Vector2(0, 12));
        Open();
        Part<Button>("Second_Bg", "Btn_BreakAwayFrom").onClick.Raise();
        _game.RunUntil(static () => UIManager.GetPanelScript<SystemPrompt>() is { isShowing: true });
        Assert.That(ServerRole.DistanceTo(arrival), Is.GreaterThan(10), "it is asked first");
        UIManager.GetPanelScript<SystemPrompt>()!.uiComBind!.Get<Button>("sure")!.onClick.Raise();
        _game.Run(.5);
        // The client's position is compared, on the ground plane alone, so the move must have
        // reached the player's side too.
        Assert.That(Vector2.Distance(new(Role.Position.X, Role.Position.Z), arrival), Is.LessThan(1));
    }

    // Without its player

    void StayAway(double hours)
    {
        _game.Login.ExitRole();
        _game.RunUntil(() => _game.Stage == LoginLauncher.LoginStage.ChooseRole);
        // The clock jumps between leaving and coming back, as the time has to count as absence.
        // Hours become whole seconds: .75 turns into 2700.
        _game.Server.World.SecondsAhead += (int)(hours * 3600);
        _game.ChooseRole("Ann");
        _game.RunUntil(() => _game.InWorldAs == "Ann" && Role is { IsRoleReady: true });
        _game.Run(5);
    }

    [Test]
    public void ARoleHuntsOnAloneAsLongAsItHasTimeForThat()
    {
        StayAway(hours: 1);
        Assert.That((Role.offlineTotalTime, ServerRole.Object.Long("PlayerExp")), Is.EqualTo((8 * 60, 0)), "newcomers find everything as they left it");
        Do($"function {(int)CRoleObject.AFMFunction.AFM_OFFLINE_WORK}", 0);
        StayAway(hours: .75);
        // Each of the 45 minutes away uses up one of the 480 and brings one point of experience
        // here.
        Assert.That((Role.offlineTotalTime, ServerRole.Object.Long("PlayerExp")), Is.EqualTo((8 * 60 - 45, 45)));
        Assert.That((Role.offlineInfo.time, Role.offlineInfo.exp, UIManager.HasPanel<OnLinePanel>()), Is.EqualTo((45, 45L, true)), "its player hears of it");
        // An absence of no length must not pay out the last one again.
        StayAway(hours: 0);
        Assert.That((Role.offlineTotalTime, ServerRole.Object.Long("PlayerExp")), Is.EqualTo((8 * 60 - 45, 45)), "only once");
        // Twenty hours are 1200 minutes, far more than the 435 left, so the time ends at 0 and not
        // below it. What was gained is enough for level 2.
        StayAway(hours: 20);
        Assert.That((Role.offlineTotalTime, Role.mLevel), Is.EqualTo((0, 2)));
    }

    // The picture

    [Test]
    public void MoreThanTheDeviceDoesWithEaseIsAskedForAndCountsWhenTheSettingsClose()
    {
        SystemSetting.ImageQuality = GameQuality.LOW;
        Open();
        Assert.That(SystemSetting.GetAllowedQuality(), Is.EqualTo(GameQuality.HIGH).Or.EqualTo(GameQuality.MIDDLE));
        // The mark moves at once, but the setting itself stays at LOW until the panel closes.
        Part<Button>("Second_Bg", "Background2").onClick.Raise();
        Assert.That((Part<SceneObject>("Second_Bg", "Checkmark2").activeSelf, SystemSetting.ImageQuality, Part<Text>("Second_Bg", "ScreenValue").text),
            Is.EqualTo((true, GameQuality.LOW, "30")));
        Part<UISlider>("Second_Bg", "ScreenSlider").value = 20;
        Close();
        Assert.That((SystemSetting.ImageQuality, SystemSetting.ScreenCount), Is.EqualTo((GameQuality.MIDDLE, 20)));
    }

    [Test]
    public void OfManyPlayersTheNearestStayInSight()
    {
        var room = ServerRole.Room!;
        ScriptedPlayer[] crowd = [.. Enumerable.Range(0, 40).Select(i => ScriptedPlayer.Add(room, $"P{i}", 1, 1, level: 3))];
        SystemSetting.ScreenCount = 20;
        // Opening and closing the panel is what makes the new count take effect for the players
        // already in sight.
        Open();
        Close();
        Assert.That(Seen(), Is.EqualTo(10));
        // Who is seen is settled before the first one leaves. Read one by one, the list could also
        // send away those who have just moved up.
        foreach (var player in crowd.Where(ServerRole.Sees).ToArray())
            player.Leave();
        _game.Run(3);
        Assert.That(Seen(), Is.EqualTo(10), "others take the place of those who go");

        static int Seen() => ObjectManager.playerObjects.Count;
    }

    // Notices, on a phone that shows them

    [Test]
    public void QuietCantEndWhenItBegins()
    {
        // The phone must be there before the panel opens, and it goes when the test ends.
        using var phone = new PhoneWithNotices();
        Open();
        var notices = Part<SceneObject>("Second_Bg", "bind_Notification").Get<UICommonBind>()!;
        notices.Get<UIToggle>("tog_IsNoDisturb")!.isOn = true;
        Choose("btn_StartTime", 6, 0);
        // Six o'clock is also the end, so it is refused: the start stays at 22:00 and the view
        // stays open for another choice.
        Assert.That((SystemSetting.NotificationNoDisturbStartTime, notices.Get<SceneObject>("root_TimeSetView")!.activeSelf), Is.EqualTo(("22:00", true)), "it ends at 6:00");
        Choose("btn_StartTime", 5, 30);
        // 5:30 is before the end and is taken. The phone is told in seconds of the day, from 19800
        // to 21600.
        Assert.That((SystemSetting.NotificationNoDisturbStartTime, notices.Get<Text>("txt_StartTimeHour")!.text, phone.Quiet), Is.EqualTo(("05:30", "05", (5 * 3600 + 1800, 6 * 3600))));
        notices.Get<UIToggle>("tog_IsNoDisturb")!.isOn = false;

        void Choose(string button, int hour, int minute)
        {
            notices.Get<Button>(button)!.onClick.Raise();
            _game.Run(1);
            Turn("scroll_Hour", hour);
            Turn("scroll_Minute", minute);
            notices.Get<Button>("btn_Confirm")!.onClick.Raise();
        }

        void Turn(string name, int entry)
        {
            var wheel = notices.Get<ScrollView>(name)!;
            // The entries are 44 apart, with the first at 22, so entry 6 lies at 286. Setting the
            // place alone chooses nothing; the end of the drag does.
            wheel.content!.anchoredPosition = new(0, 22 + 44 * entry);
            wheel.sceneObject.Get<CenterOnChild>()!.DragEnd(null!);
        }
    }

    /// <summary>
    /// Plays the phone's side of the notices. The handlers and the platform settings are shared by
    /// the whole process, so it has to be disposed of.
    /// </summary>
    sealed class PhoneWithNotices : IDisposable
    {
        const string Notices = "com.ruvela.plugins.LocalNotification";

        static readonly string[] Methods = ["cancelAllNotifications", "removeAllNoDisturbEveryday", "addNoDisturbEveryday"];

        public PhoneWithNotices()
        {
            foreach (var method in Methods)
                HostBridge.Exchange(Notices, method, args =>
                {
                    // One handler serves the three methods, and a call with two whole numbers is
                    // taken as the quiet time. Other calls leave Quiet as it was.
                    if (args is [int from, int to])
                        Quiet = (from, to);
                    return null;
                });
            Start("""{"plugins":"LocalNotification"}""");
        }

        public (int From, int To) Quiet { get; private set; }

        /// <summary>
        /// Lets the client read its platform settings anew from the given text. The file reader is
        /// exchanged just for that call and then put back.
        /// </summary>
        static void Start(string settings)
        {
            const string read = "loadFromStreamingAssets";
            var files = HostBridge.Exchange(HostBridge.AppUtils, read, _ => System.Text.Encoding.UTF8.GetBytes(settings));
            PlatformUtils.GetPlatformConfig("phone");
            HostBridge.Exchange(HostBridge.AppUtils, read, files);
        }

        public void Dispose()
        {
            // The plugin is switched off before its handlers go, so the client doesn't count on
            // methods that no longer answer.
            Start("""{"disablePlugins":"true"}""");
            foreach (var method in Methods)
                HostBridge.Exchange(Notices, method, null);
        }
    }

    // What is done with things that come in

    [TestCase(true, 1, 0, Description = "no better than the own sword")]
    [TestCase(true, 3, 1)]
    [TestCase(false, 1, 1)]
    public void PlainGearIsSoldAsItIsFound(bool isOn, int color, int kept)
    {
        // Sets the mark to beat: a found sword of colour 1 is no better than this one, one of
        // colour 3 is.
        ServerRole.Worn[1]!.Set("ColorLevel", 1);
        Open();
        Panel.uiComBind!.Get<UIToggle>("UITog_Name2")!.SwitchToggleOn();
        if (isOn)
            Part<UIToggle>("Third_Bg", "UI_sell").isOn = true;
        _game.Run(.3);
        // If the toggle is never touched there is no record at all, which is not the same as one
        // that says 0.
        Assert.That(Role.autoSetRecordData.GetItem(AutoSetRecordData.Sell)?.auto, Is.EqualTo(isOn ? 1 : (int?)null));
        Do($"drop {Sword}-{color}0", 0);
        MessageHandler.OnLogicPickUp($"{Sword}-{color}0", 1);
        _game.Run(.3);
        // A sold sword leaves none in the bag and brings 8 copper on top of the 1000; a kept one
        // brings nothing.
        Assert.That((ServerRole.Bag.Items.Count(static item => item.Text("Config") == Sword), Role.moneyData.MCopper), Is.EqualTo((kept, kept == 0 ? 1008 : 1000)));
    }
}
