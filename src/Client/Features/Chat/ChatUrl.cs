namespace Vela.Client;

/// <summary>What becomes of a link that a feature has made.</summary>
public enum UrlAddWay
{
    /// <summary>The player says it.</summary>
    SendToServer,
    /// <summary>It stands in the field where the player writes.</summary>
    AddToChatInput,
    /// <summary>The game tells it, to this player only.</summary>
    AddToChatPanel,
}

/// <summary>Words of a line that lead somewhere.</summary>
/// <param name="Content">What stands around the link, with "{0}" for its place; may be empty.</param>
/// <param name="UrlContent">Its words.</param>
/// <param name="Url">Where it leads: the kind and what belongs to it, between commas.</param>
/// <param name="UrlColor">As "#00D734"; may be empty.</param>
public sealed record ChatUrl(ChatUrl.UrlType Type, string Content, string UrlContent, string Url, string UrlColor)
{
    public enum UrlType { Name, Equip, Item, Team, Link, GuildRedPacket, FindRoad, JoinGuild }

    string Colored(string words) => UrlColor.Length == 0 ? words : $"<color={UrlColor}>{words}</color>";

    /// <summary>As the player sees it while writing.</summary>
    public string WarpName() => Content + Colored($"[{UrlContent}]");
    public string mText => WarpName();

    /// <summary>As it is sent.</summary>
    public string Format()
    {
        var link = Colored($"<url={Url}>[{UrlContent}]</url>");
        return Content.Length == 0 ? link : Content.Replace("{0}", link);
    }

    public override string ToString() => Format();
}
