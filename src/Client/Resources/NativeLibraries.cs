using System.Reflection;
using System.Runtime.InteropServices;

namespace Vela.GameResource;

/// <summary>
/// The two libraries that the system brings. Each has other names and places on each system: all usual ones are tried, also beside the program.
/// </summary>
public static class NativeLibraries
{
    /// <param name="Install">What brings it on Linux, on macOS and on Windows.</param>
    sealed record Library(string[] Names, string[] Install);

    internal const string PhysFS = "physfs", Lzma = "lzma";

    static readonly Dictionary<string, Library> Known = new()
    {
        [PhysFS] = new(["libphysfs.so.1", "libphysfs.so", "libphysfs.1.dylib", "libphysfs.dylib", "physfs.dll", "libphysfs.dll"],
            ["sudo apt-get install libphysfs1", "brew install physfs", "put physfs.dll beside the game"]),
        [Lzma] = new(["liblzma.so.5", "liblzma.so", "liblzma.5.dylib", "liblzma.dylib", "liblzma.dll", "lzma.dll"],
            ["sudo apt-get install liblzma5", "brew install xz", "put liblzma.dll beside the game"]),
    };

    /// <summary>Where the system's own search doesn't look.</summary>
    static readonly string[] Folders = [AppContext.BaseDirectory, "/opt/homebrew/lib", "/usr/local/lib"];

    static NativeLibraries() => NativeLibrary.SetDllImportResolver(typeof(NativeLibraries).Assembly, static (name, assembly, _) => Find(name, assembly));

    /// <summary>Has them found from now on.</summary>
    internal static void Use() { }

    /// <summary>What this computer lacks, each with the way to get it; empty when all are there.</summary>
    public static string Missing() => string.Join("\n", Known.Where(static library => Find(library.Key, typeof(NativeLibraries).Assembly) == 0)
        .Select(static library => $"The library {library.Key} is missing: {library.Value.Install[OperatingSystem.IsWindows() ? 2 : OperatingSystem.IsMacOS() ? 1 : 0]}"));

    static nint Find(string name, Assembly assembly)
    {
        foreach (var place in Known.TryGetValue(name, out var library) ? PlacesOf(library.Names) : [])
            if (NativeLibrary.TryLoad(place, assembly, null, out var found))
                return found;
        return 0; // it is none of these: the usual search goes on
    }

    /// <summary>Names alone first: the system knows best.</summary>
    internal static IEnumerable<string> PlacesOf(string[] names) => names.Concat(Folders.SelectMany(folder => names.Select(name => Path.Combine(folder, name))).Where(File.Exists));
}
