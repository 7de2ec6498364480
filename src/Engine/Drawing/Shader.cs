using System.Reflection;
using System.Text.RegularExpressions;

namespace Vela.Engine;

/// <summary>How surfaces look. Found by name; materials give it its values.</summary>
public sealed partial class Shader : Asset
{
    static readonly Dictionary<string, Shader> ByName = [];
    static readonly HashSet<string> Missing = [];

    readonly Dictionary<string, ShaderProperty> _properties = [];

    static Shader() => Register(typeof(Shader).Assembly);

    Shader(string name) => this.name = name;

    /// <summary>Where it stands among others: 2000 for solid things, 3000 for clear ones.</summary>
    public int RenderQueue { get; private set; } = 2000;
    /// <summary>Whatever has it is left out of the picture.</summary>
    public bool IsHidden { get; set; }
    /// <summary>It fills pictures instead of drawing things.</summary>
    public bool IsOverScreen => Passes[0].IsOverScreen;
    internal ShaderPass[] Passes { get; private set; } = [];

    /// <summary>Whether the card's driver takes it. Only shaders that fill pictures may be refused: others have a plain one to stand in.</summary>
    public bool isSupported
    {
        get
        {
            if (!IsOverScreen || GraphicsDevice.Current is not { } device || device == _takenBy)
                return true;
            try
            {
                foreach (var pass in Passes)
                    pass.ProgramOverScreen(device, keywords: 0);
            }
            catch (InvalidOperationException e)
            {
                Log.Error(e.Message);
                return false;
            }
            _takenBy = device;
            return true;
        }
    }

    GraphicsDevice? _takenBy;
    string _shadow = "";

    /// <summary>What draws its shadow.</summary>
    internal ShaderPass[] ShadowPasses => field ??= ByName[_shadow].Passes;

    /// <summary>Values that materials may give it, by name.</summary>
    public IReadOnlyDictionary<string, ShaderProperty> Properties => _properties;

    /// <summary>Takes in the shaders of an assembly: its embedded files that end in ".shader".</summary>
    public static void Register(Assembly assembly)
    {
        foreach (var file in assembly.GetManifestResourceNames())
        {
            if (!file.EndsWith(".shader"))
                continue;
            foreach (var shader in Read(file, ShaderText.Load(assembly, file)))
                ByName[shader.name] = shader;
        }
    }

    internal static Shader Plain => ByName["Standard/Diffuse"];
    internal static IEnumerable<Shader> All => ByName.Values;

    /// <summary>The shader of a name, or null.</summary>
    public static Shader? Find(string name) => ByName.GetValueOrDefault(name);

    /// <summary>The shader of a name; for unknown ones the plain one, said once.</summary>
    internal static Shader FindOrPlain(string name)
    {
        if (Find(name) is { } found)
            return found;
        if (Missing.Add(name))
            Log.Info($"There is no shader \"{name}\": the plain one stands in.");
        return Plain;
    }

    /// <summary>
    /// A file holds "key: value" lines, then one or more passes as "[pass]" with lines of their own, "[vertex]" and
    /// "[fragment]" with GLSL. What stands under "[shared]" belongs to every part. Several names make equal shaders.
    /// Materials give values to uniforms whose names begin with "_" or a capital: float, vec4, sampler2D, and bool for keywords.
    /// </summary>
    static IEnumerable<Shader> Read(string file, string text)
    {
        var names = new List<string>();
        var queue = 2000;
        var shadow = "Shadow/Solid";
        var passes = new List<ShaderPass>();
        var shared = "";
        foreach (var part in SectionStart().Split(text))
        {
            var end = part.IndexOf('\n');
            var title = part[..end].Trim();
            var body = part[(end + 1)..];
            switch (title)
            {
                case "[shared]": shared = body; break;
                case "[pass]": passes.Add(new(file, Settings(body))); break;
                case "[vertex]": passes[^1].Vertex = shared + body; break;
                case "[fragment]": passes[^1].Fragment = shared + body; break;
                default:
                    foreach (var (key, value) in Settings(part))
                    {
                        if (key == "name") names.Add(value);
                        else if (key == "queue") queue = int.Parse(value);
                        else if (key == "shadow") shadow = value;
                        else throw new FormatException($"{file}: \"{key}\" says nothing here.");
                    }
                    break;
            }
        }
        foreach (var name in names)
        {
            var shader = new Shader(name) { RenderQueue = queue, _shadow = shadow, Passes = [.. passes] };
            foreach (var pass in passes)
                foreach (var property in ShaderProperty.In(pass.Vertex + pass.Fragment))
                    shader._properties[property.Name] = property;
            foreach (var property in ShaderProperty.Shared)
                shader._properties[property.Name] = property;
            yield return shader;
        }
    }

