/*
 * Measures the client's way from received bytes to listeners by replaying one recorded stream. Run
 * first feeds the messages that build the world and sets itself as listener on the objects, then
 * records 250 messages in frames of their own and the rest in one packed batch. The same bytes are
 * then replayed twice 2,000 times, and only the second run counts. The listener methods do no more
 * than raise _heard, so nearly all the time is the client's own.
 */
using System.Diagnostics;
using Vela.Client.Core;
using Vela.Client.Core.Net;
using Vela.Client.Core.Protocol;
using Vela.Server.Protocol;

namespace Vela.Bench;

[Bench("protocol", "500 property, row and move messages, half of them packed, from received bytes to the objects' listeners")]
sealed class ProtocolBench : IBench, IGameObjectDataListener
{
    const int Messages = 500, Replays = 2000;

    int _heard;

    public void Run(Report report)
    {
        var core = new GameCore();
        var processer = new NetDataProcesser(4096, new ServerMsgFactory()) { Dispatcher = core };
        Events<SysEventServerMoving>.AddListener(Hear);
        Events<SysEventServerLocation>.AddListener(Hear);

        var written = 0;
        var stream = new BufferData();
        var writer = new MessageWriter();
        // The world's callback calls whatever this variable holds at that moment. Giving it
        // another action later sends the same world's messages into the packer instead of the
        // stream.
        Action<ServerMessage> say = message => FrameCodec.Write(stream, writer.Write(message));
        var world = new RandomWorld(seed: 1, message =>
        {
            say(message);
            written++;
        }, hasTexts: false);
        stream.Clear();
        foreach (var message in world.Schema.Messages.Concat(world.Enter()))
            say(message);
        processer.OnReciveData(stream.Content);
        foreach (var obj in core.GetCurrentScene()!.GetObjectList())
            obj.SetDataListener(this);

        stream.Clear();
        // The callback above raises written, not the loop; a change that says several messages may
        // carry it past the half.
        for (written = 0; written < Messages / 2;)
            world.ChangeInPlace();
        var packer = new MessagePacker();
        say = message => packer.AddToBatch(writer.Write(message));
        for (; written < Messages;)
            world.ChangeInPlace();
        FrameCodec.Write(stream, packer.TakeBatch());
        var times = new double[Replays];
        // This run takes the compiling and the growing of buffers; its times are overwritten by
        // the second one.
        Replay();
        _heard = 0;
        var before = GC.GetAllocatedBytesForCurrentThread();
        Replay();
        // Divided as a double, so that even a single allocation in 2,000 replays shows as more
        // than 0.
        report.Count("bytes allocated", (GC.GetAllocatedBytesForCurrentThread() - before) / (double)Replays, 0);
        Array.Sort(times);
        report.Time("whole road", times[Replays / 2], 1);
        report.Note("bytes received", stream.Length);
        report.Note("calls to listeners", _heard / (double)Replays);
        // These events are static and would otherwise keep this object listening.
        Events<SysEventServerMoving>.RemoveListener(Hear);
        Events<SysEventServerLocation>.RemoveListener(Hear);

        void Replay()
        {
            for (var i = 0; i < Replays; i++)
            {
                var start = Stopwatch.GetTimestamp();
                processer.OnReciveData(stream.Content);
                times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            }
        }
    }

    void Hear(BaseEvent _) => _heard++;
    public void OnPropValueChanged(IGameObject obj, string strName, Value value) => _heard++;
    public void OnTableNewRow(IGameObject obj, GameTable table, int nRow) => _heard++;
    public void OnTableRemovRow(IGameObject obj, GameTable table, int nRow) => _heard++;
    public void OnTableValueChanged(IGameObject obj, GameTable table, int nRow, int nCol) => _heard++;
}
