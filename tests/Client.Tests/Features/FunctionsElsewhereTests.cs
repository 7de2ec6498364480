/*
 * Tests that a way into the game opens with its function, whichever table links the two. OpenBy
 * prepares that link on either side, and the tests then check activities, offers in panels, marks
 * on examiners, buttons and news of weddings before and after Open. Tell changes the state of the
 * server's role, while Say sends the client a bare message, so a test can have a message arrive
 * without the record behind it.
 */
using Vela.Server.Protocol;
using static Vela.Client.CRoleObject;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Functions that open beside another server, whose tables say in one of two places what opens a way.</summary>
public class FunctionsElsewhereTests : OwnServerTests
{
    /// <param name="named">The function that the way itself names, if any.</param>
    /// <param name="leads">The way that the function names.</param>
    void OpenBy(string way, AFMFunction function, bool named, string leads)
    {
        // Leaves a single function in the table, with a Value of 12 and the way it leads to. The
        // second link is the way's own ActivateFunction, where 0 names none. With named false and
        // leads empty, nothing ties the way to a function.
        Replace<ActivateFunctionData>($$"""[["FuncType","Type","Value","FuncRes"],[{{(int)function}},0,12,"{{leads}}"]]""");
        var row = TemplateManager.GetTemplateData<FuncRecData>()!.GetTemplate(way)!;
        Alter(row.ActivateFunction, named ? (short)function : (short)0, to => row.ActivateFunction = to);
    }

    [TestCase(true)]
    [TestCase(false)]
    public void AnActivityComesSoonUntilItsFunctionIsOpen(bool named)
    {
        const int exam = 20005;
        OpenBy("43", AFMFunction.AFM_EXAM_ANSWER_FIRST, named, leads: "43");
        // Well above the 12 of the function's row, so it is not a lack of level that keeps the
        // activity waiting.
        Tell(() => ServerRole.Object.Set("Level", 30));
        Tell(() => Record(ActivityRecord).AddRow(exam, 0, 0, 0, 0));
        (ActivityRules.ActivityType, bool) Stands()
        {
            var all = Role.activityRecordData;
            Assert.That(all.GetActivityItemByID(exam, out var item));
            // Single also checks that the activity stands in exactly one of the lists: it would
            // throw if Open left it under "soon" while adding it to the daily ones.
            return (Enum.GetValues<ActivityRules.ActivityType>().Single(type => all.GetActivityListByType(type).Contains(item)), Role.CheckActivity(item.activityInfo!, bShowTip: false));
        }
        Assert.That(Stands(), Is.EqualTo((ActivityRules.ActivityType.EVENT_SOON, false)));
        Open(AFMFunction.AFM_EXAM_ANSWER_FIRST);
        Assert.That(Stands(), Is.EqualTo((ActivityRules.ActivityType.EVENT_DAILY, true)));
    }

    /// <summary>One server writes the rows of the new day, another one takes them away.</summary>
    [TestCase(true)]
    [TestCase(false)]
    public void AtMidnightThePageAboutAnActivityLetsThePlayerJoinAgain(bool hasRows)
    {
        const int exam = 20005;
        var day = Record(ActivityRecord);
        Tell(() => ServerRole.Object.Set("Level", 30));
        Open(AFMFunction.AFM_EXAM_ANSWER_FIRST);
        // With this 1 in the row, the button to join looks off. The page is opened in that state
        // and stays open over midnight.
        Tell(() => day.AddRow(exam, 1, 0, 0, 0));
        Assert.That(Role.activityRecordData.GetActivityItemByID(exam, out var item));
        var join = Show<EventIntroductionPanel>(ActivityParam.Of(item)!).uiComBind!.Get<Button>("btn_Join")!;
        // Read now, because the same button changes later; the final check needs both values.
        var before = join.looksOff;
        Tell(() =>
        {
            // Clearing and writing happen in one step, as a server that renews the day would do
            // it. In the other case no row is left, which must count as not yet joined.
            day.Clear();
            if (hasRows)
                day.AddRow(exam, 0, 0, 0, 0);
        });
        _game.Run(1);
        Assert.That((before, join.looksOff), Is.EqualTo((true, false)));
    }

