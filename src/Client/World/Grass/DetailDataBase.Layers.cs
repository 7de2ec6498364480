/*
 * Reads and writes how much of each kind grows at the scene's samples. Covered cuts a rectangle
 * into one piece per patch, and GetLayer, SetLayer and GetSupportedLayers go through those pieces.
 * Each patch numbers its kinds for itself: a kind's place in layerIndices is its layer, and the
 * layer picks four bits in every sample's count. So layerIndices and the counts have to stay in
 * step, and a layer number means nothing in another patch.
 */
namespace Vela.Client;

public sealed partial class DetailDataBase // how much grows where, for those who change the scene
{
    const string NoResolution = "Terrain has zero detail resolution";

    /// <summary>The part of a patch that a rectangle covers, in its own samples.</summary>
    readonly record struct Cover(DetailPatch Patch, int PatchX, int PatchY, int FromX, int FromY, int ToX, int ToY);

    /// <summary>
    /// The To ends are exclusive. With 8 samples a patch, xBase 6 and width 10, patches 0, 1 and 2
    /// get 6 to 8, 0 to 8 and 0 to 0; the last holds nothing and is dropped.
    /// </summary>
    IEnumerable<Cover> Covered(int xBase, int yBase, int width, int height)
    {
        int PatchOf(int sample) => Math.Clamp(sample / m_PatchSamples, 0, m_PatchCount - 1);
        int From(int start, int patch) => Math.Clamp(start - patch * m_PatchSamples, 0, m_PatchSamples - 1);
        int To(int end, int patch) => Math.Clamp(end - patch * m_PatchSamples, 0, m_PatchSamples);
        for (var y = PatchOf(yBase); y <= PatchOf(yBase + height); y++)
            for (var x = PatchOf(xBase); x <= PatchOf(xBase + width); x++)
            {
                var cover = new Cover(GetPatch(x, y), x, y, From(xBase, x), From(yBase, y), To(xBase + width, x), To(yBase + height, y));
                if (cover.ToX > cover.FromX && cover.ToY > cover.FromY)
                    yield return cover;
            }
    }

    /// <summary>How much of a kind grows in a rectangle of the scene's samples.</summary>
    public int[,]? GetLayer(int xBase, int yBase, int totalWidth, int totalHeight, int detailIndex)
    {
        // Has to come before Covered: without patches its upper limit would be -1, below the lower
        // one, and Math.Clamp throws.
        if (m_PatchCount < 1)
        {
            LogHelper.Error(NoResolution);
            return null;
        }
        var counts = new int[totalWidth, totalHeight];
        foreach (var part in Covered(xBase, yBase, totalWidth, totalHeight))
        {
            var layer = part.Patch.layerIndices.IndexOf(detailIndex);
            // IsEmpty is asked first because reading numberOfObjects would create the array, and
            // the patch would no longer be empty. What is skipped stays 0.
            if (layer < 0 || part.Patch.IsEmpty())
                continue;
            for (var y = part.FromY; y < part.ToY; y++)
                for (var x = part.FromX; x < part.ToX; x++)
                    if (IsIn(counts, part.PatchX * m_PatchSamples + x - xBase, part.PatchY * m_PatchSamples + y - yBase, out var column, out var row))
                        counts[column, row] = GetLayerNumbertOfObjects(part.Patch.numberOfObjects[GetIndex(x, y)], layer);
        }
        return counts;
    }

    /// <summary>How much of the first four kinds grows at a sample of the scene: four bits for each.</summary>
    public ushort GetKinds(int x, int y)
    {
        // The sample must lie in the scene; nothing is clamped here.
        var patch = GetPatch(x / m_PatchSamples, y / m_PatchSamples);
        if (patch.IsEmpty() || patch.numberOfObjects[GetIndex(x % m_PatchSamples, y % m_PatchSamples)] is not (not 0 and var counts))
            return 0;
        var kinds = 0;
        // Moves counts from the patch's layers to the kinds' own numbers: with layerIndices 2, 0
        // and counts 0x0053 the result is 0x0305. Kinds from 4 on leave the value as it is.
        for (var layer = 0; layer < patch.layerIndices.Count; layer++)
            kinds = SetLayerNumberOfObjects(kinds, patch.layerIndices[layer], GetLayerNumbertOfObjects(counts, layer));
        return (ushort)kinds;
    }

