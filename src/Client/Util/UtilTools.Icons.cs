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
}
