/*
 * Keeps two sets of beast gear by place, fed by the callbacks of a game view, and tells listeners
 * when a place changes. An added object goes through Take, which finds its item info, lets the
 * subclass read its properties and stores it in Pieces. Tell then calls Forget before it calls a
 * listener, so values reckoned earlier are gone by the time somebody asks. The bag keeps a lookup
 * by slot and the worn gear keeps sums by beast, both filled by the first question after a change.
 * Whoever registers a callback has to unregister it.
 */
using System.Globalization;

namespace Vela.Client;

/// <summary>Gear of beasts by its places, from 1. Listeners take themselves back: they outlast the container, which is new in each scene.</summary>
public abstract class BeastDataView<TItem, TCall>(int viewId) : RoleDataView(viewId.ToString(CultureInfo.InvariantCulture))
    where TItem : PackDataViewBeastBoxItem, new() where TCall : Delegate
{
    readonly CallList<TCall> _listeners = new();

    /// <summary>
    /// Keyed by the object's index in the view and sorted by it, so the values come out in the
    /// order of their places.
    /// </summary>
    protected SortedDictionary<int, TItem> Pieces { get; } = [];

    protected void Regist(TCall callback) => _listeners.Add(callback);
    protected void UnRegist(TCall callback) => _listeners.Remove(callback);

    /// <summary>Reads what only some things have.</summary>
    protected abstract void Read(TItem piece, IGameObject o);
    /// <summary>
    /// TCall is known here only as some delegate, so the subclass has to invoke it with its own
    /// signature.
    /// </summary>
    protected abstract void Call(TCall listener, UpdataType type, string index);
    /// <summary>Something is there, gone or different: what was reckoned of it no longer holds.</summary>
    protected abstract void Forget();

    public override void on_create_view(string view_id, int capacity)
    {
        base.on_create_view(view_id, capacity);
        Clear();
    }

    public override void on_delete_view(string view_id)
    {
        base.on_delete_view(view_id);
        Clear();
    }

    /// <summary>
    /// Leaves the listeners registered and doesn't tell them anything: only single places are
    /// announced.
    /// </summary>
    void Clear()
    {
        Pieces.Clear();
        Forget();
    }

    /// <summary>
    /// Listeners are told even when the object isn't found or Take knows no such item, so a
    /// listener must be ready to find the place empty.
    /// </summary>
    public override void on_view_addObject(string view_id, string obj_index)
    {
        base.on_view_addObject(view_id, obj_index);
        if (GetView(view_id)?.GetObject(obj_index) is { } o)
            Take(PlaceOf(obj_index), o);
        Tell(UpdataType.ADD, obj_index);
    }

    /// <summary>
    /// Taking out a place that was never stored changes nothing in Pieces, but the listeners are
    /// still told.
    /// </summary>
    public override void on_view_removeObject(string view_id, string obj_index)
    {
        base.on_view_removeObject(view_id, obj_index);
        Pieces.Remove(PlaceOf(obj_index));
        Tell(UpdataType.REMOVE, obj_index);
    }

    /// <summary>
    /// Throws when the index isn't a whole number.
    /// </summary>
    static int PlaceOf(string index) => int.Parse(index, CultureInfo.InvariantCulture);

    /// <summary>
    /// Builds a new piece from the object's properties and replaces what was in the place. An
    /// unknown item is logged and the method returns before storing, so the place then stays as it
    /// was.
    /// </summary>
    protected void Take(int place, IGameObject o)
    {
        var config = "";
        o.QueryPropString("Config", ref config);
        if (UtilsItem.GetItemInfo(config, 0) is not { } info)
        {
            LogHelper.Error($"[Beasts] there is no item {config} (place {place})");
            return;
        }
        var piece = new TItem { itemInfo = info, index = place, isBattleAbilityDirty = true };
        o.QueryPropString("UniqueID", ref piece.uniqueId);
        o.QueryPropInt("Amount", ref piece.stackNumber);
        (info.strID, info.uniqueId) = (config, piece.uniqueId);
        // Has to come before the copy of level and star to the item info, because Read is what
        // fills them.
        Read(piece, o);
        if (info is BeastDebrisItemInfo own)
            (own.level, own.star) = (piece.level, piece.star);
        Pieces[place] = piece;
    }

    /// <summary>
    /// What stones have too. ReadPiece starts with it, so a property added here is read for gear as
    /// well.
    /// </summary>
    protected static void ReadFood(TItem piece, IGameObject o)
    {
        o.QueryPropInt("Level", ref piece.level);
        o.QueryPropInt("SmeltExp", ref piece.smeltExp);
        o.QueryPropInt("Gold", ref piece.goldNum);
    }

    /// <summary>
    /// What gear has beyond a stone. The bag uses it for some entries, the worn view for each of
    /// its own.
    /// </summary>
    protected static void ReadPiece(TItem piece, IGameObject o)
    {
        ReadFood(piece, o);
        o.QueryPropInt("Star", ref piece.star);
        o.QueryPropInt64("TotalExp", ref piece.totalExp);
        o.QueryPropInt("BasePackage", ref piece.basePackage);
        o.QueryPropInt("StrPackage", ref piece.strPackage);
        o.QueryPropString("ModifyAddPackage", ref piece.modifyAddPackage);
    }

    /// <summary>
    /// Forgets first and tells afterwards: a listener that asks at once for a sum or for the pieces
    /// of a slot gets them from the new state.
    /// </summary>
    protected void Tell(UpdataType type, string index)
    {
        Forget();
        _listeners.Tell(listener => Call(listener, type, index));
    }
}

