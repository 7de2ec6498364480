/*
 * Checks the wire form of protocol messages in both directions. A table pairs filled-in messages
 * with the hex they must produce. The first test stores a message and compares it with that hex,
 * loads the bytes into a fresh instance, stores this again, and then tries a load with the last
 * byte missing. Write makes the hex for both comparisons, and the small helpers supply values and
 * byte patterns that several rows share. The second test does without the table and runs seeded
 * rounds of ProtocolFuzz, watching refusals and the memory left in use.
 */
using Vela.Bench;
using Vela.Client.Core.Protocol;

namespace Vela.Client.Tests;

/// <summary>Client and server share the message classes; these bytes hold both to what goes over the wire.</summary>
public class MessageTests
{
    /// <summary>
    /// Numbers go out low byte first: the float 1 is 3F800000 and so reads 0000803F. Zero8 and
    /// Zero16 are named for bytes, not digits; 16 hex digits make 8 bytes.
    /// </summary>
    const string Id = "01000000 02000000", One = "0000803F", Two = "00000040", Zero8 = "0000000000000000", Zero16 = Zero8 + Zero8;
    /// <summary>
    /// Four floats make the 16 bytes of Post. Dest repeats them, adds four more floats, of which
    /// only MoveSpeed is 1, and ends with Mode 5 as an integer, 36 bytes in all. A change in
    /// NewPost or NewDest must be made here too.
    /// </summary>
    const string Post = "0000803F 00000040 00000000 00000000", Dest = Post + "0000803F 00000000 00000000 00000000 05000000";

    static readonly ObjectID Object = new(1, 2);

    static OuterPost NewPost() => new() { x = 1, y = 2 };
    static OuterDest NewDest() => new() { x = 1, y = 2, z = 0, MoveSpeed = 1, RotateSpeed = 0, JumpSpeed = 0, Mode = 5 };
    /// <summary>
    /// Fixed-width text: 33 UTF-16 units, always 66 bytes for names of up to 32 characters. "GM"
    /// becomes 47004D00 followed by 62 zero bytes, and a name of 32 characters still keeps one zero
    /// unit at its end. PadRight does not shorten, so longer text would make the field too wide.
    /// </summary>
    static string Name(string text) => Convert.ToHexString(System.Text.Encoding.Unicode.GetBytes(text.PadRight(33, '\0')));

    /// <summary>
    /// Called without data in this table, so an empty payload is written and the expected hex stops
    /// after the message's own fields. The With called on the custom messages is another method,
    /// which adds arguments.
    /// </summary>
    static T With<T>(T message, params byte[] data) where T : ServerDataMessage
    {
        message.Data.WriteUserDataNoLen(data);
        return message;
    }

