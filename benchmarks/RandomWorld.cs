/*
 * Builds a scene and two views from a seeded random generator and changes them step by step,
 * saying each change as a server message. Changes of properties and tables are said by the
 * ObjectChanges listener that Equip attaches, while arrivals, removals, moves and swaps are said
 * by the methods that make them. Enter gives the whole state to a client that comes later.
 * ToString and the static Describe write a server's and a client's world in the same form, so the
 * two can be compared as strings. The order of random draws is part of the result: one draw more
 * or less changes what follows for a seed.
 */
using System.Globalization;
using System.Text;
using Vela.Client.Core;
using Vela.Client.Core.Protocol;
using Vela.Server.Protocol;
using GameScene = Vela.Client.Core.GameScene;

namespace Vela.Bench;

/// <summary>
/// A server's small world that changes at random, alike for the same seed. Each change is said as a message,
/// and a client that heard all of them has the same world.
/// </summary>
sealed class RandomWorld
{
    /// <summary>
    /// Serial 1 is the player's own: _lastSerial starts at 1 and NextId raises it first, so other
    /// objects get 2 and up.
    /// </summary>
    public static readonly ObjectID Player = new(1, 1);

    static readonly (string Name, OuterDataType Type)[] Properties =
    [
        ("Type", OuterDataType.OUTER_TYPE_BYTE), ("Level", OuterDataType.OUTER_TYPE_WORD), ("Camp", OuterDataType.OUTER_TYPE_DWORD),
        ("HP", OuterDataType.OUTER_TYPE_QWORD), ("Speed", OuterDataType.OUTER_TYPE_FLOAT), ("Exp", OuterDataType.OUTER_TYPE_DOUBLE),
        ("ConfigID", OuterDataType.OUTER_TYPE_STRING), ("Name", OuterDataType.OUTER_TYPE_WIDESTR), ("Target", OuterDataType.OUTER_TYPE_OBJECT),
    ];

    readonly Random _random;
    readonly ObjectMessages _messages;
    readonly ObjectChanges _changes;
    readonly Action<ServerMessage> _say;
    readonly bool _hasTexts;
    readonly GameScene _scene = new();
    readonly GameView[] _views;
    uint _lastSerial = 1;

    /// <param name="hasTexts">Texts make garbage where they are read.</param>
    public RandomWorld(int seed, Action<ServerMessage> say, bool hasTexts = true)
    {
        _random = new Random(seed);
        _hasTexts = hasTexts;
        _say = say;
        // Properties and records are declared before the message builders get the schema, and
        // before Equip makes tables from it.
        foreach (var (name, type) in Properties)
            Schema.AddProperty(name, type);
        // AddRow passes its values in the order of these columns, so a change here needs one
        // there.
        Schema.AddRecord("Skills", OuterDataType.OUTER_TYPE_DWORD, OuterDataType.OUTER_TYPE_QWORD, OuterDataType.OUTER_TYPE_OBJECT);
        Schema.AddRecord("Tasks", OuterDataType.OUTER_TYPE_BYTE, hasTexts ? OuterDataType.OUTER_TYPE_WIDESTR : OuterDataType.OUTER_TYPE_FLOAT);
        _messages = new ObjectMessages(Schema);
        _changes = new ObjectChanges(Schema, (_, message) => say(message));

        // The scene and the views are filled in silence and not told here; a client learns of them
        // from Enter.
        Equip(_scene);
        _views = [.. new[] { "17", "7" }.Select(id =>
        {
            var view = new GameView();
            view.SetIdent(id);
            Equip(view);
            return view;
        })];
        AddObject(Player);
        for (var i = 0; i < 20; i++)
            AddObject(NextId());
        // Slots 0, 2, 4 and 6 go to view 17, and 1, 3, 5 and 7 to view 7.
        for (var slot = 0; slot < 8; slot++)
            AddItem(_views[slot % 2], slot);
    }

    public ServerSchema Schema { get; } = new();

    /// <summary>All that a client hears when it comes into this world, after the schema.</summary>
    public IReadOnlyList<ServerMessage> Enter() =>
        [.. _messages.EntryScene(_scene, Player), .. _scene.GetObjectList().SelectMany(_messages.Whole), .. _views.SelectMany(_messages.Whole)];

