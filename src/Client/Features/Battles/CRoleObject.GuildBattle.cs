namespace Vela.Client;

public partial class CRoleObject
{
    /// <summary>The two guilds of the battle that the role takes part in.</summary>
    public Dictionary<MessageDefine.EnumCamp, MessageDefine.BaseBattleInfo> guildBattleInfoDic { get; } = [];
}
