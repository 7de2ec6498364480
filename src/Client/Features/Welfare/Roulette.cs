using Vela.Client.Core;
using static Vela.Client.MessageDefine;

namespace Vela.Client;

/// <summary>What turns of the daily wheel cost roles of some levels, and how many there are.</summary>
public sealed class RouletteBaseTpl : ITemplate<int>
{
    public int ID, LowerLevel, UpperLevel;
    /// <summary>"CURRENCY:AMOUNT" for each further turn, with "," between them.</summary>
    public string Cost = "";
    /// <summary>Seconds until the next free turn.</summary>
    public int ReverTime;
    public int MaxFreeNum, MaxTotalNum;

    public int MaxTotalNuim => MaxTotalNum;
    public int[] ArrCost => Parts(1);
    public byte[] ArrCostType => Array.ConvertAll(Parts(0), static type => (byte)type);

    int[] Parts(int part) => Cost.Length == 0 ? [] : Array.ConvertAll(Cost.Split(','), price => UtilTools.IntParse(price.Split(':').ElementAtOrDefault(part) ?? ""));

    public int GetKey() => ID;
}

public sealed class RouletteBaseData : TemplateDict<int, RouletteBaseTpl>;

/// <summary>A prize of the wheel.</summary>
public sealed class RouletteRewardTpl : ITemplate<int>
{
    public int ID;
    /// <summary>Its place, and the level of the wheel that has it.</summary>
    public int RouletteIndex, RouletteLevel;
    public string Rewards = "";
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

/// <summary>Has nothing to show yet.</summary>
public sealed class RoulettePanel : PanelLogic;
