/*
 * Shows a pooled view for each cart on offer, with its rewards, and lets the player choose one,
 * pay for others or set off. Opening listens to carts, task counts and money, then draws; later a
 * changed cart is redrawn alone, and any other change redraws them all. The choice in curItemData
 * decides which toggle is on and, together with the count of finished trips, whether the button to
 * set off is there. Leaving gives back the views and their reward cells.
 */
using static Vela.Client.CRoleObject;
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>The carts on offer. The player chooses one, and the role goes to whoever has it.</summary>
public sealed class EscortPanel : PanelLogic
{
    const string CartPool = "Prefab_EscortItem";
    const float NearKeeper = 2, BesideKeeper = 1.5f;

    sealed record Cart(SceneObject View, List<NormalItem> Rewards);

    /// <summary>
    /// By the place of the cart. When carts move, a view stays at its place and is filled with the
    /// cart that is there now.
    /// </summary>
    readonly Dictionary<int, Cart> _carts = [];
    SceneObject baseItem = null!, btnRefresh = null!, btnSure = null!, costRoot = null!;
    UIToggleGroup itemRoot = null!;
    UIText lblEscortCount = null!, lblCap = null!;
    string[] costStrs = [];
    /// <summary>
    /// The row itself and not its place, so the choice follows a cart that moves up or down.
    /// </summary>
    ConvoyRecordItem? curItemData;
    /// <summary>
    /// Begun when other carts are asked for, and ended by the next change of the carts.
    /// </summary>
    OneRequest _others;

    static int Most => GameConfigManager.GetIntVal("MaxEscortCount");
    static int Done => Role?.taskConfigRecordData.GetTaskCompleteCount(TaskType.TaskTypes.TASK_TYPE_CONVOY) ?? 0;

    static ConvoyRecordItem? CartOnItsWay => Role?.convoyRecordData.GetData().Values.FirstOrDefault(static cart => cart.status == (int)MessageDefine.ConvoyStage.CONVOY_STAGE_DOING);

    /// <summary>What other carts cost; none when the data doesn't say it.</summary>
    (CapitalType Type, long Amount)? Cost => costStrs is [var type, var amount] && int.TryParse(type, out var money) && long.TryParse(amount, out var price) ? ((CapitalType)money, price) : null;

    public static string GetEscortIcon(int color) => "common_img_unionicon";

    public override void OnInit()
    {
        base.OnInit();
        (baseItem, itemRoot, costRoot) = (Child("Biaoche"), Child<UIToggleGroup>("ChoseBiaoChe"), Child("CapitalBaseItem"));
        (lblEscortCount, lblCap) = (Child<UIText>("EscortCount"), Child<UIText>("CapCost"));
        (btnRefresh, btnSure) = (Child<Button>("Refresh").sceneObject, Child<Button>("Sure").sceneObject);
        BindButton(Child<Button>("Quit"), HideSelf);
        BindButton(Child<Button>("Refresh"), AskForOthers, coolTime: 1);
        BindButton(Child<Button>("Sure"), SetOff);
        // "2:500" is read as type 2 and amount 500. Any other shape leaves Cost null: no price is
        // shown, and asking for other carts does nothing.
        costStrs = GameConfigManager.GetStrVal("EscortRefreshCost").Split(':');
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        Listeners.Add(role.convoyRecordData, OnCartChange);
        Listeners.Add(role.taskConfigRecordData, OnCountChange);
        if (Cost is { } cost)
        {
            Listeners.Add(role.moneyData, cost.Type, ShowCost, now: true);
            BindIcon(Child<UIImage>("CapIcon"), UtilsItem.GetCapitalIcon(cost.Type));
        }
        ShowCarts();
        ShowCount();
    }

    protected override void OnLeave()
    {
        // Goes through a copy of the keys, since Remove takes entries out of the dictionary.
        foreach (var id in _carts.Keys.ToArray())
            Remove(id);
        curItemData = null;
    }

    void ShowCost(long balance)
    {
        if (Cost is { } cost)
            lblCap.text = balance < cost.Amount ? LabelTool.RedString(cost.Amount.ToString()) : LabelTool.WhiteString(cost.Amount.ToString());
    }

    void OnCartChange(RecordMode mode, int id, ConvoyRecordItem? row)
    {
        _others.End();
        if (mode == RecordMode.UPDATE && row is not null)
            Show(row);
        else
            DrawSoon(ShowCarts); // one came or is gone, and the others have moved; or all are gone, or came anew
    }

    void ShowCarts()
    {
        var rows = Role?.convoyRecordData.GetData() ?? [];
        foreach (var id in _carts.Keys.Where(id => !rows.ContainsKey(id)).ToArray())
            Remove(id);
        // The choice stays while its row is there. Otherwise it falls to the row now at the same
        // place, then to a cart on its way, then to the first with status 0. If there is none of
        // these, Show takes the first row that it draws. The -1 stands for no earlier choice and
        // matches no place.
        if (curItemData is null || !rows.ContainsValue(curItemData))
            curItemData = rows.GetValueOrDefault(curItemData?.id ?? -1) ?? CartOnItsWay ?? rows.Values.OrderBy(static cart => cart.id).FirstOrDefault(static cart => cart.status == 0);
        foreach (var row in rows.Values)
            Show(row);
        ShowSure();
    }

