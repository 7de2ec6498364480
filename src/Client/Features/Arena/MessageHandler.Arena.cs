/*
 * Sends the ladder's requests and hands the server's answers to the role. Each request goes
 * through SendArena, which puts the message number in front of its arguments. Answers have the
 * same layout: OnReceiveArenaMsg switches on value 0 and passes the whole list on, with the place
 * where the rest begins. Nothing is stored here; whether a challenge may go out is read from the
 * role's cool-downs and chances at that moment.
 */
using static Vela.Client.MessageDefine.ArenaC2SMsg;
using static Vela.Client.MessageDefine.ArenaS2CMsg;

namespace Vela.Client;

public static partial class MessageHandler // the ladder of the arena
{
    /// <summary>Kinds of cool-downs: after a fight, which may be ended for money, and between two challenges.</summary>
    public const int ArenaRest = 205, ArenaPause = 216;

    /// <summary>
    /// The number takes slot 0 and the arguments follow it, so GetArenaScoreReward(3) sends the
    /// number of its message and then 3.
    /// </summary>
    static bool SendArena(ArenaC2SMsg what, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_ARENA_MSG, [(int)what, .. arguments]);

    public static bool GetArenaInfo() => SendArena(ARENA_C2S_QUERY_SELF_INFO);
    public static bool GetChallengeObjInfos() => SendArena(ARENA_C2S_GET_CANDIDATE);
    public static bool GiveUpArena() => SendArena(ARENA_C2S_GIVE_UP);
    public static bool ClearArenaCD() => SendArena(ARENA_C2S_CHALLENGE_CLEAR_CD);
    public static bool GetFightResultData() => SendArena(ARENA_C2S_REQUEST_FIGHT_RESULT);
    public static bool GetArenaScore() => SendArena(ARENA_C2S_REQUEST_SCORE_REWARD);
    /// <param name="index">The id of the reward's row.</param>
    public static bool GetArenaScoreReward(int index) => SendArena(ARENA_C2S_GET_SCORE_REWARD, index);
    public static bool GetArenaLeave() => SendArena(ARENA_C2S_LEAVE_AREAN);
    public static bool OnLogicBuyTimes() => SendArena(ARENA_C2S_REQUEST_BUY_CHANCE);
    /// <summary>Asks what one more chance costs.</summary>
    public static bool OnLogicRequsetBuyTimes() => SendArena(ARENA_C2S_REQUEST_BUY_INFO);

    /// <summary>
    /// The check comes before sending, so a challenge that is refused here costs no request and
    /// only shows a notice.
    /// </summary>
    public static void ChallengeSomeone(string objName)
    {
        const string noChance = "381", tooEarly = "380";
        switch (CheckCanChallenge())
        {
            case ArenaErrorType.Success: SendArena(ARENA_C2S_CHALLENGE_SOMEONE, new WideStr(objName)); break;
            case ArenaErrorType.NoChallengeNum: SystemText.ShowNoneSystemText(noChance, 2); break;
            case ArenaErrorType.InCD: SystemText.ShowNoneSystemText(tooEarly, 2); break;
        }
    }

    /// <summary>
    /// The pause is looked at first: a role that has to wait and has no chance left is told to
    /// wait. Without a role neither test holds, and the answer is Success.
    /// </summary>
    public static ArenaErrorType CheckCanChallenge() =>
        ObjectManager.mRole?.skillCDData.GetSkillCd(ArenaPause) > 0 ? ArenaErrorType.InCD
        : ObjectManager.mRole is { } role && role.GetLeftArenaChance() < 1 ? ArenaErrorType.NoChallengeNum
        : ArenaErrorType.Success;

    /// <summary>
    /// Messages that come while there is no role are dropped, and so is a number without a case
    /// below.
    /// </summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_ARENA_MSG)]
    public static void OnReceiveArenaMsg(int id, ValueList args, object? context)
    {
        // Slot 0 is the message number, so the role's handlers start reading at 1.
        const int first = 1;
        if (ObjectManager.mRole is not { } role)
            return;
        switch ((ArenaS2CMsg)args.GetInt32(0, 0))
        {
            case ARENA_S2C_REV_SELF_INFO: role.OnGetArenaInfo(args, first); break;
            case ARENA_S2C_REV_CANDIDATE_INFO: role.OnGetArenaChallengeObjInfo(args, first); break;
            case ARENA_S2C_COUNTDOWN_BEFORE_FIGHT: role.OnArenaFightReady(args, first); break;
            case ARENA_S2C_FIGHT: role.OnArenaFight(args, first); break;
            case ARENA_S2C_CHALLENGE_END: role.OnArenaFightEnd(args, first); break;
            case ARENA_S2C_BUY_CHANCE_SUCCESS: role.OnRefreshChallengeNum(args, first); break;
            case ARENA_S2C_REV_FIGHT_RESULT_DATA: role.OnGetFightResultData(args, first); break;
            case ARENA_S2C_FIGHT_RESULT_CHANGE_TIP: role.OnFightResultDataChangeTip(); break;
            case ARENA_S2C_SCORE_REWARD: role.OnArenaScoreCallback(args, first); break;
            case ARENA_S2C_GET_SCORE_REWARD: role.OnGetArenaDailyReward(args, first); break;
            case ARENA_S2C_VIP_BUY_CHANCE_INFO: role.OnArenaBuyTime(args, first); break;
        }
    }
}
