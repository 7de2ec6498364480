namespace Vela.Client;

public partial class CRoleObject // pets
{
    /// <summary>The colour of an aptitude's grade.</summary>
    public static string GetPetGiftColor(int giftType) => (PetGiftType)giftType switch
    {
        PetGiftType.Mediocre => "#6FCCFFFF",
        PetGiftType.Exceptional => "#FA66FFFF",
        PetGiftType.Outstanding => "#FF8813FF",
        PetGiftType.Perfect => "#FF2C2CFF",
        _ => "#6BFF8FFF",
    };
}
