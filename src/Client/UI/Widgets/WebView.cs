/*
 * Fetches a page and shows it as plain text. Load drops the request in progress and starts a
 * routine that waits for the new one; its answer goes through ToText, or a failure message is
 * shown instead. The field _request marks which answer is still wanted.
 */
using System.Text.RegularExpressions;

namespace Vela.Client;

/// <summary>A page of the web within the interface: its text, without pictures and links.</summary>
public partial class WebView : Script
{
    WebRequest? _request;

    [Authored] public Text? text { get; set; }

    public void Load(string address)
    {
        Stop();
        StartRoutine(Fetch(_request = StartFile.Ask(address)));
    }

    IEnumerator Fetch(WebRequest request)
    {
        yield return request;
        // Stop or a newer Load has changed _request during the wait, so a late answer can't
        // overwrite newer text.
        if (request != _request || text.Alive() is not { } shown)
            yield break;
        if (request.IsError)
            LogHelper.Error($"{request.Address}: {request.Error}");
        shown.text = request.IsError ? Local("ConnectFail") : ToText(request.Text);
    }

    public void Stop()
    {
        _request?.Dispose();
        _request = null;
    }

    protected override void Disabled() => Stop();

    internal static string ToText(string page)
    {
        page = Unseen().Replace(page, "");
        // Must precede the steps below, or the line breaks they insert would be collapsed into
        // blanks too.
        page = Spaces().Replace(page, " ");
        page = Items().Replace(page, "\n• ");
        page = Breaks().Replace(page, "\n");
        page = Paragraphs().Replace(page, "\n\n");
        // Decoding comes after the tags are removed, so "&lt;b&gt;" survives as a visible "<b>".
        page = System.Net.WebUtility.HtmlDecode(Tags().Replace(page, ""));
        // "a\n\n \nb" becomes "a\n\nb": at most one empty line remains.
        return Gaps().Replace(page, static gap => gap.Value.Count(static c => c == '\n') > 1 ? "\n\n" : "\n").Trim();
    }

    [GeneratedRegex("<!--.*?-->|<(head|script|style)\\b.*?</\\1>", RegexOptions.IgnoreCase | RegexOptions.Singleline)]
    private static partial Regex Unseen();
    [GeneratedRegex("\\s+")]
    private static partial Regex Spaces();
    [GeneratedRegex("<li\\b[^>]*>", RegexOptions.IgnoreCase)]
    private static partial Regex Items();
    [GeneratedRegex("<br\\b[^>]*>|</tr>", RegexOptions.IgnoreCase)]
    private static partial Regex Breaks();
    [GeneratedRegex("</(p|div|ul|ol|table|h[1-6])>", RegexOptions.IgnoreCase)]
    private static partial Regex Paragraphs();
    /// <summary>Ends of lines with the blanks around them.</summary>
    [GeneratedRegex(" *\n[ \n]*")]
    private static partial Regex Gaps();
    [GeneratedRegex("<[^>]*>")]
    private static partial Regex Tags();
}
