/*
 * Plays out questions that one player asks and another answers: challenges, duels, proposals, and
 * invitations to teams and friendship. Each test logs clients in, sends the question, lets the
 * server run, and often changes something before the answer: the asker leaves, is renamed, is
 * blocked or has found another team. The result is read from the clients' messages and from the
 * server's own players. Reading messages also takes them away, so tests read once beforehand to
 * drop what came earlier.
 */
using static Vela.Client.MessageDefine;
using static Vela.Client.MessageDefine.C2S_InformalPVP_SubMsg;

namespace Vela.Server.Tests;

public partial class GameTests // one asks, another answers
{
    const int Glove = 227001, Yes = 1;

    /// <summary>Each has been wronged by Ben, and has a glove to throw down before him.</summary>
    TestClient WrongedByBen(string name)
    {
        var client = Fighter(name);
        Line(client, "wrong Ben");
        Line(client, $"give {Glove} 1");
        return client;
    }

    /// <summary>
    /// Amounts are summed over all slots, since the gloves needn't lie in one.
    /// </summary>
    int Gloves(TestClient client) => Body(client).Bag.Items.Where(static item => item.Text("Config") == Glove.ToString()).Sum(static item => item.Int("Amount"));

    /// <summary>
    /// 0 throws down the glove; the tests let Ben answer with 3 and Yes.
    /// </summary>
    void Challenge(TestClient client)
    {
        client.Send(CustomHeader.CLIENT_CUSTOMMSG_REVENGE_RING, 0, new WideStr("Ben"));
        Run();
    }

    [Test]
    public void OneAtATimeWantsRevengeAndIsTheOneWhoGetsIt()
    {
        const int notNow = 627315, ring = 605;
        var (ben, cay, ann) = (Fighter("Ben"), WrongedByBen("Cay"), WrongedByBen("Ann"));
        Challenge(ann);
        // Drops what Cay has been told so far, so that only the answer to his own challenge is
        // compared.
        Notices(cay);
        Challenge(cay);
        // Ann's challenge is still open, so Cay is refused and keeps his glove, while hers is
        // already gone.
        Assert.That((Notices(cay), Gloves(cay), Gloves(ann)), Is.EqualTo((new[] { notNow }, 1, 0)));
        ben.Send(CustomHeader.CLIENT_CUSTOMMSG_REVENGE_RING, 3, Yes);
        Run(.5f);
        // Only Ann is taken to the ring; Cay stays in the room where he was.
        Assert.That((Body(ann).Room!.Kind.ID, Body(cay).Room!.Kind.ID), Is.EqualTo((ring, 11)));
    }

    [Test]
    public void AYesToAChallengerWhoIsGoneEndsTheWaitAndBringsTheGloveBack()
    {
        const int nothingComesOfIt = 7;
        var (ben, ann) = (Fighter("Ben"), WrongedByBen("Ann"));
        Challenge(ann);
        // She goes after asking but before Ben answers, and the second that follows lets the
        // server notice it.
        ann.Dispose();
        Run(1);
        ben.TakeCustoms();
        ben.Send(CustomHeader.CLIENT_CUSTOMMSG_REVENGE_RING, 3, Yes);
        Run();
        Assert.That(ben.TakeCustoms().Any(static args => args is [(int)CallbackDefine.SERVER_CUSTOMMSG_REVENGE_ARENA, nothingComesOfIt]));
        // The glove doesn't come back at once. After this wait she logs in anew and must find it
        // in her bag.
        Run(20);
        Assert.That(Gloves(Play("Ann")), Is.EqualTo(1));
    }

