/*
 * Draws the calendar and sends the requests to sign a day or make up for one. OnOpen subscribes,
 * asks the server for the day that can be signed and for the make-up times, and draws a first
 * calendar without them. OnSignInfo brings the day and draws again, as do changes of the records.
 * ShowSignItems gives each cell its state and the page's Sign as a callback, so the cells and the
 * button share one request. The cell itself decides what a tap does.
 */
using static Vela.Client.WelfareState;

namespace Vela.Client;

/// <summary>The page "Sign in": a calendar of the month. Today can be signed, and a missed day be made up for, at first for nothing and then for gold.</summary>
public sealed class WelfarePanelSign : SubPanelLogic
{
    /// <summary>The day that the server lets sign; 0 until it has told, or for none.</summary>
    int _canSign;
    /// <summary>
    /// Tells "no answer yet" from an answer of 0. Until it is true StateOf offers no day to sign or
    /// make up for.
    /// </summary>
    bool _isKnown;
    OneRequest _sign;

    public override void OnInit()
    {
        BindButton(Child<Button>("CommonTips_Sign"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["Sign"]));
        BindButton(Child<Button>("btn_Take"), () => Sign(0, _canSign));
    }

    /// <summary>The button and the day itself ask for the same, and only once.</summary>
    void Sign(int type, int day)
    {
        // Type 0 signs a day and 1 makes up for a missed one; Begin gets only the day.
        if (_sign.Begin(day))
            MessageHandler.OnRequestSign(type, day);
    }

    public override void OnOpen(Args? args)
    {
        (_canSign, _isKnown) = (0, false);
        if (Role is not { } role)
            return;
        role.signInfoCallBack += OnSignInfo;
        // Removes the handler from the same role object that it was added to, even if Role is
        // another one by then.
        Listeners.AtEnd(() => role.signInfoCallBack -= OnSignInfo);
        Follow(ShowSignItems, role.signRecData, role.ChangesOf("FillCheckTimes"), role.ChangesOf("CumulativeDay"));
        // Asked only after subscribing, so the answers find their listeners.
        MessageHandler.OnRequestSignInfo();
        MessageHandler.OnRequestReSignTimes();
        ShowSignItems();
    }

    void OnSignInfo(int days, int canSign)
    {
        (_canSign, _isKnown) = (canSign, true);
        ShowSignItems();
    }

    void ShowSignItems()
    {
        var today = UtilTools.GetLocalDataTime();
        if (Role is not { } role || TemplateManager.GetTemplateData<signinData>()?.GetCurMonthSignData(today.Year, today.Month) is not { } days)
            return;
        Write("txt_Month", Local($"Month{today.Month}"));
        Write("txt_DayTime", role.CumulativeDay.ToString());
        Write("txt_SignTime", role.curFillCheck.ToString());
        // A redraw ends the pending request, so the new cells can ask again.
        _sign.End();
        var cells = days.ConvertAll(day => new SignUpParam(day.Day, day.RewardID, day.VipMultiLevel, StateOf(day.Day)));
        Child<LoopList>("scroll_SignItem").Show(cells, (SignUpItem cell, SignUpParam day) => cell.Open([day, (Action<int, int>)Sign]));
        Show("btn_Take", cells.Exists(static day => day.state == canGetReward));

        // The order matters: a record beats everything, then comes the wait for the server. On the
        // 10th with _canSign 10, an unsigned 8th can be made up for, the 10th signed, and the 11th
        // must wait. With _canSign 0, an unsigned 10th waits too, since only earlier days can be
        // made up for.
        WelfareState StateOf(int day) => role.signRecData.HasKey(day) ? HasGotReward : !_isKnown ? UnGetReward : day == _canSign ? canGetReward : day < today.Day ? canFillReward : UnGetReward;
    }
}

/// <summary>A day of the calendar.</summary>
public sealed record SignUpParam(int day, int award, int VipMultiLevel, WelfareState state)
{
    /// <summary>
    /// Looked up once when the record is made; null if the reward has no items.
    /// </summary>
    readonly PackDataViewBaseItem? _first = UtilsItem.ConvertToList(award, 1, 1, 1, 1).FirstOrDefault();

    /// <summary>What stands for the reward; none for one without items.</summary>
    public ItemInfo? iteminfo => _first?.itemInfo;
    public string rewardID => iteminfo?.strID ?? "";
    /// <summary>
    /// ExpNumber goes before StackNumber unless it is 0: 5000 and 1 give 5000, while 0 and 3 give
    /// 3.
    /// </summary>
    public long rewardNum => _first is null ? 0 : _first.ExpNumber != 0 ? _first.ExpNumber : _first.StackNumber;
}

/// <summary>Its cell. A tap signs the day, makes up for it, or tells what it brings.</summary>
public sealed class SignUpItem : SubPanelLogic
{
    NormalItem? item_Reward;
    Action<int, int>? _sign;

    public SignUpParam? data { get; private set; }

    public override void OnInit()
    {
        BindButton(Child<Button>("btn_Day"), OnClick);
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [SignUpParam day, Action<int, int> sign, ..])
            return;
        (data, _sign) = (day, sign);
        // The cell may have held another day: its icon is given back before a new one is made, or
        // it would stay under root_Reward.
        OnLeave();
        Write("txt_Day", day.day.ToString());
        Write("txt_Name", UtilsItem.GetColorName(day.iteminfo));
        Show("mark_signed", day.state == HasGotReward);
        Show("mark_fill", day.state == canFillReward);
        foreach (var child in (ReadOnlySpan<string>)["mark_Cur", "redPoint"])
            Show(child, day.state == canGetReward);
        Show("mark_vip", day.VipMultiLevel > 1);
        // Level 3 takes the icon "welfare_welfare_v3"; levels below 2 have no mark and load none.
        if (day.VipMultiLevel > 1)
            BindIcon(Child<UIImage>("mark_vip"), $"welfare_welfare_v{day.VipMultiLevel}");
        if (day.iteminfo is { } info && (item_Reward = UIManager.CreateNormalItem(info, day.rewardNum, OnClick)).Alive() is { } cell)
            cell.transform.AttachTo(Child("root_Reward").transform);
    }

    protected override void OnLeave()
    {
        UIManager.RecycleNormalItem(item_Reward);
        item_Reward = null;
    }

    /// <summary>
    /// Serves both the cell's button and the reward icon. A missed day costs nothing while
    /// curFillCheck is above 0; after that the box asks for gold. Days that are signed or still to
    /// come only show the item's tip.
    /// </summary>
    void OnClick()
    {
        if (data is not { } day || Role is not { } role)
            return;
        if (day.state == canGetReward)
            _sign?.Invoke(0, day.day);
        else if (day.state == canFillReward && role.curFillCheck > 0)
            _sign?.Invoke(1, day.day);
        else if (day.state == canFillReward)
        {
            // Read once, so the price in the question is the one checked against the gold.
            var price = GameConfigManager.GetIntVal("SignInSpend");
            SystemPrompt.ShowMsgBox("", Local("SignInSpend", price), PromptType.Style.CANCEL_OK, _ =>
            {
                // Role is read anew because the answer comes later than the tap; the day stays the
                // one that was tapped.
                if (Role?.HaveEnoughMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, price, jumpTo: true, null, showTip: true) == true)
                    _sign?.Invoke(1, day.day);
            }, sureText: "573");
        }
        else if (day.iteminfo is not null)
            Instance.Get<ShowTip>()!.ShowItemTip(day.iteminfo, ShowTip.OpenType.None);
    }
}
