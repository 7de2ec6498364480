namespace Vela.Client;

/// <summary>
/// Part of what hangs over a head. Given a point of the world, its material keeps it there, as far from it as it lies from
/// the middle of its canvas. Without one it lies where its rectangle is: on plates that move by themselves, as those of
/// <see cref="PlayerHeadPanel"/>.
/// </summary>
public interface IHUDComponent
{
    void UpdateTargetPosition(Vector3 target);
}

/// <summary>A picture of the atlas for head plates.</summary>
public class HUDImage : Image, IHUDComponent
{
    Vector3 m_targetPos { get; set { if (field != value) { field = value; SetVerticesDirty(); } } }

    public string spriteName
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            sprite = UISpriteManager.GetHUDSprite(value, out var look);
            material = look;
        }
    } = "";

    public void UpdateTargetPosition(Vector3 target) => m_targetPos = target;

    protected override void BuildMesh(GraphicMesh mesh)
    {
        base.BuildMesh(mesh);
        HUDText.Aim(mesh, m_targetPos, Vector2.Zero);
    }
}

/// <summary>A text of a head plate, drawn together with its pictures.</summary>
public class HUDText : UIText, IHUDComponent
{
    /// <summary>Marks texts in their second texture coordinates.</summary>
    static readonly Vector2 IsText = new(1, 0);

    Vector3 m_targetPos { get; set { if (field != value) { field = value; SetVerticesDirty(); } } }

    public void UpdateTargetPosition(Vector3 target) => m_targetPos = target;

    protected override void BuildMesh(GraphicMesh mesh)
    {
        base.BuildMesh(mesh);
        Aim(mesh, m_targetPos, IsText);
    }

    protected override void BuildBelow(ReadOnlySpan<GraphicVertex> corners, GraphicMesh below)
    {
        base.BuildBelow(corners, below);
        Aim(below, m_targetPos, IsText);
    }

    internal static void Aim(GraphicMesh mesh, Vector3 target, Vector2 mark)
    {
        foreach (ref var corner in mesh.Vertices)
            (corner.normal, corner.uv1) = (target, mark);
    }
}
