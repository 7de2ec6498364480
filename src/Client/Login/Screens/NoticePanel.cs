/*
 * Shows the notice or the terms and calls back when the player leaves them. OnOpen picks the local
 * text or the web page by the address that belongs to the style. SetStyle keeps the style and both
 * actions until the panel goes away; then OnHideLocal chooses by them what to run.
 */
namespace Vela.Client;

/// <summary>The game's notice or its terms, as a text of its own or as a page of the web.</summary>
public sealed partial class NoticePanel : PanelLogic
{
    public enum NoticeStyle { NOTICE, PROTOCOL }

    SceneObject _webFrame = null!, _textFrame = null!, _accept = null!;
    Text _title = null!, _content = null!;
    UIToggle _accepted = null!;
    NoticeStyle curStyle;
    bool showWebPage;
    Action? callback_protocol, callback_notice;

    /// <summary>What is shown of the game's own news or terms.</summary>
    public NoticeInfo? NoticeStr { get; private set; }
    public NoticeInfo? ProtocolStr { get; private set; }

    public override Button? EnterButton => Child<Button>("Btn_close");

    public override void OnInit()
    {
        base.OnInit();
        (_webFrame, _textFrame) = (Child("page_Web"), Child("page_Local"));
        BindButton(Child<Button>("Btn_close"), HideSelf);
        BindButton(Child<Button>("Btn_close2"), HideSelf);
        OnInitLocal();
        OnInitWeb();
    }

    public void OnInitLocal()
    {
        (_title, _content) = (Child<Text>("TextEventName"), Child<Text>("Text"));
        (_accept, _accepted) = (Child("UserTip"), Child<UIToggle>("UIToggle"));
        BindButton(Child<Button>("Background"), HideSelf, ButtonAniType.none);
        BindToggle(_accepted, static accepted => Config.agreeProtocol = accepted);
    }

    /// <param name="showParams">The style; then what happens when the accepted terms are closed, and when the notice is. None for the page of the last time.</param>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // The answer may have changed on the login panel since the last time, as its toggle writes
        // the same setting.
        _accepted.SetIsOnSilently(Config.agreeProtocol);
        // An address with ".html" anywhere in it, such as "a.html?x=1", opens as a page. Without a
        // style showWebPage keeps its last value, so the same kind of view returns.
        if (showParams is [NoticeStyle style, ..])
            showWebPage = AddressOf(style).Contains(".html");
        LogHelper.Info(showWebPage ? "NoticePanel shows a page of the web" : "NoticePanel shows its own text");
        if (showWebPage)
            OnOpenWeb(showParams);
        else
            OnOpenLocal(showParams);
    }

    static string AddressOf(NoticeStyle style) => style == NoticeStyle.PROTOCOL ? Config.protocolUrl : Config.mstrNoticeUrl;

    public void OnOpenLocal(Args? showParams)
    {
        _webFrame.SetActive(false);
        _textFrame.SetActive(true);
        // Just two shapes are taken: the style alone, or the style with both actions, where null
        // stands for no action. Anything else is logged and leaves the text, the style and the
        // actions as they were.
        if (showParams is [NoticeStyle style])
            UpdateContext(style, null, null);
        else if (showParams is [NoticeStyle ns, var afterTerms, var afterNotice])
            UpdateContext(ns, (Action?)afterTerms, (Action?)afterNotice);
        else
            LogHelper.Info("NoticePanel ShowParams Error");
    }

    public void UpdateContext(NoticeStyle ns, Action? protocolAct, Action? noticeAct)
    {
        // This has to come before SetStyle, which fills the actions again. It also drops the entry
        // of the other style, so at most one of NoticeStr and ProtocolStr is set afterwards.
        ClearStrContext();
        SetStyle(ns, protocolAct, noticeAct);
        if (ns == NoticeStyle.PROTOCOL)
            Write(ProtocolStr = NoticeDataManager.Protocol.FirstOrDefault(), "Protocal", "NoProtocal");
        else
            Write(NoticeStr = NoticeDataManager.NoticeInfos.FirstOrDefault(), "Notice", "NoNotice");
    }

    void SetStyle(NoticeStyle ns, Action? protocolAct, Action? noticeAct)
    {
        (curStyle, callback_protocol, callback_notice) = (ns, protocolAct, noticeAct);
        _accept.SetActive(ns == NoticeStyle.PROTOCOL);
    }

    /// <summary>
    /// Without an entry both texts come from the local keys: an empty list of notices gives the
    /// texts for "Notice" and "NoNotice".
    /// </summary>
    void Write(NoticeInfo? entry, string usualTitle, string usualText)
    {
        _title.text = entry is null ? Local(usualTitle) : GetStringOrText(entry.strName);
        _content.text = entry is null ? Local(usualText) : GetStringOrText(entry.strText);
    }

    public void ClearStrContext()
    {
        (callback_protocol, callback_notice) = (null, null);
        (NoticeStr, ProtocolStr) = (null, null);
    }

    public override void OnHide()
    {
        base.OnHide();
        OnHideWeb();
        OnHideLocal();
    }

    /// <summary>
    /// A forced close takes the page away but runs no action and shows no reminder.
    /// </summary>
    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        OnHideWeb();
        if (!forceClose) // the player did it
            OnHideLocal();
    }

    /// <summary>
    /// It serves the web page too, in spite of its name. A notice runs its action regardless of the
    /// toggle; the terms run theirs only if the toggle is on, otherwise the player is told that
    /// they are missing.
    /// </summary>
    public void OnHideLocal()
    {
        if (curStyle == NoticeStyle.NOTICE)
            callback_notice?.Invoke();
        else if (_accepted.isOn)
            callback_protocol?.Invoke();
        else
            SystemText.ShowNoneSystemText(LoginPanel.TermsMissing, null);
    }
}
