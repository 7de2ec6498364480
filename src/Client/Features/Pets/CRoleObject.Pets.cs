namespace Vela.Client;

public partial class CRoleObject // pets
{
    /// <summary>The colour of an aptitude's grade.</summary>
    public static string GetPetGiftColor(int giftType) => (PetGiftType)giftType switch
    {
        PetGiftType.Mediocre => TextColors.Mediocre,
        PetGiftType.Exceptional => TextColors.Exceptional,
        PetGiftType.Outstanding => TextColors.Outstanding,
        PetGiftType.Perfect => TextColors.Brilliant,
        _ => TextColors.Fair,
    };
}
