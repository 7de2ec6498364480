namespace Vela.Client;

// Escorts of an older kind: no list of tables names these, so they stay empty.

public sealed class Escort : ITemplate<int>
{
    public int ID, LowerLvl, UpperLvl, EscortColor;
    public string EscortNpc = "", HelpReward = "", EscortToken = "", EscortDeposit = "", SucceedReward = "";

    public int GetKey() => ID;
}

public sealed class EscortData : TemplateDict<int, Escort>;

public sealed class EscortRewardData : TemplateDict<string, Reward>;
