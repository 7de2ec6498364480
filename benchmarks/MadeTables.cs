/*
 * Generates table classes and content for them, so that loading can be measured. Make has
 * WriteClasses emit a row class and a table class for each name, loads and registers that
 * assembly, then writes one bundle for each table with cells from Columns. TemplateRows.Write gets
 * IdOf, which hands out ids from one pool of texts. The pool is written as a table of its own, and
 * the manifest that lists the bundles comes last.
 */
using System.Reflection;
using System.Reflection.Emit;
using Vela.Client;
using Vela.Engine;

namespace Vela.Bench;

/// <summary>
/// Tables by the hundred, each with a class of its own: most of what loading costs falls on the first use of a class.
/// The classes come from a file, so that none was in use before.
/// </summary>
static class MadeTables
{
    const int Rows = 50;

    /// <summary>
    /// Gives both the fields of the row class and the cells of each row, in this order. The first
    /// has to be the int key, since GetKey returns the first field, and a name that begins with a
    /// small s marks its field as pooled.
    /// </summary>
    static readonly (string Name, Type Type, Func<int, object> Value)[] Columns =
    [
        ("ID", typeof(int), static i => i),
        .. Enumerable.Range(0, 3).Select(static c => ($"sText{c}", typeof(string), (Func<int, object>)(i => $"Text {c} of the thing {i}, as players read it"))),
        .. Enumerable.Range(0, 2).Select(static c => ($"List{c}", typeof(string), (Func<int, object>)(i => $"{i},{c},{i * 7}"))),
        .. Enumerable.Range(0, 7).Select(static c => ($"Number{c}", typeof(int), (Func<int, object>)(i => i * (c + 1) * 37))),
        ("Rate", typeof(float), static i => i / 7f),
        ("Open", typeof(bool), static i => i % 2 == 0),
    ];

    /// <summary>Writes content that holds them and the string pool, and tells their names.</summary>
    public static IReadOnlyList<string> Make(string folder, int count)
    {
        Directory.CreateDirectory(folder);
        var names = Enumerable.Range(0, count).Select(static i => $"Made{i}").ToArray();
        var classes = Path.Combine(folder, $"{Environment.ProcessId}.dll");
        WriteClasses(classes, names);
        var made = Assembly.LoadFrom(classes);
        File.Delete(classes);
        Classes.Register(made);

        var pool = new Dictionary<string, int>();
        // Ids count from 1 in the order in which texts are first seen, and a text seen again keeps
        // its id.
        int IdOf(string text) => pool.TryGetValue(text, out var id) ? id : pool[text] = pool.Count + 1;
        var manifest = new BundleManifest();
        void Add(string name, Type row, IReadOnlyList<string> columns, IReadOnlyList<object?[]> rows)
        {
            var path = $"assets/data/configs/tables/{name.ToLowerInvariant()}.asset";
            var file = Path.Combine(folder, path + ".ab");
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllBytes(file, Bundle.Write([(path, name + "Data", TemplateRows.Write(row, columns, rows, IdOf))]));
            // The two lists run side by side, so each bundle needs its own entry of dependencies,
            // here an empty one.
            manifest.bundles = [.. manifest.bundles, path + ".ab"];
            manifest.dependencies = [.. manifest.dependencies, []];
        }
        string[] columns = [.. Columns.Select(static column => column.Name)];
        // Ids run on from table to table: Made2 holds 100 to 149.
        for (var i = 0; i < count; i++)
            Add(names[i], made.GetType(names[i] + "Tpl")!, columns,
                [.. Enumerable.Range(i * Rows, Rows).Select(static row => Columns.Select(column => column.Value(row)).ToArray())]);
        // Comes after the other tables, as the pool is filled only while their rows are written.
        Add("StrPool", typeof(StrPoolDataTpl), ["ID", "Content"], [.. pool.Select(static text => new object?[] { text.Value, text.Key })]);
        File.WriteAllBytes(Path.Combine(folder, "assets/bundle"), Bundle.Write([(BundleManifest.AssetName, nameof(BundleManifest), manifest.ToJson())]));
        return ["StrPool", .. names];
    }

    static void WriteClasses(string file, string[] names)
    {
        var assembly = new PersistedAssemblyBuilder(new("MadeTables"), typeof(object).Assembly);
        var module = assembly.DefineDynamicModule("MadeTables");
        var pooled = new CustomAttributeBuilder(typeof(TemplateStrPoolAttribute).GetConstructor([])!, []);
        foreach (var name in names)
        {
            var row = module.DefineType(name + "Tpl", TypeAttributes.Public | TypeAttributes.Sealed, typeof(object), [typeof(ITemplate<int>)]);
            row.DefineDefaultConstructor(MethodAttributes.Public);
            FieldBuilder? id = null;
            foreach (var column in Columns)
            {
                var field = row.DefineField(column.Name, column.Type, FieldAttributes.Public);
                id ??= field;
                if (column.Name[0] == 's')
                    field.SetCustomAttribute(pooled);
            }
            var code = row.DefineMethod("GetKey", MethodAttributes.Public | MethodAttributes.Virtual, typeof(int), []).GetILGenerator();
            code.Emit(OpCodes.Ldarg_0);
            code.Emit(OpCodes.Ldfld, id!);
            code.Emit(OpCodes.Ret);
            row.CreateType();
            var table = module.DefineType(name + "Data", TypeAttributes.Public | TypeAttributes.Sealed, typeof(TemplateDict<,>).MakeGenericType(typeof(int), row));
            var start = table.DefineConstructor(MethodAttributes.Public, CallingConventions.Standard, []).GetILGenerator();
            start.Emit(OpCodes.Ldarg_0);
            // The base is generic over a row class that is still a builder here, so its
            // constructor can't be looked up on it directly; it is found on the open generic
            // TemplateDict and carried over. It isn't public, hence the flag.
            start.Emit(OpCodes.Call, TypeBuilder.GetConstructor(table.BaseType!, typeof(TemplateDict<,>).GetConstructor(BindingFlags.Instance | BindingFlags.NonPublic, [])!));
            start.Emit(OpCodes.Ret);
            table.CreateType();
        }
        assembly.Save(file);
    }
}
