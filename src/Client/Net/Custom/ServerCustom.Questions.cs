/*
 * Turns commands of the server into prompts and panels, and sends the player's answer back. Battle
 * calls, calls for help and wanted teams go through Notices.Ask with a callback that opens the
 * SystemPrompt, so the opening is left to Notices. The battle call also runs a countdown tied to
 * the prompt it opened. The other states of a team hunt act on their panels directly.
 */
namespace Vela.Client;

public static partial class ServerCustom // what the server has the player asked
{
    const string TransferTimer = "CampBattleTransferKey";

    /// <summary>The server ends the visit and says why.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_CONNECT_CLOSE)]
    static void OnServerKickOut(int id, ValueList args, object? context) => Instance.Get<Game>()!.GameEndTip(args.GetString(0, ""));

    /// <summary>The king calls to a battle. Whoever doesn't answer in time stays.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_TRANSLATE_CONFIRM)]
    static void OnKingTransfer(int id, ValueList args, object? context) => Notices.Ask(NoticeKind.Asked, args.GetInt32(0, 0) / 1000, AskToFollow, static () => { });

    /// <summary>
    /// The seconds are whole ones cut from the command's milliseconds: 15500 gives 15. The first
    /// callback sends 1, the last 0.
    /// </summary>
    static void AskToFollow(int seconds)
    {
        SystemPrompt.ShowMsgBox(Local("CampBattleTransferTitle"), TransferText(seconds), PromptType.Style.CANCEL_OK,
            static _ => AnswerTransfer(1), null, static _ => AnswerTransfer(0));
        // Taken right after the prompt opens, so that the timer can tell it from a later one.
        var question = SystemPrompt.Current;
        TimerManager.AddTimerCount(TransferTimer, seconds, (left, _) =>
        {
            // While time is left and this prompt is still the current one, only its text changes.
            // Otherwise the tick goes on to end the countdown, so no timer outlives its prompt for
            // long.
            if (left > 0 && SystemPrompt.Current == question)
            {
                UIManager.GetPanelScript<SystemPrompt>()?.UpdateLabelContent(TransferText(left));
                return;
            }
            TimerManager.Destroy(TransferTimer);
            if (SystemPrompt.Current == question) // there may be another by now
                UIManager.HidePanel(nameof(SystemPrompt));
        });
    }

    static string TransferText(int seconds) => Local("CampBattleTransfer", seconds);
    static void AnswerTransfer(int comes) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_CONFIRM_TRANSLATE, [comes]);

    /// <summary>Somebody of the guild or nation is in need.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_CALLHELP)]
    static void CallHelp(int id, ValueList args, object? context)
    {
        const int lowestLevel = 30, byPlayer = 1;
        var (name, scene, type, uid) = (args.GetString(0, ""), args.GetInt32(4, 0), args.GetInt32(5, 0), args.GetInt64(6, 0));
        // The role must exist, want such tips and be at least level 30. Its own call is told by
        // the name. A missing type reads as 0 and is dropped too.
        if (ObjectManager.mRole is not { ShowHelpTip: true } role || role.mLevel < lowestLevel || name == role.Name || type != byPlayer)
            return;
        Notices.Ask(NoticeKind.Asked, () => SystemPrompt.ShowMsgBox("", GetString("3", StringType.CallHelp, [name, GetString(scene, StringType.SceneName)]), PromptType.Style.CANCEL_OK,
            _ =>
            {
                // When HoldsBack says yes for the caller's scene, agreeing sends nothing.
                if (!DownloadPanel.HoldsBack(scene))
                    MessageHandler.OnLogicResponseCallHelp(uid);
            }));
    }

    /// <summary>Teams that hunt together: one is wanted, is about to start, has started, or is over.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_TEAMOFFER)]
    static void ShowChallengeReadyPanel(int id, ValueList args, object? context)
    {
        // A missing first argument reads as 0, which matches no state. What argument 1 holds
        // depends on the state.
        const int started = 1, starts = 2, over = 3, wanted = 4, asks = 5, answered = 6;
        switch (args.GetInt32(0, 0))
        {
            case wanted:
                // Reaching the configured value is enough: a value equal to it already picks text
                // 342.
                var isRecommended = args.GetInt32(1, 0) >= GameConfigManager.GetIntVal("TeamWantedRecommend");
                Notices.Ask(NoticeKind.Asked, () => SystemPrompt.ShowMsgBox("", Local(isRecommended ? "342" : "341"), PromptType.Style.CANCEL_OK, static _ => ObjectManager.mRole?.GoToEvent(FuncRecType.Offer)));
                break;
            case starts:
                UIManager.HidePanel(nameof(ChallengReadyPanel));
                UIManager.GetPanelScript<PlayerMainPanel>()?.ShowTimeDownPart(args.GetInt32(1, 0) / 1000);
                break;
            case started:
                UIManager.GetPanelScript<PlayerMainPanel>()?.HideTimeDown();
                break;
            // Must stand before the plain case: above 0 opens the panel with the value, while 0,
            // less or none hides it.
            case asks when args.GetInt32(1, 0) > 0:
                UIManager.CreatePanel<ChallengReadyPanel>(true, [args.GetInt32(1, 0)]);
                break;
            case asks:
                UIManager.HidePanel(nameof(ChallengReadyPanel));
                break;
            case answered:
                var (name, result) = (args.GetWideStr(1, ""), args.GetInt32(2, 0));
                UIManager.Tell<ChallengReadyPanel>(panel => panel.RefreshReadyState(name, result));
                break;
            case over:
                UIManager.CreatePanel<TeamWantedResultPanel>(true, [args.Clone()]);
                break;
        }
    }
}
