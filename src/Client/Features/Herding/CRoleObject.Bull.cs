namespace Vela.Client;

public partial class CRoleObject // the bull that it drives home: it goes away from whoever stands behind it
{
    const string BullTimer = "BullTimer";
    const string BullButton = PlayerMainPanel.NpcBtnKey_HerdCattle;
    const int Driven = 130017, DriveSound = 52;
    const float BehindBull = 3.5f, NearPlace = 1;

    /// <summary>Where the bull is; zero for nowhere yet.</summary>
    public Vector3 curBullPos { get; private set; }
    public string curBullScene { get; private set; } = "";
    /// <summary>How far it has still to go.</summary>
    public float bullDic { get; private set; }
    /// <summary>In seconds.</summary>
    public int bullTimeDown { get; private set; }

    public UserDelegate bullPosCallBack { get; } = new();
    public UserDelegate bullTimerCallBack { get; } = new();

    /// <summary>The place of the role's own bull. It keeps the seconds that driving takes, and the bull.</summary>
    public static CheckPos? herdCattleCheck { get; private set; }

    /// <summary>The role has just been given a bull, and goes there.</summary>
    static bool _seeksBull;

    [Link("HerdCattle")]
    static void GoToBull(int param)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        if (role.taskRecordData.GetTaskList(TaskType.TaskTypes.TASK_TYPE_BULL) is [var task, ..])
            role.DoTask(task.TaskID, bAutoDoMain: false);
        else
        {
            role.UseHangUp(HangUpType.Stop);
            role.bAutoTask = false;
            _seeksBull = MessageHandler.OnLogicGotoBull();
        }
    }

    /// <summary>Goes to where the bull is between the role and its pen.</summary>
    partial void FollowBull()
    {
        if (curBullPos == default)
            return;
        var place = curBullPos + (PenOfBull is { } pen && pen != curBullPos ? Vector3.Normalize(curBullPos - pen) * BehindBull : default);
        AutoMove(curBullScene, place.X, place.Y, place.Z, NearPlace, null, 0, AutoMoveMode.PLANE);
    }

    /// <summary>Where the role has to drive it.</summary>
    Vector3? PenOfBull => taskRecordData.GetTaskBySubType(TaskType.SubType.TASK_RULE_BULL).TaskTpl is { } task &&
        TargetPositionData.GetTpl(TemplateUtilTools.IntParse(task.sStartParams.Split(',')[0])) is { } pen ? new(pen.PosX, pen.PosY, pen.PosZ) : null;

    partial void DescribeBull(ref string form) => form = string.Format(form, (int)bullDic, UtilTools.ConvertSecsToMinute(bullTimeDown));

    public void SetBullPosition(ValueList args, int index)
    {
        bullDic = args.GetFloat(index, 0);
        curBullScene = args.GetInt32(index + 1, 0).ToString();
        curBullPos = new(args.GetFloat(index + 2, 0), 0, args.GetFloat(index + 3, 0));
        if (herdCattleCheck is not { isEnter: true })
            PointToBull();
        bullPosCallBack.ExecuteCalls([]);
        if (_seeksBull)
            FollowBull();
        _seeksBull = false;
    }

    void PointToBull()
    {
        if (curBullPos != default && curBullScene == GameSceneManager.sceneID.ToString())
            SetRoleArrowTarget(curBullPos, (int)DirectionArrowForWorld.ArrowDirType.WithDirY);
    }

    public void OnMsgBullCountDown(ValueList args, int index)
    {
        TimerManager.Destroy(BullTimer);
        TimerManager.AddTimerCount(BullTimer, bullTimeDown = args.GetInt32(index, 0) / 1000, (left, _) =>
        {
            bullTimeDown = left;
            bullTimerCallBack.ExecuteCalls([]);
        });
    }

    /// <summary>The role's own bull is there, or stands elsewhere.</summary>
    public void AddHerdCattleCheck(float x, float y, float z, CNpcObject bull)
    {
        var seconds = GameConfigManager.GetFloatVal("HerdBattleTime") * (1 - decHerdCD);
        if (herdCattleCheck is { } before)
            CheckPosManager.Remove(before);
        CheckPosManager.Add(herdCattleCheck = new(OnGround(new(x, y, z)), OnHerdCattleShow, GameConfigManager.GetIntVal("HerdCattleStartDis"), [seconds, bull]));
        if (!herdCattleCheck.isEnter)
            mPlayerMainPanel.Alive()?.HideBtn(BullButton, false);
    }

    public void RemoveHerdCattleCheck()
    {
        if (herdCattleCheck is null)
            return;
        CheckPosManager.Remove(herdCattleCheck);
        herdCattleCheck = null;
        if (mPlayerMainPanel.Alive() is not { } main)
            return;
        main.HideBtn(BullButton, false);
        if (drivesBull)
            main.CancelSlider(); // there is nobody left to drive
    }

    /// <summary>Beside the bull the arrow shows where it belongs, elsewhere where it is.</summary>
    void OnHerdCattleShow(CheckPos check)
    {
        if (mPlayerMainPanel.Alive() is not { } main)
            return;
        if (!check.isEnter)
        {
            PointToBull();
            main.HideBtn(BullButton, false);
            return;
        }
        if (PenOfBull is { } pen)
            SetRoleArrowTarget(pen, (int)DirectionArrowForWorld.ArrowDirType.WithDirY);
        main.ShowInteractiveBtn(BullButton, false, _ => StartHerdCattleGather(), null);
    }

    /// <summary>The bar runs for it.</summary>
    internal bool drivesBull { get; set; }

    void StartHerdCattleGather()
    {
        if (mPlayerMainPanel.Alive() is not { } main || herdCattleCheck is not { objects: [float seconds, _], targetPos: var bull })
            return;
        StopMove();
        UseHangUp(HangUpType.Stop);
        FlyOff(null);
        DownMount(null);
        mDynamicUnit?.LookAt(bull);
        drivesBull = main.StartSlider(BullButton, seconds, _ => OnHerdCattleFinished(), null);
    }

    void OnHerdCattleFinished()
    {
        drivesBull = false;
        if (herdCattleCheck is not { targetPos: var from, objects: [_, CNpcObject { mDynamicUnit: { } bull }] })
            return;
        var turn = float.DegreesToRadians(HerdingRules.DrawAngle(GameConfigManager.GetStrVal("HerdCattleDelta"), Random.Shared.Next(100)));
        var (sin, cos) = MathF.SinCos(turn + MathF.Atan2(Forward.X, Forward.Z));
        bull.dontComputeCollision = false; // the server takes it anywhere, but it isn't driven through walls
        var aim = bull.TryMove(from + new Vector3(sin, 0, cos) * GameConfigManager.GetIntVal("HerdCattleDis"), out _, doneAvoid: false);
        bull.dontComputeCollision = true;
        MessageHandler.OnLogicHerd(aim.X, aim.Y, aim.Z);
        SystemText.ShowNoneSystemText(Driven, null);
        SoundControl.PlayUIAudio(DriveSound);
    }
}

