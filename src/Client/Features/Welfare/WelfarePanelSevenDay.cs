/*
 * Shows a row of day cells, the rewards of one day, and one of them large as an item or a model.
 * Draw is the centre: it picks the day, opens the cells, calls ShowDay if the day is another than
 * before, and sets the button by its state. A tap on a cell comes back through Choose and fixes
 * the day in _day; a taken gift comes through MoveOn, which frees it again. OnLeave gives back the
 * cells, the rewards and the model.
 */
using static Vela.Client.AssemblerControl;

namespace Vela.Client;

/// <summary>The page "Seven days": a gift for each of the first days on which the role plays. One part of the chosen day's is shown large.</summary>
public sealed class WelfarePanelSevenDay : SubPanelLogic
{
    /// <summary>
    /// Days is the number of cells, item_Day1 to item_Day7. AnyJob is a class limit that counts
    /// like 0: the item fits whatever job the role has.
    /// </summary>
    const int Days = 7, PlaceOnStage = 9, AnyJob = 12345;

    readonly SevenDayItem[] sevenDayItems = new SevenDayItem[Days];
    readonly RewardCells _rewards = new(), _special = new();
    OneRequest _claim;
    /// <summary>0 for the next to take; the one whose gifts are shown.</summary>
    int _day, _shown;

    public override void OnInit()
    {
        for (var i = 0; i < Days; i++)
        {
            sevenDayItems[i] = Child<SevenDayItem>($"item_Day{i + 1}");
            sevenDayItems[i].Init();
        }
        BindButton(Child<Button>("btn_GetReward"), () =>
        {
            // The state is read at the tap, and the claim is begun for the shown day, so that
            // MoveOn can end it for that same day.
            if (Role?.GetSevenDayState(_shown) == WelfareState.canGetReward && _claim.Begin(_shown))
                MessageHandler.OnRequestSevenDayReward(_shown);
        });
    }

    public override void OnOpen(Args? args)
    {
        (_day, _shown) = (0, 0);
        // _shown is 0 by now, so the first Draw runs ShowDay and rebuilds what OnLeave cleared.
        // Only the records go through MoveOn; a new login day just redraws and keeps the chosen
        // day.
        Follow(MoveOn, Role?.sevenDayRecordData);
        Follow(Draw, Role?.ChangesOf("LoginDays"));
        Draw();
    }

    protected override void OnLeave()
    {
        foreach (var day in sevenDayItems)
            day.Hide();
        _rewards.Clear();
        HideSpecial();
    }

    /// <summary>When a gift was taken, the next one has its turn.</summary>
    void MoveOn()
    {
        // The choice is dropped only if the shown day now counts as taken and End confirms the
        // claim for it. Any other change of the records leaves the player on the day that he
        // chose.
        if (Role?.GetSevenDayState(_shown) == WelfareState.HasGotReward && _claim.End(_shown))
            _day = 0;
        Draw();
    }

    void Draw()
    {
        if (Role is not { } role || seven_day_loginData.All is not { Length: > 0 } days)
            return;
        // A chosen day wins. Otherwise it is the first row that can be taken or that is due at the
        // next login, and failing that the last. With 3 login days and day 3 open, day 3 is shown;
        // once it is taken, day 4; with all 7 taken after 7 logins, day 7.
        var shown = (_day > 0 ? seven_day_loginData.GetTpl(_day) : Array.Find(days, day => role.GetSevenDayState(day.ID) == WelfareState.canGetReward || day.ID == role.mLoginDays + 1)) ?? days[^1];
        for (var i = 0; i < Math.Min(Days, days.Length); i++)
        {
            sevenDayItems[i].Open([new SevenDayParam(days[i], role.GetSevenDayState(days[i].ID)) { onClick = Choose }]);
            // Must follow Open, because the cell's OnOpen sets IsSelect to false.
            sevenDayItems[i].IsSelect = days[i] == shown;
        }
        // Rewards and model are loaded only for another day; a mere change of state updates just
        // the button and texts below.
        if (_shown != shown.ID)
            ShowDay(shown);
        var state = role.GetSevenDayState(shown.ID);
        Child<Button>("btn_GetReward").ShowReady(state == WelfareState.canGetReward);
        Show("btn_GetReward", state != WelfareState.HasGotReward);
        Show("btn_HasGetReward", state == WelfareState.HasGotReward);
        Show("redPoint", state == WelfareState.canGetReward);
        // Days still to come: day 5 after 3 login days gives 2.
        Write("txt_When", state == WelfareState.UnGetReward ? Local("SevenDayWhen", shown.ID - role.mLoginDays) : "");
    }

    void Choose(SevenDayItem item)
    {
        _day = item.data!.dayIndex;
        _claim.End(_day); // he wants to see this one, whatever he asked for before
        Draw();
    }

