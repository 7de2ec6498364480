/*
 * Keeps the entity in step with its server object. RegistPropsChange runs the handlers once for
 * the values that are already there; after that each change enters through OnPropValueChanged,
 * which calls the registered callback, then the handler from PropHandlers, then BindPropManager.
 * Handlers are told only the name and fetch the value themselves with the Read methods. For the
 * names in OnlyNews, _known holds the last value, so that a repeated one doesn't run the handler
 * again.
 */
namespace Vela.Client;

public partial class CGameObject // how it follows the properties of its server object
{
    /// <summary>
    /// Gets only the name; the callback reads the value itself.
    /// </summary>
    public delegate void OnPropChange(string name);

    /// <summary>
    /// Each property with its handler, which reads the value anew. All of them run once, in this order, when the body is
    /// there; the last two wait for the model.
    /// </summary>
    static readonly (string Name, Action<CGameObject, string> Handle)[] PropHandlers =
    [
        ("Name", static (o, name) => o.OnPropNameChange(name)),
        ("Job", static (o, name) => o.OnPropJobChange(name)),
        ("Sex", static (o, name) => o.OnPropSexChange(name)),
        ("CantMove", static (o, name) => o.OnPropCantMoveChange(name)),
        ("Dead", static (o, name) => o.OnPropDeadChange(name)),
        ("Camp", static (o, name) => o.OnPropCampChange(name)),
        ("NationPost", static (o, name) => o.OnPropNationPostChange(name)),
        ("BuffDisplayID", static (o, name) => o.OnPropBuffDisplayIDChange(name)),
        ("ActiveJadeId", static (o, name) => o.OnPropJadeChange(name)),
        ("Wing", static (o, name) => o.OnPropWingChange(name)),
        ("Hair", static (o, name) => o.OnPropHairChange(name)),
        ("Weapon", static (o, name) => o.OnPropWeaponChange(name)),
        ("Cloth", static (o, name) => o.OnPropClothChange(name)),
        ("TaskResource", static (o, name) => o.OnPropTaskResourceChange(name)),
        ("Nation", static (o, name) => o.OnPropNationChange(name)),
        ("Type", static (o, name) => o.OnPropTypeChange(name)),
        ("HP", static (o, name) => o.OnPropHPChange(name)),
        ("MaxHP", static (o, name) => o.OnPropMaxHPChange(name)),
        ("MoveSpeed", static (o, name) => o.OnPropMoveSpeedChange(name)),
        ("Config", static (o, name) => o.OnPropConfigChange(name)),
        ("Level", static (o, name) => o.OnPropLevelChange(name)),
        ("CantBeAttack", static (o, name) => o.OnPropCantBeAttackChange(name)),
        ("PeerageLevel", static (o, name) => o.OnPropPublicOfficeCurrentLevelChange(name)),
        ("GuildName", static (o, name) => o.OnPropGuildNameChange(name)),
        ("GuildPosition", static (o, name) => o.OnPropGuildPositionChange(name)),
        ("GVG_GuildRank", static (o, name) => o.OnPropGVGGuildRankChange(name)),
        ("ScaleMode", static (o, name) => o.OnPropScaleModeChange(name)),
        ("GVG_SkillEffect", static (o, name) => o.OnPropGVGSkillEffectChange(name)),
        ("MasterAprtc", static (o, name) => o.OnPropMasterAprtcState(name)),
        ("ShowTitle", static (o, name) => o.OnPropTitleTypeChange(name)),
        ("Invisible", static (o, name) => o.OnPropInvisible(name)),
        ("DailyGotExploit", static (o, name) => o.OnPropDailyGotExploitChange(name)),
        ("DailyWageID", static (o, name) => o.OnPropDailyWageIDChange(name)),
        ("TeamID", static (o, name) => o.OnPropTeamIDChange(name)),
        ("LinkNpc", static (o, name) => o.OnLinkNpc(name)),
        ("MeridianLevel", static (o, name) => o.MeridianLevelChanged(name)),
        ("ChangeSkin", static (o, name) => o.OnPropChangeSkinChange(name)),
        ("CrimeState", static (o, name) => o.OnCrimeStateUpdate(name)),
        ("CriminalValue", static (o, name) => o.OnCriminalUpdate(name)),
        ("ErrantryValue", static (o, name) => o.OnErrantryUpdate(name)),
        ("PKModel", static (o, name) => o.OnPKModelUpdate(name)),
        ("HostageLevel", static (o, name) => o.OnPropKidnapResChange(name)),
        ("PSAddEffect", static (o, name) => o.OnPropSoulAddEffectUpdate(name)),
        ("TopTeacherLv", static (o, name) => o.OnPropTopTeacherLv(name)),
        ("EnemyGuildName", static (o, name) => o.OnPropEnemyGuildNameChange(name)),
        ("FightState", static (o, name) => o.OnPropFightStateChange(name)),
        ("GuildSignIn", static (o, name) => o.OnPropGuildSignInChange(name)),
        ("FlySpeed", static (o, name) => o.OnPropFlySpeedUpdate(name)),
        ("GaintState", static (o, name) => o.OnPropGaintStateUpdate(name)),
        ("GaintVal", static (o, name) => o.Read(name, ref o.gaintVal)),
        ("MaxGaintVal", static (o, name) => o.Read(name, ref o.maxGaintVal)),
        ("LoginDays", static (o, name) => o.OnPropLoginDays(name)),
        ("SneakState", static (o, name) => o.OnPropSneakStateChange(name)),
        ("PlayerFundFlag", static (o, name) => o.OnPropFundFlagChanged(name)),
        ("ReturnReward", static (o, name) => o.OnPropRegressFlagChanged(name)),
        ("CurTitle", static (o, name) => o.OnPropTitleChange(name)),
        ("ShieldVal", static (o, name) => o.OnPropShieldChange(name)),
        ("TrainStateLevel", static (o, name) => o.OnPropTrainStateLevelChange(name)),
        ("ActyApprncName", static (o, name) => o.OnPropActyApprncNameChange(name)),
        ("RebirthShowId", static (o, name) => o.OnPropFalunShowUpdate(name)),
        ("CantRotate", static (o, name) => o.OnPropCantRotateChange(name)),
        ("HorseBattleAbility", static (o, name) => o.OnPropHorseBattleAbilityChange(name)),
        ("RoleId", static (o, name) => o.OnPropRoleIdChange(name)),
        ("SuperviseLevel", static (o, name) => o.OnPropRoleSuperviseLevel(name)),
        ("RideAvatar", static (o, name) => o.OnPropRideChange(name)),
        ("WingMotionState", static (o, name) => o.OnPropMotionStateChange(name)),
    ];

