/*
 * Runs the content builder over small folders written for each test and looks at its errors, at
 * how much it made, and at what the finished bundles hold. SetUp registers the classes and makes a
 * temporary folder with content, output and cache side by side; TearDown deletes it. Write puts a
 * source file in place, Build runs a new Builder over all of them, and Load opens the resulting
 * bundle. Paths begin with a feature's folder such as f or g, and several features may add to the
 * same table, panel or badge tree. Calling Build repeatedly within a test shows what the cache and
 * the earlier output spare.
 */
using Vela.Client;
using Vela.Engine;

namespace Vela.Content.Tests;

/// <summary>
/// The fields are the columns of Hat.tsv, and a header that names none of them is an error. Better
/// has to be a key of the Hat table itself.
/// </summary>
public class HatTpl : ITemplate<int>
{
    public int ID;
    [TemplateStrPool] public string Name = "";
    [TemplateReference(typeof(HatData))] public int Better;

    public int GetKey() => ID;
}

/// <summary>
/// The table is found by its file's name: Hat.tsv needs a class HatData, just as Shoe.tsv is
/// refused for want of ShoeData.
/// </summary>
public class HatData : TemplateDict<int, HatTpl>;

/// <summary>Small content folders of their own.</summary>
public class BuilderTests
{
    string _folder = null!;

    [SetUp]
    public void Start()
    {
        // Both assemblies must be known before a build, as the content names its classes only by
        // words such as Image or Hat.
        Classes.Register(typeof(AssetManager).Assembly);
        Classes.Register(typeof(HatData).Assembly);
        _folder = Directory.CreateTempSubdirectory("vela-content-").FullName;
    }

    [TearDown]
    public void End() => Directory.Delete(_folder, recursive: true);

    /// <summary>
    /// The path is relative to the content folder; one that begins with .. lands beside it.
    /// </summary>
    void Write(string path, string text)
    {
        var full = Path.Combine(_folder, "content", path);
        Directory.CreateDirectory(Path.GetDirectoryName(full)!);
        File.WriteAllText(full, text);
    }

    /// <summary>
    /// Output folders may differ between calls, but the cache is the same one throughout a test.
    /// Run's result has to agree with the list of errors, which is checked here for all tests.
    /// </summary>
    Builder Build(string target = "out")
    {
        var builder = new Builder(Path.Combine(_folder, "content"), Path.Combine(_folder, target), Path.Combine(_folder, "cache"));
        Assert.That(builder.Run(), Is.EqualTo(builder.Errors.Count == 0));
        return builder;
    }

    /// <summary>
    /// Opens the bundle anew on each call, so a test sees the last build and not an object loaded
    /// earlier. An asset of another type gives null.
    /// </summary>
    T? Load<T>(string path) where T : EngineObject
    {
        var name = AssetName.Of(path);
        return new Bundle(name, Path.Combine(_folder, "out", name + ".ab")).Load(name, typeof(T)) as T;
    }

