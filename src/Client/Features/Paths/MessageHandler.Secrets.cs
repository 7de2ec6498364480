/*
 * Sends the player's requests about old paths, daily zones and the practice scene to the server,
 * and sorts the replies. A request puts its message number in front of its arguments and goes out
 * through SendSecret or SendPractice; the bool says what GameCommand reported. A reply about paths
 * first raises the role's SecretReplied, which an open award page listens to, and then goes
 * through OnLogicSecretScene. That method handles results, sweeps and awards at once, and passes
 * the rest to the main panel only while it is shown.
 */
using static Vela.Client.MessageDefine.SecretSecondMsg;

namespace Vela.Client;

public static partial class MessageHandler // old paths and daily zones, each by the number of its row
{
    /// <summary>
    /// Added to the length of a film before it is sent, so a film of 3000 leaves as 3500.
    /// </summary>
    const int MillisecondsAfterFilm = 500;

    public static bool OnLogicRequestSecretSceneBuyTimes(int id) => SendSecret(SECRET_SCENE_BUY_TIMES, id);
    public static bool OnLogicRequestSecretSceneEnter(int id) => SendSecret(SECRET_SCENE_IN, id);
    public static void OnLogicRestartSecret(int id) => SendSecret(SECRET_SCENE_IN_AGAIN, id);
    public static bool OnLogicRequestSecretQuit() => SendSecret(SECRET_SCENE_OUT);
    public static bool OnLogicRequestMonsterCount() => SendSecret(SECRET_SCENE_NPC_QUANTITY);
    public static bool OnLogicRequestSecretSweep(int id) => SendSecret(SECRET_SCENE_SWEEP, id);
    public static bool OnLogicRequestDailySecretSweep(int id) => SendSecret(SECRET_SCENE_SWEEP_DAILY, id);
    public static bool OnLogicRequestSecretGetAward(int id) => SendSecret(SECRET_SCENE_GET_AWARD, id);
    public static bool OnLogicRequestSecretShowResult() => SendSecret(SECRET_SCENE_SHOW_RESULT);
    /// <summary>The player doesn't want to look around any longer.</summary>
    public static bool OnLogicRequestSecretEndNow() => SendSecret(SECRET_SCENE_END_NOW);
    public static bool OnLogicRequestSecretBuyCoin() => SendSecret(SECRET_SCENE_BUY_CLONE_COIN);
    /// <summary>Nobody shall come during a film.</summary>
    public static bool OnLogicRequestDelayMonster(int delayTime) => SendSecret(SECRET_SCENE_SET_PLAY_CG_TIME, delayTime + MillisecondsAfterFilm);
    public static bool OnLogicRequestSkipCG() => SendSecret(SECRET_SCENE_PLAY_CG_JUMP);

    /// <summary>All visits that are left in some daily zones.</summary>
    public static bool OnLogicRequestAutoDailySecretSweep(Args ids)
    {
        // The list is borrowed from ValueList and given back below, so nothing may hold on to it
        // after the send has returned.
        var list = ValueList.Get();
        foreach (var id in ids)
            list.AddInt32(Convert.ToInt32(id));
        var isSent = SendSecret(SECRET_SCENE_SWEEP_ALL_DAILY, list);
        list.Release();
        return isSent;
    }

    /// <summary>
    /// The number of the message goes first and the arguments follow in their order: entering path
    /// 7 sends the number of SECRET_SCENE_IN and then 7. A request without arguments sends the
    /// number alone.
    /// </summary>
    static bool SendSecret(SecretSecondMsg message, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_QUERY_SCENE, [(int)message, .. arguments]);