    [Test]
    public void AQuestionOutlastsTheNameOfWhoeverAsked()
    {
        var (ann, ben) = PlayTwoFriends();
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_INFORMAL_PVP, (int)C2S_INFORMAL_PVP_SUBMSG_REQUEST, new WideStr("Ben"));
        Marry(ann, C2S_MARRY_SUBMSG.C2S_MARRY_SUBMSG_PROPOSE, new WideStr("Ben"), 1);
        Run();
        // Duel and proposal are both open now. Ben's client still answers to "Ann", the name it
        // was asked under, and both answers must reach Anna.
        Rename(ann, "Ann", "Anna");
        Marry(ben, C2S_MARRY_SUBMSG.C2S_MARRY_SUBMSG_PROPOSE_REPLY, new WideStr("Ann"), Yes);
        ben.Send(CustomHeader.CLIENT_CUSTOMMSG_INFORMAL_PVP, (int)C2S_INFORMAL_PVP_SUBMSG_RESPONSE, new WideStr("Ann"), Yes);
        Run();
        Assert.That((StepOf("Anna"), Body(ben).Duel?.OtherThan(Body(ben)).Name), Is.EqualTo(((int)MARRY_STEP.MARRY_STEP_YYHL, "Anna")));
    }

    [Test]
    public void WhoeverIsBlockedReadsThatHeHasAskedAndNobodyHearsIt()
    {
        var (ann, ben) = (Fighter("Ann"), Fighter("Ben"));
        Ask(ben, FriendMsg.CS_FRIEND_ADD_BLACKLIST, "Ann");
        Run();
        (_, _) = (Notices(ann), Notices(ben));
        Ask(ann, TeamRequestType.InviteTeam, "Ben");
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_INFORMAL_PVP, (int)C2S_INFORMAL_PVP_SUBMSG_REQUEST, new WideStr("Ben"));
        Run();
        // Ann reads the same kind of notice for each question, the invitation first, and Ben
        // receives nothing at all: neither side can tell from this that a block is at work.
        Assert.That((Notices(ann), ben.TakeCustoms()), Is.EqualTo((new[] { TeamNotice.Asked, 627306 }, Array.Empty<Args>())));
        Run(20);
        Assert.That(Notices(ann), Is.EqualTo(new[] { 627305 }), "as if he had said nothing");
    }

    [Test]
    public void ATeamWaitsForMembersWhoHaveAllLostTheLine()
    {
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        // Made on the server directly, as only what follows matters here. Both are then without a
        // line for 5 seconds and come back in the other order; Ann must keep the star.
        new Team(Find("Ann"), target: 0).Add(Find("Ben"));
        ann.Dispose();
        ben.Dispose();
        Run(5);
        (ben, ann) = (Play("Ben"), Play("Ann"));
        Run(1);
        Assert.That((Members(ben), Find("Ann").Team), Is.EqualTo(("Ann* Ben", Find("Ben").Team)));
    }

    [Test]
    public void WhoeverHasInvitedSomebodyHearsThatHeHasATeamNow()
    {
        var (ann, ben, cay) = (Play("Ann"), Play("Ben"), Play("Cay"));
        Ask(ben, TeamRequestType.InviteTeam, "Ann");
        // Two invitations are open at once. Her yes to Ben settles Cay's too, and he is told so
        // without asking.
        Ask(cay, TeamRequestType.InviteTeam, "Ann");
        Run();
        Notices(cay);
        Agree(ann, TeamRequestType.InviteTeam, "Ben");
        Run();
        Assert.That((Members(ann), Notices(cay)), Is.EqualTo(("Ben* Ann", new[] { TeamNotice.HasTeam })));
        Ask(cay, TeamRequestType.InviteTeam, "Ann"); // she can take him along
        Run();
        // As Ann is in a team by now, Cay's new invitation has become his request to join, and Ben
        // is the one who agrees to it.
        Agree(ben, TeamRequestType.JoinTeam, "Cay");
        Run();
        Assert.That(Members(cay), Is.EqualTo("Ben* Ann Cay"));
    }

    [Test]
    public void AYesIsHeardByWhoeverHadNoLineAndFriendsAreAsCloseAsBefore()
    {
        var (ann, ben) = PlayTwoFriends();
        // The friendship is ended and made again before the proposal, so the proposal has to
        // succeed on the renewed one.
        Ask(ben, FriendMsg.CS_FRIEND_REQUEST_DELETE_FRIEND, new WideStr("Ann"));
        Ask(ben, FriendMsg.CS_FRIEND_REQUEST_ADD_FRIEND, new WideStr("Ann"), 0);
        Run();
        Ask(ann, FriendMsg.CS_FRIEND_CONFIRM_ADD_FRIEND, Find("Ben").Uid, 0);
        Run();
        Marry(ann, C2S_MARRY_SUBMSG.C2S_MARRY_SUBMSG_PROPOSE, new WideStr("Ben"), 1);
        Run();
        // She is away when Ben says yes, so the answer must be kept until she logs in again.
        ann.Dispose();
        Run(1);
        Marry(ben, C2S_MARRY_SUBMSG.C2S_MARRY_SUBMSG_PROPOSE_REPLY, new WideStr("Ann"), Yes);
        Run();
        ann = Play("Ann");
        var told = ann.TakeCustoms().ToArray();
        // Exactly one such message may have come: a second would mean that she is told twice.
        bool Hears(CallbackDefine command, int what) => told.Count(line => line[0] is int id && id == (int)command && line[1] is int first && first == what) == 1;
        Assert.That((StepOf("Ben"), Hears(CallbackDefine.SERVER_CUSTOMMSG_SYSINFO, MarriageNotice.SaidYes), Hears(CallbackDefine.SERVER_CUSTOMMSG_ITEM_REMIND, 1)),
            Is.EqualTo(((int)MARRY_STEP.MARRY_STEP_YYHL, true, true)), "she hears the answer, and sees what it has brought");
    }
}
