namespace Vela.Client.Tests.World;

/// <summary>What hangs over heads tells who is who.</summary>
[TestFixture]
public class PlateTests
{
    const string Mira = "Mira", Foe = "#FF2F1E", Grey = "#808080", White = "#FFFFFF", Wolf = "600002", Fox = "600001";

    SceneStage _stage = null!;
    CRoleObject _role = null!;

    [OneTimeSetUp]
    public void Start()
    {
        _stage = new();
        _role = _stage.Enter(at: new(0, 0, -6));
    }

    [OneTimeTearDown]
    public void End() => _stage.Dispose();

    CGameObject Meet(int type, params (string, object)[] more)
    {
        var told = _stage.Add(type, new(3, 0, -4), null, [("Sex", 1), ("Job", 1), ("CrimeState", 0), ("GuildName", ""), ("MarryName", ""), ("CurTitle", 0), .. more]);
        _stage.Run(.2f);
        return SceneStage.Find(told)!;
    }

    [TestCase(2, 0, 0, "", White)]
    [TestCase(2, 2, 0, "", Foe)]
    [TestCase(2, 1, 0, "", Grey)]
    [TestCase(2, 0, 0, "Somebody", Foe)] // hunted
    [TestCase(4, 0, 1, "", Foe)]
    public void FriendAndEnemyHaveTheirColours(int type, int crime, int camp, string hunted, string color)
    {
        var o = Meet(type, ("CrimeState", crime), ("Camp", camp), ("Script", type == 4 ? "MonsterNpc" : ""), ("Config", type == 4 ? Wolf : "0"));
        _role.chaseName = hunted.Length > 0 ? o.Name : "";
        Color.TryParse(color, out var wanted);
        Assert.That(HeadInfoItem.GetNameColor(o), Is.EqualTo(wanted));
        _role.chaseName = "";
    }

    [TestCase("MonsterNpc", 3, "Fox [Lv3]")]
    [TestCase("MonsterNpc", 0, "Fox")]
    [TestCase("ChickNpc", 3, "Fox")]
    [TestCase("GuildFlagNpc", 3, "Slow Lanterns")]
    [TestCase("BullNpc", 3, "Mira's Fox")]
    [TestCase("EscortNpc", 3, "MiraFox")]
    [TestCase("PetBabyNpc", 3, "Fox [Lv1]")]
    [TestCase("PlayerNpc", 3, "Toren")]
    [TestCase("ServantNpc", 3, "Mira's Toren")]
    [TestCase("ServantNpc", 3, "Mira's Lost Minute", Fox, Description = "Some servers call everybody by the number of its kind")]
    [TestCase("GenieFlagNpc", 3, "Fox", Description = "Nobody has told yet whose it is")]
    public void ScriptsDecideOnNames(string script, int level, string name, string called = "Toren")
    {
        var row = TemplateManager.GetTemplateData<NpcData>()!.GetTemplate(600001)!;
        var usual = row.sScript;
        row.sScript = script;
        NPCManager.Init();
        var o = Meet(4, ("Script", script), ("Config", Fox), ("Level", level), ("GuildName", "Slow Lanterns"), ("MasterName", Mira), ("ConvoyPlayer", Mira), ("Name", called), ("ServantAvatar", 30001));
        Assert.That(PlateNames.Of(o), Is.EqualTo(name));
        row.sScript = usual;
        NPCManager.Init();
    }

    [Test]
    public void SomebodyWhoPretendsKeepsHisName()
    {
        var row = TemplateManager.GetTemplateData<NpcData>()!.GetTemplate(600001)!;
        row.sScript = "CustomNpc";
        NPCManager.Init();
        var o = Meet(4, ("Script", "CustomNpc"), ("Config", Fox));
        Assert.That((PlateNames.Of(o).Length > 0, Enumerable.Range(0, 5).Select(_ => PlateNames.Of(o)).Distinct().Count()), Is.EqualTo((true, 1)));
        row.sScript = "MonsterNpc";
        NPCManager.Init();
    }
}

/// <summary>What plates show changes while it loads, and while they are hidden.</summary>
public class PlateSignTests : InWorldTests
{
    const int Halla = 600101, Pim = 600102;

    static int[] Marked()
    {
        if (UIManager.GetPanelScript<PlayerHeadPanel>()?.GetFuncNpcItems() is not { } plates)
            return [];
        var marked = plates.Where(static plate => plate.Get<UICommonBind>()!.Get<SceneObject>("Question")!.activeSelf).Select(static plate => ((CNpcObject)plate.obj!).mNpcInfo!.ID).ToArray();
        ListPool<HeadInfoItem>.Recycle(plates);
        return marked;
    }

