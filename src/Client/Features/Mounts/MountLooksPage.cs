namespace Vela.Client;

/// <summary>The looks that a mount can have, or what else grows so: those of its steps, and those that things unlock.</summary>
public sealed class MountLooksPage : SubPanelLogic
{
    const string PropertyPool = "Prefab_PropItem";
    const int WornAlready = 150001;
    const string Wear = "481", InUse = "LookInUse", Unlock = "472", Find = "WhereToFind", FromStep = "MountFromStep", WouldCount = "559", Counts = "560";

    readonly List<SkinParam> _skins = [];
    readonly List<ElementPropItem> _properties = [];
    SceneObject _propertyTemplate = null!, _propertyRoot = null!;
    ElementFormItem _form = null!;
    SceneObject _stepPage = null!, _fashionPage = null!, _costPage = null!, _lock = null!, _payable = null!;
    Text _power = null!, _stepInfo = null!, _fashionInfo = null!, _buttonText = null!;
    Button _button = null!;
    CostList _costs = null!;

    CRoleObject? _role; // whose changes it follows
    int _chosen;

    internal ElementType Type { get; set; } = ElementType.RIDE_ELEMENT;

    bool IsMount => Type == ElementType.RIDE_ELEMENT;
    /// <summary>The property that says which one the role has chosen.</summary>
    string Worn => IsMount ? "SelectRide" : "ImmortalAvatar";

    static ElementDataView Elements => Instance.Get<ElementDataView>()!;
    ElementItem? Mount => _role?.GetElementByType(Type);

    public override void OnInit()
    {
        (_propertyRoot, _propertyTemplate) = (Child("prop_Skin"), Child("prefab_PropItme"));
        _form = UIManager.ViewOn<ElementFormItem>(Child("form_Form"));
        (_stepPage, _fashionPage, _costPage) = (Child("page_Step"), Child("page_Fashion"), Child("page_Cost"));
        (_lock, _payable) = (Child("mark_Lock"), Child("redpoint"));
        (_power, _stepInfo, _fashionInfo) = (Child<Text>("txt_FightPower"), Child<Text>("txt_UnLockInfo"), Child<Text>("txt_FashionInfo"));
        (_button, _buttonText) = (Child<Button>("btn_ChangeForm"), Child<Text>("txt_BtnContent"));
        _costs = UIManager.ViewOn<CostList>(Child("root_Cost"));
        BindButton(_button, OnClickButton);
    }

    /// <param name="args">The look to begin with; 0 for the one that is worn.</param>
    public override void OnOpen(Args? args)
    {
        if ((_role = Role) is not { } role || Mount is not { } mount)
            return;
        Follow(ShowSkins, Elements.ElementDataViewDelegate, role.fashionUnLockRecordData, role.ChangesOf(Worn));
        Listeners.Add(_costs.Changed, OnPayable);
        _chosen = args is [int wanted and not 0] ? wanted : mount.CurSkin;
        ShowSkins();
    }

    protected override void OnLeave()
    {
        _costs.Clear();
        GiveBackProperties(0);
        _form.Hide();
        _role = null;
    }

    // The list

    void ShowSkins()
    {
        if (Mount is not { } mount)
            return;
        _skins.Clear();
        _skins.AddRange(mount.ElementSkins.Select(row => new SkinParam
        {
            skinID = row.SkinID, modelID = row.SkinID, name = GetString(row.SkinID, StringType.ElementSkinName), icon = row.Icon, colorLevel = row.colorLevel,
            state = row.SkinID == mount.CurSkin ? 1 : 0, isActive = _role!.IsFashionUnlock(row.SkinID), UnlockCondition = row.UnlockCondition, refreshKey = Worn,
            onClick = item => OnChooseSkin(item.skinId),
        }));
        OnChooseSkin((_skins.Find(skin => skin.skinID == _chosen) ?? _skins.FirstOrDefault())?.skinID ?? 0);
    }

    void FreshItemsCallBack(SkinItem cell, SkinParam skin)
    {
        cell.Open([skin]);
        cell.IsSelect = skin.skinID == _chosen;
    }

    // The chosen look

