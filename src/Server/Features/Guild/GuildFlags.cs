namespace Vela.Server;

public sealed partial class Npc // the flag of a guild
{
    const string Owner = "Nine Oars"; // they fish the tarn

    public bool IsFlag => Kind.sScript == "GuildFlagNpc";
}

public partial class Player // fights for flags, or lets them be
{
    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD_FLAG, MessageDefine.GuildFlagC2SMsg.GF_C2S_MSG_IS_ATTACK_FLAG)]
    void OnFlagMode(ValueList args) => Object.Set("IsAttackGuildFlag", args.GetInt32(1, 0) == 1 ? 1 : 0);

    bool MayStrikeFlag(Npc flag) => Object.Int("IsAttackGuildFlag") == 1 && Object.Text("GuildName") != flag.Object.Text("GuildName");
}
