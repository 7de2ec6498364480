/*
 * Takes three kinds of server message: a system text, a line that a player says now, and the
 * earlier lines of a channel. Each handler reads its values by fixed positions, so a change in the
 * order of the arguments must be followed here. Spoken and earlier lines have their markup
 * cleaned, are checked against the blocked names and then go to ChatModule, which keeps them;
 * nothing is stored here. Only a line said now can also appear over the speaker's head, through
 * ShowSaid.
 */
using System.Globalization;

namespace Vela.Client;

public static partial class MessageHandler // what the server and other players say
{
    /// <summary>One of the data's messages, with what its text leaves open.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_SYSINFO)]
    static void OnMsgChatSystemCallBack(int id, ValueList args, object? context)
    {
        var message = args.GetInt32(0, 0);
        // The first argument is the message's number and the others fill its text. An empty list
        // would give a length of -1, hence the lower bound.
        var values = new object?[Math.Max(args.GetCount() - 1, 0)];
        for (var i = 0; i < values.Length; i++)
            values[i] = TextOf(args, i + 1);
        // If a text can't be made or shown, that ends in the log with its number and doesn't reach
        // whoever dispatched the message.
        try
        {
            SystemText.ShowNoneSystemText(message, values);
        }
        catch (Exception e)
        {
            LogHelper.Error($"SystmInfo:{message} is error: {e}");
        }
    }

    /// <summary>
    /// Numbers are written the same under every system language, so 1.5 never becomes "1,5". Types
    /// not listed give the word "null".
    /// </summary>
    static string TextOf(ValueList args, int index) => args.GetType(index) switch
    {
        VarType.VT_BOOL => args.GetBool(index, false) ? "true" : "false",
        VarType.VT_INT32 => args.GetInt32(index, 0).ToString(CultureInfo.InvariantCulture),
        VarType.VT_INT64 => args.GetInt64(index, 0).ToString(CultureInfo.InvariantCulture),
        VarType.VT_F32 => args.GetFloat(index, 0).ToString(CultureInfo.InvariantCulture),
        VarType.VT_F64 => args.GetDouble(index, 0).ToString(CultureInfo.InvariantCulture),
        VarType.VT_STRING or VarType.VT_WIDESTR => args.GetString(index, ""),
        VarType.VT_OBJECT => args.GetObject(index, ObjectID.zero).ToString(),
        _ => "null",
    };

    /// <summary>A player says something.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_SPEECH)]
    static void OnMsgChatPlayerCallBack(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        // A recorded voice has its address and its length before the text.
        var (isVoice, at) = args.GetInt32(1, 0) != 0 ? (true, 4) : (false, 2);
        // All later places are counted from the text's: the level is argument 4 in a written line
        // and 6 in a recorded one.
        var line = new ChatInfo
        {
            type = (ChatType)args.GetInt32(0, 0), VoiceID = isVoice ? args.GetString(2, "") : "", VoiceDate = isVoice ? args.GetInt32(3, 0) : 0,
            text = ChatModule.CleanMarkup(args.GetWideStr(at, "")), name = ChatModule.CleanMarkup(args.GetWideStr(at + 1, "")), Level = args.GetInt32(at + 2, 0),
            guildName = ChatModule.CleanMarkup(args.GetWideStr(at + 3, "")), Sex = args.GetInt32(at + 4, 0), Job = args.GetInt32(at + 5, 0), vip = args.GetInt32(at + 6, 0),
            headIcon = args.GetString(at + 7, ""), serverID = args.GetInt32(at + 8, 0), time = args.GetInt64(at + 9, 0),
        };
        // These leave before the checks below, so the role's own call comes in here too.
        if (line.type == ChatType.Speaker)
        {
            ChatModule.AddSpeakerInfos(line);
            return;
        }
        // In the scene channel the last argument is the speaker's camp, and other camps aren't
        // heard except in the chaos battle.
        if (line.name == role.Name // shown when it was sent
            || role.IsInBlackList(line.name) || BlackNameInfo.IsBlackFriend(line.name)
            || line.type == ChatType.Scene && GameSceneManager.GetSceneMode() != SceneMode.ChaosBattleScene && args.GetInt32(at + 10, 0) != role.mCamp)
            return;
        // For a private line the same last place holds the sender's id instead of a camp.
        if (line.type == ChatType.Private)
            line.uid = args.GetString(at + 10, "");
        // The speaker is found by the cleaned name, and only if the object is present on this
        // client.
        if (line.type == ChatType.Scene && !isVoice && ObjectManager.playerObjects.GetValueOrDefault(line.name) is { } speaker)
            ShowSaid(speaker, line.text);
        ChatModule.AddSpeechInfos(line);
    }

    /// <summary>Who speaks to all around and stands near has it over the head, too, for as long as one needs to read it.</summary>
    static void ShowSaid(CPlayerObject speaker, string text)
    {
        const float least = 2.5f, perLetter = .05f, earshot = 12; // what is said further away would lie over where the role goes
        const int longest = 70;
        if (ObjectManager.mRole is not { } role || Vector3.Distance(speaker.Position, role.Position) > earshot)
            return;
        if (text.Length > longest || text.Contains('{') || text.Contains('<') || UIManager.GetPanelScript<PlayerHeadPanel>() is not { } plates) // signs and links are for the list
            return;
        // A text of 20 letters gets 2.5 + 1 = 3.5, the longest one of 70 gets 6.
        plates.AddTalkInfo(speaker, text, least + perLetter * text.Length);
    }

    /// <summary>What was said in a channel before the role came.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_HISTORY_SPEECH)]
    static void OnMsgChatHistroyCallBack(int id, ValueList args, object? context)
    {
        const int first = 2, perLine = 9;
        if (ObjectManager.mRole is not { } role)
            return;
        // Two leading values, the channel and the number of lines, then nine per line: 3 lines
        // start at 2, 11 and 20 and end at 29. The product is taken as long so that a huge number
        // can't overflow, and the count of arguments bounds it.
        var end = Math.Min(first + (long)perLine * args.GetInt32(1, 0), args.GetCount());
        // Unlike a line said now, the role's own lines are kept here, since they were not shown in
        // this session's list by sending.
        for (var at = first; at < end; at += perLine)
            if (ChatModule.CleanMarkup(args.GetWideStr(at, "")) is var name && !role.IsInBlackList(name) && !BlackNameInfo.IsBlackFriend(name))
                ChatModule.AddHistoryInfos(new()
                {
                    type = (ChatType)args.GetInt32(0, 0), name = name, text = ChatModule.CleanMarkup(args.GetWideStr(at + 1, "")), guildName = ChatModule.CleanMarkup(args.GetWideStr(at + 2, "")),
                    Sex = args.GetInt32(at + 3, 0), Job = args.GetInt32(at + 4, 0), vip = args.GetInt32(at + 5, 0), time = args.GetInt64(at + 6, 0),
                    Level = args.GetInt32(at + 7, 0), headIcon = args.GetString(at + 8, ""),
                });
    }
}