    /// <summary>
    /// Counts RideAvatar and WingMotionState, which OnAssembleReady runs some frames after the
    /// model is there. A new entry goes above these two: put at the end, it would be left out at
    /// the start, and RideAvatar would run before there is a model to ride.
    /// </summary>
    const int HandlersWithoutModel = 2;

    /// <summary>
    /// Must stand below PropHandlers, as static fields are set in the order of the text. A name
    /// that is listed twice throws here, and the class can't be used at all.
    /// </summary>
    static readonly Dictionary<string, Action<CGameObject, string>> HandlerOf = PropHandlers.ToDictionary(static p => p.Name, static p => p.Handle);

    /// <summary>Those whose handlers run only when there is another value: the server may tell once more what is known, and whoever lies there doesn't fall again.</summary>
    static readonly HashSet<string> OnlyNews =
    [
        "Dead", "Camp", "Level", "MaxHP", "EnemyGuildName", "FightState", "SneakState", "ActyApprncName", "WingMotionState",
        "BattleAbility", "SelectRide", "ImmortalAvatar", "CurBranchNo", "Guards", // of the role
    ];

    /// <summary>Their values, as they were told last.</summary>
    readonly Dictionary<string, object?> _known = [];

    /// <summary>
    /// Callbacks from outside by property name, apart from the fixed handlers above: a property can
    /// have both.
    /// </summary>
    readonly Dictionary<string, OnPropChange> mPropChangeDicts = [];

    /// <summary>Calls back now and whenever the property changes. A property has one callback; the next one takes its place.</summary>
    public void RegistPropChange(string name, OnPropChange? callback)
    {
        // Null takes the callback away, the same as UnRegistPropChange.
        if (callback is null)
        {
            mPropChangeDicts.Remove(name);
            return;
        }
        mPropChangeDicts[name] = callback;
        // Runs outside Guard, so what it throws here reaches the caller, though the callback stays
        // registered. Later calls from OnPropValueChanged are guarded.
        callback(name);
    }

    public void UnRegistPropChange(string name, OnPropChange? callback) => mPropChangeDicts.Remove(name);

    /// <summary>
    /// Neither obj nor value is used: handlers and IsNews read from mDataObject, which must hold
    /// the new value by now.
    /// </summary>
    public void OnPropValueChanged(IGameObject obj, string strName, Value value)
    {
        // Comes before the test for news, so a callback also hears of values that are told again.
        if (mPropChangeDicts.TryGetValue(strName, out var callback))
            Guard(callback, static (callback, name) => callback(name), strName);
        // IsNews is asked only for names in OnlyNews, and it stores the value as it answers. All
        // other names run their handler each time and leave nothing in _known.
        if (!OnlyNews.Contains(strName) || IsNews(strName))
            OnPropChangeCallBack(strName);
        // Runs for repeated values too, and after the handler, so bound listeners find the fields
        // of the entity already updated.
        BindPropManager.CallBackProp(this, strName);
    }

