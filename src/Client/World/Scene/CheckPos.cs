namespace Vela.Client;

public enum CheckPosType { None, Task, Npc, Other }

/// <summary>The role has come near a place, or gone from it: <see cref="CheckPos.isEnter"/> says which.</summary>
public delegate void OnCheckPosFunction(CheckPos check);

/// <summary>A place that tells when the role comes near it. It counts once the <see cref="CheckPosManager"/> has it.</summary>
public sealed class CheckPos
{
    /// <summary>-1 where it belongs to none.</summary>
    public int taskId { get; }
    /// <summary>How near is near.</summary>
    public float distance { get; }
    public Vector3 targetPos { get; }
    public int sceneId { get; }
    public OnCheckPosFunction? callFunction { get; }
    /// <summary>What whoever made it keeps with it.</summary>
    public Args? objects { get; }
    public int npcID { get; }
    public bool isEnter { get; private set; }
    /// <summary>The button that comes up near an NPC.</summary>
    public string? btnName { get; }
    /// <summary>Empty where all NPCs of a kind share one.</summary>
    public string NPCstrID { get; } = "";
    public bool bCheckY { get; }
    public CheckPosType type { get; }

    /// <summary>Something to do for a task.</summary>
    public CheckPos(int taskId, Vector3 targetPos, int sceneId, OnCheckPosFunction? callFunction, float distance, Args? objects)
    {
        (type, this.taskId, this.targetPos, this.sceneId, this.callFunction, this.distance, this.objects) = (CheckPosType.Task, taskId, targetPos, sceneId, callFunction, distance, objects);
        Begin();
    }

    /// <summary>An NPC with a function.</summary>
    public CheckPos(Vector3 targetPos, int npcID, OnCheckPosFunction? callFunction, string btnName, string NPCstrID, int sceneId, float distance, bool bCheckY, Args? objects)
    {
        (type, taskId, this.targetPos, this.sceneId, this.callFunction, this.distance, this.objects) = (CheckPosType.Npc, -1, targetPos, sceneId, callFunction, distance, objects);
        (this.npcID, this.btnName, this.NPCstrID, this.bCheckY) = (npcID, btnName, NPCstrID, true);
        Begin();
    }

    /// <summary>Anything else in this scene.</summary>
    public CheckPos(Vector3 targetPos, OnCheckPosFunction? callFunction, float distance, Args? objects)
    {
        (type, taskId, this.targetPos, sceneId, this.callFunction, this.distance, this.objects) = (CheckPosType.Other, -1, targetPos, GameSceneManager.sceneID, callFunction, distance, objects);
        Begin();
    }

    /// <summary>The role may be there already. Before its screen is there nothing can show it: then the first look afterwards counts.</summary>
    void Begin()
    {
        if (ObjectManager.mRole is not { IsRoleReady: true } role || sceneId != GameSceneManager.sceneID || CheckPosManager.IsLoadingShown || !MathUtils.Distance2DLessEqual(role.Position, targetPos, distance))
            return;
        isEnter = true;
        callFunction?.Invoke(this);
    }

    internal void Leave()
    {
        isEnter = false;
        callFunction?.Invoke(this);
    }

    /// <summary>Looks where the role is now.</summary>
    internal void Look(Vector3 role, bool isLoading)
    {
        var isNear = Vector3.DistanceSquared(role, targetPos) <= distance * distance;
        if (isNear == isEnter || callFunction is null)
            return;
        isEnter = isNear && !isLoading;
        callFunction(this);
    }
}
