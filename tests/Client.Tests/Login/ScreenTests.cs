/*
 * Walks through the screens before the world by raising button clicks, filling in fields and
 * feeding mouse events, with a sample server running in the same game. Start makes the game that
 * the helpers and tests share, and End disposes it. Nothing moves on unless the game is run, so a
 * test acts, runs the game until a panel shows or some seconds have passed, and then reads texts
 * and states from the panels. Some tests also change static settings such as the address of the
 * server list or the screen size, and put them back before they assert.
 */
using Vela.Drive;
using Vela.Engine.Tests;
using static Vela.Client.LoginLauncher.LoginStage;

namespace Vela.Client.Tests.Login;

/// <summary>The screens before the world, used as a player does. Their first server is the sample server's usual port.</summary>
public class ScreenTests
{
    LoginGame _game = null!;

    /// <summary>
    /// A test has to call Start, as this would fail on a game that was never made.
    /// </summary>
    [TearDown]
    public void End() => _game.Dispose();

    /// <summary>
    /// The panel has to exist already and bind a part of that name and type, otherwise this or its
    /// caller fails on null.
    /// </summary>
    static T Part<T>(string panel, string name) where T : class => UIManager.GetPanelScript(panel)!.uiComBind!.Get<T>(name)!;
    static void Click(string panel, string button) => Part<Button>(panel, button).onClick.Raise();
    static bool Shows(string panel) => UIManager.GetPanelScript(panel) is { isShowing: true };
    static SceneObject? Page => SceneObject.Find("Sheet");
    /// <summary>
    /// Null means that no box is showing, which differs from a box with an empty text.
    /// </summary>
    static string? Prompt => Shows(nameof(SystemPrompt)) ? Part<Text>(nameof(SystemPrompt), "content").text : null;

    /// <summary>
    /// Without settings the account port is any free one. A notice that opens at the start is
    /// closed, so that tests begin at the login itself.
    /// </summary>
    void Start(ServerSettings? settings = null)
    {
        Preferences.SetInt(SystemSetting.StrFirst, 0);
        _game = new LoginGame(settings ?? new ServerSettings { AccountPort = GameServer.AnyPort });
        _game.Run(.1);
        if (Shows(nameof(NoticePanel)))
            Click(nameof(NoticePanel), "Btn_close");
        _game.Run(.1);
    }

    /// <summary>
    /// Only types and clicks. What follows takes time, so the caller waits for the panel it
    /// expects.
    /// </summary>
    void LogIn(string account, string password)
    {
        Part<InputField>(nameof(LoginPanel), "InputUserId").text = account;
        Part<InputField>(nameof(LoginPanel), "InputPassWord").text = password;
        Click(nameof(LoginPanel), "BtnLoginIn");
    }

    /// <summary>
    /// The extra moment after the panel shows lets it settle before a test reads or clicks it.
    /// </summary>
    void WaitFor(string panel)
    {
        _game.RunUntil(() => Shows(panel));
        _game.Run(.2);
    }

    [Test]
    public void ANewPlayerFindsANameTakenAndEntersWithAnother()
    {
        Start();
        // Bob enters and leaves first, so that his name is taken when Ann wants it.
        _game.EnterWorld("bob", "Bob");
        _game.Hub.TerminateGame();
        WaitFor(nameof(LoginPanel));
        LogIn("ann", "pw");
        WaitFor(nameof(CreateRolePanel));

        var name = Part<InputField>(nameof(CreateRolePanel), "UIInputField");
        // Empty unless the line of hints is showing, so old hints aren't counted.
        static string[] Told() => UIManager.GetPanelScript<SystemText>() is { isShowing: true } ? UI.GamePanels.Told : [];
        // Three names of seven letters are cut to six, "Bobolin" to "Boboli". That is too long
        // three times in a row, yet only one hint may come.
        foreach (var longer in new[] { "Bobolin", "Bobolis", "Bobolit" })
            name.text = longer;
        _game.RunUntil(() => Told().Length > 0);
        _game.Run(1);
        Assert.That((name.text, Told()), Is.EqualTo(("Boboli", new[] { "Names have 6 letters at most." })), "once, however much is typed");
        name.text = "Bob";
        Click(nameof(CreateRolePanel), "BtnCreatRole");
        _game.RunUntil(() => _game.Box != null);
        Assert.That(_game.Box, Does.StartWith("Somebody here has that name already"));
        _game.Answer(yes: true);
        name.text = "Ann";
        Click(nameof(CreateRolePanel), "BtnCreatRole");
        _game.RunUntil(() => _game.InWorldAs == "Ann");

        // Leaving the world leads to the choice of roles, where the new role has to be the chosen
        // one with the job and sex she was made with.
        _game.Login.ExitRole();
        WaitFor(nameof(ChooseRolePanel));
        Assert.That(ChooseRolePanel.GetCurrentChooseRole() is { name: "Ann", job: 1, sex: 1 });
        Click(nameof(ChooseRolePanel), "BtnLogin");
        _game.RunUntil(() => _game.InWorldAs == "Ann");

        // The world is already entered when this screen is asked for, so it must not come up over
        // it.
        UIManager.CreatePanel<CreateRolePanel>();
        _game.Run(1);
        Assert.That(Shows(nameof(CreateRolePanel)), Is.False, "a screen that was loading all the time comes too late");
    }

