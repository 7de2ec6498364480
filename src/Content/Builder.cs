using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using Vela.Engine;

namespace Vela.Content;

/// <summary>
/// Keeps the folder that the game mounts in step with the content folder. What was made from the same files with the
/// same recipe before, in this or another work tree, is taken from a cache.
/// </summary>
/// <param name="over">A second folder that is laid over the first: its files add to those there, or take the place of one of the same path.</param>
public sealed class Builder(string source, string target, string cache, string? over = null)
{
    const string StateFile = ".state", LookFolder = "look";

    /// <summary>Lists all others; without it the game finds none of them.</summary>
    public const string ListFile = "assets/bundle";

    readonly List<string> _errors = [];
    readonly Recipe[] _recipes = [.. typeof(Recipe).Assembly.GetTypes()
        .Where(static t => t.IsSubclassOf(typeof(Recipe)) && !t.IsAbstract)
        .Select(static t => (Recipe)Activator.CreateInstance(t)!)];

    public IReadOnlyList<string> Errors => _errors;

    /// <summary>How many recipes ran; the others were in the cache or unchanged.</summary>
    public int Made { get; private set; }

    /// <summary>All files that the folder holds now, but for the list of them.</summary>
    internal IReadOnlyList<ProductInfo> Products { get; private set; } = [];

    /// <summary>Brings the folder up to date; false when there are errors, and then the rest is up to date all the same.</summary>
    public bool Run()
    {
        var started = DateTime.UtcNow;
        Directory.CreateDirectory(target);
        Directory.CreateDirectory(cache);
        var before = File.Exists(Path.Combine(target, ListFile)) ? State.Read(Path.Combine(target, StateFile)) : null;
        if (before is null)
        {
            // Nothing is known of what lies there.
            Directory.Delete(target, recursive: true);
            Directory.CreateDirectory(target);
            before = new State();
        }
        var after = new State();
        var files = FindFiles(before, after);
        var sources = new Sources(files[LookFolder]);
        foreach (var round in _recipes.GroupBy(static r => r.UsesAssets).OrderBy(static r => r.Key))
        {
            sources.Open(after.Results.Values.SelectMany(static r => r.Products), target);
            MakeAll(round, files, sources, before, after);
        }
        sources.Close();
        var asked = after.Results.Values.SelectMany(static result => result.Asked).ToHashSet();
        if (_errors.Count == 0)
            foreach (var (name, entry) in sources.Looks.Additions)
                if (!asked.Contains(name))
                    Error($"{Xml.Place(entry.File, entry.Element)}: nothing takes additions to \"{name[LookEntries.Added.Length..]}\"");
        Products = [.. after.Results.Values.SelectMany(static r => r.Products)];
        File.Delete(Path.Combine(target, StateFile)); // until all is in place, nothing is known again
        WriteFiles(before, after);
        if (Made > 0)
            ThrowOldAway();
        if (_errors.Count > 0)
            return false;
        after.Write(Path.Combine(target, StateFile), started);
        return true;
    }

    void MakeAll(IEnumerable<Recipe> recipes, ILookup<string, SourceFile> files, Sources sources, State before, State after)
    {
        var work = new List<(string Key, Recipe Recipe, Batch Batch)>();
        foreach (var recipe in recipes)
        {
            var shared = recipe.SharedFolder is { } folder ? [.. files[folder]] : Array.Empty<SourceFile>();
            foreach (var group in files[recipe.Folder].GroupBy(recipe.GroupOf))
            {
                var batch = new Batch(group.Key, [.. group], shared, sources);
                var key = KeyOf(recipe, batch);
                if (before.Results.TryGetValue(key, out var known) && known.Fits(sources))
                    after.Results[key] = known;
                else
                    work.Add((key, recipe, batch));
            }
        }
        var fresh = new ConcurrentDictionary<string, Result>();
        var cached = work.Count == 0 ? null : Directory.EnumerateFiles(cache).ToLookup(static path => Path.GetFileName(path).Split('-')[0]);
        Parallel.ForEach(work, w =>
        {
            if ((Take(cached![w.Key], sources) ?? Make(w.Key, w.Recipe, w.Batch, sources)) is { } result)
                fresh[w.Key] = result;
        });
        foreach (var (key, result) in fresh.OrderBy(static r => r.Key, StringComparer.Ordinal))
            after.Results[key] = result;
    }

    void Error(string text)
    {
        lock (_errors)
            if (!_errors.Contains(text))
                _errors.Add(text);
    }

