namespace Vela.Engine;

public enum CameraClear { Sky, Color, Depth, Nothing }

/// <summary>Looks at the scene. Without a graphics card its matrices and conversions work all the same.</summary>
public partial class Camera : Component
{
    static readonly List<Camera> Active = [];

    /// <summary>Active cameras in the order they draw.</summary>
    public static IReadOnlyList<Camera> All => Active;

    /// <summary>The active camera tagged "MainCamera".</summary>
    public static Camera? Main => Active.Find(static c => c.sceneObject.tag == "MainCamera");

    /// <summary>Whether any camera that shows this layer looked there in this frame, or in the last.</summary>
    public static bool IsSeen(in Bounds place, int layer) => Sight.IsSeen(place, layer);

    /// <summary>Lower draws first.</summary>
    [Authored]
    public float depth
    {
        get;
        set
        {
            field = value;
            Sort();
        }
    }

    [Authored] public int cullingMask { get; set; } = -1;
    [Authored] public CameraClear clear { get; set; } = CameraClear.Sky;
    [Authored] public Color backgroundColor { get; set; } = new(.19f, .3f, .47f, 0);
    [Authored] public bool orthographic { get; set; }
    [Authored] public float orthographicSize { get; set; } = 5;
    /// <summary>Degrees from the bottom to the top of the picture.</summary>
    [Authored] public float fieldOfView { get; set; } = 60;
    [Authored] public float near { get; set; } = .3f;
    [Authored] public float far { get; set; } = 1000;
    /// <summary>The part of the target it fills, from 0 to 1.</summary>
    [Authored] public Rect viewport { get; set; } = new(0, 0, 1, 1);
    /// <summary>Whether the sun casts shadows in its picture.</summary>
    [Authored] public bool shadows { get; set; } = true;
    /// <summary>Draws into this instead of the window.</summary>
    [Authored] public RenderTexture? target { get; set; }

    /// <summary>
    /// Brings what it sees to the target in one draw: smooth edges, the mood of the picture. Without it, the camera
    /// draws into the target itself.
    /// </summary>
    [Authored] public Material? compose { get; set; }

    /// <summary>With <see cref="compose"/>, the share of the target's width and height that the world is drawn in.</summary>
    [Authored] public float resolutionScale { get; set; } = 1;

    /// <summary>
    /// Drawn into before all else, for a <see cref="CameraScript"/> that brings the picture to the target itself:
    /// the camera then leaves out <see cref="compose"/>.
    /// </summary>
    public RenderTexture? output { get; set; }

    /// <summary>While image effects change its picture: the depth of what was drawn. Null where nobody keeps it.</summary>
    public RenderTexture? drawnDepth { get; internal set; }

    /// <summary>Image effects can read the depth, even where no output keeps it.</summary>
    public bool keepsDepth { get; set; }

    /// <summary>Set by code that brings its own projection; null follows the values above.</summary>
    public Matrix4x4? customProjection { get; set; }

    public Vector2 TargetSize => target is { } t ? new(t.width, t.height) : new(Screen.width, Screen.height);
    Rect PixelArea => new(viewport.X * TargetSize.X, viewport.Y * TargetSize.Y, viewport.Width * TargetSize.X, viewport.Height * TargetSize.Y);
    public float aspect => PixelArea.Width / Math.Max(PixelArea.Height, 1);

    /// <summary>Moves the view against where the camera stands, as when it shakes.</summary>
    public Matrix4x4? ViewOffset { get; set; }

    public Matrix4x4 View => (ViewOffset is { } offset ? transform.WorldToLocal * offset : transform.WorldToLocal) with { M44 = 1 };

    public Matrix4x4 Projection => customProjection ?? (orthographic
        ? Matrix4x4.CreateOrthographicLeftHanded(2 * orthographicSize * aspect, 2 * orthographicSize, near, far)
        : Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(fieldOfView * MathF.PI / 180, aspect, near, far));

    /// <summary>Depth runs from 0 to 1 for us, from -1 to 1 for the graphics card.</summary>
    internal static readonly Matrix4x4 ToCard = new(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 2, 0, 0, 0, -1, 1);

    /// <summary>From the world to the card's clip space.</summary>
    public Matrix4x4 CardProjection => View * Projection * ToCard;

    /// <summary>Draws at once into its target. For cameras that are switched off and draw only when asked.</summary>
    public void Render() => SceneDrawing.DrawNow(this);

    /// <summary>Pixels from the lower left corner of the target, and the distance along the view as z.</summary>
    public Vector3 WorldToScreen(Vector3 world)
    {
        var p = WorldToViewport(world);
        var area = PixelArea;
        return new(area.X + p.X * area.Width, area.Y + p.Y * area.Height, p.Z);
    }

    public Vector3 WorldToViewport(Vector3 world)
    {
        var seen = Vector3.Transform(world, View);
        var clip = Vector4.Transform(new Vector4(seen, 1), Projection);
        var w = MathF.Abs(clip.W) < 1e-9f ? 1e-9f : clip.W;
        return new(clip.X / w / 2 + .5f, clip.Y / w / 2 + .5f, seen.Z);
    }

    /// <summary>The point at a distance along the view under a pixel.</summary>
    public Vector3 ScreenToWorld(Vector3 screen)
    {
        var area = PixelArea;
        return ViewportToWorld(new((screen.X - area.X) / area.Width, (screen.Y - area.Y) / area.Height, screen.Z));
    }

    public Vector3 ViewportToWorld(Vector3 point)
    {
        Matrix4x4.Invert(Projection, out var back);
        var far4 = Vector4.Transform(new Vector4(point.X * 2 - 1, point.Y * 2 - 1, 1, 1), back);
        var end = new Vector3(far4.X, far4.Y, far4.Z) / far4.W;
        var seen = orthographic ? new(end.X, end.Y, point.Z) : end * (point.Z / end.Z);
        return transform.TransformPoint(seen);
    }

    public Ray ScreenRay(Vector2 screen)
    {
        var from = ScreenToWorld(new(screen, near));
        return new(from, Vector3.Normalize(ScreenToWorld(new(screen, far)) - from));
    }

    protected override void Enabled()
    {
        Active.Add(this);
        Sort();
    }

    protected override void Disabled() => Active.Remove(this);

    static void Sort()
    {
        // Stable: cameras of one depth draw in the order they came.
        for (var i = 1; i < Active.Count; i++)
            for (var j = i; j > 0 && Active[j - 1].depth > Active[j].depth; j--)
                (Active[j - 1], Active[j]) = (Active[j], Active[j - 1]);
    }
}

public record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public readonly Vector3 At(float distance) => Origin + Direction * distance;
}
