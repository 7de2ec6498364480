namespace Vela.Client;

/// <summary>What a <see cref="ServantSkinItem"/> shows.</summary>
public sealed class ServantSkinParam
{
    public delegate void ClickCallBack(ServantSkinItem item);

    /// <summary>It comes with a step of growth. Others come for things.</summary>
    public const int ByStep = 2;

    public int skinID;
    public string name = "", icon = "";
    /// <summary>The step that brings it; 0 for none.</summary>
    public int step;
    /// <summary>1 while the servant looks like this.</summary>
    public int state;
    /// <summary>The role has it.</summary>
    public bool isActive;
    public int UnlockCondition;
    /// <summary>The property of the role that says how its servant looks.</summary>
    public string refreshKey = "ServantAvatar";
    public ClickCallBack? onClick;

    public bool IsOfStep => UnlockCondition == ByStep;
}

/// <summary>A form in the list of those that the servant can have.</summary>
public sealed class ServantSkinItem : SubPanelLogic
{
    const string Locked = "496", FromElsewhere = "402";

    public ServantSkinParam data { get; private set; } = new();

    public bool IsSelect
    {
        get;
        set
        {
            field = value;
            Show("gameObject_SelectMark", value);
        }
    }

    public override void OnOpen(Args? args)
    {
        if (args is [ServantSkinParam given, ..])
            data = given;
        Follow(SetRedPoint, Role?.BagChanges);
        Follow(ShowState, Role?.fashionUnLockRecordData);
        BindIcon(Child<UIImage>("img_Icon"), data.icon);
        Write("txt_Name", data.name);
        Show("gameObject_Sign", data.state != 0);
        BindButton(Child<Button>("btn_skin"), () => data.onClick?.Invoke(this), ButtonAniType.none);
        ShowState();
    }

    void ShowState()
    {
        data.isActive = Role?.IsFashionUnlock(data.skinID) == true;
        Show("mark_Lock", !data.isActive);
        Write("txt_Level", !data.isActive ? Local(Locked)
            : data.IsOfStep ? GetString(data.step, StringType.Steps) : GetString(FromElsewhere, StringType.ItemType));
        SetRedPoint();
    }

    /// <summary>The player has something of what unlocks it.</summary>
    void SetRedPoint() => Show("redpoint", data is { UnlockCondition: SkinParam.ByItems, isActive: false } && Role is { } role
        && UtilTools.ReadCosts(FashionData.GetTpl(data.skinID)?.sUnlockItems ?? "").Any(cost => role.GetItemCountByItemId(cost.itemID) > 0));
}
