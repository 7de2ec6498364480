namespace Vela.Client;

/// <summary>
/// The base of all logic on the interface: panels, their parts and items. It wires controls the way the whole game does:
/// with their sound and movement, and with an error line for what the layout lacks.
/// </summary>
public abstract partial class UIBase : Script, IPointerDown, IPointerUp, IPointerClick, IPointerExit, IDeselect
{
    public enum ButtonAniType { none, shake }

    const int ButtonSound = 4;
    const float PressScale = 1.1f, PressSeconds = .1f;
    /// <summary>After a click that asked the server for something: a double click must not pay twice.</summary>
    const float ShortestRest = .5f, LongestRest = 3;
    /// <summary>A cool time for buttons that are hit in a fight, as fast as one can.</summary>
    protected const float NoRest = -1;

    static int _coolButtons; // names the timers

    /// <summary>Whoever plays; none before the world and after leaving it.</summary>
    protected static CRoleObject? Role => ObjectManager.mRole;

    /// <summary>The children that the layout names.</summary>
    protected UICommonBind Names => field.Alive() ?? (field = Get<UICommonBind>()!);

    protected T Child<T>(string name) where T : class => Names.Get<T>(name)!;
    protected SceneObject Child(string name) => Child<SceneObject>(name);
    protected void Write(string child, string text) => Child<Text>(child).text = text;
    protected void Show(string child, bool shown) => Child(child).SetActive(shown);
    /// <summary>None where the layout does without it.</summary>
    protected T? ChildIfAny<T>(string name) where T : class => Names.Alive()?.Get<T>(name, optional: true);
    protected SceneObject? ChildIfAny(string name) => ChildIfAny<SceneObject>(name);

    /// <summary>A child by its path, below this or any child.</summary>
    protected T ChildAt<T>(string path) where T : class => sceneObject.FindChild<T>(path)!;
    protected SceneObject ChildAt(string path) => sceneObject.FindChild(path)!;
    protected void WriteAt(string path, string text) => ChildAt<Text>(path).text = text;

    public virtual void OnPointerDown(PointerEvent e) { }
    public virtual void OnPointerUp(PointerEvent e) { }
    public virtual void OnPointerClick(PointerEvent e) { }
    public virtual void OnPointerExit(PointerEvent e) { }
    public virtual void OnDeselect() { }
    public virtual void OnCancel() { }

    void IPointerDown.PointerDown(PointerEvent e) => OnPointerDown(e);
    void IPointerUp.PointerUp(PointerEvent e) => OnPointerUp(e);
    void IPointerClick.PointerClick(PointerEvent e) => OnPointerClick(e);
    void IPointerExit.PointerExit(PointerEvent e) => OnPointerExit(e);
    void IDeselect.Deselect() => OnDeselect();

    /// <summary>A press now is meant for this, and not for what lay there a moment ago.</summary>
    public virtual bool TakesPress => true;

    /// <summary>
    /// On a click the button sounds, then acts, then moves. With a cool time it takes the next click only so many seconds later.
    /// After a click that has asked the server for something it rests in any case, until the answer can be seen.
    /// </summary>
    /// <param name="rest">So many seconds at least in which a second click isn't meant, unless the player presses something else in between. For buttons that do the same with whatever is chosen.</param>
    public void BindButton(Button? btn_component, Action? action, ButtonAniType type = ButtonAniType.shake, bool isClear = true, float coolTime = 0, int soundIndex = ButtonSound, float rest = 0)
    {
        if (btn_component == null)
            return;
        if (isClear)
            btn_component.onClick.Clear();
        var isMeant = false; // what it does may ask something new
        btn_component.onClick.Add(() =>
        {
            isMeant = TakesPress;
            if (isMeant)
                SoundControl.PlayUIAudio(soundIndex);
        });
        btn_component.onClick.Add(() =>
        {
            if (!isMeant)
                return;
            var asked = GameCommand.Asked;
            action?.Invoke();
            if (btn_component == null || coolTime == NoRest)
                return;
            btn_component.Rest(GameCommand.Asked != asked ? Math.Max(rest, AnswerSeconds) : rest);
            if (coolTime == 0)
                return;
            btn_component.isResting = true;
            TimerManager.AddDelayTimer($"CoolButton_{++_coolButtons}", coolTime, CoolButtonHandlerArgs, [btn_component]);
        });
        btn_component.onClick.Add(() =>
        {
            if (isMeant)
                ScaleButton(btn_component, type);
        });
    }

    /// <summary>How long an answer takes on this line until it is seen.</summary>
    static float AnswerSeconds => Math.Clamp(ShortestRest / 2 + GameCommand.LineSeconds, ShortestRest, LongestRest);

