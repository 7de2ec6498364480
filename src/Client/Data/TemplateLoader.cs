namespace Vela.Client.Templates;

/// <summary>Loads tables by name and reports once, when each has come or is known to be missing.</summary>
public sealed class TemplateLoader
{
    const string TablePath = "Configs/Tables/";
    const string Pool = "StrPool";

    readonly List<string> _names = [];
    readonly List<string> _loaded = [], _missing = [], _unknown = [];
    Action? _completed;
    int _waiting;

    /// <summary>A name that is added twice counts once.</summary>
    public void AddData(string tableName)
    {
        if (!_names.Contains(tableName))
            _names.Add(tableName);
    }

    public void StartLoadResourceScriptObjects(Action? completeCallback)
    {
        Classes.Register(typeof(TemplateLoader).Assembly);
        _completed = completeCallback;
        // The others read their texts from the pool while they are decoded.
        if (_names.Remove(Pool))
            Load(Pool, LoadAll);
        else
            LoadAll();
    }

    void LoadAll()
    {
        _waiting = 1;
        foreach (var name in _names)
        {
            _waiting++;
            Load(name, Count);
        }
        Count();
    }

    void Count()
    {
        if (--_waiting > 0)
            return;
        LogHelper.Info($"[Table] loaded: {List(_loaded)}; missing: {List(_missing)}; {_unknown.Count} without a class");
        _completed?.Invoke();
    }

    static string List(List<string> names) => names.Count == 0 ? "none" : string.Join(", ", names);

    void Load(string name, Action done)
    {
        if (Classes.Find(name + "Data", typeof(TemplateData)) is not { } type)
        {
            _unknown.Add(name);
            done();
        }
        else if (TemplateManager.Has(type))
            done();
        else
            AssetManager.LoadAsync(TablePath + name, AssetManager.TYPERES.ETE_ACTION, args =>
            {
                Arrived(name, args is [TemplateData table, ..] ? table : null);
                done();
            });
    }

    void Arrived(string name, TemplateData? table)
    {
        if (table == null)
        {
            LogHelper.Error($"Init template error! {TablePath}{name} not found");
            _missing.Add(name);
            return;
        }
        _loaded.Add(name);
        TemplateManager.Add(table);
        try
        {
            table.Init();
        }
        catch (Exception e) // a table that indexes itself badly must not keep the game from starting
        {
            LogHelper.Error($"Init template error! path:{TablePath}{name}, exception is : \n {e} ");
        }
    }
}
