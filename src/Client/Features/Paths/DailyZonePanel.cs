/*
 * Shows a card for each kind of daily zone and, over the cards, a page for the chosen kind from
 * which it is entered or swept. ShowZones builds the cards from CRoleObject.m_dailyZones, which
 * InitLocalSecretData must have filled, and joins each kind with the role's open record. A click
 * leads to ShowSelectZone, and its sweep buttons go through AskToSweep to CardsTipPanel, which
 * runs the request only after a confirmation. Record changes come back through
 * SecretRecordUpdateCallBack, which renews a count or all the cards. The price in costMoney is
 * shared by the page, the silver display and the question.
 */
using static Vela.Client.MoneyRecordData;
using static Vela.Client.PoolManagerUtils.PoolKey;

namespace Vela.Client;

/// <summary>Daily zones: a card for each kind, and what the chosen one brings at the role's level, now and later.</summary>
public sealed class DailyZonePanel : PanelLogic
{
    /// <summary>
    /// Cards borrowed from the pool, to be given back by TakeCards. Their number also stands for
    /// the content's width in OnScrollRectChange.
    /// </summary>
    readonly List<SceneObject> _cards = [];
    /// <summary>What is left of each open zone, by the number of its record's row.</summary>
    readonly Dictionary<int, Text> zoneLeftNumDic = [];
    /// <summary>The one whose page lies over the cards.</summary>
    (List<SecretItemTpl> Zones, CloneSceneRecordItem Row)? _shown;
    /// <summary>Silver for a sweep; 0 for whoever has the card for ever.</summary>
    int costMoney;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("CloseBtn"), HideSelf);
        BindButton(Child<Button>("SelectCloseBtn"), () => Show("SelectBG", false));
        BindButton(Child<Button>("OpenBorderHelp"), () => Show("What", true));
        BindButton(Child<Button>("TipCancelBtn"), () => Show("What", false));
        BindButton(Child<Button>("What"), () => Show("What", false));
        Child<ScrollView>("Scroll View").onValueChanged.Add(_ => OnScrollRectChange());
        Show("Left", false);
        Show("Right", true);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        Listeners.Add(role.cloneSceneRecordData, SecretRecordUpdateCallBack);
        Follow(OnForeverCallBack, role.ChangesOf("ForeverCardState"));
        Follow(OnSilverCallback, role.moneyData);
        OnForeverCallBack(); // the price comes first: it colours what the role has
        OnSilverCallback();
        // Hidden before ShowZones runs, because FillCard draws the page again if it is active and
        // its zones are still in _shown.
        Show("SelectBG", false);
        Show("What", false);
        ShowZones();
    }

    protected override void OnLeave()
    {
        TakeCards();
        _shown = null;
    }

    /// <summary>
    /// Cards and texts are dropped together: the texts belong to the cards, and a later record
    /// update would otherwise write into one that is back in the pool.
    /// </summary>
    void TakeCards()
    {
        foreach (var card in _cards)
            PoolManagerUtils.PushPrefab(Prefab_DailyZone, card);
        _cards.Clear();
        zoneLeftNumDic.Clear();
    }

    void ShowZones()
    {
        TakeCards();
        var open = Role?.cloneSceneRecordData.GetUnlockByType() ?? [];
        foreach (var (mode, zones) in CRoleObject.m_dailyZones)
        {
            if (PoolManagerUtils.PopPrefab(Prefab_DailyZone, Child("ZoneItem")) is not { } made)
                return;
            _cards.Add(made);
            made.transform.AttachTo(Child<UIRect>("Content"));
            made.SetActive(true);
            FillCard(made.Get<UICommonBind>()!, zones, open.TryGetValue(mode, out var row) ? row : null);
        }
        OnScrollRectChange();
    }

    void FillCard(UICommonBind card, List<SecretItemTpl> zones, CloneSceneRecordItem? open)
    {
        // Never out of range, since InitLocalSecretData makes a list only together with its first
        // place. This first zone gives the card its picture, title and opening level.
        var first = zones[0];
        BindRawTexture(card.Get<UIRawImage>("Bg"), ResourceDefine.SecretItemPath + first.Photo);
        card.Write("Title", Local($"DailyZone_{first.Name}_Title"));
        if (UtilTools.FormatKeyNumberDot2(first.dropItems).Keys.FirstOrDefault() is { Length: > 0 } item)
            BindIcon(card.Get<UIImage>("Icon"), UtilsProp.GetItemIconPath(item));
        card.Write("LeftTime", open is { } row ? LeftOf(row) : Local("DailyZonePanel_Closed"));
        card.Show("Lock", open is null);
        card.Show("LookInside", open is not null);
        card.Show("OpenLv", open is null);
        card.Write("OpenLv", Local("Secret_Open", first.MinLevel));
        var button = card.Get<Button>("Button")!;
        // A card from the pool may still carry the click of an earlier zone. Clearing comes before
        // the return, so that a locked card does nothing.
        button.onClick.Clear();
        if (open is not { } shown)
            return;
        zoneLeftNumDic[shown.id] = card.Get<Text>("LeftTime")!;
        BindButton(button, () => ShowSelectZone(zones, shown), ButtonAniType.none);
        // After a redraw the open page gets the new row too. The lists are compared by reference,
        // so a rebuilt m_dailyZones no longer matches.
        if (_shown?.Zones == zones && Child("SelectBG").activeSelf)
            ShowSelectZone(zones, shown);
    }

    static string LeftOf(CloneSceneRecordItem row) => Local("DailyZonePanel_Num", row.lastTimes < 1 ? LabelTool.RedString("0") : LabelTool.GreenString(row.lastTimes.ToString()), row.maxTimes);

    void ShowSelectZone(List<SecretItemTpl> zones, CloneSceneRecordItem row)
    {
        _shown = (zones, row);
        var level = Role?.mLevel ?? 0;
        // Relies on zones ascending by MinLevel, as TakeWhile stops at the first one too high;
        // InitLocalSecretData keeps the order of the template rows. With levels 30, 40 and 50, a
        // role at 45 gets 40 as chosen and 50 as next; at 25 nothing is chosen and 30 is next; at
        // 50 there is no next.
        var chosen = zones.TakeWhile(zone => zone.MinLevel <= level).LastOrDefault();
        var next = zones.Find(zone => zone.MinLevel > level);
        Show("SelectBG", true);
        Show("NextLv", next is not null);
        Show("MaxLv", next is null);
        Write("NextLv", next is null ? "" : Local("DailyZonePanel_NextAward", next.MinLevel));
        ShowAwards(next?.dropItems, "NextAwards");
        ShowAwards(chosen?.dropItems, "CurAwards");
        // Each button gets the reason that holds it back, or null if there is none. A level too
        // low is named before an empty count.
        foreach (var button in (ReadOnlySpan<string>)["EnterBtn", "SweepBtn", "AutoSweepBtn"])
            Child<Button>(button).ShowReady(chosen is null ? Local("DailyOpenLevel", zones[0].MinLevel) : row.lastTimes < 1 ? Local("NoneLeftToday") : null);
        if (chosen is null)
            return;
        BindRawTexture(Child<UIRawImage>("BG"), ResourceDefine.SecretItemPath + chosen.Photo2);
        Write("SelectTitle", Local($"DailyZone_{chosen.Name}_Title"));
        Write("IntroduceDetail", Local($"DailyZone_{chosen.Name}_Desc"));
        Write("TaskLv", Local("DailyZonePanel_Level", chosen.MinLevel));
        BindButton(Child<Button>("EnterBtn"), () => MessageHandler.OnLogicRequestSecretSceneEnter(chosen.ID));
        BindButton(Child<Button>("SweepBtn"), () => AskToSweep(1, () => MessageHandler.OnLogicRequestDailySecretSweep(chosen.ID)));
        // Asks the price for all tries left at once. The count is taken at the click from the row
        // this page was drawn with, which is why a record update draws the page again.
        BindButton(Child<Button>("AutoSweepBtn"), () => AskToSweep(row.lastTimes, () => MessageHandler.OnLogicRequestAutoDailySecretSweep([chosen.ID])));
    }

    void ShowAwards(string? things, string row) =>
        Child<ItemRow>(row).Show([.. UtilTools.FormatKeyNumberDot2(things).Where(static thing => thing.Key.Length > 0).Select(static thing => new PackDataViewBaseItem { itemInfo = UtilsItem.GetItemInfo(thing.Key, 0), stackNumber = thing.Value })]);

    void AskToSweep(int times, Action sweep)
    {
        // Fixed when the question is asked, so the sum shown is the sum checked on OK: at 100 a
        // sweep, three tries make 300. With the lasting card it is 0 and the text without a price
        // is used.
        var price = costMoney * times;
        CardsTipPanel.ShowMsgBox(Local("SweepTipPanel_Title"), costMoney >= 1 ? Local("SweepTipPanel_Tip1", price) : Local("SweepTipPanel_Tip3"), Local("SweepTipPanel_Tip2"), _ =>
        {
            if (Role?.HaveEnoughMoney(CapitalType.CAPITAL_TSILVER, price, jumpTo: true, null, showTip: true) == true)
                sweep();
        }, null, null, null);
    }

    void OnForeverCallBack()
    {
        // Without a role the comparison with null is false, so the normal price applies.
        var isFree = Role?.ReadInt("ForeverCardState") > 0;
        costMoney = isFree ? 0 : GameConfigManager.GetIntVal("DailyZoneSweep");
        Show("OwnMoney", !isFree);
        Write("NeedMoney", isFree ? Local("DailyZonePanel_SweepTip2") : Local("DailyZonePanel_SweepTip", costMoney));
        Show("SweepPrice", !isFree);
        Child<PriceTag>("SweepPrice").Show(CapitalType.CAPITAL_TSILVER, costMoney, judge: false); // what the player has stands beside it
    }

    void OnSilverCallback()
    {
        var silver = Role?.moneyData.GetMoneyValueByType((int)CapitalType.CAPITAL_TSILVER) ?? 0;
        // Measured against one sweep only, not against all tries left.
        Write("Own", silver < costMoney ? LabelTool.RedString(silver.ToString()) : LabelTool.GreenString(silver.ToString()));
    }

    void SecretRecordUpdateCallBack(RecordMode mode, int id, CloneSceneRecordItem row)
    {
        // A valid UPDATE touches just the count and the open page. Any other mode, or a row whose
        // values aren't valid, has all cards built again, as the set of open zones may differ.
        if (mode != RecordMode.UPDATE || !row.Values.IsValid())
            DrawSoon(ShowZones); // others are open now
        if (mode != RecordMode.UPDATE || !zoneLeftNumDic.TryGetValue(row.id, out var text))
            return;
        text.text = LeftOf(row);
        // Compared by id, so a different row object for the same record still reaches the page and
        // replaces the one in _shown.
        if (_shown is var (zones, shown) && shown.id == row.id && Child("SelectBG").activeSelf)
            ShowSelectZone(zones, row);
    }

    /// <summary>An arrow shows where more cards lie.</summary>
    void OnScrollRectChange()
    {
        // Width counted for each card. The content's X falls below 0 as it is scrolled: four cards
        // make 1400, so in a room of 1000 only the right arrow shows at X 0, and only the left one
        // at X -400, where 1000 is not above 1001. The extra 1 absorbs small remainders.
        const float card = 350;
        var (content, room) = (Child<UIRect>("Content"), Child<ScrollView>("Scroll View").sceneObject.rect!.rect.Width);
        Show("Left", content.anchoredPosition.X < 0);
        Show("Right", content.anchoredPosition.X + _cards.Count * card > room + 1);
    }
}

