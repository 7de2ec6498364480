using Vela.Skill;

namespace Vela.Client;

/// <summary>How much the role hits for, over the seconds in which it did.</summary>
public sealed class DPSData
{
    public float hit, dps, duration;

    public void Init() => hit = dps = duration = 0;
}

public static partial class MessageHandler // damage a second, for developers
{
    /// <summary>None until somebody wants to know.</summary>
    public static DPSData? dpsData { get; private set; }

    /// <summary>Counting begins anew.</summary>
    public static void InitDpsCount() => (dpsData ??= new()).Init();

    /// <summary>A frame has passed.</summary>
    public static void DPSCount()
    {
        DPSDurationCount();
        if (dpsData is { duration: > 0 } data)
            data.dps = data.hit / data.duration;
    }

    public static void DPSDurationCount()
    {
        if (dpsData is { } data)
            data.duration += Clock.Delta;
    }

    /// <summary>The time of a skill counts too, if it is the role's.</summary>
    public static void DPSDurationCount(string ident, string skillId)
    {
        if (dpsData is { } data && ObjectManager.mRole?.mstrIdent == ident && Instance.Get<DSkillControl>()!.GetSkillData(skillId) is { } skill)
            data.duration += skill.skillLifeTime;
    }

    public static void DPSHitCount(ObjectID id, int amount)
    {
        if (dpsData is { } data && !id.IsNull && ObjectManager.mRole?.mstrIdent == id.ToString())
            data.hit += amount;
    }
}
