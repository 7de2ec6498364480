namespace Vela.Client.Core;

/// <summary>A property as the server's schema describes it; messages name it by its place there.</summary>
/// <param name="nType">An <see cref="OuterDataType"/>.</param>
public record struct PropData(string strName, int nType);

/// <summary>
/// The server's list of properties. It outlives a login: its digest tells the server next time
/// that the list need not be sent again.
/// </summary>
public sealed class PropertyTables
{
    static readonly PropertyTables ms_Instance = new();

    string? m_propMd5;
    List<PropData>? m_PropList;

    public static PropertyTables Instance() => ms_Instance;

    public void Initilize(string propMd5, List<PropData> propList)
    {
        m_propMd5 = propMd5;
        m_PropList = propList;
    }

    public string? GetMd5() => m_propMd5;
    public List<PropData>? GetPropTables() => m_PropList;

    public bool GetPropByIndex(int nIndex, ref PropData prop)
    {
        if (m_PropList == null || (uint)nIndex >= (uint)m_PropList.Count)
            return false;
        prop = m_PropList[nIndex];
        return true;
    }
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

/// <summary>The server's list of record tables, kept like <see cref="PropertyTables"/>.</summary>
public sealed class RecordTables
{
    static readonly RecordTables ms_Instance = new();

    string? m_recordMd5;
    List<RecData>? m_recList;

    public static RecordTables Instance() => ms_Instance;

    public void Initilize(string recMd5, List<RecData> recList)
    {
        m_recordMd5 = recMd5;
        m_recList = recList;
    }

    public string? GetMd5() => m_recordMd5;
    public List<RecData>? GetRecTables() => m_recList;

    public bool GetRecByIndex(int nIndex, ref RecData rec)
    {
        if (m_recList == null || (uint)nIndex >= (uint)m_recList.Count)
            return false;
        rec = m_recList[nIndex];
        return true;
    }
}

/// <summary>One entry of a menu that the server offers.</summary>
public sealed class MenuData
{
    public int nType, nMark;
    public string info = "";
}