    public static bool OnClientEnterPracticeSecret() => SendPractice(CS_PracticeSecret.CS_PRACTICE_SCENE_ENTER);
    public static bool OnClientQueryBossState() => SendPractice(CS_PracticeSecret.CS_PRACTICE_SCENE_QUERY_BOSS_STATE);
    public static bool OnClientExitPracticeSecret() => SendPractice(CS_PracticeSecret.CS_PRACTICE_SCENE_EXIT);
    static bool SendPractice(CS_PracticeSecret message) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PRACTICE_SCENE, [(int)message]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_SECRET_SCENE)]
    static void OnMsgSecretHandle(int nid, ValueList args, object? context)
    {
        // Raised before the panels are touched, and for every kind of reply, so a listener has to
        // check the first value itself.
        ObjectManager.mRole?.SecretReplied.Raise(args);
        OnLogicSecretScene(nid, args, context);
    }

    public static void OnLogicSecretScene(int nid, ValueList args, object? context)
    {
        const int second = 1000;
        // The first value names the kind of reply. Each case here returns, so none of them depends
        // on the main panel being shown.
        switch ((SecretSecondMsg)args.GetInt32(0, 0)) // these come whatever lies over the main screen
        {
            case SECRET_SCENE_SHOW_RESULT:
                UIManager.HidePanel(nameof(SecretCountDownPanel));
                // The panel gets its own copy, as it may read the values after this handler is
                // done with the list.
                UIManager.CreatePanel<SecretCloneOverPanel>(true, [args.Clone()]);
                return;
            case SECRET_SCENE_SWEEP or SECRET_SCENE_SWEEP_DAILY or SECRET_SCENE_SWEEP_ALL_DAILY:
                // One copy serves both calls below. The panel has to be created before SetInfo is
                // asked for, since the calls are addressed to that panel.
                var told = args.Clone();
                UIManager.CreatePanel<SecretSweepPanel>();
                UIManager.CallPanelFunc<SecretSweepPanel>((panel, _) => (panel as SecretSweepPanel)?.SetInfo(told), null);
                UIManager.CallPanelFunc<SecretSweepPanel>(OnCallSecretSweepPanel, [told]);
                return;
            // The second value is the result, and 0 means it worked. A missing one reads as -1 and
            // so never counts as success; a refused award falls through to the second switch,
            // where no case takes it.
            case SECRET_SCENE_GET_AWARD when args.GetInt32(1, -1) == 0:
                ObjectManager.mRole?.cloneSceneRecordData.TakeFirstPass(args.GetInt32(2, 0));
                return;
        }
        // The replies below are only drawn on the main panel, so they are dropped while it is
        // missing or hidden.
        if (UIManager.GetPanelScript<PlayerMainPanel>() is not { } main || !main.IsShow())
            return;
        switch ((SecretSecondMsg)args.GetInt32(0, 0))
        {
            case SECRET_SCENE_NPC_QUANTITY: main.OnSecretSceneNpcQuantity([args]); break;
            case SECRET_SCENE_SCORE_INFO or SECRET_SCENE_TREASURE_SHOW: main.OnSecretSceneScoreInfo([args]); break;
            case SECRET_SCENE_COUNT_DOWN: main.OnSecretSceneCountDown([args.Clone()]); break;
            // This value comes in milliseconds and is cut to whole seconds: 4500 becomes 4. The
            // value of the next case is passed on as it came.
            case SECRET_SCENE_STEP_LIFE_TIME: main.OnShowCurMonsterTimeDown([args.GetInt32(1, 0) / second]); break;
            case SECRET_SCENE_LIFE_STEP_TIMES: main.OnShowCurMonsterTime([args.GetInt32(1, 0)]); break;
        }
    }

    public static void OnCallSecretSweepPanel(PanelLogic? view, Args? showParams)
    {
        // The notice appears only when the first parameter is a server list, as it is after a
        // sweep.
        if (showParams is [ValueList, ..])
            SystemText.ShowNoneSystemText("SecretCloneEnterPanel_Sweep", 2);
    }

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_PRACTICE_SCENE)]
    static void OnPracticeSecret(int nid, ValueList args, object? context) => UIManager.CallPanelFunc<PlayerMainPanel>(OnPracticeSecretCallBack, [args.Clone()]);

    /// <summary>Nothing on the main screen tells of it.</summary>
    static void OnPracticeSecretCallBack(PanelLogic? view, Args? showParams) { }
}
