/*
 * Feeds small tables and hand-made records to UtilsItem, UtilsProp and the role's gem methods, and
 * checks what they work out. Start loads the tables shared by the tests and installs a fresh role;
 * a test that needs more tables loads them before its first call. Wear, Position and Own fill the
 * static view and the role's records that the tested methods read for themselves. The Text helpers
 * flatten results into one string, so that a single comparison covers ids, amounts and order.
 */
namespace Vela.Client.Tests.Util;

/// <summary>Rules of items and of what they give, over tables with a few rows.</summary>
public class ItemRuleTests
{
    const string Copper = "100000001", Gold = "100010001", Draught = "200001", Sword = "11010001", Ring = "13010001", Ruby = "300001", BigRuby = "300002", Opal = "300011";

    CRoleObject _role = null!;

    /// <summary>
    /// This is the live map of the view held by Instance, so what a test puts here is what the
    /// tested code sees, and it stays until End clears it.
    /// </summary>
    static SortedDictionary<int, PackDataViewEquipmentItem> Worn => Instance.Get<RoleEquipDataView>()!.selfEquipDatas;

    [SetUp]
    public void Start()
    {
        // The first row of a table names its columns. Only 200002 has a class limit other than 0,
        // which gives the job filter of the reward tests something to drop.
        TestTables.Load<ItemData>($$"""[["strID","iItemType","iClasslimit"],["{{Copper}}",601,0],["{{Gold}}",601,0],["110000000",601,0],["110000011",601,0],["{{Draught}}",801,0],["200002",801,4]]""");
        TestTables.Load<EquipData>($$"""[["strID","iItemType","iClasslimit","strEquipType","strBasePackage","EquipStep"],["{{Sword}}",101,12345,"Sword",10,1],["{{Ring}}",102,12345,"Ring",20,1]]""");
        TestTables.Load<JewelData>($$"""[["strID","iItemType","iLevel"],["{{Ruby}}",201,1],["{{BigRuby}}",201,5],["{{Opal}}",202,2]]""");
        TestTables.Load<EquipmentConfigData>("""[["ID","sPosition"],["Sword","1"],["Ring","5,10"]]""");
        TestTables.Load<EquipBasePackData>("""[["ID","HPAdd","AttackAdd"],[3010,4,1]]""");
        // Each rate is the worth of one point of a property: 100 AttackAdd at 2.5 make 250.
        // HorseHPRate has a high rate on purpose, as a pack that holds it must still be worth 0
        // there.
        TestTables.Load<RoleBattleAbilityValueClientData>("""[["ID","Rate"],["HPAdd",0.1],["AttackAdd",2.5],["Crit",0.2],["HorseHPRate",9],["GoldenAttackAdd",2]]""");
        ObjectManager.mRole = _role = new();
    }

    [TearDown]
    public void End()
    {
        Worn.Clear();
        Instance.Get<GuardBoxDataView>()!.selfGuardDatas.Clear();
        ObjectManager.mRole = null;
        TemplateManager.UnInit();
    }

    static ValueList Cells(params object[] cells)
    {
        var row = new ValueList();
        foreach (var cell in cells)
            row.AddBoxed(cell);
        return row;
    }

    static PackDataViewEquipmentItem Wear(int position, string id, int power = 0) =>
        Worn[position] = new() { index = position, battleAbility = power, itemInfo = UtilsItem.GetItemInfo(id, 0) };

    /// <summary>
    /// A record row holds the position, the level and two more cells before the gems, so the first
    /// gem is cell 4. Methods that return a gemIndex count from this first gem as 0.
    /// </summary>
    void Position(int position, int level, params string[] gems) => _role.equipRecordData.GetData()[position] = new(new(Cells([position, level, 0, 0, .. gems])));
    void Own(MoneyRecordData.CapitalType type, long amount) => _role.moneyData.GetData()[(int)type] = new(new(Cells(0, (int)type, amount)));

    /// <summary>
    /// Adding stackNumber and expNumber shows the amount whichever of them holds it. An entry
    /// without item info prints nothing before its colon, as in ":1*2".
    /// </summary>
    static string Text(IEnumerable<PackDataViewBaseItem> pieces) =>
        string.Join(' ', pieces.Select(static piece => $"{piece.itemInfo?.strID}:{piece.stackNumber + piece.expNumber}*{piece.ratio}"));