/// <summary>Gear of beasts that nobody wears, and stones.</summary>
public sealed class BeastBoxDataView() : BeastDataView<PackDataViewBeastBoxItem, BeastBoxDataView.BeastBoxUpdateCallback>(DataViewRecordNameDefine.VIEWPORT_BEAST_BOX)
{
    public delegate void BeastBoxUpdateCallback(UpdataType type, string index);

    /// <summary>Pieces by where they are worn; none while nobody has asked since the last change.</summary>
    ILookup<int, PackDataViewBeastBoxItem>? _bySlot;

    /// <summary>
    /// Set once the base has handled the new view, and null again when the view is deleted.
    /// </summary>
    public IGameView? mPackView { get; private set; }
    public SortedDictionary<int, PackDataViewBeastBoxItem> selfBeastBoxDatas => Pieces;

    /// <summary>How many things it can hold.</summary>
    public int mCapactity
    {
        get
        {
            // Stays 0 without a view. Otherwise the view is asked on each call and nothing is
            // remembered.
            var capacity = 0;
            mPackView?.QueryPropInt("Capacity", ref capacity);
            return capacity;
        }
    }

    public void RegistBeastBoxUpdateCallback(BeastBoxUpdateCallback callback) => Regist(callback);
    public void UnRegistBeastBoxUpdateCallback(BeastBoxUpdateCallback callback) => UnRegist(callback);
    /// <summary>
    /// Wraps a callback without arguments for those who only need to know that something changed;
    /// type and index are dropped.
    /// </summary>
    public IChanging Changes => new Changing<BeastBoxUpdateCallback>(Regist, UnRegist, static changed => (_, _) => changed());

    /// <summary>
    /// A new list, which the caller may sort or shorten without touching Pieces. The entries in it
    /// are the shared ones.
    /// </summary>
    public List<PackDataViewBeastBoxItem> GetAll() => [.. Pieces.Values];
    public int GetCount() => Pieces.Count;

    /// <summary>Pieces without stones; 0 for any slot, star or colour.</summary>
    public List<PackDataViewBeastBoxItem> GetBeastBoxItems(int slot, int star, int color) =>
        [.. Pieces.Values.Where(entry => entry.Piece is { } piece && (star == 0 || entry.star == star) && (color == 0 || piece.iColorLevel == color) && (slot == 0 || piece.slotType == slot))];

    /// <summary>Pieces and stones for a slot.</summary>
    public List<PackDataViewBeastBoxItem> GetBeastBoxItems(int slotType) =>
        [.. Pieces.Values.Where(entry => entry.itemInfo is BeastDebrisItemInfo piece && piece.slotType == slotType || entry.itemInfo is BeastStoneItemInfo stone && stone.slotType == slotType)];

    /// <summary>Pieces for a slot, to be read only.</summary>
    public IEnumerable<PackDataViewBeastBoxItem> PiecesFor(int slot) =>
        (_bySlot ??= Pieces.Values.Where(static entry => entry.Piece is not null).ToLookup(static entry => entry.Piece!.slotType))[slot];

    /// <summary>
    /// Goes through the entries one by one and compares the id that Take wrote into the item info.
    /// Null when none matches.
    /// </summary>
    public PackDataViewBeastBoxItem? GetPackItemByUid(string uid) => Pieces.Values.FirstOrDefault(entry => entry.itemInfo?.uniqueId == uid);

    protected override void Read(PackDataViewBeastBoxItem piece, IGameObject o)
    {
        // Decides by kind: gear gets stars, packages and total experience, anything else only
        // level, SmeltExp and Gold.
        if (piece.Piece is not null)
            ReadPiece(piece, o);
        else
            ReadFood(piece, o);
    }

    protected override void Call(BeastBoxUpdateCallback listener, UpdataType type, string index) => listener(type, index);
    protected override void Forget() => _bySlot = null;

    public override void on_create_view(string view_id, int capacity)
    {
        base.on_create_view(view_id, capacity);
        mPackView = GetView(view_id);
    }

    public override void on_delete_view(string view_id)
    {
        base.on_delete_view(view_id);
        mPackView = null;
    }

