/*
 * Shows the soul stones of an element, with what they give and how many were taken in, and lets
 * the player feed one at a time. The panel builds a SoulParam for each stone from the item, its
 * rule and the element's count, and opens a row with it. A row sends the request but doesn't
 * change its own count; the panel rebuilds all params when the followed element data changes.
 * Between those rebuilds a row follows only the bag, to keep its button right.
 */
namespace Vela.Client;

/// <summary>What an <see cref="ElementSoulItem"/> shows.</summary>
public sealed class SoulParam
{
    public int SoulID;
    public string SoulName = "", SoulIcon = "";
    /// <summary>How many the element can take in, and how many it has.</summary>
    public int MaxNum, CurNum;
    public int UnLockStep;
    /// <summary>That step is reached.</summary>
    public bool isActive;
    /// <summary>What each gives.</summary>
    public BasePropTpl? SoulProp;
}

/// <summary>The soul stones that an element can take in. It opens with an <see cref="ElementItem"/>, and the stone to show first.</summary>
public sealed class ElementSoulPanel : PanelLogic
{
    static readonly Dictionary<ElementType, (string Title, string Content, string Stone)> Texts = new()
    {
        [ElementType.RIDE_ELEMENT] = ("491", "494", "505"), [ElementType.SERVANT_ELEMENT] = ("490", "493", "504"), [ElementType.IMMORTAL_WEAPON_ELEMENT] = ("492", "495", "502"),
    };

    ElementItem? element;
    readonly List<SoulParam> soulParams = [];
    string tarSoulID = "";

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [ElementItem given, ..])
        {
            HideSelf(); // nobody has grown it yet
            return;
        }
        element = given;
        // A type without an entry leaves the three texts as they are.
        if (Texts.TryGetValue(element.ElementType, out var texts))
            foreach (var (name, key) in (ReadOnlySpan<(string, string)>)[("txt_Title", texts.Title), ("txt_Content", texts.Content), ("txt_ItemName", texts.Stone)])
                Write(name, Local(key));
        if (showParams.ElementAtOrDefault(1) is ItemInfo stone)
            tarSoulID = stone.strID;
        Follow(OnShowSouls, Instance.Get<ElementDataView>()!.ElementSoulTableDelegate, Instance.Get<ElementDataView>()!.ElementUpgradeDelegate);
        OnShowSouls();
    }

    public override void OnRefresh(Args? showParams)
    {
        // OnOpen follows its sources again, so the old listeners are ended first.
        EndListening();
        OnOpen(showParams);
    }

    void OnShowSouls()
    {
        soulParams.Clear();
        foreach (var stone in element!.ElementSouls)
        {
            // The stone's number is also its item id: as text it finds the item and the element's
            // count, as a number the rule.
            var (id, item, rule) = (stone.ToString(), UtilsItem.GetItemInfo(stone.ToString(), 0), SoulStoneData.GetTpl(stone));
            var step = element.GetStepBySoulID(id);
            // A stone without a rule gets a MaxNum of 0 and no properties, so its row has no room
            // and its button stays unready.
            soulParams.Add(new()
            {
                SoulID = stone, SoulName = UtilsItem.GetName(item), SoulIcon = UtilsProp.GetItemIconPath(item), MaxNum = rule?.MaxUseNum ?? 0, CurNum = element.GetSoulNumByID(id),
                UnLockStep = step, isActive = element.ElementStep >= step, SoulProp = rule is null ? null : TemplateManager.GetTemplateData<ElementPackData>()?.GetTemplate(rule.BasePak),
            });
        }
        // The index is -1 when no stone matches tarSoulID, as when the panel has only been opened
        // without one.
        Child<LoopList>("scroll_Souls").Show(soulParams, static (ElementSoulItem row, SoulParam soul) => row.Open([soul]),
            of: (element, tarSoulID), from: soulParams.FindLastIndex(soul => soul.SoulID.ToString() == tarSoulID));
    }
}

/// <summary>A soul stone, what it gives and how many of it were taken in.</summary>
public sealed class ElementSoulItem : SubPanelLogic
{
    const string FromStep = "506", Each = "SoulEach";
    const int OfLaterStep = 630001, TakesNoMore = 630002;

