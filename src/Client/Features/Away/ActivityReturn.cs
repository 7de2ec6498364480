/*
 * Lets the player take back rewards missed on earlier days, for copper or for gold. Server
 * messages enter at OnMsgActivityReturn, which hands them to the role as a state, a list of offers
 * or the result of a request. The role keeps the offers in a static table under its mstrUid and
 * runs its two callbacks, on which ActivityReturnPanel redraws itself. The panel asks for the
 * offers when it opens; a button leads through a prompt and a money check to a request, and the
 * result removes what was taken and shows the rewards.
 */
using static Vela.Client.CallbackDefine;
using static Vela.Client.CustomHeader;
using static Vela.Client.MessageDefine.CompensateType;

namespace Vela.Client;

public partial class CRoleObject // what it has missed on earlier days, and can have back
{
    /// <summary>
    /// The part of each reward that is given when the player pays with copper.
    /// </summary>
    const float CopperShare = .6f;

    /// <summary>Of each role of the player's: what was taken of it may be told in the next scene.</summary>
    static readonly Dictionary<string, Dictionary<CompensateType, ActivityReturnInfo>> Missed = [];

    /// <summary>What is on offer, by its kind.</summary>
    public Dictionary<CompensateType, ActivityReturnInfo> activityReturnDic => Missed.TryGetValue(mstrUid, out var offers) ? offers : Missed[mstrUid] = [];
    public UserDelegate activityReturnStateCallBack { get; } = new();
    public UserDelegate activityReturnInfoCallBack { get; } = new();

    internal void OnMsgActivityReturnState(ValueList args, int index) => SetActivityReturn(true);

    void SetActivityReturn(bool isOpen)
    {
        // Stored before the callbacks run, because ShowActivityReturnState reads it back through
        // IsActivityReturn.
        MessageHandler.activtyReturnDic[mstrUid] = isOpen;
        activityReturnStateCallBack.ExecuteCalls([]);
        UIManager.CallPanelFunc<PlayerMainPanel>(static (panel, _) => ((PlayerMainPanel)panel).ShowActivityReturnState(null), null);
    }

    internal void OnMsgGetActivityReturnInfo(ValueList args, int index)
    {
        // The message replaces the whole list: kinds that it does not name are gone, and of two
        // rows with the same kind the later one stays.
        activityReturnDic.Clear();
        foreach (var offer in new ValueReader(args, index).Rows(ReadOffer))
            activityReturnDic[offer.type] = offer;
        activityReturnInfoCallBack.ExecuteCalls([]);
    }

    /// <summary>
    /// The fields have no names in the message, so the order of the reads is its format. Each one
    /// must be read in its place, even if its value is dropped, or those after it shift.
    /// </summary>
    static ActivityReturnInfo ReadOffer(ValueReader row)
    {
        var offer = new ActivityReturnInfo { type = (CompensateType)row.Int(), num = row.Int() };
        // Counts are for one time missed: 200 with a num of 3 becomes 600. The product goes into
        // expNumber for items too, and a count of 0 adds no entry.
        void Add(string item, long count)
        {
            if (count != 0)
                offer.activityReturnList.Add(new() { itemInfo = UtilsItem.GetItemInfo(item, 0), expNumber = count * offer.num });
        }
        Add(ItemDefine.EXPSTRID.ToString(), row.Long());
        Add(ItemDefine.COPPER.ToString(), row.Long());
        row.Int(); // of no use
        foreach (var (item, count) in row.Rows(static pair => (pair.Text(), pair.Int())))
            Add(item, count);
        (offer.silverCost, offer.costCopper) = (row.Int(), row.Int());
        return offer;
    }

