/*
 * Shows a text for a moment and then hands it back. Begin adds or reuses the script and restarts
 * its time; Frame counts down and then calls onFinished, or destroys the object if there is none.
 */
namespace Vela.Client;

/// <summary>A number for a heavy blow, which gives itself back after a moment.</summary>
public sealed class CritHurt : Script
{
    const float Life = 1.1f;
    static readonly Vector3 Half = new(.5f, .5f, 0);

    float mfDesotryTime = Life;

    public Vector3 target { get; private set; }
    public Action<CritHurt>? onFinished { get; set; }

    public static CritHurt Begin(SceneObject text, Action<CritHurt>? onFinished)
    {
        var hurt = text.GetOrAdd<CritHurt>();
        (hurt.target, hurt.onFinished, hurt.mfDesotryTime) = (text.transform.localPosition, onFinished, Life);
        text.transform.localScale = Vector3.Zero;
        return hurt;
    }

    public void TweenFinished1() => transform.localScale = Half;

    protected override void Frame()
    {
        mfDesotryTime -= Clock.Delta;
        if (mfDesotryTime > 0)
            return;
        // The time isn't reset here, so the callback must stop this script or begin it anew, or
        // the next frame calls it again.
        if (onFinished is { } finished)
            finished(this);
        else
            EngineObject.Destroy(sceneObject);
    }
}
