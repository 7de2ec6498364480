namespace Vela.Client;

/// <summary>How much somebody has done to the foes of the present adventure.</summary>
public sealed class InstanceDamageInfo
{
    public string roleName = "";
    public float damageValue;
    /// <summary>From 1, for who has done most.</summary>
    public int rank;

    /// <param name="entry">"Name:number"; anything else is nobody's.</param>
    public InstanceDamageInfo(string entry)
    {
        if (entry.Split(':') is [var name, var damage, ..])
            (roleName, damageValue) = (name, UtilTools.FloatParse(damage));
    }

    /// <summary>Reads the entries of "Name:number;Name:number" into a list, who has done most first.</summary>
    public static void Read(string entries, List<InstanceDamageInfo> ranking)
    {
        ranking.Clear();
        foreach (var entry in entries.Split(';'))
            if (new InstanceDamageInfo(entry) is { roleName.Length: > 0 } info)
                ranking.Add(info);
        ranking.Sort(static (a, b) => b.damageValue.CompareTo(a.damageValue));
        for (var i = 0; i < ranking.Count; i++)
            ranking[i].rank = i + 1;
    }
}

/// <summary>What the ranking of an adventure shows.</summary>
public sealed class TeamRankPanelParam
{
    public List<InstanceDamageInfo> DamageInfos = [];
}
