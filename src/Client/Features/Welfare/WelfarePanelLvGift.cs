/*
 * Lists the level gifts with their states, and draws them anew when a gift is recorded as taken or
 * the level changes.
 */
namespace Vela.Client;

/// <summary>The page "Levels": a gift for each of some levels.</summary>
public sealed class WelfarePanelLvGift : SubPanelLogic
{
    public override void OnOpen(Args? args)
    {
        Follow(ShowGifts, Role?.lvGiftRecord, Role?.ChangesOf("Level"));
        ShowGifts();
    }

    void ShowGifts()
    {
        if (Role is not { } role)
            return;
        // The enum's order puts gifts to take first and taken ones last; within a state the lower
        // level leads.
        LvGiftParam[] gifts = [.. level_up_giftData.All.Select(gift => new LvGiftParam(gift.Level, gift.RewardID, role.GetLvGiftState(gift))).OrderBy(static gift => gift.state).ThenBy(static gift => gift.index)];
        Child<LoopList>("scroll_LvGiftItems").Show(gifts, static (LvGiftItem row, LvGiftParam gift) => row.Open([gift]));
    }
}