    [Test]
    public void TheMarkMovesOnWithTheStory()
    {
        _game.RunUntil(() => Marked() is [Halla]);
        Do("task 100103", 0);
        _game.RunUntil(() => Marked() is [Pim]);
    }

    [TestCase("GuildFlagNpc", "GuildName", "Nine Oars", "Nine Oars")]
    [TestCase("BullNpc", "MasterName", "Mira", "Mira's Warden Halla")]
    public void NamesFollowWhomSomethingBelongsTo(string script, string property, string owner, string name)
    {
        _game.RunUntil(() => Marked() is [Halla]);
        var plate = Plates.sceneObject.All<HeadInfoItem>().Single(static plate => plate.obj is CNpcObject { mNpcInfo.ID: Halla });
        var npc = (CNpcObject)plate.obj!;
        var usual = npc.mNpcInfo!.sScript;
        npc.mNpcInfo.sScript = script;
        var told = (GameSceneObject)npc.mDataObject!;
        told.SetPropWideStr(property, owner);
        npc.OnPropValueChanged(told, property, null!);
        npc.mNpcInfo.sScript = usual;
        Assert.That(plate.Get<UICommonBind>()!.Get<UIText>("NameText")!.text, Is.EqualTo(name));
    }

    static PlayerHeadPanel Plates => UIManager.GetPanelScript<PlayerHeadPanel>()!;

    [Test]
    public void NoNamesHangBehindATalk()
    {
        _game.RunUntil(() => Marked() is [Halla]);
        var halla = Plates.sceneObject.All<HeadInfoItem>().Single(static plate => plate.obj is CNpcObject { mNpcInfo.ID: Halla });
        _game.RunUntil(() => !halla.IsAway);
        UIManager.CreatePanel<NpcDialogPanel>(true, [Pim]);
        _game.RunUntil(() => halla.IsAway);
        UIManager.HidePanel(nameof(NpcDialogPanel));
        _game.RunUntil(() => !halla.IsAway);
    }

    [Test]
    public void NamesHideThoseBehindThemButNeverTheRolesOwnOrItsFoes()
    {
        const int fox = 600001;
        var mira = ScriptedPlayer.Add(ServerRole.Room!, "Mira", 1, 1, level: 12);
        mira.Object.Set("CantMove", 1);
        mira.Put(ServerRole.Place + new Vector2(3, 0));
        Do($"spawn {fox}");
        var (friend, beast) = (ObjectManager.FindObject(mira.Id.ToString())!, ObjectManager.CanBeAttackObjects.Where(static o => o is CNpcObject { mNpcInfo.ID: fox }).MinBy(static o => Vector3.Distance(o.Position, Role.Position))!);
        var plates = Plates.sceneObject.All<HeadInfoItem>(inactive: true);
        bool IsAway(CGameObject o) => plates.Single(plate => plate.obj == o).IsAway;
        var point = new SceneObject("Point");
        Plates.ResetFollowType(beast.mstrIdent, point, 0);
        void HangBefore(CGameObject o)
        {
            point.transform.position = Vector3.Lerp(o.NamePlace!.Value, Camera.Main!.transform.position, .1f);
            _game.Run(.1);
        }
        HangBefore(friend);
        Assert.That(IsAway(friend), Is.False, "a beast has no name yet");
        Plates.ShowHP(beast);
        HangBefore(friend);
        Assert.That((IsAway(friend), IsAway(beast)), Is.EqualTo((false, true)), "names come before bars");
        Instance.Get<LockTargetControl>()!.SetLockTarget(beast, tell: true);
        HangBefore(friend);
        Assert.That((IsAway(friend), IsAway(beast)), Is.EqualTo((true, false)));
        HangBefore(Role);
        Assert.That((IsAway(Role), IsAway(beast)), Is.EqualTo((false, false)));
    }

    [Test]
    public void ABossHasHisNameAlsoOnThePlateOfABeast()
    {
        const int fox = 600001, boss = 3;
        Do($"spawn {fox}");
        var beast = ObjectManager.CanBeAttackObjects.OfType<CNpcObject>().First(static o => o.mNpcInfo?.ID == fox);
        var usual = beast.mNpcInfo!.NpcType;
        bool HasName()
        {
            Plates.RemoveInfo(beast.mstrIdent);
            Plates.AddInfo(beast);
            var plates = Plates.sceneObject.All<NpcHeadInfoItem>(inactive: true);
            return plates.Single(plate => plate.obj == beast).HasName;
        }
        Assert.That(HasName(), Is.False);
        beast.mNpcInfo.NpcType = boss;
        Assert.That(HasName());
        beast.mNpcInfo.NpcType = usual;
    }

