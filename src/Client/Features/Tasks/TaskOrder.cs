namespace Vela.Client;

/// <summary>
/// The order of the tasks on the main screen: the lightest first, and of equal ones the older. A task that follows another
/// one of its weight takes its place, so that the list doesn't jump.
/// </summary>
public sealed class TaskOrder
{
    const int Nobody = 0;

    readonly List<(int Task, int Weight)> _places = [];
    readonly Stack<int> _free = [];

    public void Add(int task, int weight)
    {
        if (_free.TryPop(out var place))
            _places[place] = (task, weight);
        else
            _places.Add((task, weight));
    }

    public void Remove(int task)
    {
        var place = _places.FindIndex(other => other.Task == task);
        if (place < 0)
            return;
        _places[place] = (Nobody, 0);
        _free.Push(place);
    }

    public void Clear()
    {
        _places.Clear();
        _free.Clear();
    }

    /// <summary>All tasks from top to bottom.</summary>
    public IEnumerable<int> Sort()
    {
        (int Task, int Weight)[] sorted = [.. _places.Where(static place => place.Task != Nobody).OrderBy(static place => place.Weight)];
        Clear();
        _places.AddRange(sorted);
        return sorted.Select(static place => place.Task);
    }
}
