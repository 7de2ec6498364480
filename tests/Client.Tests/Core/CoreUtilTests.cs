/*
 * Checks small helpers that share no state with one another: bit extraction, forgiving text
 * conversion, object pooling and the core's log. The pool and the log function are static, so what
 * a test leaves in them outlasts it.
 */
using CoreLog = Vela.Client.Core.Util.Log;

namespace Vela.Client.Tests.Core;

public class CoreUtilTests
{
    /// <summary>
    /// Both bit positions are inclusive and count from the lowest bit. The top two bits of 0xC005
    /// are 11, so 3 is returned, shifted down, and 0x0005 stays behind.
    /// </summary>
    [TestCase((ushort)0xC005, 14, 15, 3, 0x0005)]
    [TestCase((ushort)0xFFFF, 0, 15, 0xFFFF, 0)]
    [TestCase((ushort)0b1011_0110, 1, 3, 0b011, 0b1011_0000)]
    public void BitsAreTakenOutOfAValue(ushort value, int first, int last, int taken, int left)
    {
        Assert.That(BitUtils.RemoveBit(ref value, first, last), Is.EqualTo(taken));
        Assert.That(value, Is.EqualTo(left));
    }

    [Test]
    public void WhatCannotBeReadIsNothing()
    {
        Assert.That((StringUtil.StringToInt("12"), StringUtil.StringToInt("12a"), StringUtil.StringToLong(null), StringUtil.StringToFloat("1.5")),
            Is.EqualTo((12, 0, 0L, 1.5f)));
        Assert.That(StringUtil.GetMD5File("no such file"), Is.Empty);
        Assert.That(StringUtil.GetMD5String(""), Is.EqualTo("D41D8CD98F00B204E9800998ECF8427E"));
    }

    sealed class Ticket : IInitObject
    {
        public object? Holder { get; private set; }
        public bool Initilize(Args args) => (Holder = args[0]) != null;
        public bool Release() => (Holder = null) == null;
    }

    [Test]
    public void PooledObjectsAreMadeReadyForEachUse()
    {
        var first = TObjectPoolEx<Ticket>.GetObject(["Ann"]);
        Assert.That(first.Holder, Is.EqualTo("Ann"));
        TObjectPoolEx<Ticket>.FreeObject(first);
        Assert.That(first.Holder, Is.Null);
        // The pool must hand out the very object that was freed, and Initilize must run again, or
        // Bob would get a ticket without a holder.
        Assert.That(TObjectPoolEx<Ticket>.GetObject(["Bob"]), Is.SameAs(first).And.Property(nameof(Ticket.Holder)).EqualTo("Bob"));
    }

    [Test]
    public void TheCoresLogNeverFails()
    {
        var lines = new List<string>();
        // Throws after noting the line, so the test sees both that the function was called and
        // that Error swallowed its exception.
        CoreLog.SetLogFunction(line => { lines.Add(line); throw new IOException("the disk is full"); });
        CoreLog.Error("no route");
        CoreLog.SetLogFunction(null);
        CoreLog.Error("unheard");
        // The function is static, so a working one has to be in place again for later tests.
        CoreLog.SetLogFunction(CoreLog.WriteLog);
        Assert.That(lines, Is.EqualTo(new[] { "LogErrorError:no route" }));
    }
}
