namespace Vela.Client;

/// <summary>Writes files of the device. What fails is logged and gives false, unless it says otherwise.</summary>
public static class AssetFileUtils
{
    /// <summary>True when there was such a file and it is gone.</summary>
    public static bool DeleteAsset(string strFilePath)
    {
        try
        {
            return FileUtils.DeleteFile(strFilePath);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogHelper.Exception(e);
            return false;
        }
    }

    /// <summary>Writes a file, with its folder.</summary>
    public static bool WriteLocalAsset(string strPath, byte[] bytes)
    {
        try
        {
            return WriteLocalAssetWithoutDel(strPath, bytes);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            LogHelper.Error("WriteLocalAsset" + e);
            return false;
        }
    }

    /// <summary>The same; a failure is thrown.</summary>
    public static bool WriteLocalAssetWithoutDel(string strPath, byte[] bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(strPath))!);
        WriteFile(strPath, bytes);
        return true;
    }

    public static void WriteFile(string filePath, string data) => WriteFile(filePath, System.Text.Encoding.UTF8.GetBytes(data));
    public static void WriteFile(string filePath, byte[] data) => FileUtils.WriteBytes(filePath, data);
}

/// <summary>Where the files of scenes lie, in the game and on the device.</summary>
public static class AssetDefine
{
    public const string AssetDataLoadPrefix = "Assets/Data/", AssetDataPath = "/Data/", AssetDataResPrefix = "DataRes/", AssetDataResLoadPrefix = "Assets/DataRes/";
}
