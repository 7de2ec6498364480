/*
 * Drives the request loaders by hand with a Request that logs "+id" when its load is tried and
 * "-id" when its end is handled. A test decides with IsReady when the work is finished and with
 * Breaks which step throws. Reading Log empties it, so each assertion sees only the steps since
 * the last one. The last test checks the order of values in GraphLinkList.
 */
using Vela.GameResource;

namespace Vela.Client.Tests.Resources;

public class RequestTests
{
    sealed class Request(ulong id, List<string> log) : RequestBase<string>(id)
    {
        public bool IsReady;
        /// <summary>With the step of this name.</summary>
        public string Breaks = "";

        /// <summary>
        /// Logs before it may throw, so a load that breaks still shows as tried.
        /// </summary>
        public override bool TryLoad()
        {
            log.Add($"+{Id}");
            return Breaks != nameof(TryLoad) ? base.TryLoad() : throw new IOException("the package is gone");
        }

        public override bool IsDone() => Breaks != nameof(IsDone) ? IsReady : throw new IOException("the package is gone");

        public override bool LoadDone()
        {
            log.Add($"-{Id}");
            return base.LoadDone();
        }
    }

    readonly List<string> _log = [];

    string Log
    {
        get
        {
            var text = string.Join(' ', _log);
            _log.Clear();
            return text;
        }
    }

    [SetUp]
    public void Start() => ResourceTimeControl.Reset();

    [Test]
    public void AFewStartInEachPassAndTheUrgentOnesFirst()
    {
        var loader = new RequestLoader<Request, string>();
        loader.PushRequst(new(9, _log), LoadingPriority.Normal);
        for (var id = 1ul; id <= 6; id++)
            Assert.That(loader.PushRequst(new(id, _log), LoadingPriority.High));
        Assert.That(loader.PushRequst(new(9, _log), LoadingPriority.High), Is.False, "there is one");
        // One pass starts five at most, all of one priority: 1 to 5, then 6 alone, then 9. Though
        // 9 was pushed first, it waits until no High request is left, and the refused second push
        // didn't raise it.
        loader.Update();
        Assert.That(Log, Is.EqualTo("+1 +2 +3 +4 +5"));
        loader.Update();
        Assert.That(Log, Is.EqualTo("+6"));
        loader.Update();
        Assert.That(Log, Is.EqualTo("+9"));
    }

    [Test]
    public void ABundleThatMustBeFetchedHoldsUpNoOther()
    {
        var loader = new RequestLoaderForAssetBundle<Request, string>();
        Request fetched = new(1, _log), other = new(2, _log) { IsReady = true };
        loader.PushRequst(fetched);
        loader.PushRequst(other);
        Run(2);
        Assert.That(Log, Is.EqualTo("+1 +2 -2"));
        fetched.IsReady = true;
        Run(1);
        Assert.That(Log, Is.EqualTo("-1"));

        void Run(ulong until)
        {
            // Runs until the request is gone from the loader. The limit of 100 ends the loop if it
            // never goes, and the check of the log then fails.
            for (var frame = 0; frame < 100 && loader.TryGetRequest(until) is not null; frame++)
            {
                ResourceTimeControl.Reset();
                loader.Update();
            }
        }
    }

    [TestCase(nameof(Request.TryLoad))]
    [TestCase(nameof(Request.IsDone))]
    public void WhoeverWaitsForALoadThatBreaksHearsOfItsEnd(string breaks)
    {
        var loader = new RequestLoader<Request, string>();
        loader.PushRequst(new(1, _log) { Breaks = breaks }, LoadingPriority.High);
        loader.PushRequst(new(2, _log) { IsReady = true }, LoadingPriority.High);
        loader.Update();
        // One Update does it all: request 1 throws but still gets its LoadDone and is removed, and
        // request 2 starts and ends as if nothing had happened.
        Assert.That((Log, loader.TryGetRequest(1)), Is.EqualTo(("+1 +2 -1 -2", (Request?)null)), "the next question tries again");
    }

    [Test]
    public void ValuesOfAKeyComeLastAddedFirst()
    {
        var graph = new GraphLinkList<string, int>();
        foreach (var (key, value) in new[] { ("a", 4), ("b", 1), ("a", 7), ("a", 9) })
            graph.Add(key, value);
        var values = new List<int>();
        // GetFirstID and GetNextID give -1 at the end of a key's chain, and GetValueByID then
        // returns false and ends the loop. The value of b lies between those of a and must not
        // turn up.
        for (var id = graph.GetFirstID("a"); graph.GetValueByID(id, out var value); id = graph.GetNextID(id))
            values.Add(value);
        Assert.That((values, graph.GetFirstID("none"), graph.GetNextID(-1)), Is.EqualTo((new List<int> { 9, 7, 4 }, -1, -1)));
    }
}
