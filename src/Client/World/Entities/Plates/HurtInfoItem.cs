/*
 * Moves a pooled number over the canvas with tweens for position, scale and alpha, timed by its
 * MyCurve. OnInit has to run before Rise, which reads the curve, text and colour kept there; End
 * then hides the item and gives its object back to the pool.
 */
namespace Vela.Client;

/// <summary>One number that rises, grows and fades as its layout says.</summary>
public sealed class HurtInfoItem : SubItemLogic
{
    const float StandsFor = 1, AsideBy = 20, HigherBy = 80;

    readonly Action _end;
    MyCurve? _curve;
    Text? _text;
    Color _color;

    public HurtInfoItem() => _end = End;

    public override void OnInit()
    {
        base.OnInit();
        _curve = Get<MyCurve>();
        _text = Get<Text>();
        _color = _text.Alive()?.color ?? Color.White;
    }

    public override void OnHide()
    {
        base.OnHide();
        if (_text != null)
            _text.color = _color;
    }

    /// <summary>Off it goes, from a place on the canvas, and back to its pool at the end.</summary>
    public void Rise(string text, Vector2 place)
    {
        var rect = (UIRect)transform;
        if (_text != null)
            _text.text = text;
        // The start offset stays in place, so the end offset counts from there: from (100, 50)
        // with offsets (0, 10) and (0, 60) it starts at (100, 60) and ends between (100, 120) and
        // (120, 200).
        rect.anchoredPosition = place += _curve.Alive()?.startOffSet ?? default;
        // Tweens hang on two owners, the rect and the item; one left from an earlier rise could
        // end this one too soon.
        Tween.KillAll(rect);
        Tween.KillAll(this);
        if (_curve.Alive() is not { positionCurve.Keys.Length: > 1 } curve)
        {
            // Without a usable curve an empty tween holds the number for a second, so that End
            // still runs.
            Tween.Value(0f, 1, StandsFor, static _ => { }).For(this).OnEnd(_end);
            return;
        }
        // No two numbers go the same way.
        place += curve.endOffSet + new Vector2(Chance.Range(0f, 1) * AsideBy, Chance.Range(0f, 1) * HigherBy);
        Tween.To(rect, static r => r.anchoredPosition, static (r, at) => r.anchoredPosition = at, place, curve.time).Ease(curve.positionCurve).OnEnd(_end);
        rect.ScaleTo(curve.MaxScale, curve.time).Ease(curve.scaleCurve);
        Tween.To(this, static _ => 1f, static (item, alpha) => item.Fade(alpha), 0f, curve.time).Ease(curve.alphaCurve);
    }

    void End()
    {
        Hide();
        AssetManager.Despawn(sceneObject);
    }

    void Fade(float alpha)
    {
        if (_text != null)
            _text.color = _color.WithAlpha(_color.A * alpha);
    }
}
