using System.Globalization;
using System.Reflection;
using Vela.GameResource;
using Vela.Server;

namespace Vela.Drive;

/// <summary>
/// Plays at random for so many minutes of the game, the same for the same seed: taps whatever can be tapped, fights, dies,
/// travels, has the server's console do what it can, loses the line, leaves and comes back. What features add to screen and
/// console is played, too. It ends at the first error line, or when the game hangs, and then tells its last steps, which a
/// scenario can repeat.
/// </summary>
sealed class Soak
{
    const int JourneysBetweenCounts = 10, StepsTold = 20, SecondsOfAHang = 600, ShortestToJudge = 60, PeopleShown = 30, Village = 11, NightCity = 300; // where the people of the films live, and where everybody may come, too
    const float LongestWay = 240, SettledMinutes = 20, SecondsToForget = 21; // see DrawQueue
    const float SecondsOfBattle = 300;
    /// <summary>Lines that would spoil the play rather than be part of it, or fill the world for good.</summary>
    static readonly string[] NotPlayed = ["crowd", "company", "spawn", "callback", "set", "notice", "scene", "lock", "clock", "rook", "empty"];
    /// <summary>What the log says rightly when a line breaks, or nobody chooses a photo.</summary>
    internal static readonly string[] Told = ["net connect failed", "login server error", "no login over", "ERROR !!!!! code", "The server can't be reached", "send message error",
        "no such method", "npc avatar is error", "Custom Phote Error:1"];

    readonly GameHost _game;
    readonly TextWriter _output;
    readonly int _seed;
    readonly bool _goesOn;
    readonly int _level;
    readonly HashSet<string> _known = [], _warnings = [], _panels = [];
    readonly Dictionary<string, int> _taps = [];
    readonly Random _random;
    readonly Scenario _play;
    readonly Queue<string> _last = new();
    readonly (int Weight, Action Act)[] _acts;
    long _lastStep = Environment.TickCount64;
    int _journeys, _errorsSeen, _days;
    /// <summary>After the first minutes, in which the game fills its pools and caches.</summary>
    readonly List<Census> _counts = [];
    Dictionary<string, int>? _namesBefore;
    /// <summary>What the memory was made of once all had been met, and how much there was then and later.</summary>
    Dictionary<string, (int Count, long Bytes, string Way)>? _settled;
    int _met;
    readonly List<(double Time, Footprint Taken)> _memory = [];
    float _minutes;

    /// <param name="goesOn">Lists all error lines instead of ending at the first.</param>
    /// <param name="level">What each role grows to at once, with what it would wear by then; 0: it begins as everybody does.</param>
    public Soak(GameHost game, TextWriter output, int seed, bool goesOn, int level = 0)
    {
        (_goesOn, _level) = (goesOn, level);
        (_game, _output, _seed, _random, _play) = (game, output, seed, new(seed), new(game, TextWriter.Null, null));
        _acts =
        [
            (40, TapSomething), (10, () => Do($"wait idle {_random.Next(1, 6)}")), (8, () => Do($"stick {_random.Next(360)} {_random.Next(1, 4)}")),
            (8, () => Do($"key {Pick("D1", "D2", "D3", "R", "F", "Escape", "Space")}")), (12, CommandServer), (6, GoSomewhere), (5, Travel), (3, Hunt), (6, TouchSomebody), (GameWindow.IsOpen ? 6 : 0, LookAround),
            (4, WriteSomething), (4, () => Do($"drag screen {_random.Next(-300, 301)} {_random.Next(-200, 201)}")), (2, BreakLine), (1, LogOut),
            (1, TakeAnotherName), (1, MendThePlace), (1, BeginNextDay),
        ];
    }

    static bool IsInWorld => ObjectManager.mRole is { IsRoleReady: true } && Instance.Get<LoginLauncher>() is null;

