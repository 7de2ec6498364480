/*
 * Checks the rules of marriage, first as plain functions and then on the panels of a running game.
 * The panel tests open a page with Open, feed it through the server's rows or the role's events,
 * and read the visible rows and titles. The last class checks how long a wedding party announced
 * by a server message still lasts.
 */
namespace Vela.Client.Tests.Features;

public class MarriageRulesTests
{
    /// <summary>For steps 0 to 5: "+" opens the page of the button, a number is the text that says why not, "-" is nothing.</summary>
    [TestCase("TiQinBtn", "+ + 160002 160002 160002 160002")]
    [TestCase("YuYueBtn", "160003 160003 + - - -")]
    [TestCase("YaoQingBtn", "160004 160004 160004 + - -")]
    [TestCase("JuBanBtn", "17889 17889 17889 17889 + -")]
    [TestCase("JiNianBtn", "+ + + + + +")]
    public void EachStepHasItsTime(string button, string expected) => Assert.That(string.Join(' ', Enumerable.Range(0, 6).Select(step => MarriedProcessPanel.Find(button, step) switch
    {
        { Panel.Length: > 0 } => "+",
        { Reason: not 0 and var reason } => reason.ToString(),
        _ => "-",
    })), Is.EqualTo(expected));

    /// <summary>
    /// FireworkPlace hands the callback the number of semicolons, 0 for one place and 2 for three,
    /// and uses the index it returns. A chosen place with only two numbers, such as 4,5, gives the
    /// zero vector.
    /// </summary>
    [TestCase("1,2,3", 0, 1, 2, 3)]
    [TestCase("1,2,3;4,5,6;7,8,9", 1, 4, 5, 6)]
    [TestCase("1,2,3;4,5;7,8,9", 1, 0, 0, 0)]
    public void FireworksBurstWhereTheListSays(string places, int chosen, float x, float y, float z) => Assert.That(CRoleObject.FireworkPlace(places, count =>
    {
        Assert.That(count, Is.EqualTo(places.Count(static letter => letter == ';')), "the last place is never used");
        return chosen;
    }), Is.EqualTo(new Vector3(x, y, z)));

    /// <summary>
    /// A state of 1 wins even behind an earlier 0, as in "3 0 1 0". Without a 1 the first 0 counts,
    /// and with neither, or with an empty list, the answer is 0.
    /// </summary>
    [TestCase("", 0)]
    [TestCase("3 2 0 0", 2)]
    [TestCase("3 0 1 0", 2)]
    [TestCase("3 3", 0)]
    public void HoursBeginWithTheFirstThatMatters(string states, int first) => Assert.That(ReservationPanel.FirstOf(
        [.. states.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static state => new ReservationParam { state = (APPOINTMENT_STATE)int.Parse(state) })]), Is.EqualTo(first));
}

public class MarriageTests : InWorldTests
{
    /// <summary>Those in sight.</summary>
    static List<ReservationItem> Hours
    {
        get
        {
            var hours = UIManager.GetPanelScript<ReservationPanel>()!.sceneObject.All<ReservationItem>();
            return hours;
        }
    }

    static T Open<T>(LoginGame game) where T : PanelLogic
    {
        UIManager.CreatePanel<T>();
        game.RunUntil(static () => UIManager.GetPanelScript<T>() is { isShowing: true });
        // Showing comes before being filled, so the rows get half a second before a caller reads
        // them.
        game.Run(.5);
        return UIManager.GetPanelScript<T>()!;
    }

    /// <summary>Rows are used again for other hours as the player scrolls.</summary>
    [Test]
    public void TheMarkedHourIsReservedAfterScrolling()
    {
        var marriage = new Marriage { One = ServerRole.Uid, Other = "Mira", Step = MessageDefine.MARRY_STEP.MARRY_STEP_YYHL };
        _game.Server.World.Rows<Marriage>().Add(marriage);
        var panel = Open<ReservationPanel>(_game);
        var list = panel.uiComBind!.Get<LoopList>("scrroll_Times")!;
        // The id is kept and not the row, because after scrolling the same row may stand for
        // another hour.
        var chosen = Hours[5].data!.id;
        Hours[5].data!.onClick!(Hours[5]);
        _game.Run(.2);
        Assert.That(Hours.Where(static hour => hour.IsSelect).Select(static hour => hour.data!.id), Is.EqualTo(new[] { chosen }));
        LoopScrollManager.GotoIndex(list, 60);
        _game.Run(.3);
        Assert.That(Hours.Count(static hour => hour.IsSelect), Is.Zero, "it is out of sight");
        panel.uiComBind.Get<Button>("btn_Reservation")!.onClick.Raise();
        // The server writes into the very object added above, so a filled Hour means that the
        // request has arrived.
        _game.RunUntil(() => marriage.Hour.Length > 0);
        Assert.That(marriage.Hour, Is.EqualTo(chosen));
    }

    [Test]
    public void InvitationsThatAreLeftAreCounted()
    {
        var panel = Open<IvttPanel>(_game);
        string Title() => panel.uiComBind!.Get<Text>("txt_Title")!.text;
        List<string> guests = ["Wilmot", "Corin"];
        Role.OnGuestInfoChange.ExecuteCalls([guests, 5, 0L]);
        Assert.That(Title(), Is.EqualTo("3 of 5 invitations left"));
        // The second call leaves out the limit, so the panel has to remember the 5: with three
        // guests, 5 - 3 = 2.
        guests.Add("Thea");
        Role.OnGuestInfoChange.ExecuteCalls([guests]);
        Assert.That(Title(), Is.EqualTo("2 of 5 invitations left"), "one more, and nobody says how many there are");
    }

    [Test]
    public void FriendsLookPaleWhileNoInvitationIsLeft()
    {
        // The level and the closeness provide a friend, so that the list has a first row to look
        // at.
        Do("level 19");
        Do($"closeness {_game.Server.World.Residents.First().Name} 1");
        var panel = Open<IvttPanel>(_game);
        // One guest is invited already, so a limit of 1 leaves nothing and the button turns pale.
        // Going back to 2 shows that it recovers.
        foreach (var invitations in (int[])[2, 1, 2])
        {
            Role.OnGuestInfoChange.ExecuteCalls([new List<string> { "Wilmot" }, invitations, 0L]);
            _game.Run(.3);
            var row = panel.uiComBind!.Get<LoopList>("scroll_Left")!.CellAt(0)!;
            Assert.That(row.Get<UICommonBind>()!.Get<Button>("btn_Apply")!.looksOff, Is.EqualTo(invitations == 1));
        }
    }
}

public class WeddingsElsewhereTests : OwnServerTests
{
    [Test]
    public void AWeddingMayBeToldLongBeforeItBegins()
    {
        const int ahead = 600, party = 900;
        // SecondsLeft runs to the end of the party and not to its beginning: 600 + 900 = 1500,
        // with two seconds of slack for the time that passes meanwhile.
        Say(CallbackDefine.SERVER_CUSTOMMSG_MARRY, 9, new WideStr("Thea"), new WideStr("Corin"), 1, (long)UtilTools.GetTotleSeconds() + ahead);
        Assert.That(Role.weddingPartyParam!.SecondsLeft, Is.InRange(ahead + party - 2, ahead + party));
    }
}
