/*
 * Lists the free gifts of the day and opens the panel of the wheel. OnOpen follows the award
 * records and the wheel's callbacks, then draws both parts once by hand; later changes redraw only
 * the part they concern. A tap on a gift ends in Take, which asks the role for it or names the VIP
 * level that is missing.
 */
namespace Vela.Client;

/// <summary>The page "Every day": gifts of the day, and the way to the daily wheel.</summary>
public sealed class WelfarePanelDailyGift : SubPanelLogic
{
    OneRequest _take;

    public override void OnInit()
    {
        BindButton(Child<Button>("btn_Wheel"), static () => UIManager.CreatePanel<RoulettePanel>());
    }

    public override void OnOpen(Args? args)
    {
        Follow(ShowGifts, Role?.freeAwardRecordData);
        Follow(ShowWheel, Role?.rouletteFreeCallback, Role?.rouletteCountDownCallback);
        ShowGifts();
        ShowWheel();
    }

    void ShowWheel() => Show("FreeTurn", Role?.HasFreeTurn == true);

    void ShowGifts()
    {
        if (Role is not { } role)
            return;
        _take.End();
        Child<LoopList>("Gifts").Show(TemplateManager.GetTemplateData<FreeAwardData>()?.GetAll() ?? [], (row, gift) =>
        {
            row.Write("Name", GetStringIfAny($"FreeAward{gift.ID}", StringType.CommonLocal) ?? (gift.VipLevel > 0 ? Local("FromVip", gift.VipLevel) : Local("AnyJob")));
            row.Write("Info", GetStringIfAny($"FreeAwardFor{gift.ID}", StringType.CommonLocal) ?? "");
            row.Get<ItemRow>("Items")!.Show(UtilsItem.ConvertItemToList(gift.Things));
            var take = row.Get<Button>("Take")!;
            // With VIP 2, a gift for VIP 4 names level 4; one whose level is reached but which
            // isn't free to take says "NotYet".
            take.ShowReady(role.HasFreeAward(gift.ID) ? null : role.VipLevel < gift.VipLevel ? Local("FromVip", gift.VipLevel) : Local("NotYet"));
            take.ShowOver(role.freeAwardRecordData.GetRecordItem(gift.AwardID)?.state == FreeAwardRecordItem.Taken ? Local("73") : null);
            BindButton(take, () =>
            {
                // An available gift must get through Begin with its ID. One that isn't goes on
                // only if the VIP level is too low, and needs no Begin because Take then just
                // shows a text. Other taps end here.
                if (role.HasFreeAward(gift.ID) ? _take.Begin(gift.ID) : role.VipLevel < gift.VipLevel)
                    Take(role, gift);
            });
        });
    }

    /// <summary>Who isn't VIP enough hears which level it takes.</summary>
    static void Take(CRoleObject role, TplFreeAward gift)
    {
        if (role.VipLevel < gift.VipLevel)
            SystemText.ShowNoneSystemText(Local("471", gift.VipLevel), 2);
        else
            role.GetFreeAward(gift.ID);
    }
}
