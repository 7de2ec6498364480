/*
 * Asks a web service for rankings across servers and passes its answers to listeners by the kind
 * of request. The address must be set first, and listeners registered with Listen before the
 * answer comes. Ask then builds a list of values, GlobalRankQuery posts it as one line of text,
 * and the decoded answer returns through OnGlobaRank to the listeners of its kind.
 * RankManager.Init clears these listeners, so they must be registered again after it.
 */
using System.Text;

namespace Vela.Client;

/// <summary>What the service for rankings of all servers can be asked.</summary>
public enum GlobalRankREQ
{
    /// <summary>
    /// Ask sends these as numbers counted from 0, and OnGlobaRank turns the number in the answer
    /// back into a kind: REQ_GET_SCORE is 2, REQ_GET_RANGE is 5. A name put in between would shift
    /// all behind it, so the order must stay as the service knows it.
    /// </summary>
    REQ_SET_SCORE, REQ_SET_EXTRA, REQ_GET_SCORE, REQ_GET_EXTRA, REQ_GET_RANK, REQ_GET_RANGE, REQ_DEL, REQ_SET_SCORE_EXTRA, REQ_SET_GLOBAL_DATA,
    REQ_GET_GLOBAL_DATA, REQ_GET_RANGE_BY_SCORE, REQ_REBUILD, REQ_DESTROY, REQ_DESTROY_ALL, REQ_DESTROY_GLOBAL_DATA, REQ_SAVE, REQ_SHUTDOWN, REQ_REWRITE,
    REQ_LIST, REQ_DUMP, REQ_UNKNOWN,
}

/// <summary>Sends a list of values to a web address, and hands the one that comes back to whoever sent it.</summary>
public static class GlobalRankQuery
{
    public delegate void OnWebReqCallBack(ValueList answer, WebLoadStatus state);

    /// <summary>
    /// True means only that the request was handed to the loader; whether it succeeded is told
    /// later by the state given to the callback. False means that the values couldn't be encoded,
    /// and then the callback isn't called.
    /// </summary>
    public static bool PostRequest(string strUrl, ValueList postData, OnWebReqCallBack onResposne)
    {
        if (!TextProtocal.EncodeMessage(postData, out var line))
            return false;
        var loader = Instance.Get<WebStreamLoader>() ?? (SceneObject.Find("GameLoader") ?? new SceneObject("GameLoader")).Add<WebStreamLoader>();
        loader.ReadStreamStr(strUrl, Encoding.UTF8.GetBytes(line + "\r\n\0"), (content, state) => Answer(onResposne, content, state));
        return true;
    }

    static void Answer(OnWebReqCallBack onResposne, string content, WebLoadStatus state)
    {
        // The callback runs even when nothing came back, with an empty list. The list is released
        // right after it, so whoever needs a value later must take it out before returning.
        var answer = ValueList.Get();
        if (content.Length > 0)
            TextProtocal.DeocdeMessage(content, answer);
        onResposne(answer, state);
        answer.Release();
    }
}

public static partial class RankManager // rankings of all servers together
{
    /// <summary>
    /// Caps the rows of one request. GetGlobalRank turns a start from 0 into first and last places
    /// from 1: start 0 with 20 rows asks for 1 to 20, start 50 with 80 rows for 51 to 100.
    /// </summary>
    const int GLOBALRANK_MAX_SHOW_ROWS = 50;

    /// <summary>
    /// Listeners stay after an answer, unlike those in on_rank_callbacks, so one registration
    /// serves many requests.
    /// </summary>
    static readonly DictionaryEx<GlobalRankREQ, UserDelegate> global_rank_callbacks = new();
    static string? simple_url;

    /// <summary>Where the service is. Without one nothing is asked.</summary>
    public static void set_global_rank_addr(string host) => simple_url = host.Length == 0 ? null : $"http://{host}/";

    /// <summary>The callback gets the answer's <see cref="ValueList"/>, which holds until it returns.</summary>
    public static void Listen(GlobalRankREQ kind, UserDelegate.OnCallBack callback)
    {
        if (!global_rank_callbacks.TryGetValue(kind, out var calls))
            global_rank_callbacks[kind] = calls = new();
        calls.AppendCalls(callback);
    }

    /// <param name="rank_start">From 0.</param>
    public static bool GetGlobalRank(string rankName, int rank_start, int rows) =>
        Ask(rankName, GlobalRankREQ.REQ_GET_RANGE, rankName, rank_start + 1, rank_start + Math.Clamp(rows, 0, GLOBALRANK_MAX_SHOW_ROWS));

    public static bool GetGlobalRank(string rankName, string uid) => AskAbout(rankName, uid, GlobalRankREQ.REQ_GET_RANK);
    public static bool GetGlobalScore(string rankName, string uid) => AskAbout(rankName, uid, GlobalRankREQ.REQ_GET_SCORE);
    public static bool GetGlobalExtra(string rankName, string uid) => AskAbout(rankName, uid, GlobalRankREQ.REQ_GET_EXTRA);
    public static bool GetGlobalData(string uid) => Ask("Global", GlobalRankREQ.REQ_GET_GLOBAL_DATA, uid);

    static bool AskAbout(string rankName, string uid, GlobalRankREQ kind) => uid.Length > 0 && Ask(rankName, kind, rankName, uid);

    static bool Ask(string page, GlobalRankREQ kind, params Args values)
    {
        if (simple_url is null || page.Length == 0)
            return false;
        var message = ValueList.Get();
        // This cell puts the kind at index 1, the same place where OnGlobaRank looks for it in the
        // answer.
        message.AddInt32(0);
        message.AddInt32((int)kind);
        foreach (var value in values)
            message.AddBoxed(value);
        var isSent = GlobalRankQuery.PostRequest($"{simple_url}{Uri.EscapeDataString(page)}/", message, OnGlobaRank);
        // Can be released at once, because PostRequest has already turned it into text.
        message.Release();
        return isSent;
    }

    static void OnGlobaRank(ValueList answer, WebLoadStatus state)
    {
        // A failed request ends here without a word to the listeners.
        if (state == WebLoadStatus.WLS_SUCCESS && global_rank_callbacks.TryGetValue((GlobalRankREQ)answer.GetInt32(1, 0), out var calls))
            calls.ExecuteCalls([answer]);
    }
}
