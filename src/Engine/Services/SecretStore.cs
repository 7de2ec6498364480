namespace Vela.Engine;

/// <summary>Keeps a password where other programs can't read it.</summary>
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
    /// <summary>The system's own store.</summary>
    public static ISecretStore Default { get; set; } = new NoStore();

    sealed class NoStore : ISecretStore
    {
        public string? Get(string name) => null;
        public bool Set(string name, string secret) => false;
        public void Delete(string name) { }
    }
}
