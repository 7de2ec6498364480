/*
 * Drives the start screen on a copy of the GuideUI prefab. Created registers the script and finds
 * its camera; CreateBackPanel must then run before there are texts, buttons or a bar to fill, and
 * the other methods skip what they can't find. ShowLogo clears showLogoComplete, HideLogo or
 * OnPreGame sets it, and while it is set Frame decides whether the loading view is seen. ShowInfo
 * and its timer write the message line, ShowMsgBox the question. OnEntryGame ends it all through
 * DestoryPanel.
 */
namespace Vela.Client;

/// <summary>
/// What the player sees from the first picture until the login stage is there: what the start is doing, how far a download
/// is, and its questions. Others find it by <see cref="Instance"/>; when it is gone, they say nothing.
/// </summary>
public sealed class GuideUI : Script
{
    const string DotsTimer = "GUIDEUICONTENT";
    const float DotSeconds = .2f, ButtonHeight = -120, ButtonDistance = 120;
    /// <summary>What the bar shows when the game takes over.</summary>
    const float LastProgress = .9f;

    static readonly string[] Dots = ["", ".", "..", "..."];

    Camera? uiCamera;
    /// <summary>
    /// _template is the loaded prefab, kept so that DestoryPanel can unload it; m_GuidePanel is the
    /// copy on screen, and tells whether the panel exists.
    /// </summary>
    SceneObject? _template, m_GuidePanel, loadingView, loadingBG, noticeView, updatePart, loadPart;
    UIGraphic? mainBG, logoBG, logoBG1;
    Text? mlblDestVersion, mlblSourceVersion, textVersion, noticeText, updatePartText, mlblRate, loadPartText;
    Button? confirmBtn, cancelBtn;
    Slider? mlblSlider;
    bool showLogoComplete;

    /// <summary>The last progress of a download, from 0 to 1.</summary>
    public float progressRate { get; private set; }

    protected override void Created()
    {
        Instance.Set(this);
        if (SceneObject.FindTagged("UICamera") is { } eye && (uiCamera = eye.Get<Camera>()) is null)
            LogHelper.Warning("UICamera is not find");
    }

    protected override void Frame()
    {
        // Once the logos are done this runs in each frame, so a ShowLoading from elsewhere lasts
        // only until the next one: the view stays hidden while Config.mbVerifyVersion is true.
        if (showLogoComplete)
            ShowLoading(!Config.mbVerifyVersion);
        // Enter counts only while a question is up, and goes through the button's own event, so
        // the box closes and the callback runs as after a click.
        if (noticeView.Alive() is { activeSelf: true } && (Input.GetKeyDown(Key.Enter) || Input.GetKeyDown(Key.KeypadEnter)))
            confirmBtn.Alive()?.onClick.Raise();
    }

    public void CreateBackPanel()
    {
        // A second call leaves the panel as it is; when the prefab doesn't load, m_GuidePanel
        // stays null and a later call tries again.
        if (m_GuidePanel != null || AssetManager.Load("Local/Prefabs/UI/GuideUI", AssetManager.TYPERES.ETE_PREFAB) is not SceneObject template)
            return;
        _template = template;
        var panel = m_GuidePanel = Copy(template);
        panel.transform.AttachTo(uiCamera.Alive()?.transform);
        if (panel.Get<Canvas>() is { } canvas)
            canvas.worldCamera = uiCamera;

        var pictures = new List<RawImage>();
        panel.GetAll(pictures, children: true, inactive: true);
        foreach (var picture in pictures)
            picture.texture.Alive()?.SendAhead(); // they show in a moment

        mainBG = Find<UIGraphic>(panel, "MainBG");
        loadingBG = panel.FindRecursively("LoadingBG");
        logoBG = Find<UIGraphic>(panel, "LogoBG");
        logoBG1 = Find<UIGraphic>(panel, "LogoBG1");
        // The views come before what lies in them: both parts have a text named "content", so each
        // is searched below its own part, and Find gives null when that part is null.
        loadingView = panel.FindRecursively("LoadingView");
        mlblDestVersion = Find<Text>(loadingView, "DestVersion");
        mlblSourceVersion = Find<Text>(loadingView, "SourceVersion");
        textVersion = Find<Text>(loadingView, "Version");
        updatePart = loadingView.Alive()?.FindRecursively("UpdatePart");
        updatePartText = Find<Text>(updatePart, "content");
        mlblRate = Find<Text>(updatePart, "Text");
        mlblSlider = Find<Slider>(updatePart, "Slider");
        loadPart = loadingView.Alive()?.FindRecursively("LoadPart");
        loadPartText = Find<Text>(loadPart, "content");
        noticeView = panel.FindRecursively("NoticeView");
        confirmBtn = Find<Button>(noticeView, "btnConfirm");
        cancelBtn = Find<Button>(noticeView, "btnCancel");
        noticeText = Find<Text>(noticeView, "labContent");

        var package = Config.packageInfo;
        // The {0} is the number 0 itself, not a placeholder: name 1.2, code 5 and patch 7 give
        // "App 1.2" and below it " v5.0.7".
        if (textVersion.Alive() is { } version)
            version.text = $"App {package.versionName}\n v{package.versionCode}.{0}.{package.patchVersion}";
        ShowLoading(false);
        ShowInfo("", bUpdatePart: false);
    }

