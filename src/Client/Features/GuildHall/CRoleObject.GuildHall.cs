namespace Vela.Client;

public partial class CRoleObject // the way to the guild's hall, and in it to what the role has come for
{
    const float SecondsToHall = 2, NearActivity = 2;

    /// <summary>The game has one.</summary>
    public static bool HasGuildHall => TemplateManager.GetTemplateData<SceneData>()?.Query(static row => row.sSceneMode == "GuildStationScene") is not null;

    /// <summary>What the role goes to once it is in the hall.</summary>
    public static GuildActivityMode GuildFindRoleType { get; private set; } = GuildActivityMode.NULL;
    public static GuildActivityMode sGuildFindRoleType { set => GuildFindRoleType = value; }

    /// <summary>Hens that are done and not eaten, and those of today.</summary>
    public int BBQChickTimes => ReadInt("BBQChickTimes");
    public int DailyBBQChickTimes => ReadInt("DailyBBQChickTimes");

    /// <param name="mode">The <see cref="GuildActivityMode"/> for which the role comes, -1 for none.</param>
    /// <returns>Whether the role sets off to another scene.</returns>
    public bool OnClickEnterStationBtn(int mode) => OnClickEnterStationBtn((GuildActivityMode)mode);

    /// <inheritdoc cref="OnClickEnterStationBtn(int)"/>
    public bool OnClickEnterStationBtn(GuildActivityMode mode)
    {
        var isThere = GameSceneManager.IsStationScene();
        if (!isThere && !CheckSceneNormal())
            return false;
        GuildFindRoleType = mode;
        UIManager.HideAllPanel(all: false); // also what the panel that led here would go back to
        if (isThere)
        {
            SystemText.ShowNoneSystemText("GuildInfoPanel_HasInStation", 2);
            CheckStationFindRoad();
            return false;
        }
        if (mPlayerMainPanel.Alive() is { } main)
        {
            UseHangUp(HangUpType.Stop);
            main.StartSlider(PlayerMainPanel.TransferKey, SecondsToHall, static _ => EnterGuildStation(), null);
        }
        else
            EnterGuildStation();
        return true;
    }

    /// <summary>A link to something that members do together.</summary>
    [Link("GuildHall")]
    static void GoToHall(int mode) => ObjectManager.mRole?.OnClickEnterStationBtn(mode);

    public static void EnterGuildStation() => MessageHandler.OnLogicEnterGuildStation();

    /// <summary>Goes on to where the activity takes place, or does the first task of the guild that takes place here.</summary>
    public void CheckStationFindRoad()
    {
        if (TemplateManager.GetTemplateData<GuildLocalActivityData>()?.GetTemplate((int)GuildFindRoleType, allowNull: true) is not { } activity)
        {
            // One that leads elsewhere would take the role out again as soon as it has come.
            foreach (var task in taskRecordData.GetTaskList(TaskType.TaskTypes.TASK_TYPE_GUILD))
                if (TargetPositionData.GetTpl(GetTargetPosId(task.TaskID))?.SceneID == GameSceneManager.sceneID)
                {
                    DoTask(task.TaskID, bAutoDoMain: false);
                    break;
                }
        }
        else if (activity.NpcID != 0 && TargetPositionData.GetTpl(activity.NpcID) is { } place)
            AutoMove(GameSceneManager.sceneID.ToString(), place.PosX, place.PosY, place.PosZ, NearActivity, null, BesideTarget, AutoMoveMode.PLANE);
        GuildFindRoleType = GuildActivityMode.NULL;
    }
}
