using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Vela.Server;

public sealed class Account
{
    public required string Name { get; init; }
    public required byte[] Salt { get; init; }
    public required byte[] PasswordHash { get; init; }
    /// <summary>Until then nobody may log in, in milliseconds of the world.</summary>
    public long LockedUntil { get; set; }

    /// <summary>Since the last right one.</summary>
    internal int WrongPasswords { get; set; }
}

/// <summary>
/// Who may log in. This is a server to play with: whoever comes first with a name gets an account of it, and its password counts from then on. Web and game server
/// ask from their own threads.
/// </summary>
public sealed class Accounts(Store store)
{
    const int HashRounds = 10_000, HashSize = 32;
    internal const string Kind = "Accounts";
    /// <summary>So many wrong passwords in a row, and whoever sends another one waits some seconds for the answer: nobody can try thousands.</summary>
    const int MostWrong = 5, SecondsToWait = 15;

    readonly Lock _lock = new();
    Task _lastLogin = Task.CompletedTask;
    readonly Dictionary<string, Account> _byName = [];
    readonly Dictionary<string, string> _tickets = []; // names by ticket

    /// <summary>None for a wrong password, or without one. With the right one the owner comes in, however many others guess.</summary>
    public Account? Login(string name, string password)
    {
        if (password == "")
            return null;
        Account? account;
        lock (_lock)
            account = Find(name);
        var salt = account?.Salt ?? RandomNumberGenerator.GetBytes(HashSize);
        var hash = Hash(password, salt); // takes milliseconds, in which the others go on
        lock (_lock)
        {
            if (account is null && Find(name) is null)
            {
                _byName[name] = account = new Account { Name = name, Salt = salt, PasswordHash = hash };
                Keep(account);
            }
            if (account is not null)
            {
                var isRight = CryptographicOperations.FixedTimeEquals(hash, account.PasswordHash);
                account.WrongPasswords = isRight ? 0 : account.WrongPasswords + 1;
                return isRight ? account : null;
            }
        }
        return Login(name, password); // somebody was quicker with this name
    }

    /// <summary>The same beside the game, one after the other. Where time is stepped it is done at once.</summary>
    internal Task<Account?> LoginLater(string name, string password)
    {
        if (Clock.Stepped)
            return Task.FromResult(Login(name, password));
        lock (_lock)
        {
            var login = _lastLogin.ContinueWith(_ => Login(name, password), TaskScheduler.Default);
            _lastLogin = login;
            return login;
        }
    }

    Account? Find(string name)
    {
        if (_byName.TryGetValue(name, out var known))
            return known;
        if (store.Read(Kind, name) is not { } text)
            return null;
        try
        {
            return _byName[name] = JsonSerializer.Deserialize<Account>(text)!;
        }
        catch (JsonException e) // whoever logs in next has it, with the roles
        {
            LogHelper.Error($"[Server] the account {name} makes no sense and begins anew: {e.Message}");
            return null;
        }
    }

    void Keep(Account account) => store.PutAlone(Kind, account.Name, JsonSerializer.SerializeToUtf8Bytes(account));

    /// <summary>After how many seconds a line hears that its password was wrong. Only that line waits.</summary>
    public int SecondsToRefuse(string name)
    {
        lock (_lock)
            return _byName.GetValueOrDefault(name)?.WrongPasswords > MostWrong ? SecondsToWait : 0;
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

    /// <summary>The same for whoever is in already, to come in again with another connection.</summary>
    internal string GiveTicket(string account)
    {
        lock (_lock)
            return Find(account) is { } known ? GiveTicket(known) : "";
    }

    /// <summary>None for a ticket of someone else.</summary>
    public Account? LoginByTicket(string name, string ticket)
    {
        lock (_lock)
            return _tickets.GetValueOrDefault(ticket) == name ? Find(name) : null;
    }

    public bool IsTicket(string ticket) => OwnerOf(ticket) is not null;

    /// <summary>The account whose ticket this is; nothing for one that nobody has.</summary>
    public string? OwnerOf(string ticket)
    {
        lock (_lock)
            return _tickets.GetValueOrDefault(ticket);
    }

    /// <summary>The account can't log in before that moment.</summary>
    internal void LockOut(string name, long until)
    {
        lock (_lock)
            if (Find(name) is { } account)
            {
                account.LockedUntil = until;
                Keep(account);
            }
    }

    /// <summary>What files of an account are called: its name may hold what a file's can't.</summary>
    internal static string FileOf(string account) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(account)).AsSpan(0, 16));
}
