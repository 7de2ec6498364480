/*
 * Loads a small binary XML document and reads its elements, texts and attributes through paths and
 * typed getters. Document holds by hand the bytes of the XML written above it; Load turns them
 * into a tree whose docNode is the start of each path. A change to the layout has to be made in
 * those bytes as well.
 */
using TinyBinaryXml;

namespace Vela.Client.Tests.Util;

public class TbXmlTests
{
    // <Object><Property Value="2.9" Partners="True"/><Other/><Property Value="0" Partners="true">text</Property></Object>
    static readonly byte[] Document =
    [
        3, 0,
        0, 0, 6, .. "Object"u8, 0, 0,
        1, 0, 8, .. "Property"u8, 2, 0, 5, .. "Value"u8, 8, .. "Partners"u8, 0, 1,
        2, 0, 5, .. "Other"u8, 0, 0,
        4, 0,
        0, 0, 0, 0, 3, 0, 1, 0, 2, 0, 3, 0, 0,
        1, 0, 1, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0,
        2, 0, 2, 0, 0, 0, 0,
        3, 0, 1, 0, 0, 0, 1, 0, 0, 0, 2, 0, 0, 0, 1, 0, 0, 0, 0,
        3, 0, 0, 0, 4, .. "text"u8, 4, .. "True"u8, 4, .. "true"u8,
        2, 0, 0, 0, .. BitConverter.GetBytes(2.9), .. BitConverter.GetBytes(0d),
    ];

    [Test]
    public void ElementsAndTheirAttributes()
    {
        var root = TbXml.Load(Document)!.docNode;
        var properties = root.GetNodes("Object/Property")!;

        Assert.Multiple(() =>
        {
            Assert.That(properties.Select(node => node.GetText()), Is.EqualTo(new[] { "", "text" }));
            Assert.That(properties.Select(node => node.GetStringValue("Value")), Is.EqualTo(new[] { "2.9", "0" }));
            // Reading a number as an integer cuts its fraction off, so 2.9 gives 2.
            Assert.That(properties.Select(node => node.GetIntValue("Value")), Is.EqualTo(new[] { 2, 0 }));
            Assert.That(properties.Select(node => node.GetBooleanValue("Value")), Is.EqualTo(new[] { true, false }));
            // A text counts as true when it is exactly "true"; "True" is false. A number is true
            // when it is not zero.
            Assert.That(properties.Select(node => node.GetBooleanValue("Partners")), Is.EqualTo(new[] { false, true }));
            Assert.That(properties[0].GetIntValue("Partners"), Is.Zero);
            Assert.That(properties[0].GetStringValue("Missing"), Is.Empty);
            Assert.That(root.GetNodes("Object/Nothing"), Is.Null);
            // A path must name each level from the top, and one that finds nothing gives null, not
            // an empty list.
            Assert.That(root.GetNodes("Property"), Is.Null);
        });
    }

    [Test]
    public void NoBytesGiveNothingAndACutFileThrows()
    {
        Assert.That(TbXml.Load([]), Is.Null);
        // The cut falls inside the last eight-byte number.
        Assert.That(() => TbXml.Load(Document[..^3]), Throws.InstanceOf<IOException>());
    }
}
