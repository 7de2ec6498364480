namespace Vela.RedPoint;

/// <summary>The role has all that the next level or step of its wings takes.</summary>
public sealed class WingUpBtnRPNode : RedPointNode
{
    readonly string[] itemArray = ["105070001", "105070002", "105070003", "105070004", "105070005", "105080001"];
    UpdataType updateType;
    CRoleObject? _role;

    public override void SetListeners()
    {
        if ((_role = ObjectManager.mRole) is not { } role)
            return;
        role.AddPackDataUpdataCallBack(OnPackDataChange);
        role.moneyData.RegistMoneyCallback(OnMoneyChanged);
        foreach (var prop in (string[])["WingStep", "WingLevel"])
            BindPropManager.BindProp(role, prop, OnLVChanged, FirstCall: true);
    }

    public override void UnsetListeners()
    {
        if (_role is not { } role)
            return;
        role.RemovePackDataUpdataCallBack(OnPackDataChange);
        role.moneyData.UnRegistMoneyCallback(OnMoneyChanged);
        foreach (var prop in (string[])["WingStep", "WingLevel"])
            BindPropManager.UnBindProp(role, prop, OnLVChanged);
        _role = null;
    }

    void OnLVChanged(Client.Core.IGameSceneObject? sceneObject) => Evaluate();
    void OnMoneyChanged(long amount) => Evaluate();

    /// <summary>Of things that have gone nobody knows any more what they were.</summary>
    public void OnPackDataChange(UpdataType updateType, string? obj_index, string? name)
    {
        this.updateType = updateType;
        if (_role?.GetItemByIndex(UtilTools.IntParse(obj_index)) is { itemInfo: { } item } && itemArray.Contains(item.strID))
            Evaluate();
    }

    public override void OnEvaluate() => ShowRed = _role is not null && WingDataViewObjectItem.curWing.Next is { IsLast: false, Costs.Length: > 0 } next && UtilTools.ReadCosts(next.Costs).All(IsThere);

    bool IsThere(CostParam cost) => cost.isCapitals
        ? _role!.moneyData.GetMoneyValueByType(int.Parse(cost.itemID)) >= cost.costNum
        : _role!.GetItemCountByItemId(cost.itemID) - (updateType == UpdataType.REMOVE_BEFORE ? cost.costNum : 0) >= cost.costNum; // still counted, but on its way out
}

/// <summary>The bag has something that unlocks a look for the wings.</summary>
public sealed class WingSkinBtnRPNode : RedPointNode
{
    CRoleObject? _role;

    public override void SetListeners()
    {
        if ((_role = ObjectManager.mRole) is not { } role)
            return;
        role.fashionUnLockRecordData.RegistCallback(OnRecordValueChange);
        role.RegistWingDataViewCallBack(OnWingChanged);
        role.AddPackDataUpdataCallBack(OnPackDataChange);
    }

    public override void UnsetListeners()
    {
        if (_role is not { } role)
            return;
        role.fashionUnLockRecordData.UnRegistCallback(OnRecordValueChange);
        role.UnRegistWingDataViewCallBack(OnWingChanged);
        role.RemovePackDataUpdataCallBack(OnPackDataChange);
        _role = null;
    }

    void OnRecordValueChange(RecordMode mode, int key, FashionUnLockRecordItem? item) => Evaluate();
    void OnWingChanged() => Evaluate();
    void OnPackDataChange(UpdataType updateType, string? obj_index, string? name) => Evaluate();

    public override void OnEvaluate()
    {
        var wings = WingDataViewObjectItem.curWing;
        ShowRed = _role is not null && wings.WingID != 0 && FashionData.GetSkinsByType((int)FashionType.FASHION_TYPE_WING).Exists(look => !wings.isStepSkin(look.ID) && CanUnlock(look));
    }

    bool CanUnlock(FashionTpl look) => look.sUnlockItems.Length > 0 && !_role!.fashionUnLockRecordData.CheckFashionActive(look.ID)
        && look.sUnlockItems.Split(',').Any(entry => _role.GetItemCountByItemId(entry.Split(':')[0]) > 0);
}
