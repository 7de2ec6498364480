using static Vela.Client.TaskType;

namespace Vela.Client;

public partial class CRoleObject // what a task has for the player's own hands
{
    const string ThingTimer = "ThingOfTask";
    const float ThingInSight = 18, FarthestThing = 60;

    /// <summary>Something of the task is in sight: from here on the player goes by hand.</summary>
    bool SeesThing(int task) => FindThing(task, ThingInSight) is not null;

    /// <summary>Of a task that leaves the rest to the player the arrow at the role's feet shows the nearest thing, until all is done.</summary>
    void ShowThings(int task)
    {
        if (TemplateManager.GetTemplateData<TaskThingData>()?.Of(task) is not [_, ..])
            return;
        TimerManager.AddTimerRepeat(ThingTimer, 1, _ => PointToThing(task)); // they may come a moment later
        PointToThing(task);
    }

    void PointToThing(int task)
    {
        if (this != ObjectManager.mRole || taskRecordData.GetTaskById(task) is not { TaskStatus: TaskStatus.TASK_STATUS_DOING } row || !row.Values.IsValid())
        {
            TimerManager.Destroy(ThingTimer);
            HideRoleArrow();
        }
        else if (!IsInFight && FindThing(task, FarthestThing) is { mVisualTrans: { } place })
            DirectionArrowForWorld.SetTarget(DirectionArrowForWorld.ArrowTargetType.Transform, DirectionArrowForWorld.ArrowDirType.WithoutY, [place]);
        else
            HideRoleArrow();
    }

    CNpcObject? FindThing(int task, float sight)
    {
        if (TemplateManager.GetTemplateData<TaskThingData>()?.Of(task) is not [_, ..] things)
            return null;
        CNpcObject? nearest = null;
        foreach (var other in ObjectManager.mObjects.Values)
            if (other is CNpcObject { IsDead: false, mNpcInfo.ID: var kind } npc && MathUtils.Distance2D(npc.Position, Position) is var away && away < sight)
                foreach (var thing in things)
                    if (thing.Npc == kind && thing.IsExtra == 0 && (thing.Touch > 0 || CNpcObject.bCanAttack(npc))) // a bull is awaited where the task leads
                        (nearest, sight) = (npc, away);
        return nearest;
    }
}
