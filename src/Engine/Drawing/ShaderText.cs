/*
 * Builds the GLSL of a program from embedded parts and a pass's own text, then has it compiled.
 * Compile serves draws of meshes, CompileOverScreen passes that fill the target. Both fix the
 * keywords first, then on software devices may move shared values to the vertex text, and end in
 * Bind, which ties blocks and samplers to their slots. ShaderPass keeps the results, so this runs
 * only for combinations it has no program for.
 */
using System.Reflection;
using System.Text;
using System.Text.RegularExpressions;

namespace Vela.Engine;

/// <summary>Puts the parts of a shader together: what every one shares, and its own.</summary>
static partial class ShaderText
{
    public static ShaderProgram Compile(GraphicsDevice device, string name, ShaderPass pass, MeshKind kind, Lighting lighting, int keywords)
    {
        // Each switch is defined either way, as 0 or 1, in both texts. MOVES looks for exactly
        // "void move(", so another spacing there turns it off.
        var switches = Switch("SKINNED", kind == MeshKind.Skinned) + Switch("PARTICLES", kind == MeshKind.Particles) +
                       Switch("MOVES", pass.Vertex.Contains("void move(")) +
                       Switch("SHADOWS", lighting.HasFlag(Lighting.Shadows)) + Switch("LIGHTMAP", lighting.HasFlag(Lighting.Lightmap)) +
                       Switch("HAZE", lighting.HasFlag(Lighting.HazeOfCorners)) +
                       Switch("FADES", keywords == ShaderPass.AnyKeywords);
        var (vertex, fragment) = (pass.Vertex, Settled(Part("Haze") + Part("Fragment") + "#line 1\n" + pass.Fragment, pass, keywords));
        var (brought, taken) = device.IsSoftware && pass.CoversMuch ? ByCorners(vertex, ref fragment) : (BringsNothing, "");
        // What the pixels take comes after "Frame": its #defines would otherwise rename the
        // block's members where they are declared.
        return Bind(new(device, name,
            switches + Part("Frame") + Part("Haze") + Part("Vertex") + "#line 1\n" + vertex + "\n" + brought + Part("VertexMain"),
            switches + Part("Frame") + taken + Part("Color") + fragment + Main));
    }

    public static ShaderProgram CompileOverScreen(GraphicsDevice device, string name, ShaderPass pass, int keywords)
    {
        var fragment = Settled(pass.Fragment, pass, keywords);
        var (brought, taken) = device.IsSoftware ? ByCorners("", ref fragment) : (BringsNothing, "");
        return Bind(new(device, name, Part("Frame") + brought + Part("Screen"),
            Part("Frame") + taken + Part("Color") + "in vec2 uv;\nin vec3 view;\nout vec4 result;\n" + "#line 1\n" + fragment + Main));
    }

    /// <summary>
    /// A driver without a card takes as long for a value that all pixels share as for reading a picture, but what a triangle brings
    /// is there at once. So the corners bring what the pixels ask for.
    /// </summary>
    static (string Brought, string Taken) ByCorners(string vertex, ref string fragment)
    {
        // With "uniform float Speed;" in the fragment text, the vertex text gets "flat out float
        // brought_Speed;" and the step "brought_Speed = Speed;", the fragment text "flat in float
        // brought_Speed;" and "#define Speed brought_Speed". The uniform's own line has to leave
        // the fragment text, or the #define would rename it as well.
        var (outputs, taken, steps, text) = (new StringBuilder(), new StringBuilder(), new StringBuilder(), fragment);
        void Bring(string type, string name)
        {
            outputs.Append($"flat out {type} brought_{name};\n");
            steps.Append($"brought_{name} = {name}; ");
            taken.Append($"flat in {type} brought_{name};\n#define {name} brought_{name}\n");
        }
        foreach (var member in BlockMembers)
            if (text.Contains(member))
                Bring("vec4", member);
        fragment = Number().Replace(text, found =>
        {
            var name = found.Groups[2].Value;
            // The vertex text may declare the same uniform already, and a second declaration would
            // not compile.
            if (!vertex.Contains(found.Value))
                outputs.AppendLine(found.Value);
            Bring(found.Groups[1].Value, name);
            return "";
        });
        return ($"{outputs}void bring() {{ {steps}}}\n", taken.ToString());
    }

