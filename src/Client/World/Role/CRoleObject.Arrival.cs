namespace Vela.Client;

public partial class CRoleObject
{
    /// <summary>The player sees the world. A cutscene that begins the scene would come first.</summary>
    partial void CheckPlayCG() => UIManager.ShowLoadingPanel(false);
}