    /// <summary>
    /// Lines count from 1 and the header is one of them. Where a case gives just the number, the
    /// wording that follows is left open.
    /// </summary>
    [TestCase("tables/Hat.tsv", "ID\tNome\n", "1: HatTpl has no column \"Nome\"")]
    [TestCase("tables/Hat.tsv", "ID\tName\n1\ta\nx\tb\n", "3: ID: \"x\" is no Int32")]
    [TestCase("tables/Hat.tsv", "ID\n1\n2\n1\n", "4: the key 1 stands at content/f/tables/Hat.tsv:2 already")]
    [TestCase("tables/Hat.tsv", "ID\tBetter\n1\t2\n2\t3\n", "3: Better: there is no 3 in the table Hat")]
    [TestCase("tables/LocalString.tsv", "ID\tName\nTip\tTwo lines.\nHere they are.\n", "3: a text begins with its key")]
    [TestCase("tables/Shoe.tsv", "ID\n", "1: there is no table class ShoeData")]
    [TestCase("layouts/P.xml", "<object>\n<text/></object>", "2: there is no element <text>")]
    [TestCase("layouts/P.xml", "<object>\n<object></object>", "2: ")]
    [TestCase("layouts/P.xml", "<object\n parts='Image'\n color='x'/>", "3: \"x\" is no Color")]
    [TestCase("layouts/P.xml", "<object\n parts='Image'\n colour='#fff'/>", "3: nothing here has a value \"colour\"")]
    [TestCase("layouts/P.xml", "<object\n parts='UIText'\n color='#D6AE68'/>", "3: \"#D6AE68\" is a text's colour")]
    [TestCase("layouts/P.xml", "<object>\n<object parts='Image' sprite='a_b'/></object>", "2: there is no ui/atlas/aatlas.prefab#a_b")]
    [TestCase("layouts/P.xml", "<object>\n<object parts='RedPointAgent' uniqueFlag='Nobody'/></object>", "2: there is no badge nobody")]
    [TestCase("layouts/P.xml", "<object>\n<object parts='StrongerLink' linkID='7'/></object>", "2: there is no way 7")]
    [TestCase("layouts/P.xml", "<object>\n<object bind='A'/>\n<object bind='A'/></object>", "3: \"A\" is bound already")]
    [TestCase("sprites/a.xml", "<sprites>\n<sprite name='b_c'/></sprites>", "2: b_c belongs in a file b.xml")]
    [TestCase("sprites/a.xml", "<sprites><sprite name='a_c'>\n<box fil='#fff'/></sprite></sprites>", "2: <box> has no use for \"fil\"")]
    [TestCase("models/a.xml", "<models><model path='A'>\n<clips folder='B'><clip name='c'>\n<turn bone='none'/></clip></clips></model></models>", "3: the model has no none")]
    [TestCase("badges/a.xml", "<badges>\n<badge flag='a' lights='b'/></badges>", "2: there is no badge b")]
    [TestCase("badges/a.xml", "<badges>\n<badge flag='a' lights='b'/>\n<badge flag='b' lights='a'/></badges>", "2: a lights itself")]
    [TestCase("badges/a.xml", "<badges>\n<badge flag='a' kind='Nobody'/></badges>", "2: Nobody is no RedPointKind")]
    [TestCase("data/a.mat", "{ \"class\": \"Material\",\n \"floats\": { \"a\": } }", "2: ")]
    public void AnErrorNamesItsFileAndLine(string file, string text, string error)
    {
        Write("f/" + file, text);
        // One mistake must give one error, without others that merely follow from it.
        Assert.That(Build().Errors, Has.Count.EqualTo(1).And.One.StartsWith($"content/f/{file}:{error}"));
    }

    [Test]
    public void AnErrorIsWhereTheWrongWordStandsAndNotInTheSharedElement()
    {
        Write("f/look/a.xml", "<look><define name='sign'><object parts='RedPointAgent' uniqueFlag='{badge}'/></define></look>");
        Write("f/layouts/P.xml", "<object>\n<sign badge='Nobody'/></object>");
        Assert.That(Build().Errors, Has.Count.EqualTo(1).And.One.StartsWith("content/f/layouts/P.xml:2: there is no badge nobody"));
    }

    [Test]
    public void OnlyWhatChangedIsMadeAgain()
    {
        Write("f/files/a.txt", "a");
        Write("f/files/b.txt", "b");
        Assert.That(Build().Made, Is.EqualTo(2));
        // Nothing changed, so nothing is made.
        Assert.That(Build().Made, Is.Zero);
        // Another output folder is empty, yet nothing has to be made: the cache already holds both
        // results.
        Assert.That(Build("other work tree").Made, Is.Zero);
        Write("f/files/b.txt", "changed");
        // A source that is gone isn't counted as made, but its bundle has to leave the output, or
        // the game would still find it.
        File.Delete(Path.Combine(_folder, "content/f/files/a.txt"));
        Assert.That(Build().Made, Is.EqualTo(1));
        Assert.That(Load<TextAsset>("b.txt")?.text, Is.EqualTo("changed"));
        Assert.That(File.Exists(Path.Combine(_folder, "out/assets/data/a.txt.ab")), Is.False);
    }

    [Test]
    public void WhatSomebodyDeletedComesBack()
    {
        Write("f/files/a.txt", "a");
        Build();
        // Only the bundles go, while sources and cache stay as they were. Unchanged sources alone
        // must not lead the builder to skip a file that is missing from the output.
        Directory.Delete(Path.Combine(_folder, "out/assets"), recursive: true);
        Build();
        Assert.That(Load<TextAsset>("a.txt")?.text, Is.EqualTo("a"));
    }

