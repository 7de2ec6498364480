using System.Globalization;
using Vela.Server;
using static Vela.Client.TaskType;
using static Vela.Drive.Reader;
using TaskStatus = Vela.Client.TaskStatus;

namespace Vela.Drive;

/// <summary>
/// Somebody who plays the game for the first time and has all evening: reads what people say, taps the next task, walks there,
/// fights by hand, steps out of the marks on the ground and puts on what is better. Tells when each step of the story and each
/// level came, and takes a picture of every step.
/// </summary>
sealed class Newcomer
{
    const int MostTries = 12, MostScrolls = 6;
    const float LongestStill = 150;
    internal const float HuntingGround = 16;

    readonly GameHost _game;
    readonly TextWriter _output;
    readonly Scenario _play;
    readonly Reader _reader;
    readonly double _began = Clock.RealTime;
    readonly HashSet<int> _seen = [];
    /// <summary>What was looked at beside the story, and the level at which that was.</summary>
    readonly Dictionary<int, int> _looked = [];
    int _leaves, _story, _side, _level, _pictures, _scrolled;
    readonly Dictionary<int, int> _tried = [];
    bool _newLevel;
    /// <summary>It does nothing else, if there is something.</summary>
    readonly HashSet<int> _only = [];
    double _lastProgress;
    string _progress = "", _way = "";

    public Newcomer(GameHost game, TextWriter output, Scenario play)
    {
        (_game, _output, _play) = (game, output, play);
        (_reader, Fighter) = (new(this, game), new(this, game, play, output));
    }

    public Fighter Fighter { get; }
    /// <summary>The step of the story; pictures are named after it.</summary>
    public int Step => _story;
    /// <summary>The last thing that didn't work.</summary>
    public string Refused { get; private set; } = "";

    public static CRoleObject Role => ObjectManager.mRole ?? throw new StepFailed("there is no role in the world");
    public Player? Self => _game.Server.World.Players.FirstOrDefault(static player => player.HasClient);
    public static bool IsInWorld => ObjectManager.mRole is { IsRoleReady: true };

    /// <summary>Nothing but the story, and hunting while that waits for a level.</summary>
    bool _isAlone;

    /// <summary>Plays until a task of the story was handed in, or so many minutes are over.</summary>
    public void Play(int last, float minutes, bool isAlone)
    {
        _isAlone = isAlone;
        NoteProgress();
        _game.Played += SeePause;
        while (!IsDone(last))
        {
            if (Clock.RealTime - _began > minutes * 60)
                throw new StepFailed($"after {minutes} minutes the story has only come to {_story}");
            if (!_game.RunUntil(static () => IsInWorld, 60))
                throw new StepFailed("the way into the next scene has no end");
            Note();
            if (!_reader.Watch() && !_reader.Talk() && !_reader.Read())
                GoOn();
        }
        _game.Played -= SeePause;
        TellWaits();
        if (Role.taskRecordData.GetData().Values.Where(static row => row.Values.IsValid() && row.TaskStatus != TaskStatus.TASK_STATUS_SUBMITTED && CRoleObject.GetTaskType(row.TaskID) == TaskTypes.TASK_TYPE_BRANCH).Select(static row => row.TaskID).ToArray() is { Length: > 0 } left && !isAlone)
            Tell($"left undone beside it: {string.Join(' ', left)}");
        Tell($"the story is told, level {Role.mLevel}; fallen {_reader.Deaths} times, {Worn()} things worn");
    }

