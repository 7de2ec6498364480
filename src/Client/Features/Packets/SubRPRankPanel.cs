/*
 * Fills one page with the state of a packet: giver, money, shares taken, phrase or message, a row
 * for each taker, and the luckiest and unluckiest once both are known. Everything comes from the
 * RPOpenParam given at opening. The rows are borrowed from a pool, so they go back both before a
 * new fill and on leaving.
 */
namespace Vela.Client;

/// <summary>Who has got what of a packet. Opened with the <see cref="RPOpenParam"/>.</summary>
public sealed class SubRPRankPanel : SubPanelLogic, IOfRedPacketPanel
{
    public sealed class RPDetailInfo
    {
        public string playerName = "";
        public int value;
    }

    public sealed class RPOpenParam
    {
        public string playerName = "", messageStr = "", passwordStr = "";
        /// <summary>All the money, all shares, and how many of them are taken.</summary>
        public int value, maxNum, curNum;
        public List<RPDetailInfo> listDetailInfos = [];
        /// <summary>The least and the most; empty while there are shares left.</summary>
        public List<RPDetailInfo> listBestInfos = [];
    }

    public RedPacketPanel? redPacketPanel { get; set; }

    /// <summary>
    /// ClearTakers hands every child of this node to the pool as a taker's row, so nothing else may
    /// be put under it.
    /// </summary>
    Transform Takers => Child("Content").transform;

    public override void OnInit()
    {
        BindButton(Child<Button>("CloseBtn"), Hide);
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [RPOpenParam packet])
        {
            LogHelper.Info("SubRPRankPanel OpenParam Error");
            Hide();
            return;
        }
        redPacketPanel.Alive()?.isC2Sing = false;
        Write("NameValue", RedPacketWords.Giver(packet.playerName));
        Write("MoneyValue", packet.value.ToString());
        Write("NumValue", $"{packet.curNum}/{packet.maxNum}");
        // A phrase wins over the message: with one, label 11 and the phrase are shown, otherwise
        // label 10 and the message.
        var hasPhrase = packet.passwordStr.Length > 0;
        Write("PWStr", GetString(hasPhrase ? "11" : "10", StringType.RedPacket));
        Write("PWValue", RedPacketWords.Words(packet.playerName, hasPhrase ? packet.passwordStr : packet.messageStr));
        ClearTakers();
        foreach (var taker in packet.listDetailInfos)
            AddTaker(taker);
        // Needs exactly two entries, least first. With any other count the part is hidden and its
        // texts are left alone.
        Show("BestPart", packet.listBestInfos.Count == 2);
        if (packet.listBestInfos is not [var least, var most])
            return;
        Write("BestName", most.playerName);
        Write("BestValue", most.value.ToString());
        Write("WorstName", least.playerName);
        Write("WorstValue", least.value.ToString());
    }

    protected override void OnLeave() => ClearTakers();

    void AddTaker(RPDetailInfo taker)
    {
        if (PoolManagerUtils.PopPrefab(PoolManagerUtils.PoolKey.Prefab_RedPacketRankItem, Child("RankItem")) is not { } row)
            return;
        row.FindChild<Text>("Name")!.text = taker.playerName;
        row.FindChild<Text>("Value")!.text = taker.value.ToString();
        row.transform.AttachTo(Takers);
        row.SetActive(true);
    }

    void ClearTakers()
    {
        // Runs from the last child to the first, so that a row leaving its parent doesn't shift
        // the indexes still to come.
        for (var i = Takers.childCount - 1; i >= 0; i--)
            PoolManagerUtils.PushPrefab(PoolManagerUtils.PoolKey.Prefab_RedPacketRankItem, Takers.GetChild(i).sceneObject);
    }
}
