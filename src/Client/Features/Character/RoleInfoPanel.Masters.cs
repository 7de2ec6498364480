/*
 * Shows what the summed strengthening and stars of the gear bring, on two buttons with a tip each.
 * InitMasters has to run first, as it finds the tips that the others fill and hide. A tap runs
 * ShowStrenMaster or ShowStarMaster, which turn template rows into Suit values; ShowMaster then
 * switches the tip, and Describe fills it with pooled lines. ClearMaster gives those lines back,
 * so it has to come before a new filling.
 */
namespace Vela.Client;

public partial class RoleInfoPanel // what strengthening and stars of all gear bring together
{
    const string MasterPropPool = "Prefab_EquipMasterProp";
    /// <summary>
    /// Strengthening is counted in steps but shown in levels, and integer division drops the rest:
    /// a sum of 8 shows as 2.
    /// </summary>
    const int StepsPerLevel = 3;

    /// <summary>A range of a sum and what it brings.</summary>
    readonly record struct Suit(int From, BasePropTpl? Pack);

    /// <summary>Both tips have the same children.</summary>
    UICommonBind strMasterPart = null!, starMasterPart = null!;

    void InitMasters()
    {
        (strMasterPart, starMasterPart) = (Child<UICommonBind>("StrMasterPart"), Child<UICommonBind>("StarMasterTips"));
        BindButton(bind_Equp.Get<Button>("Btn_IntensifyMaster"), ShowStrenMaster);
        BindButton(bind_Equp.Get<Button>("Btn_IntensifyEffects"), ShowStarMaster);
        foreach (var tip in new[] { strMasterPart, starMasterPart })
            BindButton(tip.sceneObject.Get<Button>(), () => tip.sceneObject.SetActive(false));
    }

    void ShowBonuses()
    {
        var (strength, stars) = (UtilsItem.GetTotalStrLv() / StepsPerLevel, UtilsItem.GetTotalStarLv());
        foreach (var (button, label, value) in (ReadOnlySpan<(string, string, int)>)[("Btn_IntensifyMaster", "StrengthBonus", strength), ("Btn_IntensifyEffects", "StarBonus", stars)])
        {
            // Both buttons depend on the two bonuses together, so they come and go as a pair. A
            // strengthening sum of 2 without stars makes 0 levels and hides them.
            bind_Equp.Show(button, strength + stars > 0);
            bind_Equp.Write(label, value.ToString());
        }
    }

    void HideMasters()
    {
        strMasterPart.sceneObject.SetActive(false);
        starMasterPart.sceneObject.SetActive(false);
    }

    void ShowStrenMaster()
    {
        var packs = TemplateManager.GetTemplateData<EquipStrSuitPackData>();
        Suit? Of(EquipStrSuit? row) => row is null ? null : new(row.StrLowerLvl / StepsPerLevel, packs?.GetTemplate(row.StrActivePkg));
        var total = UtilsItem.GetTotalStrLv();
        var current = EquipStrengthenSuitData.GetTpl(total);
        // The lookup above takes the undivided sum. The next suit has the current ID plus 1, or ID
        // 1 when none is reached yet; if there is no such row, it is null and the tip shows its
        // maximum.
        ShowMaster(strMasterPart, total / StepsPerLevel, Of(current), Of(TemplateManager.GetTemplateData<EquipStrengthenSuitData>()?.GetTemplate((current?.ID ?? 0) + 1, allowNull: true)));
    }

    void ShowStarMaster()
    {
        var packs = TemplateManager.GetTemplateData<EquipStarPackData>();
        Suit? Of(EquipStarSuitTpl? row) => row is null ? null : new(row.StarLower, packs?.GetTemplate(row.StarActivePkg));
        var total = UtilsItem.GetTotalStarLv();
        var current = EquipStarSuitData.GetTpl(total);
        var next = TemplateManager.GetTemplateData<EquipStarSuitData>()?.GetTemplate((current?.ID ?? 0) + 1, allowNull: true);
        ShowMaster(starMasterPart, total, Of(current), Of(next));
        starMasterPart.Write("Tex_IntensifyMasterEffect", next is null
            ? Local("StarShowTip3", total)
            : Local(current is null ? "StarShowTip2" : "StarShowTip1", total, next.StarLower));
    }

    void ShowMaster(UICommonBind tip, int total, Suit? current, Suit? next)
    {
        // Has to be read before HideMasters, which turns both tips off: read later it would be
        // false, and a second tap couldn't close the tip.
        var isOpen = tip.sceneObject.activeSelf; // another tap on its button closes it
        HideMasters();
        ClearMaster(tip);
        tip.sceneObject.SetActive(!isOpen);
        tip.Write("StrCurTrueLv", total.ToString());
        Describe(tip, "StrCur", current);
        Describe(tip, "StrNext", next);
        tip.Show("Tex_Max", next is null);
    }

    void Describe(UICommonBind tip, string part, Suit? suit)
    {
        tip.Show(part + "Part", suit is not null);
        if (suit is not { } shown)
            return;
        tip.Write(part + "Lv", shown.From.ToString());
        // A null result counts as no lines, so the part then shows just its level.
        foreach (var (name, value) in UtilsProp.TranlateBasePack(shown.Pack, 1) ?? [])
        {
            if (PoolManagerUtils.PopPrefab(MasterPropPool, bind_Equp.Get<SceneObject>("BaseProp")) is not { } line)
                continue;
            line.transform.AttachTo(tip.Get<SceneObject>(part + "Root")!.transform);
            line.SetActive(true);
            line.Get<UIText>()!.text = $"{Local(name)}+{value}";
        }
    }

    void ClearMasters()
    {
        ClearMaster(strMasterPart);
        ClearMaster(starMasterPart);
    }

    static void ClearMaster(UICommonBind tip)
    {
        // Each push has to take the line out of the root: the loop looks at the first child until
        // none is left, and a line that stayed would keep it running.
        foreach (var root in new[] { "StrCurRoot", "StrNextRoot" })
            for (var lines = tip.Get<SceneObject>(root)!.transform; lines.childCount > 0;)
                PoolManagerUtils.PushPrefab(MasterPropPool, lines.GetChild(0).sceneObject);
    }
}
