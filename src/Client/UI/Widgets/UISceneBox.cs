namespace Vela.Client;

/// <summary>
/// Shows a model in a panel. What the stage's camera sees goes to a picture of the size that the element has on the screen;
/// it is drawn only when something changed, or constantly if the layout says so, and never while the panel is hidden.
/// </summary>
public class UISceneBox : UIRawImage, ILayoutElement
{
    float _sinceRender, _scale;
    bool _isResized, _isQueued;
    RenderTexture? _renderTexture;
    Material? _look;
    (int Model, int Version) _shown;

    /// <summary>What lies behind the model; usually nothing.</summary>
    [Authored] public Color BackgroundColor { get; set { field = value; RefreshIfActive(); } } = Color.Clear;
    /// <summary>Cuts the picture to its shape.</summary>
    [Authored] public Texture? MaskTexture { get; set { field = value; RefreshIfActive(); } }
    [Authored] public bool LimitFrameRate { get; set; }
    /// <summary>Pictures a second, if they are limited.</summary>
    [Authored] public float FrameRateLimit { get; set; } = 30;
    /// <summary>For models that move by themselves.</summary>
    [Authored] public bool RenderConstantly { get; set; }
    /// <summary>Whether the player can turn the model.</summary>
    [Authored] public bool EnableRotate { get; set; }

    public SceneBox sceneBox => field.Alive() ?? (field = sceneObject.GetOrAdd<SceneBox>());
    public SceneObject? selfModel => sceneBox.selfModel.Alive();
    public SceneObject? selfModelStage => sceneBox.selfModelStage.Alive();

    public RenderTexture renderTexture => _renderTexture.Alive() ?? (_renderTexture = MakeTexture());

    // It takes what room there is.
    float ILayoutElement.minWidth => 0;
    float ILayoutElement.minHeight => 0;
    float ILayoutElement.preferredWidth => 0;
    float ILayoutElement.preferredHeight => 0;
    float ILayoutElement.flexibleWidth => 1;
    float ILayoutElement.flexibleHeight => 1;
    int ILayoutElement.layoutPriority => -1;

    /// <summary>Loads the stage of a type. Only the first call does anything, until the stage is cleared.</summary>
    public void InitSceneBox(string sceneBoxType, Action? callback = null) => sceneBox.InitSceneBox(sceneBoxType, _ =>
    {
        SetupCamera();
        callback?.Invoke();
    }, EnableRotate);

    public void AddModel(SceneObject? model, string? sceneBoxTrsID, bool isChangeRot = true) => sceneBox.AddModel(model, sceneBoxTrsID, isChangeRot);
    public void EditModel(SceneObject model) => sceneBox.EditModel(model);
    public void SetPoint(string sceneBoxTrsID, bool dotween) => sceneBox.SetPoint(sceneBoxTrsID, dotween);
    public void AttachTo(SceneObject model, Transform? point, bool isComponent) => sceneBox.AttachTo(model, point, isComponent);

    /// <summary>Takes the model away, and with <paramref name="destroyRoot"/> the stage.</summary>
    public void ClearModels(Action<SceneObject>? destroyModel = null, bool destroyRoot = false)
    {
        sceneBox.ClearModels(destroyModel, destroyRoot);
        Cleanup();
        _isQueued = false;
    }

    /// <summary>Shows the picture of the stage, and has it drawn.</summary>
    public void Refresh(bool instantRender)
    {
        SetTexture(renderTexture);
        if (material.Alive() is { } look)
        {
            look.SetTexture("_MaskTex", MaskTexture);
            look.SetKeyword("ENABLE_MASK", MaskTexture != null);
        }
        SetupCamera();
        Render(instantRender);
    }

    void RefreshIfActive()
    {
        if (IsActive)
            Refresh(false);
    }

    public void ForceRefresh()
    {
        Cleanup();
        Refresh(false);
    }

    public void SetTexture(Texture? rt)
    {
        texture = rt;
        noGraphics = rt == null;
    }

    /// <summary>The stage's camera draws only when it is asked to, and sees only what stands on stages.</summary>
    public void SetupCamera()
    {
        if (sceneBox.curCamera.Alive() is not { } eye)
            return;
        eye.enabled = false;
        eye.target = renderTexture;
        eye.clear = CameraClear.Color;
        eye.sceneObject.layer = GameLayer.Layer_UIModel;
        eye.cullingMask = GameLayer.Mask_UIModel;
        eye.backgroundColor = Background;
    }

    /// <summary>As pictures of cameras hold it: multiplied by its alpha.</summary>
    Color Background => (BackgroundColor * BackgroundColor.A).WithAlpha(BackgroundColor.A);

    /// <summary>Draws the stage now, or else in the next frame.</summary>
    public void Render(bool instant)
    {
        if (!instant)
        {
            _isQueued = true;
            return;
        }
        if (sceneObject.layer == GameLayer.Layer_OutUI)
            return; // it waits until the panel is shown
        if (sceneBox.curCamera.Alive() is { } eye)
        {
            eye.enabled = false;
            eye.target = renderTexture;
            eye.Render();
        }
        else
            renderTexture.Clear(Background);
        _isQueued = false;
    }

    public void Cleanup()
    {
        if (sceneBox.curCamera.Alive() is { } eye)
            eye.target = null;
        DestroyNow(_renderTexture);
        _renderTexture = null;
        SetTexture(null);
    }

    RenderTexture MakeTexture()
    {
        (_isResized, _scale) = (false, canvas?.scaleFactor ?? 1);
        var size = UtilTools.GetScreenCoordinates(canvas?.camera, rect).Size;
        var made = new RenderTexture(Math.Max((int)size.X, 1), Math.Max((int)size.Y, 1)) { name = name, isSmooth = true };
        SetTexture(made);
        return made;
    }

    protected override void Created() => material = _look = new("UI/SceneBox");

    protected override void Frame()
    {
        _sinceRender += Clock.RealDelta;
        QueueIfChanged();
        if (_renderTexture == null && !_isQueued)
            return; // cleared, until there is something to show
        if (_isResized || canvas?.scaleFactor is { } scale && scale != _scale)
            ForceRefresh();
        if ((_isQueued || RenderConstantly) && (!LimitFrameRate || _sinceRender >= 1 / FrameRateLimit))
        {
            Render(true);
            _sinceRender = 0;
        }
    }

    /// <summary>The model came, went, or was moved or turned.</summary>
    void QueueIfChanged()
    {
        var now = selfModel.Alive() is { } model ? (model.InstanceId, model.transform.Version) : default;
        _isQueued |= now != _shown && now != default;
        _shown = now;
    }

    protected override void Enabled()
    {
        base.Enabled();
        SetTexture(null);
        Refresh(false);
    }

    protected override void Disabled()
    {
        base.Disabled();
        Cleanup();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        DestroyNow(_look);
    }

    protected override void RectChanged()
    {
        base.RectChanged();
        _isResized = true;
    }
}
