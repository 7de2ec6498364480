/*
 * Takes the numbers out of package file names; a name with other fixed words, another count of
 * pieces or a number that int can't hold gives null instead of an exception.
 */
namespace Vela.GameResource;

/// <summary>What the name of a patch package says: "abp.FROM-TO.pkg".</summary>
public readonly record struct ABPkgInfo(int patchFrom, int patchTo)
{
    public static ABPkgInfo? ParseFromPath(string path) => ParseFromName(Path.GetFileName(path));
    /// <summary>
    /// "abp.3-5.pkg" gives 3 and 5; a minus sign makes a third piece, so "abp.-1-5.pkg" gives null.
    /// </summary>
    public static ABPkgInfo? ParseFromName(string name) =>
        name.Split('.') is ["abp", var patches, "pkg"] && patches.Split('-') is [var from, var to] &&
        int.TryParse(from, out var a) && int.TryParse(to, out var b) ? new(a, b) : null;
}

/// <summary>What the name of a package with further content says: "dlc.VERSION.APP.LEVEL.PATCH.pkg".</summary>
public readonly record struct DLCPkgInfo(int dlcVersionCode, int apkVersionCode, int dlcLevel, int patchVersionCode)
{
    public static DLCPkgInfo? ParseFromPath(string path) => ParseFromName(Path.GetFileName(path));
    /// <summary>
    /// "dlc.2.10.1.7.pkg" gives 2, 10, 1 and 7; one dot more or less gives null.
    /// </summary>
    public static DLCPkgInfo? ParseFromName(string name) =>
        name.Split('.') is ["dlc", var version, var app, var level, var patch, "pkg"] &&
        int.TryParse(version, out var a) && int.TryParse(app, out var b) && int.TryParse(level, out var c) && int.TryParse(patch, out var d) ? new(a, b, c, d) : null;
}
