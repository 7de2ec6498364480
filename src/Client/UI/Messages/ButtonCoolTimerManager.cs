namespace Vela.Client;

/// <summary>
/// Keeps a player from pressing a control again too soon: act only when <see cref="Click(SceneObject, float)"/> allows it.
/// A button can't be pressed meanwhile.
/// </summary>
public sealed class ButtonCoolTimerManager
{
    static int _count;

    readonly string _timer = $"ButtonCoolTimerManager{++_count}"; // each owner has its own
    /// <summary>Controls and the second at which they are free again.</summary>
    readonly List<(EngineObject Control, double Until)> _cooling = [];

    public void Init() => TimerManager.AddTimerRepeat(_timer, 0, _ => Update());

    public bool Click(SceneObject? go, float cool) => Begin(go, cool);

    public bool Click(Button? button, float cool)
    {
        if (!Begin(button, cool))
            return false;
        button!.interactable = false;
        return true;
    }

    bool Begin(EngineObject? control, float cool)
    {
        if (control == null || _cooling.Exists(c => c.Control == control))
            return false;
        _cooling.Add((control, Clock.RealTime + cool));
        return true;
    }

    void Update()
    {
        for (var i = _cooling.Count - 1; i >= 0; i--)
            if (_cooling[i].Control == null || _cooling[i].Until <= Clock.RealTime)
                Free(i);
    }

    void Free(int index)
    {
        if (_cooling[index].Control.Alive() is Button button)
            button.interactable = true;
        _cooling.RemoveAt(index);
    }

    /// <summary>Frees a control with the next frame.</summary>
    public void RemoveButtonCD(SceneObject go)
    {
        var at = _cooling.FindIndex(c => c.Control == go);
        if (at >= 0)
            _cooling[at] = (go, 0);
    }

    public void ClearAllCoolTimer()
    {
        while (_cooling.Count > 0)
            Free(_cooling.Count - 1);
    }

    public void Clear()
    {
        ClearAllCoolTimer();
        TimerManager.Destroy(_timer);
    }
}
