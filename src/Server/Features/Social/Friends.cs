/*
 * Lets roles ask for friendship, agree, refuse, part and find each other, and keeps what each
 * one's client shows of its friends. A friendship is one row in each role's own record, so it can
 * be one-sided after one of them drops the other. A question is stored only with the asker, as an
 * id in its property; Ask and AgreeToFriend check it with WhyNoFriends and end in Befriend, which
 * writes both sides. ShowFriend copies a friend's present state into a row, and TellFriends does
 * that in the records of others when this role changes.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.CustomHeader;

namespace Vela.Server;

/// <summary>What players are told about friends, with the other one's name.</summary>
enum FriendNotice
{
    /// <summary>
    /// Notify casts these to int and sends them as notice numbers, so the values matter and not
    /// just the names.
    /// </summary>
    Asked = 100502,
    IsFriend = 100504,
    Unknown = 616101,
    Oneself = 616102,
    AlreadyFriend = 616103,
    OwnListFull = 616104,
    OtherListFull = 616105,
    NotAsked = 616106,
    NobodyFound = 616107,
    AskedThem = 616108,
    Unheard = 616109,
    HeardAgain = 616110,
}

public partial class Player // its friends
{
    const string FriendsRecord = DataViewRecordNameDefine.FriendMemRecordId, RecommendedRecord = DataViewRecordNameDefine.FriendRecommendRecordId;

    /// <summary>Ids of those who haven't answered yet whether they want to be friends.</summary>
    const string Asked = "FriendsAsked";

    // Columns of a friend
    const int OnlineColumn = 7, SeenColumn = 8, RelationColumn = 16;

    /// <summary>
    /// The answer of ScriptedPlayer at the end is bound to the same 4, written out as a number; the
    /// two have to stay alike.
    /// </summary>
    const int AsksForFriendship = 4, BecameFriend = 5; // what answers are about

    bool _isGreeted; // has heard who asked while it was away

    // What their clients' views say.
    [Schema]
    static void DeclareFriends(ServerSchema schema)
    {
        schema.KeepProperty(Asked);
        schema.Remember(Asked, FriendsRecord);
        // 25 columns. Befriend adds a whole row in this order, and ShowFriend writes some cells by
        // bare number, so a column put in between means changing both.
        schema.AddRecord(FriendsRecord, OUTER_TYPE_STRING, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_WIDESTR,
            OUTER_TYPE_DWORD, OUTER_TYPE_QWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD,
            OUTER_TYPE_DWORD, OUTER_TYPE_WIDESTR, OUTER_TYPE_QWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_STRING, OUTER_TYPE_STRING);
        schema.AddRecord(RecommendedRecord, OUTER_TYPE_STRING, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_WIDESTR,
            OUTER_TYPE_DWORD, OUTER_TYPE_STRING, OUTER_TYPE_DWORD);
    }

    /// <summary>The row of a friend, or -1.</summary>
    int FriendRow(string uid) => Record(FriendsRecord).FindText(0, uid);

    /// <summary>
    /// Looks at this role's list only. Both directions have to be asked to know whether the
    /// friendship is mutual.
    /// </summary>
    public bool IsFriend(Player other) => FriendRow(other.Uid) >= 0;

    // What it knows of them

    /// <summary>Friends may have changed, or answered, while it was away.</summary>
    [Entering(10)]
    void PrepareFriends()
    {
        Record(RecommendedRecord).Clear();
        // Befriend shortens AskedIds during the loop. That does no harm, as the getter splits the
        // text into a new array and the loop runs over that one. Whoever has this role as a friend
        // already needs no further answer.
        foreach (var uid in AskedIds)
            if (World.PersonById(uid) is { } other && other.IsFriend(this))
                Befriend(other);
        ShowFriends();
    }

    void ShowFriends()
    {
        var friends = Record(FriendsRecord);
        for (var row = 0; row < friends.GetRowCount(); row++)
        {
            // A friend who can't be found keeps the last known values, apart from being shown as
            // away.
            if (World.PersonById(friends.GetRow(row)!.GetString(0, "")) is { } friend)
                ShowFriend(row, friend);
            else
                Set(friends, row, OnlineColumn, 0); // nobody has been where that one lives yet
        }
    }

    /// <summary>Tells what changed of a friend. When one comes or goes, clients look at the first of these columns as the second changes.</summary>
    void ShowFriend(int row, Player friend)
    {
        const int sworn = (int)FriendRelation.FRIEND_RELATION_SWORN;
        var (friends, o) = (Record(FriendsRecord), friend.Object);
        // Column 0 is the id by which the row is found, so it stays; the other values of the
        // Introduction stand in the same order as the columns.
        foreach (var (column, value) in friend.Introduction.Index().Skip(1))
            Set(friends, row, column, value);
        Set(friends, row, 11, o.Int("SumFlower"));
        Set(friends, row, 12, o.Int(Charm));
        Set(friends, row, 15, friend.Team?.Id ?? 0);
        // RelationTo knows only one-sided and mutual friends, and would overwrite a sworn
        // friendship.
        if (friends.GetRow(row)!.GetInt32(RelationColumn, 0) != sworn)
            Set(friends, row, RelationColumn, (int)RelationTo(friend));
        Set(friends, row, 19, o.Int("VipLevel"));
        Set(friends, row, 21, new WideStr(o.Text("PersonalitySign")));
        Set(friends, row, 23, o.Text("HeadPhoto"));
        // Read before the cell is written. If the friend comes or goes and LastSeen is still 500
        // as in the cell, 501 is written, since Set would skip an equal value and the client would
        // miss the change. For a friend who stays online the cell isn't touched.
        var before = friends.GetRow(row)!.GetInt64(SeenColumn, 0);
        if (Set(friends, row, OnlineColumn, friend.IsOnline ? 1 : 0))
            Set(friends, row, SeenColumn, friend.LastSeen == before ? before + 1 : friend.LastSeen); // it must change
        else if (!friend.IsOnline)
            Set(friends, row, SeenColumn, friend.LastSeen);
    }

    /// <summary>Those whom nobody plays never forget a friend.</summary>
    FriendRelation RelationTo(Player friend) => friend is ScriptedPlayer || friend.IsFriend(this) ? FriendRelation.FRIEND_RELATION_DOUBLE : FriendRelation.FRIEND_RELATION_NOMAL;

    /// <summary>False when the cell has that value already, and nobody is told.</summary>
    static bool Set(GameTable record, int row, int column, object? value)
    {
        // The type of the value chooses the kind of cell, so a QWORD column needs a long, such as
        // 0L and not 0. Null ends in the exception too.
        var cells = record.GetRow(row)!;
        return value switch
        {
            int number => cells.GetInt32(column, 0) != number && record.SetInt(row, column, number),
            long number => cells.GetInt64(column, 0) != number && record.SetInt64(row, column, number),
            string text => cells.GetString(column, "") != text && record.SetString(row, column, text),
            WideStr text => cells.GetWideStr(column, "") != text.Content && record.SetWideStr(row, column, text.Content),
            _ => throw new ArgumentException($"a record can't hold {value}"),
        };
    }

    /// <summary>Its friends hear how it is: that it came, has gone, or what changed.</summary>
    [Leaving]
    internal void TellFriends()
    {
        // Searches the lists of the others, not its own, so it also reaches those whom this role
        // has dropped but who still keep it.
        foreach (var other in World.Players.Where(other => other.HasClient && other != this).ToArray())
            if (other.FriendRow(Uid) is >= 0 and var row)
                other.ShowFriend(row, this);
    }

    [Ready]
    void GreetFriends()
    {
        TellFriends();
        if (_isGreeted || !HasClient)
            return;
        // Friends are told at each call, but the open questions are sent only once for this
        // Player, and only if it has a client.
        _isGreeted = true;
        foreach (var other in WhoAsked())
            HearApplication(other);
    }

    [Deed]
    void ShowGrowthToFriends(Growth growth) => TellFriends();

    // Asking, and the answer

    string[] AskedIds
    {
        // Without RemoveEmptyEntries an empty property would give one empty id instead of none.
        get => Object.Text(Asked).Split(',', StringSplitOptions.RemoveEmptyEntries);
        set => Object.Set(Asked, string.Join(',', value));
    }

    /// <summary>
    /// Questions are stored with the askers, so everybody in World.People has to be searched, also
    /// those who are away.
    /// </summary>
    Player[] WhoAsked() => [.. World.People.Where(other => other.Object.Text(Asked).Split(',').Contains(Uid)).Select(static other => other.Player)];

    [Request(CLIENT_CUSTOMMSG_FRIEND, FriendMsg.CS_FRIEND_REQUEST_ADD_FRIEND)]
    void OnAddFriend(ValueList args) => AskToBeFriends(args.GetString(1, ""));

    [Request(CLIENT_CUSTOMMSG_FRIEND, FriendMsg.CS_FRIEND_ADD_FRIEND_BY_ONE_KEY)]
    void OnAddFriends(ValueList args)
    {
        const int most = 50;
        var isAny = false;
        // Argument 0 is skipped, so 1 to 50 are read. Unknown names and those with a reason
        // against them are passed over silently, and one notice at the end stands for all.
        for (var i = 1; i < Math.Min(args.GetCount(), most + 1); i++)
            if (World.Person(args.GetString(i, "")) is { } other && WhyNoFriends(other) is null)
            {
                Ask(other);
                isAny = true;
            }
        Notify(isAny ? FriendNotice.AskedThem : FriendNotice.NobodyFound, "");
    }

    void AskToBeFriends(string name)
    {
        var other = World.Person(name);
        // A null other gives Unknown, so behind this branch it can't be null. When Ask returns
        // true, Befriend has sent its own notices and nothing is added here.
        if (WhyNoFriends(other) is { } reason)
            Notify(reason, name);
        else if (!Ask(other!))
            Notify(FriendNotice.Asked, name);
    }

    /// <summary>True when the other one had asked already: then they are friends.</summary>
    bool Ask(Player other)
    {
        // If A has asked B and B now asks A, the second question counts as the answer.
        if (other.AskedIds.Contains(Uid))
        {
            Befriend(other);
            return true;
        }
        // A repeated question is neither stored nor sent again, yet the result is false as for a
        // new one, so the asker gets the same notice.
        if (!AskedIds.Contains(other.Uid))
        {
            AskedIds = [.. AskedIds, other.Uid];
            other.HearApplication(this);
        }
        return false;
    }

    /// <summary>
    /// The order matters: null has to go first, as the rest uses other. A full list only counts on
    /// the side that would get a new row. With a full list that already holds the other one, a
    /// one-sided friendship can still become mutual.
    /// </summary>
    FriendNotice? WhyNoFriends(Player? other) =>
        other is null ? FriendNotice.Unknown
        : other.Uid == Uid ? FriendNotice.Oneself
        : IsFriend(other) && other.IsFriend(this) ? FriendNotice.AlreadyFriend
        : !IsFriend(other) && Record(FriendsRecord).GetRowCount() >= Constant("FriendListMax") ? FriendNotice.OwnListFull
        : !other.IsFriend(this) && other.Record(FriendsRecord).GetRowCount() >= Constant("FriendListMax") ? FriendNotice.OtherListFull
        : null;

    /// <summary>Somebody wants to be a friend. From those on the black list it hears nothing.</summary>
    void HearApplication(Player by)
    {
        // The asker learns nothing of being blocked. ScriptedPlayer reads the time as a long and
        // the id right behind it, so these two must keep their places.
        if (Hears(by))
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_FRIEND, AsksForFriendship, World.Milliseconds / 1000, by.Uid, by.Name, by.Level, by.Object.Int("Job"), by.Object.Int("Sex"),
                by.Object.Int("BattleAbility"), by.Object.Text("HeadPhoto"), 0, by.Object.Int("VipLevel"), new WideStr(by.Object.Text("GuildName")), 0, "");
    }

    [Request(CLIENT_CUSTOMMSG_FRIEND, FriendMsg.CS_FRIEND_CONFIRM_ADD_FRIEND)]
    void OnAgree(ValueList args) => AgreeToFriend(args.GetString(1, ""));

    internal void AgreeToFriend(string uid)
    {
        // Without such a person, the id itself stands in the notice where the name would be.
        if (World.PersonById(uid) is not { } asker || !asker.AskedIds.Contains(Uid) && asker is not ScriptedPlayer) // those remember nothing from one evening to the next
            Notify(FriendNotice.NotAsked, World.PersonById(uid)?.Name ?? uid);
        else if (WhyNoFriends(asker) is { } reason)
            Notify(reason, asker.Name);
        else
        {
            Befriend(asker);
            asker.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_FRIEND, BecameFriend, Uid, new WideStr(Name));
        }
    }

    [Request(CLIENT_CUSTOMMSG_FRIEND, FriendMsg.CS_FRIEND_CONFIRM_ALL_APPLY)]
    void OnAgreeToAll(ValueList args)
    {
        // WhoAsked returns a finished array, so it doesn't matter that agreeing changes the lists
        // of questions. Once the own list is full, each further asker brings a refusal.
        foreach (var asker in WhoAsked())
            AgreeToFriend(asker.Uid);
    }

    [Request(CLIENT_CUSTOMMSG_FRIEND, FriendMsg.CS_FRIEND_DELETE_APPLY)]
    void OnRefuse(ValueList args)
    {
        if (World.PersonById(args.GetString(1, "")) is not { } asker)
            return;
        // The question is taken from the asker's list, who gets no message about it from here.
        asker.Forget(this);
    }

    /// <summary>Its question is answered.</summary>
    void Forget(Player asked) => AskedIds = [.. AskedIds.Where(uid => uid != asked.Uid)];

    void Befriend(Player other)
    {
        // Runs once from each side, so questions in both directions and entries on both black
        // lists go.
        foreach (var (one, friend) in new[] { (this, other), (other, this) })
        {
            one.Forget(friend);
            one.ListenTo(one.Record(BlackListRecord).FindText(0, friend.Uid));
            // A row left from a one-sided friendship is kept as it is. Where one is missing, the
            // closeness comes from the friend's row, if that was kept.
            if (!one.IsFriend(friend))
            {
                var row = one.Record(FriendsRecord).AddRow([.. friend.Introduction, friend.IsOnline ? 1 : 0, friend.LastSeen, 0, 0, 0, 0, 0, 0, 0, 0, new WideStr(""), 0L, 0, 0, new WideStr(""), 0, "", ""]);
                if (friend.FriendRow(one.Uid) is >= 0 and var kept)
                    Set(one.Record(FriendsRecord), row, CloseColumn, friend.Record(FriendsRecord).GetRow(kept)!.GetInt32(CloseColumn, 0)); // as close as before
            }
            one.Notify(FriendNotice.IsFriend, friend.Name);
            one.Did(new Trying("friend"));
        }
        // Only now do both rows exist. Within the loop, RelationTo could still find the friendship
        // one-sided.
        ShowFriend(FriendRow(other.Uid), other);
        other.ShowFriend(other.FriendRow(Uid), this);
    }

    void Notify(FriendNotice notice, string name) => Notify((int)notice, new WideStr(name));

    [Request(CLIENT_CUSTOMMSG_FRIEND, FriendMsg.CS_FRIEND_REQUEST_DELETE_FRIEND)]
    void OnDropFriend(ValueList args) => DropFriend(FindName(Record(FriendsRecord), args.GetString(1, "")));

    /// <summary>The other one keeps the role as a friend, but can't write to it any more.</summary>
    void DropFriend(int row)
    {
        if (row < 0 || KeepsFriend(Record(FriendsRecord).GetRow(row)!.GetString(0, "")))
            return;
        // Fetched before the row is deleted, as the id is read from it.
        var other = World.PersonById(Record(FriendsRecord).GetRow(row)!.GetString(0, ""));
        Record(FriendsRecord).DeleteRow(row);
        // A ScriptedPlayer loses its row as well. Anybody else keeps it, and ShowFriend turns the
        // relation from mutual to one-sided unless it was sworn.
        if (other is ScriptedPlayer && other.FriendRow(Uid) is >= 0 and var mine)
            other.Record(FriendsRecord).DeleteRow(mine);
        else if (other?.FriendRow(Uid) is >= 0 and var its)
            other.ShowFriend(its, this);
    }

    // Finding some

    /// <summary>Those whose names have these letters or, without any, some who might suit the role.</summary>
    [Request(CLIENT_CUSTOMMSG_FRIEND, FriendMsg.CS_FRIEND_REFRESH_FRIEND_RMD)]
    void OnFindFriends(ValueList args)
    {
        const int mostFound = 30, proposals = 10;
        var (sex, letters, record) = (args.GetInt32(1, 0), args.GetString(2, ""), Record(RecommendedRecord));
        // A search by letters leaves out only the role itself, so friends can be found too;
        // proposals also leave out friends and those on the black list. Sex 0 stands for either.
        HashSet<string> unwanted = letters.Length > 0 ? [Uid] : [Uid, .. Ids(FriendsRecord), .. Ids(BlackListRecord)];
        var suitable = World.People.Where(other => (sex == 0 || other.Object.Int("Sex") == sex) && !unwanted.Contains(other.Uid));
        // Shorter names come first: for "an", "Ana" stands before "Joanna". Proposals are drawn at
        // random and only then sorted by who is online; sorting first would favour those.
        Profile[] found = letters.Length > 0
            ? [.. suitable.Where(other => other.Name.Contains(letters, StringComparison.OrdinalIgnoreCase)).OrderBy(static other => other.Name.Length).Take(mostFound)]
            : [.. suitable.OrderBy(_ => World.Random.Next()).Take(proposals).OrderByDescending(static other => other.IsOnline)];
        record.Clear();
        foreach (var other in found)
            record.AddRow([.. other.Introduction, other.Object.Int("VipLevel"), other.Object.Text("HeadPhoto"), 0]);
        if (found.Length == 0)
            Notify(FriendNotice.NobodyFound, letters);
    }

    /// <summary>Of those in a record.</summary>
    IEnumerable<string> Ids(string record) => Enumerable.Range(0, Record(record).GetRowCount()).Select(row => Record(record).GetRow(row)!.GetString(0, ""));

    // What it says of itself

    [Request(CLIENT_CUSTOMMSG_FRIEND, FriendMsg.CS_FRIEND_CHANGE_PERSONALITY_SIGN)]
    void OnChangeSign(ValueList args)
    {
        const int longest = 60;
        // Line breaks become blanks before the cut, so a text of 75 characters without any keeps
        // its first 60.
        var sign = args.GetString(1, "").ReplaceLineEndings(" ");
        Object.SetWide("PersonalitySign", sign[..Math.Min(sign.Length, longest)]);
        TellFriends();
    }

    /// <summary>Somebody who is near, or a name, asks to be a friend.</summary>
    [Command("apply [NAME]")]
    void ApplyByLine(string name = "")
    {
        // Without a name, the first player who isn't a friend yet is taken; if there is none, the
        // command fails with the exception.
        var other = (name.Length > 0 ? World.Person(name) : World.Players.FirstOrDefault(other => other != this && !IsFriend(other))) ?? throw new ArgumentException($"there is no {name}");
        other.AskToBeFriends(Name);
    }
}

public sealed partial class ScriptedPlayer // is glad of any friend
{
    /// <summary>Those who are away look in later.</summary>
    [ScriptedAnswer(CallbackDefine.SERVER_CUSTOMMSG_FRIEND, 4)]
    void Befriend(Args arguments)
    {
        const double quick = 1.5, late = 25;
        // The random factor lies between 1 and 2, which makes 1.5 to 3 seconds when online and 25
        // to 50 when away. Only the id is kept for later, and AgreeToFriend checks everything anew
        // when the time comes.
        if (arguments is [_, long, string uid, ..])
            World.After((IsOnline ? quick : late) * (1 + World.Random.NextDouble()), () => AgreeToFriend(uid));
    }
}
