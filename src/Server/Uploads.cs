using System.Security.Cryptography;
using System.Text.RegularExpressions;

namespace Vela.Server;

/// <summary>
/// Files that players have given for others to see or hear: photos and voices. Of each kind the newest are kept. The web service
/// asks from its own threads.
/// </summary>
/// <param name="folder">Without one they last as long as the server.</param>
public sealed partial class Uploads(string? folder)
{
    internal const string Files = "/files/";
    const int MostOfAKind = 500, IdLength = 32;

    readonly Lock _lock = new();
    readonly Dictionary<string, byte[]> _unstored = [];

    /// <summary>Where the web service is, such as "http://127.0.0.1:7080"; empty without one.</summary>
    public string Host { get; set; } = "";

    /// <summary>Answers the file's address.</summary>
    public string Keep(byte[] file)
    {
        var id = RandomNumberGenerator.GetHexString(IdLength, lowercase: true) + KindOf(file);
        lock (_lock)
            if (folder is null)
                _unstored[id] = file;
            else
            {
                Directory.CreateDirectory(folder);
                File.WriteAllBytes(Path.Combine(folder, id), file);
                foreach (var old in new DirectoryInfo(folder).GetFiles("*" + KindOf(file)).OrderByDescending(static f => f.LastWriteTimeUtc).Skip(MostOfAKind))
                    old.Delete();
            }
        return Host + Files + id;
    }

    static string KindOf(ReadOnlySpan<byte> file) => file.StartsWith((ReadOnlySpan<byte>)[0x89, (byte)'P', (byte)'N', (byte)'G']) ? ".png" : ".dat";

    /// <summary>The file at a path of the web service; nothing for any other path.</summary>
    public byte[]? Find(string path)
    {
        if (!Address().IsMatch(path))
            return null;
        var id = path[Files.Length..];
        lock (_lock)
            return folder is null ? _unstored.GetValueOrDefault(id) : File.Exists(Path.Combine(folder, id)) ? File.ReadAllBytes(Path.Combine(folder, id)) : null;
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
