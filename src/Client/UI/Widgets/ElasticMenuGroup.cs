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

    /// <summary>Opens or closes a menu, as far as it may: another one may have to close for it, or the last one stays open.</summary>
    public void SetElastic(ElasticMenu elastic, bool value)
    {
        if (!value)
        {
            elastic.m_isElastic &= !allowSwitchOff && !AnyElasticsOn(elastic);
            return;
        }
        elastic.m_isElastic = true;
        if (allowSwitchRepeat)
            return;
        var before = curElasticMenu.Alive();
        curElasticMenu = elastic;
        if (before is not null && before != elastic)
            before.isElastic = false;
    }

    public bool AnyElasticsOn(ElasticMenu? elastic) => elasticMenus.Exists(menu => menu != elastic && menu.IsAlive() && menu.isElastic);

    public void RebuildLayout() => Layout.RebuildNow((UIRect)transform);
}
