/*
 * Plays both ways into a duel, agreeing to Mira's request or asking her, and follows
 * CampManager.IsFoe from before the start to the result. The server's messages, sent with Hear,
 * don't name the opponent when the duel starts, so the client has to know it from the request that
 * went before.
 */
using static Vela.Client.CallbackDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>A server that tells the two when their duel begins, but not with whom.</summary>
public class DuelTests : OwnServerTests
{
    [TestCase(true)]
    [TestCase(false)]
    public void WhoeverHasAskedOrAgreedMayStrikeTheOther(bool isAsked)
    {
        const int seconds = 120;
        var other = ScriptedPlayer.Add(ServerRole.Room!, "Mira", 1, 1, level: 12);
        var third = ScriptedPlayer.Add(ServerRole.Room!, "Odo", 1, 1, level: 12);
        Tell(() =>
        {
            other.Put(ServerRole.Place);
            third.Put(ServerRole.Place);
        });
        _game.Run(1);
        var mira = ObjectManager.FindObject(other.Id.ToString())!;
        if (isAsked)
        {
            Hear(S2C_InformalPVP_SubMsg.S2C_INFORMAL_PVP_SUBMSG_REQUEST, mira.Name, 0);
            _game.Run(.5);
            UIManager.GetPanelScript<SystemPrompt>()!.uiComBind!.Get<Button>("sure")!.onClick.Raise();
            _game.Run(.3);
        }
        else
        {
            // Mira isn't the last one asked, so remembering just the latest request would pick the
            // wrong opponent.
            MessageHandler.RequestPVP(mira);
            MessageHandler.RequestPVP(ObjectManager.FindObject(third.Id.ToString())); // who doesn't answer
        }
        // Asking or agreeing alone makes nobody a foe; that takes the start messages, and the
        // result ends it.
        Assert.That(CampManager.IsFoe(Role, mira), Is.False);
        Hear(S2C_InformalPVP_SubMsg.S2C_INFORMAL_PVP_SUBMSG_READY_TIME, (int)UtilTools.GetTotleSeconds());
        Hear(S2C_InformalPVP_SubMsg.S2C_INFORMAL_PVP_SUBMSG_PVP_TIME, seconds);
        Assert.That(CampManager.IsFoe(Role, mira));
        Hear(S2C_InformalPVP_SubMsg.S2C_INFORMAL_PVP_SUBMSG_PVP_RESULT);
        Assert.That(CampManager.IsFoe(Role, mira), Is.False);
    }

    void Hear(S2C_InformalPVP_SubMsg what, params Args arguments) => Say(SERVER_CUSTOMMSG_INFORMAL_PVP, [(int)what, .. arguments]);
}
