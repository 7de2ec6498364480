/*
 * Lets a player wear muhon in numbered places, raise their level, take them apart for
 * CAPTIAL_MUHON money and make new ones by recipe. The Things declaration hands the bag, the
 * places and the rule for wearing to the common handling of things, while OnMuhon leads client
 * requests to three methods that answer a notice, or 0. Their checks come before their changes, so
 * a refusal leaves muhon and money as they were. The Capacity of the worn container follows the
 * player's level, and MayWearMuhon reads it to tell which places are open.
 */
using static Vela.Client.CRoleObject;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server;

public partial class Player // the muhon that it wears, and those that wait in a bag of their own
{
    const int MuhonBagId = DataViewRecordNameDefine.VIEWPORT_MUHON_BOX, MuhonBagSize = 60, WornMuhonId = DataViewRecordNameDefine.VIEWPORT_MUHON, MuhonPlaces = 7;
    const int LastMuhonLevel = 630102, TooFewSouls = 630103, MuhonIsGone = 630104, MuhonPlaceIsLocked = 630105, MuhonShutOut = 630106, NoMuhonPlaceFree = 630107,
        RecipeIsLater = 630108, MuhonThingMissing = 630109, WrongMuhon = 630110, MuhonBagIsFull = 630111;

    /// <summary>The full bag was mentioned, and will be again once there was room.</summary>
    bool _knowsOfFullMuhon;

    Container MuhonBag => GetContainer(MuhonBagId, MuhonBagSize);
    Container WornMuhon => GetContainer(WornMuhonId, MuhonPlaces);

    [Schema]
    static void DeclareMuhon(ServerSchema schema)
    {
        foreach (var name in (string[])["SubType", "UpType", "Category"])
            schema.AddProperty(name, OuterDataType.OUTER_TYPE_DWORD);
    }

    [Things]
    static Things Muhon() => new()
    {
        Find = Things.Rows<MuhonData, MuhonItemInfo>(),
        Home = (MuhonBagId, MuhonBagSize),
        Place = (WornMuhonId, MuhonPlaces),
        MayWear = static (player, muhon, place) => player.MayWearMuhon(muhon, place),
        Begin = static (player, muhon) =>
        {
            // The values of the row are copied onto the muhon, and raising, taking apart and
            // attributes read these copies. Only Config leads back to the row.
            var info = player.InfoOfMuhon(muhon);
            muhon.Set("Level", 1);
            muhon.Set("BasePackage", info.basePackage);
            muhon.Set("StrPackage", info.strPackage);
            muhon.Set("SubType", info.subType);
            muhon.Set("UpType", info.upType);
            muhon.Set("Category", info.category);
        },
        Changed = static player => player.Did(new Trying("muhon")),
        Full = static player => player.TellOfFullMuhon(),
    };

    [Entering]
    void PrepareMuhon() => OpenMuhonPlaces();

    [Deed]
    void OpenMuhonPlaces(Growth growth) => OpenMuhonPlaces();

    /// <summary>Clients see the open places as the size of the container.</summary>
    void OpenMuhonPlaces()
    {
        // The count of open rows serves as the highest open place, so places must open in the
        // order of their numbers: with three rows open, place 3 can be worn and place 4 is locked.
        var open = World.Tables.Get<MuhonPosConfigData>().QueryAll(place => place.OpenLevel <= Level).Length;
        if (WornMuhon.View.Int("Capacity") != open)
            WornMuhon.View.Set("Capacity", open);
    }

    /// <summary>Whoever hears of muhon has one to begin with.</summary>
    [Deed]
    void FindFirstMuhon(Opening opening)
    {
        if (opening.Function == AFMFunction.AFM_MUHON && ConstantText("FirstMuhon") is { Length: > 0 } first)
            Give(first, 1);
    }

