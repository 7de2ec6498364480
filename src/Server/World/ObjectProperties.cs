/*
 * Names the properties that clients know, with the type of each, and lets a command line change
 * them. The lists are parsed into groups when the class is first used. Each new World then runs
 * the method marked as schema, which declares the names and types of all groups. A group can also
 * fill an object with what it lacks, while two tables drawn from the groups tell whether a
 * property is private to its player and whether a value is just the starting one. The set command
 * relies on the declared types to parse its text.
 */
using System.Collections.Frozen;
using System.Globalization;

namespace Vela.Server;

/// <summary>
/// The properties that clients read, each with the kind in which they read it. An object that comes into sight brings
/// all of its kind, since the first value of a property makes nothing happen at a client; only changes do.
/// </summary>
static class ObjectProperties
{
    /// <summary>Of players and NPCs, for everyone who sees them.</summary>
    public static readonly Group OfAll = new("""
        wide    Name GuildName MarryName
        text    Uid Config BuffDisplayID ActiveJadeId TaskResource EnemyGuildName ActyApprncName
        long    HP MaxHP ErrantryValue PlayerFundFlag RoleId
        float   MoveSpeed FlySpeed
        int     Type Level Job Sex Camp Nation NationPost Dead CantMove CantRotate CantBeAttack FightState Invisible ScaleMode
        int     Hair Cloth Weapon Wing RebirthShowId ChangeSkin RideAvatar WingMotionState HorseBattleAbility
        int     PeerageLevel GuildPosition=-1 GVG_GuildRank GVG_SkillEffect MasterAprtc TopTeacherLv ShowTitle CurTitle
        int     DailyGotExploit DailyWageID TeamID MeridianLevel TrainStateLevel PSAddEffect ShieldVal GaintState SneakState
        int     CrimeState CriminalValue PKModel HostageLevel FrontierTransState GuildSignIn LoginDays ReturnReward
        int     ServerID SuperviseLevel ServantAvatar FlagCamp ChaosBattleTeamNo
        """);

    /// <summary>
    /// No name here has a starting value. One written as NAME=n would reach an object through
    /// Complete, but IsInitial wouldn't know it, since its table is drawn from OfAll and OfOwnRole
    /// alone.
    /// </summary>
    public static readonly Group OfNpcs = new("""
        text    Script OwnSkills
        wide    MasterName ConvoyPlayer
        object  Master DropAwardPlayer
        int     BornState MapGridID IsTalk RankValue NpcDeadTime AwardNum IsCollecting GaintVal MaxGaintVal
        """);

    /// <summary>Of a player, for the player's own client.</summary>
    public static readonly Group OfOwnRole = new("""
        long    PlayerExp PlayerUpgradeExp SkillExp RoleCreateTime BoughtVipItem PickedVipItem LimitGiftData NCAddExp SignInMoment RouletteLastTime QuitGuildDate FreeTime CloneCoinRestoreTime
        float   LvDiffExpRatio TotalPay VipExp TotalWeeklyScore DecHerdCD ItemKNExpRate
        text    CurHateTarget ChaseName GodRoleUid Guards HeadPhoto ReadyPhoto
        wide    PersonalitySign DailyActivityResetTime MarryWhishs GuildShortName
        object  LastObject
        int     BattleAbility HighestBattleAbility Attack Defend Crit Hit Miss AttackPower FinalAttack FinalDefend AddHurt DecHurt
        int     AddHurtRate DecHurtRate AddCritHurt DecCritHurt IgnoreDefense IgnoreDefenseRes FinalAdd FinalDec Fatal FatalHurt
        int     Block BlockDec RecoverHp SkillDec Penetrate AbsoluteMiss GoldenAttack GoldenDefend WoodAttack WoodDefend
        int     WaterAttack WaterDefend FireAttack FireDefend SoilAttack SoilDefend AttributeAddHurtRate AttributeDecHurtRate
        int     CantAttack CantUseSkill CantNormalAttack CantAttackNpc Silent StiffState CantRide SelectRide ImmortalAvatar
        int     FlyEnergy MaxFlyEnergy WingLevel WingStep WingStepBless SkillPoint VipLevel VipHighLevel VipPickedFlag
        int     SevenDayObjStarAward SevenDayObjStarNum ContinueKillNum GuildVoicePer DayChaseNum GuildLevel HighestFloor
        int     HeroPedigreeResetNum HeroPedigreeSweepNum DailyTeamSecretTimes FillCheckTimes CurFeeding SwitchWBSceneTimes
        int     SwitchWBSceneNum SumFlower WeekFlower OfferTakeTaskPro OfferScore SmeltLevel AutoMatch PleadNum InsultNum GroupID=-1
        int     CurCampValue VoteNum
        int     WorshipTimes BombTimes FlowerTimes TeamSecretTimes AuctionStallNum AuctionProfit CumulativeDay CumulativeAwardsTimes
        int     CrossPvpScore SevenDayGiftAward InJailTime SecretIndex DailyDeadTimes DailyActivityValue NCAddExpNum SignInVersion
        int     StabberMark=-1 AchievePoint MultiArenaFloor FashionLevel FashionExp WeeklyTaskScore AbyssEntryNum AbyssFag
        int     PropPoolEntryNum UsedBaptiseFreeNum ExpendNum ImmortalGrade ChaosBattleScore OfflineTotalTime ExpAdd
        int     SendBlessingTimes GetBlessingTimes DLCAward MonthInvestmentDays VipInvestmentDays GoldInvestmentLv BlessCopper BlessExp
        int     WBEncourage TeamInsEntryType MarryStep CloneCoin CloneCoinBuyTimes ForeverCardState Action
        int     RouletteNum RouletteDayMax RouletteLevel CurBranchNo IsAttackGuildFlag TreasureTaskID
        int     CurAction DailyBattle DailyWin BeTopScore WildnessJoin WildnessStage WildnessScore
        long    WildnessAddExp WildnessLiveAwardTime
        int     ActyApprncLevel ActyApprncExp GuildDonateTimes GuildTakeSalary DailyDrinkTimes BBQChickTimes DailyBBQChickTimes PetAttack GuardExpRate MeridianExp
        """);

