using System.Reflection;
using System.Text.RegularExpressions;

namespace Vela.Engine;

/// <summary>Puts the parts of a shader together: what every one shares, and its own.</summary>
static partial class ShaderText
{
    public static ShaderProgram Compile(GraphicsDevice device, string name, ShaderPass pass, MeshKind kind, Lighting lighting)
    {
        var switches = Switch("SKINNED", kind == MeshKind.Skinned) + Switch("PARTICLES", kind == MeshKind.Particles) +
                       Switch("MOVES", pass.Vertex.Contains("void move(")) +
                       Switch("SHADOWS", lighting.HasFlag(Lighting.Shadows)) + Switch("LIGHTMAP", lighting.HasFlag(Lighting.Lightmap));
        return Bind(new(device, name,
            switches + Part("Frame") + Part("Vertex") + "#line 1\n" + pass.Vertex + "\n" + Part("VertexMain"),
            switches + Part("Frame") + Part("Color") + Part("Fragment") + "#line 1\n" + pass.Fragment + Main));
    }

    public static ShaderProgram CompileOverScreen(GraphicsDevice device, string name, ShaderPass pass, int keywords)
    {
        var text = Keyword().Replace(pass.Fragment, found => $"const bool {found.Groups[1].Value} = {((keywords & 1 << Array.IndexOf(pass.Keywords, found.Groups[1].Value)) != 0 ? "true" : "false")};");
        return Bind(new(device, name, Part("Frame") + Part("Screen"),
            Part("Frame") + Part("Color") + "in vec2 uv;\nin vec3 view;\nout vec4 result;\n" + "#line 1\n" + text + Main));
    }

    public static IEnumerable<string> KeywordsIn(string text) => Keyword().Matches(text).Select(static found => found.Groups[1].Value);

    [GeneratedRegex(@"^uniform bool (\w+);", RegexOptions.Multiline)]
    private static partial Regex Keyword();

    static string Switch(string name, bool on) => $"#define {name} {(on ? 1 : 0)}\n";

    const string Main = "\nvoid main() { result = shade(); }\n";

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
        using var reader = new StreamReader(assembly.GetManifestResourceStream(file) ?? throw new FileNotFoundException($"There is no shader text {file}."));
        return Include().Replace(reader.ReadToEnd(), static match => Part(match.Groups[1].Value));
    }

    [GeneratedRegex(@"^#include (\w+)$", RegexOptions.Multiline)]
    private static partial Regex Include();
}

/// <summary>Where shaders find the pictures and lists that are no material's own; materials have those from 0 on.</summary>
static class TextureUnits
{
    public const int Objects = 10, Bones = 11, Shadow = 12, Lightmap = 13, Around = 14;
}
