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
    /// it gives nothing. What the layout doesn't have is an error line, unless the child may be missing.
    /// </summary>
    public T? Get<T>(string key, bool optional = false) where T : class
    {
        Init();
        var com = _byTag!.GetValueOrDefault(key).Alive();
        var found = (typeof(T) == typeof(SceneObject) ? com?.sceneObject : (EngineObject?)com) as T;
        if (found is null && !optional)
            Missing.Report($"[UI] {Place} has no {typeof(T).Name} \"{key}\"" + (com is null ? "" : $": that is a {com.GetType().Name}"));
        return found;
    }

    public void Write(string key, string text) => Get<Text>(key)!.text = text;
    public void Show(string key, bool shown) => Get<SceneObject>(key)!.SetActive(shown);

    /// <summary>Its own name, and that of the panel around it.</summary>
    string Place => sceneObject.GetInParent<PanelLogic>() is { } panel && panel.name != name ? $"{panel.name}/{name}" : name;

    /// <summary>Of equal names the first counts. Names that come later are not found.</summary>
    public void Init()
    {
        if (_byTag is not null)
            return;
        _byTag = new(units.Length);
        foreach (var unit in units)
            _byTag.TryAdd(unit.tag, unit.com);
    }

    // For tools that make layouts.

    public void OnClickBtnAdd() => AddField(null);

    public void AddField(SceneObject? go) => units = [.. units, new() { tag = go.Alive()?.name ?? "", com = go.Alive()?.transform }];

    public void OnClickBtnRemove() => units = units.Length > 0 ? units[..^1] : units;

    public void ChangeFieldName(string newName, string oldName)
    {
        for (var i = 0; i < units.Length; i++)
            if (units[i].tag == oldName)
                units[i].tag = newName;
    }

    public bool ContainField(SceneObject go, out string name)
    {
        var at = Array.FindIndex(units, u => u.com.Alive()?.sceneObject == go);
        name = at < 0 ? "" : units[at].tag;
        return at >= 0;
    }

    /// <summary>A name whose child is gone goes first, if it comes first.</summary>
    public void RemoveFieldByGo(SceneObject go)
    {
        var at = Array.FindIndex(units, u => u.com == null || u.com.sceneObject == go);
        if (at >= 0)
            units = [.. units[..at], .. units[(at + 1)..]];
    }
}
