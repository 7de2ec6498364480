using Vela.Client.Core;
using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>What an activity is about, when and for whom it is open, and what it brings. Opened with its <see cref="ActivityParam"/>.</summary>
public sealed class EventIntroductionPanel : PanelLogic
{
    const string Level = "Level";

    readonly RewardCells item_Rewards = new();
    ActivityParam? data;
    CRoleObject? _role;

    static string Local(string key, params Args args) => GetString(key, StringType.CommonLocal, args);

    public override void OnInit()
    {
        BindButton(uiComBind!.Get<Button>("btn_Close"), HideSelf);
        BindButton(uiComBind.Get<Button>("btn_Join"), Join);
    }

    public override void OnOpen(Args? showParams)
    {
        OnLeave();
        if (showParams is not [ActivityParam activity])
            return;
        data = activity;
        _role = ObjectManager.mRole;
        BindPropManager.BindProp(_role, Level, ShowLevel, FirstCall: true);
        BindIcon(uiComBind!.Get<UIImage>("img_EventIcon"), data.activityIcon);
        uiComBind.Get<Text>("txt_EventName")!.text = data.activityName;
        uiComBind.Get<Text>("txt_EventType")!.text = data.memberLimitDec;
        uiComBind.Get<Text>("txt_EventTime")!.text = data.timeLimit;
        uiComBind.Get<Text>("txt_EventDec")!.text = data.activityDec;
        foreach (var piece in UtilsItem.ConvertToList(data.activityRewardID, 1, 1, 1, 1))
            item_Rewards.Add(piece, uiComBind.Get<SceneObject>("root_Rewards")!.transform, named: false);
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    void ShowLevel(IGameSceneObject? role)
    {
        if (data is not { } activity)
            return;
        var (state, wait) = ActivityRules.Stand(activity);
        var text = activity.aTpl is { Type: 1 } function ? function.GetCondition() : Local("LevelLimit", wait > 0 && state == ActivityState.LevelLimit ? wait : activity.levelLimit);
        uiComBind!.Get<Text>("txt_EventLevel")!.text = state == ActivityState.LevelLimit ? LabelTool.RedString(text) : text;
    }

    void Join()
    {
        if (data?.dTpl is not { } row || _role?.JoinActivity(row) != true)
            return;
        HideSelf();
        UIManager.HidePanel(nameof(EventEntrancePanel));
    }

    protected override void OnLeave()
    {
        if (_role is { } role)
            BindPropManager.UnBindProp(role, Level, ShowLevel);
        (_role, data) = (null, null);
        item_Rewards.Clear();
    }
}
