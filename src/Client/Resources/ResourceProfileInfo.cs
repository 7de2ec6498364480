namespace Vela.GameResource;

/// <summary>A loaded asset: its kind, its holders, and the bytes that it takes with its parts.</summary>
public sealed record AssetProfileInfo(string name, string path, Type type, ulong refNum, long menory);

/// <summary>An open bundle and its holders.</summary>
public sealed record AssetBundleProfileInfo(int bundleId, ulong refNum);

/// <summary>A pool, by its template's name, and its objects out in the world.</summary>
public sealed record PoolProfileInfo(string assetName, ulong insNum);
