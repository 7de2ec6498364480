namespace Vela.Client;

public partial class CRoleObject // trips that the server shortens
{
    /// <summary>During a step of the guide nobody has to wait.</summary>
    partial void FindGuideStep(ref bool isGuided);

    /// <summary>Whether it is in the open world, from where it may go to battles and the like; otherwise the player is told.</summary>
    public static bool CheckSceneNormal()
    {
        if (GameSceneManager.GetSceneMode() == SceneMode.Normal)
            return true;
        SystemText.ShowNoneSystemText("662", 2);
        return false;
    }

    /// <summary>Whether the server moves it, or would not let it go there.</summary>
    bool Transfer(Trip trip, bool isHere)
    {
        var isGuided = false;
        FindGuideStep(ref isGuided);
        var seconds = isGuided ? 0 : TransferSeconds;
        if (!isHere)
        {
            if (GameSceneManager.GetSceneMode() == SceneMode.PlunderBattle)
                return false;
            // What comes between, such as the player, takes the rest of the trip with it: so that is there first.
            SetAutoCrossMap(trip.Target, trip.Distance, trip.End, trip.Mode, trip.Branch, trip.Scene);
            if (!MessageHandler.TransferCrossScene(TemplateUtilTools.IntParse(trip.Scene), trip.Born, seconds))
                FindRoadTool.crossSceneTransfer = null;
            return true;
        }
        if (trip.Born == 0 || !IsShorterFrom(SceneBornPosData.Find(GameSceneManager.sceneID, trip.Born), trip.Target))
            return false;
        SetAutoSameMap(trip.Target, trip.Distance, trip.End, trip.Mode);
        if (MessageHandler.TransferSameScene(trip.Born, seconds))
            return true;
        FindRoadTool.sameSceneTransfer = null;
        return false;
    }

    /// <summary>Whether a point of arrival is worth it. Only the server knows those that aren't in the table.</summary>
    bool IsShorterFrom(Vector3? born, Vector3 target)
    {
        var whole = Vector3.Distance(Position, target);
        return born is not { } point || Vector3.Distance(Position, point) <= whole && Vector3.Distance(point, target) < whole;
    }

    public void SetAutoSameMap(Vector3 target, float distance, Action? endCallback, AutoMoveMode moveMode) =>
        FindRoadTool.sameSceneTransfer = new()
        {
            targetPosAfterTransfer = target, minDisAfterTransfer = distance, endActionAfterTransfer = endCallback, moveModeAfterTransfer = moveMode,
        };

    /// <param name="scene">Where the target lies: a lost line may bring the role elsewhere first.</param>
    /// <param name="isOnlyThere">The trip is over when the role comes into another scene, as when it wasn't let in there.</param>
    public void SetAutoCrossMap(Vector3 target, float distance, Action? endCallback, AutoMoveMode moveMode, byte branch, string scene, bool isOnlyThere = false) =>
        FindRoadTool.crossSceneTransfer = new()
        {
            targetPosAfterTransfer = target, minDisAfterTransfer = distance, endActionAfterTransfer = endCallback, moveModeAfterTransfer = moveMode, branchNoAfterTransfer = branch,
            targetSceneAfterTransfer = scene, IsOnlyThere = isOnlyThere,
        };

    /// <summary>No road leads out of here. From the hall of its guild it can go when it likes, from elsewhere the player has to leave first.</summary>
    void LeaveFor(Trip trip)
    {
        if (!GameSceneManager.IsStationScene())
        {
            SystemText.ShowNoneSystemText("LeaveFirst", 2);
            return;
        }
        SystemPrompt.ShowMsgBox("", Local("LeaveHallFor", GetString(trip.Scene, StringType.SceneName)), PromptType.Style.CANCEL_OK, _ =>
        {
            StopMove();
            SetAutoCrossMap(trip.Target, trip.Distance, trip.End, trip.Mode, trip.Branch, trip.Scene);
            MessageHandler.OnLogicLeaveGuildStation();
        });
    }

    /// <summary>The server has put it elsewhere in this scene: it goes on from there.</summary>
    partial void AutoSameMap()
    {
        var rest = FindRoadTool.sameSceneTransfer;
        FindRoadTool.sameSceneTransfer = null;
        if (rest is null)
            GoOnFromHere();
        GoOn(rest);
    }

    /// <summary>It has come into another scene.</summary>
    partial void AutoCrossMap()
    {
        var rest = FindRoadTool.crossSceneTransfer;
        FindRoadTool.crossSceneTransfer = null;
        var isThere = rest?.targetSceneAfterTransfer == GameSceneManager.sceneID.ToString();
        if (rest is { IsOnlyThere: true } && !isThere)
            return;
        if (isThere)
            AutoSwitchBrankScene(rest!.branchNoAfterTransfer);
        GoOn(rest);
    }

