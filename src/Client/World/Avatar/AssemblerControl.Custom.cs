namespace Vela.Client;

public sealed partial class AssemblerControl // figures that are no entities, as on the screens before the world
{
    /// <summary>What a figure is made of. Numbers of resources, 0 for none.</summary>
    public sealed class AssembleRoleForCustom
    {
        public ushort boneId, hairId, faceId, clothId, weaponId, wingId;
        /// <summary>Gets the figure once it wears everything.</summary>
        public Action<SceneObject>? callback;
    }

    public bool LoadModel(AssembleRoleForCustom? data) => false;

    public void UnloadModel(SceneObject? model) => AssetManager.Despawn(model);
}