    Text txt_Property = null!, txt_SoulNum = null!, _name = null!, _each = null!;
    UIImage slider_SoulNum = null!;
    Button btn_Advanced = null!;
    CostItem item_Cost = null!;
    /// <summary>
    /// An empty param stands in until the first OnOpen, so the methods below needn't check for
    /// null.
    /// </summary>
    SoulParam data = new();

    public override void OnInit()
    {
        (txt_Property, txt_SoulNum) = (Child<Text>("txt_Property"), Child<Text>("txt_SoulNum"));
        (_name, _each) = (Child<Text>("txt_Name"), Child<Text>("txt_Each"));
        (slider_SoulNum, btn_Advanced) = (Child<UIImage>("slider_SoulNum"), Child<Button>("btn_Advanced"));
        item_Cost = UIManager.ViewOn<CostItem>(Child("item_Cost"));
        BindButton(btn_Advanced, OnClick);
    }

    /// <param name="args">A <see cref="SoulParam"/>.</param>
    public override void OnOpen(Args? args)
    {
        if (args is not [SoulParam soul, ..])
            return;
        data = soul;
        // Only the button depends on the bag; the rest of the row is redrawn when the panel opens
        // it again.
        Follow(ShowReady, Role?.BagChanges);
        ShowSoulInfo();
    }

    protected override void OnLeave() => item_Cost.Hide();

    void ShowSoulInfo()
    {
        _name.text = data.SoulName;
        txt_SoulNum.text = $"{data.CurNum}/{data.MaxNum}";
        // 3 of 10 fills 0.3. The cast keeps integer division from giving 0, and the check for 0
        // avoids dividing by it.
        slider_SoulNum.fillAmount = data.MaxNum == 0 ? 0 : (float)data.CurNum / data.MaxNum;
        // Before its step is reached, the row names that step in place of the gains.
        txt_Property.text = data.isActive ? string.Join(",", Gains()) : Local(FromStep, data.UnLockStep);
        _each.text = Local(Each, string.Join(", ", Properties(data.SoulProp).Select(static property => $"{property.Name} +{property.Value}")));
        item_Cost.Open([new CostParam(data.SoulID.ToString(), 1, iscap: false)]);
        ShowReady();
    }

    /// <summary>What all of them give together.</summary>
    IEnumerable<string> Gains()
    {
        // With 4 taken in, the pack is combined with itself at a ratio of 3, the first stone being
        // the pack itself. With 0 or 1 the plain pack is used, and for 0 the next line writes "0"
        // as each value, so the names still show.
        var total = data.CurNum > 1 ? data.SoulProp?.CombinePackWithRatio(data.SoulProp, data.CurNum - 1) : data.SoulProp;
        return Properties(total).Select(property => $"{property.Name} + {(data.CurNum < 1 ? "0" : property.Value)}");
    }

    /// <summary>
    /// A missing pack gives an empty list, and properties of zero are left out.
    /// </summary>
    static IEnumerable<(string Name, string Value)> Properties(BasePropTpl? pack) =>
        (pack?.GetPropsListWithoutZero() ?? []).Select(static property => (Local(property.Key), UtilsProp.GetPorpValueStr(property.Key, property.Value)));

    bool HasRoom => data.isActive && data.CurNum < data.MaxNum;

    /// <summary>
    /// The first reason that applies is shown: step not reached, no room left, none in the bag.
    /// Null means ready, and without a role the count is null, which falls to the last reason.
    /// </summary>
    void ShowReady() => btn_Advanced.ShowReady(!data.isActive ? Local("NotYet")
        : !HasRoom ? Local("FullyGrown")
        : Role?.GetItemCountByItemId(data.SoulID.ToString()) > 0 ? null : Local("NoneInBag"));

    void OnClick()
    {
        // Room is checked before the bag, so a stone that can't be taken in yet, or any more, gets
        // its message without the bag being asked. One press sends one stone.
        if (!HasRoom)
            SystemText.ShowNoneSystemText(data.isActive ? TakesNoMore : OfLaterStep, null);
        else if (Role?.HaveEnoughItem(data.SoulID.ToString(), 1, jumpTo: true) == true)
            MessageHandler.OnElementAddSoul(data.SoulID.ToString());
    }
}
