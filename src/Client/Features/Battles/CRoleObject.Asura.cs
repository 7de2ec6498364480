/*
 * Takes in the messages about the battle for flags and the way into it. A handler reads its values
 * in the order of the message, stores them on the role, and then calls a delegate, so listeners
 * find the new state in place; some pass their news straight to the delegate and store nothing.
 * The first part covers players, flags, phases and ranks, the next the news of kills and flags.
 * The last part deals with the match, its confirmation, the reward and the links that ask for a
 * match.
 */
namespace Vela.Client;

public partial class CRoleObject // what it knows of the battle for flags
{
    /// <summary>
    /// FlagDoors picks the rows of this battle in CampBattlePassData, and Door or Guide which of
    /// them.
    /// </summary>
    const int FlagDoors = 2, Door = 1, Guide = 2;
    /// <summary>
    /// Another phase changes neither doors nor state, but the time is still stored and the delegate
    /// called.
    /// </summary>
    const int PhasePrepare = 1, PhaseFight = 2;
    const int FirstKillInfo = 420, FlagTakenInfo = 418, StaysAway = 100110;
    const int BattleBeginsSound = 55;

    /// <summary>The other players, as the last message had them.</summary>
    public List<BaseBattleMapUnitInfo> asuraBatteFlagInfoList { get; private set; } = [];
    /// <summary>
    /// Updated flag by flag: one that a message leaves out keeps its last state.
    /// </summary>
    public Dictionary<ObjectID, AsuraBatleFlagInfo> asuraBattleFlagInfoDic { get; } = [];
    public Dictionary<EnumCamp, BaseBattleInfo> asuraBattleInfoDic { get; } = [];
    /// <summary>
    /// Replaced as a whole by each message, so a reference kept from earlier does not get the new
    /// numbers.
    /// </summary>
    public BattleRankInfo selfAsuraInfo { get; private set; } = new();
    public List<PackDataViewBaseItem> asuraResultRewardList { get; private set; } = [];

    public UserDelegate asuraBattlePlayerUnitDelegate { get; } = new();
    public UserDelegate asuraBattleProcessDelegate { get; } = new();
    public UserDelegate asuraBattleTimeDelegate { get; } = new();
    public UserDelegate asuraBattleRankDelegate { get; } = new();
    /// <summary>Called after <see cref="asuraBattleRankDelegate"/>.</summary>
    public UserDelegate asuraBattleResultDelegate { get; } = new();
    public UserDelegate asuraBattleSelfInfoDelegate { get; } = new();
    /// <summary>Gets a text.</summary>
    public UserDelegate asuraBattleTipDelegate { get; } = new();
    /// <summary>Gets the <see cref="GenieShowMapEffectType"/>, x and z.</summary>
    public UserDelegate asuraBattleEffectDelegate { get; } = new();
    /// <summary>Gets how many the role has beaten in a row.</summary>
    public UserDelegate asuraBattleComboDelegate { get; } = new();

    /// <summary>What is known of a side, if only its number.</summary>
    public static BaseBattleInfo SideOf(Dictionary<EnumCamp, BaseBattleInfo> sides, EnumCamp camp)
    {
        // The new side is stored as well as returned, so that later callers get the same object
        // and what one of them fills in is seen by the others.
        if (!sides.TryGetValue(camp, out var side))
            sides[camp] = side = new() { camp = camp };
        return side;
    }

    public void OnMsgAsuraBattlePlayerInfo(ValueReader args)
    {
        // The initialiser reads name, camp, x and z as it is written, so its order must stay that
        // of the message. Height is not sent and is set to 0.
        asuraBatteFlagInfoList = args.Rows(static row => new BaseBattleMapUnitInfo { name = row.WideText(), camp = (EnumCamp)row.Int(), pos = new(row.Float(), 0, row.Float()) });
        // The message may include the player, who is not to be listed among the others.
        asuraBatteFlagInfoList.RemoveAll(player => player.name == Name);
        asuraBattlePlayerUnitDelegate.ExecuteCalls([]);
    }

