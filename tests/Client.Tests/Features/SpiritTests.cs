/*
 * Tests spirit gear on a running client and server. The setup raises the role to level 21, after
 * which the bag holds three blue hoods and one stone, and the later counts build on these. A test
 * puts things in the bag through ServerRole, sends its wish through MessageHandler, and then reads
 * the client's own views, Bag and Worn. So a refusal shows as a bag or a worn piece that hasn't
 * changed. TheChoiceFollowsTheBag also uses a SpiritOrder, the choice that is put together before
 * anything is sent.
 */
using Vela.RedPoint;

namespace Vela.Client.Tests.Features;

/// <summary>Gear of the source god: what is worn, what three pieces become, what is rolled again, and what is refused.</summary>
public class SpiritTests : InWorldTests
{
    const string Stone = "2600100", BlueHood = "230312", VioletHood = "230313", OrangeHood = "230314", RedHood = "230315", BlueCloak = "230322";

    static SpiritBoxDataView Bag => Instance.Get<SpiritBoxDataView>()!;
    static SpiritEquipBoxDataView Worn => Instance.Get<SpiritEquipBoxDataView>()!;

    void Give(string item, int count = 1) => Do(() => ServerRole.Give(item, count));

    /// <summary>
    /// The ids are read from the bag at the moment of the call, so a list kept from before a change
    /// may name pieces that are gone.
    /// </summary>
    static string[] Ids(string item) => [.. Bag.selfSpiritBoxDatas.Values.Where(piece => piece.itemInfo!.strID == item).Select(static piece => piece.uniqueId)];
    /// <summary>
    /// Amounts are summed within a kind and kinds are sorted by id, so neither stacking nor the
    /// order in the bag matters: three hoods and a stone read "230312:3 2600100:1".
    /// </summary>
    static string Things => string.Join(' ', Bag.selfSpiritBoxDatas.Values.GroupBy(static piece => piece.itemInfo!.strID).OrderBy(static kind => kind.Key).Select(static kind => $"{kind.Key}:{kind.Sum(static piece => piece.amount)}"));

    /// <summary>
    /// Ids go into the list unchecked, twice or unknown as the test wishes, so that the refusal has
    /// to come from what receives them. The list is taken with Get and must be released after the
    /// call.
    /// </summary>
    void Order(int stones, params string[] ids) => Do(() =>
    {
        var list = ValueList.Get();
        foreach (var id in ids)
            list.AddString(id);
        MessageHandler.OrderYuanGodEquip(stones, list);
        list.Release();
    });

    [SetUp]
    public void Begin() => Do("level 21");

    [Test]
    public void WhatIsWornCountsAndTheBagMustHaveRoomForIt()
    {
        Assert.That(Things, Is.EqualTo($"{BlueHood}:3 {Stone}:1"), "whoever hears of spirits has three finds that are alike");
        var power = Role.power;
        Do(() => MessageHandler.WearYuanGodEquip(Ids(BlueHood)[0]));
        Assert.That((Worn.GetEquipInfoByIdx(1)?.itemInfo!.strID, Role.power > power), Is.EqualTo((BlueHood, true)));
        // A stone is no gear: the worn count of 1 and the stone still in the bag further down show
        // that this did nothing.
        Do(() => MessageHandler.WearYuanGodEquip(Ids(Stone)[0]));
        Give(OrangeHood);
        Assert.That(Worn.IsGain(Bag.Get(OrangeHood)!), "it is better");
        Assert.That(Worn.IsGain(Bag.Get(BlueHood)!), Is.False, "it is as good");
        Do(() => MessageHandler.WearYuanGodEquip(Ids(OrangeHood)[0]));
        // The orange hood takes the place of the blue one, which goes back: two in the bag and one
        // returned make three.
        Assert.That((Worn.selfSpiritEquipBoxDatas.Count, Worn.GetEquipInfoByIdx(1)?.itemInfo!.strID, Ids(BlueHood).Length), Is.EqualTo((1, OrangeHood, 3)));
        Give(BlueCloak);
        // Three blue hoods go for 12 spirit, 4 each. The blue cloak is as blue but stays, as no
        // better one is worn in its place.
        Do(() => MessageHandler.OneKeySellYuanGodEquip());
        Assert.That((Things, Role.moneyData.Spirit), Is.EqualTo(($"{BlueCloak}:1 {Stone}:1", 12L)), "it has outgrown the blue hoods");
        Give(BlueCloak, 200);
        // The bag is full by now, so taking off must leave the very same object in its place, not
        // a copy of it.
        var worn = Worn.GetEquipInfoByIdx(1)!;
        Do(() => MessageHandler.UnloadYuanGodEquip(worn.uniqueId));
        Assert.That(Worn.GetEquipInfoByIdx(1), Is.SameAs(worn), "there is no room for it");
    }

