namespace Vela.Client;

/// <summary>
/// An effect on the picture, on the object of a camera. Those that are managed are a pass of the <see cref="PPManager"/>, which is called
/// whether it is on or off; the others change the image by themselves while they are on. Scenes give their values by name.
/// </summary>
public abstract class PEBase : CameraScript
{
    static readonly Dictionary<string, Type> Classes = typeof(PEBase).Assembly.GetTypes().Where(static t => t.IsSubclassOf(typeof(PEBase)) && !t.IsAbstract).ToDictionary(static t => t.Name);

    public bool supportHDRTextures = true, supportDX11, isSupported = true;
    Dictionary<string, int>? _matParams;

    public VarParamData varData { get; private set; } = new();

    /// <summary>How many effects need the depth of the picture.</summary>
    public static int useDepthTick { get; set; }

    /// <summary>Whether the device can change pictures at all.</summary>
    public static bool supportsImageEffects { get; set; } = true;

    public static IEnumerable<Type> All => Classes.Values;

    /// <summary>The class of an effect, by its name in scenes and constants.</summary>
    public static Type? ClassOf(string name) => Classes.GetValueOrDefault(name);

    /// <summary>The names and kinds of values that it understands: see <see cref="ParamKind"/>.</summary>
    public virtual Dictionary<string, int>? matParams => null;

    private protected Dictionary<string, int> Params(params ReadOnlySpan<(string Name, ParamKind Kind)> all)
    {
        (_matParams ??= []).Clear();
        foreach (var (name, kind) in all)
            _matParams.Add(name, (int)kind);
        return _matParams;
    }

    /// <summary>Takes its values from <see cref="varData"/>. What isn't there is 0, or black.</summary>
    public virtual void LoadParams() { }

    /// <summary>Writes its values there.</summary>
    public virtual void SetVarData() { }

    /// <summary>Once: finds its shaders.</summary>
    public virtual void Init() { }

    public virtual bool IsManaged() => false;

    /// <summary>Runs a pass.</summary>
    /// <param name="releaseSrc">The image is somebody's for a moment: who answers another one gives it back.</param>
    /// <param name="rts">For temporary pictures that the last draw still needs.</param>
    /// <returns>The image that the next pass gets.</returns>
    public virtual RenderTexture OnPostProcessing(Camera cam, RenderTexture srcClr, RenderTexture srcDepth, bool releaseSrc, Material composeMat, List<RenderTexture?> rts) => srcClr;

    /// <summary>Another effect shares the values of this one from now on.</summary>
    public void Clone(PEBase cloneOne)
    {
        cloneOne.varData = varData;
        cloneOne.LoadParams();
    }

    protected override void Created() => Init();

    /// <summary>The material to draw with, or none and the effect is off.</summary>
    protected Material? CheckShaderAndCreateMaterial(Shader? s, Material? m2Create)
    {
        if (s is null)
        {
            LogHelper.Info("Missing shader in " + this);
            enabled = false;
            return null;
        }
        if (!s.isSupported)
        {
            LogHelper.Info($"The shader {s} on effect {this} is not supported on this platform!");
            enabled = isSupported = false;
            return null;
        }
        return m2Create.Alive() is { } made && made.shader == s.name ? made : new(s.name);
    }

    protected bool CheckSupport(bool needDepth)
    {
        // Whatever draws the game can make pictures of depth and of half floats; shaders that compute it has none.
        (isSupported, supportHDRTextures, supportDX11) = (supportsImageEffects, true, false);
        if (!isSupported)
            enabled = false;
        return isSupported;
    }

    protected void ReportAutoDisable() => LogHelper.Warning($"The image effect {this} has been disabled as it's not supported on the current platform.");
}
