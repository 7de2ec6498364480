/*
 * Shows and changes the settings for sound, picture, titles and notices, and offers logout, escape
 * and quit. Most controls write to SystemSetting at once. Quality, the light effect and the player
 * count wait in fields or in their toggle until OnClose stores them, so hiding the page must not
 * be confused with closing it. OnOpen has to load the controls first, and _isLoaded marks the time
 * between the two.
 */
namespace Vela.Client;

/// <summary>
/// Sound, picture, notices and the ways out of the world. Quality and the number of players in sight cost much to change,
/// so they count when the settings close.
/// </summary>
public sealed class SystemSettingPage : SubPanelLogic
{
    /// <summary>The full slider: louder music would drown all else.</summary>
    const float LoudestMusic = .5f;

    /// <summary>
    /// Ordered by level, so the index is the GameQuality value; _choices has the same order.
    /// </summary>
    ToggleTab[] _qualities = [];
    List<Action> _choices = [];
    SystemNotices _notices = null!;
    /// <summary>
    /// Chosen but not yet applied; Choose sets it and OnClose stores it.
    /// </summary>
    GameQuality _quality;
    int _screenCount;
    /// <summary>
    /// True from the end of OnOpen until OnClose. It keeps unloaded controls from being stored, and
    /// a late answer to the quality warning from being used.
    /// </summary>
    bool _isLoaded;

    public override void OnInit()
    {
        base.OnInit();
        BindSound();
        BindPicture();
        // The assignment is the argument, so the setting is stored before the titles are redrawn.
        BindUIToggle(Toggle("UITogMyselfTitle"), static on => ShowTitles(SystemSetting.BlockMineTitle = on));
        BindUIToggle(Toggle("UITogOtherTitle"), static on => ShowTitles(SystemSetting.BlockOtherTitle = on));
        BindUIToggle(Toggle("NightPush"), static on => SystemSetting.NightPushFlag = on);
        BindWaysOut();
        _notices = Child("bind_Notification").Add<SystemNotices>();
        _notices.Init();
    }

    /// <summary>Titles over heads follow at once.</summary>
    static void ShowTitles(bool changed) => UIManager.GetPanelScript<PlayerHeadPanel>()?.RefreshTitle();

    UIToggle Toggle(string name) => Child<UIToggle>(name);
    UISlider Slider(string name) => Child<UISlider>(name);
    void WritePercent(string name, float share) => Write(name, $"{(int)MathF.Round(share * 100, 2)}");

    public override void OnOpen(Args? args)
    {
        ShowSound();
        ShowPicture();
        Toggle("UITogMyselfTitle").isOn = SystemSetting.BlockMineTitle;
        Toggle("UITogOtherTitle").isOn = SystemSetting.BlockOtherTitle;
        Toggle("NightPush").isOn = SystemSetting.NightPushFlag;
        foreach (var name in (string[])["NightPush", "Btn_UserService", "Btn_Forum"])
            Show(name, PlatformUtils.HasAdjust);
        // Opened even where the device has no notifications; the next line then hides it.
        _notices.Open();
        _notices.sceneObject.SetActive(PlatformUtils.HasNotifications);
        ShowRepairs();
        _isLoaded = true;
    }

    /// <summary>
    /// Coming back from another tab runs only this and not OnOpen, so choices still pending are not
    /// reset.
    /// </summary>
    public override void OnShow() => ShowRepairs();

    /// <summary>The player is done: what was only chosen so far takes effect.</summary>
    public override void OnClose()
    {
        base.OnClose();
        if (!_isLoaded)
            return;
        // Cleared at once, so a second close without an opening in between stores nothing.
        _isLoaded = false;
        _notices.Close();
        SystemSetting.ImageQuality = _quality;
        SystemSetting.ImageEffectSwitch = Toggle("UIToggleLight").isOn;
        SystemSetting.ScreenCount = _screenCount;
        // Comes last, when the new player count is already stored.
        CRoleObject.TellVisiblePlayers();
    }

