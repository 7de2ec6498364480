/*
 * Runs the two ways into matches and the cards of their result. Both entry panels take the reward
 * previews, the daily count and the hiding on a change of scene from MatchEntryPanel. BeTopPanel
 * asks for a ranking and, for a role without a team, counts a random wait on a named timer before
 * it enters. BeTopKFPanel only sends a request and shows battleMatchTime, which CRoleObject keeps.
 * BeTopResultPanel reads the two results that CRoleObject has stored by then.
 */
namespace Vela.Client;

/// <summary>What the ways into both kinds of matches have in common.</summary>
public abstract class MatchEntryPanel : PanelLogic
{
    /// <summary>
    /// The constant is a key of the game's configuration; its number is read at the click and goes
    /// to the preview as text.
    /// </summary>
    protected void BindPreview(string button, string constant) =>
        BindButton(Child<Button>(button), () => UIManager.CreatePanel<PreviewAwardPanel>(true, [GameConfigManager.GetIntVal(constant).ToString()]));

    /// <summary>
    /// Entering a match changes the scene, and that is what hides the panel if nothing has done so
    /// before.
    /// </summary>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Listeners.Add(GameSceneManager.mSceneChanged, OnGone);
    }

    void OnGone(Args? args) => HideSelf();

    /// <summary>When it is open, for whom, and how often today. False for an activity that there isn't.</summary>
    protected bool ShowActivity(int id, int done, int total)
    {
        // Without a row nothing is written, and the caller learns it from the result.
        if (DailyActivityData.GetTpl(id) is not { } row)
            return false;
        // With a total of 5, three done give a green 2/5 and a Start button; five done give a red
        // 0/5 and none. The times are only shown and don't decide about the button.
        var left = total - done;
        Write("Time", $"{row.sStartTime}-{row.sEndTime}");
        Show("Start", left > 0);
        Write("Num", left < 1 ? LabelTool.RedString($"{left}/{total}") : LabelTool.GreenString($"{left}/{total}"));
        Write("LimitLv", Local("49", row.LimitLevel));
        return true;
    }
}

/// <summary>The way into matches of two, and who has won most today.</summary>
public sealed class BeTopPanel : MatchEntryPanel
{
    /// <summary>
    /// Activity is a key of DailyActivityData, Asked the number passed on when the ranking is
    /// queried. ForFive is compared with "more than", so the mark comes with the fifth battle.
    /// </summary>
    const int Activity = 27, Asked = 50, ForFive = 4;
    const string BeTopMatchTimer = nameof(BeTopMatchTimer);

    /// <summary>
    /// The last ranking that came, best kept as a whole: each row maps column names to texts, and
    /// its index plus one is the rank.
    /// </summary>
    List<Dictionary<string, string>> data = [];

