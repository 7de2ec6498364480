/*
 * Counts frames until more than updateInterval has passed, then works out the average, starts a
 * new interval and rewrites the label. The label is made in Created under the canvas rather than
 * under this object, so Destroyed has to remove it.
 */
namespace Vela.Client;

/// <summary>Writes the frame rate into the upper left corner of its panel.</summary>
public class FPSView : Script
{
    /// <summary>
    /// In seconds. A longer interval gives a steadier number that changes less often.
    /// </summary>
    [Authored] public float updateInterval { get; set; } = .5f;

    float lastInterval;
    int frames;
    UIText? _label;

    /// <summary>Frames a second, and milliseconds for each, over the last interval.</summary>
    public float fps { get; private set; } = 1;
    public float ms { get; private set; } = 1;

    protected override void Created()
    {
        lastInterval = Clock.Time;
        var corner = new SceneObject("Fps", ui: true) { layer = sceneObject.layer };
        // Without a canvas the label hangs on this object itself.
        corner.transform.SetParent(Canvas.Of(transform)?.transform ?? transform, keepWorld: false);
        (corner.rect!.anchorMin, corner.rect.anchorMax, corner.rect.pivot) = (new(0, 1), new(0, 1), new(0, 1));
        (corner.rect.anchoredPosition, corner.rect.sizeDelta) = (new(10, -10), new(300, 35));
        _label = corner.Add<UIText>();
        Write();
    }

    protected override void Frame()
    {
        frames++;
        var passed = Clock.Time - lastInterval;
        if (passed <= updateInterval)
            return;
        // 30 frames in .6 seconds give 50 fps, and so 20 ms. Both are worked out before the count
        // is reset.
        fps = frames / passed;
        ms = 1000 / Math.Max(fps, .00001f);
        (frames, lastInterval) = (0, Clock.Time);
        Write();
    }

    void Write()
    {
        if (_label.Alive() is { } label)
            label.text = $"fps->{fps}";
    }

    protected override void Destroyed() => EngineObject.Destroy(_label.Alive()?.sceneObject);
}
