namespace Vela.Client;

/// <summary>Lays a picture of the screen on the first thing below it, which can then go over into what comes next.</summary>
public sealed class ConversionEvent : Script
{
    Texture? _picture;

    public void OnConversionStart() => StartRoutine(UtilTools.CaptureScreenshot(new(0, 0, Screen.width, Screen.height), Show));

    void Show(Texture picture)
    {
        DestroyNow(_picture); // of the last time
        _picture = picture;
        if (sceneObject.GetInChildren<MeshRenderer>(inactive: true)?.material is { } material)
            material.mainTexture = picture;
    }

    protected override void Destroyed() => DestroyNow(_picture);
}
