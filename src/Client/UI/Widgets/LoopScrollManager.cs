namespace Vela.Client;

/// <summary>
/// Long lists: features start one with their callbacks, refresh it when their data changed, and clear it when they are done.
/// A count of -1 stays as it is.
/// </summary>
public static class LoopScrollManager
{
    /// <summary>Brings a cell for an entry, most often from a pool.</summary>
    public delegate SceneObject? SpawnCallBack(int index);
    /// <summary>Fills it. <paramref name="bRefresh"/> is what <see cref="RefreshData"/> was told.</summary>
    public delegate void LoopScrollCallBack(SceneObject item, int index, bool bRefresh);
    /// <summary>Takes it back.</summary>
    public delegate void DespawnCallBack(Transform item, int index);
    /// <summary>Hears how many pages lie before the view.</summary>
    public delegate void MoveCallBack(float page);
    public delegate void ScrollPageEndCallBack();

    public static void Start(LoopList? component, int totalCount, LoopScrollCallBack callBack, DespawnCallBack? despawnCall, SpawnCallBack spawnCall, MoveCallBack? moveCall = null, int from = 0) =>
        Bind(component, totalCount, callBack, despawnCall, spawnCall, moveCall)?.RefillCells(from);

    /// <summary>Shows the last entries first.</summary>
    public static void StartFromEnd(LoopList? component, int totalCount, LoopScrollCallBack callBack, DespawnCallBack? despawnCall, SpawnCallBack spawnCall, MoveCallBack? moveCall = null) =>
        Bind(component, totalCount, callBack, despawnCall, spawnCall, moveCall)?.RefillCellsFromEnd();

    static LoopList? Bind(LoopList? component, int totalCount, LoopScrollCallBack callBack, DespawnCallBack? despawnCall, SpawnCallBack spawnCall, MoveCallBack? moveCall)
    {
        if (component.Alive() is not { } list)
            return null;
        list.ClearCells(); // by the callbacks that they came from
        list.totalCount = totalCount;
        (list.spawn, list.fill) = (spawnCall.Invoke, callBack.Invoke);
        list.despawn = despawnCall is null ? null : despawnCall.Invoke;
        list.moved = moveCall is null ? null : moveCall.Invoke;
        list.enabled = true;
        return list;
    }

    public static void Clear(LoopList? component)
    {
        if (component.Alive() is not { } list)
            return;
        list.ClearCells();
        list.enabled = false;
    }

    /// <summary>Fills the cells in sight anew.</summary>
    public static void RefreshData(LoopList? component, int totalCount = -1, bool bSetRefresh = false)
    {
        if (WithCount(component, totalCount) is { } list)
            list.RefreshCells(totalCount != -1, bSetRefresh);
    }

    public static void RefreshDataFromEnd(LoopList? component, int totalCount = -1) => WithCount(component, totalCount)?.RefillCellsFromEnd();

    /// <summary>Jumps to an entry.</summary>
    public static void GotoIndex(LoopList? component, int index, int totalCount = -1) => Still(component, totalCount)?.RefillCells(index);

    /// <param name="speed">In units a second.</param>
    public static void GotoIndexWithSpeed(LoopList? component, int index, int speed, int totalCount = -1) => Still(component, totalCount)?.ScrollTo(index, speed);
    /// <inheritdoc cref="GotoIndexWithSpeed"/>
    public static void GotoNextPage(LoopList? component, int speed, ScrollPageEndCallBack? callback = null) => Still(component)?.ScrollPages(1, speed, callback is null ? null : callback.Invoke);
    /// <inheritdoc cref="GotoIndexWithSpeed"/>
    public static void GotoPrewPage(LoopList? component, int speed, ScrollPageEndCallBack? callback = null) => Still(component)?.ScrollPages(-1, speed, callback is null ? null : callback.Invoke);

    static LoopList? WithCount(LoopList? component, int totalCount)
    {
        if (component.Alive() is { } list && totalCount != -1)
            list.totalCount = totalCount;
        return component.Alive();
    }

    static LoopList? Still(LoopList? component, int totalCount = -1)
    {
        component.Alive()?.StopMovement();
        return WithCount(component, totalCount);
    }
}
