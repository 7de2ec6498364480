namespace Vela.Client;

/// <summary>
/// Cards of people one has met: what those who belong together give, what cards are made of, and where some are sold. It opens with
/// a tab or with nothing. Each tab is a part of its own; the box that asks how many belongs to two of them.
/// </summary>
public sealed class BiographyPanel : PanelLogic
{
    public enum BiographyTab { Total, Decompose, Shop }
    public enum DecomposeState { Single, Multi }

    const int NothingChosen = 100063, Made = 5452, TakenApart = 100020;

    readonly SubPanelLogic[] _tabs = new SubPanelLogic[3];
    List<Action> _choices = [];
    UICommonBind _confirm = null!;
    HowMany _count = null!;

    static CatalogDataView Cards => Instance.Get<CatalogDataView>()!;

    /// <summary>One that is open already goes to the tab, or to a card that shall be made.</summary>
    [WayIn]
    static Args? Arguments(Args usual, Args given)
    {
        if (UIManager.GetPanelScript<BiographyPanel>() is not { isShowing: true } panel)
            return usual;
        panel.SwitchTab(usual is [int tab, ..] ? tab : 0, given.FirstOrDefault() as string ?? "");
        return null;
    }

    public override void OnInit()
    {
        BindButton(Child<Button>("Btn_close"), HideSelf);
        _tabs[0] = UIManager.ViewOn<BiographyChapters>(Child("UI_volume"));
        _tabs[1] = UIManager.ViewOn<BiographyDepot>(Child("UI_depot"));
        _tabs[2] = UIManager.ViewOn<BiographyShop>(Child("UI_convert"));
        _choices = BindTab(
        [
            .. new[] { ("MountBtn", "MountActive"), ("DecomposeBtn", "DecomposeActive"), ("ComposeBtn", "ComposeActive") }.Select((tab, i) => new ToggleTab
            {
                btnTab = Child<Button>(tab.Item1), m_ActiveObj = Child(tab.Item2), m_TabPanel = _tabs[i].sceneObject,
                m_ToggleAction = () =>
                {
                    Write("Txt_title", Local($"CatalogTitle{i}"));
                    _tabs[i].Refresh();
                },
            }),
        ]);
        _confirm = Child<UICommonBind>("ComfirmPart");
        _count = _confirm.Get<HowMany>("Count")!;
        foreach (var way in (string[])["btnComfireClose", "BtnClose"])
            BindButton(_confirm.Get<Button>(way), CloseConfirm);
    }

    public override void OnOpen(Args? showParams)
    {
        CloseConfirm();
        _success = 0;
        Listeners.Add(Cards.packDataDelegate, _ => TellSuccess());
        Listeners.Add(Role?.CatalogActiveRecordData, (_, _, _) => TellSuccess());
        foreach (var tab in _tabs)
            tab.Open([this]);
        SwitchTab(showParams is [int chosen, ..] ? chosen : 0, "");
    }

    public override void OnRefresh(Args? showParams) => SwitchTab(showParams is [int chosen, ..] ? chosen : 0, "");

    protected override void OnLeave()
    {
        foreach (var tab in _tabs)
            tab.Close();
    }

    public void SwitchTab(int tab, string itemId)
    {
        if (tab == (int)BiographyTab.Decompose && UtilsItem.GetItemInfo(itemId, 0) is CatalogItemInfo card)
            ComposeCatalog(card);
        else
            _choices[Math.Clamp(tab, 0, _choices.Count - 1)]();
    }

    // What the player hears of it

    const double Patience = 3;

    int _success;
    double _until;

    /// <summary>Something was asked for. The player is told once cards or entries have changed: the server may say no.</summary>
    internal void ExpectSuccess(int notice) => (_success, _until) = (notice, Clock.RealTime + Patience + GameCommand.LineSeconds);

    void TellSuccess()
    {
        if (_success != 0 && Clock.RealTime < _until)
            SystemText.ShowNoneSystemText(_success, null);
        _success = 0;
    }

    // What all tabs know of cards

    /// <summary>The role has all cards of an entry.</summary>
    public static bool IsMatchActive(Catalog entry) => entry.Cards.All(Cards.Has);

    /// <summary>How many of its entries are active.</summary>
    public static int GetChapterProgress(CatalogActiveTpl chapter) => chapter.ChapterItems.Count(static entry => Role?.CatalogActiveRecordData.HasKey(entry.id) == true);

    public static string GetColor(int colorLevel, string text) => $"<color={GameConfigManager.GetStrVal($"ItemColor{(colorLevel is >= 1 and <= 6 ? colorLevel : 0)}")}FF>{text}</color>";

    public static string GetFrame(int color) => color switch
    {
        1 => "Biography_green",
        2 => "Biography_blue",
        3 => "Biography_purple",
        4 => "Biography_yellow",
        5 => "Biography_red",
        _ => "common_img_itemcolor_0",
    };

    // How many?

    void CloseConfirm() => _confirm.sceneObject.SetActive(false);

    void Confirm(CatalogItemInfo card, string title, bool makes, int count, int most, Action<int> changed, Action<int> sure)
    {
        (_tabs[1] as BiographyDepot)!.CloseMenu();
        _confirm.sceneObject.SetActive(true);
        _confirm.Write("Title", Local(title));
        _confirm.Write("Card", UtilsItem.GetColorName(card));
        _confirm.Show("Compose", makes);
        _confirm.Show("Decompose", !makes);
        _count.Begin(1, most, count, changed, typedLeast: 0);
        BindButton(_confirm.Get<Button>("BtnBuy"), () =>
        {
            if (_count.Value < 1)
            {
                SystemText.ShowNoneSystemText(NothingChosen, null);
                return;
            }
            sure(_count.Value);
            CloseConfirm();
        });
    }

    /// <summary>Asks how many of a card shall be made of card dust.</summary>
    public void ComposeCatalog(CatalogItemInfo card)
    {
        if (Role is not { } role)
            return;
        var points = role.moneyData.MCatalog;
        Confirm(card, "CatalogCompose", makes: true, 1, card.composeScore == 0 ? 0 : int.CreateSaturating(points / card.composeScore), count =>
        {
            var cost = (long)count * card.composeScore;
            _confirm.Write("OwnNum", points.ToString());
            _confirm.Write("CostNum", points < cost ? LabelTool.RedString(cost.ToString()) : LabelTool.BlueString(cost.ToString()));
        }, count =>
        {
            if (role.HaveEnoughMoney(MoneyRecordData.CapitalType.CAPTIAL_CATALOG, (long)count * card.composeScore, jumpTo: true, completeCallBack: null, showTip: true))
            {
                ExpectSuccess(Made);
                MessageHandler.OnLogicCatalogCompose(card.strID, count);
            }
        });
    }

    /// <summary>Asks how many of a card shall be taken apart.</summary>
    public void DecomposeCatalog(PackDataViewCatalogItem item)
    {
        const int isMissing = 631201;
        if (item.StackNumber < 1)
            SystemText.ShowNoneSystemText(isMissing, null);
        else if (item is { Card: { } card, StackNumber: > 0 and var all })
            Confirm(card, "CatalogDecompse", makes: false, all, all, count => _confirm.Write("PointNum", (count * card.decomposeScore).ToString()), count =>
            {
                var values = ValueList.Get();
                values.AddInt32(1);
                values.AddString(card.strID);
                values.AddInt32(count);
                ExpectSuccess(TakenApart);
                MessageHandler.OnLogicCatalogDecompose(values);
                values.Release();
            });
    }
}
