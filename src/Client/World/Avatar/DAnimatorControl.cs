namespace Vela.Client;

/// <summary>Plays the animations of all models, each by its object.</summary>
public sealed class DAnimatorControl
{
    /// <summary>What a figure does. The kind of figure decides what may follow what.</summary>
    public enum CustomState
    {
        /// <summary>Only where ways lead from every state.</summary>
        AnyState,
        Idle, Move, Action, ActionLoop, Die, Attack1, Attack2, Attack3,
        Skill1, Skill2, Skill3, Skill4, Skill5, Skill6, Skill7, Skill8, ActionSpec, None,
    }

    readonly Dictionary<int, DAnimatorAgent> animAgentMap = [];

    /// <summary>What all figures have in their states; a model's own controller adds to it.</summary>
    static DAnimatorControl()
    {
        Add(CustomState.Idle, new IdleBehaviour());
        Add(CustomState.Move, new RunBehaviour());
        Add(CustomState.ActionLoop, new CollectionBehaviour());

        static void Add(CustomState state, StateBehaviour behaviour) => AnimatorController.Figure.FindState(state.ToString())!.behaviours.Add(behaviour);
    }

    /// <summary>A model has come; from now on it can play. None for one without animations.</summary>
    public DAnimatorAgent? AlloceAgent(SceneObject? go)
    {
        if (go == null)
            return null;
        if (!animAgentMap.TryGetValue(go.InstanceId, out var agent))
        {
            agent = go.Get<DAnimatorAgent>();
            if (agent is null)
            {
                if (go.Get<Animator>() is not null)
                    LogHelper.WarningFormat("[AlloceAgent] is error, Not find DAnimatorAgent. ins name : {0}", go.name);
                return null;
            }
            animAgentMap[go.InstanceId] = agent;
        }
        agent.Init();
        return agent;
    }

    public void DisposeAgent(SceneObject? go)
    {
        if (go is not null && animAgentMap.Remove(go.InstanceId, out var agent))
            agent.UnInit();
    }

    DAnimatorAgent? Find(SceneObject? go) => go != null ? animAgentMap.GetValueOrDefault(go.InstanceId) : null;

    /// <summary>A model goes into a state with this clip. False when it can't be animated.</summary>
    /// <param name="nextClip">What follows once the clip has ended.</param>
    public bool PlayAgent(SceneObject? go, CustomState state, string clipName, string nextClip = "") => go != null && PlayAgent(go.InstanceId, state, clipName, nextClip);

    /// <inheritdoc cref="PlayAgent(SceneObject, CustomState, string, string)"/>
    public bool PlayAgent(int instanceId, CustomState state, string clipName, string nextClip = "")
    {
        if (!animAgentMap.TryGetValue(instanceId, out var agent))
            return false;
        agent.Play(state, clipName, nextClip);
        return true;
    }

    /// <summary>Gives a value to a parameter of its animator; a trigger needs none.</summary>
    public bool SetParameter(SceneObject? go, int parameter, ParameterKind kind, Args args)
    {
        if (Find(go) is not { } agent)
            return false;
        agent.SetPamatemer(parameter, kind, args);
        return true;
    }

    /// <summary>What a model does now; a still one for those that can't be animated.</summary>
    public CustomState GetAnimAgentState(SceneObject? go) => Find(go)?.GetAnimatorFSMState() ?? CustomState.Idle;

    /// <summary>Puts a clip in the place of a state's own, without going there.</summary>
    public bool OverrideAnimClip(SceneObject? go, CustomState state, string clipName, Action<CustomState, string>? done)
    {
        if (Find(go) is not { } agent)
            return false;
        agent.OverrideAnimClip(state, clipName, done);
        return true;
    }

    // Animations that no model of the game's figures has

    public static void Play(Animator? animator, int state)
    {
        if (animator.Alive() is { IsReady: true } ready)
            ready.Play(state);
    }

    public static void CrossFade(Animator? animator, int state)
    {
        const float share = .1f;
        if (animator.Alive() is { IsReady: true } ready)
            ready.CrossFade(state, share);
    }

    /// <summary>A film gives a figure the clips of one of its roles.</summary>
    public static void OverrideController(Animator? animator, int id)
    {
        if (animator.Alive() is { IsReady: true } ready &&
            AssetManager.Load($"Movies/Anim/{id}", AssetManager.TYPERES.ETE_ANIM_OVERRIDECON) is AnimatorController controller)
            ready.controller = new OverrideController(controller);
    }

    public static void Play(ClipPlayer? player, string name)
    {
        if (name.Length > 0)
            player.Alive()?.Play(name);
    }

    public static void Stop(ClipPlayer? player, string name)
    {
        if (player.Alive() is { } playing && playing.current?.name == name)
            playing.Stop();
    }

    /// <summary>All models are gone.</summary>
    public void Clear() => animAgentMap.Clear();
}
