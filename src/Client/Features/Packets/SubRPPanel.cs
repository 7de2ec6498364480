/*
 * Two pages of a red packet panel, one sending a new packet with a message and one taking a share
 * by its phrase. The first reads its price from the first rule template at each opening and needs
 * that template again on confirming. The second keeps the packet it was opened with until the
 * button is pressed, then leaves the outcome of the request in the owning panel's isC2Sing, which
 * SubRPRankPanel clears once it shows the takers.
 */
namespace Vela.Client;

/// <summary>Leaves a packet for the guild, with some words.</summary>
public sealed class SubRPPanel : SubPanelLogic, IOfRedPacketPanel
{
    RedPacketRuleTpl? tpl;

    public RedPacketPanel? redPacketPanel { get; set; }

    UIInputField Message => Child<UIInputField>("ContentInputField");

    public override void OnInit()
    {
        BindButton(Child<Button>("ConfirmBtn"), OnClickConfirm);
        BindButton(Child<Button>("CloseBtn"), Hide);
    }

    public override void OnOpen(Args? args)
    {
        tpl = TemplateManager.GetTemplateData<RedPacketRuleData>()?.GetAll().FirstOrDefault();
        Write("Tex_Count", tpl?.PacketNum.ToString() ?? "");
        Write("Tex_Consume", tpl?.CostCapital.ToString() ?? "");
        // Text 21 is a comma-separated list of further text ids. One is drawn at random as the
        // suggested message, and id 8 serves when the list is empty.
        var words = GetString("21", StringType.RedPacket).Split(',', StringSplitOptions.RemoveEmptyEntries);
        Message.text = GetString(words.Length > 0 ? words[Chance.Range(0, words.Length)] : "8", StringType.RedPacket);
    }

    void OnClickConfirm()
    {
        var message = Message.text;
        if (redPacketPanel == null || tpl is null)
            return;
        if (FilterManager.IsContainFilterWords(message))
        {
            SystemText.ShowNoneSystemText("RedPacketPanel_FilterWord", 2);
            return;
        }
        if (message.Length == 0)
        {
            RedPacketPanel.Hint("9");
            return;
        }
        if (Role?.HaveEnoughMoney((MoneyRecordData.CapitalType)tpl.CostCapitalType, tpl.CostCapital, jumpTo: true, completeCallBack: null, showTip: true) == true)
            MessageHandler.OnLogicSendRedPacket(tpl.ID, message);
        // Reached whether or not the money sufficed; only the returns above keep the page open, so
        // that the message can be changed.
        Hide();
    }
}

/// <summary>
/// Shows what one has to say for a share, and says it. A message stands in its place where the giver has written one. Opened with the
/// <see cref="RedPacketInfo"/>.
/// </summary>
public sealed class SubRPPWPanel : SubPanelLogic, IOfRedPacketPanel
{
    RedPacketInfo? rpInfo;

    public RedPacketPanel? redPacketPanel { get; set; }

    public override void OnInit()
    {
        BindButton(ChildAt<Button>("BG/ConfirmBtn"), OnClickConfirm);
        BindButton(ChildAt<Button>("BG/CloseBtn"), Hide);
        BindButton(Get<Button>(), Hide, ButtonAniType.none);
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [RedPacketInfo packet])
        {
            LogHelper.Info("SubRPPWPanel OpenParam Error");
            Hide();
            return;
        }
        rpInfo = packet;
        // Only the display prefers the message: OnClickConfirm sends passwordStr even where other
        // words are shown.
        WriteAt("BG/Password", RedPacketWords.Words(packet.playerName, packet.messageStr.Length == 0 ? packet.passwordStr : packet.messageStr));
    }

    void OnClickConfirm()
    {
        if (rpInfo is { } packet && redPacketPanel.Alive() is { } panel)
            panel.isC2Sing = MessageHandler.OnLogicTakeRedPacket(packet.type, packet.uid, packet.passwordStr);
        Hide();
    }
}
