using Vela.Skill;

namespace Vela.Client;

public sealed partial class FrameDriver // skills, targets and effects from the start to the end
{
    partial void InitSkills() => Instance.Get<DSkillControl>()!.Init();
    partial void InitEffects()
    {
        Instance.Get<DEffectControl>()!.Init();
        sceneObject.Add<AfterImages>();
    }

    partial void InitLockTarget() => Instance.Get<LockTargetControl>()!.Init();
    partial void UpdateSkills() => Instance.Get<DSkillControl>()!.Update();
}
