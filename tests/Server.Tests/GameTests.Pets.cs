/*
 * Tests pets by what their master asks for and what comes of it: refusals, winning a cub at the
 * tarn, fighting, falling, resting and healing. AskForPet sends a request and lets the server
 * work, WasTold looks for a notice among the messages, and Pets writes the pets and the bag as one
 * text, so that two calls show whether anything has changed. PlayWithCubs sets up the three cubs
 * whose slots the requests name, and PlayAtTheTarn brings a player to where cubs wait for their
 * masters.
 */
using static Vela.Client.MessageDefine.C2S_Pet_Sub_Msg;

namespace Vela.Server.Tests;

public partial class GameTests // pets
{
    const int FrostCub = 19151, Lamb = 19152;
    const string Trout = "219151", PouncePill = "219171", LickPill = "219172", FurPill = "219173", PounceBook = "219161", HideBook = "219165";

    void AskForPet(TestClient player, MessageDefine.C2S_Pet_Sub_Msg what, params object[] values)
    {
        player.Send(CustomHeader.CLIENT_CUSTOMMSG_PET, [(int)what, .. values]);
        Run();
    }

    /// <summary>
    /// Takes the messages out of the client, so it can be asked only once about a request. Call
    /// TakeCustoms before the request if an older notice of the same number could still lie there.
    /// </summary>
    static bool WasTold(TestClient player, int notice) => player.TakeCustoms().Any(custom => custom is [(int)CallbackDefine.SERVER_CUSTOMMSG_SYSINFO, int told, ..] && told == notice);

    /// <summary>All that a request for pets could change.</summary>
    string Pets(string name = "Ann")
    {
        var player = Find(name);
        // The column's type decides how a cell is read: text as text, and everything else as an
        // int.
        static string Cell(GameTable record, int row, int column) =>
            record.GetColType(column) == VarType.VT_STRING ? record.GetRow(row)!.GetString(column, "") : record.GetRow(row)!.GetInt32(column, 0).ToString();
        static IEnumerable<string> Rows(GameTable record) =>
            Enumerable.Range(0, record.GetRowCount()).Select(row => string.Join('-', Enumerable.Range(0, record.GetColCount()).Select(column => Cell(record, row, column))));
        // HP is not in the text, so healing does not disturb a comparison. State is, so a pet
        // called out or home does make a difference.
        string Describe(GameViewObject pet) => $"{Container.SlotOf(pet)}:{pet.Text("Config")} {pet.Text("PetName")} {pet.Int("Level")} {pet.Long("CurExp")} {pet.Int("State")} {pet.Int("CurLife")} {pet.Int("Gift")} "
            + string.Join(' ', Rows(player.Record(pet, "pet_skill_rec")).Concat(Rows(player.Record(pet, "pet_alchemic_rec"))));
        return string.Join('\n', player.Pets.Items.Select(Describe).Concat(player.Bag.Items.Select(static item => $"{item.Text("Config")}x{item.Int("Amount")}")));
    }

    /// <summary>Three cubs: one is stronger than she is, one can pounce and has a pill for it, one is young.</summary>
    TestClient PlayWithCubs()
    {
        var ann = Play("Ann");
        // The slots follow the order of these lines: levels 14, 10 and 3 against her own 10. One
        // PounceBook is for the lesson below, the other for the case that offers it again.
        foreach (var line in (string[])["level 10", $"pet {FrostCub} 14", $"pet {FrostCub} 10", $"pet {FrostCub} 3", $"give {PounceBook} 2", $"give {PouncePill}", $"give {LickPill}", $"give {FurPill}"])
            Order(line);
        Run();
        // The lesson has to come before the pill, because a pill without its skill is refused, as
        // the case with FurPill shows.
        AskForPet(ann, C2S_PET_SUBMSG_LEARN_SKILL, 2, PounceBook);
        AskForPet(ann, C2S_PET_SUBMSG_REQUEST_ALCHEMIC_INLAY, 2, 1, PouncePill);
        // Drops the notices of the setup, so that WasTold cannot take one of them for an answer.
        ann.TakeCustoms();
        return ann;
    }