    ILookup<string, SourceFile> FindFiles(State before, State after)
    {
        var folders = _recipes.SelectMany(static r => new[] { r.Folder, r.SharedFolder }).OfType<string>().Append(LookFolder).ToHashSet();
        var found = new List<(string Folder, SourceFile File)>();
        var all = new SortedDictionary<string, (FileInfo File, string Path)>(StringComparer.Ordinal);
        foreach (var root in new[] { source, over }.OfType<string>().Select(static folder => new DirectoryInfo(folder)))
            foreach (var file in root.EnumerateFiles("*", SearchOption.AllDirectories))
                all[Path.GetRelativePath(root.FullName, file.FullName)] = (file, Path.GetRelativePath(root.Parent!.FullName, file.FullName).Replace('\\', '/'));
        foreach (var (file, path) in all.Values)
        {
            var steps = path.Split('/');
            if (steps.Any(static s => s.StartsWith('.')) || steps[^1].EndsWith(".md", StringComparison.Ordinal))
                continue;
            if (steps.Length < 4 || !folders.Contains(steps[2]))
            {
                Error($"{path}: nothing takes this file. It belongs in FEATURE/{string.Join("|", folders.Order())}/");
                continue;
            }
            var stamp = $"{file.Length} {file.LastWriteTimeUtc.Ticks}";
            var hash = before.Files.TryGetValue(path, out var known) && known.Stamp == stamp
                ? known.Hash
                : Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(file.FullName)));
            after.Files[path] = (stamp, hash);
            found.Add((steps[2], new(path, file.FullName, hash)));
        }
        return found.ToLookup(static f => f.Folder, static f => f.File);
    }

    static string KeyOf(Recipe recipe, Batch batch)
    {
        var text = new StringBuilder();
        text.Append(recipe.GetType().Name).Append(' ').Append(batch.Group).Append('\n').Append(Maker).Append(recipe.Follows);
        foreach (var file in batch.Files.Concat(batch.Shared))
            text.Append('\n').Append(file.Path).Append(' ').Append(file.Hash);
        return Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text.ToString())), 0, 16);
    }

    /// <summary>Changes with the code of the recipes, and with the way in which assets are packed.</summary>
    static string Maker { get; } = typeof(Builder).Assembly.ManifestModule.ModuleVersionId + Convert.ToHexString(Bundle.Write([("a", "b", [1])]));

    /// <summary>The same sources may have met several looks, of other work trees or times.</summary>
    static Result? Take(IEnumerable<string> cached, Sources sources) =>
        cached.Select(Result.FromCache).FirstOrDefault(result => result?.Fits(sources) == true);

    Result? Make(string key, Recipe recipe, Batch batch, Sources sources)
    {
        lock (_errors)
            Made++;
        try
        {
            recipe.Make(batch);
        }
        catch (ContentException e)
        {
            Error(e.Message);
            return null;
        }
        catch (Exception e) // each recipe fails in its own way: the file at fault is named, and the rest goes on
        {
            Error($"{batch.Files[0].Path}: {e}");
            return null;
        }
        var result = new Result(batch, sources);
        result.ToCache(Path.Combine(cache, $"{key}-{result.Print}"));
        return result;
    }

    void ThrowOldAway()
    {
        var old = DateTime.UtcNow - TimeSpan.FromDays(30);
        foreach (var file in new DirectoryInfo(cache).EnumerateFiles())
            if (file.LastWriteTimeUtc < old)
                try
                {
                    file.Delete();
                }
                catch (IOException)
                {
                    // another work tree takes it at this moment
                }
    }

    void WriteFiles(State before, State after)
    {
        var owners = new Dictionary<string, ProductInfo>();
        foreach (var result in after.Results.Values)
            foreach (var product in result.Products)
                if (!owners.TryAdd(product.Name, product))
                    Error($"{product.Origin}: {product.Name} is made by {owners[product.Name].Origin} too.");
        foreach (var product in owners.Values)
            if (product.Data is { } data) // the others lie there
                Put(product.FileName, data);
        foreach (var old in before.Results.Values.SelectMany(static r => r.Products))
            if (!owners.ContainsKey(old.Name))
                File.Delete(Path.Combine(target, old.FileName));
        Put(ListFile, Manifest(owners));
    }

    void Put(string name, byte[] data)
    {
        var path = Path.Combine(target, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path + ".new", data);
        File.Move(path + ".new", path, overwrite: true); // a game that runs reads the old file or the new one, never half of each
    }

    /// <summary>Lists all bundles with all that each of them needs, directly or through others.</summary>
    byte[] Manifest(Dictionary<string, ProductInfo> products)
    {
        var assets = new Dictionary<string, ProductInfo>(StringComparer.OrdinalIgnoreCase);
        foreach (var product in products.Values)
            foreach (var asset in product.Assets)
                assets[asset] = product;
        var direct = new Dictionary<ProductInfo, HashSet<ProductInfo>>();
        var isWhole = _errors.Count == 0; // else what is missing here is what couldn't be made
        foreach (var product in products.Values)
        {
            var needs = direct[product] = [];
            foreach (var link in product.Links)
                if (!assets.TryGetValue(link.Target, out var other))
                {
                    if (isWhole)
                        Error($"{link.Place}: there is no {link.Target[AssetName.Root.Length..]}");
                }
                else if (link.LoadsWith)
                    needs.Add(other);
        }
        var bundles = products.Values.Where(static p => !p.IsPlain).OrderBy(static p => p.Name, StringComparer.Ordinal).ToArray();
        var manifest = new BundleManifest
        {
            bundles = [.. bundles.Select(static b => b.FileName)],
            dependencies = [.. bundles.Select(b => All(b).Select(d => Array.IndexOf(bundles, d)).ToArray())],
        };
        return Bundle.Write([(BundleManifest.AssetName, nameof(BundleManifest), manifest.ToJson())]);

        List<ProductInfo> All(ProductInfo of)
        {
            var all = new List<ProductInfo>();
            var open = new HashSet<ProductInfo> { of };
            Walk(of);
            return all;

            void Walk(ProductInfo at)
            {
                foreach (var next in direct[at])
                {
                    if (next == of)
                        Error($"{of.Origin}: {of.Name} needs itself through {at.Name}.");
                    if (!open.Add(next))
                        continue;
                    Walk(next);
                    all.Add(next); // after those that it needs itself
                }
            }
        }
    }
}
