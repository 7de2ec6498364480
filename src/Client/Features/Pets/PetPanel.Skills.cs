/*
 * Shows the chosen pet's skills in a row of slots and lets it learn another from a book. The page
 * of aptitude uses the same ShowSkills with its own slots, but without the offer to add.
 */
namespace Vela.Client;

public partial class PetPanel // what it can do
{
    const int Books = 671;

    PetSkillItem[] SkillItems = [], BapSkillItems = [];

    void InitSkills()
    {
        SkillItems = Slots<PetSkillItem>(bind_Skill, "gameObject_Skill", PetRules.MostSkills);
        BindButton(bind_Skill.Get<Button>("btn_AddSkill"), OnAddSkill);
    }

    /// <summary>
    /// The objects on the page are numbered from 1 and the array from 0, so gameObject_Skill1 is at
    /// index 0.
    /// </summary>
    static T[] Slots<T>(UICommonBind page, string name, int count) where T : SubPanelLogic, new() =>
        [.. Enumerable.Range(1, count).Select(number => UIManager.ViewOn<T>(page.Get<SceneObject>(name + number)!))];

    void ShowSkills(PetData pet) => ShowSkills(pet, SkillItems, canAdd: true);

    void ShowSkills(PetData pet, PetSkillItem[] slots, bool canAdd)
    {
        var skills = pet.PetSkillRecord.Values.ToArray();
        for (var i = 0; i < slots.Length; i++)
        {
            var skill = skills.ElementAtOrDefault(i);
            slots[i].Open([new PetSkillParam
            {
                // Only the first slot after the known skills offers to add one: with 2 skills it
                // is index 2, and with all slots taken there is none.
                petIndex = pet.index, canAddSkill = canAdd && i == skills.Length, onClick = item => Mark(slots, item), onAdd = OnAddSkill,
                skillID = skill?.PetSkillID ?? "", skillIcon = PetSkills.GetPetSkillIcon(skill?.PetSkillID ?? ""), skillType = PetSkills.TypeOf(skill?.skillTpl),
            }]);
        }
    }

    static void Mark(PetSkillItem[] slots, PetSkillItem chosen)
    {
        // Marks within the given slots only, so the two pages keep separate selections.
        foreach (var slot in slots)
            slot.IsSelect = slot == chosen;
    }

    public void OnAddSkill() => FastUsePanel.ShowFastUsePanel(Books, ForChosen(static (pet, book, _) =>
    {
        UIManager.HidePanel(nameof(FastUsePanel)); // one at a time
        MessageHandler.OnRequestLearnSkill(pet.index, book);
    }), 1, Local("80"), Local("82"), "");
}
