/*
 * Turns a press on a button into a voice recording. A press starts the Hold routine, which waits
 * and then treats the touch as a tap or begins to record. Dragging decides whether the recording
 * will be dropped, and letting go sends or cancels it. The three flags carry the state of one
 * touch between the pointer events and the routine.
 */
namespace Vela.Client;

/// <summary>A button to speak: it records while it is held. Whoever slides up before letting go drops what was said.</summary>
public class VoiceBtn : Script, IPointerDown, IPointerUp, IDrag
{
    public enum VoiceBtnType { ChatPanel, PlayerMianPanel, None }

    const float HoldSeconds = .2f, CancelHeight = 60;

    [Authored] public VoiceBtnType curVoiceBtnType { get; set; } = VoiceBtnType.None;

    /// <summary>
    /// Hold reads bPointUp after its wait to tell a tap from a hold. Drag and PointerUp react only
    /// once bStartTalk is set.
    /// </summary>
    bool bPointUp = true, bStartTalk, bMoveCancel;
    /// <summary>Where the slide began; 0 before it does.</summary>
    float moveY;
    Routine? _hold;

    void IPointerDown.PointerDown(PointerEvent e)
    {
        bPointUp = false;
        // Letting go doesn't stop the routine. An older one would wake during this press, find
        // bPointUp false and start talking too early.
        StopRoutine(_hold); // of a tap right before
        if (!GVoiceModule.GVoiceModuleInited)
            return;
        moveY = 0;
        // Any answer but -1 is shown as a message and no routine starts, so bStartTalk stays false
        // and the release sends nothing.
        if (ChatModule.GetTimeDown() is not -1 and var seconds)
            SystemText.ShowNoneSystemText(Local("661", seconds), 2);
        else
            _hold = StartRoutine(Hold());
    }

    IEnumerator Hold()
    {
        yield return Wait.RealSeconds(HoldSeconds);
        if (bPointUp)
        {
            if (curVoiceBtnType == VoiceBtnType.PlayerMianPanel)
                UIManager.GetPanelScript<PlayerMainPanel>()?.OnClickVoiceBtns(null);
            yield break;
        }
        bStartTalk = true;
        if (curVoiceBtnType == VoiceBtnType.PlayerMianPanel)
        {
            // The channel must be set before the check below, which decides by it whether to
            // record.
            ChatModule.CurChatChannel = ChatModule.CurPmpVoiceChannel;
            if (!ChatModule.BPmpVoiceOpen)
                yield break;
        }
        if (ChatModule.CurChatChannel != ChatType.None)
            GVoiceModule.StartAudioSpeech();
    }

    void IDrag.Drag(PointerEvent e)
    {
        if (!GVoiceModule.GVoiceModuleInited || !bStartTalk)
            return;
        if (moveY == 0)
            moveY = e.position.Y;
        // Worked out anew at each drag: from a start at 200, 260 cancels, and sliding back to 259
        // keeps the recording.
        bMoveCancel = e.position.Y - moveY >= CancelHeight;
        SystemText.SwitchVoiceTip(bMoveCancel);
    }

    void IPointerUp.PointerUp(PointerEvent e)
    {
        bPointUp = true;
        if (GVoiceModule.GVoiceModuleInited && bStartTalk)
        {
            if (bMoveCancel)
                GVoiceModule.CancelAudioMessage();
            else
                GVoiceModule.StopAudioSpeech();
        }
        bStartTalk = bMoveCancel = false;
    }

    protected override void Disabled()
    {
        base.Disabled();
        // A button that is disabled in the middle of a recording drops it instead of sending it.
        if (bStartTalk)
            GVoiceModule.CancelAudioMessage();
        bStartTalk = bMoveCancel = false;
    }
}

public partial class PlayerMainPanel // the button to speak there
{
    /// <summary>It was tapped, and not held.</summary>
    public void OnClickVoiceBtns(Args? args) { }
}

public partial class SubChatPanel // speaking instead of writing
{
    partial void ShowSpeakButton(bool shown) => Show("BtnSpeak", shown);
}

public partial class SystemText
{
    static partial void StopRecording() => GVoiceModule.StopAudioSpeech();
}

public sealed partial class FrameDriver
{
    partial void InitVoice() => GVoiceModule.Init();
    partial void ClearVoice() => GVoiceModule.Logout();
}
