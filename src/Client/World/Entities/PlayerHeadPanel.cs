namespace Vela.Client;

/// <summary>Names and health bars above the entities.</summary>
public partial class PlayerHeadPanel : PanelLogic
{
    /// <summary>Shows an entity as soon as the panel is there.</summary>
    public static void PreAddInfo(CGameObject o) { }

    public void AddInfo(CGameObject o) { }
    public void RemoveInfo(string ident) { }
    public void ShowInfo(string ident) { }
    public void HideInfo(string ident) { }
    public void RefreshName(string ident) { }
    public void RefreshSlider(string ident) { }
    public void ShowHP(CGameObject o) { }
    public void HideHP(CGameObject o) { }
}
