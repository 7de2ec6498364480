using static Vela.Client.TaskType;

namespace Vela.Client;

public partial class CRoleObject // what a task has for the player's own hands
{
    const string ThingTimer = "ThingOfTask";
    const int InTheAir = 2;
    const float ThingInSight = 18, FarthestThing = 60;

    /// <summary>The task whose things it picks up one after the other, until the player moves it; 0 for none.</summary>
    int _collectsFor;
    /// <summary>What it has set off for last, and from where: nobody tries in vain for ever.</summary>
    (CNpcObject? Thing, Vector3 From) _setOffFor;

    /// <summary>Something of the task is in sight that is had by a touch: it goes to the nearest.</summary>
    bool GoForThing(int task)
    {
        if (FindNextToTake(task) is not { } thing)
            return false;
        ShowThings(task);
        return GoForThing(thing);
    }

    /// <summary>Goes to the very place of something that one has by touching it. False for anybody else.</summary>
    bool GoForThing(CGameObject other)
    {
        if (other is not CNpcObject { mNpcInfo.ID: var kind } || TemplateManager.GetTemplateData<TaskThingData>()?.ToTouch(kind) is not { } thing)
            return false;
        if (thing.Way == InTheAir && !IsInFly) // one takes off oneself
            return true;
        TakeOver();
        AIStop();
        if (!CheckRoleJoyControl()) // it sets off after its blow
            return true;
        var (place, scene) = (other.Position, GameSceneManager.sceneID.ToString());
        if (!IsInFly)
            FindPath(scene, place.X, place.Y, place.Z, 0, null, AutoMoveType.Move);
        else
            FindPath(scene, place.X, thing.Way == InTheAir ? Position.Y : place.Y, place.Z, 0, thing.Way == InTheAir ? null : () => FlyOff(null), AutoMoveType.Fly);
        return true;
    }

    /// <summary>Of a task that leaves the rest to the player the arrow at the role's feet shows the nearest thing, until all is done.</summary>
    void ShowThings(int task)
    {
        if (TemplateManager.GetTemplateData<TaskThingData>()?.Of(task) is not [_, ..] && !IsToGather(task))
            return;
        const float often = .5f;
        (_collectsFor, _setOffFor) = (task, default);
        TimerManager.AddTimerRepeat(ThingTimer, often, _ => // they may come a moment later
        {
            PointToThing(task);
            if (_collectsFor == task)
                CollectNext(task);
        });
        PointToThing(task);
    }

    /// <summary>The player has other plans.</summary>
    internal void StopCollecting() => _collectsFor = 0;

    static bool IsToGather(int task) => GetTaskTpl<CTaskTpl>(task)?.TaskType == SubType.TASK_RULE_GATHER;

    bool IsNearPlaceOf(int task) =>
        TargetPositionData.GetTpl(GetTargetPosId(task)) is { } place && place.SceneID == GameSceneManager.sceneID && MathUtils.Distance2D(new(place.PosX, 0, place.PosZ), Position) < ThingInSight;

    bool KneelsAgainFor(int task) => IsToGather(task) && GetTaskTpl<CTaskTpl>(task) is { AutoDo: 1 } && IsNearPlaceOf(task) && TaskBell.Of(task) is null;

    CNpcObject? FindNextToTake(int task) =>
        FindThing(task, IsInFly ? FarthestThing : ThingInSight) is { mNpcInfo.ID: var kind } thing && TemplateManager.GetTemplateData<TaskThingData>()?.ToTouch(kind) is not null ? thing : null;

    /// <summary>It stands, and nobody is upon it: it goes for the next thing that is had by a touch, or kneels down again.</summary>
    void CollectNext(int task)
    {
        if (this != ObjectManager.mRole || HangUp)
        {
            StopCollecting();
            return;
        }
        if (IsInFight)
            _setOffFor = default; // that has come between
        var isBusy = IsDead || ShowsCatch || IsAutoMove || !CanMove() || !InAIIdle && !InAIStop; // while it takes off it would try in vain
        var looksOn = UIManager.IsScreenTaken || SequenceControl.IsShowing;
        if (isBusy || looksOn || mDynamicUnit is not { moving: false })
            return;
        if (!IsInFly)
            AIIdle(); // else it wouldn't strike back
        if (MeetsFoe(static foe => foe is CNpcObject { HasJustStruckRole: true })) // beasts in the fights of others let it pass
            return;
        var thing = FindNextToTake(task);
        if (_setOffFor == (thing, Position))
            return;
        if (thing is not null)
            GoForThing(thing);
        else if (KneelsAgainFor(task) && _gathered.Length == 0 && mPlayerMainPanel.Alive() is { bInCatch: false }) // else the server is about to tell how much there is now
            OnGatherTask(GetTaskParams(task, false), GetTaskTpl<CTaskTpl>(task)!);
        else
            return;
        _setOffFor = (thing, Position);
    }

    void PointToThing(int task)
    {
        if (this != ObjectManager.mRole || !IsUnderWay(task))
        {
            TimerManager.Destroy(ThingTimer);
            HideRoleArrow();
            return;
        }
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

    CNpcObject? FindThing(int task, float sight)
    {
        if (TemplateManager.GetTemplateData<TaskThingData>()?.Of(task) is not [_, ..] things)
            return null;
        CNpcObject? nearest = null;
        foreach (var other in ObjectManager.mObjects.Values)
            if (other is CNpcObject { IsDead: false, mNpcInfo.ID: var kind } npc && MathUtils.Distance2D(npc.Position, Position) is var away && away < sight)
                foreach (var thing in things)
                    if (thing.Npc == kind && thing.IsExtra == 0 && (thing.Touch != 0 || CNpcObject.bCanAttack(npc))) // others come by themselves, as a bull does
                        (nearest, sight) = (npc, away);
        return nearest;
    }
}
