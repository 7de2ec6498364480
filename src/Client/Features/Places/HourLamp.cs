using Vela.Client.Core;

namespace Vela.Client;

/// <summary>A lamp by the well: it burns for whoever has come to the end of its chapter.</summary>
public sealed class HourLamp : Script
{
    /// <summary>The last chapter ends with a supper, in the middle of which its lamp begins to burn.</summary>
    const float SecondsToSupper = 15;

    [Authored] public int chapter { get; set; }
    [Authored] public SceneObject? flame { get; set; }

    /// <summary>The task of the story when it last looked; 0 when all is told.</summary>
    int _story = -1;
    double _burnsAt;

    protected override void Frame()
    {
        if (ObjectManager.mRole is not { IsRoleReady: true } role || !flame.IsAlive())
            return;
        if (role.CurMainTask != _story)
            (_burnsAt, _story) = (_story > 0 && role.CurMainTask == 0 ? Clock.Time + SecondsToSupper : Clock.Time, role.CurMainTask); // between two tasks there is none, either
        if (Clock.Time >= _burnsAt && flame.activeSelf != IsToldBy(_story))
            flame.SetActive(!flame.activeSelf);
    }

    bool IsToldBy(int story) => story == 0
        ? TemplateManager.GetTemplateData<MainTaskData>()?.GetAll()?.Any(task => task.ChapterID >= chapter) == true
        : CRoleObject.GetTaskTpl<MainTaskTpl>(story)?.ChapterID > chapter;
}
