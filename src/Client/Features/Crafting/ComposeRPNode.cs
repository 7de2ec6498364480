namespace Vela.RedPoint;

/// <summary>Some recipe can be made now. It knows which ones, for the panel that lists them.</summary>
public sealed class ComposeRPNode : RedPointNode
{
    CRoleObject? _role;

    /// <summary>By recipe.</summary>
    public Dictionary<int, bool> pointDic { get; private set; } = [];
    /// <summary>The recipes were looked at anew.</summary>
    public UserDelegate userDelegate { get; private set; } = new();

    public override void SetListeners()
    {
        base.SetListeners();
        (pointDic, userDelegate, _role) = ([], new(), ObjectManager.mRole);
        if (_role is not { } role)
            return;
        role.AddPackDataUpdataCallBack(UpdateEquipPackData);
        role.moneyData.RegistMoneyCallback(OnMoneyCallback);
        BindPropManager.BindProp(role, "Level", OnLevelChange);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        if (_role is { } role)
        {
            role.RemovePackDataUpdataCallBack(UpdateEquipPackData);
            role.moneyData.UnRegistMoneyCallback(OnMoneyCallback);
            BindPropManager.UnBindProp(role, "Level", OnLevelChange);
        }
        _role = null;
    }

    // One new thing is told several times: the recipes wait for the tree's next look.
    void UpdateEquipPackData(UpdataType updataType, string? obj_index, string? name) => Evaluate();
    void OnMoneyCallback(long value) => Evaluate();
    void OnLevelChange(IGameSceneObject? role) => Evaluate();

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        SetRedState();
    }

    public void SetRedState()
    {
        ShowRed = false;
        if (_role is not { } role)
            return;
        TemplateManager.GetTemplateData<ItemComposeData>()?.Visit(recipe => ShowRed |= pointDic[recipe.ID] = CanMake(role, recipe));
        userDelegate.ExecuteCalls([]);
    }

    static bool CanMake(CRoleObject role, ItemCompose recipe)
    {
        if (!ComposeRules.Knows(recipe, role.mLevel, role.trainStateLevel))
            return false;
        foreach (var (item, count) in recipe.Items)
            if (role.GetItemCountByItemId(item) < count)
                return false;
        foreach (var (type, count) in recipe.Money)
            if (role.moneyData.GetMoneyValueByType((int)type) < count)
                return false;
        return true;
    }
}
