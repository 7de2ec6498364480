/*
 * Encoding and decoding are checked apart: one test turns a list of mixed kinds into a line and
 * compares it character by character, the other reads lines back into a list. The table in Lines
 * pairs each text with the values it must give, or with null where the decoder has to refuse it.
 * Both tests take their list with ValueList.Get and hand it back with Release once the assertions
 * are through.
 */
namespace Vela.Client.Tests.Core;

public class TextProtocalTests
{
    [Test]
    public void ValuesBecomeTokens()
    {
        var values = ValueList.Get();
        values.AddInt32(5);
        values.AddString("a b");
        values.AddUserData([1, 2]);
        values.AddInt64(-6);
        values.AddDouble(3);
        values.AddFloat(0.1f);
        values.AddWideStr("100%\\é中");
        Assert.That(TextProtocal.EncodeMessage(values, out var line));
        // A blank separates tokens, so the one inside the text is written as \x20. The double 3
        // keeps its point, which tells it from the integer 5.
        Assert.That(line, Is.EqualTo(@"5 $a\x20b *AQI= -6 3.0 0.1 #100\x25\\\xE9\u4E2D"));

        // A bool has no token: encoding returns false, and the line ends with the seven values
        // before it. The 7 behind it isn't written either.
        values.AddBool(true);
        values.AddInt32(7);
        Assert.That(TextProtocal.EncodeMessage(values, out var partly), Is.False);
        Assert.That(partly, Is.EqualTo(line));
        values.Release();
    }

    static IEnumerable<TestCaseData> Lines()
    {
        // Two blanks in a row separate like one and yield no empty value.
        yield return new("12  1234567890 1.5 $x", new object[] { 12, 1234567890L, 1.5, "x" });
        yield return new(@"#a\u0041 hello", new object[] { "aA", "hello" });
        // In a $ text the \x bytes are UTF-8, so E4 B8 AD becomes one character.
        yield return new(@"$\xE4\xB8\xAD\\ *AQI=", new object[] { @"中\", new byte[] { 1, 2 } });
        yield return new("", Array.Empty<object>());
        // One bad token refuses the whole line, although the 3 before it is valid.
        yield return new("3 $a%b", null);
        yield return new(@"$a\x2", null);
        yield return new(@"$a\u0041", null);
        yield return new(@"$a\", null);
        yield return new("12a", null);
        yield return new("*A", null);
        yield return new("$é", null);
    }

    [TestCaseSource(nameof(Lines))]
    public void TokensBecomeValuesOrAreRefused(string line, object[]? expected)
    {
        var values = ValueList.Get();
        // This value must be gone after decoding, as the count would otherwise be one too high.
        values.AddInt32(99);
        Assert.That(TextProtocal.DeocdeMessage(line, values), Is.EqualTo(expected != null));
        if (expected != null)
            Assert.That(Enumerable.Range(0, values.GetCount()).Select(Read), Is.EqualTo(expected));
        values.Release();

        object? Read(int i) => values.GetType(i) switch
        {
            VarType.VT_INT32 => values.GetInt32(i, 0),
            VarType.VT_INT64 => values.GetInt64(i, 0),
            VarType.VT_F64 => values.GetDouble(i, 0),
            VarType.VT_STRING => values.GetString(i, ""),
            _ => values.GetUserData(i, null),
        };
    }
}