    /// <summary>False when something went wrong.</summary>
    public bool Run(float minutes)
    {
        using var watch = new Timer(_ => LookForHang(), null, 1000, 1000);
        _minutes = minutes;
        if (_goesOn)
            Log.Received += TellWarning;
        try
        {
            if (minutes >= ShortestToJudge)
                SeeAllOnce();
            while (Clock.RealTime < minutes * 60)
            {
                ComeBack();
                Grow();
                Choose()();
                LookForErrors();
                NotePanels();
                if (_settled is null && IsAfterQuarter)
                    Count();
            }
            Count();
            if (_goesOn && _namesBefore is not null)
                _output.WriteLine($"Grown most:\n  {string.Join("\n  ", MostGrown())}");
            TellPanels();
            CompareMemory();
            CompareCounts();
            _output.WriteLine($"{Clock.RealTime / 60:0} minutes of the game, {_journeys} journeys, seed {_seed}: {(_known.Count == 0 ? "nothing went wrong" : $"{_known.Count} errors, listed above")}");
            return _known.Count == 0;
        }
        catch (StepFailed e)
        {
            Tell(e.Message);
            return false;
        }
        catch (Exception e) // the steps are worth as much when the soak itself fails
        {
            Tell(e.ToString());
            return false;
        }
    }

    /// <summary>Only taps, and now and then a line that breaks. Throws at the first error line.</summary>
    public void Tap(int taps)
    {
        const int tapsBetweenBreaks = 150;
        _errorsSeen = _game.Errors.Count;
        try
        {
            for (var tap = 0; tap < taps; tap++)
            {
                ComeBack();
                if (_random.Next(tapsBetweenBreaks) == 0)
                    BreakLine();
                else
                    TapSomething();
                LookForErrors();
            }
        }
        catch (StepFailed e)
        {
            Tell(e.Message);
            throw;
        }
    }

    /// <summary>Each once, with those who asked: rows and models that the content lacks, above all.</summary>
    void TellWarning(string text, string stack, LogMessageKind kind)
    {
        const int asking = 6;
        lock (_warnings)
            if (kind == LogMessageKind.Warning && !Told.Any(text.Contains) && _warnings.Add(text))
                _output.WriteLine($"{Clock.RealTime / 60,5:0.0} min  warning: {text}\n           " +
                    string.Join("\n           ", Environment.StackTrace.Split('\n').Where(static line => line.Contains("/src/") && !line.Contains("Log")).Take(asking).Select(static line => line.Trim())));
    }

    void Tell(string problem)
    {
        string[] steps;
        lock (_last)
            steps = [.. _last];
        _output.WriteLine($"Seed {_seed}, after {Clock.RealTime / 60:0.0} minutes of the game: {problem}\nThe last steps:\n  {string.Join("\n  ", steps)}");
    }

    void LookForHang()
    {
        if (Environment.TickCount64 - Volatile.Read(ref _lastStep) < SecondsOfAHang * 1000)
            return;
        Tell($"it hangs: no step has ended for {SecondsOfAHang} s");
        Environment.Exit(1);
    }

    void LookForErrors()
    {
        for (; _errorsSeen < _game.Errors.Count; _errorsSeen++)
            if (_game.Errors[_errorsSeen] is var error && !Told.Any(error.Contains))
            {
                if (!_goesOn)
                    throw new StepFailed(error);
                if (_known.Add(error))
                    _output.WriteLine($"{Clock.RealTime / 60,5:0.0} min  {_last.LastOrDefault()}\n           {error.Replace("\n", "\n           ")}");
            }
    }

    Action Choose()
    {
        var at = _random.Next(_acts.Sum(static act => act.Weight));
        return _acts.First(act => (at -= act.Weight) < 0).Act;
    }

    T Pick<T>(params IReadOnlyList<T> all) => all[_random.Next(all.Count)];

    /// <summary>One step, as a scenario writes it. What is gone when its turn comes is no fault.</summary>
    bool Do(string line)
    {
        lock (_last)
        {
            _last.Enqueue(line);
            if (_last.Count > StepsTold)
                _last.Dequeue();
        }
        try
        {
            _play.Step(line);
            return true;
        }
        catch (StepFailed)
        {
            return false;
        }
        finally
        {
            Volatile.Write(ref _lastStep, Environment.TickCount64);
        }
    }

    // Into the world, whatever has happened

    void ComeBack()
    {
        var names = _minutes >= ShortestToJudge ? ["Rowan"] : (string[])["Rowan", "Linden"]; // one has more than the other
        for (var end = Clock.RealTime + LongestWay; !IsInWorld;)
        {
            if (Clock.RealTime >= end)
                throw new StepFailed($"there is no way back into the world: {Instance.Get<LoginLauncher>()?.stage}");
            _game.Network.Line = Line.Good;
            if (_game.RunUntil(static () => IsInWorld, 5))
                return;
            LookForErrors();
            if (Instance.Get<LoginLauncher>()?.stage == LoginLauncher.LoginStage.LoginRole && UIManager.GetPanelScript<UILoadingPanel>() is not { isShowing: true })
                Do($"login {Pick(names)} pw");
            else
                TapSomething();
        }
    }

