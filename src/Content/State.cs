using Vela.Engine;

namespace Vela.Content;

/// <summary>What is known of a finished file. Its bytes are there only when it was made or fetched in this run.</summary>
/// <param name="Print">Changes with its bytes.</param>
sealed record ProductInfo(string Name, bool IsPlain, string Origin, string Print, string[] Assets, Link[] Links)
{
    public byte[]? Data { get; init; }
    public string FileName => Name.StartsWith(AssetName.Root, StringComparison.Ordinal) ? Name + AssetName.Suffix : Name;
}

/// <summary>What came of one batch.</summary>
sealed class Result
{
    public ProductInfo[] Products { get; }
    /// <summary>What it asked for beside its files.</summary>
    public string[] Asked { get; }
    /// <summary>What <see cref="Sources"/> said of all that when it was made.</summary>
    public string Print { get; }

    Result(string[] asked, string print, ProductInfo[] products) => (Asked, Print, Products) = (asked, print, products);

    public Result(Batch batch, Sources sources)
    {
        Asked = [.. batch.Asked];
        Print = sources.PrintOf(Asked);
        Products = [.. batch.Products.Select(p =>
        {
            var data = p.Plain ?? Bundle.Write(p.Assets);
            return new ProductInfo(p.Name, p.Plain is not null, batch.Files[0].Path, Sources.Short(data), [.. p.Assets.Select(static a => a.Name), .. p.Names.Select(AssetName.Of)], [.. p.Links]) { Data = data };
        })];
    }

    public bool Fits(Sources sources) => sources.PrintOf(Asked) == Print;

    public static Result Read(BinaryReader from, bool withData) => new(List(from, from.ReadString), from.ReadString(), List(from, () =>
    {
        var info = new ProductInfo(from.ReadString(), from.ReadBoolean(), from.ReadString(), from.ReadString(), List(from, from.ReadString),
            List(from, () => new Link(from.ReadString(), from.ReadString(), from.ReadBoolean())));
        return withData ? info with { Data = from.ReadBytes(from.ReadInt32()) } : info;
    }));

    public void Write(BinaryWriter to, bool withData)
    {
        to.Write(Asked.Length);
        foreach (var name in Asked)
            to.Write(name);
        to.Write(Print);
        to.Write(Products.Length);
        foreach (var p in Products)
        {
            to.Write(p.Name);
            to.Write(p.IsPlain);
            to.Write(p.Origin);
            to.Write(p.Print);
            to.Write(p.Assets.Length);
            foreach (var asset in p.Assets)
                to.Write(asset);
            to.Write(p.Links.Length);
            foreach (var link in p.Links)
            {
                to.Write(link.Target);
                to.Write(link.Place);
                to.Write(link.LoadsWith);
            }
            if (!withData)
                continue;
            to.Write(p.Data!.Length);
            to.Write(p.Data);
        }
    }

    static T[] List<T>(BinaryReader from, Func<T> read)
    {
        var items = new T[from.ReadInt32()];
        for (var i = 0; i < items.Length; i++)
            items[i] = read();
        return items;
    }

    public static Result? FromCache(string path)
    {
        try
        {
            using var reader = new BinaryReader(new MemoryStream(File.ReadAllBytes(path)));
            var result = Read(reader, withData: true);
            File.SetLastWriteTimeUtc(path, DateTime.UtcNow); // what nobody asked for in a long time is thrown away
            return result;
        }
        catch (IOException)
        {
            return null;
        }
    }

    public void ToCache(string path)
    {
        // Written beside and renamed: another work tree may read it at this moment.
        var beside = $"{path}.{Environment.ProcessId}";
        using (var writer = new BinaryWriter(File.Create(beside)))
            Write(writer, withData: true);
        File.Move(beside, path, overwrite: true);
    }
}

/// <summary>What the last run found and made.</summary>
sealed class State
{
    public Dictionary<string, (string Stamp, string Hash)> Files { get; } = [];
    public Dictionary<string, Result> Results { get; } = [];

    const int Format = 4;

    /// <summary>Nothing when there is none, or one of another format.</summary>
    public static State? Read(string path)
    {
        if (!File.Exists(path))
            return null;
        var state = new State();
        using var reader = new BinaryReader(new MemoryStream(File.ReadAllBytes(path)));
        if (reader.ReadInt32() != Format)
            return null;
        for (var i = reader.ReadInt32(); i > 0; i--)
            state.Files[reader.ReadString()] = (reader.ReadString(), reader.ReadString());
        for (var i = reader.ReadInt32(); i > 0; i--)
            state.Results[reader.ReadString()] = Result.Read(reader, withData: false);
        return state;
    }

    /// <summary>Bears the time at which the run began, so that files changed since then count as newer.</summary>
    public void Write(string path, DateTime time)
    {
        using (var writer = new BinaryWriter(File.Create(path)))
        {
            writer.Write(Format);
            writer.Write(Files.Count);
            foreach (var (file, (stamp, hash)) in Files)
            {
                writer.Write(file);
                writer.Write(stamp);
                writer.Write(hash);
            }
            writer.Write(Results.Count);
            foreach (var (key, result) in Results)
            {
                writer.Write(key);
                result.Write(writer, withData: false);
            }
        }
        File.SetLastWriteTimeUtc(path, time);
    }
}
