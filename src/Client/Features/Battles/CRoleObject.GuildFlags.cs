/*
 * Lets the role take the other guild's flag in a plunder battle and plant it at home. The flag's
 * NPC waits for the role's side and, if the flag is foreign, registers a check through
 * AddGuildChecks; standing there offers a button, and a kneel ends in the message to the server.
 * When FlagCamp then changes, OnPropBattleFlagChange adds the check at the planting place, which
 * runs the same way. Both checks are static and single, so each Add method removes the former one
 * first.
 */
namespace Vela.Client;

public partial class CRoleObject // carries the flag of another guild home
{
    const string CarryButton = PlayerMainPanel.NpcBtnKey_GuildBattleKey, PlantButton = PlayerMainPanel.NpcBtnKey_GuildBattlePlantKey;
    const float FlagReach = 5;

    /// <summary>Where the others have theirs, and where it is planted. There is one of each.</summary>
    static CheckPos? guildBattleCheck, guildBattlePlantCheck;

    static PlayerMainPanel? MainScreen => ObjectManager.mRole?.mPlayerMainPanel.Alive();

    partial void OnPropBattleFlagChange(string name)
    {
        if (FlagCamp < 1)
        {
            RemoveGuildPlantCheck();
            return;
        }
        // The place goes by the role's own camp; FlagCamp only decides whether there is one.
        // PlantFlagPos lists places split by semicolons: camp 1 takes the first, camp 2 the
        // second, and camp 0 asks for index -1 and gets null.
        if (PlantPlace(Camp) is { } home)
            AddGuildPlantChecks(home);
        ShowAsuraBattleFlagsState();
    }

    /// <summary>Where a side plants what it has carried home; nothing for nobody's side.</summary>
    public static Vector3? PlantPlace(int camp) =>
        GameConfigManager.GetStrVal("PlantFlagPos").Split(';').ElementAtOrDefault(camp - 1) is { Length: > 0 } place ? OnGround(UtilTools.ParseVector3(place)) : null;

    /// <summary>The flag of the others has come.</summary>
    public void AddGuildChecks(Vector3 position, ObjectID flag)
    {
        if (GameSceneManager.GetSceneMode() != SceneMode.PlunderBattle)
            return;
        // Once the static is overwritten, the former check could no longer be taken out of
        // CheckPosManager.
        RemoveGuildCheck();
        CheckPosManager.Add(guildBattleCheck = new(position, OnGuildBattleGather, FlagReach, [flag]));
    }

    public void RemoveGuildCheck() => Remove(ref guildBattleCheck, CarryButton);

    /// <summary>
    /// Clears the caller's static through the ref. The button is hidden even if there was no check.
    /// </summary>
    static void Remove(ref CheckPos? check, string button)
    {
        if (check is not null)
            CheckPosManager.Remove(check);
        check = null;
        HideFlagButton(button);
    }

    /// <summary>Whoever still carries the flag is shown the way home again.</summary>
    static void HideFlagButton(string button)
    {
        MainScreen.Alive()?.HideBtn(button, false);
        ShowWayHome();
    }

    /// <summary>
    /// Calls the panel's handler directly, as if the flag had just changed; with another battle's
    /// panel the cast gives null and nothing happens.
    /// </summary>
    static void ShowWayHome() => (MainScreen.Alive()?.baseBattlePart.Alive() as PlunderBattlePanel)?.OnFlagCampCallBack(null);

    void OnGuildBattleGather(CheckPos check) => Offer(check, CarryButton, "GuildBattleCarryTime", static args => ObjectManager.mRole?.StartGuildBattleGather(args));

    /// <summary>
    /// Serves both taking and planting. The time is the name of a config value, and the start
    /// methods expect the list as seconds, then check.
    /// </summary>
    static void Offer(CheckPos check, string button, string time, UserDelegate.OnCallBack start)
    {
        if (MainScreen.Alive() is not { } main)
            return;
        if (check.isEnter)
            main.ShowInteractiveBtn(button, false, start, [GameConfigManager.GetIntVal(time), check]);
        else
            main.HideBtn(button, false);
        ShowWayHome();
    }

