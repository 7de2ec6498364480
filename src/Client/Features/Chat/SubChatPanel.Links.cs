namespace Vela.Client;

public partial class SubChatPanel // where links and heads lead
{
    static readonly string[] ForLinks = ["FirstPayPanel", "WantedPanel"];

    /// <summary>The player has tapped a link. Others wrote it.</summary>
    void OnClickChatItemUrl(string url)
    {
        if (url.Length == 0 || Role is not { IsDead: false } role)
            return;
        switch (url.Split(','))
        {
            case ["4", var panel, ..]:
                UIManager.HidePanel(nameof(ChatPanel));
                OpenByLink(panel.Split(':'));
                break;
            case ["5", var guild, ..]:
                ShowRedPacket(role, guild);
                break;
            default:
                ChatModule.OnClickUrl(url);
                break;
        }
    }

    static void OpenByLink(string[] words)
    {
        var (panel, parameters) = (words[0] == "AuctionPanel" ? nameof(TradingPanel) : words[0], words[1..]);
        // Only functions of the game: other panels come empty or ask what makes no sense when somebody else opens them.
        if (UiPanelData.GetTpl(panel) is null || !ForLinks.Contains(panel) && TemplateManager.GetTemplateData<FuncRecData>()?.Query(way => way.UIPanel == panel) is null)
            return;
        Args? args = parameters.Length == 0 ? null : [.. parameters.Select(static word => (object)UtilTools.IntParse(word))];
        switch (panel)
        {
            case "FirstPayPanel":
                args = null;
                break;
            case "WantedPanel":
                if (parameters.Length != 1)
                    return;
                args = [parameters[0]];
                break;
        }
        UIManager.CreatePanel(panel, true, false, args);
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
