/*
 * Draws one red packet as a card, sealed while the player could take a share and opened otherwise,
 * and handles taps on it. RedPacketPanel takes the card from a pool, sets redpacketPanel and opens
 * it with a packet; later answers from the server reach it through OnRefresh. A tap asks for a
 * share, for the details or for the phrase, and the panel's isC2Sing holds back further taps until
 * the answer.
 */
namespace Vela.Client;

/// <summary>A packet as a card. Opened with its <see cref="RedPacketInfo"/>; refreshed with whether it is open by now and, if so, empty.</summary>
public sealed class RedPacketItem : SubPanelLogic
{
    public RedPacketPanel? redpacketPanel { get; set; }
    /// <summary>
    /// The same object as in the panel's lists, so a change made here also counts for the marks on
    /// the tabs.
    /// </summary>
    public RedPacketInfo? rpInfo { get; private set; }

    public override void OnInit()
    {
        BindButton(Get<Button>(), OnClickCard);
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [RedPacketInfo packet])
        {
            LogHelper.Info("RedPacketItem OpenParam Error");
            Hide();
            return;
        }
        rpInfo = packet;
        // A pooled card may still show the glow of its last use.
        Show("EffectLocation", false);
        Write("Name", RedPacketWords.Giver(packet.playerName));
        if (packet.IsOpen)
            ShowClosed(packet);
        else
            ShowOpened(packet);
    }

    public override void OnRefresh(Args? args)
    {
        if (rpInfo is not { } packet)
            return;
        // The second true means that nothing is left; the count must be zero before ShowOpened
        // picks its text.
        if (args is [true, true])
            packet.residualCount = 0;
        if (args is [true, ..])
            ShowOpened(packet);
        else
            ShowClosed(packet);
    }

    void ShowOpened(RedPacketInfo packet)
    {
        Show("Sealed", false);
        Show("PasswordGo", false);
        Show("InputStr", true);
        Show("State", true);
        Write("State", GetString(packet.residualCount <= 0 ? "17" : "16", StringType.RedPacket));
        Write("ViewDetails", GetString("18", StringType.RedPacket));
        Write("InputStr", RedPacketWords.Words(packet.playerName, packet.passwordStr.Length == 0 ? packet.messageStr : packet.passwordStr));
    }

    void ShowClosed(RedPacketInfo packet)
    {
        Show("Sealed", true);
        Show("PasswordGo", packet.passwordStr.Length > 0);
        Show("InputStr", false);
        Show("State", false);
        Write("ViewDetails", GetString("19", StringType.RedPacket));
    }

    void OnClickCard()
    {
        if (redpacketPanel.Alive() is not { isC2Sing: false } panel || rpInfo is not { } packet)
            return;
        // Asking for the phrase sends nothing yet, so isC2Sing stays false on that path.
        if (packet is { IsOpen: true, passwordStr.Length: > 0 })
            panel.OpenSubUI(RedPacketPanel.SubUIType.PW, [packet]);
        else
            panel.isC2Sing = packet.IsOpen
                ? MessageHandler.OnLogicTakeRedPacket(packet.type, packet.uid, "")
                : MessageHandler.OnLogicRequstRedPacketInfo(packet.type, packet.uid, packet.passwordStr);
        if (!packet.IsOpen)
            return;
        const float glow = .8f;
        Show("EffectLocation", true);
        // The card may be gone when the fade ends, so the child is looked up and checked again.
        UIAlphaGroup.FadeOut(Child("EffectLocation"), 1, 0, glow, completeAction: _ => Child("EffectLocation").Alive()?.SetActive(false));
    }
}
