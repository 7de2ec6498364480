using Vela.Client;

namespace Vela.Server;

/// <summary>The game's data tables: the client's own where it has loaded them, and those that only the server reads.</summary>
public sealed class Tables
{
    readonly Dictionary<Type, TemplateData> _own = [];

    public T Get<T>() where T : TemplateData, new()
    {
        if (TemplateManager.GetTemplateData<T>() is { } shared)
            return shared;
        if (_own.TryGetValue(typeof(T), out var table))
            return (T)table;
        if (typeof(T) != typeof(StrPoolData))
            Get<StrPoolData>(); // the others read their texts from it
        Classes.Register(typeof(T).Assembly);
        var name = typeof(T).Name[..^"Data".Length];
        if (AssetManager.Load($"Configs/Tables/{name}", AssetManager.TYPERES.ETE_ACTION) is not T loaded)
        {
            LogHelper.Error($"[Server] there is no table {name}");
            loaded = new T();
        }
        loaded.Init();
        _own[typeof(T)] = loaded;
        return loaded;
    }

    /// <summary>A constant of the game, as it is written. One that isn't there is empty, and an error line.</summary>
    public string Constant(string id)
    {
        if (Get<GameConstClientData>().GetTemplate(id, allowNull: true) is { } row)
            return row.sValue;
        LogHelper.Error($"[Server] there is no constant {id}: write it into a tables/GameConstClient.tsv");
        return "";
    }
}
