namespace Vela.Server;

public partial class Player // brings flowers, soot bombs and words to the statues of the best
{
    const int FlowerReward = 616801, BombReward = 616802, StatueOfDay = 32;
    /// <summary>Rows of <see cref="SystemInfoData"/>: why something isn't taken.</summary>
    const int TooFarAway = 616801, Resting = 616802, NothingLeft = 616803, TooLong = 616804;
    const int LongestPraise = 30, MostPraise = 40;
    /// <summary>The client's clock may run ahead, and the role may still be on its way.</summary>
    const float Patience = .5f, StatueReach = 2;

    /// <summary>What the role last wrote to one of the best, whose id follows. So it stands there again after a restart.</summary>
    const string Praised = "Praised_";

    double _flowersRest, _bombsRest, _praiseRests;

    [Schema]
    static void DeclarePraise(ServerSchema schema) => schema.KeepProperty(Praised + "*");

    internal static string PraiseBy(Profile who, Player best) => who.Object.Text(Praised + best.Uid) is { Length: > 0 } words ? words : who.Object.Text(Praised + best.Name); // once it was the name

    [NewDay]
    void ForgetWorship()
    {
        Object.Set("FlowerTimes", 0);
        Object.Set("BombTimes", 0);
    }

    /// <summary>The statue that a message names, if the role stands there.</summary>
    Npc? StatueOf(ValueList args) =>
        Room!.Find(args.GetObject(1, ObjectID.zero)) is Npc { Praise: not null } statue && DistanceTo(statue) <= Constant("SpecialRing") + StatueReach ? statue : null;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_WORSHIP_THE_KING, C2S_WORSHIP_KING_SUB_MSG.C2S_WORSHIP_KING_FLOWER)]
    void OnFlower(ValueList args) => Bring(args, S2C_WORSHIP_KING_SUB_MSG.S2C_WORSHIP_KING_FLOWER, "FlowerTimes", "FlowerTime", ref _flowersRest, FlowerReward);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_WORSHIP_THE_KING, C2S_WORSHIP_KING_SUB_MSG.C2S_WORSHIP_KING_BOMB)]
    void OnBomb(ValueList args) => Bring(args, S2C_WORSHIP_KING_SUB_MSG.S2C_WORSHIP_KING_BOMB, "BombTimes", "BombTime", ref _bombsRest, BombReward);

    void Bring(ValueList args, S2C_WORSHIP_KING_SUB_MSG what, string times, string most, ref double rest, int reward)
    {
        var statue = StatueOf(args);
        if (statue is null || Object.Int(times) >= Constant(most) || World.Time < rest)
        {
            Notify(statue is null ? TooFarAway : World.Time < rest ? Resting : NothingLeft);
            return;
        }
        rest = World.Time + Constant("CDTime") - Patience;
        Object.Add(times, 1);
        GiveReward(reward, isTold: false); // the client shows it by its number
        Did(new Trying("statue"));
        Did(new Join(StatueOfDay));
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_WORSHIP_THE_KING, (int)what, statue.Id, reward);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_WORSHIP_THE_KING, C2S_WORSHIP_KING_SUB_MSG.C2S_WORSHIP_KING_WORSHIP)]
    void OnPraise(ValueList args)
    {
        var text = args.GetString(2, "").Trim();
        var isProper = IsProper(text, LongestPraise);
        if (StatueOf(args) is not { Praise: { } praise } statue || World.Time < _praiseRests || !isProper)
        {
            Notify(!isProper ? TooLong : World.Time < _praiseRests ? Resting : TooFarAway);
            return;
        }
        var seconds = Constant("WorshipWordsRest");
        _praiseRests = World.Time + seconds - Patience;
        if (praise.Count == MostPraise)
            praise.Dequeue();
        praise.Enqueue((Name, Object.Int("VipLevel"), text));
        Object.SetWide(Praised + statue.Shows, text);
        Object.Add("WorshipTimes", 1);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_WORSHIP_THE_KING, (int)S2C_WORSHIP_KING_SUB_MSG.S2C_WORSHIP_KING_WORSHIP, statue.Id, seconds);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_WORSHIP_THE_KING, C2S_WORSHIP_KING_SUB_MSG.C2S_WORSHIP_KING_GET_WORSHIP_WORD)]
    void OnLookAtStatue(ValueList args)
    {
        if (StatueOf(args) is { Praise: { } praise } statue)
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_WORSHIP_THE_KING,
                [(int)S2C_WORSHIP_KING_SUB_MSG.S2C_WORSHIP_KING_GET_WORSHIP_WORD, statue.Id, (int)Math.Ceiling(Math.Max(_praiseRests - World.Time, 0)),
                 praise.Count, .. praise.SelectMany(static line => new object[] { new WideStr(line.By), line.Vip, new WideStr(line.Says) })]);
    }
}
