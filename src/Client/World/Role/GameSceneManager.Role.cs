/*
 * Hands a scene's view field and starting offsets to the camera, and ends a skill's zoom along
 * with the skill data and effects.
 */
using Vela.Skill;

namespace Vela.Client;

public static partial class GameSceneManager // what the role's camera and skills do when scenes change
{
    static partial void SetView(float viewField, SceneTpl? row)
    {
        var view = Instance.Get<FirstPersonCameraControl>()!;
        view.ViewField = viewField;
        // Only stored here; the camera stands by them when it is next placed.
        if (row is not null)
            (view.offsetPos, view.offsetRot) = (TemplateUtilTools.ParseVector3(row.offsetPos), TemplateUtilTools.ParseVector3(row.offsetRot));
    }

    static partial void ClearSkills()
    {
        if (Instance.Get<FirstPersonCameraControl>() is { } view)
            view.mbInterruption = true;
        Instance.Get<DSkillControl>()?.ClearSkillData();
        Instance.Get<DEffectControl>()?.Clear();
    }
}