public static class HerdingRules
{
    /// <summary>A bull goes its own way now and then.</summary>
    /// <param name="angles">Degrees with their chances: "-25:0.2,25:0.2". What is left is straight ahead.</param>
    /// <param name="draw">From 0 to 99.</param>
    public static int DrawAngle(string angles, int draw)
    {
        var sum = 0;
        foreach (var entry in angles.Split(',', StringSplitOptions.RemoveEmptyEntries))
            if (entry.Split(':') is [var angle, var chance] && (sum += (int)MathF.Round(TemplateUtilTools.FloatParse(chance) * 100)) > draw)
                return TemplateUtilTools.IntParse(angle);
        return 0;
    }
}

public partial class CNpcObject // the role's own bull
{
    [NpcScript("BullNpc")]
    Action? AwaitHerdsman(NpcTpl info)
    {
        OfferToHerdsman();
        mDynamicUnit!.moveListener += (_, _) => OfferToHerdsman();
        return () =>
        {
            if (IsOfRole)
                ObjectManager.mRole?.RemoveHerdCattleCheck();
        };
    }

    bool IsOfRole => masterName.Length > 0 && masterName == ObjectManager.mRole?.Name;

    bool _isOffered;

    /// <summary>It has come to a place, or to a master. Once it is home it has none.</summary>
    void OfferToHerdsman()
    {
        if (!bBullNpc(this))
            return;
        if (IsOfRole)
            ObjectManager.mRole!.AddHerdCattleCheck(Position.X, Position.Y, Position.Z, this);
        else if (_isOffered)
            ObjectManager.mRole?.RemoveHerdCattleCheck();
        _isOffered = IsOfRole;
    }
}

public static partial class MessageHandler // the bull
{
    /// <summary>Asks for one to drive.</summary>
    public static bool OnLogicGotoBull() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_BULL, [(int)C2S_Bull_Sub_Msg.C2S_BULL_SUB_MSG_REQUEST_GOTO]);
    public static bool OnLogicHerd(float x, float y, float z) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_BULL, [(int)C2S_Bull_Sub_Msg.C2S_BULL_SUB_MSG_HERD, x, z]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_BULL, S2C_Bull_Sub_Msg.S2C_BULL_SUB_MSG_BULL_LOCATION)]
    static void OnMsgBullCallBack(int id, ValueList args, object? context) => ObjectManager.mRole?.SetBullPosition(args, 1);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_BULL, S2C_Bull_Sub_Msg.S2C_BULL_SUB_MSG_COUNTDOWN)]
    static void OnBullCountDown(int id, ValueList args, object? context) => ObjectManager.mRole?.OnMsgBullCountDown(args, 1);
}
