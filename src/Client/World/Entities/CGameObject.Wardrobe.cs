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
        if (mDynamicUnit is null)
            return;
        if (ReadInt("Wing") != 0 || mWing == null)
        {
            Assembler.AssembleWing(mFBX, this, mDataObject, 0);
            return;
        }
        wingId = 0;
        Assembler.UnAssembleOne(mFBX, AssemblerControl.AssembleElement.Wing);
        mWing = null;
    }

    /// <summary>The wheel that shows how often a role was reborn.</summary>
    protected virtual void OnPropFalunShowUpdate(string name) { }

    /// <summary>In another skin it has no model of its own; the body asks for one again afterwards.</summary>
    void OnPropChangeSkinChange(string name)
    {
        if (ReadInt("ChangeSkin") == 1)
            DeleteObjModel();
    }

    protected virtual void OnPropTaskResourceChange(string name)
    {
        var before = mstrTaskResource;
        Read("TaskResource", ref mstrTaskResource);
        if (before.Length == 0 && mstrTaskResource.Length == 0)
            return;
        DeleteObjModel();
        if (mDynamicUnit?.ins.Alive() is { } root)
            Assembler.LoadModel(root, this, mDataObject);
    }

    protected virtual void OnPropRideChange(string name)
    {
        if (mDataObject is null || !_mMountReady)
            return;
        mIsOnMount = ReadInt("RideAvatar") != 0;
    }

    protected virtual void OnPropMotionStateChange(string name)
    {
        if (mDynamicUnit is not { } body)
            return;
        var flewBefore = motionState == Flying;
        Read("WingMotionState", ref motionState);
        if (motionState == Flying)
        {
            body.ChangeYMoveControl(flewBefore ? YMoveStage.Fly : YMoveStage.Jump);
            MoveState(mMoveState, force: false);
            if (!flewBefore)
                JumpStartState();
            OnWeaponState(false);
        }
        else
        {
            body.ChangeYMoveControl(flewBefore ? YMoveStage.Dwon : YMoveStage.Normal);
            MoveState(mMoveState, force: false);
            if (flewBefore)
                LandStartState();
            OnWeaponState(IsInFight);
        }
        if (AvatarData.GetTpl(avatarId) is { } avatar && body.ins.Alive() is { } root)
            Assembler.EditHUD(motionState == Flying ? avatar.Hud3 : avatar.Hud, root);
    }
}
