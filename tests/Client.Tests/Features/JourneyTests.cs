/*
 * Sends two pets on journeys through `MessageHandler` and compares `Away`, the journeys under way,
 * and `Found`, the things brought home. `HaveTwoPets` has to run first, since it opens the
 * function and gives the pets that `Cub` and `Lamb` stand for. Journeys end by the clock of the
 * server, which the last test moves ahead instead of waiting.
 */
namespace Vela.Client.Tests.Features;

/// <summary>Pets that go on journeys by themselves.</summary>
public class JourneyTests : InWorldTests
{
    const int Shore = 1, Wood = 2, Cub = 1, Lamb = 2;
    const string Oats = "219301", Sand = "215011", Trout = "219151";

    /// <summary>
    /// Pairs of way and pet, sorted so that the order of the records doesn't matter: "1:1 2:2" is
    /// Cub on the Shore and Lamb in the Wood.
    /// </summary>
    string Away => string.Join(' ', Role.petTravelRecordData.GetData().Values.Select(static journey => $"{journey.mapId}:{journey.petIndex}").Order());
    int Found => new[] { Oats, Sand, Trout }.Sum(item => Role.GetItemCountByItemId(item));

    [SetUp]
    public void HaveTwoPets()
    {
        Do($"function {(int)CRoleObject.AFMFunction.AFM_PET_TRAVEL}");
        Do("pet 19151");
        Do("pet 19152");
    }

    [Test]
    public void OneTravelsOnEachWayAndNoneIsInTwoPlaces()
    {
        Do(() => MessageHandler.OnRequestFight(Cub));
        Do(() => MessageHandler.OnRequestStartTravel(Shore, Cub)); // it leaves from its master's side
        // Refused in turn: a pet that already travels, a way that is taken, a way 3 and a pet 7.
        Do(() => MessageHandler.OnRequestStartTravel(Wood, Cub));
        Do(() => MessageHandler.OnRequestStartTravel(Shore, Lamb));
        Do(() => MessageHandler.OnRequestStartTravel(3, Lamb));
        Do(() => MessageHandler.OnRequestStartTravel(Wood, 7));
        Assert.That(Away, Is.EqualTo("1:1"));
        Do(() => MessageHandler.OnRequestFight(Cub));
        Do(() => MessageHandler.OnRequestFree(Cub));
        Assert.That(Instance.Get<PetDataView>()!.GetPetByIndex(Cub)?.petState, Is.Zero, "it neither fights nor leaves meanwhile");

        Do(() => MessageHandler.OnRequestEndTravel(Shore));
        // Calling it home early frees both the pet and its way.
        Do(() => MessageHandler.OnRequestStartTravel(Wood, Cub));
        Assert.That((Away, Found), Is.EqualTo(("2:1", 0)), "who was called home brings nothing");
    }

    [Test]
    public void AFallenPetThatTravelsIsNotWaitedFor()
    {
        // Also false when there is no last fighting pet at all.
        static bool IsWaitedFor() => Instance.Get<PetDataView>()!.lastFightPet is { isHandRest: not 1 };
        Do(() => MessageHandler.OnRequestFight(Cub));
        Do("petfalls");
        Assert.That(IsWaitedFor());
        Do(() => MessageHandler.OnRequestStartTravel(Shore, Cub));
        Assert.That((Away, IsWaitedFor()), Is.EqualTo(("1:1", false)));
    }

    [Test]
    public void ItIsPaidOnceItIsBack()
    {
        Do(() => MessageHandler.OnRequestStartTravel(Shore, Cub));
        Do(() => MessageHandler.OnRequestStartTravel(Wood, Lamb));
        // Ten seconds short of the 180 for the Shore, more than the 3 that run next. The value is
        // set, not added, so the second one means 180 in all; the Wood takes longer.
        _game.Server.World.SecondsAhead = 3 * 60 - 10;
        _game.Run(3);
        Assert.That((Away, Found), Is.EqualTo(("1:1 2:2", 0)));
        _game.Server.World.SecondsAhead = 3 * 60;
        _game.Run(3);
        var first = Found;
        Assert.That((Away, first > 0), Is.EqualTo(("2:2", true)));

        _game.Run(3);
        Assert.That(Found, Is.EqualTo(first), "and only once");
    }
}
