namespace Vela.Client;

/// <summary>Something that lies in the world from one task of the story until the end of another.</summary>
public sealed class StoryThing : Script
{
    int _story = -1;

    [Authored] public int from { get; set; }
    /// <summary>The last task that sees it; 0 when it stays.</summary>
    [Authored] public int last { get; set; }
    [Authored] public SceneObject? thing { get; set; }

    protected override void Frame()
    {
        if (ObjectManager.mRole is not { IsRoleReady: true } role || role.CurMainTask == _story || _story >= 0 && role.CurMainTask == 0) // there is none between two tasks
            return;
        _story = role.CurMainTask;
        var step = _story == 0 ? int.MaxValue : _story; // all is told
        thing.Alive()?.SetActive(step >= from && (last == 0 || step <= last));
    }
}
