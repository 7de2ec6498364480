using System.Globalization;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using static Vela.Client.FriendDefine;

namespace Vela.Client;

/// <summary>
/// Private chats are kept on the device: a folder for each partner, with an overview and a file that has a line of JSON for each
/// message. A worker reads them; they are written one by one, at most one in a frame.
/// </summary>
public static partial class ChatModule
{
    /// <summary>What happened to the stored chats.</summary>
    public enum ChatInfoHandler { Add, Remove, Modify }

    const int KeptPartners = 30;

    static readonly JsonSerializerOptions Readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
    static readonly Queue<RecentChatInfo> chatIOQueue = [];
    static string curChatUid = "";
    static Operation? _reading;

    /// <summary>The chats by the ids of the partners.</summary>
    public static Dictionary<string, RecentFriendInfo> recentFriendDic { get; } = [];

    /// <summary>Gets a <see cref="ChatInfoHandler"/> and, after a new line, the partner's id.</summary>
    public static UserDelegate privateChatCallBack { get; } = new();

    // Folders

    /// <summary>Ids name folders, and those of partners come over the network.</summary>
    static bool IsFolderName(string uid) =>
        uid.Length > 0 && uid.Trim('.', ' ').Length > 0 && uid.IndexOfAny(['/', '\\', ':']) < 0 && uid.IndexOfAny(Path.GetInvalidFileNameChars()) < 0;

    /// <summary>Where the chats of this role lie; made when missing.</summary>
    public static string GetChatRootPath() => RootOf(curChatUid);
    static string RootOf(string own) => IsFolderName(own) ? Made(Path.Combine(Config.mstrLocalRootPath, ChatRootDir, own)) : "";

    /// <summary>Where the chat with a partner lies; made when missing, and empty for an id that can't name a folder.</summary>
    public static string GetChatPath(string uid) => PathIn(GetChatRootPath(), uid);
    static string PathIn(string root, string uid) => IsFolderName(uid) && root.Length > 0 ? Made(Path.Combine(root, ChatFriendTitle + uid)) : "";

    static string Made(string folder) => Directory.CreateDirectory(folder).FullName;

    // What changes

    /// <summary>Keeps a private line.</summary>
    /// <param name="bSend">The player wrote it.</param>
    public static void AddPrivateToLocal(ChatInfo line, bool bSend) => chatIOQueue.Enqueue(new()
    {
        uid = line.uid, content = line.text, time = line.time, bSend = bSend, specialType = line.specialType, mode = PrivateChatMode.Add,
    });

    /// <summary>The player has read what is new: see <see cref="RecentFriendInfo.isNew"/>.</summary>
    public static void ModifyChatState(string uid) => chatIOQueue.Enqueue(new() { uid = uid, mode = PrivateChatMode.Modify });

    /// <summary>The player sees the chat with this partner.</summary>
    public static void SeeChat(string uid)
    {
        Preferences.Delete(NewsOf(uid));
        if (!recentFriendDic.TryGetValue(uid, out var partner) || !partner.isNew)
            return;
        partner.isNew = false;
        ModifyChatState(uid);
    }

    /// <summary>Something of this partner wasn't seen yet, be it in an earlier game.</summary>
    public static bool HasNews(string uid) => Preferences.Has(NewsOf(uid));

    /// <summary>Others choose their ids, so these marks must not be taken for settings.</summary>
    static string NewsOf(string uid) => $"UnreadChat_{curChatUid}_{uid}";

    /// <summary>Somebody to whom the player is about to write for the first time.</summary>
    public static void AddPartner(string uid)
    {
        if (IsFolderName(uid))
            recentFriendDic.TryAdd(uid, new() { uid = uid, time = UtilTools.GetUtcSconds() });
    }

    /// <summary>The question of somebody who wants to be a friend is answered, however often it was asked. False when there was none.</summary>
    public static bool RemoveApplications(string uid)
    {
        if (!recentFriendDic.TryGetValue(uid, out var partner) || partner.chatContentList.RemoveAll(static line => line.specialType == MessageDefine.PrivateChatType.Friend) == 0)
            return false;
        chatIOQueue.Enqueue(new() { uid = uid, mode = PrivateChatMode.Remove });
        return true;
    }

    /// <summary>Forgets the first line with this content.</summary>
    public static void RemoveChatInfo(string uid, string content)
    {
        if (recentFriendDic.TryGetValue(uid, out var partner) && partner.chatContentList.Find(line => line.content == content) is { } line)
            partner.chatContentList.Remove(line);
        chatIOQueue.Enqueue(new() { uid = uid, mode = PrivateChatMode.Remove });
    }

    /// <summary>Forgets all lines of a partner, at once.</summary>
    public static void RemoveAllChatInfo(string uid)
    {
        if (!recentFriendDic.ContainsKey(uid) || GetChatPath(uid) is not { Length: > 0 } folder)
            return;
        recentFriendDic[uid] = new() { uid = uid };
        FileUtils.DeleteFile(Path.Combine(folder, ChatFile));
        if (ObjectManager.mRole is { } role && role.applyFriendList.Contains(uid))
            role.RemoveApplyFriend(uid);
        privateChatCallBack.ExecuteCalls([ChatInfoHandler.Remove]);
    }