    public void Change()
    {
        // Of twelve equal chances one adds an object, one removes one, one changes a view, two
        // move, three change a table and four set a property.
        switch (_random.Next(12))
        {
            case 0: AddObject(NextId()); break;
            // The player is never removed. If the draw hits it, the guard fails and the default
            // case sets a property instead.
            case 1 when Some(_scene) is { } leaving && leaving.GetObjId() != Player:
                _scene.RemoveObject(leaving.GetIdent());
                _say(new MessageServerRemoveObject { ObjID = leaving.GetObjId() });
                break;
            case 2: ChangeView(_views[_random.Next(_views.Length)]); break;
            // The scene cannot be empty, since the player stays in it, so Some gives an object
            // here.
            case 3 or 4: Move((GameSceneObject)Some(_scene)!); break;
            case 5 or 6 or 7: ChangeTable(Anything()); break;
            default: SetProperty(Anything(), _random.Next(Properties.Length)); break;
        }
    }

    /// <summary>A change after which the world has as many objects and rows as before, so that a client can hear it again and again.</summary>
    public void ChangeInPlace()
    {
        var obj = (GameSceneObject)Some(_scene)!;
        switch (_random.Next(8))
        {
            case 0 or 1 or 2:
                SetProperty(obj, _random.Next(Properties.Length));
                break;
            case 3 or 4 or 5:
                Move(obj);
                break;
            default:
                // The added row makes sure that row 0 exists for SetInt, and deleting the last row
                // restores the count. A table with 2 rows goes to 3 and back to 2, an empty one to
                // 1 and back to 0.
                var table = obj.GetTable("Skills") ?? Schema.NewTable(obj, "Skills");
                AddRow(table);
                table.SetInt(0, 0, _random.Next());
                table.DeleteRow(table.GetRowCount() - 1);
                break;
        }
    }

    /// <summary>
    /// The random half may repeat, but the rising serial keeps the ids apart.
    /// </summary>
    ObjectID NextId() => new((uint)_random.Next(), ++_lastSerial);

    /// <summary>
    /// Half of the draws give an object of the scene, a sixth the scene itself, a sixth a view and
    /// a sixth an item, or the scene if the view drawn is empty.
    /// </summary>
    IGameObject Anything() => _random.Next(6) switch
    {
        0 => _scene,
        1 => _views[_random.Next(_views.Length)],
        2 => Some(_views[_random.Next(_views.Length)]) ?? _scene,
        _ => Some(_scene)!,
    };

    /// <summary>
    /// Null for an empty container, and then no random number is drawn either.
    /// </summary>
    IGameObject? Some(GameObjectContainer container) =>
        container.GetObjectList() is { Count: > 0 } all ? all[_random.Next(all.Count)] : null;

    void AddObject(ObjectID id)
    {
        // The object is complete before Tell describes it, so its message holds the place,
        // properties and rows, and the listener has only later changes to say.
        var added = new GameSceneObject();
        added.SetObjId(id);
        added.SetLocation(Number(), Number(), Number(), Number());
        Equip(added);
        _scene.AddObject(id.ToString(), added);
        Tell(added);
    }

    void AddItem(GameView view, int slot)
    {
        var item = new GameViewObject();
        item.SetOwner(int.Parse(view.GetIdent()));
        // Nothing is changed or said if the slot is taken. The views thus keep the item that they
        // have.
        if (!view.FindObject(slot.ToString()) && view.AddObject(slot.ToString(), item))
        {
            Equip(item);
            Tell(item);
        }
    }

    void Tell(IGameObject obj)
    {
        foreach (var message in _messages.Whole(obj))
            _say(message);
    }

    /// <summary>Gives a new object what it has from the start, and then listens to it.</summary>
    void Equip(LGameObject obj)
    {
        // Without a listener the start values are not said one by one; they go out together in the
        // messages of Whole. The listener must come back last, or later changes would stay
        // unheard.
        obj.SetDataListener(null);
        for (var i = 0; i < Properties.Length; i++)
            SetProperty(obj, i);
        // Each record gets 0 to 3 rows. Its table is made along with the first row, so a draw of 0
        // leaves a new object without that table, and later code has to allow for null.
        foreach (var record in new[] { "Skills", "Tasks" })
            for (var i = _random.Next(4); i > 0; i--)
                AddRow(obj.GetTable(record) ?? Schema.NewTable(obj, record));
        obj.SetDataListener(_changes);
    }

