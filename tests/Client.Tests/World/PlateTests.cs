using Vela.Client.Core;
using Vela.Client.Tests.Login;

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
    public void ScriptsDecideOnNames(string script, int level, string name)
    {
        var row = TemplateManager.GetTemplateData<NpcData>()!.GetTemplate(600001)!;
        var usual = row.sScript;
        row.sScript = script;
        NPCManager.Init();
        var o = Meet(4, ("Script", script), ("Config", Fox), ("Level", level), ("GuildName", "Slow Lanterns"), ("MasterName", Mira), ("ConvoyPlayer", Mira), ("Name", "Toren"));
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

/// <summary>The mark of the story stands over whom the main task leads to.</summary>
public class TaskMarkTests : InWorldTests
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
    public void ItMovesOnWithTheStory()
    {
        _game.RunUntil(() => Marked() is [Halla]);
        _game.Server.World.Console.Run("task 100103");
        _game.RunUntil(() => Marked() is [Pim]);
    }
}