    [Test]
    public void TheLastTitleIsWornAndComesBackWithItsPlate()
    {
        _game.RunUntil(() => UIManager.GetPanelScript<PlayerHeadPanel>() != null);
        var own = Plates.sceneObject.All<PlayerHeadInfoItem>(inactive: true).Single(static plate => plate.obj is CRoleObject);
        var title = own.Get<UICommonBind>()!.Get<SceneObject>("Title")!;
        string[] Worn() => title.activeSelf ? [.. Enumerable.Range(0, title.transform.childCount).Select(i => title.transform.GetChild(i).sceneObject.GetInChildren<Image>()!.sprite!.name)] : [];
        foreach (var id in new[] { 11001, 11002, 11001, 11003 })
            ServerRole.Object.SetPropInt("CurTitle", id);
        _game.Run(1);
        Assert.That(Worn(), Is.EqualTo(new[] { "title11003" }));
        Plates.HideInfo(Role.mstrIdent);
        _game.Run(.2f);
        Assert.That(Worn(), Is.Empty);
        Plates.ShowInfo(Role.mstrIdent);
        _game.Run(.5f);
        Assert.That(Worn(), Is.EqualTo(new[] { "title11003" }));
        Plates.SetHeadInfoActive(PlayerHeadPanel.HeadInfoType.MainRole, false);
        Assert.That(own.transform.parent!.name, Is.EqualTo("HeadOutContent"));
        Plates.ResetHeadInfoActive();
        Assert.That(own.transform.parent!.name, Is.EqualTo("HeadContent"));
    }

    [Test]
    public void ARowThatComesLaterLiesOnNoOther()
    {
        _game.RunUntil(() => UIManager.GetPanelScript<PlayerHeadPanel>() != null);
        var rows = Plates.sceneObject.All<PlayerHeadInfoItem>(inactive: true).Single(static plate => plate.obj is CRoleObject).Get<UICommonBind>()!;
        foreach (var (set, places) in new (Action, int)[]
        {
            (() => ServerRole.Object.SetPropInt("CurTitle", 11002), 1),
            (() => ServerRole.Object.SetPropWideStr("GuildName", "Nine Oars"), 2),
            (() => ServerRole.Object.SetPropWideStr("MarryName", "Toren"), 3),
        })
        {
            set();
            _game.Run(1);
            var shown = new[] { "Title", "MarriedTitle", "GuildTitle" }.Select(name => rows.Get<SceneObject>(name)!).Where(static row => row.activeSelf).ToArray();
            Assert.That((shown.Length, shown.Select(static row => MathF.Round(row.rect!.anchoredPosition.Y / 10)).Distinct().Count()), Is.EqualTo((places, places)));
        }
    }

    CGameObject MeetMira()
    {
        var mira = ScriptedPlayer.Add(ServerRole.Room!, "Mira", 1, 1, level: 12);
        mira.Put(ServerRole.Place);
        Do("level 12");
        return ObjectManager.FindObject(mira.Id.ToString())!;
    }

    /// <summary>The bar that somebody's plate has now.</summary>
    static string BarOf(CGameObject o)
    {
        Plates.ShowHP(o);
        var bars = Plates.sceneObject.All<PlayerHeadInfoItem>(inactive: true).Single(plate => plate.obj == o).Get<UICommonBind>()!;
        return string.Join(' ', new[] { "RSlider", "GSlider" }.Where(name => bars.Get<Slider>(name)!.sceneObject.activeSelf));
    }

    /// <summary>The health of the locked player, at the top of the screen, looks like that of beasts.</summary>
    static bool IsTargetAFoe()
    {
        UIBloodSlider Bar(string target) => Main.sceneObject.FindRecursively(target)!.GetInChildren<UIBloodSlider>(inactive: true)!;
        return Bar("PlayerHP").HPImageTop!.color == Bar("MonsterHP").healthBarArray[0].first;
    }

    [Test]
    public void ADuelMakesAFoeUntilItsEnd()
    {
        var mira = MeetMira();
        (string, bool) Look() => (BarOf(mira), HeadInfoItem.GetNameColor(mira) == Color.White);
        Assert.That(Look(), Is.EqualTo(("GSlider", true)));
        MessageHandler.RequestPVP(mira);
        _game.RunUntil(static () => Role.bPVP);
        Assert.That(Look(), Is.EqualTo(("RSlider", false)));
        Assert.That(IsTargetAFoe());
        MessageHandler.GiveUpPVP();
        _game.RunUntil(static () => !Role.bPVP);
        Assert.That(Look(), Is.EqualTo(("GSlider", true)));
    }

