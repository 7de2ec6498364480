using Vela.Drive;
using static Vela.Client.LoginLauncher.LoginStage;

namespace Vela.Client.Tests.Login;

public class LoginTests
{
    const string Unreachable = "The server can't be reached.";

    LoginGame _game = null!;

    [TearDown]
    public void End()
    {
        _game.Dispose();
    }

    [Test]
    public void ANewPlayerMakesARoleAndEntersAndComesBackToIt()
    {
        _game = new LoginGame();
        _game.LogIn("ann", "pw");
        _game.Run(.1);
        Assert.That(_game.Waiting, Is.Not.Null);
        _game.RunUntil(() => _game.Stage == CreateRole);
        Assert.That((_game.Waiting, _game.Box), Is.EqualTo(((string?)null, (string?)null)));
        _game.CreateRole("Ann");
        _game.RunUntil(() => _game.InWorldAs == "Ann");

        _game.Hub.TerminateGame();
        _game.RunUntil(() => _game.Stage == LoginRole);
        _game.LogIn("ann", "pw");
        _game.RunUntil(() => _game.Stage == ChooseRole);
        _game.ChooseRole("Ann");
        _game.RunUntil(() => _game.InWorldAs == "Ann");
    }

    [Test]
    public void AWrongPasswordLeadsBackToTheLogin()
    {
        _game = new LoginGame();
        _game.Server.Accounts.Login("ann", "right");
        _game.LogIn("ann", "wrong");
        _game.RunUntil(() => _game.Box != null);
        Assert.That(_game.Box, Is.EqualTo("Name or password is wrong."));
        _game.Run(3); // the server ends the connection, and that is no line to mend
        _game.Answer(yes: true);
        _game.Run(.1);
        Assert.That((_game.Box, _game.Stage), Is.EqualTo(((string?)null, LoginRole)));
        _game.LogIn("ann", "right");
        _game.RunUntil(() => _game.Stage == CreateRole);
    }

    [Test]
    public void AServerThatSaysNothingIsGivenUp()
    {
        _game = new LoginGame { IsQuiet = true };
        _game.LogIn("ann", "pw");
        _game.RunUntil(() => _game.Box != null);
        Assert.That(_game.Box, Is.EqualTo(Unreachable));
    }

    [Test]
    public void ATakenNameIsRefusedAndForgotten()
    {
        _game = new LoginGame();
        _game.EnterWorld("bob", "Bob");
        _game.Hub.TerminateGame();
        _game.LogIn("ann", "pw");
        _game.RunUntil(() => _game.Stage == CreateRole);
        _game.CreateRole("Bob");
        _game.RunUntil(() => _game.Box != null);
        Assert.That(_game.Box, Does.StartWith("Somebody here has that name already"));
        _game.Answer(yes: true);

        _game.Run(2);
        _game.Network.Cut(); // the new login must not ask for the role that there isn't
        _game.RunUntil(() => _game.Hub.GameState == EmGameState.EM_GAME_STATE_NONE);
        _game.RunUntil(() => _game.Hub.GameState == EmGameState.EM_GAME_STATE_GAMING);
        Assert.That((_game.Stage, _game.Box), Is.EqualTo((CreateRole, (string?)null)));
        _game.CreateRole("Ann");
        _game.RunUntil(() => _game.InWorldAs == "Ann");
    }

    [Test]
    public void AFullServerLetsPlayersWaitAndThenIn()
    {
        _game = new LoginGame(new ServerSettings { ListPort = 0, MostPlayers = 0, MostWaiting = 1 });
        var places = new List<int>();
        Events<GameEventServerQueueFull>.AddListener(Note);
        _game.LogIn("ann", "pw");
        _game.RunUntil(() => places.Count > 0);
        Events<GameEventServerQueueFull>.RemoveListener(Note);
        Assert.That(places, Is.EqualTo(new[] { 1 }));

        void Note(GameEventServerQueueFull e) => places.Add(e.position);
    }

    [Test]
    public void AFullQueueTurnsPlayersAway()
    {
        _game = new LoginGame(new ServerSettings { ListPort = 0, MostPlayers = 0, MostWaiting = 0 });
        _game.LogIn("ann", "pw");
        _game.RunUntil(() => _game.Box != null);
        Assert.That(_game.Box, Is.EqualTo("The queue is full. Please try again later."));
    }

    [TestCase(Line.Dead, 4, 1)]
    [TestCase(Line.Silent, 1, 16)]
    public void WithoutAListServerThePlayerIsAsked(Line line, int tries, double seconds)
    {
        _game = new LoginGame();
        _game.Network.Line = line;
        _game.LogIn("ann", "pw");
        _game.RunUntil(() => _game.Box != null, seconds);
        Assert.That((_game.Box, _game.Network.Failures), Is.EqualTo((Unreachable, tries)));
        _game.Network.Line = Line.Good;
        _game.Answer(yes: true);
        _game.RunUntil(() => _game.Stage == CreateRole);
    }

