/*
 * Turns the after-images of the visual's object on and off: on, it reuses or adds one blur effect,
 * sets it up and starts sampling; off, it disables one only if it is there.
 */
namespace Vela.Client;

public partial class CGameObject // images of itself that it leaves behind when it takes off
{
    static readonly Color ImageColor = new(.72f, .86f, 1);

    void LeaveImages(bool on)
    {
        const float stay = .5f, apart = .08f;
        if (mVisualTrans.Alive()?.sceneObject is not { } root)
            return;
        if (!on)
        {
            root.Get<ModelBlurEffect>()?.Disable();
            return;
        }
        var images = root.GetOrAdd<ModelBlurEffect>();
        images.Enable(this, ImageColor, stay, bFollow: false, followDistance: 0, scale: 1);
        (images.useShader, images.autoIntervalTime) = ("Vela/Effect/AfterImage", apart);
        images.SampleAuto();
    }
}
