/*
 * Loads and removes the models that accompany an entity: its mount, the servant who shares the
 * mount, and the two guards of the own role. Each load goes through Spawn, which answers later, so
 * each callback first checks that its model is still wanted and otherwise despawns it. Mounts and
 * servants check this with a ticket, guards by comparing their id. On a mount that carries two,
 * LoadMountModel goes on to LoadServantModel, and UnloadMountModel takes the servant away with the
 * mount.
 */
namespace Vela.Client;

public sealed partial class AssemblerControl // models beside the entity's own: mounts, who rides along, guards
{
    // Mounts

    /// <summary>Brings the mount that the server names, and puts the entity on it.</summary>
    public bool LoadMountModel(SceneObject? root, CGameObject? dataObj, IGameSceneObject? sceneObj)
    {
        // True also comes back when there is nothing to load: no id above 0, or no ticket from the
        // outfit. It doesn't mean that a mount is coming.
        if (root == null || dataObj is null || sceneObj is null || GetPropValue("RideAvatar", sceneObj) is not (> 0 and var id) ||
            dataObj.outfit.Ask(AssembleElement.Mount, id) is not { } ticket)
            return true;
        // If no model can be had, TryAgain gets the same ticket and RideAgain as the way to repeat
        // the request.
        Spawn(id, () => TryAgain(dataObj, AssembleElement.Mount, ticket, static o => o.RideAgain()), mount =>
        {
            // It may have got off, changed its mount or gone meanwhile.
            if (root == null || dataObj.mFBX == null || dataObj.mDataObject is not { } data || !ticket.Take())
            {
                AssetManager.Despawn(mount);
                return;
            }
            // The old mount goes first, because removing it seats the figure back on the root and
            // takes the servant away. Done after the next step, it would pull the figure off the
            // new mount.
            UnloadMountModel(dataObj.mMount, dataObj, data);
            Seat(dataObj.mFBX, mount, AttachmentPoint.Slot.Mount);
            // The mount takes the slot in which the figure stood, so the chain is now root, mount,
            // figure.
            AttachmentPoint.Attach(mount, root, AttachmentPoint.Slot.FBX);
            dataObj.OnMountReady(mount);
            // Comes after OnMountReady, since a servant is accepted only while dataObj.mMount is
            // this very mount.
            if (MountConfigData.GetTpl(id) is { CarriesTwo: true })
                LoadServantModel(mount, dataObj, data);
        });
        return true;
    }

    /// <summary>Sets the entity on its feet and takes the mount away, with who rode along.</summary>
    public void UnloadMountModel(SceneObject? mount, CGameObject? dataObj, IGameSceneObject? sceneObj)
    {
        if (mount == null)
            return;
        // With the root gone there is nowhere to put the figure, but the mount and the servant are
        // still removed below.
        if (dataObj?.mDynamicUnit?.ins.Alive() is { } root)
        {
            Seat(dataObj.mFBX, root, AttachmentPoint.Slot.FBX);
            if (AvatarData.GetTpl(dataObj.avatarId) is { } avatar)
                EditHUD(avatar.Hud, root);
            else
                LogHelper.ErrorFormat("[UnloadMountModel] is faild, avatar data is null, avatar Id : {0}", dataObj.avatarId);
        }
        MaterialLayers.Clear(mount);
        // The servant hangs on the mount, so it is despawned before the mount is.
        UnloadServantModel(dataObj);
        AssetManager.Despawn(mount);
    }

    /// <summary>Moves a figure, which keeps its size.</summary>
    static void Seat(SceneObject? figure, SceneObject place, AttachmentPoint.Slot slot)
    {
        if (figure.Alive()?.transform is not { } body)
            return;
        // Read before attaching and written back after, so a figure with a local scale of 1.2
        // keeps 1.2 whatever Attach does to it.
        var size = body.localScale;
        AttachmentPoint.Attach(figure, place, slot);
        body.localScale = size;
    }

    // Who rides along