    /// <summary>What lies here doesn't change: the server takes it out and puts it in anew.</summary>
    public override void on_view_object_prop_changed(IGameObject obj, string strName, Value value)
    {
        // Only places already stored count. The fields are not read again, unlike in the worn
        // view: the entry is marked dirty and announced.
        if (!Pieces.TryGetValue(int.Parse(obj.GetIdent(), CultureInfo.InvariantCulture), out var piece))
            return;
        piece.isBattleAbilityDirty = true;
        Tell(UpdataType.CHANAGE, obj.GetIdent());
    }
}

/// <summary>What beasts wear: see <see cref="BeastRules.PlaceOf"/>.</summary>
public sealed class BeastEquipBoxDataView() : BeastDataView<PackDataViewBeastEquipBoxItem, BeastEquipBoxDataView.BeastEquipBoxUpdateCallback>(DataViewRecordNameDefine.VIEWPORT_BEAST_EQUIP_BOX)
{
    public delegate void BeastEquipBoxUpdateCallback(UpdataType type, string index);

    /// <summary>What all pieces of a beast give together, reckoned when somebody asks.</summary>
    readonly Dictionary<int, BasePropTpl> _sums = [];

    public SortedDictionary<int, PackDataViewBeastEquipBoxItem> selfBeastEquipBoxDatas => Pieces;

    public void RegistBeastEquipUpdateCallback(BeastEquipBoxUpdateCallback callback) => Regist(callback);
    public void UnRegistBeastEquipUpdateCallback(BeastEquipBoxUpdateCallback callback) => UnRegist(callback);
    public IChanging Changes => new Changing<BeastEquipBoxUpdateCallback>(Regist, UnRegist, static changed => (_, _) => changed());

    /// <summary>None when no beast wears anything.</summary>
    public List<PackDataViewBeastEquipBoxItem>? GetAllBesatEquipItem() => Pieces.Count == 0 ? null : [.. Pieces.Values];

    /// <summary>By slot.</summary>
    public List<PackDataViewBeastEquipBoxItem> GetEquipsByBeastID(int id) =>
        [.. Enumerable.Range(1, BeastRules.Slots).Select(slot => GetItem(id, slot)).OfType<PackDataViewBeastEquipBoxItem>()];

    /// <summary>
    /// Adds up the worn pieces at the first question and keeps the sum until Forget. Later callers
    /// get the same kept sum, so treat it as read only.
    /// </summary>
    public BasePropTpl GetEquipsPropByBeastID(int id)
    {
        if (!_sums.TryGetValue(id, out var sum))
            _sums[id] = sum = BeastPacks.Sum(GetEquipsByBeastID(id).Select(static piece => piece.TotalProp));
        return sum;
    }

    /// <summary>Whether the beast wears a whole set.</summary>
    public bool CheckActivity(int id)
    {
        // Slots run from 1 to BeastRules.Slots inclusive, and the first empty one settles the
        // answer.
        for (var slot = 1; slot <= BeastRules.Slots; slot++)
            if (GetItem(id, slot) is null)
                return false;
        return true;
    }

    /// <summary>
    /// BeastRules.PlaceOf turns beast and slot into the one number that keys Pieces. Null when
    /// nothing is worn there.
    /// </summary>
    public PackDataViewBeastEquipBoxItem? GetItem(int id, int slotType) => GetItem(BeastRules.PlaceOf(id, slotType));
    public PackDataViewBeastEquipBoxItem? GetItem(int index) => Pieces.GetValueOrDefault(index);

    /// <summary>Whether a piece can't be strengthened any further.</summary>
    public static bool IsFull(PackDataViewBeastEquipBoxItem? item) => item?.itemInfo is { } info && BeastStrConfigData.IsFullLv(info.iColorLevel, item.level + 1);
    /// <summary>
    /// An empty place counts as not full. The check asks about the next level: a piece of level 4
    /// is full when IsFullLv says so of 5.
    /// </summary>
    public bool IsFull(int id, int slotType) => IsFull(GetItem(id, slotType));

    protected override void Read(PackDataViewBeastEquipBoxItem piece, IGameObject o)
    {
        ReadPiece(piece, o);
        // Read for worn gear only; the bag never fills it.
        o.QueryPropInt64("CurExp", ref piece.curExp);
    }

    protected override void Call(BeastEquipBoxUpdateCallback listener, UpdataType type, string index) => listener(type, index);
    /// <summary>
    /// Drops the sums of all beasts, whichever one's gear has changed.
    /// </summary>
    protected override void Forget() => _sums.Clear();

    public override void on_view_object_prop_changed(IGameObject obj, string strName, Value value)
    {
        var place = int.Parse(obj.GetIdent(), CultureInfo.InvariantCulture);
        if (!Pieces.ContainsKey(place))
            return;
        // Whichever property changed, the piece is built anew and replaces the old object. Code
        // that holds on to a piece keeps the old values and has to look it up again by place.
        Take(place, obj);
        Tell(UpdataType.CHANAGE, obj.GetIdent());
    }
}
