/*
 * Lets a player put gold on an enemy's head, raise or settle that bounty, and hunt for those of
 * others. A request is checked through May, changes what World.Bounties holds, and is answered by
 * TellBounties or TellList. The board decides who hunts whom; the player's Hunted record and
 * ChaseName are a copy for display, so a change of the hunt has to be followed by ShowHunt. A hunt
 * starts in BeginHunt and ends when the player gives up, when a victory leads to Earn, or when the
 * board calls EndHunt.
 */
using static Vela.Client.MessageDefine.OfferRewardS2CMsg;
using static Vela.Client.MessageDefine.WantedC2SMsg;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server;

public partial class Player // sets bounties, and hunts for those of others
{
    const string Hunted = DataViewRecordNameDefine.WantedTrackRecordId, HuntsOfDay = "DayChaseNum";
    const string TimesSet = "BountyTimesSet", GoldSet = "BountyGoldSet", TimesEarned = "BountyTimesEarned", SilverEarned = "BountySilverEarned";
    const int MostHuntsOfDay = 10, Thanks = 14001;

    // Why not
    const int OnOneself = 614101, OnNobody = 614102, TooLittle = 614103, NoGold = 614104, Gone = 614105, OwnBounty = 614106, HuntsThat = 614107, HuntsOther = 614108, TenToday = 614109,
        TooYoung = 614110, StillRuns = 614111, IsTheTarget = 614112;

    [Schema]
    static void DeclareBounties(ServerSchema schema)
    {
        schema.AddRecord(Hunted, OuterDataType.OUTER_TYPE_STRING);
        foreach (var own in new[] { TimesSet, GoldSet, TimesEarned, SilverEarned })
            schema.KeepProperty(own);
    }

    /// <summary>
    /// HuntOf ends what is late before it looks, so a hunt that ran out meanwhile isn't shown
    /// again.
    /// </summary>
    [Entering]
    void PrepareBounties() => ShowHunt(World.Bounties.HuntOf(this));

    /// <summary>In each scene the client asks itself anew whom the role hunts.</summary>
    [Ready]
    void RemindOfHunt()
    {
        if (HasClient && World.Bounties.HuntOf(this) is not null)
            TellTarget();
    }

    [NewDay]
    void RenewBountyHunts() => Object.Set(HuntsOfDay, 0);

    /// <summary>
    /// Replaces whatever was shown, so the record has one row at most; null leaves it empty and
    /// blanks ChaseName.
    /// </summary>
    void ShowHunt(Bounty? bounty)
    {
        var hunted = Record(Hunted);
        if (hunted.GetRowCount() > 0)
            hunted.Clear();
        if (bounty is not null)
            hunted.AddRow(bounty.Id);
        Object.Set("ChaseName", bounty?.Target.Name ?? "");
        if (HasClient)
            ScriptedPlayer.ExpectHunters(World);
    }

    void TellBounties(OfferRewardS2CMsg what, params Args more) => SendCustom(CallbackDefine.SERVER_CUSTOMMSG_OFFER_REWARD, [(int)what, .. more]);

    /// <summary>
    /// Sends the number of rows and then their fields one after another without separators: two
    /// hunters of five fields each give 2 and ten more values. With no rows a 0 still goes out.
    /// </summary>
    void TellList(OfferRewardS2CMsg what, IEnumerable<Args> rows)
    {
        // Read once into an array, because both the count and the fields come from it.
        Args[] all = [.. rows];
        TellBounties(what, [all.Length, .. all.SelectMany(static row => row)]);
    }

    /// <summary>Tells why not, if there is a reason.</summary>
    bool May(int refusal)
    {
        if (refusal != 0)
            Notify(refusal, World.Bounties.LeastPrice);
        return refusal == 0;
    }

    // Setting them

