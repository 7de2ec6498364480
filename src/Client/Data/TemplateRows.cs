using System.Reflection;
using System.Runtime.InteropServices;

namespace Vela.Client;

/// <summary>
/// How the rows of a table are stored: one column after the other, each with its name and a cell for every row.
/// </summary>
public static class TemplateRows
{
    enum Cell : byte
    {
        /// <summary>The row keeps what its class begins with.</summary>
        Empty,
        Value,
        /// <summary>The number of a text in the string pool.</summary>
        Pooled,
    }

    /// <summary>A public field, or a property that can be set, of a row class.</summary>
    public sealed class Column
    {
        readonly MemberInfo _member;
        readonly Action<object, object> _set;
        readonly TypeCode _kind;

        internal Column(MemberInfo member)
        {
            _member = member;
            Name = member.Name;
            Type = member is FieldInfo field ? field.FieldType : ((PropertyInfo)member).PropertyType;
            _set = member is PropertyInfo property ? SetterOf(property) : ((FieldInfo)member).SetValue;
            _kind = Type.GetTypeCode(Type);
        }

        public string Name { get; }
        public Type Type { get; }
        public bool IsPooled => _member.IsDefined(typeof(TemplateStrPoolAttribute));

        public void Set(object row, object value) => _set(row, value);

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

        internal object Read(BinaryReader data)
        {
            object value = _kind switch
            {
                TypeCode.String => data.ReadString(),
                TypeCode.Int32 => (int)data.Read7BitEncodedInt64(),
                TypeCode.Single => data.ReadSingle(),
                TypeCode.Boolean => data.ReadBoolean(),
                TypeCode.Int64 => data.Read7BitEncodedInt64(),
                TypeCode.Double => data.ReadDouble(),
                TypeCode.Byte => (byte)data.Read7BitEncodedInt64(),
                TypeCode.Int16 => (short)data.Read7BitEncodedInt64(),
                TypeCode.UInt16 => (ushort)data.Read7BitEncodedInt64(),
                TypeCode.UInt32 => (uint)data.Read7BitEncodedInt64(),
                _ => throw new FormatException($"{Name}: a table can't hold {Type.Name}"),
            };
            return Type.IsEnum ? Enum.ToObject(Type, value) : value;
        }

        internal void Write(BinaryWriter data, object value)
        {
            if (value is string text)
                data.Write(text);
            else if (value is float single)
                data.Write(single);
            else if (value is double number)
                data.Write(number);
            else if (value is bool flag)
                data.Write(flag);
            else
                data.Write7BitEncodedInt64(Convert.ToInt64(value));
        }
    }

    // Calling a property by reflection has a program made for each one: a delegate comes cheaper.
    static Action<object, object> SetterOf(PropertyInfo property) =>
        ((ISetter)Activator.CreateInstance(typeof(Setter<,>).MakeGenericType(property.DeclaringType!, property.PropertyType), property)!).Set;

    interface ISetter
    {
        void Set(object row, object value);
    }

    sealed class Setter<TRow, TValue>(PropertyInfo property) : ISetter where TRow : class
    {
        readonly Action<TRow, TValue> _set = property.SetMethod!.CreateDelegate<Action<TRow, TValue>>();
        public void Set(object row, object value) => _set((TRow)row, (TValue)value);
    }

    /// <summary>What the rows of a class hold, by name.</summary>
    public static Dictionary<string, Column> Columns(Type row) =>
        row.GetMembers(BindingFlags.Instance | BindingFlags.Public)
            .Where(static member => member is FieldInfo { IsInitOnly: false } or PropertyInfo { SetMethod.IsPublic: true })
            .ToDictionary(static member => member.Name, static member => new Column(member));

    /// <summary>Small rows within a cell: "Index=1 Pos=0,0,-6; Index=2 Pos=38,0,30".</summary>
    public static T[] Inner<T>(string cell) where T : class, new()
    {
        var columns = Columns(typeof(T));
        return [.. cell.Split(';', StringSplitOptions.RemoveEmptyEntries).Select(text =>
        {
            var row = new T();
            foreach (var value in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                if (value.Split('=', 2) is [var name, var content] && columns.TryGetValue(name, out var column))
                    column.Set(row, column.Parse(content));
                else
                    throw new FormatException($"{typeof(T).Name} has no {value}");
            return row;
        })];
    }

    /// <param name="columns">Their names; others keep what the row class begins with.</param>
    /// <param name="rows">The values of each row in the order of the columns; null, or left out at the end, where there is none.</param>
    /// <param name="str2Id">Takes a text into the string pool and tells its number, or 0 to leave the text in the table.</param>
    public static byte[] Write(Type row, IReadOnlyList<string> columns, IReadOnlyList<object?[]> rows, Func<string, int> str2Id)
    {
        var file = new MemoryStream();
        var data = new BinaryWriter(file);
        data.Write(rows.Count);
        for (var i = 0; i < columns.Count; i++)
        {
            var column = Find(row, row.GetFields(), columns[i]);
            var isPooled = column.IsPooled;
            data.Write(column.Name);
            foreach (var values in rows)
            {
                var value = values.ElementAtOrDefault(i);
                var id = isPooled && value is string text ? str2Id(text) : 0;
                data.Write((byte)(value is null ? Cell.Empty : id == 0 ? Cell.Value : Cell.Pooled));
                if (id != 0)
                    data.Write7BitEncodedInt(id);
                else if (value is not null)
                    column.Write(data, value);
            }
        }
        return file.ToArray();
    }

    /// <summary>All rows of a table. Not generic: hundreds of row classes would each have their own code.</summary>
    /// <param name="newRows">Makes the list for so many.</param>
    internal static object[] Read(Type row, ReadOnlyMemory<byte> file, Func<int, object[]> newRows)
    {
        if (!MemoryMarshal.TryGetArray(file, out var bytes))
            throw new FormatException("the data of a table must lie in an array");
        var data = new BinaryReader(new MemoryStream(bytes.Array!, bytes.Offset, bytes.Count));
        var count = data.ReadInt32();
        if (count < 0 || count > bytes.Count - data.BaseStream.Position)
            throw new FormatException($"{count} rows in {bytes.Count} bytes");
        var rows = newRows(count);
        for (var i = 0; i < rows.Length; i++)
            rows[i] = Activator.CreateInstance(row)!;
        var pool = StrPoolData.Current.Alive();
        var fields = row.GetFields();
        while (data.BaseStream.Position < bytes.Count)
        {
            var column = Find(row, fields, data.ReadString());
            foreach (var values in rows)
                switch ((Cell)data.ReadByte())
                {
                    case Cell.Value:
                        column.Set(values, column.Read(data));
                        break;
                    case Cell.Pooled:
                        var id = data.Read7BitEncodedInt();
                        if (pool?.GetTpl(id) is { } text)
                            column.Set(values, text);
                        break;
                }
        }
        return rows;
    }

    // Asking the class for one field after the other would go through all its fields each time.
    static Column Find(Type row, FieldInfo[] fields, string name) =>
        new((MemberInfo?)Array.Find(fields, field => field.Name == name) ?? row.GetProperty(name)
            ?? throw new FormatException($"{row.Name} has no column {name}"));
}
