namespace Vela.Engine;

/// <summary>A shader and its values. Names begin with "_" as in "_MainTex" and "_Color".</summary>
public partial class Material : Asset
{
    public Material() { }
    public Material(string shader) => this.shader = shader;

    /// <summary>The name of the shader, as "Standard/Diffuse".</summary>
    [Authored] public string shader { get; set { field = value; Version++; } } = "Standard/Diffuse";
    /// <summary>Later numbers draw later; below 0 the shader's own.</summary>
    [Authored] public int renderQueue { get; set { field = value; Version++; } } = -1;
    [Authored] public Dictionary<string, float> floats { get; set; } = [];
    [Authored] public Dictionary<string, Vector4> vectors { get; set; } = [];
    [Authored] public Dictionary<string, Texture?> textures { get; set; } = [];
    /// <summary>Scale in x and y, offset in z and w.</summary>
    [Authored] public Dictionary<string, Vector4> textureScales { get; set; } = [];
    [Authored] public List<string> keywords { get; set; } = [];
    /// <summary>Whoever changes it for one object writes that object's block, so that all go on sharing it.</summary>
    [Authored] public bool instancing { get; set; }

    public int Version { get; private set; }

    public Color color { get => GetColor("_Color"); set => SetColor("_Color", value); }
    public Texture? mainTexture { get => GetTexture("_MainTex"); set => SetTexture("_MainTex", value); }

    public float GetFloat(string name) => floats.GetValueOrDefault(name);
    /// <summary>"_MainTex_ST" is the scale and offset of the texture "_MainTex".</summary>
    public Vector4 GetVector(string name) => IsScale(name, out var texture) ? textureScales.GetValueOrDefault(texture, new(1, 1, 0, 0)) : vectors.GetValueOrDefault(name);
    public Color GetColor(string name) => vectors.TryGetValue(name, out var v) ? (Color)v : Color.White;
    public Texture? GetTexture(string name) => textures.GetValueOrDefault(name).Alive();

    public void SetFloat(string name, float value) { floats[name] = value; Version++; }
    /// <inheritdoc cref="GetVector"/>
    public void SetVector(string name, Vector4 value)
    {
        if (name.EndsWith("_ST", StringComparison.Ordinal))
            textureScales.GetAlternateLookup<ReadOnlySpan<char>>()[name.AsSpan(0, name.Length - 3)] = value; // sheets of pictures do so many times a second
        else
            vectors[name] = value;
        Version++;
    }

    static bool IsScale(string name, out string texture)
    {
        var isScale = name.EndsWith("_ST", StringComparison.Ordinal);
        texture = isScale ? name[..^3] : name;
        return isScale;
    }

    public void SetColor(string name, Color value) { vectors[name] = value; Version++; }
    public void SetTexture(string name, Texture? value) { textures[name] = value; Version++; }

    public bool HasKeyword(string name) => keywords.Contains(name);

    public void SetKeyword(string name, bool on)
    {
        if (on == keywords.Contains(name))
            return;
        if (on) keywords.Add(name);
        else keywords.Remove(name);
        Version++;
    }
}
