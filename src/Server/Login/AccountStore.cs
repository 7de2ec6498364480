using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Vela.Client;

namespace Vela.Server;

/// <summary>A player's account with its roles.</summary>
public sealed class Account
{
    public string Name { get; init; } = "";
    /// <summary>The password itself is kept nowhere.</summary>
    public byte[] Salt { get; init; } = [];
    public byte[] PasswordHash { get; init; } = [];
    public List<Role> Roles { get; init; } = [];

    [JsonIgnore] internal Session? Session { get; set; }
}

/// <summary>A role as it is stored.</summary>
public sealed class Role
{
    public string Name { get; init; } = "";
    /// <summary>Place among the account's roles.</summary>
    public int Index { get; init; }
    /// <summary>See <see cref="SavedRole"/>.</summary>
    public JsonObject State { get; set; } = [];
}

/// <summary>All accounts, each in a file of its own. Without a folder they last as long as the server.</summary>
public sealed class AccountStore
{
    const int HashRounds = 50_000, HashSize = 32;

    static readonly JsonSerializerOptions Json = new() { WriteIndented = true, Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    readonly string? _folder;
    readonly Dictionary<string, Account> _accounts = [];

    public AccountStore(string? folder)
    {
        _folder = folder;
        if (folder is null)
            return;
        Directory.CreateDirectory(folder);
        foreach (var file in Directory.EnumerateFiles(folder, "*.json"))
        {
            try
            {
                var account = JsonSerializer.Deserialize<Account>(File.ReadAllBytes(file), Json)!;
                _accounts[account.Name] = account;
            }
            catch (Exception e) when (e is IOException or JsonException)
            {
                LogHelper.Error($"[Server] the account in {file} can't be read: {e.Message}");
            }
        }
    }

    /// <summary>The account, if the password is right. Whoever comes for the first time gets a new one.</summary>
    public Account? LogIn(string name, string password)
    {
        if (!_accounts.TryGetValue(name, out var account))
        {
            var salt = RandomNumberGenerator.GetBytes(16);
            _accounts[name] = account = new Account { Name = name, Salt = salt, PasswordHash = Hash(password, salt) };
            Save(account);
        }
        return CryptographicOperations.FixedTimeEquals(Hash(password, account.Salt), account.PasswordHash) ? account : null;
    }

    static byte[] Hash(string password, byte[] salt) => Rfc2898DeriveBytes.Pbkdf2(password, salt, HashRounds, HashAlgorithmName.SHA256, HashSize);

    public bool HasRole(string name) =>
        _accounts.Values.Any(account => account.Roles.Exists(role => role.Name.Equals(name, StringComparison.OrdinalIgnoreCase)));

    public void Save(Account account)
    {
        if (_folder is null)
            return;
        var digest = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(account.Name))); // a name may hold anything
        var file = Path.Combine(_folder, digest[..32] + ".json");
        try
        {
            File.WriteAllBytes(file + ".new", JsonSerializer.SerializeToUtf8Bytes(account, Json));
            File.Move(file + ".new", file, overwrite: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogHelper.Error($"[Server] the account {account.Name} can't be stored: {e.Message}");
        }
    }
}