    internal void OnMsgActivityReturnResult(ValueList args, int index)
    {
        var answer = new ValueReader(args, index);
        var result = (CompensateGetResult)answer.Int();
        if (result == CompensateGetResult.CompensateGetResult_Succ)
        {
            var (kind, way) = ((CompensateType)answer.Int(), (CompensateGetType)answer.Int());
            // ToList is needed here: the query would otherwise run only after the offers have been
            // removed below, and find nothing.
            var rewards = activityReturnDic.Where(offer => kind == CompensateType_Max || offer.Key == kind).SelectMany(static offer => offer.Value.activityReturnList).ToList();
            if (kind == CompensateType_Max)
                activityReturnDic.Clear();
            else
                activityReturnDic.Remove(kind);
            // The casts cut off fractions: 5 becomes 3, and 1 becomes 0. An entry with nothing
            // left in either number is dropped.
            if (way == CompensateGetType.CompensateGet_Copper)
                rewards = rewards.ConvertAll(static reward => new PackDataViewBaseItem { itemInfo = reward.itemInfo, stackNumber = (int)(reward.stackNumber * CopperShare), expNumber = (long)(reward.expNumber * CopperShare) })
                    .FindAll(static reward => reward.stackNumber > 0 || reward.expNumber > 0); // half of a single one is none
            if (rewards.Count > 0)
                RewardPanel.ShowAward(bTask: false, "", rewards);
        }
        // A result that is not listed gives null, and no text is shown.
        if (result switch
        {
            CompensateGetResult.CompensateGetResult_Succ => "Success_Award",
            CompensateGetResult.CompensateGetResult_NoneReward => "UI280022",
            CompensateGetResult.CompensateGetResult_CapitalLack => "UI280023",
            CompensateGetResult.CompensateGetResult_BagSpace => "Bag_Full",
            CompensateGetResult.CompensateGetResult_UnKnown => "UI280025",
            _ => null,
        } is { } text)
            SystemText.ShowNoneSystemText(text, 2);
        // After a success the state stays on as long as offers are left. After a failure it is set
        // to what it was, but the callback still runs, and the panel's redraw ends the pending
        // request so that the player can ask again.
        SetActivityReturn(result == CompensateGetResult.CompensateGetResult_Succ ? activityReturnDic.Count > 0 : MessageHandler.IsActivityReturn);
    }
}

public static partial class MessageHandler
{
    /// <summary>The role has missed something that it can have back.</summary>
    public static bool IsActivityReturn => ObjectManager.mRole is { } role && activtyReturnDic.GetValueOrDefault(role.mstrUid);

    public static void OnLogicGetActivityReturnDetail() => GameCommand.SendCustom(CLIENT_CUSTOMMSG_COMPENSATE_DETAIL, []);
    /// <param name="type"><see cref="CompensateType_Max"/> for all.</param>
    public static void OnLogicAcceptActivityReturn(CompensateType type, CompensateGetType getType) => GameCommand.SendCustom(CLIENT_CUSTOMMSG_COMPENSATE_REWARD, [(int)type, (int)getType]);

    /// <summary>
    /// The first value selects the kind of message, and its content starts at index 1. An empty
    /// message gives -1, which matches no case; without a role the message is dropped.
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_COMPENSATE_REWARD)]
    static void OnMsgActivityReturn(int id, ValueList args, object? context)
    {
        const int state = 0, info = 1, result = 2;
        if (ObjectManager.mRole is not { } role)
            return;
        switch (args.GetInt32(0, -1))
        {
            case state: role.OnMsgActivityReturnState(args, 1); break;
            case info: role.OnMsgGetActivityReturnInfo(args, 1); break;
            case result: role.OnMsgActivityReturnResult(args, 1); break;
        }
    }
}

public partial class PlayerMainPanel
{
    public void ShowActivityReturnState(Args? args) => HudButtons.SetOccasion("BtnOffLine", MessageHandler.IsActivityReturn);
}

