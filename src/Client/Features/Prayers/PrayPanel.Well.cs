using static Vela.Client.TextManager;

namespace Vela.Client;

public sealed partial class PrayPanel // the well, which gives something back for the penny that each prayer leaves
{
    void OpenWell(CRoleObject role)
    {
        Follow(DrawWell, role.getWishAwardItemCallback, role.wishStateChangeCallback);
        DrawWell();
    }

    void DrawWell()
    {
        if (Role is not { } role)
            return;
        uiComBind!.Get<SceneObject>("WellView")!.SetActive(role is { isOpen: true, wishAwardItemPool.Count: > 0 });
        uiComBind.Get<Text>("Copper")!.text = GetString("WellCopper", StringType.CommonLocal, [role.wishPrize]);
        uiComBind.Get<ItemRow>("WellThings")!.Show([.. (role.wishAwardItemPool ?? []).Select(static prize => new PackDataViewBaseItem { itemInfo = UtilsItem.GetItemInfo(prize.itemId ?? "", 0), stackNumber = prize.num })]);
    }
}
