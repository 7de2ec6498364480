/*
 * Fills the rows of the bounty lists and rankings from the data they are opened with, and keeps
 * the time in the bounty rows current. A bounty row's OnOpen stores its parameter, writes the
 * texts, binds the buttons and ends with CountDown, which starts a timer through
 * WantedPanel.AddRepeat and draws the time. When the timer fires, TimeHandler draws again and sets
 * the next one, until no time is left. The parameter must be stored before CountDown, since
 * SecondsLeft reads it. On the board and among the player's own bounties, the chosen one is
 * remembered by id in static fields, so its mark survives when rows are filled anew.
 */
namespace Vela.Client;

/// <summary>A bounty in a list, with the time that it has left.</summary>
public abstract class BountyRow : SubPanelLogic
{
    protected const float ClickRest = .8f;

    /// <summary>
    /// Name of the timer this row counts with, null once it has stopped. TimeHandler compares it to
    /// tell its own calls from late ones for a bounty that the row showed before.
    /// </summary>
    string? _timer;

    /// <summary>
    /// Implementations ask the data at each call and give 0 while none are stored, which counts as
    /// time up.
    /// </summary>
    protected abstract long SecondsLeft { get; }
    protected abstract void ShowTime();

    /// <summary>Shows the time, and again whenever it reads otherwise. The timer has the name of the bounty: others may have begun in the same second.</summary>
    protected void CountDown(string key, string order)
    {
        // A reused row may still count for its former bounty. That timer has to go before _timer
        // is overwritten, or its name would be lost and nothing here could destroy it.
        StopCounting();
        _timer = $"{key}{order}";
        // With no time left there is no timer, but the row is still drawn once.
        if (SecondsLeft > 0)
            WantedPanel.AddRepeat(_timer, SecondsLeft, TimeHandler);
        ShowTime();
    }

    /// <param name="args">What is left, and the timer's name.</param>
    public void TimeHandler(Args? args)
    {
        // Drops calls for another bounty's timer and for a row that is no longer alive. The first
        // argument is passed over, because SecondsLeft is asked again.
        if (args is not [_, string timer] || timer != _timer || !this.IsAlive())
            return;
        ShowTime();
        // The gap to the next change varies, so the timer is set anew after each call: with 120
        // seconds left it is 1 second, with 119 it is 59. At 0 AddRepeat destroys the timer
        // instead.
        WantedPanel.AddRepeat(timer, SecondsLeft, TimeHandler);
    }

    void StopCounting()
    {
        if (_timer is not null)
            TimerManager.Destroy(_timer);
        _timer = null;
    }

    protected override void OnLeave() => StopCounting();
}

/// <summary>A bounty on the board. Opened with a <see cref="WantedItemParam"/> and its place.</summary>
public sealed class WantedItem : BountyRow
{
    public sealed class WantedItemParam
    {
        public WantedItemData? data;
        public Action? action, detailAction;
    }

    const string key = " WantedItemUpdateTime";

    /// <summary>The one whose details the player has seen last.</summary>
    static string curData = "";
    static WantedItem? curItem;

    WantedItemParam _param = new();

    protected override long SecondsLeft => _param.data?.GetRemainTime() ?? 0;

    public override void OnOpen(Args? args)
    {
        // A wrong number of arguments is logged; the right number with a wrong type or without
        // data leaves the row as it was, silently.
        if (args is not { Length: 2 })
        {
            LogHelper.Warning("Dont have param!    WantedItem.Open ");
            return;
        }
        if (args is not [WantedItemParam { data: { } order } param, _])
            return;
        _param = param;
        WriteAt("Name", order.targetName);
        WriteAt("Award/Num", order.award.ToString());
        WriteAt("pulisherName", Local("WantedItem_Publisher", order.pulisherName));
        BindIcon(ChildAt<UIImage>("Job"), UtilTools.GetJobIconSpriteName(order.targetJob));
        BindButton(Get<Button>(), () =>
        {
            // The former row may be gone by now, hence Alive. It is unmarked before this one is
            // marked, so that a click on the row already chosen leaves it marked.
            curItem.Alive()?.Mark(false);
            (curData, curItem) = (order.uID, this);
            Mark(true);
            param.detailAction?.Invoke();
        }, ButtonAniType.none, coolTime: ClickRest);
        var get = ChildAt<Button>("Get");
        BindButton(get, param.action, coolTime: ClickRest);
        // Get works only for a localState of 1. The panel sets 0 for a bounty that is in the
        // player's hunt record, and the button then gets a text through ShowOver.
        get.interactable = order.localState == 1;
        get.ShowOver(null);
        WriteAt("Get/GetText", Local("WantedPanel_Get"));
        get.ShowOver(order.localState == 1 ? null : Local("WantedPanel_Get1"));
        // The row that now shows the chosen bounty takes over as curItem, so that the next click
        // unmarks this row and not the one that showed it before.
        Mark(order.uID == curData);
        if (order.uID == curData)
            curItem = this;
        // Comes after the Get button is set up: ShowTime turns the button off when the time is up,
        // and setting it by localState afterwards could turn it on again.
        CountDown(key, order.uID);
    }

