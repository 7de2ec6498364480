using SurfaceType = Vela.Client.NavGridCellData.SurfaceType;

namespace Vela.Client;

public sealed partial class GameScene // questions about the ground
{
    const float EdgeCutoff = 2, MinimumRoom = 1.8f;
    const int Occupied = 1;

    static readonly SurfaceType[] validForWalks = [SurfaceType.Ground, SurfaceType.Roof, SurfaceType.Water];
    static readonly SurfaceType[] validForFlys = [SurfaceType.Ground, SurfaceType.Roof, SurfaceType.Water, SurfaceType.Edge];

    /// <summary>Smoothed heights beyond these are not believed.</summary>
    readonly float maxHeight, minHeight;

    /// <summary>Cells on which something stands.</summary>
    readonly HashSet<Vector3> collisionCellMap = [];
    /// <summary>Of these, the ones that a door closes: whoever walks past leaves it shut.</summary>
    readonly HashSet<Vector3> _shut = [];

    /// <summary>The height of the ground nearest to a place; that of the place itself where there is none.</summary>
    /// <param name="interpolation">Smoothed, for what walks over it.</param>
    public float SampleHeight(Vector3 pos, bool interpolation) => SampleHeight(pos, SurfaceType.None, interpolation);

    public float SampleHeight(Vector3 pos, SurfaceType surfaceType, bool interpolation)
    {
        var surface = NavGrid.GetNearestCellInWorld(pos, surfaceType);
        if (surface.valid)
            return HeightOf(surface, pos, interpolation);
        LogHelper.DebugFormat("[NavGrid.GetNearestCellInWorld] is error, Pos is {0}", pos);
        return pos.Y;
    }

    /// <summary>The ground for a body of this height that climbs steps up to <paramref name="blockHeight"/>, or any with -1.</summary>
    public float SampleHeight(Vector3 pos, float modelHeight, float blockHeight, bool interpolation)
    {
        var surface = NavGridCellData.None;
        if (NavGrid.FindNearestValidSurface(pos, modelHeight, blockHeight, ref surface, validForWalks))
            return HeightOf(surface, pos, interpolation);
        if (!surface.valid)
            LogHelper.DebugFormat("[NavGrid.FindNearestValidSurface] is error, Pos is {0}", pos);
        return pos.Y;
    }

    /// <summary>The height of a cell's first surface.</summary>
    public float SampleHeight(int x, int z) => NavGrid.GetCellWithIndex(x, z, out var data) > 0 ? data[0].y : 0;

    float HeightOf(NavGridCellData surface, Vector3 pos, bool interpolation)
    {
        var y = surface.y;
        if (!interpolation)
            return y;
        if (NavGrid.GetLerpedSurfaceY(pos with { Y = y }, ref y, surface.surfaceType, EdgeCutoff, MinimumRoom) != 0)
        {
            LogHelper.DebugFormat("[NavGrid.GetLerpedSurfaceY] is error, Pos is {0}, height is {1}", pos, surface.y);
            return surface.y;
        }
        return y < minHeight || y > maxHeight ? surface.y : y;
    }

    /// <param name="ignoreUseData">Others that stand there don't count.</param>
    public bool IsValidForWalk(Vector3 worldPos, out SurfaceType surfaceType, float modelHeight, float blockHeight, bool ignoreUseData) =>
        IsValid(validForWalks, worldPos, out surfaceType, modelHeight, blockHeight, ignoreUseData);

    /// <inheritdoc cref="IsValidForWalk"/>
    public bool IsValidForFly(Vector3 worldPos, out SurfaceType surfaceType, float modelHeight, float blockHeight, bool ignoreUseData) =>
        IsValid(validForFlys, worldPos, out surfaceType, modelHeight, blockHeight, ignoreUseData);