    /// <summary>
    /// A missing map and an empty one both print as an empty text, so the cases cannot tell them
    /// apart.
    /// </summary>
    static string Text<T>(Dictionary<string, T>? props) => string.Join(' ', (props ?? []).Select(static prop => $"{prop.Key}={prop.Value}"));

    /// <summary>
    /// The tens are the colour and the units the star, so 35 gives 3 and 5, while a single digit is
    /// a colour without a star. For 0 and below this id comes out as colour 2. It has no row in the
    /// equipment table, and still an info must come back.
    /// </summary>
    [TestCase(35, 3, 5)]
    [TestCase(3, 3, 0)]
    [TestCase(0, 2, 0)]
    [TestCase(-1, 2, 0)]
    public void QualityIsColourAndStar(int quality, int color, int star)
    {
        var info = (EquipItemInfo)UtilsItem.GetItemInfo("11012001", quality)!;
        Assert.That((info.iColorLevel, info.star), Is.EqualTo((color, star)));
    }

    /// <summary>
    /// Two names share one id, the spelling is case-sensitive, and an unknown name gives 0.
    /// </summary>
    [TestCase("CapitalSmelt", 100040001)]
    [TestCase("CapitalChivalry", 100040001)]
    [TestCase("capitalsmelt", 0)]
    public void CurrenciesHaveNames(string name, int id) => Assert.That(UtilsItem.GetCapitalStrId(name), Is.EqualTo(id));

    /// <summary>
    /// 100120001 gives currency 12, but 100170001, though built alike, falls back to 0 just as ids
    /// of another shape do.
    /// </summary>
    [TestCase(100120001, 12)]
    [TestCase(100000001, 0)]
    [TestCase(100170001, 0)]
    [TestCase(5, 0)]
    [TestCase(0, 0)]
    public void AnItemOfNoCurrencyCountsAsCopper(int id, int type) => Assert.That((int)UtilsItem.GetCapitalTypeById(id), Is.EqualTo(type));

    // Rewards

    [Test]
    public void ARewardListsItsPartsInOrder()
    {
        // Currencies come first, then items, experience and guild capital. The four numbers passed
        // below are the ratios of items, experience, currencies and guild capital, hence *3 on
        // gold and *1 on the draught. "broken" has no amount and is dropped, and the experience is
        // too large for an int.
        TestTables.Load<RewardData>($$"""[["ID","Capitals","Items","Exp","GuildCapital"],[7,"CapitalGold:5,CapitalCopper:100","{{Draught}}:2,200002:1,broken","LevelExp:3000000000",9]]""");
        const string First = $"{Gold}:5*3 {Copper}:100*3 {Draught}:2*1", Last = "110000000:3000000000*2 110000011:9*4";
        Assert.That(Text(UtilsItem.ConvertToList(7, 1, 2, 3, 4)), Is.EqualTo($"{First} 200002:1*1 {Last}"));
        Assert.That(Text(UtilsItem.ConvertToListWithJob(7, 1, 2, 3, 4)), Is.EqualTo($"{First} {Last}"));
        Assert.That(UtilsItem.ConvertToList(8, 1, 1, 1, 1), Is.Empty);
    }

    /// <summary>
    /// An unknown currency such as Shells is dropped in both cases. An unknown item stays as an
    /// entry without info unless the job limit is on.
    /// </summary>
    [TestCase(false, $"{Gold}:5*2 {Draught}:3*2 200002:1*2 :1*2")]
    [TestCase(true, $"{Gold}:5*2 {Draught}:3*2")] // neither for another job nor unknown
    public void RewardTextsAreLists(bool limitJob, string list) =>
        Assert.That(Text(UtilsItem.ConvertToList("CapitalGold:5,Shells:7", $"{Draught}:3,200002:1,999:1", 2, limitJob)), Is.EqualTo(list));

