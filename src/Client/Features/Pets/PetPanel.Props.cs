/*
 * Shows the chosen pet's bars and attributes and feeds it experience or life. InitProps ties the
 * buttons, ShowProps writes the values through PetAttributes, and the two food actions open a
 * panel whose choice is checked against the pet before a request is sent.
 */
namespace Vela.Client;

public partial class PetPanel // what it is like, and what it eats
{
    const int ExperienceFood = 681, LifeFood = 691, AtOnce = 10;
    const int LearnedEnough = 19516, IsLively = 19510;

    void InitProps()
    {
        BindButton(bind_Prop.Get<Button>("btn_EXP"), OnAddExp);
        BindButton(bind_Prop.Get<Button>("btn_LIFE"), OnAddLife);
        BindButton(bind_Prop.Get<Button>("btn_All"), () => PetAttributes.ShowRest(bind_Prop, true));
        BindButton(bind_Prop.Get<Button>("btn_Great"), () => PetAttributes.ShowRest(bind_Prop, false));
    }

    void ShowProps(PetData pet)
    {
        ShowBar("HP", pet.curHP, pet.maxHP);
        ShowBar("EXP", pet.curExp, pet.maxExp);
        ShowBar("LIFE", pet.curLife, pet.maxLife);
        // The values go by position and must stand in the order of PetAttributes.Names: a new
        // attribute needs its place in both lists.
        PetAttributes.Show(bind_Prop, [pet.Str, pet.Int, pet.Dex, pet.Sta, pet.Spi, pet.PAtk, pet.MAtk, pet.PDef, pet.MDef, pet.HitR, pet.Miss, pet.Crit, pet.Toug,
            pet.PhysPenet, pet.MagicPenet, pet.PhysParry, pet.MagicParry]);

        void ShowBar(string name, long value, long most) => PetAttributes.ShowBar(bind_Prop, name, value, most);
    }

    public void OnAddExp() => FastUsePanel.ShowFastUsePanel(ExperienceFood, ForChosen(static (pet, food, count) =>
    {
        // The pet may be ahead of the role by less than RankDifference. With a role at level 30
        // and a difference of 5, a pet at 34 may still eat and one at 35 may not.
        if (pet.petLevel >= RoleLevel + RankDifference)
            SystemText.ShowNoneSystemText(LearnedEnough, null);
        else
            MessageHandler.OnRequestAddExp(pet.index, food, count);
    }), AtOnce, Local("78"), Local("83"), Local("84"));

    public void OnAddLife() => FastUsePanel.ShowFastUsePanel(LifeFood, ForChosen(static (pet, food, count) =>
    {
        // A pet whose life is already full gets nothing, so no food is spent on it.
        if (pet.curLife >= pet.maxLife)
            SystemText.ShowNoneSystemText(IsLively, null);
        else
            MessageHandler.OnRequestAddLife(pet.index, food, count);
    }), AtOnce, Local("79"), Local("83"), Local("84"));
}

/// <summary>The page of attributes, of the role's own pets and of others.</summary>
static class PetAttributes
{
    static readonly string[] Names =
        ["Str", "Int", "Dex", "Sta", "Spi", "PAtk", "MAtk", "PDef", "MDef", "HitRate", "MissRate", "CritRate", "TougRate", "PhysPenet", "MagicPenet", "PhysParry", "MagicParry"];

    /// <param name="values">In the order of the names above.</param>
    public static void Show(UICommonBind page, ReadOnlySpan<int> values)
    {
        // Runs over the names, so fewer values than names would throw.
        for (var i = 0; i < Names.Length; i++)
            page.Write("txt_" + Names[i], values[i].ToString());
    }

    /// <summary>What counts in a fight, or all else.</summary>
    public static void ShowRest(UICommonBind page, bool isRest)
    {
        page.Show("Great", !isRest);
        page.Show("Rest", isRest);
    }

    public static void ShowBar(UICommonBind page, string name, long value, long most)
    {
        page.Write("txt_" + name, $"{value}/{most}");
        // The limit is 0 when the tables have no row for the pet, and the slider then stays at 0
        // without a division. A value above the limit fills the slider, though the text shows both
        // as they are: 150 of 100 gives 1.
        page.Get<UISlider>("slider_" + name)!.InitValue(most > 0 ? Math.Clamp(value / (float)most, 0, 1) : 0);
    }
}
