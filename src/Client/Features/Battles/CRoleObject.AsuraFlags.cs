/*
 * Lets the role take flags in the two Genie battle scenes and works out how each flag leans from
 * the role's side. A flag NPC enters through OfferBattleFlag, which registers a CheckPos for it
 * and returns the action that undoes this. Coming to the flag runs OnAsuraBattleShow, whose button
 * leads through StartAsuraBattleGather and a kneel to OnAsuraBattleFinished, which tells the
 * server. ShowAsuraBattleFlagsState separately rebuilds the colours from asuraBattleFlagInfoDic
 * and calls the delegate by which the NPCs refresh themselves.
 */
namespace Vela.Client;

public partial class CRoleObject // takes the flags of a battle
{
    const string FlagButton = PlayerMainPanel.NpcBtnKey_AsuraBattleKey;
    const int FlagIsLost = 130011, TakenSound = 52;

    /// <summary>A place for each flag that is here: the role may come to any of them.</summary>
    readonly Dictionary<ObjectID, CheckPos> _flagChecks = [];

    /// <summary>By the flag's number, as the role sees it.</summary>
    public Dictionary<int, BattleColorLevel> asuraBattleFlagColorDic { get; private set; } = [];
    public UserDelegate asuraBattleFlagColorDelegate { get; } = new();

    /// <summary>The flag at which the role stands.</summary>
    public CheckPos? asuraBattleCheck
    {
        get
        {
            foreach (var check in _flagChecks.Values)
                if (check.isEnter)
                    return check;
            return null;
        }
    }

    /// <summary>
    /// The check carries the flag's id as its first object, put there by AddAsuraChecks. No check,
    /// no objects or an id without info all give null.
    /// </summary>
    public AsuraBatleFlagInfo? FlagAt(CheckPos? check) => check?.objects is [ObjectID id, ..] ? asuraBattleFlagInfoDic.GetValueOrDefault(id) : null;

    /// <summary>A bar above the fight tells of it then, and nothing over the flag itself.</summary>
    public bool StandsAt(AsuraBatleFlagInfo flag) => FlagAt(asuraBattleCheck) == flag;

    public AsuraBatleFlagInfo? InfoOf(CNpcObject flag) => asuraBattleFlagInfoDic.GetValueOrDefault(ObjectID.FromString(flag.mstrIdent));

    /// <summary>Works out anew whose flags they are.</summary>
    public void ShowAsuraBattleFlagsState()
    {
        // Without any flag info the former colours stay and nobody is called.
        if (asuraBattleFlagInfoDic.Count == 0)
            return;
        var half = GameConfigManager.GetIntVal("AsuraBattleBar") / 2;
        asuraBattleFlagColorDic = [];
        // A positive curProcess leans away from Attack, so the sign is turned for any other camp.
        // With a bar of 100, half is 50: a curProcess of 30 is FirstEnemy for Attack and, as -30,
        // FirstOwn for the rest.
        foreach (var flag in asuraBattleFlagInfoDic.Values)
            asuraBattleFlagColorDic[flag.flagID] = LevelOf(Camp == (int)EnumCamp.Attack ? flag.curProcess : -flag.curProcess, half);
        asuraBattleFlagColorDelegate.ExecuteCalls([]);
    }

    /// <param name="lean">Below 0 to the role's own side.</param>
    public static BattleColorLevel LevelOf(int lean, int half) =>
        lean < -half ? BattleColorLevel.SecOwn
        : lean < 0 ? BattleColorLevel.FirstOwn
        : lean == 0 ? BattleColorLevel.None
        : lean <= half ? BattleColorLevel.FirstEnemy
        : lean <= 2 * half ? BattleColorLevel.SecEnemy
        : BattleColorLevel.None;

    /// <summary>A flag has come.</summary>
    public void AddAsuraChecks(Vector3 position, ObjectID flag)
    {
        if (GameSceneManager.GetSceneMode() is not (SceneMode.GenieBattle or SceneMode.CrossGenieBattle))
            return;
        // The former check has to leave CheckPosManager first: once its entry is overwritten,
        // RemoveAsuraCheck could no longer find it.
        RemoveAsuraCheck(flag);
        var check = _flagChecks[flag] = new(position, OnAsuraBattleShow, GameConfigManager.GetFloatVal("AsuraBattlePlantDis"), [flag]);
        CheckPosManager.Add(check);
        asuraBattleProcessDelegate.AppendCalls(OnAsuraBattleProcessCallBack);
    }

