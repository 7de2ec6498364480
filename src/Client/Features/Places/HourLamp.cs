using Vela.Client.Core;

namespace Vela.Client;

/// <summary>A lamp by the well: it burns for whoever has come to the end of its chapter.</summary>
public sealed class HourLamp : Script
{
    [Authored] public int chapter { get; set; }
    [Authored] public SceneObject? flame { get; set; }

    /// <summary>The task of the story when it last looked.</summary>
    int Story
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            flame.Alive()?.SetActive(value == 0 || CRoleObject.GetTaskTpl<MainTaskTpl>(value)?.ChapterID > chapter);
        }
    } = -1;

    protected override void Frame()
    {
        if (ObjectManager.mRole is { IsRoleReady: true } role)
            Story = role.CurMainTask;
    }
}
