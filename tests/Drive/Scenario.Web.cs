using Vela.GameResource;

namespace Vela.Drive;

public sealed partial class Scenario // the way of downloads
{
    const int UsualSlowness = 1000;
    const float LongestDownload = 120;

    /// <summary>
    /// Downloads come slowly, with so many kilobytes a second; break off after so many bytes; or come with a wrong byte when their name contains
    /// that. With "page" each answer is the page of a network that wants a login first. "good" ends all of it, and "done" waits until this device
    /// has all content. "spoil" breaks a file that it has downloaded: a package, or one within a package.
    /// </summary>
    [Step("web slow [KILOBYTES]|cut BYTES|damage NAME|page|good|done|spoil NAME")]
    void SetWeb(string state, string what = "")
    {
        var downloads = game.Server.Downloads;
        switch (state)
        {
            case "slow": downloads.Speed = 1000 * (what == "" ? UsualSlowness : Number(what)); break;
            case "cut": downloads.CutAfter = Number(what); break;
            case "damage" when what != "": downloads.Damaged = what; break;
            case "page": downloads.IsBehindPage = true; break;
            case "good": downloads.Mend(); break;
            case "done": Until(static () => DLCManager.IsClientDLCCompleted, LongestDownload, static () => "something is still missing"); break;
            case "spoil" when what != "": Spoil(what); break;
            default: throw new StepFailed("the web can be slow, cut, damage, page, good or done, or spoil a file");
        }

        static int Number(string text) => int.TryParse(text, out var number) && number > 0 ? number : throw new StepFailed($"\"{text}\" should be a number above 0");
    }

    /// <summary>The device has no room left, or only its carrier's network; "good" ends both.</summary>
    [Step("device full|mobile|good")]
    void SetDevice(string state)
    {
        if (state is not ("full" or "mobile" or "good"))
            throw new StepFailed("the device can be full, mobile or good");
        HostBridge.Exchange(HostBridge.AppUtils, "getStorageAvailaleSize", _ => state == "full" ? 1000L : Device.FreeStorage);
        Config.repairDLCLevels.Clear();
        if (state == "mobile")
            Config.repairDLCLevels.Add(1); // then the network counts as such
    }

    static void Spoil(string name)
    {
        const int length = 64;
        var package = Path.Combine(Config.localABRootPath, name);
        var (file, offset) = (package, 0L);
        if (!File.Exists(package) && ResourceManager.IsAssetExist(name) == 0)
            PhysFS.GetFileInfo(name, out file, out offset);
        else if (File.Exists(package))
            offset = new FileInfo(package).Length - length; // where the list of its files ends
        if (!file.StartsWith(Config.localABRootPath, StringComparison.Ordinal) || !File.Exists(file))
            throw new StepFailed($"{name} wasn't downloaded");
        using var stream = File.OpenWrite(file);
        stream.Position = offset;
        stream.Write(new byte[length]);
    }
}
