/*
 * Sends the player's wishes about guards to the server and takes in its list of overdue ones. The
 * requests for a single piece go through SendGuard, which logs a missing piece instead of sending.
 * PutOnGuard also notes the piece in GuardBoxDataView, which presents it once it arrives there.
 */
namespace Vela.Client;

public static partial class MessageHandler // guards
{
    /// <summary>Gives a guard more time, for gold or bound gold.</summary>
    public static void RenewGuard(PackDataViewBaseItem? item, MoneyRecordData.CapitalType money) =>
        SendGuard(nameof(RenewGuard), item, C2SGuardMsg.C2S_GUARD_RENEW, money == MoneyRecordData.CapitalType.CAPITAL_GOLD ? 0 : 1);

    public static void GetOffGuard(PackDataViewBaseItem? item) => SendGuard(nameof(GetOffGuard), item, C2SGuardMsg.C2S_GUARD_GET_OFF);

    /// <summary>Sends a guard away for good, if the player is sure.</summary>
    public static void DiscardGuard(PackDataViewBaseItem? item)
    {
        // Without a piece there is nothing to ask the player; SendGuard just logs the error.
        if (item is null)
            SendGuard(nameof(DiscardGuard), item, C2SGuardMsg.C2S_GUARD_DISCARD);
        else
            SystemPrompt.ShowMsgBox(Local("Tip1"), Local("GuardTipsDiscard"), PromptType.Style.CANCEL_OK, _ => SendGuard(nameof(DiscardGuard), item, C2SGuardMsg.C2S_GUARD_DISCARD), sureText: Local("573"));
    }

    /// <summary>Has a guard of the bag follow the role, if none of its kind does.</summary>
    public static bool PutOnGuard(PackDataViewBaseItem? item)
    {
        const int noPlace = 5553;
        var guards = Instance.Get<GuardBoxDataView>()!;
        // A missing piece skips this test so that SendGuard can report it.
        if (item is not null && (!guards.CanEquipped() || guards.BeEquipped(item.itemInfo)))
        {
            SystemText.ShowNoneSystemText(noPlace, null);
            return false;
        }
        // Noted before sending, because the view compares it with each guard that is added; a
        // missing piece clears it.
        guards.Awaited = item?.uniqueId ?? "";
        return SendGuard(nameof(PutOnGuard), item, C2SGuardMsg.C2S_GUARD_PUT_ON);
    }

    /// <summary>Asks whose time is over.</summary>
    public static void QueryOutDataGuard() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUARD, [(int)C2SGuardMsg.C2S_GUARD_QUERY_OUTDATA]);

    static bool SendGuard(string request, PackDataViewBaseItem? item, C2SGuardMsg what, params Args more)
    {
        // The command, the piece's unique id, then any extras: a renewal for bound gold adds 1,
        // one for gold adds 0.
        if (item is not null)
            return GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUARD, [(int)what, item.uniqueId, .. more]);
        LogHelper.Error($"[{request}] is error, item is null");
        return false;
    }

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_GUARD)]
    static void OnMsgGuardCallback(int id, ValueList args, object? context)
    {
        if (args.GetInt32(0, 0) == (int)S2CGuardMsg.S2C_GUARD_REPLY_OUTDATA)
            ObjectManager.mRole?.OnQueryOutDataGuard(args.GetString(1, ""));
    }
}
