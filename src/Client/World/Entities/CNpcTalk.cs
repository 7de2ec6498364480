/*
 * Picks the lines for a figure, times them and shows them above its head. StartTalk loads the
 * lines and Run starts a repeating timer, which leads to Talk for chance lines or to TalkOnTheWay
 * for lines tied to points. Both end in ShowTalk, which takes a slot, and Say, whose HideTimer
 * later calls EndLine to give the slot back. The slots are counted in static fields shared by all
 * talkers, so each one taken must be returned once.
 */
namespace Vela.Client;

/// <summary>Has somebody speak: a line above the head now and then. Only so many speak at once.</summary>
public sealed class CNpcTalk(CNpcObject cNpc)
{
    public enum NpcTalkType { Auto = 1, Hp, Position }

    const string NPCTIMERTALKHIDEDELAY = "NpcTimerTalkHideDelay", NPCTIMERTALKCＤ = "NpcTimerTalkCＤ", NPCTIMERTALKDELAY = "NpcTimerTalkDelay", SERVANTSOUNDSCD = "ServantSoundsCD";
    const float SecondsShown = 2, SecondsPerLetter = .06f, SecondsBetweenPetSounds = 60, AtPoint = 1;
    const int HighestWeight = 1000;

    /// <summary>
    /// -1 means the limit hasn't been read from the configuration yet.
    /// </summary>
    static int CurTalkCount, MaxTalkCount = -1;

    NpcTalkTpl? npcTalk;
    string[] npcTalkArr = [], speNpcTalkArr = [];
    int[] weights = [];
    Vector3[] arrCheckPosition = [];
    int step = -1;
    /// <summary>
    /// Remembers whether the current line was counted, so EndLine returns a slot only if one was
    /// taken.
    /// </summary>
    bool _hasSlot;
    /// <summary>Nobody says the same sentence twice running.</summary>
    string _said = "";

    string HideTimer => field ??= NPCTIMERTALKHIDEDELAY + cNpc.mstrIdent;
    string TalkTimer => field ??= NPCTIMERTALKCＤ + cNpc.mstrIdent;
    string DelayTimer => field ??= NPCTIMERTALKDELAY + cNpc.mstrIdent;

    static PlayerHeadPanel? Plates => UIManager.GetPanelScript<PlayerHeadPanel>();

    bool IsPet => CNpcObject.bIsPetAndOfRole(cNpc);

    public void StartTalk(string ident)
    {
        ShowServant();
        var id = IsPet ? cNpc.servantAvatarID : cNpc.mNpcInfo?.ID ?? 0;
        var before = npcTalk;
        npcTalk = TemplateManager.GetTemplateData<NpcTalkData>()?.GetTemplate(id, allowNull: true);
        // Run does nothing while TalkTimer exists, so the old timer has to go or the new lines
        // would keep its pace.
        if (npcTalk != before)
            StopTimers(); // of other lines, as when a pet has another master
        if (npcTalk is null)
        {
            if (id != 0)
                LogHelper.ErrorFormat("NpcTalk is error, id : {0}", id);
            return;
        }
        (npcTalkArr, speNpcTalkArr) = (Lines(npcTalk.TalkData), Lines(npcTalk.SpeTalkData));
        // With the same number of lines the weights stay, and with them what chance has built up.
        if (weights.Length != npcTalkArr.Length)
            weights = [.. npcTalkArr.Select(static _ => 1)];
        arrCheckPosition = [.. Lines(npcTalk.TalkPosition).Select(UtilTools.ParseVector3)];
        // Starting again keeps the place on the way: after two lines, step stays 2.
        step = Math.Max(step, 0);
        Run();
    }

    static string[] Lines(string texts) => texts.Split(';', StringSplitOptions.RemoveEmptyEntries);

    void Run()
    {
        if (npcTalk is not { } talk || npcTalkArr.Length == 0 || TimerManager.IsHaveTimer(TalkTimer))
            return;
        // With a TalkCD of 10 each tick waits up to 5 seconds more, so tries to speak come 5 to 15
        // seconds apart.
        if (talk.NpcTalkType == (int)NpcTalkType.Auto)
            TimerManager.AddTimerRepeat(TalkTimer, talk.TalkCD, _ => TimerManager.AddDelayTimer(DelayTimer, Chance.Range(0, talk.TalkCD / 2), _ => Talk()));
        else if (talk.NpcTalkType == (int)NpcTalkType.Position && step < Math.Min(arrCheckPosition.Length, npcTalkArr.Length))
            TimerManager.AddTimerRepeat(TalkTimer, talk.TalkCD, _ => TalkOnTheWay());
    }

    public void StopTalk(CNpcObject npc) => OnHide();

    /// <summary>It comes into view.</summary>
    public void OnShow()
    {
        Run();
        ShowServant();
    }

    /// <summary>It leaves the view, and what it says goes with it.</summary>
    public void OnHide()
    {
        HideServant();
        StopTimers();
        EndLine();
    }

    /// <summary>
    /// A Talk may already be waiting in DelayTimer, and it needs npcTalk, so both timers go
    /// together. The line being shown is left to EndLine.
    /// </summary>
    void StopTimers()
    {
        TimerManager.Destroy(TalkTimer);
        TimerManager.Destroy(DelayTimer);
    }

