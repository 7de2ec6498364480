/*
 * Leads a couple from the question to the wedding party, or to a refusal or a parting. Where they
 * stand is the Step of a Marriage row, which both the players' requests and the clock move on.
 * Look runs about once a second, lets Mind do what is due for a row, and then tends the parties.
 * Move and End change a marriage first and then call Show, which tells both sides. Running parties
 * and open questions about parting are held in memory beside the rows.
 */
using System.Globalization;
using static Vela.Client.CallbackDefine;
using static Vela.Client.MessageDefine.MARRY_STEP;
using static Vela.Client.MessageDefine.S2C_MARRY_SUBMSG;

namespace Vela.Server;

/// <summary>All who are promised or married to each other, from the first player on: what they may do next, whose hour comes, and the parties that go on.</summary>
public sealed partial class Weddings
{
    const double SecondsBetweenLooks = 1;

    readonly World _world;
    /// <summary>
    /// Mind looks here to see whether a marriage whose party should be on already has one, and
    /// begins or finishes it if not.
    /// </summary>
    readonly List<WeddingParty> _parties = [];

    internal Weddings(World world)
    {
        _world = world;
        world.After(0, Look);
    }

    Rows<Marriage> All => _world.Rows<Marriage>();
    /// <summary>
    /// Whole seconds, as the division drops the rest: 12999 milliseconds give 12.
    /// </summary>
    internal long Now => _world.Milliseconds / 1000;
    internal IReadOnlyList<WeddingParty> Parties => _parties;

    internal Marriage? Of(string uid) => All.FirstOrDefault(marriage => marriage.IsOf(uid));

    void Look()
    {
        // A copy, because Mind may end a marriage and so take its row out of All during the loop.
        foreach (var marriage in All.ToArray())
            World.Safely(() => Mind(marriage));
        foreach (var party in _parties.ToArray())
            World.Safely(party.Mind);
        // Comes after the parties were minded, so one that ends in this look leaves at once. From
        // then on MayPart no longer holds its couple back, and Mind would begin or finish it again
        // if its step were still MARRY_STEP_WEDD.
        _parties.RemoveAll(static party => party.IsOver);
        World.Safely(MindOthers);
        // Keeps the loop alive: a look asks for the next one only when it is done, so two never
        // overlap.
        _world.After(SecondsBetweenLooks, Look);
    }

    void Mind(Marriage marriage)
    {
        // One case at most is taken in a look. A marriage moved to MARRY_STEP_WEDD here gets its
        // party in the next look, about a second later.
        switch (marriage.Step)
        {
            case MARRY_STEP_WAIT when _world.IsOver(marriage.Asked, SecondsToAnswer):
                TakeBack(marriage, MarriageNotice.SaidNothing);
                break;
            // Start and length add up to Begins, so this comes true when the hour itself is
            // reached.
            case MARRY_STEP_INVT when _world.IsOver(marriage.Begins - SecondsPerDay, SecondsPerDay): // hours are those of the next day
                Move(marriage, MARRY_STEP_WEDD);
                break;
            // Stands before MARRY_STEP_MARK on purpose: a marked couple whose party is on but not
            // running gets it back first, and once it runs this case no longer fits and the gifts
            // have their turn.
            case var step when (step == MARRY_STEP_WEDD || marriage.Party.IsOn) && !_parties.Exists(party => party.Marriage == marriage): // its hour has come, or the game was closed meanwhile
                // Within PartySeconds of the hour the party can still be held; later the marriage
                // is finished without it.
                if (!_world.IsOver(marriage.Begins, MarriageRules.PartySeconds))
                    Begin(marriage);
                else
                    Finish(marriage);
                break;
            case MARRY_STEP_MARK:
                BringGifts(marriage);
                break;
        }
    }

    internal int SecondsToAnswer => int.Parse(_world.Tables.Constant("MarriedAcceptTime"), CultureInfo.InvariantCulture);

    internal void Move(Marriage marriage, MARRY_STEP step)
    {
        // The step is set before Show, so that both are shown the new one.
        marriage.Step = step;
        marriage.Changed();
        Show(marriage);
    }

    /// <summary>Both show how it stands, wherever they are.</summary>
    void Show(Marriage marriage)
    {
        // Whether it is over is read from All, so a marriage must be in the rows, or out of them,
        // before this is called.
        foreach (var uid in (ReadOnlySpan<string>)[marriage.One, marriage.Other])
            foreach (var player in AllOf(uid))
                player.ShowMarriage(isOver: !All.Contains(marriage));
    }

    /// <summary>Those whom nobody plays may stand in several scenes.</summary>
    Player[] AllOf(string uid) => [.. _world.Players.Where(player => player.Uid == uid).Concat(_world.PersonById(uid) is { } known ? [known] : []).Distinct()];

    internal Player? Partner(Marriage marriage, string uid) => _world.PersonById(marriage.PartnerOf(uid));

