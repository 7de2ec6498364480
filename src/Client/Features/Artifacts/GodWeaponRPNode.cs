namespace Vela.RedPoint;

/// <summary>An artifact can be fed with something of the bag.</summary>
public sealed class GodWeaponRPNode : RedPointNode
{
    const string Food = "1074";

    CRoleObject? _role;
    /// <summary>Those that can be fed; none while nobody listens.</summary>
    List<int>? listCanUpgrade;

    public override void SetListeners()
    {
        base.SetListeners();
        listCanUpgrade = [];
        _role = ObjectManager.mRole;
        _role?.AddPackDataUpdataCallBack(OnPackDataChange);
        _role?.godWeaponRecordData.RegistCallback(OnWeaponRecordChange);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        _role?.RemovePackDataUpdataCallBack(OnPackDataChange);
        _role?.godWeaponRecordData.UnRegistCallback(OnWeaponRecordChange);
        _role = null;
        listCanUpgrade?.Clear();
    }

    void OnWeaponRecordChange(RecordMode mode, int weapon, GodWeaponRecordItem? row) => Evaluate();

    /// <summary>A piece that goes is still found while it is about to; the badge looks a moment later.</summary>
    void OnPackDataChange(UpdataType type, string? slot, string? name)
    {
        if (int.TryParse(slot, out var index) && _role?.GetItemByIndex(index)?.itemInfo is { } item && item.strID.StartsWith(Food, StringComparison.Ordinal))
            Evaluate();
    }

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        listCanUpgrade ??= [];
        listCanUpgrade.Clear();
        foreach (var weapon in TemplateManager.GetTemplateData<GodWeaponConfigData>()?.GetAll() ?? [])
            if (CanFeed(weapon))
                listCanUpgrade.Add(weapon.ID);
        ShowRed = listCanUpgrade.Count > 0;
        if (UIManager.GetPanelScript<ArtifactPanel>() is { isShowing: true } panel)
            panel.RefreshRedPointState();
    }

    bool CanFeed(GodWeaponConfigTpl weapon)
    {
        var row = _role?.godWeaponRecordData.GetItem(weapon.ID);
        return !(row is { IsUnlocked: true } && row.Level >= weapon.MaxLevel)
            && weapon.Food(row is { IsUnlocked: true }).Any(food => _role?.GetItemCountByItemId(food.Item) > 0);
    }

    /// <summary>Whether this artifact can be fed.</summary>
    /// <param name="bChange">Makes it what the badge itself says.</param>
    public bool Check(int weapon, bool bChange = false)
    {
        var canFeed = listCanUpgrade?.Contains(weapon) == true;
        if (bChange)
            ShowRed = canFeed;
        return canFeed;
    }
}
