/*
 * Queues the rewards of one award and shows them up to five at a time, each page fading in and, at
 * a click, out. ShowAward closes a panel that is already there, then hands the award to a new one;
 * OnOpen fills rewardQueue and calls OnClickNext, which from then on shows, turns or closes.
 * ShowPage takes rewards off the queue and puts pooled cells on the points. OnClose stops the
 * timer and the tweens and gives the cells back.
 */
namespace Vela.Client;

/// <summary>Presents what the player has just received, in pages that the player turns. Soon it goes by itself.</summary>
public partial class RewardPanel : PanelLogic
{
    /// <summary>What the panel shows.</summary>
    public class AwardPromptType
    {
        /// <summary>It is for a task.</summary>
        public bool bTask;
        public bool bClassLimit;
        public string desc = "";
        /// <summary>Called when another reward takes the place of this one.</summary>
        public Action? callback;
        /// <summary>What was shown is told as new items when the panel closes.</summary>
        public bool bTween;
        public List<PackDataViewBaseItem> rewardList = [];
    }

    /// <summary>
    /// How many rewards a page holds, and also how many objects, named Point0 to Point4, the panel
    /// has to contain. Twelve rewards make pages of 5, 5 and 2.
    /// </summary>
    public const int RewardNum = 5;

    const string RewardPanelTimerKey = "RewardPanelTimerKey";
    const string NormalItemPool = "Prefab_NormalItem";
    const int OpenSound = 284;
    /// <summary>
    /// ShownFor counts from the opening, and turning a page doesn't start it anew.
    /// </summary>
    const float ShownFor = 5, FadeTime = .5f, LeavesUpTo = 100, ComesFromSize = 2;

    UIText lblDesc = null!;
    SceneObject taskTitle = null!, rewardTitle = null!;
    CanvasGroup rewardPart = null!;
    readonly UIRect[] rewardPointList = new UIRect[RewardNum];
    readonly List<NormalItem> normalItems = [];
    readonly Queue<PackDataViewBaseItem> rewardQueue = [];
    /// <summary>
    /// Filled page by page, and only with bTween, so OnClose tells nothing of rewards whose page
    /// never came.
    /// </summary>
    readonly List<PackDataViewBaseItem> rewardList = [];
    AwardPromptType awardData = new();
    bool _isTurning;

    public static void ShowAward(bool bTask, string strDesc, int awardId, int radio = 0, bool bClassLimit = false, Action? funOk = null) =>
        ShowAward(bTask, strDesc, UtilsItem.ConvertToList(awardId, radio, 1, 1, 1), bClassLimit, funOk);

    public static void ShowAward(bool bTask, string strDesc, List<PackDataViewBaseItem> rewardList, bool bClassLimit = false, Action? funOk = null, bool bTween = false)
    {
        UIManager.GetPanelScript<RewardPanel>()?.OnCloseWithCallBack();
        var award = new AwardPromptType { bTask = bTask, desc = strDesc, rewardList = rewardList, bClassLimit = bClassLimit, callback = funOk, bTween = bTween };
        UIManager.CreatePanel<RewardPanel>(true, [award]);
    }

