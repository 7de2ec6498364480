namespace Vela.Client;

public enum SDKRoleInfoSubmitEvent : byte { LOGIN, LEVELUP, CREAT_ROLE, LOGOUT }

/// <summary>What the publisher hears of a role: a JSON object with these members in this order.</summary>
/// <param name="method">The number of the event.</param>
public sealed record SDKRoleSubmitInfo(string method, string roleId, string roleName, string roleCTime, string roleLevel, string serverId, string serverName,
    string roleBalance, string userGuild);