    [Test]
    public void ALineThatBreaksTakesNothingOfTheRoleThatIsAboutToBeMade()
    {
        Start();
        LogIn("ann", "pw");
        WaitFor(nameof(CreateRolePanel));
        UIToggle Toggle(string name) => Part<UIToggle>(nameof(CreateRolePanel), name);
        // Job, sex and name are set to something other than what a fresh screen could be expected
        // to show, so that a reset would be noticed.
        Toggle("Job5").SwitchToggleOn();
        Toggle("Toggle_Woman").SwitchToggleOn();
        Part<InputField>(nameof(CreateRolePanel), "UIInputField").text = "Hazel";
        _game.Network.Cut();
        // Both states are awaited in turn. Waiting for GAMING alone could be met by the state from
        // before the cut.
        _game.RunUntil(() => _game.Hub.GameState == EmGameState.EM_GAME_STATE_NONE);
        _game.RunUntil(() => _game.Hub.GameState == EmGameState.EM_GAME_STATE_GAMING);
        WaitFor(nameof(CreateRolePanel));
        _game.Run(1);
        Assert.That((Toggle("Job5").isOn, Toggle("Toggle_Woman").isOn, Part<InputField>(nameof(CreateRolePanel), "UIInputField").text), Is.EqualTo((true, true, "Hazel")));
    }

    [Test]
    public void ThePictureOfTheLoginTurnsOverOnceWhenTheRolesCome()
    {
        Start();
        LogIn("ann", "pw");
        // WaitFor would run the game a little longer. Here the picture has to be caught as soon as
        // the screen shows, before it has turned over.
        _game.RunUntil(() => Shows(nameof(CreateRolePanel)));
        // The page carries a picture of the whole screen, so its texture is as wide and high as
        // the screen.
        Assert.That(Page?.GetInChildren<MeshRenderer>()?.material?.mainTexture, Has.Property("width").EqualTo(Screen.width).And.Property("height").EqualTo(Screen.height));
        _game.Run(1.5);
        Assert.That(Page == null, "it is gone");

        Instance.Get<LoginLauncher>()!.ChangeStage(ChooseRole);
        _game.Run(.1);
        Assert.That(Page == null, "there is no new picture");
    }

    [Test]
    public void WhatIsMissingForALoginIsAskedFor()
    {
        Start();
        // Logging in here gives the account its password, so that "wrong" is refused below.
        _game.Server.Accounts.Login("ann", "right");
        LogIn("", "");
        WaitFor(nameof(SystemPrompt));
        Assert.That(Prompt, Is.EqualTo("Please enter your account."));
        Click(nameof(SystemPrompt), "sure");

        // With the terms not agreed to, even the right password leaves the stage at the login,
        // with nothing being waited for.
        Part<UIToggle>(nameof(LoginPanel), "UIToggle").isOn = false;
        LogIn("ann", "right");
        _game.Run(1);
        Assert.That((_game.Stage, _game.Waiting), Is.EqualTo((LoginRole, (string?)null)), "not without the terms");
        Config.agreeProtocol = true; // as on the page of the terms

        foreach (var (password, answer) in new[] { ("wrong", "Name or password is wrong."), ("", "Please enter your password.") })
        {
            LogIn("ann", password);
            WaitFor(nameof(SystemPrompt));
            Assert.That(Prompt, Is.EqualTo(answer));
            Click(nameof(SystemPrompt), "sure");
            // The old box has to be gone before the next round, or WaitFor would take it for the
            // new one.
            _game.Run(.5);
        }
        Assert.That(Part<InputField>(nameof(LoginPanel), "InputUserId").text, Is.EqualTo("ann"));
        LogIn("ann", "right");
        WaitFor(nameof(CreateRolePanel));
    }

