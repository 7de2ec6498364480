namespace Vela.Client;

/// <summary>Shows boxes and waiting notes of the login and the connection on the small overlay, which works at any time.</summary>
public class GameTipWindow
{
    const string CodeKey = "TipErrorCode", CodeMark = "TipErrorCode_";

    public virtual void ShowMessageBox(string content, PromptType.Style style, PromptType.CallFunction? sureFunc, PromptType.CallFunction? cancelFunc,
        string sureText, string cancelText, int limitTimeToSure) =>
        UIManager.OpenUILoadingPanel(GetText(content), style, sureFunc, cancelFunc, sureText, cancelText, limitTimeToSure);

    /// <summary>
    /// Of the tables, or of those that are there before them. An error code without a text of its own gets the usual words
    /// and its number.
    /// </summary>
    internal static string GetText(string content)
    {
        if (GetStringIfAny(content, StringType.CommonLocal) is { } text)
            return text;
        if (Config.GetUdpateLangage(content) is var early && early != content)
            return early;
        var usual = Local(CodeKey);
        return content.Contains(CodeMark) ? $"{usual} ({content.Replace(CodeMark, "")})" : usual;
    }

    public virtual int ShowLoadding(string strMsg, bool bTranslateText)
    {
        UIManager.OpenUILoadingPanel(bTranslateText ? Local(strMsg) : strMsg, 0);
        return 0;
    }

    public virtual void HideLoadding(int nLoadingId)
    {
        if (nLoadingId >= 0)
            UIManager.HideUILoadingPanel(false);
    }
}
