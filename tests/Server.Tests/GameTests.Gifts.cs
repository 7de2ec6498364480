/*
 * Plays gifts between friends, letters with things in them, full bags and the bond of master and
 * pupil against a running server. A test brings roles in with Play, sends what their clients would
 * send, and calls Run so that the server has worked it off before the next step. Results are read
 * from both ends: messages from the client, bags and records from the role that Find returns.
 * Notices and TakeCustoms hand over what has gathered, so tests also call them beforehand to drop
 * what the preparations caused.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // letters, flowers and lessons
{
    const string Daisy = "216001";

    /// <summary>
    /// Adds up the stacks in the bag alone, so what lies in the storage or in a letter doesn't
    /// count, and an item that isn't there gives 0.
    /// </summary>
    static int Owned(Player player, string item) => player.Bag.Items.Where(thing => thing.Text("Config") == item).Sum(static thing => thing.Int("Amount"));

    /// <summary>
    /// Ann has two daisies and one friend, Ben. 6 and 3 are both too many, but each has its own
    /// notice; Cid, who plays but is no friend, is answered like somebody who doesn't exist. A
    /// notice of 0 stands for silence, as with the count of -1.
    /// </summary>
    [TestCase("Ben", Daisy, 6, 160008)]
    [TestCase("Ben", Daisy, 3, 120001)]
    [TestCase("Cid", Daisy, 1, 616203)]
    [TestCase("Nobody", Daisy, 1, 616203)]
    [TestCase("Ben", "200001", 1, 0)]
    [TestCase("Ben", Daisy, -1, 0)]
    public void FlowersThatCannotBeGivenStay(string name, string item, int count, int notice)
    {
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        Play("Cid");
        // The request has to be worked off before Ben can confirm it, hence a Run after each of
        // the two.
        Ask(ann, FriendMsg.CS_FRIEND_REQUEST_ADD_FRIEND, new WideStr("Ben"), 0);
        Run();
        Ask(ben, FriendMsg.CS_FRIEND_CONFIRM_ADD_FRIEND, Find("Ann").Uid, 0);
        Run();
        Find("Ann").Give(Daisy, 2);
        Notices(ann);
        Ask(ann, FriendMsg.CS_FRIEND_SEND_GIFT, new WideStr(name), int.Parse(item), count);
        Run();
        Assert.That((Notices(ann), Owned(Find("Ann"), Daisy), Find("Ben").Object.Int(Player.Charm)), Is.EqualTo((notice == 0 ? (int[])[] : [notice], 2, 0)));
    }

    /// <summary>
    /// Leaves neither bag nor storage a free slot and keeps what was in them. Afterwards a thing
    /// finds room only on a stack of its own kind, or once a slot is cleared.
    /// </summary>
    static void FillBags(Player player)
    {
        foreach (var container in (ReadOnlySpan<Container>)[player.Bag, player.Storage])
            while (container.FreeSlot is > 0 and var slot)
                container.Add(slot, static item => item.Set("Config", "200011"));
    }

    [Test]
    public void ARewardWithoutRoomComesByMail()
    {
        var client = Play("Ann");
        var ann = Find("Ann");
        foreach (var item in ann.Bag.Items.ToArray())
            ann.Bag.Remove(item); // more draughts would go to those that it has
        FillBags(ann);
        _server.World.Console.Run("reward 100102", ann);
        // Only the bag is cleared, and only after the reward has run, so the three draughts
        // counted at the end must have come out of the letter.
        foreach (var item in ann.Bag.Items.ToArray())
            ann.Bag.Remove(item);
        Assert.That(Owned(ann, "200001"), Is.Zero);
        client.Send(CustomHeader.CLIENT_CUSTOMMSG_SYSTEM_MAIL, (int)MailMsg.MAIL_SUB_MSG_PICK_ALL);
        Run();
        Assert.That(Owned(ann, "200001"), Is.EqualTo(3));
    }

    [Test]
    public void WhatCameWithALetterStaysThereWithoutRoomForItAndIsTakenOnce()
    {
        var client = Play("Ann");
        var ann = Find("Ann");
        ann.Post("Tib", "16001", "16001", "", $"{Daisy}:2,216011:1,216012:1,216013:1");
        FillBags(ann);
        Run();
        client.TakeCustoms();

        // Hands back the third value of the answer, which is 0 when nothing was taken and 1 when
        // something was. Single fails the test if the server answers twice or not at all.
        object? Take()
        {
            client.Send(CustomHeader.CLIENT_CUSTOMMSG_SYSTEM_MAIL, (int)MailMsg.MAIL_SUB_MSG_PICK_ALL);
            Run();
            return client.TakeCustoms().Single(static line => line is [(int)CallbackDefine.SERVER_CUSTOMMSG_SYSTEM_MAIL, (int)MailMsg.MAIL_SUB_MSG_PICK_ALL, ..])[2];
        }
        Assert.That((Take(), Owned(ann, Daisy)), Is.EqualTo((0, 0)), "there is no room");
        foreach (var item in ann.Bag.Items.ToArray())
            ann.Bag.Remove(item);
        Assert.That((Take(), Owned(ann, Daisy)), Is.EqualTo((1, 2)));
        Assert.That(new[] { "216011", "216012", "216013" }.Sum(supper => Owned(ann, supper)), Is.EqualTo(1), "only that of the own job");
        Assert.That((Take(), Owned(ann, Daisy)), Is.EqualTo((0, 2)), "it was taken already");
    }

    [Test]
    public void ALetterGivesItsMoneyAndWhatFitsAndKeepsTheRest()
    {
        var client = Play("Ann");
        var ann = Find("Ann");
        // A stack ends at 99: of the 20 daisies in the letter 9 join these 90, and 11 stay behind.
        // The other slots are filled, so the three of 200021 stay as well.
        ann.Give(Daisy, 90);
        FillBags(ann);
        ann.Post("Tib", "16001", "16001", "CapitalCopper:50", $"{Daisy}:20,200021:3");
        var copper = ann.Money(MoneyRecordData.CapitalType.CAPITAL_COPPER);
        client.Send(CustomHeader.CLIENT_CUSTOMMSG_SYSTEM_MAIL, (int)MailMsg.MAIL_SUB_MSG_PICK, ann.Mails[0].Id);
        Run();
        // The letter still holds things and is opened again, but its 50 copper must not be paid a
        // second time.
        client.Send(CustomHeader.CLIENT_CUSTOMMSG_SYSTEM_MAIL, (int)MailMsg.MAIL_SUB_MSG_PICK_ALL);
        Run();
        Assert.That((ann.Money(MoneyRecordData.CapitalType.CAPITAL_COPPER) - copper, Owned(ann, Daisy), ann.Mails[0].Items, ann.Mails[0].HoldsThings()),
            Is.EqualTo((50, 99, $"{Daisy}:11,200021:3", true)), "once, and no more than there is room for");
    }

    [Test]
    public void WhatWaitsInTheStorageGoesOntoItsStackInAFullBag()
    {
        const string draught = "200001";
        var client = Play("Ann");
        var ann = Find("Ann");
        ann.Give(draught, 1);
        var had = Owned(ann, draught);
        // Unlike FillBags this leaves the storage empty, because the copy needs slot 1 there. In
        // the bag only the draughts' own stack can take it, which doubles what she had.
        while (ann.Bag.FreeSlot is > 0 and var slot)
            ann.Bag.Add(slot, static item => item.Set("Config", "200011"));
        ann.Storage.Add(1, Container.CopyOf(ann.Bag.Items.First(static thing => thing.Text("Config") == draught)));
        client.Send(CustomHeader.CLIENT_CUSTOMMSG_TOOL_BOX, (int)PackageUpdateType.TOOL_BOX_SUBMSG_PICKUP_TEMPORAR_BOX, 1);
        Run();
        Assert.That((Owned(ann, draught), ann.Storage.Items.Count()), Is.EqualTo((2 * had, 0)));
    }

    /// <summary>
    /// The first level is Ann's, the second Ben's. 6 and 12 go together, 6 and 7 are too close, and
    /// 4 is too young even for 12. Only the last case leaves a row among Ben's askers.
    /// </summary>
    [TestCase("Ann", 12, 6, 616312, TestName = "Nobody teaches oneself")]
    [TestCase("Ben", 6, 7, 616312, TestName = "Nobody teaches equals")]
    [TestCase("Ben", 4, 12, 616311, TestName = "A pupil is old enough")]
    [TestCase("Nobody", 6, 12, 616101, TestName = "A master has a name")]
    [TestCase("Ben", 6, 12, 616301, TestName = "Others may ask")]
    public void WhoMayLearnFromWhom(string name, int own, int other, int notice)
    {
        var (ann, _) = (Play("Ann"), Play("Ben"));
        Find("Ann").Object.Set("Level", own);
        Find("Ben").Object.Set("Level", other);
        Notices(ann);
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_MASTER_APPRENTICE, (int)CSMasterAprtMsg.CS_MASTERAPRTC_REQUEST_ADD_MASTER, new WideStr(name));
        Run();
        Assert.That((Notices(ann), Find("Ben").Record("masteraprtc_apply_rec").GetRowCount()), Is.EqualTo(((int[])[notice], notice == 616301 ? 1 : 0)));
    }

    (TestClient Ann, TestClient Ben) AnnLearnsFromBen()
    {
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        Find("Ann").Object.Set("Level", 6);
        Find("Ben").Object.Set("Level", 12);
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_MASTER_APPRENTICE, (int)CSMasterAprtMsg.CS_MASTERAPRTC_REQUEST_ADD_MASTER, new WideStr("Ben"));
        Run();
        ben.Send(CustomHeader.CLIENT_CUSTOMMSG_MASTER_APPRENTICE, (int)CSMasterAprtMsg.CS_MASTERARPTC_CONFIRM_MASTER_APPLY, new WideStr("Ann"), 0);
        Run();
        return (ann, ben);
    }

    [TestCase(false, TestName = "Whoever asked for lessons may have another name meanwhile")]
    [TestCase(true, TestName = "The question for lessons comes with the new name")]
    public void AskersKeepTheirLessons(bool comesBack)
    {
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        Find("Ann").Object.Set("Level", 6);
        Find("Ben").Object.Set("Level", 12);
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_MASTER_APPRENTICE, (int)CSMasterAprtMsg.CS_MASTERAPRTC_REQUEST_ADD_MASTER, new WideStr("Ben"));
        Run();
        Rename(ann, "Ann", "Wilma");
        if (comesBack)
        {
            ben.Dispose();
            Run();
            ben = Play("Ben");
        }
        // While Ben stays he may answer with the name under which he was asked; after coming back
        // he answers with the new one. Either way the pupil in his table is Wilma.
        ben.Send(CustomHeader.CLIENT_CUSTOMMSG_MASTER_APPRENTICE, (int)CSMasterAprtMsg.CS_MASTERARPTC_CONFIRM_MASTER_APPLY, new WideStr(comesBack ? "Wilma" : "Ann"), 0);
        Run();
        Assert.That((ben.Me.GetTable("masteraprtc_apply_rec")!.GetRowCount(), ben.Me.GetTable("apprentice_rec")!.GetRow(0)?.GetWideStr(1, "")), Is.EqualTo((0, "Wilma")));
    }

    [TestCase(12, 616319, TestName = "A pupil that has grown doesn't teach yet")]
    [TestCase(6, 616313, TestName = "A pupil has one master")]
    public void WhoFindsNobodyHearsWhy(int level, int notice)
    {
        var (ann, _) = AnnLearnsFromBen();
        Find("Ann").Object.Set("Level", level);
        Notices(ann);
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_MASTER_APPRENTICE, (int)CSMasterAprtMsg.CS_MASTERARPTC_REQUEST_REFRESH_RMD, 0, 0, 0, 0);
        Run();
        Assert.That((Notices(ann), Find("Ann").Record("masteraprtc_recommend_rec").GetRowCount()), Is.EqualTo(((int[])[notice], 0)));
    }

    [Test]
    public void APupilPartsWhileTheMasterIsAway()
    {
        var (ann, ben) = AnnLearnsFromBen();
        int Rows(TestClient client, string record) => client.Me.GetTable(record)!.GetRowCount();
        Assert.That((Rows(ann, "master_rec"), Rows(ben, "apprentice_rec"), Rows(ann, "masteraprtc_task"), Rows(ben, "masteraprtc_task")), Is.EqualTo((1, 1, 3, 3)));
        // With Ben gone, Ann's request can reach only what the server keeps for him. His tables
        // are therefore looked at through a new client, after he has come back.
        ben.Dispose();
        Run();
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_MASTER_APPRENTICE, (int)CSMasterAprtMsg.CS_MASTERARPTC_REQUEST_DELETE_MASTER, ann.Me.GetTable("master_rec")!.GetRow(0)!.GetString(0, ""));
        Run();
        ben = Play("Ben");
        Run();
        Assert.That((Rows(ann, "master_rec"), Rows(ann, "masteraprtc_task"), Rows(ben, "apprentice_rec"), Rows(ben, "masteraprtc_task")), Is.EqualTo((0, 0, 0, 0)));
    }
}
