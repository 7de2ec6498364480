/*
 * Checks that RoleState.End, called again after a login, also resets the static scene callback to
 * null and the film's id to empty.
 */
namespace Vela.Client.Tests.World;

public class RoleStateTests
{
    [Test]
    public void ARoleThatCameBeforeTheWorkerLookedIsForgottenToo()
    {
        RoleState.End(); // a login: nobody has played before
        MessageHandler.SceneFlagCallBack = static () => { };
        MessageHandler.curCGID = "its film";

        RoleState.End();

        Assert.That((MessageHandler.SceneFlagCallBack, MessageHandler.curCGID), Is.EqualTo(((Action?)null, "")));
    }
}
