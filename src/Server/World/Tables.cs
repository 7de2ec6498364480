namespace Vela.Server;

/// <summary>The game's data tables: the client's own where it has loaded them, and those that only the server reads.</summary>
public sealed class Tables
{
    readonly Dictionary<Type, TemplateData> _own = [];

    public T Get<T>() where T : TemplateData, new()
    {
        if (TemplateManager.GetTemplateData<T>() is { } shared)
            return shared;
        if (Find(typeof(T)) is T table)
            return table;
        LogHelper.Error($"[Server] there is no table {NameOf(typeof(T))}");
        var none = new T();
        none.Prepare();
        _own[typeof(T)] = none;
        return none;
    }

    /// <summary>By its class; nothing for a table that has no rows yet.</summary>
    public TemplateData? Find(Type kind)
    {
        if (TemplateManager.TemplateDataDic.TryGetValue(kind, out var shared))
            return shared;
        if (_own.TryGetValue(kind, out var table))
            return table;
        if (kind != typeof(StrPoolData))
            Get<StrPoolData>(); // the others read their texts from it
        Classes.Register(kind.Assembly);
        var path = $"Configs/Tables/{NameOf(kind)}";
        if (!AssetManager.Has(path, AssetManager.TYPERES.ETE_ACTION) || AssetManager.Load(path, AssetManager.TYPERES.ETE_ACTION) is not TemplateData loaded || loaded.GetType() != kind)
            return null;
        if (kind == typeof(StrPoolData))
            loaded.Init(); // all that is read from now on takes its texts from this pool
        else
            loaded.Prepare(); // it outlives a server, and is ready for the next one in this process
        return _own[kind] = loaded;
    }

    static string NameOf(Type kind) => kind.Name[..^"Data".Length];

    /// <summary>A constant of the game, as it is written. One that isn't there is empty, and an error line.</summary>
    public string Constant(string id)
    {
        if (Get<GameConstClientData>().GetTemplate(id, allowNull: true) is { } row)
            return row.sValue;
        LogHelper.Error($"[Server] there is no constant {id}: write it into a tables/GameConstClient.tsv");
        return "";
    }
}
