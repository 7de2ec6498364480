using static Vela.Client.MessageDefine;

namespace Vela.Client;

public static partial class MessageHandler
{
    /// <summary>Has a guard of the bag follow the role, if none of its kind does.</summary>
    public static bool PutOnGuard(PackDataViewBaseItem? item)
    {
        const int noPlace = 5553;
        if (item is null)
        {
            LogHelper.Error("[PutOnGuard] is error, item is null");
            return false;
        }
        var guards = Instance.Get<GuardBoxDataView>()!;
        if (guards.CanEquipped() && !guards.BeEquipped(item.itemInfo))
            return GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUARD, [(int)C2SGuardMsg.C2S_GUARD_PUT_ON, item.uniqueId]);
        SystemText.ShowNoneSystemText(noPlace, null);
        return false;
    }
}
