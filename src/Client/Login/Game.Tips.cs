namespace Vela.Client;

public sealed partial class Game // what the login and the connection tell the player
{
    /// <summary>None shows nothing.</summary>
    public GameTipWindow? GameTip { get; set; }

    /// <summary>The attempt to connect, if there is one, is over with it.</summary>
    /// <param name="content">Key of a text.</param>
    /// <param name="limitTimeToSure">Seconds after which the box answers itself with yes; 0 for never.</param>
    public void ShowMessageBox(string content, PromptType.Style style, PromptType.CallFunction? sureFunc, PromptType.CallFunction? cancelFunc,
        string sureText = "", string cancelText = "", int limitTimeToSure = 0)
    {
        SharedEvent.Fire<ClientEventConnectEnd>();
        m_nWifiLoaddingId = -1; // the box takes its place, and must stay when the line gets better
        GameTip?.ShowMessageBox(content, style, sureFunc, cancelFunc, sureText, cancelText, limitTimeToSure);
    }

    /// <summary>The number of the indicator, to hide it with; -1 when none shows.</summary>
    public int ShowLoadding(string strMsg, bool bTranslateText) => GameTip?.ShowLoadding(strMsg, bTranslateText) ?? -1;
    public void HideLoadding(int nLoadingId) => GameTip?.HideLoadding(nLoadingId);

    /// <summary>Ends the attempt: the box leads back to the login.</summary>
    public void GameEndTip(string content)
    {
        GameState = EmGameState.EM_GAME_STATE_NONE;
        ShowMessageBox(content, PromptType.Style.OK, _ => TerminateGame(), null, Config.GetUdpateLangage("SureBtn"));
    }

    /// <summary>The server wants a newer app.</summary>
    public void GameVersionLowerTip()
    {
        GameState = EmGameState.EM_GAME_STATE_NONE;
        ShowMessageBox(PropmtTipText.PROPMT_TIP_APP_VER_LOWER, PromptType.Style.CANCEL_OK,
            _ =>
            {
                TerminateGame();
                Device.OpenAddress(Config.appUrl);
            },
            _ =>
            {
                TerminateGame();
                GameWindow.Quit();
            },
            Config.GetUdpateLangage("DownloadBtn"), Config.GetUdpateLangage("ExitBtn"));
    }

    void OnEventServerTerminate(SysEventServerTerinate e) => GameEndTip(PropmtTipText.PROPMT_TIP_SERVER_TERMINATE);
}
