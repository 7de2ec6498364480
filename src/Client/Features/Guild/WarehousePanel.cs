/*
 * Shows the guild's warehouse in two modes: trading, where a click offers a piece, and managing,
 * where pieces are chosen and thrown away. The pieces live in _slots, made anew in OnOpen and
 * changed by the server's messages, which the MessageHandler methods at the end pass to the open
 * panel. listShow is what the list draws, listSelectEquips holds the uids chosen for deletion, and
 * myScore is shared with the exchange view. Sending a request leaves the slots as they are; they
 * change when the answer comes.
 */
namespace Vela.Client;

/// <summary>The warehouse of a guild: members give gear for points, and take some for them. Who may, throws away what nobody wants.</summary>
public sealed partial class WarehousePanel : PanelLogic
{
    public enum WareMode { None, Trade, Manager }

    const string Position = "GuildPosition";

    readonly List<string> listSelectEquips = [];
    IReadOnlyList<EquipInfo> listShow = [];
    WarehouseSlots _slots = null!;
    UIToggle _ownJob = null!;
    UIDropdown _colors = null!, _levels = null!;
    WareMode curMode;
    int myScore;

    public override void OnInit()
    {
        base.OnInit();
        _ownJob = Child<UIToggle>("UIToggle_Job");
        _ownJob.onValueChanged.Add(OnClickJobToggle);
        (_colors, _levels) = (Child<UIDropdown>("UIDropdown1"), Child<UIDropdown>("UIDropdown2"));
        // Fill puts ClearAll at entry 0, so entry 1 is ColorDrop3 and entry 3 is ColorDrop5. For
        // the levels, entry 1 is LevelDrop0 and entry 16 is LevelDrop15.
        Fill(_colors, "ColorDrop", Enumerable.Range(3, 3));
        Fill(_levels, "LevelDrop", Enumerable.Range(0, 16));
        BindButton(Child<Button>("Btn_Manager"), () => SwicthMode(WareMode.Manager));
        BindButton(Child<Button>("Btn_QuitManager"), () => SwicthMode(WareMode.Trade));
        BindButton(Child<Button>("Btn_Clean"), OnClickCleanBtn);
        BindButton(Child<Button>("Btn_close"), HideSelf);
        InitViews();
    }

    void Fill(UIDropdown dropdown, string key, IEnumerable<int> numbers)
    {
        dropdown.AddOptions([Local("ClearAll"), .. numbers.Select(number => Local($"{key}{number}"))]);
        // The new value is ignored, since RefreshManagerList reads both dropdowns itself.
        dropdown.onValueChanged.Add(_ => RefreshManagerList());
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Has to exist before SwicthMode below, which draws from it; the pieces come later with
        // OnMsgItems.
        _slots = new(GameConfigManager.GetStrVal("GuildWareItems"));
        // SwicthMode ignores the mode that is already set. None makes the switch to Trade count,
        // even if the panel was last closed in Trade.
        curMode = WareMode.None;
        Listeners.Add(Role, Position, OnGuildPositionChange, now: true);
        Role?.AddPackDataUpdataCallBack(OnPackDataUpdataCallBack);
        SwicthMode(WareMode.Trade);
        MessageHandler.OnLogicGuildEquipInfo();
        MessageHandler.OnLogicGuildEquipLog();
    }

    protected override void OnLeave()
    {
        Role?.RemovePackDataUpdataCallBack(OnPackDataUpdataCallBack);
        listSelectEquips.Clear();
        listShow = [];
        CloseViews();
    }

    public void OnGuildPositionChange(IGameSceneObject? role) => RefreshGuildRightPart();

    public void RefreshGuildRightPart()
    {
        var mayDelete = CRoleObject.GetGuildRight(GuildPriv.GUILD_PRIV_DEL_REPERTORY_ITEM);
        Show("Btn_Manager", mayDelete);
        // Whoever loses the right while managing is sent back to trading, as hiding the button
        // alone would leave the managing view open.
        if (!mayDelete && curMode == WareMode.Manager)
            SwicthMode(WareMode.Trade);
    }

    public void SwicthMode(WareMode mode)
    {
        if (mode == curMode)
            return;
        curMode = mode;
        Show("IntegralView_01", mode == WareMode.Trade);
        Show("IntegralView_02", mode == WareMode.Manager);
        if (mode == WareMode.Trade)
        {
            RefreshNormalList(_ownJob.isOn);
            return;
        }
        listShow = _slots.All;
        // The call below is needed as well: when both stood at 0 already, no value changes, yet
        // the list must be drawn for the new mode.
        _colors.value = _levels.value = 0;
        RefreshManagerList();
    }

