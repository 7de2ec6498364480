/*
 * Checks that the role can pay before it asks the server to feed an element, one portion at a time
 * or with the whole stock, and flies an effect from the food to the bar. The element is fetched
 * anew for each request, so a page may switch to another.
 */
namespace Vela.Client;

/// <summary>Feeds an element for a page, and shows what it eats on its way to the bar.</summary>
sealed class ElementFeeder(Func<ElementItem?> element)
{
    const int FlyingEffect = 34021;
    const float BetweenFlights = .3f, FlyingSeconds = 1;

    float _lastFlight;

    /// <summary>How it was fed last.</summary>
    public ElementUpgradeCallType AskedFor { get; private set; }

    public void Once()
    {
        if (element() is not { } fed || ObjectManager.mRole is not { } role)
            return;
        // Every cost must be covered; the first one that isn't ends the attempt with nothing sent.
        foreach (var cost in UtilTools.ReadCosts(fed.UpgradeCost))
            if (!role.HaveEnoughItem(cost.itemID, cost.costNum, jumpTo: true))
                return;
        Ask(fed, ElementUpgradeCallType.CLICK, 1);
    }

    public void WithAll()
    {
        // Looks at the first cost alone: one piece is enough to start, and the count sent is all
        // that the role has.
        if (element() is { } fed && ObjectManager.mRole is { } role && UtilTools.ReadCosts(fed.UpgradeCost).FirstOrDefault() is { } cost && role.HaveEnoughItem(cost.itemID, 1, jumpTo: true))
            Ask(fed, ElementUpgradeCallType.AUTO, role.GetItemCountByItemId(cost.itemID));
    }

    void Ask(ElementItem fed, ElementUpgradeCallType how, int count)
    {
        AskedFor = how;
        MessageHandler.OnElementUpgrade(fed.ElementType, count, how);
    }

    /// <summary>Not for each bite, when they come fast.</summary>
    public void Fly(SceneObject from, Transform to, int order)
    {
        // Bites at 5.0, 5.2 and 5.4 give two flights: the second comes too soon and leaves
        // _lastFlight as it was.
        if (Clock.Time - _lastFlight < BetweenFlights)
            return;
        _lastFlight = Clock.Time;
        UtilTools.InstantiateUIEffect(from, FlyingEffect, 1, default, order, effect =>
            Tween.To(effect.transform, static t => t.position, static (t, place) => t.position = place, to.position, FlyingSeconds).OnEnd(() => UtilTools.DestroyEffect(effect, 0)));
    }
}
