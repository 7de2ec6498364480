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
        (mapPart, worldPart) = (Child<UICommonBind>("MapPart"), Child<UICommonBind>("WorldPart"));
        btnClose = Child<Button>("Btn_CloseUi");
        tabActions = BindTab(
        [
            new() { btnTab = Child<Button>("AreaTab"), m_ActiveObj = Child("AreaSelect"), m_TabPanel = worldPart.sceneObject },
            new() { btnTab = Child<Button>("MapTab"), m_ActiveObj = Child("MapSelect"), m_TabPanel = mapPart.sceneObject },
        ]);
        InitMapPart();
        InitPath();
        BindButton(btnClose, HideSelf);
    }

    /// <param name="showParams">The page, 0 for the world; otherwise that of the scene.</param>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        OpenMapPart();
        OpenWorldPart();
        Show("AreaTab", GameSceneManager.GetSceneMode() is not (SceneMode.CrossGenieBattle or SceneMode.GenieBattle));
        tabActions[showParams is [int and >= WorldTab and < RegionTab] ? WorldTab : RegionTab]();
    }

    protected override void OnLeave()
    {
        CloseMapPart();
        ClosePath();
        EndWorldPart();
    }

    protected override void Frame() => UpdateRoute();
}
