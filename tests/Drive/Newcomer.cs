using System.Globalization;
using Vela.Client;
using Vela.Server;
using static Vela.Client.TaskType;
using TaskStatus = Vela.Client.TaskStatus;

namespace Vela.Drive;

/// <summary>
/// Somebody who plays the game for the first time and has all evening: reads what people say, taps the next task, walks there,
/// fights by hand, steps out of the marks on the ground and puts on what is better. Tells when each step of the story and each
/// level came, and takes a picture of every step.
/// </summary>
sealed class Newcomer
{
    const float WordsPerSecond = 3, SecondsToNotice = 1.2f, Reaction = .5f;
    const int Warrior = 1, MostTries = 12, MostSpareGear = 10, MostScrolls = 6;
    const double MostSecondsOfFight = 240;
    const float HuntingGround = 16, OutOfSight = 40, LongestStill = 150, InTheWay = .3f;

    /// <summary>What opens over the world, where it is tapped once it was read, and how long that takes.</summary>
    static readonly (string Panel, string Control, float Seconds)[] Notes =
    [
        ("QTEPanel", "Button", .3f), ("CommonShowPanel", "Button", 3), ("FastUseItemPanel", "Button", 1.5f), ("MUsePanel", "sure", 1.5f), ("OptionalPackagesPanel", "btn_Confirm", 3), ("DeadPromptPanel", "Btn_MRevive", 2),
        ("NpcDialogPanel", "Content[1]/Btn", 2), ("RewardPanel", "", 3), ("ChapterOpenPanel", "", 4), ("GetTitlePanel", "ButtonEquip", 2), ("GuidePanel", "", 4),
    ];

    readonly GameHost _game;
    readonly TextWriter _output;
    readonly Scenario _play;
    readonly double _began = Clock.RealTime;
    readonly HashSet<int> _seen = [];
    /// <summary>What was looked at beside the story, and the level at which that was.</summary>
    readonly Dictionary<int, int> _looked = [];
    int _leaves, _story, _side, _level, _deaths, _pictures, _scrolled;
    readonly Dictionary<int, int> _tried = [];
    /// <summary>It has fallen, and isn't up again; who can't pay for that has to wait.</summary>
    bool _isDown;
    bool _newLevel;
    /// <summary>It does nothing else, if there is something.</summary>
    readonly HashSet<int> _only = [];
    double _lastProgress;
    string _progress = "", _refused = "", _way = "", _said = "";

    public Newcomer(GameHost game, TextWriter output, Scenario play) => (_game, _output, _play) = (game, output, play);

    static CRoleObject Role => ObjectManager.mRole ?? throw new StepFailed("there is no role in the world");
    Player? Self => _game.Server.World.Players.FirstOrDefault(static player => player.HasClient);
    static bool IsInWorld => ObjectManager.mRole is { IsRoleReady: true };

    /// <summary>Nothing but the story, and hunting while that waits for a level.</summary>
    bool _isAlone;

    /// <summary>Plays until a task of the story was handed in, or so many minutes are over.</summary>
    public void Play(int last, float minutes, bool isAlone)
    {
        _isAlone = isAlone;
        _lastProgress = Clock.RealTime;
        _game.Played += SeePause;
        while (!IsDone(last))
        {
            if (Clock.RealTime - _began > minutes * 60)
                throw new StepFailed($"after {minutes} minutes the story has only come to {_story}");
            if (!_game.RunUntil(static () => IsInWorld, 60))
                throw new StepFailed("the way into the next scene has no end");
            Note();
            if (!Watch() && !Talk() && !Read())
                GoOn();
        }
        _game.Played -= SeePause;
        TellWaits();
        if (Role.taskRecordData.GetData().Values.Where(static row => row.Values.IsValid() && row.TaskStatus != TaskStatus.TASK_STATUS_SUBMITTED && CRoleObject.GetTaskType(row.TaskID) == TaskTypes.TASK_TYPE_BRANCH).Select(static row => row.TaskID).ToArray() is { Length: > 0 } left && !isAlone)
            Tell($"left undone beside it: {string.Join(' ', left)}");
        Tell($"the story is told, level {Role.mLevel}; fallen {_deaths} times, {Worn()} things worn");
    }