    static T? Find<T>(SceneObject? below, string name) where T : class => below?.FindRecursively(name)?.Get<T>();

    public void ShowLoading(bool b) => loadingView.Alive()?.SetActive(b);

    public void SwitchPart(bool bUpdatePart)
    {
        updatePart.Alive()?.SetActive(bUpdatePart);
        loadPart.Alive()?.SetActive(!bUpdatePart);
    }

    /// <summary>One line, for a download or for loading. Dots at its end move.</summary>
    public void ShowInfo(string strInfo, bool bUpdatePart)
    {
        // The old timer goes first, even when there is no line to write, or its next tick would
        // put the old message over the new one.
        TimerManager.Destroy(DotsTimer);
        SwitchPart(bUpdatePart);
        if ((bUpdatePart ? updatePartText : loadPartText).Alive() is not { } line)
            return;
        if (!strInfo.EndsWith("...", StringComparison.Ordinal))
        {
            line.text = strInfo;
            return;
        }
        // The four texts are made once: "Loading..." becomes "Loading", "Loading.", "Loading.."
        // and "Loading...", and count goes round them, one step in .2 seconds. Every "..." in the
        // message is replaced, not only the last.
        var texts = Array.ConvertAll(Dots, dots => strInfo.Replace("...", dots));
        var count = 0;
        TimerManager.AddTimerRepeat(DotsTimer, DotSeconds, _ =>
        {
            // DestoryPanel alone doesn't stop the timer, so a tick may find its text gone.
            if (line.IsAlive())
                line.text = texts[count++ % texts.Length];
        });
    }

    /// <summary>How far a download is, in bytes, and how many come in a second.</summary>
    public void ShowProgressRate(long curValue, long totalValue, long speed)
    {
        ShowInfo(string.Format(Config.GetUdpateLangage("promptisdownloadassets"),
            UtilTools.GetSpeedStr(speed), UtilTools.GetSizeStr(curValue), UtilTools.GetSizeStr(totalValue)), bUpdatePart: true);
        // A total of 0 or less counts as no progress, and bytes beyond the total don't push the
        // rate over 1: 150 of 200 give .75 and "75%", 250 of 200 give 1.
        ShowRate(totalValue <= 0 ? 0 : (float)Math.Min(curValue, totalValue) / totalValue);
    }

    void ShowRate(float rate)
    {
        progressRate = rate;
        if (mlblRate.Alive() is { } label)
        {
            label.sceneObject.SetActive(true);
            label.text = $"{(int)MathF.Round(rate * 100)}%";
        }
        if (mlblSlider.Alive() is { } bar)
            bar.value = rate;
    }

    public void SetVersion(string strSourceVersion, string strDestVersion)
    {
        if (mlblSourceVersion.Alive() is { } source)
            source.text = strDestVersion == "" ? "0.0.0" : strDestVersion;
        if (mlblDestVersion.Alive() is { } dest)
            dest.text = strSourceVersion;
    }

