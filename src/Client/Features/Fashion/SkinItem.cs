namespace Vela.Client;

/// <summary>What a <see cref="SkinItem"/> shows. The panel with the list makes it.</summary>
public class SkinParam
{
    public delegate void ClickCallBack(SkinItem item);

    /// <summary>It is unlocked by items. Others come with steps of growth.</summary>
    public const int ByItems = 1;

    public int skinID, modelID;
    /// <summary>Not 0 while it is the worn one.</summary>
    public int state;
    public string name = "", icon = "";
    /// <summary>0 for no frame.</summary>
    public int colorLevel;
    /// <summary>The role has it.</summary>
    public bool isActive;
    public int UnlockCondition;
    /// <summary>It is only looked at: no badge calls for it.</summary>
    public bool isPreview;
    /// <summary>The property of the role that says which of them it wears; empty for none.</summary>
    public string refreshKey = "";
    public ClickCallBack? onClick;
}

/// <summary>A cell in the lists of looks that wings, mounts and companions have.</summary>
public class SkinItem : SubPanelLogic
{
    UIButton btn_skin = null!;
    UIImage img_Icon = null!, img_Frame = null!;
    Text txt_Name = null!;
    SceneObject gameObject_Sign = null!, gameObject_SelectMask = null!, mark_Lock = null!, redpoint = null!;
    bool m_isSelect;
    CRoleObject? _role; // whose changes it follows

    public int skinId { get; private set; }
    public int modelId { get; private set; }
    public SkinParam? data { get; private set; }

    public bool IsSelect
    {
        get => m_isSelect;
        set
        {
            m_isSelect = value;
            gameObject_SelectMask.SetActive(value);
        }
    }

    public override void OnInit()
    {
        (btn_skin, img_Icon, img_Frame) = (Child<UIButton>("btn_skin"), Child<UIImage>("img_Icon"), Child<UIImage>("img_Frame"));
        txt_Name = Child<Text>("txt_Name");
        (gameObject_Sign, gameObject_SelectMask) = (Child("gameObject_Sign"), Child("gameObject_SelectMask"));
        (mark_Lock, redpoint) = (Child("mark_Lock"), Child("redpoint"));
    }

    /// <param name="args">A <see cref="SkinParam"/>, or nothing to keep the one before.</param>
    public override void OnOpen(Args? args)
    {
        StopFollowing();
        if (args is [SkinParam given, ..])
            data = given;
        if (data is not { } param)
            return;
        (skinId, modelId, _role) = (param.skinID, param.modelID, Role);
        _role?.AddPackDataUpdataCallBack(OnBagChanged);
        if (param.refreshKey.Length > 0)
            Listeners.Add(_role, param.refreshKey, OnWornChanged, now: true);
        if (param.state != 0)
            gameObject_Sign.SetActive(true);
        else if (param.refreshKey.Length == 0)
            gameObject_Sign.SetActive(false);
        mark_Lock.SetActive(!param.isActive);
        txt_Name.text = param.name;
        BindIcon(img_Icon, param.icon);
        img_Frame.sceneObject.SetActive(param.colorLevel > 0);
        if (param.colorLevel > 0)
            BindIcon(img_Frame, $"common_img_itemcolor_{param.colorLevel}");
        ShowBadge();
        btn_skin.onClick.Clear();
        if (param.onClick is { } click)
            BindButton(btn_skin, () => click(this), ButtonAniType.none);
        IsSelect = false;
    }

    void OnWornChanged(Core.IGameSceneObject? obj)
    {
        var worn = 0;
        obj?.QueryPropInt(data!.refreshKey, ref worn);
        gameObject_Sign.SetActive(worn == skinId);
    }

    void OnBagChanged(UpdataType type, string? slot, string? name) => ShowBadge();

    /// <summary>Red as soon as the player has any of what unlocks it.</summary>
    void ShowBadge() => redpoint.SetActive(data is { UnlockCondition: SkinParam.ByItems, isPreview: false }
        && _role?.fashionUnLockRecordData.CheckFashionActive(skinId) == false
        && FashionData.GetTpl(skinId) is { sUnlockItems.Length: > 0 } row
        && row.sUnlockItems.Split(',').Any(pair => _role.GetItemCountByItemId(pair.Split(':')[0]) > 0));

    void StopFollowing()
    {
        _role?.RemovePackDataUpdataCallBack(OnBagChanged);
        _role = null;
    }

    protected override void OnLeave()
    {
        StopFollowing();
        btn_skin.onClick.Clear();
    }
}