    /// <summary>Sets the servant that the server names on a mount.</summary>
    public bool LoadServantModel(SceneObject? root, CGameObject? dataObj, IGameSceneObject? sceneObj)
    {
        if (root == null || dataObj is null || sceneObj is null || GetPropValue("ServantAvatar", sceneObj) is not (> 0 and var id))
            return true;
        // A newer request replaces the ticket, so the answer to an older one fails at Take and its
        // model is despawned.
        var ticket = Ticket.Renew(ref dataObj.servantComing);
        Spawn(id, null, servant =>
        {
            // The mount may have been changed while the servant was loading; he belongs only on
            // the one he was asked for.
            if (root == null || dataObj.mMount != root || !ticket.Take())
            {
                AssetManager.Despawn(servant);
                return;
            }
            // Has to follow Take, because it closes servantComing, which may be the ticket of this
            // same request.
            UnloadServantModel(dataObj);
            AttachmentPoint.Attach(servant, root, AttachmentPoint.Slot.MountOther);
            Animators.PlayAgent(servant, DAnimatorControl.CustomState.Idle,
                MountConfigData.GetSpecAni(dataObj.mountId, id) ?? AnimDefine.AC_IDLE_MOUNT);
            dataObj.OnServantReady(servant);
        });
        return true;
    }

    public void UnloadServantModel(CGameObject? dataObj)
    {
        // Comes before the check for a present servant, so that one who is still loading is called
        // off as well.
        dataObj?.servantComing?.Close();
        if (dataObj?.mServant.Alive() is not { } servant)
            return;
        AssetManager.Despawn(servant);
        dataObj.mServant = null;
        dataObj.ShowWings();
    }

    // Guards of the own role, which places them itself

    public bool LoadLeftGuardModel(CGameObject? dataObj, Action<SceneObject>? callback) =>
        dataObj is CRoleObject role && LoadGuard(role, left: true, callback);

    public bool LoadRightGuardModel(CGameObject? dataObj, Action<SceneObject>? callback) =>
        dataObj is CRoleObject role && LoadGuard(role, left: false, callback);

    /// <summary>
    /// False means an unknown guard. True means only that loading has begun: the callback doesn't
    /// run if the model is missing or no longer wanted.
    /// </summary>
    bool LoadGuard(CRoleObject role, bool left, Action<SceneObject>? callback)
    {
        // Reads the id afresh at each call. If guard 7 was asked for and the role has 9 when the
        // model arrives, 9 is not 7 and the model is despawned.
        int Wanted() => left ? role.leftGuardId : role.rightGuardId;
        var id = Wanted();
        if (GuardData.GetTpl(id.ToString()) is not { } row)
            return false;
        Spawn((ushort)row.AvatarID, null, guard =>
        {
            if (ObjectManager.mRole != role || Wanted() != id)
            {
                UnloadGuardModel(guard);
                return;
            }
            // Two loads of the same id can both pass the check above, so the guard already there
            // is removed before the new one is handed over.
            UnloadGuardModel(left ? role.leftGuardIns : role.rightGuardIns);
            if (left)
                role.OnLeftGuardReady(guard);
            else
                role.OnRightGuardReady(guard);
            callback?.Invoke(guard);
        });
        return true;
    }

    public void UnloadGuardModel(SceneObject? guard) => AssetManager.Despawn(guard);

    /// <summary>
    /// Loads the model of an avatar and hands it to arrived, which then owns it and must keep or
    /// despawn it. If none comes, missing is called instead, where given.
    /// </summary>
    static void Spawn(ushort id, Action? missing, Action<SceneObject> arrived)
    {
        var path = UtilTools.GetResourceAssetPath(id);
        AssetManager.SpawnAsync(path, path, args =>
        {
            var model = args?[0] as SceneObject;
            if (model == null)
            {
                missing?.Invoke();
                return;
            }
            model.SetActive(true);
            // Done before arrived is called, since callbacks may play an animation on the model at
            // once.
            Animators.AlloceAgent(model);
            arrived(model);
        });
    }
}
