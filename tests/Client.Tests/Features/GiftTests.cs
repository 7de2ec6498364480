/*
 * Tests that a gift of flowers is held back by a question for each reason it would be wasted, and
 * goes out after the last yes. The test makes a friend, sets the friendship on the server, opens
 * GiftPanel with the rose and then answers SystemPrompt as often as the case expects.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

public class GiftTests : InWorldTests
{
    const string Rose = "216002";

    static void Press(PanelLogic panel, string button) => panel.uiComBind!.Get<Button>(button)!.onClick.Raise();

    /// <summary>Somebody who has dropped the role, and couldn't be closer to it: the player is asked about each.</summary>
    [TestCase(FriendRelation.FRIEND_RELATION_NOMAL, 9999, 2)]
    [TestCase(FriendRelation.FRIEND_RELATION_NOMAL, 9998, 1)]
    [TestCase(FriendRelation.FRIEND_RELATION_DOUBLE, 9999, 1)]
    [TestCase(FriendRelation.FRIEND_RELATION_SWORN, 0, 0)]
    public void FlowersThatBringNothingAreAskedAboutFirst(FriendRelation relation, int closeness, int questions)
    {
        Do("apply Wilmot", 0);
        MessageHandler.OnLogicAddFriend("Wilmot");
        Do($"give {Rose} 3", 0);
        // Friendship and roses arrive independently, and the panel needs both.
        _game.RunUntil(static () => Role.IsInFriendList("Wilmot") && Role.GetItemCountByItemId(Rose) == 3);
        var friends = ServerRole.Record("friend_rec");
        friends.SetInt(0, 16, (int)relation);
        friends.SetInt(0, 10, closeness);
        _game.Run(.3);
        UIManager.CreatePanel<GiftPanel>(true, [UtilsItem.GetItemInfo(Rose, 0), "Wilmot"]);
        _game.RunUntil(static () => UIManager.GetPanelScript<GiftPanel>() is { isShowing: true });
        var amount = UIManager.GetPanelScript<GiftPanel>()!.uiComBind!.Get<UICommonBind>("IconPart")!;
        amount.Get<Button>("sure")!.onClick.Raise();
        // A one-sided friendship asks once and a closeness of 9999 asks once more, so both
        // together make 2. At 9998 the second falls away, and sworn friends at 0 are not asked.
        for (var i = 0; i < questions; i++)
        {
            _game.Run(.5);
            // All three roses must still be there at each question; the count falls to 2 after the
            // last answer.
            Assert.That((SystemPrompt.Current is not null, Role.GetItemCountByItemId(Rose)), Is.EqualTo((true, 3)), $"question {i + 1}");
            Press(UIManager.GetPanelScript<SystemPrompt>()!, "sure");
        }
        _game.Run(.5);
        Assert.That((SystemPrompt.Current is not null, Role.GetItemCountByItemId(Rose)), Is.EqualTo((false, 2)));
    }
}
