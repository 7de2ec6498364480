namespace Vela.Client;

/// <summary>What members do together, and what the guild does for them. Opened with true for the first.</summary>
public sealed class UnionActivityPanel : SubPanelLogic
{
    /// <param name="type">The <see cref="GuildActivityMode"/> whose badge or state has changed.</param>
    public void RefreshActivityItem(GuildActivityMode type) { }
}
