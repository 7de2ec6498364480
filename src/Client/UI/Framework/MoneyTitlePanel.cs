using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>
/// The bar at the top of the screen with what the role has of the currencies that a panel deals in. The manager opens it for
/// panels that stand in <see cref="MoneyTitleData"/>, and its amounts follow the server.
/// </summary>
public class MoneyTitlePanel : PanelLogic
{
    const string Pool = "Prefab_MoneyTitle";
    const float ShownAt = -3, HiddenAt = 30, SlideSeconds = .6f;

    UIRect gridRoot = null!;
    SceneObject baseItem = null!;
    readonly Dictionary<CapitalType, UICommonBind> capitalDic = [];
    readonly Dictionary<CapitalType, DelegateFunction> capitalActionDic = [];

    public override void OnInit()
    {
        base.OnInit();
        gridRoot = Child<UIRect>("Grid");
        baseItem = Child("BaseItem");
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        PlayAnimation();
        OnRefresh(showParams);
    }

    public void PlayAnimation() => Slide(ShownAt);

    void Slide(float height)
    {
        Tween.KillAll(gridRoot);
        gridRoot.AnchorYTo(height, SlideSeconds).Ease(Ease.InOutBack);
    }

    /// <summary>Shows the currencies of a list, in its order.</summary>
    public override void OnRefresh(Args? showParams)
    {
        ClearCapital();
        if (showParams is not [List<CapitalType> types, ..])
            return;
        foreach (var type in types)
            ShowTitleInfo(type);
    }

    /// <summary>Adds a currency that isn't there yet.</summary>
    public void ShowTitleInfo(CapitalType type)
    {
        if (capitalDic.ContainsKey(type) || Role?.moneyData is not { } money || PoolManagerUtils.PopPrefab(Pool, baseItem) is not { } entry)
            return;
        entry.SetActive(true);
        entry.transform.AttachTo(gridRoot);
        entry.transform.SetAsLastSibling();
        var names = capitalDic[type] = entry.Get<UICommonBind>()!;
        var (icon, amount) = (names.Get<UIImage>("Img_Icon")!, names.Get<Text>("Tex_Value")!);
        BindIcon(icon, UtilsItem.GetCapitalIcon(type));
        icon.SetNativeSize();
        BindButton(names.Get<Button>("Btn_Plus"), () => UIManager.CreatePanel<ItemTipsPanel>(true, [UtilsItem.GetCapitalItemInfo(type), true]));
        money.RegistMoneyCallback(type, capitalActionDic[type] = value => amount.text = value.ToString(), firstCall: true);
    }

    public void ClearCapital()
    {
        foreach (var (type, callback) in capitalActionDic)
            Role?.moneyData.UnRegistMoneyCallback(type, callback);
        capitalActionDic.Clear();
        foreach (var entry in capitalDic.Values)
            PoolManagerUtils.PushPrefab(Pool, entry.Alive()?.sceneObject);
        capitalDic.Clear();
    }

    public override void MineHide()
    {
        ClearCapital();
        Slide(HiddenAt);
        base.MineHide();
    }

    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        MineHide();
    }
}
