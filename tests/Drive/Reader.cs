using static Vela.Client.TaskType;
using static Vela.Drive.Newcomer;

namespace Vela.Drive;

/// <summary>How a <see cref="Newcomer"/> reads: what people say, what opens by itself, and the pages to which a task leads.</summary>
sealed class Reader(Newcomer who, GameHost game)
{
    const float WordsPerSecond = 3, SecondsToNotice = 1.2f;
    const int MostSpareGear = 10;

    /// <summary>What opens over the world, where it is tapped once it was read, and how long that takes.</summary>
    static readonly (string Panel, string Control, float Seconds)[] Notes =
    [
        ("QTEPanel", "Button", .3f), ("CommonShowPanel", "Button", 3), ("FastUseItemPanel", "Button", 1.5f), ("MUsePanel", "sure", 1.5f), ("OptionalPackagesPanel", "btn_Confirm", 3), ("DeadPromptPanel", "Btn_MRevive", 2),
        ("NpcDialogPanel", "Content[1]/Btn", 2), ("RewardPanel", "", 3), ("ChapterOpenPanel", "", 4), ("GetTitlePanel", "ButtonEquip", 2), ("GuidePanel", "", 4),
    ];

    string _said = "";
    /// <summary>It has fallen, and isn't up again; who can't pay for that has to wait.</summary>
    bool _isDown;

    public int Deaths { get; private set; }

    /// <summary>What lies over the world, besides what always does.</summary>
    public static string? Page() => TemplateManager.GetTemplateData<UiPanelData>()!.GetData().Select(static panel => panel.ID)
        .FirstOrDefault(static panel => IsOpen(panel) && panel is not ("PlayerMainPanel" or "PlayerHeadPanel" or "HurtTextPanel" or "SystemText" or "TaskTipPanel" or "FunctionPreviewOpenPanel" or "ChatPanel" or "CountDownPanel"));

    /// <summary>A new title and a new thing wait until there is room for them.</summary>
    public static bool IsOpen(string panel) => UIManager.GetPanelScript(panel) is { isShowing: true, IsAside: false } && panel switch
    {
        "GetTitlePanel" => Finder.Find("GetTitlePanel/ButtonEquip") is { activeInHierarchy: true },
        "FastUseItemPanel" => Finder.Find("FastUseItemPanel/Button") is { activeInHierarchy: true } button && UICollectorBridge.IsFree(button), // it waits during a fight
        _ => true,
    };

    /// <summary>Watches a film, and helps where hands are needed.</summary>
    public bool Watch()
    {
        if (!IsOpen("CGPanel") || IsOpen("QTEPanel"))
            return false;
        if (IsOpen("BellRopePanel"))
        {
            game.Run(1.5f);
            who.Picture("rope", 8);
            who.Try("drag BellRopePanel/Rope 0 -240");
            who.NoteProgress();
            return true;
        }
        game.Run(4);
        who.Picture("film", 1);
        game.Run(2);
        who.NoteProgress();
        return true;
    }

    /// <summary>Reads the sentence that stands there, and taps for the next one.</summary>
    public bool Talk()
    {
        if (!IsOpen(nameof(TaskDialoguePanel)))
            return false;
        game.Run(SecondsToNotice);
        who.Picture("talk", 2);
        var text = Finder.Find("TaskDialoguePanel/Text_dialogue") is { } sentence ? Finder.TextOf(sentence) : "";
        if (text != _said)
            {
            _said = text;
            who.NoteProgress();
        }
        game.Run(text.Split(' ').Length / WordsPerSecond);
        who.Try("tap TaskDialoguePanel/Button");
        return true;
    }