    /// <summary>Each try may take its full time, and three more follow by themselves.</summary>
    [TestCase(Line.Dead, 5)]
    [TestCase(Line.Silent, 70)]
    public void AServerThatGoesDuringTheLoginIsTriedThreeTimesMore(Line line, double seconds)
    {
        _game = new LoginGame();
        _game.LogIn("ann", "pw");
        _game.RunUntil(() => _game.Hub.GameState == EmGameState.EM_GAME_STATE_LISTING);
        _game.Network.Line = line; // the list server has its connection already, and answers
        _game.RunUntil(() => _game.Box != null, seconds);
        Assert.That((_game.Box, _game.Network.Failures), Is.EqualTo((Unreachable, 4)));
        _game.Answer(yes: false);
        _game.Run(.1);
        Assert.That((_game.Stage, _game.Box), Is.EqualTo((LoginRole, (string?)null)));
        _game.Network.Line = Line.Good;
        _game.Run(20);
        Assert.That(_game.Network.Failures, Is.EqualTo(4), "nothing goes on in secret");
    }

    [Test]
    public void ADroppedLineInPlayIsMendedOrThePlayerIsAsked()
    {
        _game = new LoginGame();
        _game.EnterWorld("ann", "Ann");
        _game.Run(2);

        _game.Network.Cut();
        _game.RunUntil(() => _game.Hub.GameState == EmGameState.EM_GAME_STATE_NONE);
        _game.RunUntil(() => _game.Hub.GameState == EmGameState.EM_GAME_STATE_GAMING, 2);
        Assert.That((_game.InWorldAs, _game.Box), Is.EqualTo(("Ann", (string?)null)), "back in the world by itself");
        _game.Run(2);
        var (before, seen) = (SystemSetting.ImageQuality, new HashSet<float>());
        foreach (var quality in (GameQuality[])[GameQuality.LOW, GameQuality.HIGH, before])
        {
            SystemSetting.ImageQuality = quality;
            seen.Add(GameSceneManager.scene!.terrainConfig.tileCullingFactor);
        }
        Assert.That(seen, Has.Count.GreaterThan(1), "the scene that stayed follows the settings still");

        _game.Network.Line = Line.Dead;
        _game.Network.Cut();
        _game.RunUntil(() => _game.Box != null);
        Assert.That((_game.Box, _game.Network.Failures), Is.EqualTo((Unreachable, 3)));
        _game.Network.Line = Line.Good;
        _game.RunUntil(() => _game.Hub.GameState == EmGameState.EM_GAME_STATE_GAMING, 12); // the box answers itself
        Assert.That((_game.InWorldAs, _game.Box), Is.EqualTo(("Ann", (string?)null)));
    }

    [Test]
    public void TheWayBackFromTheRolesLeadsToAFreshLogin()
    {
        _game = new LoginGame();
        _game.EnterWorld("ann", "Ann");
        _game.Login.ExitRole();
        _game.RunUntil(() => _game.Stage == ChooseRole);
        Instance.Get<LoginLauncher>()!.ChangeStage(LoginRole); // as the back button does
        _game.Run(2);
        Assert.That((_game.Stage, _game.Hub.GameState, _game.Hub.GetCore().GetMainNet()), Is.EqualTo((LoginRole, EmGameState.EM_GAME_STATE_NONE, (object?)null)));
        _game.LogIn("ann", "pw");
        _game.RunUntil(() => _game.Stage == ChooseRole);
    }

    [Test]
    public void ChangingTheRoleAgainAndAgainLeavesNothingBehind()
    {
        _game = new LoginGame();
        _game.EnterWorld("ann", "Ann");
        for (var i = 0; i < 3; i++)
            ChangeRole(); // pools drop what only the first arrival needed
        var before = Count();
        for (var i = 0; i < 3; i++)
            ChangeRole();
        Assert.That(Count(), Is.EqualTo(before));

        object Count()
        {
            UIManager.OpenUILoadingPanel("", 0); // it stays loaded, if it was ever slow enough to show
            _game.Run(1);
            UIManager.HideUILoadingPanel(false);
            _game.Run(1);
            return Census.Take();
        }

        void ChangeRole()
        {
            _game.Login.ExitRole();
            _game.RunUntil(() => _game.Stage == ChooseRole);
            _game.Run(1); // a player needs to see the roles first
            _game.ChooseRole("Ann");
            _game.RunUntil(() => _game.InWorldAs == "Ann");
            _game.Run(10); // all that is near is there, and what floated over the screen has gone
        }
    }