    void Grow()
    {
        if (_level <= 0 || ObjectManager.mRole is not { } role || role.mLevel >= _level)
            return;
        Do($"server introduced {_level}");
        Do($"server level {_level}");
        Do("server dress");
        _game.Run(1);
    }

    // What can be tapped

    void TapSomething()
    {
        var free = UICollectorBridge.Collect();
        if (free.Count == 0)
        {
            _game.Run(1);
            return;
        }
        // What has seldom been tapped comes first, half of the time
        var chosen = _random.Next(2) == 0 ? Pick(free) : free.MinBy(control => _taps.GetValueOrDefault(Finder.PathOf(control.sceneObject)))!;
        _taps[Finder.PathOf(chosen.sceneObject)] = _taps.GetValueOrDefault(Finder.PathOf(chosen.sceneObject)) + 1;
        var place = Finder.PlaceOf(chosen.sceneObject);
        Do(string.Create(CultureInfo.InvariantCulture, $"press {place.X:0} {place.Y:0}   # {Finder.PathOf(chosen.sceneObject)}"));
    }

    void WriteSomething()
    {
        var fields = new List<InputField>();
        SceneObject.FindAll(fields);
        if (fields.FindAll(static field => field.IsInteractable && UICollectorBridge.IsFree(field.sceneObject)) is not { Count: > 0 } free)
            return;
        var place = Finder.PlaceOf(Pick(free).sceneObject);
        Do(string.Create(CultureInfo.InvariantCulture, $"press {place.X:0} {place.Y:0}"));
        Do($"write \"{Pick("7", "-1", "999999999999", "Mira", "<size=90>x", "{0}", "你好", "a,b;c:d", new string('m', 300))}\"");
    }

    /// <summary>Takes one of the links that lead to functions of the game.</summary>
    void GoSomewhere()
    {
        if (TemplateManager.GetTemplateData<FuncRecData>()?.GetData().ToArray() is { Length: > 0 } ways)
            Do($"way {Pick(ways).ID}");
    }

    /// <summary>
    /// Whatever is used for the first time takes memory for good: code, tables, rows of them that were read. So a long soak begins
    /// with each page, place and command once, and what grows after its first quarter grows with play.
    /// </summary>
    void SeeAllOnce()
    {
        ComeBack();
        Grow();
        foreach (var function in TemplateManager.GetTemplateData<ActivateFunctionData>()?.GetData().ToArray() ?? [])
            Do($"server function {function.FuncType}");
        foreach (var way in TemplateManager.GetTemplateData<FuncRecData>()?.GetData().ToArray() ?? [])
            Once(() => Do($"way {way.ID}"));
        foreach (var scene in OpenScenes.Select(static scene => scene.ID).Append(NightCity))
            Once(() => Do($"server scene {scene}"));
        foreach (var command in Commands)
            Once(() => CommandServer(command));
        Once(SeeOwnHall);

        void Once(Action act)
        {
            act();
            _game.Run(1);
            LookForErrors();
            NotePanels();
            ComeBack();
            UIManager.HideAllPanel(all: false);
        }
    }

    /// <summary>A guild's hall and the people in it stay as long as the guild.</summary>
    void SeeOwnHall()
    {
        Do("server money 1 1000");
        Do("call MessageHandler.OnLogicCreateGuild \"Soaked Boots\" 3 \"We walk in the rain.\"");
        Do("wait idle 2");
        Do("open UnionPanel");
        Do("wait panel UnionPanel");
        Do("tap UnionPanel/Btn_EnterUnion");
        Do("wait idle 10");
    }

    static SceneTpl[] OpenScenes => TemplateManager.GetTemplateData<SceneData>()?.GetData().Where(static scene => scene.ID <= 200).ToArray() ?? [];

    // What the server does

    void CommandServer() => CommandServer(Pick(Commands));

    static string[] Commands => field ??= [.. typeof(GameServer).Assembly.GetTypes().OrderBy(static type => type.FullName, StringComparer.Ordinal)
        .SelectMany(static type => type.GetMethods(BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly))
        .Select(static method => method.GetCustomAttribute<CommandAttribute>()?.Form).OfType<string>()
        .Where(static form => !NotPlayed.Contains(form.Split(' ')[0]))];

