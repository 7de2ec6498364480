/*
 * Serves the buttons for riding and flying, and the keys that steer the role in the air. Ground
 * and air have different button objects, but BindRideButtons ties either pair to the same two
 * click handlers. SwitchRightBottom calls ShowFlyPart and HideFlyPart; the first binds the
 * steering keys and the second clears them again.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // mounting and flying, and what takes the place of the skills in the air
{
    /// <summary>
    /// Left passes it negated and right as it is, so both keys turn the camera by equal steps.
    /// </summary>
    const float TurnStep = 30;

    SceneObject flyPartForRightBottom => uiRightBottom.Get<SceneObject>("FlyPart")!;

    /// <summary>Those that show now: in the air there are others.</summary>
    internal Button? rideButton => uiRightBottom.Get<Button>(Role is { IsInFly: true } ? "Btn_MountFly" : "BtnRide");
    /// <summary>
    /// Looked up at each call, since taking off or landing changes the answer; a reference kept by
    /// the caller could point to the pair that is hidden.
    /// </summary>
    internal Button? flyButton => uiRightBottom.Get<Button>(Role is { IsInFly: true } ? "Btn_FlyOff" : "Btn_FlyOn");

    void BindRideButtons(string fly, string ride)
    {
        BindButton(uiRightBottom.Get<Button>(fly), OnClickWildFlyBtn);
        BindButton(uiRightBottom.Get<Button>(ride), OnClickRideBtn);
    }

    public void OnClickWildFlyBtn()
    {
        if (Role is { } role && role.CheckFuncActivity(CRoleObject.AFMFunction.AFM_WING_FUNCTION, showTip: true))
            role.OnClickFly();
    }

    public void OnClickRideBtn()
    {
        if (Role is { } role && role.CheckFuncActivity(CRoleObject.AFMFunction.AFM_RIDE, showTip: true))
            role.OnRideBtnClick();
    }

    partial void ShowFlyPart()
    {
        TakePhotoPanel.Alive()?.ShowFlyGroup(true);
        // The photo panel has been told by now, even if the part already shows. Returning here
        // keeps the keys from being bound a second time.
        if (flyPartForRightBottom.activeSelf)
            return;
        BindRideButtons("Btn_FlyOff", "Btn_MountFly");
        // Hidden without a tip if riding isn't available, and also while there is no role, since
        // null is not equal to true.
        uiRightBottom.Show("Btn_MountFly", Role?.CheckFuncActivity(CRoleObject.AFMFunction.AFM_RIDE, showTip: false) == true);
        BindRising("Btn_UP", CRoleObject.FlyDirType.Up);
        BindRising("Btn_DOWN", CRoleObject.FlyDirType.Down);
        BindTurning("Btn_LEFT", -TurnStep);
        BindTurning("Btn_RIGHT", TurnStep);
        flyPartForRightBottom.SetActive(true);
    }

    /// <summary>It is asked for again while the button is held: a role that comes to a stop forgets it.</summary>
    void BindRising(string button, CRoleObject.FlyDirType way) => BindButton(uiRightBottom.Get<UIButton>(button),
        null, static () => Role?.OnFlyUpOrDown(CRoleObject.FlyDirType.Flow), () => Role?.OnFlyUpOrDown(way));

    void BindTurning(string button, float step) => BindButton(uiRightBottom.Get<UIButton>(button),
        null, null, () => Instance.Get<FirstPersonCameraControl>()?.RotateCamera(step, 0));

    partial void HideFlyPart()
    {
        TakePhotoPanel.Alive()?.ShowFlyGroup(false);
        foreach (var name in (ReadOnlySpan<string>)["Btn_UP", "Btn_DOWN", "Btn_LEFT", "Btn_RIGHT"])
            if (uiRightBottom.Get<UIButton>(name) is { } button)
            {
                button.onClickDown.Clear();
                button.onClickUp.Clear();
                button.onPress.Clear();
                // A key may go away while it is held, so its size is put back to full for the next
                // flight.
                button.transform.localScale = Vector3.One;
            }
        flyPartForRightBottom.SetActive(false);
    }
}
