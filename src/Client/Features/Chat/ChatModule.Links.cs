using System.Globalization;
using UrlType = Vela.Client.ChatUrl.UrlType;

namespace Vela.Client;

public static partial class ChatModule // words that lead to items, players and places
{
    const int ShownTeamSize = 3;
    const float Near = 2, BesideTarget = 1.5f;
    const string TeamLink = TextColors.Link;

    /// <summary>The links in the lines that the player writes: one at most in each field.</summary>
    public static readonly List<ChatUrl> mUrlList = [];

    internal static void KeepLink(ChatUrl link)
    {
        mUrlList.RemoveAll(other => other.mText == link.mText);
        mUrlList.Add(link);
    }

    // Making them

    /// <summary>Makes a link and sends it, shows it or puts it where the player writes. False when it isn't said: the channel rests still, or there is no line. The player is told.</summary>
    public static bool AddUrl(UrlAddWay way, UrlType urlType, string formatContent, string url, string urlContent, string urlColor, ChatType channelType)
    {
        var link = new ChatUrl(urlType, formatContent, urlContent, url, urlColor);
        if (channelType == ChatType.None)
            channelType = ChatType.World;
        switch (way)
        {
            case UrlAddWay.SendToServer:
                if (GetTimeDown(channelType) is >= 0 and var seconds)
                {
                    Hint("393", seconds);
                    return false;
                }
                KeepLink(link);
                if (!SendMessage(channelType, CurSelectRoleName, link.WarpName(), specialSend: true))
                {
                    mUrlList.Remove(link);
                    return false;
                }
                Hint("394");
                break;
            case UrlAddWay.AddToChatPanel:
                SendToChannelBySystem(channelType, link.Format(), bPMP: true);
                break;
            case UrlAddWay.AddToChatInput:
                if (!TellPanels(panel => panel.AddUrl(link)))
                    UIManager.CreatePanel<ChatPanel>(true, [MessageDefine.ChatOpenType.forUrl, null, link]);
                break;
        }
        return true;
    }

    /// <summary>False when no chat is open.</summary>
    static bool TellPanels(Action<SubChatPanel> tell)
    {
        var open = SubUIManager.GetAllSubUIs<SubChatPanel>().OfType<SubChatPanel>().ToArray();
        foreach (var panel in open)
            tell(panel);
        return open.Length > 0;
    }

    /// <summary>Makes a link to an item. Its name is the answer: who asks puts it where the player writes.</summary>
    /// <param name="intParam">Goes with pieces of equipment.</param>
    public static string AddItemUrl(UrlType type, ItemInfo item, int intParam)
    {
        var url = type switch
        {
            UrlType.Item => GenerateUrl([(int)type, item.strID]),
            UrlType.Equip when item is EquipItemInfo equip => EquipUrl(equip, intParam),
            _ => "",
        };
        var link = new ChatUrl(type, "", UtilsItem.GetName(item), url, item.nameColorNoAlpha);
        KeepLink(link);
        return link.WarpName();
    }

    static string EquipUrl(EquipItemInfo item, int intParam)
    {
        var gems = UtilsItem.GetGemInfoByIdx(UtilsItem.GetEquipPosition(item.strEquipType));
        return GenerateUrl(
        [
            (int)UrlType.Equip, item.strID, item.star + 10 * item.iColorLevel, ObjectManager.mRole?.sex, 0, intParam, item.strModifyPackage.Replace(',', ';'),
            .. Enumerable.Range(0, 4).Select(i => gems.ElementAtOrDefault(i)?.strID),
        ]);
    }

    /// <summary>Looks for people to join the player's team.</summary>
    public static void AddTeamChat(string content, ChatType type)
    {
        if (ObjectManager.mRole is { } role)
            AddUrl(UrlAddWay.SendToServer, UrlType.Team, content, GenerateUrl([(int)UrlType.Team, role.Name]),
                $"{Local("Team_ClickToJoin")}({TeamSize(role)}/{ShownTeamSize})", TeamLink, type);
    }

    static int TeamSize(CRoleObject role) => role.mDataObject?.GetTable(DataViewRecordNameDefine.TeamRecordName)?.GetRowCount() ?? 0;

    /// <summary>A name or other words that somebody chose, without the signs that would end a link or begin another one.</summary>
    public static string Plain(string words) => string.Concat(words.Where(static sign => !",<>[]{}".Contains(sign)));

    public static string GenerateUrl(IEnumerable<object?> values) => string.Join(',', values.Select(static value => Convert.ToString(value, CultureInfo.InvariantCulture)));

    // Following them. Others wrote where they lead: what makes no sense does nothing.

    /// <summary>The player has tapped a link.</summary>
    public static void OnClickUrl(string url)
    {
        switch ((UrlType)UtilTools.IntParse(url.Split(',')[0]))
        {
            case UrlType.Name: OnClickNameUrl(url); break;
            case UrlType.Equip or UrlType.Item: OnClickItemOrEquipIUrl(url); break;
            case UrlType.Team: OnClickTeamUrl(url); break;
            case UrlType.FindRoad: OnClickFindRoadUrl(url); break;
            case UrlType.JoinGuild: OnClickJoinGuild(url); break;
        }
    }

