/*
 * Copies the figures of the asset, bundle and pool managers into three dictionaries, and the
 * getters read only these, so an answer is as old as the last sample. Init registers Update with
 * ResourceUpdater, which runs it in its LateUpdate pass, and the clock lets one round of samples
 * through per interval. Each round empties a dictionary and asks the manager again about every id
 * that it lists.
 */
using System.Diagnostics.CodeAnalysis;

namespace Vela.GameResource;

/// <summary>For developers: what the resource layer holds, looked at every few seconds.</summary>
public sealed class ResourceProfiler : ResourceSingleton<ResourceProfiler>
{
    /// <summary>
    /// ResourceProflierShow waits as long between its refreshes, but on a clock of its own, so a
    /// row can show a sample that is nearly one interval old.
    /// </summary>
    internal const float Seconds = 3;

    readonly Dictionary<ulong, AssetProfileInfo> m_assetProfileInfoMap = [];
    readonly Dictionary<int, AssetBundleProfileInfo> m_assetBundleProfileInfoMap = [];
    readonly Dictionary<ulong, PoolProfileInfo> m_poolProfileInfoMap = [];
    double _next;

    protected override bool Init()
    {
        ResourceUpdater.Instance.RegisterUpdater(Update);
        return true;
    }

    public override bool UnInit()
    {
        // Delegates made from the same method and object are equal, so this finds the step that
        // Init registered.
        ResourceUpdater.Instance.UnRegisterUpdater(Update);
        return base.UnInit();
    }

    public int AssetTotalNum => m_assetProfileInfoMap.Count;
    public int AssetBundleTotalNum => m_assetBundleProfileInfoMap.Count;
    public int PoolTotalNum => m_poolProfileInfoMap.Count;
    public List<AssetProfileInfo> AssetProfileInfos => [.. m_assetProfileInfoMap.Values];
    public List<AssetBundleProfileInfo> AssetBundleProfileInfos => [.. m_assetBundleProfileInfoMap.Values];
    public List<PoolProfileInfo> poolProfileInfos => [.. m_poolProfileInfoMap.Values];

    /// <summary>
    /// Null means that the last sample did not have it; something loaded since then is missing too.
    /// </summary>
    public AssetProfileInfo? GetAssetProfileInfo(ulong pathHash) => m_assetProfileInfoMap.GetValueOrDefault(pathHash);
    public AssetBundleProfileInfo? GetAssetBundleProfileInfo(int bundleId) => m_assetBundleProfileInfoMap.GetValueOrDefault(bundleId);
    public PoolProfileInfo? GetPoolProfileInfo(ulong keyHash) => m_poolProfileInfoMap.GetValueOrDefault(keyHash);

    /// <summary>Shows the figures as objects of the scene.</summary>
    [SuppressMessage("Performance", "CA1822", Justification = "Asking for it starts the profiler.")]
    public void ShowProfiler() => ResourceProflierShow.ShowProfiler();

    public void Update()
    {
        if (Clock.RealTime < _next)
            return;
        // Counted from now and not from the time it was due, so a long pause is followed by one
        // sample: due at 3 and run at 7.5, the next is due at 10.5.
        _next = Clock.RealTime + Seconds;
        AssetSample();
        AssetBundleSample();
        PoolSample();
    }

    public void AssetSample() => Sample(m_assetProfileInfoMap, ResourceDataManager.Instance.GetResourcePathList(), ResourceDataManager.Instance.GetProfileInfo);
    public void AssetBundleSample() => Sample(m_assetBundleProfileInfoMap, AssetBundleManager.Instance.GetAssetBundleList(), AssetBundleManager.Instance.GetProfileInfo);
    public void PoolSample() => Sample(m_poolProfileInfoMap, ResourcePoolManager.Instance.GetKeyHashList(), ResourcePoolManager.Instance.GetProfileInfo);

    /// <summary>
    /// The ids may be a live view, as the pool manager's key list is, so ask must not add or remove
    /// any while the loop runs. An id for which it returns null is left out.
    /// </summary>
    static void Sample<K, T>(Dictionary<K, T> into, IReadOnlyCollection<K> ids, Func<K, T?> ask) where K : notnull where T : class
    {
        into.Clear();
        foreach (var id in ids)
            if (ask(id) is { } info)
                into[id] = info;
    }
}