    void CommandServer(string command)
    {
        var words = command.Split(' ');
        var line = words[0];
        foreach (var word in words.Skip(1).TakeWhile(word => word[0] != '[' || _random.Next(2) == 0))
        {
            if (Argument(words[0], word.Trim('[', ']')) is not { } argument)
                return;
            line += " " + argument;
        }
        Do("server " + line);
    }

    /// <summary>Nothing for a word whose meaning only people know.</summary>
    string? Argument(string command, string word) => word switch
    {
        "ID" => NumberFor(command),
        "ITEM" => TemplateManager.GetTemplateData<ItemData>()?.GetData().ToArray() is { Length: > 0 } items ? Pick(items).strID : null,
        "NPC" => Pick("600001", "600002", "600003"),
        "N" or "SECONDS" or "DISTANCE" or "DAYS" => _random.Next(1, 20).ToString(),
        "LEVEL" or "KIND" => _random.Next(1, 4).ToString(),
        "X" or "Z" => _random.Next(-20, 21).ToString(),
        "RATE" => "0.5",
        "STEP" => "1",
        "RULE" or "CHANNEL" => _random.Next(0, 6).ToString(),
        "WORD…" => "Mira",
        _ => null,
    };

    string? NumberFor(string command) => command switch
    {
        "achieve" => Any<AchieveItemData, AchieveItemTpl>(static row => row.ID),
        "buff" => _game.Server.World.Tables.Get<BuffData>().GetData().ToArray() is { Length: > 0 } buffs ? Pick(buffs).ID : null,
        "film" => GameSceneManager.sceneID != Village ? null : Any<CGData, TplCG>(static row => row.ID),
        "function" => Any<ActivateFunctionData, ActivateFunctionTpl>(static row => row.FuncType),
        "guide" => Any<GuideData, GuideStepTpl>(static row => row.GuideID),
        "look" => Any<FashionData, FashionTpl>(static row => row.ID),
        "reward" => Any<RewardData, RewardTpl>(static row => row.ID),
        "task" or "beside" or "finish" => _random.Next(3) switch
        {
            0 => Any<NormalTaskData, CTaskTpl>(static row => row.ID),
            1 => Any<DailyTaskData, CTaskTpl>(static row => row.ID),
            _ => Any<MainTaskData, MainTaskTpl>(static row => row.ID),
        },
        "title" => Any<TitleItemData, TitleItemTpl>(static row => row.ID),
        _ => null,
    };

    string? Any<TTable, TRow>(Func<TRow, int> number) where TTable : TemplateTable<TRow>, new() where TRow : class, ITemplate, new() =>
        TemplateManager.GetTemplateData<TTable>()?.GetData().ToArray() is { Length: > 0 } rows ? number(Pick(rows)).ToString() : null;

    /// <summary>Has the world drawn from anywhere, in any quality.</summary>
    void LookAround()
    {
        if (_random.Next(4) == 0)
            Do($"quality {Pick(Enum.GetNames<GameQuality>())}");
        Do($"view {_random.Next(360)} {_random.Next(-10, 80)} {_random.Next(1, 20)}");
        if (_random.Next(6) == 0)
            Do($"size {Pick("1280 720", "1600 720", "1024 768", "2400 1080")}");
        Do("world seen");
    }

    /// <summary>Goes to anybody in the scene, and taps who is there: villagers speak, beasts are fought, players show their menu.</summary>
    void TouchSomebody()
    {
        var others = ObjectManager.playerObjects.Where(static other => !ReferenceEquals(other.Value, ObjectManager.mRole)).ToArray();
        if (others.Length == 0)
            return;
        var (name, other) = Pick(others);
        if (_random.Next(2) == 0)
            Do(string.Create(CultureInfo.InvariantCulture, $"server goto {other.Position.X + 1.5f:0} {other.Position.Z + 1.5f:0}"));
        if (ObjectManager.playerObjects.ContainsValue(other) && Scenario.IsInSight(other, out _))
            Do($"touch {name}");
    }

    void Hunt()
    {
        Do($"server spawn {Pick("600001", "600002", "600003")} {_random.Next(1, 6)}");
        for (var blow = 0; blow < 6; blow++)
            Do($"key {Pick("D1", "D2", "D3", "Tab")}");
        Do($"wait idle {_random.Next(1, 10)}");
        Do("server kill 40");
    }