    /// <summary>
    /// Serves only to declare types: nothing outside this class can reach it to complete a scene,
    /// so a starting value written here would have no effect.
    /// </summary>
    static readonly Group OfScenes = new("""
        text    Resource
        long    SendQuestionTime
        int     ID AttackType ReviveType BattleType CrossBattleType DropLimitType
        """);

    /// <summary>
    /// Like the group of scenes it goes to the schema alone. A kind may head several lines, as int
    /// does here, since each line is parsed by itself.
    /// </summary>
    static readonly Group OfContainers = new("""
        int     Capacity LockedSize
        text    UniqueID ModifyAddPackage
        long    Overdue AddTime
        int     Amount ColorLevel Star BindStatus CoolDownID CoolDownTime StorageNum PropAddHitCount LifeTime
        """);

    /// <summary>
    /// Must stay below the groups: static fields are set in the order of the text, and above
    /// OfOwnRole this would read null and fail the whole class. A name that stood in OfAll as well
    /// would still count as own.
    /// </summary>
    static readonly FrozenSet<string> Own = OfOwnRole.Names.ToFrozenSet();
    /// <summary>
    /// Holds only starting values other than 0: GuildPosition, GroupID and StabberMark, each with
    /// -1. IsInitial takes 0 for whatever isn't in it.
    /// </summary>
    static readonly FrozenDictionary<string, int> Initial = OfAll.Initial.Concat(OfOwnRole.Initial).ToFrozenDictionary();

    /// <summary>Whether only the player's own client hears of it.</summary>
    public static bool IsOwn(string name) => Own.Contains(name);

    /// <summary>A player that lacks the property gets this value by itself, or reads it all the same.</summary>
    public static bool IsInitial(string name, Value value) => value.ValueType switch
    {
        VarType.VT_INT32 => value.GetInt32() == Initial.GetValueOrDefault(name),
        VarType.VT_INT64 => value.GetInt64() == 0,
        VarType.VT_F32 => value.GetFloat() == 0,
        VarType.VT_STRING or VarType.VT_WIDESTR => value.GetString().Length == 0,
        _ => value.ValueType is not VarType.VT_F64, // no object's id lasts
    };

    /// <summary>
    /// Found by its attribute and called from the constructor of each World with that world's
    /// schema. A new group has to join the array here, as SetByLine refuses names that the schema
    /// lacks.
    /// </summary>
    [Schema]
    static void Declare(ServerSchema schema)
    {
        foreach (var group in new[] { OfAll, OfNpcs, OfOwnRole, OfScenes, OfContainers })
            group.Declare(schema);
    }

