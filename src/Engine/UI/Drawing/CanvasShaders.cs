namespace Vela.Engine;

/// <summary>
/// Programs for what canvases draw. Materials of graphics may name shaders that begin with "UI/": their fragment part
/// finds the picture by <c>look</c>, and their colours are multiplied by alpha; see CanvasFragment. Their vertex part may
/// put corners elsewhere: <c>placed</c> gets the place on the screen and the normal that code gave the corner.
/// </summary>
sealed class CanvasShaders(GraphicsDevice device)
{
    /// <summary>What a program is made for. A software renderer pays for both sides of every "if", so each has its own.</summary>
    [Flags]
    public enum Use { OwnPicture = 0, Pages = 1, Looks = 2, CutsMask = 4 }

    static CanvasShaders? _current;
    static readonly HashSet<string> Refused = [];
    readonly Dictionary<(Shader, int Use), ShaderProgram> _programs = []; // an enum would become an object at each look, until the compiler's best code is ready
    readonly GraphicsDevice _device = device;

    public static CanvasShaders On(GraphicsDevice device) => _current?._device == device ? _current : _current = new(device);

    /// <summary>The material's shader, or the usual one where it isn't made for canvases.</summary>
    public static Shader ShaderOf(Material? material)
    {
        if (material is not null && material.Shader is var own && own.name.StartsWith("UI/"))
            return own;
        if (material is not null && Refused.Add(material.shader))
            Log.Warning($"The shader \"{material.shader}\" draws no interface: the usual one stands in.");
        return Shader.Find("UI/Default")!;
    }

    public ShaderProgram Find(Shader shader, Use use)
    {
        if (_programs.TryGetValue((shader, (int)use), out var program))
            return program;
        var frame = ShaderText.Part("Frame");
        var switches = $"#define PAGES {(use.HasFlag(Use.Pages) ? 1 : 0)}\n#define LOOKS {(use.HasFlag(Use.Looks) ? 1 : 0)}\n";
        var pass = shader.Passes[0];
        program = new(_device, shader.name,
            $"#define PLACES {(pass.Vertex.Length > 0 ? 1 : 0)}\n" + frame + pass.Vertex + ShaderText.Part("CanvasVertex"),
            switches + frame + ShaderText.Part("CanvasFragment") + "#line 1\n" + pass.Fragment +
            "\nvoid main() { result = shade(); " + (use.HasFlag(Use.CutsMask) ? "if (result.a < .02) discard; " : "") + "}\n");
        program.BindBlock("Frame", FrameValues.Slot);
        program.Set("pages", PagesUnit);
        program.Set("picture", PictureUnit);
        return _programs[(shader, (int)use)] = program;
    }

    // Materials have the units from 0 on.
    public const int PagesUnit = 8, PictureUnit = 9;
}