    [Request(CustomHeader.CLIENT_CUSTOMMSG_OFFER_REWARD, OFFER_REWARD_CS_ISSUE_REWARD)]
    void OnSetBounty(ValueList args)
    {
        var (uid, price) = (args.GetString(1, ""), args.GetInt32(2, 0));
        var enemies = Record(EnemyRecord);
        // The client only sends an id; the target must be in the player's own enemy record, which
        // also supplies name, level, job and sex, so the target needn't be online.
        var enemy = Enumerable.Range(0, enemies.GetRowCount()).Select(row => enemies.GetRow(row)!).FirstOrDefault(row => row.GetString(EnemyId, "") == uid);
        // The first reason that applies wins. AddMoney is test and payment in one and has to stay
        // last, or gold would be gone though another check refuses.
        if (!May(uid == Uid ? OnOneself : enemy is null ? OnNobody : price < World.Bounties.LeastPrice ? TooLittle : !AddMoney(CapitalType.CAPITAL_GOLD, -price) ? NoGold : 0))
            return;
        // Only the last digit of the job is kept, as in Party.Of: 23 becomes 3.
        var target = new Party(uid, enemy!.GetWideStr(1, ""), enemy.GetInt32(3, 0) % 10, enemy.GetInt32(4, 0), enemy.GetInt32(2, 0), Vip: 0);
        ScriptedPlayer.Notice(World, World.Bounties.Add(Party.Of(this), target, price));
        Object.Add(TimesSet, 1);
        Object.Add(GoldSet, price);
        TellBounties(OFFER_REWARD_SC_ISSUE_TASK_SUC);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_OFFER_REWARD, OFFER_REWARD_CS_ADD_REWARD)]
    void OnRaiseBounty(ValueList args)
    {
        var (id, more) = (args.GetString(1, ""), args.GetInt32(2, 0));
        // Of ends late bounties first, so one whose time has just run out is no longer Running and
        // is refused as Gone.
        var bounty = World.Bounties.Of(this).FirstOrDefault(bounty => bounty.Id == id && bounty.State == MyWantedItemData.Running);
        // At least 1 must be added even if the configuration gives 0, which keeps out zero and
        // negative amounts. The sum is made as long: 2,000,000,000 + 200,000,000 exceeds
        // int.MaxValue and is refused before any gold is taken.
        if (!May(bounty is null ? Gone : more < Math.Max(World.Bounties.LeastMore, 1) || (long)bounty.Price + more > int.MaxValue ? TooLittle : !AddMoney(CapitalType.CAPITAL_GOLD, -more) ? NoGold : 0))
            return;
        bounty!.Price += more;
        bounty.Changed();
        Object.Add(GoldSet, more);
        TellBounties(OFFER_REWARD_SC_ADD_TASK_REWARD_SUC, id, more);
    }

    /// <summary>Gold that nobody has earned comes back; of an enemy who was found there is something to remember.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_OFFER_REWARD, OFFER_REWARD_CS_RECEIPT_REWARD)]
    void OnSettleBounty(ValueList args)
    {
        var id = args.GetString(1, "");
        var bounty = World.Bounties.Of(this).FirstOrDefault(bounty => bounty.Id == id);
        if (!May(bounty is null ? Gone : bounty.State == MyWantedItemData.Running ? StillRuns : 0))
            return;
        // Removed before anything is paid, so the same request sent again finds nothing and is
        // refused.
        World.Bounties.Remove(bounty!);
        // Out of time, the whole price comes back, raises included. Otherwise the winner has
        // already been paid, and the issuer gets the Thanks reward instead.
        if (bounty!.State == MyWantedItemData.OutOfTime)
            AddMoney(CapitalType.CAPITAL_GOLD, bounty.Price);
        else
            GiveReward(Thanks);
        TellBounties(OFFER_REWARD_SC_TAKE_REWARD_SUC, id);
    }

    // Lists

    [Request(CustomHeader.CLIENT_CUSTOMMSG_OFFER_REWARD, OFFER_REWARD_CS_REQUEST_LIST)]
    void OnReadBoard(ValueList args)
    {
        const int most = 100;
        Did(new Trying("bounty"));
        TellList(OFFER_REWARD_SC_OR_LIST, World.Bounties.Open.OrderByDescending(static bounty => bounty.Price).Take(most).Select(static bounty => bounty.OnBoard.Write()));
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_OFFER_REWARD, OFFER_REWARD_CS_REQUEST_OFFER_INFO)]
    void OnReadOwnBounties(ValueList args) => TellList(OFFER_REWARD_SC_OFFER_INFO, World.Bounties.Of(this).Select(static bounty => bounty.ForIssuer.Write()));

    [Request(CustomHeader.CLIENT_CUSTOMMSG_OFFER_REWARD, OFFER_REWARD_CS_REQUEST_SEIZE_INFO)]
    void OnReadHunts(ValueList args) => TellList(OFFER_REWARD_SC_SEIZE_INFO, World.Bounties.HuntOf(this) is { } bounty ? [bounty.ForHunter(this).Write()] : []);

    /// <summary>
    /// An id that isn't among the player's own bounties gives an empty list, not a refusal.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_OFFER_REWARD, OFFER_REWARD_CS_REQUEST_ACCEPT_LIST)]
    void OnReadHunters(ValueList args) => TellList(OFFER_REWARD_SC_ACCEPT_LIST, World.Bounties.Of(this).FirstOrDefault(bounty => bounty.Id == args.GetString(1, ""))?.Hunters
        .Select(static hunter => new object?[] { new WideStr(hunter.Who.Name), hunter.Who.Level, hunter.Power, hunter.Since, hunter.Who.Job }) ?? []);

    // Hunting

    [Request(CustomHeader.CLIENT_CUSTOMMSG_OFFER_REWARD, OFFER_REWARD_CS_ACCEPT_TASK)]
    void OnTakeBounty(ValueList args)
    {
        var (board, uid) = (World.Bounties, Uid);
        var bounty = board.Open.FirstOrDefault(bounty => bounty.Id == args.GetString(1, ""));
        // HuntsThat must be asked before HuntsOther, since HuntOf would find the same bounty too.
        // With nine hunts counted today a tenth is allowed; at ten it is refused.
        if (!May(bounty is null ? Gone : bounty.Issuer.Uid == uid ? OwnBounty : bounty.Target.Uid == uid ? IsTheTarget : bounty.IsHuntedBy(this) ? HuntsThat : board.HuntOf(this) is not null ? HuntsOther
            : Object.Int(HuntsOfDay) >= MostHuntsOfDay ? TenToday : Level < Constant("PKModeLevel") ? TooYoung : 0))
            return;
        // Counted on taking; giving up doesn't return it.
        Object.Add(HuntsOfDay, 1);
        BeginHunt(bounty!);
        TellBounties(OFFER_REWARD_SC_TAKE_TASK_SUC);
        TellTarget();
    }

    /// <summary>
    /// Checks nothing itself: the caller has to make sure that the player may hunt and has no other
    /// hunt. Power is noted as it is now, and the time in seconds is what the board later measures
    /// the hunt's limit from.
    /// </summary>
    private protected void BeginHunt(Bounty bounty)
    {
        bounty.Hunters.Add(new(Party.Of(this), Object.Int("BattleAbility"), World.Milliseconds / 1000));
        ShowHunt(bounty);
        bounty.Changed();
        World.Bounties.Find(bounty.Issuer)?.TellBounties(OFFER_REWARD_SC_NOTICE_ISSUER_TASK_ACEEPT, new WideStr(Name));
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_OFFER_REWARD, OFFER_REWARD_CS_TRACK_TARGET)]
    void OnAskForTarget(ValueList args) => TellTarget();

    /// <summary>Where the hunted one is. Who has never been met is where he lives.</summary>
    void TellTarget()
    {
        const int nowhere = -1;
        var target = World.Bounties.HuntOf(this)?.Target;
        // A target who is online in a room without a Run is shown where he stands. Otherwise
        // LairOf is asked by name, and if that knows nothing either, or there is no hunt, the
        // scene is -1.
        var (scene, place) = target is null ? (nowhere, default)
            : World.Bounties.Find(target) is { Room: { Run: null } room } found ? (room.Kind.ID, found.Place)
            : ScriptedPlayer.LairOf(target.Name) ?? (nowhere, default);
        TellBounties(OFFER_REWARD_SC_REV_TRACK_INFO, scene, new WideStr(target?.Name ?? ""), place.X, place.Y);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_OFFER_REWARD, OFFER_REWARD_CS_GIVE_UP_TASK)]
    void OnGiveUpHunt(ValueList args)
    {
        var id = args.GetString(1, "");
        var bounty = World.Bounties.HuntOf(this);
        // Without a hunt the left side is null, which differs even from a missing id read as "",
        // so bounty can't be null below.
        if (!May(bounty?.Id == id ? 0 : Gone))
            return;
        // Only this hunter leaves; the bounty stays open for others and keeps its price.
        bounty!.Hunters.RemoveAll(hunter => hunter.Who.Uid == Uid);
        bounty.Changed();
        ShowHunt(null);
        TellBounties(OFFER_REWARD_SC_GIVE_UP_TASK_SUC, id);
    }

    /// <summary>Another name hides nobody.</summary>
    [Deed]
    void KeepBounties(Renaming renaming)
    {
        foreach (var bounty in World.Bounties.With(Uid))
        {
            bounty.Rename(Uid, Name);
            // Hunters carry a copy of the target's name in ChaseName, which Rename doesn't reach.
            if (bounty.Target.Uid == Uid)
                foreach (var hunter in World.Players.Where(bounty.IsHuntedBy))
                {
                    hunter.ShowHunt(bounty);
                    hunter.TellTarget();
                }
        }
    }

    /// <summary>
    /// The player's side only: the board must already have closed the bounty or removed this
    /// hunter, or HuntOf would still find the hunt.
    /// </summary>
    internal void EndHunt(ORTaskResult result, int silver = 0)
    {
        ShowHunt(null);
        TellBounties(OFFER_REWARD_SC_TASK_COMPLETE, (int)result, silver);
    }

    [Deed]
    void EarnBounty(Victory victory)
    {
        // HuntOf drops late hunts first, so a win after the time limit earns nothing.
        if (victory.Loser is Player loser && World.Bounties.HuntOf(this) is { } bounty && bounty.Target.Uid == loser.Uid)
            Earn(bounty);
    }

    /// <summary>The hunter is paid in silver, and everybody hears of it.</summary>
    private protected void Earn(Bounty bounty)
    {
        // The number set in gold is paid out as the same number in silver: 100 gold earns 100
        // silver.
        AddMoney(CapitalType.CAPITAL_TSILVER, bounty.Price);
        Object.Add(TimesEarned, 1);
        Object.Add(SilverEarned, bounty.Price);
        // Passing the winner keeps End from telling this player that somebody else was faster; the
        // next line tells the real result and the sum.
        World.Bounties.End(bounty, MyWantedItemData.Completed, ORTaskResult.OFFER_REWARD_OTHER_COMPLETE, winner: this);
        EndHunt(ORTaskResult.OFFER_REWARD_TASK_COMPLETE, bounty.Price);
        World.Bounties.Find(bounty.Issuer)?.TellBounties(OFFER_REWARD_SC_NOTICE_ISSUER_TASK_SUC, new WideStr(Name));
        foreach (var hearer in World.Players)
            hearer.TellBounties(OFFER_REWARD_SC_SUCCEED_BROADCAST, "", new WideStr(bounty.Issuer.Name), bounty.Issuer.Vip, bounty.Price, "", Object.Int("VipLevel"), new WideStr(Name));
    }

    /// <summary>For the player's own bounty and for its hunt: "taken" and "earned" by a scripted player, "won" by the player itself, and "late" for both.</summary>
    [Command("bounty taken|earned|won|late")]
    void BountyByLine(string what)
    {
        var own = World.Bounties.Of(this).LastOrDefault(static bounty => bounty.State == MyWantedItemData.Running);
        var hunt = World.Bounties.HuntOf(this);
        switch (what)
        {
            case "taken" when own is not null: ScriptedPlayer.Hunt(World, own); break;
            // The condition itself sends the hunter; if none comes, the command ends in the
            // exception below.
            case "earned" when own is not null && ScriptedPlayer.Hunt(World, own) is { } hunter: hunter.Win(own); break;
            case "won" when hunt is not null: Earn(hunt); break;
            case "late" when (own ?? hunt) is not null:
                foreach (var bounty in new[] { own, hunt })
                    bounty?.Began = 0;
                // Called only because it ends late bounties on the way; the result isn't needed.
                World.Bounties.HuntOf(this);
                break;
            default: throw new ArgumentException("there is no such bounty");
        }
    }
}
