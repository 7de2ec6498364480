namespace Vela.Client;

/// <summary>Bits of a cell that tell what lies there.</summary>
public enum EGridType { IsTree, IsWalkBlocker, IsFlyBlocker, IsBuildBlocker, IsDynamicWalkBlocker, IsBlight, IsNoWater, IsCliff }

/// <summary>What lies on a cell, and whom that keeps from walking there.</summary>
public sealed class GridInformation
{
    const int Blocking = 1 << (int)EGridType.IsTree | 1 << (int)EGridType.IsWalkBlocker | 1 << (int)EGridType.IsDynamicWalkBlocker;

    /// <summary>By the size of who wants to walk. None before the first update.</summary>
    Dictionary<int, bool>? _WalkBlocker;

    /// <summary>Larger ones have no mark.</summary>
    public int MaxDynamicCollisizeSize { get; set; }
    /// <summary>A bit for each <see cref="EGridType"/>.</summary>
    public int Data { get; set; }
    public bool IsTree => (Data & 1 << (int)EGridType.IsTree) != 0;

    public bool IsWalkBlocker(int collisionSize) => _WalkBlocker?.GetValueOrDefault(collisionSize) == true;
    public void SetWalkBlocker(int collisionSize, bool blocks) => (_WalkBlocker ??= Marks())[collisionSize] = blocks;

    /// <summary>Works out the mark for the smallest size; the others are set by hand.</summary>
    public void UpdateWalkBlocker() => SetWalkBlocker(0, (Data & Blocking) != 0);

    Dictionary<int, bool> Marks() => Enumerable.Range(0, MaxDynamicCollisizeSize + 1).ToDictionary(static size => size, static _ => false);
}