    /// <summary>Reads what has opened by itself, and answers it.</summary>
    public bool Read()
    {
        _isDown &= Role.IsDead;
        if (TakePhotoPanel.bTakePhoto)
        {
            game.Run(3);
            who.Picture("photo", 7);
            Instance.Get<FirstPersonCameraControl>()!.Rotation += 50; // what is wanted may be farther round
            who.Try($"tap PlayerMainPanel/TakePhotoPanel/{(Finder.Find("PlayerMainPanel/TakePhotoPanel/Btn_Save") is { activeInHierarchy: true } ? "Btn_Save" : "Btn_Leave")}");
            return true;
        }
        if (IsOpen("AnswerPanel")) // a riddle: any answer will do
        {
            game.Run(3);
            who.Try("tap AnswerPanel/Options[1]/Option");
            who.Try("tap AnswerPanel/Confirm");
            game.Run(1);
            return true;
        }
        if (IsOpen("OptionalPackagesPanel")) // one of several things
        {
            game.Run(2);
            who.Try("tap OptionalPackagesPanel/group_Item[1]/btn_item");
            who.Try("tap OptionalPackagesPanel/btn_Confirm");
            game.Run(1);
            return true;
        }
        foreach (var (panel, control, seconds) in Notes)
            if (IsOpen(panel))
            {
                if (panel == "DeadPromptPanel" && !_isDown)
                {
                    who.Tell($"fallen in the step {who.Step}, at {Role.Position.X:0} {Role.Position.Z:0} in scene {GameSceneManager.sceneID}, near {who.Fighter.Foes()}; {Fighter.Draughts()} draughts left");
                    (_isDown, Deaths) = (true, Deaths + 1);
                }
                game.Run(seconds);
                if (panel is not ("FastUseItemPanel" or "QTEPanel"))
                    who.Picture(panel.Replace("Panel", ""), panel.GetHashCode());
                if (control.Length == 0 || !who.Try($"tap {panel}/{control}"))
                    who.Try("key Escape");
                game.Run(.4f);
                return true;
            }
        return false;
    }

    /// <summary>Looks at whatever the task has opened, and presses what the frame shows, as long as that brings it on.</summary>
    /// <returns>What the frame said last, when the task was not done.</returns>
    public string? LookAt(CTaskTpl task)
    {
        const float seconds = 6, secondsToSee = 2, secondsToAnswer = 8; // somebody may have to say yes first
        const int mostPresses = 10;
        var said = "";
        game.Run(seconds);
        who.Picture($"page{task.ID}", task.ID);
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
                who.Try(hasNone ? "tap PlayerMainPanel/TaskBtns/TaskBtn3" : "tap PlayerMainPanel/TaskBtns/TaskBtn2");
                game.Run(secondsToSee);
                if (hasNone)
                    who.Try("tap SystemPrompt/sure");
            }
            if (IsOpen("CampChoosePanel") && who.Try("tap CampChoosePanel/Root/ChooseCamp/Camp1/ChooseBtn")) // whoever has no side yet chooses one first
            {
                game.Run(secondsToSee);
                who.Try("tap SystemPrompt/sure");
                game.Run(secondsToAnswer);
                return null;
            }
            if (!game.RunUntil(static () => IsInWorld, 60) || !game.RunUntil(() => who.IsLedByItself || Finder.Find("TaskHint/Frame") is { activeInHierarchy: true }, secondsToAnswer))
                break;
            if (who.IsLedByItself)
                return null;
            game.Run(secondsToSee);
            said = Finder.Find("TaskHint/Text") is { } words ? Finder.TextOf(words) : "";
            if (Finder.Find("TaskHint/Frame") is { activeInHierarchy: true } frame)
                who.Press(Finder.PlaceOf(frame));
            game.Run(secondsToSee);
            if (IsOpen("InstanceZoneTeamPanel") && IsOpen("SystemPrompt"))
                who.Try("tap SystemPrompt/sure"); // alone will do, too
            if (IsOpen("HeroComposePanel") && IsOpen("SystemPrompt"))
                who.Try("tap SystemPrompt/sure"); // from the roof one begins anew
            if (IsOpen("PetReSolvePanel") && Finder.Find("PetReSolvePanel/EmptyText") is not { activeInHierarchy: true })
            {
                who.Try("tap PetReSolvePanel/Btn_Commit"); // the words say so
                game.Run(secondsToSee);
                if (IsOpen("SystemPrompt")) // it may be a good one
                    who.Try("tap SystemPrompt/sure");
                game.Run(secondsToSee);
            }
        }
        return IsDoing(task) ? said : null;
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
            who.Try($"drag TaskGamePanel/{move}");
            game.Run(1);
        }
        for (var turn = 0; moves.Length == 0 && turn < 12 && IsOpen("TaskGamePanel"); turn++)
            who.Try("drag screen 0 340");
        game.RunUntil(static () => !IsOpen("TaskGamePanel"), 6);
        if (IsOpen("TaskGamePanel"))
            who.Try("press 30 360"); // beside it
    }

    /// <summary>A new level is a good moment to see what one has become.</summary>
    public void LookIntoBag()
    {
        if (!who.Try("tap PlayerMainPanel/BtnBag"))
            return;
        game.Run(4);
        who.Picture($"level{Role.mLevel}", -Role.mLevel);
        game.Run(4);
        if (Role.GetPackageItemData().GetSpare().Count >= MostSpareGear && who.Try("tap RoleInfoPanel/btn_Sell"))
        {
            game.Run(1);
            who.Try("tap SystemPrompt/sure");
            game.Run(1);
        }
        who.Try("key Escape");
    }
}
