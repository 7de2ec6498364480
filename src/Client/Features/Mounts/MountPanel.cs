namespace Vela.Client;

/// <summary>The role's mount.</summary>
public sealed class MountPanel : ElementPanel
{
    /// <summary>The page, and the thing whose tip leads there.</summary>
    [WayIn]
    static Args Arguments(Args usual, Args given) => given is [ItemInfo thing, ..] ? [usual.FirstOrDefault() ?? 0, thing] : usual;

    protected override ElementType Type => ElementType.RIDE_ELEMENT;
    protected override SubPanelLogic MakeGrowth(SceneObject page) => UIManager.ViewOn<MountGrowthPage>(page);
    protected override SubPanelLogic MakeLooks(SceneObject page) => UIManager.ViewOn<MountLooksPage>(page);
}
