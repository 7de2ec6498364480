using Vela.RedPoint;
using static Vela.Client.CRoleObject.AFMFunction;

namespace Vela.Client;

/// <summary>Where things are made: one tab has the recipes, the other makes gear out of gear. It opens with the number of the tab.</summary>
public sealed partial class ComposePanel : PanelLogic
{
    /// <summary>The tab, and the tree that it shows on the left.</summary>
    public enum ComposeType { Common, Equip }

    /// <summary>In the order of <see cref="ComposeType"/>: the tab's button, its mark, its page, and the function that must be open.</summary>
    static readonly (string Button, string Mark, string Page, CRoleObject.AFMFunction Function)[] Tabs =
        [("Tog_CommonCompose", "ComSelect", "CommonPart", AFM_ITEM_COMPOSE), ("Tog_Forge", "EquipSelect", "ForgePanel", AFM_FORGING)];

    UICommonBind comPart = null!, equipPart = null!;
    List<Action> tabActions = [];
    ComposeType curTab;
    /// <summary>What the player came for, to make it or to make something of it.</summary>
    string _wanted = "";

    static ComposeRPNode? Badges => Instance.Get<RedPointControl>()?.GetRPNode("ComposePanel_1_RedPoint") as ComposeRPNode;

    /// <summary>The tab, and the thing that the player came for.</summary>
    [WayIn]
    static Args Arguments(Args usual, Args given) => [usual.FirstOrDefault() ?? 0, WayInAttribute.ThingOf(given)];

    public override void OnInit()
    {
        base.OnInit();
        (comPart, equipPart) = (Child<UICommonBind>("CommonPart"), Child<UICommonBind>("ForgePanel"));
        InitTree();
        InitCommonPart();
        InitEquipPart();
        BindButton(Child<Button>("BtnClose"), HideSelf);
        tabActions = BindTab([.. Tabs.Select((tab, i) => new ToggleTab
        {
            btnTab = Child<Button>(tab.Button), m_ActiveObj = Child(tab.Mark), m_TabPanel = Child(tab.Page),
            m_ToggleEnableAction = () => Role?.CheckFuncActivity(tab.Function, showTip: true) == true,
            m_ToggleAction = () => ShowTab((ComposeType)i),
        })]);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Listeners.Add(Badges?.userDelegate, RedCallBack);
        OpenEquipPart();
        Follow(ShowLimit, Role?.ChangesOf("Level"), Role?.ChangesOf("TrainStateLevel"));
        Role?.AddPackDataUpdataCallBack(OnPackDataChange);
        _wanted = WantedOf(showParams);
        tabActions[showParams is [int tab, ..] && tab >= 0 && tab < tabActions.Count ? tab : 0]();
    }

    public override void OnRefresh(Args? showParams)
    {
        _wanted = WantedOf(showParams);
        if (showParams is [int tab, ..] && tab >= 0 && tab < tabActions.Count && (tab != (int)curTab || _wanted.Length > 0))
            tabActions[tab]();
    }

    static string WantedOf(Args? showParams) => showParams is [_, string item, ..] ? item : "";

    void ShowTab(ComposeType tab)
    {
        curTab = tab;
        ClearTabs();
        StopRun();
        ClearComInfo();
        lastTpl = null;
        if (tab == ComposeType.Common)
            SelectCommonPart();
        else
            SelectEquipPart();
        RedCallBack(null);
    }

    protected override void OnLeave()
    {
        ClearTabs();
        StopRun();
        Role?.RemovePackDataUpdataCallBack(OnPackDataChange);
        ClearComInfo();
        lastTpl = null;
        CloseEquipPart();
    }
}
