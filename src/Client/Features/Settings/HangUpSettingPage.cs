/*
 * Lets the player switch what the role does unattended. The switches in AutoSetRecordData are sent
 * to the server and shown from the role's record, while revival, drugs and hanging up are read
 * from and saved to Config. OnOpen fills in the Config values first, then follows the record and
 * the offline time if there is a role.
 */
namespace Vela.Client;

/// <summary>What the role does by itself: the server sells what comes in, the client does the rest. Each change is kept at once.</summary>
public sealed class HangUpSettingPage : SubPanelLogic
{
    const int Minute = 60, Hour = 3600;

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
            // A value equal to the saved one is not written again, as when OnOpen puts the saved
            // share on the slider.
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
    /// <summary>
    /// Rounding to two decimals before the cast keeps 28.999998 from being cut to 28; a share of
    /// .456 still shows as 45 %.
    /// </summary>
    void ShowPercent(float share) => Write("Tex_number", $"{(int)MathF.Round(share * 100, 2)} %");

    public override void OnOpen(Args? args)
    {
        // Set silently, so that showing a saved state does not run the handler that saves it.
        Toggle("UI_rivive").SetIsOnSilently(Config.GetAutoRivive());
        Toggle("UI_drug").SetIsOnSilently(Config.GetAutoDrug());
        Toggle("UI_hangup").SetIsOnSilently(Config.GetAutoHangup());
        var percent = Config.GetAutoDrugPercent();
        Percent.value = percent;
        ShowPercent(percent);
        if (Role is not { } role)
            return;
        // The listener covers later changes only, so the rows already there are shown by the
        // direct call after it.
        Listeners.Add(role.autoSetRecordData, ShowSwitches);
        ShowSwitches();
        Follow(ShowOfflineTime, role.ChangesOf("OfflineTotalTime"));
        ShowOfflineTime();
    }

    /// <summary>What the server has not told yet stays as it stands.</summary>
    void ShowSwitches()
    {
        foreach (var (name, kind) in AutoSetRecordData.Switches)
            if (Role?.autoSetRecordData.GetItem(kind) is { } row)
                Toggle(name).SetIsOnSilently(row.auto == 1);
    }

    /// <summary>Only absence uses it up.</summary>
    void ShowOfflineTime()
    {
        // The role's total is in minutes: 90 gives 5400 seconds and green, while exactly 60 gives
        // 3600 and still red.
        var seconds = (Role?.offlineTotalTime ?? 0) * Minute;
        var time = UtilTools.ConvertSecsToMinute((long)seconds);
        Write("Tex_offlineTime", seconds > Hour ? LabelTool.GreenString(time) : LabelTool.RedString(time));
    }
}
