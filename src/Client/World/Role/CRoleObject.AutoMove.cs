namespace Vela.Client;

public partial class CRoleObject // ways on which features send it
{
    /// <summary>How it travels.</summary>
    public enum AutoMoveMode { FOOT, CAR, PLANE }

    const float BesideTarget = 1.5f;

    /// <summary>Goes to a place of <see cref="TargetPositionData"/>.</summary>
    /// <inheritdoc cref="AutoMove(string, float, float, float, float, Action, float, AutoMoveMode)"/>
    public void AutoMove(int targetPosId, float distance, Action? endCallback, float offset, AutoMoveMode moveMode)
    {
        if (TargetPositionData.GetTpl(targetPosId) is { } place)
            AutoMove(place.SceneID.ToString(), place.PosX, place.PosY, place.PosZ, distance, endCallback, offset, moveMode);
    }

    /// <summary>Goes to a place of this scene, on foot.</summary>
    /// <param name="distance">So near, it is there.</param>
    /// <param name="offset">So far beside the place it may end, so that not everybody stands on one spot.</param>
    public void AutoMove(string sceneId, float x, float y, float z, float distance, Action? endCallback, float offset, AutoMoveMode moveMode)
    {
        if (IsDead)
        {
            LogHelper.Debug("auto move faild, role object is dead!");
            return;
        }
        var target = Beside(new(x, y, z), offset);
        if (sceneId == GameSceneManager.sceneID.ToString() && !MathUtils.Distance2DMoreEqual(Position, target, distance))
        {
            endCallback?.Invoke();
            return;
        }
        AIIdle();
        UseHangUp(HangUpType.Stop);
        BreakCaiJi(false);
        FindPath(sceneId, target.X, target.Y, target.Z, distance, endCallback, AutoMoveType.Move);
    }

    /// <summary>A place on the role's side of another one, if it can stand there.</summary>
    Vector3 Beside(Vector3 place, float offset)
    {
        var way = new Vector3(Position.X - place.X, 0, Position.Z - place.Z);
        if (way == Vector3.Zero)
            return place;
        var beside = place + Vector3.Normalize(way) * Math.Max(Chance.Range(0, offset), BesideTarget);
        var surface = NavGridCellData.SurfaceType.None;
        return mDynamicUnit?.IsValidForMove(beside, ref surface, ignoreUseData: false, ignoreBlockHeight: false) == true ? beside : place;
    }
}
