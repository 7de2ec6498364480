namespace Vela.Client;

/// <summary>The map over the whole screen: one page for the scene, on which a tap sends the role, and one for the world.</summary>
public sealed partial class MapPanel : PanelLogic
{
    const int WorldTab = 0, RegionTab = 1;

    UICommonBind mapPart = null!, worldPart = null!;
    Button btnClose = null!;
    List<Action> tabActions = [];

    public override void OnInit()
    {
        base.OnInit();
        (mapPart, worldPart) = (uiComBind!.Get<UICommonBind>("MapPart")!, uiComBind.Get<UICommonBind>("WorldPart")!);
        btnClose = uiComBind.Get<Button>("Btn_CloseUi")!;
        tabActions = BindTab(
        [
            new() { btnTab = uiComBind.Get<Button>("AreaTab"), m_ActiveObj = uiComBind.Get<SceneObject>("AreaSelect"), m_TabPanel = worldPart.sceneObject },
            new() { btnTab = uiComBind.Get<Button>("MapTab"), m_ActiveObj = uiComBind.Get<SceneObject>("MapSelect"), m_TabPanel = mapPart.sceneObject },
        ]);
        InitMapPart();
        InitWorldPart();
        InitPath();
        BindButton(btnClose, HideSelf);
    }

    /// <param name="showParams">The page, 0 for the world; otherwise that of the scene.</param>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        uiComBind!.Get<Button>("AreaTab")!.sceneObject.SetActive(GameSceneManager.GetSceneMode() is not (SceneMode.CrossGenieBattle or SceneMode.GenieBattle));
        tabActions[showParams is [int and >= WorldTab and < RegionTab] ? WorldTab : RegionTab]();
    }

    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        CloseMapPart();
        ClosePath();
        EndWorldPart();
    }

    protected override void Frame() => UpdateRoute();
}
