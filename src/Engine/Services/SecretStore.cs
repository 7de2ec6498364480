namespace Vela.Engine;

/// <summary>Keeps a password where only the player's own session can read it.</summary>
public interface ISecretStore
{
    /// <summary>Nothing when there is none, or no safe place on this machine.</summary>
    string? Get(string name);
    /// <summary>False when this machine has no safe place: then nothing is remembered.</summary>
    bool Set(string name, string secret);
    void Delete(string name);
}

public static class SecretStore
{
    /// <summary>Remembers nothing until the program takes the system's store, so that tests leave the player's alone.</summary>
    public static ISecretStore Default { get; set; } = new NoStore();

    /// <summary>From now on secrets are kept in the system's own store, where there is one.</summary>
    public static void UseSystem() => Default = (ISecretStore?)Keyring.Find() ?? new NoStore();

    sealed class NoStore : ISecretStore
    {
        public string? Get(string name) => null;
        public bool Set(string name, string secret) => false;
        public void Delete(string name) { }
    }
}
