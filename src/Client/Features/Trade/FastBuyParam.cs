namespace Vela.Client;

/// <summary>What <see cref="FastBuyPanel"/> shows of a notice.</summary>
public sealed class FastBuyParam(FastNoticeTpl notice)
{
    /// <summary>A <see cref="FastNoticeKind"/>.</summary>
    public int id = notice.ID;
    public string title = GetString(notice.ID, StringType.FastNoticeTitle);
    public string content = GetString(notice.ID, StringType.FastNoticeContent);
    public string btnContent = GetString(notice.ID, StringType.FastNoticeBtnContent);
    public string icon = notice.sIcon;
    /// <summary>Where the button leads: a row of <see cref="FuncRecData"/>, and a parameter for it.</summary>
    public int funcRec = notice.FuncRec;
    public string param = notice.ID == (int)FastNoticeKind.AFK ? GameConfigManager.GetStrVal("HangupIds") : notice.sParam;
}
