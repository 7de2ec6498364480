namespace Vela.Client;

/// <summary>
/// What the game asks the player, one question at a time: a new one takes the place of the one before, which is answered as by
/// a tap beside the box. The box of <see cref="SystemPrompt"/> shows it, or the start-up screen as long as there is one.
/// </summary>
static class Questions
{
    const string CountTimer = "SyspromtClose";

    /// <summary>What an answer asked at once although the next question was there already.</summary>
    static readonly Queue<PromptType> Later = [];

    /// <summary>The question that shows, or will once the box is loaded. None while its answer is given.</summary>
    public static PromptType? Current { get; private set; }

    /// <summary>It is asked, or will be.</summary>
    public static bool IsOpen(PromptType question) => Current == question || Later.Contains(question);

    public static void Ask(PromptType question)
    {
        if (Notices.IsAnswered(question))
            return;
        Tell(Current?.SpaceCallback);
        if (Current is { } asked)
            Later.Enqueue(asked);
        Current = question;
        Show();
    }

    /// <summary>Somebody has opened the box with a question of their own.</summary>
    public static void Replace(PromptType question) => Current = question;

    /// <summary>Shows what is asked, if anything is: also when the start-up screen has gone in the middle of a question.</summary>
    public static void Show()
    {
        if (Current is not { } question)
            return;
        if (Instance.Get<GuideUI>() is { } guide)
        {
            guide.ShowMsgBox(question.style == PromptType.Style.OK ? 1 : 2, question.content, SystemPrompt.GuideCaption(question.sureText), SystemPrompt.GuideCaption(question.cancelText),
                () => Answer(question.callback_ok), () => Answer(question.callback_cancel));
            StartCount(null);
        }
        else
            SystemPrompt.ShowQuestion(question);
    }

    /// <summary>Gives the answer; then the box goes, unless there is another question.</summary>
    public static void Answer(PromptType.CallFunction? callback)
    {
        Current?.isAnswered = true;
        Tell(callback);
        if (Current is null && !AskNext())
            UIManager.HidePanel(nameof(SystemPrompt));
    }

    /// <summary>The box has gone: its question gets no answer, and the next one is asked unless all panels go.</summary>
    public static void Leave(bool all)
    {
        Current = null;
        TimerManager.Destroy(CountTimer);
        if (all)
            Later.Clear();
        else
            AskNext();
    }

    /// <summary>All panels go: the box of a question that was just asked won't come any more.</summary>
    public static void LeaveUnseen()
    {
        if (Instance.Get<GuideUI>() is null) // the start-up screen stays, and what it asks
            Leave(all: true);
    }

    static bool AskNext()
    {
        if (!Later.TryDequeue(out var next))
            return false;
        Ask(next);
        return true;
    }

    /// <summary>Gives the answer. Whoever gets it may ask the next question.</summary>
    static void Tell(PromptType.CallFunction? callback)
    {
        var question = Current;
        Current = null;
        try
        {
            callback?.Invoke(question);
        }
        catch (Exception e)
        {
            LogHelper.Exception(e);
        }
    }

    /// <summary>Counts the seconds until the question goes by itself.</summary>
    /// <param name="show">Gets the seconds left.</param>
    public static void StartCount(Action<int>? show)
    {
        var question = Current;
        TimerManager.CountDown(CountTimer, question?.SecondsToAnswer ?? 0, left =>
        {
            if (Current != question)
                return;
            if (left > 0)
            {
                show?.Invoke(left);
                return;
            }
            Instance.Get<GuideUI>()?.HideMsgBox();
            Answer(_ => question?.limitTimeCallBack?.Invoke());
        });
    }
}
