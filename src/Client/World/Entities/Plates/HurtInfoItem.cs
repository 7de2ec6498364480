namespace Vela.Client;

/// <summary>One number that rises, grows and fades as its layout says.</summary>
public sealed class HurtInfoItem : SubItemLogic
{
    const float StandsFor = 1, AsideBy = 20, FurtherBy = 10;

    readonly Action _end;
    MyCurve? _curve;
    Text? _text;
    Color _color;
    /// <summary>Where it began, where it is on its way, and how far whom it belongs to has moved since.</summary>
    Vector2 _from, _risen, _moved;
    Transform? _anchor;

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
    public bool Falls => _curve.Alive() is { endOffSet.Y: < 0 };

    /// <summary>How far from the middle of the body it goes its way.</summary>
    public float Aside => _curve.Alive()?.startOffSet.X ?? 0;

    /// <summary>Off it goes, from a place on the canvas, and back to its pool at the end.</summary>
    /// <param name="anchor">Whom it belongs to, and <paramref name="from"/> is where that was.</param>
    /// <param name="size">Less than 1 for what happens beside the player's own fight.</param>
    public void Rise(string text, Vector2 place, Transform? anchor, Vector2 from, float size = 1)
    {
        (_anchor, _from, _moved) = (anchor, from, default);
        var rect = (UIRect)transform;
        if (_text != null)
            _text.text = text;
        rect.anchoredPosition = _risen = place += _curve.Alive()?.startOffSet ?? default;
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
        Tween.To(this, static item => item._risen, static (item, at) => item._risen = at, place, curve.time).Ease(curve.positionCurve).OnEnd(_end);
        rect.ScaleTo(curve.MaxScale * size, curve.time).Ease(curve.scaleCurve);
        Tween.To(this, static _ => 1f, static (item, alpha) => item.Fade(alpha), 0f, curve.time).Ease(curve.alphaCurve);
    }

    /// <summary>The name moves along with whom it belongs to, and so does the number above it.</summary>
    public void Follow(Camera eye, Canvas canvas)
    {
        if (_anchor.Alive() is { } anchor && HeadInfoItem.GetCGameObjPosOnCanvas(anchor, eye, canvas, Vector3.Zero) is var at)
            _moved = new Vector2(at.X, at.Y) - _from;
        ((UIRect)transform).anchoredPosition = _risen + _moved;
    }

    void End()
    {
        _anchor = null;
        Hide();
        AssetManager.Despawn(sceneObject);
    }

    void Fade(float alpha)
    {
        if (_text != null)
            _text.color = _color.WithAlpha(_color.A * alpha);
    }
}
