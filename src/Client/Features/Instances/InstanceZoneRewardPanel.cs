namespace Vela.Client;

/// <summary>
/// How an adventure ended, and what it brought; after a few seconds the role is back where it came from. Opened with an <see cref="InstanceZoneRewardPanelParam"/>,
/// and maybe a reward and a grade.
/// </summary>
public sealed class InstanceZoneRewardPanel : PanelLogic
{
    const string Timer = "InstanceRewardTimer", Experience = "110000000", Copper = "CapitalCopper";
    const int Won = 0, WonSound = 50, LostSound = 51, SecondsToLook = 5, QualityOfColour = 10;

    /// <summary>Something that was earned. Of experience there can be much.</summary>
    public readonly record struct MItemInfo(ItemInfo? Info, long Num);

    static readonly string[] GradeSigns = ["img_jiesuan_s", "img_jiesuan_a", "img_jiesuan_b", "img_jiesuan_c", "img_jiesuan_d"];

    InstanceZoneRewardPanelParam data = new();
    int rewardId;

    /// <summary>It ended while the line was down: there is no way to go back.</summary>
    static bool IsBack => GameSceneManager.bInNormalScene();

    protected override bool ComesByItself => true;
    public override Button? EnterButton => Child<Button>("btn_Continue");

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Continue"), OnContinue, coolTime: 3);
    }

    public override void PlayOpenAnimation() => Child("TweenRoot").transform.Settle();

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [InstanceZoneRewardPanelParam result, ..])
            return;
        (data, rewardId) = (result, showParams is [_, int reward, ..] ? reward : 0);
        UIManager.GetPanelScript<PlayerMainPanel>()?.LeaveClockToResult();
        ShowGrade(showParams is [_, _, int grade] ? grade : null);
        SoundControl.PlayUIAudio(data.isWin == Won ? WonSound : LostSound);
        Show("page_Win", data.isWin == Won);
        Show("page_Fail", data.isWin != Won);
        ShowFinds(Finds());
        if (data.insType != (int)SingleCoppyType.TeamExp) // the end itself tells what was learned
            Follow(ShowLateFinds, Role?.singleCoppyDropRecordData, Role?.teamInsDropRecordData);
        Show("ExpPart", data.insType == (int)SingleCoppyType.TeamExp);
        Write("Txt_Exp", UtilTools.ConvertNumber(data.expRate));
        Write("ExpRank", data.expRank > 0 ? Local("336", data.expRank + "%") : "");
        Child<Button>("btn_Continue").sceneObject.FindChild<Text>("Text")!.text = Local(IsBack ? "573" : "GoBack");
        Write("txt_countDown", "");
        if (!IsBack)
            TimerManager.CountDown(Timer, SecondsToLook, OnTick);
    }

    void ShowGrade(int? grade)
    {
        Show("page_Grade", grade is not null);
        var sign = grade is { } earned ? GradeSigns.ElementAtOrDefault(earned) : null;
        Show("img_Grade", sign is not null);
        if (sign is not null)
            BindRawImage(Child<UIRawImage>("img_Grade"), sign, bSetNativeSize: false);
    }

    List<MItemInfo> Finds() =>
        rewardId != 0 ? [.. UtilsItem.ConvertToListWithJob(rewardId, 1, 1, 1, 1).Select(static item => new MItemInfo(item.itemInfo, item.ExpNumber != 0 ? item.ExpNumber : item.StackNumber))]
        : (SingleCoppyType)data.insType switch
        {
            SingleCoppyType.TeamExp => [Find(Experience, ExpRaidPanel.CurExpNum, 0, 0)],
            SingleCoppyType.CopperCoppy => Role?.singleCoppyDropRecordData.GetItem(Copper) is { } copper ? [Find(copper.itemId, copper.num, 0, 0)] : [],
            SingleCoppyType.TeamMarry => [.. Role?.teamInsDropRecordData.GetData().Values.Select(static drop => Find(drop.itemID, drop.itemNum, drop.itemColor, drop.itemStar)) ?? []],
            _ => [.. Role?.singleCoppyDropRecordData.GetData().Values.Select(static drop => Find(drop.itemId, drop.num, drop.color, drop.star)) ?? []],
        };

    void ShowFinds(List<MItemInfo> found)
    {
        Child<ItemRow>("root_Rewards").Show([.. found.Select(static find => new PackDataViewBaseItem { itemInfo = find.Info, stackNumber = int.CreateSaturating(find.Num), expNumber = find.Num, ratio = 0 })]);
        Show("NothingFound", found.Count == 0);
    }

    /// <summary>The last blow's may be told after the end. When all of them are cleared, what shows was found all the same.</summary>
    void ShowLateFinds()
    {
        if (Finds() is { Count: > 0 } found)
            ShowFinds(found);
    }

    /// <summary>Gear has its colour and stars where other things have their number.</summary>
    static MItemInfo Find(string item, long count, int colour, int star) => new(UtilsItem.GetItemInfo(UtilsItem.GetItemStr(item), colour * QualityOfColour + star), count);

    void OnTick(int left)
    {
        Write("txt_countDown", Local("174", left));
        if (left == 0)
            OnContinue();
    }

    void OnContinue()
    {
        TimerManager.Destroy(Timer);
        if (IsBack)
            HideSelf();
        else
            MessageHandler.OnRequestLeaveInstanceZone();
    }

    protected override void OnLeave() => TimerManager.Destroy(Timer);
}
