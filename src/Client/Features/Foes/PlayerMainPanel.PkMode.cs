/*
 * Lets the player choose whom the role may attack, and shows that mode, the crime value and the
 * VIP level. The mode button opens the selection, and a toggle closes it and passes its mode to
 * the role, which asks the server. What is drawn comes from the role's own values, not from the
 * tap, and a missing role counts as 0.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // whom the role may attack, what it has on its conscience, and its VIP level
{
    /// <summary>The texts that name the pictures of the modes.</summary>
    static readonly string[] ModePictures = ["206", "208", "210", "212"];

    SceneObject PKModeSelectPanel => uiLeftTop.Get<SceneObject>("PKModeSelectPanel")!;

    /// <summary>Also while the screen goes: a role may take its last steps then.</summary>
    void ClosePkModes() => uiLeftTop.Get<SceneObject>("PKModeSelectPanel", optional: true)?.SetActive(false);
    /// <summary>
    /// Toggles are named from 1, modes count from 0: mode 0 has PKToggle1, mode 3 has PKToggle4.
    /// </summary>
    UIToggle PKToggle(int mode) => uiLeftTop.Get<UIToggle>($"PKToggle{mode + 1}")!;

    partial void InitPkMode()
    {
        BindButton(uiLeftTop.Get<Button>("PKMode"), OnClickPKModeBtn);
        for (var mode = 0; mode < ModePictures.Length; mode++)
        {
            // A copy for each pass: the lambda would otherwise share the loop variable, which is 4
            // once the loop has ended.
            var chosen = (PkT)mode;
            BindToggle(PKToggle(mode), on => OnClickPKToggle(chosen, on));
        }
        BindVipButton();
    }

    partial void BindVipButton() => BindEntries(uiLeftTop, [new("BtnVip", "VipPanel")]);

    partial void SwitchDefualtPKMode()
    {
        PKModeSelectPanel.SetActive(false);
        Role?.SwitchDefaultPKMode();
    }

    void OnClickPKModeBtn()
    {
        const string levelTooLow = "214", notHere = "521";
        if (Role?.mLevel < GameConfigManager.GetIntVal("PKModeLevel"))
            SystemText.ShowNoneSystemText(Local(levelTooLow, GameConfigManager.GetIntVal("PKModeLevel")), 2);
        else if (!GameSceneManager.CanSwitchPKMode())
            SystemText.ShowNoneSystemText(notHere, 2);
        else
        {
            PKModeSelectPanel.SetActive(!PKModeSelectPanel.activeSelf);
            ShowPkMode();
        }
    }

    void OnClickPKToggle(PkT mode, bool on)
    {
        if (!on || !PKModeSelectPanel.activeSelf) // it follows the role's mode meanwhile
            return;
        PKModeSelectPanel.SetActive(false);
        // This only asks, and not necessarily for the tapped mode: a role without a guild that
        // picks PT_GUILD asks for PT_KILL_ALL. So the picture is left to ShowPkMode.
        Role?.SwitchPKMode(mode);
    }

    void OnPKModeChanged(IGameSceneObject? role) => ShowPkMode();

    void ShowPkMode()
    {
        var current = Role?.pkModel ?? 0;
        for (var mode = 0; mode < ModePictures.Length; mode++)
            PKToggle(mode).Set(mode == current, sendCallback: false);
        // A mode beyond the four pictures, such as 4, finds no text and gives the icon an empty
        // name; the loop above then marks no toggle.
        BindIcon(uiLeftTop.Get<UIImage>("IconPKMode"), ModePictures.ElementAtOrDefault(current) is { } picture ? Local(picture) : "");
    }

    void OnCrimeValueChange(IGameSceneObject? role)
    {
        var crimes = Role?.criminalValue ?? 0;
        uiLeftTop.Write("CrimeValue", crimes > 0 ? LabelTool.RedString(crimes.ToString()) : crimes.ToString());
        uiLeftTop.Show("CrimeTip", crimes > 0);
    }

    void OnVipLevelChanged(IGameSceneObject? role)
    {
        var level = Role?.VipLevel ?? 0;
        uiLeftTop.Write("Txt_Vip", level > 0 ? level.ToString() : "");
    }
}
