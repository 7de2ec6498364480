/*
 * Takes a bag entry and an action, lets the player pick a count, and hands that count on when the
 * player confirms. Opening stores the entry and the action, then shows the part that suits the
 * action and starts the counter. Both the price text and the confirm step read those stored fields
 * together with the counter's current value.
 */
namespace Vela.Client;

/// <summary>Asks how many pieces of a stack are to be used or sold.</summary>
public partial class MUsePanel : PanelLogic
{
    public enum ActionType { Use, Sell, YuanGod }

    /// <summary>
    /// MostUsed caps one use: a stack of 120 offers 1 to 50 and starts at 50. Selling has no such
    /// cap.
    /// </summary>
    const int MostUsed = 50, TooLow = 100039;

    HowMany _count = null!;
    Text lblSure = null!, lblSell = null!;
    SceneObject usePart = null!, sellPart = null!;
    ActionType curType;
    PackDataViewBaseItem? packBaseItem;

    public override void OnInit()
    {
        base.OnInit();
        _count = Child<HowMany>("Count");
        (lblSure, lblSell) = (Child<Text>("sureText"), Child<Text>("Tex_IntensifyConsumeValue1"));
        (usePart, sellPart) = (Child("UsePart"), Child("SellPart"));
        BindButton(Child<Button>("cancel"), HideSelf, ButtonAniType.none);
        BindButton(Child<Button>("sure"), Confirm, ButtonAniType.none);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        usePart.SetActive(false);
        sellPart.SetActive(false);
        if (showParams is not [PackDataViewBaseItem entry, ActionType type, ..])
            return;
        (packBaseItem, curType) = (entry, type);
        switch (type)
        {
            case ActionType.Use: MUseItem(entry); break;
            case ActionType.Sell: SellItem(entry); break;
            case ActionType.YuanGod: YuanGodMUseItem(entry); break;
        }
    }

    /// <summary>
    /// Starts over completely, so a count already picked goes back to the maximum.
    /// </summary>
    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    public void MUseItem(PackDataViewBaseItem entry)
    {
        // Without a role the level check is skipped; the entry must carry its itemInfo.
        if (Role is { } role && role.mLevel < entry.itemInfo!.iLimitLevel)
        {
            SystemText.ShowNoneSystemText(TooLow, null);
            HideSelf();
            return;
        }
        lblSure.text = Local("82");
        usePart.SetActive(true);
        Write("UseName", UtilsItem.GetColorName(entry.itemInfo));
        Choose(Math.Min(entry.StackNumber, MostUsed));
    }

    public void SellItem(PackDataViewBaseItem entry)
    {
        lblSure.text = Local("Sell");
        sellPart.SetActive(true);
        Choose(entry.StackNumber);
    }

    /// <summary>From one to all, and all at first.</summary>
    void Choose(int most) => _count.Begin(1, most, most, _ => ShowSellPrice());

    /// <summary>Puts stones into the order of a source god.</summary>
    partial void YuanGodMUseItem(PackDataViewBaseItem entry);
    partial void ConfirmYuanGod(int count);

    public void ShowSellPrice()
    {
        // The counter calls this for other actions too, hence the check. Widening to long first
        // keeps 3,000,000 × 1,000 from overflowing an int.
        if (curType == ActionType.Sell && packBaseItem?.itemInfo is { } info)
            lblSell.text = ((long)info.iSellPrice * _count.Value).ToString();
    }

    void Confirm()
    {
        switch (curType)
        {
            case ActionType.Use when packBaseItem is { } entry: MessageHandler.OnLogicUseItem(entry.uniqueId, _count.Value); break;
            case ActionType.Sell: ShowTip.ConfirmSell(packBaseItem?.itemInfo, _count.Value); break;
            case ActionType.YuanGod: ConfirmYuanGod(_count.Value); break;
        }
        // Runs whichever case matched, even when none did.
        HideSelf();
    }
}
