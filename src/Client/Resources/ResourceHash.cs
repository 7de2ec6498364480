namespace Vela.GameResource;

/// <summary>Turns paths into the numbers that assets, bundles and pools are kept by.</summary>
public static class ResourceHash
{
    const ulong FNV_offset_basis = 0xcbf29ce484222325, FNV_prime = 0x100000001b3;

    /// <summary>The hash of a path without its first and last characters; letter case and the kind of slash don't count.</summary>
    public static ulong FNVHashForPath(string? path, int left = 0, int right = 0)
    {
        if (path is null)
            return 0;
        var hash = FNV_offset_basis;
        for (var i = left; i < path.Length - right; i++)
            hash = hash * FNV_prime ^ (path[i] == '\\' ? '/' : char.ToLowerInvariant(path[i]));
        return hash;
    }

    /// <summary>The hash of a name that is no path: letter case counts.</summary>
    public static ulong HashOfKey(string key)
    {
        var hash = FNV_offset_basis;
        foreach (var c in key)
            hash = hash * FNV_prime ^ c;
        return hash;
    }

    public static ulong FNVHashForPath(char[] path) => FNVHashForPath(new string(path));

    /// <summary>The path as the hash sees it: small letters and plain slashes, one object for each text.</summary>
    public static string GetUniquePath(string path) => string.Intern(path.Replace('\\', '/').ToLowerInvariant());
}
