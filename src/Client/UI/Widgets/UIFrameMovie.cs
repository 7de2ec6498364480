namespace Vela.Client;

/// <summary>A row of elements that swell one after another.</summary>
public class UIFrameMovie : Script
{
    const float Swell = 1.2f, Seconds = .2f;

    readonly Action _onward;
    int _next;

    public UIFrameMovie() => _onward = () => Play(_next);

    [Authored] public Transform?[] elements { get; set; } = [];

    public void Play()
    {
        Stop();
        Play(0);
    }

    public void Play(int index)
    {
        if (index >= elements.Length)
            index = 0;
        _next = index + 1;
        if (elements.Length > 0 && elements[index].Alive() is { } element)
            element.ScaleTo(Swell, Seconds).Loops(2, swing: true).OnEnd(_onward);
    }

    public void Stop()
    {
        foreach (var element in elements)
            if (element != null)
            {
                Tween.KillAll(element);
                element.localScale = Vector3.One;
            }
    }

    protected override void Destroyed() => Stop();
}

/// <summary>Tells when an animation of the interface is over, which calls it by name.</summary>
public class UIFrameEvent : Script
{
    public Action? UIAniOverAntion { get; set; }

    [Operation] public void OnUIAniOver() => UIAniOverAntion?.Invoke();
}
