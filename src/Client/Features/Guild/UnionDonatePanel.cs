/*
 * Lets the player pick a gift and send it to the guild. OnInit builds one item per config row and
 * opens the first as chosen, which calls back into SetSelect and fills curTpl. After that, changes
 * of buildings, funds, money or the day's count redraw the details through RefreshUI and
 * RefreshDonateTimePart. Where both run, RefreshUI comes first, because it sets bUnLock and the
 * other reads it. A donation goes out only when the type, the money and _gift all allow it.
 */
using static Vela.Client.MoneyRecordData.CapitalType;

namespace Vela.Client;

/// <summary>Gifts to the guild: money becomes funds, and merit of whoever gives it.</summary>
public sealed class UnionDonatePanel : PanelLogic
{
    const string GiftsOfDay = "GuildDonateTimes";

    readonly List<UnionDonateItem> _items = [];
    GuildDonateTpl? curTpl;
    bool bUnLock;
    CRoleObject? _role;
    OneRequest _gift;

    /// <summary>Whether the guild's bank takes it.</summary>
    public static bool IsOpen(GuildDonateTpl kind) => GuildGrowthRules.Takes(
        TemplateManager.GetTemplateData<GuildBankLvConfigData>()?.GetTemplate(Role?.GetBuildLevel(GuildBuildingType.BUILD_BUILDING_TYPE_BANK) ?? 0, allowNull: true), kind);

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(Child<Button>("Btn_Donate"), OnClickDonateBtn);
        Write("Tex_Donate", Local("273"));
        GenerateItems();
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        _role = Role;
        OnBuildings(null);
        Listeners.Add(_role, GiftsOfDay, OnTimes, now: true);
        Listeners.Add(_role?.guildBuildInfoCallBack, OnBuildings);
        Listeners.Add(_role?.guildBuildLevelUpCallback, OnBuildings);
        Listeners.Add(_role?.guildNumInfoCallBack, OnFunds);
        _role?.moneyData.RegistMoneyCallback(OnMoney);
        MessageHandler.OnLogicQueryGuildInfo();
    }

    protected override void OnLeave()
    {
        // The money callback is registered on the role's money data, not through Listeners, so it
        // is taken off here while _role still points to that role.
        _role?.moneyData.UnRegistMoneyCallback(OnMoney);
        _role = null;
    }

    void GenerateItems()
    {
        foreach (var row in TemplateManager.GetTemplateData<GuildDonateConfigData>()?.GetData() ?? [])
        {
            var card = EngineObject.Copy(Child("DonateItem"));
            card.transform.AttachTo(Child("UIToggleDonateGroup").transform);
            var item = UIManager.ViewOn<UnionDonateItem>(card);
            // The panel goes in before Open, because the first item, opened with true while _items
            // is still empty, calls SetSelect from within Open.
            item.UnionDonatePanel = this;
            item.Open([row, _items.Count == 0]);
            _items.Add(item);
        }
    }

    /// <summary>The player has chosen a gift.</summary>
    public void SetSelect(UnionDonateItem item, GuildDonateTpl row)
    {
        if (curTpl == row)
            return;
        var mark = Child("Select");
        mark.SetActive(true);
        mark.transform.AttachTo(item.transform);
        mark.transform.siblingIndex = 1;
        curTpl = row;
        RefreshUI();
        RefreshDonateTimePart();
    }

    void OnBuildings(Args? args)
    {
        foreach (var item in _items)
            item.Refresh();
        RefreshUI();
        RefreshDonateTimePart();
    }

    void OnFunds(Args? args) => RefreshUI();
    void OnMoney(long amount) => RefreshUI();

    void OnTimes(IGameSceneObject? role)
    {
        _gift.End();
        RefreshDonateTimePart();
    }

    void RefreshUI()
    {
        if (curTpl is not { } row)
            return;
        bUnLock = IsOpen(row);
        Show("Cost", bUnLock);
        Write("Tex_RewardValue", bUnLock ? Local("137", row.RewardGuild, row.RewardPlayerDonate) : LabelTool.RedString(Local("138", GuildBankLvConfigData.GetBankLevelByType(row.ID))));
        var owned = Role?.moneyData.GetMoneyValueByType(row.CapitalType) ?? 0;
        // The price is blank while locked and red when the player owns less: with a price of 100,
        // owning 99 gives red and 100 gives plain text.
        Write("Tex_ConstValue", !bUnLock ? "" : owned >= row.CapitalNumber ? row.CapitalNumber.ToString() : LabelTool.RedString(row.CapitalNumber.ToString()));
        Write("Tex_OwnValue", owned.ToString());
        foreach (var icon in (ReadOnlySpan<string>)["Img_ConstIcon", "Img_OwnIcon"])
            BindIcon(Child<UIImage>(icon), UtilsItem.GetCapitalIcon((MoneyRecordData.CapitalType)row.CapitalType));
    }

    void RefreshDonateTimePart()
    {
        var most = (int)VipRightData.GetVipRightTimes(VipRightType.vip_guild_donate_num);
        // With 3 gifts a day and 1 given, left is 2 and the text reads 2/3. Should the count
        // exceed the limit, left turns negative, Max shows 0 and the button stays off.
        var left = most - (Role?.GetGuildDonateTime() ?? 0);
        Write("Tex_DoanteTime", $"{Math.Max(left, 0)}/{most}");
        Child<Button>("Btn_Donate").interactable = left >= 1 && bUnLock;
        Child<Button>("Btn_Donate").ShowReady(!bUnLock ? Local("BankFirst") : left < 1 ? Local("NoneLeftToday") : null);
    }

    void OnClickDonateBtn()
    {
        // Begin has to stand last: && stops at the first failure, so a wrong type or too little
        // money never marks a request as begun. OnTimes ends it when the day's count changes.
        if (curTpl is { CapitalType: (int)CAPITAL_GOLD or (int)CAPITAL_BIND_GOLD } row
            && _role?.HaveEnoughMoney((MoneyRecordData.CapitalType)row.CapitalType, row.CapitalNumber, jumpTo: true, completeCallBack: null, showTip: true) == true
            && _gift.Begin(row.ID))
            MessageHandler.OnLogicGuildDonation(row.ID);
    }
}
