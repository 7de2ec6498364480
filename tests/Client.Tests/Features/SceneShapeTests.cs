/*
 * Checks what the main screen shows and hides when the scene, the side tab or the server changes.
 * Travel moves the role and waits until it is ready there; Shows and HasTab then read which parts
 * are active. The main panel outlives a change of scene, so the tests look for things left behind
 * as much as for things that appear. ProbeTab is put in the place of a real side tab and writes
 * down the calls it gets.
 */
using static Vela.Client.PlayerMainPanel;

namespace Vela.Client.Tests.Features;

/// <summary>The main screen in scenes of their own kind.</summary>
public class SceneShapeTests : InWorldTests
{
    const int BossShore = 201;

    /// <summary>
    /// The main panel makes the instances itself, so the calls are kept in a static list that the
    /// test can reach. It has to be cleared before use.
    /// </summary>
    public class ProbeTab : SubPanelLogic
    {
        public static readonly List<string> Seen = [];

        public override void OnInit() => Seen.Add("init");
        public override void OnOpen(Args? args) => Seen.Add($"open {args?[0]}");
        public override void OnClose() => Seen.Add("close");
    }

    static UICommonBind Region(string name) => Main.sceneObject.FindChild<UICommonBind>(name)!;
    /// <summary>
    /// Hidden parents count here, while HasTab asks for the background's own flag whatever stands
    /// above it.
    /// </summary>
    static bool Shows(string region, string part) => Region(region).Get<SceneObject>(part)!.activeInHierarchy;
    static bool HasTab(string toggle) => Main.sceneObject.FindChild($"LeftMiddle/UIToggleGroup/{toggle}/Background")!.activeSelf;

    void Travel(int scene)
    {
        Do($"scene {scene}", 0);
        // The scene number alone isn't enough: the role must be ready in the new scene as well.
        // The half second after it lets the main screen settle.
        _game.RunUntil(() => GameSceneManager.sceneID == scene && ObjectManager.mRole is { IsRoleReady: true });
        _game.Run(.5);
    }

    [Test]
    public void ASceneOfItsOwnKindTakesItsThingsWithIt()
    {
        Travel(BossShore);
        Main.OpenInstanceBtn(InstanceBtnType.AddBuff, static () => { });
        Main.ShowInstanceBtnTip(InstanceBtnType.AddBuff, true);
        Assert.That((Shows("RightTop", "QuitActivity"), Shows("RightTop", "btn_AddBuff"), Shows("RightTop", "MapImage"), Shows("RightTop", "ActivityBtns")), Is.EqualTo((true, true, true, false)));
        // The tip is the button's first child, so it shows only if both the button and its mark
        // are on.
        Assert.That(Region("RightTop").Get<SceneObject>("btn_AddBuff")!.transform.GetChild(0).sceneObject.activeInHierarchy);

        Main.RefreshMenuBtn(); // beside the menu the activities can be unfolded
        Assert.That((Shows("RightTop", "btn_AddBuff"), Shows("RightTop", "MapImage"), Shows("RightTop", "ActivityBtns")), Is.EqualTo((false, true, false)));

        // Nothing is closed by hand before leaving. The change of scene alone has to take away the
        // quit button and bring the activities back.
        Travel(12);
        Assert.That((Shows("RightTop", "QuitActivity"), Shows("RightTop", "btn_AddBuff"), Shows("RightTop", "MapImage"), Shows("RightTop", "ActivityBtns")), Is.EqualTo((false, false, true, true)));
    }

    [Test]
    public void WhoeverLeavesTheWorldThereLeavesNothingToTheNextRole()
    {
        // The role leaves from within the special scene without travelling out first, so only the
        // way out through the role choice can clear the screen for Ben.
        Travel(BossShore);
        _game.Login.ExitRole();
        _game.RunUntil(() => _game.Stage == LoginLauncher.LoginStage.ChooseRole);
        _game.CreateRole("Ben");
        // The name is part of the wait, so that a role still left from before can't satisfy it.
        _game.RunUntil(() => _game.InWorldAs == "Ben" && ObjectManager.mRole is { IsRoleReady: true });
        _game.Run(.5);
        Assert.That((Shows("RightTop", "QuitActivity"), Shows("RightTop", "ActivityBtns")), Is.EqualTo((false, true)));
    }

