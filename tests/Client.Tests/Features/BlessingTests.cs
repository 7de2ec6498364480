/*
 * Checks the list of others whose success the role can congratulate. Celebrate adds rows on the
 * server, Bless asks for one by name, and Waiting reads who is left on the client after the game
 * has run.
 */
using Vela.Server.Protocol;

namespace Vela.Client.Tests.Features;

public class BlessingTests : InWorldTests
{
    static string[] Waiting => [.. ObjectManager.mRole!.sendBlessingRecordData.Rows.Select(static row => row.Name)];

    void Celebrate(params string[] names)
    {
        foreach (var name in names)
            ServerRole.Record(DataViewRecordNameDefine.SendBless).AddRow([new WideStr(name), 1, 1, (int)MessageDefine.BlessingType.BLESSING_TYPE_LEVEL, 5]);
        _game.Run(.3);
    }

    static void Bless(string name)
    {
        var others = ObjectManager.mRole!.sendBlessingRecordData;
        others.Ask(others.Rows.Find(row => row.Name == name)!, MessageHandler.OnLogicSendBless);
    }

    /// <summary>All have reached the same, and their places change when one of them goes.</summary>
    [Test]
    public void WhoeverIsChosenIsCongratulated()
    {
        Celebrate("Ada", "Bea", "Cid");
        Bless("Ada");
        Bless("Bea"); // before the answer: that place may be Cid's by then
        _game.Run(.3);
        // Only Ada has gone: what was asked while her answer was pending neither went through nor
        // hit Cid.
        Assert.That(Waiting, Is.EqualTo(new[] { "Bea", "Cid" }));
        Celebrate("Dan");
        Bless("Cid");
        _game.Run(.3);
        Assert.That(Waiting, Is.EqualTo(new[] { "Bea", "Dan" }));
    }

    [Test]
    public void TheSignGoesWhenTheDayAllowsNoMore()
    {
        Celebrate("Ada", "Bea");
        Assert.That(ObjectManager.mRole!.HasBlessingsToday, Is.True);
        // Leaves one blessing for today, so Bea still waits after Ada's, but the sign goes.
        ServerRole.Object.Set("SendBlessingTimes", GameConfigManager.GetIntVal("SendBlessMaxTimes") - 1);
        Bless("Ada");
        _game.Run(.3);
        Assert.That((Waiting.Length, ObjectManager.mRole!.HasBlessingsToday), Is.EqualTo((1, false)));
    }
}