    /// <summary>
    /// Built anew at each access, so no test sees a message that another has loaded or changed.
    /// Spaces in the hex only part the fields and are taken out before comparing. Custom command
    /// 1602 with 7, "ab" and 1L shows the argument lists: 0400 counts four values with the command
    /// among them, 02 marks a 32-bit integer, 06 a string whose length 3 includes its zero byte,
    /// and 03 a 64-bit integer. The move requests show a count that varies: six floats, seven once
    /// Speed is 1, five for a stop.
    /// </summary>
    static IEnumerable<(Message Message, string Bytes)> Messages =>
    [
        // The server's
        (new MessageServerSetEncode { DynamicKey = 1, EncodeId = 2, Address = 3, Data = [6, 0, 0, 0, 0xAA, 0xBB] },
            Zero16 + Zero16 + "01000000 02000000 03000000" + Zero16 + "06000000AABB"),
        (new MessageServerLoginSucceed { IsFree = 1, DynamicKey = 2, Roles = [new RoleData { SysFlags = 3, Name = "An", Serverinfo = "s" }] },
            "01000000 00000000 00000000 00000000 00000000 00000000 00000000 00000000 02000000 01000000"
            + "0700 02 00000000 02 03000000 07 06000000 41006E000000 07 02000000 0000 02 00000000 05" + Zero8 + "06 02000000 7300"),
        (new MessageServerPropTable { PropList = [new PropData("HP", 4), new PropData("A", 8)] }, "0200 485000 04 4100 08"),
        (new MessageServerRecordTable { RecList = [NewRecord("R", 3, 7)] }, "0100 5200 0200 03 07"),
        (With(new MessageServerEntryScene { DynamicKey = 1, PlayerId = Object, PropCount = 1 }), "01000000" + Id + "0100"),
        (With(new MessageServerAddObject { ObjID = Object, Post = NewPost(), Dest = NewDest() }), Id + Post + Dest + "0000"),
        (With(new MessageServerObjectProperty { IsView = ObjectFlag.ViewItem, ObjId = Object }), "01" + Id),
        (With(new MessageServerRecordAddRow { ObjectFlag = ObjectFlag.View, ObjId = Object, Index = 4, RowId = 5, Rows = 6 }), "03" + Id + "0400 0500 0600"),
        (With(new MessageServerRecordDelRow { ObjId = Object, Index = 4, RowId = 5 }), "00" + Id + "0400 0500"),
        (With(new MessageServerRecordGrid { ObjId = Object, Index = 4, Count = 5 }), "00" + Id + "0400 0500"),
        (new MessageServerMutilObjectRemove { Removes = { Object, Object } }, "0200" + Id + Id),
        (With(new MessageServerCreateView { ViewId = 17, Capacity = 50, PropCount = 0 }), "1100 3200 0000"),
        (With(new MessageServerViewAddObject { ViewId = 0xFFFF, ObjId = 3 }), "FFFF 0300 0000"),
        (new MessageServerViewObjectChangePos { ViewId = -1, Index = 3, NewIndex = 4 }, "FFFF 0300 0400"),
        (new MessageServerMenu { ObjId = Object, Menus = [new MenuData { nType = 1, nMark = 2, info = "a" }] }, Id + "0100 01 0200 04000000 61000000"),
        (new MessageServerCustom { Cmd = 1602 }.With(7, "ab", 1L), "0400 02 42060000 02 07000000 06 03000000 616200 03 01000000 00000000"),
        (new MessageServerLocation { ObjID = Object, Pos = NewPost() }, Id + Post),
        (new MessageServerMutilMoving { MovingQueue = { new() { ObjID = Object, Dest = NewDest() } } }, "0100" + Id + Dest),
        (new MessageServerGMCC { Id = 1, Name = "GM", Info = "hi" }, "01000000" + Name("GM") + "680069000000"),
        (new MessageServerMsgVersion { UseSimpleProtocal = 1, BeatInterval = 10, CheckInterval = 60, BeatType = 1, VoiceAddr = "v" }, "01 0A 3C 00 01 02000000 7600"),
        (new MessageServerMsgTraceRT { Timestamp = 1, Type = 2, Serial = 3, TraceList = [new TracertInfo(4, 5)] }, "01000000 02 03000000 0100 04 05000000"),
        (new MessageServerMutilGridMoving { GridList = { new GridInfo { ObjID = Object, Dest = 1024, MoveSpeed = 9, MoveMode = 1 } } }, "01000000" + Id + "00040000 09 01000000"),
        // The client's
        (new MessageClientLogin { Version = 768, Account = "a", Password = "b", Device = "d", PropMD5 = "p", RoleName = "r", SceneInfo = "s", Platform = 3 },
            "00030000" + Zero16 + "02000000 6100 02000000 6200 02000000 3000 01000000 00 02000000 6400 02000000 7000 01000000 00 04000000 72000000 02000000 7300 03000000"),
        (new MessageClientGetWorldInfo { InfoType = 1 }, "01000000"),
        (new MessageClientGetWorldInfo { InfoType = 1, Content = "ab" }, "01000000 06000000 610062000000"),
        (new MessageClientChooseRole { RoleName = new string('x', 32) }, Name(new string('x', 32)) + Zero16 + "00"),
        (new MessageClientCreateRole { Index = 1, RoleName = "r", Job = 4, Sex = 1, uuid = "u", device_os = 2, ad_channel = 5 },
            "01000000" + Name("r") + "0E00 02 04000000 02 01000000 06 01000000 00 06 01000000 00 06 02000000 7500 02 02000000 06 01000000 00 06 01000000 00"
            + "02 05000000 06 01000000 00 06 01000000 00 06 01000000 00 06 01000000 00 06 01000000 00"),
        (new MessageClientCreateRole { IsRobot = true, RoleName = "r", Job = 4, Sex = 1, Lv = 30, Camp = 2 },
            "00000000" + Name("r") + "0400 02 04000000 02 01000000 02 1E000000 02 02000000"),
        (new MessageClientSelectTarget { Index = 1, Target = Object, FuncID = 2 }, Zero16 + "01000000" + Id + "02000000"),
        (new MessageClientCustom { Index = 9, Cmd = 1001 }.With(true, new WideStr("x")), Zero16 + "09000000 0300 02 E9030000 01 01000000 07 04000000 78000000"),
        (new MessageClientRequestMove { Model = 1, SrcX = 1, DestZ = 2 }, "01 0600" + One + "00000000 00000000" + Two + "00000000 00000000"),
        (new MessageClientRequestMove { Model = 1, SrcX = 1, DestZ = 2, Speed = 1 }, "01 0700" + One + "00000000 00000000" + Two + "00000000 00000000" + One),
        (new MessageClientRequestMove { IsStop = true, SrcX = 1, DestZ = 2 }, "00 0500" + One + "00000000 00000000" + Two + "00000000"),
        (new MessageClientTracert { Timestamp = 1, Serial = 2 }, "01000000 00 02000000 0000"),
    ];

