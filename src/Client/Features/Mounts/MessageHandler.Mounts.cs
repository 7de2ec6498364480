namespace Vela.Client;

/// <summary>What the server is asked for, and answers by the role's property.</summary>
public enum MotionState { Walk, Flight }

public static partial class MessageHandler // mounts and wings
{
    public static bool OnChangeMotionState(MotionState state) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_WING, [(int)C2S_Wing_Sub_Msg.WING_C2S_MOTION_STATE, (int)state]);

    /// <summary>Rides another mount that the role has, or shows another figure of those who come along.</summary>
    public static bool OnElementChangeForm(int skinID)
    {
        const int changeForm = 3;
        if (ObjectManager.mRole is { IsOnMount: true } && MountConfigData.GetTpl(skinID) is { } mount) // who walks is looked at as before
            Instance.Get<FirstPersonCameraControl>()?.SetCameraLookAt(init: false, UtilTools.ParseVector3(mount.sOffsetVec));
        return GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_ELEMENT, [changeForm, skinID]);
    }
}
