using System.Globalization;

namespace Vela.Client;

/// <summary>Whether the device tells of the game while it is closed, and between which times of the day it is quiet.</summary>
public sealed class SystemNotices : SubPanelLogic
{
    const int SameTime = 100062;

    enum TimeSetType { StartTime, EndTime }

    UICommonBind _names = null!;
    CenterOnChild _hours = null!, _minutes = null!;
    TimeSetType _end;
    int _hour, _minute;

    public override void OnInit()
    {
        base.OnInit();
        _names = Get<UICommonBind>()!;
        BindUIToggle(_names.Get<UIToggle>("tog_IsOpen"), static on => SystemSetting.NotificationIsOpen = on);
        BindUIToggle(_names.Get<UIToggle>("tog_IsNoDisturb"), on =>
        {
            SystemSetting.NotificationNoDisturbIsOpen = on;
            ShowTimes();
        });
        BindButton(_names.Get<Button>("btn_StartTime"), () => OpenPicker(TimeSetType.StartTime));
        BindButton(_names.Get<Button>("btn_EndTime"), () => OpenPicker(TimeSetType.EndTime));
        BindButton(_names.Get<Button>("btn_Close1"), ClosePicker, ButtonAniType.none);
        BindButton(_names.Get<Button>("btn_Close2"), ClosePicker);
        BindButton(_names.Get<Button>("btn_Confirm"), Confirm);
        _hours = Wheel("scroll_Hour", number => _hour = number);
        _minutes = Wheel("scroll_Minute", number => _minute = number);
    }

    /// <summary>Its entries stand in the layout and count from 0.</summary>
    CenterOnChild Wheel(string name, Action<int> choose)
    {
        var wheel = _names.Get<ScrollView>(name)!.sceneObject.Get<CenterOnChild>()!;
        var entries = wheel.sceneObject.Get<ScrollView>()!.content!;
        for (var i = 0; i < entries.childCount; i++)
            entries.GetChild(i).sceneObject.Get<Text>()!.text = $"{i:00}";
        wheel.onCenter += entry => choose(int.Parse(entry.Get<Text>()!.text, CultureInfo.InvariantCulture));
        return wheel;
    }

    public override void OnOpen(Args? args)
    {
        _names.Get<UIToggle>("tog_IsOpen")!.isOn = SystemSetting.NotificationIsOpen;
        _names.Get<UIToggle>("tog_IsNoDisturb")!.isOn = SystemSetting.NotificationNoDisturbIsOpen;
        ShowTimes();
        ClosePicker();
    }

    void ShowTimes()
    {
        foreach (var (end, time) in ((string, string)[])[("Start", SystemSetting.NotificationNoDisturbStartTime), ("End", SystemSetting.NotificationNoDisturbEndTime)])
        {
            var parts = time.Split(':');
            _names.Get<SceneObject>($"btn_{end}Time")!.SetActive(SystemSetting.NotificationNoDisturbIsOpen);
            _names.Get<Text>($"txt_{end}TimeHour")!.text = parts[0];
            _names.Get<Text>($"txt_{end}TimeMinute")!.text = parts.ElementAtOrDefault(1) ?? "";
        }
    }

    void OpenPicker(TimeSetType end)
    {
        _end = end;
        var minutes = Minutes(end == TimeSetType.StartTime ? SystemSetting.NotificationNoDisturbStartTime : SystemSetting.NotificationNoDisturbEndTime);
        (_hour, _minute) = (minutes / 60, minutes % 60);
        _names.Get<SceneObject>("root_TimeSetView")!.SetActive(true);
        _names.Get<Text>("txt_Title")!.text = Local(end == TimeSetType.StartTime ? "Setting1" : "Setting2");
        _hours.SetPos(_hour);
        _minutes.SetPos(_minute);
    }

    void ClosePicker() => _names.Get<SceneObject>("root_TimeSetView")!.SetActive(false);

    /// <summary>A time of the day such as "6:00" in minutes; midnight for what is none.</summary>
    public static int Minutes(string time) =>
        time.Split(':') is [var hours, var minutes] && int.TryParse(hours, CultureInfo.InvariantCulture, out var h) && int.TryParse(minutes, CultureInfo.InvariantCulture, out var m) ? h * 60 + m : 0;

    void Confirm()
    {
        var time = $"{_hour:00}:{_minute:00}";
        var isStart = _end == TimeSetType.StartTime;
        if (Minutes(time) == Minutes(isStart ? SystemSetting.NotificationNoDisturbEndTime : SystemSetting.NotificationNoDisturbStartTime))
        {
            SystemText.ShowNoneSystemText(SameTime, null);
            return;
        }
        if (isStart)
            SystemSetting.NotificationNoDisturbStartTime = time;
        else
            SystemSetting.NotificationNoDisturbEndTime = time;
        ShowTimes();
        ClosePicker();
    }
}
