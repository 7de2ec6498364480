namespace Vela.Client;

/// <summary>Short messages to the player above everything else.</summary>
public partial class SystemText : PanelLogic
{
    /// <summary>Shows a message by its number.</summary>
    public static void ShowNoneSystemText(int strKey, Args? argParam) =>
        LogHelper.Info(TextManager.GetString(strKey.ToString(), TextManager.StringType.CommonLocal));

    /// <param name="strKey">A text's key, or the text itself.</param>
    /// <param name="displayModel">1 for important ones, 2 for others.</param>
    public static void ShowNoneSystemText(string strKey, int displayModel) => LogHelper.Info(TextManager.GetString(strKey, TextManager.StringType.CommonLocal));

    /// <summary>Tells that a property of the role has changed, when the player is to know.</summary>
    public static void ShowRoleProp(string propName, long last, long cur) { }

    public static void ShowBattleAbility(int last, int cur) { }
    public static void ShowLvUpEffect() { }
}
