/*
 * Fits the main panel to a match while its scene lasts. Entering either match scene hooks the
 * scene change and, through FollowMatch, the role's ready, start and result callbacks; the
 * matching exit method unhooks itself and lets EndMatch undo the rest. In between, the callbacks
 * show the countdowns and the result.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // in a match, and waiting for one
{
    [SceneShape(SceneMode.BeTop)]
    void OnEnterBeTop()
    {
        GameSceneManager.mSceneChanged.AppendCalls(OnExitBeTop);
        FollowMatch();
    }

    [SceneShape(SceneMode.CrossPvp)]
    void OnEnterCrossPVP()
    {
        GameSceneManager.mSceneChanged.AppendCalls(OnExitCrossPVP);
        FollowMatch();
        CrossShowPart();
    }

    /// <summary>
    /// Without a role nothing is hooked or hidden. Whatever is appended here must be removed in
    /// EndMatch.
    /// </summary>
    void FollowMatch()
    {
        if (Role is not { } role)
            return;
        role.beTopReadyCallback.AppendCalls(FightBeTopReady);
        role.beTopStartCallback.AppendCalls(FightBeTopReady);
        role.beTopResultCallback.AppendCalls(FightBeTopEnd);
        HideLeftMid();
        CRoleObject.ForceHangUp();
    }

    void FightBeTopReady(Args? args)
    {
        // Ready and start both come here, and each reads the remaining seconds anew; below 1 no
        // countdown appears.
        if (Role is not { battleMatchTime: >= 1 and var seconds })
            return;
        ShowTimeDownPart(seconds, static () => SystemPrompt.ShowMsgBox("", Local("401"), PromptType.Style.CANCEL_OK, static _ =>
        {
            // The mode is read when the box calls back, not when it opens, and decides which
            // server request means leaving.
            switch (GameSceneManager.GetSceneMode())
            {
                case SceneMode.CrossPvp: MessageHandler.OnLogicQuitMatchBeTop(); break;
                case SceneMode.BeTop: MessageHandler.OnLogicExitBeTop(); break;
            }
        }, sureText: "573"));
        // The panel gets the moment of the end, not a duration: at second 1000 with 10 left it is
        // 1010.
        UIManager.CreatePanel<CountDownPanel>(true, [(long)UtilTools.GetTotleSeconds() + seconds]);
    }

    /// <summary>Once the role is back, the page from which it went is open again.</summary>
    void FightBeTopEnd(Args? args)
    {
        HideTimeDown();
        UIManager.CreatePanel<BeTopResultPanel>();
        // Only a leading true picks the cross-server page; null or empty arguments pick the other.
        onInitCallBack.AppendCalls(args is [true, ..] ? OnBeTopCrossInitCallBack : OnBeTopInitCallBack);
    }

    static void OnBeTopInitCallBack(Args? args)
    {
        // Unhooks itself first, so that one result reopens the page once.
        onInitCallBack.RemoveCalls(OnBeTopInitCallBack);
        UIManager.CreatePanel<BeTopPanel>();
    }

    static void OnBeTopCrossInitCallBack(Args? args)
    {
        onInitCallBack.RemoveCalls(OnBeTopCrossInitCallBack);
        UIManager.CreatePanel<BeTopKFPanel>();
    }

    void OnExitBeTop(Args? args)
    {
        GameSceneManager.mSceneChanged.RemoveCalls(OnExitBeTop);
        EndMatch();
    }

    void OnExitCrossPVP(Args? args)
    {
        GameSceneManager.mSceneChanged.RemoveCalls(OnExitCrossPVP);
        EndMatch();
        CrossHidePart();
    }

    static partial void CancelCrossMatch()
    {
        MessageHandler.OnLogicCancelMatchBeTop();
        Role?.OnMsgBeTopMatchCancel(); // else the next second shows it again, until the server answers
    }

    void EndMatch()
    {
        // These two come before the check, so the panel is restored even when the role is gone.
        ShowLeftMid();
        HideTimeDown();
        if (Role is not { } role)
            return;
        role.beTopReadyCallback.RemoveCalls(FightBeTopReady);
        role.beTopStartCallback.RemoveCalls(FightBeTopReady);
        role.beTopResultCallback.RemoveCalls(FightBeTopEnd);
    }
}
