using static Vela.Client.AssetManager;

namespace Vela.Client;

/// <summary>
/// The stage that a panel shows a model on: a little scene with a camera and a "Point" for the model, far from the world
/// and from all other stages. It is either drawn into a picture, which <see cref="UISceneBox"/> does, or straight over the
/// interface.
/// </summary>
public partial class SceneBox : Script
{
    public enum InitState { NO, INITING, INITED, FILED }

    const float PlaceStep = 250, PlaceSeconds = .5f;

    /// <summary>Where each stage stands.</summary>
    static readonly Dictionary<SceneBox, Vector3> sceneboxPositons = [];

    static SceneObject? s_sceneBoxRoot;

    public InitState IsInit { get; private set; }
    /// <summary>The place of the model.</summary>
    public Transform? m_Point { get; private set; }
    public SceneObject? selfModelStage { get; private set; }
    public SceneObject? selfModel { get; private set; }
    /// <summary>Where models go, so that only the stage's camera sees them.</summary>
    public int layer { get; private set; }
    public Camera? curCamera
    {
        get => field.Alive() ?? (field = selfModelStage.Alive()?.GetInChildren<Camera>(inactive: true));
        private set;
    }

    public static SceneObject sceneBoxRoot => s_sceneBoxRoot.Alive() ?? (s_sceneBoxRoot = SceneObject.Find("SceneBoxRoot") ?? new("SceneBoxRoot"));

    /// <summary>Loads the stage of a type, once. With <paramref name="enableRot"/> the player turns the model by dragging.</summary>
    public void InitSceneBox(string sceneBoxType, Action<SceneObject>? callback, bool enableRot)
    {
        layer = GameLayer.Layer_UIModel;
        if (IsInit is InitState.INITING or InitState.INITED)
            return;
        RemoveModel(null, destroyRoot: true);
        IsInit = InitState.INITING;
        LoadAsync(GetSceneBoxPath(sceneBoxType) ?? "", TYPERES.ETE_PREFAB, args =>
        {
            if (args is not [SceneObject template] || !this.IsAlive())
            {
                IsInit = InitState.FILED;
                ForgetWaiting();
                Unload(args?[0] as EngineObject);
                return;
            }
            var stage = EngineObject.Copy(template);
            Unload(template);
            SetStage(stage, enableRot);
            callback?.Invoke(stage);
            PlaceWaiting();
        });
    }

    /// <summary>The same for a stage whose camera draws over the interface, where this element lies.</summary>
    public void InitNoRTSceneBox(string sceneBoxType, Action<SceneObject>? callback, bool enableRot)
    {
        InitSceneBox(sceneBoxType, stage =>
        {
            SetupNoRTCamera();
            callback?.Invoke(stage);
        }, enableRot);
        layer = GameLayer.Layer_SceneBox;
    }

    public static string? GetSceneBoxPath(string sceneBoxType) => TemplateManager.GetTemplateData<SceneBoxTypeData>()?.GetTemplate(sceneBoxType)?.sPath;

    void SetStage(SceneObject stage, bool enableRot)
    {
        stage.transform.AttachTo(sceneBoxRoot.transform);
        stage.SetActive(true);
        stage.transform.position = GetSceneBoxPosition(this);
        AddSceneBox(this, stage.transform.position);
        selfModelStage = stage;
        m_Point = stage.transform.FindDeep("Point") ?? stage.transform;
        IsInit = InitState.INITED;
        if (enableRot)
            EnableSpin();
    }

    void EnableSpin()
    {
        var image = transform.Find("SpinImage")?.sceneObject.Get<UIImage>();
        if (image is null)
        {
            var o = new SceneObject("SpinImage", ui: true) { layer = sceneObject.layer };
            o.transform.AttachTo(transform);
            o.rect!.Stretch();
            if (Get<Collider2D>() is { } area)
                (o.rect.anchorMin, o.rect.anchorMax, o.rect.sizeDelta) = (new(.5f), new(.5f), area.size);
            image = o.Add<UIImage>();
            image.noGraphics = true;
        }
        var spin = image.sceneObject.GetOrAdd<SpinWithMouse>();
        spin.Target = m_Point;
        spin.enabled = true;
    }

    void SetupNoRTCamera()
    {
        if (curCamera.Alive() is not { } eye)
            return;
        eye.enabled = true;
        eye.clear = CameraClear.Depth;
        eye.depth = 2;
        eye.sceneObject.layer = GameLayer.Layer_SceneBox;
        eye.cullingMask = GameLayer.Mask_SceneBox;
        var area = UtilTools.GetScreenCoordinates(Canvas.Of(transform)?.camera, (UIRect)transform);
        eye.viewport = new(area.X / Screen.width, area.Y / Screen.height, area.Width / Screen.width, area.Height / Screen.height);
    }

    public static void AddSceneBox(SceneBox sceneBox, Vector3 position) => sceneboxPositons.TryAdd(sceneBox, position);
    public static void RemoveSceneBox(SceneBox sceneBox) => sceneboxPositons.Remove(sceneBox);
    public static Vector3 GetSceneBoxPosition(SceneBox sceneBox) => sceneboxPositons.TryGetValue(sceneBox, out var known) ? known : GetNextFreeSceneBoxPosition();

    public static Vector3 GetNextFreeSceneBoxPosition() =>
        sceneboxPositons.Count == 0 ? Vector3.Zero : new(sceneboxPositons.Values.Max(static p => p.X) + PlaceStep, -PlaceStep, 0);

    protected override void Destroyed() => ClearModels(null, destroyRoot: true);
}
