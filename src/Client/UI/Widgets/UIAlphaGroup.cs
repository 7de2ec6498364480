/*
 * Init gathers the images, raw images and texts below the object and notes each picture's alpha as
 * its ceiling. The instance SetAlpha then applies one alpha to them all, and the static FadeIn and
 * FadeOut drive it through a tween kept on the group, so that a new fade the same way, disabling
 * or the static SetAlpha can kill it. Elements added later are left out until Init runs again. The
 * static Fade uses none of this state and works on a CanvasGroup instead.
 */
namespace Vela.Client;

/// <summary>
/// Fades all pictures and texts below it as one. Pictures never show more than they did when the group started.
/// </summary>
public class UIAlphaGroup : Script
{
    Image[] imgs = [];
    Text[] labels = [];
    RawImage[] rawImgs = [];
    readonly Dictionary<UIGraphic, float> maxAlpha = [];

    /// <summary>For <see cref="ChangeAlpha"/>.</summary>
    [Authored] public float alpha { get; set; }

    public Tween? FadeInTweener { get; private set; }
    public Tween? FadeOutTweener { get; private set; }

    protected override void FirstFrame() => Init();

    /// <summary>Gathers what it fades: nothing is faded before.</summary>
    public void Init()
    {
        (imgs, labels, rawImgs) = (Find<Image>(), Find<Text>(), Find<RawImage>());
        maxAlpha.Clear();
        // Init takes the alpha of this moment: run while a picture is faded to .3, it makes .3 the
        // most that SetAlpha will give it.
        foreach (var picture in imgs.Concat<UIGraphic>(rawImgs))
            maxAlpha[picture] = picture.color.A;
    }

    T[] Find<T>() where T : class
    {
        var found = new List<T>();
        // Inactive children count too, so one that is switched on after a fade has the faded
        // alpha.
        sceneObject.GetAll(found, children: true, inactive: true);
        return [.. found];
    }

    public void SetAlpha(float tempA)
    {
        // A picture that started at .5 gets .5 for an alpha of .8, and .2 for .2; texts have no
        // such ceiling.
        foreach (var (picture, most) in maxAlpha)
            Show(picture, Math.Min(tempA, most));
        foreach (var label in labels)
            Show(label, tempA);
    }

    /// <summary>Gives everything the <see cref="alpha"/> of the group, also more than it had.</summary>
    public void ChangeAlpha()
    {
        foreach (var graphic in imgs.Concat<UIGraphic>(labels).Concat(rawImgs))
            Show(graphic, alpha);
    }

    static void Show(UIGraphic graphic, float alpha)
    {
        // Elements may have been destroyed since Init gathered them; they stay in the lists and
        // are passed over here.
        if (graphic.IsAlive())
            graphic.color = graphic.color.WithAlpha(alpha);
    }

    /// <summary>
    /// Nothing starts the fades again when the object is enabled.
    /// </summary>
    protected override void Disabled() => StopFades();

    void StopFades()
    {
        FadeInTweener?.Kill();
        FadeOutTweener?.Kill();
    }

    /// <summary>
    /// A missing target gives null, on which the overloads that take a group return at once.
    /// </summary>
    static UIAlphaGroup? Of(SceneObject? target) => target.Alive()?.GetOrAdd<UIAlphaGroup>();

    public static void FadeIn(SceneObject? target, float dAlpha, float tAlpha, float time, Action<float>? updateAction = null, Action<float>? completeAction = null) =>
        FadeIn(Of(target), dAlpha, tAlpha, time, updateAction, completeAction);

    /// <summary>Only upward: from a lower alpha to a higher one.</summary>
    public static void FadeIn(UIAlphaGroup? target, float dAlpha, float tAlpha, float time, Action<float>? updateAction = null, Action<float>? completeAction = null)
    {
        // Equal alphas return here as well, and neither callback runs then.
        if (target == null || dAlpha >= tAlpha)
            return;
        // The earlier fade-in has to stop, or both would write to the same graphics.
        target.FadeInTweener?.Kill();
        target.FadeInTweener = Fade(target.SetAlpha, dAlpha, tAlpha, time, updateAction, alpha =>
        {
            // Cleared before the callback, which may start another fade-in; clearing afterwards
            // would lose the new tween.
            target.FadeInTweener = null;
            completeAction?.Invoke(alpha);
        });
    }

    public static void FadeOut(SceneObject? target, float dAlpha, float tAlpha, float time, Action<float>? updateAction = null, Action<float>? completeAction = null) =>
        FadeOut(Of(target), dAlpha, tAlpha, time, updateAction, completeAction);

    /// <summary>Only downward: from a higher alpha to a lower one.</summary>
    public static void FadeOut(UIAlphaGroup? target, float dAlpha, float tAlpha, float time, Action<float>? updateAction = null, Action<float>? completeAction = null)
    {
        if (target == null || dAlpha <= tAlpha)
            return;
        target.FadeOutTweener?.Kill();
        target.FadeOutTweener = Fade(target.SetAlpha, dAlpha, tAlpha, time, updateAction, alpha =>
        {
            target.FadeOutTweener = null;
            completeAction?.Invoke(alpha);
        });
    }

    public static void SetAlpha(SceneObject? target, float alpha) => SetAlpha(Of(target), alpha);

    /// <summary>Ends its fades and shows it so.</summary>
    public static void SetAlpha(UIAlphaGroup? target, float alpha)
    {
        if (target == null)
            return;
        // Stopped first, since a running fade would overwrite this alpha at its next step.
        target.StopFades();
        target.SetAlpha(alpha);
    }

    /// <summary>Fades an object with all below it through its canvas group, in either direction.</summary>
    public static void Fade(SceneObject? target, float dAlpha, float tAlpha, float time, Action<float>? updateAction = null, Action<float>? completeAction = null)
    {
        if (target == null)
            return;
        var group = target.GetOrAdd<CanvasGroup>();
        // The tween is not kept, so StopFades doesn't reach it.
        Fade(alpha =>
        {
            // The canvas group may be destroyed while the tween still runs.
            if (group != null)
                group.alpha = alpha;
        }, dAlpha, tAlpha, time, updateAction, completeAction);
    }

    static Tween Fade(Action<float> show, float from, float to, float time, Action<float>? updated, Action<float>? completed)
    {
        // Shows the starting alpha at once instead of waiting for the tween's first step; updated
        // is not called for it.
        show(from);
        return Tween.Value(from, to, time, alpha =>
        {
            show(alpha);
            // Runs after show, so the callback finds the new alpha already applied.
            updated?.Invoke(alpha);
        }).OnEnd(() => completed?.Invoke(to));
    }
}
