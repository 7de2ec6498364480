/*
 * Plays a dialogue sentence by sentence and then calls back whoever opened it. Open checks what it
 * is given, Begin sets up the view, and NextSentence moves on, called by the button or by Frame
 * when a sentence's time is up. The ways to finish meet in EndDialogue, which clears the state,
 * hides the panel and runs the callback; OnLeave then undoes what the talk had set up. m_dialogue
 * and currentSentence are null when nobody talks, and Frame rests then.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>The player and others talk, one sentence after the other; then whoever opened it hears that they are through.</summary>
public sealed partial class TaskDialoguePanel : PanelLogic
{
    const string CountDown = "TaskDialoguePanelTimerKey";
    const float SlideSeconds = .5f, Below = -200, BelowFilm = -156;

    readonly RewardCells _rewards = new();
    Dialogue? m_dialogue;
    DialogueTpl? m_curDialogue;
    Talk? currentSentence;
    /// <summary>
    /// The sentence that comes next, not the one shown.
    /// </summary>
    int talkIndex;
    /// <summary>
    /// While _offersDouble is set, the question about the double reward is open and the sentence's
    /// time stands still.
    /// </summary>
    bool _offersDouble, _isOfFilm;
    float m_fTimeCounter;
    string m_playerName = "";

    Transform _bottom = null!;
    SceneObject _next = null!, _double = null!;
    UIText _sentence = null!;

    public override Button? EnterButton => _next.Get<Button>();

    public override void OnInit()
    {
        base.OnInit();
        _bottom = Child<UIRect>("Bottom");
        (_next, _double) = (Child("Button"), Child("DoubleBtn"));
        _sentence = Child<UIText>("Text_dialogue");
        BindButton(_next.Get<Button>(), NextSentence);
        BindButton(Child<Button>("FuncBtn"), End);
        BindButton(_double.Get<Button>(), OfferDouble);
        m_playerName = Role?.Name is { Length: > 0 } name ? name : "Player";
        GameSceneManager.mSceneChanged.AppendCalls(OnSceneChange);
    }

    /// <param name="showParams">The <see cref="Dialogue"/>, and the row to say instead of its own.</param>
    public override void Open(Args? showParams)
    {
        if (showParams is not [Dialogue dialogue, ..])
        {
            m_dialogue = null;
            HideSelf();
            return;
        }
        UIManager.HidePages();
        UIManager.HidePanel(nameof(TaskTipPanel));
        m_dialogue = dialogue;
        m_curDialogue = showParams is [_, DialogueTpl given] ? given : TemplateManager.GetTemplateData<DialogueData>()?.GetTemplate(dialogue.talkId, allowNull: true);
        if (m_curDialogue is not { TalkDataList.Count: > 0 } talks)
        {
            if (m_curDialogue is null)
                LogHelper.Error("Do Not Have This ID In dialogdata:" + dialogue.talkId);
            // Nothing to say still counts as a finished talk: the callback runs, so whoever waits
            // for it can go on. Only a missing row is logged, not an empty one.
            End();
            return;
        }
        Begin(dialogue, talks);
        UIManager.GetPanelScript<PlayerMainPanel>()?.CloseTakePhoto(bCheckScene: false);
        base.Open([]);
        CRoleObject.Distract(Distraction.Talk, true);
    }

    void Begin(Dialogue dialogue, DialogueTpl talks)
    {
        _isOfFilm = dialogue.isShowCg;
        _next.SetActive(!_isOfFilm);
        Show("Answers", !_isOfFilm); // the film goes on by itself
        _double.SetActive(dialogue is { bEnd: true, doubleCost: > 0 });
        Write("TextBtn", Local(dialogue.bEnd ? "452" : "Accept"));
        // If the player can pay with neither kind, the price is shown in plain gold.
        Child<PriceTag>("DoublePrice").Show(PaysDouble(dialogue.doubleCost) is var money && money == CapitalType.CAPITAL_MIN_TYPE ? CapitalType.CAPITAL_GOLD : money, dialogue.doubleCost);
        ShowRewards(dialogue.taskID);
        // Only the height changes: the words start at -200 and slide up to 0, or to -156 in a
        // film.
        _bottom.localPosition = _bottom.localPosition with { Y = Below };
        _bottom.LocalMoveTo(_bottom.localPosition with { Y = _isOfFilm ? BelowFilm : 0 }, SlideSeconds);
        talkIndex = 0;
        // Comes before SetStage, so that a sentence is current when the first figure arrives and
        // Add can show its speaker.
        NextSentence();
        // A film needs no countdown and no figures, just the words.
        if (dialogue.isShowCg)
            return;
        // Sentences of 3, 4 and 5 seconds count down from 12. Pressing on early doesn't shorten
        // it, since each sentence is timed by m_fTimeCounter.
        TimerManager.AddTimerCount(CountDown, talks.TalkDataList.Sum(static talk => talk.Time), (left, _) => // it only informs
        {
            if (this.IsAlive())
                Write("TextTime", $"({left})");
        });
        SetStage(talks);
    }

    /// <summary>From its beginning.</summary>
    public void StartDialogue()
    {
        // Does nothing once the talk has ended, as EndDialogue has cleared m_dialogue.
        if (m_dialogue is { } dialogue && m_curDialogue is { } talks)
            Begin(dialogue, talks);
    }

    void ShowRewards(int taskID)
    {
        _rewards.Clear();
        if (Role is not { } role)
            return;
        foreach (var reward in role.GetTaskRewardList(taskID) ?? [])
            if (UtilsItem.SuitsJob(reward.itemInfo))
                _rewards.Add(reward, Child<UIRect>("ItemParent"), named: false, hasTip: false);
    }

    protected override void Frame()
    {
        if (m_dialogue is null || currentSentence is null || _offersDouble) // a question has its own time
            return;
        m_fTimeCounter -= Clock.Delta;
        if (m_fTimeCounter < 0)
            NextSentence();
    }

    void NextSentence()
    {
        // Going on from the last sentence ends the talk, and so does a missing role.
        if (Role is not { } role || m_curDialogue is not { } talks || talkIndex >= talks.TalkDataList.Count)
        {
            End();
            return;
        }
        // The index moves on as the sentence is taken. Of three sentences, the third leaves it at
        // 3, so goesOn below is false and the answers move under the words.
        var talk = currentSentence = talks.TalkDataList[talkIndex++];
        if (talk.Sound != 0)
            SoundControl.PlayUIAudio_TaskDialogue(talk.Sound);
        m_fTimeCounter = talk.Time;
        ShowSpeaker(talk);
        // Speaker 0 is the player, named on the left; the others are named on the right from the
        // texts.
        SetName(talk.Name == 0 ? m_playerName : GetString(talk.Name, StringType.NpcName), isLeft: talk.Name == 0);
        _sentence.text = role.FormatDialogueText(talk, role, null, "");
        var goesOn = talkIndex < talks.TalkDataList.Count;
        Show("More", goesOn && !_isOfFilm);
        Child<Button>("FuncBtn").ShowGold(!goesOn);
        Child<UIRect>("Answers").SetParent(Child(goesOn ? "Aside" : "BelowWords").transform, keepWorld: false);
    }

    void SetName(string name, bool isLeft)
    {
        var (shown, hidden) = (Child<UIText>(isLeft ? "Text_nameL" : "Text_nameR"), Child<UIText>(isLeft ? "Text_nameR" : "Text_nameL"));
        shown.text = name;
        shown.transform.parent!.sceneObject.SetActive(true);
        hidden.transform.parent!.sceneObject.SetActive(false);
    }

    void OfferDouble()
    {
        const int tooPoor = 196;
        if (m_dialogue is not { } dialogue)
            return;
        _offersDouble = true;
        SystemPrompt.ShowMsgBox(Local("UI_Tips"), Local("473", dialogue.doubleCost), PromptType.Style.CANCEL_OK, _ =>
        {
            _offersDouble = false;
            // Asked again after the answer, because the money may have changed while the box was
            // open. If it is too little, the talk simply goes on.
            if (PaysDouble(dialogue.doubleCost) == CapitalType.CAPITAL_MIN_TYPE)
            {
                SystemText.ShowNoneSystemText(tooPoor.ToString(), 2);
                return;
            }
            dialogue.callDFunction?.Invoke();
            EndDialogue(bDouble: true);
        }, funCancel: _ => _offersDouble = false, key: "KeyDoubleTask");
    }

    /// <summary>Which gold the player has enough of; none for neither.</summary>
    static CapitalType PaysDouble(int cost) => Role?.moneyData switch
    {
        { } money when money.MBindGold >= cost => CapitalType.CAPITAL_BIND_GOLD,
        { } money when money.MGold >= cost => CapitalType.CAPITAL_GOLD,
        _ => CapitalType.CAPITAL_MIN_TYPE,
    };

    void End() => EndDialogue(bDouble: false);

    /// <summary>They are through. Whoever pays for twice the reward has said so already.</summary>
    public void EndDialogue(bool bDouble)
    {
        // Kept before m_dialogue is cleared. As the state is empty and the panel hidden when the
        // callback runs, it can open another dialogue, and a second call of this method finds
        // nothing to invoke.
        var through = bDouble ? null : m_dialogue?.callFunction;
        (m_dialogue, currentSentence) = (null, null);
        if (_offersDouble) // nobody is left to pay
            UIManager.HidePanel(nameof(SystemPrompt));
        _offersDouble = false;
        HideSelf();
        try
        {
            through?.Invoke();
        }
        catch (Exception e)
        {
            LogHelper.Exception(e);
        }
    }

    /// <summary>
    /// Leaving the scene counts as hearing the talk to its end, so the plain callback runs here
    /// too.
    /// </summary>
    void OnSceneChange(Args? args) => End();

    protected override void OnLeave()
    {
        CRoleObject.Distract(Distraction.Talk, false);
        if (_isOfFilm)
            Instance.Get<SequenceControl>()?.Play(); // it may have waited for them
        GameSceneManager.mSceneChanged.RemoveCalls(OnSceneChange);
        TimerManager.Destroy(CountDown);
        _rewards.Clear();
        ClearStage();
    }
}