    // Sound

    void BindSound()
    {
        BindUIToggle(Toggle("UIToggleMusic"), on => LetMove("MusicSlider", SystemSetting.Music = on));
        BindUIToggle(Toggle("UIToggleSound"), on => LetMove("EffectSlider", SystemSetting.Sound = on));
        BindSlider(Slider("MusicSlider"), value =>
        {
            // The full slider stores .5, and ShowSound divides by the same factor: a stored .25
            // puts the slider at .5 and shows 50.
            SystemSetting.MusicVoice = value * LoudestMusic;
            WritePercent("MusicValue", value);
        });
        BindSlider(Slider("EffectSlider"), value =>
        {
            SystemSetting.SoundVoice = value;
            WritePercent("EffectValue", value);
        });
    }

    /// <summary>What is off can't be made louder, and looks like it.</summary>
    void LetMove(string slider, bool isOn)
    {
        const float off = .4f;
        Slider(slider).interactable = isOn;
        Slider(slider).sceneObject.Get<CanvasGroup>()!.alpha = isOn ? 1 : off;
    }

    void ShowSound()
    {
        // The assignment hands the setting on to LetMove, so the slider looks right even if the
        // toggle did not change and its handler stayed silent.
        LetMove("MusicSlider", Toggle("UIToggleMusic").isOn = SystemSetting.Music);
        LetMove("EffectSlider", Toggle("UIToggleSound").isOn = SystemSetting.Sound);
        Slider("MusicSlider").value = SystemSetting.MusicVoice / LoudestMusic;
        Slider("EffectSlider").value = SystemSetting.SoundVoice;
        // Written directly, because a slider that already has this value need not call its
        // handler.
        WritePercent("MusicValue", Slider("MusicSlider").value);
        WritePercent("EffectValue", Slider("EffectSlider").value);
    }

    // Picture

    void BindPicture()
    {
        // Levels 0 to 3 belong to the objects numbered 4 to 1: level 0 is Background4 and level 3
        // is Background1.
        _qualities = [.. Enumerable.Range(0, 4).Select(level => new ToggleTab
        {
            btnTab = Child<Button>($"Background{4 - level}"), m_ActiveObj = Child($"Checkmark{4 - level}"),
            m_ToggleEnableAction = () => MayChoose(level), m_ToggleAction = () => Choose((GameQuality)level),
        })];
        _choices = BindTab(_qualities);
        BindSlider(Slider("ScreenSlider"), value => WriteScreenCount((int)value));
        BindUIToggle(Toggle("UIToggleFrameNum"), static on =>
        {
            SystemSetting.CheckFps = on;
            if (!on)
                UIManager.GetPanelScript<PlayerMainPanel>()?.RefreshDownFrameObj(false, false);
        });
        BindSlider(Slider("SensitivitySlider"), value => Write("Sensitivity", $"{(int)value}"));
    }

    void ShowPicture()
    {
        // Choosing a quality also sets its default player count, so the stored count has to be
        // shown after this, not before.
        _choices[(int)SystemSetting.ImageQuality]();
        ShowScreenCount(SystemSetting.ScreenCount);
        Toggle("UIToggleFrameNum").isOn = SystemSetting.CheckFps;
        Toggle("UIToggleLight").isOn = SystemSetting.ImageEffectSwitch;
        // Without a callback for the effect there is nothing to switch, so the toggle is hidden.
        Toggle("UIToggleLight").sceneObject.SetActive(SystemSetting.imageEffectSwitchCallback is not null);
        Write("Sensitivity", $"{(int)Slider("SensitivitySlider").value}");
    }

