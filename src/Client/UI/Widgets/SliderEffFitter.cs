namespace Vela.Client;

/// <summary>Keeps its element, most often a glow, at the moving end of a round bar.</summary>
public class SliderEffFitter : Script
{
    const float QuarterShift = 45;

    [Authored] public Slider? slider { get; set; }
    /// <summary>Radius of the bar.</summary>
    [Authored] public float r { get; set; }
    /// <summary>A quarter from the top to the left, instead of a whole circle clockwise from the top.</summary>
    [Authored] public bool isShanBi { get; set; }

    protected override void Frame()
    {
        if (slider.Alive() is not { } bar || sceneObject.rect is not { } eff)
            return;
        var (sin, cos) = MathF.SinCos(bar.value * MathF.PI * (isShanBi ? .5f : 2));
        eff.anchoredPosition = isShanBi ? new(QuarterShift - sin * r, cos * r - QuarterShift) : new(sin * r, cos * r);
    }
}

/// <summary>Is as large as another object.</summary>
public class MainpanelFitSliderScale : Script
{
    [Authored] public SceneObject? target { get; set; }

    protected override void Frame()
    {
        if (target.Alive() is { } other)
            transform.localScale = other.transform.localScale;
    }
}
