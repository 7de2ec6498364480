namespace Vela.Client;

public partial class CGameObject // clothes, weapons, wings, mounts and disguises that the server gives it
{
    const int Flying = 1;

    protected virtual void OnPropHairChange(string name)
    {
        var id = ReadInt("Hair");
        if (mDynamicUnit is null || id == hairId)
            return;
        // Without hair of its own it wears that of its job.
        var avatar = id == 0 ? RoleConfigData.GetTemplate(sex, job)?.Avatar : 0;
        if (avatar is { } row)
            Assembler.AssembleHair(mFBX, this, mDataObject, row);
    }

    protected virtual void OnPropClothChange(string name)
    {
        if (mDynamicUnit is not null && ReadInt("Cloth") != bodyId)
            Assembler.AssembleBody(mFBX, this, mDataObject, 0);
    }

    protected virtual void OnPropWeaponChange(string name)
    {
        if (mDynamicUnit is not null && ReadInt("Weapon") != weaponId)
            Assembler.AssembleWeapon(mFBX, this, mDataObject, 0);
    }

    protected virtual void OnPropWingChange(string name)
    {
        if (mDynamicUnit is null || mDataObject is not { } data)
            return;
        if (AssemblerControl.GetPropValue("Wing", data) != 0)
            Assembler.AssembleWing(mFBX, this, mDataObject, 0);
        else
        {
            TakeOff(AssemblerControl.AssembleElement.Wing);
            mWing = null;
        }
    }

    void TakeOff(AssemblerControl.AssembleElement part)
    {
        outfit.Forget(part);
        Assembler.UnAssembleOne(mFBX, part);
    }

    /// <summary>The wheel that shows how often a role was reborn.</summary>
    protected virtual void OnPropFalunShowUpdate(string name)
    {
        if (mDataObject is { } data && AssemblerControl.GetPropValue("RebirthShowId", data) != 0)
            Assembler.AssembleFalun(mFBX, this, mDataObject);
        else
        {
            TakeOff(AssemblerControl.AssembleElement.Falun);
            mFalun = null;
        }
    }

    /// <summary>In another skin it has no model of its own; the body asks for one again afterwards.</summary>
    void OnPropChangeSkinChange(string name)
    {
        if (ReadInt("ChangeSkin") == 1)
            DeleteObjModel();
    }

    /// <summary>Somebody sits behind the rider, or no more.</summary>
    protected void SeatServant()
    {
        if (!IsOnMount)
            return;
        if (ReadInt("ServantAvatar") == 0)
            Assembler.UnloadServantModel(this);
        else if (MountConfigData.GetTpl(mountId) is { CarriesTwo: true })
            Assembler.LoadServantModel(mMount, this, mDataObject);
    }

    protected virtual void OnPropTaskResourceChange(string name)
    {
        var before = mstrTaskResource;
        Read("TaskResource", ref mstrTaskResource);
        if (mstrTaskResource == before)
            return;
        DeleteObjModel();
        if (mDynamicUnit?.ins.Alive() is { } root)
            Assembler.LoadModel(root, this, mDataObject);
        ObjectManager.mRole?.PlayFootSound();
    }

    /// <summary>It mounts, changes its mount or gets off.</summary>
    protected virtual void OnPropRideChange(string name)
    {
        if (mDataObject is not { } data || !_mMountReady)
            return;
        var mount = ReadInt("RideAvatar");
        mIsOnMount = mount != 0;
        if (mDynamicUnit is not { } body || mount == mountId)
            return;
        if (mount == 0)
        {
            outfit.Forget(AssemblerControl.AssembleElement.Mount); // also while the mount is still on its way
            OnWeaponState(IsInFight);
            if (mMount == null)
                return;
            Assembler.UnloadMountModel(mMount, this, data);
            mMount = null;
            ShowInvisible(); // the rider's own model goes on as it was without a mount
            MoveState(mMoveState, force: true);
            return;
        }
        StopFreeAction();
        if (this is CRoleObject role && !role.CanMount())
        {
            role.DownMount(null);
            return;
        }
        OnWeaponState(false);
        Assembler.LoadMountModel(body.ins.Alive(), this, data);
    }

    /// <summary>Its mount couldn't be had.</summary>
    internal void RideAgain() => OnPropRideChange("");

    protected virtual void OnPropMotionStateChange(string name)
    {
        if (mDynamicUnit is not { } body)
            return;
        var flewBefore = motionState == Flying;
        Read("WingMotionState", ref motionState);
        if (motionState == Flying)
        {
            if (!flewBefore || !InJumpStage) // its model may come while it still rises
                body.ChangeYMoveControl(flewBefore ? YMoveStage.Fly : YMoveStage.Jump);
            MoveState(mMoveState, force: false);
            if (!flewBefore)
                JumpStartState();
            OnWeaponState(false);
        }
        else
        {
            if (flewBefore || !InDownStage) // its model may come while it still sinks
                body.ChangeYMoveControl(flewBefore ? YMoveStage.Dwon : YMoveStage.Normal);
            MoveState(mMoveState, force: false);
            if (flewBefore)
                LandStartState();
            OnWeaponState(IsInFight);
        }
        PlacePlate();
        ShowWings();
    }

    /// <summary>The name plate is higher over who flies or rides.</summary>
    internal void PlacePlate()
    {
        if (AvatarData.GetTpl(avatarId) is { } avatar && mDataObject is { } data && mDynamicUnit?.ins.Alive() is { } root)
            Assembler.EditHUD((motionState == Flying ? avatar.Hud3 : AssemblerControl.PlateHeight(this, data, avatar)) + (mMount == null ? 0 : MountConfigData.GetTpl(mountId)?.RideConfig ?? 0), root);
    }
}