    [Test]
    public void RewardedEquipmentBringsItsExtras()
    {
        // The third part of an entry lists extras parted by a bar. In each, the last five digits
        // are the amount and those before them choose the property: 50000150 is 150 HPRate and
        // 51100200 is 200 Crit.
        var piece = UtilsItem.ConvertToListEquip("", $"{Sword}:1:50000150|51100200", 1).Single();
        Assert.That(Text(UtilsItem.GetEquipModifyProperty((EquipItemInfo)piece.itemInfo!)), Is.EqualTo("HPRate=150 Crit=200"));
        // Only entries of exactly an id and an amount count; the empty one, the one with three
        // parts and the bare id are skipped.
        Assert.That(Text(UtilsItem.ConvertItemToList($"{Draught}:3,,{Draught}:3:1,{Draught}")), Is.EqualTo($"{Draught}:3*1"));
    }

    [Test]
    public void CombinedListsAddUpTheSameItems()
    {
        var total = UtilsItem.ConvertItemToList($"{Draught}:1");
        // The first list is changed in place. The draughts add up to 1+2+4; copper is new, so it
        // is appended, and the second copper entry joins the first.
        UtilsItem.CombineList(total, UtilsItem.ConvertItemToList($"{Copper}:5,{Draught}:2,{Draught}:4,{Copper}:1"));
        Assert.That(Text(total), Is.EqualTo($"{Draught}:7*1 {Copper}:6*1"));
    }

    // Properties

    [TestCase("50000120,50000030,51300005", "HPRate=150 IgnoreDefense=5")]
    [TestCase("50099998,51199999", "HPRate=99998 Crit=99999")]
    [TestCase("53000001,,x,0", "")]
    public void ExtrasHoldPropertyAndValueInOne(string package, string props) => Assert.That(Text(UtilsItem.GetEquipModifyProperty(package)), Is.EqualTo(props));

    [TestCase(8, "HPAdd=6")]
    [TestCase(2, "HPAdd=1")]
    [TestCase(3, "")]
    public void StrengtheningGivesWhatTheShownLevelGives(int level, string props)
    {
        // The shown level runs two ahead of the row: level 8 reads 1010006, level 2 reads 1010000,
        // and level 3 finds no 1010001 and gives nothing. Row 1010008 would expose a lookup that
        // used the level as it stands.
        TestTables.Load<EquipStrPackData>("""[["ID","HPAdd"],[1010000,1],[1010006,6],[1010008,8]]""");
        Assert.That(Text(UtilsItem.GetStrenAddPackByFalseLv((EquipItemInfo)UtilsItem.GetItemInfo(Sword, 0)!, level)), Is.EqualTo(props));
    }

    /// <summary>
    /// Level 1 gives the base pack alone, and each further level adds the growth pack once: 10 +
    /// 179*2 = 368 at level 180. Level 181 gives nothing. Crit appears even at 0.
    /// </summary>
    [TestCase(1, "HPAdd=10 Crit=0")]
    [TestCase(180, "HPAdd=368 Crit=179")]
    [TestCase(181, "")]
    public void ARuneGrowsWithItsLevel(int level, string props)
    {
        TestTables.Load<RuneBasePackData>("""[["ID","HPAdd"],[1,10]]""");
        TestTables.Load<RuneStrPackData>("""[["ID","HPAdd","Crit"],[2,2,1]]""");
        Assert.That(Text(UtilsItem.GetPatternProperty(new() { strBasePackage = 1, strStrPackage = 2 }, level)), Is.EqualTo(props));
    }

    [Test]
    public void ComparingShowsWhatTheSecondGives()
    {
        var pack = new BasePropTpl { HPAdd = 100, AttackAdd = 10, Crit = 0 };
        // AttackAdd is 0 in the second pack and Hit is missing from the first, and neither is
        // listed.
        Assert.That(UtilsProp.CompareBasePack(pack, new BasePropTpl { HPAdd = 150, AttackAdd = 0, Hit = 7 }, 1), Is.EqualTo(new[] { ("HPAdd", 100, 150) }));
        // This form compares one pack with itself at two multiples, and leaves out Crit because it
        // is 0.
        Assert.That(UtilsProp.CompareBasePack(pack, 1, 2), Is.EqualTo(new[] { ("HPAdd", 100, 200), ("AttackAdd", 10, 20) }));
    }

