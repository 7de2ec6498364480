namespace Vela.Client;

/// <summary>What turns of the daily wheel cost roles of some levels, and how many there are.</summary>
public sealed class RouletteBaseTpl : ITemplate<int>
{
    int[]? _cost;
    byte[]? _costType;

    /// <summary>For roles of these levels, both among them.</summary>
    public int ID, LowerLevel, UpperLevel;
    /// <summary>"CURRENCY:AMOUNT" for each further turn, with "," between them.</summary>
    public string Cost = "";
    /// <summary>Seconds until the next free turn.</summary>
    public int ReverTime;
    /// <summary>Turns of a day: those that are free, and all.</summary>
    public int MaxFreeNum, MaxTotalNum;

    public int MaxTotalNuim => MaxTotalNum;
    public int[] ArrCost => _cost ??= Parts(1);
    public byte[] ArrCostType => _costType ??= Array.ConvertAll(Parts(0), static type => (byte)type);

    int[] Parts(int part) => Cost.Length == 0 ? [] : Array.ConvertAll(Cost.Split(','), price => UtilTools.IntParse(price.Split(':').ElementAtOrDefault(part) ?? ""));

    public int GetKey() => ID;

    /// <param name="free">Free turns that are left today.</param>
    /// <param name="last">When the last free one was, and now, in the server's seconds.</param>
    public bool IsFree(int free, long last, long now) => free > 0 && now >= last + ReverTime;

    /// <summary>What the next turn costs that isn't free: more with each of a day. None where none can be bought.</summary>
    /// <param name="left">Turns that are left today, of both kinds.</param>
    public (MoneyRecordData.CapitalType Money, int Amount)? NextPrice(int free, int left)
    {
        var paid = Math.Max(MaxTotalNum - left - (MaxFreeNum - free), 0);
        return ArrCost.Length == 0 ? null : ((MoneyRecordData.CapitalType)ArrCostType[Math.Min(paid, ArrCost.Length - 1)], ArrCost[Math.Min(paid, ArrCost.Length - 1)]);
    }
}

public sealed class RouletteBaseData : TemplateDict<int, RouletteBaseTpl>
{
    public RouletteBaseTpl? For(int level) => Query(row => row.LowerLevel <= level && level <= row.UpperLevel);
}

/// <summary>A prize of the wheel.</summary>
public sealed class RouletteRewardTpl : ITemplate<int>
{
    public int ID;
    /// <summary>Its place, from 1 on, and the level of the wheel that has it.</summary>
    public int RouletteIndex, RouletteLevel;
    /// <summary>"ITEM:NUMBER"</summary>
    public string Rewards = "";
    /// <summary>It comes less often.</summary>
    public bool Unusual;

    public int GetKey() => ID;
}

public sealed class RouletteRewardsData : TemplateDict<int, RouletteRewardTpl>
{
    /// <summary>By the level of the wheel.</summary>
    public Dictionary<int, List<RouletteRewardTpl>> rewardPools { get; private set; } = [];

    protected override void OnFinished() => rewardPools = GetData().GroupBy(static prize => prize.RouletteLevel).ToDictionary(static pool => pool.Key, static pool => pool.ToList());
}

public partial class CRoleObject
{
    /// <summary>Prizes that were won, and are gone until the wheel begins anew.</summary>
    public List<int> noUseRouletteAwardList { get; } = [];
    public UserDelegate rouletteResultCallback { get; } = new();
    public UserDelegate noUseRouletteAwardCallback { get; } = new();
    public UserDelegate rouletteResetCallback { get; } = new();

    public bool HasFreeTurn => rouletteDayTotalNum > 0 && TemplateManager.GetTemplateData<RouletteBaseData>()?.For(mLevel)?.IsFree(rouletteFreeNum, rouletteLastTime, UtilTools.GetTotleSeconds()) == true;

    internal void OnRouletteResult(ValueList args, int index)
    {
        var (result, prize) = (args.GetInt32(index, -1), args.GetInt32(index + 1, 0));
        if (result != (int)EmRouletteResult.EM_ROULETTE_RESULT_SUCCEED)
        {
            rouletteResultCallback.ExecuteCalls([0, result]);
            return;
        }
        if (!noUseRouletteAwardList.Contains(prize))
            noUseRouletteAwardList.Add(prize);
        rouletteResultCallback.ExecuteCalls([prize]);
        if (UIManager.GetPanelScript<RoulettePanel>() is not { isShowing: true } && TemplateManager.GetTemplateData<RouletteRewardsData>()?.GetTemplate(prize, allowNull: true) is { } won)
            RoulettePanel.ShowPrize(won); // the player has closed the wheel since
    }

    internal void OnNoUseRouletteAward(ValueList args, int index)
    {
        noUseRouletteAwardList.Clear();
        noUseRouletteAwardList.AddRange(new ValueReader(args, index).Rows(static prize => prize.Int()));
        noUseRouletteAwardCallback.ExecuteCalls([noUseRouletteAwardList]);
    }

    internal void OnRouletteReset(ValueList args, int index)
    {
        noUseRouletteAwardList.Clear();
        rouletteResetCallback.ExecuteCalls([]);
    }
}

public static partial class MessageHandler
{
    /// <param name="type">An <see cref="EmRoulettePickType"/>.</param>
    public static void PlayRoulette(int type) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_ROULETTE, [(int)EmMsgRouletteCS.EM_MSG_CS_ROULETTE_PICK, type]);
    public static void GetNoUseRouletteAward() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_ROULETTE, [(int)EmMsgRouletteCS.EM_MSG_CS_ROULETTE_DISABLE_QUERY]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_ROULETTE)]
    static void OnResceiveRouletteResultMsg(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        switch ((EmMsgRouletteSC)args.GetInt32(0, -1))
        {
            case EmMsgRouletteSC.EM_MSG_SC_ROULETTE_PICK: role.OnRouletteResult(args, 1); break;
            case EmMsgRouletteSC.EM_MSG_SC_ROULETTE_DISABLE_LIST: role.OnNoUseRouletteAward(args, 1); break;
            case EmMsgRouletteSC.EM_MSG_SC_ROULETTE_DISABLE_RESET: role.OnRouletteReset(args, 1); break;
        }
    }
}
