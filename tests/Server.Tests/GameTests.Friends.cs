/*
 * Checks friendships, requests, searches and supervision between clients, above all when one of
 * them is away. Ask sends a friend message, Run lets the server handle it, and the outcome is read
 * from the client's own copy of its friend list through FriendOf or from its message queue through
 * Notices. Disposing a client and calling Play again stands for leaving and coming back. Reading
 * the queue empties it, so tests often call Notices beforehand just to clear it.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // friends, and what is known of those who are away
{
    static void Ask(TestClient client, FriendMsg what, params Args arguments) => client.Send(CustomHeader.CLIENT_CUSTOMMSG_FRIEND, [(int)what, .. arguments]);

    /// <summary>How a client sees a friend: whether the friend is there, and the relation. Nothing for no friend.</summary>
    static (int Online, int Relation)? FriendOf(TestClient client, string name)
    {
        var friends = client.Me.GetTable("friend_rec")!;
        // Column 1 is the name, 7 the presence and 16 the relation. The cast to a nullable tuple
        // makes a missing friend null rather than (0, 0), and SingleOrDefault throws if the name
        // is listed twice.
        return Enumerable.Range(0, friends.GetRowCount()).Select(row => friends.GetRow(row)!).Where(row => row.GetWideStr(1, "") == name)
            .Select(static row => ((int, int)?)(row.GetInt32(7, -1), row.GetInt32(16, -1))).SingleOrDefault();
    }

    /// <summary>
    /// Returns the number that follows the SYSINFO mark. Messages of other kinds waiting in the
    /// queue are dropped along with it, so look for those first.
    /// </summary>
    static int[] Notices(TestClient client) => [.. client.TakeCustoms().Where(static line => line[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_SYSINFO).Select(static line => (int)line[1]!)];

    [Test]
    public void AFriendshipOutlastsWhoeverIsAway()
    {
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        ben.Dispose();
        Run();
        Ask(ann, FriendMsg.CS_FRIEND_REQUEST_ADD_FRIEND, new WideStr("Ben"), 0);
        Run();
        Assert.That(FriendOf(ann, "Ben"), Is.Null, "he hasn't answered");

        ben = Play("Ben");
        Run(.5f);
        // The request waited for Ben and reaches him as message 4 after his login. Its field 3
        // tells who asked and goes back unchanged in the confirmation.
        var question = ben.TakeCustoms().Single(static line => line is [(int)CallbackDefine.SERVER_CUSTOMMSG_FRIEND, 4, ..]);
        ann.Dispose();
        Run();
        Ask(ben, FriendMsg.CS_FRIEND_CONFIRM_ADD_FRIEND, question[3], 0);
        Run();
        // Ann is away (0), yet the friendship already holds (1).
        Assert.That(FriendOf(ben, "Ann"), Is.EqualTo((0, 1)));

        ann = Play("Ann");
        Run(.5f);
        Assert.That((FriendOf(ann, "Ben"), FriendOf(ben, "Ann")), Is.EqualTo(((1, 1), (1, 1))));
        Ask(ben, FriendMsg.CS_FRIEND_REQUEST_DELETE_FRIEND, new WideStr("Ann"));
        Run();
        Assert.That((FriendOf(ann, "Ben"), FriendOf(ben, "Ann")), Is.EqualTo(((1, 0), ((int, int)?)null)), "she still calls him a friend");
    }

    [Test]
    public void WhoeverIsRefusedWhileAwayDoesNotAskAgain()
    {
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        Ask(ann, FriendMsg.CS_FRIEND_REQUEST_ADD_FRIEND, new WideStr("Ben"), 0);
        Run();
        ann.Dispose();
        Run();
        // Ann's player has left, so her Uid comes from the world's record of persons.
        Ask(ben, FriendMsg.CS_FRIEND_DELETE_APPLY, Find("Ben").World.Person("Ann")!.Uid);
        Run();
        Play("Ann");
        // Ben logs in afresh because that is when a waiting request would be delivered, as in the
        // test above.
        ben.Dispose();
        Run();
        ben = Play("Ben");
        Run(.5f);
        Assert.That(ben.TakeCustoms().Any(static line => line is [(int)CallbackDefine.SERVER_CUSTOMMSG_FRIEND, 4, ..]), Is.False);
    }

    [TestCase("Nobody", 616101)]
    [TestCase("Ann", 616102)]
    [TestCase("Ben", 616104)]
    public void WhoeverCannotBeAFriendIsTold(string name, int notice)
    {
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        var friends = Find("Ann").Record("friend_rec");
        // Fills Ann's list with 50 entries, so that even Ben is refused, with 616104. An unknown
        // name and her own still get their own notices, although the list is full for them too.
        for (var i = 0; i < 50; i++)
        {
            friends.InsertRow(i);
            friends.SetString(i, 0, $"old{i}");
        }
        Run();
        Notices(ann);
        Ask(ann, FriendMsg.CS_FRIEND_REQUEST_ADD_FRIEND, new WideStr(name), 0);
        Run();
        Assert.That((Notices(ann), Notices(ben)), Is.EqualTo(((int[])[notice], (int[])[])));
    }

    [Test]
    public void WhoeverBecomesAFriendIsHeardAgain()
    {
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        Run();
        Ask(ben, FriendMsg.CS_FRIEND_REQUEST_ADD_FRIEND, new WideStr("Ann"), 0);
        Ask(ann, FriendMsg.CS_FRIEND_ADD_BLACKLIST, new WideStr("Ben"));
        Run();
        // Ben's request is still open, so asking him in return makes the friendship at once,
        // without a confirmation, and also takes him off her blacklist.
        Ask(ann, FriendMsg.CS_FRIEND_REQUEST_ADD_FRIEND, new WideStr("Ben"), 0);
        Run();
        Assert.That((FriendOf(ann, "Ben"), ann.Me.GetTable("blacklist_rec")!.GetRowCount()), Is.EqualTo((((int, int)?)(1, 1), 0)));
    }

    [Test]
    public void SeveralAreAskedInOneGo()
    {
        var (ann, ben, cid) = (Play("Ann"), Play("Ben"), Play("Cid"));
        Run();
        Notices(ann);
        Ask(ann, FriendMsg.CS_FRIEND_ADD_FRIEND_BY_ONE_KEY, new WideStr("Ben"), new WideStr("Ann"), new WideStr("Nobody"), new WideStr("Cid"));
        Run();
        static bool IsAsked(TestClient client) => client.TakeCustoms().Any(static line => line is [(int)CallbackDefine.SERVER_CUSTOMMSG_FRIEND, 4, ..]);
        // One 616108 answers for the whole batch: her own name and the unknown one are passed over
        // without a notice.
        Assert.That((Notices(ann), IsAsked(ben), IsAsked(cid)), Is.EqualTo(((int[])[616108], true, true)));
    }

    [Test]
    public void ASearchFindsThoseWhoAreAway()
    {
        var (ann, resident) = (Play("Ann"), _server.World.Residents.First());
        Play("Ben").Dispose();
        Run();
        ann.TakeCustoms();
        // Sends one query and returns its reply without the leading message number. Single throws
        // unless exactly one reply came. Index 0 then holds the result and index 1 how many people
        // were found.
        object?[] Answer(params Args question)
        {
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_QUERY_DATA, question);
            Run();
            return ann.TakeCustoms().Single(static line => line[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_QUERY_DATA_RSP)[1..];
        }
        const int byName = 0, byId = 1, all = 0, basic = 1, failed = 1, perRow = 9, perWholeRow = 14, head = 3;
        var known = Answer(byName, basic, new WideStr(resident.Name), new WideStr("Ben"), new WideStr("Nobody"));
        // Two of the three names are known, which makes 3 + 2 * 9 = 21 fields, with the names at 4
        // and 13.
        Assert.That((known[1], known.Length, known[head + 1], known[head + perRow + 1]), Is.EqualTo((2, head + 2 * perRow, resident.Name, "Ben")));
        var whole = Answer(byId, all, resident.Uid);
        // One whole row makes 3 + 14 = 17 fields and ends with the battle ability. The failed
        // query below returns nothing but its result code.
        Assert.That((whole[1], whole.Length, whole[^1]), Is.EqualTo((1, head + perWholeRow, resident.Object.Int("BattleAbility"))));
        Assert.That(Answer(byId, basic, "0"), Is.EqualTo(new object[] { failed }));
    }

    const int Silence = 0, LockOut = 1, Begins = 0, Ends = 1, ADay = 86400;

    /// <summary>
    /// Rights are no scale: 1 may silence but not lock out, 2 may lock out but not silence, and the
    /// next test uses 3 for both. 616111 is the refusal.
    /// </summary>
    [TestCase(0, Silence, 616111)]
    [TestCase(2, Silence, 616111)]
    [TestCase(1, LockOut, 616111)]
    [TestCase(1, Silence, 616112)]
    [TestCase(2, LockOut, 616114)]
    public void OnlyWhoeverHasTheRightKeepsOrder(int rights, int what, int notice)
    {
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        Find("Ann").Object.Set("SuperviseLevel", rights);
        Run();
        Notices(ann);
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_GM_OPER, what, Begins, new WideStr("Ben"), ADay);
        Run(1.5f);
        Assert.That(Notices(ann), Is.EqualTo((int[])[notice]));
        ann.TakeCustoms();
        ben.Send(CustomHeader.CLIENT_CUSTOMMSG_CHAT, (int)ChatType.Private, 0, new WideStr("Hello?"), new WideStr("Ann"));
        Run();
        var isHeard = ann.TakeCustoms().Any(static line => line[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_SPEECH);
        // Ben's private message gets through only where the order was refused; a silence and a
        // lock both keep it from Ann.
        Assert.That(isHeard, Is.EqualTo(notice == 616111));
    }

    [Test]
    public void ALockHoldsForThoseWhoAreAwayUntilItIsLifted()
    {
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        ben.Dispose();
        Find("Ann").Object.Set("SuperviseLevel", 3);
        Run();
        void Supervise(int what, int state) => ann.Send(CustomHeader.CLIENT_CUSTOMMSG_GM_OPER, what, state, new WideStr("Ben"), ADay);
        Supervise(Silence, Begins);
        Supervise(LockOut, Begins);
        Run();
        Assert.That(LogIn("Ben").Error, Is.EqualTo(51003));
        // Lifts the lock alone. The silence was also laid on Ben in his absence, and it must still
        // be there when he returns, so his chat is answered with 616116.
        Supervise(LockOut, Ends);
        Run();
        ben = Play("Ben");
        Run();
        Notices(ben);
        ben.Send(CustomHeader.CLIENT_CUSTOMMSG_CHAT, (int)ChatType.Scene, 0, new WideStr("I'm back!"));
        Run();
        Assert.That(Notices(ben), Is.EqualTo((int[])[616116]), "he is still silent");
    }
}
