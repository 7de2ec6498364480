/*
 * Asks one quiz question at a time and sends the chosen answer when the countdown ends, not at the
 * click. ShowQuizPanel stores the question in static fields and then either reuses the living
 * panel or loads its layout; OnRefresh reads those fields, so they have to be set first. Choose
 * records the selection and OnTick sends it. Hiding leaves the countdown and the selection alone,
 * while closing the panel drops both.
 */
using static Vela.Client.AnswerFunctionTypes;

namespace Vela.Client;

/// <summary>A question on the main screen, with up to five answers. The last one that is chosen before the time is up counts.</summary>
public sealed class QuizPanel : SubPanelLogic
{
    const string QUIZTIMEKEY = "QuizTimeKey", PlaceTimer = "SetQuizPos";
    /// <summary>The answer has to be on its way before the server closes the question.</summary>
    const int SecondsForTheWay = 2;
    /// <summary>
    /// The panel is placed once when it is made and again after this delay.
    /// </summary>
    const float SecondsToSettle = .2f;
    const int MostOptions = 5;

    static QuizPanel? quizPanel;
    static AnswerFunctionTypes amswerType;
    /// <summary>
    /// Static, so a question can be stored before its layout has loaded. A curQuestionID of 0
    /// stands for no question held, which makes the next one count as new.
    /// </summary>
    static int curQuestionID, quizTimeDown;
    static Ticket? _ticket;

    readonly UIToggle[] questionItems = new UIToggle[MostOptions];
    UIText textQuestion = null!, textTimeDown = null!;
    string[] options = [];
    /// <summary>
    /// Index into options, or -1 while nothing is chosen.
    /// </summary>
    int curSelect = -1;

    public static void ShowQuizPanel(int questionID, int timeDown, AnswerFunctionTypes type)
    {
        if (Role?.mPlayerMainPanel.Alive() is not { } main)
            return;
        // Compared before the fields are overwritten. The same question again keeps its selection
        // and its running countdown, and the panel is merely shown; a different one goes through
        // Refresh, which starts both anew.
        var isSame = curQuestionID == questionID;
        (curQuestionID, quizTimeDown, amswerType) = (questionID, timeDown, type);
        if (quizPanel.Alive() is { } known)
        {
            if (!isSame)
                known.Refresh();
            known.Show();
            return;
        }
        // HideQuizPanel and DestroyQuizPanel close this ticket while the layout may still be
        // loading. A layout whose ticket can't be taken, or whose main panel has gone meanwhile,
        // is despawned instead of shown.
        var ticket = Ticket.Renew(ref _ticket);
        UIManager.SpawnLayout(UIManager.LayoutPath + UiPanelData.GetTpl(nameof(QuizPanel))?.sResPath, args =>
        {
            if (args is not [SceneObject made])
                return;
            if (!ticket.Take() || main == null)
            {
                AssetManager.Despawn(made);
                return;
            }
            quizPanel = UIManager.ViewOn<QuizPanel>(made);
            made.transform.AttachTo(main.transform);
            Place(made);
            TimerManager.AddDelayTimer(PlaceTimer, SecondsToSettle, _ =>
            {
                // The panel may have been destroyed during the delay.
                if (made != null)
                    Place(made);
            });
            quizPanel.Open();
        });
    }

    static void Place(SceneObject panel) => ((UIRect)panel.transform).anchoredPosition = Vector2.Zero;

    /// <summary>An answer that was chosen still counts, and shows again with the question.</summary>
    public static void HideQuizPanel()
    {
        _ticket?.Close();
        quizPanel.Alive()?.Hide();
    }

    /// <summary>The same question may come again, and wants an answer then. This one wants none any more.</summary>
    public static void ForgetQuestion()
    {
        // Without this, the same ID coming again would pass for the question already shown and get
        // no fresh countdown.
        curQuestionID = 0;
        TimerManager.Destroy(QUIZTIMEKEY);
    }

    /// <summary>The role has left its guild, or the hall.</summary>
    public static void DestroyQuizPanel()
    {
        _ticket?.Close();
        // Cleared even if no panel exists yet, since the question may have been stored while its
        // layout was loading.
        curQuestionID = 0;
        if (quizPanel.Alive() is not { } panel)
            return;
        (quizTimeDown, amswerType, quizPanel) = (0, ANSWER_FUCTION_TYPE_NONE, null);
        panel.Close();
        EngineObject.Destroy(panel.sceneObject);
    }

    public override void OnInit()
    {
        base.OnInit();
        textQuestion = transform.Find("Question/Text")!.Get<UIText>()!;
        textTimeDown = transform.Find("Question/Text_TimeDown")!.Get<UIText>()!;
        for (var i = 0; i < MostOptions; i++)
        {
            // A copy for each pass: the callback would otherwise capture the loop variable, which
            // is 5 by the time anybody clicks.
            var option = i;
            questionItems[i] = transform.Find($"Question{i + 1}")!.Get<UIToggle>()!;
            questionItems[i].onValueChanged.Add(isOn =>
            {
                if (isOn)
                    Choose(option);
                else if (option == curSelect)
                    questionItems[option].Set(true, sendCallback: false); // it counts still
            });
        }
    }

    public override void OnOpen(Args? args) => OnRefresh(args);

    public override void OnRefresh(Args? args)
    {
        curSelect = -1;
        // With three comma-separated entries the first three toggles show and the last two are
        // hidden. An unknown question gives an empty array, which hides all five.
        options = AnswerData.GetTpl(curQuestionID)?.Option.Split(',', StringSplitOptions.RemoveEmptyEntries) ?? [];
        textQuestion.text = GetString(curQuestionID, StringType.Question);
        foreach (var (i, item) in questionItems.Index())
        {
            item.sceneObject.SetActive(i < options.Length);
            if (i >= options.Length)
                continue;
            item.sceneObject.FindChild<UIText>("Text")!.text = GetString(options[i], StringType.Question);
            item.interactable = true;
            item.Set(false, sendCallback: false);
        }
        // 10 seconds from the server become 8 here, and 1 becomes 0, never less.
        TimerManager.AddTimerCount(QUIZTIMEKEY, Math.Max(quizTimeDown - SecondsForTheWay, 0), OnTick);
    }

    void Choose(int option)
    {
        if (option >= options.Length)
            return;
        // Set before the toggles change, and they change without callbacks, so that switching the
        // others off doesn't run the handler again.
        curSelect = option;
        for (var i = 0; i < MostOptions; i++)
            questionItems[i].Set(i == option, sendCallback: false); // only the last one counts
        MessageHandler.OnLogicQuiz(options[option]);
    }

    void OnTick(int left, Args? args)
    {
        textTimeDown.sceneObject.SetActive(left > 0);
        if (left > 0)
        {
            textTimeDown.text = Local("Countdown02") + left;
            return;
        }
        TimerManager.Destroy(QUIZTIMEKEY); // one answer is enough
        // Nothing is sent if the player chose nothing. The entry from the template is sent, not
        // its index.
        if (curSelect >= 0 && curSelect < options.Length)
            MessageHandler.OnLogicAnswerQusetion((int)amswerType, curQuestionID, options[curSelect]);
        // The toggles stay locked until OnRefresh unlocks them for another question.
        foreach (var item in questionItems)
            item.interactable = false;
    }

    public override void OnClose()
    {
        base.OnClose();
        TimerManager.Destroy(QUIZTIMEKEY);
        curSelect = -1;
    }
}
