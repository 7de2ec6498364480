namespace Vela.Client;

/// <summary>Where the player's pictures go, and what they are called.</summary>
public static class PhotoFiles
{
    /// <summary>The phone's album, where there is one.</summary>
    const string AndriodDCIM = "sdcard/DCIM";
    const string Folder = "ScreenShots/";

    /// <summary>The folder, with a slash at its end; it is made when it isn't there yet. None when that can't be.</summary>
    public static string? GenerateSavePath()
    {
        var folder = $"{(Directory.Exists(AndriodDCIM) ? AndriodDCIM : AppPaths.Data)}/{Folder}";
        return FileUtils.CreateDir(folder) ? folder : null;
    }

    /// <summary>By the time, to the second.</summary>
    public static string NameFor(DateTime time) => time.ToString("yyyyMMddHHmmss") + ".png";

    /// <summary>The same name, or the next one that no picture has.</summary>
    public static string Free(string folder, string fileName)
    {
        var name = Path.GetFileNameWithoutExtension(fileName);
        for (var number = 2; File.Exists(folder + fileName); number++)
            fileName = $"{name}_{number}.png";
        return fileName;
    }
}