    /// <summary>Plays a task beside the story, and those that come of it, by nothing but what the screen shows.</summary>
    public void PlayBeside(int task)
    {
        _play.Step("server task 0");
        _play.Step($"server beside {task}");
        NoteProgress();
        _level = Role.mLevel;
        for (var next = task; next != 0; next = _game.Server.World.Tables.Get<TaskGoalData>().GetTemplate(next, allowNull: true)?.Next ?? 0)
            _only.Add(next);
        _game.Run(1);
        var looksAgain = false;
        while (true)
        {
            if (!_game.RunUntil(static () => IsInWorld, 60))
                throw new StepFailed("the way into the next scene has no end");
            Note();
            _newLevel = false;
            if (_reader.Watch() || _reader.Talk() || _reader.Read())
                continue;
            var left = Role.taskRecordData.GetData().Values.Where(row => _only.Contains(row.TaskID) && row.TaskStatus != TaskStatus.TASK_STATUS_SUBMITTED).Select(static row => row.TaskID);
            if (!left.Any())
                break;
            if (Page() is null && Next() is null && _looked.Count > 0 && !looksAgain)
            {
                looksAgain = true; // something may have lain over the list
                _game.Run(6);
                _looked.Clear();
            }
            if (Page() is null && Next() is null)
                throw new StepFailed($"the screen doesn't lead through {string.Join(' ', left)}");
            GoOn();
        }
        while (Page() is not null)
            GoOn();
    }

    /// <summary>One fight with somebody, to the end.</summary>
    public void Bout(int kind, string way, string end)
    {
        _story = kind;
        Fighter.Bout(kind, way, end);
    }

    static bool IsDone(int task) => ObjectManager.mRole?.taskCompleteRecordData.CheckTaskComplete(task) == true;

    static int Worn() => Instance.Get<RoleEquipDataView>() is null ? 0 : Enumerable.Range(1, 11).Count(static place => UtilsItem.GetEquipInfoByIdx(place) is not null);

    public void Tell(string what)
    {
        var seconds = (int)(Clock.RealTime - _began);
        _output.WriteLine($"  {seconds / 60,3}:{seconds % 60:00}  {what}");
    }

    /// <summary>Tells what is new since the last look, and ends when nothing has been for long.</summary>
    void Note()
    {
        if (_level != Role.mLevel)
        {
            Tell($"LEVEL {_level = Role.mLevel}   health {Role.mMaxHP}, attack {Self?.Attack}, defence {Self?.Defend}, {Worn()} of 11 worn");
            _newLevel = true;
        }
        if (Story is { } task && _story != task.ID)
        {
            NoteWait(task);
            Tell($"{_story = task.ID}  {NameOf(task)}");
            _seen.Clear();
        }
        var progress = string.Join(' ', Role.taskRecordData.GetData().Values.Where(static row => row.Values.IsValid()).Select(static row => $"{row.TaskID} {row.TaskStatus} {row.Values.GetString(2, "")}"))
            + $" {GameSceneManager.sceneID} {Scenario.PropertyOf("PlayerExp")}";
        if (progress != _progress)
            (_progress, _lastProgress) = (progress, Clock.RealTime);
        else if (Clock.RealTime - _lastProgress > LongestStill)
            throw new StepFailed($"nothing has happened for {LongestStill} s: {progress}; the role is at {Role.Position}, {(Role.IsAutoMove ? "on its way" : "standing")}{(Role.IsInFly ? ", in the air" : "")}{(Role.IsInFight ? ", in a fight" : "")}, last set off for {_way}; the last thing that didn't work was {Refused}, and these panels are open: "
                + string.Join(' ', TemplateManager.GetTemplateData<UiPanelData>()!.GetData().Where(static panel => IsOpen(panel.ID)).Select(static panel => panel.ID)));
    }

    (Vector3 Place, double Since) _still;

    /// <summary>Tells where somebody stands for long while nobody fights, talks, walks or reads.</summary>
    void SeePause()
    {
        const float longest = 15, step = .5f;
        var isStill = IsInWorld && !Role.IsInFight && !Role.IsDead && Page() is null && Finder.Find("TaskHint/Frame") is not { activeInHierarchy: true } && Flat(Role.Position - _still.Place) < step;
        if (isStill)
            return;
        if (Clock.RealTime - _still.Since is var seconds and > longest)
            Tell($"          NOTHING for {seconds:0} s in {_story}, after {_way}; at {_still.Place} in scene {GameSceneManager.sceneID}; {Refused}");
        _still = (ObjectManager.mRole?.Position ?? default, Clock.RealTime);
    }