    void GoOn(FindRoadTransferData? rest)
    {
        if (rest is null || rest.targetPosAfterTransfer is var target && target == NullVector.NULL_VECTOR3)
            return;
        var scene = rest.targetSceneAfterTransfer is { Length: > 0 } farther ? farther : GameSceneManager.sceneID.ToString();
        KeepFollowing(() => AutoMove(scene, target.X, target.Y, target.Z, rest.minDisAfterTransfer, rest.endActionAfterTransfer, BesideTarget, rest.moveModeAfterTransfer));
    }

    /// <summary>The server has taken it away. A trip that led through a door goes on behind it.</summary>
    void LeaveForNextScene()
    {
        if (InAIMove && mAIEntity.Alive()?.findWordingData is { IsInItsScene: false } trip)
            SetAutoCrossMap(trip.findTarget, trip.targetOffset, trip.callback, _autoMoveMode, branch: 0, trip.sceneId);
        mRoleControl.Alive()?.ClearAutoMove(); // the server has no use for where it stood
        FindRoadTool.BreakAutoMove();
    }

    /// <summary>Changes to another line of the scene; 0 for any.</summary>
    public void AutoSwitchBrankScene(byte branch)
    {
        if (branch != 0)
            MessageHandler.OnRequestBranchScene(branch);
    }
}

public static partial class MessageHandler // from scene to scene
{
    const int NoSceneRow = 20101, LevelTooLow = 100013, NeedsGuild = 130024;
    const int SwitchScene = 1, ChooseBranch = 1;

    public static bool OnRequestBranchScene(int index) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_BRANCH_SCENE, [ChooseBranch, index]);

    /// <summary>Has the server put the role to a point of arrival of this scene, after some seconds.</summary>
    public static bool TransferSameScene(int bornId, float time)
    {
        if (!MayEnter(SceneData.GetTpl(GameSceneManager.sceneID)) || bornId == 0)
            return false;
        OnLogicTransferScene(GameSceneManager.sceneID, bornId, time);
        return true;
    }

    /// <summary>Has the server bring the role into another scene, after some seconds. False when it may not go, or goes in another way.</summary>
    /// <param name="bornId">A point of arrival; 0 for the usual one.</param>
    public static bool TransferCrossScene(int sceneId, int bornId, float time)
    {
        var scene = SceneData.GetTpl(sceneId);
        if (!MayEnter(scene))
            return false;
        if ((SceneMode)GameSceneManager.GetSceneType(scene!.sSceneMode) == SceneMode.GuildStation)
        {
            if (ObjectManager.mRole is { mstrGuildName.Length: > 0 })
                WaitFor(time, static () => OnLogicEnterGuildStation());
            else
                SystemText.ShowNoneSystemText(NeedsGuild, null);
            return false;
        }
        if (bornId == 0)
        {
            UIManager.HidePanel(nameof(MapPanel));
            ObjectManager.mRole?.StopMove();
        }
        OnLogicTransferScene(sceneId, bornId, time);
        return true;
    }

    static bool MayEnter(SceneTpl? scene)
    {
        if (scene is null)
            SystemText.ShowNoneSystemText(NoSceneRow, null);
        else if ((ObjectManager.mRole?.mLevel ?? 0) < scene.LowLevel)
            SystemText.ShowNoneSystemText(LevelTooLow, [scene.LowLevel]);
        else
            return !DownloadPanel.HoldsBack(scene.ID);
        return false;
    }

    /// <summary>Asks for it when the bar on the main screen is full; whatever breaks that off ends it.</summary>
    public static void OnLogicTransferScene(int sceneId, int bornId, float time) =>
        WaitFor(time, () => Leave(GameSceneManager.sceneID, sceneId, bornId));

    /// <summary>Whoever is on the way to the next task sees the film of the last one to its end first.</summary>
    static void Leave(int from, int to, int bornId)
    {
        const float secondsBetweenLooks = .5f;
        if (SequenceControl.IsShowing)
        {
            TimerManager.AddTimerRepeat(nameof(Leave), secondsBetweenLooks, _ =>
            {
                if (!SequenceControl.IsShowing)
                    Leave(from, to, bornId);
            });
            return;
        }
        TimerManager.Destroy(nameof(Leave));
        if (GameSceneManager.sceneID == from)
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_MAP, [SwitchScene, to, bornId]);
    }

    static void WaitFor(float seconds, Action action) =>
        ObjectManager.mRole?.mPlayerMainPanel.Alive()?.StartSlider(PlayerMainPanel.TransferKey, seconds, _ => action(), null);
}
