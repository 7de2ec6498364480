namespace Vela.Engine;

/// <summary>Moves a figure through the states of its controller. It keeps its state while it is inactive.</summary>
public class Animator : Component, ICopied
{
    static readonly ActiveSet<Animator> Active = new(static a => a.Step());

    readonly List<AnimatorRun> _layers = [];
    ControllerPlan? _plan;
    float[] _parameters = [];
    Rig? _rig, _copied;
    int _clipsVersion;

    static Animator() => Loop.On(FramePhase.Animate, StepAll);

    /// <summary>The number by which states and parameters are known.</summary>
    public static int Hash(string name)
    {
        var hash = 2166136261;
        foreach (var c in name)
            hash = (hash ^ c) * 16777619;
        return (int)hash;
    }

    /// <summary>Without another one it has the controller of all figures. States go on if the new one has the same.</summary>
    [Authored]
    public AnimatorController? controller
    {
        get => field.Alive();
        set
        {
            field = value;
            UseController();
        }
    } = AnimatorController.Figure;

    [Authored] public float speed { get; set; } = 1;

    /// <summary>Whether the parts rest while no active camera sees the figure; states and events go on.</summary>
    [Authored] public bool restsUnseen { get; set; } = true;

    /// <summary>Whether clips call their operations.</summary>
    [Authored] public bool firesEvents { get; set; } = true;

    /// <summary>Active, with a controller.</summary>
    public bool IsReady => IsActive && controller is not null;

    public int layerCount => Layers.Count;
    public IReadOnlyList<AnimatorParameter> parameters => Plan?.Parameters ?? [];

    ControllerPlan? Plan
    {
        get
        {
            if (_plan is null)
                UseController();
            return _plan;
        }
    }

    List<AnimatorRun> Layers => Plan is null ? [] : _layers;

    internal Rig Rig
    {
        get
        {
            if (_rig is not null)
                return _rig;
            _rig = new(transform);
            if (_copied is not null)
                _rig.RestLike(_copied);
            _copied = null;
            return _rig;
        }
    }

    void ICopied.CopiedFrom(EngineObject original) => _copied = ((Animator)original)._rig;

    void UseController()
    {
        var plan = controller?.Plan;
        if (plan != _plan)
        {
            _plan = plan;
            foreach (var layer in _layers)
                layer.Drop();
            _layers.Clear();
            _parameters = plan is null ? [] : Array.ConvertAll(plan.Parameters, static p => p.value);
            for (var i = 0; i < plan?.Layers.Length; i++)
                _layers.Add(new(this, plan.Layers[i], i));
        }
        else
            _layers.ForEach(static l => l.RefreshClip());
        _clipsVersion = controller?.ClipsVersion ?? 0;
    }

    /// <summary>Goes to a state at once, on the first layer that has it unless one is named.</summary>
    public void Play(int state, int layer = -1, float normalizedTime = 0) => Enter(state, layer, 0, normalizedTime);
    public void Play(string state, int layer = -1, float normalizedTime = 0) => Play(Hash(state), layer, normalizedTime);

    /// <summary>Fades into a state over a share of the current one's length.</summary>
    public void CrossFade(int state, float share, int layer = -1) => Enter(state, layer, -share, 0);
    public void CrossFadeSeconds(int state, float seconds, int layer = -1) => Enter(state, layer, seconds, 0);

    void Enter(int state, int layer, float fade, float normalizedTime)
    {
        foreach (var run in Layers)
            if ((layer < 0 || run.Index == layer) && run.Find(state) is >= 0 and var found)
            {
                run.Enter(found, fade < 0 ? -fade * run.Info.Length : fade, normalizedTime);
                return;
            }
        Log.Warning($"[Animator] {name} has no such state: {state}.");
    }

    /// <summary>The state of a layer, from the moment at which it begins to fade in.</summary>
    public AnimatorStateInfo GetState(int layer = 0) => layer < Layers.Count ? _layers[layer].Info : default;

    public void SetLayerWeight(int layer, float weight)
    {
        if (layer < Layers.Count)
            _layers[layer].Weight = weight;
    }

    public float GetFloat(int parameter) => Parameter(parameter) is >= 0 and var i ? _parameters[i] : 0;
    public int GetInt(int parameter) => (int)GetFloat(parameter);
    public bool GetBool(int parameter) => GetFloat(parameter) != 0;

    public void SetFloat(int parameter, float value)
    {
        if (Parameter(parameter) is >= 0 and var i)
            _parameters[i] = value;
    }

    public void SetInt(int parameter, int value) => SetFloat(parameter, value);
    public void SetBool(int parameter, bool value) => SetFloat(parameter, value ? 1 : 0);
    /// <summary>Is on until a way is taken that asks for it.</summary>
    public void SetTrigger(int parameter) => SetFloat(parameter, 1);
    public void ResetTrigger(int parameter) => SetFloat(parameter, 0);

    /// <summary>Nothing is on any more: no trigger, no bool.</summary>
    public void ResetSwitches()
    {
        for (var i = 0; i < _parameters.Length; i++)
            if (_plan!.Parameters[i].kind is ParameterKind.Trigger or ParameterKind.Bool)
                _parameters[i] = 0;
    }

    int Parameter(int hash) => Plan is { } plan ? Array.IndexOf(plan.ParameterHashes, hash) : -1;

    /// <summary>Adds this animator's own behaviours of a class to a list.</summary>
    public void GetBehaviours<T>(List<T> into) where T : StateBehaviour
    {
        foreach (var layer in Layers)
            layer.GetBehaviours(into);
    }

    internal bool Holds(ControllerPlan.Transition way)
    {
        foreach (var condition in way.Conditions)
        {
            var value = _parameters[condition.Parameter];
            if (!(condition.Test switch
                {
                    AnimatorCondition.Test.Is => value == condition.Value,
                    AnimatorCondition.Test.Not => value != condition.Value,
                    AnimatorCondition.Test.Above => value > condition.Value,
                    _ => value < condition.Value,
                }))
                return false;
        }
        foreach (var condition in way.Conditions)
            if (_plan!.Parameters[condition.Parameter].kind == ParameterKind.Trigger)
                _parameters[condition.Parameter] = 0;
        return true;
    }

    protected override void Enabled() => Active.Add(this);
    protected override void Disabled() => Active.Remove(this);
    protected override void Destroyed() => _layers.ForEach(static l => l.Drop());

    static void StepAll()
    {
        Sight.Refresh();
        Active.Run();
    }

    void Step()
    {
        if (controller is not { } used || Plan is null)
            return;
        if (used.ClipsVersion != _clipsVersion)
            UseController();
        var delta = Clock.Delta * speed;
        for (var i = 0; i < _layers.Count; i++)
            _layers[i].Step(delta);
        if (IsActive && (!restsUnseen || Sight.IsSeen(transform, sceneObject.layer, Rig.Reach)))
            Show();
    }

    void Show()
    {
        // All clips are bound before, as that may find new parts.
        foreach (var layer in _layers)
            layer.Bind();
        var (pose, other) = Rig.Scratch;
        for (var i = 0; i < _layers.Count; i++)
            _layers[i].Write(pose, other);
        Rig.Show(pose);
    }
}
