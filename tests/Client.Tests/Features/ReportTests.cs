/*
 * Tests what the client reports outside the game: role events to the publisher, the device to the
 * server, the request to rate the game, and the times of notices. EnterWorld swaps two handlers of
 * HostBridge for its own before it starts a LoginGame, and the swapped-in event handler gathers
 * reports in _told. LeaveWorld puts the handlers back in the reverse situation, before it starts
 * another game, because a game asks for the way of logging in at its start.
 */
using System.Text.Json;

namespace Vela.Client.Tests.Features;

/// <summary>With the accounts of a publisher, who hears of the roles.</summary>
public class ReportTests
{
    readonly List<JsonElement> _told = [];
    LoginGame _game = null!;
    /// <summary>
    /// The handlers that were in place before the test, as returned by Exchange. LeaveWorld needs
    /// them to undo the swap.
    /// </summary>
    Func<Args, object?>? _accounts, _events;

    static CRoleObject Role => ObjectManager.mRole!;
    /// <summary>
    /// Single throws unless exactly one player has a client, so it can be used only while the role
    /// is in the world.
    /// </summary>
    Player ServerRole => _game.Server.World.Players.Single(static player => player.HasClient);

    [SetUp]
    public void EnterWorld()
    {
        _told.Clear();
        _accounts = HostBridge.Exchange(HostBridge.SDKMiddleware, "getSDKLoginType", static _ => (int)PlatformLoginMethod.THIRDPARTY);
        _events = HostBridge.Exchange(HostBridge.SDKMiddleware, "emitGameEvent", args =>
        {
            // The JsonDocument is deliberately left undisposed, since its RootElement can't be
            // read once the document is disposed and the tests read it later.
            _told.Add(JsonDocument.Parse((string)args[0]!).RootElement);
            return 0;
        });
        _game = new LoginGame();
        _game.EnterWorld("ann", "Ann");
        _game.RunUntil(static () => ObjectManager.mRole is { IsRoleReady: true });
    }

    [TearDown]
    public void LeaveWorld()
    {
        HostBridge.Exchange(HostBridge.SDKMiddleware, "getSDKLoginType", _accounts);
        HostBridge.Exchange(HostBridge.SDKMiddleware, "emitGameEvent", _events);
        (Config.usePlatformObject, Config.simPackageName) = (false, HostBridge.PackageName);
        _game.Dispose();
        using var next = new LoginGame(); // the way of logging in is asked for at the start
    }

    string[] Told => [.. _told.Select(static told => $"{told.GetProperty("method")} {told.GetProperty("roleLevel")}")];

    [Test]
    public void ThePublisherHearsOfARoleThatIsMadeRisesAndLeaves()
    {
        Assert.That(Told, Is.EqualTo(new[] { "2 1", "0 1" }));
        // EnumerateObject keeps the order of the text, so the order of the members is checked
        // along with their values.
        Assert.That(_told[0].EnumerateObject().Select(static member => $"{member.Name}={member.Value}"), Is.EqualTo(new[]
        {
            "method=2", $"roleId={Role.mstrUid}", "roleName=Ann", $"roleCTime={ServerRole.Object.Long("RoleCreateTime")}", "roleLevel=1", "serverId=1", "serverName=Test",
            $"roleBalance={Role.moneyData.MGold}", "userGuild=",
        }));

        ServerRole.Object.Set("Level", 2);
        _game.RunUntil(static () => Role.mLevel == 2);
        UIManager.CreatePanel<PlayerSettingPanel>();
        _game.RunUntil(static () => UIManager.GetPanelScript<PlayerSettingPanel>() is { isShowing: true });
        UIManager.GetPanelScript<PlayerSettingPanel>()!.uiComBind!.Get<SceneObject>("Second_Bg")!.Get<UICommonBind>()!.Get<Button>("Btn_ChangeRole")!.onClick.Raise();
        _game.RunUntil(static () => SystemPrompt.Current is not null);
        SystemPrompt.Current!.callback_ok!(null);
        _game.RunUntil(() => _game.Stage == LoginLauncher.LoginStage.ChooseRole);
        _game.ChooseRole("Ann");
        _game.RunUntil(static () => ObjectManager.mRole is { IsRoleReady: true });
        // Skip(2) passes over the two reports made on entering. The other three carry level 2
        // because the level was raised first, and their order counts.
        Assert.That(Told.Skip(2), Is.EqualTo(new[] { "1 2", "3 2", "0 2" }));
    }