    [Test]
    public void RangesGrowByWhatIsSure()
    {
        // A plain value shifts both ends of a range, so 2 and 10-20 make 12-22; without a range it
        // becomes one with equal ends.
        var sum = UtilsProp.CombinePropDic(new() { ["HPAdd"] = 1, ["AttackAdd"] = 2 }, new Dictionary<string, int[]> { ["AttackAdd"] = [10, 20], ["Crit"] = [5, 6] });
        Assert.That(string.Join(' ', sum.Select(static prop => $"{prop.Key}={prop.Value[0]}-{prop.Value[1]}")), Is.EqualTo("HPAdd=1-1 AttackAdd=12-22 Crit=5-6"));
    }

    // Battle ability: packs are rounded down, pieces up

    [TestCase(100, 0, 0, 250)]
    [TestCase(0, 109, 0, 10)]
    [TestCase(0, -5, 0, -1)]
    [TestCase(0, 0, 100, 0)]
    public void APackIsWorthItsWeightedSum(int attack, int hp, int horse, int worth) =>
        Assert.That(UtilsProp.GetBattleAbility(new() { AttackAdd = attack, HPAdd = hp, HorseBattleAbility = horse, HorseHPRate = horse }, 1), Is.EqualTo(worth));

    [Test]
    public void SpiritsAndPiecesHaveTheirWorthToo()
    {
        var half = new SpiritAttributePackTp1 { HPAdd = 5, GoldenAttackAdd = 2 };
        // Combining doubles the pack before it is weighed: 10*0.1 + 4*2 = 9.
        Assert.That(UtilsProp.GetSpiritBattleAbility(half.CombinePack(half), 1), Is.EqualTo(9));
        // Colour 3 with base package 10 leads to row 3010, which gives 4 HPAdd and 1 AttackAdd.
        // The extra set below adds 1 Crit, and the sum of 3.1 is rounded up.
        var sword = (EquipItemInfo)UtilsItem.GetItemInfo(Sword, 3)!;
        sword.strModifyPackage = "51100001";
        Assert.That(UtilsProp.GetEquipBattleAbility(sword), Is.EqualTo(4)); // .4 + 2.5 + .2
        Assert.That((UtilsProp.GetBattleAbility(null, 1), UtilsProp.GetEquipBattleAbility(null), UtilsProp.GetBeastBattleAbility(null)), Is.EqualTo((0, 0, 0)));
    }

    // What others' goods tell

    [TestCase("""{"props":{"ColorLevel":3,"Star":2,"ModifyAddPackage":"7"} }""", 3, 2)]
    [TestCase("""{"props":{"Star":"4","ColorLevel":"5"},"records":{"Star":9}}""", 5, 4)]
    [TestCase("""{"Star":9,"other":{"ColorLevel":9},"props":{"Extra":{"Star":9},"ColorLevel":1}}""", 1, 0)]
    [TestCase("""{"props":{"Star":[1,2],"ColorLevel":{"Star":8}}}""", 0, 0)]
    [TestCase("""["props"]""", 0, 0)]
    public void OnlyThePropsOfAPieceTellItsGrade(string json, int color, int star) => Assert.That(UtilsItem.ReadGrade(json), Is.EqualTo((color, star)));

    /// <summary>
    /// Numbers may be quoted or plain. Broken or empty JSON still yields the item, with grade 0 and
    /// no extras; only an unknown id yields null, whatever the JSON says.
    /// </summary>
    [TestCase("""{"props":{"ColorLevel":4,"Star":"2","ModifyAddPackage":"50000150"}}""", 4, 2, "50000150")]
    [TestCase("""{"records":{}}""", 0, 0, "")]
    [TestCase("""{"props":7}""", 0, 0, "")]
    [TestCase("{broken", 0, 0, "")]
    [TestCase("", 0, 0, "")]
    public void APieceIsToldAsJson(string json, int color, int star, string extras)
    {
        var info = (EquipItemInfo)UtilsItem.HandlePropJson(json, Sword)!;
        Assert.That((info.iColorLevel, info.star, info.strModifyPackage), Is.EqualTo((color, star, extras)));
        Assert.That(UtilsItem.HandlePropJson(json, "999"), Is.Null);
    }

