using static Vela.Client.AssemblerControl;

namespace Vela.Client;

/// <summary>Looks that one can buy for a few days: on each card the player's own figure wears them, or the thing stands there by itself.</summary>
public sealed class OPAFashionView : LimitShopView
{
    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Explain"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["OPAFashion"]));
    }

    /// <summary>Only how long it lasts still.</summary>
    protected override void SetActivityTime(OPADataBase data) { }

    protected override void Fill(UICommonBind row, OPALimitShopData.ShopItemInfo offer) => Open<OPAFashionItem>(row, offer);

    /// <summary>Cards keep their figures while the view is there.</summary>
    protected override void OnLeave()
    {
        base.OnLeave();
        var cards = new List<OPAFashionItem>();
        Child<LoopList>("Content").sceneObject.GetAll(cards, children: true, inactive: true);
        foreach (var card in cards)
            card.Clear();
    }
}

/// <summary>
/// What a card shows of an offer. Its flags are "1 for one that everybody wants, power, colour", and what it displays "hair, clothes, weapon, wings, wheel" by their numbers,
/// 0 for the player's own, or one number of a thing that stands there by itself.
/// </summary>
public sealed class OPAFashionItem : LimitShopItem
{
    const int Orange = 5, Violet = 4, Place = 1, FromBehind = 23, Wings = 3;

    string? _shown;

    UISceneBox Stage => Child<UISceneBox>("MidView");

    public override void RefreshUI()
    {
        FillPrice();
        FillBuy(Child<Button>("Button"));
        var key = $"{shopinfo.Items}:{shopinfo.Flags}:{shopinfo.DisplayStr}";
        if (_shown == key)
            return; // only its price has changed
        _shown = key;
        var flags = Numbers(shopinfo.Flags);
        int Flag(int place) => flags.ElementAtOrDefault(place);
        Write("Txt_Name", UtilsItem.GetColorName(CRoleObject.GetOPARewardList(shopinfo.Items)?.FirstOrDefault()?.itemInfo));
        ShowItems("ItemParent", shopinfo.Items);
        Write("Text_BattleAbility", $"+{Flag(1)}");
        BindIcon(Child<UIImage>("ImgIcon"), Flag(0) == 1 ? "welfare_HotShop" : "welfare_OutShop");
        BindRawImage(Child<UIRawImage>("Img_LeftBG"), Flag(2) switch { Orange => "OPAFashionBGRed", Violet => "OPAFashionBGPurple", _ => "OPAFashionBGBlue" }, bSetNativeSize: false);
        ShowModel(Numbers(shopinfo.DisplayStr));
    }

    static int[] Numbers(string list) => Array.ConvertAll(list.Split(','), static number => UtilTools.IntParse(number));

    void ShowModel(IReadOnlyList<int> looks)
    {
        var models = Instance.Get<AssemblerControl>()!;
        int Look(int part) => looks.ElementAtOrDefault(part);
        if (looks is [not 0])
        {
            models.DestoryUIModel(Stage, LoadModelEnum.Default, destroyRoot: false);
            models.LoadUIModel(LoadModelEnum.Default, LEVELSTAGE, Place, Stage, Look(0).ToString(), null, isChangeRot: true);
        }
        else if (Role is { } role && AssembleRoleForCustom.Of(role.sex, role.job, Look(0), Look(1), Look(2), Look(3), Look(4)) is { } figure)
            models.LoadThirdRoleModel(LoadModelEnum.Default, LEVELSTAGE, Look(Wings) != 0 ? FromBehind : Place, Stage, figure, null, isChangeRot: true);
    }

    public void Clear()
    {
        _shown = null;
        Instance.Get<AssemblerControl>()!.DestoryUIModel(Stage, LoadModelEnum.Default, destroyRoot: true);
    }
}

public sealed class OPAFashionPanel() : OPASinglePanelBase(OPAPanelType.OPAFashionPanel);
