/*
 * Draws what a player without VIP sees and keeps at most one card effect in _effect. A click on a
 * card button stores its number in _card and calls Draw, which comes to DrawCards while the role
 * is no VIP. Picture, price, rights and purchase all follow from Card and Good, looked up anew at
 * each use. DrawLevels and OnLeave call HideCardEffect, so the glow goes with the cards.
 */
namespace Vela.Client;

public sealed partial class VipPanelVip // for those who are no VIP: what the cards bring, and what they cost
{
    const int Cards = 3, FirstEffect = 34072;

    TitlePicture _cardTitle = null!;
    SceneObject? _effect;
    Ticket? _coming;
    /// <summary>By its button; 0 for the last, which is the one to see first.</summary>
    int _card;

    void InitCards()
    {
        _cardTitle = new(Child("root_VipTitle1").transform);
        for (var number = 1; number <= Cards; number++)
        {
            // A for loop has one variable for all its rounds: without this copy every button would
            // choose card 4.
            var card = number;
            BindButton(Child<Button>($"btn_vip{number}"), () =>
            {
                _card = card;
                Draw();
            });
            Show($"btn_vip{number}", CardOn(card) is not null && (card == Cards || !Config.mbVerifyVersion));
        }
        BindButton(Child<Button>("btn_GetVip"), () =>
        {
            if (Good is { } good)
                UIManager.CreatePanel<ItemBuyPanel>(true, [new ShopGoodItemParam(good)]);
        });
    }

    static VipCardTpl? CardOn(int button) => VipCardData.All.ElementAtOrDefault(button - 1);
    /// <summary>
    /// With _card 0, CardOn asks for index -1 and gets null, so the last row is taken.
    /// </summary>
    VipCardTpl? Card => CardOn(_card) ?? VipCardData.All.LastOrDefault();
    MessageDefine.GoodInfo? Good => Card is { } card ? Role?.GetShopInfoByItemid(card.ItemId.ToString()) : null;

    void DrawCards()
    {
        if (Card is not { } card)
            return;
        for (var number = 1; number <= Cards; number++)
        {
            Write($"txt_vip{number}", UtilsItem.GetColorName(UtilsItem.GetItemInfo((CardOn(number)?.ItemId ?? 0).ToString(), 0)));
            Show($"flag_vip{number}", card.ID == number);
        }
        BindRawImage(Child<RawImage>("img_VipCard"), card.sName);
        Write("txt_VipTitle1", ShowTitle(_cardTitle, card.TitleId));
        Write("txt_CardPrice", (Good?.costNomal ?? 0).ToString());
        ShowRights("scroll_VipCardRight1", card.ID, PrivilegeParam.OfCard(card.VipLevel));
        ShowCardEffect(card.ID);
    }

    /// <summary>Each of the first ones glows in its own way.</summary>
    void ShowCardEffect(int card)
    {
        HideCardEffect();
        if (card is < 1 or > Cards)
            return;
        // The effect arrives in a callback, perhaps after another card was chosen or the page
        // left; the ticket decides whether it is kept or destroyed.
        var ticket = Ticket.Renew(ref _coming);
        UtilTools.InstantiateUIEffect(Child($"EffectPoint{card}"), FirstEffect + card - 1, 1, Vector3.Zero, (UIManager.GetPanelScript<VipPanel>()?.UIFlag ?? -1) + 1, effect =>
        {
            if (ticket.Take())
                _effect = effect;
            else
                UtilTools.DestroyEffect(effect, 0);
        });
    }

    void HideCardEffect()
    {
        _coming?.Close();
        UtilTools.DestroyEffect(_effect, 0);
        _effect = null;
    }
}
