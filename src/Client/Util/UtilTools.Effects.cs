namespace Vela.Client;

public static partial class UtilTools
{
    /// <summary>An effect in the interface; see <see cref="DEffectControl"/>. False when there is none.</summary>
    public static bool InstantiateUIEffect(SceneObject? parent, int effectID, float scale, Vector3 offset, int layer, Action<SceneObject>? callback) =>
        effectID != 0 && Instance.Get<DEffectControl>()?.CreateUIEffect(effectID, parent, scale, offset, layer, callback) == true;
}
