using static Vela.Client.DAnimatorControl;

namespace Vela.Client;

/// <summary>
/// What a kind of figure may do after what. Actions, attacks and skills lead back by themselves, a little before their clip
/// ends. While a figure stands or walks, hits shake it.
/// </summary>
public sealed class AnimatorFSM
{
    public enum AnimatorFSMType { Player, Monster, NPC, Mount, Wing }

    /// <summary>States into which a kind can go from every other.</summary>
    static readonly CustomState[][] FromAny =
    [
        [CustomState.Die, CustomState.ActionLoop, CustomState.Action, CustomState.ActionSpec, CustomState.Idle, CustomState.Move, .. Casts(last: CustomState.Skill8)],
        [CustomState.Die, CustomState.ActionLoop, CustomState.Action, CustomState.Idle, CustomState.Move, .. Casts(last: CustomState.Skill3)],
        [CustomState.Action, CustomState.Move],
        [CustomState.Action, CustomState.Idle, CustomState.Move],
        [CustomState.Action, CustomState.ActionSpec, CustomState.Idle, CustomState.Move],
    ];

    static IEnumerable<CustomState> Casts(CustomState last)
    {
        for (var state = CustomState.Attack1; state <= last; state++)
            yield return state;
    }

    readonly AnimatorFSMType _type;
    readonly DAnimatorAgent _owner;
    readonly Dictionary<CustomState, string> _nextClips = [];
    readonly Alarm _end;

    public AnimatorFSM(AnimatorFSMType type, DAnimatorAgent owner)
    {
        (_type, _owner, CurState) = (type, owner, CustomState.Idle);
        _end = new(GoOn);
    }

    public CustomState CurState { get; private set; }

    /// <summary>Where a state leads when its clip is over; none for those that last.</summary>
    static (CustomState State, string Clip)? After(CustomState state) => state switch
    {
        CustomState.Action => (CustomState.Idle, ""),
        CustomState.ActionSpec => (CustomState.Move, ""),
        >= CustomState.Attack1 and <= CustomState.Skill8 => (CustomState.Idle, AnimDefine.AC_IDLE_FIGHT),
        _ => null,
    };

    /// <summary>Villagers who are to stand still end their gesture first.</summary>
    bool CanGo(CustomState next) => Array.IndexOf(FromAny[(int)_type], next) >= 0 || next == CustomState.Idle && !_end.IsOn;

    /// <summary>Goes into a state whose clip is in its place, unless that may not follow.</summary>
    public void EnterState(CustomState state, string clipName)
    {
        if (!CanGo(state))
            return;
        StopAllAnimTimer();
        _owner.CrossFade(state);
        CurState = state;
        if (After(state) is not null)
            _end.Start(Math.Max(_owner.GetAnimClipLengh(state) - _owner.transitionDuration, 0));
        _owner.SetAnimSpeed(clipName);
        _owner.SetHitLayerWeight(state is CustomState.Idle or CustomState.Move ? .5f : 0);
    }

    void GoOn()
    {
        if (_owner.IsAlive() && After(CurState) is { } after)
            _owner.Play(after.State, _nextClips.GetValueOrDefault(CurState, after.Clip));
    }

    /// <summary>What a state plays after its clip.</summary>
    public void SetAutoExitTransitionClip(CustomState state, string clipName)
    {
        if (After(state) is not null)
            _nextClips[state] = clipName;
    }

    public void StopAllAnimTimer() => _end.Stop();

    /// <summary>As at the beginning. The figure itself plays on.</summary>
    public void Reset()
    {
        StopAllAnimTimer();
        CurState = CustomState.Idle;
    }
}