    void End(Marriage marriage)
    {
        // Must come before Show, which would otherwise still call the marriage alive. The object
        // itself stays usable, and TakeBack and Part read it afterwards.
        All.Remove(marriage);
        Show(marriage);
    }

    // The question

    /// <summary>The message that says why a player can't ask somebody; 0 when it can.</summary>
    int WhyNot(Player asker, Player? other, MarryBrideTpl? tier) =>
        !asker.IsOpen(CRoleObject.AFMFunction.AFM_MARRY) ? MarriageNotice.TooYoung
        : other is null || tier is null || !asker.IsCloseFriend(other, out var closeness) ? MarriageNotice.NoFriend
        : !other.IsOnline ? MarriageNotice.Away
        : closeness < asker.Constant("MarriedNeed") ? MarriageNotice.NotClose
        : Of(asker.Uid) is not null || asker.Spouse.Length > 0 ? MarriageNotice.OwnPromise
        : Of(other.Uid) is not null || other.Spouse.Length > 0 || other.HasClient && !other.IsOpen(CRoleObject.AFMFunction.AFM_MARRY) ? MarriageNotice.Promised
        : asker.Money(tier.Price.Money) < tier.Price.Amount ? MarriageNotice.TooDear
        : 0;

    internal void Propose(Player asker, string name, int tierId)
    {
        // Either may be null here. WhyNot answers NoFriend to both, so past the check below
        // neither is.
        var (other, tier) = (_world.Person(name), _world.Tables.Get<MarryBrideData>().GetTemplate(tierId, allowNull: true));
        if (WhyNot(asker, other, tier) is not 0 and var reason)
        {
            asker.Notify(reason, new WideStr(name));
            return;
        }
        // The price is taken with the question, not with the answer. If 500 of 800 are paid, 300
        // are left until TakeBack returns the 500.
        asker.AddMoney(tier!.Price.Money, -tier.Price.Amount);
        var marriage = new Marriage { One = asker.Uid, Other = other!.Uid, Tier = tier.ID, Asked = Now };
        All.Add(marriage);
        Show(marriage);
        asker.Notify(MarriageNotice.Asked, new WideStr(name));
        TellQuestion(marriage, other);
    }

    /// <summary>Also to somebody who comes back while there is still time.</summary>
    internal void TellQuestion(Marriage marriage, Player asked)
    {
        // A question about parting can't meet one about marrying, since MayPart lets nobody part
        // at MARRY_STEP_WAIT.
        if (_wantsToPart.TryGetValue(marriage, out var leaver) && leaver != asked.Uid)
            asked.SendCustom(SERVER_CUSTOMMSG_MARRY, (int)S2C_MARRY_SUBMSG_ANOTHER_BREAK);
        if (marriage.Step != MARRY_STEP_WAIT || marriage.Other != asked.Uid || _world.KnownById(marriage.One) is not { } asker)
            return;
        // Answer compares the name that comes back with this one, so an asker who is renamed
        // meanwhile can still be answered under the name that was shown.
        marriage.AskedAs = asker.Name;
        asked.SendCustom(SERVER_CUSTOMMSG_MARRY, (int)S2C_MARRY_SUBMSG_RECEVE_APPLY, new WideStr(asker.Name), marriage.Tier, marriage.Asked);
    }

    internal void Answer(Player asked, string name, bool agrees)
    {
        // Only the one who was asked can answer, and only once: after a yes the step is no longer
        // MARRY_STEP_WAIT, after a no the row is gone.
        if (Of(asked.Uid) is not { Step: MARRY_STEP_WAIT } marriage || marriage.Other != asked.Uid || _world.PersonById(marriage.One) is not { } asker || marriage.AskedAs != name)
            asked.Notify(MarriageNotice.TooLate, new WideStr(name));
        else if (!agrees)
            TakeBack(marriage, MarriageNotice.SaidNo);
        else
        {
            // Moves on before anything is given, so a second yes finds no open question and brings
            // no second reward.
            Move(marriage, MARRY_STEP_YYHL);
            asker.Hear(MarriageNotice.SaidYes, asked.Name);
            foreach (var one in (ReadOnlySpan<Player>)[asker, asked])
                one.GiveReward(_world.Tables.Get<MarryBrideData>().GetTemplate(marriage.Tier)!.RewardId);
            Announce(asker.Name, asked.Name);
        }
    }

    /// <summary>Everybody hears of it.</summary>
    internal void Announce(string one, string other)
    {
        foreach (var player in _world.Players.Where(static player => player.HasClient).ToArray())
            player.SendCustom(SERVER_CUSTOMMSG_MARRY, (int)S2C_MARRY_SUBMSG_MARRY_SUCCESS, new WideStr(one), new WideStr(other));
    }