    /// <summary>How long the story has waited for each level.</summary>
    readonly List<(int Level, double Seconds)> _waits = [];
    (int Level, double Since) _waiting;

    void NoteWait(CTaskTpl? next)
    {
        if (_waiting.Level > 0)
            _waits.Add((_waiting.Level, Clock.RealTime - _waiting.Since));
        _waiting = next is { TaskType: SubType.TASK_RULE_UPGRADE_LEVEL } ? (next.Count, Clock.RealTime) : default;
    }

    void TellWaits()
    {
        NoteWait(null);
        if (_waits.Count == 0)
            return;
        _output.WriteLine("          | level | the story waits for it |");
        foreach (var (level, seconds) in _waits)
            _output.WriteLine($"          | {level} | {seconds / 60:0.0} min |");
        Tell($"waits: {_waits.Sum(static wait => wait.Seconds) / 60:0} of {(Clock.RealTime - _began) / 60:0} minutes, the longest {_waits.Max(static wait => wait.Seconds) / 60:0.0}");
    }

    static CTaskTpl? Story => Role.taskRecordData.GetMainTask() is { TaskTpl: { } task } ? task : null;
    static string NameOf(CTaskTpl task) => TextManager.GetString(task.ID, TextManager.StringType.TaskName);

    /// <summary>One picture of each kind for a step.</summary>
    public void Picture(string what, int kind)
    {
        if (_seen.Add(kind))
            _play.Step($"shot {++_pictures:00}-{_story}-{what}.png");
    }

    /// <summary>Behind a door, where the role goes ahead: in trials from the beginning.</summary>
    public bool IsLedByItself => Self?.Room?.Run is not null && (Role.HangUp || SceneData.GetTpl(GameSceneManager.sceneID)?.sSceneMode == "TeamEquipScene");

    /// <summary>It isn't stuck, though no task goes on.</summary>
    public void NoteProgress() => _lastProgress = Clock.RealTime;

    public bool Try(string step)
    {
        try
        {
            _play.Step(step);
            return true;
        }
        catch (StepFailed e)
        {
            Refused = $"{step}: {e.Message}";
            return false;
        }
    }

    public bool Press(Vector2 place) => Try(string.Create(CultureInfo.InvariantCulture, $"press {place.X:0} {place.Y:0}"));

    // What there is to do

    void GoOn()
    {
        if (Page() is { } page)
        {
            Try((_leaves++ % 3) switch { 0 => "key Escape", 1 => $"tap {page}/btn_Close", _ => "press 20 360" }); // some boxes only go when one taps beside them
            _game.Run(.5f);
            return;
        }
        if (Finder.Find("PlayerMainPanel/InteractiveActionPanel") is { activeInHierarchy: true })
            Try("tap PlayerMainPanel/Action"); // they lie over the tasks
        if (_newLevel && !Role.IsInFight)
        {
            _newLevel = false;
            _reader.LookIntoBag();
            return;
        }
        if (IsLedByItself)
        {
            Fighter.FightOnTheWay();
            return;
        }
        if (Next() is not { } task)
        {
            _game.Run(1);
            return;
        }
        if (task.ID != _story && task.ID != _side && task.TaskType != SubType.TASK_RULE_UPGRADE_LEVEL)
            Tell($"     {_side = task.ID}  {NameOf(task)}");
        var row = Role.taskRecordData.GetTaskById(task.ID);
        if (row.TaskStatus == TaskStatus.TASK_STATUS_DOING && _stuck < MostStuck && Things(task).FirstOrDefault() is { } thing && (IsAtGround(task) || thing.DistanceTo(Self!) < HuntingGround || thing.Thing is { Way: not 0 } rule && (rule.From != 0 || Role.IsInFly)))
            Play(task);
        else if (row.TaskStatus == TaskStatus.TASK_STATUS_DOING && task.TaskType is SubType.TASK_RULE_KILL_NPC or SubType.TASK_RULE_COLLECT && IsAtGround(task) && _game.Server.World.Tables.Get<TaskThingData>().Of(task.ID).Count == 0)
            Fighter.Hunt(_game.Server.World.Tables.Get<TaskGoalData>().GetTemplate(task.ID, allowNull: true)?.Npc ?? 0);
        else if (row.TaskStatus == TaskStatus.TASK_STATUS_DOING && task.TaskType == SubType.TASK_RULE_GATHER && Role.curGather == task.sStartParams.Split(',')[1])
            Gather(task);
        else if (row.TaskStatus == TaskStatus.TASK_STATUS_DOING && task.TaskType == SubType.TASK_RULE_UPGRADE_LEVEL)
            Fighter.Hunt(0);
        else
            SetOff(task);
    }