    void SetProperty(IGameObject obj, int index)
    {
        var name = Properties[index].Name;
        // Values stay within the outer type: a byte gets 0 to 255, a word -32768 to 32766, as the
        // upper bound is exclusive. In a world without texts, ConfigID and Name match no case and
        // are left unset.
        switch (Properties[index].Type)
        {
            case OuterDataType.OUTER_TYPE_BYTE: obj.SetPropInt(name, _random.Next(256)); break;
            case OuterDataType.OUTER_TYPE_WORD: obj.SetPropInt(name, _random.Next(short.MinValue, short.MaxValue)); break;
            case OuterDataType.OUTER_TYPE_DWORD: obj.SetPropInt(name, _random.Next()); break;
            case OuterDataType.OUTER_TYPE_QWORD: obj.SetPropInt64(name, _random.NextInt64()); break;
            case OuterDataType.OUTER_TYPE_FLOAT: obj.SetPropFloat(name, Number()); break;
            case OuterDataType.OUTER_TYPE_DOUBLE: obj.SetPropDouble(name, _random.NextDouble()); break;
            case OuterDataType.OUTER_TYPE_STRING when _hasTexts: obj.SetPropString(name, Text()); break;
            case OuterDataType.OUTER_TYPE_WIDESTR when _hasTexts: obj.SetPropWideStr(name, Text()); break;
            case OuterDataType.OUTER_TYPE_OBJECT: obj.SetPropObject(name, new ObjectID((uint)_random.Next(), 0xEEEE)); break;
        }
    }

    void ChangeTable(IGameObject obj)
    {
        var record = _random.Next(2) == 0 ? "Skills" : "Tasks";
        var table = obj.GetTable(record) ?? Schema.NewTable(obj, record);
        // The draw can be one past the last row, which means a new row. With 3 rows it gives 0 to
        // 3, and 3 adds; an empty table can only give 0 and so gets a row. The branches below
        // therefore have a row that exists.
        var row = _random.Next(table.GetRowCount() + 1);
        if (row == table.GetRowCount())
            AddRow(table);
        else if (_random.Next(20) == 0)
            table.Clear();
        else if (_random.Next(3) == 0)
            table.DeleteRow(row);
        else
            table.SetInt(row, 0, _random.Next(256));
    }

    void AddRow(GameTable table)
    {
        // Values follow the column types set in the constructor. The second column of Tasks is a
        // float in a world without texts.
        if (table.GetName() == "Skills")
            table.AddRow(_random.Next(), _random.NextInt64(), Player);
        else
            table.AddRow(_random.Next(256), _hasTexts ? new WideStr(Text()) : Number());
    }

    void ChangeView(GameView view)
    {
        var id = int.Parse(view.GetIdent());
        // Slots run from 0 to 31, far more than the items at the start, so many draws hit an empty
        // one.
        var (slot, other) = (_random.Next(32), _random.Next(32));
        // The guards make the change themselves, and its message is said only if they succeed.
        // With no default case, a failed removal or swap leaves the view as it was and says
        // nothing.
        switch (_random.Next(3))
        {
            case 0:
                AddItem(view, slot);
                break;
            case 1 when view.RemoveObject(slot.ToString()):
                _say(new MessageServerViewRemoveObject { ViewId = (uint)id, ObjId = slot });
                break;
            case 2 when slot != other && view.SwapIdent(slot.ToString(), other.ToString()):
                _say(new MessageServerViewObjectChangePos { ViewId = id, Index = slot, NewIndex = other });
                break;
        }
    }

    void Move(GameSceneObject obj)
    {
        var (x, y, z, orient) = (Number(), Number(), Number(), Number());
        // One move in four is a jump: place and destination become the same and the speeds 0, said
        // as a location. Otherwise the object keeps its place and gets a new destination, speeds
        // and mode.
        if (_random.Next(4) == 0)
        {
            obj.SetLocation(x, y, z, orient);
            obj.SetDestination(x, y, z, orient, 0, 0, 0, 0);
            _say(new MessageServerLocation { ObjID = obj.GetObjId(), Pos = new OuterPost { x = x, y = y, z = z, orient = orient } });
            return;
        }
        obj.SetDestination(x, y, z, orient, Number(), 1, 2, 3);
        obj.SetMode(_random.Next(12));
        // Moving gets only the object, so the destination and mode have to be set before it is
        // called.
        _say(_messages.Moving(obj));
    }