/// <summary>Asks before sweeping is paid. Opened with title, price and tip, then what OK and what the way back do, each with its argument.</summary>
public sealed class CardsTipPanel : PanelLogic
{
    const int Parameters = 7;

    /// <summary>
    /// The order of this array is the contract with OnOpen, which reads it by index; a new entry
    /// must also change Parameters.
    /// </summary>
    public static void ShowMsgBox(string title, string price, string tip, Action<object?>? ok, object? okArgument, Action<object?>? cancel, object? cancelArgument) =>
        UIManager.CreatePanel<CardsTipPanel>(true, [title, price, tip, ok, okArgument, cancel, cancelArgument]);

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("MaskImg"), HideSelf, ButtonAniType.none);
        BindButton(Child<Button>("BtnBuy"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not { Length: >= Parameters })
        {
            HideSelf();
            return;
        }
        Follow(ShowState, Role?.moneyData, Role?.ChangesOf("ForeverCardState"));
        ShowState();
        foreach (var (child, text) in (ReadOnlySpan<(string, object?)>)[("Title", showParams[0]), ("labMoney", showParams[1]), ("Tip", showParams[2])])
            Write(child, text as string ?? "");
        Bind("BtnSweep", showParams[3], showParams[4]);
        Bind("BtnClose", showParams[5], showParams[6]);
    }

    /// <summary>
    /// Runs the action first and hides afterwards. A null action, as AskToSweep passes for the way
    /// back, leaves a button that only closes.
    /// </summary>
    void Bind(string child, object? action, object? argument) => BindButton(Child<Button>(child), () =>
    {
        (action as Action<object?>)?.Invoke(argument);
        HideSelf();
    });

    void ShowState()
    {
        Write("Own", (Role?.moneyData.GetMoneyValueByType((int)CapitalType.CAPITAL_TSILVER) ?? 0).ToString());
        Show("BtnBuy", !(Role?.ReadInt("ForeverCardState") > 0));
    }
}
