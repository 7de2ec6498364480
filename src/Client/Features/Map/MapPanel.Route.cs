namespace Vela.Client;

public partial class MapPanel // the way on which a tap sends the role
{
    const float TapSeconds = 1;

    readonly List<Vector3> pointList = [];
    Polyline line = null!;
    double findPathTime = double.NegativeInfinity;
    bool bDraw;

    void InitPath()
    {
        line = regionMap.Get<Polyline>("Route")!;
        line.enabled = bDraw = false;
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (mBigmapController is not { } map || map.regionImage.Alive() is not { } picture || e.pressHit?.SceneObject != picture.sceneObject)
            return;
        if (Clock.RealTime - findPathTime <= TapSeconds || !picture.rect.ScreenToLocal(e.position, UIManager.GetCurrentCamera(), out var at))
            return;
        CreateRoute(map.TranslateWorldVecter(at - picture.rect.rect.Center));
    }

    /// <summary>Sends the role to a place, and shows its way.</summary>
    public void CreateRoute(Vector3 pos)
    {
        if (ObjectManager.mRole is not { IsDead: false } role || !role.CanMove())
            return;
        role.GetAutoMovePath = ShowRoute;
        role.AutoMove(GameSceneManager.sceneID.ToString(), pos.X, pos.Y, pos.Z, ArriveWithin, null, BesidePlace, CRoleObject.AutoMoveMode.PLANE);
        findPathTime = Clock.RealTime;
    }

    /// <summary>The rest of the way changes with each point that the role sets off for.</summary>
    void ShowRoute(List<Vector3>? points)
    {
        pointList.Clear();
        if (points is not null)
            pointList.AddRange(points);
        bDraw = pointList.Count > 0;
    }

    /// <summary>From the role along the rest of its way.</summary>
    void UpdateRoute()
    {
        line.enabled = bDraw;
        if (!bDraw || mBigmapController is not { } map || ObjectManager.mRole is not { } role)
            return;
        var points = line.points;
        points.Clear();
        Add(role.Position);
        foreach (var point in pointList)
            Add(point);
        line.points = points;

        void Add(Vector3 place)
        {
            var at = map.TranslateVecter(place);
            points.Add(new(at.X, at.Y));
        }
    }

    /// <summary>The way is no longer shown; the role goes on.</summary>
    public void ClosePath()
    {
        bDraw = false;
        pointList.Clear();
        if (ObjectManager.mRole is { } role && role.GetAutoMovePath == ShowRoute)
            role.GetAutoMovePath = null;
    }
}
