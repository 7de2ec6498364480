namespace Vela.Client;

public partial class CRoleObject
{
    public bool IsInTeamArena => GameSceneManager.GetSceneMode() == SceneMode.MultiArena;
}
