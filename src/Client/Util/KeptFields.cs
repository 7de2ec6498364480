using System.Reflection;

namespace Vela.Client;

/// <summary>Static fields as they are when they are added, to be put back so. What a list or a delegate holds goes, even when nobody can put another in its place.</summary>
public sealed class KeptFields
{
    const BindingFlags Own = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    readonly List<(FieldInfo Field, object? Value)> _values = [];
    readonly List<Action> _lists = [];

    /// <summary>Those of a class, but not those of its base classes.</summary>
    public static IEnumerable<FieldInfo> Of(Type type) =>
        type.ContainsGenericParameters || type.Name.StartsWith('<') ? [] : type.GetFields(Own).Where(static field => !field.IsLiteral && !field.FieldType.IsPointer);

    public void Add(FieldInfo field)
    {
        if (field is { IsInitOnly: true, FieldType.IsValueType: true } || field.FieldType == typeof(string) && field.IsInitOnly)
            return;
        var value = field.GetValue(null);
        if (!field.IsInitOnly)
            _values.Add((field, value));
        if (value is UserDelegate calls)
            _lists.Add(calls.ClearCalls);
        else if (value is ICollection { Count: 0 } or not ICollection && value?.GetType() is { IsGenericType: true } && CountOf(value) == 0)
        {
            if (value!.GetType().GetMethod("Clear", []) is { } clear)
                _lists.Add(clear.CreateDelegate<Action>(value));
        }
        else if (value is IDictionary { IsReadOnly: false } table)
            Add(table);
    }

    void Add(IDictionary table)
    {
        var rows = new List<DictionaryEntry>();
        foreach (DictionaryEntry row in table)
            rows.Add(row);
        _lists.Add(() =>
        {
            if (table.Count == rows.Count && rows.TrueForAll(row => Equals(table[row.Key], row.Value)))
                return;
            table.Clear();
            foreach (var row in rows)
                table.Add(row.Key, row.Value);
        });
    }

    /// <summary>Sets don't tell it otherwise.</summary>
    static int? CountOf(object list) => list.GetType().GetProperty("Count")?.GetValue(list) as int?;

    public void PutBack()
    {
        foreach (var (field, value) in _values)
        {
            (field.GetValue(null) as Ticket)?.Close(); // what it waits for comes too late
            field.SetValue(null, value);
        }
        foreach (var clear in _lists)
            clear();
    }
}