    /// <summary>
    /// Sets what clients know of somebody in the player's scene: of the player by "me", of another one by name, or of the nearest NPC of a kind
    /// by its number.
    /// </summary>
    [Command("set WHO PROPERTY [VALUE…]")]
    static void SetByLine(Player player, string who, string property, string[] value)
    {
        var schema = player.World.Schema;
        if (!schema.HasProperty(property))
            throw new ArgumentException($"clients know of no property {property}");
        // Without a VALUE this is empty, which empties a text property but is refused for a
        // number.
        var text = string.Join(' ', value);
        var obj = (Find(player, who) ?? throw new ArgumentException($"there is no {who} here")).Object;
        try
        {
            // The type of the parsed value picks the overload of Set, and with it the kind that is
            // stored: 5 has to become a long for HP, but an int for Level. The invariant culture
            // makes 1.5 mean the same on every machine.
            switch (schema.TypeOf(property))
            {
                case OuterDataType.OUTER_TYPE_QWORD:
                    obj.Set(property, long.Parse(text, CultureInfo.InvariantCulture));
                    break;
                case OuterDataType.OUTER_TYPE_FLOAT:
                    obj.Set(property, float.Parse(text, CultureInfo.InvariantCulture));
                    break;
                case OuterDataType.OUTER_TYPE_STRING:
                    obj.Set(property, text);
                    break;
                case OuterDataType.OUTER_TYPE_WIDESTR:
                    obj.SetWide(property, text);
                    break;
                case OuterDataType.OUTER_TYPE_OBJECT:
                    // The value is looked up as WHO is. If nobody matches, the property gets the
                    // zero id and the command doesn't fail.
                    obj.SetPropObject(property, Find(player, text)?.Id ?? ObjectID.zero);
                    break;
                default:
                    obj.Set(property, int.Parse(text, CultureInfo.InvariantCulture));
                    break;
            }
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            // Overflow ends here as well as bad spelling: 3000000000 for an int property gets this
            // message, since it exceeds 2147483647.
            throw new ArgumentException($"{property} is a number, not \"{text}\"");
        }
    }

    /// <summary>
    /// "me" needs no room; any other search needs the player to be in one. NPCs match only by the
    /// number of their kind, others by name without its spaces, as WHO is a single word: "Red Fox"
    /// is found as RedFox, but not as redfox. Of several the nearest to the player wins, and null
    /// comes back when none matches.
    /// </summary>
    internal static Actor? Find(Player player, string who) => who == "me"
        ? player
        : player.Room!.Actors.Where(actor => actor is Npc npc ? npc.Kind.ID.ToString() == who : actor.Name.Replace(" ", "") == who).MinBy(player.DistanceTo);

    /// <summary>Lines of a kind and the names of its properties, some with what they begin with.</summary>
    public sealed class Group
    {
        readonly record struct Property(string Name, OuterDataType Type, int Initial);

        readonly Property[] _properties;

        /// <summary>
        /// The first word of a line is the kind, the others are names: "int StabberMark=-1
        /// AchievePoint" gives two DWORDs, beginning with -1 and 0. The spread runs the whole query
        /// at once, so an unknown kind or a bad number throws here, and for the static groups that
        /// makes the class unusable.
        /// </summary>
        public Group(string lines)
        {
            _properties = [.. lines.Split('\n').SelectMany(static line =>
            {
                var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
                // The kind is looked up once for each name, so a blank line, which has no words,
                // never reaches words[0].
                return words.Skip(1).Select(word => word.Split('=') is [var name, var initial]
                    ? new Property(name, TypeOf(words[0]), int.Parse(initial))
                    : new Property(word, TypeOf(words[0]), 0));
            })];
        }

        public IEnumerable<string> Names => _properties.Select(static p => p.Name);
        public IEnumerable<KeyValuePair<string, int>> Initial => _properties.Where(static p => p.Initial != 0).Select(static p => KeyValuePair.Create(p.Name, p.Initial));

        /// <summary>
        /// A new kind needs an arm in Complete and in SetByLine as well, or it would be filled with
        /// an object id there and parsed as an int here.
        /// </summary>
        static OuterDataType TypeOf(string kind) => kind switch
        {
            "int" => OuterDataType.OUTER_TYPE_DWORD,
            "long" => OuterDataType.OUTER_TYPE_QWORD,
            "float" => OuterDataType.OUTER_TYPE_FLOAT,
            "text" => OuterDataType.OUTER_TYPE_STRING,
            "wide" => OuterDataType.OUTER_TYPE_WIDESTR,
            "object" => OuterDataType.OUTER_TYPE_OBJECT,
            _ => throw new ArgumentException($"there is no kind \"{kind}\""),
        };

        public void Declare(ServerSchema schema)
        {
            foreach (var property in _properties)
                schema.AddProperty(property.Name, property.Type);
        }

        /// <summary>Gives an object those that it lacks.</summary>
        public void Complete(IGameObject obj)
        {
            foreach (var (name, type, initial) in _properties)
            {
                // What the object has stays, even if it differs from the starting value, so a
                // second call changes nothing.
                if (obj.FindProp(name))
                    continue;
                // The int starting value widens to long or float. Texts begin empty and object ids
                // with zero, whatever number the list gives.
                _ = type switch
                {
                    OuterDataType.OUTER_TYPE_DWORD => obj.SetPropInt(name, initial),
                    OuterDataType.OUTER_TYPE_QWORD => obj.SetPropInt64(name, initial),
                    OuterDataType.OUTER_TYPE_FLOAT => obj.SetPropFloat(name, initial),
                    OuterDataType.OUTER_TYPE_STRING => obj.SetPropString(name, ""),
                    OuterDataType.OUTER_TYPE_WIDESTR => obj.SetPropWideStr(name, ""),
                    _ => obj.SetPropObject(name, ObjectID.zero),
                };
            }
        }
    }
}