    void Travel()
    {
        if (OpenScenes is not { Length: > 0 } scenes)
            return;
        Do($"server scene {Pick(scenes).ID}");
        _game.Run(1);
        ComeBack();
        CompareWithServer();
        if (++_journeys % JourneysBetweenCounts == 0)
            Count();
    }

    void BreakLine()
    {
        if (_random.Next(2) == 0)
            Do($"line {Pick("dead", "silent")}");
        Do("line cut");
        Do($"wait idle {_random.Next(1, 15)}");
        Do("line good");
    }

    void LogOut()
    {
        Do("leave");
        _game.Run(2);
        ComeBack();
        CompareWithServer();
    }

    void TakeAnotherName()
    {
        if (ObjectManager.mRole is not { Name: var name })
            return;
        foreach (var wanted in (string[])[Pick("Alder", "Aspen", "Willow", "Maple"), name]) // the way back into the world goes by the first one
        {
            Do("server give 211002");
            Do($"call MessageHandler.OnLogicChangeName {wanted}");
            Do("wait idle 1");
            CompareWithServer();
        }
    }

    /// <summary>As after a damaged file has come anew.</summary>
    void MendThePlace()
    {
        Do("call GameSceneManager.OpenAgain");
        ComeBack();
        CompareWithServer();
    }

    void BeginNextDay() => BeginNextDay(atTheSameTime: false);

    /// <param name="atTheSameTime">At the time of day at which all began.</param>
    void BeginNextDay(bool atTheSameTime)
    {
        const int secondsPerDay = 24 * 3600;
        Do($"server clock {++_days * secondsPerDay - (atTheSameTime ? (int)Clock.RealTime : 0)}");
        Do("wait idle 1");
        CompareWithServer();
    }

    /// <summary>What the player sees of the role is what the server has, a moment later at the latest.</summary>
    void CompareWithServer()
    {
        const float moment = 5;
        string[] differences = [];
        if (!_game.RunUntil(() => (differences = [.. Differences()]).Length == 0, moment) && IsInWorld)
            Log.Error($"client and server disagree about {string.Join(", ", differences)}\n  {string.Join("\n  ", _last)}");
    }

    IEnumerable<string> Differences()
    {
        if (!IsInWorld || ObjectManager.mRole is not { } role || _game.Server.World.Players.FirstOrDefault(static player => player.HasClient) is not { IsReady: true } player)
            yield break;
        for (var money = 0; money < (int)MoneyRecordData.CapitalType.CAPITAL_MAX_TYPE; money++)
            if ((Seen: role.moneyData.GetMoneyValueByType(money), Has: player.Money((MoneyRecordData.CapitalType)money)) is var purse && purse.Seen != purse.Has)
                yield return $"money {money}: {purse.Seen} and {purse.Has}";
        var rows = player.Record(DataViewRecordNameDefine.TaskRecordId);
        var tasks = Enumerable.Range(0, rows.GetRowCount()).Select(row => rows.GetRow(row)!).Select(static row => (row.GetInt32(0, 0), row.GetInt32(1, 0)));
        foreach (var (task, status) in tasks.Except(role.taskRecordData.GetData().Values.Select(static row => (row.TaskID, (int)row.TaskStatus))).Concat(
            role.taskRecordData.GetData().Values.Select(static row => (row.TaskID, (int)row.TaskStatus)).Except(tasks)))
            yield return $"task {task}, state {status}";
        var (seen, works) = (Instance.Get<BuffDataView>()!.Buffs.Select(static buff => buff.bufferID).Order(), player.Buffs.Items.Select(static buff => buff.Text("Config")).Order());
        if (!seen.SequenceEqual(works))
            yield return $"buffs: {string.Join(' ', seen)} and {string.Join(' ', works)}";
        if (role.Name != player.Name)
            yield return $"names: {role.Name} and {player.Name}";
        foreach (var (name, other) in ObjectManager.playerObjects)
            if (name != other.Name)
                yield return $"names: {name} is {other.Name}";
    }

    // What was seen

    void NotePanels()
    {
        foreach (var panel in TemplateManager.GetTemplateData<UiPanelData>()?.GetData() ?? [])
            if (UIManager.GetPanelScript(panel.ID) is { isShowing: true })
                _panels.Add(panel.ID);
    }

