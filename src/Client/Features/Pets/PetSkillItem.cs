/*
 * Draws one skill place of a pet and answers its taps, with helpers that find a skill's icon, type
 * and tip. OnOpen replaces data as a whole, then sets icon, mark and buttons from it, and may be
 * called again on the same item for another skill. A tap on a filled place first tells the owner
 * through onClick and then opens the tip; PetShowPanel uses the same helpers for its own slots.
 */
namespace Vela.Client;

/// <summary>A place for a skill of a pet.</summary>
public sealed class PetSkillParam
{
    public delegate void ClickCallBack(PetSkillItem item);

    public int petIndex;
    /// <summary>Empty for a free place.</summary>
    public string skillID = "";
    public string skillIcon = "", skillType = "";
    /// <summary>It offers to learn one.</summary>
    public bool canAddSkill;
    public ClickCallBack? onClick;
    public Action? onAdd;
}

/// <summary>Such a place, opened with a <see cref="PetSkillParam"/>. A tap tells what the skill does.</summary>
public sealed class PetSkillItem : ChoiceItem
{
    UIImage img_SkillIcon = null!;
    Button btn_Tip = null!, btn_Add = null!;

    public PetSkillParam data { get; private set; } = new();

    public override void OnInit()
    {
        base.OnInit();
        img_SkillIcon = Child<UIImage>("img_SkillIcon");
        (btn_Tip, btn_Add) = (Child<Button>("btn_Tip"), Child<Button>("btn_Add"));
    }

    public override void OnOpen(Args? args)
    {
        // Kept because the mark is decided below by comparing old and new data.
        var before = data;
        data = args is [PetSkillParam given, ..] ? given : new();
        img_SkillIcon.sceneObject.SetActive(data.skillID.Length > 0);
        if (data.skillID.Length > 0)
            BindIcon(img_SkillIcon, data.skillIcon);
        // The mark survives only when the same pet index and skill are opened again; a reused item
        // showing another skill loses it.
        IsSelect = IsSelect && (before.petIndex, before.skillID) == (data.petIndex, data.skillID);
        btn_Add.sceneObject.SetActive(data.canAddSkill);
        BindButton(btn_Add, data.onAdd);
        BindButton(btn_Tip, () =>
        {
            // A free place has nothing to tell, so neither onClick nor the tip runs.
            if (data.skillID.Length == 0)
                return;
            data.onClick?.Invoke(this);
            PetSkills.ShowTip(data.skillID, data.skillType);
        });
    }
}

/// <summary>Skills of pets as the player reads of them.</summary>
static class PetSkills
{
    /// <summary>
    /// Passive skills are searched first, then the main ones. An id in neither, or an empty one,
    /// gives an empty path.
    /// </summary>
    public static string GetPetSkillIcon(string id) => id.Length == 0 ? "" : PassiveSkillRegData.GetTpl(id)?.sIcon ?? SkillMainData.GetTpl(id)?.sIcon ?? "";

    public static string TypeOf(PetSkillTpl? skill) => skill is null ? "" : GetString(skill.Type, StringType.PetSkillType);

    public static void ShowTip(string id, string type) => UIManager.CreatePanel<SkillTipsPanel>(true, [new SkillTipsPanel.SkillTipParams
    {
        icon = GetPetSkillIcon(id), name = GetString(id, StringType.SkillName), dec = GetString(id, StringType.SkillDecs), type = type,
    }]);
}