    [Test]
    public void APetIsToldAsJson()
    {
        // The second pill row is too short and is skipped. The other two end in the same number
        // and must land in one group, or Single would throw. The missing skill record leaves an
        // empty collection.
        var pet = UtilsItem.HandlePetPropJson("""{"props":{"Level":"12","Ing":7},"records":{"pet_alchemic_rec":[[1,"710001",3,2],[2,"710002"],[4,"710003",1,2]]}}""", "5");
        Assert.That((pet.strId, pet.level, pet.Int, pet.petSkillRecord.Count), Is.EqualTo(("5", 12, 7, 0)));
        Assert.That(pet.PetPillRecord.Single().Value.Select(static pill => (pill.PetPillIndex, pill.PetPillID)), Is.EqualTo(new[] { (1, "710001"), (4, "710003") }));
        Assert.That(UtilsItem.HandlePetPropJson("[]", "5").level, Is.Zero);
    }

    /// <summary>
    /// The value is followed by the colour as its last digit: 150*10 + 3 = 1503. The first Crit
    /// wins over the second, an entry with close 0 is left out, a missing value and colour count as
    /// 0, and entries without a name are skipped.
    /// </summary>
    [TestCase("""[{"close":1,"name":"Crit","value":"150","color":3},{"close":"1","name":"Crit","value":9,"color":1},{"close":0,"name":"Hit","value":1,"color":1},{"close":1,"name":"Miss"},{"close":1},5]""", "Crit=1503 Miss=0")]
    [TestCase("{}", "")]
    public void RefinedPropertiesCountOnce(string json, string props) => Assert.That(Text(UtilsItem.ParseRefineProps1(json)), Is.EqualTo(props));

    // What the role wears

    [Test]
    public void APieceCanGoToTheOtherHand()
    {
        // The ring may sit at 5 or 10, so from 10 the other place is 5. The sword has one place
        // only, and nothing is worn at 5; both give -1.
        Wear(1, Sword);
        Wear(10, Ring);
        Assert.That(new[] { 1, 10, 5 }.Select(UtilsItem.GetOtherEquipPosition), Is.EqualTo(new[] { -1, 5, -1 }));
    }

    /// <summary>
    /// The step from 7 to 8 costs 100 copper and 5 gold. IsCanEquip needs both, while
    /// GetCanEquipInfo already offers the piece when one of them suffices. Two amounts exceed the
    /// range of an int.
    /// </summary>
    [TestCase(200, 0, false, 1)]
    [TestCase(200, 5, true, 1)]
    [TestCase(99, 3_000_000_000, false, 1)] // one currency is enough to be offered
    [TestCase(3_000_000_000, 3_000_000_000, true, 1)]
    [TestCase(99, 4, false, 0)]
    public void StrengtheningNeedsAllItsCurrencies(long copper, long gold, bool can, int offered)
    {
        TestTables.Load<EquipStrengthenLimitData>("""[["ID","sLimitArgs"],[1,"8,9"]]""");
        // The row for level 9 is there and affordable in each case, so the refusal at level 8
        // below can come only from the limit.
        TestTables.Load<EquipStrengthenData>("""[["ID","Level","EquipPos","sCapitals"],[1,8,1,"0:100,1:5"],[2,9,1,"0:1"]]""");
        Own(MoneyRecordData.CapitalType.CAPITAL_COPPER, copper);
        Own(MoneyRecordData.CapitalType.CAPITAL_GOLD, gold);
        Position(1, 7);
        var sword = Wear(1, Sword);
        Wear(5, Ring); // its data has no such step
        Assert.That((UtilsItem.IsCanEquip(sword), UtilsItem.GetCanEquipInfo()?.index ?? 0), Is.EqualTo((can, offered)));

        Position(1, 8); // the limit of its colour
        Assert.That((UtilsItem.IsCanEquip(sword), UtilsItem.GetShowStrenCurLv(1)), Is.EqualTo((false, 2)));
    }

