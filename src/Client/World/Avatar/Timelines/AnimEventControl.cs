/*
 * Plays authored events beside an object or an animation state, by handing their lists to an
 * AnimEvents timeline and feeding it the time of each frame. AnimEventControl builds a new
 * timeline whenever it is enabled and drops it when disabled. StateAnimEventControl builds one at
 * the first entry whose clip fits, and from then on only rewinds it between visits. Both fill it
 * through Add before they call Play.
 */
namespace Vela.Client;

/// <summary>Has things happen to its object at their times, for as long as the object shows.</summary>
public sealed class AnimEventControl : Script
{
    AnimEvents? events;

    [Authored] public float speed { get; set; } = 1;
    [Authored] public bool isLoop { get; set; }
    /// <summary>Seconds.</summary>
    [Authored] public float totalTime { get; set; } = 1;
    /// <summary>
    /// Measures only the length of a pass, since events go by seconds: 1.5 s make 45 frames at 30
    /// and 90 at 60, and last equally long.
    /// </summary>
    [Authored] public int frameRate { get; set; } = 30;

    [Authored] public List<EventAvatar> eventAvatar { get; set; } = [];
    [Authored] public List<EventAnimation> eventAnimation { get; set; } = [];
    [Authored] public List<EventTimeScale> eventTimeScale { get; set; } = [];
    [Authored] public List<EventEffect> eventEffects { get; set; } = [];
    [Authored] public List<EventSound> eventSounds { get; set; } = [];
    [Authored] public List<EventRandomSound> eventRandomSounds { get; set; } = [];
    [Authored] public List<EventToggle> eventToggles { get; set; } = [];
    [Authored] public List<EventSkybox> eventSkybox { get; set; } = [];
    [Authored] public List<EventRotate> eventRotate { get; set; } = [];

    protected override void Enabled()
    {
        Drop();
        events = new() { speed = speed, frameRate = frameRate, totalFrame = (int)(totalTime * frameRate) };
        events.Add(sceneObject, eventAvatar);
        events.Add(sceneObject, eventAnimation);
        events.Add(sceneObject, eventTimeScale);
        events.Add(sceneObject, eventEffects);
        events.Add(sceneObject, eventSounds);
        events.Add(sceneObject, eventRandomSounds);
        events.Add(sceneObject, eventToggles);
        events.Add(sceneObject, eventSkybox);
        events.Add(sceneObject, eventRotate);
        // Play takes a tiny first step at once, so events at time 0 fire inside this call; added
        // later, they would wait for the next frame.
        events.Play(isLoop);
    }

    protected override void Frame() => events?.OnUpdate(Clock.Delta);
    protected override void Disabled() => Drop();

    /// <summary>
    /// Removing the handlers calls OnDestroy on the events. A part that was put on comes off only
    /// here, even if the last pass ended long ago.
    /// </summary>
    void Drop()
    {
        events?.Stop();
        events?.RemoveAnimEventHandlers();
        events = null;
    }
}

/// <summary>The same for one state of an animation, each time that a figure is in it.</summary>
public sealed class StateAnimEventControl : StateBehaviour
{
    public List<EventEffect> eventEffects = [];
    public List<EventSound> eventSounds = [];
    public List<EventToggle> eventToggles = [];
    public int frameRate = 30;
    /// <summary>Only while one of these plays, as feet are heard of who runs, not of who flies; with none, whatever plays.</summary>
    public List<string> clips = [];

    AnimEvents? events;

    protected override void Enter(Animator animator, in AnimatorStateInfo state, int layer)
    {
        // Stands before the test of the clip, so that an unfit clip also leaves the timeline
        // stopped and the last visit undone. It clears the fired marks too, which Play doesn't:
        // events of a visit cut short would otherwise stay silent in the next.
        events?.Rewind();
        if (clips.Count > 0 && !clips.Contains(state.Clip))
            return;
        if (events is null) // figures come here with each step that they begin
        {
            events = new();
            events.Add(animator.sceneObject, eventEffects);
            events.Add(animator.sceneObject, eventSounds);
            events.Add(animator.sceneObject, eventToggles);
        }
        (events.speed, events.frameRate, events.totalFrame) = (state.Speed, frameRate, (int)(state.Length * frameRate));
        events.Play(state.Loop);
    }

    protected override void Update(Animator animator, in AnimatorStateInfo state, int layer) => events?.OnUpdate(Clock.Delta);
    protected override void Exit(Animator animator, in AnimatorStateInfo state, int layer) => events?.Rewind();
    protected override void Destroyed() => Clear();

    /// <summary>
    /// Events put into the lists after the timeline was built count only after this, when the next
    /// fitting entry builds it anew.
    /// </summary>
    public void Clear()
    {
        events?.Stop();
        events?.Destroy();
        events = null;
    }
}

static class AnimEventLists
{
    public static void Add<T>(this AnimEvents timeline, SceneObject parent, List<T> events) where T : AnimEvent
    {
        foreach (var one in events)
        {
            // An event holds one parent and one number, so it can serve only one timeline at a
            // time.
            one.parent = parent;
            timeline.AddAnimEventHandler(one.time, one);
        }
    }
}