    [Test]
    public void CrimesAndGuildsDecideAtOnce()
    {
        var mira = MeetMira();
        void Set(string who, string property, string value) => Do($"set {who} {property} {value}");
        Set("me", "PKModel", "3");
        Assert.That(BarOf(mira), Is.EqualTo("GSlider"));
        Set("Mira", "CrimeState", "2");
        Assert.That(BarOf(mira), Is.EqualTo("RSlider"));
        Set("me", "PKModel", "1");
        Set("Mira", "GuildName", "Nine Oars");
        Assert.That(BarOf(mira), Is.EqualTo("RSlider"));
        Set("me", "GuildName", "Nine Oars");
        Assert.That(BarOf(mira), Is.EqualTo("GSlider"));
    }

    [Test]
    public void FriendsAreFoesAsSoonAsTheFightOfTheSceneBegins()
    {
        var mira = MeetMira();
        Instance.Get<LockTargetControl>()!.SetLockTarget(mira, tell: true);
        foreach (var (rule, bar) in new[] { (CampManager.SceneAttackType.SCENE_ATTACK_PEACE, "GSlider"), (CampManager.SceneAttackType.SCENE_ATTACK_ALL, "RSlider"), (CampManager.SceneAttackType.SCENE_ATTACK_PEACE, "GSlider") })
        {
            ServerRole.Room!.Scene.SetPropInt("AttackType", (int)rule);
            _game.Run(.3);
            Assert.That((BarOf(mira), IsTargetAFoe()), Is.EqualTo((bar, bar == "RSlider")));
        }
    }

    [Test]
    public void TheGroundBelowShowsTheSidesOfABattle()
    {
        var mira = MeetMira();
        Color? Ground(CampManager.SceneAttackType rule, int camp)
        {
            ServerRole.Room!.Scene.SetPropInt("AttackType", (int)rule);
            Do("set me Camp 1");
            Do($"set Mira Camp {camp}");
            _game.Run(.3);
            ObjectManager.RefreshName();
            return mira.mDynamicUnit!.Side;
        }
        var (friend, foe) = (Ground(CampManager.SceneAttackType.SCENE_ATTACK_CAMP, 1), Ground(CampManager.SceneAttackType.SCENE_ATTACK_CAMP, 2));
        Assert.That((friend!.Value.B > friend.Value.R, foe!.Value.R > foe.Value.B), Is.EqualTo((true, true)));
        Assert.That(Ground(CampManager.SceneAttackType.SCENE_ATTACK_PUBLIC_SCENE, 2), Is.Null);
    }

    [Test]
    public void WhoStandsBeforeTheRoleThinsOut()
    {
        var mira = ScriptedPlayer.Add(ServerRole.Room!, "Mira", 1, 1, level: 12);
        var back = Vector3.Normalize((Camera.Main!.transform.position - Role.Position) with { Y = 0 });
        void Put(float metres) => mira.Put(ServerRole.Place + new Vector2(back.X, back.Z) * metres);
        Put(1.5f);
        _game.RunUntil(() => ObjectManager.FindObject(mira.Id.ToString()) is { IsInTheWay: true });
        Put(-3);
        _game.RunUntil(() => ObjectManager.FindObject(mira.Id.ToString()) is { IsInTheWay: false });
    }

    [Test]
    public void ThingsSpeakToo()
    {
        const int statue = 7;
        _game.RunUntil(() => UIManager.GetPanelScript<PlayerHeadPanel>() != null);
        var point = new SceneObject("Statue");
        point.transform.position = Role.Position;
        string Said()
        {
            return string.Join('|', Plates.sceneObject.All<HUDText>().Where(static text => text.name == "TalkText").Select(static text => text.text));
        }
        Plates.ShowNpcBroadCast(statue, "How many lamps?", point);
        Assert.That(Said(), Does.Contain("How many lamps?"));
        Plates.HideNpcBroadCast(statue);
        Assert.That(Said(), Does.Not.Contain("lamps"));
        Plates.ShowNpcBroadCast(statue, "Nine lamps?", point);
        Assert.That(Said(), Does.Contain("Nine lamps?"));
        Plates.RemoveNpcBroadCast(statue);
        Assert.That(Said(), Does.Not.Contain("lamps"));
    }
}
