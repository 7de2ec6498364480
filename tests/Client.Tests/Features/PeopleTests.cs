/*
 * Checks what the client keeps about other players: search results that stay good for a minute, a
 * view put together from pages, written attributes, friends who come and go, and the stored list
 * of hidden names. The search and friend tests collect callbacks while the game runs, so an answer
 * too many fails them just as a missing one does. The view test feeds messages built by Page
 * straight into ThirdRoleBaseInfo, without asking the server.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>What the client knows of other players.</summary>
public class PeopleTests : InWorldTests
{
    [Test]
    public void AWellKnownNameIsAskedForOnceAMinute()
    {
        const QUERY_DATA_TYPE basic = QUERY_DATA_TYPE.QUERY_DATA_TYPE_BASE;
        var residents = _game.Server.World.Residents.Select(static player => player.Name).ToArray();
        var answers = 0;
        Role.searchInfoDelegate.AppendCalls(_ => answers++);
        // Sets the count to zero, asks, and lets the game run so that the answer can come in. The
        // result therefore holds only what arrived in that span.
        int After(Action ask, float seconds = 1)
        {
            answers = 0;
            ask();
            _game.Run(seconds);
            return answers;
        }
        Assert.That(After(() => MessageHandler.OnLogicSearchPlayer(residents[..2], basic)), Is.EqualTo(1), "one answer for both");
        Assert.That(After(() => MessageHandler.OnLogicSearchPlayer(residents[0], basic)), Is.Zero);
        // With bNow the question goes out although the name is still fresh from the first one.
        Assert.That(After(() => MessageHandler.OnLogicSearchPlayer(residents[0], basic, bNow: true)), Is.EqualTo(1));
        Assert.That(After(() => MessageHandler.OnLogicSearchPlayer(residents[..3], basic)), Is.EqualTo(1), "the third is new");
        // These 61 seconds do two things: they show that no answer comes unasked, and they make
        // what is known older than a minute, so the next question goes out again.
        Assert.That(After(static () => { }, seconds: 61), Is.Zero);
        Assert.That(After(() => MessageHandler.OnLogicSearchPlayer(residents[0], basic)), Is.EqualTo(1));
        // The name leads to an id in one dictionary, and the id to the entry in the other, so both
        // must have been filled.
        Assert.That(Role.searchPlayerInfoDicWithUID[Role.searchPlayerInfoDic[residents[0]].id].online, Is.Zero);
    }

    static ValueList Page(int pages, int page, params Args cells)
    {
        var list = ValueList.Get();
        // A page begins with 9, the number of pages and its own index counted from 0; the cells
        // follow.
        foreach (var cell in new object?[] { 9, pages, page }.Concat(cells))
            list.AddBoxed(cell);
        return list;
    }

    [Test]
    public void AViewIsWholeOnceAllPagesCameInTheirOrder()
    {
        const string sword = "11010001", ruby = "300101";
        const string refined = """[{"close":1,"index":1,"lock":0,"name":"AttackAdd","value":12,"color":2}]""";
        // The properties run on over the end of a page: Block stands on page 1, after those of
        // page 0. Unheard stands between it and the equipment and must not upset what is read
        // after it.
        ValueList[] pages =
        [
            Page(3, 0, 0, 0, 0, 5, 2, "Name", new WideStr("Cay"), "Job", 23, "MaxHP", 900L),
            Page(3, 1, "Block", 1550, "Unheard", 1, 0, 2, 6, sword, 0, "", 2, 6, $"{ruby},-1,0,{ruby}", "", 0, "", 0, 0, ""),
            Page(3, 2, 0, 2, 2, 1, refined, 99, refined, 0, 1, 7, 1, 1, 2, 3, 4, 5, 6),
        ];
        var (info, shown) = (new ThirdRoleBaseInfo(), 0);
        // Page 2 comes while page 1 is missing, and page 0 comes twice. After page 1 only page 2
        // is outstanding, so the view is finished, and told once, when that is sent again.
        foreach (var page in (ReadOnlySpan<int>)[0, 2, 0, 1])
            info.UpdataInfo(pages[page], () => shown++);
        Assert.That((info.bFinish, shown), Is.EqualTo((false, 0)), "the last one came too early");
        info.UpdataInfo(pages[2], () => shown++);

        var (who, piece) = (info.mRoleInfo, info.mRoleEquipments[0]);
        // Job 23 is expected to come out as job 3 with rebirth level 2.
        Assert.That((shown, who.PropName, who.PropJob, who.PropRebirthLevel, who.PropMaxHP, who.PropBlock), Is.EqualTo((1, "Cay", 3, 2, 900L, 1550)));
        Assert.That((piece.itemInfo?.strID, ((EquipItemInfo)piece.itemInfo!).star, piece.strenLv, info.mRoleEquipments[1].itemInfo), Is.EqualTo((sword, 2, 6, (ItemInfo?)null)));
        // In the list of gems -1 becomes an empty name, while 0 stays as it is, so the four gems
        // keep their places.
        Assert.That(piece.gemList, Is.EqualTo(new[] { ruby, "", "0", ruby }));
        // The value 12 and the color 2 are kept as one number, 122.
        Assert.That(piece.refineDic, Is.EqualTo(new Dictionary<string, int> { ["AttackAdd"] = 122 }));
        Assert.That(piece.mindList, Is.EqualTo(new[] { 1, 2, 3, 4, 5, 6 }));
    }

    /// <summary>
    /// Most kinds take 1550 as hundredths of a percent, 15.5%. AddHurtRate drops the fraction,
    /// Block writes two decimals, AttackPower counts on from 100%, and FinalAdd is written as the
    /// plain number.
    /// </summary>
    [ChangesNothing]
    [TestCase("AddHurtRate", "15%")]
    [TestCase("Crit", "15.5%")]
    [TestCase("Block", "15.50%")]
    [TestCase("AttackPower", "115.5%")]
    [TestCase("FinalAdd", "1550")]
    public void AttributesAreWrittenAsTheirKindIs(string name, string written) => Assert.That(RoleValue.Find(name)!.Write(1550), Is.EqualTo(written));

    [Test]
    public void ThePlayerHearsWhenAFriendComesAndGoes()
    {
        var name = _game.Server.World.Residents.First().Name;
        var told = new List<int>();
        Role.friendRecord.OnlineChange.AppendCalls(args => told.Add(((FriendRecordItem)args![0]!).online));
        void Line(string line)
        {
            Do(line);
        }
        Line($"come {name}");
        MessageHandler.OnLogicAddFriend(name);
        _game.RunUntil(() => Role.IsInFriendList(name));
        _game.Run(.5f);
        // The friend was there before being added, and that isn't told as a coming, so the list is
        // still empty. Going then adds 0 and coming adds 1.
        Assert.That((Role.friendRecord.TryGetMyFriend(name)!.relation, told), Is.EqualTo((1, new List<int>())));
        Line($"go {name}");
        Line($"come {name}");
        Assert.That(told, Is.EqualTo(new[] { 0, 1 }));
    }

    /// <summary>
    /// The text holds threes of name, model and number. An unfinished three is dropped, a number
    /// that can't be read becomes 0, the first entry of a name wins over a later one, and %21 is
    /// read as an exclamation mark.
    /// </summary>
    [TestCase("A,m1,2,B,m2", "A m1 2")]
    [TestCase("A,m1,x", "A m1 0")]
    [TestCase("A,m1,2,A,m3,1,B%21,m2,0", "A m1 2;B! m2 0")]
    [TestCase("", "")]
    public void HiddenNamesAreReadAsTheyWereKept(string kept, string read)
    {
        static string All() => string.Join(';', BlackNameInfo.mAllStrDataList.Values.Select(static entry => $"{entry.name} {entry.modelId} {entry.ination}"));
        Preferences.SetText(BlackNameInfo.sBlackname_PlayerPrefs, kept);
        BlackNameInfo.GetDataFromPlayerPerfers();
        Assert.That(All(), Is.EqualTo(read));
        // Saving and reading once more must give the same list, so the names have to be escaped
        // again on writing. The list is static, and a read must replace what was in it, or one
        // case would show up in the next.
        BlackNameInfo.SaveBlackData();
        BlackNameInfo.GetDataFromPlayerPerfers();
        Assert.That(All(), Is.EqualTo(read));
    }
}