    public void OnMsgAsuraBattleProcess(ValueReader args)
    {
        foreach (var flag in args.Rows(static row => new AsuraBatleFlagInfo
        {
            flagID = row.Int(), objId = row.Object(), curProcess = row.Int(), camp = (EnumCamp)row.Int(), state = (GenieFlageNpcState)row.Int(),
        }))
        {
            // The direction in which a flag moves: from 40 to 55 gives 1, from 40 to 30 gives -1.
            // While the value stands still the last direction is kept, which is why the old entry
            // is needed before it is overwritten.
            if (asuraBattleFlagInfoDic.TryGetValue(flag.objId, out var before))
                flag.way = flag.curProcess == before.curProcess ? before.way : Math.Sign(flag.curProcess - before.curProcess);
            asuraBattleFlagInfoDic[flag.objId] = flag;
        }
        // The flags in the scene are brought up to date before the listeners are told.
        ShowAsuraBattleFlagsState();
        asuraBattleProcessDelegate.ExecuteCalls([]);
    }

    public void OnMsgAsuraBattleTime(ValueReader args)
    {
        (battleCountDown, var phase) = (args.Int(), args.Int());
        // The fight begins: the count in the middle is ended, the doors and the guiding effects
        // are done away with.
        if (phase == PhaseFight)
        {
            battleState = BattleState.BATTLE_STATE_START;
            EndCount();
            OverDoor();
            if (GameSceneManager.GetSceneMode() != SceneMode.ChaosBattleScene) // which has its own
                LoadDoor(CampBattlePassData.GetDataByType(FlagDoors, Door), bClose: true); // for whoever comes later
            OverGuideEffs(CampBattlePassData.GetDataByType(FlagDoors, Guide));
        }
        else if (phase == PhasePrepare)
        {
            battleState = BattleState.BATTLE_STATE_PREPARE;
            // In this scene the doors, the count and the delegate are all left out during
            // preparation; only the state and the time are set.
            if (GameSceneManager.GetSceneMode() == SceneMode.ChaosBattleScene)
                return;
            StartDoor(CampBattlePassData.GetDataByType(FlagDoors, Door));
            CountToBattle(battleCountDown);
        }
        asuraBattleTimeDelegate.ExecuteCalls([]);
    }

    static readonly Action PlayBeginning = static () => SoundControl.PlayUIAudio(BattleBeginsSound);

    /// <summary>Counts down in the middle of the screen.</summary>
    public static void CountToBattle(int seconds)
    {
        // The panel wants the moment of the end and not a duration: 30 seconds from 1000 on make
        // 1030.
        var end = UtilTools.GetTotleSeconds() + seconds;
        // A panel already open only gets a new end, so a repeated message does not create it
        // again.
        if (UIManager.GetPanelScript<CountDownPanel>() is { isShowing: true } open)
            open.ResetTime(end);
        else
            UIManager.CreatePanel<CountDownPanel>(true, [end, PlayBeginning]);
    }

    /// <summary>It begins now, whatever the count says.</summary>
    static void EndCount()
    {
        // An end of 0 is long past, unlike the moment that CountToBattle hands over.
        if (UIManager.GetPanelScript<CountDownPanel>() is { isShowing: true } count)
            count.ResetTime(0);
    }

    public void OnMsgAsuraRank(ValueReader args)
    {
        // Fighters of both sides come in one list, with the camp in the middle of each row, so the
        // reads cannot be regrouped. GroupBy keeps the order of the message within a side. A side
        // without rows in the message keeps its former list.
        foreach (var side in args.Rows(static row =>
        {
            var fighter = new BattleRankInfo { rank = row.Int(), name = row.WideText() };
            var camp = (EnumCamp)row.Int();
            (fighter.point, fighter.killNum, fighter.dieNum, fighter.helpNum) = (row.Int(), row.Int(), row.Int(), row.Int());
            (fighter.job, fighter.sex, fighter.lv, fighter.serverId) = (row.Int(), row.Int(), row.Int(), row.Int());
            return (camp, fighter);
        }).GroupBy(static row => row.camp))
            SideOf(asuraBattleInfoDic, side.Key).rankList = [.. side.Select(static row => row.fighter)];
        asuraBattleRankDelegate.ExecuteCalls([]);
        asuraBattleResultDelegate.ExecuteCalls([]);
    }

