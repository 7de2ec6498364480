namespace Vela.Client;

/// <summary>
/// Ways into other scenes: to the first door on the way, and anew from behind each door. The request stays until the role is in
/// the scene that it asked for.
/// </summary>
public class CrossSceneFindRoad : FindRoadBase
{
    protected List<CrossMapControl.CrossPathInfo> mPathList = [];
    protected string findTargetSceneId = "";

    public override bool GoesOnElsewhere => findTargetSceneId.Length > 0 && !IsInTargetScene;

    bool IsInTargetScene => findTargetSceneID == GameSceneManager.sceneID;

    public override void StartFindPath(string sceneId, Vector3 start, Vector3 target, float distance,
        Action<List<NavGridIndex>?>? pathFindOKCallback, Action? pathFindErrorCallback)
    {
        if (!Take(sceneId, start, target, distance, pathFindOKCallback, pathFindErrorCallback))
            return;
        findTargetSceneId = sceneId;
        if (IsInTargetScene && IsNear(start, target))
            Deliver(null);
        else
            GoOn(start);
    }

    /// <summary>Without a way the request ends, or whoever asked would wait for ever.</summary>
    void GoOn(Vector3 start)
    {
        if (RefreshMovePath())
        {
            MoveTargetPoint(start, GetNextTargetPoint());
            return;
        }
        BreakAutoMove();
        mfindPathError?.Invoke();
    }

    /// <summary>The role has come into the next scene of the way.</summary>
    public virtual void TryCrossFindRoad(Vector3 start, Action<List<NavGridIndex>?>? pathFindOKCallback)
    {
        if (findTargetPos == NullVector.NULL_VECTOR3)
            return; // it has arrived, or was given up
        (findStartPos, mFindPathOk) = (start, pathFindOKCallback);
        GoOn(start);
    }

    /// <summary>Finds the doors on the way. False when there is none.</summary>
    public virtual bool RefreshMovePath()
    {
        if (findTargetPos == NullVector.NULL_VECTOR3 || Instance.Get<CrossMapControl>() is not { } map)
            return false;
        map.SetRolePos(findStartPos);
        map.OnEnterScene(GameSceneManager.sceneID.ToString());
        return map.FindCrossPath(findTargetSceneId, findTargetPos, out mPathList);
    }

    public Vector3 GetNextTargetPoint()
    {
        if (mPathList.Count < 2)
            return findTargetPos;
        mPathList.RemoveAt(0);
        return mPathList[0].toPos;
    }

    /// <summary>Keeps the request while the role is on its way to a door.</summary>
    public override void Clear()
    {
        if (IsInTargetScene)
            Forget();
    }

    public override void BreakAutoMove()
    {
        Forget();
        StopAutoMove();
    }

    void Forget()
    {
        base.Clear();
        findTargetSceneId = "";
        mPathList.Clear();
    }
}

/// <summary>Ways that end at the door to the scene that was asked for.</summary>
public sealed class MapFindRoad : CrossSceneFindRoad
{
    public override bool GoesOnElsewhere => false;

    public override bool RefreshMovePath()
    {
        if (!base.RefreshMovePath() || mPathList.Count <= 2)
            return false;
        mPathList.RemoveAt(mPathList.Count - 1);
        return true;
    }
}
