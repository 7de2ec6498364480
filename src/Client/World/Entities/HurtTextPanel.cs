namespace Vela.Client;

/// <summary>Numbers and words that rise from whoever is hit.</summary>
public partial class HurtTextPanel : PanelLogic
{
    /// <param name="damageType">Decides on the look.</param>
    public void AddHurtInfo(string hurt, int damageType, CGameObject o) { }
}
