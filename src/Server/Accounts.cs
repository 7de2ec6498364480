using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Vela.Client;

namespace Vela.Server;

/// <summary>A role as it is stored.</summary>
public sealed class Role
{
    public string Name { get; set; } = "";
    /// <summary>Its slot in the choice of roles.</summary>
    public int Index { get; init; }
    /// <summary>See <see cref="SavedRole"/>.</summary>
    public JsonObject State { get; set => field = value ?? []; } = []; // a damaged file may hold none
}

public sealed class Account
{
    public string Name { get; init; } = "";
    public byte[] Salt { get; init; } = [];
    public byte[] PasswordHash { get; init; } = [];
    public List<Role> Roles { get; init; } = [];
    /// <summary>Until then nobody may log in, in milliseconds of the world.</summary>
    public long LockedUntil { get; set; }

    internal int WrongPasswords { get; set; }
    /// <summary>On <see cref="Clock.RealTime"/>.</summary>
    internal double ShutUntil { get; set; }
}

/// <summary>
/// Who may log in, each account in a file of its own. This is a server to play with: whoever comes first with a name gets
/// an account of it, and its password counts from then on. Web and game server ask from their own threads.
/// </summary>
public sealed class Accounts
{
    const int HashRounds = 10_000, HashSize = 32;
    /// <summary>So many wrong passwords in a row, and the account takes none at all for some seconds: nobody can try thousands.</summary>
    const int MostWrong = 5, SecondsShut = 15;

    static readonly JsonSerializerOptions Json = new() { WriteIndented = true, Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    readonly string? _folder;
    readonly Lock _lock = new();
    readonly Dictionary<string, Account> _byName = [];
    readonly Dictionary<string, string> _tickets = []; // names by ticket

    /// <param name="folder">Without one, accounts last as long as the server.</param>
    public Accounts(string? folder = null)
    {
        if (folder is null)
            return;
        try
        {
            Directory.CreateDirectory(folder);
            foreach (var file in Directory.GetFiles(folder, "*.json*").Select(static file => file[..(file.LastIndexOf(".json", StringComparison.Ordinal) + 5)]).Distinct())
                if ((Read(file) ?? Read(file + SafeFile.Copy)) is { } account)
                    _byName[account.Name] = account;
            _folder = folder;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogHelper.Error($"[Server] roles last only as long as this game: {e.Message}");
        }
    }

    /// <summary>Nothing for a file that isn't there or is damaged; that one is put aside.</summary>
    static Account? Read(string file)
    {
        if (!File.Exists(file))
            return null;
        try
        {
            if (JsonSerializer.Deserialize<Account>(File.ReadAllBytes(file), Json) is { Name.Length: > 0, Roles: not null, Salt: not null, PasswordHash: not null } account)
                return account;
            throw new JsonException("it holds no account");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or JsonException or InvalidOperationException or NotSupportedException)
        {
            LogHelper.Error($"[Server] the account in {file} can't be read, and is kept as {file + SafeFile.Broken}: {e.Message}");
            SafeFile.PutAside(file);
            return null;
        }
    }

    /// <summary>None for a wrong password, and for any while the account <see cref="IsShut"/>.</summary>
    public Account? Login(string name, string password)
    {
        lock (_lock)
        {
            if (!_byName.TryGetValue(name, out var account))
            {
                var salt = RandomNumberGenerator.GetBytes(HashSize);
                _byName[name] = account = new Account { Name = name, Salt = salt, PasswordHash = Hash(password, salt) };
                Save(account);
            }
            if (account.ShutUntil > Clock.RealTime)
                return null;
            if (CryptographicOperations.FixedTimeEquals(Hash(password, account.Salt), account.PasswordHash))
            {
                account.WrongPasswords = 0;
                return account;
            }
            if (++account.WrongPasswords >= MostWrong)
                account.ShutUntil = Clock.RealTime + SecondsShut;
            return null;
        }
    }

    /// <summary>Whether too many wrong passwords came just now.</summary>
    public bool IsShut(string name)
    {
        lock (_lock)
            return _byName.GetValueOrDefault(name)?.ShutUntil > Clock.RealTime;
    }

    static byte[] Hash(string password, byte[] salt) =>
        Rfc2898DeriveBytes.Pbkdf2(password, salt, HashRounds, HashAlgorithmName.SHA256, HashSize);

    /// <summary>Stands for the password until the server ends.</summary>
    public string GiveTicket(Account account)
    {
        var ticket = RandomNumberGenerator.GetHexString(32, lowercase: true);
        lock (_lock)
            _tickets[ticket] = account.Name;
        return ticket;
    }

    /// <summary>None for a ticket of someone else.</summary>
    public Account? LoginByTicket(string name, string ticket)
    {
        lock (_lock)
            return _tickets.GetValueOrDefault(ticket) == name ? _byName.GetValueOrDefault(name) : null;
    }

    /// <summary>Those of all accounts.</summary>
    internal Role[] Roles
    {
        get
        {
            lock (_lock)
                return [.. _byName.Values.SelectMany(static account => account.Roles)];
        }
    }

    /// <summary>Whoever has this role can't log in before that moment.</summary>
    internal void LockOut(string role, long until)
    {
        lock (_lock)
            if (Owner(role) is { } account)
            {
                account.LockedUntil = until;
                Save(account);
            }
    }

    /// <summary>Changes a role that nobody plays now.</summary>
    internal void Store(string role, JsonObject state)
    {
        lock (_lock)
            if (Owner(role) is { } account)
            {
                account.Roles.Find(one => one.Name == role)!.State = state;
                Save(account);
            }
    }

    Account? Owner(string role) => _byName.Values.FirstOrDefault(account => account.Roles.Exists(one => one.Name == role));

    public bool IsTicket(string ticket) => OwnerOf(ticket) is not null;

    /// <summary>The account whose ticket this is; nothing for one that nobody has.</summary>
    public string? OwnerOf(string ticket)
    {
        lock (_lock)
            return _tickets.GetValueOrDefault(ticket);
    }

    /// <summary>False when the name is taken, in whatever letters.</summary>
    public bool AddRole(Account account, Role role)
    {
        lock (_lock)
        {
            if (IsTaken(role.Name, role))
                return false;
            account.Roles.Add(role);
            Save(account);
            return true;
        }
    }

    /// <summary>Whoever calls this stores the role, whose state has the name, too.</summary>
    public bool Rename(Role role, string name)
    {
        lock (_lock)
        {
            if (IsTaken(name, role))
                return false;
            role.Name = name;
            return true;
        }
    }

    bool IsTaken(string name, Role by) => ScriptedPlayer.IsCalled(name) || _byName.Values.Any(other => other.Roles.Exists(r => r != by && r.Name.Equals(name, StringComparison.OrdinalIgnoreCase)));

    /// <summary>What files of an account are called: its name may hold what a file's can't.</summary>
    internal static string FileOf(string account) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(account)).AsSpan(0, 16));

    /// <summary>False when it can't be stored, which is logged.</summary>
    public bool Save(Account account)
    {
        if (_folder is null)
            return true;
        var file = Path.Combine(_folder, FileOf(account.Name) + ".json");
        try
        {
            SafeFile.Write(file, JsonSerializer.SerializeToUtf8Bytes(account, Json));
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogHelper.Error($"[Server] the account {account.Name} can't be stored: {e.Message}");
            return false;
        }
    }
}
