/*
 * Measures the market panel against a server in the same process. Steps brings a role to the open
 * panel, and 2,500 offers put straight into the auction are then asked for with a tap, which
 * measures the whole way through server and client. After that an answer of 500 entries is made by
 * hand and given to the client's handler, and the list is scrolled to see whether moving allocates
 * more than resting.
 */
using Vela.Client;
using Vela.Client.Core;
using Vela.Drive;
using Vela.Engine;
using Vela.Server;

namespace Vela.Bench;

[Bench("market", "a kind with many entries at the market, without a window: how it opens and scrolls")]
sealed class MarketBench : IBench
{
    const int Entries = 500, MostTime = 5, Frames = 100, MostOffers = 2500, MostTimeOfOffers = 16;
    const string Sword = "11010001";
    const float Fast = 20_000, Slow = 2_000;

    static readonly string[] Steps =
    [
        "login Ann pw", "wait panel PlayerMainPanel", "server level 11", "wait idle 3", "tap PlayerMainPanel/BtnJiaoyi", "wait panel TradingPanel",
        "wait see TradingPanel/TypeSR[1]/Tex_Num /./", "wait idle 1",
    ];

    public void Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("vela-bench-").FullName;
        using (var game = new GameHost(new() { Folder = folder }))
        {
            void Play(params string[] steps)
            {
                var told = new StringWriter();
                if (!new Scenario(game, told, shots: null).Play(steps))
                    throw new InvalidOperationException(told.ToString());
            }
            Play(Steps);
            for (var i = 0; i < MostOffers; i++)
                game.Server.World.Auction.Open(Offer(i));
            game.Server.Save(); // so many never come at once
            GC.Collect(1); // and a light frame clears what they leave: those of a bench don't
            // The server works on this thread too, so the thread's count holds both shares, and
            // the client's is what remains without the server's.
            var (ofServer, ofAll) = (game.BytesOfServer, GC.GetAllocatedBytesForCurrentThread());
            game.MostWork = 0;
            Play("tap TradingPanel/TypeSR[1]", "wait idle 1");
            report.Time($"{MostOffers} entries are asked for, come and show", game.MostWork, MostTimeOfOffers);
            (ofServer, ofAll) = (game.BytesOfServer - ofServer, GC.GetAllocatedBytesForCurrentThread() - ofAll);
            report.Note("kilobytes that the server allocates for that", ofServer / 1024.0);
            report.Note("kilobytes that the client allocates for that", (ofAll - ofServer) / 1024.0);
            // One flat list: 1 and the number of entries, then eight values for each entry, so
            // 4,002 in all.
            var answer = ValueList.Get();
            foreach (var value in new object?[] { 1, Entries }.Concat(Enumerable.Range(1, Entries).SelectMany(Entry)))
                answer.AddBoxed(value);
            var list = UIManager.GetPanelScript<TradingPanel>()!.uiComBind!.Get<UICommonBind>("AuctionView")!.Get<UICommonBind>("BuyView")!.Get<LoopList>("ItemSR")!;
            // Time handles the same answer 100 times: 50 to warm up and 50 measured.
            report.Time($"{Entries} entries come and show", Measure.Time(() => ObjectManager.mRole!.OnMsgAuctionInfo(answer, 1), 50), MostTime);
            static void Frame() => Loop.Frame(GameHost.FrameLength);
            double Scroll(int to, float speed)
            {
                list.ScrollTo(to, speed);
                return Measure.Bytes(Frame, Frames);
            }
            TimerManager.ClearTimer(); // nobody talks meanwhile
            Scroll(Entries - 1, Fast); // once through, so that every entry has been seen
            Scroll(0, Fast);
            Scroll(Entries - 1, Slow);
            Thread.Sleep(1000); // the compiler makes its best code meanwhile
            Scroll(0, Fast);
            // What a frame allocates with the list back at the top; the slow scroll is compared
            // with it, and a result below it counts as 0.
            var atRest = Measure.Bytes(Frame, Frames);
            report.Count("bytes that scrolling adds to a frame", Math.Max(Scroll(Entries - 1, Slow) - atRest, 0), 0);
        }
        Directory.Delete(folder, recursive: true);
    }

    static Stall Offer(int number) => new()
    {
        Seller = $"Seller{number}", Slot = 1, Item = Sword, Color = 1 + number % 3, Star = number % 4, Count = 1, Price = 20 + number % 90, Told = Told(number),
    };

    static object?[] Entry(int number) => [(long)number, Sword, 20 + number % 90, 1, 0, Told(number), 0L, 3];

    /// <summary>
    /// Number 7 gets colour level 2 and star 3. The space before the last brace matters, as two
    /// closing braces in a row would be read as the end of a hole in this kind of string.
    /// </summary>
    static string Told(int number) => $$"""{"props":{"ColorLevel":{{1 + number % 3}},"Star":{{number % 4}},"ModifyAddPackage":"{{number}}"} }""";
}
