using static Vela.Client.MessageDefine;

namespace Vela.Client;

/// <summary>One number that rises, grows and fades as its layout says.</summary>
public sealed class HurtInfoItem : SubItemLogic
{
    const float StandsFor = 1;
    /// <summary>Letters are lower than their line.</summary>
    const float HeightOfLetters = .8f;

    readonly Action _end;
    MyCurve? _curve;
    Text? _text;
    Color _color;
    /// <summary>Where it began, where it is on its way, where that ends, and how far whom it belongs to has moved since.</summary>
    Vector2 _from, _risen, _goal, _moved;
    Transform? _anchor;
    float _size = 1, _aside;
    bool _hasChanged;

    public HurtInfoItem() => _end = End;

    /// <summary>Whom it belongs to, and of which kind it is.</summary>
    internal (string Ident, EHIT_TYPE Kind) Of { get; private set; }
    internal double Since { get; private set; }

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
    public float Aside => Start.X;

    internal Vector2 Start => _curve.Alive()?.startOffSet ?? default;

    /// <summary>Half of the room that it takes once it has grown.</summary>
    internal Vector2 Half => _text.Alive() is { } text ? new Vector2(text.preferredWidth, text.fontSize * HeightOfLetters) * _size * Math.Max(_curve.Alive()?.MaxScale ?? 1, 1) / 2 : default;

    internal Vector2 Middle => OnCanvas(_risen);

    Vector2 OnCanvas(Vector2 place) => new(place.X + _moved.X + _aside, Math.Min(place.Y + _moved.Y, Highest - Half.Y));

    /// <summary>There it stops.</summary>
    internal float Highest { get; set; } = float.MaxValue;

    /// <summary>What it will say, and how large: less than 1 for what happens beside the player's own fight.</summary>
    internal void Say(string text, (string, EHIT_TYPE) of, float size)
    {
        (Of, _size, Since) = (of, size, Clock.Time);
        if (_text != null)
            _text.text = text;
    }

    /// <summary>Off it goes, from a place on the canvas, and back to its pool at the end.</summary>
    /// <param name="anchor">Whom it belongs to, and <paramref name="from"/> is where that was.</param>
    public void Rise(Vector2 place, Transform? anchor, Vector2 from)
    {
        (_anchor, _from, _moved, _aside, _hasChanged) = (anchor, from, default, 0, false);
        _risen = place + Start;
        _goal = _risen + (_curve.Alive()?.endOffSet ?? default);
        ((UIRect)transform).anchoredPosition = _risen;
        Go();
    }

    void Go()
    {
        var rect = (UIRect)transform;
        Tween.KillAll(rect);
        Tween.KillAll(this);
        rect.localScale = new(_size);
        if (_curve.Alive() is not { positionCurve.Keys.Length: > 1 } curve)
        {
            Tween.Value(0f, 1, StandsFor, static _ => { }).For(this).OnEnd(_end);
            return;
        }
        Tween.To(this, static item => item._risen, static (item, at) => item._risen = at, _goal, curve.time).Ease(curve.positionCurve).OnEnd(_end);
        rect.ScaleTo(curve.MaxScale * _size, curve.time).Ease(curve.scaleCurve);
        Tween.To(this, static _ => 1f, static (item, alpha) => item.Fade(alpha), 0f, curve.time).Ease(curve.alphaCurve);
    }

    /// <summary>One more hit of the same blow. False when both can't be one.</summary>
    internal bool Add(string more)
    {
        if (_text.Alive() is not { } text)
            return false;
        if (long.TryParse(text.text, out var sum) && long.TryParse(more, out var hit))
            text.text = (sum + hit).ToString();
        else if (text.text != more)
            return false;
        Go();
        return true;
    }

    /// <summary>The name moves along with whom it belongs to, and so does the number above it.</summary>
    public void Follow(Camera eye, Canvas canvas)
    {
        if (_anchor.Alive() is { } anchor && HeadInfoItem.GetCGameObjPosOnCanvas(anchor, eye, canvas, Vector3.Zero) is var at)
            _moved = new Vector2(at.X, at.Y) - _from;
        ((UIRect)transform).anchoredPosition = Middle;
    }

    /// <summary>Off what one reads and presses, on all the way that it still has. What would have to go far would seem to belong to somebody else, and ends.</summary>
    internal void KeepOffHud(PlayerHeadPanel names, bool isOfFight)
    {
        const float far = 40;
        var (here, there, half) = (Middle, OnCanvas(_goal), Half);
        var step = names.StepOffHud(here with { Y = Math.Min(here.Y, there.Y) } - half, here with { Y = Math.Max(here.Y, there.Y) } + half);
        if (!isOfFight && Math.Abs(step) > far)
            End();
        else if (step != 0)
        {
            _aside += step;
            ((UIRect)transform).anchoredPosition = Middle;
        }
    }

    internal Vector2 OnOtherSide => Middle with { X = 2 * (_from.X + _moved.X) - Middle.X };

    /// <summary>It falls on the other side of the body.</summary>
    internal void ChangeSide()
    {
        if (_hasChanged)
            return;
        _hasChanged = true;
        (_risen.X, _goal.X) = (2 * _from.X - _risen.X, 2 * _from.X - _goal.X);
        Go();
    }

    internal void End()
    {
        _anchor = null;
        Tween.KillAll(transform);
        Tween.KillAll(this);
        Hide();
        AssetManager.Despawn(sceneObject);
    }

    void Fade(float alpha)
    {
        if (_text != null)
            _text.color = _color.WithAlpha(_color.A * alpha);
    }
}
