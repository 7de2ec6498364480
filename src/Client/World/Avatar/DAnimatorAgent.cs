using static Vela.Client.DAnimatorControl;

namespace Vela.Client;

/// <summary>
/// Animates the model that it lies on: swaps the clip of a state for the one that is asked for, and then goes there as its
/// kind of figure allows.
/// </summary>
public class DAnimatorAgent : Script
{
    const string ClipFolder = ResourceDefine.AnimClipPath;
    const int FramesUntilReady = 5;

    static readonly int[] Hashes = Array.ConvertAll(Enum.GetNames<CustomState>(), Animator.Hash);
    static readonly string[] LowNames = Array.ConvertAll(Enum.GetNames<CustomState>(), static name => name.ToLowerInvariant());

    [Authored] public AnimatorFSM.AnimatorFSMType fsmType { get; set; }
    /// <summary>The folder with the model's clips and its clip set.</summary>
    [Authored] public string clipPath { get; set; } = "";
    /// <summary>Seconds in which one state fades into the next.</summary>
    [Authored] public float transitionDuration { get; set; } = .1f;

    readonly Dictionary<string, AnimationClip> animCacheMap = [];
    Animator? anim;
    OverrideController? overrideController;
    AniSetData? aniSetData;
    AnimatorFSM? fsm;
    CustomState loadingState;
    Action<CustomState, string>? _enter;
    /// <summary>How fast its clips go, as far as they were played.</summary>
    readonly Dictionary<string, float> _speeds = [];
    /// <summary>What it was told last and hasn't done yet.</summary>
    (CustomState State, string Clip, string Next)? _told;
    AsyncTrigger.OnTrigger? _doAsTold;
    /// <summary>The clip asked for last: one that comes later than it should is not wanted any more.</summary>
    string _wantedClip = "";

    public bool IsAnimatorInited => anim.Alive() is { IsReady: true };

    /// <summary>Gets ready, as far as it isn't yet.</summary>
    public void Init()
    {
        anim = anim.Alive() ?? Get<Animator>();
        if (anim.Alive()?.controller is not { } controller)
            return;
        if (clipPath.Length == 0)
        {
            LogHelper.ErrorFormat("[DAnimatorAgent Init] ClipPath is null, please check it, Obj name : {0}", sceneObject.name);
            return;
        }
        fsm ??= new(fsmType, this);
        if (overrideController == null)
            anim!.controller = overrideController = new OverrideController(controller);
        else if (controller != overrideController)
            anim!.controller = overrideController; // it has played in a film, which broke off
    }

    /// <summary>Gives everything back; it can begin anew.</summary>
    public void UnInit()
    {
        if (anim.Alive() is { } played)
        {
            var timelines = new List<StateAnimEventControl>();
            played.GetBehaviours(timelines);
            timelines.ForEach(static t => t.Clear());
        }
        fsm?.StopAllAnimTimer();
        fsm = null;
        foreach (var clip in animCacheMap.Values)
            AssetManager.Unload(clip);
        animCacheMap.Clear();
        AssetManager.Unload(aniSetData);
        aniSetData = null;
    }

    /// <summary>Goes into a state with a clip. One that was just put into the scene, or is too far away to move, does so some frames later.</summary>
    /// <param name="nextClip">What follows once the clip has ended.</param>
    public void Play(CustomState state, string clipName, string nextClip)
    {
        _told = (state, clipName, nextClip);
        if (IsAnimatorInited)
            DoAsTold(null);
        else
            AsyncTrigger.CreateFrameTrigger(FramesUntilReady, _doAsTold ??= DoAsTold);
    }

    void DoAsTold(Args? args)
    {
        if (_told is not var (state, clipName, nextClip) || !IsAnimatorInited)
            return;
        _told = null;
        if (nextClip.Length > 0)
            SetAutoExitTransitionClip(state, nextClip);
        Play(state, clipName);
    }

    /// <summary>Goes into a state with a clip; without one, with that which the state had last.</summary>
    public void Play(CustomState state, string clipName) => OverrideAnimClip(state, clipName, _enter ??= EnterState);

    void EnterState(CustomState state, string clipName) => fsm?.EnterState(state, clipName);

