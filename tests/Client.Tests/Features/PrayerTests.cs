/*
 * The test plays the server's part with Say and watches WellView in the open panel: hidden at
 * first, shown after a reward list, hidden again after a wish state of 0.
 */
using static Vela.Client.CallbackDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>The server tells of the well when it likes; nobody asks it.</summary>
public class PrayerTests : OwnServerTests
{
    [Test]
    public void TheWellIsThereWhileTheServerSaysSo()
    {
        Open(CRoleObject.AFMFunction.AFM_PRAY);
        // Opening the feature may ask things of its own; from here on the client must stay silent.
        Asked.Clear();
        UIManager.CreatePanel<PrayPanel>();
        _game.RunUntil(static () => UIManager.GetPanelScript<PrayPanel>() is { isShowing: true });
        _game.Run(.3);
        bool IsThere() => UIManager.GetPanelScript<PrayPanel>()!.uiComBind!.Get<SceneObject>("WellView")!.activeSelf;
        Assert.That(IsThere(), Is.False);
        Say(SERVER_CUSTOMMSG_ACT_WISH, (int)WishS2CMsg.WP_S2C_REWARD_ITEM_LIST, 500, 1, "200001:2", 0, 1);
        Assert.That(IsThere());
        Say(SERVER_CUSTOMMSG_ACT_WISH, (int)WishS2CMsg.WP_S2C_WISH_STATE, 0);
        Assert.That(IsThere(), Is.False);
        Assert.That(Asked, Is.Empty);
    }
}