    /// <summary>Who needs somebody beside the story comes first, then the story; while that waits for a level, the tasks of the day.</summary>
    CTaskTpl? Next() => Role.taskRecordData.GetData().Values.Where(static row => row.Values.IsValid() && row.TaskStatus != TaskStatus.TASK_STATUS_SUBMITTED)
        .Select(static row => row.TaskTpl).OfType<CTaskTpl>().Where(CanDo).MinBy(Order);

    int Order(CTaskTpl task) => CRoleObject.GetTaskType(task.ID) switch
    {
        _ when task.TaskType == SubType.TASK_RULE_CONVOY => -1,
        TaskTypes.TASK_TYPE_BRANCH => 0,
        TaskTypes.TASK_TYPE_MAIN when task.TaskType != SubType.TASK_RULE_UPGRADE_LEVEL => 1,
        TaskTypes.TASK_TYPE_DAILY => 2,
        _ => 3,
    };

    bool CanDo(CTaskTpl task) => CRoleObject.GetTaskType(task.ID) switch
    {
        _ when task.TaskType == SubType.TASK_RULE_CONVOY => true, // the cart is on its way
        _ when _only.Count > 0 && !_only.Contains(task.ID) => false,
        TaskTypes.TASK_TYPE_MAIN => true,
        _ when _isAlone => false,
        TaskTypes.TASK_TYPE_BRANCH => task.IsGroup == 0 && _looked.GetValueOrDefault(task.ID) < Role.mLevel && _tried.GetValueOrDefault(task.ID) < MostTries,
        TaskTypes.TASK_TYPE_DAILY => task.TaskType == SubType.TASK_RULE_KILL_NPC,
        _ => false,
    };

    public static bool IsDoing(CTaskTpl task) => IsInWorld && Role.taskRecordData.GetTaskById(task.ID) is { TaskStatus: TaskStatus.TASK_STATUS_DOING } row && row.Values.IsValid();

    /// <summary>It is done in the world, not on a page.</summary>
    static bool IsOutside(CTaskTpl task) => task.TaskType is SubType.TASK_RULE_KILL_NPC or SubType.TASK_RULE_DIALOGUE or SubType.TASK_RULE_PATHFINDING or SubType.TASK_RULE_GATHER or SubType.TASK_RULE_PLAY_CG or SubType.TASK_RULE_CONVOY;

    static bool IsAtGround(CTaskTpl task) => TargetPositionData.GetTpl(TemplateUtilTools.IntParse(task.sStartParams)) is { } place && place.SceneID == GameSceneManager.sceneID
        && Flat(Role.Position - new Vector3(place.PosX, 0, place.PosZ)) < HuntingGround;

    public static float Flat(Vector3 way) => new Vector2(way.X, way.Z).Length();

