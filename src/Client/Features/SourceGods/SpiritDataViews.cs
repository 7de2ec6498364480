/*
 * Keeps the client's view of the source god's gear: one box for the bag, one for what is worn,
 * both with the same entry type. When a box reads an object, the entry takes its values from the
 * item info and the object's properties, and Tell passes the change to the registered callbacks.
 * Follow wraps those callbacks for panels and badges that only need to know that something
 * changed. A bag piece is judged against the worn box through IsDear, which looks up the piece of
 * the same slot and compares their worth.
 */
namespace Vela.Client;

/// <summary>Gear of a source god, or stones for it.</summary>
public sealed class PackDataViewSpiritBoxItem : PackDataViewBaseItem
{
    /// <summary>
    /// A basePackage of 0 means no base pack: Packs leaves it out and BattleAbility is then 0,
    /// whatever was added by chance.
    /// </summary>
    public int basePackage, decompose, amount;
    /// <summary>Packs that were added by chance, separated by commas.</summary>
    public string blueAddPackage = "", purpleAddPackage = "";
    /// <summary>A <see cref="GodEquipType"/>.</summary>
    public int slotType;

    /// <summary>
    /// Null until first asked for. Read sets it back to null, because the packs it was reckoned
    /// from may have changed.
    /// </summary>
    int? _battleAbility;

    /// <summary>
    /// An entry without item info counts as colour 0, below every real threshold such as RedLevel.
    /// </summary>
    public int Color => itemInfo?.iColorLevel ?? 0;
    public bool IsStone => itemInfo?.strID == SpiritEquipConfigData.Stone;

    /// <summary>All packs that it has.</summary>
    public IEnumerable<int> Packs => (basePackage == 0 ? [] : (int[])[basePackage]).Concat(BeastPacks.Numbers(blueAddPackage)).Concat(BeastPacks.Numbers(purpleAddPackage));

    /// <summary>What it is worth, reckoned once: grids and badges ask for all pairs.</summary>
    public int BattleAbility => _battleAbility ??= basePackage == 0 ? 0 : UtilsProp.GetSpiritBattleAbility(SpiritPacks.Sum(Packs), 1);

    /// <summary>
    /// True for an empty slot or a strictly higher worth: 120 against a worn 100 is dear, 100
    /// against 100 is not. Things with slot type 0 are never dear.
    /// </summary>
    public override bool IsDear => Instance.Get<SpiritEquipBoxDataView>()!.IsGain(this);

    /// <summary>
    /// The slot comes from the item info and not from the object, and is 0 for an item that isn't
    /// spirit equipment.
    /// </summary>
    internal void Read(IGameObject o)
    {
        (_battleAbility, slotType) = (null, (itemInfo as SpiritEquipItemInfo)?.slotType ?? 0);
        // For other items the object's properties are not read, so amount and packs stay as they
        // were.
        if (itemInfo is not { IsSpiritDebris: true })
            return;
        o.QueryPropInt("Amount", ref amount);
        o.QueryPropInt("BasePackage", ref basePackage);
        o.QueryPropString("BlueAddPackage", ref blueAddPackage);
        o.QueryPropString("PurpleAddPackage", ref purpleAddPackage);
        o.QueryPropInt("Decompose", ref decompose);
    }

    /// <summary>One that nobody has.</summary>
    public static PackDataViewSpiritBoxItem Of(SpiritEquipItemInfo info) => new() { itemInfo = info, basePackage = info.strBasePackage, slotType = info.slotType };
}

/// <summary>Gear that the god doesn't wear, and stones. A thing that changes gets a new entry.</summary>
public sealed class SpiritBoxDataView() : BoxDataView<PackDataViewSpiritBoxItem>(DataViewRecordNameDefine.VIEWPORT_SPIRIT_BOX, keepsEntries: false), IChanging
{
    /// <param name="type">A thing came, went or changed.</param>
    /// <param name="index">Its place.</param>
    public delegate void SpiritBoxUpdateCallback(UpdataType type, string index);

    /// <summary>
    /// The lowest colour that can be recast: 5 passes, 4 doesn't. The recast button of the tips
    /// panel uses it too.
    /// </summary>
    public const int RedLevel = 5;

    public SortedDictionary<int, PackDataViewSpiritBoxItem> selfSpiritBoxDatas => Entries;

    readonly CallList<SpiritBoxUpdateCallback> spiritBoxUpdateCallback = new();

    public void RegistSpiritBoxUpdateCallback(SpiritBoxUpdateCallback callback) => spiritBoxUpdateCallback.Add(callback);
    public void UnRegistSpiritBoxUpdateCallback(SpiritBoxUpdateCallback callback) => spiritBoxUpdateCallback.Remove(callback);

    /// <summary>
    /// Gives back the action that ends the following, so the caller must keep it and run it once
    /// done.
    /// </summary>
    public Action Follow(Action changed)
    {
        // Kept in a variable because removal needs the very delegate that was added. Writing the
        // lambda twice would make two different ones.
        SpiritBoxUpdateCallback callback = (_, _) => changed();
        RegistSpiritBoxUpdateCallback(callback);
        return () => UnRegistSpiritBoxUpdateCallback(callback);
    }

    protected override void Read(PackDataViewSpiritBoxItem entry, IGameObject o) => entry.Read(o);
    protected override void Tell(UpdataType type, string index) => spiritBoxUpdateCallback.Tell(call => call(type, index));

