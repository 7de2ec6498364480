namespace Vela.Client;

public partial class PlayerMainPanel // the next milestone below the map, and a banner when another one has its turn
{
    const string BannerTimer = "LevelShowTimer", MilestoneTimer = "ModelActionTimer";
    const int PlaceOfMilestone = 7, BannerPlace = -200;
    const float UntilBanner = 1.5f, BannerSlide = .6f, BannerSeconds = 3, AsideSeconds = 10, BannerFade = 1, SizeAside = .7f;

    readonly EventListeners _levelShowChanges = new();
    /// <summary>None before the first: that one needs no banner.</summary>
    LevelRewardTpl? lastLevelShowTpl;

    UISceneBox levelSceneBox => uiRightTop.Get<UISceneBox>("MidView")!;
    RawImage levelShowImg => uiTopMiddle.Get<RawImage>("LevelShowImg")!;

    partial void InitLevelShow() => BindButton(uiRightTop.Get<Button>("LevelBtn"), static () => UIManager.CreatePanel<LevelShowPanel>());

    partial void RegistLevelShow()
    {
        _levelShowChanges.Clear();
        foreach (var change in (ReadOnlySpan<IChanging?>)[Role?.ChangesOf("Level"), Role?.ChangesOf("Job"), Role?.levelRewardRecordData])
            _levelShowChanges.Add(change, () => DrawSoon(ShowLevelRewardInfo));
        ShowLevelRewardInfo();
    }

    partial void CloseLevelShow()
    {
        _levelShowChanges.Clear();
        ClearTweenLevelShow();
    }

    void ShowLevelRewardInfo()
    {
        if (Role is not { } role || uiRightTop == null)
            return;
        if (role.NextMilestone is not { } next)
        {
            ClearTweenLevelShow();
            ShowLevelOrFuncPre();
            return;
        }
        uiRightTop.Write("lblLock", next.RewardID != 0 ? Local("216") : GetString(next.sMainConditionDec, StringType.Null));
        ShowLevelOrFuncPre();
        if (lastLevelShowTpl == next && levelSceneBox.selfModel.IsAlive())
            return;
        if (lastLevelShowTpl is not null && lastLevelShowTpl != next)
            TimerManager.AddDelayTimer(BannerTimer, UntilBanner, _ => ShowLevelShowText(next.sPopShowTex));
        lastLevelShowTpl = next;
        var title = uiRightTop.Get<RawImage>("TitleImg")!;
        title.sceneObject.SetActive(next.sMainTitleTex.Length > 0);
        if (next.sMainTitleTex.Length > 0)
            BindRawImage(title, next.sMainTitleTex);
        TimerManager.Destroy(MilestoneTimer);
        next.ShowModel(levelSceneBox, AssemblerControl.LoadModelEnum.MainLevelReward, PlaceOfMilestone, MilestoneTimer);
    }

    partial void ShowLevelReward(bool hasRoom, ref bool hasReward)
    {
        hasReward = hasRoom && Role?.NextMilestone is not null;
        uiRightTop.Show("LevelShow", hasReward);
    }

    /// <summary>It slides in from the left, stays for a moment, and goes to the right edge, where it stays for longer.</summary>
    void ShowLevelShowText(string picture)
    {
        if (!this.IsAlive())
            return;
        BindRawImage(levelShowImg, picture, image =>
        {
            if (image.texture == null)
                return;
            var (banner, width) = (image.rect, ((UIRect)transform).size.X);
            image.sceneObject.SetActive(true);
            image.color = Color.White;
            Tween.KillAll(banner);
            (banner.localScale, banner.anchoredPosition) = (Vector3.One, new(-(width + banner.size.X) / 2, BannerPlace));
            banner.AnchorTo(new(0, BannerPlace), BannerSlide).Ease(Ease.OutQuad).OnEnd(() => TimerManager.AddDelayTimer(BannerTimer, BannerSeconds, _ =>
            {
                if (!this.IsAlive())
                    return;
                banner.ScaleTo(SizeAside, BannerSlide);
                banner.AnchorTo(new((width - banner.size.X * SizeAside) / 2 / UtilTools.GetModiUIScale(), BannerPlace), BannerSlide).Ease(Ease.OutQuad).OnEnd(TweenHideLevelShow);
            }));
        });
    }

    void TweenHideLevelShow() => TimerManager.AddDelayTimer(BannerTimer, AsideSeconds, _ =>
    {
        if (this.IsAlive())
            Tween.Value(1f, 0f, BannerFade, alpha => levelShowImg.color = Color.White.WithAlpha(alpha)).Ease(Ease.OutQuad).For(levelShowImg.rect).OnEnd(() => levelShowImg.sceneObject.SetActive(false));
    });

    void ClearTweenLevelShow()
    {
        TimerManager.Destroy(BannerTimer);
        TimerManager.Destroy(MilestoneTimer);
        lastLevelShowTpl = null;
        Tween.KillAll(levelShowImg.rect);
        levelShowImg.sceneObject.SetActive(false);
        Instance.Get<AssemblerControl>()?.DestoryUIModel(levelSceneBox, AssemblerControl.LoadModelEnum.MainLevelReward, destroyRoot: true);
    }
}
