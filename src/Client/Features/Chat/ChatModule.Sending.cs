namespace Vela.Client;

public static partial class ChatModule // what the player says
{
    /// <summary>A recording that was made and put where others find it.</summary>
    public sealed record VoiceInfo(int iDuration, string strDownloadURL, string strText);

    const char Blank = ' ', FixedBlank = '\u00A0';
    const char LinkPlace = '\uE000'; // a character that no text has

    static void Hint(string key, params Args arguments) => SystemText.ShowNoneSystemText(Local(key, arguments), 2);

    /// <summary>Says something in the chosen channel. False when the line stays with the player, who was told why.</summary>
    /// <param name="specialSend">It was made by the game: neither level nor length matter.</param>
    public static bool SendMessage(string text, bool specialSend = false, VoiceInfo? info = null) => SendMessage(CurChatChannel, CurSelectRoleName, text, specialSend, info);

    /// <summary>The same in any channel: the player goes on in the chosen one.</summary>
    /// <param name="partner">Who hears a private line.</param>
    internal static bool SendMessage(ChatType channel, string partner, string text, bool specialSend, VoiceInfo? info = null)
    {
        text = text.TrimEnd();
        if (text.Length == 0 || ObjectManager.mRole is not { } role || !HasLine())
            return false;
        if (text[0] == '/')
        {
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GM, [WideStr.Make(text[1..])]);
            return true;
        }
        if (!specialSend && !MaySay(role, channel, text))
            return false;
        text = Compose(text, FixedBlank).TrimStart();
        if (text.Length == 0)
        {
            Hint("684"); // nothing but signs that lines don't have
            return false;
        }
        if (channel != ChatType.Private || HasPartner(role, partner))
        {
            long silence = 0;
            if (!GameSceneManager.bInCrossScene())
                role.mDataObject?.QueryPropInt64("SilenceTick", ref silence);
            if (silence < 1)
                Send(channel, text, partner, info);
            SendSelf(channel, partner, text); // who was silenced doesn't notice
        }
        StartSendTimeDown(channel);
        return true;
    }

    /// <summary>Otherwise the player is told, and keeps what was written.</summary>
    internal static bool HasLine()
    {
        if (GameCommand.HasLine)
            return true;
        Hint("wifi_bad");
        return false;
    }

    static bool MaySay(CRoleObject role, ChatType channel, string text)
    {
        if (channel == ChatType.World && role.mLevel < worldLimitLevel)
            Hint("ChatTipLevelLess", worldLimitLevel);
        else if (GetSeenLength(text) > MAXINPUTLIMIT)
            Hint("311");
        else
            return true;
        return false;
    }

    static bool HasPartner(CRoleObject role, string partner)
    {
        if (role.IsInBlackList(partner))
            Hint("can_not_chatwith_blacklist");
        else if (partner.Length == 0)
            Hint("ChatTipNoPrivateTarget");
        else
            return true;
        return false;
    }

    /// <summary>The line as it is sent: bad words masked, and links in the place of their names. Where a link leads stays as it is.</summary>
    internal static string Compose(string text, char blank)
    {
        text = text.Replace(LinkPlace.ToString(), "");
        var link = mUrlList.Find(url => text.Contains(url.WarpName()));
        if (link is not null)
        {
            text = text.Replace(link.WarpName(), LinkPlace.ToString());
            mUrlList.Remove(link); // others may wait in the other field
        }
        text = WithoutMarkup(text.Replace("\n", "")); // not before: the words of a link may have several lines
        FilterManager.FilterWords(ref text);
        text = text.Replace(Blank, blank);
        return link is null ? text : text.Replace(LinkPlace.ToString(), link.Format().Replace("\n", ""));
    }

    static void Send(ChatType channel, string text, string receiver, VoiceInfo? voice = null)
    {
        Args line = voice is null
            ? [(int)channel, (int)MessageDefine.ChatContentType.Text, WideStr.Make(text)]
            : [(int)channel, (int)MessageDefine.ChatContentType.Voice, voice.strDownloadURL, voice.iDuration, WideStr.Make(voice.strText)];
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_CHAT, channel == ChatType.Private ? [.. line, WideStr.Make(receiver)] : line);
    }

    /// <summary>Says something without more ado, as when a guild is told of an event.</summary>
    public static void SendToChannel(ChatType channel, string content)
    {
        if (content.Length > 0)
            Send(channel, content, receiver: "");
    }

    /// <summary>The player's own line doesn't come back from the server.</summary>
    public static void SendSelf(string content) => SendSelf(CurChatChannel, CurSelectRoleName, content);

    internal static void SendSelf(ChatType channel, string partner, string content)
    {
        if (ObjectManager.mRole is { } role)
            AddSpeechInfos(new()
            {
                type = channel, name = role.Name, text = content, Level = role.mLevel, guildName = role.mstrGuildName, vip = role.VipLevel,
                Sex = role.sex, Job = role.job, headIcon = role.photo, targetName = partner,
            });
    }

    // To one player

    /// <summary>Writes to a player, whose name and id the target has. False when the line stays with the player.</summary>
    public static bool SendPrivateChat(ChatInfo target, string content)
    {
        if (content.Length == 0 || target.targetName.Length == 0 || !HasLine())
            return false;
        content = Compose(content, Blank);
        if (content.Length == 0)
        {
            Hint("684");
            return false;
        }
        Send(ChatType.Private, content, target.targetName);
        if (ObjectManager.mRole is not null)
            AddPrivateToLocal(new() { type = ChatType.Private, uid = target.uid, text = content }, bSend: true);
        return true;
    }

    public static void OpenChatForPrivate(string roleName, string uid)
    {
        CurSelectRoleName = roleName;
        AddPartner(uid);
        UIManager.CreatePanel<FriendPanel>(true, [uid]);
    }
}
