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
        var titles = rules.GetData().Select(static rule => rule.TitleId).Distinct().ToArray();
        var isWorn = titles.Contains(Object.Int("CurTitle"));
        foreach (var title in titles)
            if (title == own)
                GiveTitle(title, IsVipForEver ? 0 : (int)(VipEnds - World.Seconds));
            else
                TakeTitle(title);
        if (isWorn && HasClient)
            Object.Set("CurTitle", own); // whoever is proud of it wears the next one, too
    }
}
