using static Vela.Client.CRoleObject;

namespace Vela.Client;

/// <summary>
/// The buttons of the main screen that lead somewhere. One shows while all agree: the game has its panel, the function that it
/// waits for, if any, is open to the role, and there is an occasion for it, such as an offer that runs. Whoever knows of one of them
/// tells it here and leaves the button itself alone.
/// </summary>
public sealed class HudButtons
{
    sealed class Entry(SceneObject button)
    {
        public readonly SceneObject Button = button;
        public readonly List<AFMFunction> Functions = [];
        public string Panel = "";
        public bool HasOccasion = true;
    }

    readonly Dictionary<string, Entry> _entries = [];
    /// <summary>They are open, but the player has yet to see how they come.</summary>
    readonly HashSet<AFMFunction> _arriving = [];

    /// <summary>One of them came or went.</summary>
    public Signal Changed { get; } = new();

    Entry Of(string name, SceneObject button) => _entries.TryGetValue(name, out var entry) ? entry : _entries[name] = new(button);

    /// <param name="panel">What it opens; empty when that is no panel.</param>
    /// <param name="onOccasion">It waits until <see cref="SetOccasion"/> calls it.</param>
    public void Add(string name, SceneObject button, string panel, bool onOccasion = false)
    {
        var entry = Of(name, button);
        (entry.Panel, entry.HasOccasion) = (panel, !onOccasion);
        Show(entry);
    }

    /// <summary>The button waits until this function is open, or another one that it stands for.</summary>
    public void Add(string name, SceneObject button, AFMFunction function)
    {
        var entry = Of(name, button);
        entry.Functions.Add(function);
        Show(entry);
    }

    public SceneObject? Find(string name) => _entries.GetValueOrDefault(name)?.Button;

    public void SetOccasion(string name, bool has)
    {
        if (!_entries.TryGetValue(name, out var entry))
        {
            LogHelper.Error($"[Hud] there is no button {name}");
            return;
        }
        entry.HasOccasion = has;
        Show(entry);
    }

    /// <summary>Another role is here, or a function has opened to it.</summary>
    public void Refresh()
    {
        foreach (var entry in _entries.Values)
            Show(entry);
    }

    /// <summary>The buttons of a function wait until the player has seen that it is open. One that shows already stays.</summary>
    public void Hold(AFMFunction function)
    {
        if (!_entries.Values.Any(entry => entry.Button.activeSelf && entry.Functions.Contains(function)))
            _arriving.Add(function);
    }

    public void Release(AFMFunction function) => _arriving.Remove(function);
    public void ReleaseAll() => _arriving.Clear();

    void Show(Entry entry)
    {
        var shows = entry.HasOccasion && (entry.Panel.Length == 0 || UiPanelData.GetTpl(entry.Panel) is not null) && IsOpen(entry);
        if (entry.Button.activeSelf == shows)
            return;
        entry.Button.SetActive(shows);
        Changed.Raise();
    }

    bool IsOpen(Entry entry)
    {
        if (entry.Functions.Count == 0)
            return true;
        foreach (var function in entry.Functions)
            if (!_arriving.Contains(function) && ObjectManager.mRole?.CheckOpen((int)function) == true)
                return true;
        return false;
    }
}
