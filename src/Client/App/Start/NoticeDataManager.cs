/*
 * Fills two shared lists from texts held in Config: notices from a JSON array, and the parts of
 * the terms from XML. Init reads both and then runs its callback, if there is one. SetNotice and
 * SetProtocol can also be called alone, and replace the contents of their list rather than add to
 * it.
 */
using System.Globalization;
using System.Text.Json;

namespace Vela.Client;

/// <summary>
/// The order counts: SetProtocol casts numbers from the data to these values, so 1 is Notice and 4
/// is Gift.
/// </summary>
public enum EnumNoticeIcon { None, Notice, Activity, New, Gift, Hot, LimitedTime }

/// <summary>A notice, or a part of the terms.</summary>
public sealed class NoticeInfo
{
    public int index;
    public string strName = "";
    public List<EnumNoticeIcon>? sIcon;
    public string strText = "";
}

/// <summary>The notices and terms that the login screen shows.</summary>
public static class NoticeDataManager
{
    public static List<NoticeInfo> NoticeInfos { get; } = [];
    public static List<NoticeInfo> Protocol { get; } = [];

    public static void Init(Action? completeCallback)
    {
        SetNotice(Config.mstrServerNotice);
        SetProtocol(Config.mstrProtocol);
        completeCallback?.Invoke();
    }

    public static void SetNotice(string content) => JsonUtil.ReadDocument(content, JsonValueKind.Array, "notices", static notices =>
    {
        NoticeInfos.Clear();
        foreach (var notice in notices.EnumerateArray())
            if (notice.ValueKind == JsonValueKind.Object)
                NoticeInfos.Add(new() { index = notice.NumberOf("id"), strName = notice.TextOf("title"), strText = notice.TextOf("content") });
    });

    public static void SetProtocol(string xmlString)
    {
        // Anything before the first "<" is cut off, such as a byte order mark. Text without a "<"
        // leaves the old list as it was.
        if (xmlString.IndexOf('<') is not (>= 0 and var start))
            return;
        // From here on the old parts are gone, even if the new text turns out to have none.
        Protocol.Clear();
        if (XMLParser.Parse(xmlString[start..].Trim()).GetNodeList("Object>0>Protocol>0>Property") is not { } parts)
        {
            LogHelper.Warning("not find Activity");
            return;
        }
        // An icon text of "1,4" gives Notice and Gift; without the attribute sIcon is null, not an
        // empty list.
        foreach (var part in parts)
            Protocol.Add(new()
            {
                index = Number(part.GetValueOrDefault("@Index")),
                strName = part.GetValueOrDefault("@Name") as string ?? "",
                strText = part.GetValueOrDefault("@Text") as string ?? "",
                sIcon = part.GetValueOrDefault("@Icon") is string icons ? [.. icons.Split(',').Select(static icon => (EnumNoticeIcon)Number(icon))] : null,
            });
    }

    /// <summary>
    /// Null, text that is no number and overflow all give 0, which for an icon means None.
    /// </summary>
    static int Number(object? text) => int.TryParse(text as string, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