    [Test]
    public void ServersAreChosenByAreaOrFromTheRecommendedOnes()
    {
        Start();
        var list = Part<UICommonBind>(nameof(LoginPanel), "ServerListPanel");
        Click(nameof(LoginPanel), "BtnServerList");
        Assert.That(Servers(), Is.EqualTo(new[] { "Lantern Harbour", "Pine Hollow" }));
        // Of the area's two servers only Lantern Harbour is recommended. The other toggle brings
        // both back.
        list.Get<UIToggle>("TuijianAreaItem")!.isOn = true;
        Assert.That(Servers(), Is.EqualTo(new[] { "Lantern Harbour" }));
        list.Get<UIToggle>("SuoyouAreaItem")!.isOn = true;
        Assert.That(Servers(), Has.Length.EqualTo(2));
        Items("ServerTab")[1].Get<Button>()!.onClick.Raise();
        Assert.That(Servers(), Is.EqualTo(new[] { "Silver Strand", "Old Lighthouse" }));
        // Choosing a server closes the list, writes its name on the button and makes it the
        // current one.
        Items("ServerList")[0].Get<Button>()!.onClick.Raise();
        Assert.That((list.sceneObject.activeSelf, Part<Text>(nameof(LoginPanel), "ServerListBtnText").text, Config.mCurServerInfo!.ID), Is.EqualTo((false, "Silver Strand", "3")));

        using var web = new LocalWeb(static (_, _, response) => response.OutputStream.Write("[]"u8)); // for a moment there is none
        // The array takes the old address before the loop replaces it, so the second round puts
        // the real list back. Twenty seconds are enough for a list to be read again, and neither
        // the empty nor the full one may undo the choice.
        foreach (var address in new[] { web.Address, Config.mstrServersUrl })
        {
            Config.mstrServersUrl = address;
            _game.Run(20);
        }
        Assert.That(Part<Text>(nameof(LoginPanel), "ServerListBtnText").text, Is.EqualTo("Silver Strand"));

        SceneObject[] Items(string name)
        {
            var content = list.Get<ScrollView>(name)!.content!;
            // Inactive children are left out, since rows may stay in the content while they aren't
            // shown.
            return [.. Enumerable.Range(0, content.childCount).Select(i => content.GetChild(i).sceneObject).Where(static o => o.activeSelf)];
        }
        string[] Servers() => Array.ConvertAll(Items("ServerList"), static item => item.FindChild<Text>("SeverName")!.text);
    }

    [Test]
    public void TheServerOfLastTimeIsTakenWhereTheListComesLate()
    {
        Start();
        // Server 3 is saved as the last one, and what is known of servers is thrown away, so the
        // panel that opens next has to wait for the list and then find that server in it.
        Config.SaveLocalLoginInfo("", "", "3");
        Config.mCurServerInfo = null;
        Config.mDictServerList.Clear();
        ServerStateManager.GetInstance().ReadLocalServerList();
        UIManager.HidePanel(nameof(LoginPanel));
        UIManager.CreatePanel<LoginPanel>();
        WaitFor(nameof(LoginPanel));
        // The saved choice is emptied before the assertion, so that it doesn't reach another test
        // even if this one fails.
        Config.SaveLocalLoginInfo("", "", "");
        Assert.That(Part<Text>(nameof(LoginPanel), "ServerListBtnText").text, Is.EqualTo("Silver Strand"));
    }

    /// <summary>It is read again and again while the player types, and Enter would answer.</summary>
    [Test]
    public void AListOfServersThatIsGoneAsksNothing()
    {
        Start();
        var list = Config.mstrServersUrl;
        Config.mstrServersUrl = "http://127.0.0.1:1/servers";
        // Long enough for several readings to fail, yet just one error may be told, no box may
        // open and the chosen server stays.
        _game.Run(20);
        Config.mstrServersUrl = list;
        Assert.That((_game.TakeErrors().Length, Prompt, Part<Text>(nameof(LoginPanel), "ServerListBtnText").text), Is.EqualTo((1, (string?)null, "Lantern Harbour")));
    }

    [Test]
    public void TheQueueTellsHowLongItMayTake()
    {
        // No player may be in the world and one may wait, so Ann is the first in the queue at
        // once.
        Start(new ServerSettings { AccountPort = GameServer.AnyPort, MostPlayers = 0, MostWaiting = 1 });
        LogIn("ann", "pw");
        WaitFor(nameof(LineUpPanel));
        var panel = UIManager.GetPanelScript<LineUpPanel>()!;
        Assert.That(Said(), Does.Contain("number 1 ").And.Contain("About 10 s"));
        panel.RefreshQuene(100);
        Assert.That(Said(), Does.Contain("number 100 "), "others may go first");
        // From place 100 to 80 in 20 seconds is one second a place, so the 80 that are left take
        // about 80 seconds. One more or less is allowed for the frames.
        _game.Run(20);
        panel.RefreshQuene(80);
        Assert.That(Said(), Does.Contain("number 80 ").And.Match("About (79|80|81) s"), "a second for each place, as until now");
        Click(nameof(LineUpPanel), "sure");
        WaitFor(nameof(LoginPanel));
        Assert.That(Shows(nameof(LineUpPanel)), Is.False);

        string Said()
        {
            // The panel needs a frame or more to write its new text.
            _game.Run(.1);
            return Part<Text>(nameof(LineUpPanel), "content").text;
        }
    }