    void OnChooseSkin(int skin)
    {
        _chosen = skin;
        Child<LoopList>("scroll_Skins").Show<SkinItem, SkinParam>(_skins, FreshItemsCallBack, from: _skins.FindIndex(one => one.skinID == skin));
        if (Mount is not { } mount || _skins.Find(one => one.skinID == skin) is not { } chosen)
            return;
        var step = mount.GetStepBySkinID(skin);
        _form.Open([ElementFormParam.Of(skin, step)]);
        var isForItems = chosen.UnlockCondition == SkinParam.ByItems;
        _fashionPage.SetActive(isForItems);
        _stepPage.SetActive(!isForItems);
        _button.sceneObject.SetActive(chosen.isActive || isForItems);
        _button.ShowReady(true);
        _buttonText.text = Local(chosen.isActive ? Wear : Unlock);
        _button.ShowOver(skin == mount.CurSkin ? Local(InUse) : null);
        if (isForItems)
            ShowFashionInfo(chosen);
        else
            ShowSkinInfo(mount, step, chosen.isActive);
    }

    void ShowSkinInfo(ElementItem mount, int step, bool isActive)
    {
        _costs.Clear();
        _payable.SetActive(false);
        _lock.SetActive(!isActive);
        _stepInfo.text = Local(FromStep, GetString(step, StringType.Steps));
        var pack = mount.GetStepPack(step);
        _power.text = UtilsProp.GetBattleAbility(pack, 1).ToString();
        var shown = 0;
        foreach (var (property, value) in pack?.GetPropsListWithoutZero() ?? [])
        {
            if (shown == _properties.Count && UIManager.LoadCommonUIs<ElementPropItem>(PropertyPool, _propertyTemplate) is { } added)
            {
                added.transform.AttachTo(_propertyRoot.transform);
                added.transform.SetAsLastSibling();
                _properties.Add(added);
            }
            _properties[shown++].Open([new PropParam { Name = Local(property), value = UtilsProp.GetPorpValueStr(property, value) }]);
        }
        GiveBackProperties(shown);
    }

    void GiveBackProperties(int first)
    {
        foreach (var row in _properties.Skip(first))
            UIManager.RecycleCommonUI<ElementPropItem>(PropertyPool, row.Alive()?.sceneObject);
        _properties.RemoveRange(first, _properties.Count - first);
    }

    void ShowFashionInfo(SkinParam skin)
    {
        var look = FashionData.GetTpl(skin.skinID);
        _fashionInfo.text = Local(skin.isActive ? Counts : WouldCount, look?.FashionExp ?? 0);
        _costPage.SetActive(!skin.isActive);
        if (skin.isActive)
        {
            _costs.Clear();
            _payable.SetActive(false);
        }
        else
            _costs.Show(look?.sUnlockItems ?? ""); // tells the badge
    }

    /// <summary>Whether the role has all that the chosen look takes.</summary>
    void OnPayable(bool isAllThere)
    {
        _payable.SetActive(isAllThere);
        if (!IsMount && _skins.Find(skin => skin.skinID == _chosen) is { isActive: false })
            _buttonText.text = Local(isAllThere ? Unlock : Find);
    }

    void OnClickButton()
    {
        if (_skins.Find(skin => skin.skinID == _chosen) is not { } skin)
            return;
        if (!skin.isActive && !IsMount) // it has no place in the wardrobe
            Unlocking(skin);
        else if (!skin.isActive)
            UIManager.CreatePanel<FashionPanel>(true, [FashionType.FASHION_TYPE_MOUNT, (short)skin.modelID]);
        else if (skin.skinID == Mount?.CurSkin)
            SystemText.ShowNoneSystemText(WornAlready, null);
        else if (IsMount)
            MessageHandler.OnElementChangeForm(skin.skinID);
        else
            MessageHandler.OnLogicEquipFashion(skin.skinID);
    }

    void Unlocking(SkinParam skin)
    {
        foreach (var cost in UtilTools.ReadCosts(FashionData.GetTpl(skin.skinID)?.sUnlockItems ?? ""))
            if (!_role!.HaveEnoughItem(cost.itemID, cost.costNum, jumpTo: true))
                return;
        MessageHandler.OnLogicUnLockFashion(skin.skinID);
    }
}
