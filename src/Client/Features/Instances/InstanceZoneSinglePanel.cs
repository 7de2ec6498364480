/*
 * Offers the vaults that one player can enter, with a card for each. OnOpen refills showInfos
 * through Add and hands the list to the scroll view, which opens an InstanceItem with the entry.
 */
namespace Vela.Client;

/// <summary>The two vaults: copper and honey.</summary>
public sealed class InstanceZoneSinglePanel : PanelLogic
{
    readonly List<InstanceParam> showInfos = [];

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // The list outlives an opening, so without this a second opening would show four cards
        // when both rows exist; Add leaves out a vault without one.
        showInfos.Clear();
        Add(GoldCoppyConfigData.GetTpl(1), SingleCoppyType.CopperCoppy, "GoldCoppy");
        Add(BeautyCoppyConfigData.GetTpl(1), SingleCoppyType.BeautyCoppy, "BeautyCoppy");
        Child<LoopList>("scroll_Events").Show(showInfos, static (InstanceItem card, InstanceParam zone) => card.Open([zone]));
    }

    void Add(SingleZoneTpl? zone, SingleCoppyType type, string name)
    {
        if (zone is not null)
            showInfos.Add(new()
            {
                insID = zone.ID, insType = (int)type, insName = Local(name), limitTime = zone.FightTime, limitLevel = zone.OpenLv,
                rewardID = zone.RewardID, bgPath = zone.sScenePic, activityID = zone.EventEntranceID,
            });
    }
}
