namespace Vela.Client;

public sealed partial class AssemblerControl // figures that are no entities, such as those of the screens before the world
{
    /// <summary>How a figure looks: numbers of resources, 0 for none.</summary>
    public sealed class AssembleRoleForCustom
    {
        public ushort boneId, hairId, faceId, clothId, weaponId, wingId, falunId;
        public float scale = 1;
        public AssembleLODLevel lodLevel;
        /// <summary>Gets the figure once it wears everything.</summary>
        public Action<SceneObject>? callback;

        /// <summary>As a row of the avatars has it.</summary>
        public void SetData(AvatarTpl? row)
        {
            if (row is null)
                return;
            (boneId, hairId, faceId, clothId) = (row.Bone, row.Hair, row.Face, row.Body);
            (weaponId, wingId, scale) = (row.Weapon, row.Wing, row.Scale);
        }
    }

    /// <summary>Puts a figure together in some of the next frames.</summary>
    public bool LoadModel(AssembleRoleForCustom? data)
    {
        if (data is null)
            return false;
        var path = UtilTools.GetResourceAssetPath(data.boneId);
        return AssetManager.SpawnAsync(path, path, args =>
        {
            if (args is not [SceneObject model])
                return;
            Instance.Get<DAnimatorControl>()!.AlloceAgent(model);
            if (data.scale is not (0 or 1))
                model.transform.localScale = new(data.scale);
            model.SetActive(true);
            Request(model,
            [
                (AssembleElement.Hair, data.hairId), (AssembleElement.Face, data.faceId), (AssembleElement.Body, data.clothId),
                (AssembleElement.Weapon, data.weaponId), (AssembleElement.Wing, data.wingId), (AssembleElement.Falun, data.falunId),
            ], (int)data.lodLevel, _ =>
            {
                if (model != null)
                    data.callback?.Invoke(model);
            });
        });
    }

    public void UnloadModel(SceneObject? model) => UnloadModel(model, null, null);
}
