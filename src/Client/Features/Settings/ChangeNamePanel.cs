/*
 * Spends a card to rename the role or its guild. OnOpen picks the mode from its argument, and that
 * mode then decides the price, the letter limit, the texts and the request that Change sends.
 * While the panel is open, bag changes refresh the card count and the button, until OnLeave stops
 * listening. Sending a role's name does not close the panel: the server's answer does that in
 * MessageHandler.
 */
namespace Vela.Client;

/// <summary>Another name for the role or, opened with 1, for its guild. It costs a card, and the server judges the name.</summary>
public sealed class ChangeNamePanel : PanelLogic
{
    const int NoName = 150020, NeedsGuild = 130024, ForGuild = 1;

    Text _count = null!;
    InputField _name = null!;
    NormalItem? _card;
    bool bGuildChange;
    /// <summary>Letters of a role's name.</summary>
    int _longest;

    /// <summary>The card, and how many of it.</summary>
    (string Item, int Count) Cost => GameConfigManager.GetStrVal(bGuildChange ? "ENV_VALUE_CHANGE_GUILD_NAME_CARD" : "ChangeNameItem").Split(',') is [var item, var count] ? (item, TemplateUtilTools.IntParse(count)) : ("", 0);

    public override void OnInit()
    {
        base.OnInit();
        (_count, _name) = (Child<Text>("Tex_Consume1"), Child<InputField>("UIInputField"));
        // The layout's own limit is read once, before OnOpen can overwrite it, so a role's turn
        // after a guild's gets it back.
        _longest = _name.characterLimit;
        BindButton(Child<Button>("BtnBuy"), Change);
        BindButton(Child<Button>("Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Just a single argument of 1 means the guild; null or any other list means the role. This
        // must be set before Cost is read below.
        bGuildChange = showParams is [ForGuild];
        _name.characterLimit = bGuildChange ? GameConfigManager.GetIntVal("UnionNameNum") : _longest;
        Write("TextTitle", Local(bGuildChange ? "828" : "827"));
        Write("TextContent", Local(bGuildChange ? "830" : "829"));
        // A config text such as "card,2" gives item "card" and count 2; text without exactly two
        // parts gives an empty item and 0.
        _card = UIManager.CreateNormalItem(UtilsItem.GetItemInfo(Cost.Item, 0), 0, tip: true);
        _card.Alive()?.transform.AttachTo(Child<UIRect>("Img_ConsumeIcon1"));
        Role?.AddPackDataUpdataCallBack(OnBagChange);
        ShowCount();
    }

    protected override void OnLeave()
    {
        Role?.RemovePackDataUpdataCallBack(OnBagChange);
        UIManager.RecycleNormalItem(_card);
        _card = null;
    }

    void OnBagChange(UpdataType type, string? slot, string? name) => ShowCount();
    void ShowCount()
    {
        var owned = Role?.GetItemCountByItemId(Cost.Item) ?? 0;
        _count.text = UtilTools.BuildConsumeString(owned, Cost.Count);
        Child<Button>("BtnBuy").ShowReady(UtilTools.WhyNotPay($"{Cost.Item}:{Cost.Count}"));
    }

    void Change()
    {
        // Comparing with true also stops when there is no role, so Role can be used freely below.
        if (Role?.HaveEnoughItem(Cost.Item, Cost.Count, jumpTo: true) != true)
            return;
        // Spaces are looked for first, so a name of one space gets this message and not the one
        // for an empty name.
        if (_name.text.Contains(' '))
            SystemText.ShowNoneSystemText("TipErrorCode_21109", 2);
        else if (_name.text.Length == 0)
            SystemText.ShowNoneSystemText(NoName, null);
        else if (!bGuildChange)
            MessageHandler.OnLogicChangeName(_name.text);
        else if (Role.IsJionGuild())
            MessageHandler.OnLogicRequestGuildRename(_name.text);
        else
        {
            SystemText.ShowNoneSystemText(NeedsGuild, null);
            UIManager.CreatePanel<UnionListPanel>();
            HideSelf();
        }
    }
}
