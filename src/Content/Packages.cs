using System.IO.Compression;
using System.Text;
using System.Text.Json.Nodes;
using Vela.Client;

namespace Vela.Content;

/// <summary>
/// The game as those get it who download it bit by bit: a base that is enough for the first levels, what comes while they play,
/// a patch, and the list by which single files are repaired.
/// </summary>
static class Packages
{
    /// <summary>Whoever has a higher level than the first needs the content for the second.</summary>
    const int BaseLevel = 3, FurtherLevel = 100;
    /// <summary>The feature that is for those: the tarn and all who live there.</summary>
    const string FurtherFeature = "content/tarn/";
    const string NavGrid = "/navgrid.bytes", Description = HostBridge.StartFolder + "/package.json";

    /// <param name="patched">The same content with the patch laid over it.</param>
    public static void Write(string folder, (string Folder, IReadOnlyList<ProductInfo> Files) content, (string Folder, IReadOnlyList<ProductInfo> Files) patched)
    {
        Directory.CreateDirectory(folder);
        var app = JsonNode.Parse(File.ReadAllText(Path.Combine(content.Folder, Description)))!;
        var (version, patch) = ((int)app["versionCode"]!, (int)app["patchVersion"]!);
        (app["dlc"], app["dlcLevels"]) = (BaseLevel, new JsonArray(BaseLevel, FurtherLevel));

        var further = FindFurther(content.Files);
        var start = new Dictionary<string, byte[]> { [Description] = Encoding.UTF8.GetBytes(app.ToJsonString()) };
        WritePackage(Path.Combine(folder, "bundle.pkg"), content.Folder, [.. content.Files.Select(static f => f.FileName).Where(name => !further.Contains(name)), Builder.ListFile], start);
        WritePackage(Path.Combine(folder, $"dlc.{app["dlcVersion"]}.{version}.{FurtherLevel}.{patch}.pkg"), content.Folder, further);

        var before = content.Files.ToDictionary(static f => f.Name, static f => f.Print);
        var changed = patched.Files.Where(f => before.GetValueOrDefault(f.Name) != f.Print).Select(static f => f.FileName);
        WritePackage(Path.Combine(folder, $"abp.{patch}-{patch + 1}.pkg"), patched.Folder, [.. changed, Builder.ListFile]);
        WriteList(Path.Combine(folder, "versions.xml"), patched, further, version);
    }

    /// <summary>
    /// What the base can do without: nothing of it names these files. Where people can walk stays in the base for all scenes, as the
    /// server asks for it.
    /// </summary>
    static HashSet<string> FindFurther(IReadOnlyList<ProductInfo> files)
    {
        var named = files.Where(static f => !IsFurther(f)).SelectMany(static f => f.Links).Select(static link => link.Target).ToHashSet(StringComparer.OrdinalIgnoreCase);
        return [.. files.Where(f => IsFurther(f) && !f.Assets.Any(named.Contains)).Select(static f => f.FileName)];

        static bool IsFurther(ProductInfo file) => file.Origin.StartsWith(FurtherFeature, StringComparison.Ordinal) && !file.Name.EndsWith(NavGrid, StringComparison.Ordinal);
    }

    /// <summary>Stored as they are, so that the game reads each where it lies. Equal files make equal packages.</summary>
    static void WritePackage(string package, string folder, IEnumerable<string> files, Dictionary<string, byte[]>? others = null)
    {
        var part = package + ".tmp"; // a server may be reading the old one
        using (var zip = new ZipArchive(File.Create(part), ZipArchiveMode.Create))
            foreach (var name in files.Order(StringComparer.Ordinal))
            {
                var entry = zip.CreateEntry(name, CompressionLevel.NoCompression);
                entry.LastWriteTime = new DateTimeOffset(2026, 1, 1, 0, 0, 0, default);
                using var to = entry.Open();
                to.Write(others?.GetValueOrDefault(name) ?? File.ReadAllBytes(Path.Combine(folder, name)));
            }
        File.Move(part, package, overwrite: true);
    }

    /// <param name="version">Of the app: files that are fetched one by one bear it in their names.</param>
    static void WriteList(string file, (string Folder, IReadOnlyList<ProductInfo> Files) content, HashSet<string> further, int version)
    {
        var list = new BundleVersionList { version = version };
        foreach (var (id, name) in content.Files.Select(static f => f.FileName).Where(static name => name.StartsWith(AssetName.Root, StringComparison.Ordinal)).Order(StringComparer.Ordinal).Index())
        {
            var path = Path.Combine(content.Folder, name);
            list.Add(new(name, "", FileUtils.GetFileMd5(path), "", id, (int)new FileInfo(path).Length, version, further.Contains(name) ? FurtherLevel : BaseLevel));
        }
        list.Save(file);
    }
}