    [Test]
    public void GemsAreFoundWhereTheySit()
    {
        // An empty text, "-1" and "0" all mean that no gem sits there. The levels add up to 1+5+2
        // = 8.
        Position(1, 0, Ruby, "", BigRuby, "-1");
        Position(5, 0, "0", Opal, "", "");
        Assert.That(UtilsItem.GetGemInParts(Ruby), Is.EqualTo(new Dictionary<int, int> { [1] = 3 }));
        Assert.That(UtilsItem.GetAllGemsInParts().Select(static gem => (gem.partIndex, gem.gemIndex)), Is.EqualTo(new[] { (1, 0), (1, 2), (5, 1) }));
        Assert.That(UtilsItem.GetTotalJewelLv(), Is.EqualTo(8));
        // GetBoxGemInfo counts places from 1, unlike gemIndex, and gives null outside the row as
        // well as for an empty place.
        Assert.That(new[] { 0, 1, 2, 5 }.Select(static place => UtilsItem.GetBoxGemInfo(1, place)?.strID), Is.EqualTo(new[] { null, Ruby, null, null }));
        Assert.That(UtilsItem.GetGemInfoByIdx(1), Is.All.Null); // nothing is worn there
    }

    [TestCase(1, 1, Ruby)]
    [TestCase(10, 2, Ruby)]
    [TestCase(1, 2, Opal)]
    [TestCase(10, 1, null)]
    public void KindsOfGemsHaveTheirPlaces(int position, int place, string? gem)
    {
        // The two lists belong together pair by pair: kind 201 fits position 1 at place 1 and
        // position 10 at place 2, so position 10 has nothing for place 1. Kind 203 has no gems and
        // must add nothing. Of the two rubies only the small one is returned.
        TestTables.Load<JewelUsePosData>("""[["ID","UseEquipPos","UseJewelPos"],[201,"1,10","1,2"],[202,"1","2"],[203,"1,1","1,2"]]""");
        Assert.That(UtilsItem.GetGemByPos(position, place).Select(static info => info.strID), Is.EqualTo(gem is null ? Array.Empty<string>() : [gem]));
    }

    // An opal of the bag fits place 2 of a weapon, a small ruby place 1.
    [TestCase("", "", 2)]
    [TestCase("", Opal, 1, Description = "as good as the opal that is there")]
    [TestCase(BigRuby, Ruby, 2)]
    [TestCase(BigRuby, Opal, 1, Description = "nothing to improve")]
    public void AGemGoesWhereItImprovesSomething(string first, string second, int place)
    {
        TestTables.Load<JewelUsePosData>("""[["ID","UseEquipPos","UseJewelPos"],[201,"1,10","1,2"],[202,"1","2"]]""");
        var bag = Instance.Get<PackageDataView>()!;
        // Index counts from 0, but the bag is filled from slot 1.
        foreach (var (slot, id) in new[] { Opal, Ruby }.Index())
            bag.mPackItems[slot + 1] = new() { uniqueId = id, itemInfo = UtilsItem.GetItemInfo(id, 0) };
        Position(1, 0, first, second, "", "");
        // A ruby at place 2 gives way to the better opal of the bag. Where neither place would
        // gain, the answer is 1, not a value for "none".
        Assert.That(_role.GetOwnGemIndex(1), Is.EqualTo(place));
        // Position 10 takes only kind 201, so the opal is left out.
        Assert.That(_role.GetCertainJewel(10, -1).Keys, Is.EqualTo(new[] { Ruby }));
        Assert.That((_role.GetFirstGemId(1, 2)?.strID, _role.GetFirstGemId(10, 1)), Is.EqualTo((Opal, (JewelItemInfo?)null)));
        // End does not clear the bag, which outlives the test, so it is emptied here.
        bag.Clear();
    }

    [Test]
    public void AGuardIsKnownByItsOwnId()
    {
        Instance.Get<GuardBoxDataView>()!.selfGuardDatas[2] = new() { uniqueId = "a" };
        // Guards are matched by uniqueId, not by object or slot; null is simply not found.
        Assert.That((UtilsItem.InGuardBox(new() { uniqueId = "a" }), UtilsItem.InGuardBox(new() { uniqueId = "b" }), UtilsItem.InGuardBox(null)), Is.EqualTo((true, false, false)));
    }
}