    public void OnMsgAsuraSelfInfo(ValueReader args)
    {
        // Points, kills, deaths and help are read in the order written here.
        selfAsuraInfo = new() { point = args.Int(), killNum = args.Int(), dieNum = args.Int(), helpNum = args.Int() };
        asuraBattleSelfInfoDelegate.ExecuteCalls([]);
    }

    // What happens

    /// <summary>The text of a message with its names; its number when there is no such message.</summary>
    static string InfoText(int id, params Args names) => SystemInfoData.GetTpl(id) is { } row ? Local(row.sContent, names) : id.ToString();

    public void OnMsgAsuraKill(ValueReader args)
    {
        // The name comes first, then the number of the message, then how many were beaten in a
        // row.
        var (killer, info, streak) = (args.WideText(), args.Int(), args.Int());
        asuraBattleTipDelegate.ExecuteCalls([InfoText(info, killer)]);
        // Everyone gets the text, but only the one who did it gets the count.
        if (killer == Name)
            asuraBattleComboDelegate.ExecuteCalls([streak]);
    }

    public void OnMsgAsuraFirstKill(ValueReader args) => asuraBattleTipDelegate.ExecuteCalls([InfoText(FirstKillInfo, args.WideText())]);
    /// <summary>
    /// Arguments are evaluated from left to right, so the number of the message is read before the
    /// two names.
    /// </summary>
    public void OnMsgAsuraKilled(ValueReader args) => asuraBattleTipDelegate.ExecuteCalls([InfoText(args.Int(), args.WideText(), args.WideText())]);

    public void OnMsgAsureHold(ValueReader args)
    {
        var (name, flag, camp) = (args.WideText(), args.Int(), args.Int());
        // The flag was taken by a camp, and the word for it depends on whether that is the
        // player's own.
        var side = Local(camp == Camp ? "BattleSelf" : "BattleEnemy");
        asuraBattleTipDelegate.ExecuteCalls([InfoText(FlagTakenInfo, name, side, FlagName(flag))]);
    }

    /// <summary>
    /// Empty when the scene has no such flag, so the news then names none.
    /// </summary>
    public static string FlagName(int flag) =>
        SceneIdComparisionData.GetTplByFlagId(GameSceneManager.sceneID, flag) is { } point ? GetString(point.npcId, StringType.NpcName) : "";

    public void OnMsgAsuraCommand(ValueReader args) => asuraBattleEffectDelegate.ExecuteCalls([(GenieShowMapEffectType)args.Int(), args.Float(), args.Float()]);

    // The way in, and back

    public void OnMsgAsuraMatchTime(ValueReader args)
    {
        // The time comes in milliseconds and is passed on in whole seconds: 90500 gives 90. An
        // apply type other than these two gives None.
        const int milliseconds = 1000;
        var (type, time) = ((BattleApplyType)args.Int(), args.Int());
        SetMatch(type switch
        {
            BattleApplyType.BATTLE_APPLY_TYPE_GENIE => MatchBattleType.Asura,
            BattleApplyType.BATTLE_APPLY_TYPE_WASTE => MatchBattleType.CrossAsura,
            _ => MatchBattleType.None,
        }, time / milliseconds);
    }

