/*
 * Turns a role into two JSON texts, which Profile stores apart: its properties with account and
 * slot, and its things, that is records, containers and the features' own texts. Write gives each
 * text its outer object, and the same helpers then serve the role and each item in a container.
 * Reading mirrors this, so a change of layout has to be made on both sides. A text of things that
 * is missing, malformed or without containers throws, while smaller faults cost only the value,
 * row, item or container concerned and are added to leftOut.
 */
using System.Buffers;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Vela.Server;

/// <summary>
/// A role's object as text and back: its properties by their kind, its records by name and its containers by id, each with its items by slot. A value that makes no
/// sense is left out and named to the caller; what the game no longer knows goes without a word.
/// </summary>
static class SavedRole
{
    /// <summary>
    /// The kinds of property that last; one of another kind is not written. Their names are keys in
    /// the stored text, because a JSON number alone doesn't tell 32 bits from 64, or a float from a
    /// double. Renaming one would make stored values unreadable.
    /// </summary>
    static readonly VarType[] Kinds = [VarType.VT_INT32, VarType.VT_INT64, VarType.VT_F32, VarType.VT_F64, VarType.VT_STRING, VarType.VT_WIDESTR];
    static readonly JsonWriterOptions Json = new() { Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>What others may know of it, too.</summary>
    public static byte[] WriteProperties(IGameObject role, string account, int slot) => Write(json =>
    {
        json.WriteString("Account", account);
        json.WriteNumber("Slot", slot);
        // Profile.Copy leaves out the same initial values. Reading therefore takes a missing
        // property as normal and doesn't report it.
        WriteProperties(json, role, static (name, value) => !ObjectProperties.IsInitial(name, value)); // most are
    });

    /// <summary>All that is its own business.</summary>
    public static byte[] WriteThings(Player player) => Write(json =>
    {
        WriteRecords(json, player.Object);
        json.WriteStartObject("containers");
        foreach (var container in player.Containers)
        {
            // The id becomes the key and must parse as a number again. Capacity has to be there
            // too: without it, reading drops the whole container, whereas a missing "locked"
            // counts as 0.
            json.WriteStartObject(container.Id.ToString());
            json.WriteNumber("capacity", container.Capacity);
            json.WriteNumber("locked", container.Locked);
            json.WriteStartObject("items");
            foreach (var item in container.Items)
            {
                // The item's ident serves as its slot: reading parses it as a number from 1 up to
                // the capacity.
                json.WriteStartObject(item.GetIdent());
                WriteThing(json, item);
                json.WriteEndObject();
            }
            json.WriteEndObject();
            json.WriteEndObject();
        }
        json.WriteEndObject();
        json.WriteStartObject("own");
        foreach (var (kind, text) in player.OwnTexts)
        {
            json.WritePropertyName(kind);
            // The text goes in as it is, so it must be one complete JSON value; the writer checks
            // this and throws otherwise.
            json.WriteRawValue(text);
        }
        json.WriteEndObject();
    });

    /// <summary>One thing, for those who keep it outside of a role.</summary>
    public static JsonObject SaveThing(IGameObject thing) => (JsonObject)JsonNode.Parse(WriteThing(thing))!;

    /// <inheritdoc cref="SaveThing"/>
    /// <param name="which">Names of properties and records; all without it.</param>
    public static byte[] WriteThing(IGameObject thing, Predicate<string>? which = null) => Write(json => WriteThing(json, thing, which));

    /// <inheritdoc cref="SaveThing"/>
    /// <param name="player">Who gets it.</param>
    public static void LoadThing(JsonObject saved, IGameObject thing, Player player) => ReadThing(JsonSerializer.SerializeToElement(saved), thing, player, []);

    /// <summary>What the choice of a role shows, as "key,value;key,value".</summary>
    public static string Describe(IGameObject role) =>
        string.Join(';', new[] { "Sex", "Job", "Level", "Cloth", "Weapon", "Hair", "Wing" }.Select(name => $"{name},{role.Int(name)}"));

    /// <summary>
    /// Whatever fill writes lands inside the outer object, so it must write named members and close
    /// what it opens. The 4096 bytes are only a beginning; the buffer grows.
    /// </summary>
    static byte[] Write(Action<Utf8JsonWriter> fill)
    {
        var buffer = new ArrayBufferWriter<byte>(4096);
        // The writer holds back bytes until it is disposed, so the buffer may be read only after
        // this block; earlier, the end of the text would be missing.
        using (var json = new Utf8JsonWriter(buffer, Json))
        {
            json.WriteStartObject();
            fill(json);
            json.WriteEndObject();
        }
        return buffer.WrittenSpan.ToArray();
    }

    /// <summary>Properties, and the records of those that have some.</summary>
    static void WriteThing(Utf8JsonWriter json, IGameObject thing, Predicate<string>? which = null)
    {
        // Without a filter the call gives null, which is not false, so all names pass.
        // WriteRecords tests the same way.
        WriteProperties(json, thing, (name, _) => which?.Invoke(name) != false);
        WriteRecords(json, thing, which);
    }

    /// <summary>
    /// Goes through all names once for each kind, so that each kind forms one group. A 32-bit Level
    /// of 5 and nothing else gives "VT_INT32":{"Level":5}.
    /// </summary>
    static void WriteProperties(Utf8JsonWriter json, IGameObject obj, Func<string, Value, bool> isWorthIt)
    {
        var names = ValueList.Get();
        obj.GetPropList(names);
        foreach (var kind in Kinds)
        {
            var isAny = false;
            for (var i = 0; i < names.GetCount(); i++)
            {
                var name = names.GetString(i, "");
                if (obj.QueryProp(name) is not { } value || value.ValueType != kind || !isWorthIt(name, value))
                    continue;
                // Opened only at the first property that fits, so a kind without any leaves no
                // empty group.
                if (!isAny)
                    json.WriteStartObject(kind.ToString());
                isAny = true;
                json.WritePropertyName(name);
                WriteValue(json, value);
            }
            if (isAny)
                json.WriteEndObject();
        }
        names.Release();
    }

    static void WriteRecords(Utf8JsonWriter json, IGameObject obj, Predicate<string>? which = null)
    {
        var names = ValueList.Get();
        obj.GetTableList(names);
        if (names.GetCount() > 0)
        {
            // When the filter turns all names away this stays an empty object, which reads back as
            // no records.
            json.WriteStartObject("records");
            for (var i = 0; i < names.GetCount(); i++)
            {
                var name = names.GetString(i, "");
                if (which?.Invoke(name) == false)
                    continue;
                var table = obj.GetTable(name)!;
                json.WriteStartArray(name);
                // Cells are stored by position, without column names. An empty table is still
                // written, as [], so that the record exists again after reading.
                for (var row = 0; row < table.GetRowCount(); row++)
                {
                    json.WriteStartArray();
                    for (var column = 0; column < table.GetColCount(); column++)
                        WriteValue(json, table.GetRow(row)!.GetValue(column)!);
                    json.WriteEndArray();
                }
                json.WriteEndArray();
            }
            json.WriteEndObject();
        }
        names.Release();
    }

    /// <summary>Nothing for a kind that doesn't last, such as the id of an object.</summary>
    static void WriteValue(Utf8JsonWriter json, Value value)
    {
        switch (value.ValueType)
        {
            case VarType.VT_INT32: json.WriteNumberValue(value.GetInt32()); break;
            case VarType.VT_INT64: json.WriteNumberValue(value.GetInt64()); break;
            // JSON has no number for NaN or infinity and the writer would throw, so one such value
            // would keep the whole role from being stored.
            case VarType.VT_F32: json.WriteNumberValue(float.IsFinite(value.GetFloat()) ? value.GetFloat() : 0); break;
            case VarType.VT_F64: json.WriteNumberValue(double.IsFinite(value.GetDouble()) ? value.GetDouble() : 0); break;
            case VarType.VT_STRING or VarType.VT_WIDESTR: json.WriteStringValue(value.GetString()); break;
            // The null keeps the cell's place; without it the later columns would move one to the
            // left.
            default: json.WriteNullValue(); break;
        }
    }

    // And back

    /// <summary>Throws when the text is damaged: a role that came in without its things would then be stored so.</summary>
    public static void ReadThings(byte[]? text, Player player, List<string> leftOut)
    {
        using var json = JsonDocument.Parse(text ?? throw new InvalidDataException($"{player.Name} has no things"));
        // WriteThings writes this part even when it is empty, so its absence means damage. Both
        // checks come before anything is put into the player.
        var containers = Part(json.RootElement, "containers") ?? throw new InvalidDataException($"{player.Name} has no containers");
        ReadRecords(json.RootElement, player.Object, player, leftOut);
        foreach (var saved in containers)
            if (int.TryParse(saved.Name, out var id) && Number(saved.Value, "capacity") is { } capacity && Part(saved.Value, "items") is { } items)
            {
                // The saved capacity counts only when the container is made here; one that exists
                // already keeps its own.
                var container = player.GetContainer(id, capacity);
                container.Locked = Number(saved.Value, "locked") ?? 0;
                // The larger capacity decides. With 30 saved and a container of 40, slot 35 is
                // taken, while 0 and 41 are left out and named.
                foreach (var item in items)
                    if (int.TryParse(item.Name, out var slot) && slot > 0 && slot <= Math.Max(capacity, container.Capacity) && item.Value.ValueKind == JsonValueKind.Object)
                        container.Add(slot, thing => ReadThing(item.Value, thing, player, leftOut));
                    else
                        leftOut.Add($"item {saved.Name}/{item.Name}");
            }
            else
                leftOut.Add($"container {saved.Name}");
        // Each text is copied into bytes at once, as the elements can't be read after the document
        // is disposed.
        player.OwnTexts = Part(json.RootElement, "own")?.Select(static own => (own.Name, System.Text.Encoding.UTF8.GetBytes(own.Value.GetRawText()))).ToArray() ?? [];
    }

    /// <summary>
    /// Null for anything but a whole number within 32 bits: 12 gives 12, but "12", 1.5 and
    /// 3000000000 give null. The kind is tested first because the Try methods throw on a wrong
    /// kind.
    /// </summary>
    static int? Number(JsonElement json, string name) =>
        json.ValueKind == JsonValueKind.Object && json.TryGetProperty(name, out var value) && value.ValueKind == JsonValueKind.Number && value.TryGetInt32(out var number) ? number : null;

    /// <summary>
    /// Null when the part is missing or no object, but an empty sequence for {}. ReadThings relies
    /// on that difference.
    /// </summary>
    static JsonElement.ObjectEnumerator? Part(JsonElement json, string name) =>
        json.ValueKind == JsonValueKind.Object && json.TryGetProperty(name, out var part) && part.ValueKind == JsonValueKind.Object ? part.EnumerateObject() : null;

    static void ReadThing(JsonElement json, IGameObject thing, Player player, List<string> leftOut)
    {
        ReadProperties(json, thing, player.World.Schema, leftOut);
        ReadRecords(json, thing, player, leftOut);
    }

    static void ReadRecords(JsonElement json, IGameObject obj, Player player, List<string> leftOut)
    {
        foreach (var (name, rows) in Part(json, "records")?.Select(static record => (record.Name, record.Value)) ?? [])
        {
            // A record that the schema no longer has is passed over and not reported.
            if (!player.World.Schema.HasRecord(name))
                continue;
            // Fetched before the value is checked, so a record whose value is no array still
            // exists, though empty.
            var table = player.Record(obj, name);
            if (rows.ValueKind != JsonValueKind.Array)
                leftOut.Add(name);
            else
                foreach (var row in rows.EnumerateArray())
                    if (row.ValueKind != JsonValueKind.Array)
                        leftOut.Add($"a row of {name}");
                    else if (row.GetArrayLength() == table.GetColCount())
                    {
                        // A row gets in whole or not at all. With an integer and a text column,
                        // [7,"a"] is added, but [7,null] is dropped and named. Columns of kinds
                        // that don't last get ObjectID.zero whatever the cell holds, so their null
                        // spoils nothing. A row with another number of cells, as after a change of
                        // columns, is dropped without a report.
                        var cells = new object?[table.GetColCount()];
                        var isSound = true;
                        for (var column = 0; column < cells.Length; column++)
                            isSound &= (cells[column] = Boxed(table.GetColType(column), row[column])) is not null;
                        if (isSound)
                            Protocol.TableRows.AddRow(table, cells);
                        else
                            leftOut.Add($"a row of {name}");
                    }
        }
    }

    /// <summary>
    /// The json must be an object, or TryGetProperty throws; ReadThings checks that for items.
    /// </summary>
    public static void ReadProperties(JsonElement json, IGameObject obj, Protocol.ServerSchema schema, List<string> leftOut)
    {
        // A missing group leaves its kind undefined, so neither branch takes it. One that is there
        // but no object is named as a whole, and a refused property by the name that Takes hands
        // out.
        foreach (var kind in Kinds)
            if (json.TryGetProperty(kind.ToString(), out var group) && group.ValueKind != JsonValueKind.Object)
                leftOut.Add(kind.ToString());
            else if (group.ValueKind == JsonValueKind.Object)
                foreach (var property in group.EnumerateObject())
                    if (!schema.Takes(property.Name, kind, out var name) || !SetProperty(obj, name, kind, property.Value))
                        leftOut.Add(name);
    }

    /// <summary>There are thousands at the start. False for a value that isn't of its kind.</summary>
    static bool SetProperty(IGameObject obj, string name, VarType kind, JsonElement value) => kind switch
    {
        VarType.VT_STRING => value.ValueKind == JsonValueKind.String && obj.SetPropString(name, value.GetString()!),
        VarType.VT_WIDESTR => value.ValueKind == JsonValueKind.String && obj.SetPropWideStr(name, value.GetString()!),
        _ when value.ValueKind != JsonValueKind.Number => false,
        VarType.VT_INT32 => value.TryGetInt32(out var number) && obj.SetPropInt(name, number),
        VarType.VT_INT64 => value.TryGetInt64(out var number) && obj.SetPropInt64(name, number),
        VarType.VT_F32 => value.TryGetSingle(out var number) && obj.SetPropFloat(name, number),
        _ => value.TryGetDouble(out var number) && obj.SetPropDouble(name, number),
    };

    /// <summary>Nothing for a cell that isn't of its kind.</summary>
    static object? Boxed(VarType kind, JsonElement cell) => kind switch
    {
        VarType.VT_INT32 => cell.ValueKind == JsonValueKind.Number && cell.TryGetInt32(out var value) ? value : null,
        VarType.VT_INT64 => cell.ValueKind == JsonValueKind.Number && cell.TryGetInt64(out var value) ? value : null,
        VarType.VT_F32 => cell.ValueKind == JsonValueKind.Number && cell.TryGetSingle(out var value) ? value : null,
        VarType.VT_F64 => cell.ValueKind == JsonValueKind.Number && cell.TryGetDouble(out var value) ? value : null,
        VarType.VT_STRING => cell.ValueKind == JsonValueKind.String ? cell.GetString() : null,
        VarType.VT_WIDESTR => cell.ValueKind == JsonValueKind.String ? new WideStr(cell.GetString()!) : null,
        _ => ObjectID.zero,
    };
}
