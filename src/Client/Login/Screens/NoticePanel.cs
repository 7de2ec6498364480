using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>The game's notice or its terms, as a text of its own or as a page of the web.</summary>
public sealed partial class NoticePanel : PanelLogic
{
    public enum NoticeStyle { NOTICE, PROTOCOL }

    SceneObject _webFrame = null!, _textFrame = null!, _accept = null!;
    Text _title = null!, _content = null!;
    UIToggle _accepted = null!;
    NoticeStyle _style;
    Action? _afterTerms, _afterNotice;

    public override void OnInit()
    {
        base.OnInit();
        (_webFrame, _textFrame) = (uiComBind!.Get<SceneObject>("page_Web")!, uiComBind.Get<SceneObject>("page_Local")!);
        BindButton(uiComBind.Get<Button>("Btn_close"), HideSelf);
        BindButton(uiComBind.Get<Button>("Btn_close2"), HideSelf);
        OnInitLocal();
        OnInitWeb();
    }

    public void OnInitLocal()
    {
        (_title, _content) = (uiComBind!.Get<Text>("TextEventName")!, uiComBind.Get<Text>("Text")!);
        (_accept, _accepted) = (uiComBind.Get<SceneObject>("UserTip")!, uiComBind.Get<UIToggle>("UIToggle")!);
        BindButton(uiComBind.Get<Button>("Background"), HideSelf, ButtonAniType.none);
        _accepted.SetIsOnSilently(Config.agreeProtocol);
        BindToggle(_accepted, static accepted => Config.agreeProtocol = accepted);
    }

    /// <param name="showParams">The style; then what happens when the accepted terms are closed, and when the notice is.</param>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [NoticeStyle style, .. var actions] || actions.Length is not (0 or 2))
        {
            LogHelper.Info("NoticePanel ShowParams Error");
            return;
        }
        _style = style;
        (_afterTerms, _afterNotice) = actions is [var terms, var notice] ? ((Action?)terms, (Action?)notice) : (null, null);
        _accept.SetActive(style == NoticeStyle.PROTOCOL);
        var address = style == NoticeStyle.PROTOCOL ? Config.protocolUrl : Config.mstrNoticeUrl;
        var isWeb = address.Contains(".html");
        LogHelper.Info($"NoticePanel shows {(isWeb ? address : "its own text")}");
        if (isWeb)
            OnOpenWeb(address);
        else
            OnOpenLocal();
    }

    public void OnOpenLocal()
    {
        _webFrame.SetActive(false);
        _textFrame.SetActive(true);
        UpdateContext(_style);
    }

    public void UpdateContext(NoticeStyle ns)
    {
        var isTerms = ns == NoticeStyle.PROTOCOL;
        var entry = (isTerms ? NoticeDataManager.Protocol : NoticeDataManager.NoticeInfos).FirstOrDefault();
        _title.text = entry is null ? GetString(isTerms ? "Protocal" : "Notice", StringType.CommonLocal) : GetStringOrText(entry.strName);
        _content.text = entry is null ? GetString(isTerms ? "NoProtocal" : "NoNotice", StringType.CommonLocal) : GetStringOrText(entry.strText);
    }

    public override void OnHide()
    {
        base.OnHide();
        OnHideWeb();
        OnHideLocal();
    }

    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        OnHideWeb();
        if (!forceClose) // the player did it
            OnHideLocal();
    }

    public void OnHideLocal()
    {
        if (_style == NoticeStyle.NOTICE)
            _afterNotice?.Invoke();
        else if (_accepted.isOn)
            _afterTerms?.Invoke();
        else
            SystemText.ShowNoneSystemText(LoginPanel.TermsMissing, null);
    }
}
