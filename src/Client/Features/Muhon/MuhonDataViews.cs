namespace Vela.Client;

/// <summary>A muhon, in its bag or worn.</summary>
public sealed class PackDataViewMuhonItem : PackDataViewBaseItem
{
    public int level = 1;
    public int basePackage, strPackage, subType, upType, category;

    MuhonUpLevelTpl? Levels => MuhonUpLevelData.GetTpl(upType);

    /// <summary>The highest level.</summary>
    public int maxLvel => Levels?.GetItems().Count ?? 0;
    /// <summary>What the next level costs.</summary>
    public int upCost => Levels?.GetUpInfoByLevel(level)?.UpCost ?? 0;
    /// <summary>What it brings to take it apart.</summary>
    public int decGet => Levels?.GetUpInfoByLevel(level)?.DecGet ?? 0;

    public BasePropTpl? baseProp => TemplateManager.GetTemplateData<MuhonBasePackData>()?.GetTemplate(basePackage, allowNull: true);
    public BasePropTpl? addProp => TemplateManager.GetTemplateData<MuhonStrPackData>()?.GetTemplate(strPackage, allowNull: true);

    public override bool IsDear => level > 1 || Instance.Get<MuhonEquipDataView>()!.IsGain(this);

    /// <param name="level">-1 for its own.</param>
    public BasePropTpl? GetProps(int level = -1) => baseProp?.CombinePackWithRatio(addProp, (level == -1 ? this.level : level) - 1);

    /// <summary>One that nobody has.</summary>
    public static PackDataViewMuhonItem Of(MuhonItemInfo info) => new()
    {
        itemInfo = info, basePackage = info.basePackage, strPackage = info.strPackage, upType = info.upType, subType = info.subType, category = info.category,
    };
}

public abstract class MuhonDataView(int viewId) : BoxDataView<PackDataViewMuhonItem>(viewId, keepsEntries: true)
{
    public override void on_view_object_prop_changed(IGameObject obj, string strName, Value value)
    {
        if (Entries.ContainsKey(PlaceOf(obj.GetIdent())))
            base.on_view_object_prop_changed(obj, strName, value);
        else
            Tell(UpdataType.CHANAGE, obj.GetIdent());
    }

    protected override void Read(PackDataViewMuhonItem entry, IGameObject o)
    {
        static int Number(IGameObject o, string name)
        {
            var value = 0;
            o.QueryPropInt(name, ref value);
            return value;
        }
        (entry.level, entry.basePackage, entry.strPackage) = (Number(o, "Level"), Number(o, "BasePackage"), Number(o, "StrPackage"));
        (entry.subType, entry.upType, entry.category) = (Number(o, "SubType"), Number(o, "UpType"), Number(o, "Category"));
    }
}

/// <summary>Muhon that nobody wears.</summary>
public sealed class MuhonBagDataView() : MuhonDataView(DataViewRecordNameDefine.VIEWPORT_MUHON_BOX)
{
    public SortedDictionary<int, PackDataViewMuhonItem> muhonDataViewObjectItems => Entries;
    public UserDelegate muhonBagDelegate { get; } = new();
    /// <summary>A recipe was tried: gets a <see cref="MuhonComposeRet"/> and what it was to make.</summary>
    public UserDelegate onMuhonComposeSuccess { get; } = new();

    protected override void Tell(UpdataType type, string index) => muhonBagDelegate.ExecuteCalls([]);

    public int GetEmptyIndex() => FirstFree(1);

    /// <summary>Those of the core first, then the best.</summary>
    public List<PackDataViewMuhonItem> GetSortBagItems() =>
        [.. Entries.Values.OrderBy(static muhon => muhon.category).ThenByDescending(static muhon => muhon.itemInfo!.iColorLevel).ThenByDescending(static muhon => muhon.index)];

    public List<PackDataViewMuhonItem> GetPackItemsByItemId(string id) => [.. Entries.Values.Where(muhon => muhon.itemInfo!.strID == id)];

    /// <param name="excluded">Sub types that don't count.</param>
    public int GetPackItemCountByCategory(int category, List<int> excluded)
    {
        var count = 0;
        foreach (var (_, muhon) in Entries)
            if (muhon.category == category && !excluded.Contains(muhon.subType))
                count++;
        return count;
    }
}

/// <summary>Muhon that the role wears. As many places are there as are open.</summary>
public sealed class MuhonEquipDataView() : MuhonDataView(DataViewRecordNameDefine.VIEWPORT_MUHON)
{
    public SortedDictionary<int, PackDataViewMuhonItem> muhonEquipDataViewObjectItems => Entries;
    public UserDelegate muhonEquipDelegate { get; } = new();

    /// <summary>A place has opened.</summary>
    public Signal Resized { get; } = new();

    protected override void Tell(UpdataType type, string index) => muhonEquipDelegate.ExecuteCalls([]);

    public override void on_view_property(string view_id, int count)
    {
        base.on_view_property(view_id, count);
        ReadCapacity();
        Resized.Raise();
    }

    /// <summary>Where one of a category goes: a place of the soul that is free, otherwise the first.</summary>
    public int GetEmptyIndex(int category) => category == (int)MuhonCategory.MUHON_CATEGORY_SOUL ? FirstFree(2) : 1;

    /// <summary>Something plainer of its category is worn, or it is among the best for the places that are still empty.</summary>
    public bool IsGain(PackDataViewMuhonItem muhon)
    {
        var empty = Enumerable.Range(1, mCapactity).Count(place => !Entries.ContainsKey(place) && MuhonPosConfigData.GetTpl(place)?.Category == muhon.category);
        return Entries.Values.Any(worn => worn.category == muhon.category && worn.itemInfo!.iColorLevel < muhon.itemInfo!.iColorLevel)
            || Instance.Get<MuhonBagDataView>()!.GetSortBagItems().Where(other => other.category == muhon.category).Take(empty).Contains(muhon);
    }

    /// <summary>What all of them give.</summary>
    public BasePropTpl GetTotalProps()
    {
        var total = new BasePropTpl();
        foreach (var muhon in Entries.Values)
            total = total.CombinePack(muhon.GetProps()) ?? total;
        return total;
    }

    /// <summary>Sub types that those worn shut out.</summary>
    public List<int> GetMutexTypes() =>
        TemplateManager.GetTemplateData<MuhonMutexData>() is { } rules ? [.. Entries.Values.SelectMany(muhon => rules.ExcludedBy(muhon.subType)).Distinct()] : [];
}
