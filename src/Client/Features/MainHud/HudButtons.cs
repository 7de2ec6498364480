namespace Vela.Client;

/// <summary>
/// The buttons of the main screen that lead somewhere. One shows while all three agree: the game has its panel, its function is
/// open to the role, and there is an occasion for it, such as an offer that runs. Whoever knows of one of them tells it here
/// and leaves the button itself alone.
/// </summary>
public sealed class HudButtons
{
    sealed class Entry(SceneObject button, string panel)
    {
        public readonly SceneObject Button = button;
        public readonly string Panel = panel;
        public bool HasOccasion = true;
    }

    readonly Dictionary<string, Entry> _entries = [];

    /// <param name="panel">What it opens; empty when that is no panel.</param>
    /// <param name="onOccasion">It waits until <see cref="SetOccasion"/> calls it.</param>
    public void Add(string name, SceneObject button, string panel, bool onOccasion = false) =>
        Show(_entries[name] = new(button, panel) { HasOccasion = !onOccasion });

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

    static void Show(Entry entry) => entry.Button.SetActive(entry.HasOccasion &&
        (entry.Panel.Length == 0 || UiPanelData.GetTpl(entry.Panel) is not null && ObjectManager.mRole?.IsPanelOpen(entry.Panel) != false));
}
