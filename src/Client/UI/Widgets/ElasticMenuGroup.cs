namespace Vela.Client;

/// <summary>Folding menus one below the other. It decides how many may be open.</summary>
public class ElasticMenuGroup : Script
{
    readonly List<ElasticMenu> elasticMenus = [];
    ElasticMenu? curElasticMenu;

    /// <summary>Whether all may be closed, and whether several may be open.</summary>
    [Authored] public bool allowSwitchOff { get; set; }
    /// <inheritdoc cref="allowSwitchOff"/>
    [Authored] public bool allowSwitchRepeat { get; set; }

    /// <summary>The first one opens, unless all may be closed.</summary>
    public void AddElasticMenu(ElasticMenu elasticMenu)
    {
        if (elasticMenus.Contains(elasticMenu))
            return;
        elasticMenus.Add(elasticMenu);
        var opens = !allowSwitchOff && curElasticMenu == null;
        elasticMenu.isElastic = opens;
        if (opens)
            curElasticMenu = elasticMenu;
    }

    public void RemoveElasticMenu(ElasticMenu elasticMenu) => elasticMenus.Remove(elasticMenu);

    /// <summary>What becomes of a menu that wants to open or close. Another one may have to close for it.</summary>
    public bool SetElastic(ElasticMenu elastic, bool value)
    {
        if (!value)
            return !allowSwitchOff && !AnyElasticsOn(elastic);
        if (allowSwitchRepeat)
            return true;
        var before = curElasticMenu.Alive();
        curElasticMenu = elastic;
        if (before != elastic)
            before.Alive()?.isElastic = false;
        return true;
    }

    public bool AnyElasticsOn(ElasticMenu? elastic) => elasticMenus.Exists(menu => menu != elastic && menu.IsAlive() && menu.isElastic);

    public void RebuildLayout() => Layout.RebuildNow((UIRect)transform);
}