    /// <summary>A panel that never shows has no way in, or one that chance doesn't find.</summary>
    void TellPanels()
    {
        var all = TemplateManager.GetTemplateData<UiPanelData>()!.GetData().Select(static panel => panel.ID).Order().ToArray();
        _output.WriteLine($"{_panels.Count} panels were open; these never: {string.Join(" ", all.Except(_panels))}");
    }

    // What must not grow

    /// <summary>Counts where it is always the same: see <see cref="Settle"/>.</summary>
    void Count()
    {
        Settle();
        if (IsAfterQuarter && HasMetMore() && (_settled is null || Clock.RealTime < _minutes * 60 / 2))
        {
            (_settled, _namesBefore) = (Places(), Names()); // before the memory is read, which has them, too, at the end
            _memory.Clear();
        }
        var (count, taken) = (Census.Take(), Footprint.Take());
        if (_settled is not null)
            _memory.Add((Clock.RealTime, taken));
        if (Clock.RealTime >= SettledMinutes * 60)
            _counts.Add(count);
        _output.WriteLine($"{Clock.RealTime / 60,5:0} min  {_journeys,4} journeys  {taken.Objects / 1e6,6:0.0} MB of {taken.Resident / 1e6,4:0}  {count.Objects,5} objects  {count.Timers,3} timers  {count.Listeners,3} listeners  " +
            $"{count.Updaters,3} updaters  {count.Handlers,3} handlers");
        (SystemSetting.Music, SystemSetting.Sound) = (true, true);
        LookForErrors();
    }

    /// <summary>
    /// Has the role stand in the first scene with nothing open, at the same time of day, with the settings that everybody begins
    /// with and empty bags. What the last minutes left behind is gone as it would be a little later.
    /// </summary>
    void Settle()
    {
        const int tries = 5;
        for (var tried = 0; tried < tries; tried++)
        {
            GoHome();
            (SystemSetting.Music, SystemSetting.Sound, SystemSetting.ImageQuality, SystemSetting.ScreenCount) = (false, false, SystemSetting.GetRecommendQuality(), PeopleShown); // which pieces play is chance
            Do("size 1280 720");
            BeginNextDay(atTheSameTime: true);
            LookForFreedom();
            Do("server empty"); // it is given more and more
            GoHome();
            _game.RunUntil(() => !_game.Server.World.Players.OfType<ScriptedPlayer>().Any(static fighter => fighter.IsInBattle), SecondsOfBattle); // they bring strangers along
            WaitForPeople();
            _game.Draw(() => _game.Run(1));
            _game.Run(SecondsToForget);
            UISpriteManager.UnLoadUnseen(secondsKept: 0);
            AssetManager.UnloadUnusedAssets(); // pools are as large as the largest crowd there was
            _game.Draw(() => _game.Run(1));
            Texture.PackUnseen(all: true);
            Footprint.Take(); // what is gone leaves the graphics card with the next frame
            _game.Draw(() => _game.Run(.1f));
            if (IsInWorld && GameSceneManager.sceneID == Village)
                return;
        }
        Log.Error($"the role doesn't stay in the village\n  {string.Join("\n  ", _last)}");
    }

    /// <summary>Alone, and on its way to nowhere.</summary>
    void GoHome()
    {
        const float secondsToNotice = 60;
        _game.RunUntil(() => !IsInWorld || _game.Server.World.Players.Any(static player => player is { HasClient: true, IsReady: true }), secondsToNotice); // a line that broke just now
        ComeBack();
        _game.RunUntil(static () => !SequenceControl.IsShowing, secondsToNotice); // a new role is shown a film
        MessageHandler.OnLogicTeamLeave();
        ObjectManager.mRole?.AIIdle();
        Do($"server scene {Village}");
        _game.Run(1);
        ComeBack();
        _game.Run(1); // names and numbers of a new world are still loading
        foreach (var guide in ObjectManager.mRole?.guideRecordData.GetData().Keys.ToArray() ?? [])
            Do($"server guide {guide} 0"); // its last step sends the role to a task
        UIManager.HideAllPanel(all: true);
    }

