/*
 * Shows the role's achievements as a column of kinds beside the rows of the chosen kind, plus a
 * second view with the point steps. OnOpen hooks up to changes of the role, picks a kind and
 * draws. From then on a click on a tab or a change in the records leads to ShowAnew, which fills
 * both lists from mainTypeList and curSelectTog. Tabs and rows keep no choice of their own: they
 * draw what their arguments and the role's records say.
 */
namespace Vela.Client;

/// <summary>What the role has achieved, by kinds, and the steps that its points climb.</summary>
public sealed class AchievementPanel : PanelLogic
{
    const int NoKind = -1;

    UICommonBind _page = null!;
    AchievementSteps _steps = null!;
    List<int> mainTypeList = [];
    int curSelectTog = NoKind;

    public override void OnInit()
    {
        base.OnInit();
        _page = Child<UICommonBind>("Img_Bg");
        _steps = Child("SecondView").Add<AchievementSteps>();
        _steps.Init();
        BindButton(_page.Get<Button>("Btn_Close"), HideSelf);
        BindButton(_page.Get<Button>("Btn_Award"), () =>
        {
            if (AchievePointAwardData.GetPointAwardList() is { Count: > 0 })
                _steps.Open();
        });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        Listeners.Add(role, "AchievePoint", OnPointsChange, now: true);
        Follow(ShowAnew, role.achivementRecordData);
        mainTypeList = AchieveItemData.GetMainTypeList() ?? [];
        mainTypeList.Sort();
        // The list is sorted by now, so the lowest kind is chosen: of 3, 1, 2 it is 1. ShowAnew
        // reads both fields, so it has to come after this.
        curSelectTog = mainTypeList.Count > 0 ? mainTypeList[0] : NoKind;
        ShowAnew();
    }

    protected override void OnLeave()
    {
        _steps.Close();
        curSelectTog = NoKind;
    }

    void OnPointsChange(IGameSceneObject? role)
    {
        if (role is null)
            return;
        AchievementSteps.ShowProgress(_page);
        if (_steps.IsOpened)
            _steps.Refresh();
    }

    /// <summary>
    /// Fills the tabs too, not just the rows, because each tab learns only from its arguments
    /// whether it is the chosen one.
    /// </summary>
    void ShowAnew()
    {
        _page.Get<LoopList>("UILVScroll_01")!.Show(mainTypeList, (AchievementTab tab, int kind) => tab.Open([kind, kind == curSelectTog, (Action)(() => Choose(kind))]));
        _page.Get<LoopList>("UILVScroll_02")!.Show(InOrder(), static (AchievementItem row, AchieveItemTpl achievement) => row.Open([achievement]), of: curSelectTog);
    }

    void Choose(int kind)
    {
        curSelectTog = kind;
        ShowAnew();
    }

    /// <summary>
    /// Sorted by the rank of the record's state, then by ID, so rows of equal rank keep a fixed
    /// order. An achievement without a record ranks as state 0, and a kind without rows gives an
    /// empty list.
    /// </summary>
    List<AchieveItemTpl> InOrder() =>
    [
        .. (AchieveItemData.GetAchieveItemsByMainType(curSelectTog) ?? [])
            .OrderBy(static row => AchievementRules.Rank(Role?.GetAchivementRecordItem(row.ID)?.state ?? 0)).ThenBy(static row => row.ID),
    ];
}

/// <summary>A kind of achievements. Opened with the kind, whether it is the chosen one, and what a click does.</summary>
public sealed class AchievementTab : SubPanelLogic
{
    public override void OnOpen(Args? args)
    {
        // The arguments must match in number, order and type, or the tab stays as it was.
        if (args is not [int kind, bool isChosen, Action choose])
            return;
        foreach (var label in (string[])["OutText", "InText"])
            Write(label, GetString(kind, StringType.AchieveMainTypeName));
        Show("OutText", !isChosen);
        Show("Chosen", isChosen);
        Show("RedPoint", Role?.achivementRecordData.HasAwardByType(kind) == true);
        BindButton(Get<Button>(), choose, ButtonAniType.none);
    }
}

/// <summary>An achievement in the list. Opened with its row.</summary>
public sealed class AchievementItem : SubPanelLogic
{
    readonly RewardCells _cells = new();

    public override void OnOpen(Args? args)
    {
        if (args is not [AchieveItemTpl row])
            return;
        Write("Tex_AchievementName", GetString(row.ID, StringType.AchieveName));
        Write("Tex_AchievementFactor", GetString(row.ID, StringType.AchieveDec));
        ShowReward(row);
        var record = Role?.GetAchivementRecordItem(row.ID);
        if (record is null)
            LogHelper.ErrorFormat("[AchievementRecordItem] is null, id : {0}", row.ID);
        // Without a record this gives 0 of 1: the progress shows and both buttons stay hidden, so
        // record! below is reached only when there is a record. At 5 of 5 the progress hides and
        // the state decides between the buttons.
        var (done, all) = (record?.process ?? 0, record?.totalProcess ?? 1);
        var progress = Child<Text>("Tex_AchievementJinDu");
        progress.sceneObject.SetActive(done != all);
        progress.text = $"{UtilTools.ConvertNumber(done)}/{UtilTools.ConvertNumber(all)}";
        Show("Btn_Style1", done == all && record!.IsReady);
        Show("Btn_Style2", done == all && record!.state == (int)ACHIEVEMENT_STATE_TYPE.ACHIEVEMENT_STATE_TYPE_FINISHED);
        BindButton(Child<Button>("Btn_Style1"), () => MessageHandler.GetAchievementAward(row.ID), rest: 1);
    }

    void ShowReward(AchieveItemTpl row)
    {
        // The row can be opened again for another achievement, whose cells would otherwise join
        // the earlier ones.
        _cells.Clear();
        var reward = AchieveAwardData.GetTpl(row.RewardID);
        Write("Image", reward?.Point.ToString() ?? "");
        foreach (var piece in reward is null ? [] : UtilsItem.ConvertToList(reward.PackageID, 1, 1, 1, 1))
            _cells.Add(piece, Child("AwardParent").transform, named: false);
    }

    protected override void OnLeave() => _cells.Clear();
}
