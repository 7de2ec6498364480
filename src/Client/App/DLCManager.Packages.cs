using Vela.GameResource;

namespace Vela.Client;

public sealed partial class DLCManager // the packages on this device
{
    /// <summary>Beside a package in which something couldn't be read. It isn't used until it has been checked, or fetched anew.</summary>
    const string BrokenMark = ".broken";

    static readonly DateTime Start = DateTime.UtcNow;
    static readonly List<DLCPkgInfo> _packages = [];
    static string? _lookedIn;
    static int _latestPatch;

    static DLCManager() => Bundle.FoundBroken += MarkBroken;

    /// <summary>Further content for a level, also for other versions of the app.</summary>
    internal static List<DLCPkgInfo> PackagesOf(int level)
    {
        Look();
        return _packages.FindAll(package => package.dlcLevel == level && package.dlcVersionCode == Config.packageInfo.dlcVersion);
    }

    static bool HasPackage(int level)
    {
        Look();
        foreach (var package in _packages)
            if (package.dlcLevel == level && package.dlcVersionCode == Config.packageInfo.dlcVersion)
                return true;
        return false;
    }

    internal static int LatestPatch
    {
        get
        {
            Look();
            return _latestPatch;
        }
    }

    /// <summary>A package has come or gone.</summary>
    internal static void LookAgain() => _lookedIn = null;

    static void Look()
    {
        if (_lookedIn == Config.localABRootPath)
            return;
        _lookedIn = Config.localABRootPath;
        _latestPatch = 0;
        _packages.Clear();
        if (!Directory.Exists(_lookedIn))
            return;
        var mounted = PhysFS.GetSearchPath();
        foreach (var file in Directory.EnumerateFiles(_lookedIn, "*.pkg"))
            if (IsMarkedBroken(file) && !mounted.Contains(file))
                continue; // until this start has looked after it
            else if (DLCPkgInfo.ParseFromPath(file) is { } package)
                _packages.Add(package);
            else if (ABPkgInfo.ParseFromPath(file) is { } patch)
                _latestPatch = Math.Max(_latestPatch, patch.patchTo);
    }

    /// <summary>Where nobody can be asked for another one, it is better than none.</summary>
    internal static bool IsMarkedBroken(string package) => Config.abQueryUrl != "" && File.Exists(package + BrokenMark);

    /// <summary>
    /// On any thread. The game goes on with what else the package has; its next start looks after it. A file that an earlier run has
    /// fetched alone goes at once: whoever needs it next gets it anew.
    /// </summary>
    internal static void MarkBroken(string package)
    {
        if (IsSingle(package) && File.GetLastWriteTimeUtc(package) < Start)
            Write(() => File.Delete(package));
        if (Config.abQueryUrl == "" || Path.GetDirectoryName(package) != Config.localABRootPath || !package.EndsWith(".pkg", StringComparison.Ordinal) || IsMarkedBroken(package))
            return;
        LogHelper.Warning($"[Update] {Path.GetFileName(package)} is damaged: the next start checks it");
        Write(() => File.WriteAllText(package + BrokenMark, ""));
    }

    static bool IsSingle(string file) =>
        Config.abQueryUrl != "" && file.StartsWith(Path.Combine(Config.localABRootPath, "assets") + Path.DirectorySeparatorChar, StringComparison.Ordinal);

    /// <summary>It was checked, and is sound.</summary>
    internal static void Unmark(string package) => Write(() => File.Delete(package + BrokenMark));

    internal static void Remove(string package)
    {
        LogHelper.Warning($"[Update] {Path.GetFileName(package)} is damaged and deleted");
        Write(() => File.Delete(package));
        Unmark(package);
    }

    static void Write(Action change)
    {
        try
        {
            change();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogHelper.Warning($"[Update] the folder of packages can't be changed: {e.Message}");
        }
    }
}
