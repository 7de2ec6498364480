using Vela.Client.Core;
using static Vela.Client.ActivityRules;

namespace Vela.Client;

/// <summary>The activities of the day, what can be joined first, and the bar that they fill with its rewards.</summary>
public sealed class ActivityEntranceView : SubPanelLogic
{
    public enum ChildEntranceType { DailyActivity = 1, LimitActivity, SoonActivity }

    const string RowPool = "prefab_ActivityItem", Points = "DailyActivityValue";
    const int Boxes = 5;

    static readonly (string Toggle, ActivityType Type, string Badge)[] Tabs =
    [
        ("toggle_Daily", ActivityType.EVENT_DAILY, "ActivityPanel_1_RedPoint"), ("toggle_Limit", ActivityType.EVENT_LIMIT, "ActivityPanel_2_RedPoint"),
        ("toggle_Soon", ActivityType.EVENT_SOON, ""),
    ];

    readonly List<ActivityParam> actParams = [];
    readonly List<ActivityValueItem> ActivityValueItems = [];
    UICommonBind _names = null!;
    LoopList _list = null!;
    /// <summary>Whom it listens to.</summary>
    CRoleObject? _role;
    ActivityType curActivityType;
    string rpParentUniFlag = "";
    /// <summary>Something has changed since the last frame: many rows may change at once.</summary>
    bool _hasNews;

    public override void OnInit()
    {
        _names = Get<UICommonBind>()!;
        _list = _names.Get<LoopList>("scroll_Events")!;
        foreach (var (toggle, type, badge) in Tabs)
            BindToggle(_names.Get<UIToggle>(toggle), isOn =>
            {
                if (isOn)
                    ShowTab(type, badge);
            });
        BindEntry(_names.Get<Button>("btn_Week"), "WeekActivityPanel");
        BindEntry(_names.Get<Button>("Btn_AA"), "ActivityAppearancePanel");
        for (var i = 1; i <= Boxes; i++)
        {
            var box = _names.Get<SceneObject>("ActivityValueItem" + i)!.Add<ActivityValueItem>();
            box.Init();
            ActivityValueItems.Add(box);
        }
    }

    /// <param name="args">A <see cref="ChildEntranceType"/>.</param>
    public override void OnOpen(Args? args)
    {
        StopListening();
        if (ObjectManager.mRole is { } role)
        {
            _role = role;
            role.activityRecordData.ActivityDelegate.AppendCalls(OnNews);
            role.activityFuncRecordData.ActivityFuncDelegate.AppendCalls(OnNews);
            role.activityDegreeRecordData.ActivityDegreeChange.AppendCalls(OnNews);
            BindPropManager.BindProp(role, Points, OnPoints);
        }
        ShowActivityItem();
        var tab = args is [int given] ? given : (int)ChildEntranceType.DailyActivity;
        if (tab >= 1 && tab <= Tabs.Length)
            _names.Get<UIToggle>(Tabs[tab - 1].Toggle)!.SwitchToggleOn();
    }

    protected override void OnLeave()
    {
        LoopScrollManager.Clear(_list);
        foreach (var box in ActivityValueItems)
            box.Hide();
        StopListening();
    }

    void StopListening()
    {
        if (_role is not { } role)
            return;
        role.activityRecordData.ActivityDelegate.RemoveCalls(OnNews);
        role.activityFuncRecordData.ActivityFuncDelegate.RemoveCalls(OnNews);
        role.activityDegreeRecordData.ActivityDegreeChange.RemoveCalls(OnNews);
        BindPropManager.UnBindProp(role, Points, OnPoints);
        _role = null;
    }

    void OnNews(Args? args) => _hasNews = true;
    void OnPoints(IGameSceneObject? role) => _hasNews = true;

    protected override void Frame()
    {
        if (!_hasNews || !IsOpened)
            return;
        _hasNews = false;
        ShowActivityItem();
        CollectActivities();
        LoopScrollManager.RefreshData(_list, actParams.Count);
    }

    // Its tabs

    void ShowTab(ActivityType type, string badge)
    {
        (curActivityType, rpParentUniFlag) = (type, badge);
        CollectActivities();
        LoopScrollManager.Start(_list, actParams.Count, (row, index, _) =>
        {
            if (index < actParams.Count)
                row.Get<ActivityItem>()!.Open([actParams[index], rpParentUniFlag]);
        }, static (row, _) => UIManager.RecycleCommonUI<ActivityItem>(RowPool, row.sceneObject),
        _ => UIManager.LoadCommonUIs<ActivityItem>(RowPool, _names.Get<SceneObject>("prefab_ActivityItem")!).Alive()?.sceneObject);
    }

    void CollectActivities()
    {
        actParams.Clear();
        foreach (var item in _role?.activityRecordData.GetActivityListByType(curActivityType) ?? [])
            if (ActivityParam.Of(item) is { } activity)
            {
                (activity.activityState, activity.SortPriority) = Stand(activity);
                actParams.Add(activity);
            }
        actParams.Sort(SortActivity);
        _names.Get<SceneObject>("txt_Tip")!.SetActive(actParams.Count == 0);
    }

    // The bar

    void ShowActivityItem()
    {
        if (_role is not { } role)
            return;
        var bar = _names.Get<UISlider>("slider_EventValue")!;
        var most = role.activityDegreeRecordData.GetMaxValue();
        bar.value = most == 0 ? 0 : Math.Clamp(role.activityValue / (float)most, 0, 1);
        _names.Get<Text>("txt_curActivityValue")!.text = role.activityValue.ToString();
        var rewards = role.activityDegreeRecordData.GetData().Values.OrderBy(static reward => reward.value).ToArray();
        if (rewards.Length != Boxes)
            return;
        for (var i = 0; i < Boxes; i++)
        {
            ActivityValueItems[i].Open([new ActivityValueParam(rewards[i].value, rewards[i].state)]);
            var place = ActivityValueItems[i].sceneObject.rect!;
            place.anchoredPosition = place.anchoredPosition with { X = bar.sceneObject.rect!.anchoredPosition.X + bar.sceneObject.rect.rect.Width * rewards[i].value / most };
        }
    }
}
