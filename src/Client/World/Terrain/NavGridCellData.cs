namespace Vela.Client;

/// <summary>
/// One surface of a cell in 32 bits: its height in sixteenths, the free room above it in quarters, its kind and four bits
/// for whoever stands there. With the highest bit set it names a run of surfaces instead.
/// </summary>
public record struct NavGridCellData(uint data)
{
    public enum StoreType { Data, Index }

    public enum SurfaceType : byte { NoStanding, Ground, Roof, Edge, Water, Road, None = 255 }

    const int HeightAt = 4, YAt = 15, TypeAt = 28, StoreAt = 31, IndexAt = 7;
    const uint UserMask = 15, HeightMask = 0x7ff, YMask = 0x1fff, TypeMask = 7, CountMask = 127, IndexMask = 0xffffff;
    const float HeightSteps = 4, YSteps = 16;

    public static NavGridCellData None => default;

    public readonly bool valid => data != 0;
    public readonly StoreType storeType => (StoreType)(data >> StoreAt);

    public SurfaceType surfaceType
    {
        readonly get => (SurfaceType)(data >> TypeAt & TypeMask);
        set => Put((uint)value, TypeMask, TypeAt);
    }

    /// <summary>Rounded up.</summary>
    public float y
    {
        readonly get => (data >> YAt & YMask) / YSteps;
        set => Put((uint)MathF.Ceiling(value * YSteps), YMask, YAt);
    }

    /// <summary>Free room above, rounded up; 0 for the open sky. Of water, its depth.</summary>
    public float height
    {
        readonly get => (data >> HeightAt & HeightMask) / HeightSteps;
        set => Put((uint)MathF.Ceiling(value * HeightSteps), HeightMask, HeightAt);
    }

    public readonly bool hasHeight => (data >> HeightAt & HeightMask) != 0;

    /// <summary>1 while something stands there.</summary>
    public int userData
    {
        readonly get => (int)(data & UserMask);
        set => Put((uint)value, UserMask, 0);
    }

    public readonly int index => (int)(data >> IndexAt & IndexMask);
    public readonly int data1Count => (int)(data & CountMask);

    void Put(uint value, uint mask, int at) => data = data & ~(mask << at) | (value & mask) << at;

    public static NavGridCellData GenerateEmpty() => default;
    public static NavGridCellData GenerateIndex(int index, int count) => new(1u << StoreAt | ((uint)index & IndexMask >> 1) << IndexAt | (uint)count & CountMask);

    public static NavGridCellData GenerateData(SurfaceType surfaceType, float y, float height, int userData) =>
        new() { surfaceType = surfaceType, y = y, height = height, userData = userData };
}

/// <summary>One surface of one cell, as paths name them.</summary>
public readonly record struct NavGridIndex(uint inner)
{
    const int SurfaceAt = 3, ZAt = 7, XAt = 17;
    const uint ExtraMask = 7, SurfaceMask = 15, CellMask = 1023;

    public NavGridIndex(int x, int z, int sindex, int ext = 0) :
        this(((uint)x & CellMask) << XAt | ((uint)z & CellMask) << ZAt | ((uint)sindex & SurfaceMask) << SurfaceAt | (uint)ext & ExtraMask) { }

    public static NavGridIndex None => default;

    public int x => (int)(inner >> XAt & CellMask);
    public int z => (int)(inner >> ZAt & CellMask);
    public int surfaceIndex => (int)(inner >> SurfaceAt & SurfaceMask);
    public int extra => (int)(inner & ExtraMask);
    public uint innerWithoutExtra => inner & ~ExtraMask;
    public bool valid => inner != 0;
}
