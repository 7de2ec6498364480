namespace Vela.Client;

/// <summary>
/// Presents what the player has just received, five things at a time. The button turns the page; after the last one, or some
/// seconds, comes what was received next, or the panel closes.
/// </summary>
public class RewardPanel : PanelLogic
{
    public class AwardPromptType
    {
        /// <summary>For a task that is done.</summary>
        public bool bTask;
        public bool bClassLimit;
        public string desc = "";
        /// <summary>Called when the next rewards take the place of these before the player has closed them.</summary>
        public Action? callback;
        /// <summary>Whether the rewards fly to the bag afterwards.</summary>
        public bool bTween;
        public List<PackDataViewBaseItem> rewardList = [];
    }

    const int RewardNum = 5, OpenSound = 284;
    const string RewardPanelTimerKey = "RewardPanelTimerKey";
    const float ShownSeconds = 5, SecondsBeforeNext = 2, FadeSeconds = .5f, LeaveTo = 100, ArriveScale = 2;

    /// <summary>What comes in a row.</summary>
    static readonly List<AwardPromptType> Waiting = [];

    UIText lblDesc = null!;
    SceneObject taskTitle = null!, rewardTitle = null!, rewardPart = null!;
    readonly List<UIRect> rewardPointList = [];
    readonly RewardCells normalItems = new();
    readonly Queue<PackDataViewBaseItem> rewardQueue = [];
    /// <summary>Those that were seen and fly to the bag.</summary>
    readonly List<PackDataViewBaseItem> rewardList = [];
    AwardPromptType awardData = new();
    /// <summary>A page leaves, or arrives.</summary>
    bool bFadeIn, bFadeOut;
    double _seenFrom, _endsAt;

    /// <param name="awardId">The number of a reward.</param>
    /// <param name="radio">How often it is given.</param>
    public static void ShowAward(bool bTask, string strDesc, int awardId, int radio = 0, bool bClassLimit = false, Action? funOk = null) =>
        ShowAward(bTask, strDesc, UtilsItem.ConvertToList(awardId, radio, 1, 1, 1), bClassLimit, funOk);

    public static void ShowAward(bool bTask, string strDesc, List<PackDataViewBaseItem> rewardList, bool bClassLimit = false, Action? funOk = null, bool bTween = false)
    {
        Waiting.Add(new() { bTask = bTask, desc = strDesc, rewardList = rewardList, bClassLimit = bClassLimit, callback = funOk, bTween = bTween });
        if (UIManager.GetPanelScript<RewardPanel>() is { isShowing: true } panel)
            panel.OnRefresh(null);
        else
            Notices.Show<RewardPanel>(NoticeKind.Got);
    }

    public override Button? EnterButton => Child<Button>("ConfirmBtn");

    public override void OnInit()
    {
        base.OnInit();
        lblDesc = Child<UIText>("Desc");
        (taskTitle, rewardTitle) = (Child("CompleteRaw"), Child("JiangliRaw"));
        rewardPart = Child("AwardsPart");
        for (var i = 0; i < RewardNum; i++)
            rewardPointList.Add(Child<UIRect>($"Point{i}"));
        BindButton(Child<Button>("ConfirmBtn"), OnClickNext);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        ShowNext();
    }

    protected override void OnStepAside()
    {
        if (!IsAside)
            EndIn(ShownSeconds);
        else if (rewardQueue.Count == 0 && Waiting.Count == 0 && Clock.RealTime >= _seenFrom + SecondsBeforeNext)
            HideSelf(); // all of it has been read
        else
            TimerManager.Destroy(RewardPanelTimerKey);
    }

    /// <summary>More has come: what shows makes room for it sooner.</summary>
    public override void OnRefresh(Args? showParams)
    {
        if (!IsAside && _endsAt > Clock.RealTime + SecondsBeforeNext)
            EndIn(SecondsBeforeNext);
    }

    void ShowNext()
    {
        while (Waiting is [var next, ..])
        {
            Waiting.RemoveAt(0);
            if (next.rewardList.Count == 0)
                continue;
            awardData = next;
            SoundControl.PlayUIAudio(OpenSound);
            foreach (var reward in awardData.rewardList)
                rewardQueue.Enqueue(reward);
            taskTitle.SetActive(awardData.bTask);
            rewardTitle.SetActive(!awardData.bTask);
            lblDesc.text = awardData.desc;
            EndIn(Waiting.Count > 0 ? SecondsBeforeNext : ShownSeconds);
            OnClickNext();
            return;
        }
        awardData = new();
        HideSelf();
    }

    /// <summary>It is a timer that repeats, as its own call sets it anew.</summary>
    void EndIn(float seconds)
    {
        _endsAt = Clock.RealTime + seconds;
        TimerManager.AddTimerRepeat(RewardPanelTimerKey, seconds, _ => OnTimeOver());
    }

    void OnTimeOver()
    {
        if (bFadeIn || bFadeOut)
        {
            EndIn(FadeSeconds);
            return;
        }
        rewardQueue.Clear();
        if (Waiting.Count > 0)
            awardData.callback?.Invoke();
        ShowNext();
    }

    protected override void OnLeave()
    {
        normalItems.Clear();
        TimerManager.Destroy(RewardPanelTimerKey);
        if (Notices.WillOpen(panelName)) // the scene was left before the player could read it
            Waiting.Insert(0, awardData);
        rewardQueue.Clear();
        foreach (var reward in rewardList)
            MessageHandler.newItemDelegate.ExecuteCalls([reward]);
        rewardList.Clear();
    }

    public void OnClickNext()
    {
        if (bFadeIn || bFadeOut)
            return;
        if (rewardQueue.Count == 0)
            ShowNext();
        else if (normalItems.Count > 0)
            FadeInAction();
        else
            FadeOutAction();
    }

    /// <summary>The page flies up and fades; then comes the next.</summary>
    void FadeInAction()
    {
        foreach (var place in rewardPointList)
        {
            Tween.KillAll(place);
            place.AnchorYTo(LeaveTo, FadeSeconds);
        }
        bFadeIn = true;
        UIAlphaGroup.Fade(rewardPart, 1, 0, FadeSeconds, null, _ =>
        {
            bFadeIn = false;
            if (!this.IsAlive() || !isShowing)
                return; // closed meanwhile
            normalItems.Clear();
            FadeOutAction();
        });
    }

    void FadeOutAction()
    {
        for (var i = 0; i < RewardNum && rewardQueue.TryDequeue(out var reward); i++)
        {
            var place = rewardPointList[i];
            normalItems.Add(reward, place)?.uiCommonBind.Get<UIImage>("ItemPic")!.Get<Button>()!.onClick.Add(LieBelowTips);
            Tween.KillAll(place);
            place.localScale = new(ArriveScale);
            place.anchoredPosition = place.anchoredPosition with { Y = 0 };
            place.ScaleTo(1, FadeSeconds);
            if (awardData.bTween)
                rewardList.Add(reward);
        }
        var (first, last) = (rewardPointList[0], rewardPointList[normalItems.Count - 1]);
        rewardPart.rect!.anchoredPosition = rewardPart.rect.anchoredPosition with { X = -(first.anchoredPosition.X + last.anchoredPosition.X) / 2 }; // a short page stands in the middle
        (bFadeOut, _seenFrom) = (true, Clock.RealTime);
        UIAlphaGroup.Fade(rewardPart, 0, 1, FadeSeconds, null, _ => bFadeOut = false);
    }

    /// <summary>A tap on a reward opens its tip, which is one of the windows.</summary>
    void LieBelowTips() => UIFlag = (int)UILayer.Normal + 1;
}
