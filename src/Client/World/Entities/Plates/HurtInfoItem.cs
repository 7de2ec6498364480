namespace Vela.Client;

/// <summary>One number that rises, grows and fades as its layout says.</summary>
public sealed class HurtInfoItem : SubItemLogic
{
    const float StandsFor = 1, AsideBy = 20, FurtherBy = 10;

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

    /// <summary>It goes down beside the body, and not up over the head.</summary>
    public bool Falls => _curve.Alive() is { } curve && curve.endOffSet.Y < curve.startOffSet.Y;

    /// <summary>Off it goes, from a place on the canvas, and back to its pool at the end.</summary>
    /// <param name="size">Less than 1 for what happens beside the player's own fight.</param>
    public void Rise(string text, Vector2 place, float size = 1)
    {
        var rect = (UIRect)transform;
        if (_text != null)
            _text.text = text;
        rect.anchoredPosition = place += _curve.Alive()?.startOffSet ?? default;
        Tween.KillAll(rect);
        Tween.KillAll(this);
        rect.localScale = new(size);
        if (_curve.Alive() is not { positionCurve.Keys.Length: > 1 } curve)
        {
            Tween.Value(0f, 1, StandsFor, static _ => { }).For(this).OnEnd(_end);
            return;
        }
        // No two numbers go the same way.
        place += curve.endOffSet + new Vector2(Chance.Range(0f, 1) * AsideBy, Chance.Range(0f, 1) * (Falls ? -FurtherBy : FurtherBy));
        Tween.To(rect, static r => r.anchoredPosition, static (r, at) => r.anchoredPosition = at, place, curve.time).Ease(curve.positionCurve).OnEnd(_end);
        rect.ScaleTo(curve.MaxScale * size, curve.time).Ease(curve.scaleCurve);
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
