using static Vela.Client.AssetManager;

namespace Vela.Client;

public partial class SceneBox // what stands on the stage
{
    /// <summary>A light that fills the air around a boss would end at the frame.</summary>
    const float HaloScale = .22f;

    Ticket? _coming;

    /// <summary>What came before the stage.</summary>
    (SceneObject Model, string? Place, bool IsChangeRot)? _waiting;
    (string Place, bool Tween)? _waitingPoint;

    /// <summary>A model is being loaded for this stage. What was being loaded before isn't wanted any more.</summary>
    public Ticket ExpectModel() => Ticket.Renew(ref _coming);

    /// <summary>
    /// Shows a model as soon as the stage is there, instead of the one before. The row says how it stands; without
    /// <paramref name="isChangeRot"/> the model itself is turned so, and its place is not.
    /// </summary>
    public void AddModel(SceneObject? model, string? sceneBoxTrsID, bool isChangeRot)
    {
        if (IsInit is InitState.NO or InitState.FILED)
        {
            LogHelper.ErrorFormat("UISceneBox {0} has't Inited", name);
            Despawn(model);
            return;
        }
        ForgetWaiting();
        if (model == null)
            return;
        if (!string.IsNullOrEmpty(sceneBoxTrsID))
            _waitingPoint = null;
        model.transform.ClearPRS();
        _waiting = (model, sceneBoxTrsID, isChangeRot);
        PlaceWaiting();
    }

    void ForgetWaiting()
    {
        if (_waiting?.Model.Alive() is { } model)
            AssemblerControl.Release(model);
        _waiting = null;
    }

    void PlaceWaiting()
    {
        if (IsInit != InitState.INITED)
            return;
        if (_waiting is { } next)
        {
            _waiting = null;
            if (next.Model.IsAlive())
                Place(next.Model, next.Place, next.IsChangeRot);
        }
        if (_waitingPoint is { } point)
        {
            _waitingPoint = null;
            SetPointTransform(FindPlace(point.Place), point.Tween);
        }
    }

    void Place(SceneObject model, string? sceneBoxTrsID, bool isChangeRot)
    {
        RemoveModel(null, destroyRoot: false);
        model.transform.SetParent(m_Point, keepWorld: false); // whoever shows it may have turned it while it waited
        EnterStage(model, layer);
        selfModel = model;
        if (model.GetInChildren<TextureHalo>() != null)
            curCamera.Alive()?.sceneObject.GetOrAdd<TextureHaloDraw>().scale = HaloScale;
        if (string.IsNullOrEmpty(sceneBoxTrsID) || FindPlace(sceneBoxTrsID) is not { } place)
            return;
        SetPointTransform(place, dotween: false);
        if (isChangeRot)
            return;
        model.transform.localEulerAngles = TemplateUtilTools.ParseVector3(place.sRotation);
        m_Point!.localRotation = Quaternion.Identity;
    }

    static SceneBoxTransformTpl? FindPlace(string id) => TemplateManager.GetTemplateData<SceneBoxTransformData>()?.GetTemplate(id, allowNull: true);

    /// <summary>Puts another model beside the one that is there, and counts it as the shown one.</summary>
    public void EditModel(SceneObject model)
    {
        if (selfModel != null)
            AttachTo(model, m_Point, isComponent: false);
    }

    /// <summary>Moves the place of the model, as soon as the stage is there.</summary>
    public void SetPoint(string sceneBoxTrsID, bool dotween)
    {
        _waitingPoint = (sceneBoxTrsID, dotween);
        PlaceWaiting();
    }

    public void SetPointTransform(SceneBoxTransformTpl? tpl, bool dotween)
    {
        if (tpl is null || m_Point.Alive() is not { } point)
            return;
        var (position, rotation) = (TemplateUtilTools.ParseVector3(tpl.sPosition), Rotation.FromEuler(TemplateUtilTools.ParseVector3(tpl.sRotation)));
        if (dotween)
        {
            point.LocalMoveTo(position, PlaceSeconds);
            point.LocalRotateTo(rotation, PlaceSeconds);
            point.ScaleTo(tpl.Scale, PlaceSeconds);
            return;
        }
        point.SetLocal(position, rotation, new(tpl.Scale));
    }

    /// <summary>A component belongs to the model, such as its weapon; anything else becomes the shown model.</summary>
    public void AttachTo(SceneObject model, Transform? point, bool isComponent)
    {
        model.transform.AttachTo(point);
        EnterStage(model, layer);
        if (!isComponent)
            selfModel = model;
    }

    public void DetachTo(SceneObject model, Transform? point, bool isComponent)
    {
        LeaveStage(model);
        if (point != null)
            model.transform.AttachTo(point);
    }

    /// <summary>It has the light of stages, not that of wherever the stage stands, and moves though only the stage's camera sees it.</summary>
    public static void EnterStage(SceneObject model, int layer)
    {
        model.SetLayerRecursively(layer);
        SetTargetMaterial(model, true);
        KeepMoving(model, true);
    }

    /// <summary>What stood on a stage looks again as the world has it.</summary>
    public static void LeaveStage(SceneObject model)
    {
        model.SetLayerRecursively(GameLayer.Layer_Default);
        SetTargetMaterial(model, false);
        KeepMoving(model, false);
    }

    /// <summary>The camera of a stage draws only when asked, so that figures there count as unseen and would stand still.</summary>
    static void KeepMoving(SceneObject model, bool set)
    {
        var animators = new List<Animator>();
        model.GetAll(animators, children: true, inactive: true);
        foreach (var animator in animators)
            animator.restsUnseen = !set;
    }

    /// <summary>Figures on a stage have their own light, and no fog. Others of the same material are not changed.</summary>
    public static void SetTargetMaterial(SceneObject t, bool set)
    {
        var renderers = new List<Renderer>();
        t.GetAll(renderers, children: true, inactive: true);
        foreach (var renderer in renderers)
            foreach (var material in renderer.materials)
            {
                if (material == null)
                    continue;
                material.SetKeyword("CAMERA_LIGHT", set);
                material.SetKeyword("_FOG_DISABLE_ON", set);
                material.SetKeyword("ENABLE_FOG_LINEAR", !set);
                material.SetKeyword("ENABLE_FOG_EXP", !set);
            }
    }

    /// <summary>Hands the model over, or destroys it, and forgets what was on its way; with <paramref name="destroyRoot"/> the stage goes too.</summary>
    public void ClearModels(Action<SceneObject>? destroyModelAction, bool destroyRoot)
    {
        _coming?.Close();
        ForgetWaiting();
        RemoveModel(destroyModelAction, destroyRoot);
    }

    void RemoveModel(Action<SceneObject>? destroyModelAction, bool destroyRoot)
    {
        if (selfModel.Alive() is { } model)
        {
            DetachTo(model, null, isComponent: false);
            (destroyModelAction ?? AssemblerControl.Release)(model);
        }
        selfModel = null;
        if (!destroyRoot || selfModelStage.Alive() is not { } stage)
            return;
        IsInit = InitState.NO;
        if (m_Point.Alive() is { } point)
            Tween.KillAll(point);
        EngineObject.Destroy(stage);
        (selfModelStage, m_Point, curCamera) = (null, null, null); // the old one is gone only at the end of the frame
        RemoveSceneBox(this);
    }
}
