using Vela.Client.Core;
using static Vela.Client.TextManager;

namespace Vela.Client;

public partial class PlayerMainPanel // the next milestone below the map, and a banner when another one has its turn
{
    const string BannerTimer = "LevelShowTimer", MilestoneTimer = "ModelActionTimer";
    const int PlaceOfMilestone = 7, BannerPlace = -200;
    const float UntilBanner = 1.5f, BannerSlide = .6f, BannerSeconds = 3, BannerFade = .4f;

    readonly EventListeners _levelShowChanges = new();
    /// <summary>None before the first: that one needs no banner.</summary>
    LevelRewardTpl? lastLevelShowTpl;
    /// <summary>It can be taken: only its figure shows then, with a dot, so that the story's task stays the one call.</summary>
    bool _hasGift;
    const float WholeSign = 164, FigureOfSign = 58;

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
        _hasGift = role.NextMilestone is { RewardID: not 0 } reached && role.HasReached(reached);
        if (role.NextMilestone is not { } next)
        {
            ClearTweenLevelShow();
            ShowLevelOrFuncPre();
            return;
        }
        var says = uiRightTop.Get<Text>("lblLock")!;
        says.text = _hasGift ? GetString("216", StringType.CommonLocal) : GetString(next.sMainConditionDec, StringType.Null);
        ShowLevelOrFuncPre();
        if (lastLevelShowTpl == next && levelSceneBox.selfModel.IsAlive())
            return;
        if (lastLevelShowTpl is not null && lastLevelShowTpl != next)
            TimerManager.AddDelayTimer(BannerTimer, UntilBanner, _ => ShowLevelShowText(next.sPopShowTex));
        lastLevelShowTpl = next;
        if (next.sMainTitleTex.Length > 0)
            BindRawImage(uiRightTop.Get<RawImage>("TitleImg"), next.sMainTitleTex);
        TimerManager.Destroy(MilestoneTimer);
        next.ShowModel(levelSceneBox, AssemblerControl.LoadModelEnum.MainLevelReward, PlaceOfMilestone, MilestoneTimer);
    }

    partial void ShowLevelReward(bool hasRoom, ref bool hasReward)
    {
        hasReward = hasRoom && Role?.NextMilestone is not null;
        uiRightTop.Get<SceneObject>("LevelShow")!.SetActive(hasReward);
        if (!hasReward)
            return;
        var sign = uiRightTop.Get<UIRect>("LevelShow")!;
        sign.sizeDelta = sign.sizeDelta with { X = _hasGift ? FigureOfSign : WholeSign };
        uiRightTop.Get<SceneObject>("TitleImg")!.SetActive(!_hasGift && Role!.NextMilestone!.sMainTitleTex.Length > 0);
        uiRightTop.Get<SceneObject>("GiftDot")!.SetActive(_hasGift);
        uiRightTop.Get<Text>("lblLock")!.sceneObject.SetActive(!_hasGift);
    }

    /// <summary>It slides in from the left, stays for a moment, and goes to the sign below the map.</summary>
    void ShowLevelShowText(string picture)
    {
        if (!this.IsAlive())
            return;
        BindRawImage(levelShowImg, picture, image =>
        {
            var (banner, sign) = (image.rect, uiRightTop.Get<UIRect>("LevelShow")!);
            image.sceneObject.SetActive(true);
            Tween.KillAll(banner);
            (banner.localScale, banner.anchoredPosition) = (Vector3.One, new(-(((UIRect)transform).size.X + banner.size.X) / 2, BannerPlace));
            banner.AnchorTo(new(0, BannerPlace), BannerSlide).Ease(Ease.OutQuad).OnEnd(() => TimerManager.AddDelayTimer(BannerTimer, BannerSeconds, _ =>
            {
                if (!this.IsAlive())
                    return;
                banner.ScaleTo(sign.size.X / banner.size.X, BannerSlide);
                Tween.To(banner, static banner => banner.position, static (banner, place) => banner.position = place, sign.position, BannerSlide).Ease(Ease.InOutQuad).OnEnd(TweenHideLevelShow);
            }));
        });
    }

    void TweenHideLevelShow() => Tween.Value(1f, 0f, BannerFade, alpha => levelShowImg.color = Color.White.WithAlpha(alpha)).For(levelShowImg.rect).OnEnd(() => levelShowImg.sceneObject.SetActive(false));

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
