using Vela.Client.Core.Protocol;

namespace Vela.Server.Protocol;

/// <summary>
/// The properties and record tables that clients know of. Messages name them by their place here and carry no types.
/// What stays on the server is named here, too.
/// </summary>
public sealed class ServerSchema
{
    readonly List<PropData> _properties = [];
    readonly List<RecData> _records = [];
    readonly Dictionary<string, int> _propertyPlaces = [], _recordPlaces = [];
    readonly HashSet<string> _silent = [], _known = [], _remembered = [];
    readonly Dictionary<string, (string Name, VarType? Kind)> _kinds = [];

    /// <summary>Adds a property. Features may share one, if they agree on its type.</summary>
    public void AddProperty(string name, OuterDataType type)
    {
        if (_propertyPlaces.TryAdd(name, _properties.Count))
            _properties.Add(new PropData(name, (int)type));
        else if (_properties[_propertyPlaces[name]].nType != (int)type)
            throw new ArgumentException($"property {name} has another type already");
    }

    /// <summary>Names a property that is the server's own: clients never hear of it. "Bought_*" stands for all that begin so.</summary>
    public void KeepProperty(string name) => _silent.Add(name);

    /// <summary>Names properties and records that those keep, too, whom nobody plays: what they have with players. All else of them is as ever when the game begins.</summary>
    public void Remember(params string[] names) => _remembered.UnionWith(names);
    public bool IsRemembered(string name) => _remembered.Contains(name);

    /// <summary>Adds a record table. Features may share one, if they agree on its columns.</summary>
    public void AddRecord(string name, params ReadOnlySpan<OuterDataType> columns)
    {
        if (!_recordPlaces.TryAdd(name, _records.Count))
        {
            var there = _records[_recordPlaces[name]];
            var isSame = there.nCols == columns.Length;
            for (var i = 0; isSame && i < columns.Length; i++)
                isSame = there.GetColType(i) == (int)columns[i];
            if (!isSame)
                throw new ArgumentException($"record {name} has other columns already");
            return;
        }
        var record = new RecData { strName = name, nCols = columns.Length };
        for (var i = 0; i < columns.Length; i++)
            record.AddRecColType(i, (int)columns[i]);
        _records.Add(record);
    }

    /// <summary>What a client needs before the first object.</summary>
    public ServerMessage[] Messages => [new MessageServerPropTable { PropList = _properties }, new MessageServerRecordTable { RecList = _records }];

    /// <summary>Whether the client still has the schema from an earlier login.</summary>
    /// <param name="digests">Of what it knows, the properties first.</param>
    public bool IsKnownTo(string[] digests)
    {
        var writer = new MessageWriter();
        return Messages.Select(message => ServerSchemaMessage.Digest(writer.Write(message))).SequenceEqual(digests);
    }

    public bool HasProperty(string name) => _propertyPlaces.ContainsKey(name);

    /// <summary>Whether clients are told of a property that an object has. One that nobody declared is an error, reported once.</summary>
    public bool IsTold(string property)
    {
        if (HasProperty(property))
            return true;
        if (_silent.Contains(property) || !_known.Add(property))
            return false;
        if (!IsKept(property))
            LogHelper.Error($"[Server] no client hears of the property {property}: name it in ObjectProperties, or, if it is the server's own, in a method with [Schema] that calls KeepProperty");
        return false;
    }

    /// <summary>Whether a name that ends in * stands for it.</summary>
    bool IsKept(string property) => _silent.Any(name => name.EndsWith('*') && property.StartsWith(name[..^1], StringComparison.Ordinal));

    public bool HasRecord(string name) => _recordPlaces.ContainsKey(name);
    public OuterDataType TypeOf(string property) => (OuterDataType)_properties[_propertyPlaces[property]].nType;

    /// <summary>False for a property that is declared as another kind.</summary>
    /// <param name="shared">The name as all objects have it, so that thousands of roles don't keep one each.</param>
    public bool Takes(string property, VarType kind, out string shared)
    {
        if (_kinds.TryGetValue(property, out var known))
            shared = known.Name;
        else
            _kinds[shared = property] = known = (property, HasProperty(property) ? ServerDataHelper.ColumnType((int)TypeOf(property)) : null);
        return known.Kind is null || known.Kind == kind;
    }

    public int RecordPlace(string name) => _recordPlaces[name];

    /// <summary>An empty table of that record, for an object of the server.</summary>
    public GameTable NewTable(IGameObject owner, string record) => ServerDataHelper.AddObjectTable(owner, _records[RecordPlace(record)])!;

    /// <summary>Writes the property behind its place.</summary>
    public void WriteProperty(StoreArchive ar, IGameObject obj, string name)
    {
        var place = _propertyPlaces[name];
        ar.WriteInt16(place);
        Write(ar, (OuterDataType)_properties[place].nType, obj.QueryProp(name)!, name);
    }

    public void WriteCell(StoreArchive ar, GameTable table, int row, int column)
    {
        var record = _records[RecordPlace(table.GetName())];
        Write(ar, (OuterDataType)record.GetColType(column), table.GetRow(row)!.GetValue(column)!, record.strName);
    }

    static void Write(StoreArchive ar, OuterDataType type, Value value, string name)
    {
        try
        {
            _ = type switch
            {
                OuterDataType.OUTER_TYPE_BYTE => ar.WriteInt8(value.GetInt32()),
                OuterDataType.OUTER_TYPE_WORD => ar.WriteInt16(value.GetInt32()),
                OuterDataType.OUTER_TYPE_DWORD => ar.WriteInt32(value.GetInt32()),
                OuterDataType.OUTER_TYPE_QWORD => ar.WriteInt64(value.GetInt64()),
                OuterDataType.OUTER_TYPE_FLOAT => ar.WriteFloat(value.GetFloat()),
                OuterDataType.OUTER_TYPE_DOUBLE => ar.WriteDouble(value.GetDouble()),
                OuterDataType.OUTER_TYPE_STRING => ar.WriteString(value.GetString()),
                OuterDataType.OUTER_TYPE_WIDESTR => ar.WriteWideStr(value.GetString()),
                OuterDataType.OUTER_TYPE_OBJECT => ar.WriteObject(value.GetObject()),
                _ => throw new InvalidCastException("there is no such type"),
            };
        }
        catch (InvalidCastException e)
        {
            throw new InvalidOperationException($"{name} should be {type}: {e.Message}", e);
        }
    }
}
