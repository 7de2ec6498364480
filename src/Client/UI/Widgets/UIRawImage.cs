namespace Vela.Client;

/// <summary>The client's own picture of a whole texture.</summary>
public class UIRawImage : RawImage
{
    /// <summary>Draws nothing, but is still hit by pointers.</summary>
    [Authored] public bool noGraphics { get; set { if (field != value) { field = value; SetVerticesDirty(); } } }
    /// <summary>False greys the picture.</summary>
    [Authored] public bool isEnabled { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = true;

    // The loading screen shows one of these textures of a folder, by chance.
    [Authored] public string m_path { get; set; } = "";
    [Authored] public string[] m_listProperty { get; set; } = [];
    [Authored] public bool m_isRandom { get; set; }

    protected override void BuildMesh(GraphicMesh mesh)
    {
        if (noGraphics)
            return;
        base.BuildMesh(mesh);
        if (!isEnabled)
            UIImage.SetLook(mesh.Vertices, UIImage.Greyed);
    }
}
