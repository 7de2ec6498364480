namespace Vela.Client;

/// <summary>
/// What came while the bag was full. It stays here until the player takes it into the bag; the panel
/// <see cref="TempPackagePanel"/> is for that.
/// </summary>
public sealed class TempPackageDataView() : BagDataView(DataViewRecordNameDefine.VIEWPORT_TEMP_BOX, ItemContainerType.TempBag)
{
    /// <summary>How many pieces and stacks it can hold.</summary>
    public int numItemsMax { get; private set; } = 999;

    protected override void ReadSize()
    {
        base.ReadSize();
        if (TemplateManager.GetTemplateData<TempBagData>()?.GetAll() is [var row, ..])
            numItemsMax = row.numMax;
    }

    /// <summary>Whether so many more find room in the bag and here together.</summary>
    public bool isExistFreeItems(int num_free) => Instance.Get<PackageDataView>()!.packageViewProp.FreePackBoxCount + numItemsMax - mPackItems.Count >= num_free;

    /// <summary>By their unique ids.</summary>
    public DictionaryEx<string, PackDataViewBaseItem> GetCertainKindOfItems(ItemInfoType type) => ByUid(info => info.itemType == type);

    /// <inheritdoc cref="GetCertainKindOfItems"/>
    /// <param name="type">A whole type number.</param>
    public DictionaryEx<string, PackDataViewBaseItem> GetSubCertainKindOfItems(int type) => ByUid(info => info.iItemType == type);
}

public sealed class TempBag : ITemplate<int>
{
    public int ID;
    public int numMax;

    public int GetKey() => ID;
}

public sealed class TempBagData : TemplateDict<int, TempBag>;
