/*
 * Edits the notification switches and the two ends of the quiet time. One picker serves both ends:
 * OpenPicker notes which end is meant and loads its time, the wheels then update _hour and
 * _minute, and Confirm writes the result to SystemSetting. Closing the picker without confirming
 * leaves the setting as it was. Minutes turns the stored text into a number for loading and
 * comparing.
 */
using System.Globalization;

namespace Vela.Client;

/// <summary>Whether the device tells of the game while it is closed, and between which times of the day it is quiet.</summary>
public sealed class SystemNotices : SubPanelLogic
{
    const int SameTime = 100062;

    enum TimeSetType { StartTime, EndTime }

    CenterOnChild _hours = null!, _minutes = null!;
    /// <summary>
    /// The end being edited, set by OpenPicker and read by Confirm.
    /// </summary>
    TimeSetType _end;
    /// <summary>
    /// What the wheels stand on; kept apart from the setting until Confirm.
    /// </summary>
    int _hour, _minute;

    public override void OnInit()
    {
        base.OnInit();
        BindUIToggle(Child<UIToggle>("tog_IsOpen"), static on => SystemSetting.NotificationIsOpen = on);
        BindUIToggle(Child<UIToggle>("tog_IsNoDisturb"), on =>
        {
            // Stored first, because ShowTimes reads the setting to decide whether the time buttons
            // are visible.
            SystemSetting.NotificationNoDisturbIsOpen = on;
            ShowTimes();
        });
        BindButton(Child<Button>("btn_StartTime"), () => OpenPicker(TimeSetType.StartTime));
        BindButton(Child<Button>("btn_EndTime"), () => OpenPicker(TimeSetType.EndTime));
        BindButton(Child<Button>("btn_Close1"), ClosePicker, ButtonAniType.none);
        BindButton(Child<Button>("btn_Close2"), ClosePicker);
        BindButton(Child<Button>("btn_Confirm"), Confirm);
        _hours = Wheel("scroll_Hour", number => _hour = number);
        _minutes = Wheel("scroll_Minute", number => _minute = number);
    }

    /// <summary>Its entries stand in the layout and count from 0.</summary>
    CenterOnChild Wheel(string name, Action<int> choose)
    {
        var wheel = Child<ScrollView>(name).sceneObject.Get<CenterOnChild>()!;
        var entries = wheel.sceneObject.Get<ScrollView>()!.content!;
        // Entry i is labelled with i, so a number is also its position: SetPos(7) goes to "07",
        // and centring that entry reads 7 back from its label.
        for (var i = 0; i < entries.childCount; i++)
            entries.GetChild(i).sceneObject.Get<Text>()!.text = $"{i:00}";
        wheel.onCenter += entry => choose(int.Parse(entry.Get<Text>()!.text, CultureInfo.InvariantCulture));
        return wheel;
    }

    public override void OnOpen(Args? args)
    {
        Child<UIToggle>("tog_IsOpen").isOn = SystemSetting.NotificationIsOpen;
        Child<UIToggle>("tog_IsNoDisturb").isOn = SystemSetting.NotificationNoDisturbIsOpen;
        // Called outright, since giving a toggle the value it already has need not run its
        // handler.
        ShowTimes();
        ClosePicker();
    }

    void ShowTimes()
    {
        foreach (var (end, time) in ((string, string)[])[("Start", SystemSetting.NotificationNoDisturbStartTime), ("End", SystemSetting.NotificationNoDisturbEndTime)])
        {
            // "22:30" fills the two texts with 22 and 30; a time without a colon leaves the
            // minutes blank.
            var parts = time.Split(':');
            Show($"btn_{end}Time", SystemSetting.NotificationNoDisturbIsOpen);
            Write($"txt_{end}TimeHour", parts[0]);
            Write($"txt_{end}TimeMinute", parts.ElementAtOrDefault(1) ?? "");
        }
    }

    void OpenPicker(TimeSetType end)
    {
        _end = end;
        // "22:30" becomes 1350, which splits into 1350 / 60 = 22 and 1350 % 60 = 30. Both fields
        // are filled here, so confirming without turning a wheel keeps the time.
        var minutes = Minutes(end == TimeSetType.StartTime ? SystemSetting.NotificationNoDisturbStartTime : SystemSetting.NotificationNoDisturbEndTime);
        (_hour, _minute) = (minutes / 60, minutes % 60);
        Show("root_TimeSetView", true);
        Write("txt_Title", Local(end == TimeSetType.StartTime ? "Setting1" : "Setting2"));
        _hours.SetPos(_hour);
        _minutes.SetPos(_minute);
    }

    void ClosePicker() => Show("root_TimeSetView", false);

    /// <summary>A time of the day such as "6:00" in minutes; midnight for what is none.</summary>
    public static int Minutes(string time) =>
        time.Split(':') is [var hours, var minutes] && int.TryParse(hours, CultureInfo.InvariantCulture, out var h) && int.TryParse(minutes, CultureInfo.InvariantCulture, out var m) ? h * 60 + m : 0;

    void Confirm()
    {
        var time = $"{_hour:00}:{_minute:00}";
        var isStart = _end == TimeSetType.StartTime;
        // Compared in minutes, so "6:00" and "06:00" count as the same. Equal ends are refused and
        // the picker stays open; an end before the start, such as 22:00 to 06:00, is accepted.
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
