namespace Vela.Engine;

/// <summary>Puts the parts of a shader together: what every one shares, and its own.</summary>
static class ShaderText
{
    public static ShaderProgram Compile(GraphicsDevice device, string name, ShaderPass pass, MeshKind kind)
    {
        if (kind == MeshKind.Screen)
            return Bind(new(device, name, Part("Frame") + Part("Screen"),
                Part("Frame") + Part("Color") + "in vec2 uv;\nin vec3 view;\nout vec4 result;\n" + "#line 1\n" + pass.Fragment + Main));
        var switches = $"#define SKINNED {(kind == MeshKind.Skinned ? 1 : 0)}\n#define PARTICLES {(kind == MeshKind.Particles ? 1 : 0)}\n" +
                       $"#define MOVES {(pass.Vertex.Contains("void move(") ? 1 : 0)}\n";
        return Bind(new(device, name,
            switches + Part("Frame") + Part("Vertex") + "#line 1\n" + pass.Vertex + "\n" + Part("VertexMain"),
            switches + Part("Frame") + Part("Color") + Part("Fragment") + "#line 1\n" + pass.Fragment + Main));
    }

    const string Main = "\nvoid main() { result = shade(); }\n";

    static ShaderProgram Bind(ShaderProgram program)
    {
        program.BindBlock("Frame", FrameValues.Slot);
        program.Set("objects", TextureUnits.Objects);
        program.Set("bones", TextureUnits.Bones);
        program.Set("shadowMap", TextureUnits.Shadow);
        program.Set("lightmap", TextureUnits.Lightmap);
        return program;
    }

    internal static string Part(string name)
    {
        using var reader = new StreamReader(typeof(ShaderText).Assembly.GetManifestResourceStream(name + ".glsl")!);
        return reader.ReadToEnd();
    }
}

/// <summary>Where shaders find the pictures and lists that are no material's own; materials have those from 0 on.</summary>
static class TextureUnits
{
    public const int Objects = 10, Bones = 11, Shadow = 12, Lightmap = 13;
}
