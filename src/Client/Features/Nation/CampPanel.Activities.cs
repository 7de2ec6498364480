/*
 * Runs the page on which officials open activities for the camp. InitActivities ties each template
 * row to one side of the page, once. ShowActivity opens the page and hands each row's state to its
 * ActivityItem, which sets the button, the cost and, before opening time, a countdown. A press on
 * a ready button goes through Open, which checks the gold before it sends the request.
 */
using static Vela.Client.MessageDefine.EmOfficialActivityOpenResult;
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

public sealed partial class CampPanel // what officials may open for all
{
    readonly Dictionary<NationOfficialActivityTpl, ActivityItem> activityDic = [];
    SceneObject activityPart = null!;

    void InitActivities()
    {
        activityPart = ChildAt("ActivityPanel");
        var rows = TemplateManager.GetTemplateData<NationOfficialActivityData>()?.GetAll() ?? [];
        // Zip ends with the shorter list, so a third row would get no place, and with one row the
        // right side stays without an item.
        foreach (var (row, side) in rows.Zip((string[])["Left", "Right"]))
            activityDic[row] = new(this, ChildAt($"ActivityPanel/AllPanel/Middle/{side}"));
        BindButton(ChildAt<Button>("ActivityPanel/AllPanel/Top/BtnClosed/ClosedBtn"), () => activityPart.SetActive(false));
        BindButton(ChildAt<Button>("ActivityPanel/AllPanel/Luck/BtnLuck"), () =>
        {
            activityPart.SetActive(false);
            MessageHandler.OnLogicKingSkill2();
        });
        activityPart.SetActive(false);
    }

    public void ShowActivity(Dictionary<int, EmOfficialActivityOpenResult> states)
    {
        activityPart.SetActive(true);
        ChildAt<Button>("ActivityPanel/AllPanel/Luck/BtnLuck").ShowReady(Role?.mOfficial == ENationOfficialType.NATION_OFFICIAL_ZhHSh ? null : Local("OnlyTheKing"));
        // A missing role gives null, which fails the comparison as well, so the method ends here
        // just as it does for a role without an office.
        if (Role?.mOfficial is not > ENationOfficialType.NATION_OFFICIAL_None)
            return;
        foreach (var (row, item) in activityDic)
            if (states.TryGetValue(row.ID, out var state))
                item.SetActivityInfo(row, state);
    }

    /// <summary>One of the two that can be opened.</summary>
    public sealed class ActivityItem(CampPanel panel, SceneObject root)
    {
        const string Running = "button001_02", Over = "button001_04";

        readonly Button btnOpen = root.FindChild<Button>("BtnSweep")!;
        readonly Text lblOpen = root.FindChild<Text>("BtnSweep/Text")!, lblTime = root.FindChild<Text>("Time")!, lblOpenCost = root.FindChild<Text>("Cost/CostNum")!;
        readonly UIImage spriteOpen = root.FindChild<UIImage>("BtnSweep")!;

        public void SetActivityInfo(NationOfficialActivityTpl row, EmOfficialActivityOpenResult state)
        {
            // The row's ID is in the name, so the counts of the two sides don't replace each
            // other. The old count goes first, because the new state may need none and the old one
            // would keep writing to the label.
            var timer = $"ActivityTime{row.ID}";
            TimerManager.Destroy(timer);
            btnOpen.sceneObject.SetActive(true);
            btnOpen.onClick.Clear(); // it may have been ready before
            btnOpen.ShowReady(state == EM_OFFICIAL_ACTIVITY_RESULT_SUCCEED);
            lblTime.sceneObject.SetActive(state == EM_OFFICIAL_ACTIVITY_RESULT_NOT_TIME);
            // Without a role the comparison with null is false, so the cost turns red.
            lblOpenCost.text = Role?.moneyData.MGold >= row.Gold ? row.Gold.ToString() : LabelTool.RedString(row.Gold.ToString());
            switch (state)
            {
                case EM_OFFICIAL_ACTIVITY_RESULT_SUCCEED:
                    lblOpen.text = Local("CampPanel_Open");
                    panel.BindButton(btnOpen, () => Open(row));
                    break;
                case EM_OFFICIAL_ACTIVITY_RESULT_OPENED:
                    lblOpen.text = Local("CampPanel_HasOpen");
                    // An opened activity counts as running only while the role's data names this
                    // row and has time left; otherwise the button gets the picture for one that is
                    // over.
                    panel.BindIcon(spriteOpen, Role is { } role && role.activityNum == row.ID && role.activtiyTime > 0 ? Running : Over);
                    break;
                case EM_OFFICIAL_ACTIVITY_RESULT_GRANT:
                    lblOpen.text = Local("CampPanel_Closed");
                    break;
                case EM_OFFICIAL_ACTIVITY_RESULT_MAX_TIMES:
                    lblOpen.text = Local("CampPanel_HasOpen");
                    panel.BindIcon(spriteOpen, Over);
                    break;
                case EM_OFFICIAL_ACTIVITY_RESULT_NOT_TIME:
                    lblOpen.text = Local("CampPanel_OutTime");
                    var seconds = (int)UtilTools.Lasting(LeftSeconds(row.OpenRange, UtilTools.GetLocalTotleSecond()));
                    lblTime.text = UtilTools.TimeFormat(seconds);
                    TimerManager.AddTimerCount(timer, seconds, (left, _) =>
                    {
                        // LeaveOffices doesn't clear this count, so it can tick when the label is
                        // already gone.
                        if (lblTime.IsAlive())
                            lblTime.text = UtilTools.TimeFormat(left);
                    });
                    break;
            }
        }

        void Open(NationOfficialActivityTpl row)
        {
            panel.activityPart.SetActive(false);
            // Without a role the result is null, not true, so that case closes the window too, as
            // too little gold does.
            if (Role?.HaveEnoughMoney(CapitalType.CAPITAL_GOLD, row.Gold, jumpTo: true, completeCallBack: null, showTip: true) == true)
                MessageHandler.OnLogicOpenActivity(row.ID);
            else
                panel.HideSelf();
        }

        /// <summary>Until the beginning of a range such as "20:00:00-22:00:00", today or tomorrow.</summary>
        /// <param name="now">The second of the day.</param>
        public static int LeftSeconds(string range, int now)
        {
            // A beginning without exactly three parts, such as "20:00", gives 0.
            if (range.Split('-')[0].Split(':') is not [var hours, var minutes, var seconds])
                return 0;
            var start = UtilTools.IntParse(hours) * 3600 + UtilTools.IntParse(minutes) * 60 + UtilTools.IntParse(seconds);
            // For a start at 20:00:00 (72000), 19:00:00 (68400) gives 3600 and 21:00:00 (75600)
            // gives 82800. At the start itself the result is a whole day, 86400, not 0.
            return now < start ? start - now : start - now + Day;
        }
    }
}
