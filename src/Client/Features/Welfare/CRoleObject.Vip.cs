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
    public static VipRightTpl? GetTpl(VipRightType type) => GetTpl(type.ToString());
    public static VipRightTpl? GetTpl(string id) => TemplateManager.GetTemplateData<VipRightData>()?.GetTemplate(id, allowNull: true);

    /// <summary>What a right is worth to the role at its VIP level; 0 for one that nobody has.</summary>
    public static float GetVipRightTimes(VipRightType id) => GetVipRightTimes(GetTpl(id)?.sValueArray ?? "");

    /// <param name="value">Its worth at each VIP level, from 0 on, with "," between them. The last one holds for all higher levels.</param>
    public static float GetVipRightTimes(string value) => ObjectManager.mRole is { } role ? WorthAt(value, role.vipLevel) : 0;

    public static float WorthAt(string value, int vipLevel)
    {
        var levels = value.Split(',');
        return UtilTools.FloatParse(levels[Math.Clamp(vipLevel, 0, levels.Length - 1)]);
    }

    /// <summary>The first VIP level at which a right is worth more than now; false when there is none.</summary>
    public static bool GetVipRightNextTimes(VipRightType id, out int time, out int vipLevel) => GetVipRightNextTimes(GetTpl(id)?.sValueArray ?? "", out time, out vipLevel);

    /// <inheritdoc cref="GetVipRightNextTimes(VipRightType, out int, out int)"/>
    public static bool GetVipRightNextTimes(string value, out int time, out int vipLevel)
    {
        (time, vipLevel) = (0, 0);
        if (ObjectManager.mRole is null || value.Length == 0)
            return false;
        var now = (int)GetVipRightTimes(value);
        foreach (var (level, text) in value.Split(',').Index())
        {
            (vipLevel, time) = (level, UtilTools.IntParse(text));
            if (time > now)
                return true;
        }
        return false;
    }

    /// <summary>The VIP level that a right still needs: 0 when the role has it, -1 for one that nobody has.</summary>
    public static int CheckVipLevel(VipRightType type) => ObjectManager.mRole is not { } role || GetTpl(type) is not { } right ? -1 : role.vipLevel < right.Level ? right.Level : 0;

    public static float GetVipRight(VipRightType rightType) => rightType == VipRightType.Null ? 0 : GetVipRightTimes(rightType);
    /// <summary>How often more than others a VIP may join an activity.</summary>
    public static float GetVipRight(int activityID) => GetVipRight(GetVipRightType(activityID));

    /// <summary>How often the role has bought one more join of an activity today.</summary>
    public static int GetVipRightBuyTime(int activityID) => GetVipRightType(activityID) switch
    {
        VipRightType.vip_right_team_exp => BoughtTimes(TeamInstanceType.Team_Exp),
        VipRightType.vip_right_team_god => BoughtTimes(TeamInstanceType.Team_God),
        _ => 0,
    };

    static int BoughtTimes(TeamInstanceType type) => ObjectManager.mRole?.teamInsChallengeRecordData.GetBuyTimesByInsType((int)type) ?? 0;

    /// <summary>The right that is about an activity.</summary>
    public static VipRightType GetVipRightType(int activityID) => activityID switch
    {
        25 => VipRightType.vip_right_team_exp,
        30 => VipRightType.vip_enter_arena_num,
        87 => VipRightType.vip_right_team_god,
        95 => VipRightType.vip_stars_hall_num,
        _ => VipRightType.Null,
    };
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
