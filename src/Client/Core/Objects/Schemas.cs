using System.Diagnostics.CodeAnalysis;

namespace Vela.Client.Core;

/// <summary>A property as the server's schema describes it; messages name it by its place there.</summary>
/// <param name="nType">An <see cref="OuterDataType"/>.</param>
public record struct PropData(string strName, int nType)
{
    public uint nCount;

    public static readonly PropData zero = new("", 0);
}

/// <summary>
/// A list that messages refer to by index. It outlives a login: its digest tells the server next time
/// that the list need not be sent again.
/// </summary>
public abstract class SchemaTables<T>
{
    string? _md5;

    protected List<T>? Entries { get; private set; }

    public void Initilize(string md5, List<T> entries)
    {
        _md5 = md5;
        Entries = entries;
    }

    /// <summary>None before the server sent the list.</summary>
    public string? GetMd5() => _md5;

    protected bool Find(int index, [MaybeNullWhen(false)] out T entry)
    {
        var known = Entries != null && (uint)index < (uint)Entries.Count;
        entry = known ? Entries![index] : default;
        return known;
    }
}

/// <summary>The properties that the server's objects can have.</summary>
public sealed class PropertyTables : SchemaTables<PropData>
{
    static readonly PropertyTables ms_Instance = new();

    public static PropertyTables Instance() => ms_Instance;

    public List<PropData>? GetPropTables() => Entries;
    public bool GetPropByIndex(int nIndex, out PropData prop) => Find(nIndex, out prop);
}

/// <summary>A record table as the server's schema describes it.</summary>
public sealed class RecData
{
    public string strName = "";
    public int nCols;
    readonly Dictionary<int, int> ColTypes = [];

    /// <summary>Types a column; false when it has a type already, which stays.</summary>
    /// <param name="nType">An <see cref="OuterDataType"/>.</param>
    public bool AddRecColType(int index, int nType) => ColTypes.TryAdd(index, nType);

    public int GetColType(int index) => ColTypes.GetValueOrDefault(index);
}

/// <summary>The record tables that the server's objects can have.</summary>
public sealed class RecordTables : SchemaTables<RecData>
{
    static readonly RecordTables ms_Instance = new();

    public static RecordTables Instance() => ms_Instance;

    public List<RecData>? GetRecTables() => Entries;
    public bool GetRecByIndex(int nIndex, [MaybeNullWhen(false)] out RecData rec) => Find(nIndex, out rec);
}

/// <summary>One entry of a menu that the server offers.</summary>
public sealed class MenuData
{
    public int nType, nMark;
    public string info = "";
}
