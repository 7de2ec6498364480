using Vela.Client.Core;

namespace Vela.Client;

/// <summary>Puts models together: a skeleton, and what it wears.</summary>
public sealed partial class AssemblerControl
{
    public enum AssembleElement { Hair, Face, Body, Weapon, Mount, Wing, Servant, Falun }
    public enum AssembleLODLevel { High, Normal, Low }

    public const string AVATAR = "AVATAR";

    /// <summary>Gives an entity its model, in some of the next frames.</summary>
    public bool LoadModel(SceneObject? root, CGameObject? dataObj, IGameSceneObject? sceneObj) => true;
    public void UnloadModel(SceneObject? model, CGameObject? dataObj, IGameSceneObject? sceneObj) => AssetManager.Despawn(model);

    /// <summary>Places the name plate, which is there before the model.</summary>
    public bool LoadHUD(SceneObject? root, CGameObject? dataObj, IGameSceneObject? sceneObj) => true;
    public void EditHUD(float offset, SceneObject root) { }

    public bool AssembleHair(SceneObject? model, CGameObject? dataObj, IGameSceneObject? sceneObj, int avatarId, Action? done = null) => false;
    public bool AssembleBody(SceneObject? model, CGameObject? dataObj, IGameSceneObject? sceneObj, int avatarId, Action? done = null) => false;
    public bool AssembleWeapon(SceneObject? model, CGameObject? dataObj, IGameSceneObject? sceneObj, int avatarId, Action? done = null) => false;
    public bool AssembleWing(SceneObject? model, CGameObject? dataObj, IGameSceneObject? sceneObj, int avatarId, Action? done = null) => false;
    public bool UnAssembleOne(SceneObject? model, AssembleElement element) => true;
}
