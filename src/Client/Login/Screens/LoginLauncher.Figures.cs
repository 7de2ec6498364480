/*
 * Loads, shows and frees the figures on the login stages. The figures of new roles are all loaded
 * ahead into createModelDic and then only switched on and off, with curModelId naming the wanted
 * one. A listed role is assembled on demand by ChooseRole, and PlaceRole puts it into the studio
 * once both are there. Loads end at any time, so each callback checks again whether its result is
 * still wanted. Copies made here are destroyed here, templates are unloaded after copying, and
 * assembled models go back to the AssemblerControl.
 */
using static Vela.Client.AssetManager;

namespace Vela.Client;

public sealed partial class LoginLauncher // the figures: those of a new role are made before, a listed one is put together when it is chosen
{
    const string STUDIO_PATH = "Prefabs/Stage/LoginStage", FigurePath = ResourceDefine.LoginModelPath;

    /// <summary>By sex and job; none until they are loaded for the first time.</summary>
    Dictionary<string, SceneObject>? createModelDic;
    /// <summary>
    /// Set even when that figure hasn't arrived, so that OnFigureLoaded can tell whether to show
    /// it.
    /// </summary>
    string curModelId = "";

    SceneObject? chooseStudioIns, roleIns;
    /// <summary>
    /// Kept here because the model may come before the studio; PlaceRole hands them to the studio's
    /// MoveWithMouse.
    /// </summary>
    Func<bool>? _turnRole;
    Action? _clickRole;
    ChooseRolePanel.ChooseRoleInfo? selectChooseInfo;
    /// <summary>Turns the figure in the studio, and how it stood when the figure came.</summary>
    MoveWithMouse? moveIns;
    Vector3 oriRot;

    static AssemblerControl Assembler => Instance.Get<AssemblerControl>()!;
    static DAnimatorControl Animators => Instance.Get<DAnimatorControl>()!;

    /// <summary>
    /// Sex 2 and job 4 give "2_4".
    /// </summary>
    static string KeyOf(int sex, int job) => $"{sex}_{job}";

    // New roles

    public void PreCreateRoleIns(Action? callback)
    {
        // The dictionary is set before the first load begins, so a second call starts no loads and
        // early arrivals find a place. The callback doesn't wait for the figures.
        if (createModelDic is null)
        {
            createModelDic = [];
            foreach (var row in TemplateManager.GetTemplateData<RoleConfigData>()?.GetAll() ?? [])
                if (row.sPrefabName.Length > 0 && !createModelDic.ContainsKey(KeyOf(row.Sex, row.Job)))
                    LoadAsync(FigurePath + row.sPrefabName, TYPERES.ETE_PREFAB, args => OnFigureLoaded(KeyOf(row.Sex, row.Job), args is [SceneObject template] ? template : null), LoadingPriority.Low);
        }
        callback?.Invoke();
    }

    void OnFigureLoaded(string key, SceneObject? template)
    {
        if (template == null)
            return;
        // After ClearCreateRoleIns the dictionary is null, the comparison fails and a late figure
        // is dropped. If two rows share a key, the first to arrive stays. The template is unloaded
        // in either case.
        if (this.IsAlive() && createModelDic?.ContainsKey(key) == false)
        {
            var figure = Copy(template);
            figure.SetLayerRecursively(GameLayer.Layer_UIModel);
            figure.SetActive(stage == LoginStage.CreateRole && curModelId == key);
            createModelDic[key] = figure;
        }
        Unload(template);
    }

    /// <summary>Shows the figure of a new role; one that is still loading shows itself when it comes.</summary>
    public void CreateRole(int selSex, int selJob)
    {
        curModelId = KeyOf(selSex, selJob);
        HideFigures();
        createModelDic?.GetValueOrDefault(curModelId)?.SetActive(true);
    }

    void HideFigures()
    {
        foreach (var figure in createModelDic?.Values ?? Enumerable.Empty<SceneObject>())
            figure.SetActive(false);
    }

    public SceneObject? GetModel(RoleConfigTpl tpl) => createModelDic?.GetValueOrDefault(KeyOf(tpl.Sex, tpl.Job));

    public void ClearCreateRoleIns()
    {
        foreach (var figure in createModelDic?.Values ?? Enumerable.Empty<SceneObject>())
            DestroyNow(figure);
        // Null, not empty: it turns late arrivals away and lets PreCreateRoleIns load anew.
        createModelDic = null;
    }

    // Listed roles

    public void PreChooseStudioIns(Action? callback)
    {
        if (chooseStudioIns != null)
        {
            callback?.Invoke();
            return;
        }
        LoadAsync(STUDIO_PATH, TYPERES.ETE_PREFAB, args =>
        {
            if (args is [SceneObject template])
            {
                if (this.IsAlive())
                {
                    chooseStudioIns = Copy(template);
                    chooseStudioIns.SetActive(stage == LoginStage.ChooseRole);
                    PlaceRole(); // a model may have come before its studio
                }
                Unload(template);
            }
            // Runs after a failed load too, so a caller isn't left waiting; it has to cope with a
            // missing studio.
            callback?.Invoke();
        }, LoadingPriority.Low); // the login screen comes first
    }

