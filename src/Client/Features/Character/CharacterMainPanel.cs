/*
 * Shows the worn pieces, money, attributes and bag of the role on three tabbed pages. OnInit finds
 * the children and builds the delegates and tabs once; OnOpen fills the screen, subscribes to
 * changes and ends in OnRefresh, which picks the page. A change of equipment arrives in
 * OnWornChanged and redraws the worn cells. OnLeave recycles those cells, clears the figure and
 * takes back the equipment callback, so what OnOpen sets up has to be matched there.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>The role with its attributes and its bag, on one screen. Opened with the number of a page: 0 to 2.</summary>
public partial class CharacterMainPanel : PanelLogic
{
    /// <summary>
    /// BagPage is the index of the bag in the list given to BindTab, so the order there must agree
    /// with it. Positions run from 1 to PiecesWorn, and the panel needs a child "Worn1" to "Worn11"
    /// for them.
    /// </summary>
    const int PiecesWorn = 11, BagPage = 1;

    Text title = null!, txtCrime = null!;
    UISceneBox mRoleImage = null!;
    SceneObject mUiLeft = null!;
    List<Action> m_characterTabActions = [];
    (CapitalType Type, DelegateFunction Show)[] _money = [];
    (string Name, BindPropManager.BindCallBackDelelage Show)[] _attributes = [];
    readonly List<NormalItem> _worn = [];

    public override void OnInit()
    {
        base.OnInit();
        (title, txtCrime) = (Child<Text>("Title"), Child<Text>("CrimeValue"));
        (mRoleImage, mUiLeft) = (Child<UISceneBox>("ModelTexture"), Child("Left"));
        DelegateFunction Money(string label) => value => Write(label, value.ToString());
        _money = [(CapitalType.CAPITAL_COPPER, Money("lblCoin")), (CapitalType.CAPITAL_GOLD, Money("lblMoney")), (CapitalType.CAPITAL_TSILVER, Money("lblTradeSilver"))];
        _attributes =
        [
            .. from attribute in RoleInfoPanel.Attributes
               let label = ChildIfAny<Text>(attribute.Label)
               where label is not null
               select (attribute.Name, (BindPropManager.BindCallBackDelelage)(role => label.text = attribute.Write(role))),
        ];
        BindExit(Child<Button>("EquipEmpty9"), "FashionPanel", FashionType.FASHION_TYPE_CLOTH);
        BindExit(Child<Button>("EquipEmpty10"), "FashionPanel", FashionType.FASHION_TYPE_MOUNT);
        BindButton(Child<Button>("btnHelp"), static () => UIManager.CreatePanel<SystemTips>(true, [Local("CharacterMainPanel_HelpTitle"), Local("CharacterMainPanel_Help")]));
        BindButton(Child<Button>("ClosedBtn"), HideSelf);
        InitBagTabDic();
        InitBag();
        m_characterTabActions = BindTab(
        [
            Page("PropertyTab", "PropertyPanelMid", () => title.text = Local("CharacterPanel_Title")),
            Page("BagTab", "BagPanelMid", () =>
            {
                // Choosing the bag page also puts its inner tabs back to the first, so that list
                // must be filled before this action runs.
                m_bagTabActions[0]();
                title.text = Local("CharacterPanel_Bag");
            }),
            Page("InfoTab", "PropBG", () => title.text = Local("CharacterPanel_Title")),
        ]);
    }

    ToggleTab Page(string tab, string page, Action chosen)
    {
        var button = Child<Button>(tab);
        return new()
        {
            btnTab = button, m_TabPanel = Child(page), m_ActiveObj = button.sceneObject.FindChild("Select"),
            m_NoActiveObj = button.sceneObject.FindChild("NoSelect"), m_ToggleAction = chosen,
        };
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        SetLeftUiVisible(true);
        RoleModel.Show(mRoleImage);
        ShowWorn();
        foreach (var (type, show) in _money)
            Listeners.Add(role.moneyData, type, show, now: true);
        // OnInit kept just the attributes whose label this panel has, so no handler here meets a
        // null label.
        foreach (var (name, show) in _attributes)
            Listeners.Add(role, name, show, now: true);
        // The named method, not a lambda, is passed because OnLeave must hand over an equal
        // delegate to take it off again.
        Instance.Get<RoleEquipDataView>()!.AddEquipUpdataCallBack(OnWornChanged);
        txtCrime.text = role.criminalValue.ToString();
        OpenBag(role);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        // Takes the page from the first argument, as a tab or as a plain number, and falls back to
        // 0 for anything else. The clamp below keeps a wrong number inside the list: with three
        // tabs, 7 selects index 2 and -1 selects index 0.
        var page = showParams is [ItemDefine.EquipPanelTab tab, ..] ? (int)tab : showParams is [int number, ..] ? number : 0;
        m_characterTabActions[Math.Clamp(page, 0, m_characterTabActions.Count - 1)]();
        if (page == BagPage)
            ShowLockedPlaces();
    }

    /// <summary>The figure and all around it.</summary>
    public void SetLeftUiVisible(bool visible)
    {
        mRoleImage.sceneObject.SetActive(visible);
        mUiLeft.SetActive(visible);
    }

    void OnWornChanged(int type, string index) => ShowWorn();

    void ShowWorn()
    {
        // Cells of the previous call go back first, or a second call would lay new ones over them.
        // Positions without a piece stay empty.
        GiveWornBack();
        for (var position = 1; position <= PiecesWorn; position++)
            if (UtilsItem.GetEquipInfoByIdx(position) is { } piece
                && UIManager.CreateNormalItem(piece.itemInfo, 0, () => UIManager.CreatePanel<EquipTipsPanel>(true, [ShowTip.OpenType.Equip, piece])) is { } cell)
            {
                cell.transform.AttachTo(Child($"Worn{position}").transform);
                _worn.Add(cell);
            }
    }

    void GiveWornBack()
    {
        foreach (var cell in _worn)
            UIManager.RecycleNormalItem(cell);
        // Emptying the list keeps a later call from recycling the same cells twice.
        _worn.Clear();
    }

    protected override void OnLeave()
    {
        GiveWornBack();
        mRoleImage.ClearModels(destroyRoot: true);
        Instance.Get<RoleEquipDataView>()!.RemoveEquipUpdataCallBack(OnWornChanged);
        CloseBag();
    }
}
