namespace Vela.Client;

/// <summary>Drives the main camera, which stands on its object.</summary>
public partial class FirstPersonCameraControl : Script
{
    /// <summary>Whether the world is drawn.</summary>
    public bool CameraRender
    {
        get => Camera.Main is { } camera && camera.cullingMask != GameLayer.Mask_Nothing;
        set
        {
            if (Camera.Main is { } camera)
                camera.cullingMask = value ? GameLayer.defualtCullintMask : GameLayer.Mask_Nothing;
        }
    }

    protected override void Created() => Instance.Set(this);
}