    static List<(string Key, string Value)> Settings(string lines)
    {
        var settings = new List<(string, string)>();
        foreach (var line in lines.Split('\n'))
            if (line.Split(':', 2) is [var key, var value])
                settings.Add((key.Trim(), value.Trim()));
        return settings;
    }

    [GeneratedRegex(@"^(?=\[[a-z]+\]\s*$)", RegexOptions.Multiline)]
    private static partial Regex SectionStart();
}

public enum ShaderPropertyKind { Float, Vector, Texture, Keyword }

/// <summary>A value that a shader reads from its material, or else from the values for all, or else as it was written.</summary>
public readonly partial record struct ShaderProperty(string Name, ShaderPropertyKind Kind, Vector4 Default)
{
    /// <summary>These differ between objects of one material, so they travel with each object.</summary>
    static readonly (string Name, ShaderPropertyKind Kind, Vector4 Default)[] OfObjects =
    [
        ("_Color", ShaderPropertyKind.Vector, Vector4.One), ("_ShineValue", ShaderPropertyKind.Float, default),
        ("_Amount", ShaderPropertyKind.Float, default), ("_Alpha", ShaderPropertyKind.Float, Vector4.One), ("_Cutoff", ShaderPropertyKind.Float, new(.5f)),
    ];

    /// <summary>How a material's pixels meet those that are there: numbers of <see cref="BlendFactor"/>, <see cref="Compare"/> and <see cref="StencilAction"/>.</summary>
    static readonly string[] OfState = ["_BlendSrc", "_BlendDest", "_ZWrite", "_Stencil", "_StencilComp", "_StencilOp", "_StencilReadMask", "_StencilWriteMask"];

    /// <summary>Every surface knows these.</summary>
    internal static readonly ShaderProperty[] Shared = [.. OfState.Select(static name => new ShaderProperty(name, ShaderPropertyKind.Float, default)),
        .. In(ShaderText.Load(typeof(Shader).Assembly, "Fragment.glsl")).Where(static p => p.Kind == ShaderPropertyKind.Keyword)];

    internal static IEnumerable<ShaderProperty> In(string text)
    {
        foreach (var (name, kind, value) in OfObjects)
            if (Regex.IsMatch(text, $@"\b{name}\b"))
                yield return new(name, kind, value);
        foreach (Match match in Uniform().Matches(text))
        {
            var kind = match.Groups["type"].Value switch
            {
                "bool" => ShaderPropertyKind.Keyword,
                "float" or "int" => ShaderPropertyKind.Float,
                "sampler2D" => ShaderPropertyKind.Texture,
                _ => ShaderPropertyKind.Vector,
            };
            var numbers = match.Groups["value"].Value.Split(',', StringSplitOptions.RemoveEmptyEntries);
            var value = new Vector4();
            for (var i = 0; i < numbers.Length && i < 4; i++)
                value[i] = float.TryParse(numbers[i], out var number) ? number : 0;
            yield return new(match.Groups["name"].Value, kind, numbers.Length == 1 ? new(value.X) : value);
        }
    }

    [GeneratedRegex(@"^uniform (?<type>\w+) (?<name>[_A-Z]\w+)( = (vec\d\()?(?<value>[^;)]*)\)?)?;", RegexOptions.Multiline)]
    private static partial Regex Uniform();
}

/// <summary>One way over a mesh with the card: its state and its programs.</summary>
sealed class ShaderPass
{
    /// <summary>For whoever fades or has values of its own: all that the shader can do is in the program.</summary>
    public const int AnyKeywords = -1;

    readonly Dictionary<int, ShaderProgram> _programs = [];
    readonly string _file;
    GraphicsDevice? _device;

    public string Vertex = "", Fragment = "";

    public RenderState State { get; }
    /// <summary>It fills the target instead of drawing meshes.</summary>
    public bool IsOverScreen { get; }
    /// <summary>So many pixels are its own that a driver without a card may take longer for its first draw, and less for each of them.</summary>
    public bool CoversMuch { get; }

    /// <summary>What is only partly there lets shine through what is behind it.</summary>
    public bool Thins { get; }

    /// <summary>Each set of them that somebody wants has a program of its own: processors that draw pay for both sides of every "if" otherwise.</summary>
    public string[] Keywords => field ??= [.. ShaderText.KeywordsIn(this)];

