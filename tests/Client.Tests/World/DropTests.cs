/*
 * Lets the server drop things and money and checks what stays on the ground and what reaches the
 * role. Bags are filled and emptied on the server's side through ServerRole, while most results
 * are read from the client's Role, so the game has to run in between for the news to arrive.
 * OnGround searches the scene anew at each call and shows what lies there at that moment.
 */
namespace Vela.Client.Tests.World;

/// <summary>Things on the ground, with the sample server letting them fall.</summary>
public class DropTests : InWorldTests
{
    const string Draught = "200001", Tail = "200011";

    static long Copper => Role.moneyData.MCopper;

    static ItemPickUp[] OnGround
    {
        get
        {
            var all = new List<ItemPickUp>();
            SceneObject.FindAll(all);
            return [.. all];
        }
    }

    [Test]
    public void WhatLiesNearComesToTheRoleAfterAMoment()
    {
        var (copper, tails) = (Copper, Role.GetItemCountByItemId(Tail));
        Do($"drop {Tail} 2", 0);
        Do("drop COPPER 57", 1);
        // One heap for both tails and one for the copper; a second after the fall neither has been
        // picked up.
        Assert.That(OnGround, Has.Length.EqualTo(2));
        Assert.That(Copper, Is.EqualTo(copper));
        _game.Run(2);
        Assert.That(OnGround, Is.Empty);
        Assert.That(Copper, Is.EqualTo(copper + 57));
        Assert.That(Role.GetItemCountByItemId(Tail), Is.EqualTo(tails + 2));
    }

    [Test]
    public void AFullBagLeavesItemsOnTheGroundUntilThereIsRoomButTakesMoney()
    {
        // Gives one piece at a time until the answer is no longer 0, which means that the bag has
        // no room left.
        while (ServerRole.GiveWhatFits("11010001", 1) == 0) { }
        _game.Run(.5);
        var copper = Copper;
        Do($"drop {Tail}", 0);
        Do("drop COPPER 5", 4);
        Assert.That(Copper, Is.EqualTo(copper + 5));
        Assert.That(OnGround, Has.Length.EqualTo(1));

        // One free place is enough: the tail that was left lying comes without being dropped
        // again.
        ServerRole.Take("11010001", 1);
        _game.Run(1);
        Assert.That(OnGround, Is.Empty);
        Assert.That(Role.GetItemCountByItemId(Tail), Is.EqualTo(1));
    }

    [Test]
    public void WhatLiesElsewhereOrOnAStackComesInSpiteOfAFullBag()
    {
        const string slate = "215101", fork = "230101";
        // Has to come before the bag is filled, so that there is a stack which the dropped draught
        // can join.
        ServerRole.Give(Draught, 1);
        while (ServerRole.GiveWhatFits("11010001", 1) == 0) { }
        var draughts = Lying(Draught);
        _game.Run(.5);
        foreach (var thing in new[] { slate, Draught, fork })
            Do($"drop {thing}", 0);
        _game.Run(4);
        Assert.That((Lying(slate), Lying(Draught) - draughts, OnGround.Length), Is.EqualTo((1, 1, 1)), "only the fork needs a place of the bag");

        int Lying(string thing) => ServerRole.HomeOf(thing).Items.Where(item => item.Text("Config") == thing).Sum(static item => item.Int("Amount"));
    }

    /// <summary>Client and server ask the same question, so they have to know the same bags.</summary>
    [ChangesNothing]
    [TestCase("200001")]
    [TestCase("11010001")]
    [TestCase("300101")]
    [TestCase("215101")]
    [TestCase("230211")]
    [TestCase("219421")]
    [TestCase("219401")]
    [TestCase("230312")]
    [TestCase("231103")]
    public void BothSidesKnowWhereAThingLies(string thing) => Assert.That(RoomRules.HomeOf(UtilsItem.GetItemInfo(thing, 0)), Is.EqualTo(ServerRole.HomeOf(thing).Id));

    [Test]
    public void AChestSetsItsThingsInRowsBeforeItAndFarOnesVanishInTime()
    {
        var chest = Role.mDataObject!.GetObjId();
        using var said = new Released(chest, "box_drop", Draught, 1, Draught, 1, Draught, 1, Draught, 1, Draught, 1, Draught, 1);
        // Taken before the role is moved away. The inverse turn gives positions as the role saw
        // them, X to the side and Z ahead, whichever way it faced.
        var (place, turn) = (Role.Position, Quaternion.Inverse(Role.mVisualTrans!.rotation));
        ItemPickUp.AddItemInfo(said.Values);
        ServerRole.Put(new(place.X, place.Z - 30));
        var places = new HashSet<Vector2>();
        for (var frames = 0; frames < 100; frames++)
        {
            _game.Run(.03);
            foreach (var drop in OnGround.Where(static drop => drop.enabled))
            {
                var from = Vector3.Transform(drop.transform.position - place, turn);
                // Rounded to whole units, so that small differences don't count as new places.
                places.Add(new(MathF.Round(from.X), MathF.Round(from.Z)));
            }
        }
        // Four lie in a row 3 ahead, 2 apart, and the other two begin a second row at 5. The set
        // gathers all frames, so an enabled thing seen anywhere else even once would fail.
        Assert.That(places, Is.EquivalentTo(new Vector2[] { new(4, 3), new(2, 3), new(0, 3), new(-2, 3), new(4, 5), new(2, 5) }));

        Assert.That(OnGround, Has.Length.EqualTo(6), "all lie out of reach");
        _game.Run(65);
        Assert.That(OnGround, Is.Empty);
    }

    /// <summary>
    /// Runs all nine pairs. 7 in 4 piles must give four parts above 0 that make 7 again; with fewer
    /// coins than piles, as 1 in 4, only the number of parts is checked.
    /// </summary>
    [ChangesNothing]
    [Test]
    public void MoneyIsDividedWithoutALoss([Values(1, 7, 1001)] int total, [Values(1, 4, 20)] int piles)
    {
        var parts = ItemPickUp.RandAlloc(total, 1, total, piles);
        Assert.That(parts, Has.Length.EqualTo(piles));
        if (total >= piles)
        {
            Assert.That(parts.Sum(), Is.EqualTo(total));
            Assert.That(parts, Has.All.GreaterThan(0));
        }
    }

    /// <summary>
    /// Owns a list from ValueList.Get and gives it back on Dispose, so Values mustn't be used after
    /// the using scope has ended.
    /// </summary>
    sealed class Released : IDisposable
    {
        public ValueList Values { get; } = ValueList.Get();

        public Released(params object[] values)
        {
            foreach (var value in values)
                Values.AddBoxed(value);
        }

        public void Dispose() => Values.Release();
    }
}
