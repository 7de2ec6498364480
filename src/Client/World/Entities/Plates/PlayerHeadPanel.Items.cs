/*
 * Keeps a name plate over each thing on the ground, found by its ident. While a picture is taken
 * there are none: HoldItemNames closes them and notes place and text, and AddItemName only adds to
 * those notes. ReturnItemNames then makes plates again for the things whose transform still lives.
 */
using static Vela.Client.AssetManager;

namespace Vela.Client;

public partial class PlayerHeadPanel // the names of what lies on the ground
{
    readonly Dictionary<string, ItemHeadInfoItem> itemNames = [];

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
        // A reused object brings its component along; only a new one needs it added and
        // initialised.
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

    void CloseItemNames()
    {
        foreach (var ident in itemNames.Keys.ToArray())
            RemoveItemName(ident);
        _heldItemNames.Clear();
    }

    void HoldItemNames()
    {
        // Read out before CloseItemNames, which closes the plates and empties _heldItemNames as
        // well.
        var names = itemNames.Select(static item => (item.Key, item.Value.Alive()?.Shown ?? default)).ToArray();
        CloseItemNames();
        foreach (var (ident, shown) in names)
            _heldItemNames[ident] = shown;
    }

    /// <summary>
    /// _takesPhoto must be off by now, or AddItemName would merely note the names again and the
    /// Clear below would lose them.
    /// </summary>
    void ReturnItemNames()
    {
        foreach (var (ident, (over, text)) in _heldItemNames)
            if (over.Alive() is { } place)
                AddItemName(ident, place, text);
        _heldItemNames.Clear();
    }
}