    public void RemoveAsuraCheck(ObjectID flag)
    {
        // The NPC's undo action also comes here when AddAsuraChecks had refused the scene, so an
        // unknown flag is normal.
        if (!_flagChecks.Remove(flag, out var check))
            return;
        CheckPosManager.Remove(check);
        if (_flagChecks.Count == 0)
            asuraBattleProcessDelegate.RemoveCalls(OnAsuraBattleProcessCallBack);
        // Only the flag at which the role stands may take the button away; otherwise it may belong
        // to another one.
        if (check.isEnter)
            mPlayerMainPanel.Alive()?.HideBtn(FlagButton, false);
    }

    /// <summary>The role has come to a flag or left it, or the flag has changed.</summary>
    void OnAsuraBattleShow(CheckPos check)
    {
        // The pattern tests the bare reference, while == also catches a part that the engine has
        // destroyed.
        if (mPlayerMainPanel.Alive() is not { baseBattlePart: { } part } main || part == null)
            return;
        if (FlagAt(check) is { } flag)
        {
            if (check.isEnter)
                (part as AsuraBattlePanel)?.ShowFlagBar();
            else
                (part as AsuraBattlePanel)?.HideFlagBar();
            UIManager.GetPanelScript<PlayerHeadPanel>()?.RefreshName(flag.objId.ToString());
            // A flag that cannot be carried, or has no info, falls through to HideBtn, so an
            // earlier offer does not linger.
            if (check.isEnter && flag.bCarryFlag)
            {
                main.ShowInteractiveBtn(FlagButton, false, StartAsuraBattleGather, [GameConfigManager.GetIntVal("AsuraBattleTime"), check, flag]);
                return;
            }
        }
        main.HideBtn(FlagButton, false);
    }

    void OnAsuraBattleProcessCallBack(Args? args)
    {
        // The role need not move for a flag to change, so the check it stands in is shown again,
        // with a button that fits the new state.
        if (asuraBattleCheck is { } check)
            OnAsuraBattleShow(check);
    }

    void StartAsuraBattleGather(Args? args)
    {
        // Order and types must match the list given to ShowInteractiveBtn, or the press does
        // nothing.
        if (args is not [int seconds, CheckPos check, AsuraBatleFlagInfo flag])
            return;
        mDynamicUnit?.LookAt(check.targetPos);
        Kneel(FlagButton, seconds, OnAsuraBattleFinished, [check, flag]);
    }

    void OnAsuraBattleFinished(Args? args)
    {
        if (args is not [CheckPos { objects: [ObjectID id, ..] } check, AsuraBatleFlagInfo flag])
            return;
        // Somebody else may have taken the flag during the kneel, so the current info decides; the
        // one from the start serves only if the flag is no longer known.
        if ((FlagAt(check) ?? flag).bCarryFlag)
        {
            MessageHandler.OnLogicAsuraCarryFlag(id);
            SoundControl.PlayUIAudio(TakenSound);
        }
        else
            SystemText.ShowNoneSystemText(FlagIsLost, null);
        mPlayerMainPanel.Alive()?.HideBtn(FlagButton, false);
    }
}

public partial class CNpcObject // the flag of a battle
{
    [NpcScript("GenieFlagNpc")]
    Action? OfferBattleFlag(NpcTpl info)
    {
        // Both are captured, so that the undo action addresses the same role and id as the
        // registration did.
        var (role, id) = (ObjectManager.mRole, ObjectID.FromString(mstrIdent));
        role?.AddAsuraChecks(CRoleObject.OnGround(Position), id);
        role?.asuraBattleFlagColorDelegate.AppendCalls(OnFlagColour);
        return () =>
        {
            role?.RemoveAsuraCheck(id);
            role?.asuraBattleFlagColorDelegate.RemoveCalls(OnFlagColour);
        };
    }

    void OnFlagColour(Args? args)
    {
        // The new dictionary is already in place when the delegate calls, so FindFlagLevel reads
        // fresh levels.
        ChangeBattleFlag();
        UIManager.GetPanelScript<PlayerHeadPanel>()?.RefreshName(mstrIdent);
    }

    partial void FindFlagLevel(ref BattleColorLevel level)
    {
        // Guild flags know only own or enemy, by camp; without a role they count as enemy. For a
        // flag without info the caller's level stands.
        if (mNpcInfo?.sScript == GuildFlag)
            level = mCamp == ObjectManager.mRole?.Camp ? BattleColorLevel.FirstOwn : BattleColorLevel.FirstEnemy;
        else if (ObjectManager.mRole is { } role && role.InfoOf(this) is { } flag)
            level = role.asuraBattleFlagColorDic.GetValueOrDefault(flag.flagID);
    }

    partial void FindWhetherTaken(ref bool isTaken)
    {
        // Can only turn true into false: a flag held by no camp is not taken.
        if (mNpcInfo?.sScript != GuildFlag && ObjectManager.mRole?.InfoOf(this) is { } flag)
            isTaken &= flag.camp != EnumCamp.None;
    }
}
