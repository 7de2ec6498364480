using static Vela.Client.InvestState;

namespace Vela.Client;

/// <summary>How it stands with the payouts of investments. Pages, badges and the server ask here.</summary>
public static class InvestRules
{
    /// <summary>Of those that pay day by day: what isn't taken on its day is lost.</summary>
    /// <param name="day">0 for what comes with the purchase, and is taken on the first day, too.</param>
    /// <param name="today">Which day it is, from 1 on; 0 for who hasn't invested.</param>
    public static InvestState OfDay(int day, int today, bool isTaken) =>
        today < 1 ? Disable : isTaken ? HasGet : Math.Max(day, 1) == today ? CanGet : day < today ? Miss : Disable;

    /// <summary>Of growth: what a level gives back, or the rest of it once the tier is a higher one.</summary>
    /// <param name="tier">The one to look at.</param>
    /// <param name="own">0 for none.</param>
    /// <param name="taken">What it has given back so far.</param>
    public static (InvestState State, int Gold) OfLevel(GoldInvestmentTpl step, int tier, int own, int level, int taken)
    {
        var gold = step.GoldFor(tier);
        return own < 1 || tier != own ? (Disable, gold)
            : taken > 0 ? taken < gold ? (CanFill, gold - taken) : (HasGet, gold)
            : (level >= step.Level ? CanGet : Disable, gold);
    }

    /// <summary>Days are shown by periods: the one that a day belongs to, from 0 on. Before the first day it is the first, after the last one the last.</summary>
    public static int PeriodOf(int day, int total, int length) => length < 1 ? 0 : Math.Clamp((day - 1) / length, 0, Math.Max(total - 1, 0) / length);
}