    /// <summary>A button to press and hold. Its plain clicks are cleared; binding it twice doubles the rest.</summary>
    public void BindButton(UIButton? btn_component, Action? downAction, Action? upAction, Action? pressAction, bool isClear = true, int soundIndex = ButtonSound)
    {
        if (btn_component == null)
            return;
        btn_component.onClick.Clear();
        btn_component.onClickDown.Add(() => SoundControl.PlayUIAudio(soundIndex));
        if (downAction is not null)
            btn_component.onClickDown.Add(downAction);
        btn_component.onClickDown.Add(() => btn_component.transform.ScaleTo(PressScale, PressSeconds));
        if (upAction is not null)
            btn_component.onClickUp.Add(upAction);
        btn_component.onClickUp.Add(() =>
        {
            Tween.KillAll(btn_component.transform);
            btn_component.transform.localScale = Vector3.One;
        });
        if (pressAction is not null)
            btn_component.onPress.Add(pressAction);
    }

    /// <summary>By the name of the child, or its path. Unlike the other forms it keeps earlier listeners.</summary>
    public void BindButton(string name, Action? action, ButtonAniType aniType = ButtonAniType.shake, bool isPath = false, bool isClear = false, int soundIndex = ButtonSound) =>
        BindButton(Find<Button>(name, isPath), action, aniType, isClear, 0, soundIndex);

    public void ScaleButton(Button? btn, ButtonAniType type)
    {
        if (btn == null || type == ButtonAniType.none)
            return;
        var place = btn.transform;
        Tween.KillAll(place);
        place.ScaleTo(PressScale, PressSeconds).OnEnd(() => place.ScaleTo(1, PressSeconds));
    }

    /// <summary>The cool time of a button is over.</summary>
    public void CoolButtonHandlerArgs(Args? args)
    {
        if (args is [Button button] && button.IsAlive())
            button.isResting = false;
    }

    public void BindToggle(Toggle? component, Action<bool> action, bool isClear = true) => Listen(component.Alive()?.onValueChanged, action, isClear);
    public void BindUIToggle(UIToggle? component, Action<bool> action, bool isClear = true) => Listen(component.Alive()?.onValueChanged, action, isClear);

    /// <summary>The handler may refuse to let it be switched on; none takes an earlier one away.</summary>
    public void BindToggle(UIToggle? component, Action<bool> action, bool isClear = true, UIToggle.OnValueChangeHandler? handler = null)
    {
        if (component == null)
            return;
        Listen(component.onValueChanged, action, isClear);
        component.onValueChangeHandler = handler;
    }

    public void BindToggle(string name, Action<bool> action) => Listen(Find<Toggle>(name)?.onValueChanged, action, isClear: false);
    public void BindUIToggle(string name, Action<bool> action) => Listen(Find<UIToggle>(name)?.onValueChanged, action, isClear: false);

    public void BindSlider(Slider? component, float val)
    {
        if (component.Alive() is { } slider)
            slider.value = val;
    }

    public void BindSlider(Slider? slider, Action<float> action)
    {
        if (slider == null)
            LogHelper.Error($"cannot bind a missing slider in window {name}");
        else
            slider.onValueChanged.Add(action);
    }

    public void BindSlider(string name, float val) => BindSlider(Find<Slider>(name), val);

    public void BindSlider(string name, Action<float> action)
    {
        if (Find<Slider>(name) is { } slider)
            BindSlider(slider, action);
    }

    static void Listen<T>(Signal<T>? signal, Action<T> action, bool isClear)
    {
        if (isClear)
            signal?.Clear();
        signal?.Add(action);
    }

    /// <summary>A key of the common texts, or a finished text.</summary>
    public void BindText(Text? txt_component, string text)
    {
        if (txt_component.Alive() is { } shown)
            shown.text = GetStringOrText(text);
    }

    public void BindText(string name, string text, bool isPath = false) => BindText(Find<Text>(name, isPath), text);

    public Button? GetButton(string name) => Find<Button>(name);
    public Text? GetText(string name) => Find<Text>(name);
    public ButtonGroup GetButtonGroup(string btnname, string textname) => new(GetButton(btnname), GetText(textname));

    /// <summary>A child by its name or path, and its control. A missing one is an error line.</summary>
    T? Find<T>(string childName, bool isPath = false) where T : class
    {
        var child = isPath || childName.Contains('/') ? sceneObject.FindChild(childName) : sceneObject.FindRecursively(childName);
        if (child is null)
        {
            LogHelper.ErrorFormat("cannot find child {0} in window {1}", childName, name);
            return null;
        }
        var found = child.Get<T>();
        if (found is null)
            LogHelper.ErrorFormat("cannot find {0} component for child {1}", typeof(T).Name, childName);
        return found;
    }
}

/// <summary>A button and what is written on it.</summary>
public readonly record struct ButtonGroup(Button? button, Text? text);