    public static void OnClickNameUrl(string url)
    {
        if (url.Split(',') is [_, var name, var level, var vip, var sex, var job, var guild, ..])
            ShowButtonList(new InteractivePanelInfo
            {
                name = name, level = UtilTools.IntParse(level), vipLevel = UtilTools.IntParse(vip), sex = UtilTools.IntParse(sex), job = UtilTools.IntParse(job), guildName = guild,
            });
    }

    public static void OnClickItemOrEquipIUrl(string url) => MessageHandler.OnMsgChatEquipCallBack(url.Split(','));

    public static void OnClickTeamUrl(string url)
    {
        const int joinTeam = 1;
        if (url.Split(',') is [_, { Length: > 0 } leader, ..])
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_REQUEST, [joinTeam, WideStr.Make(leader)]);
    }

    public static void OnClickFindRoadUrl(string url)
    {
        if (url.Split(',') is not [_, var scene, var east, var north, .. var line] || ObjectManager.mRole is not { } role ||
            !int.TryParse(scene, CultureInfo.InvariantCulture, out var id) || !float.TryParse(east, CultureInfo.InvariantCulture, out var x) ||
            !float.TryParse(north, CultureInfo.InvariantCulture, out var z) || !float.IsFinite(x) || !float.IsFinite(z))
            return;
        var branch = -1;
        if (line.Length > 0 && !int.TryParse(line[0], CultureInfo.InvariantCulture, out branch) || SceneData.GetTpl(id) is not { } row)
            return;
        if (role.mLevel < row.LowLevel)
            Hint("TeamPanel_LimitLevel");
        else if (id == GameSceneManager.sceneID && Vector2.Distance(new(role.Position.X, role.Position.Z), new(x, z)) <= Near)
            Hint("312");
        else
            role.AutoMove(scene, x, 0, z, Near, () => Arrive(branch), BesideTarget, CRoleObject.AutoMoveMode.PLANE);
    }

    /// <summary>The role is there: of scenes with several lines, it wants the one that the link names.</summary>
    static void Arrive(int branch)
    {
        if (branch >= 0)
            MessageHandler.OnRequestBranchScene(branch);
        ObjectManager.mRole?.FlyOff(null); // another object than the one that set off, if the way led into another scene
    }

    public static void OnClickJoinGuild(string url)
    {
        if (url.Split(',') is not [_, { Length: > 0 } guild, ..] || ObjectManager.mRole is not { } role ||
            !role.CheckFuncActivity(CRoleObject.AFMFunction.AFM_GUILD_FUNCTION, showTip: true))
            return;
        if (role.mstrGuildName.Length > 0)
            Hint("288");
        else
            MessageHandler.OnLogicApplyGuildByName(guild);
    }

    /// <summary>What can be done with the player that a link names.</summary>
    public static void ShowButtonList(InteractivePanelInfo info) => ShowButtonList(info.name, info.guildName, null);

    /// <param name="line">What the player has said, if it is about that.</param>
    internal static void ShowButtonList(string name, string guild, ChatInfo? line)
    {
        if (ObjectManager.mRole is { } role && name.Length > 0 && name != role.Name)
            UIManager.CreatePanel<InteractivePanel>(true, [InteractivePanel.ButtonsFor(name, guild), new Information(name, ""), line]);
    }

    /// <summary>The same with the one who said a line.</summary>
    public static void OpenChatButtonList(ChatInfo line)
    {
        if (!TellPanels(panel => panel.ShowButtonList(line)))
            UIManager.CreatePanel<ChatPanel>(true, [MessageDefine.ChatOpenType.openButtonList, line]);
    }
}

/// <summary>A player, as a link describes it.</summary>
public sealed class InteractivePanelInfo
{
    public string name = "", guildName = "";
    public int level, vipLevel, sex, job;
}

public static partial class MessageHandler // an item that a link describes
{
    const int BestColour = 6;

    /// <param name="link">The fields of its address: see <see cref="ChatModule.AddItemUrl"/>.</param>
    public static void OnMsgChatEquipCallBack(string[] link)
    {
        switch (link)
        {
            case ["2", var id, ..]:
                Instance.Get<ShowTip>()!.ShowItemTip(UtilsItem.GetItemInfo(id, 0), ShowTip.OpenType.None);
                break;
            case ["1", var id, var quality, _, var power, _, var package, var gem1, var gem2, var gem3, var gem4, ..]
                when UtilTools.IntParse(quality) is >= 0 and < 10 * (BestColour + 1) and var stars && UtilsItem.GetItemInfo(id, stars) is EquipItemInfo equip:
                equip.strModifyPackage = package.Replace(';', ',');
                var entry = new PackDataViewEquipmentItem { itemInfo = equip, battleAbility = UtilTools.IntParse(power), gemList = [gem1, gem2, gem3, gem4] };
                UIManager.CreatePanel<EquipTipsPanel>(true, [ShowTip.OpenType.Chat, entry]);
                break;
        }
    }
}
