namespace Vela.Server;

/// <summary>
/// Whoever lives in a scene: a player or an NPC. What clients know of it are the properties of its <see cref="Object"/>;
/// a change of one goes out by itself.
/// </summary>
public abstract partial class Actor : IGameObjectDataListener
{
    // How clients tell objects of a scene apart.
    protected const int PlayerType = 2, NpcType = 4;

    readonly ObjectChanges _toAll;

    protected Actor(World world)
    {
        World = world;
        _toAll = new ObjectChanges(world.Schema, (_, message) => Room?.Tell(message, about: this), isHeard: () => Room is not null);
        Object.SetObjId(world.NewId());
        Object.SetIdent(Id.ToString());
        Object.SetDataListener(this);
    }

    public World World { get; }
    /// <summary>The scene that it is in; none before it enters and after it has left.</summary>
    public Room? Room { get; internal set; }
    public GameSceneObject Object { get; } = new();
    public ObjectID Id => Object.GetObjId();

    public string Name => Object.Text("Name");
    public int Level => Object.Int("Level");
    public long HP => Object.Long("HP");
    public long MaxHP => Object.Long("MaxHP");
    public bool IsDead => Object.Int("Dead") == 1;

    /// <summary>It has more health or less from now on, and is as well as before.</summary>
    private protected void SetMaxHP(long most)
    {
        var (health, before) = (HP, MaxHP);
        Object.Set("MaxHP", most);
        Object.Set("HP", before == 0 ? most : (health * most + before - 1) / before); // rounded up: nobody dies of it
    }

    /// <summary>A moment of the scene's time.</summary>
    internal virtual void Tick(float seconds)
    {
        Advance(seconds);
        EndFight();
        PulseBuffs();
    }

    void IGamePropDataListener.OnPropAdd(IGameObject obj, string strName, Value value) => OnProperty(strName, value);
    void IGamePropDataListener.OnPropValueChanged(IGameObject obj, string strName, Value value) => OnProperty(strName, value);

    protected virtual void OnProperty(string name, Value value) => _toAll.OnPropValueChanged(Object, name, value);
}