    void Remove(int id)
    {
        if (!_carts.Remove(id, out var cart))
            return;
        // The cells hang in the view, so they go back first; otherwise they would go into the pool
        // with it.
        TakeRewards(cart);
        var toggle = cart.View.Get<UIToggle>()!;
        // Handlers and group go before the toggle is switched off, so that neither the old row nor
        // the other toggles react.
        toggle.onValueChanged.Clear();
        toggle.group = null;
        toggle.Set(false, sendCallback: false); // off for the next one: on, it would switch off others there
        AssetManager.Despawn(cart.View);
    }

    static void TakeRewards(Cart cart)
    {
        foreach (var reward in cart.Rewards)
            UIManager.RecycleNormalItem(reward);
        cart.Rewards.Clear();
    }

    /// <summary>
    /// Draws one cart at its place and spawns a view if there is none yet; without a view it gives
    /// up. The reward cells are built anew each time, because they depend on the colour, which may
    /// have changed.
    /// </summary>
    void Show(ConvoyRecordItem row)
    {
        if (_carts.TryGetValue(row.id, out var cart))
            TakeRewards(cart);
        else if (AssetManager.Spawn(CartPool, baseItem) is { } view)
        {
            _carts[row.id] = cart = new(view, []);
            view.transform.AttachTo(itemRoot.transform);
            view.SetActive(true);
        }
        else
            return;
        var names = cart.View.Get<UICommonBind>()!;
        names.Write("Text", GetString(row.color, StringType.Escort));
        names.Show("Tag", row.status != 0);
        names.Write("Statue", GetString(row.status, StringType.EscortState));
        BindIcon(names.Get<UIImage>("Picture"), $"escort_cart{row.color}");
        foreach (var item in ConvoyAcceptData.GetItemInfos(row.color))
            if (UIManager.CreateNormalItem(item, 0, tip: true) is { } cell)
            {
                cell.transform.AttachTo(names.Get<UIScroll>("UIScroll")!.content!);
                cell.sceneObject.SetActive(true);
                cart.Rewards.Add(cell);
            }
        curItemData ??= row;
        var toggle = cart.View.Get<UIToggle>()!;
        // The view may have shown another row, whose handler would choose the wrong cart. The
        // state is set before the new handler is added, so that drawing doesn't count as a choice.
        toggle.onValueChanged.Clear();
        toggle.group = itemRoot;
        toggle.Set(row == curItemData, sendCallback: false);
        toggle.onValueChanged.Add(isOn =>
        {
            // A toggle that goes off reports as well, but only the one switched on makes a choice.
            if (isOn)
                Choose(row);
        });
        ShowSure();
    }

    void Choose(ConvoyRecordItem row)
    {
        curItemData = row;
        ShowSure();
    }

    /// <summary>
    /// Which kind of task changed doesn't matter, as ShowCount reads the number of convoys itself.
    /// </summary>
    void OnCountChange(RecordMode mode, int kind, TaskConfigRecordItem row) => ShowCount();

    void ShowCount()
    {
        // With 3 of 3 done, the refresh button and its price vanish and NoneLeft appears; with 2
        // of 3 it is the other way round.
        lblEscortCount.text = $"{Done}/{Most}";
        btnRefresh.SetActive(Done < Most);
        costRoot.SetActive(Done < Most);
        Show("NoneLeft", Done >= Most);
        ShowSure();
    }

    /// <summary>
    /// Depends on the choice, its status and the count, so whatever changes one of them has to call
    /// this again.
    /// </summary>
    void ShowSure() => btnSure.SetActive(curItemData is { status: 0 } && Done < Most);

    void AskForOthers()
    {
        // Begin comes last: if it came before the check of the money, a refusal would leave a
        // request open that no change of the carts ends.
        if (Cost is { } cost && Role?.HaveEnoughMoney(cost.Type, cost.Amount, jumpTo: true, completeCallBack: null, showTip: true) == true && _others.Begin())
            MessageHandler.OnLogicRefreshEscort();
    }

    void SetOff()
    {
        // The one of this trip: the player may look at other carts on the way.
        if (curItemData is not { npcId: var keeper } || TargetPositionData.GetTpl(keeper) is not { } place)
            return;
        // With a cart already on its way the player is asked first, and only agreeing starts the
        // walk.
        if (CartOnItsWay is null)
            Go();
        else
            SystemPrompt.ShowMsgBox("", Local("EscortLeavesFirst"), PromptType.Style.CANCEL_OK, _ => Go());

        void Go()
        {
            HideSelf();
            // The cart is asked for on arrival, not now. Keeper and place were taken before the
            // panel hides, so it doesn't matter that OnLeave clears the choice.
            Role?.AutoMove(place.SceneID.ToString(), place.PosX, place.PosY, place.PosZ, NearKeeper, () => MessageHandler.OnLogicConvoy(keeper), BesideKeeper, AutoMoveMode.PLANE);
        }
    }
}