    /// <summary>
    /// Stores the value while it compares, so it must be asked once per message. With Level known
    /// as 10, a message with 11 gives true and the same message again gives false. A missing
    /// property counts as null, and null after null is no news.
    /// </summary>
    bool IsNews(string name)
    {
        var (before, now) = (_known.GetValueOrDefault(name), mDataObject?.QueryProp(name)?.Content);
        _known[name] = now;
        return !Equals(now, before);
    }

    /// <summary>What a handler throws is logged, and nobody else's business: all others go on.</summary>
    protected static void Guard<T>(T who, Action<T, string> handle, string name)
    {
        try
        {
            // The target is passed in rather than captured, so the static lambdas of the table can
            // be used without making a closure for each call.
            handle(who, name);
        }
        catch (Exception e)
        {
            LogHelper.Exception(e);
        }
    }

    // Its record tables; only the role has any that matter.
    public virtual void OnTableAdd(IGameObject obj, GameTable table) { }
    public virtual void OnTableNewRow(IGameObject obj, GameTable table, int nRow) { }
    public virtual void OnTableRemovRow(IGameObject obj, GameTable table, int nRow) { }
    public virtual void OnTableValueChanged(IGameObject obj, GameTable table, int nRow, int nCol) { }
    public virtual void OnTableClear(IGameObject obj, GameTable table) { }
    public virtual void OnTableRemoved(IGameObject obj, string strName) { }

    /// <summary>Takes up all properties as they are. Kinds go on with their own.</summary>
    protected virtual void RegistPropsChange()
    {
        // These two have no entry in PropHandlers, so the shared code reads them only here and
        // doesn't follow later changes.
        Read("Uid", ref mstrUid);
        Read("ServerID", ref serverID);
        // The answers don't matter here; the calls fill _known. If Dead is 1 at the start, its
        // handler runs once below, and a later message with 1 is no news. Without this step the
        // first repeat would run it a second time.
        foreach (var name in OnlyNews)
            IsNews(name);
        // Goes by the table and not by IsNews, so each handler runs even for a missing or
        // unchanged value. One that throws doesn't keep the rest from running.
        for (var i = 0; i < PropHandlers.Length - HandlersWithoutModel; i++)
            Guard(this, PropHandlers[i].Handle, PropHandlers[i].Name);
    }

    /// <summary>A property changed. Kinds go on with their own.</summary>
    protected virtual void OnPropChangeCallBack(string name)
    {
        // Names without a handler are passed over in silence. Some names in OnlyNews have no entry
        // in the table; they matter only to kinds that override this.
        if (HandlerOf.TryGetValue(name, out var handle))
            Guard(this, handle, name);
    }

    // A missing property leaves the field as it was.
    protected void Read(string name, ref int field) => mDataObject?.QueryPropInt(name, ref field);
    /// <summary>
    /// Without a server object the field also stays as it was, so a caller sets its default before
    /// reading.
    /// </summary>
    protected void Read(string name, ref long field) => mDataObject?.QueryPropInt64(name, ref field);
    protected void Read(string name, ref float field) => mDataObject?.QueryPropFloat(name, ref field);
    protected void Read(string name, ref string field) => mDataObject?.QueryPropString(name, ref field);
    /// <summary>
    /// Has a name of its own because it takes the same parameters as the Read for plain strings.
    /// </summary>
    protected void ReadWide(string name, ref string field) => mDataObject?.QueryPropWideStr(name, ref field);

    /// <summary>
    /// Empty if the property is missing, so a caller can't tell that from an empty text.
    /// </summary>
    protected string ReadText(string name)
    {
        var value = "";
        Read(name, ref value);
        return value;
    }

    /// <summary>
    /// The parameter is both default and target: Read overwrites it only if the property exists.
    /// ReadInt("ChangeSkin") gives 0 for an entity without that property, and with missing set to 5
    /// it would give 5.
    /// </summary>
    public int ReadInt(string name, int missing = 0)
    {
        Read(name, ref missing);
        return missing;
    }

    /// <summary>
    /// As ReadText, but for properties that are kept as wide strings.
    /// </summary>
    protected string ReadWide(string name)
    {
        var value = "";
        ReadWide(name, ref value);
        return value;
    }
}
