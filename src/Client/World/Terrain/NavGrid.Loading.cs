using Vela.GameResource;

namespace Vela.Client;

public static partial class NavGrid // loading
{
    const int FileChunk = 64;

    /// <summary>A grid that a worker has read before it is asked for.</summary>
    static Ahead? _ahead;

    sealed record Ahead(string File, NavGridCells Cells, NavGridAreas Areas);

    /// <summary>Reads a grid of the game's packages for the load that comes. What is wrong with it shows then. Any thread may do it.</summary>
    internal static void ReadAhead(string fileName)
    {
        try
        {
            var cells = NavGridCells.Read(ReadPacked(fileName));
            _ahead = new(fileName, cells, new(cells));
        }
        catch (Exception) // a broken file fails in its own way
        {
            _ahead = null;
        }
    }

    /// <summary>Loads the grid of the current scene.</summary>
    public static bool LoadZipedNavGrid(int navGridId)
    {
        ready = false;
        DLCTrace.TraceAsset(Config.sceneABPath + "/NavGrid.bytes");
        if (AssetManager.FindSceneFile("navgrid.bytes") is { } file)
            return LoadZipedNavGrid("", file);
        LogHelper.ErrorFormat("can not load & navgird :{0} ", $"{Config.sceneABPath} ({navGridId})");
        return false;
    }

    /// <param name="mountPath">Empty: the file lies in the game's packages.</param>
    public static bool LoadZipedNavGrid(string mountPath, string fileName)
    {
        StopFindPath();
        var ahead = _ahead;
        _ahead = null;
        try
        {
            if (ahead is { } read && read.File == fileName)
            {
                (_grid, _areas, ready) = (read.Cells, read.Areas, true);
                return true;
            }
            Use(NavGridCells.Read(mountPath.Length > 0 ? File.ReadAllBytes(Path.Combine(mountPath, fileName)) : ReadPacked(fileName)));
            return true;
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            LogHelper.ErrorFormat("Can not load nav grid:{0}@{1}, what:{2}", mountPath, fileName, e.Message);
            if (mountPath.Length == 0)
                AssetManager.MarkBroken("navgrid.bytes");
            return false;
        }
    }

    /// <summary>A whole file of the game's packages.</summary>
    public static byte[] ReadPacked(string fileName)
    {
        using var stream = new PakqStream(fileName, FileChunk);
        return stream.ReadAll();
    }

    /// <summary>This grid takes the place of the one before.</summary>
    public static void Use(NavGridCells grid)
    {
        StopFindPath();
        (_grid, _areas) = (grid, new(grid));
        ready = true;
    }

    public static void UnloadNavGrid()
    {
        StopFindPath();
        SearchNotes.Forget();
        (_grid, _areas, ready) = (NavGridCells.None, null, false);
    }
}
