/*
 * Handles runes from the bag to the worn places: wearing, raising, taking apart and merging them,
 * and the attributes that they give. The description of runes in Runes() ties them to the common
 * handling of things, which calls back for permission to wear, for a new rune's first level and
 * for a full bag. OnRune sends each client request to RaiseRune, TakeApart or Merge and shows the
 * notice that they return. A rune's worth is the total experience of its level, which is what
 * taking apart and merging hand on.
 */
using static Vela.Client.CRoleObject;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server;

public partial class Player // the runes that it wears, and those that wait in a bag of their own
{
    const int RuneBagId = DataViewRecordNameDefine.VIEWPORT_RUNE_BOX, RuneBagSize = 60, WornRunesId = DataViewRecordNameDefine.VIEWPORT_RUNE;
    const string RuneLevel = "Level", RunePlaces = "RunePlaces", HighestFloor = "HighestFloor";
    const int RuneIsGone = 615101, TooLittleSlate = 615102, LastRuneLevel = 615103, PlaceIsLocked = 615104, TowerIsHigher = 615105, MergingFailed = 615106, TooLittleDust = 615107;
    const int ExcludedByAnother = 180001, WrongMaterial = 180004, NothingChosen = 100064;

    /// <summary>The full bag was mentioned, and will be again once there was room.</summary>
    bool _knowsOfFullRunes;

    /// <summary>
    /// Two containers: slots of the bag are what TakeApart and Merge get from the client, slots of
    /// the worn ones what RaiseRune gets.
    /// </summary>
    Container RuneBag => GetContainer(RuneBagId, RuneBagSize);
    Container WornRunes => GetContainer(WornRunesId, PatternNum);
    RuneUpLevelData RuneLevels => World.Tables.Get<RuneUpLevelData>();

    [Schema]
    static void DeclareRunes(ServerSchema schema) => schema.KeepProperty(RunePlaces);

    [Things]
    static Things Runes() => new()
    {
        Find = Things.Rows<RuneData, RuneItemInfo>(),
        Home = (RuneBagId, RuneBagSize),
        Place = (WornRunesId, PatternNum),
        MayWear = static (player, rune, place) => player.MayWearRune(rune, place),
        Begin = static (_, rune) => rune.Set(RuneLevel, 1),
        Full = static player => player.TellOfFullRunes(),
    };

    [Entering]
    void PrepareRunes() => OpenRunePlaces();

    [Deed]
    void OpenRunePlaces(Growth growth) => OpenRunePlaces();

    /// <summary>Clients see the open places as the size of the container.</summary>
    void OpenRunePlaces()
    {
        // The larger of two numbers wins: places set by command, and rows whose level the role has
        // reached. With 5 set and 3 reached, 5 are open; with 2 set, 3 are.
        var open = Math.Max(Object.Int(RunePlaces), World.Tables.Get<RunePlaceData>().QueryAll(place => place.Level <= Level).Length);
        if (WornRunes.View.Int("Capacity") != open)
            WornRunes.View.Set("Capacity", open);
    }

    /// <summary>Places that are open whatever the role's level.</summary>
    [Command("runeplaces N")]
    void OpenRunePlacesByLine(int count)
    {
        // A number below what the level opens is kept but closes nothing.
        Object.Set(RunePlaces, Math.Clamp(count, 0, PatternNum));
        OpenRunePlaces();
    }

    /// <summary>
    /// Merge compares this with the floor that a recipe asks for.
    /// </summary>
    [Command("floor N")]
    void SetHighestFloor(int floor) => Object.Set(HighestFloor, Math.Clamp(floor, 0, World.Tables.Get<HeroPedigreeData>().GetData().Count()));

