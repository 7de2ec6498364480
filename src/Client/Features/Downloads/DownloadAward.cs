namespace Vela.Client;

/// <summary>Each role is thanked once when this device has fetched all content. It stays on offer until the player takes it.</summary>
public static class DownloadAward
{
    public static bool Waits => ObjectManager.mRole is { IsThankedForDownload: false } && DLCManager.HasDownloadedAll;

    public static List<PackDataViewBaseItem> Items => UtilsItem.ConvertToList(GameConfigManager.GetIntVal("DLCAward"), 1, 1, 1, 1);
}

public partial class CRoleObject // downloads
{
    public bool IsThankedForDownload => ReadInt("DLCAward") != 0;
}
