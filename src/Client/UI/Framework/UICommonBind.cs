namespace Vela.Client;

/// <summary>The named children of a panel or of a part of one, as its layout lists them.</summary>
public class UICommonBind : Script
{
    public enum BindUnitType { Component, SceneObject }

    public struct BindUnit
    {
        public string tag;
        public Component? com;
        public BindUnitType type;
    }

    [Authored] public BindUnit[] units { get; set; } = [];

    Dictionary<string, Component?>? _byTag;

    /// <summary>
    /// The component of this name, or its object. A name means one component: asked for another kind of the same child,
    /// it gives nothing. Of equal names the first counts.
    /// </summary>
    public T? Get<T>(string key) where T : class
    {
        if (_byTag is null)
        {
            _byTag = new(units.Length);
            foreach (var unit in units)
                _byTag.TryAdd(unit.tag, unit.com);
        }
        if (!_byTag.TryGetValue(key, out var found) || found == null)
            return null;
        return typeof(T) == typeof(SceneObject) ? found.sceneObject as T : found as T;
    }
}