    /// <summary>A question with one button or two. A new one takes the place of the old, whose callbacks never come.</summary>
    public void ShowMsgBox(int buttonCount, string content, string confirmBtnString, string cancelBtnString, Action? confirmCallback, Action? cancelCallback)
    {
        if (buttonCount is not (1 or 2))
            return;
        if (!noticeView.IsAlive())
            LogHelper.Error("The player can't be asked: " + content);
        // Two buttons stand at 120 and -120 from the middle, a single one at 0. The cancel button
        // is set up even when it is then hidden, which drops an earlier question's callback from
        // it.
        Set(confirmBtn, buttonCount == 2 ? ButtonDistance : 0, confirmBtnString, "SureBtn", confirmCallback);
        Set(cancelBtn, -ButtonDistance, cancelBtnString, "CancleBtn", cancelCallback);
        cancelBtn.Alive()?.sceneObject.SetActive(buttonCount == 2);
        if (noticeText.Alive() is { } text)
            text.text = content;
        noticeView.Alive()?.SetActive(true);
    }

    public void HideMsgBox() => noticeView.Alive()?.SetActive(false);

    void Set(Button? button, float place, string caption, string usualCaption, Action? callback)
    {
        if (!button.IsAlive())
            return;
        button.transform.localPosition = new(place, ButtonHeight, 0);
        if (button.GetInChildren<Text>(inactive: true) is { } text)
            text.text = caption == "" ? Config.GetUdpateLangage(usualCaption) : caption;
        button.onClick.Clear();
        button.onClick.Add(() =>
        {
            HideMsgBox(); // first, as the callback may ask again
            callback?.Invoke();
        });
    }

    public void OnPreGame()
    {
        showLogoComplete = true;
        loadingBG.Alive()?.SetActive(true);
        ShowLoading(true);
    }

    /// <summary>The login stage is there.</summary>
    public void OnEntryGame()
    {
        TimerManager.Destroy(DotsTimer);
        ShowRate(LastProgress);
        DestoryPanel();
    }

    public void DestoryPanel()
    {
        Instance.Clean<GuideUI>();
        if (m_GuidePanel != null)
        {
            // At once, and before the unloading: while the copy lives, it still uses what the
            // template brought.
            DestroyNow(m_GuidePanel);
            m_GuidePanel = null;
            AssetManager.Unload(_template);
            GameResource.ResourceManager.UnloadUnusedAssets();
        }
        uiCamera = null;
        Destroy(sceneObject);
        Questions.Show(); // what was asked here goes on in a box of the game
    }

    /// <summary>Two logos, one after the other, while the background darkens.</summary>
    public IEnumerator ShowLogo(float time)
    {
        if (logoBG.Alive() is not { } first || mainBG.Alive() is not { } background)
            yield break;
        loadingBG.Alive()?.SetActive(false);
        ShowLoading(false);
        first.sceneObject.SetActive(true);
        // While this is false, Frame leaves the loading view hidden, as set above.
        showLogoComplete = false;
        background.color = Color.White;
        background.ColorTo(Color.Black, time).Ease(Ease.InBack).OnEnd(HideLogo);
        // Each logo gets half the time less .3 seconds: with a time of 3 that is 1.2, so both are
        // gone after 2.4 and the background goes on alone for .6. The time must be above .6 to
        // leave anything for the fades.
        var fade = time * .5f - .3f;
        first.ColorTo(Color.White.WithAlpha(0), fade).Ease(Ease.InOutQuad).OnEnd(() =>
        {
            first.sceneObject.SetActive(false);
            if (logoBG1.Alive() is not { } second)
                return;
            second.sceneObject.SetActive(true);
            second.ColorTo(Color.White.WithAlpha(0), fade).Ease(Ease.InOutQuad);
        });
        while (!showLogoComplete)
            yield return null;
    }

    public void HideLogo()
    {
        showLogoComplete = true;
        logoBG.Alive()?.sceneObject.SetActive(false);
        logoBG1.Alive()?.sceneObject.SetActive(false);
        loadingBG.Alive()?.SetActive(true);
        ShowLoading(true);
    }
}