    [Test]
    public void ThreeThatAreAlikeBecomeABetterOne()
    {
        Give(Stone, 9);
        Give(BlueHood);
        Give(BlueCloak);
        var (hoods, before) = (Ids(BlueHood), Things);
        // Six orders that must change nothing. There are ten stones in the bag, so the order with
        // three fails for the limit and not for want of stones; the last one names an id that no
        // piece has.
        Order(0, hoods[0], hoods[1]);
        Order(0, hoods[0], hoods[1], hoods[1]);
        Order(0, hoods[0], hoods[1], Ids(BlueCloak)[0]);
        Order(3, hoods[0], hoods[1], hoods[2]);
        Order(-1, hoods[0], hoods[1], hoods[2]);
        Order(0, hoods[0], hoods[1], "nothing");
        Assert.That(Things, Is.EqualTo(before), "two, one of them twice, a cloak among them, too many stones, and less than none");

        var made = "";
        void Hear(Args? args) => made = (string)args![0]!;
        // The first argument of the callback is the id of the new piece. The handler is taken off
        // again after the order, as it would otherwise hear later ones too.
        MessageHandler.orderCallBack.AppendCalls(Hear);
        // Two stones make it 60 to 40 between violet and orange, so luck has to be set before the
        // order for the test to count on orange. Of four hoods three go, and of ten stones two.
        Do("luck 1");
        Order(2, hoods[0], hoods[1], hoods[2]);
        MessageHandler.orderCallBack.RemoveCalls(Hear);
        Assert.That((Things, made), Is.EqualTo(($"{BlueHood}:1 {OrangeHood}:1 {BlueCloak}:1 {Stone}:8", Ids(OrangeHood)[0])));
    }

    [Test]
    public void WhatWasAddedIsRolledAgainForStones()
    {
        Give(RedHood);
        Give(VioletHood);
        var id = Ids(RedHood)[0];
        // The piece is looked up by its id at each call, so the text shows its present additions.
        string Added() => Bag.Find(id)!.blueAddPackage + ";" + Bag.Find(id)!.purpleAddPackage;
        var before = Added();
        Do(() => MessageHandler.RecastEquip(id));
        Assert.That((Added(), Bag.GetOrderStoneNum(Stone)), Is.EqualTo((before, 1)), "one stone isn't enough");
        Give(Stone, 59);
        Do(() => MessageHandler.RecastEquip(Ids(VioletHood)[0]));
        // Sixty stones less five times three leave 45, so the violet hood before has cost nothing.
        // Five rolls make it unlikely that the additions end as they began.
        for (var i = 0; i < 5; i++)
            Do(() => MessageHandler.RecastEquip(id));
        Assert.That((Added() != before, Bag.GetOrderStoneNum(Stone)), Is.EqualTo((true, 45)), "a violet one can't be");
    }

