using System.Globalization;
using Look = Vela.Client.AssemblerControl.AssembleRoleForCustom;

namespace Vela.Client;

/// <summary>
/// Models on the stages of panels. <c>LoadUIModel(slot, stage, place, box, "3111,3301", (model, look) => …, isChangeRot)</c> shows
/// the player's figure in clothes of this list, or the one thing that the list names; <c>LoadThirdRoleModel</c> shows anybody
/// by his look, and <c>DestoryUIModel</c> takes away what is there or on its way. Of several requests for a stage the last one shows.
/// <c>EditSelfModel(id, part, 0, box.selfModel, equip, box.EditModel)</c> changes what the shown figure wears or rides.
/// </summary>
public sealed partial class AssemblerControl
{
    /// <summary>What a panel shows its model for. Some have places of their own on the stage.</summary>
    public enum LoadModelEnum { MainLevelReward, LevelShow, ThirdRole, Welfare, FirstChargeRight, FirstChargeMain, Fashion, Default = 99 }

    public const string LEVELSTAGE = "AvatarSceneBox", TalkStage = "TaskDialogueAvatarSceneBox", FirstChargeSTAGE = "AvatarSceneBoxFirstChargeGirl";

    const byte Cloth = 1, Face = 2, Hair = 3, Bone = 4, Weapon = 6, Wheel = 9;

    /// <param name="place">How it stands: with the list, or with the skeleton of a figure, the row of its place on the stage.</param>
    /// <param name="resIds">Resources with commas between them: one model, or parts of a figure.</param>
    /// <param name="callback">Gets the model; with a figure also how it looks.</param>
    public void LoadUIModel(LoadModelEnum slot, string stage, int place, UISceneBox box, string resIds, Action<SceneObject, Look?>? callback, bool isChangeRot)
    {
        box.InitSceneBox(stage);
        AddUIModel(slot, place, resIds, box.sceneBox, callback, isChangeRot);
    }

    /// <summary>The same for a stage that is drawn over the interface.</summary>
    public void LoadUIModel(LoadModelEnum slot, string stage, int place, SceneBox box, string resIds, Action<SceneObject, Look?>? callback,
        Action<SceneObject>? stageCallback, bool isChangeRot)
    {
        box.InitNoRTSceneBox(stage, stageCallback, enableRot: false);
        AddUIModel(slot, place, resIds, box, callback, isChangeRot);
    }

    /// <summary>The same on a stage that is there, or on its way.</summary>
    public void AddUIModel(LoadModelEnum slot, int place, string resIds, SceneBox box, Action<SceneObject, Look?>? callback, bool isChangeRot)
    {
        if (ushort.TryParse(resIds, out var single) && ResourceConfigData.GetTpl(single) is { Type: 0 or 7 or 8 or 22 or 23 or 24 })
        {
            AddAsset(box, UtilTools.GetResourceAssetPath(single), _ => $"{resIds}_{place}", callback, isChangeRot);
            return;
        }
        if (GetAssembleData(resIds) is not { } look)
        {
            LogHelper.Error($"[AddUIModel] there is no figure for the resources {resIds}");
            box.ExpectModel(); // nor is the one before wanted
            return;
        }
        var at = slot switch
        {
            LoadModelEnum.FirstChargeRight => $"{resIds}_10",
            LoadModelEnum.MainLevelReward => $"{look.boneId}_7",
            LoadModelEnum.LevelShow => $"{look.boneId}_8",
            LoadModelEnum.Welfare => $"{look.boneId}_9",
            _ => $"{look.boneId}_1",
        };
        AddFigure(box, look, at, isChangeRot: true, AnimDefine.AC_IDLE_NOR, model => callback?.Invoke(model, look));
    }

    /// <summary>What a text names for a job: parts with ";" between them, each one for all jobs or one for each with ",".</summary>
    public static string PartsFor(string parts, int job) =>
        string.Join(',', parts.Split(';').Select(part => part.Split(',') is { Length: > 1 } choice ? choice.ElementAtOrDefault(job - 1) ?? "" : part));

    /// <summary>A look from resources: each takes the place of a part of the player's own figure, or of that whose number comes first. None without one.</summary>
    public static Look? GetAssembleData(string resIds)
    {
        var ids = Array.ConvertAll(resIds.Split(','), static id => (ushort)TemplateUtilTools.IntParse(id));
        var isPart = ResourceConfigData.GetTpl(ids[0]) is { Type: Cloth or Face or Hair or Bone or Weapon };
        if (AvatarData.GetTpl(isPart ? RoleConfigData.GetTemplate(ObjectManager.mRole?.sex ?? 0, ObjectManager.mRole?.job ?? 0)?.Avatar ?? 0 : ids[0]) is not { } usual)
            return null;
        var look = new Look { job = ObjectManager.mRole?.job ?? 0 };
        look.SetData(usual);
        look.scale = 0;
        foreach (var id in ids)
        {
            if (ResourceConfigData.GetTpl(id) is not { } row)
                continue;
            var part = (ushort)row.Resource;
            switch (row.Type)
            {
                case Cloth: look.clothId = part; break;
                case Face: look.faceId = part; break;
                case Hair: look.hairId = part; break;
                case Bone: look.boneId = part; break;
                case Weapon: look.weaponId = part; break;
                case Wheel: look.falunId = part; break;
            }
        }
        return look;
    }

