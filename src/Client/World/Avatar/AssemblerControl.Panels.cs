namespace Vela.Client;

public sealed partial class AssemblerControl // models on the stages of panels
{
    /// <summary>What a panel's model is remembered as.</summary>
    public enum LoadModelEnum { MainLevelReward, LevelShow, ThirdRole, Welfare, FirstChargeRight, FirstChargeMain, Fashion, Default = 99 }

    public const string LEVELSTAGE = "AvatarSceneBox";

    readonly Dictionary<LoadModelEnum, SceneObject> loadModelDic = [];

    /// <summary>Shows a model that is one asset.</summary>
    /// <param name="place">How it stands: with its name, the row of its place on the stage.</param>
    public void LoadUIModelByResPath(LoadModelEnum slot, string stage, int place, UISceneBox box, string path, Action<SceneObject>? callback, bool isChangeRot)
    {
        box.InitSceneBox(stage);
        AssetManager.LoadAsync(path, AssetManager.TYPERES.ETE_PREFAB, args =>
        {
            if (args is not [SceneObject template])
                return;
            var (model, name) = (box == null ? null : EngineObject.Copy(template), template.name);
            AssetManager.Unload(template);
            if (model is null)
                return; // the panel has gone
            loadModelDic[slot] = model;
            Show(model, box!, $"{name}_{place}", isChangeRot, AnimDefine.AC_IDLE_NOR);
            callback?.Invoke(model);
        });
    }

    /// <summary>Shows a figure that is put together, in place of what the stage has.</summary>
    public void LoadThirdRoleModel(LoadModelEnum slot, string stage, int place, UISceneBox box, AssembleRoleForCustom look, Action<SceneObject>? callback, bool isChangeRot,
        string defaultClip = AnimDefine.AC_IDLE_NOR)
    {
        DestoryUIModel(box, slot, destroyRoot: true);
        look.callback = model =>
        {
            if (box == null)
            {
                UnloadModel(model);
                return;
            }
            Show(model, box, $"{look.boneId}_{place}", isChangeRot, defaultClip);
            callback?.Invoke(model);
        };
        box.InitSceneBox(stage);
        LoadModel(look);
    }

    static void Show(SceneObject model, UISceneBox box, string place, bool isChangeRot, string clip)
    {
        model.SetActive(true);
        Instance.Get<DAnimatorControl>()!.AlloceAgent(model);
        Instance.Get<DAnimatorControl>()!.PlayAgent(model, DAnimatorControl.CustomState.Idle, clip);
        box.AddModel(model, place, isChangeRot);
    }

    public void DestoryUIModel(UISceneBox box, LoadModelEnum slot, bool destroyRoot) =>
        box.ClearModels(loadModelDic.Remove(slot) ? static model => EngineObject.Destroy(model) : null, destroyRoot);
}

public partial class CGameObject
{
    /// <summary>How it looks, for a figure of it in a panel. None for one without a figure.</summary>
    public AssemblerControl.AssembleRoleForCustom? GetAssemblerInfo()
    {
        if (mDataObject is null || RoleConfigData.GetTemplate(ReadInt("Sex"), ReadInt("Job")) is not { } role || AvatarData.GetTpl(role.Avatar) is not { } row)
            return null;
        ushort Or(string property, ushort usual) => (ushort)ReadInt(property) is not 0 and var own ? own : usual;
        return new()
        {
            boneId = row.Bone, faceId = row.Face, hairId = Or("Hair", row.Hair), clothId = Or("Cloth", row.Body),
            wingId = Or("Wing", row.Wing), weaponId = Or("Weapon", row.Weapon), falunId = Or("RebirthShowId", 0),
        };
    }
}
