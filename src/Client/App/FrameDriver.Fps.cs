namespace Vela.Client;

public sealed partial class FrameDriver // whether the pictures come fast enough
{
    const float updateInterval = .5f;
    /// <summary>So often players with the highest quality are asked anyway, in seconds.</summary>
    const float forceUpdateFpsInterval = 1800;

    float checkTime = 30, checkTimeCount = 5;
    int minFps = 20;
    bool bUpdateFps, bReduceFps = true;
    double lastInterval;
    public QualityQuestion Question { get; } = new();
    int frames;

    /// <summary>The rate that the game aims at. What counts frames makes them of seconds with it.</summary>
    public static int FramesPerSecond => GameWindow.TargetFrameRate > 0 ? GameWindow.TargetFrameRate : 30;

    /// <summary>The last measurement, in frames a second.</summary>
    public float fps { get; private set; }
    /// <summary>The question shows because it was due, not because the pictures come slowly.</summary>
    public bool forceUpdateFps { get; set; }

    /// <summary>
    /// From now on the rate is measured now and then for some seconds: half a second in each. When all of them are low,
    /// the player is asked whether to lower the quality.
    /// </summary>
    public void CheckFps(PlayerMainPanel? panel)
    {
        if (GameConfigManager.HasVal("CheckTime"))
        {
            checkTime = GameConfigManager.GetFloatVal("CheckTime");
            checkTimeCount = GameConfigManager.GetFloatVal("CheckTimeCount");
            minFps = GameConfigManager.GetIntVal("MinFps");
        }
        TimerManager.AddTimerRepeat("CheckFps", checkTime, _ => BeginCheck(panel));
    }

    void BeginCheck(PlayerMainPanel? panel)
    {
        if (TakePhotoPanel.bTakePhoto) // pictures to keep may take their time
            return;
        if (!SystemSetting.CheckFps)
        {
            Question.End();
            ShowQuestion(panel);
            return;
        }
        bReduceFps = true;
        TimerManager.AddTimerCount("CheckFpsCount", checkTimeCount, (left, _) => Measure(panel, left));
        if (Clock.RealTime < SystemSetting.selectHQTimePoint + forceUpdateFpsInterval || SystemSetting.ImageQuality != GameQuality.HIGH)
            return;
        SystemSetting.selectHQTimePoint = (float)Clock.RealTime;
        Question.FallDue();
        ShowQuestion(panel);
    }

    void ShowQuestion(PlayerMainPanel? panel)
    {
        forceUpdateFps = Question.Asked == QualityQuestion.Reason.Due;
        panel.Alive()?.RefreshDownFrameObj(Question.Asked != QualityQuestion.Reason.None, forceUpdateFps);
    }

    void Measure(PlayerMainPanel? panel, int secondsLeft)
    {
        lastInterval = Clock.RealTime;
        frames = 0;
        bUpdateFps = true;
        if (secondsLeft >= 1)
            return;
        TimerManager.Destroy("CheckFpsCount");
        if (TakePhotoPanel.bTakePhoto)
            return;
        Question.Measure(bReduceFps && SystemSetting.ImageQuality != GameQuality.SUPER_LOW);
        ShowQuestion(panel);
    }

    void CountFrame()
    {
        if (!bUpdateFps)
            return;
        frames++;
        var seconds = Clock.RealTime - lastInterval;
        if (seconds <= updateInterval)
            return;
        fps = (float)(frames / seconds);
        frames = 0;
        lastInterval = Clock.RealTime;
        bUpdateFps = false;
        if (fps > minFps || ObjectManager.mRole is null)
            bReduceFps = false;
    }
}
