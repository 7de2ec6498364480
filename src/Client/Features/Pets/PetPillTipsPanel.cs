/*
 * Shows one pill at its present level beside the next one, with buttons to remove or raise it.
 * OnOpen, OnRefresh and PetPillItem all end in Refresh, which fills the texts and then builds the
 * cost anew. What the buttons do comes from the caller's onDesert and onUpgrade, and a button
 * without its callback is hidden. The upgrade button stays disabled until the cost item reports
 * that the role can pay.
 */
namespace Vela.Client;

/// <summary>What a pill does, and what it will do when it is raised. Opened with a <see cref="PetPillParam"/>.</summary>
public sealed class PetPillTipsPanel : PanelLogic
{
    const string CostPool = PoolManagerUtils.PoolKey.Prefab_CostItem, HighestLevel = "449";

    Button btn_Desert = null!, btn_Upgrade = null!;
    CostItem? costItem;

    public PetPillParam? data { get; private set; }

    public override void OnInit()
    {
        base.OnInit();
        (btn_Desert, btn_Upgrade) = (Child<Button>("btn_Desert"), Child<Button>("btn_Upgrade"));
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(btn_Upgrade, () => data?.onUpgrade?.Invoke());
        BindButton(btn_Desert, () =>
        {
            // Runs before HideSelf, because leaving the panel sets data to null and the callback
            // would be lost.
            data?.onDesert?.Invoke();
            HideSelf();
        });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is [PetPillParam pill, ..])
            Refresh(pill);
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    protected override void OnLeave()
    {
        ClearCost();
        data = null;
    }

    public void Refresh(PetPillParam value)
    {
        // An empty place is ignored, so the pill shown before stays.
        if (value.pillID.Length == 0)
            return;
        data = value;
        var texts = TemplateManager.GetTemplateData<SkillUpgradeClientData>();
        BindIcon(Child<UIImage>("img_Icon"), value.icon.Length > 0 || value.itemInfo is null ? value.icon : UtilsProp.GetItemIconPath(value.itemInfo));
        Write("txt_Name", value.itemInfo is { } item ? UtilsItem.GetName(item) : "");
        Write("txt_Level", value.pillLevel.ToString());
        var description = GetString(value.pillID, StringType.SkillDecs);
        // Taken from the row of the present level. No row or a 0 means that there is no further
        // level, and then neither a next description nor a cost is shown.
        var others = PetAlchemicUpgradeData.GetTpl((byte)value.pillLevel)?.UpgradeNum ?? 0;
        var isHighest = description.Length == 0 || others == 0;
        Write("txt_Dec", Describe(value.pillLevel));
        Write("txt_Dec_next", isHighest ? Local(HighestLevel) : Describe(value.pillLevel + 1));
        btn_Desert.sceneObject.SetActive(value.onDesert is not null);
        btn_Upgrade.sceneObject.SetActive(value.onUpgrade is not null);
        // Only the callback in CreateCost can enable it again, so it stays off at the highest
        // level or when no cost item could be loaded.
        btn_Upgrade.interactable = false;
        ClearCost();
        if (!isHighest)
            CreateCost(value, others);

        string Describe(int level) => texts?.GetSkillDec(value.pillID, level, description, value.petData) ?? description;
    }

    /// <summary>Pills are raised with others of their kind.</summary>
    void CreateCost(PetPillParam pill, int count)
    {
        if (UIManager.LoadCommonUIs<CostItem>(CostPool, Child("prefab_CostItem")) is not { } cost)
            return;
        costItem = cost;
        cost.transform.AttachTo(Child("root_Cost").transform);
        // Registered before Open, so that a report made during opening reaches the button.
        cost.RegistCostChangedCallBack(affordable => btn_Upgrade.interactable = affordable);
        cost.Open([new CostParam(pill.pillID, count, false)]);
    }

    void ClearCost()
    {
        UIManager.RecycleCommonUI<CostItem>(CostPool, costItem.Alive()?.sceneObject);
        costItem = null;
    }
}
