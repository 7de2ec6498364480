/*
 * Hands Tween.To a getter and a setter for one property of an interface object. The getter runs
 * when the delay is over, so the way starts from the value of that moment. The lambdas are static
 * and get the object as an argument, so they capture nothing.
 */
namespace Vela.Engine;

/// <summary>Movements of the interface. Each belongs to what it is called on.</summary>
public static class UITweens
{
    /// <summary>Moves a rectangle against its anchors.</summary>
    public static Tween AnchorTo(this UIRect r, Vector2 position, float seconds) => Tween.To(r, static r => r.anchoredPosition, static (r, v) => r.anchoredPosition = v, position, seconds);
    /// <summary>
    /// Y is read afresh at each step, so this can run beside AnchorYTo on one rectangle.
    /// </summary>
    public static Tween AnchorXTo(this UIRect r, float x, float seconds) => Tween.To(r, static r => r.anchoredPosition.X, static (r, v) => r.anchoredPosition = r.anchoredPosition with { X = v }, x, seconds);
    public static Tween AnchorYTo(this UIRect r, float y, float seconds) => Tween.To(r, static r => r.anchoredPosition.Y, static (r, v) => r.anchoredPosition = r.anchoredPosition with { Y = v }, y, seconds);

    /// <summary>To a place from 0 (left, bottom) to 1 (right, top).</summary>
    public static Tween ScrollTo(this ScrollView s, Vector2 place, float seconds) => Tween.To(s, static s => s.normalizedPosition, static (s, v) => s.normalizedPosition = v, place, seconds);

    /// <summary>
    /// Writes alpha too: beside AlphaTo on one graphic, whichever steps later in the frame wins.
    /// </summary>
    public static Tween ColorTo(this UIGraphic g, Color color, float seconds) => Tween.To(g, static g => g.color, static (g, v) => g.color = v, color, seconds);
    public static Tween AlphaTo(this UIGraphic g, float alpha, float seconds) => Tween.To(g, static g => g.color.A, static (g, v) => g.color = g.color.WithAlpha(v), alpha, seconds);
    public static Tween AlphaTo(this CanvasGroup g, float alpha, float seconds) => Tween.To(g, static g => g.alpha, static (g, v) => g.alpha = v, alpha, seconds);
    /// <summary>
    /// The amount isn't clamped here: from 0 to 1, a share of 1.1 passes on 1.1.
    /// </summary>
    public static Tween FillTo(this Image i, float amount, float seconds) => Tween.To(i, static i => i.fillAmount, static (i, v) => i.fillAmount = v, amount, seconds);
}
