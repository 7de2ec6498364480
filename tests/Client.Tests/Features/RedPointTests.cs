/*
 * Badges form a tree in which a parent is lit by its children, and the tests change a leaf or the
 * role and then look at the bag's button. One game serves all tests of the class, so each has to
 * leave the tree usable for the next. Changes are not seen at once: After lets the game run a
 * second before it reads the badge. Two small kinds of node count how often they are told and how
 * often they look.
 */
using Vela.RedPoint;

namespace Vela.Client.Tests.Features;

/// <summary>The badge of the bag's button, which follows that of the bag's page.</summary>
public class RedPointTests
{
    const string Entry = "PlayerMainPanel_Bag_RedPoint", Page = "RoleInfoPanel_1_RedPoint", Row = "ActivityItem_7_RedPoint";

    /// <summary>A kind of badge as features write them.</summary>
    sealed class ProbeNode : RedPointNode
    {
        /// <summary>
        /// Shared by all probes, so one call reaches each node that listens, including any left
        /// over from a stopped tree.
        /// </summary>
        public static readonly UserDelegate Data = new();
        public static int Heard, Evaluated;

        /// <summary>
        /// Each probe in the tree hears the call, but those of other badges return early; the
        /// counts are for the bag's button alone.
        /// </summary>
        void OnData(Args? args)
        {
            if (UniqueFlag != Entry)
                return;
            Heard++;
            Evaluate();
        }

        public override void SetListeners() => Data.AppendCalls(OnData);
        public override void UnsetListeners() => Data.RemoveCalls(OnData);
        public override void OnEvaluate() => Evaluated += UniqueFlag == Entry ? 1 : 0;
    }

    sealed class PurseNode : RoleRPNode
    {
        public int Looks;

        /// <summary>
        /// A change of any of these makes the node look again. IsRed reads just the copper, so the
        /// others show that looking doesn't depend on the answer.
        /// </summary>
        protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.moneyData, role.BagChanges, role.ChangesOf("SkillExp")];

        protected override bool IsRed(CRoleObject role)
        {
            Looks++;
            return role.moneyData.MCopper >= 1000;
        }
    }

    LoginGame _game = null!;

    static RedPointControl Tree => Instance.Get<RedPointControl>()!;
    static bool IsLit => Tree.GetRPIns(Entry)!.activeInHierarchy;

    [OneTimeSetUp]
    public void Enter()
    {
        _game = new LoginGame();
        _game.EnterWorld("ann", "Ann");
        // The tree is built some time after the role enters, so the node is awaited here before a
        // test uses it.
        _game.RunUntil(static () => Tree.GetRPNode(Entry) is not null);
    }

    [OneTimeTearDown]
    public void Leave() => _game.Dispose();

    /// <summary>
    /// Dismissed badges are remembered in a static place and would stay dark in the next test.
    /// </summary>
    [TearDown]
    public void Forget() => RedPointControl.ClearBlockBox();

    bool After(Action change)
    {
        change();
        _game.Run(1);
        return IsLit;
    }

    [Test]
    public void AParentFollowsItsChildren()
    {
        Tree.AddDynamicRPNode(Row, CRoleObject.AFMFunction.AFM_SHOP, null, Entry);
        Assert.That(IsLit, Is.False);
        Assert.That(After(() => Tree.SetDynamicRPNode(Row, true)));
        // The row's own value is still true here; that is why ShowRPNode lights the parent again
        // without a new SetDynamicRPNode.
        Assert.That(After(() => Tree.HideRPNode(Row)), Is.False, "dismissed");
        Assert.That(After(() => Tree.ShowRPNode(Row)));
        Assert.That(After(() => Tree.SetDynamicRPNode(Row, false)), Is.False);
        Assert.That(After(() => Tree.SetDynamicRPNode(Row, true)));
        // The row was lit when it was removed, so the parent must give up the light of a child
        // that is gone.
        Assert.That(After(() => Tree.DelDynamicRPNode(Row, CRoleObject.AFMFunction.AFM_SHOP, Entry)), Is.False);
    }

    [Test]
    public void ThePlayerIsToldOnceWhatIsNewInTheBag()
    {
        const string coat = "12010001", boots = "12030001";
        var page = Tree.GetRPNode(Page)!;
        string Give(string what) => _game.Server.World.Console.Run("give " + what);
        // The boots are in the bag but can't be worn yet, so they count as news only when the
        // level rises below.
        Assert.That(After(() => Give(boots)), Is.False, "the role may wear them later");
        Assert.That(After(() => Give(coat)));
        Assert.That(After(page.OnConfirm), Is.False);
        Assert.That(After(() => Give("200001")), Is.False, "the coat was seen");
        Assert.That(After(() => _game.Server.World.Console.Run("level 3")), "now it may wear the boots");
        Assert.That(After(page.OnConfirm), Is.False);
        // Enough boots to fill the bag, which is a reason of its own for the badge.
        Assert.That(After(() => Give(boots + " 60")), "the bag is full");
        Assert.That(After(page.OnConfirm), Is.False);
    }

    [Test]
    public void ABadgeOfTheRoleLooksAgainAfterEachChangeThatItFollows()
    {
        var node = new PurseNode();
        node.Init("Purse");
        // The first Transfer settles what is still pending, so the count starts clean. After the
        // command there are two, and a result of 1 shows that the second found nothing new to look
        // at.
        int LooksAfter(string command)
        {
            node.Transfer();
            node.Looks = 0;
            _game.Server.World.Console.Run(command);
            _game.Run(.2f);
            node.Transfer();
            node.Transfer();
            return node.Looks;
        }

        Assert.That((LooksAfter("money 0 2000"), node.ShowRed), Is.EqualTo((1, true)));
        // Things and skill points are followed, so each makes one look; a notice is not, so it
        // makes none.
        Assert.That((LooksAfter("give 200003"), LooksAfter("skillexp 5"), LooksAfter("notice 1 1 hello")), Is.EqualTo((1, 1, 0)));
        node.UnsetListeners();
        Assert.That(LooksAfter("money 0 1"), Is.Zero);
    }

    [Test]
    public void AStoppedTreeLeavesNobodyListening()
    {
        (int Heard, int Evaluated) Change()
        {
            (ProbeNode.Heard, ProbeNode.Evaluated) = (0, 0);
            // Three calls without a frame between them: Heard counts each, while the evaluations
            // they ask for are folded into one.
            for (var i = 0; i < 3; i++)
                ProbeNode.Data.ExecuteCalls(null);
            _game.Run(1);
            return (ProbeNode.Heard, ProbeNode.Evaluated);
        }

        // The tree makes its nodes by this name, so from the next Init on they are probes.
        var usual = Classes.Exchange(nameof(RedPointNode), typeof(ProbeNode));
        // Started twice without a stop in between. Had the first tree's nodes kept listening, the
        // three calls would be heard six times.
        for (var starts = 0; starts < 2; starts++)
        {
            Tree.Init();
            _game.RunUntil(static () => Tree.GetRPNode(Entry) is ProbeNode);
            _game.Run(1);
        }
        Assert.That(Change(), Is.EqualTo((3, 1)), "it hears all and looks once");
        Tree.UnInit();
        Assert.That(Change(), Is.EqualTo((0, 0)));
        // The exchange is global and the game is shared, so the usual class goes back and the tree
        // is built anew for the other tests.
        Classes.Exchange(nameof(RedPointNode), usual);
        Tree.Init();
        _game.RunUntil(static () => Tree.GetRPNode(Entry) is not null);
        _game.Run(1);
    }
}
