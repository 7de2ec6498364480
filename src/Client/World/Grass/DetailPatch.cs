using System.Runtime.InteropServices;

namespace Vela.Client;

/// <summary>Two bytes for each sample of a patch. They may stay in the file until somebody asks.</summary>
struct Samples<T> where T : unmanaged
{
    T[]? _items;
    ArraySegment<byte> _inFile;

    public readonly bool IsThere => _items is not null || _inFile.Count > 0;
    public T[]? Items => _items ??= _inFile.Count > 0 ? MemoryMarshal.Cast<byte, T>(_inFile).ToArray() : null;

    public T[] Make(int count) => Items ?? (_items = new T[count]);
    public void TakeLater(ArraySegment<byte> inFile) => (_items, _inFile) = (null, inFile);
}

/// <summary>
/// A square of the scene with its grass: for each sample how much grows there of up to four kinds, and how high the ground is.
/// </summary>
public sealed class DetailPatch
{
    public const int MostLayers = 4;
    const float HeightStep = .1f, StepsPerUnit = 10; // to divide by a tenth would lose some

    internal Samples<ushort> Counts;
    internal Samples<short> OwnHeights;

    public DetailPatch(int samples) => DoDetailPatch(samples);

    public Bounds bounds { get; private set; }
    /// <summary>Its counts have changed.</summary>
    public bool dirty { get; set; }
    /// <summary>The kind of each layer, by its place among the prototypes.</summary>
    public List<int> layerIndices { get; } = [];
    public int m_patchSamples { get; private set; }

    /// <summary>The counts of all layers, four bits for each, with x + z * samples. They are made when somebody asks.</summary>
    public ushort[] numberOfObjects => Counts.Make(m_patchSamples * m_patchSamples);

    public bool HasHeights => OwnHeights.IsThere;

    public void DoDetailPatch(int samples)
    {
        (bounds, dirty, m_patchSamples, Counts, OwnHeights) = (default, false, samples, default, default);
        layerIndices.Clear();
    }

    public bool IsEmpty() => !Counts.IsThere;

    /// <summary>The counts, when anything grows there.</summary>
    public ushort[]? GetRealNumberOfObjects() => Counts.Items.AsSpan().ContainsAnyExcept((ushort)0) ? Counts.Items : null;

    // Heights, in tenths

    /// <summary>Room for the heights that come from a file.</summary>
    public void InitHeights(int patchIndex, int length, int patchCount)
    {
        var samples = m_patchSamples * m_patchSamples;
        if (length == samples)
            OwnHeights.Make(samples);
        else if (length != 0)
            LogHelper.WarningFormat("patch ({0},{1}) init height failed, size {2} mismatch {3}", patchIndex % patchCount, patchIndex / patchCount, length, samples);
    }

    /// <summary>With z + x * samples; none where the ground itself is asked.</summary>
    internal Span<short> Heights => OwnHeights.Items;

    /// <summary>Takes them from the ground.</summary>
    /// <param name="size">Of the scene.</param>
    public void CalcHeights(TerrainData terrainData, int patchX, int patchY, int patchCount, Vector3 size)
    {
        var heights = OwnHeights.Make(m_patchSamples * m_patchSamples);
        for (var x = 0; x < m_patchSamples; x++)
            for (var z = 0; z < m_patchSamples; z++)
            {
                var at = new Vector2(patchX + (float)x / m_patchSamples, patchY + (float)z / m_patchSamples) / patchCount * new Vector2(size.X, size.Z);
                heights[z + x * m_patchSamples] = (short)(terrainData.GetHeight((int)MathF.Round(at.X), (int)MathF.Round(at.Y)) * StepsPerUnit);
            }
    }

    public float GetHeight(float x, float z)
    {
        if (OwnHeights.Items is not { } heights)
            return 0;
        var last = m_patchSamples - 1;
        return heights[(int)Math.Clamp(z, 0, last) + (int)Math.Clamp(x, 0, last) * m_patchSamples] * HeightStep;
    }

    public Vector3 GetNormal(float x, float z)
    {
        var (left, low) = (MathF.Floor(x), MathF.Floor(z));
        Vector3 Row(float row) => Vector3.Lerp(CalculateNormalSobel(left, row), CalculateNormalSobel(left + 1, row), x - left);
        return Vector3.Normalize(Vector3.Lerp(Row(low), Row(low + 1), z - low));
    }

    public Vector3 CalculateNormalSobel(float x, float z)
    {
        float Column(float at) => GetHeight(at, z - 1) + 2 * GetHeight(at, z) + GetHeight(at, z + 1);
        float Row(float at) => GetHeight(x - 1, at) + 2 * GetHeight(x, at) + GetHeight(x + 1, at);
        return Vector3.Normalize(new(Column(x - 1) - Column(x + 1), 8, Row(z - 1) - Row(z + 1)));
    }

    public static byte FloatToByte(float f, int shift) => (byte)MathF.Round(f * (byte)(1 << shift));
    public static float ByteToFloat(byte b, int shift) => b / (float)(byte)(1 << shift);
}
