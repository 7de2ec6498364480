using static Vela.Client.OPActivityType;

namespace Vela.Client;

public partial class CRoleObject // the views of special activities, and what they give
{
    /// <summary>The class of the view in which a panel shows a kind of activity.</summary>
    static string? ViewOf(OPActivityType type, OPAPanelType panel) => type.IsRace()
        ? panel switch { OPAPanelType.NormalRankPanel => "OPANormalRankView", OPAPanelType.OpenServerActivityPanel => "OPARankView", _ => null }
        : type == OPACTIVITY_TYPE_LIMIT_SHOP
            ? panel switch { OPAPanelType.OPAFashionPanel => "OPAFashionView", OPAPanelType.VipPanel => "OPACycleBuyView", _ => "BuyLimitView" }
            : OPAClientData.GetTpl((int)type)?.PanelName;

    /// <summary>Loads the view of an activity, which still has to be placed and opened.</summary>
    /// <param name="ticket">Closed meanwhile, nobody hears of it.</param>
    public void LoadOPAPanel(int activityID, int ActivityType, int panelType, Action<int, int, SubPanelLogic>? callback, Ticket? ticket = null)
    {
        if (ViewOf((OPActivityType)ActivityType, (OPAPanelType)panelType) is not { Length: > 0 } view)
            return;
        if (UiPanelData.GetTpl(view) is not { } row || Classes.Find(view, typeof(SubPanelLogic)) is not { } type)
        {
            LogHelper.Error($"[Specials] activity {activityID} of kind {ActivityType} needs the view {view}");
            return;
        }
        UIManager.SpawnLayout(UIManager.LayoutPath + row.sResPath, result =>
        {
            if (result is not [SceneObject spawned])
                return;
            if (ticket?.Take() == false)
            {
                AssetManager.Despawn(spawned);
                return;
            }
            var part = (SubPanelLogic)(spawned.Get(type) ?? spawned.Add(type));
            part.Init();
            callback?.Invoke(activityID, ActivityType, part);
        });
    }

    /// <summary>What somebody has reached in a race, as players read it.</summary>
    public static string GetDesc(int curActivityType, long value) => (OPActivityType)curActivityType switch
    {
        OPACTIVITY_TYPE_RANK_LEVELUP or OPACTIVITY_TYPE_RANK_JEWEL => Local("49", value),
        var type => type.IsRace() ? value.ToString() : "",
    };

    /// <summary>"CapitalCopper:500;200021:3": money, then items. Without ";" items alone; none for an empty text.</summary>
    public static List<PackDataViewBaseItem>? GetOPARewardList(string rewardStr)
    {
        if (rewardStr.Length == 0)
            return null;
        var parts = rewardStr.Split(';');
        return parts is [var items] ? UtilsItem.ConvertToListEquip("", items, 1) : UtilsItem.ConvertToListEquip(parts[0], parts[1], 1);
    }

    /// <summary>Shows that the player has got what such a text says; nothing for one without things for this role.</summary>
    public static void ShowOPARewards(string rewardStr)
    {
        if (GetOPARewardList(rewardStr) is { Count: > 0 } rewards)
            RewardPanel.ShowAward(bTask: false, "", rewards);
    }
}
