/*
 * Shows the salary tiers and lets a member claim the one earned last week. OnOpen builds a row for
 * each tier, then asks for the two weekly sums; OnGuildWeelyDonate stores them, marks the reached
 * tier and moves the list to it. RefreshButton combines those sums with whether the salary is
 * taken, and runs when either is updated. OnLeave destroys the rows, since each opening builds
 * them again.
 */
namespace Vela.Client;

/// <summary>The weekly salary: a ladder of what members get for what they gave last week.</summary>
public sealed class UnionGuildSalaryPanel : PanelLogic
{
    const string Taken = "GuildTakeSalary";

    readonly Dictionary<int, SceneObject> dicRankItems = [];
    readonly RewardCells listNormalItems = new();
    int lastWeekDonate, thisWeekDonate;
    /// <summary>
    /// _isKnown tells a missing reply from a sum of 0, which would otherwise read as too little
    /// merit.
    /// </summary>
    bool bGetSalary, _isKnown;
    OneRequest _claim;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(Child<Button>("Button"), OnClickGetBtn);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        GenerateItems();
        Listeners.Add(Role, Taken, OnTimeChange, now: true);
        Listeners.Add(Role?.guildWeeklyDonateCallback, OnGuildWeelyDonate);
        MessageHandler.OnLogicUseGuildWeeklyDonate();
    }

    protected override void OnLeave()
    {
        // The reward cells sit inside the rows, so they are given up before the rows are
        // destroyed.
        listNormalItems.Clear();
        foreach (var row in dicRankItems.Values)
            EngineObject.Destroy(row);
        dicRankItems.Clear();
    }

    void GenerateItems()
    {
        var bank = Role?.GetGuildBuildInfo(GuildBuildingType.BUILD_BUILDING_TYPE_BANK)?.buildLevel;
        // No bank data, or a bank level without a template, gives an extra of 0, and ShowRewards
        // then adds nothing.
        var extra = bank is { } level ? TemplateManager.GetTemplateData<GuildBankLvConfigData>()?.GetTemplate(level, allowNull: true)?.SalaryReward ?? 0 : 0;
        foreach (var tier in TemplateManager.GetTemplateData<GuildSalaryConfigData>()?.GetData() ?? [])
        {
            var row = EngineObject.Copy(Child("SalaryItem"));
            row.transform.AttachTo(Child("Content").transform);
            row.SetActive(true);
            row.FindChild<Text>("Rank/Value")!.text = tier.MinDonate.ToString();
            ShowRewards(tier.SalaryReward, row.FindChild("UIScroll/Viewport/Content")!);
            row.FindChild<Text>("Img_Bg/Tex_ExtraTitle")!.text = bank is null ? "" : Local("634", bank);
            ShowRewards(extra, row.FindChild("ExtraItem")!);
            dicRankItems.TryAdd(tier.ID, row);
        }
    }

    void ShowRewards(int reward, SceneObject place)
    {
        if (reward > 0)
            foreach (var piece in UtilsItem.ConvertToList(reward, 1, 1, 1, 1))
                listNormalItems.Add(piece, place.transform, named: false);
    }

    void OnGuildWeelyDonate(Args? args)
    {
        if (args is not [int last, int current])
            return;
        (lastWeekDonate, thisWeekDonate, _isKnown) = (last, current, true);
        RefreshItems();
        Write("Tex_SalaryValue", thisWeekDonate.ToString());
        Write("Tex_lastweekvalue", lastWeekDonate.ToString());
    }

    /// <summary>Marks what last week's gifts have earned, and moves it into sight.</summary>
    void RefreshItems()
    {
        var tier = GuildSalaryConfigData.GetTier(lastWeekDonate);
        foreach (var (id, row) in dicRankItems)
            row.FindChild("Select")!.SetActive(id == tier?.ID);
        var height = Child("SalaryItem").Get<UIRect>()!.rect.Height;
        // Relies on tier ids counting up from 1 in row order: with id 3 and a height of 80, the
        // offset is -(3 - 1) * 80 = -160.
        Child("Content").Get<UIRect>()!.anchoredPosition = new(0, -((tier?.ID ?? 0) - 1) * height);
        RefreshButton();
    }

    void OnTimeChange(IGameSceneObject? role)
    {
        bGetSalary = Role?.HasTakenGuildSalary == true;
        RefreshButton();
    }

    void RefreshButton()
    {
        // Clickable only when the salary isn't taken, the sums have come and last week's sum
        // reaches a tier.
        Child<Button>("Button").interactable = !bGetSalary && _isKnown && GuildSalaryConfigData.GetTier(lastWeekDonate) is not null;
        Write("Tex_Button", Local(bGetSalary ? "GuildSalaryTaken" : "72"));
        // The hint appears just for a known sum that reaches no tier; a taken salary already shows
        // in the button text.
        Child<Button>("Button").ShowReady(bGetSalary || !_isKnown || GuildSalaryConfigData.GetTier(lastWeekDonate) is not null ? null : Local("TooLittleMerit"));
    }

    void OnClickGetBtn()
    {
        if (_claim.Begin())
            MessageHandler.OnLogicGetGuildSalary();
    }
}
