/*
 * Keeps a list of points and, while viewPoint is on, draws balls for them; one instance is shared
 * through getIns. Update ties the two lists together by index, copying the place of ball i into
 * point i, so the owner has to keep calling it for moved balls to count. It also notices when
 * viewPoint was switched, and shows or hides the balls.
 */
namespace Vela.Client;

/// <summary>Places in the world that a tool remembers, shown as coloured balls that can be moved.</summary>
public sealed class SamplerPoint
{
    static SamplerPoint? _instance;

    readonly List<Vector3> points = [];
    readonly List<SceneObject> sphereList = [];
    bool oldViewPoint = true;

    public SamplerPoint()
    {
        // The first instance stays the shared one; a later one is logged and works apart from it.
        if (_instance is not null)
            LogHelper.Error("repeat creat SamplerPoint instance!");
        _instance ??= this;
    }

    public bool viewPoint { get; set; } = true;
    public bool enableSamplePoint { get; set; }
    public int Count => points.Count;

    public static SamplerPoint getIns() => _instance ?? new();

    public Vector3 GetPointAt(int index) => points[index];
    /// <summary>
    /// The cast turns a negative index into a huge one, so one comparison covers both ends: -1
    /// becomes 4294967295.
    /// </summary>
    public Transform? GetPointViewAt(int index) => (uint)index < (uint)sphereList.Count ? sphereList[index].Alive()?.transform : null;

    public void AppendPoint(Vector3 point)
    {
        if (!enableSamplePoint)
            return;
        points.Add(point);
        if (viewPoint)
            DrawPoint(point);
    }

    public void DrawPoint(Vector3 point)
    {
        var ball = new SceneObject("SamperPoint" + sphereList.Count);
        ball.transform.position = point;
        var renderer = ball.Add<MeshRenderer>();
        (renderer.mesh, renderer.sharedMaterial) = (Shapes.Sphere, new Material("Standard/Diffuse") { color = new(Chance.Range(0f, 1), Chance.Range(0f, 1), Chance.Range(0f, 1)) });
        sphereList.Add(ball);
    }

    public void RemovePoint(Vector3 point) => points.Remove(point);

    public void ClearPoint()
    {
        HidePoint();
        points.Clear();
    }

    public void HidePoint()
    {
        foreach (var ball in sphereList)
            EngineObject.DestroyNow(ball);
        sphereList.Clear();
    }

    public void ViewPoint()
    {
        // Clears first, since AppendPoint may have drawn balls before Update saw viewPoint come
        // on.
        HidePoint();
        foreach (var point in points)
            DrawPoint(point);
    }

    /// <summary>A frame of its owner: a ball that was moved takes its point along.</summary>
    public void Update()
    {
        if (viewPoint != oldViewPoint)
        {
            oldViewPoint = viewPoint;
            if (viewPoint)
                ViewPoint();
            else
                HidePoint();
        }
        // The lists differ in length while the balls are hidden; a ball that is gone leaves its
        // point as it was.
        for (var i = 0; i < Math.Min(points.Count, sphereList.Count); i++)
            if (GetPointViewAt(i) is { } ball)
                points[i] = ball.position;
    }
}
