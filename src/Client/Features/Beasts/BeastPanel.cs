namespace Vela.Client;

/// <summary>Pages of <see cref="BeastPanel"/>.</summary>
public enum BeastPage { Info, Upgrade, Bag }

/// <summary>
/// The beasts that come along, and the gear without which they don't fight. It opens with nothing, or with a <see cref="BeastPage"/> and what that page is to
/// begin with: a slot for the bag, a worn piece for strengthening.
/// </summary>
public partial class BeastPanel : PanelLogic
{
    UIToggle tog_Info = null!, tog_Upgrade = null!, tog_Bag = null!;
    /// <summary>The next turn to the bag shows this slot only; a turn by hand shows all.</summary>
    bool isJumpBag;
    /// <inheritdoc cref="isJumpBag"/>
    int JumpBagTarget;
    /// <summary>To be chosen on the page of strengthening.</summary>
    PackDataViewBeastEquipBoxItem? targetUpgradeItem;

    static BeastBoxDataView Box => Instance.Get<BeastBoxDataView>()!;
    static BeastEquipBoxDataView Worn => Instance.Get<BeastEquipBoxDataView>()!;

    public override void OnInit()
    {
        base.OnInit();
        (tog_Info, tog_Upgrade, tog_Bag) = (Child<UIToggle>("tog_Info"), Child<UIToggle>("tog_Upgrade"), Child<UIToggle>("tog_Bag"));
        BindButton(Child<Button>("btn_Close"), HideSelf);
        InitInfo();
        InitBag();
        InitUpgrade();
        BindUIToggle(tog_Info, OnSwitchInfo);
        BindUIToggle(tog_Upgrade, OnSwitchUpgrade);
        BindUIToggle(tog_Bag, OnSwitchBag);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        var page = showParams is [IConvertible asked, ..] ? (BeastPage)Convert.ToInt32(asked) : BeastPage.Info; // links name it as a number
        (isJumpBag, JumpBagTarget) = (true, page == BeastPage.Bag && showParams is [_, int slot, ..] ? slot : 0);
        if (page == BeastPage.Upgrade && showParams is [_, var piece, ..])
            targetUpgradeItem = piece as PackDataViewBeastEquipBoxItem;
        (page switch { BeastPage.Upgrade => tog_Upgrade, BeastPage.Bag => tog_Bag, _ => tog_Info }).SwitchToggleOn();
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    void OnSwitchInfo(bool on)
    {
        if (!on)
            return;
        OpenInfo(BeastInfoPage.Prop);
        CloseUpgrade();
    }

    void OnSwitchBag(bool on)
    {
        if (!on)
            return;
        curSlot = isJumpBag ? JumpBagTarget : 0;
        isJumpBag = false;
        OpenInfo(BeastInfoPage.Bag);
        CloseUpgrade();
    }

    void OnSwitchUpgrade(bool on)
    {
        if (!on)
            return;
        CloseInfo();
        OpenUpgrade();
    }

    protected override void OnLeave()
    {
        CloseInfo();
        CloseUpgrade();
    }

    /// <summary>0 when none is chosen.</summary>
    public int GetSelectBeastId() => Chosen?.ID ?? 0;

    /// <summary>What the chosen beast wears there.</summary>
    public PackDataViewBeastEquipBoxItem? GetBesatEquipBoxItem(int slotType) => GetSelectBeastId() is not 0 and var beast ? Worn.GetItem(beast, slotType) : null;
}