    /// <summary>Taps the task, and waits until the role has got there or somebody speaks.</summary>
    void SetOff(CTaskTpl task)
    {
        const float secondsToArrive = 2, secondsToEat = 4;
        var (list, title, text) = (Finder.Find("PlayerMainPanel/TaskItemParent"), "", "");
        if (list is not { activeInHierarchy: true } && Self is { Room.Run: null } && Try("tap PlayerMainPanel/Toggle_task/Background")) // the team stands there
            return;
        if (list is not { activeInHierarchy: true })
        {
            _game.RunUntil(static () => Finder.Find("TaskHint/Frame") is { activeInHierarchy: true }, secondsToArrive);
            if (Finder.Find("TaskHint/Frame") is { activeInHierarchy: true } frame) // somewhere with a page of its own
            {
                Press(Finder.PlaceOf(frame));
                _game.RunUntil(() => !IsDoing(task), secondsToEat);
            }
            else if (Self is { Room.Run: not null } && ObjectManager.CanBeAttackObjects.OfType<CNpcObject>().Where(static npc => !npc.IsDead).MinBy(static npc => Flat(npc.Position - Role.Position)) is { mNpcInfo: { } foe })
                Fighter.Hunt(foe.ID); // that is what it came for
            else if (Try("tap PlayerMainPanel/QuitActivity"))
                Try("tap SystemPrompt/sure");
            _game.Run(2);
            return;
        }
        Role.GenerateTaskDes(task.ID, ref title, ref text);
        SceneObject? button = null;
        for (var i = 0; i < list.transform.childCount; i++)
            if (list.transform.GetChild(i).sceneObject is { activeSelf: true } entry && Finder.TextOf(entry) is var words && (words.Contains(title) || text.Length > 0 && words.Contains(text)))
                button ??= entry.Get<UICommonBind>()?.Get<Button>("BtnFunc")?.sceneObject;
        if (button is null || !UICollectorBridge.IsFree(button))
        {
            if (task.ID != _story)
            {
                NoteProgress();
                if (++_scrolled > MostScrolls)
                    (_looked[task.ID], _scrolled) = (Role.mLevel, 0); // too far down the list
            }
            Try("tap PlayerMainPanel/Btn_packup"); // the list may be folded away
            var up = button is null ? _leaves++ % 2 == 0 ? 160 : -160 : Finder.PlaceOf(button).Y < Screen.height / 2 ? 160 : -160;
            for (var row = 1; row <= list.transform.childCount && !Try($"drag PlayerMainPanel/TaskItemParent[{row}]/BtnFunc 0 {up}"); row++)
            {
                // some rows are out of sight
            }
            _game.Run(2);
            return;
        }
        if (task.ID != _story)
            _tried[task.ID] = _tried.GetValueOrDefault(task.ID) + 1;
        Press(Finder.PlaceOf(button));
        (_way, _stuck, _scrolled) = (title, 0, 0);
        _game.Run(2.7f);
        if (IsInWorld && task.ID == _story)
            Picture("way", 3);
        _game.RunUntil(() => !IsInWorld || !Role.IsAutoMove || IsOpen(nameof(TaskDialoguePanel)) || IsOpen("CGPanel") || UIManager.IsMainPanelCovered, 90);
        if (TargetPositionData.GetTpl(Role.GetTargetPosId(task.ID)) is { } target && target.SceneID != GameSceneManager.sceneID && Self?.Room?.Run is null) // else it has gone further already
            if (!_game.RunUntil(() => !IsInWorld || target.SceneID == GameSceneManager.sceneID, 12)) // the way into another scene takes a moment
                Tell($"          the way to scene {target.SceneID} wasn't taken from {Role.Position}{(Role.IsInFight ? ", in a fight" : "")}{(Role.IsInFly ? ", in the air" : "")}{(Role.HangUp ? ", fighting by itself" : "")}");
        _game.Run(.6f);
        if (!IsOutside(task) && task.TaskType != SubType.TASK_RULE_UPGRADE_LEVEL && IsDoing(task) && _reader.LookAt(task) is { } said)
        {
            _looked[task.ID] = Role.mLevel;
            Tell($"          {task.ID} was not done: the frame said \"{said}\", and then there was {Page() ?? "no page"}; {Refused}");
        }
    }

