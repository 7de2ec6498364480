using static Vela.Client.TaskType;

namespace Vela.Client;

public partial class CRoleObject // what a task has for the player's own hands
{
    const string ThingTimer = "ThingOfTask";
    const int InTheAir = 2;
    const float ThingInSight = 18, FarthestThing = 60;

    /// <summary>Who is to run into something, once he is in sight: one has to see him come.</summary>
    internal CNpcObject? Awaited { get; private set; }

    /// <summary>Something of the task is in sight: from here on each press leads to the nearest that can be taken or has to be beaten first, and no farther.</summary>
    bool GoForThing(int task)
    {
        const float before = 4;
        if (FindThing(task, IsInFly ? FarthestThing : ThingInSight) is not { } thing)
            return false;
        ShowThings(task);
        _goesOn = null;
        if (!GoForThing(thing, () => _goesOn = (task, Position)))
            AutoMove(GameSceneManager.sceneID.ToString(), thing.Position.X, thing.Position.Y, thing.Position.Z, before, () =>
            {
                FlyOff(null);
                Instance.Get<LockTargetControl>()!.ChooseBoss(this);
            }, before, AutoMoveMode.FOOT);
        return true;
    }

    /// <summary>It has come to one thing of a task, there: as long as it stands there, it goes on to the next.</summary>
    (int Task, Vector3 From)? _goesOn;

    void GoOn(int task)
    {
        const float same = 1.5f;
        if (_goesOn is not { } last || last.Task != task || IsInFly)
            return;
        _goesOn = null;
        if (!IsInFight && !IsInTalk && mRoleControl.Alive() is { IsPushed: false, IsAutoMove: false } && MathUtils.Distance2D(Position, last.From) < same)
            GoForThing(task);
    }

    /// <summary>Goes to the very place of something that one has by touching it. False for anybody else.</summary>
    /// <param name="there">Called when it has come there on foot.</param>
    bool GoForThing(CGameObject other, Action? there = null)
    {
        if (other is not CNpcObject { mNpcInfo.ID: var kind } || TemplateManager.GetTemplateData<TaskThingData>()?.ToTouch(kind) is not { } thing)
            return false;
        if (!CheckRoleJoyControl() || thing.Way == InTheAir && !IsInFly) // one takes off oneself
            return true;
        TakeOver();
        AIStop();
        var (place, scene) = (other.Position, GameSceneManager.sceneID.ToString());
        if (!IsInFly)
            FindPath(scene, place.X, place.Y, place.Z, 0, there, AutoMoveType.Move);
        else
            FindPath(scene, place.X, thing.Way == InTheAir ? Position.Y : place.Y, place.Z, 0, thing.Way == InTheAir ? null : () => FlyOff(null), AutoMoveType.Fly);
        return true;
    }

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
            Awaited = null;
            return;
        }
        Awaited = FindThing(task, ThingInSight, isAwaited: true);
        GoOn(task);
        if (!IsInFight && FindThing(task, FarthestThing) is { mVisualTrans: { } place })
            DirectionArrowForWorld.SetTarget(DirectionArrowForWorld.ArrowTargetType.Transform, DirectionArrowForWorld.ArrowDirType.WithoutY, [place]);
        else
            HideRoleArrow();
    }

    /// <summary>It has flown to where something of a task is for its hands, and has landed there.</summary>
    internal bool IsBesideThing(int task)
    {
        const int there = 3;
        const float near = 12, sameGround = 3;
        return !IsInFly && TemplateManager.GetTemplateData<TaskThingData>()?.Of(task) is [{ Way: there }, ..] && FindThing(task, near) is { } thing && Math.Abs(thing.Position.Y - Position.Y) < sameGround;
    }

    /// <param name="isAwaited">Somebody who comes by himself, as a bull does; the player is led to where one waits for him.</param>
    CNpcObject? FindThing(int task, float sight, bool isAwaited = false)
    {
        if (TemplateManager.GetTemplateData<TaskThingData>()?.Of(task) is not [_, ..] things)
            return null;
        CNpcObject? nearest = null;
        foreach (var other in ObjectManager.mObjects.Values)
            if (other is CNpcObject { IsDead: false, mNpcInfo.ID: var kind } npc && MathUtils.Distance2D(npc.Position, Position) is var away && away < sight)
                foreach (var thing in things)
                    if (thing.Npc == kind && thing.IsExtra == 0 && (thing.Touch == 0 && !CNpcObject.bCanAttack(npc)) == isAwaited)
                        (nearest, sight) = (npc, away);
        return nearest;
    }
}
