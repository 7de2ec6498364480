namespace Vela.Client;

/// <summary>
/// The camera: the world without buttons, from as far away as the player likes, with whom the player wants in the picture. It lies on the
/// main screen, which hides all else meanwhile. <see cref="PlayerMainPanel.OnClickTakePhotoBtn"/> opens it.
/// </summary>
public sealed partial class TakePhotoPanel : SubPanelLogic
{
    const float DistanceStep = .1f;

    /// <summary>The player takes pictures: nobody who comes into view shows unless wanted, and nobody talks.</summary>
    public static bool bTakePhoto { get; private set; }

    float orgDistance;
    SceneObject _stick = null!;
    PlayerMainPanel? playerMainPanel;

    static FirstPersonCameraControl? View => Instance.Get<FirstPersonCameraControl>();
    static PlayerHeadPanel? Plates => UIManager.GetPanelScript<PlayerHeadPanel>();

    Slider Distance => Child<Slider>("SliderCamera");

    public override void OnInit()
    {
        playerMainPanel = UIManager.GetPanelScript<PlayerMainPanel>();
        _stick = Joystick.Find("stick")!.sceneObject;
        destination = PhotoFiles.GenerateSavePath() ?? destination;
        InitFilters();
        Bind("BtnSet", () => Show("SetPanel", !Child("SetPanel").activeSelf));
        Bind("BtnTakePhoto", OnClickTakePhotoBtn);
        Bind("Btn_Leave", () => HidePanel(bNormalClose: true));
        Bind("Btn_ClosePhoto", StartTakePhoto);
        Bind("Btn_Cancel", StartTakePhoto);
        Bind("Btn_Save", OnClickSaveBtn);
        Bind("Btn_Mount", OnClickMountClick);
        Bind("BtnFlyOn", OnClickWildFlyBtn);
        Bind("ImgPlus", () => Distance.value -= DistanceStep);
        Bind("ImgReduce", () => Distance.value += DistanceStep);
        BindButton(Child<Button>("BtnAppear"), OnClickAppearBtn, ButtonAniType.none);
        BindRising("Btn_FlyUp", CRoleObject.FlyDirType.Up);
        BindRising("Btn_FlyDown", CRoleObject.FlyDirType.Down);
        BindSlider(Distance, OnSliderValueChange);
        UpdateLogo();
    }

    void Bind(string button, Action action) => BindButton(Child<Button>(button), action);

    /// <summary>It is asked for again while the button is held: a role that comes to a stop forgets it.</summary>
    void BindRising(string button, CRoleObject.FlyDirType way) => BindButton(Child<UIButton>(button),
        null, static () => Role?.OnFlyUpOrDown(CRoleObject.FlyDirType.Flow), () => Role?.OnFlyUpOrDown(way));

    /// <summary>The game's name stands in framed pictures.</summary>
    public void UpdateLogo()
    {
        if (LoginViewData.GetTpl(Config.channel) is { sLogoPath.Length: > 0 } view)
            BindRawTexture(Child<UIRawImage>("LogoPart"), view.sLogoPath);
    }

    // Taking it out, and putting it away

    public override void OnOpen(Args? args)
    {
        bTakePhoto = true;
        TakePhotoPrepare();
        RefreshBaseInfo();
        StartTakePhoto();
        _raising = StartRoutine(SetQuality(true));
    }

    public void TakePhotoPrepare()
    {
        orgDistance = View!.Distance;
        Distance.value = .5f;
        OnSliderValueChange(Distance.value); // also when it stood there before
        HideMessages();
        Plates.Alive()?.StartTakePhoto();
        ReadFilters();
        Show("SetPanel", false);
        ShowFlyGroup(Role?.IsInFly == true);
        SetObjectsState(false);
    }

    /// <summary>What a framed picture says of the role.</summary>
    public void RefreshBaseInfo()
    {
        if (Role is not { } role)
            return;
        Write("ValueName", role.Name);
        Write("ValueLevel", Local("11", role.mLevel));
        Write("ValuePower", role.power.ToString());
        Write("ValuePlace", GetString(GameSceneManager.sceneID, StringType.SceneName));
        if (Config.mCurServerInfo is { } server)
            Write("ValueServerName", GetStringOrText(server.Name));
        BindIcon(Child<UIImage>("Job"), UtilTools.GetJobIconSpriteName(role.job));
    }