    /// <summary>Here it is one for members of a guild.</summary>
    [TestCase(true, "")]
    [TestCase(false, "5")]
    public void AWayIsOfferedOnceItsFunctionIsOpen(bool named, string leads)
    {
        const string toTasks = "5", ribbon = "211511";
        OpenBy(toTasks, AFMFunction.AFM_GUILD_FUNCTION, named, leads);
        // Shows the panel anew at each call, so the row reflects the function's present state and
        // not that of the first look.
        UICommonBind ToItem() => Show<ItemTipsPanel>(UtilsItem.GetItemInfo(ribbon, 0)).uiComBind!.Get<ScrollView>("UILoopVerticalScroll")!.content!.GetChild(1).Get<UICommonBind>()!;
        UICommonBind InGuide() => Show<StrongerPanel>(4, 0).uiComBind!.Get<SceneObject>("Content")!.transform.GetChild(2).Get<UICommonBind>()!;
        // An active button is reported as "Go"; otherwise the text that stands in its place is
        // returned, which should name the level needed.
        string Offer(UICommonBind row, string go, string tip) => row.Get<Button>(go)!.sceneObject.activeSelf ? "Go" : row.Get<Text>(tip)!.text;
        string[] Offers()
        {
            string[] offers = [Offer(ToItem(), "Btn_Go1", "Tip"), Offer(InGuide(), "Button", "OpenDesc")];
            UIManager.HidePanel(nameof(StrongerPanel));
            return offers;
        }
        // The same 12 that OpenBy writes as the function's Value.
        var level = TextManager.Local("FuncOpenLv", 12);
        Assert.That(Offers(), Is.EqualTo(new[] { level, level }));
        Open(AFMFunction.AFM_GUILD_FUNCTION);
        Assert.That(Offers(), Is.EqualTo(new[] { "Go", "Go" }));
        // An open function offers the way, but going it has further conditions: without a guild
        // the press must not open the tasks.
        Press(ToItem().Get<Button>("Btn_Go1"));
        Assert.That(UIManager.HasPanel<TaskPanel>(), Is.False, "Ann has no guild");
    }

    [TestCase(true, "", false)]
    [TestCase(false, "20043", false)]
    [TestCase(false, "", true, Description = "nothing has to open it")]
    public void AnExaminerHasHisMarkOnceHisExamIsOpen(bool named, string leads, bool isOpen)
    {
        const int examiner = 620001;
        OpenBy("20043", AFMFunction.AFM_EXAM_ANSWER_FIRST, named, leads);
        var told = Npc.Add(ServerRole.Room!, examiner, ServerRole.Place + new Vector2(3, 0));
        // The examiner is added on the server, and the client has to hear of him before his object
        // can be fetched and cast.
        _game.RunUntil(() => ObjectManager.FindObject(told.Id.ToString()) is not null);
        var shown = (CNpcObject)ObjectManager.FindObject(told.Id.ToString())!;
        Assert.That(Role.HasExamWith(shown), Is.EqualTo(isOpen));
        Open(AFMFunction.AFM_EXAM_ANSWER_FIRST);
        Assert.That(Role.HasExamWith(shown));
    }

    /// <summary>The record may tell of it later, or not at all.</summary>
    [TestCase(AFMFunction.AFM_SKILL, "BtnSkill", false)]
    [TestCase(AFMFunction.AFM_RANK_LIST, "BtnRank", true)]
    public void AButtonComesWithTheMessageThatOpensItsFunction(AFMFunction function, string button, bool isAnnounced)
    {
        bool Shows() => Main.HudButtons.Find(button)!.activeSelf;
        Assert.That(Shows(), Is.False);
        // The bare message must be enough for the button, before any record tells of this
        // function.
        Say(CallbackDefine.SERVER_CUSTOMMSG_ACTIVATE_FUNCTION, (int)S2C_FuncActivity_SubMsg.S2C_ACTIVATE_FUNCTION_ACTIVATE, (int)function);
        Open(AFMFunction.AFM_FRIEND); // others open meanwhile
        // A function that is not announced has its button at once; an announced one gets it within
        // the next seconds.
        Assert.That(Shows(), Is.EqualTo(!isAnnounced), "the player first sees how it comes");
        _game.RunUntil(Shows, seconds: 5);
        _game.Run(3);
        // The same function opened once more, now by the usual way, must leave the button in
        // place.
        Open(function);
        Assert.That(Shows());
    }

    [TestCase("86", true)]
    [TestCase("", false)]
    public void OfWeddingsThoseHearWhomTheirFunctionLetsIn(string leads, bool hears)
    {
        // The way names the function in both cases; what differs is whether the function's row
        // leads back to the way.
        OpenBy("86", AFMFunction.AFM_MARRY, named: true, leads);
        // Exactly the Value of the function's row. Open is not called here, so reaching that level
        // has to be enough.
        Tell(() => ServerRole.Object.Set("Level", 12));
        Main.OnWeddingStarted(60);
        _game.Run(1);
        Assert.That(Main.sceneObject.GetInChildren<MessagePush>() is not null, Is.EqualTo(hears));
    }
}
