/*
 * Takes pictures by changing the camera's settings for the length of one drawing. StartCopy only
 * raises startCopy; at the next drawing BeforeDrawing saves the usual settings and clears the
 * scene, ChangeImage writes the file and decides whether another follows, and AfterDrawing puts
 * the settings back. _isPrepared links these steps and marks that there is something to restore.
 * Draw offers the same start and stop as buttons.
 */
namespace Vela.Client;

/// <summary>
/// Writes what its camera draws into picture files, one or as many as a second has: figures and effects alone, on a clear
/// ground. Sky, fog and shadows are left out of these pictures only.
/// </summary>
public sealed class CopyScreen : CameraScript
{
    static readonly string[] Fogs = ["ENABLE_FOG_EXP", "ENABLE_FOG_LINEAR"];

    readonly List<string> _fogs = [];
    (CameraClear Clear, Color Ground, bool Shadows, bool Fog) _usual;
    /// <summary>
    /// copyType is 1 for a single picture and 2 for a sequence. _newShaders keeps the scene's usual
    /// limit while startCopy is true.
    /// </summary>
    int copyType = 1, _newShaders;
    bool _isPrepared;

    public string targetPath { get; set; } = Path.Combine(AppPaths.Data, "captures");
    public string targetFile { get; set; } = "cap_screen";
    public bool copyFromStart { get; set; }
    public int frameRate { get; set; } = 30;
    /// <summary>Seconds of a sequence.</summary>
    public float copyDuring { get; set; } = 1;
    /// <summary>Meanwhile no frame goes without what needs a new shader.</summary>
    public bool startCopy
    {
        get;
        private set
        {
            // The swap below must run once per change. With a usual limit of 2, a second true
            // would save int.MaxValue over the 2, and stopping could not bring it back.
            if (field == value)
                return;
            field = value;
            (SceneDrawing.NewShadersPerFrame, _newShaders) = (value ? int.MaxValue : _newShaders, SceneDrawing.NewShadersPerFrame);
        }
    }

    /// <summary>Pictures of the sequence so far.</summary>
    public int curFrame { get; private set; }

    protected override void FirstFrame()
    {
        if (copyFromStart)
            StartCopy(copyDuring);
    }

    /// <param name="during">Seconds; one picture for 0 or less.</param>
    public void StartCopy(float during)
    {
        Directory.CreateDirectory(targetPath);
        (startCopy, copyType, curFrame) = (true, during > 0 ? 2 : 1, 0);
    }

    public void StopCopy() => startCopy = false;

    /// <summary>
    /// The shader limit is static and outlives this script, so it has to be given back here.
    /// </summary>
    protected override void Destroyed() => StopCopy();

    protected override bool ChangesImage => _isPrepared;
    protected override bool ChangesInPlace => true;

    protected override void BeforeDrawing()
    {
        if (!startCopy || sceneObject.Get<Camera>() is not { } camera)
            return;
        _isPrepared = true;
        _usual = (camera.clear, camera.backgroundColor, camera.shadows, Atmosphere.fog);
        (camera.clear, camera.backgroundColor, camera.shadows, Atmosphere.fog) = (CameraClear.Color, default, false, false);
        // Only keywords that are on now are remembered, so AfterDrawing does not switch on a fog
        // that was off.
        _fogs.AddRange(Fogs.Where(ShaderValues.HasKeyword));
        foreach (var fog in _fogs)
            ShaderValues.SetKeyword(fog, false);
    }

    protected override void AfterDrawing()
    {
        // Asks for _isPrepared, not startCopy, which may already be false after the last picture
        // or a stop.
        if (!_isPrepared || sceneObject.Get<Camera>() is not { } camera)
            return;
        _isPrepared = false;
        (camera.clear, camera.backgroundColor, camera.shadows, Atmosphere.fog) = _usual;
        foreach (var fog in _fogs)
            ShaderValues.SetKeyword(fog, true);
        _fogs.Clear();
    }

    protected override void ChangeImage(RenderTexture source, RenderTexture destination)
    {
        var isSequence = copyType == 2;
        if (isSequence)
            curFrame++;
        // Counts drawn frames, not time: 1 second at a frameRate of 30 gives files 001 to 030, and
        // at the 30th picture 30 < 30 ends the sequence.
        startCopy = isSequence && curFrame < copyDuring * frameRate; // also when it can't be written
        SaveScreen(source, Path.Combine(targetPath, targetFile + (isSequence ? $"{curFrame:000}" : "") + ".tga"));
    }

    static void SaveScreen(RenderTexture picture, string file)
    {
        var copy = picture.Read();
        FileUtils.WriteBytes(file, copy.EncodeToTGA(hasAlpha: true));
        // Frees the copy at once, or a sequence would pile up one per picture.
        DestroyNow(copy);
        LogHelper.Info($"Write {file} successed.");
    }

    public void Draw(Overlay overlay)
    {
        if (startCopy)
        {
            overlay.Label($"记录中: {curFrame}");
            if (overlay.Button("停止"))
                StopCopy();
            return;
        }
        if (overlay.Button("截屏"))
            StartCopy(-1);
        if (overlay.Button($"截序列帧:{copyDuring}s"))
            StartCopy(copyDuring);
    }
}
