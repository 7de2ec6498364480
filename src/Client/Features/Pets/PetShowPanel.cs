/*
 * Presents a pet that isn't the role's own, from a record handed over at opening, and only for
 * reading. OnInit collects the numbered skill and pill slots and ties three tabs to their pages.
 * OnOpen takes the record, finds the table row of its kind, fills the details and all three pages
 * at once and goes to the first tab; OnRefresh does the same again. Skills and pills share Fill,
 * which also empties slots left over from the pet shown before.
 */
namespace Vela.Client;

/// <summary>Somebody else's pet, as it is offered or shown to others. Opened with a <see cref="UtilsItem.ThirdPetData"/>.</summary>
public sealed class PetShowPanel : PanelLogic
{
    /// <summary>
    /// MostSkills and MostPills are the numbers of slots looked up in this panel, and records
    /// beyond them aren't shown. StrongPills is the key of the one group of pills that ShowPill
    /// reads.
    /// </summary>
    const int MostSkills = 15, MostPills = 5, StrongPills = 1;
    /// <summary>
    /// PetPanel puts its own model at this place too, so a new value moves both.
    /// </summary>
    internal const int PlaceOnStage = 8;

    UICommonBind leftPetPart = null!, propPetPart = null!, skillPart = null!, pillPart = null!;
    UICommonBind[] skillUIComList = [], pillUIComList = [];
    List<Action> _tabs = [];
    UtilsItem.ThirdPetData petData = new();

