using System.Reflection;
using Vela.Client;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>
/// Data tables, as texts with a tab between the columns and the names of the columns in the first line. Files of one
/// name add up to one table, whichever features they are in. An empty cell and a column left out give what the row class
/// begins with; "\n" in a text is a new line; lines that begin with "#" are notes.
/// </summary>
public sealed partial class TableRecipe : Recipe
{
    public override string Folder => "tables";
    public override string SharedFolder => "scenes";
    public override string Follows { get; } = string.Join(' ', new[] { typeof(EngineObject), typeof(AssetManager), typeof(Server.GameServer) }
        .Select(static type => type.Assembly.ManifestModule.ModuleVersionId)); // row classes have rules of their own

    /// <summary>All are made together, as they refer to each other and share their texts.</summary>
    public override string GroupOf(SourceFile file) => "tables";

    /// <summary>By which layouts mention a row of FuncRec, so that a button that leads nowhere is an error.</summary>
    internal static string NameOfWay(object id) => "way " + id;

    sealed record Row(SourceFile File, int Line, object Object, object?[] Values, object Key);

    sealed class Table(string name, Type type)
    {
        public readonly string Name = name;
        public readonly Type Type = type;
        public readonly Type RowType = RowTypeOf(type);
        public readonly List<string> Columns = [];
        public readonly List<Row> Rows = [];
        public readonly Dictionary<object, Row> ByKey = [];
        public Dictionary<string, TemplateRows.Column> Known => field ??= TemplateRows.Columns(RowType);
    }

    public override void Make(Batch batch)
    {
        var tables = new Dictionary<string, Table>();
        foreach (var file in batch.Files)
        {
            var name = Path.GetFileNameWithoutExtension(file.Path);
            if (!tables.TryGetValue(name, out var table))
                tables[name] = table = new(name, Classes.Find(name + "Data", typeof(TemplateData))
                    ?? throw new ContentException(file, 1, $"there is no table class {name}Data"));
            Read(file, table);
        }
        // A table that nobody wrote rows for yet is there all the same.
        foreach (var name in TemplateManager.Names)
            if (name != "StrPool" && !tables.ContainsKey(name) && Classes.Find(name + "Data", typeof(TemplateData)) is { } type)
                tables[name] = new(name, type);
        foreach (var scene in batch.Shared.Where(static file => file.Path.EndsWith(".xml", StringComparison.Ordinal)))
            AddMap(scene, tables["MapProperty"]);
        foreach (var table in tables.Values)
            CheckReferences(table, tables);
        CheckRules(tables);
        Sort(tables);
        var pool = new Dictionary<string, int>();
        int IdOf(string text)
        {
            pool.TryAdd(text, pool.Count + 1);
            return pool[text];
        }
        foreach (var table in tables.Values)
        {
            var product = batch.Add($"Configs/Tables/{table.Name}.asset");
            // The client reads its tables together with the pool. The server reads others when it needs them, perhaps after the content was made anew: they keep their texts.
            var isReadWithPool = table.Type.Assembly == typeof(TemplateManager).Assembly;
            product.Add("", table.Type.Name, TemplateRows.Write(table.RowType, table.Columns, [.. table.Rows.Select(static row => row.Values)], isReadWithPool ? IdOf : static _ => 0));
            if (table.Type == typeof(FuncRecData))
                product.Names.AddRange(table.Rows.Select(static row => NameOfWay(row.Key)));
            // The buttons of a panel show as soon as it has a row.
            if (table.Columns.IndexOf(nameof(UiPanelTpl.sResPath)) is >= 0 and var layout && table.Type == typeof(UiPanelData))
                foreach (var row in table.Rows)
                    product.Mention($"UI/Panel/{row.Values[layout]}.prefab", $"{row.File.Path}:{row.Line}");
        }
        batch.Add("Configs/Tables/StrPool.asset", nameof(StrPoolData),
            TemplateRows.Write(typeof(StrPoolDataTpl), ["ID", "Content"], [.. pool.Select(static text => new object?[] { text.Value, text.Key })], IdOf));
    }

