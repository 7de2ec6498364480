namespace Vela.Client;

/// <summary>One number that rises, grows and fades as its layout says.</summary>
public sealed class HurtInfoItem : SubItemLogic
{
    const float StandsFor = 1, AsideBy = 20, HigherBy = 80;

    MyCurve? _curve;
    Text? _text;
    Color _color;
    Vector2 _place;

    public override void OnInit()
    {
        base.OnInit();
        _curve = Get<MyCurve>();
        _text = Get<Text>();
        _color = _text.Alive()?.color ?? Color.White;
    }

    /// <param name="args">The text, and its place on the canvas.</param>
    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [string text, Vector2 place] || _text.Alive() is not { } shown)
            return;
        shown.text = text;
        _place = place + (_curve.Alive()?.startOffSet ?? default);
        ((UIRect)transform).anchoredPosition = _place;
    }

    public override void OnHide()
    {
        base.OnHide();
        if (_text != null)
            _text.color = _color;
    }

    /// <summary>Off it goes; calls back at the end.</summary>
    public void Move(Action<HurtInfoItem> recycAction)
    {
        var rect = (UIRect)transform;
        Tween.KillAll(rect);
        Tween.KillAll(this);
        if (_curve.Alive() is not { positionCurve.Keys.Length: > 1 } curve)
        {
            Tween.Value(0f, 1, StandsFor, static _ => { }).For(this).OnEnd(End);
            return;
        }
        // No two numbers go the same way.
        _place += curve.endOffSet + new Vector2(Chance.Range(0f, 1) * AsideBy, Chance.Range(0f, 1) * HigherBy);
        Tween.To(rect, static r => r.anchoredPosition, static (r, at) => r.anchoredPosition = at, _place, curve.time).Ease(curve.positionCurve).OnEnd(End);
        rect.ScaleTo(curve.MaxScale, curve.time).Ease(curve.scaleCurve);
        Tween.To(this, static _ => 1f, static (item, alpha) => item.Fade(alpha), 0f, curve.time).Ease(curve.alphaCurve);

        void End()
        {
            Hide();
            recycAction(this);
        }
    }

    void Fade(float alpha)
    {
        if (_text != null)
            _text.color = _color.WithAlpha(_color.A * alpha);
    }
}