    /// <summary>The player decides whether to go.</summary>
    public void OnMsgAsuraMatchComfirm(ValueReader args, bool bInCross)
    {
        const int closes = 0, agrees = 1;
        // The mode says which button the time limit belongs to: 0 lets it run out on cancel, 1 on
        // confirm. With another value nothing is asked.
        var (seconds, mode) = (args.Int(), args.Int());
        if (mode is not (closes or agrees))
            return;
        // The text differs for a role in a team. Whatever the answer, bInCross goes back with it,
        // so that it reaches the same kind of match as the question.
        Notices.Ask(NoticeKind.Asked, seconds, left => SystemPrompt.ShowMsgBox("", Local(ObjectManager.mRole is { teamID: not 0 } ? "ComfirmEnterAs2" : "ComfirmEnterAs"), PromptType.Style.CANCEL_OK,
            _ => MessageHandler.OnLogicAsuraComfirm((int)BattleConfirmType.BATTLE_CONFIM_CONFIRM, bInCross), null,
            _ =>
            {
                // Refusing shows a notice, tells the server, and takes the match off the main
                // panel if that is still there.
                SystemText.ShowNoneSystemText(StaysAway, null);
                MessageHandler.OnLogicAsuraComfirm((int)BattleConfirmType.BATTLE_CONFIM_CANCLE, bInCross);
                ObjectManager.mRole?.mPlayerMainPanel.Alive()?.HideAsuraMatch();
            }, null, "Sure", "Cancel", limitTimeToSure: mode == agrees ? left : 0, limitTimeToClose: mode == closes ? left : 0), static () => { });
    }

    public void OnMsgAsuraReward(ValueReader args)
    {
        var (award, ratio, shards) = (args.Int(), (float)args.Double(), args.Int());
        asuraResultRewardList = UtilsItem.ConvertToList(award, ratio, 1, 1, 1);
        // Shards are not part of the converted award and are added as an item of their own, unless
        // there are none.
        if (shards != 0)
            asuraResultRewardList.Add(new() { itemInfo = UtilsItem.GetCapitalItemInfo(MoneyRecordData.CapitalType.CAPITAL_GENIE), stackNumber = shards });
        // Kept in a static field and shown by a static callback, because this object will not be
        // there when the next main panel is ready.
        _battleReward = asuraResultRewardList;
        PlayerMainPanel.onInitCallBack.AppendCalls(PopupReward);
    }

    /// <summary>It shows in the next scene, where the role is another object.</summary>
    static List<PackDataViewBaseItem> _battleReward = [];

    static void PopupReward(Args? args)
    {
        // Takes itself off first, so that the reward shows once and not with each later main
        // panel.
        PlayerMainPanel.onInitCallBack.RemoveCalls(PopupReward);
        RewardPanel.ShowAward(bTask: false, "", _battleReward);
    }

    /// <summary>Ways to these battles begin them at once.</summary>
    [Link("AsuraBattlePanel")]
    static void GoToFlags(int number) => GoToMatch(AFMFunction.AFM_GENIE, BattleApplyType.BATTLE_APPLY_TYPE_GENIE);

    [Link("CrossAsuraBattlePanel")]
    static void GoToCrossFlags(int number) => GoToMatch(AFMFunction.AFM_CORSS_WASTE, BattleApplyType.BATTLE_APPLY_TYPE_WASTE);

    /// <summary>
    /// Both links end here. The checks come in order: a role, a row for the function or else that
    /// of AFM_CORSS_WASTE, and then CheckActivity, which may tell the player why not.
    /// </summary>
    static void GoToMatch(AFMFunction function, BattleApplyType type)
    {
        const int waitsAlready = 130004;
        if (ObjectManager.mRole is not { } role || (DailyActivityData.GetTplByFunRec((int)function) ?? DailyActivityData.GetTplByFunRec((int)AFMFunction.AFM_CORSS_WASTE)) is not { } activity || !role.CheckActivity(activity, bShowTip: true))
            return;
        // The timer runs while the player waits for a match, so a second request gives a notice
        // and is not sent.
        if (TimerManager.IsHaveTimer(PlayerMainPanel.BattleTimeDown))
            SystemText.ShowNoneSystemText(waitsAlready, null);
        else
            MessageHandler.OnLogicStartMatchAsura(type);
    }
}
