namespace Vela.Client;

/// <summary>A picture over a point of the world. Its material moves it there, so nobody has to follow the camera.</summary>
public class HUDImage : Image
{
    Vector3 m_targetPos;

    /// <summary>A sprite of the atlas for head plates.</summary>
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

    public void UpdateTargetPosition(Vector3 position)
    {
        if (m_targetPos == position)
            return;
        m_targetPos = position;
        SetVerticesDirty();
    }

    protected override void BuildMesh(GraphicMesh mesh)
    {
        base.BuildMesh(mesh);
        HUDText.Aim(mesh, m_targetPos);
    }
}

/// <summary>A text over a point of the world, drawn together with the pictures there.</summary>
public class HUDText : UIText
{
    Vector3 m_targetPos;

    public void UpdateTargetPosition(Vector3 position)
    {
        if (m_targetPos == position)
            return;
        m_targetPos = position;
        SetVerticesDirty();
    }

    protected override void BuildMesh(GraphicMesh mesh)
    {
        base.BuildMesh(mesh);
        Aim(mesh, m_targetPos);
    }

    protected override void BuildBelow(ReadOnlySpan<GraphicVertex> corners, GraphicMesh below)
    {
        base.BuildBelow(corners, below);
        Aim(below, m_targetPos);
    }

    internal static void Aim(GraphicMesh mesh, Vector3 target)
    {
        foreach (ref var corner in mesh.Vertices)
            corner.normal = target;
    }
}
