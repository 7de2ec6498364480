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
        if (Input.GetKeyDown(Engine.Key.Tab))
            Instance.Get<LockTargetControl>()!.SwitchLockTarget(_role, Skill.SkillTargetType.Enemy);
    }

    /// <summary>As if the player touched the button: held long it shows what the skill reaches.</summary>
    static void Press(CustomKeyCode key)
    {
        if (Instance.Get<VirtualKeyControl>()!.GetGoByKeyCode(key) is not { activeInHierarchy: true } button)
            return;
        if (button.Get<SkillJoystick>() is { } stick)
            stick.Press();
        else
            button.Get<Button>()?.onClick.Raise();
    }

    static void Release(CustomKeyCode key) => Instance.Get<VirtualKeyControl>()!.GetGoByKeyCode(key).Alive()?.Get<SkillJoystick>()?.Release();
}
