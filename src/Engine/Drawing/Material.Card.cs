/*
 * Turns a material's named values into what a draw needs: render states, keyword bits and uniform
 * values. A draw takes Material.Values, which brings them up to date, then picks a program by
 * Keywords(pass), hands it to Apply and sets State(pass); DrawOverScreen shows the whole path.
 * Names are looked up again when the version of the material or of the shared ShaderValues has
 * moved. A PropertyBlock overrides single values while they are sent and leaves the cached ones
 * alone.
 */
namespace Vela.Engine;

public partial class Material
{
    Shader? _shader;
    string _shaderName = "";
    MaterialValues? _values;

    /// <summary>What stands behind its shader's name.</summary>
    internal Shader Shader
    {
        get
        {
            // Names are compared by reference, which is cheap; an equal name held in another
            // string merely costs one more lookup.
            if (_shader is null || !ReferenceEquals(_shaderName, shader))
                (_shader, _shaderName) = (Shader.FindOrPlain(shader), shader);
            return _shader;
        }
    }

    /// <summary>Where it stands among others.</summary>
    internal int Queue => renderQueue >= 0 ? renderQueue : Shader.RenderQueue;

    /// <summary>Fills the target with a pass of its shader, or only some parts of it.</summary>
    internal void DrawOverScreen(GraphicsDevice device, int pass, Geometry? parts = null, int count = 1)
    {
        // Must come before Keywords and State, which read the arrays that Update fills.
        var values = Values;
        values.Apply(device, Shader.Passes[pass].ProgramOverScreen(device, values.Keywords(pass)), null);
        device.Apply(values.State(pass));
        device.DrawScreen(parts, count);
    }

    /// <summary>Its values as its shader takes them.</summary>
    internal MaterialValues Values
    {
        get
        {
            _values ??= new(this);
            _values.Update();
            return _values;
        }
    }
}

/// <summary>A material's values, looked up once after each change instead of with each draw.</summary>
sealed class MaterialValues(Material material)
{
    readonly List<(ShaderProgram Program, Uniform[] Uniforms)> _programs = [];
    RenderState[] _states = [];
    int[] _keywords = [];
    /// <summary>
    /// Versions of a material begin at 0, so -1 makes the first Update do its work.
    /// </summary>
    int _version = -1, _shared = -1;

    public Vector4 Color { get; private set; }
    /// <summary>Shine, amount, alpha, cut-off: what each object may have of its own.</summary>
    public Vector4 OfObject { get; private set; }

    public void Update()
    {
        // A change has to raise a version to be seen: a number written straight into
        // material.floats waits until SetFloat or another change does so.
        if (_version == material.Version && _shared == ShaderValues.Version)
            return;
        (_version, _shared) = (material.Version, ShaderValues.Version);
        Color = Find("_Color", Vector4.One);
        // X is enough, as Find spreads a float over all four parts. Without a value, shine and
        // amount are 0, alpha is 1 and the cut-off .5.
        OfObject = new(Find("_ShineValue", default).X, Find("_Amount", default).X, Find("_Alpha", Vector4.One).X, Find("_Cutoff", new(.5f)).X);
        var passes = material.Shader.Passes;
        if (_states.Length != passes.Length)
            (_states, _keywords) = (new RenderState[passes.Length], new int[passes.Length]);
        for (var i = 0; i < passes.Length; i++)
        {
            _states[i] = StateOf(passes[i].State);
            _keywords[i] = 0;
            // Bit k stands for keyword k of this pass: with the first and third on, the result is
            // 1 | 4 = 5.
            for (var k = 0; k < passes[i].Keywords.Length; k++)
                if (passes[i].Keywords[k] is var name && (material.HasKeyword(name) || ShaderValues.HasKeyword(name)))
                    _keywords[i] |= 1 << k;
        }
        foreach (var (_, uniforms) in _programs)
            foreach (var uniform in uniforms)
                uniform.Read(this);
    }

    /// <summary>The state of a pass with what the material says of it; see <see cref="ShaderProperty.OfState"/>.</summary>
    RenderState StateOf(in RenderState pass) => pass with
    {
        Source = (BlendFactor)Number("_BlendSrc", (int)pass.Source),
        Target = (BlendFactor)Number("_BlendDest", (int)pass.Target),
        DepthWrite = Number("_ZWrite", pass.DepthWrite ? 1 : 0) != 0,
        Stencil = new((Compare)Number("_StencilComp", (int)pass.Stencil.Test), (byte)Number("_Stencil", pass.Stencil.Reference),
            (byte)Number("_StencilReadMask", pass.Stencil.ReadMask), (byte)Number("_StencilWriteMask", pass.Stencil.WriteMask), (StencilAction)Number("_StencilOp", (int)pass.Stencil.OnPass)),
    };

    /// <summary>
    /// The whole number travels as a float and loses its fraction on the way back, so 5.9 in a
    /// material counts as 5.
    /// </summary>
    int Number(string name, int missing) => (int)Find(name, new(missing)).X;

    /// <summary>Those that are on for a pass over the screen, as a bit for each.</summary>
    public int Keywords(int pass) => _keywords[pass];

    public ref readonly RenderState State(int pass) => ref _states[pass];

