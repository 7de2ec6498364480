namespace Vela.Client;

/// <summary>A thing in a scene that is only there for whoever has done a task, told or not, or until he has told of another one.</summary>
public sealed class AfterTask : Script
{
    const float SecondsBetweenLooks = 1;

    float _nextLook;

    [Authored] public int task { get; set; }
    [Authored] public int until { get; set; }
    [Authored] public SceneObject? thing { get; set; }

    protected override void Frame()
    {
        if (Clock.Time < _nextLook || ObjectManager.mRole is not { IsRoleReady: true } role)
            return;
        _nextLook = Clock.Time + SecondsBetweenLooks;
        var done = role.taskCompleteRecordData;
        thing.Alive()?.SetActive((task == 0 || done.CheckTaskComplete(task) || role.CheckTaskStage(task)) && (until == 0 || !done.CheckTaskComplete(until)));
    }
}
