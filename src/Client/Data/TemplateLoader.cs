namespace Vela.Client.Templates;

/// <summary>Loads tables by name and reports once, when each has come or is known to be missing.</summary>
public sealed class TemplateLoader
{
    enum End { Loaded, Missing, WithoutClass }

    const string TablePath = ResourceDefine.TablePath;
    const string Pool = "StrPool";

    static long totalCount;

    readonly DictionaryEx<string, End> _tables = new(); // in the order of loading, which the log keeps
    Action? _completed;
    int _waiting;

    /// <summary>A name that is added twice counts once.</summary>
    public void AddData(string tableName) => _tables[tableName] = End.Missing;

    public void StartLoadResourceScriptObjects(Action? completeCallback)
    {
        Classes.Register(typeof(TemplateLoader).Assembly);
        _completed = completeCallback;
        // The others read their texts from the pool while they are decoded.
        if (_tables.ContainsKey(Pool))
            Load(Pool, LoadOthers);
        else
            LoadOthers();
    }

    void LoadOthers()
    {
        _waiting = _tables.Count + 1;
        foreach (var name in _tables.mList)
            if (name == Pool)
                Count();
            else
                Load(name, Count);
        Count();
    }

    void Count()
    {
        if (--_waiting > 0)
            return;
        LogHelper.Info($"[Table] loaded: {Names(End.Loaded)}; missing: {Names(End.Missing)}; {_tables.Values.Count(end => end == End.WithoutClass)} without a class");
        _completed?.Invoke();
    }

    string Names(End end) => string.Join(", ", _tables.mList.Where(name => _tables[name] == end)) is { Length: > 0 } names ? names : "none";

    void Load(string name, Action done)
    {
        if (Classes.Find(name + "Data", typeof(TemplateData)) is not { } type)
            Finish(End.WithoutClass);
        else if (TemplateManager.TemplateDataDic.ContainsKey(type))
            Finish(End.Loaded);
        else
            AssetManager.LoadAsync(TablePath + name, AssetManager.TYPERES.ETE_ACTION,
                args => Finish(args is [TemplateData table, ..] && Take(table, name) ? End.Loaded : End.Missing));

        void Finish(End end)
        {
            _tables[name] = end;
            if (end == End.Missing)
                LogHelper.Error($"Init template error! {TablePath}{name} not found");
            done();
        }
    }

    /// <summary>For a developer who counts something over all tables: adds to the sum and logs it.</summary>
    public static void CCount(string name, long count) => LogHelper.InfoFormat("total count is {0}, {1} count is {2}", totalCount += count, name, count);

    static bool Take(TemplateData table, string name)
    {
        TemplateManager.Add(table);
        try
        {
            table.Prepare();
        }
        catch (Exception e) // a table that indexes itself badly must not keep the game from starting
        {
            LogHelper.Error($"Init template error! path:{TablePath}{name}, exception is : \n {e} ");
        }
        return true;
    }
}