    [TestCase(21123, Description = "it can't be loaded")]
    [TestCase(21124, Description = "the account's roles can't")]
    public void ARoleThatCantBeTakenUpAgainLeadsBackToTheLogin(int error)
    {
        _game = new LoginGame();
        _game.EnterWorld("ann", "Ann");
        SharedEvent.Fire<SysEventServerErrorCode, int>(error, static (e, error) => e.ErrorCode = error);
        _game.RunUntil(() => _game.Box is not null);
        _game.Answer(yes: true);
        _game.RunUntil(() => _game.Stage == LoginRole);
    }

    /// <summary>They wait where the connection asks, and nobody answers them any more.</summary>
    [TestCase("an order")]
    [TestCase("a draw")]
    [TestCase("the end of a payment")]
    public void NothingThatWaitsKeepsALostLineFromBeingMended(string what)
    {
        _game = new LoginGame();
        _game.EnterWorld("ann", "Ann");
        (_game.Network.Line, var wait) = (Line.Dead, what switch
        {
            "an order" => static () => MessageHandler.OnLogicShopOrder("gold300"),
            "a draw" => static () => MessageHandler.LuckyDrawOne(MessageDefine.LuckyDrawCategory.ITEM_DRAW),
            _ => (Action)(static () => new PlatformHandler().OnPayResult("{}")),
        });
        _game.Network.Cut();
        if (what != "the end of a payment")
            wait();
        _game.RunUntil(() => _game.Box is not null);
        _game.Run(.1);
        wait();
        _game.Run(2);
        Assert.That(_game.Box, Is.EqualTo(Unreachable));
        _game.Network.Line = Line.Good;
        _game.RunUntil(() => _game.Hub.GameState == EmGameState.EM_GAME_STATE_GAMING, seconds: 60);
    }

    [Test]
    public void APlayerLearnsThatTheServerIsSlow()
    {
        _game = new LoginGame();
        _game.EnterWorld("ann", "Ann");
        _game.Run(3);
        Assert.That((_game.Waiting, _game.Hub.PingValue), Is.EqualTo(((string?)null, 30L)), "an answer comes with the next frame");
        _game.IsQuiet = true;
        _game.Run(3);
        Assert.That(_game.Waiting, Is.Null);
        _game.Run(2);
        Assert.That(_game.Waiting, Is.EqualTo("The connection is weak…"));
        _game.IsQuiet = false;
        _game.Run(.1);
        Assert.That(_game.Waiting, Is.Null);

        _game.IsQuiet = true;
        _game.Run(5);
        _game.Hub.GameEndTip("LoginAnother");
        _game.IsQuiet = false;
        _game.Run(2);
        Assert.That(_game.Box, Is.EqualTo("Your account has logged in elsewhere."), "no better line takes it away");
    }

    [TestCase("https://vela.example/app", "https://vela.example/app")]
    [TestCase("file:///bin/sh", null)]
    public void ATooOldGameLeadsToTheNewOne(string address, string? opened)
    {
        _game = new LoginGame();
        var (browser, seen) = (Device.Browser, (string?)null);
        Device.Browser = page => (seen = page.AbsoluteUri) != null;
        Config.appUrl = address;
        SharedEvent.Fire<SysEventServerErrorCode, int>(90001, static (e, code) => e.ErrorCode = code);
        _game.Run(.1);
        Assert.That(_game.Box, Does.StartWith("There is a newer version of the game."));
        _game.Answer(yes: true);
        (Device.Browser, Config.appUrl) = (browser, "");
        Assert.That(seen, Is.EqualTo(opened));
    }

    [Test]
    public void AnIdlePlayerIsNoticedAndWelcomedBack()
    {
        _game = new LoginGame();
        _game.EnterWorld("ann", "Ann");
        var driver = Instance.Get<FrameDriver>()!;
        _game.Run(115);
        Assert.That(driver.bSetBright, Is.False);
        _game.Run(10);
        Assert.That(driver.bSetBright);
        InputEvents.Add(new(InputKind.KeyDown, default, Code: (int)Key.A));
        InputEvents.Add(new(InputKind.KeyUp, default, Code: (int)Key.A));
        _game.Run(1.1);
        Assert.That(driver.bSetBright, Is.False);
    }

    [Test]
    public void TheHubsFramesCostNoMemory()
    {
        _game = new LoginGame();
        _game.EnterWorld("ann", "Ann");
        _game.Run(3);
        _game.Hub.Step(30);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            _game.Hub.Step(30);
        Assert.That(GC.GetAllocatedBytesForCurrentThread() - before, Is.Zero);
    }

    [Test]
    public void TheLoginWorksOverRealSocketsToo()
    {
        _game = new LoginGame(isLive: true);
        _game.EnterWorld("ann", "Ann");
        _game.Run(1.1);
        _game.Network.Cut();
        _game.RunUntil(() => _game.Hub.GameState == EmGameState.EM_GAME_STATE_NONE);
        _game.RunUntil(() => _game.Hub.GameState == EmGameState.EM_GAME_STATE_GAMING);
        Assert.That(_game.InWorldAs, Is.EqualTo("Ann"));
    }
}
