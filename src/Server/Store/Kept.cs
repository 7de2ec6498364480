namespace Vela.Server;

/// <summary>
/// Something that a feature keeps: its public properties are stored. Whoever changes one says <see cref="Changed"/>, and needs to know no more of it.
/// The game has one by <see cref="World.Own{T}"/> or many by <see cref="World.Rows{T}"/>, each player one by <see cref="Player.Own{T}"/>.
/// All that has changed is written together, a few seconds later, so a deal is there for both sides or for neither.
/// What a record gets later needs a default: rows of before don't have it.
/// </summary>
public abstract class Kept
{
    /// <summary>Of a row. One that has none gets one.</summary>
    public string Id { get; set; } = "";

    internal Action? Keep { get; set; }

    /// <summary>False for a row that was stored, but makes no sense: it is left out.</summary>
    protected internal virtual bool IsSound => true;

    public void Changed() => Keep?.Invoke();
}

/// <summary>All of a kind that the game keeps, the oldest first.</summary>
public sealed class Rows<T> : IReadOnlyCollection<T> where T : Kept
{
    static readonly string Kind = typeof(T).Name;

    readonly World _world;
    readonly OrderedDictionary<string, T> _byId = [];

    internal Rows(World world)
    {
        _world = world;
        foreach (var (id, text) in world.Store.ReadAll(Kind))
            if (world.Recall<T>(text, Kind, id) is { } row)
            {
                row.Id = id;
                Take(row);
            }
    }

    public int Count => _byId.Count;
    public T? Find(string id) => _byId.GetValueOrDefault(id);
    public IEnumerator<T> GetEnumerator() => _byId.Values.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Add(T row)
    {
        if (row.Id.Length == 0)
            row.Id = $"{_world.Milliseconds:x}-{_world.NewCast():x}";
        Take(row);
        row.Changed();
    }

    void Take(T row)
    {
        _byId.Add(row.Id, row);
        row.Keep = () => _world.Keep(row, () => _world.Store.Put(Kind, row.Id, KeptText.Write(row)));
    }

    /// <summary>False when it isn't there.</summary>
    public bool Remove(T row)
    {
        if (!_byId.Remove(row.Id))
            return false;
        row.Keep = null;
        _world.Keep(row, () => _world.Store.Put(Kind, row.Id, null));
        return true;
    }
}

public sealed partial class World // what lasts
{
    const string LeftOut = "LeftOut";

    readonly Dictionary<Type, object> _rows = [];
    readonly Dictionary<object, Action> _changed = [];

    internal Store Store { get; }

    public Rows<T> Rows<T>() where T : Kept => (Rows<T>)(_rows.TryGetValue(typeof(T), out var rows) ? rows : _rows[typeof(T)] = new Rows<T>(this));

    /// <summary>The only one of its kind, made when there is none.</summary>
    public T Own<T>() where T : Kept, new()
    {
        const string only = "only";
        if (Rows<T>().Find(only) is { } known)
            return known;
        var made = new T { Id = only };
        Rows<T>().Add(made);
        return made;
    }

    /// <summary>Something changed, and is put into the store with all else that did.</summary>
    internal void Keep(object what, Action put) => _changed[what] = put;

    /// <summary>Stores all that has changed since the last time: together, or not at all.</summary>
    internal void Save()
    {
        foreach (var player in Players)
            if (player.HasClient)
                player.Remember();
        while (_changed.Count > 0) // one may bring another
        {
            Action[] puts = [.. _changed.Values];
            _changed.Clear();
            foreach (var put in puts)
                Safely(put);
        }
        Store.Commit();
    }

    /// <summary>Nothing for a text that makes no sense.</summary>
    internal T? Recall<T>(byte[] text, string kind, string id) where T : Kept
    {
        var leftOut = new List<string>();
        var read = KeptText.Read<T>(text, leftOut);
        if (leftOut.Count > 0)
            Miss(text, kind, id, leftOut);
        return read;
    }

    /// <summary>Some of what was stored can't be used. It is kept aside, for whoever may mend it.</summary>
    internal void Miss(byte[] text, string kind, string id, IEnumerable<string> leftOut)
    {
        LogHelper.Error($"[Server] {kind} {id}: left out what makes no sense: {string.Join(", ", leftOut)}");
        Store.Put(LeftOut, $"{kind} {id}", text);
    }
}

public partial class Player
{
    readonly Dictionary<string, Kept> _own = [];
    readonly Dictionary<string, byte[]> _ownTexts = []; // of those that nobody has asked for

    /// <summary>What a feature keeps for the player, made when there is none.</summary>
    public T Own<T>() where T : Kept, new()
    {
        var kind = typeof(T).Name;
        if (_own.TryGetValue(kind, out var known))
            return (T)known;
        var own = _ownTexts.Remove(kind, out var text) && World.Recall<T>(text, kind, Name) is { } stored ? stored : new T();
        own.Keep = () => Profile.Changed(this, things: true);
        _own[kind] = own;
        return own;
    }

    /// <summary>All that features keep for it, as texts by kind.</summary>
    internal IEnumerable<(string Kind, byte[] Text)> OwnTexts
    {
        get => _own.Select(static own => (own.Key, KeptText.Write(own.Value))).Concat(_ownTexts.Select(static own => (own.Key, own.Value)));
        set
        {
            foreach (var (kind, text) in value)
                _ownTexts[kind] = text;
        }
    }
}