    /// <summary>Puts a listed role together and shows it, unless another one is chosen meanwhile.</summary>
    public void ChooseRole(ChooseRolePanel.ChooseRoleInfo? info)
    {
        if (info is null)
            return;
        // Marks the latest choice before anything loads. If the templates below are missing, the
        // old figure is gone already and the studio stays empty.
        selectChooseInfo = info;
        UnloadRole();
        if (RoleConfigData.GetTemplate(info.sex, info.job) is not { } job || AvatarData.GetTpl(job.Avatar) is not { } avatar)
            return;
        var look = new AssemblerControl.AssembleRoleForCustom
        {
            job = info.job,
            callback = model =>
            {
                // If role A is chosen and then B before A's model is ready, A no longer equals
                // selectChooseInfo and its model goes back to the assembler.
                if (this.IsAlive() && stage == LoginStage.ChooseRole && selectChooseInfo == info)
                    OnCreateRoleIns(model, avatar, null, ClickAction);
                else
                    Release(model);
            },
        };
        // Comes before the ids below, so that what the role itself wears has the last word.
        look.SetData(avatar);
        (look.hairId, look.clothId) = (Worn(info.hair, avatar.Hair), Worn(info.cloth, avatar.Body));
        (look.weaponId, look.wingId) = (Worn(info.weapon, avatar.Weapon), Worn(info.wing, avatar.Wing));
        Assembler.LoadModel(look);
    }

    /// <summary>
    /// 0 stands for nothing of one's own: 0 and 12 give 12, 7 and 12 give 7.
    /// </summary>
    static ushort Worn(ushort own, ushort usual) => own != 0 ? own : usual;

    /// <summary>Puts a model into the studio. There is room for one.</summary>
    public void OnCreateRoleIns(SceneObject? model, AvatarTpl aData, Func<bool>? handler, Action? click)
    {
        // The figure already there stays and the newcomer is given back; whoever wants to replace
        // it calls UnloadRole first, as ChooseRole does.
        if (roleIns != null)
        {
            Release(model);
            return;
        }
        roleIns = model;
        Animators.AlloceAgent(model);
        Animators.PlayAgent(model, DAnimatorControl.CustomState.Idle, AnimDefine.AC_IDLE_SHOW);
        (_turnRole, _clickRole) = (handler, click);
        PlaceRole();
    }

    /// <summary>
    /// Called when the model comes and when the studio comes. The earlier call finds the other half
    /// missing and returns; the later one does the work.
    /// </summary>
    void PlaceRole()
    {
        if (roleIns.Alive() is not { } model || chooseStudioIns.Alive()?.transform.Find("Point") is not { } point)
            return;
        if ((moveIns = point.sceneObject.Get<MoveWithMouse>()) != null)
            (moveIns!.handleAction, moveIns.clickAction) = (_turnRole, _clickRole);
        model.transform.AttachTo(point);
        model.SetLayerRecursively(GameLayer.Layer_UIModel);
        // Taken anew for each figure, as ClickAction turns the point back to it.
        oriRot = point.eulerAngles;
        if (model.Get<LookAtController>() is { } head)
            (head.lookAt, head.enabled) = (chooseStudioIns!.GetInChildren<Camera>()?.transform, true);
    }

    /// <summary>It turns to the player and shows off.</summary>
    public void ClickAction()
    {
        if (roleIns == null)
            return;
        if (moveIns.Alive() is { } turning)
            turning.transform.eulerAngles = oriRot;
        Animators.PlayAgent(roleIns, DAnimatorControl.CustomState.Action, AnimDefine.AC_IDLE_FREE);
    }

    static void Release(SceneObject? model)
    {
        // Undoes the layer that PlaceRole has set, before the assembler takes the model back.
        model.Alive()?.SetLayerRecursively(GameLayer.Layer_Default);
        Assembler.UnloadModel(model);
    }

    void UnloadRole()
    {
        if (roleIns == null)
            return;
        if (roleIns!.Get<LookAtController>() is { } head)
            head.enabled = false;
        // The agent is disposed while the model is still held; only then is the model released.
        // Clearing roleIns at the end makes room for the next one in OnCreateRoleIns.
        Animators.DisposeAgent(roleIns);
        Release(roleIns);
        roleIns = null;
    }

    public void DestroyModel()
    {
        UnloadRole();
        moveIns = null;
    }

    public void ClearChooseStudioIns()
    {
        DestroyNow(chooseStudioIns);
        // Lets PreChooseStudioIns load the studio again instead of taking it for present.
        chooseStudioIns = null;
    }
}
