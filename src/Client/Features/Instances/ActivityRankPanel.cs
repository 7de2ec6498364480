/*
 * Shows the damage ranking during a boss fight, the result after it, and the prompt that sells
 * courage for it. The ranking panel listens to two delegates of the role, keeps a short copy of
 * the list and draws its rows from that, passing each row its entry and whether to mark it.
 * Courage bought is not counted here but read from the role's WBEncourage property, so prices and
 * the button's mark follow when that property changes. The settlement panel stands apart and draws
 * from the result it is opened with.
 */
namespace Vela.Client;

/// <summary>On the main screen near a boss that many fight: who strikes hardest, and the own place.</summary>
public sealed class ActivityRankPanel : SubPanelLogic
{
    const int MostRows = 9;

    readonly List<DemageRankInfo> rankBossList = [];

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Img_buy"), static () => UIManager.CreatePanel<InspirePrompt1>(true));
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (Role is not { } role)
            return;
        // Courage is sold in the WorldBoss mode alone; in other modes the button is hidden and its
        // mark isn't followed.
        var sellsCourage = GameSceneManager.GetSceneMode() == SceneMode.WorldBoss;
        Show("Img_buy", sellsCourage);
        if (sellsCourage)
        {
            Follow(InspirePrompt1.MarkCourage, role.ChangesOf(ObjPropDefine.WBEncourage));
            // Follow reacts to changes, so the present state is marked once by hand.
            InspirePrompt1.MarkCourage();
        }
        Listeners.Add(role.QueryDemageRankInfo, OnRanking);
        Listeners.Add(role.QueryDemageSelfRankInfo, OnOwnRank);
        OnRanking([new List<DemageRankInfo>()]); // the role still keeps who struck the last one
        // The second value has to be a long: OnOwnRank matches the types exactly, and a plain 0
        // would be ignored.
        OnOwnRank([0, 0L]);
    }

    /// <summary>The role keeps the whole list.</summary>
    void OnRanking(Args? args)
    {
        if (args is not [List<DemageRankInfo> ranking])
            return;
        rankBossList.Clear();
        // Copied, because clearing or cutting the role's own list would lose its entries.
        rankBossList.AddRange(ranking.Take(MostRows));
        DrawSoon(Draw);
    }

    /// <summary>Whom they strike: he may come into sight later than this.</summary>
    void ShowBoss()
    {
        CGameObject? nearest = null;
        foreach (var ident in ObjectManager.mObjects.mList)
            if (ObjectManager.FindObject(ident) is { IsDead: false } o && CNpcObject.bCheckBoss(o) && (nearest is null || DistanceTo(o) < DistanceTo(nearest)))
                nearest = o;
        // If no living boss is in sight, the status keeps what it showed before.
        if (nearest is not null)
            Child<BossStatusUI>("Boss").UpdateActiveObj(nearest);

        // Squared distances are enough for comparing and spare the root. Without a role they are
        // measured from the origin.
        static float DistanceTo(CGameObject o) => Vector3.DistanceSquared(o.Position, Role?.Position ?? default);
    }

    void Draw()
    {
        ShowBoss();
        Show("Img_Empty", rankBossList.Count == 0);
        Show("Rank", rankBossList.Count > 0);
        // The first row gets its mark only in a special attack scene. DemageRankInfo is a record,
        // so the comparison is by value, not by reference.
        Child<LoopList>("Rank").Show(rankBossList, (ActivityRankItem row, DemageRankInfo rank) => row.Open([rank, rank == rankBossList[0] && GameSceneManager.IsSpecAttackScene()]));
    }

    void OnOwnRank(Args? args)
    {
        if (args is not [int rank, long damage])
            return;
        // Hidden only if both are 0; damage without a rank still shows.
        Show("MyRankItem", rank != 0 || damage != 0);
        Write("Txt_myrank", rank.ToString());
        Write("Txt_myhurt", UtilTools.ConvertNumber(damage));
    }
}

public sealed class ActivityRankItem : SubPanelLogic
{
    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [DemageRankInfo info, bool isFirst])
            return;
        Write("Txt_rank", info.rank.ToString());
        Write("Txt_name", info.name);
        Write("Txt_hurt", UtilTools.ConvertNumber(info.hitNum));
        Show("Image", isFirst);
    }
}

