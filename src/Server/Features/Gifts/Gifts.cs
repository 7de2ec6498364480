/*
 * Lets a player give flowers to a friend, which brings the two closer and adds to the charm of the
 * one who gets them. OnGive makes the checks and takes the flowers, then Give books the gift on
 * both sides: the receiver's count of the day, closeness in both friend records, and a history for
 * each. The count of the day lives with its receiver, and the friend rows of others only hold
 * copies of it, so whatever changes it has to refresh those copies.
 */
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

/// <summary>What one flower brings: closeness to both, and charm to the one who gets it.</summary>
public sealed class GiftWorthTpl : ITemplate<int>
{
    public int ID, Closeness, Charm;

    public int GetKey() => ID;
}

public sealed class GiftWorthData : TemplateDict<int, GiftWorthTpl>;

/// <summary>The player has given flowers.</summary>
public readonly record struct Giving(Player To, string Item, int Count);

/// <summary>What players are told about flowers.</summary>
enum GiftNotice { HadEnough = 160008, Given = 616201, NoFriend = 616203 }

public partial class Player // flowers
{
    const string FlowersGot = DataViewRecordNameDefine.ReceiveGift, FlowersGiven = DataViewRecordNameDefine.SendGift;

    /// <summary>How many of those that are counted it got, and on which day that was.</summary>
    const string GiftsToday = "GiftsToday", GiftDay = "GiftDay";

    // Columns of a friend
    const int CloseColumn = 10, GivenColumn = 13, GotColumn = 14, CloserTodayColumn = 20, GiftsTodayColumn = 22;

    const int HistoryCount = 2;
    const string LetterOfFlowers = "16202";

    // Id, name, how many, job and sex.
    [Schema]
    static void DeclareGifts(ServerSchema schema)
    {
        schema.KeepProperty(GiftsToday);
        schema.KeepProperty(GiftDay);
        schema.Remember(GiftsToday, GiftDay, "SumFlower", FlowersGot, FlowersGiven);
        foreach (var record in (ReadOnlySpan<string>)[FlowersGot, FlowersGiven])
            schema.AddRecord(record, OUTER_TYPE_STRING, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
    }

    [Entering]
    void PrepareGifts() => _ = (Record(FlowersGot), Record(FlowersGiven));

    /// <summary>After all friends are there.</summary>
    [Entering(20)]
    void CountGifts()
    {
        // A friend whom the world can't find counts as 0.
        var friends = Record(FriendsRecord);
        for (var row = 0; row < friends.GetRowCount(); row++)
            Set(friends, row, GiftsTodayColumn, World.PersonById(friends.GetRow(row)!.GetString(0, ""))?.GiftsOfToday ?? 0);
    }

    [NewDay]
    void ForgetGifts()
    {
        // Nobody has to reset the friends for this: once World.Today has moved on, their
        // GiftsOfToday reads 0 by itself.
        CountGifts();
        for (var row = Record(FriendsRecord).GetRowCount() - 1; row >= 0; row--)
            Set(Record(FriendsRecord), row, CloserTodayColumn, 0);
    }

    /// <summary>
    /// The number holds only together with its day. If 7 are left from yesterday, adding 3 reads 0,
    /// then stores 3 under today's date.
    /// </summary>
    int GiftsOfToday
    {
        get => Object.Int(GiftDay) == World.Today ? Object.Int(GiftsToday) : 0;
        set
        {
            Object.Set(GiftDay, World.Today);
            Object.Set(GiftsToday, value);
        }
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_FRIEND, FriendMsg.CS_FRIEND_SEND_GIFT)]
    void OnGive(ValueList args)
    {
        var (name, id, count) = (args.GetString(1, ""), args.GetInt32(2, 0), args.GetInt32(3, 0));
        // An unknown flower or a count below 1 is dropped without a word; the refusals below tell
        // the player why.
        if (World.Tables.Get<FriendGiftData>().GetTemplate(id, allowNull: true) is not { } gift || count <= 0)
            return;
        var other = World.Person(name);
        if (other is null || !IsFriend(other))
            Notify((int)GiftNotice.NoFriend);
        else if (GiftRules.Most(gift.ReceiveTime, other.GiftsOfToday, count) < count)
            Notify((int)GiftNotice.HadEnough);
        else if (!Take(id.ToString(), count))
            Notify(TooFewThings);
        else
            Give(other, gift, count);
    }

    void Give(Player other, FriendGift gift, int count)
    {
        // Nothing here handles a missing row, so each gift in FriendGiftData needs one in
        // GiftWorthData.
        var worth = World.Tables.Get<GiftWorthData>().GetTemplate(gift.id)!;
        // Flowers with a ReceiveTime of 0 don't use up the receiver's day.
        if (gift.ReceiveTime != 0)
            other.GiftsOfToday += count;
        other.Object.Add(Charm, worth.Charm * count);
        other.Object.Add("SumFlower", count);
        BringCloser(other, worth.Closeness * count, given: count, got: 0);
        other.BringCloser(this, worth.Closeness * count, given: 0, got: count);
        CountFlowers(FlowersGiven, other, count);
        other.CountFlowers(FlowersGot, this, count);
        // This has to follow the change of GiftsOfToday, or the rows would get the old count.
        foreach (var friend in World.Players.Where(player => player.HasClient).ToArray())
            if (friend.FriendRow(other.Uid) is >= 0 and var row)
            {
                friend.ShowFriend(row, other);
                Set(friend.Record(FriendsRecord), row, GiftsTodayColumn, other.GiftsOfToday);
            }
        // Scripted players get the notice even when they aren't online, and never a letter.
        if (other is { IsOnline: false } and not ScriptedPlayer)
            other.Post("Tib", LetterOfFlowers, $"{LetterOfFlowers},{other.Name},{Name},{count}");
        else
            other.Notify((int)GiftNotice.Given, new WideStr(Name), gift.id.ToString(), count);
        Did(new Giving(other, gift.id.ToString(), count));
    }

    void BringCloser(Player friend, int closeness, int given, int got)
    {
        if (FriendRow(friend.Uid) is not (>= 0 and var row))
            return;
        var (friends, most) = (Record(FriendsRecord), Constant("MaxFriendValue"));
        var before = friends.GetRow(row)!.GetInt32(CloseColumn, 0);
        // Closeness stops at the most: with 100 as the most, 95 before and 10 to add, only 5 are
        // added, and at 100 nothing. The closeness passed in must not be negative, since
        // Math.Clamp throws when its upper bound is below 0.
        var more = Math.Clamp(most - before, 0, closeness);
        // Flowers given and got are counted in full, even when closeness has reached its limit.
        foreach (var (column, amount) in (ReadOnlySpan<(int, int)>)[(CloseColumn, more), (CloserTodayColumn, more), (GivenColumn, given), (GotColumn, got)])
            Set(friends, row, column, friends.GetRow(row)!.GetInt32(column, 0) + amount);
    }

    void CountFlowers(string history, Player other, int count)
    {
        var flowers = Record(history);
        // There is one row for each person, found by id. Later gifts only raise its count; name,
        // job and sex stay as they were at the first.
        if (flowers.FindText(0, other.Uid) is >= 0 and var row)
            flowers.SetInt(row, HistoryCount, flowers.GetRow(row)!.GetInt32(HistoryCount, 0) + count);
        else
            flowers.AddRow(other.Uid, new WideStr(other.Name), count, other.Object.Int("Job"), other.Object.Int("Sex"));
    }
}
