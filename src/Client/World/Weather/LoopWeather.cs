namespace Vela.Client;

/// <summary>Snow before the eye: four planes that never end, and stay behind when the role moves.</summary>
public sealed class LoopWeather : Script
{
    const int Planes = 4;

    /// <summary>Whom the eye follows.</summary>
    static Transform? m_target;

    /// <summary>The size of a plane.</summary>
    [Authored] public Vector2 weight { get; set; } = Vector2.One;
    /// <summary>How far the planes go along x, and along y, for each metre.</summary>
    [Authored] public float verticalSpeed { get; set; } = .02f;
    /// <inheritdoc cref="verticalSpeed"/>
    [Authored] public float horizontalSpeed { get; set; } = .03f;

    readonly List<Transform> snowplan = [];
    Vector2 centerPos;
    Vector3 lastVec3;
    int m_lastX, m_lastY, m_indexX, m_indexY;

    public static void SetTarget(Transform? target) => m_target = target;

    /// <summary>One of the planes, upright around its middle.</summary>
    public Mesh CreatePlane()
    {
        var (x, y) = (weight.X / 2, weight.Y / 2);
        var quads = new Quads(1);
        quads.Add(new(-x, -y, 0), new(x, -y, 0), new(x, y, 0), new(-x, y, 0), Vector2.Zero);
        return quads.Make();
    }

    protected override void FirstFrame()
    {
        for (var i = 0; i < Planes; i++)
        {
            var plane = transform.Find("snow_plan_" + i)!;
            plane.localPosition = new(i % 2 * weight.X, i / 2 * -weight.Y, 0);
            snowplan.Add(plane);
        }
    }

    /// <summary>Where the role is, as the camera has its axes.</summary>
    static Vector3? Seen() =>
        Camera.Main.Alive()?.transform is { } eye && m_target.Alive() is { } target ? Vector3.Transform(target.position, Quaternion.Inverse(eye.rotation)) : null;

    protected override void Frame()
    {
        if (Seen() is { } now)
            lastVec3 = now;
    }

    protected override void FixedStep()
    {
        const float least = 1e-5f;
        if (snowplan.Count < Planes || Seen() is not { } now || lastVec3 == Vector3.Zero || Vector3.Distance(now, lastVec3) < least)
            return;
        var way = now - lastVec3;
        var scroll = new Vector2(way.X * verticalSpeed, Math.Max(way.Y, 0) * horizontalSpeed);
        centerPos += scroll;
        LoopColumns(way.X < 0);
        LoopRows();
        foreach (var plane in snowplan)
            plane.localPosition -= new Vector3(scroll, 0);
    }

    /// <summary>Whoever has left on one side comes back on the other.</summary>
    void LoopColumns(bool back)
    {
        var m_curX = (int)MathF.Floor(centerPos.X / weight.X);
        if (m_curX == m_lastX)
            return;
        m_lastX = m_curX;
        if (back)
            m_indexX--;
        var column = Math.Abs(m_indexX % 2);
        var x = snowplan[column].localPosition.X + (back ? -2 : 2) * weight.X;
        if (!back)
            m_indexX++;
        foreach (var plane in (ReadOnlySpan<Transform>)[snowplan[column], snowplan[column + 2]])
            plane.localPosition = plane.localPosition with { X = x };
    }

    void LoopRows()
    {
        var m_curY = (int)MathF.Ceiling(centerPos.Y / weight.Y);
        if (m_curY == m_lastY)
            return;
        m_lastY = m_curY;
        m_indexY--;
        var row = Math.Abs(m_indexY % 2) * 2;
        var y = snowplan[row].localPosition.Y + 2 * weight.Y;
        foreach (var plane in (ReadOnlySpan<Transform>)[snowplan[row], snowplan[row + 1]])
            plane.localPosition = plane.localPosition with { Y = y };
    }
}
