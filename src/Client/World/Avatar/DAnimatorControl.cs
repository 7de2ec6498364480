namespace Vela.Client;

/// <summary>Plays the animations of all models, each by its object.</summary>
public sealed partial class DAnimatorControl
{
    public enum CustomState
    {
        AnyState, Idle, Move, Action, ActionLoop, Die, Attack1, Attack2, Attack3,
        Skill1, Skill2, Skill3, Skill4, Skill5, Skill6, Skill7, Skill8, ActionSpec, None,
    }

    /// <summary>A model goes into a state with this clip. False when it can't be animated.</summary>
    /// <param name="nextClip">What follows once the clip has ended.</param>
    public bool PlayAgent(SceneObject? go, CustomState state, string clipName, string nextClip = "") => go != null && PlayAgent(go.InstanceId, state, clipName, nextClip);

    public bool PlayAgent(int instanceId, CustomState state, string clipName, string nextClip = "") => false;

    /// <summary>Gives a value to a parameter of its animator; a trigger needs none.</summary>
    public bool SetParameter(SceneObject? go, int parameter, ParameterKind kind, Args args) => false;

    public CustomState GetAnimAgentState(SceneObject? go) => CustomState.Idle;
}