    /// <summary>
    /// Holds only for things whose "Config" names a rune; another kind fails at the cast.
    /// </summary>
    RuneItemInfo InfoOf(GameViewObject rune) => (RuneItemInfo)Describe(rune.Text("Config"))!;
    static bool IsElite(ItemInfo info) => info.iItemType == PackDataViewPatternItem.EliteType;
    /// <summary>
    /// A level without a row in the table is worth 0.
    /// </summary>
    int TotalExp(GameViewObject rune) => RuneLevels.Find(InfoOf(rune).upType, rune.Int(RuneLevel))?.TotalExp ?? 0;

    bool MayWearRune(GameViewObject rune, int place)
    {
        // These two are refused without a notice; the reasons below are told.
        if (!IsOpen(AFMFunction.AFM_RUNE) || IsElite(InfoOf(rune)))
            return false;
        // With a capacity of 3, place 4 is locked. The rune that now sits in the wanted place is
        // left out of the comparison, since the new one would replace it.
        var refusal = place > WornRunes.View.Int("Capacity") ? PlaceIsLocked
            : WornRunes.Items.Any(worn => Container.SlotOf(worn) != place && World.Tables.Get<RuneMutexData>().Excludes(InfoOf(rune).subType, InfoOf(worn).subType)) ? ExcludedByAnother : 0;
        if (refusal != 0)
            Notify(refusal);
        return refusal == 0;
    }

    [Packs]
    IEnumerable<BasePropTpl?> PacksOfRunes()
    {
        // A rune of level 3 gives its base pack once and its strengthening pack twice; at level 1
        // the loop doesn't run.
        foreach (var rune in WornRunes.Items)
        {
            var info = InfoOf(rune);
            yield return World.Tables.Get<RuneBasePackData>().GetTemplate(info.strBasePackage, allowNull: true);
            for (var level = 1; level < rune.Int(RuneLevel); level++)
                yield return World.Tables.Get<RuneStrPackData>().GetTemplate(info.strStrPackage, allowNull: true);
        }
    }

