namespace Vela.Client;

public partial class SubChatPanel // where links and heads lead
{
    /// <summary>The player has tapped a link in a line.</summary>
    void OnClickChatItemUrl(ChatInfo line, string url)
    {
        if (url.Length == 0 || Role is not { IsDead: false } role)
            return;
        switch (url.Split(','))
        {
            case ["4", var panel, ..]:
                UIManager.HidePanel(nameof(ChatPanel));
                OpenByLink(role, panel.Split(':'), line.IsSystem);
                break;
            case ["5", var guild, ..]:
                ShowRedPacket(role, guild);
                break;
            default:
                ChatModule.OnClickUrl(url);
                break;
        }
    }

    /// <param name="isTrusted">The server says it, with all that the panel opens with.</param>
    static void OpenByLink(CRoleObject role, string[] words, bool isTrusted)
    {
        var panel = words[0] == "AuctionPanel" ? nameof(TradingPanel) : words[0];
        if (UiPanelData.GetTpl(panel) is null)
            return;
        switch (panel)
        {
            case "FirstPayPanel":
                UIManager.CreatePanel(panel, true, false, null);
                break;
            case "WantedPanel":
                if (words.Length == 2)
                    UIManager.CreatePanel(panel, true, false, [words[1]]);
                break;
            case var _ when isTrusted:
                UIManager.CreatePanel(panel, true, false, [.. words.Skip(1).Select(static word => (object)UtilTools.IntParse(word))]);
                break;
            default:
                // By its own way in, with what that has for it: whoever changes his client writes anything into a link.
                if (FuncRecData.WaysTo(panel) is { } ways)
                    role.GoToEvent(ways.Find(way => words.Length > 1 && way.Number == UtilTools.IntParse(words[1])) ?? ways[0], []);
                break;
        }
    }

    static void ShowRedPacket(CRoleObject role, string guild)
    {
        const string guilds = "UnionListPanel", packets = "RedPacketPanel";
        const int ofGuild = 1;
        if (role.mstrGuildName.Length == 0)
            OpenIfThere(guilds);
        else if (role.mstrGuildName != guild)
            Hint("RedPacketNotSameGuild");
        else if (!Config.mbVerifyVersion)
            OpenIfThere(packets, ofGuild);
    }

    static void OpenIfThere(string panel, params Args args)
    {
        if (UiPanelData.GetTpl(panel) is null)
            return;
        UIManager.HidePanel(nameof(ChatPanel)); // it would lie over the panel
        UIManager.CreatePanel(panel, true, false, args);
    }

    /// <summary>What can be done with the one who said a line.</summary>
    public void ShowButtonList(ChatInfo line) => ChatModule.ShowButtonList(line.name, line.guildName, line);
}
