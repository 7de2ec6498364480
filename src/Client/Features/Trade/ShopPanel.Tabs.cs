namespace Vela.Client;

public partial class ShopPanel // its pages, and two rows of tabs on each
{
    /// <summary>A page or a tab, with the tabs below it in their order.</summary>
    public sealed class ShopType
    {
        /// <summary>1 for pages, 2 and 3 for the tabs on them.</summary>
        public int subLevel;
        /// <summary>The page, or the number of the tab.</summary>
        public int type;
        public string typeDec = "";
        public Dictionary<int, ShopType> typeMap { get; } = [];

        internal ShopType? Below(int key, string caption = "")
        {
            if (key != 0 && !typeMap.ContainsKey(key))
                typeMap[key] = new() { subLevel = subLevel + 1, type = key, typeDec = caption };
            return typeMap.GetValueOrDefault(key);
        }
    }

    static readonly (ShopPage Page, string Toggle, MessageDefine.ShopType Asked)[] Pages =
    [
        (ShopPage.GoldShop, "toggle_Gold", MessageDefine.ShopType.SHOP_TYPE_NONE),
        (ShopPage.BindGoldShop, "toggle_BindGold", MessageDefine.ShopType.SHOP_TYPE_BINDGOLD),
        (ShopPage.TSilverShop, "toggle_TSilver", MessageDefine.ShopType.SHOP_TYPE_NONE),
        (ShopPage.OtherShop, "toggle_Other", MessageDefine.ShopType.SHOP_TYPE_NONE),
        (ShopPage.SiliverShop, "toggle_Siliver", MessageDefine.ShopType.SHOP_TYPE_SLIVER),
    ];

    /// <summary>The shops on the page for other currencies, by their tabs.</summary>
    static readonly MessageDefine.ShopType[] OtherShops =
    [
        MessageDefine.ShopType.SHOP_TYPE_AREAN, MessageDefine.ShopType.SHOP_TYPE_GENIE, MessageDefine.ShopType.SHOP_TYPE_CHIVALRY,
        MessageDefine.ShopType.SHOP_TYPE_TOKEN, MessageDefine.ShopType.SHOP_TYPE_LUCKY, MessageDefine.ShopType.SHOP_TYPE_SPIRIT,
    ];

    readonly ShopType _pages = new();
    readonly Dictionary<ShopPage, UIToggle> _pageToggles = [];
    readonly TabRow _tabs = new("Prefab_ShopSubItem1"), _lowerTabs = new("Prefab_ShopSubItem2");
    ShopType? curShopType, curShopSubType1, curShopSubType2;

    void InitTabs()
    {
        foreach (var row in (TemplateManager.GetTemplateData<ShopTypeData>()?.GetAll() ?? []).OrderBy(static row => row.Id)) // whichever feature brings it
            _pages.Below(row.Type)?.Below(row.SubType1, row.SubType1 == 0 ? "" : GetString(row.ShopName, StringType.ShopName))?.Below(row.SubType2);
        (_tabs.Group, _tabs.Template) = (Child<UIToggleGroup>("toggleGroup_Type1"), Child("prefab_TypeItem1"));
        (_lowerTabs.Group, _lowerTabs.Template) = (Child<UIToggleGroup>("toggleGroup_Type2"), Child("prefab_TypeItem2"));
        foreach (var (page, name, asked) in Pages)
        {
            var toggle = _pageToggles[page] = Child<UIToggle>(name);
            toggle.sceneObject.SetActive(_pages.typeMap.ContainsKey((int)page));
            BindUIToggle(toggle, on =>
            {
                if (on)
                    OnSwitchPage(page, asked);
            });
        }
    }

    void SwitchPageOn()
    {
        // Who has no gold yet begins with what it can buy.
        var usual = Role?.moneyData.MGold == 0 && _pages.typeMap.ContainsKey((int)ShopPage.TSilverShop) ? ShopPage.TSilverShop : ShopPage.GoldShop;
        var toggle = _pageToggles.GetValueOrDefault(curShopPage) ?? _pageToggles[usual];
        toggle.sceneObject.SetActive(true); // whoever is led to an empty page sees where it is
        toggle.SwitchToggleOn();
    }

    void OnSwitchPage(ShopPage page, MessageDefine.ShopType asked)
    {
        (curShopPage, curShopSubPage, mustShopSubPage) = (page, mustShopSubPage, 1);
        ClearGoods();
        _tabs.Clear();
        _lowerTabs.Clear();
        (curShopType, curShopSubType1, curShopSubType2) = (_pages.typeMap.GetValueOrDefault((int)page), null, null);
        if (asked != MessageDefine.ShopType.SHOP_TYPE_NONE)
            MessageHandler.OnLogicQueryShop((int)asked);
        ShowCapital();
        if (curShopType is not null)
            _tabs.Show(curShopType, this, (page == ShopPage.OtherShop ? null : WantedTab) ?? PlaceOf(curShopType, curShopSubPage)); // each other shop has money of its own
    }