    void Mark(bool on) => ChildAt("Select").SetActive(on);

    protected override void ShowTime()
    {
        WriteAt("ReamainTime/Time", BountyTime.Text(SecondsLeft, BountyTime.OnBoard));
        if (SecondsLeft < 1)
            ChildAt<Button>("Get").interactable = false;
    }
}

/// <summary>A bounty that the player has set. Opened with a <see cref="MyWantedItemParam"/>.</summary>
public sealed class MyWantedItem : BountyRow
{
    public sealed class MyWantedItemParam
    {
        /// <summary>Gets the bounty's id.</summary>
        public delegate void callargs1(string uid);

        public MyWantedItemData? data;
        /// <summary>Gets by how much the reward grows.</summary>
        public Action<int>? addFunc;
        public callargs1? getFunc, detailFunc;
    }

    const string key = "MyWantedItemUpdataTime";

    /// <summary>The one that the player has chosen.</summary>
    static string activeData = "";
    static MyWantedItem? activeItem;

    MyWantedItemParam _param = new();

    protected override long SecondsLeft => _param.data?.GetRemainTime() ?? 0;

    public override void OnOpen(Args? args)
    {
        if (args is not [MyWantedItemParam { data: { } order } param])
            return;
        _param = param;
        WriteAt("Name", order.targetName);
        WriteAt("Accept/Num", order.receiveNum.ToString());
        WriteAt("Award/Num", UtilsProp.GetBigNum(order.awardNum));
        BindIcon(ChildAt<UIImage>("Job"), UtilTools.GetJobIconSpriteName(order.job));
        BindButton(Get<Button>(), () =>
        {
            param.detailFunc?.Invoke(order.uID);
            activeItem.Alive()?.Mark(false);
            (activeData, activeItem) = (order.uID, this);
            Mark(true);
        }, ButtonAniType.none);
        Mark(order.uID == activeData);
        if (order.uID == activeData)
            activeItem = this;
        CountDown(key, order.uID);
    }

    void Mark(bool on) => ChildAt("Select").SetActive(on);

    protected override void ShowTime() => UpdateButtonAndTime();

    /// <summary>
    /// Combines the server's state with the clock. A bounty that is still Running but has 0 seconds
    /// left is drawn as OutTime, and its button then settles it through getFunc instead of asking
    /// for more gold. The timer gets here through ShowTime, so the switch needs no message from the
    /// server.
    /// </summary>
    public void UpdateButtonAndTime()
    {
        if (_param.data is not { } order)
            return;
        var isRunning = order.state == MyWantedItemData.Running && SecondsLeft > 0;
        var state = order.state switch
        {
            MyWantedItemData.Running => isRunning ? "Add" : "OutTime",
            MyWantedItemData.Completed => "Complete",
            MyWantedItemData.OutOfTime => "OutTime",
            _ => "",
        };
        // For a state that is not known here, the texts and the button keep what they had.
        if (state.Length == 0)
        {
            LogHelper.Error("Wrong MyWanted Task State ");
            return;
        }
        WriteAt("Time", isRunning ? BountyTime.Text(SecondsLeft, BountyTime.OfPlayer) : Local($"MyWantedItem_Time_{state}"));
        WriteAt("Button/ButtonText", Local($"MyWantedItem_Button_{state}"));
        // Bound at each redraw, because the action holds the isRunning of that redraw.
        BindButton(ChildAt<Button>("Button"), () =>
        {
            if (isRunning)
                AskForMore();
            else
                _param.getFunc?.Invoke(order.uID);
        }, coolTime: ClickRest);
    }

