using static Vela.Client.AssetManager;

namespace Vela.Client;

public partial class PlayerHeadPanel // the names of what lies on the ground
{
    readonly Dictionary<string, ItemHeadInfoItem> itemNames = [];
    readonly List<ItemHeadInfoItem> _nearItems = [];
    readonly List<(Vector2 Place, float Half)> _itemPlaces = [];

    static readonly Comparison<ItemHeadInfoItem> ItemsByDistance = static (a, b) => a.Depth.CompareTo(b.Depth);

    /// <summary>Those that come back after the picture.</summary>
    readonly Dictionary<string, (Transform? Over, string Text)> _heldItemNames = [];

    /// <param name="ident">Of the thing; each is added once.</param>
    public void AddItemName(string ident, Transform trans, string name)
    {
        if (_takesPhoto)
        {
            _heldItemNames[ident] = (trans, name);
            return;
        }
        if (Spawn(PoolManagerUtils.PoolKey.Prefab_HeadInfoItemName, Template("ItemName")) is not { } made)
            return;
        made.SetActive(true);
        made.transform.AttachTo(Template("LowerContent")?.transform);
        var plate = made.Get<ItemHeadInfoItem>();
        if (plate is null)
        {
            plate = made.Add<ItemHeadInfoItem>();
            plate.Init();
        }
        plate.Open([trans, name, true]);
        itemNames.Add(ident, plate);
    }

    public void RemoveItemName(string ident)
    {
        _heldItemNames.Remove(ident);
        if (!itemNames.Remove(ident, out var plate) || plate == null)
            return;
        plate.Close();
        Despawn(plate.sceneObject);
    }

    /// <summary>Names of things far away are left out. Of a heap, each stands above the nearer one, and only the first few; none across those who fight, nor below what one reads.</summary>
    void PlaceItemNames(Camera eye, Canvas canvas)
    {
        const float farthest = 17, row = 21, mostRows = 5, away = -10000;
        _nearItems.Clear();
        foreach (var plate in itemNames.Values)
        {
            if (plate == null)
                continue;
            plate.Find(eye, canvas);
            if (plate.Depth < farthest)
                _nearItems.Add(plate);
            else
                plate.Put(new(away));
        }
        _nearItems.Sort(ItemsByDistance);
        _itemPlaces.Clear();
        foreach (var plate in _nearItems)
        {
            var (place, half, rows) = (plate.Place, plate.Width / 2, 0);
            for (var i = 0; i < _itemPlaces.Count && rows < mostRows; i++)
                if (_itemPlaces[i] is var (other, otherHalf) && Math.Abs(place.X - other.X) < half + otherHalf && Math.Abs(place.Y - other.Y) < row)
                {
                    place.Y = other.Y + row;
                    rows++;
                    i = -1; // it may lie on another one now
                }
            if (rows == mostRows || IsOnFight(place + new Vector2(0, row / 2), new(half, row / 2)) || _hud.Covers(place - new Vector2(half, 0), place + new Vector2(half, row)))
                place = new(away);
            else
                _itemPlaces.Add((place, half));
            plate.Put(place);
        }
    }

    void CloseItemNames()
    {
        foreach (var ident in itemNames.Keys.ToArray())
            RemoveItemName(ident);
        _heldItemNames.Clear();
    }

    void HoldItemNames()
    {
        var names = itemNames.Select(static item => (item.Key, item.Value.Alive()?.Shown ?? default)).ToArray();
        CloseItemNames();
        foreach (var (ident, shown) in names)
            _heldItemNames[ident] = shown;
    }

    void ReturnItemNames()
    {
        foreach (var (ident, (over, text)) in _heldItemNames)
            if (over.Alive() is { } place)
                AddItemName(ident, place, text);
        _heldItemNames.Clear();
    }
}
