namespace Vela.Client;

public partial class PlayerMainPanel // the question whether to lower the quality
{
    /// <summary>Shows or hides the question; it is <paramref name="forced"/> when it comes without need.</summary>
    public void RefreshDownFrameObj(bool show, bool forced)
    {
        if (uiMiddleBottom.Get<SceneObject>("Fps") is not { } prompt || uiMiddleBottom.Get<Button>("Btn") is not { } button)
            return;
        show &= Role is { doingGuides.Count: 0 }; // it comes again, and newcomers have enough to read
        prompt.SetActive(show);
        if (show)
            BindButton(button, () => AskForLowerQuality(forced));
        else if (Instance.Get<FrameDriver>() is { } driver)
            driver.forceUpdateFps = false;
    }

    void AskForLowerQuality(bool forced)
    {
        SystemPrompt.ShowMsgBox("", TextManager.GetString(forced ? "FpsTip2" : "FpsTip", TextManager.StringType.CommonLocal), PromptType.Style.CANCEL_OK,
            _ => SystemSetting.ImageQuality = forced ? GameQuality.MIDDLE : (GameQuality)Math.Max((int)SystemSetting.ImageQuality - 1, 0));
        RefreshDownFrameObj(false, false);
    }
}
