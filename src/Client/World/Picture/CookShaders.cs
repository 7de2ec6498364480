/*
 * Keeps a table of shaders by name and warms them up by drawing with them. Created fills the table
 * from the shaders given or named, and the static Find looks there before it turns to the general
 * search. InitData starts the Cook routine, which builds a small hidden stage, draws on it with
 * one shader after another, takes the stage down and ends in Release, which calls the callback.
 */
namespace Vela.Client;

/// <summary>Knows all shaders that the game looks up by name, and can draw with each once, so that its first use holds nothing up.</summary>
public class CookShaders : Script
{
    readonly Dictionary<string, Shader> shaderMap = [];
    Shader?[]? shaders;
    Action? CookShadersCompleteCallback;

    /// <summary>The one that was made last.</summary>
    public static CookShaders? Instance { get; private set; }

    /// <summary>What it begins with.</summary>
    [Authored] public string[]? names { get; set; }

    static CookShaders() => Shader.Register(typeof(CookShaders).Assembly);

    protected override void Created()
    {
        Instance = this;
        // A list given by SetShaders before this point wins over the names. With neither, the
        // object becomes the Instance but has an empty table and isn't kept across scenes.
        shaders ??= names is null ? null : Array.ConvertAll(names, Shader.Find);
        if (shaders is null)
            return;
        // Empty entries are passed over. Of two shaders with one name the first stays, and the
        // index of the second is logged: for A, B, A that is 2.
        for (var i = 0; i < shaders.Length; i++)
            if (shaders[i] is { } shader && !shaderMap.TryAdd(shader.name, shader))
                LogHelper.Error($"{i} : {shader.name}");
        sceneObject.KeepAcrossScenes();
    }

    public static Shader? Find(string name)
    {
        // Outside play no Instance is needed, so the table is left aside.
        if (!GameScene.isPlaying)
            return Shader.Find(name);
        if (Instance.Alive() is not { } cooker)
        {
            LogHelper.ErrorFormat("CookShaders find \"{0}\" failed! Shaders wasn't inited!", name);
            return null;
        }
        if (cooker.shaderMap.TryGetValue(name, out var listed))
            return listed;
        // A shader missing from the table can still be found here, but isn't added, so the next
        // call searches again.
        var found = Shader.Find(name);
        if (found is null)
            LogHelper.ErrorFormat("CookShaders find & Shader find \"{0}\" failed!", name);
        return found;
    }

    /// <summary>
    /// Cook reads this list when it starts, while the table is filled only in Created. A list given
    /// later is drawn with, but Find reaches its shaders through the general search.
    /// </summary>
    public void SetShaders(Shader?[]? list) => shaders = list;

    /// <summary>Draws with one shader in each frame from now on.</summary>
    public void InitData(Action? whenDone)
    {
        CookShadersCompleteCallback = whenDone;
        StartRoutine(Cook());
    }

    IEnumerator Cook()
    {
        if (shaders is null)
        {
            Release();
            yield break;
        }
        LogHelper.InfoFormat("Cook start.Shaders count:{0}", shaders.Length);
        if (shaders.Length == 0)
        {
            Release();
            yield break;
        }
        // Out of everybody's sight, with an eye of its own: nobody else draws behind the loading screen.
        var cube = new SceneObject("Cooked") { layer = GameLayer.Layer_Invisible };
        cube.transform.SetParent(transform, keepWorld: false);
        // Four units ahead of the eye, which stays at the parent's origin, so that the cube is in
        // view.
        cube.transform.localPosition = new(0, 0, 4);
        var renderer = cube.Add<MeshRenderer>();
        renderer.mesh = Shapes.Cube;
        var eye = new SceneObject("Eye").Add<Camera>();
        eye.transform.SetParent(transform, keepWorld: false);
        (eye.enabled, eye.cullingMask, eye.clear) = (false, 1 << GameLayer.Layer_Invisible, CameraClear.Color);
        var picture = eye.target = RenderTexture.Temporary(16, 16);
        var material = new Material();
        var canvas = NewCanvas(eye, out var image);
        foreach (var shader in shaders)
        {
            // This test comes first: a full-screen shader needs neither cube nor canvas, just one
            // fill into the small picture.
            if (shader is { IsOverScreen: true })
                new Material(shader.name).Fill(null, picture);
            else if (shader?.name.StartsWith("UI/") == true)
            {
                canvas.SetActive(true);
                image.material = new(shader.name);
                yield return null; // the interface is laid out at the end of a frame
                eye.Render();
                DestroyNow(image.material);
                canvas.SetActive(false);
            }
            else if (shader is not null)
            {
                (material.shader, renderer.sharedMaterial) = (shader.name, material);
                eye.Render();
            }
            // Spreads the work, one shader a frame, and two for an interface shader because of its
            // layout. An empty entry takes its frame too.
            yield return null;
        }
        DestroyNow(material);
        DestroyNow(cube);
        DestroyNow(canvas);
        DestroyNow(eye.sceneObject);
        // Given back only after the eye and the canvas that refer to it are gone.
        RenderTexture.Release(picture);
        Release();
    }

    /// <summary>An interface of one picture, as stages of panels have it.</summary>
    SceneObject NewCanvas(Camera eye, out UIRawImage image)
    {
        var o = new SceneObject("Canvas", ui: true) { layer = GameLayer.Layer_Invisible };
        o.SetActive(false);
        o.transform.SetParent(transform, keepWorld: false);
        (o.Add<Canvas>().worldCamera, eye.near) = (eye, .1f);
        var child = new SceneObject("Picture", ui: true) { layer = GameLayer.Layer_Invisible };
        child.transform.SetParent(o.transform, keepWorld: false);
        image = child.Add<UIRawImage>();
        image.texture = eye.target;
        return o;
    }

    public void Release()
    {
        LogHelper.Info("Cook completed");
        var done = CookShadersCompleteCallback;
        // Cleared before the call, so that a callback may start InitData again without its new
        // callback being wiped out.
        CookShadersCompleteCallback = null;
        done?.Invoke();
    }
}