    public void OnClickJobToggle(bool isOn) => RefreshNormalList(isOn);

    /// <param name="ownJob">Only what the role can wear.</param>
    public void RefreshNormalList(bool ownJob)
    {
        Show("MainEmpty", false);
        // A choice belongs to managing. Left here, it would still mark cells, because
        // FreshItemsCallBack reads it in both modes.
        listSelectEquips.Clear();
        listShow = ownJob && Role is { } role ? _slots.For(role.job) : _slots.All;
        RefreshItems();
    }

    void RefreshItems() => Child<LoopList>("MainScroll").Show<NormalItem, EquipInfo>(listShow, FreshItemsCallBack);

    void FreshItemsCallBack(NormalItem cell, EquipInfo entry)
    {
        // Managing hides the things to exchange points for, which aren't gear that somebody gave.
        // An entry with bEquip but no Info stays as an empty cell.
        var isShown = curMode == WareMode.Trade || entry.bEquip;
        cell.Open(entry.Info is not { } info || !isShown ? null :
        [
            new NormalItem.NormalItemParam
            {
                // A mode gives the cell just its own handler: a click offers the piece in Trade, a
                // toggle chooses it in Manager.
                itemInfo = info, battleAbility = entry.BattleAbility,
                btnAction = curMode == WareMode.Trade ? () => Offer(entry) : null,
                bToggle = listSelectEquips.Contains(entry.uid),
                toggleAction = curMode == WareMode.Manager ? isOn => ClickManagerBagItem(cell, entry.uid, isOn) : null,
            },
        ]);
        // Set both ways, because a cell hidden for one entry can draw another later.
        cell.sceneObject.SetActive(isShown);
    }

    void Offer(EquipInfo entry)
    {
        // The tips panel is given a piece in the form the bag uses, so the entry is wrapped in one
        // with its description and uid.
        if (entry.bEquip)
            UIManager.CreatePanel<EquipTipsPanel>(true, [ShowTip.OpenType.Exhange, new PackDataViewEquipmentItem { itemInfo = entry.Info, uniqueId = entry.uid }, entry.Cost]);
        else
            OnClickOpenExchange(entry);
    }

    // Throwing away

    /// <summary>Chooses what the lists of colours and steps say.</summary>
    public void RefreshManagerList()
    {
        if (curMode != WareMode.Manager)
            return;
        // The choice is replaced, not extended: what was clicked by hand before is lost when a
        // dropdown changes.
        listSelectEquips.Clear();
        listSelectEquips.AddRange(_slots.Choose(_colors.value, _levels.value));
        RefreshItems();
    }

    void ClickManagerBagItem(NormalItem cell, string uid, bool isOn)
    {
        if (!isOn)
            listSelectEquips.Remove(uid);
        else if (!listSelectEquips.Contains(uid))
        {
            // The limit holds for choosing by hand; taking a piece out of the choice is possible
            // at any count. The refused cell's mark is hidden here, as its uid isn't added.
            if (listSelectEquips.Count >= GameConfigManager.GetIntVal("MaxResolve"))
            {
                SystemPrompt.ShowMsgBox("", Local("805"), PromptType.Style.OK, sureText: "573");
                cell.uiCommonBind.Show("Select", false);
                return;
            }
            listSelectEquips.Add(uid);
        }
    }

    public void OnClickCleanBtn()
    {
        if (listSelectEquips.Count == 0)
        {
            Tell("619");
            return;
        }
        // A copy, because the choice can change while the question is open; what gets deleted is
        // what was asked about.
        var chosen = listSelectEquips.ToList();
        // One valuable piece is enough to ask, and the answer then covers the whole choice. A uid
        // that is no longer in the slots doesn't count as valuable.
        if (chosen.Exists(uid => _slots.Find(uid)?.IsValuable == true))
            SystemPrompt.ShowMsgBox("", Local("620"), PromptType.Style.CANCEL_OK, _ => MessageHandler.OnLogicGuildDelEquip(chosen), sureText: "573");
        else
            MessageHandler.OnLogicGuildDelEquip(chosen);
    }

    // What the server says. Each list begins with the role's points, but for the one of what was thrown away.

    void SetScore(int score)
    {
        myScore = score;
        Write("Integral_sum", score.ToString());
        // An open exchange view has to follow the new points, both in the number shown and in the
        // largest count.
        ShowPoints();
    }