    /// <summary>Plays a task beside the story, and those that come of it, by nothing but what the screen shows.</summary>
    public void PlayBeside(int task)
    {
        _play.Step("server task 0");
        _play.Step($"server beside {task}");
        _lastProgress = Clock.RealTime;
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
            if (Watch() || Talk() || Read())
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

    /// <summary>
    /// One fight, from full health to the end: answering each blow that shows, or hands off, after one press on attack or with Auto on.
    /// Fails when it ends otherwise than it should.
    /// </summary>
    public void Bout(int kind, string way, string end)
    {
        const string answer = "answer", skill = "skill", afar = "afar", attack = "attack", auto = "auto";
        const float secondsToSee = 5;
        GetReady(kind);
        _game.RunUntil(() => Nearest(kind)?.mFBX.Alive() is { activeInHierarchy: true }, secondsToSee); // else the next fox is nearer
        if (Nearest(kind) is not { } beast)
            throw new StepFailed($"there is no {kind}");
        (_lastProgress, _story, _away, _looks) = (Clock.RealTime, kind, 0, 0);
        var began = Clock.RealTime;
        (_leapsOut, _keepsAway) = (way == skill, way == afar);
        if (way is answer or skill or afar)
            while (!Role.IsDead && !beast.IsDead && Clock.RealTime - began < MostSecondsOfFight)
                Hunt(kind);
        else
        {
            Instance.Get<LockTargetControl>()!.SetLockTarget(beast, tell: true);
            Role.ClearAITarget();
            if (way == auto)
                CRoleObject.ForceHangUp();
            else
                _play.Step(way == attack ? "key D1" : throw new StepFailed($"{way} is none of {answer}, {skill}, {afar}, {attack}, {auto}"));
            _game.RunUntil(() =>
            {
                NoteHealth(beast);
                return Role.IsDead || beast.IsDead;
            }, (float)MostSecondsOfFight);
        }
        var (won, left, foe) = (beast.IsDead && !Role.IsDead, 100f * Role.mHp / Role.mMaxHP, 100f * beast.mHp / beast.mMaxHP);
        _output.WriteLine($"           {TextManager.GetString(kind, TextManager.StringType.NpcName)}, {way}: {(won ? "won" : Role.IsDead ? "lost" : "no end")} after {Clock.RealTime - began:0} s with {left:0} % of the health, {100 * _lowest:0} % at the lowest; the foe had {foe:0} % left; {Draughts()} draughts left; {_away / Math.Max(1, _looks):0.0} m away{(_leapsOut ? $"; out of {_leaps} marks by a skill" : "")}");
        if (!won && !Role.IsDead)
            _output.WriteLine($"           {_play.TellHunt()}");
        if (end == "wins" && !won || end == "loses" && won)
            throw new StepFailed($"{way} {end}, it should be");
    }

    /// <summary>Each fight begins alike: the last one is over, the role has draughts and full health, and a beast that nobody has hurt is at home.</summary>
    void GetReady(int kind)
    {
        const float secondsToCalm = 8, away = 5;
        const int draughts = 5, strongFrom = 12;
        var (player, room) = (Self!, Self!.Room!);
        SendAway();
        _play.Step("server revive");
        Role.UseHangUp(CRoleObject.HangUpType.Stop);
        Role.AIIdle();
        _game.Run(secondsToCalm);
        _play.Step("server revive"); // others were there, too
        var lair = player.World.Tables.Get<SpawnData>().GetData().FirstOrDefault(spawn => spawn.Npc == kind && spawn.Scene == room.Kind.ID) is { } spawn ? new Vector2(spawn.X, spawn.Z) : OpenGround;
        var place = room.Ground.Reach(lair, lair - Vector2.UnitY * away);
        _play.Step(string.Create(CultureInfo.InvariantCulture, $"server goto {place.X} {place.Y}"));
        if (Draughts() < draughts)
            _play.Step($"server give {(Role.mLevel < strongFrom ? 200001 : 200002)} {draughts - Draughts()}");
        player.Object.Set("HP", player.MaxHP);
        _lowest = 1;
        SendAway(); // the next one may have come meanwhile
        Npc.Add(room, kind, lair);

        void SendAway()
        {
            foreach (var other in room.Actors.OfType<Npc>().Where(npc => npc.Kind.ID == kind).ToArray())
                room.Leave(other);
        }
    }

    /// <summary>Where those fight who live elsewhere: nothing stands there in the Silver Tarn.</summary>
    static readonly Vector2 OpenGround = new(-30, -29);

    float _lowest = 1, _away;
    int _looks;
    /// <summary>It uses the skill that throws it back where that takes it out of a mark, and how often it has.</summary>
    bool _leapsOut;
    /// <summary>It steps back from whoever has come close.</summary>
    bool _keepsAway;
    int _leaps;
    const float Leap = 8;

    /// <summary>Where its own skill takes it out of a mark: a warrior leaps to where he aims, others are thrown back.</summary>
    Vector2? LeapOut(Player player, Vector2 safe)
    {
        const float back = 4;
        if (!_leapsOut || Instance.Get<Vela.Skill.DSkillControl>()!.GetSkillCD($"{Role.job}2002") > 0 || player.Room!.Actors.OfType<Npc>().FirstOrDefault(npc => npc.Threatens(player.Place)) is not { } npc)
            return null;
        var end = player.Place + (Role.job == Warrior ? Vector2.Normalize(safe - player.Place) * Leap : Vector2.Normalize(player.Place - npc.Place) * back);
        return npc.Threatens(end) || !IsFree(player, end) ? null : end;
    }

    /// <summary>One step more, and it is in another land.</summary>
    static bool IsAtDoor(Player player, Vector2 place, float doorstep = 4) => player.Room!.Doors.Any(door => Vector2.Distance(place, new(door.PosX, door.PosZ)) <= doorstep);

    /// <summary>Nothing stands in the way.</summary>
    static bool IsFree(Player player, Vector2 end) => Vector2.Distance(player.Room!.Ground.Reach(player.Place, end), end) < InTheWay;

    void NoteHealth(CNpcObject foe)
    {
        _lowest = Math.Min(_lowest, (float)Role.mHp / Math.Max(1, Role.mMaxHP));
        (_away, _looks) = (_away + Flat(foe.Position - Role.Position), _looks + 1);
    }

    static bool IsDone(int task) => ObjectManager.mRole?.taskCompleteRecordData.CheckTaskComplete(task) == true;

    static int Worn() => Instance.Get<RoleEquipDataView>() is null ? 0 : Enumerable.Range(1, 11).Count(static place => UtilsItem.GetEquipInfoByIdx(place) is not null);

    void Tell(string what)
    {
        var seconds = (int)(Clock.RealTime - _began);
        _output.WriteLine($"  {seconds / 60,3}:{seconds % 60:00}  {what}");
    }

    /// <summary>Tells what is new since the last look, and ends when nothing has been for long.</summary>
    void Note()
    {
        _isDown &= Role.IsDead;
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
            throw new StepFailed($"nothing has happened for {LongestStill} s: {progress}; the role is at {Role.Position}, {(Role.IsAutoMove ? "on its way" : "standing")}{(Role.IsInFly ? ", in the air" : "")}{(Role.IsInFight ? ", in a fight" : "")}, last set off for {_way}; the last thing that didn't work was {_refused}, and these panels are open: "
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
            Tell($"          NOTHING for {seconds:0} s in {_story}, after {_way}; at {_still.Place} in scene {GameSceneManager.sceneID}; {_refused}");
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
    void Picture(string what, int kind)
    {
        if (_seen.Add(kind))
            _play.Step($"shot {++_pictures:00}-{_story}-{what}.png");
    }

    /// <summary>What lies over the world, besides what always does.</summary>
    static string? Page() => TemplateManager.GetTemplateData<UiPanelData>()!.GetData().Select(static panel => panel.ID)
        .FirstOrDefault(static panel => IsOpen(panel) && panel is not ("PlayerMainPanel" or "PlayerHeadPanel" or "HurtTextPanel" or "SystemText" or "TaskTipPanel" or "FunctionPreviewOpenPanel" or "ChatPanel" or "CountDownPanel"));

    /// <summary>A new title and a new thing wait until there is room for them.</summary>
    static bool IsOpen(string panel) => UIManager.GetPanelScript(panel) is { isShowing: true, IsAside: false } && panel switch
    {
        "GetTitlePanel" => Finder.Find("GetTitlePanel/ButtonEquip") is { activeInHierarchy: true },
        "FastUseItemPanel" => Finder.Find("FastUseItemPanel/Button") is { activeInHierarchy: true } button && UICollectorBridge.IsFree(button), // it waits during a fight
        _ => true,
    };

    // What others show

    bool Watch()
    {
        if (!IsOpen("CGPanel") || IsOpen("QTEPanel"))
            return false;
        if (IsOpen("BellRopePanel"))
        {
            _game.Run(1.5f);
            Picture("rope", 8);
            Try("drag BellRopePanel/Rope 0 -240");
            _lastProgress = Clock.RealTime;
            return true;
        }
        _game.Run(4);
        Picture("film", 1);
        _game.Run(2);
        _lastProgress = Clock.RealTime;
        return true;
    }

    /// <summary>Reads the sentence that stands there, and taps for the next one.</summary>
    bool Talk()
    {
        if (!IsOpen(nameof(TaskDialoguePanel)))
            return false;
        _game.Run(SecondsToNotice);
        Picture("talk", 2);
        var text = Finder.Find("TaskDialoguePanel/Text_dialogue") is { } sentence ? Finder.TextOf(sentence) : "";
        if (text != _said)
            (_said, _lastProgress) = (text, Clock.RealTime);
        _game.Run(text.Split(' ').Length / WordsPerSecond);
        Try("tap TaskDialoguePanel/Button");
        return true;
    }

    bool Read()
    {
        if (TakePhotoPanel.bTakePhoto)
        {
            _game.Run(3);
            Picture("photo", 7);
            Instance.Get<FirstPersonCameraControl>()!.Rotation += 50; // what is wanted may be farther round
            Try($"tap PlayerMainPanel/TakePhotoPanel/{(Finder.Find("PlayerMainPanel/TakePhotoPanel/Btn_Save") is { activeInHierarchy: true } ? "Btn_Save" : "Btn_Leave")}");
            return true;
        }
        if (IsOpen("AnswerPanel")) // a riddle: any answer will do
        {
            _game.Run(3);
            Try("tap AnswerPanel/Options[1]/Option");
            Try("tap AnswerPanel/Confirm");
            _game.Run(1);
            return true;
        }
        if (IsOpen("OptionalPackagesPanel")) // one of several things
        {
            _game.Run(2);
            Try("tap OptionalPackagesPanel/group_Item[1]/btn_item");
            Try("tap OptionalPackagesPanel/btn_Confirm");
            _game.Run(1);
            return true;
        }
        foreach (var (panel, control, seconds) in Notes)
            if (IsOpen(panel))
            {
                if (panel == "DeadPromptPanel" && !_isDown)
                {
                    Tell($"fallen in the step {_story}, at {Role.Position.X:0} {Role.Position.Z:0} in scene {GameSceneManager.sceneID}, near {Foes()}; {Draughts()} draughts left");
                    (_isDown, _deaths) = (true, _deaths + 1);
                }
                _game.Run(seconds);
                if (panel is not ("FastUseItemPanel" or "QTEPanel"))
                    Picture(panel.Replace("Panel", ""), panel.GetHashCode());
                if (control.Length == 0 || !Try($"tap {panel}/{control}"))
                    Try("key Escape");
                _game.Run(.4f);
                return true;
            }
        return false;
    }

    /// <summary>Behind a door, where the role goes ahead: in trials from the beginning.</summary>
    bool IsLedByItself => Self?.Room?.Run is not null && (Role.HangUp || SceneData.GetTpl(GameSceneManager.sceneID)?.sSceneMode == "TeamEquipScene");

    /// <summary>Lets it fight until a boss comes, and then does so itself.</summary>
    void FightOnTheWay()
    {
        if (ObjectManager.CanBeAttackObjects.OfType<CNpcObject>().FirstOrDefault(static npc => !npc.IsDead && LockTargetControl.IsGreat(npc) && Flat(npc.Position - Role.Position) < HuntingGround) is { mNpcInfo: { } boss })
        {
            Try("tap PlayerMainPanel/Btn_Guaji");
            Hunt(boss.ID);
        }
        else
            _game.Run(1);
    }

    internal static int Draughts() => ((string[])["200001", "200002"]).Sum(Role.GetItemCountByItemId);

    /// <summary>Who fights the role.</summary>
    string Foes() => Self is not { Room: { } room } player ? "nobody"
        : string.Join(", ", room.Actors.Where(other => other.Foe == player && other.DistanceTo(player) < 20).Select(static other => other is Npc npc ? TextManager.GetString(npc.Kind.ID, TextManager.StringType.NpcName) : other.Name));

    bool Try(string step)
    {
        try
        {
            _play.Step(step);
            return true;
        }
        catch (StepFailed e)
        {
            _refused = $"{step}: {e.Message}";
            return false;
        }
    }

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
            LookIntoBag();
            return;
        }
        if (IsLedByItself)
        {
            FightOnTheWay();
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
            Hunt(_game.Server.World.Tables.Get<TaskGoalData>().GetTemplate(task.ID, allowNull: true)?.Npc ?? 0);
        else if (row.TaskStatus == TaskStatus.TASK_STATUS_DOING && task.TaskType == SubType.TASK_RULE_GATHER && Role.curGather == task.sStartParams.Split(',')[1])
            Gather(task);
        else if (row.TaskStatus == TaskStatus.TASK_STATUS_DOING && task.TaskType == SubType.TASK_RULE_UPGRADE_LEVEL)
            Hunt(0);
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

    static bool IsDoing(CTaskTpl task) => IsInWorld && Role.taskRecordData.GetTaskById(task.ID) is { TaskStatus: TaskStatus.TASK_STATUS_DOING } row && row.Values.IsValid();

    /// <summary>It is done in the world, not on a page.</summary>
    static bool IsOutside(CTaskTpl task) => task.TaskType is SubType.TASK_RULE_KILL_NPC or SubType.TASK_RULE_DIALOGUE or SubType.TASK_RULE_PATHFINDING or SubType.TASK_RULE_GATHER or SubType.TASK_RULE_PLAY_CG or SubType.TASK_RULE_CONVOY;

    static bool IsAtGround(CTaskTpl task) => TargetPositionData.GetTpl(TemplateUtilTools.IntParse(task.sStartParams)) is { } place && place.SceneID == GameSceneManager.sceneID
        && Flat(Role.Position - new Vector3(place.PosX, 0, place.PosZ)) < HuntingGround;

    static float Flat(Vector3 way) => new Vector2(way.X, way.Z).Length();

    /// <summary>Taps the task, and waits until the role has got there or somebody speaks.</summary>
    void SetOff(CTaskTpl task)
    {
        const float secondsToArrive = 2, secondsToEat = 4;
        var (list, title, text) = (Finder.Find("PlayerMainPanel/TaskItemParent"), "", "");
        if (list is not { activeInHierarchy: true })
        {
            _game.RunUntil(static () => Finder.Find("TaskHint/Frame") is { activeInHierarchy: true }, secondsToArrive);
            if (Finder.Find("TaskHint/Frame") is { activeInHierarchy: true } frame) // somewhere with a page of its own
            {
                Try(string.Create(CultureInfo.InvariantCulture, $"press {Finder.PlaceOf(frame).X:0} {Finder.PlaceOf(frame).Y:0}"));
                _game.RunUntil(() => !IsDoing(task), secondsToEat);
            }
            else if (Finder.Find("PlayerMainPanel/Toggle_task/Background") is { activeInHierarchy: true })
                Try("tap PlayerMainPanel/Toggle_task/Background"); // the team stands there
            else if (Self is { Room.Run: not null } && ObjectManager.CanBeAttackObjects.OfType<CNpcObject>().Where(static npc => !npc.IsDead).MinBy(static npc => Flat(npc.Position - Role.Position)) is { mNpcInfo: { } foe })
                Hunt(foe.ID); // that is what it came for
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
                _lastProgress = Clock.RealTime;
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
        Try(string.Create(CultureInfo.InvariantCulture, $"press {Finder.PlaceOf(button).X:0} {Finder.PlaceOf(button).Y:0}"));
        (_way, _stuck, _scrolled) = (title, 0, 0);
        _game.Run(2.7f);
        if (IsInWorld && task.ID == _story)
            Picture("way", 3);
        _game.RunUntil(() => !IsInWorld || !Role.IsAutoMove || IsOpen(nameof(TaskDialoguePanel)) || IsOpen("CGPanel") || UIManager.IsMainPanelCovered, 90);
        if (TargetPositionData.GetTpl(Role.GetTargetPosId(task.ID)) is { } target && target.SceneID != GameSceneManager.sceneID && Self?.Room?.Run is null) // else it has gone further already
            if (!_game.RunUntil(() => !IsInWorld || target.SceneID == GameSceneManager.sceneID, 12)) // the way into another scene takes a moment
                Tell($"          the way to scene {target.SceneID} wasn't taken from {Role.Position}{(Role.IsInFight ? ", in a fight" : "")}{(Role.IsInFly ? ", in the air" : "")}{(Role.HangUp ? ", fighting by itself" : "")}");
        _game.Run(.6f);
        if (!IsOutside(task) && task.TaskType != SubType.TASK_RULE_UPGRADE_LEVEL && IsDoing(task))
            LookAt(task);
    }

    /// <summary>Looks at whatever the task has opened, and presses what the frame shows, as long as that brings it on.</summary>
    void LookAt(CTaskTpl task)
    {
        const float seconds = 6, secondsToSee = 2, secondsToAnswer = 8; // somebody may have to say yes first
        const int mostPresses = 10;
        var said = "";
        _game.Run(seconds);
        Picture($"page{task.ID}", task.ID);
        for (var press = 0; press < mostPresses && IsDoing(task); press++)
        {
            if (IsOpen("TaskGamePanel"))
            {
                PlayGame();
                continue;
            }
            if (IsOpen("FastUseItemPanel") && Read()) // what the task is about may lie there
                continue;
            if (Finder.Find("PlayerMainPanel/TaskBtns/TaskBtn2") is { activeInHierarchy: true } && task.TaskType == SubType.TASK_RULE_SUBMIT_EQUIP)
            {
                var hasNone = Role.GetPackageItemData().GetTaskEquipItems().Count == 0; // then a few coppers will do
                Try(hasNone ? "tap PlayerMainPanel/TaskBtns/TaskBtn3" : "tap PlayerMainPanel/TaskBtns/TaskBtn2");
                _game.Run(secondsToSee);
                if (hasNone)
                    Try("tap SystemPrompt/sure");
            }
            if (IsOpen("CampChoosePanel") && Try("tap CampChoosePanel/Root/ChooseCamp/Camp1/ChooseBtn")) // whoever has no side yet chooses one first
            {
                _game.Run(secondsToSee);
                Try("tap SystemPrompt/sure");
                _game.Run(secondsToAnswer);
                return;
            }
            if (!_game.RunUntil(static () => IsInWorld, 60) || !_game.RunUntil(() => IsLedByItself || Finder.Find("TaskHint/Frame") is { activeInHierarchy: true }, secondsToAnswer))
                break;
            if (IsLedByItself)
                return;
            _game.Run(secondsToSee);
            said = Finder.Find("TaskHint/Text") is { } words ? Finder.TextOf(words) : "";
            if (Finder.Find("TaskHint/Frame") is { activeInHierarchy: true } frame)
                Try(string.Create(CultureInfo.InvariantCulture, $"press {Finder.PlaceOf(frame).X:0} {Finder.PlaceOf(frame).Y:0}"));
            _game.Run(secondsToSee);
            if (IsOpen("InstanceZoneTeamPanel") && IsOpen("SystemPrompt"))
                Try("tap SystemPrompt/sure"); // alone will do, too
            if (IsOpen("HeroComposePanel") && IsOpen("SystemPrompt"))
                Try("tap SystemPrompt/sure"); // from the roof one begins anew
            if (IsOpen("PetReSolvePanel") && Finder.Find("PetReSolvePanel/EmptyText") is not { activeInHierarchy: true })
            {
                Try("tap PetReSolvePanel/Btn_Commit"); // the words say so
                _game.Run(secondsToSee);
                if (IsOpen("SystemPrompt")) // it may be a good one
                    Try("tap SystemPrompt/sure");
                _game.Run(secondsToSee);
            }
        }
        if (IsDoing(task))
        {
            _looked[task.ID] = Role.mLevel;
            Tell($"          {task.ID} was not done: the frame said \"{said}\", and then there was {Page() ?? "no page"}; {_refused}");
        }
    }

    /// <summary>The children's games: beds for bears, a picture below the dust, an umbrella that is turned.</summary>
    void PlayGame()
    {
        string[] moves = Finder.Find("TaskGamePanel/bear0") is { activeInHierarchy: true }
            ? ["bear0 -160 260", "bear1 -320 260", "bear2 -320 240", "bear3 480 240", "bear4 320 240"]
            : Finder.Find("TaskGamePanel/EraserTexture") is { activeInHierarchy: true }
            ? ["EraserTexture 250 0", "EraserTexture -250 0", "EraserTexture 200 100", "EraserTexture -200 100"] : [];
        foreach (var move in moves)
        {
            Try($"drag TaskGamePanel/{move}");
            _game.Run(1);
        }
        for (var turn = 0; moves.Length == 0 && turn < 12 && IsOpen("TaskGamePanel"); turn++)
            Try("drag screen 0 340");
        _game.RunUntil(static () => !IsOpen("TaskGamePanel"), 6);
        if (IsOpen("TaskGamePanel"))
            Try("press 30 360"); // beside it
    }

    /// <summary>A new level is a good moment to see what one has become.</summary>
    void LookIntoBag()
    {
        _newLevel = false;
        if (!Try("tap PlayerMainPanel/BtnBag"))
            return;
        _game.Run(4);
        Picture($"level{_level}", -_level);
        _game.Run(4);
        if (Role.GetPackageItemData().GetSpare().Count >= MostSpareGear && Try("tap RoleInfoPanel/btn_Sell"))
        {
            _game.Run(1);
            Try("tap SystemPrompt/sure");
            _game.Run(1);
        }
        Try("key Escape");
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
                Try(string.Create(CultureInfo.InvariantCulture, $"press {Finder.PlaceOf(button).X:0} {Finder.PlaceOf(button).Y:0}"));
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
        const float longestStep = .5f, turn = .9f, bite = 5, aside = 6;
        if (Threat() is { } safe)
        {
            Picture("mark", 5);
            StepOut(safe);
            return;
        }
        var player = Self!;
        var thing = Things(task).First();
        Picture("play", 8 + thing.Kind.ID);
        if (player.Room!.Actors.OfType<Npc>().FirstOrDefault(npc => npc.CanFight && !npc.IsDead && npc.DistanceTo(player) < (npc == thing ? HuntingGround : npc.Foe == player ? bite : 0)) is { } foe && !Role.IsInFly)
        {
            Hunt(foe.Kind.ID);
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
                _game.Run(longestStep);
            return;
        }
        else
        {
            var way = thing.Place - player.Place;
            var isStuck = Array.Exists(_lastSteps, before => Vector2.Distance(before, player.Place) < .3f); // or it goes to and fro
            if (isStuck && Role.IsInFly)
                Try("key Space 1"); // over it
            else if (isStuck) // something stands there
                way = Vector2.Transform(way, Matrix3x2.CreateRotation((_stuck % 2 == 0 ? turn : -turn) * (1 + _stuck++ / 3f)));
            _lastSteps = [player.Place, .. _lastSteps.Take(1)];
            Walk(player.Place + way * Math.Min(1, longestStep * player.Speed / way.Length()), player.Speed);
            return;
        }
        _game.Run(1.5f);
    }

    const int MostStuck = 8;
    Vector2[] _lastSteps = [];
    int _stuck;

    /// <summary>Goes for the nearest beast of a kind and strikes until one of both has fallen.</summary>
    void Hunt(int kind)
    {
        const float close = 2.5f, stepBack = 6;
        if (kind == 0 && FindBetterGround())
            return;
        if (Role.IsInFly) // nobody fights from up there
        {
            Try("key F");
            _game.Run(2);
            return;
        }
        if (Nearest(kind) is not { } beast)
        {
            _game.Run(1); // they come back
            return;
        }
        if (!Scenario.IsInSight(beast, out var place) || !Try(string.Create(CultureInfo.InvariantCulture, $"press {place.X:0} {place.Y:0}")))
        {
            Try("key Tab");
            if (Instance.Get<LockTargetControl>()!.LockTarget is not CNpcObject { mNpcInfo: { } found } other || (kind != 0 ? found.ID != kind : found.NpcType != 1))
            {
                Walk(new(beast.Position.X, beast.Position.Z)); // something stands before it
                return;
            }
            beast = other;
        }
        var (ends, next) = (Clock.RealTime + MostSecondsOfFight, 0);
        while (IsInWorld && !Role.IsDead && !beast.IsDead && ObjectManager.CanBeAttackObjects.Contains(beast) && Clock.RealTime < ends && !IsOpen("CGPanel"))
        {
            NoteHealth(beast);
            if (Self?.Room is { } room && room.Actors.OfType<Npc>().Any(static npc => npc.Listens))
            {
                Picture("listens", 9);
                _game.Run(.3f);
                continue;
            }
            if (Threat() is { } safe)
            {
                Picture("mark", 5);
                StepOut(safe);
                continue;
            }
            if (Role.IsInFly) // nobody strikes from up there
            {
                Try("key F");
                _game.Run(2);
                continue;
            }
            var foe = Pest(beast) ?? beast;
            var way = Flat(foe.Position - Role.Position);
            if (way > OutOfSight)
                break;
            if (Instance.Get<LockTargetControl>()!.LockTarget != foe) // another one has come between
                if (Scenario.IsInSight(foe, out place))
                    Try(string.Create(CultureInfo.InvariantCulture, $"press {place.X:0} {place.Y:0}"));
                else if (way > HuntingGround) // others have led it away
                {
                    Walk(new(foe.Position.X, foe.Position.Z));
                    _lastProgress = Clock.RealTime;
                    continue;
                }
            if ((_keepsAway || Role.job != Warrior && Role.mHp < Role.mMaxHP / 2) && way < close)
            {
                var back = Vector2.Normalize(Self!.Place - new Vector2(foe.Position.X, foe.Position.Z)) * stepBack;
                var ways = ((float[])[0, .8f, -.8f, 1.6f, -1.6f]).Select(turn => Self.Place + Vector2.Transform(back, Matrix3x2.CreateRotation(turn)));
                Walk(ways.FirstOrDefault(end => IsFree(Self, end) && !IsAtDoor(Self, end), Self.Place + back), Self.Speed);
                continue;
            }
            var key = way < HuntingGround && next++ % 4 == 3 ? 2 + next / 4 % 3 : 1;
            const float leap = 9; // out of the land, with a door behind
            Try($"key D{(key == 3 && (_leapsOut || IsAtDoor(Self!, Self!.Place, leap)) ? 1 : key)}"); // the role goes there by itself
            _game.Run(.5f);
            _lastProgress = Clock.RealTime;
            if (next == 6)
                Picture("fight", 6);
        }
        if (Clock.RealTime >= ends && IsInWorld)
            Tell($"          gave up on {beast.mNpcInfo?.ID} at {beast.Position}, standing at {Role.Position}, for the server at {Self?.Place}{(Role.CanMove() ? "" : ", unable to move")}{(Role.IsPlaySkill ? ", in a skill" : "")}, {(Role.HangUp ? "fighting by itself" : $"doing {Role.aiBehaviorType}")}, at {Instance.Get<LockTargetControl>()!.LockTarget?.Position}; {_refused}");
        if (beast.IsDead && beast.mNpcInfo is { NpcType: 2 or 3 or 8 } named)
            Tell($"          {TextManager.GetString(named.ID, TextManager.StringType.NpcName)} gave way after {Clock.RealTime - ends + MostSecondsOfFight:0} s");
        _game.Run(.5f);
    }

    /// <summary>Somebody small who helps the beast, and is soon shaken off.</summary>
    static CNpcObject? Pest(CNpcObject beast)
    {
        const int smaller = 20;
        const float near = 5;
        return ObjectManager.CanBeAttackObjects.OfType<CNpcObject>()
            .Where(npc => !npc.IsDead && npc.mMaxHP * smaller < beast.mMaxHP && Flat(npc.Position - Role.Position) < near).MinBy(static npc => Flat(npc.Position - Role.Position));
    }

    /// <summary>Where no beast is near from which it could learn, the map knows a place for that level.</summary>
    bool FindBetterGround()
    {
        const int outgrown = 8;
        const float near = 18;
        if (Role.mLevel < outgrown || Nearest(0) is { mNpcInfo: { } info } beast && info.Level > Role.mLevel - outgrown && Flat(beast.Position - Role.Position) < near
            || SceneIdComparisionData.GetTplByLv(Role.mLevel) is not { } ground)
            return false;
        var place = UtilTools.ParseVector3(ground.pos);
        if (ground.sceneId == GameSceneManager.sceneID && Flat(place - Role.Position) < HuntingGround)
        {
            if (Nearest(0) is { } other && Flat(other.Position - Role.Position) < OutOfSight)
                return false;
            _game.Run(1); // they come back
            return true;
        }
        Role.AutoMove(ground.sceneId.ToString(), place.X, place.Y, place.Z, 3, null, 0, CRoleObject.AutoMoveMode.PLANE);
        _game.Run(1);
        _game.RunUntil(() => IsInWorld && GameSceneManager.sceneID == ground.sceneId && !Role.IsAutoMove, 90);
        return true;
    }

    static CNpcObject? Nearest(int kind) => ObjectManager.CanBeAttackObjects.OfType<CNpcObject>()
        .Where(npc => !npc.IsDead && npc.mNpcInfo is { } info && (kind == 0 ? info.NpcType == 1 && info.Level <= Role.mLevel + 1 : info.ID == kind))
        .MinBy(static npc => Flat(npc.Position - Role.Position));

    /// <summary>Where to go, when a blow will fall where the role stands.</summary>
    Vector2? Threat()
    {
        if (Self is not { Room: { } room } player)
            return null;
        var marks = room.Actors.OfType<Npc>().Where(static npc => npc.IsThreatening).ToArray();
        if (!Array.Exists(marks, npc => npc.Threatens(player.Place)))
            return null;
        const float girth = 1.2f; // nobody walks through it, or through trees, or leaves
        Vector2? other = null;
        for (var way = 1f; way < 12; way += .5f)
            for (var turn = 0f; turn < MathF.Tau; turn += MathF.Tau / 16)
                if (player.Place + new Vector2(MathF.Sin(turn), MathF.Cos(turn)) * way is var place && Array.TrueForAll(marks, npc => !npc.Threatens(place) && Vector2.Distance(place, npc.Place) > girth) && !IsAtDoor(player, place))
                {
                    var end = player.Place + (place - player.Place) * ((way + .6f) / way);
                    if (IsFree(player, place))
                        return end;
                    other ??= end;
                }
        return other;
    }

    /// <summary>
    /// Sees the mark, holds the stick until the role is out of it, as the blow that it strikes just then may hold it up, and stays there until the
    /// mark has gone.
    /// </summary>
    void StepOut(Vector2 safe)
    {
        const double longest = 5;
        const float secondsToLand = .5f;
        _game.Run(Reaction);
        if (LeapOut(Self!, safe) is { } end)
        {
            _leaps++;
            if (Role.job == Warrior)
                Aim(end);
            else
                Try("key D3");
            _game.Run(secondsToLand);
        }
        else
            Walk(safe, Self!.Speed);
        for (var ends = Clock.RealTime + longest; Clock.RealTime < ends && IsInWorld && !Role.IsDead && Self is { Room: { } room } player && room.Actors.OfType<Npc>().Any(npc => npc.IsThreatening && npc.DistanceTo(player) < HuntingGround);)
            if (Threat() is { } other)
                Walk(other, player.Speed);
            else
                _game.Frame();
    }

    /// <summary>Draws the leap's button there.</summary>
    void Aim(Vector2 place)
    {
        const string button = "PlayerMainPanel/Btn_Skill2";
        var (right, up) = OnScreen(place);
        var reach = Finder.Find(button)!.Get<SkillJoystick>()!.outerCircleRadius / Leap;
        Try(string.Create(CultureInfo.InvariantCulture, $"drag {button} {right * reach:0} {up * reach:0}"));
    }

    /// <summary>The way there as the player sees it, in metres.</summary>
    static (float Right, float Up) OnScreen(Vector2 place)
    {
        var way = new Vector3(place.X - Role.Position.X, 0, place.Y - Role.Position.Z);
        var ahead = Vector3.Normalize(Camera.Main!.transform.forward with { Y = 0 });
        return (Vector3.Dot(way, Vector3.Cross(Vector3.UnitY, ahead)), Vector3.Dot(way, ahead));
    }

    /// <summary>Pushes the stick until the role is there.</summary>
    void Walk(Vector2 place, float speed = 6)
    {
        var (right, up) = OnScreen(place);
        Try(string.Create(CultureInfo.InvariantCulture, $"stick {float.RadiansToDegrees(MathF.Atan2(up, right)):0} {MathF.Sqrt(right * right + up * up) / speed + Math.Max(0, Role.GetSkillPublicCD()):0.00}")); // a blow that it strikes just then holds it up
    }
}
