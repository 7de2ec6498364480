namespace Vela.Client;

/// <summary>What moves leaves a trace in the picture of the camera on its object: each picture keeps a share of the last one.</summary>
public sealed class MotionBlur : CameraScript
{
    const float Most = .92f;

    Material? _mix;
    RenderTexture? _last;

    /// <summary>The share of the last picture.</summary>
    public float blurAmount { get; set; } = .6f;

    protected override bool ChangesImage => true;

    protected override void ChangeImage(RenderTexture source, RenderTexture destination)
    {
        if (_last == null || (_last.width, _last.height) != (source.width, source.height))
        {
            RenderTexture.Release(_last);
            _last = RenderTexture.Temporary(source.width, source.height);
            Material.Copy(source, destination);
        }
        else
        {
            _mix = _mix.Alive() ?? new("Vela/Effect/MotionBlur");
            _mix.SetTexture("_LastTex", _last);
            _mix.SetFloat("_Share", Math.Clamp(blurAmount, 0, Most));
            _mix.Fill(source, destination);
        }
        Material.Copy(destination, _last);
    }

    protected override void Disabled()
    {
        RenderTexture.Release(_last);
        _last = null;
    }

    protected override void Destroyed() => DestroyNow(_mix);
}
