/*
 * Shows the well's copper and its possible gifts, drawn once on opening and again whenever the
 * role reports a change of either.
 */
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
        // A pool that is null fails this pattern just as an empty one does, so the well stays
        // hidden.
        Show("WellView", role is { isOpen: true, wishAwardItemPool.Count: > 0 });
        Write("Copper", Local("WellCopper", role.wishPrize));
        Child<ItemRow>("WellThings").Show([.. (role.wishAwardItemPool ?? []).Select(static prize => new PackDataViewBaseItem { itemInfo = UtilsItem.GetItemInfo(prize.itemId ?? "", 0), stackNumber = prize.num })]);
    }
}
