namespace Vela.Client;

/// <summary>A place for a pill.</summary>
public sealed class PetPillParam
{
    public delegate void ClickCallBack(PetPillItem item);
    public delegate void CallBack();

    /// <summary>The number of the place, by which requests name it.</summary>
    public int pillIndex;
    /// <summary>Empty for a free place.</summary>
    public string pillID = "";
    public int pillLevel;
    /// <summary>The kind of the place, 1 or 2.</summary>
    public int pillQuality;
    /// <summary>None for somebody else's pet.</summary>
    public PetData? petData;
    public ItemInfo? itemInfo;
    public string icon = "";
    /// <summary>It offers to take one.</summary>
    public bool canAddPill;
    public ClickCallBack? onClick;
    public CallBack? onDesert, onUpgrade;

    /// <summary>Both are the same pill, maybe at another level.</summary>
    public bool IsSamePill(PetPillParam? other) =>
        other is not null && (other.petData?.uid, other.pillIndex, other.pillID) == (petData?.uid, pillIndex, pillID);
}

/// <summary>Such a place, opened with a <see cref="PetPillParam"/>.</summary>
public sealed class PetPillItem : ChoiceItem
{
    UIImage img_Icon = null!;
    Button btn_Tip = null!, btn_Add = null!;

    public PetPillParam? data { get; private set; }

    public override void OnInit()
    {
        base.OnInit();
        img_Icon = Child<UIImage>("img_Icon");
        (btn_Tip, btn_Add) = (Child<Button>("btn_Tip"), Child<Button>("btn_Add"));
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [PetPillParam given, ..])
            return;
        IsSelect = IsSelect && given.IsSamePill(data);
        data = given;
        img_Icon.sceneObject.SetActive(given.pillID.Length > 0);
        if (given is { pillID.Length: > 0, icon.Length: > 0 })
            BindIcon(img_Icon, given.icon);
        btn_Add.sceneObject.SetActive(given.canAddPill);
        BindButton(btn_Add, OnAddPill);
        BindButton(btn_Tip, () =>
        {
            if (given.pillID.Length == 0)
                return;
            given.onClick?.Invoke(this);
            ShowTips();
        });
        if (UIManager.GetPanelScript<PetPillTipsPanel>() is { isShowing: true } tips && given.IsSamePill(tips.data))
            tips.Refresh(given);
    }

    public void OnAddPill() => data?.onClick?.Invoke(this);

    public void ShowTips() => UIManager.CreatePanel<PetPillTipsPanel>(true, [data]);
}
