/*
 * Works out for the badge which recipes the role can make now. IsRed checks them and records each
 * answer in pointDic, and OnEvaluate then calls the listeners, who read the answers from there.
 */
namespace Vela.RedPoint;

/// <summary>Some recipe can be made now. It knows which ones, for the panel that lists them.</summary>
public sealed class ComposeRPNode : RoleRPNode
{
    /// <summary>By recipe.</summary>
    public Dictionary<int, bool> pointDic { get; } = [];
    /// <summary>The recipes were looked at anew.</summary>
    public UserDelegate userDelegate { get; } = new();

    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.BagChanges, role.moneyData, role.ChangesOf("Level")];

    protected override bool IsRed(CRoleObject role)
    {
        // Goes through all recipes even after one can be made, because the panel needs an answer
        // for each.
        TemplateManager.GetTemplateData<ItemComposeData>()?.Visit(recipe => pointDic[recipe.ID] = CanMake(role, recipe));
        return pointDic.ContainsValue(true);
    }

    public override void OnEvaluate()
    {
        // The base goes first; listeners are called only after it has finished.
        base.OnEvaluate();
        userDelegate.ExecuteCalls([]);
    }

    static bool CanMake(CRoleObject role, ItemCompose recipe)
    {
        if (!ComposeRules.Knows(recipe, role.mLevel, role.trainStateLevel))
            return false;
        // Owning exactly the count is enough. A known recipe without costs passes both loops and
        // can be made.
        foreach (var (item, count) in recipe.Items)
            if (role.GetItemCountByItemId(item) < count)
                return false;
        foreach (var (type, count) in recipe.Money)
            if (role.moneyData.GetMoneyValueByType((int)type) < count)
                return false;
        return true;
    }
}