    void ShowDay(seven_day_loginTpl day)
    {
        _shown = day.ID;
        Write("txt_CurDay", Local("SevenDay", day.ID));
        _rewards.Clear();
        foreach (var reward in UtilsItem.ConvertToListWithJob(day.RewardID, 1, 1, 1, 1))
            _rewards.Add(reward, Child("root_Rewards").transform);
        HideSpecial();
        // An entry in sRewardItem decides for the item page; without one the model page is used.
        var isItem = day.sRewardItem.Length > 0;
        Show("page_Item", isItem);
        Show("page_Model", !isItem);
        if (!isItem)
        {
            Instance.Get<AssemblerControl>()?.LoadUIModel(LoadModelEnum.Welfare, LEVELSTAGE, PlaceOnStage, Child<UISceneBox>("box_Special"), ModelOf(day, Role!.job), null, isChangeRot: true);
            Write("txt_SpecialName2", GetString(day.ID, StringType.SevenDayName));
        }
        else if (UtilsItem.ConvertItemToList(day.sRewardItem).Find(static item => item.itemInfo is { iClasslimit: 0 or AnyJob } || item.itemInfo?.iClasslimit == Role!.job) is { } special)
        {
            _special.Add(special, Child("item_Special").transform, named: false);
            Write("txt_SpecialName1", UtilsItem.GetColorName(special.itemInfo));
        }
    }

    /// <summary>
    /// A ResourceId other than 0 is the model itself; with 0 the model is put together from the
    /// fashion's parts for the job.
    /// </summary>
    static string ModelOf(seven_day_loginTpl day, int job) => day.ResourceId != 0 ? day.ResourceId.ToString() : PartsFor(day.sFashion, job);

    /// <summary>
    /// Clears both kinds, so ShowDay and OnLeave needn't know whether an item or a model was shown.
    /// </summary>
    void HideSpecial()
    {
        _special.Clear();
        Instance.Get<AssemblerControl>()?.DestoryUIModel(Child<UISceneBox>("box_Special"), LoadModelEnum.Welfare, destroyRoot: true);
    }
}

/// <summary>One of the days.</summary>
public sealed class SevenDayParam(seven_day_loginTpl day, WelfareState state)
{
    public delegate void ClickCallBack(SevenDayItem item);

    public int dayIndex => day.ID;
    public int rewardID => day.RewardID;
    public int ResourceID => day.ResourceId;
    public string FashionID => day.sFashion;
    public string RewardItemID => day.sRewardItem;
    public WelfareState state { get; set; } = state;
    public ClickCallBack? onClick { get; init; }
}

/// <summary>Its cell, with the first thing that it brings. Opened with a <see cref="SevenDayParam"/>.</summary>
public sealed class SevenDayItem : ChoiceItem
{
    NormalItem? rewardItem;
    int _shownReward;

    public SevenDayParam? data { get; private set; }
    public List<PackDataViewBaseItem> rewards { get; private set; } = [];
    public PackDataViewBaseItem? specialReward => rewards.FirstOrDefault();

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Day"), () => data?.onClick?.Invoke(this));
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [SevenDayParam param, ..])
            return;
        data = param;
        IsSelect = false;
        Write("txt_Day", Local("SevenDay", param.dayIndex));
        // The icon is replaced only when the reward differs. OnLeave has to come first: it gives
        // back the old icon and also sets _shownReward to 0, which would wipe a value stored
        // before it.
        if (_shownReward != param.rewardID)
        {
            OnLeave();
            _shownReward = param.rewardID;
            rewards = UtilsItem.ConvertToListWithJob(param.rewardID, 1, 1, 1, 1);
            // The icon covers the same tap as the cell. Its handler reads data when tapped, so an
            // icon that is kept still reports the day opened last.
            if (specialReward is { itemInfo: { } first } && (rewardItem = UIManager.CreateNormalItem(first, specialReward.StackNumber, () => data?.onClick?.Invoke(this))).Alive() is { } cell)
                cell.transform.AttachTo(Child("item_Reward").transform);
        }
        SetState(param.state);
    }

    /// <summary>
    /// Needs data from an earlier OnOpen, and writes the state back into it. States other than open
    /// or taken show the name of the first reward.
    /// </summary>
    public void SetState(WelfareState state)
    {
        data!.state = state;
        Show("redPoint", state == WelfareState.canGetReward);
        Write("txt_State", state switch
        {
            WelfareState.canGetReward => Local("216"),
            WelfareState.HasGotReward => Local("73"),
            _ => UtilsItem.GetColorName(specialReward?.itemInfo),
        });
    }

    protected override void OnLeave()
    {
        UIManager.RecycleNormalItem(rewardItem);
        (rewardItem, _shownReward) = (null, 0);
    }
}
