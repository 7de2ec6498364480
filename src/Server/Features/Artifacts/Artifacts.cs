/*
 * Keeps one record row for each artifact a player has fed: id, state, level, experience and
 * unlocked skills. Every piece goes through FeedArtifact, which either gathers experience until
 * the artifact unlocks at level 1 or hands over to GrowArtifact; both end in SetArtifactLevel,
 * which writes the row and teaches skills. Feeding without a pause takes its first bite at once
 * and the others by timer, with _meal as the only sign that it still goes on. Unlocked artifacts
 * lend the player an attribute pack chosen by their level, so UpdateAttributes has to follow a
 * change of level or state.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.CRoleObject;

namespace Vela.Server;

public partial class Player // its artifacts, which eat what is left over
{
    const string ArtifactRecord = DataViewRecordNameDefine.GodWeaponRec;
    /// <summary>
    /// Column 0 holds the artifact's id, by which rows are found, and column 4 its skills as a list
    /// with commas.
    /// </summary>
    const int ArtifactState = 1, ArtifactLevel = 2, ArtifactExp = 3;
    const int ArtifactSleeps = 631501, ArtifactSpitsOut = 631502, NothingToForge = 631503, ArtifactIsGrown = 5505;
    const double BetweenBites = .2;

    /// <summary>One that eats without a pause, and how many pieces it still may.</summary>
    sealed class Meal(int artifact, string item, int left)
    {
        public int Artifact => artifact;
        public string Item => item;
        public int Left { get; set; } = left;
    }

    /// <summary>
    /// Null while nothing eats on. A pending bite compares itself with this reference, so replacing
    /// or clearing it is enough to stop the old timer.
    /// </summary>
    Meal? _meal;

    [Schema]
    static void DeclareArtifacts(ServerSchema schema) => schema.AddRecord(ArtifactRecord, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_QWORD, OUTER_TYPE_STRING);

    [Entering]
    void PrepareArtifacts()
    {
        Record(ArtifactRecord);
        _meal = null; // its client has begun anew
    }

    [Packs]
    IEnumerable<BasePropTpl?> PacksOfArtifacts()
    {
        var record = Record(ArtifactRecord);
        // Packs lie in a row behind PackageId: with 500 there and level 3 it is pack 503. Locked
        // artifacts give nothing.
        for (var row = 0; row < record.GetRowCount(); row++)
            if (record.GetRow(row)!.GetInt32(ArtifactState, 0) == 1 && World.Tables.Get<GodWeaponConfigData>().GetTemplate(record.GetRow(row)!.GetInt32(0, 0), allowNull: true) is { } artifact)
                yield return World.Tables.Get<GodWeaponPackData>().GetTemplate(artifact.PackageId + record.GetRow(row)!.GetInt32(ArtifactLevel, 0), allowNull: true);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GOD_WEAPON, C2SGodWeaponMsg.C2S_GOD_WEAPON_FORGE)]
    void OnFeedArtifact(ValueList args)
    {
        if (FeedArtifact(args.GetInt32(1, 0), args.GetString(2, "")) is not 0 and var refusal)
            Notify(refusal);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GOD_WEAPON, C2SGodWeaponMsg.C2S_GOD_WEAPON_ONE_KEY_FORGE)]
    void OnFeedArtifactOn(ValueList args)
    {
        // Comes before the checks, so even a request that is refused ends the meal before it.
        EndMeal();
        var (artifact, item, count) = (args.GetInt32(1, 0), args.GetString(2, ""), args.GetInt32(3, 0));
        // Either is enough, the level or the VIP level. Without a row for this right the
        // comparison with null is false, and nobody is held back.
        if (Level < Constant("GodWeaponOneKeyLevel") && Object.Int("VipLevel") < World.Tables.Get<VipRightData>().GetTemplate(nameof(VipRightType.vip_right_god_weapon), allowNull: true)?.Level)
            return; // its client has said so
        var refusal = count < 1 ? NothingToForge : FeedArtifact(artifact, item);
        if (refusal != 0)
        {
            Notify(refusal);
            return;
        }
        // The first piece is eaten already. With a count of 3, Left starts at 2, two more bites
        // follow, and the third call of the timer finds 0 and ends the meal.
        _meal = new(artifact, item, count - 1);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GOD_WEAPON, (int)S2CGodWeaponMsg.S2C_GOD_WEAPON_BEGIN_ONE_KEY);
        NextBite(_meal);
    }

    void NextBite(Meal meal) => World.After(BetweenBites, () =>
    {
        if (_meal != meal)
            return;
        // A refusal here isn't notified: the client only hears that the meal has stopped.
        if (IsReady && meal.Left-- > 0 && FeedArtifact(meal.Artifact, meal.Item) == 0)
            NextBite(meal);
        else
            EndMeal();
    });

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GOD_WEAPON, C2SGodWeaponMsg.C2S_GOD_WEAPON_STOP_ONE_KEY)]
    void OnStopFeeding(ValueList args) => EndMeal();

    void EndMeal()
    {
        // Without a meal no message goes out, so it may be called at any time.
        if (_meal is null)
            return;
        _meal = null;
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GOD_WEAPON, (int)S2CGodWeaponMsg.S2C_GOD_WEAPON_STOP_ONE_KEY);
    }

    /// <summary>It eats one piece. Answers the notice that says why it doesn't; 0 when it did.</summary>
    int FeedArtifact(int id, string item)
    {
        if (!IsOpen(AFMFunction.AFM_GOD_WEAPON) || World.Tables.Get<GodWeaponConfigData>().GetTemplate(id, allowNull: true) is not { } artifact)
            return ArtifactSleeps;
        var record = Record(ArtifactRecord);
        var known = record.GetRow(record.FindRow(id));
        // An artifact without a row counts as locked, with level 0 and no experience.
        var (isUnlocked, level, exp) = known is null ? (false, 0, 0L) : (known.GetInt32(ArtifactState, 0) == 1, known.GetInt32(ArtifactLevel, 0), known.GetInt64(ArtifactExp, 0));
        if (isUnlocked && level >= artifact.MaxLevel)
            return ArtifactIsGrown;
        if (artifact.Food(isUnlocked).FirstOrDefault(food => food.Item == item) is not { Worth: > 0 } food)
            return ArtifactSpitsOut;
        // The last check, because it takes the piece: whatever is refused above costs nothing, and
        // no row is added for it.
        if (!Take(item, 1))
            return NothingToForge;

        if (known is null)
            record.AddRow(id, 0, 0, 0L, "");
        var row = record.FindRow(id);
        exp += food.Worth;
        if (isUnlocked)
            GrowArtifact(artifact, row, level, exp);
        else if (exp < Constant("GodWeaponUnLock"))
            record.SetInt64(row, ArtifactExp, exp);
        else
        {
            // Experience beyond what unlocking needs is lost, as level 1 starts at 0.
            SetArtifactLevel(artifact, row, level: 1, exp: 0);
            record.SetInt(row, ArtifactState, 1); // last: then clients present it
            UpdateAttributes();
        }
        Did(new Trying("artifact"));
        return 0;
    }

    void GrowArtifact(GodWeaponConfigTpl artifact, int row, int level, long exp)
    {
        var before = level;
        // One piece can bring several levels: at level 1 with 250 experience, and needs of 100 and
        // 120, it reaches level 3 and keeps 30. Each level below MaxLevel needs its unit in the
        // table, or First throws.
        while (level < artifact.MaxLevel && artifact.Units.First(unit => unit.level == level).needExp is var need && exp >= need)
            (level, exp) = (level + 1, exp - need);
        // A grown artifact keeps no surplus.
        SetArtifactLevel(artifact, row, level, level < artifact.MaxLevel ? exp : 0);
        if (level > before)
            UpdateAttributes();
    }

    void SetArtifactLevel(GodWeaponConfigTpl artifact, int row, int level, long exp)
    {
        var record = Record(ArtifactRecord);
        // All skills up to this level, not only the new one, since a piece may skip levels.
        var skills = artifact.Units.Where(unit => unit.level <= level && unit.unlockSkill > 0).Select(static unit => unit.unlockSkill).ToArray();
        // Only what has changed, and the level first: clients present one that is unlocked and has level 1 and no experience.
        record.Update(row, [artifact.ID, record.GetRow(row)!.GetInt32(ArtifactState, 0), level, exp, string.Join(',', skills)]);
        // Only skills still at 0 are set, so one that has a higher level keeps it.
        foreach (var skill in skills.Where(skill => PassiveLevel(skill) == 0))
            SetPassiveLevel(skill, 1);
    }

    [Command("artifact ID LEVEL")]
    void SetArtifact(int id, int level)
    {
        var artifact = World.Tables.Get<GodWeaponConfigData>().GetTemplate(id, allowNull: true) ?? throw new ArgumentException("there is no such artifact");
        var record = Record(ArtifactRecord);
        var row = record.FindRow(id) is >= 0 and var known ? known : record.AddRow(id, 0, 0, 0L, "");
        // The state is written after the level, in the same order as when feeding unlocks it.
        SetArtifactLevel(artifact, row, Math.Clamp(level, 1, artifact.MaxLevel), exp: 0);
        record.SetInt(row, ArtifactState, 1);
        UpdateAttributes();
    }
}
