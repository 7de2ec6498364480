namespace Vela.Client;

/// <summary>On the hand of a minute, whose level is the hours until it falls: it jumps with a tick, and rises for the last one.</summary>
public sealed class MinuteHand : Script
{
    const string Tick = "33702", Hum = "33706";
    const float Raised = 9, Tremor = .7f, TicksFor = .16f, Swing = 30;

    CGameObject? _npc;
    int _hours;
    float _jumped;

    [Authored] public SceneObject? hand { get; set; }
    /// <summary>Where it would fall, and where it will.</summary>
    [Authored] public SceneObject? lane { get; set; }
    [Authored] public SceneObject? due { get; set; }

    protected override void Enabled() => (_npc, _hours) = (null, 0); // it comes from a pool

    protected override void Frame()
    {
        _npc ??= ObjectManager.mObjects.Values.FirstOrDefault(o => o.mFBX == sceneObject);
        if (_npc is null || hand.Alive() is not { } pointer)
            return;
        if (_npc.mLevel != _hours)
            Jump(_npc.mLevel, pointer);
        if (_hours == 0)
            return;
        // Hands go a little too far, and back
        var since = Clock.Time - _jumped;
        var behind = since < TicksFor ? -Swing * MathF.Cos(since / TicksFor * MathF.PI * 1.5f) * (1 - since / TicksFor) : 0;
        pointer.transform.localEulerAngles = _hours > 1 ? new(0, behind, 0) : new(-Raised - Tremor * MathF.Sin(Clock.Time * 50), behind, Tremor * MathF.Sin(Clock.Time * 41));
    }

    void Jump(int hours, SceneObject pointer)
    {
        (_hours, _jumped) = (hours, Clock.Time);
        pointer.SetActive(hours > 0);
        lane.Alive()?.SetActive(hours > 1);
        due.Alive()?.SetActive(hours == 1);
        if (hours > 0)
            SoundControl.PlayObjectAudio(sceneObject, hours == 1 ? Hum : Tick, bCGAudio: false);
    }
}
