namespace Vela.Client;

/// <summary>One of the things for which a team rolls.</summary>
public sealed class RollItemParam
{
    public const int Undecided = -1, GivenUp = 0;

    public int index;
    public string itemID = "";
    /// <summary>Shown as the number of things.</summary>
    public int color;
    /// <summary>The points, or one of the constants.</summary>
    public int rollNum = Undecided;
}

public sealed class RollPanelParam
{
    public Dictionary<int, RollItemParam> items = [];
    /// <summary>Seconds.</summary>
    public int countDownTime;
}

/// <summary>The team rolls for what was found. Opened with a <see cref="RollPanelParam"/>; what comes of it, <see cref="Refresh"/> is told.</summary>
public sealed class RollPanel : PanelLogic
{
    const string Timer = "rollCutDownTimer";

    RollPanelParam data = new();
    List<RollItemParam> itemInfos = [];

    Text TimeLeft => Child<Text>("txt_CountDownTime");

    protected override bool ComesByItself => true;

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        if (showParams is not [RollPanelParam things, ..])
            return;
        data = things;
        itemInfos = [.. data.items.Values];
        TimerManager.AddTimerCount(Timer, data.countDownTime, OnTick);
        RefreshRollItems();
    }

    protected override void OnLeave() => TimerManager.Destroy(Timer);

    void OnTick(int left, Args? args)
    {
        TimeLeft.text = left > 0 ? left.ToString() : "";
        if (left <= 0)
            HideSelf();
    }

    /// <summary>Changes things by their keys, or adds them. The time goes on as it was.</summary>
    public void Refresh(RollPanelParam changes)
    {
        foreach (var (key, thing) in changes.items)
            data.items[key] = thing;
        LogHelper.Debug($"countDownTime：{data.countDownTime}");
        LogHelper.Debug($"countDownTime：{changes.countDownTime}");
        itemInfos = [.. data.items.Values];
        RefreshRollItems();
    }

    /// <summary>The server has heard what the player wants.</summary>
    /// <param name="points">0 when it is left to the others.</param>
    internal void Decide(int thing, int points)
    {
        if (data.items.TryGetValue(thing, out var known))
            Refresh(new() { items = new() { [thing] = new() { index = thing, itemID = known.itemID, color = known.color, rollNum = points } }, countDownTime = data.countDownTime });
    }

    public void RefreshRollItems() => Child<LoopList>("scroll_Items").Show(itemInfos, static (RollItem row, RollItemParam thing) => row.Open([thing]), of: data);
}

/// <summary>One thing, and what the player has done about it.</summary>
public sealed class RollItem : SubPanelLogic
{
    NormalItem? item;

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        OnRefresh(args);
    }

    public override void OnRefresh(Args? args)
    {
        if (args is not [RollItemParam data, ..])
            return;
        var info = UtilsItem.GetItemInfo(data.itemID, 0);
        if (item == null && (item = UIManager.LoadNormalItem()) is { } made)
            made.transform.AttachTo(Child("root_Item").transform);
        item.Alive()?.Open([new NormalItem.NormalItemParam { itemInfo = info, num = data.color, btnAction = () => Instance.Get<ShowTip>()!.ShowItemTip(info, ShowTip.OpenType.None) }]);
        Write("txt_ItemName", UtilsItem.GetColorName(info));
        Show("txt_RollPoint", data.rollNum is not (RollItemParam.Undecided or RollItemParam.GivenUp));
        Write("txt_RollPoint", data.rollNum.ToString());
        Show("btn_Roll", data.rollNum == RollItemParam.Undecided);
        Show("btn_GiveUp", data.rollNum == RollItemParam.Undecided);
        Show("mark_GiveUp", data.rollNum == RollItemParam.GivenUp);
        BindButton(Child<Button>("btn_Roll"), () => MessageHandler.OnLogicRoll(data.index, wants: true), rest: 1);
        BindButton(Child<Button>("btn_GiveUp"), () => MessageHandler.OnLogicRoll(data.index, wants: false), rest: 1);
    }

    public override void OnHide()
    {
        base.OnHide();
        GiveBack();
    }

    public override void OnClose()
    {
        base.OnClose();
        GiveBack();
    }

    void GiveBack()
    {
        UIManager.RecycleNormalItem(item);
        item = null;
    }
}
