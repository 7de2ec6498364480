namespace Vela.Client;

public partial class CRoleObject // the market, where prices move
{
    public delegate void OnGetCommerceListCompleted();

    /// <summary>An amount of a good with its price.</summary>
    public sealed class CommerceItemInfo
    {
        public string strId = "";
        public int price, count;
    }

    /// <summary>The goods by their menus and entries, in the order of the table.</summary>
    public OrderedDictionary<int, OrderedDictionary<int, List<CommerceData>>>? commerceList { get; private set; }
    /// <summary>What the server said of the prices last, by item.</summary>
    public Dictionary<string, float> serList { get; private set; } = [];
    /// <summary>When the prices move next.</summary>
    public long refreshTime { get; private set; }
    public OnGetCommerceListCompleted? onGetCommerceListCallBack { get; set; }
    /// <summary>The market has answered to a purchase or a sale, whatever it said.</summary>
    public UserDelegate onTradedCallBack { get; } = new();

    [RoleTable(DataViewRecordNameDefine.CommerceRecordData)]
    public CommerceRecordData commerceRecordData { get; } = new();

    /// <summary>Lists the goods, once.</summary>
    public void GetCommerceList()
    {
        if (commerceList is not null)
            return;
        commerceList = [];
        TemplateManager.GetTemplateData<CommerceItemData>()?.Visit(good =>
        {
            if (ChamberTypeData.GetTpl(good.TypeId) is not { } place)
                return;
            if (!commerceList.TryGetValue(place.Type, out var menu))
                commerceList[place.Type] = menu = [];
            if (!menu.TryGetValue(place.SubType, out var entry))
                menu[place.SubType] = entry = [];
            entry.Add(new()
            {
                itemInfo = good, type = place.Type, subType = place.SubType, typeName = GetString(place.sTypeName, StringType.Null), subTypeName = GetString(place.sSubTypeName, StringType.Null),
            });
        });
    }

    public void OnGetCommerceList(ValueList args, int index)
    {
        var answer = new ValueReader(args, index);
        refreshTime = answer.Long();
        serList = [];
        foreach (var (id, rate) in answer.Rows(static row => (row.Text(), row.Float())))
            serList[id] = rate;
        RefreshCommerceList();
    }

    /// <summary>A good of which the server says nothing keeps its price.</summary>
    public void RefreshCommerceList()
    {
        GetCommerceList();
        foreach (var good in CommerceGoods)
            good.priceRate = serList.GetValueOrDefault(good.itemInfo.ID.ToString(), good.priceRate);
        onGetCommerceListCallBack?.Invoke();
    }

    /// <summary>All goods of the market.</summary>
    internal IEnumerable<CommerceData> CommerceGoods => commerceList?.Values.SelectMany(static menu => menu.Values).SelectMany(static entry => entry) ?? [];
}