    /// <summary>
    /// First the notice expected, then the request and its values, which begin with the pet's slot;
    /// for a pill its place comes next. PounceBook gets 619107, as the cub has learnt from it
    /// already, and HideBook 120001, as PlayWithCubs gives her none.
    /// </summary>
    [TestCase(619103, C2S_PET_SUBMSG_REQUEST_FIGHT, 1, Description = "too strong for her")]
    [TestCase(619108, C2S_PET_SUBMSG_REQUEST_ALCHEMIC_INLAY, 2, 3, LickPill, Description = "a strong pill in another place")]
    [TestCase(619108, C2S_PET_SUBMSG_REQUEST_ALCHEMIC_INLAY, 2, 1, LickPill, Description = "where one is already")]
    [TestCase(19554, C2S_PET_SUBMSG_REQUEST_ALCHEMIC_INLAY, 2, 3, FurPill, Description = "no skill for it")]
    [TestCase(19519, C2S_PET_SUBMSG_REQUEST_ALCHEMIC_INLAY, 3, 1, LickPill, Description = "too young")]
    [TestCase(120001, C2S_PET_SUBMSG_REQUEST_ALCHEMIC_UPGRADE, 2, 1, Description = "no other pill of its kind")]
    [TestCase(120001, C2S_PET_SUBMSG_REQUEST_BAPTISE, 2)]
    [TestCase(619107, C2S_PET_SUBMSG_LEARN_SKILL, 2, PounceBook)]
    [TestCase(120001, C2S_PET_SUBMSG_LEARN_SKILL, 2, HideBook)]
    [TestCase(619106, C2S_PET_SUBMSG_USE_LIFE_ITEM, 2, Trout, 5)]
    [TestCase(619106, C2S_PET_SUBMSG_USE_EXP_ITEM, 2, PounceBook, -3, Description = "that is no food")]
    public void WhatPetsCantDoChangesNothing(int notice, MessageDefine.C2S_Pet_Sub_Msg what, params object[] values)
    {
        var ann = PlayWithCubs();
        var before = Pets();
        AskForPet(ann, what, values);
        Assert.That(Pets(), Is.EqualTo(before));
        // Needed beside the comparison, because a request that got lost on its way would change
        // nothing either.
        Assert.That(WasTold(ann, notice));
    }

    TestClient PlayAtTheTarn(string name)
    {
        var player = Play(name);
        // The lines build on each other: "goto" means the tarn only when she has arrived there, so
        // each is followed by OnReady and time to act on it.
        foreach (var line in (string[])["level 8", "scene 12", "goto -12.5 11"])
        {
            _server.World.Console.Run(line, Find(name));
            Run();
            player.Requester.OnReady();
            Run();
        }
        Run(5);
        player.TakeCustoms();
        return player;
    }