    /// <summary>Villagers come one after the other.</summary>
    void WaitForPeople()
    {
        const int mostSeconds = 30, steadySeconds = 3;
        for (var (second, steady, people) = (0, 0, -1); second < mostSeconds && steady < steadySeconds; second++)
        {
            _game.Run(1);
            steady = people == ObjectManager.mObjects.Count ? steady + 1 : 0;
            people = ObjectManager.mObjects.Count;
        }
    }

    /// <summary>With nothing open, whoever lives can walk: nothing that is over still holds the controls.</summary>
    void LookForFreedom()
    {
        SubUIManager.HideSubUI<InteractiveActionPanel>(UIManager.PlayerMainPanelName); // the role stands still for gestures
        Do("server revive");
        Do("wait idle 3");
        _ = Do("tap SystemPrompt/cancel") || Do("tap SystemPrompt/sure"); // what it is asked may hold it
        ObjectManager.mRole?.AIIdle(); // it may have gone to somebody, and talks
        Do("server revive"); // a wolf may have come meanwhile
        Instance.Get<SequenceControl>()?.StopAllCG(true); // a feast has one of a minute
        UIManager.HideAllPanel(all: true);
        if (ObjectManager.mRole is not { } role || !IsInWorld || UIManager.GetPanelScript<GuidePanel>() is { isShowing: true }) // the guide may hold the player
            return;
        var (before, way) = (role.Position, 0f);
        foreach (var turn in (int[])[0, 120, 240])
        {
            Do($"stick {turn} 1");
            way = Math.Max(way, Vector3.Distance(before, role.Position));
        }
        if (UIManager.GetPanelScript<PlayerMainPanel>() is not { isShowing: true, sceneObject.activeInHierarchy: true } || Engine.Camera.Main is not { enabled: true, sceneObject.activeInHierarchy: true })
            Log.Error($"nothing is open, and yet the main panel or the world is hidden\n  {string.Join("\n  ", _last)}");
        if (way < .5f && !role.IsDead)
            Log.Error($"the role can't walk: it stands at {role.Position}, {WhatHolds(role)}, and these panels are open: " + string.Join(' ', TemplateManager.GetTemplateData<UiPanelData>()!.GetData()
                .Where(static panel => UIManager.GetPanelScript(panel.ID) is { isShowing: true }).Select(static panel => panel.ID)) + $"\n  {string.Join("\n  ", _last)}");
    }

    string WhatHolds(CRoleObject role)
    {
        var (state, player) = (Instance.Get<Game>()?.GameState, _game.Server.World.Players.FirstOrDefault(static player => player.HasClient));
        var holds = new (bool Holds, string What)[]
        {
            (ObjectManager.mRole != role, "there is another by now"), (!role.IsRoleReady, "not ready"), (role.IsDead, "dead"), (role.CantMove, "held by the server"), (role.IsPlaySkill, "in a blow"),
            (role.InJumpStage, "in a jump"), (role.InDownStage, "on its way down"), (!role.JoyControl, "without control"), (SequenceControl.IsShowing, "in a film"),
        };
        return $"{string.Join(", ", holds.Where(static one => one.Holds).Select(static one => one.What).DefaultIfEmpty("free"))}; the client is {state}, the server has it " +
            (player is null ? "nowhere" : $"in {player.Room?.Kind.ID} at {player.Place}{(player.IsReady ? "" : ", not ready")}");
    }

    /// <summary>Panels and pools come and go, so the least of many counts tells whether something stays for ever.</summary>
    void CompareCounts()
    {
        const int enough = 5;
        if (_counts.Count < 2 * enough)
            return;
        var figures = new (string Name, Func<Census, int> Of)[]
        {
            ("objects", static c => c.Objects), ("timers", static c => c.Timers), ("listeners", static c => c.Listeners), ("updaters", static c => c.Updaters), ("handlers", static c => c.Handlers),
        };
        foreach (var (name, of) in figures)
            if ((_counts.Take(enough).Min(of), _counts.TakeLast(enough).Min(of)) is var (before, now) && now > before * 1.2 + 5)
                throw new StepFailed($"since minute {SettledMinutes}, {name} have grown from {before} to {now}, above all:\n  {string.Join("\n  ", MostGrown())}");
    }

    /// <summary>
    /// People and places that the server has had to make since the last count: they stay, and are no leak. There is an end to them, so whoever comes in the second half of the time counts as one.
    /// </summary>
    bool HasMetMore()
    {
        var before = _met;
        _met = Math.Max(before, _game.Server.World.People.Count() + _game.Server.World.RoomCount);
        return _met > before;
    }