    /// <summary>Puts a clip in the place of a state's own, and then calls back with its name. A later request for another state wins.</summary>
    public void OverrideAnimClip(CustomState state, string clipName, Action<CustomState, string>? done)
    {
        if (clipPath.Length == 0)
        {
            LogHelper.ErrorFormat("[OverrideAnimClip] is error, clipPath is null, owner is {0}", sceneObject.name);
            return;
        }
        if (!IsAnimatorInited || fsm is null)
            return;
        loadingState = state;
        if (clipName.Length == 0)
        {
            if (fsm.CurState != state)
                done?.Invoke(state, "");
            return;
        }
        aniSetData = aniSetData.Alive() ?? AssetManager.Load($"{ClipFolder}{clipPath}/{clipPath}", AssetManager.TYPERES.ETE_ACTION) as AniSetData;
        if (aniSetData.Alive() is { } set)
            clipName = set.GetValue(clipName, AnimDefine.AC_IDLE_NOR);
        _wantedClip = clipName;
        if (animCacheMap.GetValueOrDefault(GetDefualtClip(state)) is { } held && held.name == clipName)
        {
            done?.Invoke(state, clipName);
            return;
        }
        if (state is CustomState.Idle or CustomState.Move or CustomState.Die)
            fsm.StopAllAnimTimer();
        LoadClip(state, clipName, done);
    }

    void LoadClip(CustomState state, string clipName, Action<CustomState, string>? done) =>
        AssetManager.LoadAsync($"{ClipFolder}{clipPath}/{clipName}", AssetManager.TYPERES.ETE_ANIM, args =>
        {
            if (args is [AnimationClip clip])
                UseClip(clip, state, clipName, done);
            else if (this.IsAlive() && IsAnimatorInited && IsWanted(state, clipName))
                done?.Invoke(state, ""); // with the clip that it had, or it would stay in what it does now
        });

    bool IsWanted(CustomState state, string clipName) => (state, clipName) == (loadingState, _wantedClip);

    void UseClip(AnimationClip clip, CustomState state, string clipName, Action<CustomState, string>? done)
    {
        if (!this.IsAlive() || !IsAnimatorInited || !IsWanted(state, clipName))
        {
            AssetManager.Unload(clip);
            return;
        }
        var place = GetDefualtClip(state);
        if (animCacheMap.Remove(place, out var before))
            AssetManager.Unload(before);
        animCacheMap[place] = clip;
        clip.name = clipName;
        overrideController!.SetClip(place, clip);
        done?.Invoke(state, clipName);
    }

    /// <summary>The name of the clip in the controller whose place those of a state take.</summary>
    public static string GetDefualtClip(CustomState state) => state switch
    {
        CustomState.Idle => AnimDefine.IdleDefClip,
        CustomState.Move => AnimDefine.MoveDefClip,
        CustomState.Action => AnimDefine.ActionDefClip,
        CustomState.ActionLoop => AnimDefine.ActionLoopDefClip,
        CustomState.Die => AnimDefine.DieDefClip,
        CustomState.ActionSpec => AnimDefine.ActionSpecDefClip,
        CustomState.AnyState or CustomState.None => "",
        _ => LowNames[(int)state],
    };

    public CustomState GetAnimatorFSMState() => fsm?.CurState ?? CustomState.Idle;

    /// <summary>Seconds of the clip that a state plays.</summary>
    public float GetAnimClipLengh(CustomState state) => overrideController.Alive()?.FindClip(GetDefualtClip(state))?.length ?? 0;

    public void SetAutoExitTransitionClip(CustomState state, string clipName) => fsm?.SetAutoExitTransitionClip(state, clipName);

    internal void CrossFade(CustomState state)
    {
        if (IsAnimatorInited)
            anim!.CrossFadeSeconds(Hashes[(int)state], transitionDuration);
    }

    /// <summary>Some clips go faster or slower: a constant of the clip's folder and name says so.</summary>
    public void SetAnimSpeed(string clipName)
    {
        if (!IsAnimatorInited)
            return;
        if (!_speeds.TryGetValue(clipName, out var speed))
        {
            var constant = $"{clipPath}_{clipName}";
            _speeds[clipName] = speed = clipName.Length > 0 && GameConfigManager.HasVal(constant) ? GameConfigManager.GetFloatVal(constant) : 1;
        }
        anim!.speed = speed;
    }

    /// <summary>How much of a flinch is seen.</summary>
    public void SetHitLayerWeight(float weight)
    {
        if (IsAnimatorInited && anim!.layerCount > 1)
            anim.SetLayerWeight(1, weight);
    }

    public void SetPamatemer(int parameter, ParameterKind kind, Args args)
    {
        if (!IsAnimatorInited)
            return;
        if (kind == ParameterKind.Trigger)
            anim!.SetTrigger(parameter);
        else if (args is [{ } value, ..])
            anim!.SetFloat(parameter, Convert.ToSingle(value));
    }

    protected override void Disabled() => fsm?.Reset();

    protected override void Destroyed()
    {
        fsm?.Reset();
        Instance.Get<DAnimatorControl>()!.DisposeAgent(sceneObject);
    }
}