    /// <summary>
    /// From 0 to 999.99 in steps of a hundredth.
    /// </summary>
    float Number() => _random.Next(100_000) / 100f;
    /// <summary>
    /// Has 0 to 7 characters, some of them outside ASCII, so one text in eight is empty.
    /// </summary>
    string Text() => string.Concat(Enumerable.Range(0, _random.Next(8)).Select(_ => "aZ9 é风îî"[_random.Next(8)]));

    /// <summary>The world as text, to be compared with that of a client.</summary>
    public override string ToString()
    {
        var text = new StringBuilder();
        Describe(text, _scene, _views);
        return text.ToString();
    }

    public static string Describe(IGameCore core)
    {
        var views = ValueList.Get();
        core.GetViewList(views);
        var text = new StringBuilder();
        // Without a current scene the result is an empty string, even if there are views.
        if (core.GetCurrentScene() is { } scene)
            Describe(text, scene, Enumerable.Range(0, views.GetCount()).Select(i => core.GetView(views.GetString(i, ""))!));
        // The query over the views is lazy and reads this list while Describe runs, so it may be
        // released only after that.
        views.Release();
        return text.ToString();
    }

    static void Describe(StringBuilder text, IGameScene scene, IEnumerable<IGameView> views)
    {
        Describe(text, "scene", scene);
        // Objects are sorted by ident because two equal worlds may hold them in a different order.
        // The ordinal comparison puts "10" before "2" on any machine.
        foreach (var obj in scene.GetObjectList().OrderBy(o => o.GetIdent(), StringComparer.Ordinal))
            Describe(text, "object", obj);
        foreach (var view in views.OrderBy(v => v.GetIdent(), StringComparer.Ordinal))
        {
            Describe(text, $"view of {view.GetCapacity()}", view);
            foreach (var item in view.GetObjectList().OrderBy(o => o.GetIdent(), StringComparer.Ordinal))
                Describe(text, "item", item);
        }
    }

    static void Describe(StringBuilder text, string what, IGameObject obj)
    {
        // The scene's ident is left out, so a difference in it does not make two worlds unequal.
        text.Append($"{what} {(obj is IGameScene ? "" : obj.GetIdent())}");
        if (obj is IGameSceneObject o)
        {
            text.Append($" at {o.GetPosiX()} {o.GetPosiY()} {o.GetPosiZ()} {o.GetOrient()} to {o.GetDestX()} {o.GetDestY()} {o.GetDestZZ()} {o.GetDestOrient()}");
            text.Append($" speeds {o.GetMoveSpeed()} {o.GetRotateSpeed()} {o.GetJumpSpeed()} {o.GetGravity()} mode {o.GetMode()}");
        }
        text.Append('\n');
        var names = ValueList.Get();
        obj.GetPropList(names);
        foreach (var name in Texts(names))
            text.Append($"  {name}={Text(obj.QueryProp(name)!)}\n");
        // The same list serves for the names of properties and then of tables, so it is emptied in
        // between.
        names.Clear();
        obj.GetTableList(names);
        foreach (var name in Texts(names))
        {
            var table = obj.GetTable(name)!;
            text.Append($"  {name}:\n");
            // Rows are written as they stand, unsorted: their order is part of what is compared.
            for (var row = 0; row < table.GetRowCount(); row++)
                text.Append($"    {string.Join(" | ", Enumerable.Range(0, table.GetColCount()).Select(c => Text(table.GetRow(row)!.GetValue(c)!)))}\n");
        }
        names.Release();
    }

    static IEnumerable<string> Texts(ValueList names) =>
        Enumerable.Range(0, names.GetCount()).Select(i => names.GetString(i, "")).Order(StringComparer.Ordinal).ToArray();

    /// <summary>
    /// Texts are quoted and numbers are not, so the text "5" differs from the number 5.
    /// Floating-point values use the invariant culture, and kinds without a case of their own are
    /// written as quoted strings.
    /// </summary>
    static string Text(Value value) => value.ValueType switch
    {
        VarType.VT_INT32 => value.GetInt32().ToString(),
        VarType.VT_INT64 => value.GetInt64().ToString(),
        VarType.VT_F32 => value.GetFloat().ToString(CultureInfo.InvariantCulture),
        VarType.VT_F64 => value.GetDouble().ToString(CultureInfo.InvariantCulture),
        VarType.VT_OBJECT => value.GetObject().ToString(),
        _ => $"\"{value.GetString()}\"",
    };
}
