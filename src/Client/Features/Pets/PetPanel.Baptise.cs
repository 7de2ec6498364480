/*
 * Shows the chosen pet's aptitude, the range of each grade and what another roll costs, and asks
 * the server for that roll. InitBaptise must run first, as it makes the slots and the list of
 * costs that ShowAptitude fills.
 */
namespace Vela.Client;

public partial class PetPanel // its aptitude, which can be rolled again
{
    const int Grades = 5;

    CostList _aptitudeCosts = null!;
    string _shownCosts = "";

    void InitBaptise()
    {
        BapSkillItems = Slots<PetSkillItem>(bind_Baptise, "gameObject_Skill", PetRules.MostSkills);
        _aptitudeCosts = UIManager.ViewOn<CostList>(bind_Baptise.Get<SceneObject>("root_Cost")!);
        for (var grade = 1; grade <= Grades; grade++)
            bind_Baptise.Write($"txt_Grade{grade}", $"<color={CRoleObject.GetPetGiftColor(grade)}>{GetString(grade, StringType.PetAptitude)}</color>");
        BindButton(bind_Baptise.Get<Button>("btn_Baptise"), OnBaptise, rest: 1); // a second tap would roll the new one away
    }

    void ShowAptitude(PetData pet)
    {
        // The costs are drawn again only when their text differs from the one shown last.
        if (_shownCosts != pet.petBaptiseCost)
            _aptitudeCosts.Show(_shownCosts = pet.petBaptiseCost);
        ShowSkills(pet, BapSkillItems, canAdd: false);
        var ranges = pet.GetGiftRage();
        // A kind with fewer than five grades leaves the remaining lines blank.
        for (var i = 0; i < Grades; i++)
            bind_Baptise.Write($"txt_Rage{i + 1}", ranges.ElementAtOrDefault(i) ?? "");
        bind_Baptise.Write("txt_petGift", $"<color={CRoleObject.GetPetGiftColor((int)pet.GiftType)}>{pet.petGift}</color>");
    }

    public void OnBaptise()
    {
        if (Chosen is not { } pet || ObjectManager.mRole is not { } role)
            return;
        // The first cost that the role cannot pay ends it, and nothing is sent.
        foreach (var cost in UtilTools.ReadCosts(pet.petBaptiseCost))
            if (!role.HaveEnoughItem(cost.itemID, cost.costNum, jumpTo: true))
                return;
        MessageHandler.OnRequestBaptise(pet.index);
    }

    void ClearCosts()
    {
        // Forgotten as well, or the same costs would not be drawn again after the list is cleared.
        _shownCosts = "";
        _aptitudeCosts.Clear();
    }
}
