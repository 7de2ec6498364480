namespace Vela.Client;

/// <summary>
/// Lists for short use, such as the targets of one skill, so that a fight allocates nothing.
/// Who gets a list gives it back once and then forgets it. Main thread only.
/// </summary>
public static class ListPool<T>
{
    static readonly Pool<List<T>> Free = new(null, list => list.Clear());

    /// <summary>An empty list, with the room it once grew to.</summary>
    public static List<T> Get() => Free.Get();

    public static void Recycle(List<T>? list)
    {
        if (list != null)
            Free.Recycle(list);
    }
}
