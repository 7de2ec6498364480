namespace Vela.Client;

public partial class CRoleObject // red packets
{
    /// <summary>The panel opens with the next list, on this tab; -1 for the first one that has something for the player.</summary>
    bool bOpenRedPacket;
    int rpSearchIndex;

    [RoleTable(DataViewRecordNameDefine.TakeRedPacketRec)]
    public TakeRedPacketRecord takeRedPacketRecord { get; } = new();

    partial void InitRedPacket() => RequestRedPacket(false, -1);

    /// <summary>Asks which packets there are; the sign on the main screen then tells whether one waits for the player.</summary>
    /// <param name="bOpenUI">The player wants to see them.</param>
    /// <param name="index">A <see cref="SendRPType"/>, or -1.</param>
    public void RequestRedPacket(bool bOpenUI, int index)
    {
        (bOpenRedPacket, rpSearchIndex) = (bOpenUI, index);
        mPlayerMainPanel.Alive()?.SetRedPacketTip(false);
        MessageHandler.OnLogicRequstRedPacketList();
    }

    public void UpdateRedPacketItems(Dictionary<SendRPType, List<RedPacketInfo>> packets)
    {
        if (ShownPackets() is { } panel)
            panel.RefreshRPItems(packets);
        else
            UpdateRedPackeItems(packets);
    }

    // What concerns a packet that the player looks at: once the panel is closed, nobody wants to know.

    public void OpenRedPacket(SubRPRankPanel.RPOpenParam details) => ShownPackets()?.OpenSubUI(RedPacketPanel.SubUIType.Rank, [details]);
    public void OpenRedPacketSuccess(string uid, int count, string playerName) => ShownPackets()?.OnSuccessTake(uid, count, playerName);
    public void OpenRedPacketFailed(string uid, int reason) => ShownPackets()?.OnFailedTake(uid, reason);

    /// <summary>The panel, while the player sees it.</summary>
    internal static RedPacketPanel? ShownPackets() => UIManager.GetPanelScript<RedPacketPanel>() is { isShowing: true } panel ? panel : null;

    void UpdateRedPackeItems(Dictionary<SendRPType, List<RedPacketInfo>> packets)
    {
        if (rpSearchIndex == -1)
        {
            var first = packets.Values.SelectMany(static list => list).FirstOrDefault(static packet => packet.IsOpen);
            if (first is not null)
                mPlayerMainPanel.Alive()?.SetRedPacketTip(true);
            rpSearchIndex = (int)(first?.type ?? SendRPType.WORLD_RED_PACKET);
        }
        if (!bOpenRedPacket || Config.mbVerifyVersion)
            return;
        bOpenRedPacket = false;
        UIManager.CreatePanel<RedPacketPanel>(true, [rpSearchIndex, packets]);
    }
}

public partial class PlayerMainPanel
{
    /// <summary>A red packet waits for the player, or none does. The sign shows whether the activities are folded or not.</summary>
    public void SetRedPacketTip(bool shown)
    {
        foreach (var sign in (ReadOnlySpan<string>)["RedPacketRP", "RPRedpoint"])
            uiRightTop.Show(sign, shown && Role?.IsPanelOpen(nameof(RedPacketPanel)) == true);
    }
}