    /// <summary>Lets so much of a kind grow there. Patches with four other kinds take none.</summary>
    public void SetLayer(int xBase, int yBase, int totalWidth, int totalHeight, int detailIndex, int[,] buffer)
    {
        if (detailIndex >= m_DetailPrototypes.Count)
        {
            LogHelper.Error("Detail index out of bounds in DetailDatabase.SetLayers");
            return;
        }
        if (m_PatchCount < 1)
        {
            LogHelper.Error(NoResolution);
            return;
        }
        foreach (var part in Covered(xBase, yBase, totalWidth, totalHeight))
        {
            var layer = AddLayerIndex(detailIndex, part.Patch);
            if (layer < 0)
                continue;
            var counts = part.Patch.numberOfObjects;
            for (var y = part.FromY; y < part.ToY; y++)
                for (var x = part.FromX; x < part.ToX; x++)
                {
                    if (!IsIn(buffer, part.PatchX * m_PatchSamples + x - xBase, part.PatchY * m_PatchSamples + y - yBase, out var column, out var row))
                        continue;
                    ref var count = ref counts[GetIndex(x, y)];
                    // A negative count would, once shifted, spill into the bits of higher layers.
                    // Above 15 the setter stores 15.
                    var wanted = Math.Clamp(buffer[column, row], 0, 255);
                    if (wanted == GetLayerNumbertOfObjects(count, layer))
                        continue;
                    count = (ushort)SetLayerNumberOfObjects(count, layer, wanted);
                    part.Patch.dirty = true;
                }
            // A layer without any growth gives its place back, so that another kind can have it.
            if (Array.TrueForAll(counts, count => GetLayerNumbertOfObjects(count, layer) == 0))
                RemoveLocalLayerIndex(layer, part.Patch);
        }
        ResetDirtyDetails();
    }

    /// <summary>A rectangle may reach beyond the scene.</summary>
    static bool IsIn(int[,] counts, int x, int y, out int column, out int row)
    {
        (column, row) = (x, y);
        // Also needed for a rectangle that starts past the far side: From stops at the last
        // sample, which then gets a negative column or row.
        return x >= 0 && y >= 0 && x < counts.GetLength(0) && y < counts.GetLength(1);
    }

    /// <summary>The kinds that grow in a rectangle.</summary>
    public List<int>? GetSupportedLayers(int xBase, int yBase, int totalWidth, int totalHeight)
    {
        if (m_PatchCount < 1)
        {
            LogHelper.Error(NoResolution);
            return null;
        }
        // Goes by whole patches, not by the samples inside the rectangle. The unsigned comparison
        // drops negative numbers too.
        return [.. Covered(xBase, yBase, totalWidth, totalHeight).SelectMany(static part => part.Patch.layerIndices).Where(i => (uint)i < (uint)m_DetailPrototypes.Count).Distinct().Order()];
    }

    /// <summary>The layer that a kind has in a patch; a new one if there is room, else -1.</summary>
    public static int AddLayerIndex(int detailIndex, DetailPatch patch)
    {
        var layer = patch.layerIndices.IndexOf(detailIndex);
        if (layer >= 0 || patch.layerIndices.Count >= DetailPatch.MostLayers)
            return layer;
        // Appended, so existing layers keep their bits. The new layer's bits are already 0, since
        // removal shifts zeros in at the top.
        patch.layerIndices.Add(detailIndex);
        return patch.layerIndices.Count - 1;
    }

    /// <summary>
    /// Higher layers move down by one, so layer numbers fetched earlier for this patch no longer
    /// hold.
    /// </summary>
    public static void RemoveLocalLayerIndex(int layer, DetailPatch patch)
    {
        if ((uint)layer >= (uint)patch.layerIndices.Count)
            return;
        patch.layerIndices.RemoveAt(layer);
        // Removing layer 1 turns 0x4321 into 0x0431.
        foreach (ref var count in patch.IsEmpty() ? [] : patch.numberOfObjects.AsSpan())
            count = (ushort)RemoveLayerNumberOfObjects(count, layer);
    }
}
