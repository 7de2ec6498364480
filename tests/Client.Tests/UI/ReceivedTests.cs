/*
 * Opens the panels that present something new or explain something, and checks their texts and how
 * they close. Start loads a template table and turns frames until its callback has come. Each test
 * then opens a panel, lets time pass with Run, and reads or clicks nodes by name through the
 * GamePanels helpers. Shoot only takes pictures, which no assertion looks at.
 */
using static Vela.Client.Tests.UI.GamePanels;

namespace Vela.Client.Tests.UI;

/// <summary>Windows that present and explain. The pictures are for people to look at.</summary>
public class ReceivedTests
{
    GamePanels _panels = null!;

    [SetUp]
    public void Start()
    {
        _panels = new(drawn: true);
        var ready = false;
        TemplateManager.Init(["SceneBoxType"], () => ready = true);
        // The table is reported through a callback, so frames have to run until it arrives.
        while (!ready)
            Run(.02f);
    }

    [TearDown]
    public void End() => _panels.Dispose();

    /// <summary>
    /// With a time of 3 the panel is gone after 1 + 3.5 = 4.5 s. With 0 there is no countdown, and
    /// it stays until the button is clicked.
    /// </summary>
    [TestCase(3f, true)]
    [TestCase(0f, false)]
    public void SomethingNewIsPresentedUntilItWasSeen(float time, bool goesByItself)
    {
        var seen = 0;
        CommonShowPanel.Show(new()
        {
            modelID = 2001, resourcePath = "Prefabs/Avatar/Monster/2001", strName = "Evening Fox", strDesc = "It followed you home, and now it will not leave your side.",
            strBtnName = "Come along", time = time, clickAction = () => seen++, dicPorps = new() { ["MaxHP"] = 120, ["Nothing"] = 0 }, fightValue = 1250,
        });
        Run(1);
        Shoot("received");
        Assert.That((Text<CommonShowPanel>("Tex_Name"), Text<CommonShowPanel>("SkillTitleView")), Is.EqualTo(("Evening Fox", "")));
        Run(3.5f);
        // The countdown runs the same clickAction as the button, so seen is 1 on either way out,
        // and never 2.
        Assert.That((Shows<CommonShowPanel>(), seen), Is.EqualTo((!goesByItself, goesByItself ? 1 : 0)));
        if (goesByItself)
            return;
        Click<CommonShowPanel>("Button");
        Assert.That((Shows<CommonShowPanel>(), seen), Is.EqualTo((false, 1)));
    }

    [Test]
    public void ItsSkillsExplainThemselves()
    {
        // Only skill 7 gets a row, so the two ids asked for below make one cell.
        TestTables.Load<PassiveSkillRegData>("""[["ID","sIcon"],["7","common_gold_01"]]""");
        CommonShowPanel.Show(new() { strName = "Coat", strBtnName = "Wear", skillIDs = [7, 8] });
        Run(1);
        Assert.That((Below<CommonShowPanel>("SkillView").Length, Text<CommonShowPanel>("DecTitleView"), Text<CommonShowPanel>("PropTitleView")), Is.EqualTo((1, "", "")), "there is no skill 8");
        Shoot("received skills");
        Click<CommonShowPanel>("Img_SkillIcon");
        Run(.3f);
        Assert.That(Text<SkillTipsPanel>("Tex_ItemName"), Is.EqualTo("Keen Nose"));
    }

    [Test]
    public void AHelpButtonExplains()
    {
        var help = new SceneObject("Help", ui: true);
        help.Add<Button>();
        var button = help.Add<CommonHelpBtn>();
        // Raises the event directly, without a pointer. The ID is looked up at the click, which is
        // why the same button works once it has been set.
        help.Get<Button>()!.onClick.Raise();
        Run(.2f);
        Assert.That(Shows<CommonExplanation>(), Is.False, "it has nothing to say");
        button.ID = "Sample";
        help.Get<Button>()!.onClick.Raise();
        Run(.3f);
        Assert.That(Text<CommonExplanation>("Explaination"), Does.StartWith("Tips explain"));
        Shoot("explanation");
        Click<CommonExplanation>("CloseBtn");
        Assert.That(Shows<CommonExplanation>(), Is.False);

        UIManager.CreatePanel<HelpPromotePanel>(true, ["FuncNotOpen"]);
        Run(.3f);
        Shoot("help");
        Assert.That(Text<HelpPromotePanel>("content"), Is.Not.Empty);
        Click<HelpPromotePanel>("Button");
        UIManager.CreatePanel<SkillTipsPanel>(true, [new SkillTipsPanel.SkillTipParams { icon = "common_gold_01", name = "Keen Nose", dec = "Finds what others have lost.", type = "Passive" }]);
        Run(.3f);
        Shoot("skilltip");
    }

    [Test]
    public void AFrameRateStandsInTheCornerOfAPanel()
    {
        UIManager.CreatePanel<Vela.Client.HelperPanel>();
        Run(.1f);
        var view = UIManager.GetPanelGameObject<Vela.Client.HelperPanel>()!.Add<FPSView>();
        // Forty frames of 1/30 s make about 1.3 s of measuring. At that pace a frame lasts 1000 /
        // 30 = 33.3 ms, and the tolerance of .5 covers both numbers.
        for (var i = 0; i < 40; i++)
            Loop.Frame(1 / 30f);
        Shoot("framerate");
        Assert.That((view.fps, view.ms), Is.EqualTo((30f, 33.3f)).Within(.5f));
        Assert.That(view.transform.Find("Fps")!.Get<Text>()!.text, Does.StartWith("fps->"));
    }
}
