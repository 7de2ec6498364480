using Vela.Client.Core.Protocol;

namespace Vela.Server;

/// <summary>Something of a player that holds things in slots, which the player's client mirrors: bag, worn equipment, skills.</summary>
public sealed class Container
{
    readonly Player _owner;

    internal Container(Player owner, int id, int capacity)
    {
        _owner = owner;
        Id = id;
        View.SetIdent(id.ToString());
        View.SetCapacity(capacity);
        View.Set("Capacity", capacity);
        Locked = 0;
        View.SetDataListener(owner.OwnChanges);
    }

    public int Id { get; }
    public GameView View { get; } = new();
    public int Capacity => View.GetCapacity();

    /// <summary>Slots at the end that can't be used yet.</summary>
    public int Locked
    {
        get => View.Int("LockedSize");
        set => View.Set("LockedSize", value);
    }

    /// <summary>By slot.</summary>
    public IEnumerable<GameViewObject> Items => View.GetObjectList().Cast<GameViewObject>().OrderBy(SlotOf);

    /// <summary>The first slot without anything, counted from 1; 0 when all are taken.</summary>
    public int FreeSlot => Enumerable.Range(1, Capacity - Locked).FirstOrDefault(slot => this[slot] is null);

    /// <summary>How many can still be filled.</summary>
    public int FreeSlots => Capacity - Locked - Items.Count();

    public GameViewObject? this[int slot] => (GameViewObject?)View.GetObject(slot.ToString());

    public static int SlotOf(IGameObject item) => int.Parse(item.GetIdent());

    /// <summary>Puts a thing into a free slot, with all its properties.</summary>
    public GameViewObject Add(int slot, Action<GameViewObject> fill)
    {
        var item = new GameViewObject();
        item.SetOwner(Id);
        fill(item);
        if (this[slot] is not null || !View.AddObject(slot.ToString(), item))
            throw new InvalidOperationException($"container {Id} has no room at {slot}");
        _owner.ThingsChanged();
        if (_owner.IsHeard)
            foreach (var message in _owner.World.Messages.Whole(item))
                _owner.Send(message);
        item.SetDataListener(_owner.OwnChanges);
        return item;
    }

    /// <summary>Fills another thing with what this one has now, records too, to <see cref="Add"/> it elsewhere.</summary>
    public static Action<GameViewObject> CopyOf(GameViewObject item)
    {
        var names = ValueList.Get();
        item.GetPropList(names);
        var properties = new List<(string, Value)>();
        for (var i = 0; i < names.GetCount(); i++)
            properties.Add((names.GetString(i, ""), item.QueryProp(names.GetString(i, ""))!.Clone()));
        names.Clear();
        item.GetTableList(names);
        var records = Enumerable.Range(0, names.GetCount()).Select(i => Copy(item.GetTable(names.GetString(i, ""))!)).ToArray();
        names.Release();
        return copy =>
        {
            foreach (var (name, value) in properties)
                copy.SetProp(name, value);
            foreach (var record in records)
                copy.AddTable(record.GetName(), Copy(record)); // it may fill several
        };
    }

    static GameTable Copy(GameTable record)
    {
        var copy = new GameTable(record.GetColCount());
        copy.SetName(record.GetName());
        for (var column = 0; column < record.GetColCount(); column++)
            copy.SetColType(column, record.GetColType(column));
        for (var row = 0; row < record.GetRowCount(); row++)
        {
            copy.InsertRow(row);
            for (var column = 0; column < record.GetColCount(); column++)
                copy.SetValue(row, column, record.GetRow(row)!.GetValue(column)!);
        }
        return copy;
    }

    public void Remove(GameViewObject item)
    {
        var slot = SlotOf(item);
        _owner.ThingsChanged();
        _owner.Send(new MessageServerViewRemoveObject { ViewId = (uint)Id, ObjId = slot });
        item.SetDataListener(null);
        View.RemoveObject(item.GetIdent());
    }
}
