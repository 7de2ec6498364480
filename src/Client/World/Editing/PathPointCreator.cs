using System.Globalization;

namespace Vela.Client;

/// <summary>Lays out a way through the scene, point by point. The points stay on the ground.</summary>
public sealed class PathPointCreator : Script
{
    List<PathPointBehavior>? points;

    public string PathName { get; private set; } = "";
    public int PointNum { get; private set; }
    /// <summary>What a point looks like; a small ball when there is nothing else.</summary>
    public SceneObject? pointObj { get; set; }
    public IReadOnlyList<PathPointBehavior> Points => points ?? [];

    protected override void Frame()
    {
        (PathName, PointNum) = (sceneObject.name, Points.Count);
        for (var i = 1; i < Points.Count; i++)
            DebugLines.Draw(Points[i - 1].Pos + Vector3.UnitY, Points[i].Pos + Vector3.UnitY, Color.Red);
    }

    /// <summary>Goes to where the next point is to be. Those that are there hang on it, and stay.</summary>
    public void MoveTo(Vector3 place)
    {
        var known = Points.Select(static point => point.Pos).ToArray();
        transform.position = place;
        foreach (var (i, point) in Points.Index())
            point.transform.position = known[i];
    }

    /// <summary>Adds a point where the creator stands.</summary>
    public void CreateNewPoint()
    {
        if (GameScene.mainScene is not { } scene)
            return;
        var place = transform.position;
        place.Y = scene.SampleHeight(place, NavGridCellData.SurfaceType.Ground, interpolation: true);
        var point = pointObj.Alive() is { } template ? Copy(template) : Ball();
        point.SetActive(true);
        point.transform.SetParent(transform);
        point.transform.position = place;
        var behavior = point.Add<PathPointBehavior>();
        behavior.Init(this);
        (points ??= []).Add(behavior);
    }

    static SceneObject Ball()
    {
        var ball = new SceneObject("Point");
        ball.transform.localScale = new(.4f);
        var renderer = ball.Add<MeshRenderer>();
        (renderer.mesh, renderer.sharedMaterial) = (Shapes.Sphere, new Material("Standard/Diffuse") { color = Color.Red });
        return ball;
    }

    public void DeletePoint(PathPointBehavior point)
    {
        if (points?.Remove(point) == true)
            Destroy(point.Ins);
    }

    /// <summary>Writes the points into the log, as steps.</summary>
    public void OutPut()
    {
        if (points is not null)
            LogHelper.Info(string.Concat(points.Select(static point => string.Create(CultureInfo.InvariantCulture, $"<Step x=\"{point.Pos.X}\" z=\"{point.Pos.Z}\"/> \n"))));
    }
}

public sealed class PathPointBehavior : Script
{
    PathPointCreator? creator;

    public SceneObject? Ins { get; private set; }
    public Vector3 Pos => transform.position;

    public void Init(PathPointCreator owner) => (creator, Ins) = (owner, sceneObject);

    protected override void Frame()
    {
        if (creator.IsAlive() && GameScene.mainScene is { } scene)
            transform.position = Pos with { Y = scene.SampleHeight(Pos, NavGridCellData.SurfaceType.Ground, interpolation: true) };
    }

    protected override void Destroyed() => creator.Alive()?.DeletePoint(this);
}
