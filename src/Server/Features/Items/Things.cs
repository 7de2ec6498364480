namespace Vela.Server;

/// <summary>A kind of things with a table of its own. Features declare theirs by methods with the mark <see cref="ThingsAttribute"/>.</summary>
public sealed class Things
{
    /// <summary>The row of an id, if it is one of these.</summary>
    public required Func<Tables, string, ItemInfo?> Find { get; init; }
    /// <summary>The container in which they lie. Most kinds lie in the bag.</summary>
    public (int Id, int Size) Home { get; init; } = (Player.BagId, Player.BagSize);
    /// <summary>The container from which they work for the role, for those that are worn or set in.</summary>
    public (int Id, int Size) Place { get; init; }
    /// <summary>Whether the role may put one into this slot of <see cref="Place"/>.</summary>
    public Func<Player, GameViewObject, int, bool> MayWear { get; init; } = static (_, _, _) => true;
    /// <summary>
    /// Gives a new one what all things don't have. Records are made by <see cref="Player.Record(IGameObject, string)"/>; they stay with
    /// the thing wherever it goes.
    /// </summary>
    public Action<Player, IGameObject> Begin { get; init; } = static (_, _) => { };
    /// <summary>Something else is in <see cref="Place"/> now. The role's attributes are reckoned anew by themselves.</summary>
    public Action<Player> Changed { get; init; } = static _ => { };
    /// <summary>One found no room at home and went into the storage.</summary>
    public Action<Player> Full { get; init; } = static _ => { };

    /// <summary>For a table whose keys are the ids.</summary>
    public static Func<Tables, string, ItemInfo?> Rows<TTable, TRow>() where TTable : TemplateDict<string, TRow>, new() where TRow : ItemInfo, new() =>
        static (tables, id) => tables.Get<TTable>().GetTemplate(id, allowNull: true);
}

public partial class Player // things of all kinds, and how they move
{
    static readonly Things[] Kinds = [.. Marks.Calls<ThingsAttribute, Func<Things>>().Select(static marked => marked.Call())];

    [Things]
    static Things Items() => new() { Find = Things.Rows<ItemData, ItemInfo>() };

    [Entering]
    void PrepareThings()
    {
        foreach (var kind in Kinds)
        {
            GetContainer(kind.Home.Id, kind.Home.Size);
            if (kind.Place.Size > 0)
                GetContainer(kind.Place.Id, kind.Place.Size);
        }
    }

    /// <summary>The item's row, whichever table it stands in.</summary>
    public ItemInfo? Describe(string id)
    {
        foreach (var kind in Kinds)
            if (kind.Find(World.Tables, id) is { } row)
                return row;
        return null;
    }

    Things? KindOf(string id) => Array.Find(Kinds, kind => kind.Find(World.Tables, id) is not null);

    /// <summary>Where things of this id lie: the bag, or one of their own.</summary>
    public Container HomeOf(string id) => KindOf(id) is { } kind ? GetContainer(kind.Home.Id, kind.Home.Size) : Bag;

    /// <summary>A record of one thing, made when there is none.</summary>
    public GameTable Record(IGameObject thing, string name) => thing.GetTable(name) ?? World.Schema.NewTable(thing, name);

    const int NoRoomToPutIt = 630112;

    /// <summary>Moves a thing between its home and where it works: put there, also in exchange, and taken back. False when it can't be.</summary>
    bool Move(int fromId, int fromSlot, int toId, int toSlot)
    {
        if (!_containers.TryGetValue(fromId, out var from) || !_containers.TryGetValue(toId, out var to) || from[fromSlot] is not { } item || KindOf(item.Text("Config")) is not { } kind)
            return false;
        if (fromId == kind.Home.Id && toId == kind.Place.Id && toSlot > 0 && toSlot <= to.Capacity && kind.MayWear(this, item, toSlot))
        {
            var (put, old) = (Container.CopyOf(item), to[toSlot]);
            from.Remove(item);
            if (old is not null)
            {
                var taken = Container.CopyOf(old);
                to.Remove(old);
                from.Add(fromSlot, taken);
            }
            to.Add(toSlot, put);
        }
        else if (fromId == kind.Place.Id && toId == kind.Home.Id)
        {
            if (to.FreeSlot is not (> 0 and var free))
            {
                Notify(NoRoomToPutIt);
                return false;
            }
            var copy = Container.CopyOf(item);
            from.Remove(item);
            to.Add(free, copy);
        }
        else
            return false;
        UpdateAttributes();
        kind.Changed(this);
        return true;
    }
}
