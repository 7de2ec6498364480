/*
 * Shows the notice or the terms in a web view, laid over the place that the panel has for each.
 * OnInit gets the parts ready through OnInitWeb, and OnOpen comes here when showWebPage is set.
 */
namespace Vela.Client;

public sealed partial class NoticePanel // as a page of the web
{
    UIRect _noticePlace = null!, _termsPlace = null!;
    WebView _page = null!;

    public void OnInitWeb()
    {
        (_noticePlace, _termsPlace) = (Child<UIRect>("rect_Notice"), Child<UIRect>("rect_Protocol"));
        _page = Child<WebView>("WebView");
    }

    /// <inheritdoc cref="OnOpen"/>
    public void OnOpenWeb(Args? showParams)
    {
        // Actions that are left out become null, so a style alone is enough. Without a style,
        // curStyle and the actions of the last time stay.
        if (showParams is [NoticeStyle style, .. var actions])
            SetStyle(style, actions.ElementAtOrDefault(0) as Action, actions.ElementAtOrDefault(1) as Action);
        var isTerms = curStyle == NoticeStyle.PROTOCOL;
        _textFrame.SetActive(isTerms);
        _webFrame.SetActive(!isTerms);
        if (isTerms)
            _title.text = Local("Protocal");
        _content.text = "";
        _page.sceneObject.SetActive(true);
        // The page takes its size before the address is built, because UpdateWebView measures it:
        // a height of 600 at a scale of 1.5 gives h=900.
        CopyRectTransform((UIRect)_page.transform, isTerms ? _termsPlace : _noticePlace);
        var address = $"{AddressOf(curStyle)}?h={UpdateWebView(_page)}"; // pages look for just that
        LogHelper.InfoFormat(isTerms ? "protocol url:{0}" : "notice url:{0}", address);
        _page.Load(address);
    }

    public static void CopyRectTransform(UIRect a, UIRect b)
    {
        a.position = b.position;
        a.SetSize(b.size);
    }

    /// <summary>The height of the page in pixels of the screen: pages fit themselves to it.</summary>
    public int UpdateWebView(WebView view) => UpdateWebViewInsets(view);

    /// <inheritdoc cref="UpdateWebView"/>
    public int UpdateWebViewInsets(WebView view) => (int)(((UIRect)view.transform).size.Y * (Get<Canvas>()?.scaleFactor ?? 1));

    public void OnHideWeb() => _page.sceneObject.SetActive(false);
}
