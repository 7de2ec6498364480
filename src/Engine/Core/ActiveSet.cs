namespace Vela.Engine;

/// <summary>Components of one kind that the engine steps each frame while they are active; they may come and go meanwhile.</summary>
sealed class ActiveSet<T>(Action<T> step) where T : Component
{
    readonly List<T> _all = [], _now = [];

    public void Add(T component) => _all.Add(component);
    public void Remove(T component) => _all.Remove(component);

    public void Run()
    {
        _now.AddRange(_all);
        foreach (var component in _now)
            if (component.IsActive)
                Guard.Run(component, step);
        _now.Clear();
    }
}