    /// <summary>
    /// A new list, so a caller can go through it while the bag changes.
    /// </summary>
    public List<PackDataViewSpiritBoxItem> GetAll() => [.. Entries.Values];
    /// <summary>What can be rolled again.</summary>
    public List<PackDataViewSpiritBoxItem> GetRedAndAbove() => [.. Entries.Values.Where(static entry => entry.Color >= RedLevel)];
    /// <summary>Pieces without stones.</summary>
    public List<PackDataViewSpiritBoxItem> GetSpiritBoxItems() => [.. Entries.Values.Where(static entry => !entry.IsStone)];
    /// <summary>Pieces for a slot, the best first.</summary>
    public List<PackDataViewSpiritBoxItem> GetSpiritBoxItems(int slotType) =>
        [.. Entries.Values.Where(entry => entry.slotType == slotType && entry.itemInfo?.IsSpiritDebris == true).OrderByDescending(static entry => entry.Color).ThenByDescending(static entry => entry.index)];

    /// <summary>
    /// Looks for the kind of item, and the first in order of place wins. The methods below take the
    /// id of a single piece instead.
    /// </summary>
    public PackDataViewSpiritBoxItem? Get(string strId) => Entries.Values.FirstOrDefault(entry => entry.itemInfo?.strID == strId);
    public PackDataViewSpiritBoxItem? GetAttributeInfo(string equipId) => Find(equipId);
    /// <summary>
    /// Null when the piece isn't there. A piece that is found must have item info.
    /// </summary>
    public string? GetStrId(string equipId) => Find(equipId)?.itemInfo!.strID;
    public bool IsExist(string equipId) => Find(equipId) is not null;
    /// <summary>
    /// Adds up all stacks of that kind: 20 and 5 give 25, and none gives 0.
    /// </summary>
    public int GetOrderStoneNum(string strId) => Entries.Values.Where(entry => entry.itemInfo?.strID == strId).Sum(static entry => entry.amount);

    /// <summary>
    /// Any entry that isn't a stone counts, whatever its slot or colour.
    /// </summary>
    public bool BagIsHaveEquip() => Entries.Values.Any(static entry => !entry.IsStone);
    public bool BagIsHaveOrderStone() => Entries.Values.Any(static entry => entry.IsStone);
    /// <summary>
    /// Must use the same test as GetRedAndAbove, or it would promise pieces that the list doesn't
    /// have.
    /// </summary>
    public bool BagIsHaveRecastEquip() => Entries.Values.Any(static entry => entry.Color >= RedLevel);
}

/// <summary>What the god wears, by its slots.</summary>
public sealed class SpiritEquipBoxDataView() : BoxDataView<PackDataViewSpiritBoxItem>(DataViewRecordNameDefine.VIEWPORT_SPIRIT_EQUIP_BOX, keepsEntries: true), IChanging
{
    /// <inheritdoc cref="SpiritBoxDataView.SpiritBoxUpdateCallback"/>
    public delegate void SpiritEquipBoxUpdateCallback(UpdataType type, string index);

    public SortedDictionary<int, PackDataViewSpiritBoxItem> selfSpiritEquipBoxDatas => Entries;

    readonly CallList<SpiritEquipBoxUpdateCallback> spiritEquipBoxUpdateCallback = new();

    public void RegistSpiritEquipUpdateCallback(SpiritEquipBoxUpdateCallback callback) => spiritEquipBoxUpdateCallback.Add(callback);
    public void UnRegistSpiritEquipUpdateCallback(SpiritEquipBoxUpdateCallback callback) => spiritEquipBoxUpdateCallback.Remove(callback);

    /// <summary>
    /// Works as in the bag's view: the returned action removes the same delegate that was added.
    /// </summary>
    public Action Follow(Action changed)
    {
        SpiritEquipBoxUpdateCallback callback = (_, _) => changed();
        RegistSpiritEquipUpdateCallback(callback);
        return () => UnRegistSpiritEquipUpdateCallback(callback);
    }

    protected override void Read(PackDataViewSpiritBoxItem entry, IGameObject o) => entry.Read(o);
    protected override void Tell(UpdataType type, string index) => spiritEquipBoxUpdateCallback.Tell(call => call(type, index));

    /// <summary>
    /// The key of an entry is taken as its slot number, which IsGain and IsOutgrown rely on. An
    /// empty slot gives null.
    /// </summary>
    public PackDataViewSpiritBoxItem? GetEquipInfoByIdx(int slotType) => Entries.GetValueOrDefault(slotType);
    public PackDataViewSpiritBoxItem? GetSameSlotType(int slotType) => GetEquipInfoByIdx(slotType);
    public bool isExitEquipBox(int slotType) => Entries.ContainsKey(slotType);

    /// <summary>A piece is better than what is worn in its place.</summary>
    public bool IsGain(PackDataViewSpiritBoxItem piece) => piece.slotType != 0 && (GetEquipInfoByIdx(piece.slotType) is not { } worn || worn.BattleAbility < piece.BattleAbility);

    /// <summary>What is worn in its place has a better colour.</summary>
    public bool IsOutgrown(PackDataViewSpiritBoxItem piece) => GetEquipInfoByIdx(piece.slotType)?.Color > piece.Color;

    /// <summary>The packs of all pieces.</summary>
    public IEnumerable<int> GetAtttibuteInfo() => Entries.Values.SelectMany(static piece => piece.Packs);
}