    /// <summary>Nothing comes of it, and whoever asked has the money back.</summary>
    void TakeBack(Marriage marriage, int notice)
    {
        // The promise ends even if the asker is no longer known; then there is nobody to pay or
        // tell.
        End(marriage);
        if (_world.PersonById(marriage.One) is not { } asker)
            return;
        // A tier that is no longer in the tables gives no price to return, but the asker still
        // hears the notice.
        if (_world.Tables.Get<MarryBrideData>().GetTemplate(marriage.Tier, allowNull: true)?.Price is { } price)
            asker.AddMoney(price.Money, price.Amount);
        asker.Hear(notice, _world.KnownById(marriage.Other)?.Name ?? "");
    }

    // Parting

    readonly Dictionary<Marriage, string> _wantsToPart = [];

    internal void AskToPart(Player player)
    {
        if (MayPart(player) is not { } marriage)
            return;
        if (Partner(marriage, player.Uid) is not { IsOnline: true } partner)
        {
            player.Notify(MarriageNotice.Away, new WideStr(_world.KnownById(marriage.PartnerOf(player.Uid))?.Name ?? ""));
            return;
        }
        // Replaces an earlier question. If one asks and then the other does, the second uid
        // stands, and only the first can answer.
        _wantsToPart[marriage] = player.Uid;
        player.Notify(MarriageNotice.AskedToPart, new WideStr(partner.Name));
        partner.SendCustom(SERVER_CUSTOMMSG_MARRY, (int)S2C_MARRY_SUBMSG_ANOTHER_BREAK);
    }

    internal void AnswerParting(Player player, bool agrees)
    {
        if (Of(player.Uid) is not { } marriage || !_wantsToPart.TryGetValue(marriage, out var asker) || asker == player.Uid)
            return; // the other one has parted alone meanwhile, or nobody asked, or both have: then the later question counts
        // Taken out for a yes and a no alike, so the same question can't be answered twice.
        _wantsToPart.Remove(marriage);
        if (agrees)
            Part(marriage, MarriageNotice.Parted);
        else
            _world.PersonById(asker)?.Hear(MarriageNotice.WontPart, player.Name);
    }

    internal void PartAlone(Player player)
    {
        if (MayPart(player) is not { } marriage)
            return;
        var price = player.Constant("MarriedDivorce");
        // Paid only after MayPart has agreed. Null means that the gold wasn't paid, and then the
        // two stay together.
        if (player.PayGold(price) is null)
            player.Notify(MarriageNotice.TooDear);
        else
        {
            var partner = Partner(marriage, player.Uid);
            Part(marriage, MarriageNotice.Parted);
            // Whoever is away gets a letter besides the notice from Part; its text looks like
            // "29001,Ann,Bob", with the one who was left first.
            if (partner is { IsOnline: false } and not ScriptedPlayer)
                partner.Post("Clove", LeftLetter, $"{LeftLetter},{partner.Name},{player.Name}");
        }
    }

    const string LeftLetter = "29001";

    /// <summary>Those who are only promised to each other may part, too, but nobody goes while there is a party for them.</summary>
    Marriage? MayPart(Player player)
    {
        var marriage = Of(player.Uid);
        // An unanswered question is no bond to part from; it ends by an answer, by time or through
        // Forget. The player is told here, so callers just return on null.
        if (marriage is null or { Step: MARRY_STEP_WAIT })
            player.Notify(MarriageNotice.NobodyToPart);
        else if (_parties.Exists(party => party.Marriage == marriage))
            player.Notify(MarriageNotice.NotAtParty);
        else
            return marriage;
        return null;
    }

    void Part(Marriage marriage, int notice)
    {
        // However the two part, an open question goes with the marriage, or the dictionary would
        // hold on to a row that is gone.
        _wantsToPart.Remove(marriage);
        var both = (ReadOnlySpan<string>)[marriage.One, marriage.Other];
        End(marriage);
        foreach (var uid in both)
            _world.PersonById(uid)?.Hear(notice, _world.KnownById(marriage.PartnerOf(uid))?.Name ?? "");
    }

    /// <summary>A role is no more.</summary>
    internal void Forget(string uid)
    {
        _world.Own<PartyRanks>().Forget(uid);
        // The single | makes both removals run. With || a uid found among the guests would stay
        // among the askers.
        foreach (var other in All.Where(marriage => marriage.Guests.Remove(uid) | marriage.Askers.Remove(uid)))
            other.Changed(); // somebody else may have that invitation
        if (Of(uid) is not { } marriage)
            return;
        // If the one who was asked goes, the asker has the money back. If the asker goes, Part
        // ends the promise without paying anything.
        if (marriage.Step == MARRY_STEP_WAIT && marriage.Other == uid)
            TakeBack(marriage, MarriageNotice.SaidNothing);
        else
            Part(marriage, MarriageNotice.LeftAlone);
    }
}

public sealed partial class World
{
    /// <summary>
    /// Made at its first use, which also starts the loop of Look; later uses give the same object.
    /// </summary>
    public Weddings Weddings => field ??= new(this);
}
