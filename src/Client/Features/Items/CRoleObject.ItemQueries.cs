namespace Vela.Client;

public partial class CRoleObject // what it has of an item
{
    public PackDataViewBaseItem? GetItemByUID(string uid) => GetPackageItemData().GetPackItemByUID(uid);

    public int GetItemCountByItemId(string? itemid) => string.IsNullOrEmpty(itemid) ? 0 : GetPackageItemData().GetPackItemCountByItemId(itemid);

    /// <summary>The piece to spend first: one that is bound to the role.</summary>
    public string? GetFirstUIDByItemId(string itemid) => BoundFirst(itemid).FirstOrDefault()?.uniqueId;

    /// <summary>Pieces to spend until there are so many, or all.</summary>
    public List<PackDataViewBaseItem> GetUIDsByItemId(string itemid, int num)
    {
        var (found, count) = (new List<PackDataViewBaseItem>(), 0);
        foreach (var item in BoundFirst(itemid))
        {
            found.Add(item);
            count += item.StackNumber;
            if (count >= num)
                break;
        }
        return found;
    }

    IEnumerable<PackDataViewBaseItem> BoundFirst(string id) => GetPackageItemData().GetListByItemId(id).OrderBy(static item => !item.bLock);

    /// <summary>A slot; -1 without any.</summary>
    public int GetIndexByItemId(string itemid) => GetPackageItemData().GetListByItemId(itemid) is [var first, ..] ? first.index : -1;

    /// <param name="type">An <see cref="ItemInfoType"/>.</param>
    public DictionaryEx<string, PackDataViewBaseItem> GetCertainKindOfItems(int type) => GetPackageItemData().GetCertainKindOfItems((ItemInfoType)type, 0);
    /// <inheritdoc cref="GetCertainKindOfItems"/>
    public int GetCountOfKindItems(int type) => GetCertainKindOfItems(type).Count;

    /// <summary>How often it was born again.</summary>
    public int RebirthLevel => ReadInt("Job") / 10;

    /// <summary>By how much an item raises what kills give.</summary>
    public float GetExpUpRateByID(string id)
    {
        const string constant = "ExpItems"; // "id:rate,id:rate"
        var rates = GameConfigManager.GetStrVal(constant);
        if (rates.Length == 0)
            LogHelper.ErrorFormat("ID:{0} in GameConstClient.xml Errpr", constant);
        foreach (var pair in rates.Split(','))
            if (pair.Split(':') is [var item, var rate] && item == id)
                return TemplateUtilTools.FloatParse(rate);
        return 0;
    }
}