    /// <summary>Where the tab with this number stands; without one, the place itself.</summary>
    static int PlaceOf(ShopType page, int tab) => page.typeMap.Keys.ToList().IndexOf(tab) is >= 0 and var place ? place : tab - 1;

    /// <summary>The chosen tab, if it has what the player came for; else the first one that has it.</summary>
    int? WantedTab => curShopType is null ? null : curShopSubType1 is { } own && HasWanted(own) ? PlaceOf(curShopType, own.type) : TabWith(curShopType, static (panel, tab) => panel.HasWanted(tab));

    bool HasWanted(ShopType tab) => tab.typeMap.Values.Any(lower => HasWanted(tab, lower));

    /// <summary>Another shop's goods may be known already, but not yet those of the chosen one.</summary>
    bool IsKnown(ShopType tab) => tab.typeMap.Values.Any(lower => Role?.GetShopGoods(curShopPage, tab.type, lower.type) is not null);

    /// <summary>The server has told what a shop sells. What the player came for may stand on another tab than the one that shows.</summary>
    public void OnGoodsCame()
    {
        if (WantedTab is { } tab && curShopSubType1 is not null && curShopSubType2 is not null && !HasWanted(curShopSubType1, curShopSubType2) && IsKnown(curShopSubType1))
        {
            ClearGoods();
            _tabs.Clear();
            _tabs.Show(curShopType!, this, tab);
        }
        else
            ShowGoods();
    }

    /// <summary>A tab was chosen.</summary>
    public void OnSwitchSubType1(int type)
    {
        ClearGoods();
        _lowerTabs.Clear();
        (curShopSubType1, curShopSubType2) = (curShopType?.typeMap.GetValueOrDefault(type), null);
        if (curShopSubType1 is null)
            return;
        if (curShopPage == ShopPage.OtherShop && type > 0 && type <= OtherShops.Length)
            MessageHandler.OnLogicQueryShop((int)OtherShops[type - 1]);
        if (curShopSubType1.typeMap.Count == 0)
            return;
        curShopSubPage = type;
        _lowerTabs.Group.Get<CanvasGroup>()!.alpha = curShopSubType1.typeMap.Count > 1 ? 1 : 0; // one alone is no choice
        _lowerTabs.Show(curShopSubType1, this, TabWith(curShopSubType1, static (panel, tab) => panel.HasWanted(panel.curShopSubType1!, tab)) ?? 0);
    }

    /// <summary>The first tab below a node on which stands what the player came for.</summary>
    int? TabWith(ShopType parent, Func<ShopPanel, ShopType, bool> has)
    {
        if (curSelectShopItem.Length > 0)
            foreach (var (i, tab) in parent.typeMap.Values.Index())
                if (has(this, tab))
                    return i;
        return null;
    }

    bool HasWanted(ShopType tab, ShopType lower) => Role?.GetShopGoods(curShopPage, tab.type, lower.type)?.Exists(good => good.strID == curSelectShopItem) == true;

    /// <summary>A tab below the chosen one was chosen.</summary>
    public void OnSwitchSubType2(int type)
    {
        ClearGoods();
        curShopSubType2 = curShopSubType1?.typeMap.GetValueOrDefault(type);
        if (curShopSubType2 is not null)
            ShowGoods();
    }

    sealed class TabRow(string pool)
    {
        public UIToggleGroup Group = null!;
        public SceneObject Template = null!;
        readonly List<SceneObject> _items = [];

        /// <summary>Shows the tabs below a node and switches one on.</summary>
        public void Show(ShopType parent, ShopPanel panel, int chosen)
        {
            foreach (var node in parent.typeMap.Values)
                if (UIManager.LoadCommonUIs<ShopSubTypeItem>(pool, Template) is { } item)
                {
                    item.transform.AttachTo(Group.transform);
                    item.Open([node, panel]);
                    item.Toggle.group = Group;
                    _items.Add(item.sceneObject);
                }
            if (_items.Count > 0)
                Group.GetToggleOn(Math.Clamp(chosen, 0, _items.Count - 1));
        }

        public void Clear()
        {
            foreach (var item in _items)
            {
                item.SetActive(false); // leaves the group at once
                AssetManager.Despawn(item, AssetManager.DespawnType.Destroy);
            }
            _items.Clear();
        }
    }
}

/// <summary>A tab of the shop.</summary>
public class ShopSubTypeItem : SubPanelLogic
{
    public UIToggle Toggle { get; private set; } = null!;

    public override void OnInit()
    {
        Toggle = Child<UIToggle>("toggle_type");
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [ShopPanel.ShopType node, ShopPanel panel, ..])
            return;
        BindText(Child<Text>("txt_typeDec"), node.typeDec);
        BindUIToggle(Toggle, on =>
        {
            if (!on)
                return;
            if (node.subLevel == 2)
                panel.OnSwitchSubType1(node.type);
            else
                panel.OnSwitchSubType2(node.type);
        });
    }
}