    /// <summary>
    /// Callers read the result unchecked, so Config must name a row that Describe knows as a
    /// MuhonItemInfo.
    /// </summary>
    MuhonItemInfo InfoOfMuhon(IGameObject muhon) => (MuhonItemInfo)Describe(muhon.Text("Config"))!;
    /// <summary>
    /// Null when UpType has no template; RaiseMuhon then refuses, and TakeMuhonApart counts nothing
    /// for it.
    /// </summary>
    MuhonUpLevelTpl.Level? LevelOfMuhon(IGameObject muhon) => World.Tables.Get<MuhonUpLevelData>().GetTemplate(muhon.Int("UpType"), allowNull: true)?.GetUpInfoByLevel(muhon.Int("Level"));

    bool MayWearMuhon(GameViewObject muhon, int place)
    {
        if (!IsOpen(AFMFunction.AFM_MUHON))
            return false;
        var (info, row, rules) = (InfoOfMuhon(muhon), World.Tables.Get<MuhonPosConfigData>().GetTemplate(place, allowNull: true), World.Tables.Get<MuhonMutexData>());
        // Whatever is worn in the wanted place is left out, so a muhon can replace one that it
        // couldn't be worn beside.
        var others = WornMuhon.Items.Where(worn => Container.SlotOf(worn) != place).Select(InfoOfMuhon).ToArray();
        // The first reason that fits wins, and the missing row has to be ruled out before its
        // Category is read. Exclusion counts from either side: it is enough that one of the two
        // subtypes names the other.
        var refusal = row is null || place > WornMuhon.View.Int("Capacity") ? MuhonPlaceIsLocked
            : row.Category != info.category ? NoMuhonPlaceFree // clients name the first place when there is none
            : others.Any(other => rules.ExcludedBy(other.subType).Contains(info.subType) || rules.ExcludedBy(info.subType).Contains(other.subType)) ? MuhonShutOut : 0;
        if (refusal != 0)
            Notify(refusal);
        return refusal == 0;
    }

    /// <summary>
    /// Level 1 adds nothing from the second pack, as the ratio is the level less one: level 5 takes
    /// it four times. A muhon without a base pack yields null.
    /// </summary>
    [Packs]
    IEnumerable<BasePropTpl?> PacksOfMuhon() => WornMuhon.Items.Select(muhon =>
        World.Tables.Get<MuhonBasePackData>().GetTemplate(muhon.Int("BasePackage"), allowNull: true)?
            .CombinePackWithRatio(World.Tables.Get<MuhonStrPackData>().GetTemplate(muhon.Int("StrPackage"), allowNull: true), muhon.Int("Level") - 1));

