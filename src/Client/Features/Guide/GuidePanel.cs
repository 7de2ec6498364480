namespace Vela.Client;

/// <summary>
/// Lies over the screen while a guide runs: what there is to do, where, and for a forced step a frame around the only thing that can be
/// pressed. Presses beside it hit the four masks around the frame. Who misses again and again is let go.
/// </summary>
public sealed class GuidePanel : PanelLogic
{
    const int Masks = 4, PressSound = 4, TellsAtMiss = 3, IntroductionInLayout = 1;
    const float HintScale = 6, HintSeconds = 1, Unmoved = .1f;

    /// <summary>Says where to press.</summary>
    const string PressHere = "432";

    Button stepOverButton = null!;
    Image guideImage = null!;
    UIRect clickEff = null!, clickTarget = null!, effectNode = null!, arrow = null!;
    UIText content = null!, textIntroduce = null!;
    SceneObject textPart = null!, introducePart = null!, stickAni = null!, speIntro = null!, rotateCameraAni = null!, scaleCameraAni = null!;
    UIButton btnCloseIntro = null!;

    UIRect? _TargetTransform;
    bool isplayerEff;
    int guideID, errorClickCount;

    /// <summary>The player can press nothing but the target.</summary>
    public bool bInGuide { get; private set; }
    bool _stickIsFree = true, _waits, _callsAway;
    /// <summary>Without a target on the screen the player is free.</summary>
    bool IsTargetGone => bInGuide && !clickTarget.sceneObject.activeSelf;

    /// <summary>Whether a key may do what this button does; with none, what no button does.</summary>
    public static bool Allows(SceneObject? button) => Forcing == null || button != null && Forcing._TargetTransform == button.transform;
    /// <summary>The role has to stand where it is.</summary>
    public static bool HoldsRole => Forcing != null && !Forcing._stickIsFree;

    /// <summary>It has the screen: it shows, and one can do nothing else.</summary>
    public static bool HoldsPlayer => UIManager.GetPanelScript<GuidePanel>() is not ({ _waits: true } or { IsTargetGone: true }) && Role is { } role && role.doingGuides.Values.Any(static step => step.HoldsPlayer);

    /// <summary>A large one, in the middle of the screen.</summary>
    public static bool HasPicture => UIManager.GetPanelScript<GuidePanel>() is { isShowing: true } panel && panel.guideImage.sceneObject.activeSelf;

    /// <summary>How high what it says in the middle of the screen reaches; none when it says nothing there.</summary>
    public static float? TopOfNote => UIManager.GetPanelScript<GuidePanel>() is { isShowing: true, _waits: false, textPart: { activeSelf: true, rect: { } note } }
        && note.anchorMin == new Vector2(.5f) && note.anchorMax == note.anchorMin && Math.Abs(note.anchoredPosition.X) < note.size.X ? note.anchoredPosition.Y + note.size.Y / 2 : null;

    /// <summary>The only thing to press is there.</summary>
    public static bool PointsInto(Transform part) => Forcing.Alive()?._TargetTransform.Alive()?.IsBelow(part) == true;

    static GuidePanel? Forcing => UIManager.GetPanelScript<GuidePanel>() is { bInGuide: true, _waits: false, IsTargetGone: false } panel ? panel : null;

    public override void OnInit()
    {
        isPlayCloseAudio = false; // it closes after each step
        (stepOverButton, guideImage, btnCloseIntro) = (Child<Button>("StepOverButton"), Child<Image>("GuideImage"), Child<UIButton>("CloseIntroduce"));
        (clickEff, clickTarget, effectNode, arrow) = (Child<UIRect>("ClickEff"), Child<UIRect>("ClickTarget"), Child<UIRect>("effect"), Child<UIRect>("Arrow"));
        (content, textIntroduce) = (Child<UIText>("NormalText"), Child<UIText>("IntroduceText"));
        (textPart, introducePart, speIntro) = (Child("TextPart"), Child("IntroducePart"), Child("part1"));
        (stickAni, rotateCameraAni, scaleCameraAni) = (Child("StickAni"), Child("RotateCameraAni"), Child("ScaleCameraAni"));
        for (var i = 1; i <= Masks; i++)
            BindButton(clickTarget.FindChild<UIButton>("Mask" + i), () => ShowForceTargetEff(false), ButtonAniType.none, isClear: false, soundIndex: PressSound);
    }

