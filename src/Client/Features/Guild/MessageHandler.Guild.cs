using Vela.Client.Core;
using static Vela.Client.MessageDefine;

namespace Vela.Client;

public partial class CRoleObject
{
    /// <summary>Gets the reply that lists members of the guild, and where in it they begin.</summary>
    public UserDelegate guildMemberInfoCallBack { get; } = new();
}

public static partial class MessageHandler // guilds
{
    public static bool OnLogicQueryGuildMember() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD, [(int)CSGuildMsg.CS_GUILD_MEMBER_LIST]);

    public static bool OnLogicApplyGuildByName(string guild) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD, [(int)CSGuildMsg.CS_GUILD_APPLY_JOIN, WideStr.Make(guild)]);
    public static bool OnLogicInviteGuild(string name) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD, [(int)CSGuildMsg.CS_GUILD_INVITE_JOIN_GUILD, WideStr.Make(name)]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_GUILD)]
    static void OnMsgGuildInfoCallBack(int id, ValueList args, object? context)
    {
        if (args.GetInt32(0, 0) == (int)SCGuildMsg.SC_GUILD_MEMBER_LIST)
            ObjectManager.mRole?.guildMemberInfoCallBack.ExecuteCalls([args, 1]);
    }
}