    public override void OnInit()
    {
        base.OnInit();
        var names = uiComBind!;
        lblDesc = names.Get<UIText>("Desc")!;
        (taskTitle, rewardTitle) = (names.Get<SceneObject>("CompleteRaw")!, names.Get<SceneObject>("JiangliRaw")!);
        rewardPart = names.Get<CanvasGroup>("AwardsPart")!;
        for (var i = 0; i < RewardNum; i++)
            rewardPointList[i] = names.Get<UIRect>($"Point{i}")!;
        BindButton(names.Get<Button>("ConfirmBtn"), OnClickNext);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        SoundControl.PlayUIAudio(OpenSound);
        if (showParams is [AwardPromptType award, ..])
            awardData = award;
        // ShowReward relies on itemInfo being there, so rewards without it are left out here.
        foreach (var reward in awardData.rewardList)
            if (reward.itemInfo is not null)
                rewardQueue.Enqueue(reward);
        taskTitle.SetActive(awardData.bTask);
        rewardTitle.SetActive(!awardData.bTask);
        lblDesc.text = awardData.desc;
        TimerManager.AddDelayTimer(RewardPanelTimerKey, ShownFor, _ => HideSelf());
        // No cells are there yet, so this shows the first page at once, or hides the panel when
        // nothing was queued.
        OnClickNext();
    }

    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        TimerManager.Destroy(RewardPanelTimerKey);
        // Move ties its tweens to this panel, so this stops a page still in motion before its
        // cells go back.
        Tween.KillAll(this);
        ClearPage();
        foreach (var reward in rewardList)
            MessageHandler.newItemDelegate.ExecuteCalls([reward]);
        rewardList.Clear();
    }

    /// <summary>Makes room for another reward.</summary>
    public void OnCloseWithCallBack()
    {
        awardData.callback?.Invoke();
        HideSelf();
    }

    /// <summary>Turns the page, or closes after the last.</summary>
    public void OnClickNext()
    {
        if (_isTurning)
            return;
        if (rewardQueue.Count == 0)
            HideSelf();
        else if (normalItems.Count == 0)
            ShowPage();
        else
        {
            foreach (var point in rewardPointList)
                Move(0, LeavesUpTo, y => point.anchoredPosition = point.anchoredPosition with { Y = y });
            // The old cells have to be gone before ShowPage adds new ones to the same list and
            // points.
            Turn(1, 0, () =>
            {
                ClearPage();
                ShowPage();
            });
        }
    }

    void ShowPage()
    {
        var count = Math.Min(rewardQueue.Count, RewardNum);
        // Few rewards stand in the middle.
        var step = rewardPointList[1].anchoredPosition.X - rewardPointList[0].anchoredPosition.X;
        var row = rewardPart.sceneObject.rect!;
        // With points 100 apart, two rewards move the row by (5 - 2) * 100 / 2 = 150, which
        // centres them on the third point; five move it by 0.
        row.anchoredPosition = row.anchoredPosition with { X = (RewardNum - count) * step / 2 };
        for (var i = 0; i < count; i++)
        {
            var reward = rewardQueue.Dequeue();
            if (awardData.bTween)
                rewardList.Add(reward);
            var point = rewardPointList[i];
            // Leaving raised the point to 100, so it is set back before a new cell comes.
            point.anchoredPosition = point.anchoredPosition with { Y = 0 };
            Move(ComesFromSize, 1, size => point.localScale = new(size));
            ShowReward(reward, point);
        }
        Turn(0, 1, null);
    }

    void ShowReward(PackDataViewBaseItem reward, UIRect point)
    {
        if (UIManager.LoadCommonUIs<NormalItem>(NormalItemPool) is not { } cell)
            return;
        var info = reward.itemInfo!;
        cell.Open([new NormalItem.NormalItemParam
        {
            // A expNumber other than 0 wins over stackNumber, and a ratio of 0 counts as 1.
            itemInfo = info, name = UtilsItem.GetColorName(info), num = reward.expNumber != 0 ? reward.expNumber : reward.stackNumber,
            showTip = true, ratio = reward.ratio == 0 ? 1 : reward.ratio,
        }]);
        if (info.iMaxAmount <= 1 && reward.expNumber == 0)
            cell.SetItemNumOrLv(reward.stackNumber, -1, bForce: true);
        cell.transform.AttachTo(point);
        cell.sceneObject.SetActive(true);
        normalItems.Add(cell);
    }

    void ClearPage()
    {
        foreach (var cell in normalItems)
            UIManager.RecycleCommonUI<NormalItem>(NormalItemPool, cell.Alive()?.sceneObject);
        normalItems.Clear();
    }

    void Turn(float from, float to, Action? then)
    {
        _isTurning = true;
        Move(from, to, alpha => rewardPart.alpha = alpha).OnEnd(() =>
        {
            // Cleared before the next step runs: that may start another fade, which sets the flag
            // again and must keep it until its own end.
            _isTurning = false;
            then?.Invoke();
        });
    }

    /// <summary>
    /// Sets the first value at once, so nothing shows at its old place or size until the tween
    /// begins.
    /// </summary>
    Tween Move(float from, float to, Action<float> set)
    {
        set(from);
        return Tween.Value(from, to, FadeTime, set).For(this);
    }
}
