namespace Vela.Client;

public sealed partial class RoleControl // the keys of a keyboard
{
    /// <summary>The number keys are the keys of the main screen as these count: 1 attacks.</summary>
    const CustomKeyCode FirstKey = CustomKeyCode.Attack, LastKey = CustomKeyCode.Jade;

    /// <summary>By which the role rises or sinks.</summary>
    Engine.Key? _lifting;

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
        var isInSight = GuidePanel.Allows(null) && !UIManager.IsMainPanelCovered;
        TakeRising(Engine.Key.Space, CRoleObject.FlyDirType.Up, isInSight);
        TakeRising(Engine.Key.C, CRoleObject.FlyDirType.Down, isInSight);
        if (isInSight && Input.GetKeyDown(Engine.Key.Tab))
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

    /// <summary>Ends with the key, or when something comes before the role.</summary>
    void TakeRising(Engine.Key key, CRoleObject.FlyDirType way, bool isInSight)
    {
        var lifts = isInSight && Input.GetKey(key);
        if (!lifts && _lifting != key)
            return;
        _lifting = lifts ? key : null;
        if (_role is { IsInFly: true } role)
            role.OnFlyUpOrDown(lifts ? way : CRoleObject.FlyDirType.Flow);
    }

    /// <summary>As if the player touched the button, where that can be touched: held long it shows what the skill reaches.</summary>
    static void Press(CustomKeyCode key)
    {
        if (ObjectManager.mRole is { IsInFly: true } && GuidePanel.Allows(null) && !UIManager.IsScreenTaken)
        {
            SystemText.ShowNoneSystemText(VirtualKeyControl.Flies, null); // the air has other buttons in their place
            return;
        }
        if (Instance.Get<VirtualKeyControl>()!.GetGoByKeyCode(key) is not { activeInHierarchy: true } button || !GuidePanel.Allows(button) || !CloseKey.IsInReach(button.transform))
            return;
        if (button.Get<SkillJoystick>() is { } stick)
            stick.Press();
        else
            button.Get<Button>()?.onClick.Raise();
    }

    static void Release(CustomKeyCode key) => Instance.Get<VirtualKeyControl>()!.GetGoByKeyCode(key).Alive()?.Get<SkillJoystick>()?.Release();
}