    public override void OnInit()
    {
        base.OnInit();
        (leftPetPart, propPetPart) = (Child<UICommonBind>("bind_PetInfo"), Child<UICommonBind>("bind_Prop"));
        (skillPart, pillPart) = (Child<UICommonBind>("bind_Skill"), Child<UICommonBind>("bind_Pill"));
        // Names count from 1, so this finds gameObject_Skill1 to gameObject_Skill15, and array
        // position 0 holds number 1.
        skillUIComList = Slots(skillPart, "gameObject_Skill", MostSkills);
        pillUIComList = Slots(pillPart, "gameObject_Pill", MostPills);
        _tabs = BindTab([Tab("Toggle_quality", "QualitySelect", propPetPart), Tab("Toggle_aptitudeskill", "ApiSelect", skillPart), Tab("Toggle_interpill", "InterpillSelect", pillPart)]);
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(propPetPart.Get<Button>("btn_All"), () => PetAttributes.ShowRest(propPetPart, true));
        BindButton(propPetPart.Get<Button>("btn_Great"), () => PetAttributes.ShowRest(propPetPart, false));

        ToggleTab Tab(string button, string mark, UICommonBind page) => new() { btnTab = Child<Button>(button), m_ActiveObj = Child(mark), m_TabPanel = page.sceneObject };

        static UICommonBind[] Slots(UICommonBind page, string name, int count) => [.. Enumerable.Range(1, count).Select(number => page.Get<UICommonBind>(name + number)!)];
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // A call without a record gets an empty one, so the former pet's data isn't used again.
        petData = showParams is [UtilsItem.ThirdPetData given, ..] ? given : new();
        // Carry level, category, model and lifespan come from this row and not from the record, so
        // nothing is drawn without it.
        if (PetConfigData.GetTpl(UtilTools.IntParse(petData.strId)) is not { } row)
        {
            LogHelper.Error($"[Pet] there is no kind {petData.strId}");
            return;
        }
        ShowPetInfo(row);
        ShowProps(row);
        ShowSkill();
        ShowPill();
        // Each opening and each refresh returns to the first tab, whichever was open.
        _tabs[0]();
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    protected override void OnLeave() => Instance.Get<AssemblerControl>()!.DestoryUIModel(leftPetPart.Get<UISceneBox>("box_Pet")!, AssemblerControl.LoadModelEnum.MainLevelReward, destroyRoot: true);

    void ShowPetInfo(PetConfigTpl row)
    {
        leftPetPart.Write("txt_PetName", GetString(petData.strId, StringType.PetName));
        leftPetPart.Write("txt_PetLevel", Level(petData.level));
        leftPetPart.Write("txt_PetCarryLevel", Level(row.CarryLevel));
        leftPetPart.Write("txt_PetGiftQuality", petData.gift.ToString());
        leftPetPart.Write("txt_PetCharacter", GetString(petData.character, StringType.PetCharacter));
        leftPetPart.Write("txt_PetScroe", petData.battleAbility.ToString());
        BindIcon(leftPetPart.Get<UIImage>("img_PetCategory"), PetGenreData.GetTpl(row.Lean)?.sIcon ?? "");
        Instance.Get<AssemblerControl>()!.LoadUIModel(AssemblerControl.LoadModelEnum.LevelShow, AssemblerControl.LEVELSTAGE, PlaceOnStage, leftPetPart.Get<UISceneBox>("box_Pet")!,
            row.Only.ToString(), null, isChangeRot: true);

        static string Level(int level) => Local("49", level);
    }

    void ShowProps(PetConfigTpl row)
    {
        var pet = petData;
        PetAttributes.ShowBar(propPetPart, "HP", pet.maxHP, pet.maxHP); // nothing is known of wounds
        PetAttributes.ShowBar(propPetPart, "MP", pet.maxMP, pet.maxMP);
        // The experience needed comes from the table for the pet's level; the record's own maximum
        // serves only when the level has no row.
        PetAttributes.ShowBar(propPetPart, "EXP", pet.curExp, PetUpgradeData.GetTpl((byte)pet.level)?.UpgradeExp ?? pet.maxExp);
        PetAttributes.ShowBar(propPetPart, "LIFE", pet.curLift, row.Life);
        // The values travel without names, so their order alone tells which attribute each one is.
        // A new one must not shift the others.
        PetAttributes.Show(propPetPart, [pet.Str, pet.Int, pet.Dex, pet.Sta, pet.Spi, pet.PAtk, pet.MAtk, pet.PDef, pet.MDef, pet.HitR, pet.Miss, pet.Crit, pet.Toug,
            pet.PhysPenet, pet.MagicPenet, pet.PhysParry, pet.MagicParry]);
    }

    void ShowSkill()
    {
        for (var i = 0; i < skillUIComList.Length; i++)
        {
            // Null past the last skill, which makes Fill hide the picture and take away the tap.
            var skill = petData.petSkillRecord.ElementAtOrDefault(i);
            Fill(skillUIComList[i], "img_SkillIcon", PetSkills.GetPetSkillIcon(skill?.PetSkillID ?? ""), skill is null ? null : () => PetSkills.ShowTip(skill.PetSkillID, PetSkills.TypeOf(skill.skillTpl)));
        }
    }

    void ShowPill()
    {
        var pills = petData.PetPillRecord.GetValueOrDefault(StrongPills) ?? [];
        for (var i = 0; i < pillUIComList.Length; i++)
        {
            // A record with an empty id counts as a free place, just like a missing one.
            var pill = pills.ElementAtOrDefault(i) is { PetPillID.Length: > 0 } known ? known : null;
            var item = pill is null ? null : UtilsItem.GetItemInfo(pill.PetPillID, 0);
            // Neither onDesert nor onUpgrade is given, so the tips panel hides both buttons and
            // the pill can only be looked at.
            Fill(pillUIComList[i], "img_Icon", item is null ? "" : UtilsProp.GetItemIconPath(item), pill is null ? null : () => UIManager.CreatePanel<PetPillTipsPanel>(true,
                [new PetPillParam { pillID = pill.PetPillID, pillLevel = pill.PetPillLevel, itemInfo = item }]));
        }
    }

    /// <summary>A place that was filled for the pet before may be free now.</summary>
    void Fill(UICommonBind slot, string picture, string icon, Action? tip)
    {
        var image = slot.Get<UIImage>(picture)!;
        image.sceneObject.SetActive(icon.Length > 0);
        if (icon.Length > 0)
            BindIcon(image, icon);
        // Clearing matters because slots are reused: a free place would otherwise still open the
        // tip of the former pet's skill or pill.
        if (tip is null)
            slot.Get<Button>("btn_Tip")!.onClick.Clear();
        else
            BindButton(slot.Get<Button>("btn_Tip"), tip);
    }
}
