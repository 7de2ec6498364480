namespace Vela.Client;

/// <summary>A group of a list: a head with its entries below it in "ItemParent", which can be folded away.</summary>
static class FoldingGroup
{
    const float Seconds = .2f;

    /// <param name="head">Heights of the head and of an entry.</param>
    /// <param name="opened">Once it has opened slowly.</param>
    public static void Fold(UICommonBind group, bool opens, float head, float entry, bool slowly, Action? opened = null)
    {
        var entries = group.Get<SceneObject>("ItemParent")!;
        entries.SetActive(opens);
        var count = opens ? entries.transform.childCount : 0;
        var height = head + (count > 0 ? entry * count + entries.Get<VerticalGroup>()!.spacing * (count - 1) : 0);
        var size = group.Get<LayoutElement>()!;
        Tween.KillAll(size);
        if (!slowly)
        {
            size.preferredHeight = height;
            return;
        }
        var fold = Tween.To(size, static s => s.preferredHeight, static (s, value) => s.preferredHeight = value, height, Seconds);
        if (opens && opened is not null)
            fold.OnEnd(opened);
    }

    /// <summary>It goes back to a pool.</summary>
    public static void Stop(SceneObject group) => Tween.KillAll(group.Get<LayoutElement>()!);
}