/// <summary>"Missed": what earlier days would have brought, a part of it for copper or all of it for bound gold.</summary>
public sealed class ActivityReturnPanel : PanelLogic
{
    /// <summary>
    /// Begun just before a request is sent and ended by each redraw; while Begin returns false
    /// nothing is sent.
    /// </summary>
    OneRequest _request;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("ButtonClose"), HideSelf);
        // The totals are worked out at the click, so the question names the price of the offers as
        // they are then.
        BindButton(Child<Button>("ButtonNorAllBack"), () => AskForCopper(CompensateType_Max, TotalCopper));
        BindButton(Child<Button>("ButtonAllBack"), () => AskForGold(CompensateType_Max, TotalGold));
        BindButton(Child<Button>("BtnOffline"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["Missed"]));
    }

    static long TotalCopper => Role?.activityReturnDic.Values.Sum(static offer => offer.costCopper * offer.num) ?? 0;
    /// <summary>
    /// Cast to long before multiplying: 50,000 times 50,000 would already overflow an int.
    /// </summary>
    static long TotalGold => Role?.activityReturnDic.Values.Sum(static offer => (long)offer.silverCost * offer.num) ?? 0;

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Subscribed before the request goes out, so that its answer causes a redraw. Until then
        // the offers already stored are shown.
        Follow(ShowActivtiyReturnInfo, Role?.activityReturnStateCallBack, Role?.activityReturnInfoCallBack);
        MessageHandler.OnLogicGetActivityReturnDetail();
        ShowActivtiyReturnInfo();
    }

    void ShowActivtiyReturnInfo()
    {
        _request.End();
        ActivityReturnInfo[] offers = [.. Role?.activityReturnDic.Values ?? Enumerable.Empty<ActivityReturnInfo>()];
        Write("Copper_amount", UtilTools.ConvertNumber(TotalCopper));
        Write("TieWing_amount", UtilTools.ConvertNumber(TotalGold));
        Show("All", offers.Length > 0);
        Child<LoopList>("UIVScrollReward").Show(offers, (row, offer) =>
        {
            var (copper, gold) = (offer.costCopper * offer.num, (long)offer.silverCost * offer.num);
            row.Write("TextTaskName", GetString(offer.type.ToString(), StringType.Null));
            row.Write("TextRemain", Local("MissedTimes", offer.num));
            row.Write("Copper_num", UtilTools.ConvertNumber(copper));
            row.Write("TieWing_num", UtilTools.ConvertNumber(gold));
            row.Get<ItemRow>("Items")!.Show(offer.activityReturnList);
            // The price is the one of this draw; a new list of offers redraws the rows and binds
            // their buttons again.
            BindButton(row.Get<Button>("ButtonNormalBack"), () => AskForCopper(offer.type, copper));
            BindButton(row.Get<Button>("ButtonPerfectBack"), () => AskForGold(offer.type, gold));
        });
    }

    void AskForCopper(CompensateType kind, long price) => Ask("500", price, () =>
    {
        // The money is checked first, so that a player with too little leaves no request pending.
        // The price is used only for this check and the question: the message carries just the
        // kind and the way of paying.
        if (Role!.HaveEnoughMoney(MoneyRecordData.CapitalType.CAPITAL_COPPER, price, jumpTo: true, null, showTip: true) && _request.Begin((int)kind))
            MessageHandler.OnLogicAcceptActivityReturn(kind, CompensateGetType.CompensateGet_Copper);
    });

    /// <summary>Whoever has too little bound gold pays with gold.</summary>
    void AskForGold(CompensateType kind, long price) => Ask("501", price, () =>
    {
        if (Role!.HaveEnoughGold(price) && _request.Begin((int)kind))
            MessageHandler.OnLogicAcceptActivityReturn(kind, CompensateGetType.CompensateGet_Trade_Sliver);
    });

    static void Ask(string question, long price, Action pay) =>
        SystemPrompt.ShowMsgBox("", Local(question, price), PromptType.Style.CANCEL_OK, _ =>
        {
            // The role can be gone by the time the player answers, and both pay actions use Role
            // without a check of their own.
            if (Role is not null)
                pay();
        }, sureText: "573");
}
