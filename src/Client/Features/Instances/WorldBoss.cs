using static Vela.Client.MessageDefine.CS_WORLD_BOSS_MSG;
using static Vela.Client.TextManager;

namespace Vela.Client;

public partial class PlayerMainPanel // where the world's boss lives
{
    const string LeaveBoss = "374";

    [SceneShape(SceneMode.WorldBoss)]
    void OnEnterWorldBoss()
    {
        GameSceneManager.mSceneChanged.AppendCalls(OnExitWorldBoss);
        ShowTimeDownPart(0, OnClickBossQuitBtn);
    }

    void OnExitWorldBoss(Args? args)
    {
        GameSceneManager.mSceneChanged.RemoveCalls(OnExitWorldBoss);
        CloseInstanceBtn();
        HideTimeDown();
    }

    static void OnClickBossQuitBtn() => SystemPrompt.ShowMsgBox(GetString("Tip1", StringType.CommonLocal), GetString(LeaveBoss, StringType.CommonLocal),
        PromptType.Style.CANCEL_OK, static _ => MessageHandler.OnLogicWorldBossExit());
}

public static partial class MessageHandler
{
    public static void OnLogicWorldBossExit() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_WORLD_BOSS_ACTIVE, [(int)CS_WORLD_BOSS_ACTIVE_BACK_TO_LAST_SCENE]);
}