    /// <summary>Presses the button that the task is about, and kneels until it is done. Some begin by themselves: what came between is begun again from the list.</summary>
    void Gather(CTaskTpl task)
    {
        if (TaskBell.Of(task.ID) is { } bell)
            _game.RunUntil(() => bell.IsTime, 3);
        var buttons = Finder.Find("PlayerMainPanel/InteractiveParent")?.transform;
        if (task.AutoDo == 1 && Role.mPlayerMainPanel.Alive() is { bInCatch: false } && TaskBell.Of(task.ID) is null)
            SetOff(task);
        for (var i = 0; i < buttons?.childCount; i++)
            if (buttons.GetChild(i).sceneObject is { activeInHierarchy: true } button && button.Get<UICommonBind>()?.Get<UIImage>("Icon")?.sprite?.name == task.sStartParams.Split(',')[4])
                Press(Finder.PlaceOf(button));
        _game.Run(1);
        Picture("gather", 4);
        _game.Run(TemplateUtilTools.FloatParse(task.sStartParams.Split(',')[2]));
    }

    /// <summary>What a task has for the hands here.</summary>
    IEnumerable<Npc> Things(CTaskTpl task) => Self is not { Room: { } room } player ? []
        : room.Actors.OfType<Npc>().Where(npc => !npc.IsDead && npc.Thing is { IsExtra: 0 } thing && thing.Task == task.ID && player.Needs(thing)).OrderBy(npc => npc.DistanceTo(player));

    /// <summary>Picks up, catches and fights what a task has there, or lets it run into a wall.</summary>
    void Play(CTaskTpl task)
    {
        const float bite = 5, aside = 6;
        if (Fighter.Dodge())
            return;
        var player = Self!;
        var thing = Things(task).First();
        Picture("play", 8 + thing.Kind.ID);
        if (player.Room!.Actors.OfType<Npc>().FirstOrDefault(npc => npc.CanFight && !npc.IsDead && npc.DistanceTo(player) < (npc == thing ? HuntingGround : npc.Foe == player ? bite : 0)) is { } foe && !Role.IsInFly)
        {
            Fighter.Hunt(foe.Kind.ID);
            return;
        }
        var rule = thing.Thing!;
        var isThere = thing.DistanceTo(player) < Math.Max(rule.Touch, 2);
        if (rule.Way == 0 && Role.IsInFly) // the way there was broken off
            Try("key F");
        else if (rule.Way == 1 && !Role.IsOnMount)
            Try("key R");
        else if (rule.Way == 2 && !Role.IsInFly || rule.Way == 3 && (Role.IsInFly ? isThere : thing.DistanceTo(player) > HuntingGround))
            Try("key F");
        else if (rule.Touch == 0 && !Role.IsInFly) // it comes by itself, to where the task leads
        {
            if (TargetPositionData.GetTpl(TemplateUtilTools.IntParse(task.sStartParams)) is { } place && Flat(Role.Position - new Vector3(place.PosX, 0, place.PosZ)) > aside)
                SetOff(task);
            else
                _game.Run(LongestStep);
            return;
        }
        else
        {
            StepTowards(thing.Place);
            return;
        }
        _game.Run(1.5f);
    }

    /// <summary>A short step, or around what stands in its way.</summary>
    public void StepTowards(Vector2 place)
    {
        const float turn = .9f;
        var player = Self!;
        var way = place - player.Place;
        var isStuck = Array.Exists(_lastSteps, before => Vector2.Distance(before, player.Place) < .3f); // or it goes to and fro
        if (isStuck && Role.IsInFly)
            Try("key Space 1"); // over it
        else if (isStuck) // something stands there
            way = Vector2.Transform(way, Matrix3x2.CreateRotation((_stuck % 2 == 0 ? turn : -turn) * (1 + _stuck++ / 3f)));
        _lastSteps = [player.Place, .. _lastSteps.Take(1)];
        Fighter.Walk(player.Place + way * Math.Min(1, LongestStep * player.Speed / way.Length()), player.Speed);
    }

    const float LongestStep = .5f;
    const int MostStuck = 8;
    Vector2[] _lastSteps = [];
    int _stuck;
}