    [Test]
    public void NewsMayComeFromTheWeb()
    {
        var asked = "";
        using var web = new LocalWeb((request, _, response) =>
        {
            asked = request.RawUrl!;
            response.OutputStream.Write("<html><head><title>No</title></head><h1>News</h1>\n<p>Two &amp; <b>three</b><br>lanterns</p></html>"u8);
        });
        Start();
        Config.mstrNoticeUrl = web.Address + "/news.html";
        var closed = 0;
        UIManager.CreatePanel<NoticePanel>(true, [NoticePanel.NoticeStyle.NOTICE, null, (Action)(() => closed++)]);
        WaitFor(nameof(NoticePanel));
        // The title and the tags are dropped, the heading is followed by an empty line, a break
        // becomes a new line and the entity becomes its sign.
        Assert.That(Part<WebView>(nameof(NoticePanel), "WebView").text!.text, Is.EqualTo("News\n\nTwo & three\nlanterns"));
        Assert.That(asked, Does.Match(@"/news\.html\?h=[1-9]\d\d\b"), "the page hears how high it may be");
        Click(nameof(NoticePanel), "Btn_close2");
        Assert.That(closed, Is.EqualTo(1));
    }

    [Test]
    public void AWarningForMinorsGoesByItselfAndTakesNoOtherBoxAlong()
    {
        Start();
        Warn();
        Assert.That(Prompt, Does.StartWith("You have played"));
        // With the half second in Warn this makes 29.5 seconds, and 32.5 after the next run, so
        // the box has to go between the two.
        _game.Run(29);
        Assert.That(Prompt, Is.Not.Null);
        _game.Run(3);
        Assert.That(Prompt, Is.Null);

        // This warning is closed by hand and another box takes its place. The time that was
        // running for the warning must not close that one.
        Warn();
        Click(nameof(SystemPrompt), "sure");
        SystemPrompt.ShowMsgBox("", "Something else");
        _game.Run(35);
        Assert.That(Prompt, Is.EqualTo("Something else"));

        void Warn()
        {
            var message = ValueList.Get();
            message.AddInt32((int)MessageDefine.S2C_ANTI_ADDICTION.S2C_ANTI_ADDICTION_NOTIFY);
            message.AddInt32(1);
            MessageHandler.OnMsgAntiAddictionTipsReturn(0, message, null);
            // The message goes back only after the handler has read it.
            message.Release();
            _game.Run(.5);
        }
    }

    [Test]
    public void GoingBackAndForthLeavesNothingBehind()
    {
        Start();
        _game.EnterWorld("ann", "Ann");
        _game.Hub.TerminateGame();
        WaitFor(nameof(LoginPanel));
        // One round goes before the count, so that whatever is loaded once and kept is in it. Five
        // more rounds must then leave exactly as much.
        Walk();
        var before = Census.Take();
        for (var i = 0; i < 5; i++)
            Walk();
        Assert.That(Census.Take(), Is.EqualTo(before));

        void Walk()
        {
            LogIn("ann", "pw");
            WaitFor(nameof(ChooseRolePanel));
            UIManager.GetPanelScript<ChooseRolePanel>()!.OnClickCreateRoleBtn();
            WaitFor(nameof(CreateRolePanel));
            _game.Run(3);
            Click(nameof(CreateRolePanel), "BtnReturn");
            WaitFor(nameof(ChooseRolePanel));
            Click(nameof(ChooseRolePanel), "BtnReturn");
            WaitFor(nameof(LoginPanel));
            _game.Run(1);
        }
    }

