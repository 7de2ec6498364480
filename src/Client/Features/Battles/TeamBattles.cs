namespace Vela.Client;

public static partial class MessageHandler // battles of teams
{
    /// <summary>Asks whether all of the team are ready for the battle.</summary>
    public static bool OnCheckTeamMemberState() =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_CHAOS_BATTLE, [(int)MessageDefine.C2S_Sub_Match_Msg.C2S_SUB_MSG_CHECK_TEAMMATE_STATUS]);
}