    /// <summary>
    /// Without a role each property reads as 0.
    /// </summary>
    static int Read(string property) => Role?.ReadInt(property) ?? 0;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindPreview("Btn_FirstReward", "BeTopFirstReward");
        BindPreview("Btn_TenReward", "BeTopFiveReward");
        BindButton(Child<Button>("Start"), StartMatch);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Listeners.Add(Role, "DailyBattle", _ => ShowActivity(Activity, Read("DailyBattle"), GameConfigManager.GetIntVal("BeTopTotalNum")), now: true); // midnight may come
        Child<ItemRow>("Reward").Show(WithoutNumbers(UtilsItem.ConvertToList(GameConfigManager.GetIntVal("BeTopReward"), 1, 1, 1, 1)));
        // Both marks stay hidden until OnRankCallBack sets them from the day's wins and battles.
        foreach (var mark in (ReadOnlySpan<string>)["FirstRewardDown", "FiveRewardDown"])
            Show(mark, false);
        // Fills the role's own row at once, from the last ranking or its properties, as the new
        // answer comes later.
        ShowSelf();
        Follow(AskForRanking, Role?.activityRecordData.ActivityDelegate); // that of the day is cleared at midnight
        AskForRanking();
        // A wait may still run from before the panel was hidden; its timer then writes this text
        // itself.
        if (!TimerManager.IsHaveTimer(BeTopMatchTimer))
            Write("MatchTime", Local("325"));
    }

    /// <summary>
    /// Clears the numbers in the given items themselves and returns the same list, so hand it only
    /// a list built for the purpose.
    /// </summary>
    internal static List<PackDataViewBaseItem> WithoutNumbers(List<PackDataViewBaseItem> rewards)
    {
        foreach (var reward in rewards)
            (reward.stackNumber, reward.expNumber) = (0, 0);
        return rewards;
    }

    /// <summary>While it is only hidden, the match still comes.</summary>
    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        // Closing, unlike hiding, ends the wait, and no match follows.
        TimerManager.Destroy(BeTopMatchTimer);
    }

    // The ranking

    void AskForRanking() => RankManager.QueryRankProp(1, GameConfigManager.GetStrVal("BeTopRank"), 0, Asked, OnRankCallBack);

    void OnRankCallBack(Vela.Client.Core.ValueList args, int row, int col, int index, int start)
    {
        // The answer may come after the panel was hidden, and is dropped then.
        if (!isShowing)
            return;
        data = RankManager.OnRankCallBack(args, row, col, index, start);
        Child<LoopList>("Vscr_Rank").Show([.. data.Index()], static (bind, entry) => Fill(bind, entry.Item, entry.Index + 1));
        Show("FirstRewardDown", Read("DailyWin") > 0);
        // Four battles leave the mark hidden, five show it.
        Show("FiveRewardDown", Read("DailyBattle") > ForFive);
        ShowSelf();
    }

    /// <summary>
    /// Looks for the role by name. At index 2 it gets rank 3; if it isn't found, FindIndex gives
    /// -1, so the row is built from the role's properties under rank 0.
    /// </summary>
    void ShowSelf()
    {
        var place = data.FindIndex(static row => row.GetValueOrDefault("player_name") == Role?.Name);
        Fill(Child<UICommonBind>("SelfItem"), place >= 0 ? data[place] : new()
        {
            ["player_name"] = Role?.Name ?? "", ["player_score"] = Read("BeTopScore").ToString(), ["player_win_times"] = Read("DailyWin").ToString(), ["player_battle_times"] = Read("DailyBattle").ToString(),
        }, place + 1);
    }

    /// <summary>
    /// Serves the list and the role's own row alike. Rank 0 stands for no place and gets a text
    /// instead of a number, and a missing column leaves its cell empty.
    /// </summary>
    static void Fill(UICommonBind row, Dictionary<string, string> player, int rank)
    {
        string Cell(string name) => player.GetValueOrDefault(name, "");
        row.Write("Tex_Title0", rank == 0 ? Local("400") : rank.ToString());
        row.Write("Tex_Title1", Cell("player_name"));
        row.Write("Tex_Title2", Cell("player_score"));
        row.Write("Tex_Title3", $"{Cell("player_win_times")}/{Cell("player_battle_times")}");
    }

    // The way in

    /// <summary>Somebody is always found soon; a short wait keeps two who press together from meeting each time.</summary>
    void StartMatch()
    {
        const int longestWait = 4, waitsAlready = 130004;
        // The timer itself is the sign of a wait, so a second press only brings a message. A role
        // with team members enters without waiting.
        if (TimerManager.IsHaveTimer(BeTopMatchTimer))
            SystemText.ShowNoneSystemText(waitsAlready, null);
        else if (Role?.teamMemberRecordData.GetTeamMamberNum() > 0)
            Enter();
        else
        {
            var wait = Chance.Range(0, longestWait + 1);
            Write("MatchTime", Local("402", 0));
            // The text counts up: of a wait of 3 with 2 left it shows 1. The panel is tested only
            // for the text, as Enter has to follow even if nothing can be written.
            TimerManager.AddTimerCount(BeTopMatchTimer, wait, (left, _) =>
            {
                if (this.IsAlive())
                    Write("MatchTime", Local("402", wait - left));
                if (left == 0)
                    Enter();
            });
        }
    }

    /// <summary>
    /// Reached directly or from the timer. The timer goes first, so that the next StartMatch
    /// doesn't take it for a wait.
    /// </summary>
    void Enter()
    {
        TimerManager.Destroy(BeTopMatchTimer);
        MessageHandler.OnLogicEnterBeTop();
        if (this.IsAlive())
            HideSelf();
    }
}

/// <summary>The way into matches against other servers, and how far the role has come there.</summary>
public sealed class BeTopKFPanel : MatchEntryPanel
{
    const int Activity = 26, ForFive = 4;

    /// <summary>
    /// Names the scene both for the match request and for the record that Draw reads, so the two
    /// stay together.
    /// </summary>
    static int Scene => GetBeTopSceneId(CrossBattleTypes.CROSS_BATTLE_TYPE_PVP);
    static string Stage(int id) => GetString(id.ToString(), StringType.CrossStage);

