namespace Vela.Engine;

/// <summary>Values that all shaders see where their material has none of its own.</summary>
public static class ShaderValues
{
    static readonly Dictionary<string, Vector4> Vectors = [];
    static readonly Dictionary<string, Texture?> Textures = [];
    static readonly HashSet<string> Keywords = [];

    /// <summary>Grows with each change.</summary>
    internal static int Version { get; private set; }

    public static void SetFloat(string name, float value) => SetVector(name, new(value));
    public static void SetColor(string name, Color value) => SetVector(name, value);

    public static void SetVector(string name, Vector4 value)
    {
        if (Vectors.TryGetValue(name, out var old) && old == value)
            return;
        Vectors[name] = value;
        Version++;
    }

    public static void SetTexture(string name, Texture? value)
    {
        if (Textures.TryGetValue(name, out var old) && ReferenceEquals(old, value))
            return;
        Textures[name] = value;
        Version++;
    }

    public static void SetKeyword(string name, bool on)
    {
        if (on ? Keywords.Add(name) : Keywords.Remove(name))
            Version++;
    }

    public static float GetFloat(string name) => GetVector(name).X;
    public static Vector4 GetVector(string name) => Vectors.GetValueOrDefault(name);
    public static Texture? GetTexture(string name) => Textures.GetValueOrDefault(name).Alive();
    public static bool HasKeyword(string name) => Keywords.Contains(name);

    internal static bool TryGet(string name, out Vector4 value) => Vectors.TryGetValue(name, out value);
}
