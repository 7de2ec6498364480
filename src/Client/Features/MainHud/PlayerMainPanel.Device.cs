namespace Vela.Client;

public partial class PlayerMainPanel // the corner with the clock, the connection and the battery
{
    const string DeviceTimer = "UpdateDeviceInfo";
    const float DeviceSeconds = 5;

    /// <summary>Longest times of an answer, in milliseconds, for a good and for a usable connection.</summary>
    const int GoodPing = 200, FairPing = 1000;

    void InitLeftBottom()
    {
        BindButton(uiLeftBottom.Get<Button>("Btn_reaset"), static () =>
        {
            Instance.Get<FirstPersonCameraControl>()?.ResetCamera();
            SystemText.ShowNoneSystemText("ViewReset", 2); // its eye alone is a riddle
        });
        InitDeviceInfo();
        InitTakePhoto();
    }

    void CloseLeftBottom() => TimerManager.Destroy(DeviceTimer);

    void InitDeviceInfo()
    {
        ShowDeviceInfo(null);
        TimerManager.AddTimerRepeat(DeviceTimer, DeviceSeconds, ShowDeviceInfo);
    }

    void ShowDeviceInfo(Args? args)
    {
        if (uiLeftBottom == null || uiLeftBottom.Get<UIText>("TextTime") is not { } time || uiLeftBottom.Get<UIImage>("Battery") is not { } battery
            || uiLeftBottom.Get<SceneObject>("Wifi") is not { } signal)
            return;
        time.text = Clock.Now.ToString("HH:mm");
        battery.fillAmount = PlatformUtils.GetBatteryLevel();
        var quality = Instance.Get<Game>()!.PingValue switch { <= GoodPing => 0, <= FairPing => 1, _ => 2 };
        for (var i = 0; i < signal.transform.childCount; i++)
            signal.transform.GetChild(i).sceneObject.SetActive(i == quality);
    }
}