    /// <summary>
    /// Only plain vec4 members indented by exactly four spaces are found; others are still read
    /// from the block by each pixel.
    /// </summary>
    static readonly string[] BlockMembers = [.. BlockMember().Matches(Part("Frame")).Select(static found => found.Groups[1].Value)];

    [GeneratedRegex(@"^    vec4 (\w+);", RegexOptions.Multiline)]
    private static partial Regex BlockMember();

    [GeneratedRegex(@"^uniform (vec4|float) (\w+)[^;]*;", RegexOptions.Multiline)]
    private static partial Regex Number();

    const string BringsNothing = "void bring() { }\n";

    /// <summary>The text with its keywords on or off for good.</summary>
    static string Settled(string text, ShaderPass pass, int keywords) => keywords == ShaderPass.AnyKeywords ? text
        : Keyword().Replace(text, found => $"const bool {found.Groups[1].Value} = {((keywords & 1 << Array.IndexOf(pass.Keywords, found.Groups[1].Value)) != 0 ? "true" : "false")};");

    /// <summary>Those that change something in its pixels.</summary>
    public static IEnumerable<string> KeywordsIn(ShaderPass pass)
    {
        // The order found here gives each keyword its bit: with A and B, a set of 2 means A off
        // and B on. A name that occurs once is only declared, so it gets no bit. Settled then has
        // index -1, and 1 << -1 is bit 31, which is off in any set that is not negative: the
        // keyword becomes false.
        var text = (pass.IsOverScreen ? "" : Part("Fragment")) + pass.Fragment;
        return Keyword().Matches(text).Select(static found => found.Groups[1].Value).Where(name => text.IndexOf(name) != text.LastIndexOf(name));
    }

    [GeneratedRegex(@"^uniform bool (\w+);", RegexOptions.Multiline)]
    private static partial Regex Keyword();

    static string Switch(string name, bool on) => $"#define {name} {(on ? 1 : 0)}\n";

    /// <summary>
    /// The fragment text has to define shade(), whose value becomes the pixel.
    /// </summary>
    const string Main = "\nvoid main() { result = shade(); }\n";

    /// <summary>
    /// GLSL 3.30 cannot name texture units in its text, so they are set here, once, and stay with
    /// the program. Samplers it lacks have place -1, which GL ignores.
    /// </summary>
    static ShaderProgram Bind(ShaderProgram program)
    {
        program.BindBlock("Frame", FrameValues.Slot);
        program.Set("objects", TextureUnits.Objects);
        program.Set("bones", TextureUnits.Bones);
        program.Set("shadowMap", TextureUnits.Shadow);
        program.Set("lightmap", TextureUnits.Lightmap);
        program.Set("aroundMap", TextureUnits.Around);
        return program;
    }

    internal static string Part(string name) => Load(typeof(ShaderText).Assembly, name + ".glsl");

    /// <summary>An embedded file, with those of the engine that it asks for by "#include NAME".</summary>
    public static string Load(Assembly assembly, string file)
    {
        // A missing file is no InvalidOperationException, so the plain shader does not stand in
        // for it.
        using var reader = new StreamReader(assembly.GetManifestResourceStream(file) ?? throw new FileNotFoundException($"There is no shader text {file}."));
        return Include().Replace(reader.ReadToEnd(), static match => Part(match.Groups[1].Value));
    }

    /// <summary>
    /// The line must end right after the name, which goes without ".glsl". Parts may include
    /// others, but never in a circle, as Load would not come to an end.
    /// </summary>
    [GeneratedRegex(@"^#include (\w+)$", RegexOptions.Multiline)]
    private static partial Regex Include();
}

/// <summary>Where shaders find the pictures and lists that are no material's own; materials have those from 0 on.</summary>
static class TextureUnits
{
    /// <summary>
    /// Whoever binds these pictures must use the same numbers that Bind gives the samplers;
    /// materials have 0 to 9 left.
    /// </summary>
    public const int Objects = 10, Bones = 11, Shadow = 12, Lightmap = 13, Around = 14;
}
