namespace Vela.Client;

/// <summary>Each role is thanked once when this device has fetched all content. It stays on offer until the player asks for it.</summary>
public static class DownloadAward
{
    public static bool Waits => ObjectManager.mRole is not null && DLCManager.HasDownloadedAll && Config.GetTimePrefsKey(nameof(DownloadAward)) < 0;

    public static void Ask()
    {
        if (MessageHandler.OnLogicGetDLCAward())
            Config.SaveTimePrefsKey(nameof(DownloadAward), bClear: false);
    }

    public static List<PackDataViewBaseItem> Items => UtilsItem.ConvertToList(GameConfigManager.GetIntVal("DLCAward"), 1, 1, 1, 1);
}