    [Test]
    public void FeaturesAddToThePanelOfAnother()
    {
        Write("f/layouts/P.xml", "<object><object name='Own'/><additions name='corner'/></object>");
        Write("g/look/a.xml", "<look><add to='corner'><object name='A'/></add></look>");
        Write("h/look/a.xml", "<look><add to='corner'><object name='B{i}' repeat='2'/></add></look>");
        Assert.That(Build().Errors, Is.Empty);
        // Additions follow the panel's own child in the order of the features, g before h, and {i}
        // counts from 1.
        var panel = Load<SceneObject>("UI/Panel/P.prefab")!.transform;
        Assert.That(Enumerable.Range(0, panel.childCount).Select(i => panel.GetChild(i).name), Is.EqualTo(new[] { "Own", "A", "B1", "B2" }));
        // A name that no layout offers is an error at the line of the addition; otherwise a slip
        // of the pen would just lose the element.
        Write("h/look/a.xml", "<look>\n<add to='corners'/></look>");
        Assert.That(Build().Errors, Is.EqualTo(new[] { "content/h/look/a.xml:2: nothing takes additions to \"corners\"" }));
    }

    [Test]
    public void ADefinitionHoldsOneElement()
    {
        Write("f/layouts/P.xml", "<pair/>");
        Write("f/look/a.xml", "<look>\n<define name='pair'><object/><object/></define></look>");
        Assert.That(Build().Errors, Has.One.StartsWith("content/f/look/a.xml:2: "), "the second would be lost");
    }

    [Test]
    public void ALayoutFollowsOnlyTheLooksThatItAskedFor()
    {
        string Look(string ink, string paper) => $"<look><value name='ink' is='{ink}'/><value name='paper' is='{paper}'/><define name='page'><object parts='Image' color='@ink'/></define></look>";
        Write("f/layouts/P.xml", "<page/>");
        Write("f/look/a.xml", Look("#111111", "#EEEEEE"));
        Assert.That(Build().Made, Is.EqualTo(1));
        Write("f/look/a.xml", Look("#111111", "#FFFFFF"));
        Assert.That(Build().Made, Is.Zero, "nobody asked for the paper");
        Write("f/look/a.xml", Look("#222222", "#FFFFFF"));
        Assert.That(Build().Made, Is.EqualTo(1));
        Assert.That(Load<SceneObject>("UI/Panel/P.prefab")!.Get<Image>()!.color.ToString(), Is.EqualTo("#222222ff"));
        // This is the first look again. Its result is still in the cache although another was made
        // since, so going back costs nothing.
        Write("f/look/a.xml", Look("#111111", "#EEEEEE"));
        Assert.That(Build().Made, Is.Zero, "the cache keeps what other looks gave");
    }

    [Test]
    public void AfterAnErrorTheRestIsThereAndTheFileIsTriedAgain()
    {
        Write("f/files/a.txt", "a");
        // Text that can't be parsed fails this one file, while a.txt is still written to the
        // output.
        Write("f/data/m.mat", "no json");
        Assert.That(Build().Errors, Has.Count.EqualTo(1));
        Assert.That(Load<TextAsset>("a.txt"), Is.Not.Null);
        // The failure must not be remembered as done, or the corrected file would be passed over.
        Write("f/data/m.mat", """{"class":"Material","floats":{"a":2}}""");
        Assert.That(Build().Errors, Is.Empty);
        Assert.That(Load<Material>("m.mat")!.GetFloat("a"), Is.EqualTo(2));
    }