    bool IsAfterQuarter => Clock.RealTime >= _minutes * 60 / 4;

    /// <summary>What memory is made of, without what is too small to matter. The whole list is left beside the roles.</summary>
    Dictionary<string, (int Count, long Bytes, string Way)> Places()
    {
        const int worthTelling = 2048;
        var places = new Reachable(_game.Server).ByPlace();
        File.WriteAllLines(Path.Combine(AppPaths.Data, $"memory-{Clock.RealTime / 60:0}.tsv"),
            places.OrderByDescending(static place => place.Value.Bytes).Select(static place => $"{place.Value.Bytes}\t{place.Value.Count}\t{place.Key}\t{place.Value.Way}"));
        return places.Where(static place => place.Value.Bytes >= worthTelling).ToDictionary();
    }

    /// <summary>What an hour ends with is what there was once all had been met, but for a little: it isn't good otherwise.</summary>
    void CompareMemory()
    {
        const int told = 20;
        const double most = 1.05;
        if (_settled is not { } places || _memory.Count < 2)
            return;
        var (before, now) = Ends(static taken => taken.Objects);
        _output.WriteLine($"Memory: {Tell((before, now))}; with libraries, {Tell(Ends(static taken => taken.Libraries))} of theirs, and the program's own code: {Tell(Ends(static taken => taken.Resident))}. Grown most:");
        foreach (var (place, more, objects, way) in Places().Select(place => (place.Key, More: place.Value.Bytes - places.GetValueOrDefault(place.Key).Bytes, Objects: place.Value.Count - places.GetValueOrDefault(place.Key).Count, place.Value.Way))
            .OrderByDescending(static place => place.More).Take(told))
            _output.WriteLine($"  {more >> 10,6} KB  {objects,6} more  {place}\n                            by {way}");
        if (_minutes >= ShortestToJudge && now > before * most)
            throw new StepFailed($"the memory has grown by more than {most - 1:0 %}");

        string Tell((double Before, double Now) ends) => $"{ends.Before / 1e6:0.0} MB after {_memory[0].Time / 60:0} minutes, {ends.Now / 1e6:0.0} MB at the end, {ends.Now * 100 / ends.Before - 100:+0.0;-0.0} %";
    }

    /// <summary>
    /// How much there was once all had been met and at the end, by the straight line through all counts between: a single one may
    /// fall on a moment with a little more or less.
    /// </summary>
    (double Before, double Now) Ends(Func<Footprint, long> of)
    {
        var counts = _memory.ConvertAll(count => (count.Time, Bytes: (double)of(count.Taken)));
        var slope = Middle(counts.SelectMany((a, i) => counts.Skip(i + 1).Select(b => (b.Bytes - a.Bytes) / (b.Time - a.Time))));
        var start = Middle(counts.Select(count => count.Bytes - slope * (count.Time - counts[0].Time)));
        return (start, start + slope * (counts[^1].Time - counts[0].Time));

        static double Middle(IEnumerable<double> values) => values.Order().ToArray() is var all && all.Length % 2 == 1 ? all[all.Length / 2] : (all[all.Length / 2 - 1] + all[all.Length / 2]) / 2;
    }

    /// <summary>All that the client has, with the files that somebody holds, and who is in the role's scene for the server.</summary>
    Dictionary<string, int> Names()
    {
        var names = Census.Names();
        foreach (var (kind, count) in _game.Server.World.Players.FirstOrDefault(static player => player.HasClient)?.Room?.Actors.CountBy(static actor => actor is Npc npc ? $"beast or villager {npc.Kind.ID}" : "player") ?? [])
            names["server: " + kind] = count;
        foreach (var path in ResourceDataManager.Instance.GetResourcePathList())
            if (ResourceDataManager.Instance.GetProfileInfo(path) is { refNum: > 0 } asset)
                names[$"holders of {asset.path}, {asset.menory >> 10} KB"] = (int)asset.refNum;
        return names;
    }

    IEnumerable<string> MostGrown() => Names().Select(name => (name.Key, Before: _namesBefore!.GetValueOrDefault(name.Key), Now: name.Value))
        .OrderByDescending(static name => (name.Now - name.Before) * (name.Key.StartsWith("timer") ? 5 : 1)).Take(20).Select(static name => $"{name.Before,4} to {name.Now,4}  {name.Key}");
}
