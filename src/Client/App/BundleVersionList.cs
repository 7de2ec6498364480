using System.Globalization;
using System.Text;
using System.Xml;
using System.Xml.Linq;

namespace Vela.Client;

/// <summary>A bundle as it was made for a patch.</summary>
/// <param name="pathHash">Stands for the name in its path; empty for the name itself.</param>
/// <param name="teamd5">A second digest, which is only kept.</param>
/// <param name="dlc">The level that its content is for; -1 for none.</param>
public sealed class BundleVersion(string name, string pathHash, string md5, string teamd5, int id, int size, int patch, int dlc)
{
    public string Name => name;
    public string Path { get; } = string.Create(CultureInfo.InvariantCulture, $"{name}.{patch}");
    public string PathHash => pathHash;
    public string Md5 => md5;
    public string TeaMd5 => teamd5;
    public int Size => size;
    public int Patch => patch;
    public int Id => id;
    public int DLC => dlc;
    public string Path2 { get; } = string.Create(CultureInfo.InvariantCulture, $"{pathHash}.{patch}");

    /// <summary>The name of its file on the device.</summary>
    public string FinishPath => pathHash == "" ? Path : Path2;
}

/// <summary>All bundles there are, each in its latest version: what one device has is compared with it.</summary>
public sealed class BundleVersionList
{
    const string Root = "Assets";

    public int version { get; set; }
    public Dictionary<string, BundleVersion> name2assets { get; private set; } = [];
    public Dictionary<int, BundleVersion> id2assets { get; private set; } = [];
    /// <summary>Ascending, with -1 when there are bundles for no level.</summary>
    public List<int> dlcLevels { get; private set; } = [];
    public int maxDLCLevel { get; private set; } = -1;

    /// <summary>Nothing for an empty text, and for one that is no such list. A broken list throws.</summary>
    public static BundleVersionList? LoadFromXmlText(string xml)
    {
        var list = new BundleVersionList();
        return xml != "" && list.Parse(XDocument.Parse(xml)) ? list : null;
    }

    /// <summary>The same for a file; nothing without one.</summary>
    public static BundleVersionList? LoadFromXmlPath(string path) => File.Exists(path) ? LoadFromXmlText(File.ReadAllText(path)) : null;

    public bool Parse(XDocument doc)
    {
        dlcLevels = [];
        if (!ReadBundles(doc))
            return false;
        dlcLevels = [.. name2assets.Values.Select(static bundle => bundle.DLC).Distinct().Order()];
        maxDLCLevel = Math.Max(maxDLCLevel, dlcLevels.DefaultIfEmpty(-1).Last());
        return true;
    }

    /// <summary>Reads the bundles alone: the levels stay as they were.</summary>
    public bool Parse(string xml) => ReadBundles(XDocument.Parse(xml));

    bool ReadBundles(XDocument doc)
    {
        (name2assets, id2assets) = ([], []);
        if (doc.Declaration is not null || doc.FirstNode is not XElement root || root.Name.LocalName != Root)
            return false;
        version = Number(root, "Version");
        foreach (var element in root.Elements())
            Add(new(Text(element, "Asset"), Text(element, "PathHash"), Text(element, "Md5"), Text(element, "TeaMd5"),
                Number(element, "Id"), Number(element, "Size"), Number(element, "Patch"), element.Attribute("DLC") is null ? -1 : Number(element, "DLC")));
        return true;
    }

    static string Text(XElement element, string name) => element.Attribute(name)?.Value ?? "";
    static int Number(XElement element, string name) => int.Parse(Text(element, name), CultureInfo.InvariantCulture);

    /// <summary>Throws when its name or id is there already.</summary>
    public void Add(BundleVersion bundle)
    {
        name2assets.Add(bundle.Name, bundle);
        id2assets.Add(bundle.Id, bundle);
    }

    public bool GetBundleVersion(int bundleId, out BundleVersion? value) => id2assets.TryGetValue(bundleId, out value);
    public bool GetBundleVersion(string name, out BundleVersion? value) => name2assets.TryGetValue(name, out value);

    /// <summary>The bundles of this list that another one hasn't, or has of another patch: each with the other's.</summary>
    public IEnumerable<(BundleVersion Own, BundleVersion? Other)> Differ(BundleVersionList? other)
    {
        foreach (var bundle in name2assets.Values)
        {
            var known = other?.name2assets.GetValueOrDefault(bundle.Name);
            if (known is null || known.Patch != bundle.Patch)
                yield return (bundle, known);
        }
    }

    public void Save(string path)
    {
        var root = new XElement(Root, new XAttribute("Version", version), new XAttribute("Count", name2assets.Count));
        foreach (var bundle in name2assets.Values)
        {
            var element = new XElement("Bundle", new XAttribute("Asset", bundle.Name), new XAttribute("PathHash", bundle.PathHash), new XAttribute("Md5", bundle.Md5),
                new XAttribute("TeaMd5", bundle.TeaMd5), new XAttribute("Size", bundle.Size), new XAttribute("Patch", bundle.Patch), new XAttribute("Id", bundle.Id));
            if (bundle.DLC >= 0)
                element.Add(new XAttribute("DLC", bundle.DLC));
            root.Add(element);
        }
        using var writer = XmlWriter.Create(path, new() { OmitXmlDeclaration = true, Indent = true, Encoding = new UTF8Encoding(encoderShouldEmitUTF8Identifier: false) });
        new XDocument(root).Save(writer);
    }
}
