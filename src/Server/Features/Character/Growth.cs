using Vela.Client;
using Vela.Client.Core;

namespace Vela.Server;

public partial class Player // level, experience and what they and equipment make of the role
{
    const int HighestLevel = 100;

    public override int Attack => Object.Int("Attack");
    public override int Defend => Object.Int("Defend");

    static long ExpFor(int level) => (long)(50 * Math.Pow(level, 1.7));

    /// <summary>After bag and skills, which may be new.</summary>
    [Entering(10)]
    void PrepareAttributes()
    {
        Object.Set("PlayerUpgradeExp", ExpFor(Level));
        UpdateAttributes();
        if (HP <= 0)
            Object.Set("HP", MaxHP);
        Object.Set("Dead", 0);
        Object.Set("FightState", 0);
    }

    /// <summary>Reckons anew what the role can do.</summary>
    public void UpdateAttributes()
    {
        var worn = new Dictionary<string, int>();
        foreach (var pack in Worn.Items.Select(Pack).Concat(PacksOfGrowth()))
            foreach (var (name, value) in pack?.GetPropsListWithoutZero() ?? [])
                worn[name] = worn.GetValueOrDefault(name) + value;
        Object.Set("MaxHP", 160L + 45 * Level + worn.GetValueOrDefault("HPAdd"));
        Object.Set("Attack", 22 + 7 * Level + worn.GetValueOrDefault("AttackAdd"));
        Object.Set("Defend", 3 + 2 * Level + worn.GetValueOrDefault("DefendAdd"));
        Object.Set("HP", Math.Min(HP, MaxHP));
        Object.Set("BattleAbility", (int)(MaxHP / 5 + Attack * 4 + Defend * 4));
        Object.Set("HighestBattleAbility", Math.Max(Object.Int("HighestBattleAbility"), Object.Int("BattleAbility")));
        Object.Set("TrainStateLevel", TrainState(Object.Int("BattleAbility")));
    }

    /// <summary>Here a role breaks through to the next state as soon as it is strong enough.</summary>
    int TrainState(int ability)
    {
        var states = World.Tables.Get<TrainStateData>();
        var state = 1;
        while (states.GetTemplate(state, allowNull: true) is { NextlevelID: > 0 } row && ability >= row.NeedPower)
            state = row.NextlevelID;
        return state;
    }

    BasePropTpl? Pack(IGameObject item) =>
        World.Tables.Get<EquipBasePackData>().GetTemplate(((EquipItemInfo)Describe(item.Text("Config"))!).strBasePackage + 1000 * item.Int("ColorLevel"), allowNull: true);

    public void AddExp(long exp)
    {
        UpdateLearning();
        exp += (long)(exp * (Object.Float("LvDiffExpRatio") + Object.Float("ItemKNExpRate")));
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_KILL_MONSTER_EXP, exp, 0);
        var total = Object.Long("PlayerExp") + exp;
        var level = Level;
        while (level < HighestLevel && total >= ExpFor(level))
            total -= ExpFor(level++);
        Object.Set("PlayerExp", total);
        if (level > Level)
            SetLevel(level);
    }

    [Command("level N")]
    void SetLevel(int level)
    {
        Object.Set("PlayerUpgradeExp", ExpFor(level));
        Object.Set("Level", Math.Clamp(level, 1, HighestLevel));
        UpdateAttributes();
        Object.Set("HP", MaxHP);
        Room?.TellCustom(CallbackDefine.SERVER_CUSTOMMSG_EFFECT, Id, "Level_Up");
        Did(new Growth(Level));
    }
}