    [Test]
    public void ACubComesToItsOwnMasterForATroutWhileThereIsAPlace()
    {
        var (ann, bob) = (PlayAtTheTarn("Ann"), PlayAtTheTarn("Bob"));
        // Looks through Ann's eyes, for Bob's cubs too, and takes the first of several that have
        // the same master.
        IGameSceneObject CubOf(string name) => ann.Others.First(other => other.Text("Script") == "PetBabyNpc" && other.Text("MasterName") == name);
        bool Refuses(IGameSceneObject cub, int notice)
        {
            var before = Pets();
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_PET_ISLAND, 1, cub.GetObjId());
            Run();
            // Pets lists the bag as well, so a refusal that still ate the trout would be noticed.
            return WasTold(ann, notice) && Pets() == before;
        }
        Assert.That(Refuses(CubOf("Ann"), 120001), "no trout");
        Order($"give {Trout}");
        Run();
        Assert.That(Refuses(CubOf("Bob"), 619110), "it waits for Bob");
        // Six lambs fill her places. Setting slot 2 free then opens just one, and there the cub
        // has to be found at the end.
        for (var i = 0; i < 6; i++)
            Order($"pet {Lamb}");
        Run();
        Assert.That(Refuses(CubOf("Ann"), 619101), "no place");
        AskForPet(ann, C2S_PET_SUBMSG_SET_FREE, 2);
        // Kept in a variable, because CubOf would find another of her cubs once this one has left.
        var cub = CubOf("Ann");
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_PET_ISLAND, 1, cub.GetObjId());
        Run();
        Assert.That((Find("Ann").Pets[2] is not null, Find("Ann").Bag.Items.Any(static item => item.Text("Config") == Trout), ann.Others.Contains(cub)), Is.EqualTo((true, false, false)));
        Assert.That(bob.Others.Count(static other => other.Text("MasterName") == "Bob"), Is.EqualTo(3));
    }

    [Test]
    public void APetWinsForItsMasterAndIsBackAfterARestAndARestart()
    {
        var ann = PlayWithCubs();
        AskForPet(ann, C2S_PET_SUBMSG_CHANGE_NAME, 2, new WideStr("Miso"));
        AskForPet(ann, C2S_PET_SUBMSG_REQUEST_FIGHT, 2);
        IGameSceneObject? Servant() => ann.Others.FirstOrDefault(static other => other.Text("Script") == "ServantNpc");
        Assert.That(Servant()?.Text("MasterName"), Is.EqualTo("Ann"));

        // She strikes once; the rest is the cub's work.
        var (role, exp) = (Find("Ann"), ann.Me.Long("PlayerExp"));
        var fox = Npc.Add(role.Room!, 600001, role.Place + Vector2.UnitX);
        role.Strike(fox, "11001", 1, rate: .01f);
        // Gives the cub at most 30 seconds, 60 rounds of half a second, and stops as soon as the
        // fox is dead.
        for (var i = 0; i < 60 && !fox.IsDead; i++)
            Run(.5f);
        Assert.That((fox.IsDead, ann.Me.Long("PlayerExp") > exp), Is.EqualTo((true, true)));

        Order("petfalls");
        Run();
        var fallen = Find("Ann").Pets[2]!;
        Assert.That((fallen.Int("State"), fallen.Int("HandRest"), fallen.Int("CurLife")), Is.EqualTo((0, 0, 95)));
        ann.TakeCustoms();
        AskForPet(ann, C2S_PET_SUBMSG_REQUEST_FIGHT, 2);
        Assert.That(WasTold(ann, 19520), "it rests");
        Run(95); // what the fox has left is gone, too
        AskForPet(ann, C2S_PET_SUBMSG_REQUEST_FIGHT, 2);
        Assert.That(Servant(), Is.Not.Null);

        // Taken while the cub is out, so its State has to outlast the restart, too. The row
        // 1-219171-1-1 is that of the pill, with its cells joined as Pets joins them.
        var before = Pets();
        StopServer();
        StartServer();
        ann = Play("Ann");
        Assert.That(Pets(), Is.EqualTo(before).And.Contain("Miso").And.Contain($"1-{PouncePill}-1-1"));
        Assert.That(Servant(), Is.Not.Null, "it is out with her again");
    }

    [Test]
    public void AHurtPetIsHealedByTimeAndNotByItsMastersCall()
    {
        var ann = PlayWithCubs();
        AskForPet(ann, C2S_PET_SUBMSG_REQUEST_FIGHT, 2);
        var role = Find("Ann");
        var cub = role.Pets[2]!;
        // Looks for the actor anew each time, because the one from before the rest need not be the
        // one that comes out again. The cub above is the item in the slot, which stays.
        PetActor Out() => role.Room!.Actors.OfType<PetActor>().Single();
        // The cast matters: two longs would divide to 0 for anything short of full health.
        double Health() => (double)cub.Long("HP") / cub.Long("MaxHP");

        Out().Object.Set("HP", 1L);
        AskForPet(ann, C2S_PET_SUBMSG_REQUEST_REST, 2);
        AskForPet(ann, C2S_PET_SUBMSG_REQUEST_FIGHT, 2);
        Assert.That(Health(), Is.LessThan(.2), "called back and out again");
        Assert.That(Out().HP, Is.EqualTo(cub.Long("HP")));

        Out().Object.Set("HP", 1L);
        AskForPet(ann, C2S_PET_SUBMSG_REQUEST_REST, 2);
        Run(15);
        // Rest heals bit by bit: about half is back after 15 seconds, and all of it after 35.
        Assert.That(Health(), Is.InRange(.4, .7), "at home for a while");
        Run(20);
        Assert.That(Health(), Is.EqualTo(1));

        AskForPet(ann, C2S_PET_SUBMSG_REQUEST_FIGHT, 2);
        Order("petfalls");
        Run(50);
        // A fall is another matter than a wound: after 50 seconds there is still nothing, and
        // after 62 the cub is whole at once.
        Assert.That(Health(), Is.Zero, "it rests");
        Run(12);
        Assert.That(Health(), Is.EqualTo(1));
    }
}
