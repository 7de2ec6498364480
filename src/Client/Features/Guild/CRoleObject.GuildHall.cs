namespace Vela.Client;

public partial class CRoleObject // the way to the guild's hall
{
    /// <summary>The game has one.</summary>
    public static bool HasGuildHall => TemplateManager.GetTemplateData<SceneData>()?.Query(static row => row.sSceneMode == "GuildStationScene") is not null;

    /// <param name="mode">The <see cref="GuildActivityMode"/> for which the role comes, -1 for none.</param>
    public void OnClickEnterStationBtn(int mode) => MessageHandler.OnLogicEnterGuildStation();
}
