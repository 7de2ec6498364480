namespace Vela.Client;

/// <summary>What there is to do today and in this week, a page each.</summary>
public sealed class EventEntrancePanel : PanelLogic
{
    public enum EntranceType { Activity = 1, WeekTask }

    EntranceType lastTarPage = EntranceType.Activity;
    int childTarPage = 1;
    SubPanelLogic? lastSubLogic;

    public override void OnInit()
    {
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindPage<ActivityEntranceView>("UITog_Style1", "Root/DailyActivity", EntranceType.Activity);
        BindPage<WeekTaskEntranceView>("UITog_Style2", "Root/WeekLyTask", EntranceType.WeekTask);
    }

    void BindPage<T>(string tab, string place, EntranceType type) where T : SubPanelLogic, new()
    {
        T? page = null;
        BindToggle(Child<UIToggle>(tab), isOn =>
        {
            if (!isOn)
                return;
            lastSubLogic.Alive()?.Hide();
            if (page == null)
            {
                page = ChildAt(place).Add<T>();
                page.Init();
            }
            (lastSubLogic, lastTarPage) = (page, type);
            page.Open([childTarPage]);
        });
    }

    /// <param name="showParams">A page, or with a second digit also its tab: 12 is the second one of the first page. None for where the player was.</param>
    public override void OnOpen(Args? showParams)
    {
        var (page, tab) = showParams is [int code] ? code > 10 ? (code / 10, code % 10) : (code, 1) : ((int)lastTarPage, 1);
        childTarPage = tab;
        if (page is (int)EntranceType.Activity or (int)EntranceType.WeekTask)
            Child<UIToggle>("UITog_Style" + page).SwitchToggleOn();
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    protected override void OnLeave()
    {
        lastSubLogic.Alive()?.Hide();
        lastSubLogic = null;
    }
}