    [Test]
    public void ThePackagesHoldWhatTheBaseNeedsWhatComesLaterAndWhatThePatchChanges()
    {
        // These numbers return in the file names below: dlc.2.4.100.5 is made of dlcVersion,
        // versionCode, dlc and patchVersion, and abp.5-6 leads from patch 5 to the next one.
        Write("app/start/package.json", """{"versionCode":4,"dlc":100,"dlcVersion":2,"patchVersion":5,"dlcLevels":[100]}""");
        Write("f/files/a.txt", "old");
        Write("f/files/b.txt", "b");
        // The layout of f shows a picture that belongs to tarn. That picture must therefore be in
        // the base package, while the fish, which nothing refers to, can come later.
        Write("f/layouts/P.xml", "<object parts='UIRawImage' texture='gate.png'/>");
        Write("tarn/files/gate.png", "seen from afar");
        Write("tarn/files/fish.txt", "fish");
        Write("tarn/files/scenes/12/navgrid.bytes", "where one walks");
        // The patch lies beside the content in folders of the same shape, so this file takes the
        // place of f/files/a.txt.
        Write("../patch/f/files/a.txt", "new");
        var packages = Path.Combine(_folder, "packages");
        // The program is started through its entry point with the words of a command line, so
        // reading the arguments is tested too. Its result is the exit code, 0 for success.
        string[] line = [Path.Combine(_folder, "content"), Path.Combine(_folder, "out"), "--packages", packages];
        Assert.That(typeof(Builder).Assembly.EntryPoint!.Invoke(null, [line]), Is.Zero);
        Assert.Multiple(() =>
        {
            Assert.That(FilesOf("bundle.pkg"), Is.SupersetOf(new[] { "a.txt", "b.txt", "gate.png", "scenes/12/navgrid.bytes" }).And.Not.Contain("fish.txt"));
            Assert.That(FilesOf("dlc.2.4.100.5.pkg"), Is.EqualTo(new[] { "fish.txt" }));
            Assert.That(FilesOf("abp.5-6.pkg"), Is.EqualTo(new[] { "a.txt" }));
            Assert.That(BundleVersionList.LoadFromXmlPath(Path.Combine(packages, "versions.xml"))!.name2assets["assets/data/fish.txt.ab"].FinishPath, Does.EndWith(".ab.4"));
        });

        string[] FilesOf(string package)
        {
            using var zip = System.IO.Compression.ZipFile.OpenRead(Path.Combine(packages, package));
            // Entries outside the asset root are left out, and the others lose root and suffix:
            // assets/data/a.txt.ab becomes a.txt.
            return [.. zip.Entries.Select(static entry => entry.FullName).Where(static name => name.StartsWith(AssetName.Root)).Select(static name => name[AssetName.Root.Length..^AssetName.Suffix.Length])];
        }
    }

    [Test]
    public void ASpriteOfAModelShowsItsFace()
    {
        Write("f/data/Materials/M.mat", """{ "class": "Material", "shader": "Standard/Diffuse" }""");
        // The blue body is far bigger than the red head and lies below it. Were the whole model
        // fitted into the sprite, blue would fill much of it.
        Write("f/models/ram.xml", """
            <models><model path="Prefabs/Ram" material="Materials/M.mat">
              <bone name="Body"><box size="9 9 9" at="0 -12 0" color="#0000FF"/><bone name="Head"><ball radius="1" color="#FF0000"/></bone></bone>
            </model></models>
            """);
        Write("f/sprites/face.xml", """<sprites><sprite name="face_ram" of="Prefabs/Ram"><circle fill="#00FF00"/></sprite></sprites>""");
        Assert.That(Build().Errors, Is.Empty);
        var name = AssetName.Of("UI/Atlas/faceAtlas.prefab");
        var face = (Texture)new Bundle(name, Path.Combine(_folder, "out", name + ".ab")).Load(name + "#sheet0", typeof(Texture))!;
        // Takes the pixel at x in the middle row, at four bytes each. Only the order of the
        // channels is compared, because shading changes their exact values.
        char KindAt(int x) => face.Pixels.AsSpan((face.height / 2 * face.width + x) * 4, 3) is var pixel && pixel[0] > pixel[1] ? 'R' : pixel[1] > pixel[2] ? 'G' : 'B';
        // The middle must show the red head, and a point near the left edge the green circle.
        Assert.That((KindAt(face.width / 2), KindAt(6)), Is.EqualTo(('R', 'G')), "the head, and what is drawn behind it");
    }

    [Test]
    public void AWholeFigureStandsInItsSquareOfAPicture()
    {
        Write("f/data/Materials/M.mat", """{ "class": "Material", "shader": "Standard/Diffuse" }""");
        Write("f/models/ram.xml", """
            <models><model path="Prefabs/Ram" material="Materials/M.mat">
              <bone name="Body"><box size="2 2 2" color="#FF0000"/><bone name="Head" at="0 2 0"><ball radius="0.2" color="#FF0000"/></bone></bone>
            </model></models>
            """);
        // The figure's square begins at x 40 and is 40 wide, so it fills the right half of the 80
        // by 40 picture.
        Write("f/portraits/field.xml", """<textures folder="Pictures"><texture name="Field" size="80 40" of="Prefabs/Ram" figure="40 0 40"><box fill="#00FF00"/></texture></textures>""");
        Assert.That(Build().Errors, Is.Empty);
        var field = Load<Texture>("Pictures/Field.png")!;
        bool IsRed(int x, int y) => field.Pixels.AsSpan((y * field.width + x) * 4, 2) is var pixel && pixel[0] > pixel[1];
        // x 60 is the middle of that square and 20 that of the free half. At y 1 the square is
        // still green, so the figure doesn't fill it up to the edge.
        Assert.That((IsRed(60, 24), IsRed(20, 24), IsRed(60, 1)), Is.EqualTo((true, false, false)), "the body, and the field beside and over it");
    }

