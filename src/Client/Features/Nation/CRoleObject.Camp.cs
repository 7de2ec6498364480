/*
 * Takes in the messages about camps, offices, elections and officials' rights. A handler reads its
 * values from the list, beginning at the given index, and passes the outcome to a panel if there
 * is one. Candidates, office holders, rights, the election state and the running activity are also
 * kept on the role; camp shares, camp choices, notices and activity states go to the panel alone.
 * The tables of offices and rights are filled up so that they have an entry for every post.
 */
namespace Vela.Client;

public partial class CRoleObject // its camp: who holds the offices, who would like to, and what officials have opened
{
    const string FateTimer = "TransportBroadcast";
    const int Succeeded = (int)EResultType.SUCCEED;

    /// <summary>
    /// Range takes a start and a count, so this gives the values from 1 to Max - 1: if Max is 6,
    /// that is 1 to 5. The value 0 is no post.
    /// </summary>
    static readonly ENationOfficialType[] Posts = [.. Enumerable.Range(1, (int)ENationOfficialType.NATION_OFFICIAL_Max - 1).Select(static post => (ENationOfficialType)post)];

    /// <summary>Who stands for election.</summary>
    public List<CampBattleApplyer> applyers { get; } = [];
    /// <summary>All five offices; one that nobody holds has no name.</summary>
    public Dictionary<ENationOfficialType, CampPanel.OfficialInfoData> officialDic { get; } = [];
    /// <summary>What the officials may do, a bit for each right. The king changes it here before it is sent.</summary>
    public Dictionary<ENationOfficialType, long> authorityList { get; } = [];
    public ENationOfficialState officialState { get; private set; } = ENationOfficialState.NATION_OFFICIAL_init;
    /// <summary>What the officials have opened, and for how many seconds it still runs.</summary>
    public int activityNum { get; private set; }
    /// <inheritdoc cref="activityNum"/>
    public int activtiyTime { get; private set; }

    /// <summary>
    /// When the last period was counted, and how many were. Both go back to 0 when the timer ends,
    /// so that the next broadcast counts afresh.
    /// </summary>
    float curTime;
    int curCount;

    /// <summary>Each camp has its own names for the offices.</summary>
    public string GetOfficialName(ENationOfficialType post) => Local($"CampInfoPanel_Official{(int)post}_{Nation}");
    public static string GetCampName(int camp) => Local($"CharacterPanel_Nation_{camp}");
    public static string GetCampIcon(int camp) => UtilTools.GetNationSpriteName(camp);
    public static string GetJobIcon(int job) => job switch { 1 => "chuangjue_qiang01", 2 => "chuangjue_jian01", 3 => "chuangjue_shan01", _ => "" };

    // The camps

    internal void OnMsgCampValue(ValueList args, int index)
    {
        var shares = new Dictionary<int, float>();
        foreach (var (camp, share) in new ValueReader(args, index).Rows(static row => (row.Int(), row.Float())))
            shares[camp] = share;
        // The shares are not kept on the role, so without the panel they are dropped.
        UIManager.GetPanelScript<CampPanel>()?.RefreshCampRatio(shares);
    }

    internal void OnMsgCampChoose(ValueList args, int index)
    {
        var camps = new Dictionary<int, CampChoose>();
        foreach (var camp in new ValueReader(args, index).Rows(static row => new CampChoose { campType = (CampType)row.Int(), bChoose = row.Int() == 1, ratio = row.Float() }))
            camps[(int)camp.campType] = camp;
        UIManager.GetPanelScript<CampChoosePanel>()?.RefreshCampInfo(camps);
    }

    /// <summary>Somebody has sent the camp a gift: this is the player's share.</summary>
    internal void OnMsgCampReward(ValueList args, int index)
    {
        var gift = new ValueReader(args, index);
        // The elements are evaluated from left to right, which is what reads them in the order of
        // the message. Reordering them would misread it.
        Notices.Show<CampRewardPanel>(NoticeKind.Got, [gift.Int(), gift.WideText(), gift.Int()]);
    }

