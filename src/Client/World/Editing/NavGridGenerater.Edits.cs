/*
 * Remembers which surfaces were changed by hand, so that a newly generated grid can take those
 * changes over. MarkNavGridEdit sets marks in the static editMeta, LoadNavGridEditMeta and
 * SaveNavGridEditMeta keep them in a file for each scene, and GenerateNavGrid ends with
 * ApplyModifyMeta. The marks hold no values: type and user data are copied from NavGrid, which
 * must still hold the edited grid then.
 */
namespace Vela.Client;

/// <summary>Which surfaces of a cell were changed by hand, and how many it had then.</summary>
public record struct NavGridCellMeta(uint inner)
{
    /// <summary>
    /// The low four bits hold the count, up to 15, and each bit above stands for a surface. Three
    /// surfaces with number 1 changed give 3 + 32 = 35.
    /// </summary>
    const uint CountMask = 15;
    const int FirstSurface = 4;

    public readonly bool hasModified => inner > CountMask;
    public readonly bool HasSurfaceModified(int s) => (inner & 1u << FirstSurface + s) != 0;
    public void MarkSurfaceModify(int s) => inner |= 1u << FirstSurface + s;
    public void Reset() => inner = 0;

    public int surfaceCount
    {
        readonly get => (int)(inner & CountMask);
        set => inner = inner & ~CountMask | (uint)value & CountMask;
    }
}

public sealed partial class NavGridGenerater // what hands changed
{
    /// <summary>Along z and then x; none when nothing was changed.</summary>
    public static NavGridCellMeta[,]? editMeta { get; set; }

    static string MetaPath(int sceneId) => $"Assets/DataRes/Scenes/Scenes/{sceneId}/NavGridMeta.bytes";

    /// <summary>Does again what was done by hand in the grid that the game has now, wherever a cell has as many surfaces as then.</summary>
    public void ApplyModifyMeta(bool resetMissingMatch)
    {
        // Marks for a grid of another size are left as they are, even with resetMissingMatch.
        if (editMeta is not { } edits || edits.GetLength(0) != cellZCount || edits.GetLength(1) != cellXCount)
            return;
        for (var iz = 0; iz < cellZCount; iz++)
            for (var ix = 0; ix < cellXCount; ix++)
            {
                // By reference, or Reset would clear a copy.
                ref var edit = ref edits[iz, ix];
                if (!edit.hasModified)
                    continue;
                var surfaces = Surfaces(ix, iz);
                // Marks go by position in the cell, so with another count they could land on the
                // wrong surface.
                if (edit.surfaceCount == surfaces.Length && NavGrid.GetCellWithIndex(ix, iz, out var known) == surfaces.Length)
                {
                    // Surfaces gives a span over the grid's own arrays, so this writes into them.
                    // Heights stay as newly sampled.
                    for (var s = 0; s < surfaces.Length; s++)
                        if (edit.HasSurfaceModified(s))
                            (surfaces[s].surfaceType, surfaces[s].userData) = (known[s].surfaceType, known[s].userData);
                }
                else if (resetMissingMatch)
                    edit.Reset();
            }
    }

    public static void MarkNavGridEdit(int x, int z, int surfaceIndex, int surfaceCount)
    {
        // A grid of another size starts with an empty array, and earlier marks are dropped.
        if (editMeta is null || editMeta.GetLength(0) != NavGrid.cellZCount || editMeta.GetLength(1) != NavGrid.cellXCount)
            editMeta = new NavGridCellMeta[NavGrid.cellZCount, NavGrid.cellXCount];
        editMeta[z, x].surfaceCount = surfaceCount;
        editMeta[z, x].MarkSurfaceModify(surfaceIndex);
    }

    public static void LoadNavGridEditMeta(int sceneId)
    {
        // Cleared first, so that a scene without a file doesn't keep the marks of the one before.
        editMeta = null;
        if (!File.Exists(MetaPath(sceneId)))
            return;
        using var file = new SceneFileReader(File.ReadAllBytes(MetaPath(sceneId)));
        var (columns, rows) = (file.ReadInt32(), file.ReadInt32());
        // Multiplies as long, since 65536 by 65536 would be 0 as int, and refuses sizes beyond the
        // file before memory is taken for them.
        if (columns < 0 || rows < 0 || (long)columns * rows > file.BaseStream.Length / sizeof(uint))
            throw new InvalidDataException($"{columns} by {rows} cells in {file.BaseStream.Length} bytes");
        editMeta = new NavGridCellMeta[rows, columns];
        for (var z = 0; z < rows; z++)
            for (var x = 0; x < columns; x++)
                editMeta[z, x] = new(file.ReadUInt32());
    }

    public static void SaveNavGridEditMeta(int sceneId)
    {
        if (editMeta is not { Length: > 0 } edits)
            return;
        var path = MetaPath(sceneId);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        // Written beside the old file and closed before the move, so a write that breaks off
        // leaves the old one whole.
        using (var file = new BinaryWriter(File.Create(path + ".new")))
        {
            file.Write(edits.GetLength(1));
            file.Write(edits.GetLength(0));
            // Goes through x within z, the order in which loading reads.
            foreach (var edit in edits)
                file.Write(edit.inner);
        }
        File.Move(path + ".new", path, overwrite: true);
    }
}
