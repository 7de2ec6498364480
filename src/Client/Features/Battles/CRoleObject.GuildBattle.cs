/*
 * Takes in the server's messages about the fight for a city and keeps what they tell for the
 * screens. Most handlers read their values in the order sent, store them, and then call a delegate
 * with no arguments, so listeners read the properties and storing must come first. The phase
 * message also works the doors, the countdown and the guide signs, through methods shared with
 * other battles.
 */
namespace Vela.Client;

public partial class CRoleObject // what it knows of the fight for a city
{
    const int CityDoors = 1, EndsSoon = 100000, Milliseconds = 1000;

    /// <summary>The two guilds of the battle that the role takes part in.</summary>
    public Dictionary<EnumCamp, BaseBattleInfo> guildBattleInfoDic { get; } = [];
    public BattleRankInfo selfPlunderRankInfo { get; private set; } = new();
    /// <summary>
    /// Replaced as a whole by each message, as are the other lists here: whoever keeps the old list
    /// sees no change.
    /// </summary>
    public List<BaseBattleMapUnitInfo> battleTeamInfoList { get; private set; } = [];
    public List<BaseBattleMapUnitInfo> guildBattFlagInfoList { get; private set; } = [];
    public List<Vector3> guildBattleEnemyPointList { get; private set; } = [];
    public string deputyName { get; private set; } = "";

    public UserDelegate guildBattleInStartDelegate { get; } = new();
    public UserDelegate guildBattlePointDelegate { get; } = new();
    public UserDelegate guildBattleSelfInfoDelegate { get; } = new();
    public UserDelegate guildBattleRankDelegate { get; } = new();
    /// <summary>Called after <see cref="guildBattleRankDelegate"/>.</summary>
    public UserDelegate guildBattleResultRankDelegate { get; } = new();
    public UserDelegate guildBattleTeamUnitDelegate { get; } = new();
    public UserDelegate guildBattleFlagUnitDelegate { get; } = new();
    public UserDelegate guildBattleResultDelegate { get; } = new();
    public UserDelegate guildDeputyNameDelegate { get; } = new();

    /// <summary>
    /// Two floats become x and z, read in that order, with height 0: 12.5 and 40 give (12.5, 0,
    /// 40).
    /// </summary>
    static Vector3 PlaceOn(ValueReader row) => new(row.Float(), 0, row.Float());

    /// <summary>
    /// The phase is read first, then the time, cut to whole seconds: 59999 gives 59. Both are kept
    /// even in other scenes, where the rest is skipped.
    /// </summary>
    public void OnMsgGuildBattleStart(ValueReader args)
    {
        (battleState, battleCountDown) = ((BattleState)args.Int(), args.Int() / Milliseconds);
        if (GameSceneManager.GetSceneMode() != SceneMode.PlunderBattle)
            return;
        guildBattleInStartDelegate.ExecuteCalls([]);
        var doors = CampBattlePassData.GetDataByType(CityDoors, Door);
        if (battleState == BattleState.BATTLE_STATE_PREPARE)
        {
            StartDoor(doors);
            CountToBattle(battleCountDown);
            return;
        }
        EndCount();
        // OverDoor goes first: it frees the way and marks the doors shut here as open, so LoadDoor
        // passes over them. LoadDoor then spawns only doors this client has not had, and marks
        // them so that ShowDoor opens them on arrival.
        OverDoor();
        LoadDoor(doors, bClose: true); // for whoever comes later
        // Counts from battleCountDown, set above: with 600 seconds left and an
        // AsuraBattleOverGuideTime of 570 the signs stay for 30.
        OverGuideEffs(CampBattlePassData.GetDataByType(CityDoors, Guide));
    }

    public static void OnMsgGuildBattleOverTip(ValueReader args) => SystemText.ShowNoneSystemText(EndsSoon, [args.Int() / Milliseconds]);

    public void OnMsgGuildBattleCampInfo(ValueReader args)
    {
        foreach (var (camp, guild, points) in args.Rows(static row => ((EnumCamp)row.Int(), row.WideText(), row.Int())))
        {
            // Only name and points are written, so the side's ranking and result from other
            // messages survive.
            var side = SideOf(guildBattleInfoDic, camp);
            (side.guildName, side.point) = (guild, points);
        }
        guildBattlePointDelegate.ExecuteCalls([]);
    }

    public void OnMsgGuildBattlePersonInfo(ValueReader args)
    {
        // Initializers run as written, so their order is the order of the message; swapping two
        // would swap their values.
        selfPlunderRankInfo = new() { point = args.Int(), killNum = args.Int(), dieNum = args.Int(), helpNum = args.Int() };
        guildBattleSelfInfoDelegate.ExecuteCalls([]);
    }

    public void OnMsgGuildBattleRankDetail(ValueReader args)
    {
        // The left side is evaluated first, so the camp is read before the rows that follow it.
        SideOf(guildBattleInfoDic, (EnumCamp)args.Int()).rankList = args.Rows(static row =>
        {
            var fighter = new BattleRankInfo { rank = row.Int(), name = row.WideText() };
            // Still has to be read, or job and everything after it would shift by one value.
            row.Int(); // nobody needs it
            (fighter.job, fighter.sex, fighter.lv) = (row.Int(), row.Int(), row.Int());
            (fighter.killNum, fighter.dieNum, fighter.helpNum, fighter.point) = (row.Int(), row.Int(), row.Int(), row.Int());
            return fighter;
        });
        guildBattleRankDelegate.ExecuteCalls([]);
        guildBattleResultRankDelegate.ExecuteCalls([]);
    }

    public void OnMsgGuildBattleTeamPoint(ValueReader args)
    {
        battleTeamInfoList = args.Rows(static row => new BaseBattleMapUnitInfo { name = row.WideText(), camp = (EnumCamp)row.Int(), job = row.Int(), sex = row.Int(), level = row.Int(), pos = PlaceOn(row) });
        guildBattleTeamUnitDelegate.ExecuteCalls([]);
    }

    public void OnMsgGuildBattleFlagPoint(ValueReader args)
    {
        // Only 1 counts as carried; any other number is false.
        guildBattFlagInfoList = args.Rows(static row => new BaseBattleMapUnitInfo { camp = (EnumCamp)row.Int(), bInCarry = row.Int() == 1, pos = PlaceOn(row) });
        guildBattleFlagUnitDelegate.ExecuteCalls([]);
    }

    public void OnMsgGuildBattleResult(ValueReader args)
    {
        // The second value is read just to reach the points, which overwrite those from
        // OnMsgGuildBattleCampInfo.
        foreach (var (camp, _, points, result) in args.Rows(static row => ((EnumCamp)row.Int(), row.Int(), row.Int(), (BaseBattleResult)row.Int())))
        {
            var side = SideOf(guildBattleInfoDic, camp);
            (side.point, side.result) = (points, result);
        }
        guildBattleResultDelegate.ExecuteCalls([]);
    }

    /// <summary>Whoever wants to go there reads the list.</summary>
    public void OnMsgGuildBattleEnemyPoint(ValueReader args) => guildBattleEnemyPointList = args.Rows(PlaceOn);

    public void OnMsgDeputyNameChanged(ValueList args, int index)
    {
        // The caller says at which index the name stands; the empty string is the fallback.
        deputyName = args.GetWideStr(index, "");
        guildDeputyNameDelegate.ExecuteCalls([]);
    }
}
