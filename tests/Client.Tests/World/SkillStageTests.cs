using Vela.Skill;

namespace Vela.Client.Tests.World;

public class SkillStageTests
{
    [Test]
    public void ToolsShowASkillWithoutTheGame()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        AssetManager.Init();
        var skill = (DSkillData)AssetManager.Load("Configs/SkillData/12001", AssetManager.TYPERES.ETE_ACTION)!;
        skill.avatarId = 3011;
        var stage = new SceneObject("Stage").Add<DSkillPlayMode>();
        try
        {
            stage.Init(skill);
            for (var i = 0; i < 60; i++)
                Loop.Frame(.03f);
            stage.Play();
            Loop.Frame(.03f);
            Assert.That(stage.GetSkillID(), Is.EqualTo("12001"));
            Assert.That(stage.IsPlaying, Is.True);
        }
        finally
        {
            stage.UnInit();
            EngineObject.DestroyNow(stage.sceneObject);
            Clock.UseRealTime();
        }
    }
}