    /// <summary>It may have waited for a talk or a film until its step was over.</summary>
    public override void OnOpen(Args? showParams) => AsyncTrigger.CreateFrameTrigger(0, _ =>
    {
        if (this.IsAlive() && Role is not { doingGuides.Count: > 0 })
            HideSelf();
    });

    // The only thing to press

    /// <param name="showClickTarget">With the frame, and the masks around it.</param>
    public void SetForceGuideTarget(UIRect? _transform, int _guideID, bool showClickTarget)
    {
        (guideID, errorClickCount, _TargetTransform) = (_guideID, 0, _transform);
        _callsAway = _transform?.sceneObject is { } target && target.GetInParent<PlayerMainPanel>() != null && target.GetInParent<SkillJoystick>() == null && target.GetInParent<Joystick>() == null;
        clickTarget.sceneObject.SetActive(showClickTarget);
        if (!_callsAway || Role is not { IsInFight: true }) // there it waits unseen: whoever has just been sent away goes
            Role?.StopMove();
        SetjoyState(_callsAway && _waits);
        bInGuide = true;
        Follow();
    }

    protected override void LateFrame()
    {
        if (bInGuide)
            Follow();
        var waits = PlayerMainPanel.IsTalking || (bInGuide && _callsAway || guideImage.sceneObject.activeSelf) && Role is { IsInFight: true };
        if (!waits && !_waits)
            return;
        var group = sceneObject.GetOrAdd<CanvasGroup>();
        if (group.alpha > 0)
            Tween.KillAll(group); // it may just be fading in
        (group.alpha, group.blocksHits) = (waits ? 0 : 1, !waits);
        if (waits == _waits)
            return;
        _waits = waits; // one thing at a time: who talks covers the buttons that it frames, and who fights needs all of them
        if (bInGuide && _callsAway)
            SetjoyState(_waits);
    }

    /// <summary>The frame lies around the target, wherever that goes.</summary>
    void Follow()
    {
        var isGone = _TargetTransform.Alive() is not { sceneObject.activeInHierarchy: true };
        if (IsTargetGone != isGone)
        {
            clickTarget.sceneObject.SetActive(!isGone);
            ShowStick();
        }
        if (isGone)
            return;
        var target = _TargetTransform!;
        Span<Vector3> corners = stackalloc Vector3[4];
        target.GetWorldCorners(corners);
        var (low, high) = (OnPixel(corners[0]), OnPixel(corners[2]));
        var (size, middle) = (high - low, (low + high) / 2);
        if (Vector2.Distance(size, clickTarget.size) > Unmoved)
            clickTarget.SetSize(size);
        if (Vector2.Distance(middle, new(clickTarget.localPosition.X, clickTarget.localPosition.Y)) > Unmoved)
            clickTarget.localPosition = new(middle, 0);
    }

    /// <summary>A place of this panel, where the masks meet without a seam.</summary>
    Vector2 OnPixel(Vector3 world)
    {
        var (place, pixels) = (clickTarget.parent!.InverseTransformPoint(world), Get<Canvas>()!.scaleFactor);
        return new(MathF.Round(place.X * pixels) / pixels, MathF.Round(place.Y * pixels) / pixels);
    }

    /// <summary>A ring closes in on the target.</summary>
    /// <param name="bAuto">Nobody has pressed beside it.</param>
    public void ShowForceTargetEff(bool bAuto)
    {
        if (isplayerEff || _TargetTransform == null)
            return;
        if (!bAuto)
        {
            errorClickCount++;
            if (errorClickCount > TellsAtMiss)
            {
                MessageHandler.OnLogicGuide(GuideMsg.GUIDE_SUCCESS, guideID);
                return;
            }
            if (errorClickCount == TellsAtMiss)
                SystemText.ShowNoneSystemText(PressHere, 2);
        }
        isplayerEff = true;
        clickEff.sceneObject.SetActive(true);
        Tween.KillAll(clickEff);
        clickEff.SetSize(clickTarget.size);
        clickEff.anchoredPosition = clickTarget.anchoredPosition;
        clickEff.localScale = new(HintScale);
        clickEff.ScaleTo(1, HintSeconds).OnEnd(() =>
        {
            clickEff.sceneObject.SetActive(false);
            isplayerEff = false;
        });
    }

