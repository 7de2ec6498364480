/*
 * Mirrors the profiler's samples as objects in the scene. Show makes a group each for assets,
 * bundles and pools, and LateFrame then refreshes all three once per interval. A refresh finds or
 * makes a row for each figure, fills it through Reset, and destroys the rows that were not filled
 * this time. The Dirty flag carries that from the first loop to the second, so it is down on every
 * row between two refreshes.
 */
namespace Vela.GameResource;

/// <summary>Shows what the <see cref="ResourceProfiler"/> saw: an object of the scene for each asset, bundle and pool.</summary>
public sealed class ResourceProflierShow : Script
{
    readonly Dictionary<string, AssetInfoShow> m_assetInfoShowMap = [];
    readonly Dictionary<int, AssetbundleInfoShow> m_assetbundleInfoShowMap = [];
    readonly Dictionary<string, PoolInfoShow> m_poolInfoShowMap = [];
    SceneObject? m_assetProfileInfoParent, m_assetbundleProfileInfoParent, m_poolProfileInfoParent;
    double _next;

    /// <summary>
    /// Each call makes a display of its own. Its refreshes ask for ResourceProfiler.Instance, which
    /// also starts the profiler if nothing else has.
    /// </summary>
    public static void ShowProfiler() => new SceneObject("ProfilerShow").Add<ResourceProflierShow>().Show();

    protected override void Created() => sceneObject.KeepAcrossScenes();

    public void Show()
    {
        m_assetProfileInfoParent = Group(m_assetProfileInfoParent, "AssetProfiler");
        m_assetbundleProfileInfoParent = Group(m_assetbundleProfileInfoParent, "AssetbundleProfiler");
        m_poolProfileInfoParent = Group(m_poolProfileInfoParent, "PoolProfiler");
    }

    SceneObject Group(SceneObject? known, string title)
    {
        // The ?? operator sees only whether there is a reference, so Alive has to sort out a
        // destroyed object before it.
        var group = known.Alive() ?? new SceneObject(title);
        group.transform.SetParent(transform);
        return group;
    }

    protected override void LateFrame()
    {
        if (Clock.RealTime < _next)
            return;
        _next = Clock.RealTime + ResourceProfiler.Seconds;
        RefreshAssetInfoShow();
        RefreshAssetbundleInfoShow();
        RefreshPoolInfoShow();
    }

    // Assets and pools show as long as somebody has something of them, bundles as long as they are open.

    public void RefreshAssetInfoShow() => Refresh(m_assetInfoShowMap, m_assetProfileInfoParent,
        ResourceProfiler.Instance.AssetProfileInfos.Where(static info => info.refNum > 0), static info => info.path, static info => info.name);

    public void RefreshAssetbundleInfoShow() => Refresh(m_assetbundleInfoShowMap, m_assetbundleProfileInfoParent,
        ResourceProfiler.Instance.AssetBundleProfileInfos, static info => info.bundleId, static info => info.bundleId.ToString());

    /// <summary>
    /// A pool whose template is gone reports an empty name, which could not serve as key or title,
    /// so it gets no row.
    /// </summary>
    public void RefreshPoolInfoShow() => Refresh(m_poolInfoShowMap, m_poolProfileInfoParent,
        ResourceProfiler.Instance.poolProfileInfos.Where(static info => info.insNum > 0 && info.assetName.Length > 0), static info => info.assetName, static info => info.assetName);

    /// <summary>
    /// Marks and sweeps. With rows A and B and figures for B and C, the first loop makes C and
    /// raises the flag on B and C; the second lowers both flags and removes A, whose flag was down.
    /// </summary>
    static void Refresh<K, Row, T>(Dictionary<K, Row> rows, SceneObject? group, IEnumerable<T> infos, Func<T, K> keyOf, Func<T, string> nameOf)
        where K : notnull where Row : InfoShow<T>, new()
    {
        // There is no group before Show has run. The rows then stay as they are, without a sweep.
        if (group == null)
            return;
        foreach (var info in infos)
        {
            if (!rows.TryGetValue(keyOf(info), out var row))
            {
                var o = new SceneObject(nameOf(info));
                o.transform.SetParent(group.transform);
                rows[keyOf(info)] = row = o.Add<Row>();
            }
            // New rows pass through here as well; without the flag that this raises, the sweep
            // below would destroy them at once.
            row.Reset(info);
        }
        foreach (var (key, row) in rows)
            if (row.Dirty)
                row.Dirty = false;
            else
            {
                // A Dictionary allows Remove during its own enumeration, but adding here would
                // make the loop throw.
                rows.Remove(key);
                Destroy(row.sceneObject);
            }
    }
}

/// <summary>The figures of one thing, on an object of the scene.</summary>
public abstract class InfoShow<T> : Component
{
    /// <summary>Has each new figure logged, too.</summary>
    public bool debugConsole;

    /// <summary>It was there when last looked at.</summary>
    public bool Dirty { get; set; }

    /// <summary>
    /// Take comes first so that the logged text has the new figures. With debugConsole set, a line
    /// is logged at every refresh, also when nothing has changed.
    /// </summary>
    public void Reset(T info)
    {
        Take(info);
        Dirty = true;
        if (debugConsole)
            LogHelper.Debug(ToString());
    }

    /// <summary>
    /// Copies the figures into the subclass's own fields, from which its ToString reads; a new
    /// figure needs a place in both.
    /// </summary>
    protected abstract void Take(T info);
}

public sealed class AssetInfoShow : InfoShow<AssetProfileInfo>
{
    public string assetName = "", path = "";
    public ulong refNum;
    public long menory;

    protected override void Take(AssetProfileInfo info) => (assetName, path, refNum, menory) = (info.name, info.path, info.refNum, info.menory);
    public override string ToString() => $"[AssetInfoShow] name : {assetName}, path : {path}, refNum : {refNum}, menory ; {menory}";
}

public sealed class AssetbundleInfoShow : InfoShow<AssetBundleProfileInfo>
{
    public int bundleID;
    /// <summary>
    /// Can be zero, as the refresh of bundles does not filter by count.
    /// </summary>
    public ulong refNum;

    protected override void Take(AssetBundleProfileInfo info) => (bundleID, refNum) = (info.bundleId, info.refNum);
    public override string ToString() => $"[AssetbundleInfoShow] bundleId : {bundleID}, refNum : {refNum}";
}

public sealed class PoolInfoShow : InfoShow<PoolProfileInfo>
{
    public string poolName = "";
    /// <summary>
    /// Above zero on a row that is filled: once all objects of a pool are given back, the next
    /// sample drops out of the filter and the row goes.
    /// </summary>
    public ulong insNum;

    protected override void Take(PoolProfileInfo info) => (poolName, insNum) = (info.assetName, info.insNum);
    public override string ToString() => $"[PoolInfoShow] name : {poolName}, insNum : {insNum}";
}
