using Vela.Client;

namespace Vela.Server;

public partial class Player // the title of a VIP
{
    [Deed]
    void ChangeVipTitle(VipChange change) => ChangeVipTitle();

    /// <summary>Each level has one, for as long as the player is a VIP.</summary>
    [Entering(101)]
    void ChangeVipTitle()
    {
        var rules = World.Tables.Get<VipRuleData>();
        var own = IsVip ? rules.GetTemplate((byte)Object.Int("VipLevel"), allowNull: true)?.TitleId ?? 0 : 0;
        foreach (var title in rules.GetData().Select(static rule => rule.TitleId).Distinct())
            if (title == own)
                GiveTitle(title, IsVipForEver ? 0 : (int)(VipEnds - World.Seconds));
            else
                TakeTitle(title);
    }
}