    static bool IsValid(SurfaceType[] types, Vector3 worldPos, out SurfaceType surfaceType, float modelHeight, float blockHeight, bool ignoreUseData)
    {
        var surface = NavGridCellData.None;
        var found = NavGrid.FindNearestValidSurface(worldPos, modelHeight, blockHeight, ref surface, types);
        surfaceType = surface.surfaceType;
        return found && (ignoreUseData || surface.userData != Occupied);
    }

    /// <summary>Whether it can go on a little farther ahead.</summary>
    public bool PreValidForWalk(Vector3 worldPos, Vector3 dir, out SurfaceType surfaceType, float modelHeight, float blockHeight, float offset) =>
        IsValidForWalk(worldPos + dir * offset, out surfaceType, modelHeight, blockHeight, ignoreUseData: true);

    /// <inheritdoc cref="PreValidForWalk"/>
    public bool PreValidForFly(Vector3 worldPos, Vector3 dir, out SurfaceType surfaceType, float modelHeight, float blockHeight, float offset) =>
        IsValidForFly(worldPos + dir * offset, out surfaceType, modelHeight, blockHeight, ignoreUseData: true);

    // Rays

    /// <summary>Where a ray first meets solid ground.</summary>
    /// <param name="bounds">The free room of the cell there.</param>
    public bool RaycastTerrain(Ray ray, float limit, out Vector3 point, out Bounds bounds, int mask)
    {
        const float steps = 10, least = .01f;
        (point, bounds) = (ray.Origin, default);
        if (!NavGrid.ready)
            return false;
        var step = Math.Max(Math.Min(NavGrid.cellSize.X, limit / steps), least);
        for (var away = 0f; ; away += step)
        {
            away = Math.Min(away, limit);
            point = ray.Origin + ray.Direction * away;
            if (NavGrid.PositionInClosedSolid(point, out bounds, 0))
            {
                point = EntryOf(ray, point, away - step);
                return true;
            }
            if (away >= limit)
                return false;
        }
    }

    public bool RaycastTerrain(Ray ray, float limit, out Vector3 point, int mask) => RaycastTerrain(ray, limit, out point, out _, mask);

    /// <summary>The surface lies between the last free point and the first solid one.</summary>
    static Vector3 EntryOf(Ray ray, Vector3 solid, float free)
    {
        var from = ray.Origin + ray.Direction * Math.Max(free, 0);
        for (var halvings = 10; halvings > 0; halvings--)
        {
            var middle = (from + solid) / 2;
            if (NavGrid.PositionInClosedSolid(middle, out _, 0))
                solid = middle;
            else
                from = middle;
        }
        return solid;
    }

    // Things that stand in the way

    /// <summary>Blocks the cells on which a unit stands now, or frees those that it blocked.</summary>
    public void UpdateCollisionForDynamic(GameObjectUnit unit, bool real)
    {
        if (!unit.isCollider)
            return;
        var cells = unit.grids ??= [];
        UpdateCollision(cells, false);
        if (!real)
            return;
        cells.Clear();
        NavGrid.GetSurfacesInBounds(unit.collisionBound, cells, null);
        UpdateCollision(cells, true);
    }

    /// <summary>Blocks or frees the cells of something that stands still, such as a door.</summary>
    public void UpdateCollisionForStatic(GameObjectUnit unit, bool real)
    {
        if (real)
            _shut.UnionWith(unit.grids ?? []);
        else
            _shut.ExceptWith(unit.grids ?? []);
        UpdateCollision(unit.grids, real);
    }

    public void UpdateCollision(List<Vector3>? cells, bool real)
    {
        if (cells is null)
            return;
        foreach (var cell in cells)
            SetCollision(cell, real);
    }

    public void SetCollision(Vector3 cell, bool real)
    {
        if (real ? collisionCellMap.Add(cell) : !_shut.Contains(cell) && collisionCellMap.Remove(cell))
            NavGrid.SetCellUserData((int)cell.X, (int)cell.Y, (int)cell.Z, real ? Occupied : 0);
    }
}
