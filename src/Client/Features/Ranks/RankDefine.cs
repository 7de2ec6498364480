/*
 * Gives constants for the column names by which the cells of a ranking row are looked up. The keys
 * of a row come from the ColumnsName of its ranking, so a text here finds its cell only when both
 * are spelled alike. RankPanel and RankRow write several of these texts out as literals, which
 * have to be changed along with the constant.
 */
namespace Vela.Client;

/// <summary>Columns of the server's ranking lists.</summary>
public static class RankDefine
{
    public const string RANKNID = "player_uid";
    public const string RANKNAME = "player_name";
    /// <summary>
    /// Serves as a filter too: RankPanel sends this name with a job's number to get that job alone.
    /// </summary>
    public const string RANKCAREER = "player_career";
    public const string RANKLEVLE = "player_level";
    public const string RANKPOWER = "player_fight_power";
    public const string RANKONLINETYPE = "player_online_type";
    public const string RANKONLINE = "player_online";
    public const string RANKACCOUNT = "player_account";
    /// <summary>
    /// RankRow shows a face only for rows that have this column.
    /// </summary>
    public const string RANKSEX = "player_sex";
    public const string RANKARENASTATE = "player_arena_state";
    public const string RANKCLOTH = "player_cloth";
    public const string RANKWEAPON = "player_weapon";
    public const string RANKWING = "player_wing";
    public const string RANKHAIR = "player_hair";
    public const string RANKROLEFLAG = "player_role_flag";
    public const string RANKVIPLEVLE = "player_vip_level";
    /// <summary>
    /// In a row made up for the role itself, RankRow fills this and RANKPOWER from the same
    /// role.power.
    /// </summary>
    public const string RANKHIGHESTPOWER = "player_highest_fight_power";
    public const string RANKARENASN = "player_arena_sn";
    public const string RANKFLOOR = "player_highest_floor";
    public const string RANKCHALLENGETIME = "player_challenge_time";
    public const string RANKPETUID = "pet_uid";
    /// <summary>
    /// A row with this column gets no click menu. Its value also yields the pet's name when
    /// RANKPETNAME is empty.
    /// </summary>
    public const string RANKPETID = "pet_id";
    public const string RANKPETAB = "pet_ab";
    public const string RANKPETLVL = "pet_lvl";
    public const string RANKPETNAME = "pet_name";
    public const string RANKUPDATETIME = "update_time";
    /// <summary>
    /// RankRow takes it for milliseconds and divides by 1000 before it formats the time.
    /// </summary>
    public const string RANKHERDTIME = "herd_time";
    public const string RANKSCORE = "player_score";
    public const string RANKWINTIMES = "player_win_times";
    public const string RANKBSTTLETIMES = "player_battle_times";
    /// <summary>
    /// A row without this column hides the state icon.
    /// </summary>
    public const string RANKTRAINLEVEL = "player_train_state_level";
    public const string RANKPETATTACK = "player_pet_attack";
    public const string RANKACHIEVEPOINT = "player_achieve_point";
    /// <summary>
    /// One running number for step and star, with 12 stars to a step: 25 is shown as step 3, star
    /// 1.
    /// </summary>
    public const string RankRideStep = "ride_step";
    public const string RankPlayerFashionLevel = "player_fashion_level";
    public const string RankPlayerAnswerTime = "player_answer_time";
    public const string RankGuildName = "player_guild_name";
    public const string RankJewel = "total_jewel";
    public const string RankDailyCharge = "daily_charge";
    public const string OPAConsume = "opa_consume";
    public const string OPACharm = "opa_charm";
    public const string PlayerCharm = "player_charm";
    public const string HorseBa = "horse_ba";
    public const string GodOfficial = "player_god_official";
    public const string CoupleName1 = "couple_name_1";
    public const string CoupleName2 = "couple_name_2";
    public const string WeddingTime = "wedding_time";
    public const string RANKGUILDDEVOTE = "guild_devote";
    public const string GUILDName = "guild_name";
}
