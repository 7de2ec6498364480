using Vela.Client.Templates;

namespace Vela.Client;

/// <summary>The data tables that are loaded, by their class.</summary>
public static partial class TemplateManager
{
    static readonly Dictionary<Type, TemplateData> Tables = [];
    static int _state = 1; // changes with every table that comes or goes

    /// <summary>What the last question for a table found, as long as nothing changed.</summary>
    static class Found<T>
    {
        public static T? Table;
        public static int State;
    }

    /// <summary>Loads all tables of the game and reports once, also when some are missing or broken.</summary>
    public static void Init(Action? callback)
    {
        Classes.Register(typeof(TemplateManager).Assembly);
        Init([.. Names, .. OthersWithRows()], callback);
    }

    /// <summary>Tables of the client that features brought along. Those of other programs, such as the server, stay out.</summary>
    static IEnumerable<string> OthersWithRows() => Classes.All(typeof(TemplateData))
        .Where(static type => type.Assembly == typeof(TemplateManager).Assembly && type.Name.EndsWith("Data", StringComparison.Ordinal))
        .Select(static type => type.Name[..^"Data".Length])
        .Where(static name => AssetManager.Has(ResourceDefine.TablePath + name, AssetManager.TYPERES.ETE_ACTION))
        .Except(Names)
        .Order(StringComparer.Ordinal);

    public static void Init(IEnumerable<string> datas, Action? callback)
    {
        var loader = new TemplateLoader();
        foreach (var name in datas)
            loader.AddData(name);
        loader.StartLoadResourceScriptObjects(callback);
    }

    /// <summary>The table of exactly this class; nothing before it is loaded or when there is none.</summary>
    public static T? GetTemplateData<T>() where T : TemplateData
    {
        if (Found<T>.State != _state)
        {
            Found<T>.Table = Tables.GetValueOrDefault(typeof(T)) as T;
            Found<T>.State = _state;
        }
        return Found<T>.Table;
    }

    /// <summary>All loaded tables by their class.</summary>
    public static IReadOnlyDictionary<Type, TemplateData> TemplateDataDic => Tables;

    internal static void Add(TemplateData table)
    {
        Tables[table.GetType()] = table;
        _state++;
    }

    /// <summary>Forgets all tables.</summary>
    public static void UnInit()
    {
        Tables.Clear();
        _state++;
    }
}
