using System.Reflection;
using System.Runtime.CompilerServices;
using Vela.Client;

namespace Vela.Drive;

/// <summary>
/// What the client's classes hold for the whole program, as it is before the client first starts. Put back, the next client
/// in this program begins as in a new one, whatever was played before it.
/// </summary>
public static class FirstState
{
    /// <summary>Numbers of states: what was found under an old one would count as new.</summary>
    static readonly string[] Counting = ["TemplateManager._state"];

    static List<(FieldInfo Field, object? Value)>? _fields;
    static readonly List<Action> Lists = [];

    public static void Keep()
    {
        if (_fields is not null)
            return;
        _fields = [];
        foreach (var type in (Type[])[.. typeof(FirstScene).Assembly.GetTypes(), typeof(Atmosphere), typeof(Input)])
            if (!type.ContainsGenericParameters && !type.Name.StartsWith('<'))
                foreach (var field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                    if (!field.IsLiteral && !field.FieldType.IsPointer && !Counting.Contains($"{type.Name}.{field.Name}"))
                        Keep(field);
    }

    static void Keep(FieldInfo field)
    {
        var value = field.GetValue(null);
        if (!field.IsInitOnly)
            _fields!.Add((field, value));
        if (value is UserDelegate calls)
            Lists.Add(calls.ClearCalls);
        else if (value is IDictionary { IsReadOnly: false } table)
            Keep(table);
        else if (value is ICollection { Count: 0 } or not ICollection && value?.GetType() is { IsGenericType: true } && CountOf(value) == 0)
            if (value!.GetType().GetMethod("Clear", []) is { } clear)
                Lists.Add(clear.CreateDelegate<Action>(value));
    }

    static void Keep(IDictionary table)
    {
        var rows = new List<DictionaryEntry>();
        foreach (DictionaryEntry row in table)
            rows.Add(row);
        Lists.Add(() =>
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

    /// <summary>Does nothing unless it was kept.</summary>
    public static void PutBack()
    {
        foreach (var (field, value) in _fields ?? [])
            field.SetValue(null, value);
        foreach (var clear in Lists)
            clear();
    }
}
