namespace Vela.Client;

/// <summary>Each role is thanked once when this device has fetched all content. It stays on offer until the player takes it.</summary>
public static class DownloadAward
{
    static string TakenKey => "KeyDLCAward" + ObjectManager.mRole?.mstrUid;

    public static bool Waits => ObjectManager.mRole is { mstrUid.Length: > 0 } && DLCManager.HasDownloadedAll && Preferences.GetInt(TakenKey) == 0;

    public static List<PackDataViewBaseItem> Items => UtilsItem.ConvertToList(GameConfigManager.GetIntVal("DLCAward"), 1, 1, 1, 1);

    public static void Take()
    {
        if (MessageHandler.OnLogicGetDLCAward())
            Preferences.SetInt(TakenKey, 1);
    }
}
