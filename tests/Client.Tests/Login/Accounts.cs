using System.Security.Cryptography;

namespace Vela.Client.Tests.Login;

/// <summary>One role of an account. Features add what they keep of it.</summary>
sealed class Role
{
    /// <summary>Its slot in the choice of roles.</summary>
    public int Index { get; set; }
    public string Name { get; set; } = "";
    public int Job { get; set; }
    public int Sex { get; set; }
    public int Camp { get; set; }
    public int Level { get; set; } = 1;
}

sealed class Account
{
    public string Name { get; init; } = "";
    public byte[] Salt { get; init; } = [];
    public byte[] PasswordHash { get; init; } = [];
    public List<Role> Roles { get; init; } = [];
}

/// <summary>
/// Who may log in. This is a server to play with: whoever comes first with a name gets an account of it, and its password
/// counts from then on. Web and game server ask from their own threads.
/// </summary>
sealed class Accounts
{
    const int HashRounds = 10_000, HashSize = 32;

    readonly Lock _lock = new();
    readonly Dictionary<string, Account> _byName = [];
    readonly Dictionary<string, string> _tickets = []; // names by ticket

    /// <summary>None for a wrong password.</summary>
    public Account? Login(string name, string password)
    {
        lock (_lock)
        {
            if (!_byName.TryGetValue(name, out var account))
            {
                var salt = RandomNumberGenerator.GetBytes(HashSize);
                _byName[name] = account = new Account { Name = name, Salt = salt, PasswordHash = Hash(password, salt) };
            }
            return CryptographicOperations.FixedTimeEquals(Hash(password, account.Salt), account.PasswordHash) ? account : null;
        }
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

    public bool HasRole(string name)
    {
        lock (_lock)
            return _byName.Values.Any(account => account.Roles.Exists(role => role.Name == name));
    }

    /// <summary>False when the name is taken.</summary>
    public bool AddRole(Account account, Role role)
    {
        lock (_lock)
        {
            if (HasRole(role.Name))
                return false;
            account.Roles.Add(role);
            return true;
        }
    }
}