    /// <summary>
    /// The material's vectors win over its floats, those over the shared values, and missing comes
    /// last. A float .3 becomes (.3, .3, .3, .3).
    /// </summary>
    Vector4 Find(string name, Vector4 missing) =>
        material.vectors.TryGetValue(name, out var vector) ? vector :
        material.floats.TryGetValue(name, out var number) ? new(number) :
        ShaderValues.TryGet(name, out var shared) ? shared : missing;

    /// <summary>Gives the program this material's values, or one object's own where its block has them.</summary>
    public void Apply(GraphicsDevice device, ShaderProgram program, PropertyBlock? own)
    {
        // OpenGL writes uniforms into the program in use, so this has to precede Send.
        program.Use();
        foreach (var uniform in For(program))
            uniform.Send(device, own);
    }

    Uniform[] For(ShaderProgram program)
    {
        foreach (var (known, uniforms) in _programs)
            if (known == program)
                return uniforms;
        var list = new List<Uniform>();
        var unit = 0;
        foreach (var (name, place) in program.Uniforms)
        {
            // Scales are taken before the properties, so the shader need not list them; they
            // default to scale 1 and offset 0. Uniforms that are neither are left out, and Send
            // does not touch them.
            if (name.EndsWith("_ST"))
                list.Add(new(name, place, ShaderPropertyKind.Vector, new(1, 1, 0, 0), 0));
            else if (material.Shader.Properties.TryGetValue(name, out var property))
                list.Add(new(name, place, property.Kind, property.Default, property.Kind == ShaderPropertyKind.Texture ? unit++ : 0));
        }
        var made = list.ToArray();
        // Update has already run for this version and would not fill them before the next change.
        foreach (var uniform in made)
            uniform.Read(this);
        _programs.Add((program, made));
        return made;
    }

    sealed class Uniform(string name, int place, ShaderPropertyKind kind, Vector4 missing, int unit)
    {
        /// <summary>
        /// "_MainTex_ST" becomes "_MainTex"; another name stays the very same string, which is how
        /// Read tells a scale from a plain value.
        /// </summary>
        readonly string _pictureName = name.EndsWith("_ST") ? name[..^3] : name;
        Vector4 _value;
        Texture? _texture;

        public void Read(MaterialValues values)
        {
            var m = values.Material;
            if (kind == ShaderPropertyKind.Texture)
                _texture = m.textures.TryGetValue(name, out var own) ? own : ShaderValues.GetTexture(name);
            else if (kind == ShaderPropertyKind.Keyword)
                _value.X = m.HasKeyword(name) || ShaderValues.HasKeyword(name) ? 1 : 0;
            else if (!ReferenceEquals(_pictureName, name))
                _value = m.textureScales.TryGetValue(_pictureName, out var scale) ? scale : missing;
            else
                _value = values.Find(name, missing);
        }

        public void Send(GraphicsDevice device, PropertyBlock? own)
        {
            // The block is asked by the uniform's full name, so it holds a scale under
            // "_MainTex_ST", while the material keeps it under "_MainTex".
            var value = own is not null && own.Vectors.TryGetValue(name, out var other) ? other : _value;
            switch (kind)
            {
                case ShaderPropertyKind.Texture:
                    // The sampler receives the number of the unit, not the texture, so both calls
                    // must use the same one. A null in the block still hides the material's
                    // texture.
                    device.Bind(unit, own is not null && own.Textures.TryGetValue(name, out var texture) ? texture : _texture);
                    device.Gl.Uniform1(place, unit);
                    break;
                case ShaderPropertyKind.Keyword: device.Gl.Uniform1(place, (int)value.X); break;
                case ShaderPropertyKind.Float: device.Gl.Uniform1(place, value.X); break;
                default: device.Gl.Uniform4(place, value.X, value.Y, value.Z, value.W); break;
            }
        }
    }

    Material Material => material;
}

/// <summary>Values of one object that differ from its material's. A renderer takes a copy: change, then set again.</summary>
public sealed class PropertyBlock
{
    internal readonly Dictionary<string, Vector4> Vectors = [];
    internal readonly Dictionary<string, Texture?> Textures = [];

    public bool IsEmpty => Vectors.Count + Textures.Count == 0;

    public void Clear()
    {
        Vectors.Clear();
        Textures.Clear();
    }

    /// <summary>The object has it as its material has.</summary>
    public void Remove(string name)
    {
        Vectors.Remove(name);
        Textures.Remove(name);
    }

    public void SetFloat(string name, float value) => Vectors[name] = new(value);
    public void SetVector(string name, Vector4 value) => Vectors[name] = value;
    public void SetColor(string name, Color value) => Vectors[name] = value;
    public void SetTexture(string name, Texture? value) => Textures[name] = value;
    public float GetFloat(string name) => Vectors.GetValueOrDefault(name).X;
    public Vector4 GetVector(string name) => Vectors.GetValueOrDefault(name);
    /// <summary>
    /// A missing colour comes from a zero vector here, whereas Material.GetColor answers white.
    /// </summary>
    public Color GetColor(string name) => Vectors.GetValueOrDefault(name);
    public Texture? GetTexture(string name) => Textures.GetValueOrDefault(name).Alive();

    internal void CopyFrom(PropertyBlock other)
    {
        // The other must be a different block: given itself, it would be empty before the copying
        // begins.
        Clear();
        foreach (var (name, value) in other.Vectors)
            Vectors[name] = value;
        foreach (var (name, value) in other.Textures)
            Textures[name] = value;
    }
}
