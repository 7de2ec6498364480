/*
 * Takes the client's two prayer requests, pays out copper or experience, and lets the wishing well
 * answer each prayer that went through. The role's object keeps a count of paid prayers for each
 * kind, which BeginDay sets back to 0, and the second at which the next free copper prayer is due.
 * Copper goes the free way when no wait is running and otherwise through Pay; experience goes
 * through Pay in each case.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Server;

/// <summary>Prayers for copper and experience: the first of a day costs nothing, and one for copper after a while.</summary>
static class Prayers
{
    const string Copper = "BlessCopper", Exp = "BlessExp", Free = "FreeTime";
    const int Enough = 632401, TooPoor = 632302;

    [NewDay]
    static void BeginDay(Player player)
    {
        player.Object.Set(Copper, 0);
        player.Object.Set(Exp, 0);
    }

    static BlessBaseTpl ForCopper(Player player) => player.World.Tables.Get<BlessCopperData>().GetTemplate(1)!;

    /// <summary>Its client looks at the moment, too.</summary>
    [EachSecond]
    static void EndWait(Player player)
    {
        // The property holds the end of the wait, and 0 means that none is running. IsOver gets
        // start and length: with a FreeTimer of 600, a prayer at second 1000 stores 1600, and 1600
        // - 600 gives 1000 back.
        if (player.Object.Long(Free) is not 0 and var free && ForCopper(player).FreeTimer is var rest && player.World.IsOver(free - rest, rest))
            player.Object.Set(Free, 0L);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_BLESS, C2SBlessMsg.C2S_BLESS_COPPER)]
    static void PrayForCopper(Player player, ValueList args)
    {
        var prayer = ForCopper(player);
        // A wait that ran out since the last tick must be cleared first, or this prayer would cost
        // gold.
        EndWait(player);
        // A free prayer isn't counted, so it doesn't make the next paid one dearer. While prayers
        // are closed, Pay is what refuses.
        if (player.IsOpen(CRoleObject.AFMFunction.AFM_PRAY) && player.Object.Long(Free) == 0)
            player.Object.Set(Free, player.World.Seconds + prayer.FreeTimer);
        else if (!Pay(player, prayer, Copper, VipRightType.vip_right_bless_copper))
            return;
        player.AddMoney(CapitalType.CAPITAL_COPPER, prayer.Reward);
        WishingWell.TakePenny(player);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_BLESS, C2SBlessMsg.C2S_BLESS_EXP)]
    static void PrayForExperience(Player player, ValueList args)
    {
        if (player.World.Tables.Get<BlessExpData>().GetTemplate(player.Object.Int("Level"), allowNull: true) is not { } prayer || !Pay(player, prayer, Exp, VipRightType.vip_right_bless_exp))
            return;
        player.AddExp(prayer.Reward);
        WishingWell.TakePenny(player);
    }

    /// <summary>A prayer is worth five minutes of hunting.</summary>
    internal static long ExperienceOfMinute(Player player) => player.World.Tables.Get<BlessExpData>().GetTemplate(player.Object.Int("Level"), allowNull: true)?.Reward / 5 ?? 0;

    /// <summary>Counts it, too. False, and the player told, when it can't be.</summary>
    static bool Pay(Player player, BlessBaseTpl prayer, string count, VipRightType right)
    {
        // The count before this prayer decides both the limit and the price. It rises only once
        // the gold is paid, so a refusal changes nothing.
        var made = player.Object.Int(count);
        if (!player.IsOpen(CRoleObject.AFMFunction.AFM_PRAY) || made >= PrayRules.Allowed(prayer, player.VipRight(right)) || PrayRules.PriceAfter(prayer, made) is not { } price)
            player.Notify(Enough);
        else if (player.PayGold(price) is not null)
        {
            player.Object.Set(count, made + 1);
            return true;
        }
        else
            player.Notify(TooPoor);
        return false;
    }
}