    void TellOfFullRunes()
    {
        // One message is enough until TakeApart or Merge takes a rune out of the bag and clears
        // the flag.
        if (_knowsOfFullRunes || !IsOpen(AFMFunction.AFM_RUNE))
            return;
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_RUNE, (int)S2CRuneSubMsg.S2C_RUNE_SUB_MSG_SKIP_DECOMPOS);
        _knowsOfFullRunes = true;
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_RUNE)]
    void OnRune(ValueList args)
    {
        if (!IsOpen(AFMFunction.AFM_RUNE))
            return;
        // An unknown or missing message ends as 0, without a notice. For taking apart, argument 1
        // is the count that the client claims and the slots follow from 2 on; with fewer arguments
        // the list is empty.
        var refusal = (C2SRuneSubMsg)args.GetInt32(0, -1) switch
        {
            C2SRuneSubMsg.C2S_RUNE_SUB_MSG_LEVEL_UP => RaiseRune(args.GetInt32(1, 0)),
            C2SRuneSubMsg.C2S_RUNE_SUB_MSG_DECOMPOSE => TakeApart(args.GetInt32(1, 0), [.. Enumerable.Range(2, Math.Max(args.GetCount() - 2, 0)).Select(at => args.GetInt32(at, 0))]),
            C2SRuneSubMsg.C2S_RUNE_SUB_MSG_COMPOSE => Merge(args.GetInt32(1, 0), RuneBag[args.GetInt32(2, 0)], RuneBag[args.GetInt32(3, 0)]),
            _ => 0,
        };
        if (refusal != 0)
            Notify(refusal);
    }

    // Each answers the notice that says why it can't be; 0 when it was done.

    int RaiseRune(int place)
    {
        if (WornRunes[place] is not { } rune)
            return RuneIsGone;
        // The row of the next level is both the check for the last level and the price, so it is
        // looked up before any money goes.
        if (RuneLevels.Find(InfoOf(rune).upType, rune.Int(RuneLevel) + 1) is not { } next)
            return LastRuneLevel;
        if (!AddMoney(CapitalType.CAPITAL_RUNE, -next.UpExp))
            return TooLittleSlate;
        rune.Set(RuneLevel, next.Level);
        Did(new Trying("rune"));
        UpdateAttributes();
        return 0;
    }

    /// <summary>All of them or none. Each gives what it holds, and some dust, the more the better it was.</summary>
    int TakeApart(int count, int[] places)
    {
        const int dust = 5;
        if (count < 1 || places.Length == 0)
            return NothingChosen;
        // Repeated and empty slots drop out here, so the comparison of lengths catches both: slots
        // 4 and 4 yield one rune for two places, and nothing is taken.
        var runes = places.Distinct().Select(place => RuneBag[place]).OfType<GameViewObject>().ToArray();
        if (runes.Length != places.Length || count != places.Length)
            return RuneIsGone;
        // Both sums are made while the runes are still in the bag. A stack of 2 with color level 3
        // gives 3 * 5 * 2 = 30 dust.
        var gained = runes.Sum(rune => TotalExp(rune) * rune.Int("Amount"));
        AddMoney(CapitalType.CAPITAL_RUNE_CREAM, runes.Sum(rune => InfoOf(rune).iColorLevel * dust * rune.Int("Amount")));
        AddMoney(CapitalType.CAPITAL_RUNE, gained);
        foreach (var rune in runes)
            RuneBag.Remove(rune);
        _knowsOfFullRunes = false;
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_RUNE, (int)S2CRuneSubMsg.S2C_RUNE_SUB_MSG_DECOMPOS_SUC, (long)gained);
        return 0;
    }

    /// <summary>The new one takes along what both held. When it fails, the first is left.</summary>
    int Merge(int recipeId, GameViewObject? first, GameViewObject? second)
    {
        // The same slot named twice would otherwise pay for both materials with one rune.
        if (first is null || second is null || first == second)
            return RuneIsGone;
        // The order counts: the first rune must be the recipe's first material.
        if (World.Tables.Get<RuneComposeData>().GetTemplate(recipeId, allowNull: true) is not { } recipe || !recipe.Materials.SequenceEqual([first.Text("Config"), second.Text("Config")]))
            return WrongMaterial;
        if (Object.Int(HighestFloor) < recipe.UnLockFloor)
            return TowerIsHigher;
        // Paying is the last check, so a refusal up to here costs nothing. From here on the price
        // and the second rune are gone, whether or not the merging succeeds.
        if (!AddMoney(recipe.Price.Type, -recipe.Price.Amount))
            return TooLittleDust;
        // Summed before either rune leaves the bag.
        var total = TotalExp(first) + TotalExp(second);
        RuneBag.Remove(second);
        _knowsOfFullRunes = false;
        if (!Succeeds(recipe.ComposeRate))
            return MergingFailed;
        // The slot is read before the first rune is removed, so that the new one can take its
        // place.
        var (id, slot) = (recipe.ID.ToString(), Container.SlotOf(first));
        RuneBag.Remove(first);
        var made = RuneBag.Add(slot, rune =>
        {
            Fill(rune, id, count: 1, color: 0, star: 0);
            // The level comes from the experience of both runes, measured on the table of the new
            // rune's own type; it is set after Fill so that it is what remains.
            rune.Set(RuneLevel, RuneLevels.LevelWith(((RuneItemInfo)Describe(id)!).upType, total));
        });
        TellNew(made, Describe(id)!, 1, RuneBag);
        return 0;
    }
}

/// <summary>The level from which a role has a place for a rune.</summary>
public sealed class RunePlaceTpl : ITemplate<int>
{
    /// <summary>
    /// Level is what the role must have reached. Places are opened by counting the rows that fit,
    /// so ID doesn't say which place it is.
    /// </summary>
    public int ID, Level;

    public int GetKey() => ID;
}

public sealed class RunePlaceData : TemplateDict<int, RunePlaceTpl>;
