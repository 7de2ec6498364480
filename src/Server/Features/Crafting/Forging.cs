/*
 * Forges several pieces of gear into one of a set colour and stars. OnForging finds the rule, the
 * target and the pieces, of which one may be worn and the others come from the bag; Forge checks
 * them, takes the costs and rolls. Pieces that can't be found stay in the list as null, so that
 * Forge refuses the whole attempt instead of going on with fewer.
 */
using static Vela.Client.CRoleObject.AFMFunction;

namespace Vela.Server;

public partial class Player // one piece of gear out of several
{
    const int PiecesDontFit = 615204, ForgingFailed = 615205;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_FORGING)]
    void OnForging(ValueList args)
    {
        var (id, item, position) = (args.GetInt32(0, 0), args.GetString(1, ""), args.GetInt32(2, 0));
        var rule = World.Tables.Get<EquipForgingData>().GetTemplate(id, allowNull: true);
        var isListed = World.Tables.Get<EquipForgingTypeData>().Query(row => row.MatchId == id && row.ItemId.ToString() == item && row.VisibleLevel <= Level) is not null;
        if (rule is null || !isListed || !IsOpen(AFM_FORGING) || Describe(item)?.Clone() is not EquipItemInfo target)
        {
            Notify(NotLearnt);
            return;
        }
        var pieces = new List<GameViewObject?>();
        // The worn piece goes in first, and so it is the one that a failure leaves.
        if (position != 0)
            pieces.Add(ComposeRules.WornPositions(rule).Contains(position) ? Worn[position] : null);
        for (var at = 4; at < args.GetCount(); at++)
            pieces.Add(FindInBag(args.GetString(at, "")));
        if (Forge(rule, target, pieces) is > 0 and var notice)
            Notify(notice);
        else
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_FORGING, (int)S2C_FORGING_SUBMSG.S2C_FORGING_SUBMSG_SUCCESS);
    }

    /// <summary>Answers the notice that says why nothing came of it; 0 when something did. A failure leaves the first piece.</summary>
    int Forge(EquipForging rule, EquipItemInfo target, List<GameViewObject?> pieces)
    {
        var extra = TemplateUtilTools.FormatKeyNumber(rule.AddItems, [','], [':']);
        if (Level < World.Tables.Get<EquipForgingLimitLvData>().LevelOf(rule, target))
            return NotLearnt;
        // The same piece named twice is refused, or it would count double towards the least number
        // and the rate.
        if (pieces.Count < ComposeRules.Least(rule) || pieces.Count > ComposeRules.Most(rule) || pieces.Distinct().Count() < pieces.Count
            || !pieces.TrueForAll(piece => piece is not null && PieceOf(piece) is { } info && ComposeRules.IsMatch(info, rule, target)))
            return PiecesDontFit;
        if (extra.Any(cost => CountInBag(cost.Key) < cost.Value))
            return CostMissing;
        // The extra items are gone whether the roll succeeds or not.
        foreach (var (item, count) in extra)
            Take(item, count);
        var isBound = pieces.Exists(static piece => IsBound(piece!));
        var isLucky = Succeeds(ComposeRules.Rate(rule, pieces.Count));
        // Of three pieces a failure removes the second and third. Comparing the piece itself with
        // what is worn in its slot tells which container holds it, as slot numbers alone don't.
        foreach (var piece in pieces.Skip(isLucky ? 0 : 1))
            (Worn[Container.SlotOf(piece!)] == piece ? Worn : Bag).Remove(piece!);
        if (!isLucky)
            return ForgingFailed;
        // Needed only after success, since a failure leaves the one piece that can be worn.
        UpdateAttributes();
        ShowGear();
        // Tens are the colour and units the stars: 53 gives colour 5 with 3 stars.
        Give(target.strID, 1, color: rule.DesColorStar / 10, star: rule.DesColorStar % 10, isBound);
        return 0;
    }

    /// <summary>A piece with its own colour and stars; none for what isn't gear.</summary>
    EquipItemInfo? PieceOf(IGameObject item)
    {
        // The clone takes this piece's colour and stars, so the shared description stays as it is.
        if (Describe(item.Text("Config"))?.Clone() is not EquipItemInfo info)
            return null;
        (info.iColorLevel, info.star) = (item.Int("ColorLevel"), item.Int("Star"));
        return info;
    }
}
