namespace Vela.Client;

/// <summary>How small boxes come: pressed a little, they settle.</summary>
static class DialogMotion
{
    const float Seconds = .25f;

    static readonly Curve Size = new(new(0, 1), new(.2f, .9f), new(.4f, .95f), new(.6f, .9f), new(1, 1));

    public static void Settle(this Transform box)
    {
        Tween.KillAll(box);
        Tween.Value(0f, 1f, Seconds, share => box.localScale = new(Size.Evaluate(share))).For(box).Ease(Ease.Linear).InRealTime();
    }
}
