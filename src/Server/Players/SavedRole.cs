using System.Text.Json.Nodes;
using Vela.Client.Core;

namespace Vela.Server;

/// <summary>
/// A role's object as text and back: its properties by their kind, its records by name and its containers by id, each
/// with its items by slot. What the game no longer knows is left out.
/// </summary>
static class SavedRole
{
    public static JsonObject Save(Player player)
    {
        var saved = Whole(player.Object);
        saved["containers"] = new JsonObject(player.Containers.Select(static container => KeyValuePair.Create(container.Id.ToString(), (JsonNode?)new JsonObject
        {
            ["capacity"] = container.Capacity,
            ["locked"] = container.Locked,
            ["items"] = new JsonObject(container.Items.Select(static item => KeyValuePair.Create(item.GetIdent(), (JsonNode?)Whole(item)))),
        })));
        return saved;
    }

    /// <summary>One thing, for those who keep it outside of a role.</summary>
    public static JsonObject SaveThing(IGameObject thing) => Whole(thing);

    /// <inheritdoc cref="SaveThing"/>
    /// <param name="player">Who gets it.</param>
    public static void LoadThing(JsonObject saved, IGameObject thing, Player player) => Read(saved, thing, player);

    /// <summary>What the choice of a role shows, as "key,value;key,value".</summary>
    public static string Describe(JsonObject saved) =>
        string.Join(';', new[] { "Sex", "Job", "Level", "Cloth", "Weapon", "Hair", "Wing" }.Select(name => $"{name},{(saved["VT_INT32"] as JsonObject)?[name] ?? 0}"));

    /// <summary>Properties, and the records of those that have some.</summary>
    static JsonObject Whole(IGameObject obj)
    {
        var saved = Properties(obj);
        var names = ValueList.Get();
        obj.GetTableList(names);
        if (names.GetCount() > 0)
            saved["records"] = new JsonObject(Enumerable.Range(0, names.GetCount()).Select(i => names.GetString(i, ""))
                .Select(name => KeyValuePair.Create(name, (JsonNode?)Rows(obj.GetTable(name)!))));
        names.Release();
        return saved;
    }

    static JsonObject Properties(IGameObject obj)
    {
        var byKind = new JsonObject();
        var names = ValueList.Get();
        obj.GetPropList(names);
        for (var i = 0; i < names.GetCount(); i++)
        {
            var name = names.GetString(i, "");
            var value = obj.QueryProp(name)!;
            if (Cell(value) is not { } cell)
                continue;
            var kind = value.ValueType.ToString();
            if (byKind[kind] is not JsonObject group)
                byKind[kind] = group = [];
            group[name] = cell;
        }
        names.Release();
        return byKind;
    }

    static JsonArray Rows(GameTable table) =>
        new([.. Enumerable.Range(0, table.GetRowCount()).Select(row =>
            (JsonNode)new JsonArray([.. Enumerable.Range(0, table.GetColCount()).Select(column => Cell(table.GetRow(row)!.GetValue(column)!))]))]);

    /// <summary>Nothing for a kind that doesn't last, such as the id of an object.</summary>
    static JsonNode? Cell(Value value) => value.ValueType switch
    {
        VarType.VT_INT32 => value.GetInt32(),
        VarType.VT_INT64 => value.GetInt64(),
        VarType.VT_F32 => value.GetFloat(),
        VarType.VT_F64 => value.GetDouble(),
        VarType.VT_STRING or VarType.VT_WIDESTR => value.GetString(),
        _ => null,
    };

    static object? Boxed(VarType kind, JsonNode? cell) => kind switch
    {
        VarType.VT_INT32 => cell!.GetValue<int>(),
        VarType.VT_INT64 => cell!.GetValue<long>(),
        VarType.VT_F32 => cell!.GetValue<float>(),
        VarType.VT_F64 => cell!.GetValue<double>(),
        VarType.VT_STRING => cell!.GetValue<string>(),
        VarType.VT_WIDESTR => new WideStr(cell!.GetValue<string>()),
        _ => ObjectID.zero,
    };

    /// <summary>Throws when the state is damaged: a role that came in without its things would then be stored so.</summary>
    public static void Load(JsonObject saved, Player player)
    {
        Read(saved, player.Object, player);
        foreach (var (id, state) in saved["containers"] as JsonObject ?? throw new InvalidDataException("a role without its things"))
        {
            var container = player.GetContainer(int.Parse(id), state!["capacity"]!.GetValue<int>());
            container.Locked = state["locked"]?.GetValue<int>() ?? 0;
            foreach (var (slot, item) in (JsonObject)state["items"]!)
                container.Add(int.Parse(slot), obj => Read((JsonObject)item!, obj, player));
        }
    }

    static void Read(JsonObject saved, IGameObject obj, Player player)
    {
        ReadProperties(saved, obj);
        foreach (var (name, rows) in (JsonObject?)saved["records"] ?? [])
        {
            if (!player.World.Schema.HasRecord(name))
                continue;
            var table = player.Record(obj, name);
            foreach (var row in (JsonArray)rows!)
            {
                if (((JsonArray)row!).Count == table.GetColCount())
                    Protocol.TableRows.AddRow(table, [.. ((JsonArray)row).Select((cell, column) => Boxed(table.GetColType(column), cell))]);
            }
        }
    }

    static void ReadProperties(JsonObject byKind, IGameObject obj)
    {
        var values = ValueList.Get();
        foreach (var (name, group) in byKind)
        {
            if (!Enum.TryParse<VarType>(name, out var kind))
                continue;
            foreach (var (property, cell) in (JsonObject)group!)
            {
                values.AddBoxed(Boxed(kind, cell));
                obj.SetProp(property, values.GetValue(0)!.Clone());
                values.Clear();
            }
        }
        values.Release();
    }
}
