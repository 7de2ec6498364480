namespace Vela.Client;

public enum GameObjectUnitType { None, Static, Dynamic, SpecStatic }

/// <summary>Something that stands or moves in a scene. The scene shows it when the eye comes near and hides it when far.</summary>
public partial class GameObjectUnit(int createID)
{
    const float TooNearToTurn = .3f;

    /// <summary>The root is there.</summary>
    public Action? createInsListener { get; set; }
    /// <summary>The unit is about to go.</summary>
    public Action? destroyInsListener { get; set; }
    /// <summary>It comes into view, or leaves it.</summary>
    public Action<bool>? activeListener { get; set; }
    public delegate bool ActiveJudge();
    /// <summary>Whether it may come into view.</summary>
    public ActiveJudge? activeJudgeListener { get; set; }
    /// <summary>It is in view: whoever owns it may give it a model. Called now and then.</summary>
    public Action? createFbxListene { get; set; }
    public Action? destroyFbxListene { get; set; }

    public int createID { get; set; } = createID;
    public GameObjectUnitType unitType { get; protected set; }
    public int type { get; set; }
    public bool isStatic { get; set; } = true;
    /// <summary>None once the unit is destroyed.</summary>
    public GameScene? scene { get; set; }

    /// <summary>The asset of its root.</summary>
    public string prePath { get; set; } = "";
    /// <summary>Its root in the scene; none before it was first near.</summary>
    public SceneObject? ins { get; set; }
    /// <summary>The model below the root.</summary>
    public SceneObject? fbx { get; set; }

    public Vector3 position { get; set; }
    public Quaternion rotation { get; set; } = Quaternion.Identity;
    public Vector3 localScale { get; set; } = Vector3.One;
    /// <summary>Distances of things that stand still count from here.</summary>
    public Vector3 center { get; set; }
    public float radius { get; set; } = .5f;

    public bool visible { get; protected set; }
    /// <summary>The scene knows it.</summary>
    public bool active { get; set; }
    public bool destroyed { get; set; }
    /// <summary>It goes with one of the next frames.</summary>
    public bool willRemoved { get; set; }

    /// <summary>Nearer than this it is shown, and hidden farther than <see cref="far"/>.</summary>
    public float near { get; set; }
    public float far { get; set; }
    /// <summary>From the eye, along the ground.</summary>
    public float viewDistance { get; set; }

    /// <summary>It stands in the way of others.</summary>
    public bool isCollider { get; set; }
    public Bounds collisionBound { get; private set; }
    /// <summary>Cells of the nav grid that it blocks: column, row and surface.</summary>
    public List<Vector3>? grids { get; set; }

    /// <summary>How wide it blocks the way.</summary>
    public int collisionSize
    {
        get;
        set
        {
            field = value;
            var half = new Vector3(value, value, 1) / 2;
            collisionBound = new(position - half, position + half);
        }
    } = 1;

    // What the entity says of itself.
    public bool noNeedShadowNPC { get; set; }
    public bool noFbxNPC { get; set; }
    public bool taskNPC { get; set; }

    public virtual void Update()
    {
        var half = collisionBound.Size / 2;
        collisionBound = new(position - half, position + half);
    }

    public virtual void InitData() { }
    public virtual void Visible() => visible = true;
    public virtual void Invisible() => visible = false;

    public virtual void Destroy()
    {
        try
        {
            destroyInsListener?.Invoke();
        }
        catch (Exception e)
        {
            LogHelper.Error("监听创建单位函数中出错!" + e.Message);
        }
        scene?.UpdateCollisionForDynamic(this, false);
        DestroyIns();
        LeaveTiles();
        (active, visible, destroyed) = (false, false, true);
        (grids, ins, fbx, scene, prePath) = (null, null, null, null, "");
        (destroyInsListener, activeListener, activeJudgeListener, createInsListener, createFbxListene, destroyFbxListene) = (null, null, null, null, null, null);
        (noFbxNPC, taskNPC, noNeedShadowNPC, isCollider) = (false, false, false, false);
    }

    /// <summary>While the scene is edited, its name tells what it is.</summary>
    public void Renamme() => ins.Alive()?.name = GameScene.isPlaying ? "Unit_" + createID : $"{prePath.Split('/')[^1]}_Unit_{createID}";

    /// <summary>Turns to a point, keeping upright.</summary>
    public void LookAt(Vector3 target)
    {
        if (ins.Alive()?.transform is not { } root || Vector3.Distance(root.position, target) < TooNearToTurn)
            return;
        root.LookAt(target with { Y = root.position.Y });
        rotation = root.rotation;
    }
}
