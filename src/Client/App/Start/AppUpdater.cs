namespace Vela.Client;

/// <summary>An app that is too old for the servers is not let in: the player is shown where a newer one is to be had.</summary>
public static class AppUpdater
{
    /// <summary>Calls back only when the app is new enough.</summary>
    public static void CheckAppVersion(Action callback)
    {
        if (Config.usePlatformObject || Config.packageInfo.versionCode >= Config.remotedAppVersionCode)
        {
            callback();
            return;
        }
        var text = Config.GetUdpateLangage("AppVersionMissingMatch");
        var exit = Config.GetUdpateLangage("ExitBtn");
        LogHelper.Error(text);
        if (Config.appUrl == "")
            Instance.Get<GuideUI>()?.ShowMsgBox(1, text, exit, "", GameWindow.Quit, null);
        else
            Instance.Get<GuideUI>()?.ShowMsgBox(2, text, Config.GetUdpateLangage("DownloadBtn"), exit, static () =>
            {
                Device.OpenAddress(Config.appUrl);
                GameWindow.Quit();
            }, GameWindow.Quit);
    }
}
