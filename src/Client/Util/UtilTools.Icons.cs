namespace Vela.Client;

public static partial class UtilTools // names of the icons that stand for something; empty for what has none
{
    static readonly string[] JobNames = ["", "warrior", "assassin", "archer", "master", "pastor"];

    public static string GetJobIconSpriteName(int job) => JobIcon("common_btn_", job % 10, "_01");
    public static string GetJobIconSpriteName2(int job) => JobIcon("common_btn_", job % 10, "_02");
    /// <summary>The large one of the screens that choose and create roles.</summary>
    public static string GetJobIconSpriteNameBig(int job) => JobIcon("login_img_", job, "_01");

    static string JobIcon(string begin, int job, string end) => job > 0 && job < JobNames.Length ? begin + JobNames[job] + end : "";

    public static string GetSpriteName(int job, int sex) => RoleConfigData.GetTemplate(sex, job)?.sIcon ?? "";
    public static string GetSexIcon(int sex) => sex switch { 1 => "common_sex_icon_01", 2 => "common_sex_icon_02", _ => "" };
    public static string GetMarkIcon(int job) => job switch { 1 => "Mark02", 2 => "Mark04", 3 => "Mark03", _ => "" };

    public static string GetNationSpriteName(int nation) => nation switch { 1 => "buff_001jianghu", 2 => "buff_001chaoting", _ => "" };

    /// <summary>The sign of an office in a nation, from 1 to 5.</summary>
    public static string GetNationPostSpriteName(int nation, int postType) =>
        postType switch { 1 => "04", 2 => "03", 3 => "02", 4 => "01", 5 => "05", _ => "" } is { Length: > 0 } post ? (nation == 2 ? "jyw_" : "wl_") + post : "";

    /// <summary>What a person who gives tasks has over the head.</summary>
    public static string GetTaskSpriteName(int state) => state switch { 1 => "buff_wenhao_01", 2 => "buff_wenhao_02", 4 => "buff_wenhao_00", _ => "" };

    public static string GetHpSpriteByVipLevel(int level) => "Skill_HP";
    public static string GetVipSpriteByVipLevel(int level) => $"welfare_vipsign_{level}";
}
