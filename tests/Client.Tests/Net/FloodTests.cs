/*
 * Checks that GameNetwork limits both what it stores from a socket and what one Process call hands
 * on. Pipe pushes bytes into its callee without a real connection, and Counter adds up what
 * reaches the processer.
 */
using Vela.Client.Core.Net;

namespace Vela.Client.Tests;

public class FloodTests
{
    sealed class Pipe : IGameSocket
    {
        public void Receive(int bytes) => Callee!.OnSocketReceive(this, new byte[bytes]);
        public bool IsFull => Callee!.IsFull;
        public override bool Connect(string host, int nPort) => true;
        public override void Close(EmSocketReason reason) { }
        public override bool Send(ReadOnlySpan<byte> data) => true;
    }

    sealed class Counter : INetDataProcesser
    {
        public int Bytes;
        public void SetSimpleProtocol(bool bUseSampleProtocol) { }
        public bool IsUseSimpleProtocol() => false;
        public void CleanUp() { }

        public bool OnReciveData(ReadOnlySpan<byte> data)
        {
            Bytes += data.Length;
            return true;
        }
    }

    [Test]
    public void AServerThatSendsWithoutPauseFillsNeitherMemoryNorFrames()
    {
        const int mega = 1 << 20;
        var (pipe, counter) = (new Pipe(), new Counter());
        var network = new GameNetwork(128, 1024, pipe);
        network.SetProcesser(counter);
        var sent = 0;
        // Receives without any Process between, as if no frame came, until the network reports
        // itself full.
        for (; !pipe.IsFull; sent += mega)
            pipe.Receive(mega);
        Assert.That(sent, Is.LessThan(10 * mega));
        network.Process();
        Assert.That(counter.Bytes, Is.InRange(1, mega));
        Assert.That(pipe.IsFull, Is.False);
        // The first Process passed on at most one block, so several more are needed; the equal
        // sums show that no byte was lost or doubled.
        for (var frame = 0; counter.Bytes < sent && frame < 100; frame++)
            network.Process();
        Assert.That(counter.Bytes, Is.EqualTo(sent));
    }
}