    /// <param name="keywords">A bit for each of <see cref="Keywords"/> that is on.</param>
    public ShaderProgram ProgramOverScreen(GraphicsDevice device, int keywords)
    {
        Follow(device);
        if (!_programs.TryGetValue(keywords, out var program))
            _programs[keywords] = program = ShaderText.CompileOverScreen(device, _file, this, keywords);
        return program;
    }

    public ShaderPass(string file, List<(string Key, string Value)> settings)
    {
        _file = file;
        State = RenderState.Solid;
        foreach (var (key, value) in settings)
            switch (key)
            {
                case "blend":
                    var factors = value.Split(' ');
                    State = State with { Source = Enum.Parse<BlendFactor>(factors[0]), Target = Enum.Parse<BlendFactor>(factors[1]) };
                    break;
                case "depth": State = State with { Depth = Enum.Parse<Compare>(value) }; break;
                case "depth write": State = State with { DepthWrite = value == "on" }; break;
                case "cull": State = State with { Cull = Enum.Parse<CullFaces>(value) }; break;
                case "covers": CoversMuch = value == "much"; break;
                case "thins": Thins = value == "clear"; break;
                case "leaves": State = State with { Stencil = OnlyBit(value, Compare.Always, StencilAction.Replace) }; break;
                case "spares": State = State with { Stencil = OnlyBit(value, Compare.NotEqual, StencilAction.Keep) }; break;
                case "over":
                    IsOverScreen = value == "screen";
                    State = State with { Depth = Compare.Always, DepthWrite = false, Cull = CullFaces.None };
                    break;
                default: throw new FormatException($"{file}: \"{key}\" says nothing here.");
            }
    }

    /// <summary>Whatever one pass leaves a bit on, another one can spare.</summary>
    static Stencil OnlyBit(string value, Compare test, StencilAction action)
    {
        var bit = byte.Parse(value);
        return new(test, bit, bit, bit, action);
    }

    /// <summary>
    /// False when it would be the first draw of its kind, and this frame had enough of them. For whoever has just faded in, the program
    /// that can do all stands in so long.
    /// </summary>
    public bool IsReady(GraphicsDevice device, MeshKind kind, Lighting lighting, ref int keywords)
    {
        if (IsThere(device, kind, lighting, keywords) || device.NewShadersLeft-- > 0)
            return true;
        keywords = AnyKeywords;
        return IsThere(device, kind, lighting, keywords);
    }

    bool IsThere(GraphicsDevice device, MeshKind kind, Lighting lighting, int keywords) => _device == device && _programs.ContainsKey(Place(kind, lighting, keywords));

    static int Place(MeshKind kind, Lighting lighting, int keywords) => ((keywords + 1) * 4 + (int)kind) * 8 + (int)lighting;

    /// <param name="keywords">As for <see cref="ProgramOverScreen"/>; such a program neither fades nor dissolves anything.</param>
    public ShaderProgram Program(GraphicsDevice device, MeshKind kind, Lighting lighting = Lighting.Plain, int keywords = AnyKeywords)
    {
        Follow(device);
        var place = Place(kind, lighting, keywords);
        if (!_programs.TryGetValue(place, out var program))
            _programs[place] = program = Compile(device, kind, lighting, keywords);
        return program;
    }

    void Follow(GraphicsDevice device)
    {
        if (_device != device)
            _programs.Clear();
        _device = device;
    }

    /// <summary>A driver may refuse what others take: then the plain shader stands in, and the game goes on.</summary>
    ShaderProgram Compile(GraphicsDevice device, MeshKind kind, Lighting lighting, int keywords)
    {
        try
        {
            return ShaderText.Compile(device, _file, this, kind, lighting, keywords);
        }
        catch (InvalidOperationException e) when (!IsOverScreen && Shader.Plain.Passes[0] != this)
        {
            Log.Error(e.Message);
            return Shader.Plain.Passes[0].Program(device, kind, lighting);
        }
    }
}

/// <summary>What else lights a surface. A program of its own for each: a software renderer pays for both sides of every "if".</summary>
[Flags]
enum Lighting
{
    Plain = 0, Shadows = 1, Lightmap = 2,
    /// <summary>The haze is reckoned at the corners: for meshes whose triangles are small.</summary>
    HazeOfCorners = 4,
}

/// <summary>Where the vertices of a draw come from.</summary>
enum MeshKind { Still, Skinned, Particles }
