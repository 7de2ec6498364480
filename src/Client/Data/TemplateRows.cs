using System.Reflection;
using System.Text.Json;

namespace Vela.Client;

/// <summary>
/// How the rows of a table are stored: the names of the columns, then a list of values for each row. A text that lives
/// in the string pool stands there as its number; a null leaves what the row class begins with.
/// </summary>
public static class TemplateRows
{
    /// <summary>A public field, or a property that can be set, of a row class.</summary>
    public sealed class Column
    {
        readonly FieldInfo? _field;
        readonly PropertyInfo? _property;
        readonly TypeCode _kind;

        internal Column(MemberInfo member)
        {
            Name = member.Name;
            _field = member as FieldInfo;
            _property = member as PropertyInfo;
            Type = _field?.FieldType ?? _property!.PropertyType;
            _kind = Type.GetTypeCode(Type);
            IsPooled = member.IsDefined(typeof(TemplateStrPoolAttribute));
        }

        public string Name { get; }
        public Type Type { get; }
        public bool IsPooled { get; }

        public void Set(object row, object value)
        {
            if (_field is not null)
                _field.SetValue(row, value);
            else
                _property!.SetValue(row, value);
        }

        /// <summary>The value that a text stands for; a <see cref="FormatException"/> when there is none.</summary>
        public object Parse(string text)
        {
            try
            {
                return Type.IsEnum ? Enum.Parse(Type, text)
                    : _kind != TypeCode.Boolean ? Convert.ChangeType(text, _kind)
                    : text is "1" || text is not "0" && bool.Parse(text);
            }
            catch (Exception e) when (e is FormatException or OverflowException or ArgumentException or InvalidCastException)
            {
                throw new FormatException($"{Name}: \"{text}\" is no {Type.Name}");
            }
        }

        internal object Read(ref Utf8JsonReader json)
        {
            object value = _kind switch
            {
                TypeCode.String => json.TokenType == JsonTokenType.Number ? StrPoolData.Current.Alive()?.GetTpl2(json.GetInt32(), "") ?? "" : json.GetString()!,
                TypeCode.Int32 => json.GetInt32(),
                TypeCode.Single => json.GetSingle(),
                TypeCode.Boolean => json.GetInt32() != 0,
                TypeCode.Int64 => json.GetInt64(),
                TypeCode.Double => json.GetDouble(),
                TypeCode.Byte => json.GetByte(),
                TypeCode.Int16 => json.GetInt16(),
                TypeCode.UInt16 => json.GetUInt16(),
                TypeCode.UInt32 => json.GetUInt32(),
                _ => throw new FormatException($"{Name}: a table can't hold {Type.Name}"),
            };
            return Type.IsEnum ? Enum.ToObject(Type, value) : value;
        }
    }

    /// <summary>What the rows of a class hold, by name.</summary>
    public static Dictionary<string, Column> Columns(Type row)
    {
        var columns = new Dictionary<string, Column>();
        foreach (var member in row.GetMembers(BindingFlags.Instance | BindingFlags.Public))
            if (member is FieldInfo { IsInitOnly: false } or PropertyInfo { SetMethod.IsPublic: true })
                columns[member.Name] = new Column(member);
        return columns;
    }

    /// <summary>All rows of a table. Not generic: hundreds of row classes would each have their own kinds of lists to load.</summary>
    internal static List<object> Read(Type row, ReadOnlySpan<byte> data)
    {
        var json = new Utf8JsonReader(data);
        json.Read(); // the list
        json.Read(); // the names in it
        var known = Columns(row);
        var columns = new List<Column>();
        while (json.Read() && json.TokenType == JsonTokenType.String)
            columns.Add(known.GetValueOrDefault(json.GetString()!) ?? throw new FormatException($"{row.Name} has no column {json.GetString()}"));
        var rows = new List<object>();
        while (json.Read() && json.TokenType == JsonTokenType.StartArray)
        {
            var values = Activator.CreateInstance(row)!;
            foreach (var column in columns)
                if (json.Read() && json.TokenType != JsonTokenType.Null)
                    column.Set(values, column.Read(ref json));
            json.Read(); // the end of the row
            rows.Add(values);
        }
        return rows;
    }
}