    /// <summary>What reaches over a joint bends with it: the corners below, at and above it.</summary>
    [Test]
    public void SkinGoesOverFromOneBoneToTheOther()
    {
        Write("f/data/Materials/M.mat", """{ "class": "Material", "shader": "Standard/Diffuse" }""");
        // Three rings of four corners lie at -.5, 0 and .5 along the bone, with the joint at 0.
        Write("f/models/arm.xml", """
            <models><model path="Prefabs/Arm" material="Materials/M.mat">
              <bone name="Upper" at="0 2 0"><bone name="Lower" at="0 -1 0"><loft bend="0.2" rings="0.1 0.1 -0.5 0 0.1 0.1 0 0 0.1 0.1 0.5 0" sides="4" color="#FF0000"/></bone></bone>
            </model></models>
            """);
        Assert.That(Build().Errors, Is.Empty);
        var name = AssetName.Of("Prefabs/Arm.prefab");
        var skin = (Mesh)new Bundle(name, Path.Combine(_folder, "out", name + ".ab")).Load(name + "#skin", typeof(Mesh))!;
        // A bind pose undoes the bone's place. Lower stands at 2 - 1 = 1, so its pose moves by -1,
        // while that of Upper moves by -2.
        var lower = Array.FindIndex(skin.BindPoses, static pose => pose.M42 == -1); // it hangs a metre above the ground
        // A corner names two bones with shares from 0 to 255, and the lower one may be either of
        // them.
        float ShareOfLower(int corner) => skin.BoneWeights.Items[corner] is var w && w.Bone0 == lower ? w.Share0 / 255f : w.Share1 / 255f;
        // Corners 0, 4 and 8 are the first of each ring. Half of 255 is no whole number, hence the
        // tolerance.
        Assert.That(new[] { 0, 4, 8 }.Select(ShareOfLower), Is.EqualTo([1f, .5f, 0f]).Within(.01f));
    }

    [Test]
    public void TablesOfAllFeaturesAddUp()
    {
        // The file holds a backslash and an n, which the table turns into a line break.
        Write("f/tables/Hat.tsv", "ID\tName\n1\ttop\\nhat\n");
        // Columns may stand in another order, a line with # is passed over, and the missing Name
        // gives an empty text.
        Write("g/tables/Hat.tsv", "# notes\nBetter\tID\n1\t2\n");
        Assert.That(Build().Errors, Is.Empty);
        // The names are kept in the pool, so it has to be ready before the table is initialised.
        Load<StrPoolData>("Configs/Tables/StrPool.asset")!.Init();
        var hats = Load<HatData>("Configs/Tables/Hat.asset")!;
        hats.Init();
        Assert.That((hats.GetTemplate(1)!.Name, hats.GetTemplate(2)!.Name, hats.GetTemplate(2)!.Better), Is.EqualTo(("top\nhat", "", 1)));
    }

    [Test]
    public void ATableReadAfterTheContentWasMadeAnewHasItsOwnTexts()
    {
        Write("g/tables/Hat.tsv", "ID\tName\n1\tbowler\n");
        Assert.That(Build().Errors, Is.Empty);
        Load<StrPoolData>("Configs/Tables/StrPool.asset")!.Init();
        // The pool in memory is still that of the first build, while the table loaded below comes
        // from the second. Its names must not be taken from the old pool.
        Write("f/tables/Hat.tsv", "ID\tName\n2\tcap\n");
        Assert.That(Build().Errors, Is.Empty);
        Assert.That(Load<HatData>("Configs/Tables/Hat.asset")!.GetAll().Select(static hat => hat.Name), Is.EquivalentTo(new[] { "bowler", "cap" }));
    }