    internal void OnMsgAcceptCampRewardSuccess(ValueList args, int index) =>
        SystemText.ShowNoneSystemText(Local("CampRewardPanel_ReceiveSuccess", args.GetWideStr(index, "")), 2);

    /// <summary>Thanks aren't shown.</summary>
    internal void OnMsgThankGuild(ValueList args, int index) { }

    // The offices

    /// <summary>The candidates come in parts.</summary>
    internal void OnMsgRefreshApplyers(ValueList args, int index)
    {
        // Without the panel nothing is read, and applyers keeps what it had.
        if (UIManager.GetPanelScript<CampSelectionPanel>() is not { } panel)
            return;
        var reader = new ValueReader(args, index);
        var (parts, part) = (reader.Int(), reader.Int());
        // The parts must come in order. With 3 parts, part 1 clears and adds, part 2 adds, part 3
        // adds and shows the list. An empty list sent as 0 of 0 clears and, as the two numbers are
        // equal, shows at once.
        if (part <= 1) // an empty list may have no parts
            applyers.Clear();
        applyers.AddRange(reader.Rows(static row =>
        {
            var applyer = new CampBattleApplyer { rank = row.Int(), name = row.WideText(), count = row.Int(), GuildName = row.WideText() };
            // They must be read all the same, or the next row would begin at this row's job.
            _ = (row.Int(), row.Int()); // job and sex, which the list doesn't show
            return applyer;
        }));
        if (part == parts)
            panel.RefreshApplyers(applyers);
    }

    internal void OnMsgApplyCallBack(ValueList args, int index)
    {
        if (args.GetInt32(index, 0) == Succeeded)
            MessageHandler.OnLogicLookupApply();
    }

    internal void OnMsgOfficialInfoCallBack(ValueList args, int index)
    {
        officialDic.Clear();
        // Pairs of name and office; a last value without its partner is ignored. From index 2 with
        // 7 values, the pairs at 2 and 4 are read and the value at 6 is left. If an office comes
        // twice, the later holder stays.
        for (var at = index; at + 2 <= args.GetCount(); at += 2)
            if ((ENationOfficialType)args.GetInt32(at + 1, 0) is var post)
                officialDic[post] = new() { name = args.GetWideStr(at, ""), officail = (int)post };
        // TryAdd leaves the holders just read alone and adds only the posts that the message
        // didn't name.
        foreach (var post in Posts)
            officialDic.TryAdd(post, new() { officail = (int)post });
        UIManager.GetPanelScript<CampPanel>()?.ShowOfficialInfo(officialDic, "", 0);
    }

    internal void OnMsgSelectionStateCallBack(ValueList args, int index)
    {
        officialState = (ENationOfficialState)args.GetInt32(index, (int)ENationOfficialState.NATION_OFFICIAL_init);
        UIManager.GetPanelScript<CampSelectionPanel>()?.RefreshOfficalState();
    }

    internal void OnMsgApplySelectionCallBack(ValueList args, int index)
    {
        if (mPlayerMainPanel.IsAlive())
            UIManager.GetPanelScript<CampSelectionPanel>()?.SetApplyBtn(args.GetInt32(index, 0) == 1, args.GetInt32(index + 1, 0) == 1);
    }

    internal void OnMsgVoteCallBack(ValueList args, int index)
    {
        var (result, name, votes) = (args.GetInt32(index, 0), args.GetWideStr(index + 1, ""), args.GetInt32(index + 2, 0));
        // A vote is matched by name, and one for a name that isn't in applyers is ignored. Only
        // the count changes; the order of the list stays.
        if (result != Succeeded || name.Length == 0 || applyers.Find(applyer => applyer.name == name) is not { } chosen)
            return;
        chosen.count = votes;
        UIManager.GetPanelScript<CampSelectionPanel>()?.RefreshApplyers(applyers);
    }

