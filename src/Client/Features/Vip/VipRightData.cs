using static Vela.Client.CRoleObject;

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
    string[]? _values;

    /// <summary>The name of a <see cref="VipRightType"/>, and the key of the text that describes it.</summary>
    public string ID = "";
    /// <summary>Its worth at each VIP level, from 0 on, with "," between them. Empty for one that is there or not.</summary>
    [TemplateStrPool] public string sValueArray = "";
    /// <summary>The lowest level that has it.</summary>
    public byte Level;

    public string GetKey() => ID;

    /// <summary>One for each VIP level; the last holds for all higher ones.</summary>
    public string[] Values => _values ??= sValueArray.Length == 0 ? [] : sValueArray.Split(',');

    /// <summary>As it stands in the table; empty without any.</summary>
    public string TextAt(int vipLevel) => Values.Length == 0 ? "" : Values[Math.Clamp(vipLevel, 0, Values.Length - 1)];
    public float WorthAt(int vipLevel) => UtilTools.FloatParse(TextAt(vipLevel));
}

public sealed class VipRightData : TemplateDict<string, VipRightTpl>
{
    public static VipRightTpl? GetTpl(VipRightType type) => GetTpl(type.ToString());
    public static VipRightTpl? GetTpl(string id) => TemplateManager.GetTemplateData<VipRightData>()?.GetTemplate(id, allowNull: true);

    /// <summary>What a right is worth at the role's VIP level; 0 for one that nobody has. Level 0 is that of everybody.</summary>
    public static float GetVipRightTimes(VipRightType id) => ObjectManager.mRole is { } role && GetTpl(id) is { } right ? right.WorthAt(role.vipLevel) : 0;
    /// <inheritdoc cref="GetVipRightTimes(VipRightType)"/>
    /// <param name="value">What stands in the table.</param>
    public static float GetVipRightTimes(string value) => ObjectManager.mRole is { } role ? new VipRightTpl { sValueArray = value }.WorthAt(role.vipLevel) : 0;

    /// <summary>The first VIP level at which a right is worth more than now; false when there is none.</summary>
    public static bool GetVipRightNextTimes(VipRightType id, out int time, out int vipLevel) => NextTimes(GetTpl(id), out time, out vipLevel);
    /// <inheritdoc cref="GetVipRightNextTimes(VipRightType, out int, out int)"/>
    public static bool GetVipRightNextTimes(string value, out int time, out int vipLevel) => NextTimes(new() { sValueArray = value }, out time, out vipLevel);

    static bool NextTimes(VipRightTpl? right, out int time, out int vipLevel)
    {
        (time, vipLevel) = (0, 0);
        if (ObjectManager.mRole is not { } role || right is null)
            return false;
        var now = (int)right.WorthAt(role.vipLevel);
        for (var level = 0; level < right.Values.Length; level++)
        {
            (vipLevel, time) = (level, UtilTools.IntParse(right.Values[level]));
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
    public static int GetVipRightBuyTime(int activityID) => (AFMFunction)activityID switch
    {
        AFMFunction.AFM_EXP_COPY => BoughtTimes(TeamInstanceType.Team_Exp),
        AFMFunction.AFM_TEAM_INS_GOD => BoughtTimes(TeamInstanceType.Team_God),
        AFMFunction.AFM_STARS_PALACE => ObjectManager.mRole?.GetVipRightBuyTimes(activityID) ?? 0,
        _ => 0,
    };

    static int BoughtTimes(TeamInstanceType type) => ObjectManager.mRole?.teamInsChallengeRecordData.GetBuyTimesByInsType((int)type) ?? 0;

    /// <summary>The right that is about an activity.</summary>
    public static VipRightType GetVipRightType(int activityID) => (AFMFunction)activityID switch
    {
        AFMFunction.AFM_EXP_COPY => VipRightType.vip_right_team_exp,
        AFMFunction.AFM_ARENA => VipRightType.vip_enter_arena_num,
        AFMFunction.AFM_TEAM_INS_GOD => VipRightType.vip_right_team_god,
        AFMFunction.AFM_STARS_PALACE => VipRightType.vip_stars_hall_num,
        _ => VipRightType.Null,
    };
}
