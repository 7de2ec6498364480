using Vela.Client.Core.Protocol;

namespace Vela.Server.Protocol;

/// <summary>
/// Tells of the server's objects, which are of the same classes as the client's mirrors. A client first gets an object
/// whole; after that its changes follow by themselves through <see cref="ObjectChanges"/>.
/// </summary>
public sealed class ObjectMessages(ServerSchema schema)
{
    /// <summary>An object of the scene, an item, or a view with its items: properties first, then the tables.</summary>
    public IReadOnlyList<ServerMessage> Whole(IGameObject obj)
    {
        IEnumerable<IGameObject> items = obj is GameView container ? container.GetObjectList() : [];
        return [First(obj), .. Tables(obj), .. items.SelectMany(Whole)];
    }

    /// <summary>An object as others see it: without what only its player's client is to know.</summary>
    public ServerMessage SeenByOthers(GameSceneObject obj) => AddObject(obj, static name => !ObjectProperties.IsOwn(name));

    ServerMessage First(IGameObject obj) => obj switch
    {
        GameSceneObject added => AddObject(added, static _ => true),
        GameViewObject item => AddItem(item),
        GameView view => CreateView(view),
        _ => throw new ArgumentException($"{obj} cannot be told"),
    };

    /// <summary>The player enters the scene. Its objects come one by one as the player sees them.</summary>
    public IEnumerable<ServerMessage> EntryScene(GameScene scene, ObjectID player)
    {
        var message = new MessageServerEntryScene { PlayerId = player };
        message.PropCount = WriteProperties(message.Data, scene);
        return [message, .. Tables(scene)];
    }

    MessageServerAddObject AddObject(GameSceneObject obj, Func<string, bool> isTold)
    {
        var message = new MessageServerAddObject { ObjID = obj.GetObjId() };
        (message.Post.x, message.Post.y, message.Post.z, message.Post.orient) = (obj.GetPosiX(), obj.GetPosiY(), obj.GetPosiZ(), obj.GetOrient());
        message.Dest = Destination(obj);
        message.PropCount = WriteProperties(message.Data, obj, isTold);
        return message;
    }

    /// <summary>The object goes to its destination.</summary>
    public MessageServerMoving Moving(GameSceneObject obj) => new() { ObjID = obj.GetObjId(), Dest = Destination(obj) };

    static OuterDest Destination(GameSceneObject obj) => new()
    {
        x = obj.GetDestX(), y = obj.GetDestY(), z = obj.GetDestZZ(), orient = obj.GetDestOrient(),
        MoveSpeed = obj.GetMoveSpeed(), RotateSpeed = obj.GetRotateSpeed(), JumpSpeed = obj.GetJumpSpeed(), Gravity = obj.GetGravity(),
        Mode = obj.GetMode(),
    };

    MessageServerCreateView CreateView(GameView view)
    {
        var message = new MessageServerCreateView { ViewId = uint.Parse(view.GetIdent()), Capacity = view.GetCapacity() };
        message.PropCount = WriteProperties(message.Data, view);
        return message;
    }

    MessageServerViewAddObject AddItem(GameViewObject item)
    {
        var message = new MessageServerViewAddObject { ViewId = (uint)item.GetOwner(), ObjId = int.Parse(item.GetIdent()) };
        message.PropCount = WriteProperties(message.Data, item);
        return message;
    }

    public ServerMessage Property(IGameObject obj, string name)
    {
        var (flag, id) = Address(obj);
        var message = new MessageServerObjectProperty { IsView = flag, ObjId = id };
        message.Data.WriteInt16(1);
        schema.WriteProperty(message.Data, obj, name);
        return message;
    }

    IEnumerable<ServerMessage> Tables(IGameObject obj) => TablesOf(obj).Select(table => Table(obj, table));

    /// <summary>Those of its tables that clients know.</summary>
    public IEnumerable<GameTable> TablesOf(IGameObject obj)
    {
        var names = ValueList.Get();
        obj.GetTableList(names);
        for (var i = 0; i < names.GetCount(); i++)
        {
            if (names.GetString(i, "") is var name && schema.HasRecord(name))
                yield return obj.GetTable(name)!;
        }
        names.Release();
    }

    public ServerMessage Table(IGameObject obj, GameTable table) =>
        table.GetRowCount() == 0 ? Clear(obj, table) : Rows(obj, table, 0, table.GetRowCount());

    public ServerMessage Rows(IGameObject obj, GameTable table, int first, int count)
    {
        var message = Record(new MessageServerRecordAddRow { RowId = first, Rows = count }, obj, table);
        for (var row = first; row < first + count; row++)
            for (var column = 0; column < table.GetColCount(); column++)
                schema.WriteCell(message.Data, table, row, column);
        return message;
    }

    public ServerMessage DeleteRow(IGameObject obj, GameTable table, int row) =>
        Record(new MessageServerRecordDelRow { RowId = row }, obj, table);

    public ServerMessage Cell(IGameObject obj, GameTable table, int row, int column)
    {
        var message = Record(new MessageServerRecordGrid { Count = 1 }, obj, table);
        message.Data.WriteInt16(row);
        message.Data.WriteInt8(column);
        schema.WriteCell(message.Data, table, row, column);
        return message;
    }

    /// <summary>The table is empty. A client that lacks it makes it.</summary>
    public ServerMessage Clear(IGameObject obj, GameTable table) => Record(new MessageServerRecordClear(), obj, table);