    /// <summary>The map of a scene is as wide as the scene, unless a table says otherwise.</summary>
    static void AddMap(SourceFile scene, Table maps)
    {
        var root = Xml.Read(scene);
        if (root.Attribute("id")?.Value is not { } id || maps.ByKey.ContainsKey(id))
            return;
        string[] names = [nameof(MapProperty.mapId), nameof(MapProperty.Size), nameof(MapProperty.ImageWidth), nameof(MapProperty.ImageHeight), nameof(MapProperty.DeltaPos)];
        maps.Columns.AddRange(names.Except(maps.Columns));
        var half = int.Parse(root.Attribute("regions")?.Value ?? "1") * SceneRecipe.RegionSize / 2;
        AddRow(scene, Xml.Line(root), maps, [.. names.Select(name => maps.Known[name])], [.. names.Select(name => maps.Columns.IndexOf(name))], [id, half.ToString(), "1", "1", "0,0"]);
    }

    static Type RowTypeOf(Type? table)
    {
        while (table is not { IsGenericType: true } || table.GetGenericTypeDefinition() != typeof(TemplateTable<>))
            table = table!.BaseType;
        return table.GetGenericArguments()[0];
    }

    static void Read(SourceFile file, Table table)
    {
        var lines = file.Text.Split('\n');
        int[]? places = null;
        TemplateRows.Column[] columns = [];
        for (var line = 1; line <= lines.Length; line++)
        {
            var text = lines[line - 1].TrimEnd('\r');
            if (text.Length == 0 || text[0] == '#')
                continue;
            var cells = text.Split('\t');
            if (places is null)
            {
                columns = [.. cells.Select(name => table.Known.GetValueOrDefault(name)
                    ?? throw new ContentException(file, line, $"{table.RowType.Name} has no column \"{name}\". It has {string.Join(", ", table.Known.Keys)}."))];
                table.Columns.AddRange(cells.Except(table.Columns));
                places = [.. cells.Select(c => table.Columns.IndexOf(c))];
                continue;
            }
            if (cells.Length > columns.Length)
                throw new ContentException(file, line, $"{cells.Length} cells for {columns.Length} columns");
            AddRow(file, line, table, columns, places, cells);
        }
    }

    static void AddRow(SourceFile file, int line, Table table, TemplateRows.Column[] columns, int[] places, string[] cells)
    {
        var row = Activator.CreateInstance(table.RowType)!;
        var values = new object?[table.Columns.Count];
        for (var i = 0; i < cells.Length; i++)
        {
            if (cells[i].Length == 0)
                continue;
            try
            {
                columns[i].Set(row, values[places[i]] = columns[i].Parse(cells[i].Replace("\\n", "\n")));
            }
            catch (FormatException e)
            {
                throw new ContentException(file, line, e.Message);
            }
        }
        var key = table.RowType.GetInterfaceMap(table.RowType.GetInterfaces().First(static i => i.IsGenericType && i.GetGenericTypeDefinition() == typeof(ITemplate<>)))
            .TargetMethods[0].Invoke(row, null)!;
        var entry = new Row(file, line, row, values, key);
        if (!table.ByKey.TryAdd(key, entry))
            throw new ContentException(file, line, $"the key {key} stands at {table.ByKey[key].File.Path}:{table.ByKey[key].Line} already");
        table.Rows.Add(entry);
    }

    static void CheckReferences(Table table, Dictionary<string, Table> tables)
    {
        for (var column = 0; column < table.Columns.Count; column++)
        {
            var member = table.RowType.GetMember(table.Columns[column])[0];
            if (member.GetCustomAttribute<TemplateReferenceAttribute>() is not { } reference || reference.OnlyFor is { } only && only != table.Type)
                continue;
            var name = reference.Table.Name[..^"Data".Length];
            var keys = tables.GetValueOrDefault(name)?.ByKey.Keys.Select(static k => k.ToString()).ToHashSet() ?? [];
            foreach (var row in table.Rows)
                if (row.Values.ElementAtOrDefault(column)?.ToString() is { } key && key != reference.None && !keys.Contains(key))
                    throw new ContentException(row.File, row.Line, $"{member.Name}: there is no {key} in the table {name}");
        }
    }
}
