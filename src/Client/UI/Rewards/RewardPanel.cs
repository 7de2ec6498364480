namespace Vela.Client;

/// <summary>
/// Presents what the player has just received, five things at a time. The button turns the page, and after the last one
/// closes; after some seconds the panel closes by itself.
/// </summary>
public class RewardPanel : PanelLogic
{
    public class AwardPromptType
    {
        /// <summary>For a task that is done.</summary>
        public bool bTask;
        public bool bClassLimit;
        public string desc = "";
        /// <summary>Called when the next rewards come before the player has closed these.</summary>
        public Action? callback;
        /// <summary>Whether the rewards fly to the bag afterwards.</summary>
        public bool bTween;
        public List<PackDataViewBaseItem> rewardList = [];
    }

    const int RewardNum = 5, OpenSound = 284;
    const string RewardPanelTimerKey = "RewardPanelTimerKey";
    const float ShownSeconds = 5, FadeSeconds = .5f, LeaveTo = 100, ArriveScale = 2;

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
    SceneObject _band = null!;
    /// <summary>The player is asked something, and answers first.</summary>
    bool _waits;

    /// <param name="awardId">The number of a reward.</param>
    /// <param name="radio">How often it is given.</param>
    public static void ShowAward(bool bTask, string strDesc, int awardId, int radio = 0, bool bClassLimit = false, Action? funOk = null) =>
        ShowAward(bTask, strDesc, UtilsItem.ConvertToList(awardId, radio, 1, 1, 1), bClassLimit, funOk);

    public static void ShowAward(bool bTask, string strDesc, List<PackDataViewBaseItem> rewardList, bool bClassLimit = false, Action? funOk = null, bool bTween = false)
    {
        UIManager.GetPanelScript<RewardPanel>()?.OnCloseWithCallBack();
        UIManager.CreatePanel<RewardPanel>(true,
        [
            new AwardPromptType { bTask = bTask, desc = strDesc, rewardList = rewardList, bClassLimit = bClassLimit, callback = funOk, bTween = bTween },
        ]);
    }

    public override Button? EnterButton => _waits ? null : uiComBind!.Get<Button>("ConfirmBtn");

    public override void OnInit()
    {
        base.OnInit();
        _band = uiComBind!.Get<SceneObject>("Band")!;
        lblDesc = uiComBind!.Get<UIText>("Desc")!;
        (taskTitle, rewardTitle) = (uiComBind.Get<SceneObject>("CompleteRaw")!, uiComBind.Get<SceneObject>("JiangliRaw")!);
        rewardPart = uiComBind.Get<SceneObject>("AwardsPart")!;
        for (var i = 0; i < RewardNum; i++)
            rewardPointList.Add(uiComBind.Get<UIRect>($"Point{i}")!);
        BindButton(uiComBind.Get<Button>("ConfirmBtn"), OnClickNext);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        awardData = showParams is [AwardPromptType given, ..] ? given : new();
        foreach (var reward in awardData.rewardList)
            rewardQueue.Enqueue(reward);
        taskTitle.SetActive(awardData.bTask);
        rewardTitle.SetActive(!awardData.bTask);
        lblDesc.text = awardData.desc;
        _band.SetActive(false);
        _waits = true;
        Frame();
    }

    protected override void Frame()
    {
        if (!_waits || UIManager.HasPanel<SystemPrompt>() || UIManager.HasPanel<SystemInputPrompt>() || UIManager.HasPanel<CountDownPrompt>())
            return;
        _waits = false;
        _band.SetActive(true);
        SoundControl.PlayUIAudio(OpenSound);
        TimerManager.AddDelayTimer(RewardPanelTimerKey, ShownSeconds, _ => HideSelf());
        OnClickNext();
    }

    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        normalItems.Clear();
        TimerManager.Destroy(RewardPanelTimerKey);
        foreach (var reward in rewardList)
            MessageHandler.newItemDelegate.ExecuteCalls([reward]);
    }

    public void OnCloseWithCallBack()
    {
        awardData.callback?.Invoke();
        HideSelf();
    }

    public void OnClickNext()
    {
        if (bFadeIn || bFadeOut)
            return;
        if (rewardQueue.Count == 0)
            HideSelf();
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
            if (!this.IsAlive())
                return; // closed meanwhile
            bFadeIn = false;
            normalItems.Clear();
            FadeOutAction();
        });
    }

    void FadeOutAction()
    {
        for (var i = 0; i < RewardNum && rewardQueue.TryDequeue(out var reward); i++)
        {
            var place = rewardPointList[i];
            normalItems.Add(reward, place);
            Tween.KillAll(place);
            place.localScale = new(ArriveScale);
            place.anchoredPosition = place.anchoredPosition with { Y = 0 };
            place.ScaleTo(1, FadeSeconds);
            if (awardData.bTween)
                rewardList.Add(reward);
        }
        var (first, last) = (rewardPointList[0], rewardPointList[normalItems.Count - 1]);
        rewardPart.rect!.anchoredPosition = rewardPart.rect.anchoredPosition with { X = -(first.anchoredPosition.X + last.anchoredPosition.X) / 2 }; // a short page stands in the middle
        bFadeOut = true;
        UIAlphaGroup.Fade(rewardPart, 0, 1, FadeSeconds, null, _ => bFadeOut = false);
    }
}