    T Record<T>(T message, IGameObject obj, GameTable table) where T : ServerRecordMessage
    {
        (message.ObjectFlag, message.ObjId) = Address(obj);
        message.Index = schema.RecordPlace(table.GetName());
        return message;
    }

    static (ObjectFlag, ObjectID) Address(IGameObject obj) => obj switch
    {
        GameScene => (ObjectFlag.Scene, ObjectID.zero),
        GameView view => (ObjectFlag.View, new ObjectID(0, uint.Parse(view.GetIdent()))),
        GameViewObject item => (ObjectFlag.ViewItem, new ObjectID((uint)item.GetOwner(), uint.Parse(item.GetIdent()))),
        _ => (ObjectFlag.Object, obj.GetObjId()),
    };

    [ThreadStatic] static StoreArchive? _properties;

    int WriteProperties(StoreArchive ar, IGameObject obj, Func<string, bool>? isTold = null)
    {
        var all = _properties ??= new(1024); // how much it is shows at the end, and then the message takes just that
        all.Seek(0);
        var names = ValueList.Get();
        obj.GetPropList(names);
        var count = 0;
        for (var i = 0; i < names.GetCount(); i++)
        {
            if (names.GetString(i, "") is var name && schema.IsTold(name) && isTold?.Invoke(name) != false)
            {
                schema.WriteProperty(all, obj, name);
                count++;
            }
        }
        names.Release();
        ar.WriteUserDataNoLen(all.GetData().AsSpan(0, all.GetOffset()));
        return count;
    }
}

/// <summary>
/// Listens to an object of the server and says each change as a message. A row is said when it comes,
/// so it should come filled: see <see cref="TableRows.AddRow"/>.
/// </summary>
/// <param name="say">Sends the message to the clients that have the object.</param>
/// <param name="changed">Hears of each change, also of what no client knows.</param>
/// <param name="isHeard">False while no client has the object: then nothing is said.</param>
public sealed class ObjectChanges(ServerSchema schema, Action<IGameObject, ServerMessage> say, Action? changed = null, Func<bool>? isHeard = null) : IGameObjectDataListener
{
    readonly ObjectMessages _messages = new(schema);

    /// <summary>Of these records all rows go, and come again, when a cell has changed.</summary>
    public Predicate<string>? TellsAnew { get; init; }

    public void OnPropAdd(IGameObject obj, string strName, Value value) => OnPropValueChanged(obj, strName, value);

    public void OnPropValueChanged(IGameObject obj, string strName, Value value)
    {
        changed?.Invoke();
        if (schema.IsTold(strName) && isHeard?.Invoke() != false)
            say(obj, _messages.Property(obj, strName));
    }

    public void OnTableAdd(IGameObject obj, GameTable table)
    {
        if (Knows(table))
            say(obj, _messages.Table(obj, table));
    }

    public void OnTableNewRow(IGameObject obj, GameTable table, int nRow)
    {
        if (Knows(table))
            say(obj, _messages.Rows(obj, table, nRow, 1));
    }

    public void OnTableRemovRow(IGameObject obj, GameTable table, int nRow)
    {
        if (Knows(table))
            say(obj, _messages.DeleteRow(obj, table, nRow));
    }

    public void OnTableValueChanged(IGameObject obj, GameTable table, int nRow, int nCol)
    {
        if (!Knows(table))
            return;
        if (TellsAnew?.Invoke(table.GetName()) != true)
        {
            say(obj, _messages.Cell(obj, table, nRow, nCol));
            return;
        }
        say(obj, _messages.Clear(obj, table));
        say(obj, _messages.Table(obj, table));
    }

    public void OnTableClear(IGameObject obj, GameTable table)
    {
        if (Knows(table))
            say(obj, _messages.Clear(obj, table));
    }

    bool Knows(GameTable table)
    {
        changed?.Invoke();
        return schema.HasRecord(table.GetName()) && isHeard?.Invoke() != false;
    }
}

public static class TableRows
{
    /// <summary>Sets those cells of a row that have changed. Each has exactly its column's kind.</summary>
    public static void Update(this GameTable table, int row, Args cells)
    {
        var now = table.GetRow(row)!;
        for (var column = 0; column < cells.Length; column++)
            _ = cells[column] switch
            {
                int value => now.GetInt32(column, 0) != value && table.SetInt(row, column, value),
                long value => now.GetInt64(column, 0) != value && table.SetInt64(row, column, value),
                float value => now.GetFloat(column, 0) != value && table.SetFloat(row, column, value),
                double value => now.GetDouble(column, 0) != value && table.SetDouble(row, column, value),
                string value => now.GetString(column, "") != value && table.SetString(row, column, value),
                WideStr value => now.GetWideStr(column, "") != value.Content && table.SetWideStr(row, column, value.Content),
                var other => throw new ArgumentException($"table {table.GetName()} column {column} cannot hold {other}"),
            };
    }

    /// <summary>Appends a filled row, which listeners hear of once. Each cell has exactly its column's kind.</summary>
    public static int AddRow(this GameTable table, params Args cells)
    {
        var listener = table.Listener;
        table.Listener = null;
        var values = ValueList.Get();
        try
        {
            var row = table.InsertRow(table.GetRowCount());
            for (var column = 0; column < cells.Length; column++)
            {
                if (!values.AddBoxed(cells[column]) || !table.SetValue(row, column, values.GetValue(column)!))
                    throw new ArgumentException($"table {table.GetName()} column {column} cannot hold {cells[column]}");
            }
            listener?.OnTableNewRow(table, row);
            return row;
        }
        finally
        {
            values.Release();
            table.Listener = listener;
        }
    }
}