    /// <summary>
    /// Chances stand in the order of the colours and make 100 together. For colour 2 two stones
    /// move 95,5 to 60,40 and more add nothing; colour 5 has nothing above it, so both lists are
    /// empty.
    /// </summary>
    [TestCase(2, 0, "3,4", "95,5")]
    [TestCase(2, 2, "3,4", "60,40")]
    [TestCase(2, 9, "3,4", "60,40", TestName = "More stones than there are chances for")]
    [TestCase(4, 0, "5", "100")]
    [TestCase(5, 0, "", "")]
    public void ColoursHaveTheirChances(int color, int stones, string colors, string chances)
    {
        var table = TemplateManager.GetTemplateData<SpiritUpgradePropClientData>()!;
        Assert.That((string.Join(',', table.MayGetColorLever(color)), string.Join(',', table.GetProbability(color, stones))), Is.EqualTo((colors, chances)));
    }

    /// <summary>Pieces go while stones are in, and three of another colour follow: no stone too many is sent.</summary>
    [Test]
    public void TheChoiceFollowsTheBag()
    {
        Give(Stone, 9);
        Give(OrangeHood, 3);
        Give(VioletHood, 3);
        var order = new SpiritOrder();
        foreach (var id in Ids(VioletHood))
            Assert.That(order.Add(Bag.Find(id)!), Is.Null);
        // Add gives null for a piece it takes and a text for one it refuses; here three are in
        // already.
        Assert.That(order.Add(Bag.Get(BlueHood)!), Is.EqualTo("2"));
        // Of 99 stones asked for three go in, though the bag has ten: StonesLeft is the room left
        // in the order, not what the bag still holds.
        order.AddStones(99);
        Assert.That((order.Stones, order.StonesLeft, order.Chances[1]), Is.EqualTo((3, 0, "35")));
        Give(BlueCloak);
        Assert.That(order.Materials, Has.Count.EqualTo(3), "one more find changes nothing");

        Do(() =>
        {
            var list = ValueList.Get();
            list.AddString(Ids(VioletHood)[0]);
            MessageHandler.OneKeyDecompositionEquip(list);
            list.Release();
        });
        Assert.That(order.Materials, Has.Count.EqualTo(2), "only what is gone");
        // Pieces are removed while Materials is being walked, so it has to hand out something that
        // a removal doesn't disturb.
        foreach (var piece in order.Materials)
            order.Remove(piece);
        foreach (var id in Ids(OrangeHood))
            order.Add(Bag.Find(id)!);
        // Nobody took the three stones out: they must have gone with the violet pieces, or the
        // orange order would begin with them.
        Assert.That((order.Stones, string.Join(' ', order.Chances)), Is.EqualTo((0, "100")));
        Assert.That(order.Add(Bag.Get(BlueHood)!), Is.EqualTo("2"));
    }

    /// <summary>A hundred pieces at once: each badge is looked at twice a second at most, and each piece reckoned once.</summary>
    [Test]
    public void ManyAtOnceAreCheap()
    {
        _game.RunUntil(static () => Instance.Get<RedPointControl>()!.GetRPNode("SourceGodPanel_0_RedPoint") is not null);
        Do(() => UIManager.CreatePanel<SourceGodPanel>(true));
        Give(BlueCloak, 96);
        // Three hoods, a stone and 96 cloaks are a hundred; one cloak is worn, so 99 stay.
        Do(() => MessageHandler.WearYuanGodEquip(Ids(BlueCloak)[0]));
        _game.Run(1);
        Assert.That((Bag.selfSpiritBoxDatas.Count, Instance.Get<RedPointControl>()!.GetRPNode("SourceGodPanel_1_RedPoint")!.ShowRed), Is.EqualTo((99, true)));
        var pieces = Bag.GetAll();
        // The first sum makes the pieces reckon their worth. Only then does the counting of memory
        // begin, so the second pass must come to the same sum without allocating a byte.
        var worth = pieces.Sum(static piece => piece.BattleAbility);
        var before = GC.GetAllocatedBytesForCurrentThread();
        foreach (var piece in pieces)
            worth -= piece.BattleAbility;
        Assert.That((worth, GC.GetAllocatedBytesForCurrentThread() - before), Is.EqualTo((0, 0L)), "each is reckoned once");
    }
}
