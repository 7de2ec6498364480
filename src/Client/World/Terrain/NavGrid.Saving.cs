namespace Vela.Client;

public static partial class NavGrid // making and writing grids, for those who change a scene
{
    const int Fine = 0, Failed = -1;

    /// <summary>An empty grid takes the place of the one before.</summary>
    public static int Create(float cellx, float cellz, int countx, int countz)
    {
        if (cellx <= 0 || cellz <= 0 || countx <= 0 || countz <= 0)
            return Failed;
        var wasReady = ready;
        Use(new(new(cellx, cellz), countx, countz, new NavGridCellData[countx * countz], []));
        ready = wasReady;
        return Fine;
    }

    /// <param name="data0">A word for each cell.</param>
    /// <param name="data1">The surfaces of cells that have several.</param>
    public static int SetData(uint[] data0, uint[] data1)
    {
        if (data0.Length != _grid.Cells.Length)
            return Failed;
        var wasReady = ready;
        Use(_grid with { Cells = Array.ConvertAll(data0, static word => new NavGridCellData(word)), Runs = Array.ConvertAll(data1, static word => new NavGridCellData(word)) });
        ready = wasReady;
        return Fine;
    }

    /// <param name="filename">One that isn't rooted lies in the folder of the game's data.</param>
    /// <param name="ziped">It goes beside the file that is packed of it.</param>
    public static int Save(string filename, bool ziped)
    {
        const string assets = "Assets/";
        if (!Path.IsPathRooted(filename))
            filename = Path.Combine(PlatformUtils.dataPath, filename.StartsWith(assets, StringComparison.Ordinal) ? filename[assets.Length..] : filename);
        if (ziped)
            filename += ".tmp";
        try
        {
            // Written beside and then swapped: whatever happens, one of the two is whole.
            Directory.CreateDirectory(Path.GetDirectoryName(filename)!);
            File.WriteAllBytes(filename + ".new", _grid.Write());
            File.Move(filename + ".new", filename, overwrite: true);
            return Fine;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogHelper.Error($"[NavGrid] {filename} can't be written: {e.Message}");
            return Failed;
        }
    }
}