    [Test]
    public void TheServerHearsOfTheDevice()
    {
        _game.RunUntil(() => ServerRole.Device is not null);
        Assert.That(ServerRole.Device, Is.EqualTo(new DeviceReport(HostBridge.PackageName, "desktop", PlatformUtils.GetDeviceID(), Device.Model, Device.SystemName)));
    }

    [Test]
    public void PlayersAreAskedOnceToRateTheGameWhereAStoreIsNamed()
    {
        var constants = TemplateManager.GetTemplateData<GameConstClientData>()!;
        // The middle entry is no number. Level 6 must still lead to the question, so a faulty
        // entry may not spoil those after it.
        constants.GetTemplate("StoreLvs")!.sValue = "3,x,6";
        constants.GetTemplate("GoogleStoreUrl")!.sValue = "https://store.test/game";
        var (browser, opened) = (Device.Browser, new List<string>());
        Device.Browser = address =>
        {
            opened.Add(address.AbsoluteUri);
            return true;
        };
        Assert.That(AskedAt(3), Is.False, "this edition comes from no store");
        (Config.usePlatformObject, Config.simPackageName) = (true, "com.vela.google");
        // A tuple is evaluated from left to right, so level 2, which isn't listed, is tried before
        // 6.
        Assert.That((AskedAt(2), AskedAt(6)), Is.EqualTo((false, true)));
        SystemPrompt.Current!.callback_ok!(null);
        // The browser is restored right after the callback, so the address must have been opened
        // within it; otherwise Single below finds nothing.
        Device.Browser = browser;
        _game.Run(.5);
        Assert.That((opened.Single(), AskedAt(3)), Is.EqualTo(("https://store.test/game", false)));
    }

    bool AskedAt(int level)
    {
        // Going to level - 1 first makes sure that the role really rises to the level, even if an
        // earlier call left it higher.
        ServerRole.Object.Set("Level", level - 1);
        _game.RunUntil(() => Role.mLevel == level - 1);
        UIManager.HidePanel(nameof(SystemPrompt));
        _game.Run(.3);
        ServerRole.Object.Set("Level", level);
        _game.RunUntil(() => Role.mLevel == level);
        static bool IsAsked() => UIManager.GetPanelScript<SystemPrompt>() is { isShowing: true };
        // Waits at most 20 * .5 = 10 seconds and ends as soon as the prompt shows, so false means
        // that ten seconds went by without it.
        for (var i = 0; i < 20 && !IsAsked(); i++)
            _game.Run(.5); // what the level brings is told first
        return IsAsked();
    }

    // 2030-01-01 was a Tuesday

    [TestCase("20:00:00", 21, 82800)]
    [TestCase("21:00:00", 21, 0)]
    [TestCase("1:20:00:00", 21, 6 * 86400 - 3600)]
    [TestCase("0:20:00:00", 19, 5 * 86400 + 3600)]
    [TestCase("20:00", 21, 0)]
    [TestCase("a:b:c", 21, 0)]
    public void NoticesComeWhenTheirHourComesNext(string time, int hour, int seconds)
    {
        // Three parts mean a time of day: 20:00 seen at 21:00 is 23 hours off, or 82800 seconds. A
        // fourth part in front is the weekday, with 0 for Sunday: from Tuesday 21:00 to Monday
        // 20:00 it is six days less an hour. A time that is just now, has two parts or isn't made
        // of numbers gives 0.
        Clock.UseSteps(new DateTime(2030, 1, 1, hour, 0, 0, DateTimeKind.Local));
        Assert.That(SDKPush.TranlateTime(time), Is.EqualTo(seconds));
    }
}
