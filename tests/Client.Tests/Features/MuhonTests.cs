/*
 * Tests wearing, raising and composing muhon against the server's rules. Begin lifts the role to
 * level 21 and gives it five kinds, and each test then sends its requests through MessageHandler
 * inside Do. Refusals are checked by comparing the state before and after, since a refused request
 * is expected to change nothing. Places sums up what is worn in one string, while Bag and Worn are
 * the client's views of the two containers.
 */
namespace Vela.Client.Tests.Features;

/// <summary>Muhon: where they may be worn, what making and raising them costs, and what is refused.</summary>
public class MuhonTests : InWorldTests
{
    const string Bell = "230201", Choir = "230202", Birdsong = "230211", Steps = "230212", Whisper = "230214", Lullaby = "230215", Thunder = "230216", Fork = "230101";

    static MuhonBagDataView Bag => Instance.Get<MuhonBagDataView>()!;
    static MuhonEquipDataView Worn => Instance.Get<MuhonEquipDataView>()!;

    /// <summary>
    /// Gives text such as "1:230201 2:230216", place before id, and an empty string when nothing is
    /// worn.
    /// </summary>
    static string Places => string.Join(' ', Worn.muhonEquipDataViewObjectItems.Select(static muhon => $"{muhon.Key}:{muhon.Value.itemInfo!.strID}"));

    /// <summary>As the tip does it.</summary>
    void Wear(string id, int? place = null) => Do(() =>
    {
        // Takes the first piece of that id and fails if the bag has none. Without a place given,
        // the client picks a free one of the piece's category.
        var muhon = Bag.GetPackItemsByItemId(id)[0];
        MessageHandler.OnEquipMuhon(muhon.index, place ?? Worn.GetEmptyIndex(muhon.category));
    });

    [SetUp]
    public void Begin()
    {
        Do("level 21");
        Do(() =>
        {
            foreach (var muhon in (string[])[Birdsong, Steps, Whisper, Lullaby, Thunder])
                ServerRole.Give(muhon, 1);
        });
    }

    [Test]
    public void EachHasItsPlace()
    {
        Assert.That((Worn.mCapactity, Bag.GetPackItemsByItemId(Bell).Count), Is.EqualTo((3, 1)), "whoever hears of them has one to begin with");
        // Each piece is tried where the other belongs: Bell fits place 1 and Birdsong does not,
        // while place 5 lies beyond the capacity of 3.
        Wear(Bell, place: 2);
        Wear(Birdsong, place: 1);
        Wear(Birdsong, place: 5);
        Assert.That(Places, Is.Empty, "neither fits, and the fifth place is locked");
        Wear(Bell);
        Wear(Thunder);
        Wear(Lullaby);
        Assert.That(Places, Is.EqualTo($"1:{Bell} 2:{Thunder}"), "nobody sleeps through thunder");
        // Lullaby was refused beside Thunder although place 3 was free. Here it replaces Thunder,
        // so the two are not worn together.
        Wear(Lullaby, place: 2);
        Assert.That(Places, Is.EqualTo($"1:{Bell} 2:{Lullaby}"), "but it can take its place");
        Wear(Steps);
        Wear(Whisper);
        Assert.That(Places, Is.EqualTo($"1:{Bell} 2:{Lullaby} 3:{Steps}"), "there is no free place");

        // A hundred more pieces fill the bag, so the request to take Bell off has no free slot to
        // name and Bell must stay on.
        Do(() => ServerRole.Give(Birdsong, 100));
        Do(() => MessageHandler.OnUnEquipMuhon(1, Bag.GetEmptyIndex()));
        Assert.That(Places, Does.StartWith($"1:{Bell}"), "there is no room to take it off");
    }

    [Test]
    public void RaisingCostsSoulsUpToTheLastLevel()
    {
        Wear(Bell);
        var (muhon, power) = (Worn.muhonEquipDataViewObjectItems[1], Role.power);
        Do(() => MessageHandler.OnUpgradeMuhon(1));
        Assert.That(muhon.level, Is.EqualTo(1));
        Do("money 14 100000");
        // The cost is read before the call because muhon is the live object: its level, read
        // through the same variable, changes with the upgrade.
        var cost = muhon.upCost;
        Do(() => MessageHandler.OnUpgradeMuhon(1));
        Assert.That((muhon.level, Role.moneyData.MMuhon, Role.power > power), Is.EqualTo((2, 100000L - cost, true)));
        // From level 2 these ten calls are meant to reach the last level; the one after them must
        // then cost nothing.
        for (var i = 0; i < 10; i++)
            Do(() => MessageHandler.OnUpgradeMuhon(1));
        var left = Role.moneyData.MMuhon;
        Do(() => MessageHandler.OnUpgradeMuhon(1));
        Assert.That((muhon.level, Role.moneyData.MMuhon), Is.EqualTo((muhon.maxLvel, left)));
    }

    [Test]
    public void ARecipeTakesWhatItNamesAndAFailureOnlyTheFork()
    {
        ServerRole.Give(Fork, 20);
        (int Forks, int Muhon) State() => (Role.GetItemCountByItemId(Fork), Bag.muhonDataViewObjectItems.Count);
        _game.Run(.5);
        var before = State();
        int At(string id) => Bag.GetPackItemsByItemId(id)[0].index;
        void Make(string id, params int[] places) => Do(() => MessageHandler.OnComposeMuhon(id, places));

        Make(Choir, At(Bell), At(Thunder));
        // From here on the level suffices, so the refusals that follow are due to the pieces or
        // the recipe.
        Do("level 22");
        Make(Choir, At(Bell), At(Bell));
        Make(Choir, At(Thunder), At(Bell));
        Make(Lullaby);
        Make("230999");
        Assert.That(State(), Is.EqualTo(before), "too early, one muhon twice, the wrong ones, none, no such recipe");

        Do("luck 0");
        // With luck 0 the attempt costs 8 forks and both muhon stay. With luck 1 it costs 8 more,
        // and two muhon go while one comes, which leaves one fewer.
        Make(Choir, At(Bell), At(Thunder));
        Assert.That((State(), Bag.GetPackItemsByItemId(Choir).Count), Is.EqualTo(((before.Forks - 8, before.Muhon), 0)));
        Do("luck 1");
        Make(Choir, At(Bell), At(Thunder));
        Assert.That((State(), Bag.GetPackItemsByItemId(Choir).Count), Is.EqualTo(((before.Forks - 16, before.Muhon - 1), 1)));
        // This recipe asks for no muhon, so the new Whisper joins the one from Begin and makes
        // two.
        Make(Whisper);
        Assert.That(Bag.GetPackItemsByItemId(Whisper), Has.Count.EqualTo(2));
    }
}
