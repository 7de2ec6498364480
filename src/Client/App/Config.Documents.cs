/*
 * Takes apart the texts that arrive at the start and puts the results into the static state of
 * Config. The JSON setters give JsonUtil.ReadDocument the kind of root they expect and a handler
 * for it, while the words come as plain lines. SetProfileInfo has to run before SetHttpInfo, which
 * builds addresses from ucServerIP. A new server list replaces the former one, but web addresses,
 * notifications and words build on what is there.
 */
using System.Globalization;
using System.Text.Json;

namespace Vela.Client;

public static partial class Config // reading what the servers of the start send
{
    public static void SetServerNotice(string xmlString) => mstrServerNotice = xmlString;
    public static void SetProtocol(string xmlString) => mstrProtocol = xmlString;

    /// <summary>
    /// The four properties must be present, since GetProperty throws without one. A null text
    /// becomes empty, but gameId has to be a JSON number.
    /// </summary>
    public static void SetProfileInfo(string content) => JsonUtil.ReadDocument(content, JsonValueKind.Object, "profile", static profile =>
    {
        ucServerIP = profile.GetProperty("chargeUrl").GetString() ?? "";
        groupId = profile.GetProperty("group").GetString() ?? "";
        channel = profile.GetProperty("channel").GetString() ?? "";
        gameId = profile.GetProperty("gameId").GetInt64();
    });

    /// <summary>Groups of servers. Of those that only stores see, or of the others, none are kept.</summary>
    public static void SetServerList(string content) => JsonUtil.ReadDocument(content, JsonValueKind.Array, "server list", static groups =>
    {
        // Emptied first, so that a second list replaces the first instead of adding to it.
        mDictServerList.Clear();
        mServerGroupDic.Clear();
        foreach (var group in groups.EnumerateArray())
        {
            if (group.ValueKind != JsonValueKind.Object)
                continue;
            var id = group.NumberOf("group");
            // Recorded before the servers are looked at, so a group without any still has its
            // name.
            mServerGroupDic.Add(id, group.TextOf("name"));
            if (!group.TryGetProperty("servers", out var servers) || servers.ValueKind != JsonValueKind.Array)
                continue;
            // The pattern "is var info" matches whatever comes and only names the result. A server
            // without s1, or with null there, counts as false and is kept when mbVerifyServer is
            // false.
            foreach (var server in servers.EnumerateArray())
                if (server.ValueKind == JsonValueKind.Object && ReadServer(server, id) is var info && info.s1 == mbVerifyServer)
                    mDictServerList.Add(info);
        }
    });

    /// <summary>
    /// An empty port becomes 0. The properties recommend, new and charged are required and must be
    /// true or false, as GetProperty and GetBoolean throw otherwise; s1 alone among the flags may
    /// be absent.
    /// </summary>
    static ServerInfo ReadServer(JsonElement server, int group) => new()
    {
        ID = server.TextOf("id"),
        AliasName = server.TextOf("name"), // the two names change places
        Name = server.TextOf("aliasName", ""),
        IP = server.TextOf("ip"),
        Port = server.TextOf("port", "") == "" ? 0 : server.NumberOf("port"),
        State = server.NumberOf("state"),
        Recommend = server.GetProperty("recommend").GetBoolean() ? 1 : 0,
        NewService = server.GetProperty("new").GetBoolean() ? 1 : 0,
        IsHttp = server.GetProperty("charged").GetBoolean() ? 1 : 0,
        Sremark = server.TextOf("description", ""),
        s1 = server.TryGetProperty("s1", out var reviewed) && reviewed.ValueKind != JsonValueKind.Null && reviewed.GetBoolean(),
        AreaGroupId = group,
    };

    /// <summary>Web addresses, some of them below that of the accounts' service.</summary>
    public static void SetHttpInfo(string content)
    {
        JsonUtil.ReadDocument(content, JsonValueKind.Object, "custom info", static info =>
        {
            // A later entry with the same Key replaces the earlier one. The placeholder is filled
            // in now, so a later change of ucServerIP doesn't reach the stored text.
            foreach (var pair in info.GetProperty("httpInfoList").EnumerateArray())
                mDictUpdaterHttp[pair.TextOf("Key")] = pair.TextOf("Value").Replace("{ucServerIP}", ucServerIP);
        });
        // Set after the list, so that these two win over entries of the same Key.
        mDictUpdaterHttp["PhotoUrl"] = ucServerIP + "/api/v1/role/face_upload";
        mDictUpdaterHttp["PayUrl"] = ucServerIP + "/api/v1/pay/paid";
    }

    /// <summary>Adds to the notices that the device shows by itself.</summary>
    public static void SetNotification(string content) => JsonUtil.ReadDocument(content, JsonValueKind.Array, "notifications", static notices =>
    {
        // Entries that aren't objects are passed over. cycleSeconds comes as text, and long.Parse
        // throws when it is no whole number.
        foreach (var notice in notices.EnumerateArray())
            if (notice.ValueKind == JsonValueKind.Object)
                mNotificationList.Add(new()
                {
                    id = notice.NumberOf("id"),
                    title = notice.TextOf("title"),
                    content = notice.TextOf("content"),
                    time = notice.TextOf("time"),
                    weekDay = notice.NumberOf("weekDay"),
                    cycleSeconds = long.Parse(notice.TextOf("cycleSeconds"), CultureInfo.InvariantCulture),
                });
    });

    /// <summary>Lines "key=text", where "[n]" begins a new line. Of a repeated key the first counts.</summary>
    public static void SetWordsInfo(string strWords)
    {
        // Only the first "=" divides, so "a=b=c" gives the key a and the text "b=c". A line such
        // as "a=" has a single part left and is skipped.
        foreach (var line in strWords.Split(['\r', '\n'], StringSplitOptions.RemoveEmptyEntries))
            if (line.Split('=', 2, StringSplitOptions.RemoveEmptyEntries) is [var key, var text] && !mWordsDict.TryAdd(key, text.Replace("[n]", "\n")))
                LogHelper.Info("the key is echo in local file!!! please check the key = " + key);
    }
}