    [Test]
    public void BadgesOfAllFeaturesMakeOneTreeWithTheChildrenFirst()
    {
        Write("f/badges/menu.xml", "<badges><badge flag='Menu'/></badges>");
        // lights names the parents, and Bag has two of them, so it appears among the children of
        // both Gear and Menu.
        Write("g/badges/bag.xml", "<badges><badge flag='Gear' lights='Menu'/><badge flag='Bag' kind='BagRPNode' function='AFM_SHOP' lights='Gear Menu'/></badges>");
        Assert.That(Build().Errors, Is.Empty);
        var badges = Load<RedPoint.RedPointDataList>("Configs/RPDataList.asset")!.RPDataList;
        // A child stands before its parents: Bag, then Gear, then Menu. Without kind or function a
        // badge gets RedPointNode and NONE_FUNCTION_TYPE.
        Assert.That(badges.Select(static b => $"{b.uniqueFlag} {b.rpKind} {b.funcKind}: {string.Join(' ', b.children)}"), Is.EqualTo(new[]
        {
            "Bag BagRPNode AFM_SHOP: ",
            "Gear RedPointNode NONE_FUNCTION_TYPE: Bag",
            "Menu RedPointNode NONE_FUNCTION_TYPE: Gear Bag",
        }));
    }

    [Test]
    public void ADefinitionTakesAttributesAndChildren()
    {
        Write("f/look/a.xml", """
            <look>
              <value name="ink" is="#123456"/>
              <style name="loud" alpha="0.5"/>
              <define name="frame"><object parts="CanvasGroup"><object name="{inner=Body}" parts="Image" color="@ink"><slot/></object><object name="End"/></object></define>
            </look>
            """);
        // The rows go where the definition has its slot, and style and bind apply to its outer
        // object. As inner isn't given, that part keeps its default name, Body.
        Write("f/layouts/P.xml", """<frame style="loud" bind="Frame"><object name="Row{i}" repeat="2" parts="Text" text="{i}"/></frame>""");
        Assert.That(Build().Errors, Is.Empty);
        var panel = Load<SceneObject>("UI/Panel/P.prefab")!;
        Assert.Multiple(() =>
        {
            Assert.That(panel.Get<UICommonBind>()!.Get<CanvasGroup>("Frame")!.alpha, Is.EqualTo(.5f));
            Assert.That(panel.transform.Find("Body")!.Get<Image>()!.color.ToString(), Is.EqualTo("#123456ff"));
            Assert.That(panel.transform.Find("Body/Row2")!.Get<Text>()!.text, Is.EqualTo("2"));
            // End stays behind Body, so the rows were put into the slot and not after the
            // definition's own children.
            Assert.That(panel.transform.GetChild(1).name, Is.EqualTo("End"));
        });
    }

    /// <summary>
    /// Results are x, y, width and height from the lower left corner of a 400 by 200 panel. Without
    /// attributes a child is 100 by 100 in the middle: (400 - 100) / 2 = 150 and (200 - 100) / 2 =
    /// 50.
    /// </summary>
    [TestCase("", ExpectedResult = "150 50 100 100")]
    [TestCase("anchor='fill' margin='10 20 30 40'", ExpectedResult = "10 40 360 140")]
    [TestCase("anchor='top right' margin='10' size='50 20'", ExpectedResult = "340 170 50 20")]
    [TestCase("anchor='bottom wide' height='30' margin='5 0'", ExpectedResult = "5 0 390 30")]
    [TestCase("anchor='left' size='40' at='3 4' pivot='0.5'", ExpectedResult = "3 84 40 40")]
    public string AnElementLiesWhereItsAnchorAndMarginsSay(string attributes)
    {
        Write("f/layouts/P.xml", $"<object size='400 200'><object {attributes}/></object>");
        Assert.That(Build().Errors, Is.Empty);
        var panel = Load<SceneObject>("UI/Panel/P.prefab")!.rect!;
        var child = (UIRect)panel.GetChild(0);
        // A local position is that of the child's pivot, measured from the parent's. Adding the
        // child's lower corner and taking away the panel's makes the result independent of both
        // pivots.
        var corner = new System.Numerics.Vector2(child.localPosition.X, child.localPosition.Y) + child.rect.Min - panel.rect.Min;
        return $"{corner.X} {corner.Y} {child.rect.Width} {child.rect.Height}";
    }
}
