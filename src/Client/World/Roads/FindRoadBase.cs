namespace Vela.Client;

/// <summary>One request for a way at a time: it is under way from the question to the answer.</summary>
public abstract class FindRoadBase
{
    const float Height = 1, Radius = 1, LongestSearch = 3;

    protected float minDistance;
    protected Vector3 findStartPos = NullVector.NULL_VECTOR3, findTargetPos = NullVector.NULL_VECTOR3;
    /// <summary>-1 for none.</summary>
    protected int findTargetSceneID = -1;
    protected Action<List<NavGridIndex>?>? mFindPathOk;
    protected Action? mfindPathError;

    public bool isAutoMoving { get; protected set; }
    public bool isMovePause { get; protected set; } = true;
    /// <summary>Through the air, where it can.</summary>
    public bool inFly { get; set; }
    public virtual bool GoesOnElsewhere => false;

    public static int SceneNumber(string sceneId) => TemplateUtilTools.IntParse(sceneId, -1);

    public abstract void StartFindPath(string sceneId, Vector3 start, Vector3 target, float distance,
        Action<List<NavGridIndex>?>? pathFindOKCallback, Action? pathFindErrorCallback);

    /// <summary>The way was found, and is others' business now.</summary>
    public virtual void Clear()
    {
        (inFly, isAutoMoving, isMovePause, findTargetSceneID) = (false, false, true, -1);
        findStartPos = findTargetPos = NullVector.NULL_VECTOR3;
    }

    /// <summary>The request is given up.</summary>
    public virtual void BreakAutoMove()
    {
        Clear();
        StopAutoMove();
    }

    /// <summary>One search runs at a time, and the last request counts.</summary>
    protected virtual void StopAutoMove() => NavGrid.StopPathAsync();

    /// <summary>False when it is on the way there already.</summary>
    public bool CheckTargetPos(Vector3 target) => !isAutoMoving || target != findTargetPos;

    /// <summary>How far one has to walk; in a straight line where there is no way.</summary>
    public float TryFindPath(Vector3 start, Vector3 target)
    {
        var cells = ListPool<NavGridIndex>.Get();
        var result = NavGrid.FindPathSync(start, target, Height, Radius, ref cells, 0);
        var length = 0f;
        for (var i = 1; i < cells.Count; i++)
            length += Vector3.Distance(NavGrid.CellIndexToWorldPosition(cells[i - 1]), NavGrid.CellIndexToWorldPosition(cells[i]));
        ListPool<NavGridIndex>.Recycle(cells);
        if (result > 0)
            return length;
        LogHelper.WarningFormat("TryFindPath: get path failed({0}). {1}->{2}.", result, start, target);
        return Vector3.Distance(start, target);
    }

    protected bool IsNear(Vector3 start, Vector3 target) => MathUtils.Distance2DLessEqual(start, target, minDistance);

    /// <summary>Takes up a request. False when there is nothing to do.</summary>
    protected bool Take(string sceneId, Vector3 start, Vector3 target, float distance, Action<List<NavGridIndex>?>? found, Action? failed)
    {
        if (target == NullVector.NULL_VECTOR3 || !CheckTargetPos(target))
            return false;
        (minDistance, findStartPos, findTargetPos, findTargetSceneID, mFindPathOk, mfindPathError) = (distance, start, target, SceneNumber(sceneId), found, failed);
        return true;
    }

    public void MoveTargetPoint(Vector3 start, Vector3 target)
    {
        if (target == NullVector.NULL_VECTOR3)
        {
            mfindPathError?.Invoke();
            return;
        }
        (isAutoMoving, isMovePause) = (true, false);
        if (inFly)
            AutoFly(start, target);
        else
            AutoMove(start, target);
    }

    void AutoMove(Vector3 start, Vector3 target)
    {
        StopAutoMove();
        NavGrid.FindPathAsync(start, target, Height, Radius, (result, cells) =>
        {
            if (result > 0 && cells is not null)
            {
                Deliver([.. cells]);
                return;
            }
            BreakAutoMove();
            LogHelper.WarningFormat("automove: find path failed({0}). {1}->{2}.", result, start, target);
            mfindPathError?.Invoke();
        }, 0, LongestSearch);
    }

    void AutoFly(Vector3 start, Vector3 target)
    {
        NavGrid.GetNearestCellInWorld(start, out var from);
        NavGrid.GetNearestCellInWorld(target, out var to);
        var cells = ListPool<NavGridIndex>.Get();
        var result = NavGrid.GetClimbPaths(from, to, ref cells);
        if (result > 0)
        {
            Deliver(cells);
            return;
        }
        ListPool<NavGridIndex>.Recycle(cells);
        LogHelper.WarningFormat("autofly: get climb path failed({0}). {1}->{2}.", result, start, target);
        AutoMove(start, target);
    }

    /// <summary>The request ends before its answer is heard: whoever hears it may begin the next one.</summary>
    protected void Deliver(List<NavGridIndex>? cells)
    {
        var found = mFindPathOk;
        Clear();
        StopAutoMove();
        found?.Invoke(cells);
    }
}

/// <summary>Ways within the scene.</summary>
public sealed class SameSceneFindRoad : FindRoadBase
{
    public override void StartFindPath(string sceneId, Vector3 start, Vector3 target, float distance,
        Action<List<NavGridIndex>?>? pathFindOKCallback, Action? pathFindErrorCallback)
    {
        if (!Take(sceneId, start, target, distance, pathFindOKCallback, pathFindErrorCallback))
            return;
        if (IsNear(start, target))
            Deliver(null);
        else
            MoveTargetPoint(start, target);
    }
}