    /// <summary>Shows a model that is one asset.</summary>
    /// <param name="place">How it stands: with its name, the row of its place on the stage.</param>
    public void LoadUIModelByResPath(LoadModelEnum slot, string stage, int place, UISceneBox box, string path, Action<SceneObject, Look?>? callback, bool isChangeRot)
    {
        box.InitSceneBox(stage);
        AddUIModelByResPath(slot, place, path, box.sceneBox, callback, isChangeRot);
    }

    public void AddUIModelByResPath(LoadModelEnum slot, int place, string path, SceneBox box, Action<SceneObject, Look?>? callback, bool isChangeRot) =>
        AddAsset(box, path, name => $"{name}_{place}", callback, isChangeRot);

    /// <summary>Shows a figure that is put together, in place of what the stage has.</summary>
    public void LoadThirdRoleModel(LoadModelEnum slot, string stage, int place, UISceneBox box, Look look, Action<SceneObject>? callback, bool isChangeRot,
        string defaultClip = AnimDefine.AC_IDLE_NOR)
    {
        DestoryUIModel(box, slot, destroyRoot: true);
        box.InitSceneBox(stage);
        AddFigure(box.sceneBox, look, $"{look.boneId}_{place}", isChangeRot, defaultClip, callback);
    }

    void AddAsset(SceneBox box, string path, Func<string, string> place, Action<SceneObject, Look?>? callback, bool isChangeRot)
    {
        var ticket = box.ExpectModel();
        AssetManager.LoadAsync(path, AssetManager.TYPERES.ETE_PREFAB, args =>
        {
            if (args is not [SceneObject template])
                return;
            var (model, name) = (ticket.Take() && box != null ? EngineObject.Copy(template) : null, template.name);
            AssetManager.Unload(template);
            if (model is null)
                return;
            JobColors.Show(model, ObjectManager.mRole?.job ?? 0);
            Show(model, box!, place(name), isChangeRot, AnimDefine.AC_IDLE_NOR);
            callback?.Invoke(model, null);
        });
    }

    void AddFigure(SceneBox box, Look look, string place, bool isChangeRot, string clip, Action<SceneObject>? callback)
    {
        var ticket = box.ExpectModel();
        look.callback = model =>
        {
            if (!ticket.Take() || box == null)
            {
                UnloadModel(model);
                return;
            }
            Show(model, box, place, isChangeRot, clip);
            callback?.Invoke(model);
        };
        LoadModel(look);
    }

    static void Show(SceneObject model, SceneBox box, string place, bool isChangeRot, string clip)
    {
        model.SetActive(true);
        Animators.AlloceAgent(model);
        Animators.PlayAgent(model, DAnimatorControl.CustomState.Idle, clip.Length > 0 ? clip : AnimDefine.AC_IDLE_NOR); // a skeleton that was used before may still sit on a horse
        box.AddModel(model, place, isChangeRot);
    }

    /// <summary>Takes away what a panel shows or waits for, and with <paramref name="destroyRoot"/> the stage.</summary>
    public void DestoryUIModel(UISceneBox box, LoadModelEnum slot, bool destroyRoot) => box.ClearModels(null, destroyRoot);

    public void DestoryUIModel(SceneBox box, LoadModelEnum slot, bool destroyRoot) => box.ClearModels(null, destroyRoot);

    /// <summary>A figure goes back in its parts, anything else is destroyed.</summary>
    internal static void Release(SceneObject? model)
    {
        if (AssemblerRoleInfo.Of(model) is null)
            EngineObject.Destroy(model);
        else
            Instance.Get<AssemblerControl>()!.UnloadModel(model);
    }

    /// <summary>A model shows off, again and again until it is gone or <see cref="TimerManager.Destroy"/> ends the timer.</summary>
    /// <param name="action">A clip that lasts, or "clip;next clip,least:most" with the seconds in between.</param>
    public static void LevelShowAction(string timerName, string action, SceneObject? model)
    {
        if (action.Length == 0 || model == null)
            return;
        if (action.Split(',') is not [var clips, var pause, ..])
        {
            Animators.PlayAgent(model, DAnimatorControl.CustomState.Idle, action);
            return;
        }
        var (clip, next) = clips.Split(';') is [var first, var second, ..] ? (first, second) : (clips, AnimDefine.AC_IDLE_NOR);
        var seconds = Array.ConvertAll(pause.Split(':'), static text => int.Parse(text, CultureInfo.InvariantCulture));
        void Act() => Animators.PlayAgent(model, DAnimatorControl.CustomState.Action, clip, next);
        Act();
        TimerManager.AddTimerRepeat(timerName, Chance.Range(seconds[0], seconds[^1]), _ =>
        {
            if (model != null)
                Act();
            else
                TimerManager.Destroy(timerName);
        });
    }
}

public partial class CGameObject
{
    /// <summary>How it looks, for a figure of it in a panel. None for one without a figure.</summary>
    public AssemblerControl.AssembleRoleForCustom? GetAssemblerInfo() => mDataObject is null ? null
        : Look.Of(ReadInt("Sex"), ReadInt("Job"), ReadInt("Hair"), ReadInt("Cloth"), ReadInt("Weapon"), ReadInt("Wing"), ReadInt("RebirthShowId"));
}
