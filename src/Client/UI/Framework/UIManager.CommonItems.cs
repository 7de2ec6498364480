namespace Vela.Client;

public partial class UIManager // small views that panels share
{
    const string CommonPath = LayoutPath + "Common/";
    const string NormalItemPool = PoolManagerUtils.PoolKey.Prefab_NormalItem;

    /// <summary>A view from its pool: its layout is named as its class. Give it back with <see cref="RecycleCommonUI"/>.</summary>
    public static T? LoadCommonUIs<T>(string key) where T : SubPanelLogic, new()
    {
        if (AssetManager.Spawn(key, CommonPath + typeof(T).Name) is not { } spawned)
            return null;
        spawned.transform.localScale = Vector3.One;
        return ViewOn<T>(spawned);
    }

    /// <summary>The same from a template that the caller has.</summary>
    public static T? LoadCommonUIs<T>(string key, SceneObject template) where T : SubPanelLogic, new() =>
        AssetManager.Spawn(key, template) is { } spawned ? ViewOn<T>(spawned) : null;

    /// <summary>The view of an object, such as an element of a layout; the first question makes it.</summary>
    public static T ViewOn<T>(SceneObject part) where T : SubPanelLogic, new()
    {
        if (part.Get<T>() is { } known)
            return known;
        var view = part.Add<T>();
        view.Init();
        return view;
    }

    /// <summary>The cell that shows an item everywhere, for those who open it themselves.</summary>
    public static NormalItem? LoadNormalItem()
    {
        const float usual = 80;
        var cell = LoadCommonUIs<NormalItem>(NormalItemPool);
        if (cell.Alive() is { } made)
            made.sceneObject.rect!.sizeDelta = new(usual); // whoever had it before may have changed that
        return cell;
    }

    /// <summary>Gives back such a cell, or the object that it stands on.</summary>
    public static void RecycleNormalItem(Component? cell) => RecycleCommonUI<NormalItem>(NormalItemPool, cell.Alive()?.sceneObject);

    /// <summary>The same cell with an item; empty without one.</summary>
    public static NormalItem? CreateNormalItem(ItemInfo? itemInfo, long num, Action? btnAction = null, int battleAbility = 0, string name = "",
        bool tip = false, bool bTrade = true, bool bGray = false)
    {
        var item = LoadNormalItem();
        item?.Open(itemInfo is null ? null :
        [
            new NormalItem.NormalItemParam
            {
                name = name, num = num, itemInfo = itemInfo, battleAbility = battleAbility, btnAction = btnAction, showTip = tip, bTrade = bTrade, bGray = bGray,
            },
        ]);
        return item;
    }

    public static void RecycleCommonUI<T>(string key, SceneObject? view) where T : SubPanelLogic
    {
        view.Alive()?.Get<T>()?.Close();
        AssetManager.Despawn(view);
    }

    // Pools make themselves with their first use.
    public static void CreateUIPrefabPool<T>(string key, SceneObject? template = null, Action? done = null) { }
    public static void ClearUIPrefabPool(string key) { }
    public static void DestroyPrefabPool(string key) { }
}
