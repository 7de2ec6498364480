/*
 * Checks the tree that XMLParser makes of a text and the paths by which it is read. A path goes by
 * turns through an element's name and its index among those of the same name, so
 * Object>0>Protocol>1 is the second Protocol; @ leads to an attribute and _name to the element's
 * own name. The first test reads a whole document, the second broken ones, which must give a tree
 * too.
 */
namespace Vela.Client.Tests.Util;

public class XMLParserTests
{
    /// <summary>
    /// The comment and the CDATA hold what looks like elements, and &gt; stands within words and
    /// within a value. None of these may open or close an element.
    /// </summary>
    const string Notices = """
        <?xml version="1.0"?>
        <!-- <Object> of last year -->
        <Object>
          <Protocol Lang="en"> words > here <![CDATA[<Property Index="9" />]]>
            <Property Index="0" Name='Rules' />
            <Property Index="1" Name="News" Text="a > b" New />
          </Protocol>
          <Protocol Lang="zh" Empty>
            <Property Index="2" Name="公告" />
          </Protocol>
        </Object>
        """;

    [Test]
    public void ElementsAreFoundByTheirPath()
    {
        var root = XMLParser.Parse(Notices);
        var properties = root.GetNodeList("Object>0>Protocol>0>Property")!;

        Assert.Multiple(() =>
        {
            // Two and not three: the Property in the CDATA is only text.
            Assert.That(properties.Select(property => property.GetValue("@Name")), Is.EqualTo(new[] { "Rules", "News" }));
            Assert.That(properties[1].GetValue("@Text"), Is.EqualTo("a > b"));
            // An attribute without a value is true as an object and empty as a text.
            Assert.That(properties[1].GetObject("@New"), Is.True);
            Assert.That(root.GetNode("Object>0>Protocol>1")?.GetValue("@Empty"), Is.Empty);
            Assert.That(root.GetValue("Object>0>Protocol>1>Property>0>@Name"), Is.EqualTo("公告"));
            // What isn't there gives null as a list and an empty text as a value, but a word in
            // the place of an index throws.
            Assert.That(root.GetNodeList("Missing>0>Protocol"), Is.Null);
            Assert.That(root.GetValue("Missing>0>Protocol"), Is.Empty);
            Assert.That(() => root.GetObject("Object>first"), Throws.TypeOf<FormatException>());
        });
    }

    [TestCase("</a></b><c x=\"1\" />", "c>0>@x", "1")] // more ends than elements
    [TestCase("<c x=1 y=\"2\" />", "c>0>@y", "2")] // no quotes
    [TestCase("<c x=1 y=\"2\" />", "c>0>@x", "")]
    [TestCase("<c x=\"1\"><d y=\"2", "c>0>d>0>_name", "d")] // cut off
    [TestCase("<c", "c>0>_name", "c")]
    [TestCase("<a></b><c x=\"1\"/>", "c>0>@x", "1")] // another name at the end
    [TestCase("<a><_name></_name><c x=\"1\" />", "a>0>c>0>@x", "1")] // an element named as the node keeps its own name
    public void AnyTextGivesATree(string text, string path, string expected) =>
        Assert.That(XMLParser.Parse(text).GetValue(path), Is.EqualTo(expected));
}