    OneRequest _start;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindPreview("Btn_FirstReward", "BeTopCrossFirstReward");
        BindPreview("Btn_TenReward", "BeTopCrossFiveReward");
        BindButton(Child<Button>("Start"), () =>
        {
            // The request goes out only if Begin allows it.
            if (_start.Begin())
                MessageHandler.OnLogicMatchBeTop(Scene);
        });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        // Follow covers later changes of the record, and the call after it draws the present
        // state.
        Follow(Draw, role.crossBattleRecordData);
        Draw();
        Listeners.Add(role.battleMatchTimeDelegate, _ => ShowMatchTime());
        ShowMatchTime();
    }

    void Draw()
    {
        // The "is var record" part holds for any value and only names the record. ShowActivity
        // writes its texts on the way; if it finds no activity, the role's row and stage aren't
        // drawn.
        if (Role is not { } role || role.crossBattleRecordData.GetValue(Scene) is var record && !ShowActivity(Activity, record.jionTimes, GameConfigManager.GetIntVal("BeTopCrossTotalNum")))
            return;
        ShowSelf(role, record);
        ShowStage(role);
    }

    /// <summary>
    /// The seconds left are counted in CRoleObject, so the panel can open in the middle of a wait.
    /// From 1 up they are shown; 0 gives the text for no wait.
    /// </summary>
    void ShowMatchTime() => Write("MatchTime", Role is { battleMatchTime: >= 1 and var left } ? Local("402", left) : Local("325"));

    void ShowSelf(CRoleObject role, CrossBattleRecordItem record)
    {
        var row = Child<UICommonBind>("BaseItem");
        row.Write("Tex_Title0", Stage(PVPScoreRewardData.GetTpl(role.crossPvpScore)?.ID ?? 0));
        row.Write("Tex_Title1", role.Name);
        row.Write("Tex_Title2", role.crossPvpScore.ToString());
        row.Write("Tex_Title3", WinRate(record.winTimes, record.jionTimes));
        Show("FirstRewardDown", record.winTimes > 0);
        Show("FiveRewardDown", record.jionTimes > ForFive);
    }

    /// <summary>
    /// 1 win of 3 gives 33.33%. The cast keeps the division from dropping the fraction, the test
    /// for 0 joins avoids dividing by zero, and the invariant culture keeps the point in every
    /// language.
    /// </summary>
    internal static string WinRate(int wins, int joins) => joins == 0 ? "0%" : string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{(float)wins / joins * 100:0.00}%");

    /// <summary>A score that no row has shows neither a stage nor what it brings.</summary>
    void ShowStage(CRoleObject role)
    {
        var current = PVPScoreRewardData.GetTpl(role.crossPvpScore);
        var next = current is null ? null : PVPScoreRewardData.After(current);
        Show("Stages", current is not null);
        if (current is null)
            return;
        BindIcon(Child<UIImage>("CurImage"), current.Icon);
        // Where no stage follows, the present icon stands in both places and the label is that of
        // stage 0.
        BindIcon(Child<UIImage>("NextImage"), (next ?? current).Icon);
        Write("CurLabel", Stage(current.ID));
        Write("NextLabel", Stage(next?.ID ?? 0));
        Child<ItemRow>("Reward").Show(BeTopPanel.WithoutNumbers(UtilsItem.ConvertToList(TemplateUtilTools.IntParse(current.RewardID), 1, 1, 1, 1)));
    }
}

/// <summary>The two of a match, whoever has won on the left.</summary>
public sealed class BeTopResultPanel : PanelLogic
{
    public override void OnInit()
    {
        base.OnInit();
        // Only asks the server to leave; the card itself goes with the change of scene.
        BindButton(Child<Button>("CloseBtn"), static () =>
        {
            // From a ring on another server another way leads back.
            if (GameSceneManager.GetSceneMode() == SceneMode.CrossPvp)
                MessageHandler.OnLogicQuitMatchBeTop();
            else
                MessageHandler.OnLogicExitBeTop();
        }, coolTime: 3);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Listeners.Add(GameSceneManager.mSceneChanged, OnGone);
        // Both results are read once, at opening, so they have to be stored before the panel
        // opens.
        Show("LeftPart", Role?.beTopSuccessResult);
        Show("RightPart", Role?.beTopFailResult);
    }

    void OnGone(Args? args) => HideSelf();

    /// <summary>
    /// Both parts hold children of the same names, so one method fills either. A missing result
    /// hides its card.
    /// </summary>
    void Show(string part, BeTopResult? who)
    {
        var card = Child<UICommonBind>(part);
        card.sceneObject.SetActive(who is not null);
        if (who is null)
            return;
        BindPhoto(card.Get<UIImage>("HeadIcon"), who.name, who.headIcon, who.job, who.sex);
        foreach (var (name, text) in (ReadOnlySpan<(string, string)>)[("name", who.name), ("Tex_Value1", who.level.ToString()), ("Tex_Value2", who.point.ToString()), ("Tex_fightValue", who.fight.ToString())])
            card.Write(name, text);
    }
}