    /// <summary>What is more than this device does with ease is chosen only after a warning.</summary>
    bool MayChoose(int level)
    {
        // With quality 1 in use and 2 allowed, levels 0 to 2 pass at once and 3 asks. The quality
        // in use passes even above the allowed one, so ShowPicture can select it without a
        // warning.
        if ((GameQuality)level == SystemSetting.ImageQuality || (GameQuality)level <= SystemSetting.GetAllowedQuality())
            return true;
        Ask("QualityPopup", () =>
        {
            // The answer may come after the page has closed; then it is dropped.
            if (!_isLoaded)
                return;
            // The check is off for this one call, or the accepted choice would end in the same
            // question again. It is on again afterwards, so the next try warns anew.
            _qualities[level].bEnableToggle = false;
            _choices[level]();
            _qualities[level].bEnableToggle = true;
        });
        // The click itself is refused; the choice is made later from the prompt's callback.
        return false;
    }

    void Choose(GameQuality quality)
    {
        _quality = quality;
        // Replaces a count that the player set by hand, so the slider has to be moved after the
        // quality.
        ShowScreenCount(SystemSetting.GetDefaultScreenCount(quality));
    }

    void ShowScreenCount(int count)
    {
        var slider = Slider("ScreenSlider");
        (slider.minValue, slider.maxValue) = (GameConfigManager.GetIntVal("Quality_ScreenRole_Min"), GameConfigManager.GetIntVal("Quality_ScreenRole_Max"));
        // The range is set first, since a slider limits its value to the range it has at that
        // moment.
        slider.value = count;
        WriteScreenCount(count);
    }

    void WriteScreenCount(int count)
    {
        _screenCount = count;
        Write("ScreenValue", count.ToString());
    }

    // Ways out

    void BindWaysOut()
    {
        BindButton(Child<Button>("Btn_ChangeRole"), static () => Ask("LoginChangeRole", LeaveRole));
        BindButton(Child<Button>("ChangeAccount"), static () => Ask("SwitchAccount01", PlatformUtils.Logout));
        BindButton(Child<Button>("Btn_BreakAwayFrom"), static () => Ask("ConfirmEscapeLock", Escape));
        BindButton(Child<Button>("Btn_Quit"), static () => Ask("QuitGame", UtilTools.QuitGame));
        BindButton(Child<Button>("Btn_UserService"), PlatformUtils.ShowUserService);
        BindButton(Child<Button>("Btn_Forum"), PlatformUtils.ShowForum);
        BindButton(Child<Button>("SkipCurRepairLevel"), SkipRepair);
    }

    /// <summary>The player wants to see where the role is now. Whoever has fallen meanwhile stays there.</summary>
    static void Escape()
    {
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_ESCAPE_LOCK, []);
        // With no role, or a dead one, the panels stay open.
        if (Role is { IsDead: false })
            UIManager.HideAllPanel(false);
    }

    static void LeaveRole()
    {
        Instance.Get<Game>()!.GetLogic<LogicLogin>(EmLogicType.EM_LOGIC_TYPE_LOGIN)!.ExitRole();
        Role?.SubmitSDKRoleInfo(SDKRoleInfoSubmitEvent.LOGOUT);
    }

    static void Ask(string key, Action act) =>
        SystemPrompt.ShowMsgBox("", Local(key), PromptType.Style.CANCEL_OK, _ => act());

    // Content that is still to be repaired

    void ShowRepairs()
    {
        Show("RepairDLC", Config.GetCurRepairDLCLevel() > 0);
        // Skipping needs a level to go on to, so the last one can't be skipped: of levels 2 and 5,
        // a click removes 2, and 5 stays.
        Show("SkipCurRepairLevel", Config.repairDLCLevels.Count > 1);
        Write("RepairDLCText", $"RepairDLCLevel: {Config.GetCurRepairDLCLevel()} / {Config.strRepairDLCLevels}");
    }

    void SkipRepair()
    {
        if (Config.repairDLCLevels.Count > 1)
            Config.repairDLCLevels.RemoveAt(0);
        ShowRepairs();
    }
}