    /// <summary>Fate smiles on the camp so many times, once in each period.</summary>
    internal void OnMsgTransportBroadcastCallBack(ValueList args, int index)
    {
        var (count, period) = (args.GetInt32(index, 0), args.GetInt32(index + 1, 0) / 1000f);
        // The running timer holds its own count and period, so a message that comes before it ends
        // changes nothing.
        if (!TimerManager.IsHaveTimer(FateTimer))
            TimerManager.AddTimerRepeat(FateTimer, 0, _ => OnTimerPepeat(count, period));
    }

    void OnTimerPepeat(int count, float period)
    {
        // Ticks may come far more often than the period; only one that is more than a period after
        // the last counted one adds to curCount. With count 3 the timer is destroyed when the
        // third is counted, and with count 0 on the first tick.
        if (Clock.RealTime - curTime > period)
            (curTime, curCount) = ((float)Clock.RealTime, curCount + 1);
        if (curCount < count)
            return;
        TimerManager.Destroy(FateTimer);
        (curTime, curCount) = (0, 0);
    }

    internal void OnMsgOfficialNotice(ValueList args, int index)
    {
        var (ofKing, ofOfficials) = ("", "");
        // Each known tag is followed by its text: the case steps onto the text, the loop then
        // steps to the next tag. An unknown value is passed over alone, and a notice that isn't
        // sent stays empty.
        for (var at = index; at < args.GetCount(); at++)
            switch ((ENationOfficialOTPType)args.GetInt32(at, -1))
            {
                case ENationOfficialOTPType.NATION_OFFICIAL_OTP_king: ofKing = args.GetWideStr(++at, ""); break;
                case ENationOfficialOTPType.NATION_OFFICIAL_OTP_official: ofOfficials = args.GetWideStr(++at, ""); break;
            }
        UIManager.GetPanelScript<CampPanel>()?.ShowNoticeInfo(ofKing, ofOfficials);
    }

    internal void OnMsgAuthority(ValueList args, int index)
    {
        authorityList.Clear();
        // Here the office comes first and its rights second, the other way round than in
        // OnMsgOfficialInfoCallBack.
        for (var at = index; at + 2 <= args.GetCount(); at += 2)
            authorityList[(ENationOfficialType)args.GetInt32(at, 0)] = args.GetInt64(at + 1, 0);
        foreach (var post in Posts)
            authorityList.TryAdd(post, 0);
        // The page gets authorityList itself and not a copy, so its switches change the role's own
        // table.
        UIManager.GetPanelScript<CampPanel>()?.authorityPart.Alive()?.ShowOfficials(authorityList);
    }

    /// <summary>
    /// The time is read as 64 bits and clamped before the cast: a negative one becomes 0, and one
    /// beyond int.MaxValue becomes int.MaxValue instead of wrapping round.
    /// </summary>
    internal void OnMsgCampActivity(ValueList args, int index) =>
        (activityNum, activtiyTime) = (args.GetInt32(index, 0), (int)Math.Clamp(args.GetInt64(index + 1, 0), 0, int.MaxValue));

    /// <summary>What runs just now; <see cref="OnMsgCampActivity"/> tells of it already.</summary>
    internal void OnMsgAllCampActivity(ValueList args, int index) { }

    /// <summary>How long an office must stay as it is: that comes with its holder.</summary>
    internal void OnMsgOfferCD(ValueList args, int index) { }

    internal void OnMsgCampActivityList(ValueList args, int index)
    {
        var states = new Dictionary<int, EmOfficialActivityOpenResult>();
        for (var at = index; at + 2 <= args.GetCount(); at += 2)
            states[args.GetInt32(at, 0)] = (EmOfficialActivityOpenResult)args.GetInt32(at + 1, 0);
        UIManager.GetPanelScript<CampPanel>()?.ShowActivity(states);
    }
}
