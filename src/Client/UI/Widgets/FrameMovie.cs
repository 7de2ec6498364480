namespace Vela.Client;

/// <summary>Plays materials one after another on its object's image.</summary>
public class FrameMovie : Script
{
    public List<Material>? m_materials { get; set; }
}
