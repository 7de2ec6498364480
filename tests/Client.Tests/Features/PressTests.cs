/*
 * Each test presses buttons faster than the server can answer and then compares what the client
 * asked for. A repeated press must leave one request, while a press on something else must still
 * get through. OwnServerTests supplies the parts used here: Say and Tell speak for the server,
 * Asked and AskedFor hold what the client sent.
 */
using Vela.Server.Protocol;
using static Vela.Client.CRoleObject;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Whoever presses the same twice means it once; whatever else he presses he means, too, though the server hasn't answered.</summary>
public class PressTests : OwnServerTests
{
    /// <summary>
    /// All clicks are raised before the game runs on, so no answer can slip in between them.
    /// Running the game inside the loop would take the point from these tests.
    /// </summary>
    void Press(params ReadOnlySpan<Button?> buttons)
    {
        foreach (var button in buttons)
            button!.onClick.Raise();
        _game.Run(.3);
    }

    [Test]
    public void WhoeverCannotGoWithHisTeamGoesAloneAtOnce()
    {
        Open(AFMFunction.AFM_MULTI_ARENA);
        var ways = Show<TeamArenaPanel>().uiComBind!;
        var (together, alone) = (ways.Get<Button>("btn_TeamEntry"), ways.Get<Button>("btn_SingelEntry"));
        Press(together, together, alone);
        // Three presses give two requests: [0, 2] for the team, once, and [0, 1] for going alone.
        Assert.That(AskedFor("CLIENT_CUSTOMMSG_MULTI_ARENA"), Is.EqualTo(new[] { "CLIENT_CUSTOMMSG_MULTI_ARENA [0, 2]", "CLIENT_CUSTOMMSG_MULTI_ARENA [0, 1]" }));
    }

    [Test]
    public void WhoeverCannotFightOneOpponentFightsAnother()
    {
        static Args Opponent(int place, string name) => [place, $"id{place}", 0, name, 1, 1, 100, 20, 0, 0, 0, 0, 0, 0, 0, 0, 0, new WideStr(""), 0];
        Open(AFMFunction.AFM_ARENA);
        var panel = Show<ArenaPanel>().uiComBind!;
        Say(CallbackDefine.SERVER_CUSTOMMSG_ARENA_MSG, (int)ArenaS2CMsg.ARENA_S2C_REV_SELF_INFO, 0, 5, 9, 100, 0L, "");
        // The 2 is the number of opponents, whose fields follow one after the other in the same
        // list.
        Say(CallbackDefine.SERVER_CUSTOMMSG_ARENA_MSG, [(int)ArenaS2CMsg.ARENA_S2C_REV_CANDIDATE_INFO, 2, 0, .. Opponent(7, "Bo"), .. Opponent(8, "Cay")]);
        // Opening the panel asks for things as well; they would spoil the comparison below.
        Asked.Clear();
        var (bo, cay) = (panel.Get<UICommonBind>("Img_OpponentInfo1")!.Get<Button>("Btn_Challenge"), panel.Get<UICommonBind>("Img_OpponentInfo2")!.Get<Button>("Btn_Challenge"));
        Press(bo, bo, cay);
        // The name is the last argument of the request, so the last piece after a split still
        // carries the closing bracket.
        Assert.That(Asked.Select(static asked => asked.Split(", ")[^1]), Is.EqualTo(new[] { "Bo]", "Cay]" }));
    }

    /// <summary>On a slow line he sees them later, and each offer costs.</summary>
    [Test]
    public void WhoeverWaitsForOtherCartsPaysForThemOnce()
    {
        Have(MoneyRecordData.CapitalType.CAPITAL_COPPER, 10000);
        var refresh = Show<EscortPanel>().uiComBind!.Get<Button>("Refresh");
        // Returns the count of all such requests so far, not of this press alone. Two presses that
        // give (1, 1) therefore mean that the second sent nothing.
        int Paid()
        {
            Press(refresh);
            _game.Run(1);
            return Times("CLIENT_CUSTOMMSG_CONVOY [1]");
        }
        var waiting = (Paid(), Paid());
        // The changed record is the answer that the client waits for; after it the next press
        // counts again and the total becomes 2.
        Tell(() => Record(ConvoyRecord).SetInt(0, 0, 4));
        Assert.That((waiting, Paid()), Is.EqualTo(((1, 1), 2)));
    }

    [Test]
    public void WhoeverCannotMakeOneThingMakesAnother()
    {
        const string draught = "200002", other = "200004";
        Open(AFMFunction.AFM_ITEM_COMPOSE);
        Tell(() =>
        {
            ServerRole.Object.Set("Level", 30);
            ServerRole.Give("200001", 20);
            ServerRole.Give("200011", 20);
            Record(MoneyDataRecordId).AddRow(0, (int)MoneyRecordData.CapitalType.CAPITAL_COPPER, 10000L);
        });
        var panel = Show<ComposePanel>(0, draught);
        var entries = panel.sceneObject.All<UICommonBind>();
        var choose = entries.First(static entry => entry.Get<Text>("CommonLabel", optional: true)?.text == UtilsItem.GetColorName(other, 0)).Get<Button>("Button");
        var make = panel.uiComBind!.Get<UICommonBind>("CommonPart")!.Get<Button>("Btn_compose");
        // The second press on make is a repeat, but the third follows another choice and must be
        // sent.
        Press(make, make, choose, make);
        // Splitting at blanks and commas leaves the item's id, with its opening bracket, as the
        // second piece.
        Assert.That(AskedFor("CLIENT_CUSTOMMSG_COMPOSE_ITEM").Select(static asked => asked.Split(' ', ',')[1]), Is.EqualTo(new[] { $"[{draught}", $"[{other}" }));
    }
}