    void StartGuildBattleGather(Args? args)
    {
        if (args is [int seconds, CheckPos check])
            Kneel(CarryButton, seconds, OnGuildBattleGatherFinished, [check]);
    }

    static void OnGuildBattleGatherFinished(Args? args)
    {
        // The id is the one AddGuildChecks put into the check. The check stays registered until
        // the NPC goes or another flag replaces it.
        if (args is [CheckPos { objects: [ObjectID flag, ..] }])
            MessageHandler.OnLogicBattleCarryFlag(flag);
        HideFlagButton(CarryButton);
    }

    public static void AddGuildPlantChecks(Vector3 position)
    {
        if (GameSceneManager.GetSceneMode() != SceneMode.PlunderBattle)
            return;
        RemoveGuildPlantCheck();
        // Needs no objects, since the message for planting names no flag.
        CheckPosManager.Add(guildBattlePlantCheck = new(position, OnGuildBattlePlantGather, FlagReach, null));
    }

    public static void RemoveGuildPlantCheck() => Remove(ref guildBattlePlantCheck, PlantButton);

    static void OnGuildBattlePlantGather(CheckPos check) => Offer(check, PlantButton, "GuildBattlePlantTime", StartGuildBattlePlantGather);

    static void StartGuildBattlePlantGather(Args? args)
    {
        if (args is [int seconds, CheckPos check])
            ObjectManager.mRole?.Kneel(PlantButton, seconds, OnGuildBattleGatherPlantFinished, [check]);
    }

    static void OnGuildBattleGatherPlantFinished(Args? args)
    {
        MessageHandler.OnLogicBattlePlantFlag();
        // Ends the offer at once, without waiting for FlagCamp to change. The static still holds
        // the check until RemoveGuildPlantCheck clears it, which hands it to
        // CheckPosManager.Remove again.
        if (args is [CheckPos check])
            CheckPosManager.Remove(check);
        HideFlagButton(PlantButton);
    }
}

public partial class CNpcObject // the flag of a guild that fights for a city
{
    /// <summary>
    /// FindFlagLevel and FindWhetherTaken also tell guild flags from the others by this name.
    /// </summary>
    const string GuildFlag = "PlunderFlag";

    /// <summary>
    /// Whether this NPC registered the shared check. Without it, the role's own flag would remove
    /// the check of the foreign one when it goes.
    /// </summary>
    bool _isForeignFlag;

    /// <summary>It waits until the role belongs to a side.</summary>
    [NpcScript(GuildFlag)]
    Action? OfferGuildFlag(NpcTpl info)
    {
        var role = ObjectManager.mRole;
        BindPropManager.BindProp(role, "Camp", OnRoleCampChange, FirstCall: true);
        return () =>
        {
            // Needed for a flag that goes before the role has a side.
            BindPropManager.UnBindProp(role, "Camp", OnRoleCampChange);
            if (_isForeignFlag)
                role?.RemoveGuildCheck();
        };
    }

    void OnRoleCampChange(IGameSceneObject? _)
    {
        // Camp 0 means no side yet, so the binding stays and the flag goes on waiting.
        if (ObjectManager.mRole is not { } role || role.ReadInt("Camp") is not (not 0 and var side))
            return;
        BindPropManager.UnBindProp(role, "Camp", OnRoleCampChange);
        // Must run before the next assignment, as it relies on the former answer.
        if (_isForeignFlag)
            role.RemoveGuildCheck(); // it may be ours now
        // With the role on side 1, a flag of camp 2 is foreign, while one of camp 1 or 0 is not.
        _isForeignFlag = ReadInt("Camp") is not 0 and var own && own != side;
        if (_isForeignFlag)
            role.AddGuildChecks(CRoleObject.OnGround(Position), ObjectID.FromString(mstrIdent));
    }
}
