namespace Vela.Client;

/// <summary>Shows effects by their number, as many as the device can bear.</summary>
public partial class DEffectControl
{
    /// <summary>At a place in the world. The callback gets the effect once it is there; it isn't called when there is none.</summary>
    public void CreateEffect(int effectID, Vector3 pos, bool hasWeight, Action<SceneObject>? callback) { }
}