    [Test]
    public void OneTabTakesThePlaceOfAnotherAndOfTheTasks()
    {
        // Layouts and a class that no feature brings here.
        var template = new SceneObject("Tab", true);
        // The exchange hands back what stood under the name, and that is put back at the end
        // because the entry would outlast this test.
        var before = Classes.Exchange("TeamArenaSidePanel", typeof(ProbeTab));
        foreach (var tab in new[] { SpecialTab.TeamArenaSidePanel, SpecialTab.SingleBossSubPanel })
            AssetManager.Despawn(AssetManager.Spawn(tab.ToString(), template));
        ProbeTab.Seen.Clear();

        var opened = Main.OpenSpecialTab(SpecialTab.TeamArenaSidePanel, [1]);
        // The cast fails on null or on another class, so it also proves that the exchanged class
        // was the one created.
        Assert.That((opened, Main.GetSpecialTabScript<ProbeTab>(), HasTab("Toggle_task"), HasTab("Toggle_special")), Is.EqualTo((opened, (ProbeTab)opened!, false, true)));
        Main.OpenSpecialTab(SpecialTab.TeamArenaSidePanel, [2]);
        Assert.That(Main.OpenSpecialTab(SpecialTab.SingleBossSubPanel), Is.Null, "that one is a layout alone");
        // Opening the same tab again is no mere update: the first is closed and a new one starts
        // with "init". The last "close" comes from the layout that took its place.
        Assert.That(ProbeTab.Seen, Is.EqualTo(new[] { "init", "open 1", "close", "init", "open 2", "close" }));

        // Whoever closes a tab may be late: what shows goes, and no other layout stays behind.
        Main.oriShowTab = SpecialTab.TeamArenaSidePanel;
        Main.RestoreOriSpecialTab();
        // It names a tab other than the one just restored, and the one that shows must close even
        // so, with the task tab coming back.
        Main.CloseSpecialTab(SpecialTab.SingleBossSubPanel);
        Assert.That((ProbeTab.Seen[^1], HasTab("Toggle_task"), HasTab("Toggle_special")), Is.EqualTo(("close", true, false)));
        Main.oriShowTab = SpecialTab.NULL;

        // A tab left open is closed by the journey itself, without a call to CloseSpecialTab.
        Main.OpenSpecialTab(SpecialTab.TeamArenaSidePanel, [3]);
        Travel(12);
        Assert.That((ProbeTab.Seen[^1], HasTab("Toggle_task"), HasTab("Toggle_special")), Is.EqualTo(("close", true, false)));
        Classes.Exchange("TeamArenaSidePanel", before);
        EngineObject.DestroyNow(template);
    }

    [Test]
    public void BetweenServersTheUsualWaysAreGoneForAWhile()
    {
        // There must be a buff to lose, or the count could not drop by one later.
        ServerRole.AddBuff("refreshed");
        _game.Run(.5);
        var face = Region("LeftTop").Get<Button>("BtnRole")!;
        // Counts the children of the buff's parent, whatever else lies there, so the test compares
        // with the usual number and not with a fixed one.
        int Buffs() => Region("LeftTop").Get<SceneObject>("Buff")!.transform.parent!.childCount;
        var usual = Buffs();

        Main.CrossShowPart();
        face.onClick.Raise();
        _game.Run(.5);
        Assert.That((Shows("RightTop", "AcitivityTog"), Shows("RightBottom", "BtnBag"), UIManager.HasPanel<RoleInfoPanel>(), Buffs()), Is.EqualTo((false, false, false, usual - 1)));

        Main.CrossHidePart();
        face.onClick.Raise();
        // The wait is itself the check that the face button works again.
        _game.RunUntil(UIManager.HasPanel<RoleInfoPanel>);
        Assert.That((Shows("RightBottom", "BtnBag"), Buffs()), Is.EqualTo((true, usual)));
    }

    [Test]
    public void TasksThatStayDoNotOpenTheirPanel()
    {
        // The last argument is taken from the state found: true while the task list is hidden,
        // false while it shows. The half second below gives the panel the chance to open, if it
        // were going to.
        Main.SetTabState(EnumLeftFunc.Task, true, !Main.sceneObject.FindChild("LeftMiddle/Task")!.activeSelf);
        Main.SetSpecialTab(null);
        _game.Run(.5);
        Assert.That(UIManager.HasPanel<TaskPanel>(), Is.False);
    }
}
