namespace Vela.Client;

/// <summary>What levels and rebirths bring, one after the other.</summary>
public sealed class LevelShowPanel : PanelLogic
{
    const string ModelTimer = "ModelActionTimer2";
    const int PlaceOnStage = 8;

    LevelRewardTpl? curSelectTpl, _shown;
    OneRequest _take;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("BtnClose"), HideSelf);
        BindEntry(Child<Button>("GotoBtn"), nameof(StrongerPanel));
        BindButton(Child<Button>("BtnGet"), () =>
        {
            if (curSelectTpl is { } milestone && Role is { } role && role.HasReached(milestone) && !role.levelRewardRecordData.HasKey(milestone.ID) && _take.Begin(milestone.ID))
                MessageHandler.OnLogicGetLvReward(milestone.ID);
        });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role || LevelRewardData.All.Length == 0)
            return;
        (curSelectTpl, _shown) = (role.NextMilestone ?? LevelRewardData.All[0], null);
        Follow(Draw, role.levelRewardRecordData, role.ChangesOf("Level"));
        Draw();
    }

    void ShowTabs() => Child<LoopList>("Tabs").Show(LevelRewardData.All, (row, milestone) =>
    {
        var isReached = Role?.HasReached(milestone) == true;
        var when = milestone.Level != 0 ? Local("MilestoneLevel", milestone.Level) : Local("600", milestone.Rebirth);
        row.Write("Text", isReached ? when : LabelTool.GreyString(when));
        row.Show("Select", milestone == curSelectTpl);
        row.Show("Taken", Role?.levelRewardRecordData.HasKey(milestone.ID) == true);
        row.Show("RedPoint", isReached && milestone.RewardID != 0 && Role?.levelRewardRecordData.HasKey(milestone.ID) == false);
        BindButton(row.Get<Button>("BaseButton"), () =>
        {
            curSelectTpl = milestone;
            Draw();
        });
    }, from: Array.IndexOf(LevelRewardData.All, curSelectTpl));

    void Draw()
    {
        if (Role is not { } role || curSelectTpl is not { } milestone)
            return;
        _take.End();
        ShowTabs();
        var (isReached, isTaken) = (role.HasReached(milestone), role.levelRewardRecordData.HasKey(milestone.ID));
        Show("BtnGet", isReached && milestone.RewardID != 0 && !isTaken);
        Show("HasGet", isTaken);
        Show("UpLevel", !isReached);
        Write("NeedLv", GetString(milestone.sPopConditionDec, StringType.Null));
        if (_shown == milestone)
            return;
        _shown = milestone;
        Write("TxtTitle", GetString(milestone.sPopTitleDec, StringType.Null));
        BindRawImage(Child<RawImage>("DescImg"), milestone.sPopShowTex);
        Child<ItemRow>("Items").Show(milestone.RewardID == 0 ? [] : UtilsItem.ConvertToListWithJob(milestone.RewardID, 1, 1, 1, 1));
        TimerManager.Destroy(ModelTimer);
        milestone.ShowModel(Child<UISceneBox>("MidView"), AssemblerControl.LoadModelEnum.LevelShow, PlaceOnStage, ModelTimer);
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(ModelTimer);
        Instance.Get<AssemblerControl>()?.DestoryUIModel(Child<UISceneBox>("MidView"), AssemblerControl.LoadModelEnum.LevelShow, destroyRoot: true);
    }
}