    public void OnMsgItems(ValueList args, int index)
    {
        SetScore(args.GetInt32(index, 0));
        // The points stand at index and the pieces begin at index + 2; the value between them
        // isn't read here.
        _slots.Fill(ReadPieces(args, index + 2));
        ShowSlots();
    }

    static IEnumerable<EquipInfo> ReadPieces(ValueList args, int first)
    {
        // Uid, item and properties make a piece, and an incomplete last one is left out. With
        // first 3 and 10 values, pieces begin at 3 and 6. The values are read only as the caller
        // walks through the sequence.
        for (var at = first; at + 3 <= args.GetCount(); at += 3)
            yield return EquipInfo.Read(args.GetString(at, ""), args.GetString(at + 1, ""), args.GetString(at + 2, ""));
    }

    void ShowSlots()
    {
        if (curMode == WareMode.Trade)
        {
            // Filtered anew by the toggle, since a piece that came or went can change what suits
            // the role's job.
            RefreshNormalList(_ownJob.isOn);
            return;
        }
        listSelectEquips.RemoveAll(uid => _slots.Find(uid) is null); // whatever came meanwhile isn't chosen
        RefreshItems();
    }

    public void OnMsgDelItems(ValueList args, int index)
    {
        // Uids run from index + 1 to the end: with index 1 and 4 values, they are at 2 and 3. Max
        // is needed because Range throws on a negative count, which a message without values would
        // give.
        _slots.Delete(Enumerable.Range(index + 1, Math.Max(args.GetCount() - index - 1, 0)).Select(at => args.GetString(at, "")));
        ShowSlots();
    }

    public void OnMsgRedeemResult(ValueList args, int index)
    {
        SetScore(args.GetInt32(index, 0));
        if (args.GetInt32(index + 1, 0) == 1)
            HideOffer();
        // Done for a refusal too, not just for a success; the list is drawn again only if Take
        // returns true.
        if (_slots.Take(args.GetString(index + 2, "")))
            ShowSlots();
    }

    public void OnMsgDonateResult(ValueList args, int index)
    {
        SetScore(args.GetInt32(index, 0));
        // After a refusal the points are still brought up to date, but no piece is added and the
        // offer stays open.
        if (args.GetInt32(index + 1, 0) != 1)
            return;
        _slots.Add(EquipInfo.Read(args.GetString(index + 2, ""), args.GetString(index + 3, ""), args.GetString(index + 4, "")));
        ShowSlots();
        HideOffer();
    }

    /// <summary>Unless the player looks at another piece by now.</summary>
    static void HideOffer()
    {
        if (UIManager.GetPanelScript<EquipTipsPanel>()?.IsAccepted == true)
            UIManager.HidePanel(nameof(EquipTipsPanel));
    }
}

public static partial class MessageHandler // what it says of the warehouse: only who looks at it hears that
{
    /// <summary>
    /// Null unless the panel is showing, so an answer that comes after closing is dropped. Nothing
    /// is lost by that, as OnOpen asks for the pieces and the log again.
    /// </summary>
    static WarehousePanel? OpenWarehouse => UIManager.GetPanelScript<WarehousePanel>() is { isShowing: true } panel ? panel : null;

    /// <summary>
    /// This and the handlers below pass 1 as index, so the panel's methods start at the second
    /// value of the message.
    /// </summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_GUILD, SCGuildMsg.SC_GUILD_REPERTORY_ITEMS)]
    static void OnWarehouse(int id, ValueList args, object? context) => OpenWarehouse.Alive()?.OnMsgItems(args, 1);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_GUILD, SCGuildMsg.SC_GUILD_REPERTORY_LOGS)]
    static void OnWarehouseLog(int id, ValueList args, object? context) => OpenWarehouse.Alive()?.OnMsgLog(args, 1);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_GUILD, SCGuildMsg.SC_GUILD_REPERTORY_DEL_ITEMS)]
    static void OnWarehouseCleared(int id, ValueList args, object? context) => OpenWarehouse.Alive()?.OnMsgDelItems(args, 1);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_GUILD, SCGuildMsg.SC_GUILD_REPERTORY_REDEEM_RESULT)]
    static void OnWarehouseTaken(int id, ValueList args, object? context) => OpenWarehouse.Alive()?.OnMsgRedeemResult(args, 1);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_GUILD, SCGuildMsg.SC_GUILD_REPERTORY_DONATE_RESULT)]
    static void OnWarehouseGiven(int id, ValueList args, object? context) => OpenWarehouse.Alive()?.OnMsgDonateResult(args, 1);
}
