/*
 * Plays a member of a guild whose level, gifts, buildings or membership change during play. Each
 * test joins a guild through Join, opens what it needs through Open, changes something on the
 * server's side or sends a request, and then lets frames run so that the client can follow. Join
 * has to come first, since the panels need the guild and its buildings.
 */
namespace Vela.Client.Tests.Features;

/// <summary>What can change under the player's hands while a panel of the guild is open.</summary>
public class GuildGrowthTests : InWorldTests
{
    void Join(string guild)
    {
        Do("level 9", 0);
        Do($"guild {guild}", 0);
        // Membership and buildings are awaited separately, because the first can be known while
        // the second is still null.
        _game.RunUntil(static () => Role.IsJionGuild() && Role.dicGuildBuildingInfo is not null);
        _game.Run(.5);
    }

    T Open<T>() where T : PanelLogic
    {
        UIManager.CreatePanel<T>(true, []);
        _game.RunUntil(static () => UIManager.HasPanel<T>());
        _game.Run(.5);
        return UIManager.GetPanelScript<T>()!;
    }

    [Test]
    public void NobodyHuntsForTheGuildWhatHeHasOutgrown()
    {
        Join("Nine Oars");
        Do("level 26");
        MessageHandler.OnLogicTaskAccept(TaskOptWay.TASK_OPT_WAY_BY_TYPE, [(int)TaskType.TaskTypes.TASK_TYPE_GUILD]);
        _game.Run(.5);
        var hunted = new List<int>();
        for (var i = 0; i < 4; i++)
        {
            // Single holds the rule that one hunt is under way at a time: each one handed in must
            // bring exactly one other.
            hunted.Add(Role.taskRecordData.GetTaskList(TaskType.TaskTypes.TASK_TYPE_GUILD).Single().TaskID);
            Do($"finish {hunted[^1]}", 0);
            MessageHandler.OnLogicTaskSubmit(hunted[^1], 0);
            _game.Run(.5);
        }
        Assert.That(hunted, Is.EquivalentTo(new[] { 800111, 833202, 833302, 833402 }), "hens are caught at any age");
    }

    [Test]
    public void WhoHasLeftFindsNothingOpen()
    {
        Join("Nine Oars");
        Open<UnionSkillPanel>();
        Open<UnionShopPanel>();
        MessageHandler.OnLogicLeaveGuild();
        _game.Run(.5);
        Assert.That((UIManager.HasPanel<UnionSkillPanel>(), UIManager.HasPanel<UnionShopPanel>()), Is.EqualTo((false, false)));
    }

    [Test]
    public void AGiftWaitsForTheDayAndForTheBank()
    {
        Join("Crumbs"); // with a small bank
        var panel = Open<UnionDonatePanel>();
        var give = panel.uiComBind!.Get<Button>("Btn_Donate")!;
        var gifts = panel.uiComBind.Get<SceneObject>("UIToggleDonateGroup")!.transform;
        void Choose(int gift) => gifts.GetChild(gift).sceneObject.Get<Button>()!.onClick.Raise();

        ServerRole.Object.SetPropInt("GuildDonateTimes", 3);
        _game.Run(.3);
        Assert.That(give.interactable, Is.False, "three are enough");
        ServerRole.Object.SetPropInt("GuildDonateTimes", 2);
        _game.Run(.3);
        Assert.That(give.interactable, Is.True);
        Choose(1);
        Assert.That(give.interactable, Is.False, "the bank doesn't take that yet");
        // Changes the server's guild without telling the client, which is why the client has to
        // ask for the buildings in the next line before the gift can be allowed.
        _game.Server.World.Guilds.Find("Crumbs")!.Buildings[GuildBuildingType.BUILD_BUILDING_TYPE_BANK] = 2;
        MessageHandler.OnLogicRequestGuildBuildingInfo();
        _game.Run(.3);
        Assert.That(give.interactable, Is.True);
    }
}