    /// <summary>Whether the joystick can be used.</summary>
    public void SetjoyState(bool b)
    {
        _stickIsFree = b;
        ShowStick();
    }

    void ShowStick()
    {
        if (Joystick.Find("stick") is not { } stick)
            return;
        var isFree = _stickIsFree || IsTargetGone;
        if (!isFree)
            stick.EndTouch();
        stick.sceneObject.SetActive(isFree);
    }

    // What it says and shows

    /// <param name="Anchors">"minX,minY,maxX,maxY"; anything else holds the text in the middle of the screen.</param>
    public void SetContent(int content, Vector3 pos, string Anchors, Vector3 arrowPos, Vector3 arrowRot)
    {
        var box = textPart.rect!;
        var held = Anchors.Split(',') is { Length: 4 } four ? Array.ConvertAll(four, static side => UtilTools.FloatParse(side)) : [.5f, .5f, .5f, .5f];
        (box.anchorMin, box.anchorMax) = (new(held[0], held[1]), new(held[2], held[3]));
        arrow.sceneObject.SetActive(arrowPos != Vector3.Zero);
        arrow.anchoredPosition = new(arrowPos.X, arrowPos.Y);
        arrow.localEulerAngles = arrowRot;
        box.localPosition = box.localPosition with { Z = pos.Z };
        box.anchoredPosition = new(pos.X, pos.Y);
        this.content.text = GetString(content, StringType.Guide);
        textPart.SetActive(true);
        SystemText.MakeWay();
    }

    /// <summary>One of its effects, from 1; 0 for none.</summary>
    public void SetEffect(int index)
    {
        for (var i = 0; i < effectNode.childCount; i++)
            effectNode.GetChild(i).sceneObject.SetActive(i + 1 == index);
    }

    public void ShowIntroduce(int content, Action stepOver)
    {
        speIntro.SetActive(content == IntroductionInLayout);
        introducePart.SetActive(true);
        textIntroduce.sceneObject.SetActive(content != IntroductionInLayout);
        if (content != IntroductionInLayout)
            textIntroduce.text = GetString(content, StringType.Guide);
        btnCloseIntro.onClick.Clear();
        btnCloseIntro.onClick.Add(stepOver);
    }

    public void BindStepOverBtn(Action stepOver)
    {
        stepOverButton.sceneObject.SetActive(true);
        BindButton(stepOverButton, stepOver, ButtonAniType.none, soundIndex: PressSound);
    }

    public void BindGuideImage(string imagePath)
    {
        guideImage.sceneObject.SetActive(true);
        BindImage(guideImage, imagePath);
        if (guideImage.color == Color.Black)
            guideImage.color = Color.Clear; // it isn't there yet
        SystemText.MakeWay();
    }

    public void StickGuide()
    {
        SetjoyState(true);
        stickAni.SetActive(true);
        if (Joystick.Find("stick") is { knob: { } knob })
            stickAni.transform.position = knob.position;
    }

    public void RotateCameraGuide() => rotateCameraAni.SetActive(true);
    public void ScaleCameraGuide() => scaleCameraAni.SetActive(true);

    protected override void OnLeave()
    {
        SetjoyState(true);
        (bInGuide, isplayerEff, _callsAway, _TargetTransform) = (false, false, false, null);
        Tween.KillAll(clickEff);
        stepOverButton.onClick.Clear();
        foreach (var part in (ReadOnlySpan<SceneObject>)[
            rotateCameraAni, scaleCameraAni, stepOverButton.sceneObject, guideImage.sceneObject, clickTarget.sceneObject, clickEff.sceneObject, textPart, introducePart, stickAni])
            part.SetActive(false);
        SystemText.MakeWay();
    }
}
