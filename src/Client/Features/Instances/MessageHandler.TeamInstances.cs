using static Vela.Client.MessageDefine;

namespace Vela.Client;

public static partial class MessageHandler // adventures of teams
{
    /// <param name="type">A <see cref="TeamInstanceType"/>.</param>
    /// <param name="bTeam">With the whole team, or alone.</param>
    public static void OnRequestInstanceZoneStart(int type, int id, bool bTeam)
    {
        const int together = 1, alone = 2;
        if (GameSceneManager.bInNormalScene())
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, [(int)C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_ENTRY, type, id, bTeam ? together : alone]);
        else
            SystemText.ShowNoneSystemText("3101", 2);
    }
}
