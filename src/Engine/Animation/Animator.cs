namespace Vela.Engine;

/// <summary>Moves a figure through the states of its controller.</summary>
public class Animator : Component
{
    /// <summary>The number by which states, layers and parameters are known.</summary>
    public static int Hash(string name)
    {
        var hash = 2166136261;
        foreach (var c in name)
            hash = (hash ^ c) * 16777619;
        return (int)hash;
    }

    [Authored] public AnimatorController? controller { get; set; }
    [Authored] public float speed { get; set; } = 1;
    /// <summary>Whether bones rest while no camera sees the figure; states and events go on.</summary>
    [Authored] public bool restsUnseen { get; set; } = true;

    /// <summary>Active, with a controller.</summary>
    public bool IsReady => IsActive && controller != null;
    public int layerCount => 0;
    public IReadOnlyList<AnimatorParameter> parameters => [];

    /// <summary>Goes to a state at once, on the first layer that has it unless one is named.</summary>
    public void Play(int state, int layer = -1, float normalizedTime = 0) { }
    public void Play(string state, int layer = -1, float normalizedTime = 0) => Play(Hash(state), layer, normalizedTime);
    /// <summary>Fades into a state over a share of the current one's length.</summary>
    public void CrossFade(int state, float share, int layer = -1) { }
    public void CrossFadeSeconds(int state, float seconds, int layer = -1) { }
    public bool HasState(int state, int layer = 0) => false;

    public AnimatorStateInfo GetState(int layer = 0) => default;
    public bool IsFading(int layer = 0) => false;
    public float GetLayerWeight(int layer) => 0;
    public void SetLayerWeight(int layer, float weight) { }

    public float GetFloat(int parameter) => 0;
    public int GetInt(int parameter) => 0;
    public bool GetBool(int parameter) => false;
    public void SetFloat(int parameter, float value) { }
    public void SetInt(int parameter, int value) { }
    public void SetBool(int parameter, bool value) { }
    public void SetTrigger(int parameter) { }
    public void ResetTrigger(int parameter) { }

    /// <summary>Adds this animator's own behaviours of a class to a list.</summary>
    public void GetBehaviours<T>(List<T> into) where T : StateBehaviour { }
}