    void AskForMore()
    {
        // Without a setting the least amount is 0. The player must own that much to be asked at
        // all; the amount typed in is checked by addFunc.
        var least = WantedConfigData.GetIntConfig("MinAddReward", 0);
        if (Role is not { } role || !role.HaveEnoughMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, least, jumpTo: true, completeCallBack: null, showTip: true))
            return;
        const int longest = 9;
        var gold = role.moneyData.MGold;
        // The upper limit is the gold owned, capped so that the cast to int cannot overflow:
        // 3,000,000,000 becomes 2,147,483,647.
        SystemInputPrompt.ShowIntInput(Local("MyWantedItem_AddPanel_Title"), Local("MyWantedItem_AddPanel_Content", WantedConfigData.GetConfig("MinAddReward"), gold), longest, _param.addFunc,
            minNum: least, maxNum: (int)Math.Min(gold, int.MaxValue));
    }
}

/// <summary>Whom the player hunts. Opened with a <see cref="MyRewardDataParam"/>.</summary>
public sealed class MyRewardItem : BountyRow
{
    public sealed class MyRewardDataParam
    {
        public MyRewardItemData? data;
        public Action? detailFunc, callPublisherFunc, giveUpFunc;
        /// <summary>Goes where the hunted one is.</summary>
        public Action? followFunc;
    }

    const string key = "MyRewardItemUpdataTime";

    MyRewardDataParam _param = new();

    protected override long SecondsLeft => _param.data?.GetRemainTime() ?? 0;

    public override void OnOpen(Args? args)
    {
        if (args is not [MyRewardDataParam { data: { } order } param])
            return;
        _param = param;
        WriteAt("Name", order.targetName);
        WriteAt("Accept/Num", order.reciveNum.ToString());
        WriteAt("Award/Num", order.award.ToString());
        WriteAt("PublisherName", order.publisherName);
        BindIcon(ChildAt<UIImage>("Job"), UtilTools.GetJobIconSpriteName(order.targetJob));
        BindButton(ChildAt<Button>("ChatToPublisher"), param.callPublisherFunc);
        BindButton(ChildAt<Button>("GiveUp"), param.giveUpFunc, coolTime: ClickRest);
        BindButton(ChildAt<Button>("Detial"), param.detailFunc, coolTime: ClickRest);
        // Hidden while there is no panel to show a player in, since LookAt would then do nothing.
        ChildAt<Button>("Detial").sceneObject.SetActive(WantedPanel.CanLook);
        BindButton(ChildAt<Button>("Follow"), param.followFunc, coolTime: ClickRest);
        CountDown(key, order.uid);
    }

    protected override void ShowTime() => UpdateTime();

    public void UpdateTime() => WriteAt("Time", BountyTime.Text(SecondsLeft, BountyTime.OfPlayer));
}

/// <summary>What a row of either ranking says.</summary>
public sealed class WantedRankItemParam
{
    public string name = "";
    public int job, times, money;
}

/// <summary>A place in a ranking. Opened with a <see cref="WantedRankItemParam"/> and its number.</summary>
public sealed class WantedRankItem : SubPanelLogic
{
    public override void OnOpen(Args? args)
    {
        // The place arrives as finished text, counted from 1 by the ranking panel. As on the
        // board, only a wrong number of arguments is logged.
        if (args is not { Length: 2 })
        {
            LogHelper.Warning("Wrong Data!  WantedRewadItem.Open");
            return;
        }
        if (args is not [WantedRankItemParam param, string place])
            return;
        WriteAt("Text_Index", place);
        WriteAt("Name/Text", param.name);
        WriteAt("Text_Time", param.times.ToString());
        WriteAt("Award/Text", UtilsProp.GetBigNum(param.money));
        BindIcon(ChildAt<UIImage>("Job"), UtilTools.GetJobIconSpriteName(param.job));
    }
}
