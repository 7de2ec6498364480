namespace Vela.Client;

/// <summary>What client and server go by, so that both say the same.</summary>
public static class MarriageRules
{
    /// <summary>More invitations cost so much gold.</summary>
    public const int InvitationsPrice = 10;
    /// <summary>Seconds that a party lasts.</summary>
    public const int PartySeconds = 900;
}

static class MarriageRewards
{
    /// <summary>What a reward may hold, without numbers.</summary>
    public static void ShowKinds(this ItemRow row, int award) =>
        row.Show([.. UtilsItem.ConvertToListWithJob(award, 1, 1, 1, 1).Select(static piece => new PackDataViewBaseItem { itemInfo = piece.itemInfo })]);
}

/// <summary>How an hour for weddings stands.</summary>
public enum APPOINTMENT_STATE { APPOINTMENT_STATE_NONE = 0, APPOINTMENT_STATE_ORDERED = 1, APPOINTMENT_STATE_DOING = 2, APPOINTMENT_STATE_OUTDATE = 3 }