/// <summary>The end of a fight against a boss. Opened with an <see cref="ActivityBossSettleData"/>.</summary>
public sealed class ActivitySettlementPanel : PanelLogic
{
    const string Timer = nameof(ActivitySettlementPanel);

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("BtnClose"), HideSelf);
    }

    /// <summary>
    /// A panel that is already open takes a new result the same way, countdown included.
    /// </summary>
    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [ActivityBossSettleData result])
            return;
        Write("Txt_rank", Local("247", result.rank));
        Write("Txt_hit", Local("246", UtilTools.ConvertNumber(result.hitNum)));
        Child<ItemRow>("Content").Show(result.rewardID);
        var leave = GameSceneManager.GetSceneMode() == SceneMode.WorldBoss ? "563" : "248";
        // The countdown only writes the text, which becomes empty at 0; nothing is closed from
        // here.
        TimerManager.AddTimerCount(Timer, GameConfigManager.GetIntVal("WorldBossLeaveTime"), (left, _) => Write("Txt_leave", left > 0 ? Local(leave, left) : ""));
    }

    protected override void OnLeave() => TimerManager.Destroy(Timer);
}

/// <summary>Courage against the world's boss: each costs more than the one before, in bound gold or else in gold.</summary>
public sealed class InspirePrompt1 : PanelLogic
{
    /// <summary>
    /// The price starts at 10 and rises by 5 with each one bought: 10, 15, 20. After two bought,
    /// three more cost 20 + 25 + 30 = 75.
    /// </summary>
    const int FirstPrice = 10, MoreForEach = 5;

    static int Bought => ExpRaidPanel.Read(ObjPropDefine.WBEncourage);
    static int maxTime => GameConfigManager.GetIntVal("WorldBossMaxBuyNum");

    /// <summary>What so many more cost after so many.</summary>
    internal static int Price(int bought, int more) => Enumerable.Range(bought, more).Sum(static i => MoreForEach * i + FirstPrice);

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("BtnBuy"), () => Buy(1, "595"), coolTime: .5f);
        BindButton(Child<Button>("BtnOneKey"), () =>
        {
            // Buy also returns true when the gold doesn't suffice, so the prompt closes then too.
            // It stays open only if nothing was left to buy or there is no role.
            if (Buy(maxTime - Bought, "596"))
                HideSelf();
        });
        BindButton(Child<Button>("CloseBtn"), HideSelf);
        BindButton(Child<Button>("Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Child<UIToggle>("GoldToggle").Set(true);
        // Gold is preselected and locked, and the other toggle is hidden, so there is no choice of
        // currency.
        Child<UIToggle>("GoldToggle").interactable = false;
        Show("CopperToggle", false);
        Write("LabelGold", Local("659"));
        Follow(Draw, Role?.ChangesOf(ObjPropDefine.WBEncourage));
        Draw();
    }

    void Draw()
    {
        Write("CurrentState", CourageOffer.State);
        Child<PriceTag>("Price").Show(MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD, Price(Bought, 1), judge: false);
        // Clamped because Enumerable.Range throws on a negative count, which a Bought above the
        // maximum would give.
        Child<PriceTag>("AllPrice").Show(MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD, Price(Bought, Math.Max(0, maxTime - Bought)), judge: false);
        MarkCourage();
    }

    /// <summary>The button on the main screen is marked while there is some left to buy.</summary>
    internal static void MarkCourage() => UIManager.GetPanelScript<PlayerMainPanel>()?.ShowInstanceBtnTip(PlayerMainPanel.InstanceBtnType.BuyExpBuff, Bought < maxTime);

    /// <returns>Whether there was any left to buy.</returns>
    static bool Buy(int count, string done)
    {
        // This check also keeps the count from BtnOneKey above 0.
        if (Bought >= maxTime || Role is not { } role)
        {
            SystemText.ShowNoneSystemText("77", 2);
            return false;
        }
        var price = Price(Bought, count);
        // All or nothing: the gold has to cover the whole sum before the first request goes out.
        if (!role.HaveEnoughGold(price))
            return true;
        // One request buys one step, so a count of 4 sends four. The notice follows at once,
        // without waiting for a reply.
        for (var i = 0; i < count; i++)
            MessageHandler.OnLogicWorldBossUpgrade();
        SystemText.ShowNoneSystemText(done, 2);
        return true;
    }
}
