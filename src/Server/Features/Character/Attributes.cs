namespace Vela.Server;

/// <summary>What all packs of a role add to it. Rates count in parts of ten thousand.</summary>
public sealed class Attributes
{
    /// <summary>Properties of a role that are just the sum of what packs add under the same name.</summary>
    public static readonly string[] Plain = """
        Crit AttackPower AddHurt DecHurt AddHurtRate DecHurtRate AddCritHurt DecCritHurt IgnoreDefense IgnoreDefenseRes FinalAdd FinalDec
        Fatal FatalHurt Block BlockDec RecoverHp SkillDec Penetrate AbsoluteMiss AttributeAddHurtRate AttributeDecHurtRate ExpAdd
        """.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);

    public static readonly string[] Elements = ["Golden", "Wood", "Water", "Fire", "Soil"];

    const double Whole = 10_000;

    readonly Dictionary<string, int> _sums = [];

    public int this[string name] => _sums.GetValueOrDefault(name);

    public void Add(BasePropTpl? pack)
    {
        var properties = pack is SpiritAttributePackTp1 spirit ? spirit.GetSpiritPropsListWithoutZero() : pack?.GetPropsListWithoutZero();
        foreach (var (name, value) in properties ?? [])
            _sums[name] = this[name] + value;
    }

    /// <summary>
    /// A property that grows with the level, such as HP, Attack or Hit: what the role has by itself, what is added, what is added for each level,
    /// and then the shares of it.
    /// </summary>
    /// <param name="more">What else counts before the last share is reckoned.</param>
    public long Grown(string name, int level, double own, double more = 0) =>
        (long)((own * Share($"Base{name}Rate") + this[$"{name}Add"] + this[$"Lev{name}Add"] * level + more) * Share($"{name}Rate"));

    /// <summary>What a kind of gear gives, such as the attack of the weapon, beyond what it gives anyway.</summary>
    public double OfGear(string name, int given) => this[$"{name}Add"] + given * (Share($"{name}Rate") - 1);

    /// <summary>What one of the <see cref="Elements"/> attacks or defends with.</summary>
    /// <param name="side">Attack or Defend.</param>
    public int OfElement(string element, string side) =>
        (int)((this[$"{element}{side}Add"] + this[$"FullAttribute{side}Add"]) * (Share($"{element}{side}Rate") + Share($"FullAttribute{side}Rate") - 1));

    public double Share(string rate) => 1 + this[rate] / Whole;
}
