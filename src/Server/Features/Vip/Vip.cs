namespace Vela.Server;

/// <summary>The player is a VIP now, or another level of it, or no longer.</summary>
public readonly record struct VipChange;

public partial class Player // a VIP for a while
{
    const int VipCard = 2, VipForEver = 100024;
    const string VipEffect = "vip";
    /// <summary>When its last time as a VIP has ended, in seconds.</summary>
    const string VipEnded = "VipEnded";

    [Schema]
    static void DeclareVip(ServerSchema schema) => schema.KeepProperty(VipEnded);

    /// <summary>What a right is worth to it now; 0 for one that nobody has. Who is no VIP has what level 0 has.</summary>
    internal float VipRight(VipRightType right) => World.Tables.Get<VipRightData>().GetTemplate(right.ToString(), allowNull: true)?.WorthAt(HasVipRunOut ? 0 : Object.Int("VipLevel")) ?? 0;

    internal bool IsVip => Record(TimerRecord).FindRow(VipCard) >= 0;
    long VipEnds => Record(TimerRecord).GetRow(Record(TimerRecord).FindRow(VipCard))!.GetInt64(TimerEnd, 0);
    bool IsVipForEver => IsVip && VipEnds == 0;
    /// <summary>Its time has ended while nobody played it, and it still has its level.</summary>
    bool HasVipRunOut => IsVip && VipEnds is not 0 and var end && end <= World.Milliseconds / 1000;

    [Command("vip LEVEL SECONDS")]
    void MakeVip(int level, int seconds)
    {
        SetTimer(VipCard, seconds == 0 ? 0 : World.Milliseconds / 1000 + seconds);
        Object.Set("VipHighLevel", level);
        Object.Set("VipExp", 0f);
        CountVipLevels();
    }

    /// <summary>False, and the player told, for whom more time is nothing.</summary>
    bool MayUseVipCard()
    {
        if (IsVipForEver)
            Notify(VipForEver);
        return !IsVipForEver;
    }

    /// <summary>More time, after what is left. A level once reached stays.</summary>
    /// <param name="card">"LEVEL,MINUTES"; 0 minutes are for ever.</param>
    void UseVipCard(string card)
    {
        var (level, minutes) = TemplateUtilTools.FormatIntDot(card) is [var first, var second] ? (first, second) : throw new FormatException($"\"{card}\" is no level with its minutes");
        var now = World.Milliseconds / 1000;
        var end = IsVip ? VipEnds : now;
        SetTimer(VipCard, minutes == 0 ? 0 : Math.Max(now, end) + minutes * 60L);
        Object.Set("VipHighLevel", Math.Max(level, Object.Int("VipHighLevel")));
        CountVipLevels();
    }

    /// <summary>What the player pays leads to higher levels; who was never a VIP keeps it until then.</summary>
    internal void AddVipExp(float exp)
    {
        Object.Set("VipExp", Object.Float("VipExp") + exp);
        CountVipLevels();
    }

    void CountVipLevels()
    {
        var (rules, level, exp) = (World.Tables.Get<VipRuleData>(), Object.Int("VipHighLevel"), Object.Float("VipExp"));
        while (level > 0 && rules.HasTemplate((byte)(level + 1)) && rules.GetTemplate((byte)level)!.NeedExp is var need && exp >= need)
            (level, exp) = (level + 1, exp - need);
        Object.Set("VipExp", exp);
        Object.Set("VipHighLevel", level);
        Object.Set("VipLevel", IsVip ? level : 0);
        Did(new VipChange());
    }

    [Entering, EachSecond]
    void EndVip()
    {
        if (HasVipRunOut)
        {
            Object.Set(VipEnded, VipEnds);
            Record(TimerRecord).DeleteRow(Record(TimerRecord).FindRow(VipCard));
        }
        else if (!IsVip && Object.Long(VipEnded) > World.Seconds) // by a clock that was ahead
            SetTimer(VipCard, Object.Long(VipEnded));
        else
            return;
        CountVipLevels();
    }
}
