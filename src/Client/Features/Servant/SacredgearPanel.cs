namespace Vela.Client;

/// <summary>The role's relic. It is raised as a mount is, and its next form stands beside the present one.</summary>
public sealed class SacredgearPanel : ElementPanel
{
    [WayIn]
    static Args Arguments(Args usual, Args given) => usual.Length > 0 ? usual : PageFor(ElementType.IMMORTAL_WEAPON_ELEMENT, given);

    protected override ElementType Type => ElementType.IMMORTAL_WEAPON_ELEMENT;

    protected override SubPanelLogic MakeGrowth(SceneObject page)
    {
        var growth = UIManager.ViewOn<MountGrowthPage>(page);
        growth.Type = Type;
        return growth;
    }

    protected override SubPanelLogic MakeLooks(SceneObject page)
    {
        var looks = UIManager.ViewOn<MountLooksPage>(page);
        looks.Type = Type;
        return looks;
    }
}
