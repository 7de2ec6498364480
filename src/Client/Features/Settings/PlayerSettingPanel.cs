/*
 * Switches between three pages by tabs. The system page opens with the panel and is merely hidden
 * behind other tabs, because closing it applies the pending picture choices. The page for
 * unattended actions opens and closes with its tab. OnLeave closes both, which is when the system
 * page's choices take effect.
 */
namespace Vela.Client;

/// <summary>The player's settings: the game, what the role does by itself, and a list of the keys.</summary>
public sealed class PlayerSettingPanel : PanelLogic
{
    SystemSettingPage _system = null!;
    HangUpSettingPage _hangUp = null!;

    public override void OnInit()
    {
        base.OnInit();
        (_system, _hangUp) = (Page<SystemSettingPage>("Second_Bg"), Page<HangUpSettingPage>("Third_Bg"));
        BindUIToggle(Child<UIToggle>("UITog_Name1"), on => Turn(on, ShowSystem));
        BindUIToggle(Child<UIToggle>("UITog_Name2"), on => Turn(on, ShowHangUp));
        BindUIToggle(Child<UIToggle>("UITog_Name3"), on => Turn(on, ShowKeys));
        BindButton(Child<Button>("Btn_Close"), HideSelf);
    }

    T Page<T>(string name) where T : SubPanelLogic, new()
    {
        var page = Child(name).Add<T>();
        page.Init();
        return page;
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Opened before its tab is switched on, since ShowSystem only shows the page and does not
        // load its values.
        _system.Open();
        Child<UIToggle>("UITog_Name1").SwitchToggleOn();
    }

    static void Turn(bool on, Action show)
    {
        // A tab's handler also runs when it goes off; only the tab going on may change the page.
        if (on)
            show();
    }

    void ShowKeys()
    {
        _system.Hide();
        _hangUp.Close();
        Keys.SetActive(true);
    }

    SceneObject Keys => Child("Fourth_Bg");

    void ShowSystem()
    {
        Keys.SetActive(false);
        _hangUp.Close();
        _system.Show();
    }

    void ShowHangUp()
    {
        Keys.SetActive(false);
        _system.Hide();
        _hangUp.Open();
    }

    protected override void OnLeave()
    {
        _hangUp.Close();
        _system.Close();
    }
}
