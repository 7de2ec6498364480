namespace Vela.Drive;

public sealed partial class Scenario // into the world, past the login's screens
{
    /// <summary>By the real clock a busy computer may take long.</summary>
    static float LoginSeconds => Clock.Stepped ? 30 : 120;

    static LoginLauncher.LoginStage Stage => Instance.Get<LoginLauncher>()?.stage ?? LoginLauncher.LoginStage.None;

    /// <summary>
    /// Starts the game, logs in, creates the role when the account has none, and enters the world with it. Only roles from the screen
    /// that makes them see the films and guides for newcomers.
    /// </summary>
    [Step("login NAME PASSWORD [JOB] [woman]", AtServer = true)]
    void Login(string name, string password, int job = 1, string sex = "man")
    {
        var ticket = game.Server.Accounts.Login(name, password) is { } account ? game.Server.Accounts.GiveTicket(account) : ""; // as the web service does
        game.ServerSettings.WelcomesNewcomers = false;
        try
        {
            if (_other is null)
                Enter(name, password, job, game.Server.ListPort, ticket, sex);
            else
                _other.Play(game, "enter", name, password, $"{job}", $"{game.Server.ListPort}", ticket, sex);
        }
        catch (StepFailed) when (game.Server.World.Roles is var roles && roles.Named(name) is null && roles.IsTaken(name))
        {
            throw new StepFailed($"somebody else in the world is called {name}");
        }
        game.ServerSettings.WelcomesNewcomers = true;
    }

    /// <summary>
    /// A second real player starts his game, and logs in. From then on steps that begin with his name are his: "Bo tap PlayerMainPanel/BtnBag".
    /// Called again, he closes the game and starts it anew.
    /// </summary>
    [Step("also NAME PASSWORD [JOB] [woman]", AtServer = true)]
    void Also(string name, string password, int job = 1, string sex = "man")
    {
        _other = game.Add(name, shots);
        Login(name, password, job, sex);
    }

    /// <summary>The player of the step that is played now, where the server has him.</summary>
    Server.Player? PlayerThere => game.Server.World.Players.FirstOrDefault(p => p.HasClient && (_other is null ? game.Others.All(other => other.Name != p.Profile.Account) : _other.Name == p.Profile.Account));

    /// <summary>Into the world of a server in whatever program.</summary>
    [Step("enter NAME PASSWORD JOB PORT TICKET [woman]")]
    void Enter(string name, string password, int job, int port, string ticket, string sex = "man")
    {
        if (sex is not ("man" or "woman"))
            throw new StepFailed($"a role is a man or a woman, and not a {sex}");
        Await("the login", () => Stage == LoginLauncher.LoginStage.LoginRole);
        Config.mCurServerInfo = new ServerInfo { ID = "1", Name = "Meadow", IP = "127.0.0.1", Port = port };
        var login = Instance.Get<Game>()!.GetLogic<LogicLogin>(EmLogicType.EM_LOGIC_TYPE_LOGIN)!;
        var stage = login.StageLoginGame;
        (stage.UserName, stage.Password, stage.LoginString) = (name, password, "");
        (stage.ServerIP, stage.ServerPort) = (Config.mCurServerInfo.IP, Config.mCurServerInfo.Port);
        if (ticket.Length > 0)
            Config.loginToken = PayManager.mToken = ticket;
        login.IsChargeLogin = false;
        login.StartWith(stage);
        Await("the roles", static () => Stage is LoginLauncher.LoginStage.ChooseRole or LoginLauncher.LoginStage.CreateRole);
        var roles = Enumerable.Range(0, Core!.GetRoleCount()).Select(static i => Core.GetRole(i)!.Name).ToArray();
        var isNew = roles.Length == 0;
        var role = isNew || roles.Contains(name) ? name : roles[0]; // it may have another name by now
        Config.isNorLogin = true; // else the world is closed until all content is here
        if (isNew)
            Core.GetMainRequester().OnCreateRole(0, role, job, sex == "woman" ? 2 : 1, 0);
        else
            Core.GetMainRequester().OnChooseRole(role);
        (login.IsNewRoleEntry, login.SelectedRole, login.IsAutoEntrySelectedRole) = (isNew, role, true);
        Await("the world", static () => Core!.GetCurrentPlayer() is not null && Instance.Get<LoginLauncher>() is null && (Clock.Stepped || IsWorldThere));
    }

    static bool IsWorldThere => GameSceneManager.mbSceneLoaded && UIManager.GetPanelScript<LoadingPanel>() is not { isShowing: true };

    /// <summary>Out of the world, back to the login.</summary>
    [Step("leave")]
    void Leave() => Instance.Get<Game>()!.TerminateGame();

    /// <summary>
    /// The role has left: nothing in the client leads to an entity of its world or to its name, but for settings and what the login
    /// writes into its field, and soon nothing in the server to the player.
    /// </summary>
    [Step("forgotten NAME")]
    void Forgotten(string name)
    {
        const int secondsToEnd = 30, betweenLooks = 5;
        game.Draw(game.Frame); // the last picture of the world may still be on the screen
        if (InClient().ToArray() is { Length: > 0 } held)
            throw Known("the client", held);
        string[] awaited = [];
        for (var second = 0; second <= secondsToEnd && (awaited = [.. InServer()]).Length > 0; second += betweenLooks) // it has begun some things
            game.Run(betweenLooks);
        if (awaited.Length > 0)
            throw Known("the server", awaited);

        IEnumerable<string> InClient() => new Reachable().WaysTo(o => o is CGameObject || o is string text && text.Contains(name))
            .Where(static way => !way.EndsWith("Preferences._file") && !way.StartsWith("GameLoginStage.<UserName>"));
        IEnumerable<string> InServer() => new Reachable(game.Server).WaysTo(o => o is Server.Player { Room: null } player && player.Name == name)
            .Where(static way => !way.Contains("World._changed")); // what is still to be stored
        StepFailed Known(string who, string[] ways) =>
            new($"{who} still knows {name}:\n           {string.Join("\n           ", ways.CountBy(static way => way).Select(static way => $"{way.Value} times by {way.Key}").Take(12))}");
    }

    /// <summary>Cuts the connections that there are, or has all further ones made, refused or never answered.</summary>
    [Step("line cut|good|slow|jerky|dead|silent")]
    void SetLine(string state)
    {
        if (state == "cut")
            game.Network.Cut();
        else if (Enum.TryParse<Line>(state, ignoreCase: true, out var line))
            game.Network.Line = line;
        else
            throw new StepFailed("the line can be cut, good, slow, jerky, dead or silent");
    }

    /// <summary>How many players the server lets in at once, and how many more may wait.</summary>
    [Step("room PLAYERS WAITING")]
    void SetRoom(int players, int waiting) => (game.ServerSettings.MostPlayers, game.ServerSettings.MostWaiting) = (players, waiting);

    void Await(string what, Func<bool> isThere)
    {
        if (!game.RunUntil(isThere, LoginSeconds))
            throw new StepFailed($"{what} didn't come");
    }
}
