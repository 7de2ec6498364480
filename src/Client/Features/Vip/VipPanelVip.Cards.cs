using static Vela.Client.TextManager;

namespace Vela.Client;

public sealed partial class VipPanelVip // for those who are no VIP: what the cards bring, and what they cost
{
    static readonly int[] CardEffects = [34072, 34073, 34074];

    readonly SceneObject?[] _cardEffects = new SceneObject?[CardEffects.Length];
    TitlePicture? _cardTitle;
    bool _hasCardEffects;

    void InitCards()
    {
        _cardTitle = new(Child("root_VipTitle1").transform);
        BindButton(_names.Get<Button>("btn_GetVip"), BuyCard);
        foreach (var name in (ReadOnlySpan<string>)["btn_vip1", "btn_vip2"])
            Child(name).SetActive(!Config.mbVerifyVersion);
    }

    /// <summary>The last card is the one to see first.</summary>
    void ShowVipCards()
    {
        var cards = VipCardData.All;
        for (var i = 0; i < Math.Min(cards.Length, CardEffects.Length); i++)
        {
            var card = cards[i];
            _names.Get<Text>($"txt_vip{i + 1}")!.text = UtilsItem.GetColorName(UtilsItem.GetItemInfo(card.ItemId.ToString(), 0));
            BindButton(_names.Get<Button>($"btn_vip{i + 1}"), () => ShowVipCardInfo(new(card)));
        }
        if (cards is [.., var last])
            ShowVipCardInfo(new(last));
    }

    void ShowVipCardInfo(VipLvParam card)
    {
        curSelectedVip = card;
        BindRawImage(_names.Get<RawImage>("img_VipCard"), card.picPath);
        ShowVipTitle(_cardTitle!, card.titleID, Text("txt_VipTitle1"));
        Text("txt_CardPrice").text = (card.goodInfo?.costNomal ?? 0).ToString();
        for (var i = 0; i < CardEffects.Length; i++)
            Child($"flag_vip{i + 1}").SetActive(card.ID == i + 1);
        ShowCardEffect(card.ID);
        PrivilegeItem.Show(_names.Get<LoopList>("scroll_VipCardRight1")!, Child("prefab_VipRightItem"), PrivilegeParam.OfCard(card.vipLevel));
    }

    /// <summary>They come with the first card, and then only show or not.</summary>
    void ShowCardEffect(int card)
    {
        if (!_hasCardEffects)
        {
            _hasCardEffects = true;
            for (var i = 0; i < CardEffects.Length; i++)
            {
                var place = i;
                UtilTools.InstantiateUIEffect(Child($"EffectPoint{i + 1}"), CardEffects[i], 1, Vector3.Zero, (UIManager.GetPanelScript<VipPanel>()?.UIFlag ?? -1) + 1, effect =>
                {
                    _cardEffects[place] = effect;
                    effect.SetActive(curSelectedVip?.ID == place + 1);
                    if (!_hasCardEffects)
                        ClearCardEffects(); // the page went meanwhile
                });
            }
        }
        for (var i = 0; i < _cardEffects.Length; i++)
            _cardEffects[i].Alive()?.SetActive(card == i + 1);
    }

    void BuyCard()
    {
        if (curSelectedVip is { } card && role?.GetShopInfoByItemid(card.itemID.ToString()) is { } good)
            UIManager.CreatePanel<ItemBuyPanel>(true, [new ShopGoodItemParam(good)]);
    }

    /// <summary>The title that comes with a level, and the power that it adds.</summary>
    static void ShowVipTitle(TitlePicture picture, int title, Text power) =>
        power.text = picture.Show(title) && TitleItemData.GetTpl(title) is { } row
            ? GetString("601", StringType.CommonLocal, [UtilsProp.GetBattleAbility(TemplateManager.GetTemplateData<TitlePackData>()?.GetTemplate(row.PropID), 1)]) : "";

    void LeaveCards()
    {
        LoopScrollManager.Clear(_names.Get<LoopList>("scroll_VipCardRight1"));
        _cardTitle?.Clear();
        _hasCardEffects = false;
        ClearCardEffects();
    }

    void ClearCardEffects()
    {
        foreach (ref var effect in _cardEffects.AsSpan())
        {
            UtilTools.DestroyEffect(effect, 0);
            effect = null;
        }
    }
}