    void Talk()
    {
        if (!cNpc.mbCanActive || TimerManager.IsHaveTimer(HideTimer))
            return; // away, or still speaking
        var memories = NpcMemoryData.Of(npcTalk!.NpcID);
        var newTime = memories.FindLastIndex(static row => row.IsNewTime != 0);
        // Rows before the last one marked IsNewTime are forgotten. Without a mark newTime is -1,
        // and Skip then drops nothing.
        var remembered = memories.Count == 0 ? [] : memories.Skip(newTime).SelectMany(static row => Lines(row.TalkData)).ToArray();
        if (newTime >= 0)
        {
            var next = Chance.Range(0, remembered.Length);
            // If chance hits the sentence just said, the next one is taken, wrapping round: of
            // three, index 2 becomes 0.
            ShowTalk(_said = remembered[next] != _said ? remembered[next] : remembered[(next + 1) % remembered.Length]);
            return;
        }
        var line = Choose(weights);
        // Without a new time, remembered lines get about half the turns, if there are any.
        var text = remembered.Length > 0 && Chance.Range(0, 2) == 0 ? remembered[Chance.Range(0, remembered.Length)] : npcTalkArr[line];
        ShowTalk(_said = text != _said ? text : npcTalkArr[(line + 1) % npcTalkArr.Length]);
    }

    /// <summary>Chooses by chance. Whatever wasn't chosen is more likely the next time.</summary>
    internal static int Choose(int[] weights)
    {
        // With weights 1, 3, 2 and a draw of 3, the first takes 1, leaving 2, which is below 3, so
        // index 1 is chosen. The weights become 2, 3, 3.
        var (chosen, left) = (0, Chance.Range(0, weights.Sum()));
        while (left >= weights[chosen])
            left -= weights[chosen++];
        // The chosen weight stays as it is; another that would reach 1000 starts again at 1.
        for (var i = 0; i < weights.Length; i++)
            if (i != chosen)
                weights[i] = weights[i] + 1 is < HighestWeight and var more ? more : 1;
        return chosen;
    }

    /// <summary>It says its next line where that belongs.</summary>
    void TalkOnTheWay()
    {
        // Point and line share an index, so the shorter list ends the walk.
        if (step >= arrCheckPosition.Length || step >= npcTalkArr.Length)
            TimerManager.Destroy(TalkTimer);
        else if (MathUtils.Distance2DLessEqual(cNpc.mDestPos, arrCheckPosition[step], AtPoint))
            ShowTalk(npcTalkArr[step++]);
    }

    /// <summary>Says one of the usual lines, unless too many speak already.</summary>
    public void ShowTalk(string text)
    {
        // Gives back its own slot first, or its own last line could keep it from speaking.
        EndLine();
        if (CheckTalkCount(true))
            Say(GetString(text, StringType.Hell), hasSlot: true);
    }

    /// <summary>Says a special line. The role's own pet is always heard.</summary>
    public void ShowTalk(int index)
    {
        if (index < 0 || index >= speNpcTalkArr.Length)
            return;
        EndLine();
        // A pet without a slot still speaks, but passes false on, so nothing is returned that
        // wasn't taken.
        var hasSlot = CheckTalkCount(true);
        if (hasSlot || IsPet)
            Say(Local(speNpcTalkArr[index]), hasSlot);
    }

    void Say(string text, bool hasSlot)
    {
        _hasSlot = hasSlot;
        Plates.Alive()?.AddTalkInfo(cNpc, text);
        // Up to 33 letters stay for 2 seconds; 50 stay for 3.
        TimerManager.AddDelayTimer(HideTimer, Math.Max(SecondsShown, text.Length * SecondsPerLetter), _ => EndLine());
    }

    void EndLine()
    {
        TimerManager.Destroy(HideTimer);
        Plates.Alive()?.RemoveTalkInfo(cNpc.mstrIdent);
        if (_hasSlot)
            CheckTalkCount(false);
        _hasSlot = false;
    }

    /// <summary>Takes one of the places of those who speak, or gives it back. False when all are taken.</summary>
    public static bool CheckTalkCount(bool take)
    {
        if (MaxTalkCount < 0)
            MaxTalkCount = Math.Max(GameConfigManager.GetIntVal("MaxNpcTalkCOunt"), 1);
        if (take && CurTalkCount >= MaxTalkCount)
            return false;
        CurTalkCount = Math.Max(CurTalkCount + (take ? 1 : -1), 0);
        return true;
    }

    /// <summary>The role's pet is heard now and then.</summary>
    public void ShowServant()
    {
        // This timer's name has no identifier in it, so there is one for the whole client, and
        // HideServant ends it only for the role's pet.
        if (IsPet && !TimerManager.IsHaveTimer(SERVANTSOUNDSCD))
            TimerManager.AddTimerRepeat(SERVANTSOUNDSCD, SecondsBetweenPetSounds, static _ => SoundControl.PlaySpecAudio(SoundControl.SoundKind.Daily, null));
    }

    public void HideServant()
    {
        if (IsPet)
            TimerManager.Destroy(SERVANTSOUNDSCD);
    }
}