    [Test]
    public void DraggingBesideTheControlsTurnsTheFigure()
    {
        Start();
        LogIn("ann", "pw");
        WaitFor(nameof(CreateRolePanel));
        _game.Run(3);
        var figure = Instance.Get<LoginLauncher>()!.GetModel(RoleConfigData.GetTemplate(sex: 1, job: 1)!)!.GetInChildren<MoveWithMouse>()!.transform;
        Assert.That(figure.eulerAngles.Y, Is.Zero.Within(.1));
        Drag(new(380, 500), new(150, 0));
        var turned = figure.eulerAngles.Y;
        // A drag of 150 to the right turns the figure by about 75 degrees the other way, half a
        // degree for each pixel, which reads as 285.
        Assert.That(turned, Is.EqualTo(360 - 75).Within(10));
        Drag(new(380, 500), new(0, 150));
        var button = Part<Button>(nameof(CreateRolePanel), "BtnCreatRole").transform;
        // The button's place in the world becomes a point on the screen, so that the drag starts
        // right on it.
        var at = UIManager.uiCamera!.WorldToScreen(button.position);
        Drag(new(at.X, at.Y), new(-300, 0));
        Assert.That(figure.eulerAngles.Y, Is.EqualTo(turned).Within(2), "neither up and down nor from a button");
        var camera = figure.root.sceneObject.GetInChildren<CharacterLogic>()!.transform;
        var eye = camera.position;
        // This drag starts on the figure, not beside it, so the camera moves and the figure keeps
        // its angle.
        Drag(new(620, 400), new(150, 0));
        Assert.That(figure.eulerAngles.Y, Is.EqualTo(turned).Within(2));
        Assert.That(Vector3.Distance(camera.position, eye), Is.GreaterThan(1), "from the figure itself the camera circles it");

        // Going to another job and back has to undo both the turn of the figure and the way of the
        // camera.
        Part<UIToggle>(nameof(CreateRolePanel), "Job5").SwitchToggleOn();
        Part<UIToggle>(nameof(CreateRolePanel), "Job1").SwitchToggleOn();
        Assert.That(figure.eulerAngles.Y, Is.Zero.Within(.1), "whoever comes looks at the player");
        Assert.That(Vector3.Distance(camera.position, eye), Is.LessThan(.01f));
    }

    /// <summary>
    /// The mouse goes in ten even steps, as a single jump would be no drag. From 380 with a way of
    /// 150 it passes 395, 410 and so on up to 530, rests there and is then released.
    /// </summary>
    void Drag(Vector2 from, Vector2 way)
    {
        InputEvents.Add(new(InputKind.MouseMove, from));
        InputEvents.Add(new(InputKind.MouseDown, from, Code: 1));
        for (var i = 1; i <= 10; i++)
        {
            _game.Run(.04);
            InputEvents.Add(new(InputKind.MouseMove, from + way * i / 10));
        }
        _game.Run(.3);
        InputEvents.Add(new(InputKind.MouseUp, from + way, Code: 1));
        _game.Run(.1);
    }

    /// <summary>On a usual screen, a long and a high one.</summary>
    [Test]
    public void AllTextsFitTheirPlaces()
    {
        Start();
        LogIn("ann", "pw");
        WaitFor(nameof(CreateRolePanel));
        // These panels are opened together with the one for a new role, so that their texts can be
        // measured in one go.
        foreach (var (panel, args) in new (string, Args?)[]
        {
            (nameof(LoginPanel), null), (nameof(ChooseRolePanel), null), (nameof(NoticePanel), [NoticePanel.NoticeStyle.PROTOCOL]), (nameof(LineUpPanel), [1000]),
            (nameof(QualitySelectPanel), null), (nameof(LoadingPanel), null),
        })
            UIManager.CreatePanel(panel, true, false, args);
        _game.Run(2);
        var texts = new List<Text>();
        SceneObject.FindAll(texts);
        // Misfits are gathered over the three sizes, so that one failure names them all.
        var cut = new List<string>();
        foreach (var size in new Vector2[] { new(1280, 720), new(1600, 720), new(1024, 768) })
        {
            Screen.Resize((int)size.X, (int)size.Y);
            _game.Run(.1);
            foreach (var text in texts)
            {
                var room = ((UIRect)text.transform).size + new Vector2(1);
                // A text that wraps is measured at the width it has, and its height tells whether
                // it fits. One that doesn't wrap gets endless width, so that its full length
                // shows.
                var needed = text.Measure(text.text, text.wrap ? room.X : float.PositiveInfinity);
                // With a font size of 20 the text may be 6 higher than its place, besides the 1
                // that is added to the room.
                if (needed.X > room.X || needed.Y > room.Y + text.fontSize * .3f) // letters are lower than their lines
                    cut.Add($"{size.X}x{size.Y} {text.name}: \"{text.text}\" needs {needed}, has {room}");
            }
        }
        // The usual size comes back before the assertion, so that a failure here doesn't change
        // the screen for other tests.
        Screen.Resize(1280, 720);
        Assert.That(cut, Is.Empty);
    }
}