    /// <param name="bNormalClose">The player stays in the scene, and sees messages and names again.</param>
    public void HidePanel(bool bNormalClose)
    {
        if (!bTakePhoto)
            return;
        bTakePhoto = false;
        SaveFilters();
        TimerManager.Destroy(TAKEPHOTOPANELTIMEKEY);
        Show("Tips", false);
        DropPicture();
        _stick.SetActive(true);
        if (View.Alive() is { } view)
            view.Distance = orgDistance;
        SetObjectsState(true);
        SetQualityFinal(false);
        if (bNormalClose)
        {
            ShowMessages();
            Plates.Alive()?.ResetHeadInfoActive();
        }
        Hide();
        playerMainPanel.Alive()?.EndTakePhotoMode();
    }

    /// <summary>The world is left with the camera in the hand.</summary>
    protected override void Destroyed()
    {
        if (!bTakePhoto)
            return;
        bTakePhoto = false;
        SetQualityFinal(false);
        ShowTouches(true);
    }

    // Messages would be in the picture.

    readonly List<PanelLogic> _messages = [];

    void HideMessages()
    {
        _messages.Clear();
        foreach (var name in (ReadOnlySpan<string>)["SystemText", "DownloadPanel"])
            if (UIManager.GetPanelScript(name) is { isShowing: true } panel)
            {
                _messages.Add(panel);
                panel.MineHide();
            }
    }

    void ShowMessages()
    {
        foreach (var panel in _messages)
            if (panel.IsAlive() && panel.isShowing)
                UIManager.ShowPanelIns(panel.sceneObject, panel.panelName);
        _messages.Clear();
    }

    // The better picture

    GameQuality orgQuality = GameQuality.MIDDLE;
    bool _orgEffects, _isRaised;
    Routine? _raising;

    /// <summary>The screen changes first: the better quality takes a moment.</summary>
    public IEnumerator SetQuality(bool bStart)
    {
        yield return Yielders.EndOfFrame;
        SetQualityFinal(bStart);
    }

    /// <summary>Everything that the game can show, or again as the player has it.</summary>
    public void SetQualityFinal(bool bStart)
    {
        StopRoutine(_raising);
        if (bStart == _isRaised)
            return;
        _isRaised = bStart;
        if (bStart)
            (orgQuality, _orgEffects) = (SystemSetting.ImageQuality, SystemSetting.ImageEffectSwitch);
        SystemSetting.ImageQuality = bStart ? GameQuality.HIGH : orgQuality;
        SystemSetting.ImageEffectSwitch = bStart || _orgEffects;
        if (!bStart)
            return;
        // The player's own choice stays stored, should the game end here.
        Preferences.SetInt(SystemSetting.StrImageQuality, (int)orgQuality);
        Preferences.SetInt(SystemSetting.StrImageEffectSwitch, _orgEffects ? 1 : 0);
    }

    // Where the role and the eye are

    /// <param name="v">From 0, as near as the camera comes, to 1.</param>
    public void OnSliderValueChange(float v)
    {
        if (View.Alive() is { } view && bTakePhoto)
            view.Distance = float.Lerp(view.minDis, view.maxDis, v);
    }

    public void OnClickMountClick() => Role?.OnRideBtnClick();

    public void OnClickWildFlyBtn()
    {
        const int noWings = 130016, notHere = 140015;
        if (Role is not { } role)
            return;
        if (role.HasWing && role.IsCanFlyScene)
            role.OnClickFly();
        else if (SystemInfoData.GetTpl(role.HasWing ? notHere : noWings) is { } row)
            ShowTip(Local(row.sContent));
    }

    /// <summary>In the air the role can rise and sink.</summary>
    public void ShowFlyGroup(bool real)
    {
        Show("Btn_FlyUp", real);
        Show("Btn_FlyDown", real);
    }

    public void OnClickAppearBtn()
    {
        var wasShown = Child("AppearPart").activeSelf;
        Show("AppearPart", !wasShown);
        Show("GoAppear", wasShown);
        Show("GoDisAppear", !wasShown);
    }
}