    void TellOfFullMuhon()
    {
        // While the function is closed nothing is marked as told, so the hint still comes once it
        // is open.
        if (_knowsOfFullMuhon || !IsOpen(AFMFunction.AFM_MUHON))
            return;
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_MUHON, (int)S2CMuhonSubMsg.S2C_MUHON_SUBMSG_CLEARBOX);
        _knowsOfFullMuhon = true;
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_MUHON)]
    void OnMuhon(ValueList args)
    {
        if (!IsOpen(AFMFunction.AFM_MUHON))
            return;
        // Reads the arguments from "first" to the end: of four, PlacesFrom(2) takes those at 2 and
        // 3. Max keeps the count from going below zero, which Range would answer with an
        // exception.
        int[] PlacesFrom(int first) => [.. Enumerable.Range(first, Math.Max(args.GetCount() - first, 0)).Select(at => args.GetInt32(at, 0))];
        var refusal = (C2SMuhonSubMsg)args.GetInt32(0, -1) switch
        {
            C2SMuhonSubMsg.C2S_MUHON_SUBMSG_LEVELUP => RaiseMuhon(args.GetInt32(1, 0)),
            C2SMuhonSubMsg.C2S_MUHON_SUBMSG_COMPOSE => MakeMuhon(args.GetString(1, ""), PlacesFrom(2)),
            C2SMuhonSubMsg.C2S_MUHON_SUBMSG_DECPOSE => TakeMuhonApart(PlacesFrom(1)),
            _ => 0,
        };
        if (refusal != 0)
            Notify(refusal);
    }

    // Each answers the notice that says why it can't be; 0 when it was done.

    int RaiseMuhon(int place)
    {
        if (WornMuhon[place] is not { } muhon || LevelOfMuhon(muhon) is not { } now)
            return MuhonIsGone;
        // The number of rows is the last level: with ten, level 9 can still rise and level 10
        // can't. The template surely exists here, as LevelOfMuhon has just found it.
        if (muhon.Int("Level") >= World.Tables.Get<MuhonUpLevelData>().GetTemplate(muhon.Int("UpType"))!.GetItems().Count)
            return LastMuhonLevel;
        // The price stands in the row of the present level: going from 3 to 4 costs what row 3
        // says.
        if (Money(CapitalType.CAPTIAL_MUHON) < now.UpCost)
            return TooFewSouls;
        muhon.Add("Level", 1); // before the money: clients reckon the next price when that changes
        AddMoney(CapitalType.CAPTIAL_MUHON, -now.UpCost);
        // PacksOfMuhon reckons with the level, so the attributes have to follow it.
        UpdateAttributes();
        Did(new Trying("muhonlevel"));
        return 0;
    }

    /// <summary>All of them or none.</summary>
    int TakeMuhonApart(int[] places)
    {
        if (places.Length == 0)
            return NothingChosen;
        if (places.Length > Constant("MaxResolve"))
            return BeastStrengthenRules.TooMany;
        // Empty places and repeated ones drop out here, and the shorter count then refuses the
        // whole request: [3, 3] finds one muhon for two places, so none can be paid for twice.
        var muhon = places.Distinct().Select(place => MuhonBag[place]).OfType<GameViewObject>().ToArray();
        if (muhon.Length != places.Length)
            return MuhonIsGone;
        // Summed while the muhon are still in the bag, by the row of the level that each has
        // reached.
        var gained = muhon.Sum(one => LevelOfMuhon(one)?.DecGet ?? 0);
        foreach (var one in muhon)
            MuhonBag.Remove(one);
        _knowsOfFullMuhon = false;
        AddMoney(CapitalType.CAPTIAL_MUHON, gained);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_MUHON, (int)S2CMuhonSubMsg.S2C_MUHON_SUBMSG_DECPOSE, (long)gained);
        return 0;
    }

    /// <summary>When it fails, only the thing is gone.</summary>
    int MakeMuhon(string id, int[] places)
    {
        if (World.Tables.Get<MuhonComposeData>().GetTemplate(TemplateUtilTools.IntParse(id), allowNull: true) is not { } recipe)
            return WrongMuhon;
        if (Level < recipe.OpenLv)
            return RecipeIsLater;
        var materials = places.Distinct().Select(place => MuhonBag[place]).OfType<GameViewObject>().ToArray();
        // Order matters too: a recipe of A and B refuses B and A. One without materials wants no
        // places at all.
        if (materials.Length != places.Length || !recipe.Materials.SequenceEqual(materials.Select(static muhon => muhon.Text("Config"))))
            return WrongMuhon;
        // Materials leave the bag before the new muhon comes, so a full bag is in the way only
        // when there are none.
        if (materials.Length == 0 && MuhonBag.FreeSlots == 0)
            return MuhonBagIsFull;
        // The cost reads "thing:count"; a text without exactly two parts costs nothing. This stays
        // the last check, because it already takes the thing.
        if (recipe.CostSoulBall.Split(':') is [var thing, var count] && !Take(thing, int.Parse(count)))
            return MuhonThingMissing;
        var succeeds = Succeeds(recipe.Ratio);
        if (succeeds)
        {
            foreach (var muhon in materials)
                MuhonBag.Remove(muhon);
            GiveWhatFits(id, 1);
            _knowsOfFullMuhon = false;
            Did(new Trying("muhonmade"));
        }
        // Bad luck is told by this message and not by a notice, so the answer is 0 either way.
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_MUHON, (int)S2CMuhonSubMsg.S2C_MUHON_SUBMSG_COMPOSE, id, (int)(succeeds ? MuhonComposeRet.COMPOSE_RET_SUCC : MuhonComposeRet.COMPOSE_RET_FAIL));
        return 0;
    }
}
