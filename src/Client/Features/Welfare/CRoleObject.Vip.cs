using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>What VIP levels are good for. The names are the keys of the table.</summary>
public enum VipRightType
{
    vip_pick_up_exp_add_rate, vip_right_bless_copper, vip_right_bless_exp, vip_smelt_point_rate, vip_big_bugle, vip_right_god_weapon, vip_right_single_boss,
    vip_right_vip_investment, vip_right_jewel_slot, vip_right_team_exp, vip_auction_dec_rate, vip_enter_arena_num, vip_guild_donate_num, vip_right_team_god,
    vip_north_abyss_num, vip_stars_hall_num, Null,
}

public sealed class VipRightTpl : ITemplate<string>
{
    /// <summary>The name of a <see cref="VipRightType"/>.</summary>
    public string ID = "";
    /// <summary>Its worth at each VIP level, from 0 on, with "," between them.</summary>
    [TemplateStrPool] public string sValueArray = "";
    /// <summary>The lowest level that has it.</summary>
    public byte Level;

    public string GetKey() => ID;
}

public sealed class VipRightData : TemplateDict<string, VipRightTpl>
{
    public static VipRightTpl? GetTpl(VipRightType type) => TemplateManager.GetTemplateData<VipRightData>()?.GetTemplate(type.ToString(), allowNull: true);
}

public partial class CRoleObject // what it may do as a VIP
{
    const int VipTimer = 2;

    /// <summary>It is one now.</summary>
    public bool CheckVip() => eventTimerRecordData.GetItem(VipTimer) is { } timer && (timer.endTime == 0 || UtilTools.GetRemainingTime(timer.endTime) > 0);
    /// <summary>And will be for ever.</summary>
    public bool IsVipPerpetual => eventTimerRecordData.GetItem(VipTimer) is { endTime: 0 };

    /// <summary>Whether it may use a right now.</summary>
    /// <param name="linkTo">If not, shows where to become a VIP.</param>
    /// <param name="bShowTip">Says why not; without it, the level alone counts.</param>
    public bool CheckVipLevel(VipRightType type, bool linkTo, bool bShowTip)
    {
        const string panel = "VipPanel";
        var right = VipRightData.GetTpl(type);
        var hasLevel = VipLevel >= right?.Level;
        if (hasLevel && (!bShowTip || CheckVip()))
            return true;
        if (bShowTip && right is not null)
            SystemText.ShowNoneSystemText(hasLevel ? GetString("100030", StringType.CommonLocal, [0]) : GetString("471", StringType.CommonLocal, [(int)right.Level]), 2);
        if (linkTo && UiPanelData.GetTpl(panel) is not null)
            UIManager.CreatePanel(panel, true, false, null);
        return false;
    }
}
