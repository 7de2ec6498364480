namespace Vela.Client;

/// <summary>Finds the ways that the role goes by itself: within its scene, and through the doors to others.</summary>
public static class FindRoadTool
{
    public enum FindType { Normal, Map }

    public const string TryCrossFindRoadTimeKey = "TryCrossFindRoadTimeKey";

    static SameSceneFindRoad mSameFind = new();
    static CrossSceneFindRoad mCrossFind = new();
    static MapFindRoad mMapFind = new();
    /// <summary>Serves the last request.</summary>
    static FindRoadBase? mFindPath;

    /// <summary>A trip that goes on once the server has put the role elsewhere in this scene, or into another one.</summary>
    public static FindRoadTransferData? sameSceneTransfer { get; set; }
    /// <inheritdoc cref="sameSceneTransfer"/>
    public static FindRoadTransferData? crossSceneTransfer { get; set; }

    public static bool isAutoMoving => mFindPath is { isAutoMoving: true };
    public static bool isSynServerPos => mFindPath is { isAutoMoving: true, isMovePause: false };
    /// <summary>The way ends at a door, and the trip goes on behind it.</summary>
    public static bool GoesOnElsewhere => mFindPath is { isAutoMoving: true, GoesOnElsewhere: true };

    /// <param name="pathFindOKCallback">Gets the cells of the way; none when the start is near enough.</param>
    /// <param name="distance">As near as that is there.</param>
    public static void StartFindPath(FindType type, string sceneId, Vector3 start, Vector3 target, float distance,
        Action<List<NavGridIndex>?>? pathFindOKCallback, Action? pathFindErrorCallback, bool inFly)
    {
        var isHere = sceneId == GameSceneManager.sceneID.ToString() || GameSceneManager.GetSceneMode() == SceneMode.PlunderBattle;
        FindRoadBase finder = type == FindType.Map ? mMapFind : isHere ? mSameFind : mCrossFind;
        CheckPathClear(finder);
        finder.inFly = inFly && SceneData.GetTpl(FindRoadBase.SceneNumber(sceneId)) is null or { FlyEnable: 1 };
        finder.StartFindPath(sceneId, start, target, distance, pathFindOKCallback, pathFindErrorCallback);
    }

    public static void CheckPathClear(FindRoadBase finder)
    {
        if (mFindPath != finder)
            mFindPath?.BreakAutoMove();
        mFindPath = finder;
    }

    /// <summary>How far one has to walk.</summary>
    public static float TryFindPath(Vector3 start, Vector3 target) => mFindPath?.TryFindPath(start, target) ?? Vector3.Distance(start, target);

    public static void BreakAutoMove()
    {
        if (isAutoMoving)
            mFindPath!.BreakAutoMove();
    }

    /// <summary>The world is left: whoever comes next begins without the trips of the last one.</summary>
    public static void Clear()
    {
        mSameFind.BreakAutoMove();
        mCrossFind.BreakAutoMove();
        mMapFind.BreakAutoMove();
        (mSameFind, mCrossFind, mMapFind, mFindPath) = (new(), new(), new(), null); // they know who asked last
        ForgetTransfers();
    }

    /// <summary>The server won't move the role after all: it must not set off when something else does.</summary>
    public static void ForgetTransfers() => (sameSceneTransfer, crossSceneTransfer) = (null, null);

    /// <summary>The role has come through a door on its way: goes on from there. False when it was on no such way.</summary>
    public static bool TryCrossFindRoad(Vector3 start, Action<List<NavGridIndex>?>? pathOkCallback)
    {
        if (mFindPath is not CrossSceneFindRoad)
            return false;
        if (GameConfigManager.GetIntVal("TryCrossFindRoadTimeKeyValue") is not 0 and var delay)
            TimerManager.AddTimer(TryCrossFindRoadTimeKey, delay, _ => (mFindPath as CrossSceneFindRoad)?.TryCrossFindRoad(start, pathOkCallback));
        else
            ((CrossSceneFindRoad)mFindPath).TryCrossFindRoad(start, pathOkCallback);
        return true;
    }
}

/// <summary>Where a trip goes on after the server has put the role somewhere.</summary>
public sealed class FindRoadTransferData
{
    /// <summary><see cref="NullVector.NULL_VECTOR3"/>: nowhere.</summary>
    public Vector3 targetPosAfterTransfer { get; init; } = NullVector.NULL_VECTOR3;
    /// <summary>None for the scene that the role is in.</summary>
    public string targetSceneAfterTransfer { get; init; } = "";
    /// <summary>The trip is over when the role comes into another scene than that.</summary>
    public bool IsOnlyThere { get; init; }
    public Action? endActionAfterTransfer { get; init; }
    public float minDisAfterTransfer { get; init; } = 2;
    public CRoleObject.AutoMoveMode moveModeAfterTransfer { get; init; } = CRoleObject.AutoMoveMode.PLANE;
    /// <summary>Which line of the scene to change to first; 0 for any.</summary>
    public byte branchNoAfterTransfer { get; init; }
}

public sealed partial class FrameDriver
{
    partial void AddRoadControl(SceneObject controls) => controls.Add<CrossMapControl>();
    partial void ClearRoads() => FindRoadTool.Clear();
}
