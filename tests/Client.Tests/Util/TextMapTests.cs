/*
 * Checks two readers of texts into maps: JSON to and from a dictionary of strings, and INI files
 * with sections. The cases are mostly the odd ones, such as escapes, nested values, repeated keys
 * and values out of range.
 */
namespace Vela.Client.Tests.Util;

public class TextMapTests
{
    [Test]
    public void JsonGoesThereAndBack()
    {
        var map = new Dictionary<string, string?> { ["b"] = "\"\\\t\n<é你>", ["a"] = "" };
        var json = JsonUtil.DictionaryToJsonParams(map);

        Assert.That(json, Is.EqualTo("""{"b":"\"\\\t\n<\u00E9\u4F60>","a":""}"""));
        Assert.That(JsonUtil.JsonParamsToDictionary(json), Is.EqualTo(map));
    }

    [Test]
    public void JsonValuesBecomeTexts()
    {
        // The integer is 2^53 + 1, which a double cannot hold, so it would come back changed if it
        // went through one.
        var map = JsonUtil.JsonParamsToDictionary("""{"i":9007199254740993,"f":1.50,"b":true,"n":null,"l":[1,2]}""");

        Assert.That((map["i"], map["f"], map["b"], map["n"]), Is.EqualTo(("9007199254740993", "1.5", "True", "")));
        Assert.That(map["l"], Does.Not.Contain("1"));
        Assert.That(() => JsonUtil.JsonParamsToDictionary("[1]"), Throws.InvalidOperationException);
    }

    [Test]
    public void IniValues()
    {
        var file = Path.GetTempFileName();
        File.WriteAllText(file, """
            top = 1
            ; x = comment
            [ Screen ] rest
            a = 12.9
            A = "x y = z"
            wide = "
            on = false
            no sense
            """);
        var ini = new IniParser(file, ";");
        // The parser has read everything by now, so the file can go before the first question.
        File.Delete(file);

        Assert.Multiple(() =>
        {
            Assert.That(ini["", "TOP"], Is.EqualTo("1"));
            // Names ignore case, and a repeated key keeps its values in order. The outer quotes
            // are dropped, and the second equals sign belongs to the value.
            Assert.That(ini.GetAllValues("screen", "a"), Is.EqualTo(new[] { "12.9", "x y = z" }));
            Assert.That(ini["[Screen]", "wide"], Is.EqualTo("\""));
            Assert.That(ini.GetInteger("Screen", "a", 0, 0, 100), Is.EqualTo(12));
            Assert.That(ini.GetInteger("Screen", "a", 0, 0, 10), Is.EqualTo(10));
            // A default is returned as it is, even outside the limits; a value that was read is
            // held within them, as 12.9 becomes 10 above.
            Assert.That(ini.GetInteger("Screen", "wide", 99, 0, 10), Is.EqualTo(99));
            Assert.That((ini.GetBoolean("Screen", "on", true), ini.GetBoolean("Screen", "a", false)), Is.EqualTo((false, true)));
            Assert.That(ini.TryGetValue("Screen", "x", out _), Is.False);
        });
    }
}
