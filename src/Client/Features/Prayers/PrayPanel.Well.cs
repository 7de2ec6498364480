using static Vela.Client.MessageDefine;
using static Vela.Client.TextManager;

namespace Vela.Client;

public sealed partial class PrayPanel // the well, which gives something back for each penny that prayers leave
{
    const int NoPenny = 632402;

    OneRequest _throw;

    void InitWell() => BindButton(uiComBind!.Get<Button>("Throw"), () =>
    {
        if (Role?.CheckEnoughWishNum(1, out _) != true)
            SystemText.ShowNoneSystemText(NoPenny, null);
        else if (_throw.Begin())
            MessageHandler.AskWell(WishC2SMsg.WP_C2S_WISH);
    });

    void OpenWell(CRoleObject role)
    {
        Follow(DrawWell, role.getWishInfoCallback, role.getWishAwardItemCallback, role.wishStateChangeCallback);
        Listeners.Add(role.wishCallback, ShowWish);
        MessageHandler.AskWell(WishC2SMsg.WP_C2S_QUERY);
        DrawWell();
    }

    void DrawWell()
    {
        if (Role is not { } role)
            return;
        uiComBind!.Get<SceneObject>("WellView")!.SetActive(role is { isOpen: true, wishAwardItemPool.Count: > 0 });
        uiComBind.Get<Text>("Pennies")!.text = GetString("WellPennies", StringType.CommonLocal, [role.wishLastNum]);
        uiComBind.Get<Text>("Copper")!.text = GetString("WellCopper", StringType.CommonLocal, [role.wishPrize]);
        uiComBind.Get<ItemRow>("WellThings")!.Show([.. (role.wishAwardItemPool ?? []).Select(static prize => new PackDataViewBaseItem { itemInfo = UtilsItem.GetItemInfo(prize.itemId ?? "", 0), stackNumber = prize.num })]);
        uiComBind.Get<Button>("Throw")!.ShowReady(role.wishLastNum > 0 ? null : GetString("NoneLeftToday", StringType.CommonLocal));
    }

    void ShowWish(Args? args)
    {
        _throw.End();
        if (args is not [_, string things, int copper])
            return;
        var given = UtilsItem.ConvertItemToList(things);
        if (copper > 0)
            given.Add(new() { itemInfo = UtilsItem.GetCapitalItemInfo(MoneyRecordData.CapitalType.CAPITAL_COPPER), stackNumber = copper });
        RewardPanel.ShowAward(bTask: false, "", given);
    }
}
