using System.Security.Cryptography;
using System.Text.RegularExpressions;

namespace Vela.Server;

/// <summary>
/// Files that players have given for others to see or hear: photos and voices. Of each kind the newest are kept, and a few of each
/// account, so that nobody can drive out the others'. The web service asks from its own threads.
/// </summary>
/// <param name="folder">Without one they last as long as the server.</param>
public sealed partial class Uploads(string? folder)
{
    internal const string Files = "/files/";
    const int MostOfAKind = 500, MostOfAccount = 20, IdLength = 32;

    readonly Lock _lock = new();
    readonly List<(string Owner, string Id, byte[] File)> _unstored = [];

    /// <summary>Where the web service is, such as "http://127.0.0.1:7080"; empty without one.</summary>
    public string Host { get; set; } = "";

    /// <summary>Answers the file's address.</summary>
    /// <param name="owner">The account.</param>
    public string Keep(byte[] file, string owner)
    {
        var kind = KindOf(file);
        var id = RandomNumberGenerator.GetHexString(IdLength, lowercase: true) + kind;
        lock (_lock)
            if (folder is null)
            {
                _unstored.Add((owner, id, file));
                if (_unstored.FindAll(old => old.Owner == owner && old.Id.EndsWith(kind, StringComparison.Ordinal)) is { Count: > MostOfAccount } own)
                    _unstored.Remove(own[0]);
            }
            else
            {
                var place = Directory.CreateDirectory(Path.Combine(folder, Accounts.FileOf(owner)));
                File.WriteAllBytes(Path.Combine(place.FullName, id), file);
                DeleteOld(place, kind, MostOfAccount);
                DeleteOld(new(folder), kind, MostOfAKind);
            }
        return Host + Files + id;
    }

    static void DeleteOld(DirectoryInfo place, string kind, int most)
    {
        foreach (var old in place.GetFiles("*" + kind, SearchOption.AllDirectories).OrderByDescending(static file => file.LastWriteTimeUtc).Skip(most))
            old.Delete();
    }

    static string KindOf(ReadOnlySpan<byte> file) => file.StartsWith((ReadOnlySpan<byte>)[0x89, (byte)'P', (byte)'N', (byte)'G']) ? ".png" : ".dat";

    /// <summary>The file at a path of the web service; nothing for any other path.</summary>
    public byte[]? Find(string path)
    {
        if (!Address().IsMatch(path))
            return null;
        var id = path[Files.Length..];
        lock (_lock)
            return folder is null ? _unstored.Find(file => file.Id == id).File
                : Directory.Exists(folder) && Directory.EnumerateFiles(folder, id, SearchOption.AllDirectories).FirstOrDefault() is { } file ? File.ReadAllBytes(file) : null;
    }

    [GeneratedRegex(@"^/files/[0-9a-f]{32}\.(png|dat)\z")]
    private static partial Regex Address();

    /// <summary>Whether an address is that of a file here.</summary>
    public bool Has(string address) => Host.Length > 0 && address.StartsWith(Host, StringComparison.Ordinal) && Find(address[Host.Length..]) is not null;
}

public sealed partial class World
{
    public Uploads Uploads { get; internal set; } = new(null);
}
