/*
 * Repeats the game operators' notices as floating text and as lines in the system channel.
 * OnMsgGmcc unpacks the server's message and adds or deletes notices by id; it also takes two
 * kinds of message about rebates. An added notice is stored in dicGMCC and started at once, or by
 * OnCorrectTime when the server's clock isn't known yet. From then on named timers drive it: one
 * for the delay before the first showing, one for the repeats.
 */
namespace Vela.Client;

/// <summary>Something that those who run the game tell everybody, again and again.</summary>
/// <param name="bLoop">How often again; 0 for until its end.</param>
/// <param name="dTime">Seconds from one time to the next.</param>
/// <param name="type">Only 1 is shown.</param>
/// <param name="startDTime">Seconds before the first time.</param>
/// <param name="endTime">In seconds of the server.</param>
public sealed class GMCCInfo(long id, string content, int bLoop, int dTime, int type, int startDTime, long endTime)
{
    public long NoticeID => id;
    public string Content => content;
    /// <summary>
    /// Falls by one with each counted repeat, so it holds what is left and not what the server
    /// sent.
    /// </summary>
    public int BLoop { get; set; } = bLoop;
    public int DTime => dTime;
    public int Type => type;
    public int StartDTime => startDTime;
    public long EndTime => endTime;
}

public static partial class ChatModule // notices of those who run the game
{
    const int Shown = 1, Important = 1;

    /// <summary>
    /// Timer callbacks look for their own notice object here, not for its id, so one that was
    /// deleted or replaced shows nothing more.
    /// </summary>
    static readonly Dictionary<long, GMCCInfo> dicGMCC = [];

    /// <summary>
    /// The suffix keeps this timer apart from the repeating one, whose name is the bare id.
    /// </summary>
    static string StartTimer(long id) => $"{id}GmccStart";

    /// <summary>A notice with the same id is replaced.</summary>
    public static void AddGMCCInfos(GMCCInfo notice)
    {
        // Also stops the older notice's timers, which have the same names as the new one's.
        DelGMCCInfo(notice.NoticeID);
        dicGMCC[notice.NoticeID] = notice;
        if (UtilTools.SynTimer)
            StartGmccTime(notice);
        else
            UtilTools.CorrectionTime.AppendCalls(OnCorrectTime); // its end is told by a clock that isn't known yet
    }

    public static void DelGMCCInfo(long id)
    {
        if (!dicGMCC.Remove(id))
            return;
        TimerManager.Destroy(id.ToString());
        TimerManager.Destroy(StartTimer(id));
    }

    static void ClearNotices()
    {
        foreach (var id in dicGMCC.Keys.ToArray())
            DelGMCCInfo(id);
    }

    static void OnCorrectTime(Args? args)
    {
        UtilTools.CorrectionTime.RemoveCalls(OnCorrectTime);
        foreach (var notice in dicGMCC.Values.ToArray())
            StartGmccTime(notice);
    }

    static void StartGmccTime(GMCCInfo notice)
    {
        if (notice.StartDTime > 0)
            TimerManager.AddTimer(StartTimer(notice.NoticeID), notice.StartDTime, _ => Repeat(notice));
        else
            Repeat(notice);
    }

    static void Repeat(GMCCInfo notice)
    {
        if (!dicGMCC.ContainsValue(notice))
            return;
        AddGmccContent(notice);
        // Taken before the count falls: a used-up count of 0 would otherwise look like a notice
        // without a limit.
        var isCounted = notice.BLoop > 0;
        // The first showing isn't counted: with BLoop 3 three ticks show the text again, four
        // times in all, and the fourth tick ends the timer, unless EndTime comes sooner.
        TimerManager.AddTimerRepeat(notice.NoticeID.ToString(), Math.Max(notice.DTime, 1), _ =>
        {
            if (UtilTools.GetTotleSeconds() < notice.EndTime && (!isCounted || notice.BLoop-- > 0))
                AddGmccContent(notice);
            else
                TimerManager.Destroy(notice.NoticeID.ToString());
        });
    }

    static void AddGmccContent(GMCCInfo notice)
    {
        if (!dicGMCC.ContainsValue(notice))
            return;
        if (notice.Type != Shown)
        {
            LogHelper.Info("没有相应的 GMCC公告类型");
            return;
        }
        SystemText.ShowNoneSystemText(notice.Content, Important);
        SendToChannelBySystem(ChatType.System, notice.Content, bPMP: true);
    }
}

public static partial class MessageHandler // notices of those who run the game
{
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_GMCC)]
    static void OnMsgGmcc(int id, ValueList args, object? context)
    {
        // Value 0 is the kind of message and value 1 the number of notices; their fields follow
        // from 2 on.
        const int first = 2, perNotice = 7;
        switch ((GmccS2CMsg)args.GetInt32(0, -1))
        {
            case GmccS2CMsg.GMCC_S2C_ADD_NOTICE:
                // Two notices end at 2 + 7 * 2 = 16 and start at 2 and 9. A count larger than the
                // message is cut to its length, and the long keeps the product from overflowing.
                var end = Math.Min(first + (long)perNotice * args.GetInt32(1, 0), args.GetCount());
                for (var at = first; at < end; at += perNotice)
                {
                    if (args.GetWideStr(at + 1, "") is { Length: > 0 } content)
                        ChatModule.AddGMCCInfos(new(args.GetInt64(at, 0), content, args.GetInt32(at + 2, 0), args.GetInt32(at + 3, 0), args.GetInt32(at + 4, 0),
                            args.GetInt32(at + 5, 0), args.GetInt64(at + 6, 0)));
                }
                break;
            case GmccS2CMsg.GMCC_S2C_DELETE_NOTICE:
                ChatModule.DelGMCCInfo(args.GetInt64(1, 0));
                break;
            case GmccS2CMsg.GMCC_S2C_PICK_PAYED_REBATE:
                SystemText.ShowNoneSystemText(args.GetInt32(1, 0) switch { 0 => "ChargePayBackAwardSuccess", 1 => "AnotherAccountHasAward", _ => "ChargePayBackPanel_Desc006" }, 2);
                break;
            case GmccS2CMsg.GMCC_S2C_PAYED_REBATE_NOTIFY:
                (backGoldNums, payRebateType) = (args.GetInt32(1, 0), (PayRebateType)args.GetInt32(2, 0));
                break;
        }
    }
}
