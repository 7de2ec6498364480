using static Vela.Client.CRoleObject;

namespace Vela.Client;

public partial class PlayerMainPanel // fighting by itself: the switch, what it brings, and the rest that it needs
{
    const string HangupTimer1 = "HangupTimer1", HangupTimer2 = "HangupTimer2", HangUpTimer = "HangUpTimer";
    const float TipShown = 10, TipHidden = 30;
    const int SecondsOfMinute = 60;

    /// <summary>Pictures for how much is learned, by the least hundredths of what fits the place.</summary>
    static readonly (long Least, string Picture)[] Colours = [(130, "exp_red"), (110, "exp_yellow"), (91, "exp_purple"), (71, "exp_blue"), (long.MinValue, "exp_green")];

    SceneObject arrAutoFindGo = null!, arrAutoFightGo = null!, hangupTip = null!;
    UIFrameMovie autoFindMovie = null!, autoFightMovie = null!;
    Button autoFightTrueBtn = null!, autoFightFalseBtn = null!;
    RawImage hangupInfo = null!;
    UIText lblHangup = null!;

    partial void InitAutoFight()
    {
        (autoFindMovie, autoFightMovie) = (uiMiddleBottom.Get<UIFrameMovie>("AutoFindPath")!, uiMiddleBottom.Get<UIFrameMovie>("AutoFightPath")!);
        (arrAutoFindGo, arrAutoFightGo) = (autoFindMovie.sceneObject, autoFightMovie.sceneObject);
        (hangupInfo, lblHangup) = (uiMiddleBottom.Get<RawImage>("HangupInfo")!, uiMiddleBottom.Get<UIText>("Txt_number")!);
        (autoFightTrueBtn, autoFightFalseBtn) = (uiMiddleBottom.Get<Button>("Btn_Guaji")!, uiMiddleBottom.Get<Button>("Btn_Shoudong")!);
        hangupTip = uiRightTop.Get<SceneObject>("GuaJiTip")!;
        BindButton(autoFightTrueBtn, static () =>
        {
            Role?.TakeOver();
            Role?.UseHangUp(HangUpType.Stop);
        });
        BindButton(autoFightFalseBtn, static () =>
        {
            Role?.TakeOver(); // from now on it fights because the player wants it
            ForceHangUp();
        });
    }

    partial void RegistAutoFight()
    {
        UseAutoFight(Role is { HangUp: true });
        if (Role is { } role)
            BindPropManager.BindProp(role, "OfflineTotalTime", OfflineTotalChanged, FirstCall: true);
    }

    partial void UnRegistAutoFight()
    {
        if (Role is { } role)
            BindPropManager.UnBindProp(role, "OfflineTotalTime", OfflineTotalChanged);
        HideHangupTip();
        PlayAutoFightMovie(false);
        PlayAutoFindMovie(false);
    }

    /// <summary>Shows which way the switch stands.</summary>
    public void UseAutoFight(bool on)
    {
        autoFightTrueBtn.sceneObject.SetActive(on);
        autoFightFalseBtn.sceneObject.SetActive(!on && GameSceneManager.GetSceneMode() != SceneMode.WeddingPartyScene); // there is nobody to fight
    }

    /// <summary>The role goes somewhere by itself.</summary>
    public void PlayAutoFindMovie(bool on)
    {
        if (on && Role is { HangUp: true })
            return;
        arrAutoFindGo.SetActive(on);
        if (on)
            autoFindMovie.Play();
        else
            autoFindMovie.Stop();
    }

    /// <summary>The role fights by itself. From now on its experience is counted.</summary>
    public void PlayAutoFightMovie(bool on)
    {
        hangupInfo.sceneObject.SetActive(false);
        if (!on)
        {
            arrAutoFightGo.SetActive(false);
            autoFightMovie.Stop();
            TimerManager.Destroy(HangUpTimer);
            return;
        }
        PlayAutoFindMovie(false);
        if (!arrAutoFightGo.activeSelf)
            PopUp(arrAutoFightGo.transform);
        arrAutoFightGo.SetActive(true);
        autoFightMovie.Play();
        lblHangup.text = "0";
        if (Role is { } role)
            role.deltaExp = 0;
        var seconds = GameConfigManager.GetIntVal("HangupCheckTime");
        if (seconds > 0)
            TimerManager.AddTimerRepeat(HangUpTimer, seconds, _ => ShowLearned(seconds));
    }

    /// <summary>A trial or a way to the beasts may have switched it on: it comes large, so that the player sees it.</summary>
    static void PopUp(Transform sign)
    {
        const float large = 1.5f, seconds = .7f;
        Tween.KillAll(sign);
        sign.localScale = new(large);
        sign.ScaleTo(1, seconds).Ease(Ease.OutCubic);
    }

    void ShowLearned(int seconds)
    {
        if (Role is not { } role)
            return;
        var perMinute = role.deltaExp * SecondsOfMinute / seconds;
        role.deltaExp = 0;
        hangupInfo.sceneObject.SetActive(perMinute != 0);
        lblHangup.text = UtilTools.ConvertNumber(perMinute);
        if (perMinute != 0)
            BindRawImage(hangupInfo, ColourOf(perMinute, GetRecomExp()));
    }

    /// <summary>The picture for what is learned in a minute, against what fits the place; 0 for no such measure.</summary>
    public static string ColourOf(long learned, long recommended)
    {
        var score = recommended == 0 ? 0 : learned * 100 / recommended;
        return Array.Find(Colours, colour => score >= colour.Least).Picture;
    }

    /// <summary>The experience that fits the nearest place for fighting; 0 where there is none.</summary>
    public static long GetRecomExp() =>
        Role is { } role && TemplateManager.GetTemplateData<SceneIdComparisionData>()?.GetTemplate(GameSceneManager.sceneID, allowNull: true) is { } scene
            ? scene.SpecialPoints.Where(static point => point.RecomExp != 0).MinBy(point => Vector3.DistanceSquared(UtilTools.ParseVector3(point.pos), role.Position))?.RecomExp ?? 0
            : 0;

    // The time that the role can go on without its player

    void OfflineTotalChanged(IGameSceneObject? role)
    {
        var left = 0;
        role?.QueryPropInt("OfflineTotalTime", ref left);
        if (left > GameConfigManager.GetIntVal("HangupCheckTip") || GameSceneManager.bInCrossScene())
            HideHangupTip();
        else if (!TimerManager.IsHaveTimer(HangupTimer1) && !TimerManager.IsHaveTimer(HangupTimer2))
            ShowHangupTip();
    }

    void ShowHangupTip()
    {
        hangupTip.SetActive(true);
        TimerManager.AddDelayTimer(HangupTimer2, TipShown, _ => ShowHangupTimer());
    }

    /// <summary>The reminder goes, and comes back after a while.</summary>
    void ShowHangupTimer()
    {
        if (hangupTip == null)
            return;
        hangupTip.SetActive(false);
        TimerManager.AddDelayTimer(HangupTimer1, TipHidden, _ => ShowHangupTip());
    }

    void HideHangupTip()
    {
        TimerManager.Destroy(HangupTimer1);
        TimerManager.Destroy(HangupTimer2);
        hangupTip.SetActive(false);
    }
}
