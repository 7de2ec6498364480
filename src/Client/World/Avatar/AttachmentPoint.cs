/*
 * Finds the place on a model where a thing hangs by turning a slot into the fixed name of a child.
 * Attach asks GetSlotTrans for that place and hangs the thing there, so both follow the one table
 * in NameOf.
 */
namespace Vela.Client;

/// <summary>Places on a model where things hang: children with fixed names.</summary>
public static class AttachmentPoint
{
    public enum Slot
    {
        None, LeftWeaponBack, RightWeaponBack, Wing, Mount, HurtEffect, LeftWeapon, RightWeapon, SelfBody,
        /// <summary>The model itself.</summary>
        FBX,
        HUD, HurtText, MountOther, Falun,
    }

    public const string LeftWeaponBackPoint = "back01", RightWeaponBackPoint = "back02", WingPoint = "back03", MountPoint = "back04", HurtEffectPoint = "eff_hurt",
        LeftWeaponPoint = "weapon01", RightWeaponPoint = "weapon02", SelfBodyPoint = "Bip001", HUDPoint = "HUD", HurtTextPoint = "HurtText",
        MountOtherPoint = "back05", FalunPoint = "back06";

    /// <summary>
    /// A slot without a name of its own gives null, which GetSlotTrans takes to mean the model
    /// itself: LeftWeapon gives "weapon01", FBX gives null.
    /// </summary>
    static string? NameOf(Slot slot) => slot switch
    {
        Slot.LeftWeaponBack => LeftWeaponBackPoint,
        Slot.RightWeaponBack => RightWeaponBackPoint,
        Slot.Wing => WingPoint,
        Slot.Mount => MountPoint,
        Slot.HurtEffect => HurtEffectPoint,
        Slot.LeftWeapon => LeftWeaponPoint,
        Slot.RightWeapon => RightWeaponPoint,
        Slot.SelfBody => SelfBodyPoint,
        Slot.HUD => HUDPoint,
        Slot.HurtText => HurtTextPoint,
        Slot.MountOther => MountOtherPoint,
        Slot.Falun => FalunPoint,
        _ => null,
    };

    public static SceneObject? GetSlotTrans(SceneObject? obj, Slot slotType)
    {
        // None must be caught here, since NameOf answers null for it as for FBX and the thing
        // would hang on the model.
        if (obj == null || slotType == Slot.None)
            return null;
        return NameOf(slotType) is { } name ? obj.FindChild(name) : obj;
    }

    /// <summary>Hangs something on a model, in its middle and unturned.</summary>
    public static bool Attach(SceneObject? go, SceneObject? parent, Slot type)
    {
        // Nothing is moved when the thing, the model or the place is missing.
        if (go == null || GetSlotTrans(parent, type) is not { } point)
            return false;
        go.transform.AttachTo(point.transform);
        return true;
    }
}
