namespace Vela.Client;

/// <summary>What the role does by itself: the server sells what comes in, the client does the rest. Each change is kept at once.</summary>
public sealed class HangUpSettingPage : SubPanelLogic
{
    const int Minute = 60, Hour = 3600;

    CRoleObject? _role;

    public override void OnInit()
    {
        base.OnInit();
        foreach (var (name, kind) in AutoSetRecordData.Switches)
            BindUIToggle(Toggle(name), on => MessageHandler.OnLogicSetAuto(kind, on ? 1 : 0));
        BindUIToggle(Toggle("UI_rivive"), Config.SaveAutoRivive);
        BindUIToggle(Toggle("UI_drug"), Config.SaveAutoDrug);
        BindUIToggle(Toggle("UI_hangup"), Config.SaveAutoHangup);
        BindSlider(Percent, value =>
        {
            if (value != Config.GetAutoDrugPercent())
                Config.SaveAutoDrugPercent(value);
            ShowPercent(value);
        });
        BindButton(Child<Button>("Btn_add"), static () =>
        {
            UIManager.HidePanel(nameof(PlayerSettingPanel));
            UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.TreasureShop]);
        });
    }

    UIToggle Toggle(string name) => Child<UIToggle>(name);
    UISlider Percent => Child<UISlider>("Slider_percent");
    void ShowPercent(float share) => Write("Tex_number", $"{(int)MathF.Round(share * 100, 2)} %");

    public override void OnOpen(Args? args)
    {
        Toggle("UI_rivive").SetIsOnSilently(Config.GetAutoRivive());
        Toggle("UI_drug").SetIsOnSilently(Config.GetAutoDrug());
        Toggle("UI_hangup").SetIsOnSilently(Config.GetAutoHangup());
        var percent = Config.GetAutoDrugPercent();
        Percent.value = percent;
        ShowPercent(percent);
        _role = Role;
        if (_role is null)
            return;
        _role.autoSetRecordData.RegistCallback(ShowSwitches);
        ShowSwitches(default, 0, null);
        Follow(ShowOfflineTime, _role.ChangesOf("OfflineTotalTime"));
        ShowOfflineTime();
    }

    public override void OnClose()
    {
        base.OnClose();
        _role?.autoSetRecordData.UnRegistCallback(ShowSwitches);
        _role = null;
    }

    /// <summary>What the server has not told yet stays as it stands.</summary>
    void ShowSwitches(RecordMode mode, int key, AutoSetRecordItem? changed)
    {
        foreach (var (name, kind) in AutoSetRecordData.Switches)
            if (_role?.autoSetRecordData.GetItem(kind) is { } row)
                Toggle(name).SetIsOnSilently(row.auto == 1);
    }

    /// <summary>Only absence uses it up.</summary>
    void ShowOfflineTime()
    {
        var seconds = (_role?.offlineTotalTime ?? 0) * Minute;
        var time = UtilTools.ConvertSecsToMinute((long)seconds);
        Write("Tex_offlineTime", seconds > Hour ? LabelTool.GreenString(time) : LabelTool.RedString(time));
    }
}
