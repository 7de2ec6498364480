namespace Vela.Client;

public sealed partial class RoleControl // the keys of a keyboard
{
    /// <summary>The number keys are the keys of the main screen as these count: 1 attacks.</summary>
    const CustomKeyCode FirstKey = CustomKeyCode.Attack, LastKey = CustomKeyCode.Jade;

    void TakeKeys()
    {
        for (var key = FirstKey; key <= LastKey; key++)
        {
            var digit = Engine.Key.D0 + (int)key;
            if (Input.GetKeyDown(digit))
                Press(key);
            if (Input.GetKeyUp(digit))
                Release(key);
        }
        if (_role?.mPlayerMainPanel.Alive() is { } main)
        {
            if (Asks(Engine.Key.R, main.rideButton))
                main.OnClickRideBtn();
            if (Asks(Engine.Key.F, main.flyButton))
                main.OnClickWildFlyBtn();
            if (Asks(Engine.Key.B, main.btnBag, Close<RoleInfoPanel>))
                main.btnBag!.onClick.Raise();
            if (Asks(Engine.Key.M, main.mapButton, Close<MapPanel>))
                main.mapButton!.onClick.Raise();
        }
        if (!GuidePanel.Allows(null))
            return;
        TakeRising(Engine.Key.Space, CRoleObject.FlyDirType.Up);
        TakeRising(Engine.Key.C, CRoleObject.FlyDirType.Down);
        if (Input.GetKeyDown(Engine.Key.Tab))
            Instance.Get<LockTargetControl>()!.SwitchLockTarget(_role, Vela.Skill.SkillTargetType.Enemy);
    }

    /// <summary>A key does what its button does, also while the guide lets nothing else be pressed.</summary>
    static bool Asks(Engine.Key key, Button? button, Func<bool>? closes = null) =>
        Input.GetKeyDown(key) && button.Alive() is { } shown && GuidePanel.Allows(shown.sceneObject) && closes?.Invoke() != true && !UIManager.IsScreenTaken;

    /// <summary>The key that has opened a panel closes it, too.</summary>
    static bool Close<T>() where T : PanelLogic
    {
        if (UIManager.GetPanelScript<T>() is not { isShowing: true } panel)
            return false;
        UIManager.HidePanel(panel);
        return true;
    }

    void TakeRising(Engine.Key key, CRoleObject.FlyDirType way)
    {
        if (_role is { IsInFly: true } role && (Input.GetKey(key) || Input.GetKeyUp(key)))
            role.OnFlyUpOrDown(Input.GetKeyUp(key) ? CRoleObject.FlyDirType.Flow : way);
    }

    /// <summary>As if the player touched the button: held long it shows what the skill reaches.</summary>
    static void Press(CustomKeyCode key)
    {
        if (ObjectManager.mRole is { IsInFly: true } && GuidePanel.Allows(null) && !UIManager.IsScreenTaken)
        {
            SystemText.ShowNoneSystemText(VirtualKeyControl.Flies, null); // the air has other buttons in their place
            return;
        }
        if (Instance.Get<VirtualKeyControl>()!.GetGoByKeyCode(key) is not { activeInHierarchy: true } button || !GuidePanel.Allows(button))
            return;
        if (button.Get<SkillJoystick>() is { } stick)
            stick.Press();
        else
            button.Get<Button>()?.onClick.Raise();
    }

    static void Release(CustomKeyCode key) => Instance.Get<VirtualKeyControl>()!.GetGoByKeyCode(key).Alive()?.Get<SkillJoystick>()?.Release();
}