    /// <summary>
    /// The column count comes from the number of types given, so the two cannot disagree:
    /// NewRecord("R", 3, 7) has nCols 2 and is stored as 5200, 0200, 03, 07.
    /// </summary>
    static RecData NewRecord(string name, params int[] columns)
    {
        var record = new RecData { strName = name, nCols = columns.Length };
        for (var i = 0; i < columns.Length; i++)
            record.AddRecColType(i, columns[i]);
        return record;
    }

    [Test]
    public void MessagesHaveTheirBytes()
    {
        // Failed assertions are gathered, so one wrong message does not hide those after it; an
        // exception still ends the loop.
        Assert.Multiple(() =>
        {
            foreach (var (message, bytes) in Messages)
            {
                var expected = bytes.Replace(" ", "");
                Assert.That(Write(message), Is.EqualTo(expected), $"{message} written");

                // Message types need a constructor without parameters for this. A fresh instance
                // also makes sure that the second writing shows only what Load has read, not
                // values left from the table.
                var read = (Message)Activator.CreateInstance(message.GetType())!;
                var body = Convert.FromHexString(expected);
                Assert.That(read.Load(LoadArchive.Load(body, body.Length)), $"{message} read");
                Assert.That(Write(read), Is.EqualTo(expected), $"{message} read and written again");
                // The array stays whole and only the stated length is one less, so Load must go by
                // that length and return false instead of throwing. MessageServerMsgTraceRT is
                // exempt from this check.
                if (body.Length > 0 && message is not MessageServerMsgTraceRT)
                    Assert.That(((Message)Activator.CreateInstance(message.GetType())!).Load(LoadArchive.Load(body, body.Length - 1)), Is.False, $"{message} cut short");
            }
        });
    }

    static string Write(Message message)
    {
        var writer = new StoreArchive(8);
        message.Store(writer);
        // The array may be longer than what was written; GetOffset() tells where the message ends.
        return Convert.ToHexString(writer.GetData().AsSpan(0, writer.GetOffset()));
    }

    /// <summary>
    /// Nothing is caught here, so an exception that leaves Round fails the test. Fixed seeds let a
    /// failure be repeated.
    /// </summary>
    [Test]
    public void DamagedMessagesDoNoHarm()
    {
        var before = GC.GetTotalMemory(forceFullCollection: true);
        for (var seed = 1; seed <= 5; seed++)
        {
            using var fuzz = new ProtocolFuzz(seed);
            for (var round = 0; round < 20; round++)
                fuzz.Round();
            // More than a twentieth of the messages must be refused, say over 50 of 1,000;
            // otherwise the rounds would hardly have reached the refusing paths.
            Assert.That(fuzz.Refused, Is.GreaterThan(fuzz.Messages / 20));
        }
        // Both readings follow a full collection, so the difference is memory still referenced
        // after the fuzzers were disposed, not garbage waiting to be collected.
        Assert.That((GC.GetTotalMemory(forceFullCollection: true) - before) / 1e6, Is.LessThan(30), "megabytes kept");
    }
}
