/*
 * Joins the sprites of the face.xml files with the Avatar and Npc tables, all found in the content
 * folder above the test directory, and checks that the portrait an npc is listed with comes from
 * the model its avatar row names.
 */
using System.Xml.Linq;

namespace Vela.Content.Tests;

public class FaceTests
{
    static string[] Files(string name)
    {
        var folder = new DirectoryInfo(TestContext.CurrentContext.TestDirectory);
        while (!File.Exists(Path.Combine(folder.FullName, "content", "README.md")))
            folder = folder.Parent!;
        return Directory.GetFiles(Path.Combine(folder.FullName, "content"), name, SearchOption.AllDirectories);
    }

    static IEnumerable<string[]> Rows(string table) => Files(table + ".tsv")
        .SelectMany(static file => File.ReadLines(file).Skip(1)).Where(static line => line.Length > 0 && line[0] != '#').Select(static line => line.Split('\t'));

    [Test]
    public void NobodyHasTheFaceOfAnother()
    {
        const int avatar = 3, picture = 14;
        // An "of" value is cut to what follows its last slash, so a/b/c gives c. A sprite without
        // one maps to null and is passed over below; a name that occurs twice throws here.
        var models = Files("face.xml").SelectMany(static file => XDocument.Load(file).Root!.Elements())
            .ToDictionary(static sprite => sprite.Attribute("name")!.Value, static sprite => sprite.Attribute("of")?.Value.Split('/')[^1]);
        var bones = Rows("Avatar").ToDictionary(static row => row[0], static row => row[1]);
        Assert.Multiple(() =>
        {
            foreach (var npc in Rows("Npc"))
                if (npc.ElementAtOrDefault(picture) is { Length: > 0 } face && models.GetValueOrDefault(face) is { } model)
                    Assert.That(model, Is.EqualTo(bones[npc[avatar]]), $"{npc[0]} looks like another in lists: {face}");
        });
    }
}
