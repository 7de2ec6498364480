namespace Vela.Engine;

/// <summary>Values that all shaders see where their material has none of its own.</summary>
public static class ShaderValues
{
    static readonly Dictionary<string, Vector4> Vectors = [];
    static readonly Dictionary<string, Texture?> Textures = [];
    static readonly HashSet<string> Keywords = [];
    static readonly Dictionary<string, Matrix4x4> Matrices = [];

    /// <summary>Grows with each change that materials may have to follow.</summary>
    internal static int Version { get; private set; }

    /// <summary>These go to the shaders with each camera's own values: no material reads them.</summary>
    static readonly HashSet<string> OfCamera = ["followed", "linearFogColor", "expFogColor", "heightFogColor", "custom_HeightFogParams", "_LMMul", "_LMAdd"];

    public static void SetFloat(string name, float value) => SetVector(name, new(value));
    public static void SetColor(string name, Color value) => SetVector(name, value);

    public static void SetVector(string name, Vector4 value)
    {
        if (Vectors.TryGetValue(name, out var old) && old == value)
            return;
        Vectors[name] = value;
        if (!OfCamera.Contains(name))
            Version++;
    }

    public static void SetTexture(string name, Texture? value)
    {
        if (Textures.TryGetValue(name, out var old) && ReferenceEquals(old, value))
            return;
        Textures[name] = value;
        Version++;
    }

    /// <summary>For shaders of the interface; they multiply as <c>matrix * vector</c>.</summary>
    public static void SetMatrix(string name, in Matrix4x4 value) => Matrices[name] = value;
    public static Matrix4x4 GetMatrix(string name) => Matrices.GetValueOrDefault(name, Matrix4x4.Identity);

    internal static void SendMatrices(ShaderProgram program)
    {
        foreach (var (name, value) in Matrices)
            if (program.Find(name) is >= 0 and var place)
                program.Set(place, value);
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
