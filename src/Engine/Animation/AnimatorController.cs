namespace Vela.Engine;

public enum ParameterKind { Float = 1, Int = 3, Bool = 4, Trigger = 9 }

/// <summary>What a figure can do: states with a clip each, in layers, and what leads from one to another. It is fixed once it is used.</summary>
public class AnimatorController : Asset
{
    ControllerPlan? _plan;

    [Authored] public List<AnimatorParameter> parameters { get; set; } = [];
    [Authored] public List<AnimatorLayer> layers { get; set; } = [];

    /// <summary>The controller of all figures, whose clips each figure swaps for its own.</summary>
    public static AnimatorController Figure { get; } = FigureController.Make();

    public AnimatorState? FindState(string name, int layer = 0) => layers[layer].states.Find(s => s.name == name);

    internal virtual ControllerPlan Plan => _plan ??= new(this);

    /// <summary>Grows when clips are swapped.</summary>
    internal int ClipsVersion { get; private protected set; }

    /// <summary>The clip that plays in the place of a state's own.</summary>
    internal virtual AnimationClip? ClipFor(AnimationClip? own) => own;

    internal virtual IEnumerable<StateBehaviour> BehavioursOf(AnimatorState state) => state.behaviours;
}

public class AnimatorParameter
{
    public string name = "";
    public ParameterKind kind = ParameterKind.Float;
    /// <summary>1 for a switch that is on.</summary>
    public float value;
    public int Hash => Animator.Hash(name);
}

public class AnimatorLayer
{
    public string name = "";
    /// <summary>How much it covers the layers below it; the lowest always counts in full.</summary>
    public float weight = 1;
    /// <summary>Adds its movement to that of the layers below instead of taking its place.</summary>
    public bool adds;
    /// <summary>The first one is where it starts.</summary>
    public List<AnimatorState> states = [];
    /// <summary>Ways out of every state.</summary>
    public List<AnimatorTransition> fromAny = [];
}

public class AnimatorState
{
    public string name = "";
    public string tag = "";
    public AnimationClip? clip;
    public float speed = 1;
    public List<AnimatorTransition> transitions = [];
    /// <summary>Each animator gets its own copies.</summary>
    public List<StateBehaviour> behaviours = [];
}

/// <summary>Leads on by itself once all conditions hold.</summary>
public class AnimatorTransition
{
    public string to = "";
    /// <summary>Seconds in which one fades into the other.</summary>
    public float fade = .1f;
    /// <summary>Only after so much of the clip; below 0 at any time.</summary>
    public float after = -1;
    public List<AnimatorCondition> conditions = [];
}

public class AnimatorCondition
{
    public enum Test { Is, Not, Above, Below }
    public string parameter = "";
    public Test test;
    public float value = 1;
}

/// <summary>A controller whose clips are swapped for others, also while it runs.</summary>
public class OverrideController : AnimatorController
{
    public OverrideController() { }
    public OverrideController(AnimatorController controller) => this.controller = controller;

    [Authored] public AnimatorController controller { get; set; } = Figure;

    /// <summary>The replacements by the name of the clip that they replace.</summary>
    [Authored] public Dictionary<string, AnimationClip?> clips { get; private set; } = [];

    /// <summary>What a figure does beside its movement, by the name of the state: added to the state's own.</summary>
    [Authored] public Dictionary<string, List<StateBehaviour>> behaviours { get; private set; } = [];

    /// <summary>Each clip of the inner controller with the one that replaces it, if any.</summary>
    public void GetClips(List<(AnimationClip Base, AnimationClip? Replacement)> into)
    {
        into.Clear();
        foreach (var clip in Plan.Clips)
            into.Add((clip, clips.GetValueOrDefault(clip.name).Alive()));
    }

    public void SetClips(List<(AnimationClip Base, AnimationClip? Replacement)> pairs)
    {
        foreach (var (clip, replacement) in pairs)
            clips[clip.name] = replacement;
        ClipsVersion++;
    }

    /// <summary>Puts a clip in the place of the one with this name.</summary>
    public void SetClip(string name, AnimationClip? replacement)
    {
        clips[name] = replacement;
        ClipsVersion++;
    }

    /// <summary>What plays now in the place of the clip with this name.</summary>
    public AnimationClip? FindClip(string name)
    {
        foreach (var clip in Plan.Clips)
            if (clip.name == name)
                return ClipFor(clip);
        return null;
    }

    internal override ControllerPlan Plan => controller.Plan;

    internal override AnimationClip? ClipFor(AnimationClip? own) =>
        own is not null && clips.GetValueOrDefault(own.name).Alive() is { } other ? other : controller.ClipFor(own);

    internal override IEnumerable<StateBehaviour> BehavioursOf(AnimatorState state) =>
        controller.BehavioursOf(state).Concat(behaviours.GetValueOrDefault(state.name) ?? []);
}

/// <summary>Follows an animator through a state.</summary>
public abstract class StateBehaviour : IAuthoredData
{
    protected internal virtual void Enter(Animator animator, in AnimatorStateInfo state, int layer) { }
    /// <summary>Each frame between entering and leaving.</summary>
    protected internal virtual void Update(Animator animator, in AnimatorStateInfo state, int layer) { }
    /// <summary>When the next state has fully taken over.</summary>
    protected internal virtual void Exit(Animator animator, in AnimatorStateInfo state, int layer) { }
    /// <summary>The animator is gone.</summary>
    protected internal virtual void Destroyed() { }
}

/// <summary>What a layer plays. The time counts rounds: 1.25 is a quarter into the second.</summary>
public readonly record struct AnimatorStateInfo(int NameHash, string Name, string Tag, float Length, float Speed, bool Loop, float NormalizedTime, string Clip = "");