    public static void DeleteRecentChatPath(string uid)
    {
        if (GetChatPath(uid) is { Length: > 0 } folder)
            FileUtils.DeleteFile(Path.Combine(folder, ChatOverview));
    }

    /// <summary>Each frame: what was asked for first.</summary>
    public static void Update()
    {
        if (_reading is null && curChatUid.Length > 0 && chatIOQueue.TryDequeue(out var request) && Handle(request) is { } change)
            privateChatCallBack.ExecuteCalls(change);
    }

    /// <summary>The role or the game goes: what waits is written now.</summary>
    public static void WriteAll()
    {
        foreach (var line in Incoming)
            if (line.type == ChatType.Private)
                AddPrivateToLocal(line, bSend: false);
        Incoming.RemoveAll(static line => line.type == ChatType.Private);
        _reading = null; // of no use any more, and what waits for it must not come to the next role
        while (curChatUid.Length > 0 && chatIOQueue.TryDequeue(out var request))
            Handle(request);
    }

    /// <summary>Answers what to tell the listeners.</summary>
    static Args? Handle(RecentChatInfo request)
    {
        try
        {
            if (GetChatPath(request.uid) is not { Length: > 0 } folder)
                return null;
            recentFriendDic.TryGetValue(request.uid, out var partner);
            switch (request.mode)
            {
                case PrivateChatMode.Add:
                    Add(folder, request);
                    return [ChatInfoHandler.Add, request.uid];
                case PrivateChatMode.Modify:
                    if (partner is not null)
                        SaveChatOverview(folder, partner);
                    return [ChatInfoHandler.Modify];
                default:
                    if (partner is not null)
                        FileUtils.WriteAllLine(Path.Combine(folder, ChatFile), [.. partner.chatContentList.Select(ToJson)]);
                    return [ChatInfoHandler.Remove];
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogHelper.Error($"[Chat] not written: {e}");
            return null;
        }
    }

    static void Add(string folder, RecentChatInfo line)
    {
        if (!recentFriendDic.TryGetValue(line.uid, out var partner))
            recentFriendDic[line.uid] = partner = new() { uid = line.uid };
        line.content = CleanMarkup(Escaped().Replace(line.content, static code => ((char)Convert.ToInt32(code.Groups[1].Value, 16)).ToString()));
        if (!line.bSend && line.content.Length > 0 && partner.chatContentList.Exists(known => !known.bSend && known.time == line.time && known.content == line.content))
            return; // told again, as the line broke before the server could know that it was read
        (partner.isNew, partner.time) = (!line.bSend, line.time);
        SaveChatOverview(folder, partner);
        if (line.content.Length > 0)
        {
            FileUtils.WriteLine(Path.Combine(folder, ChatFile), ToJson(line));
            partner.chatContentList.Add(line);
        }
        if (!line.bSend && !HasNews(line.uid))
            Preferences.SetText(NewsOf(line.uid), line.uid);
    }

    [GeneratedRegex(@"\\u([0-9A-Fa-f]{4})")]
    private static partial Regex Escaped();

    // How they are written: all values are texts

    static void SaveChatOverview(string folder, RecentFriendInfo partner) => FileUtils.Write(Path.Combine(folder, ChatOverview), new JsonObject
    {
        [ChatFileUid] = partner.uid, [ChatFileNew] = Digit(partner.isNew), [ChatFileTime] = Text(partner.time),
    }.ToJsonString(Readable), FileMode.Create);

    static string ToJson(RecentChatInfo line) => new JsonObject
    {
        [ChatFileUid] = line.uid, [ChatFileContent] = line.content, [ChatFileSend] = Digit(line.bSend), [ChatFileTime] = Text(line.time), [ChatFileSpecialType] = Text((int)line.specialType),
    }.ToJsonString(Readable);

    static string Digit(bool value) => value ? "1" : "0";
    static string Text(long value) => value.ToString(CultureInfo.InvariantCulture);

    /// <summary>Nothing for what is no object.</summary>
    static JsonObject? Parse(string? json)
    {
        try
        {
            return string.IsNullOrWhiteSpace(json) ? null : JsonNode.Parse(json) as JsonObject;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    static string Read(JsonObject json, string key) => json[key]?.ToString() ?? "";
    static long ReadNumber(JsonObject json, string key) => long.TryParse(Read(json, key), CultureInfo.InvariantCulture, out var number) ? number : 0;

    static RecentChatInfo ReadLine(JsonObject json, string uid) => new()
    {
        uid = uid, content = Read(json, ChatFileContent), time = ReadNumber(json, ChatFileTime), bSend = ReadNumber(json, ChatFileSend) == 1,
        specialType = (MessageDefine.PrivateChatType)ReadNumber(json, ChatFileSpecialType), mode = PrivateChatMode.Add,
    };

    // Reading them

    /// <summary>A role has logged in: its chats are read.</summary>
    public static void InitPrivateChatModule()
    {
        recentFriendDic.Clear();
        var own = curChatUid = ObjectManager.mRole?.mstrUid ?? "";
        var reading = _reading = Jobs.Run(() => ReadAll(own));
        if (reading.Done)
            TakeRead(reading);
        else
            reading.Completed += TakeRead;
    }

    static void TakeRead(Operation reading)
    {
        if (reading != _reading)
            return; // another role has come
        _reading = null;
        foreach (var partner in reading.Result as List<RecentFriendInfo> ?? [])
            recentFriendDic[partner.uid] = partner;
        if (ObjectManager.mRole is { } role)
            FindApplicants(role);
        if (recentFriendDic.Values.Any(static partner => partner.isNew))
            privateChatCallBack.ExecuteCalls([ChatInfoHandler.Modify]); // written in an earlier game, and the badge has been asked already
    }

    /// <summary>The role is new in each scene: whose question still stands in the stored chats waits for its answer.</summary>
    internal static void FindApplicants(CRoleObject role)
    {
        if (curChatUid != role.mstrUid)
            return; // they are another role's, and its own ones are read soon
        foreach (var (uid, partner) in recentFriendDic)
            if (!role.applyFriendList.Contains(uid) && partner.chatContentList.Exists(static line => line.specialType == MessageDefine.PrivateChatType.Friend))
                role.AddApplyFriend(uid);
    }

    // On a worker

    static List<RecentFriendInfo> ReadAll(string own)
    {
        var partners = new List<RecentFriendInfo>();
        if (RootOf(own) is not { Length: > 0 } root)
            return partners;
        try
        {
            TakeOverOldFile(root, own);
            DeleteOldest(root);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogHelper.Error($"[Chat] old chats stay as they are: {e}");
        }
        foreach (var folder in Directory.GetDirectories(root, ChatFriendTitle + "*"))
            try
            {
                if (Load(folder) is { } partner)
                    partners.Add(partner);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                LogHelper.Error($"[Chat] {folder} can't be read: {e}");
            }
        return partners;
    }

    static JsonObject? ReadOverview(string folder) => Parse(FileUtils.Read(Path.Combine(folder, ChatOverview)));

    static RecentFriendInfo? Load(string folder)
    {
        if (ReadOverview(folder) is not { } overview || Read(overview, ChatFileUid) is not { Length: > 0 } uid)
            return null;
        var partner = new RecentFriendInfo { uid = uid, isNew = ReadNumber(overview, ChatFileNew) == 1, time = ReadNumber(overview, ChatFileTime) };
        foreach (var text in FileUtils.ReadAllLine(Path.Combine(folder, ChatFile)) ?? [])
            if (Parse(text) is { } json && Read(json, ChatFileUid) == uid)
                partner.chatContentList.Add(ReadLine(json, uid));
        return partner;
    }

    /// <summary>Only the partners of the last time are kept.</summary>
    static void DeleteOldest(string root)
    {
        var folders = Directory.GetDirectories(root, ChatFriendTitle + "*");
        if (folders.Length <= KeptPartners)
            return;
        var byTime = folders.Where(static folder => !File.Exists(Path.Combine(folder, ChatOverview)) || ReadOverview(folder) is not null)
            .OrderBy(static folder => ReadOverview(folder) is { } overview ? ReadNumber(overview, ChatFileTime) : 0).ToArray();
        foreach (var folder in byTime.Take(byTime.Length - KeptPartners))
            Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Earlier versions had one file for all: after its head a block for each partner, each followed by fifty for the lines, with
    /// JSON in UTF-8 that zeros fill up.
    /// </summary>
    static void TakeOverOldFile(string root, string own)
    {
        var old = Path.Combine(Config.mstrLocalRootPath, ChatFile + own);
        if (FileUtils.ReadBytes(old) is not { } bytes)
            return;
        try
        {
            var (at, block, uid) = (ChatHeaderSize, 0, "");
            for (; at < bytes.Length; block++)
            {
                var isPartner = block % (ChatContentRowMax + 1) == 0;
                var size = isPartner ? RecentFriendSize : ChatContentSize;
                var json = Parse(Encoding.UTF8.GetString(bytes.AsSpan(at, Math.Min(size - 1, bytes.Length - at))).Trim('\0'));
                at += size;
                if (isPartner)
                    uid = json is null ? "" : TakeOverPartner(root, json);
                else if (json is not null && PathIn(root, uid) is { Length: > 0 } folder)
                    FileUtils.WriteLine(Path.Combine(folder, ChatFile), ToJson(ReadLine(json, uid)));
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogHelper.Error($"[Chat] of the old chats some are lost: {e}");
        }
        FileUtils.DeleteFile(old); // last, so that a crash before here loses nothing
    }

    static string TakeOverPartner(string root, JsonObject json)
    {
        var uid = Read(json, ChatFileUid);
        if (PathIn(root, uid) is { Length: > 0 } folder && !File.Exists(Path.Combine(folder, ChatOverview)))
            SaveChatOverview(folder, new() { uid = uid, isNew = Read(json, ChatFileNew) == "1", time = ReadNumber(json, ChatFileTime) });
        return uid;
    }
}
