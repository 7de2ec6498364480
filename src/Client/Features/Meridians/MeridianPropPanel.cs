/*
 * Sets up a pool of rows and a close button on initialising, gives the rows back on leaving, and
 * clears the pool on closing.
 */
namespace Vela.Client;

/// <summary>A frame for the properties of meridians. Nothing fills it yet.</summary>
public sealed class MeridianPropPanel : PanelLogic
{
    const string RowPool = "Prefab_PropPrefab";

    Button? closePropPanelBtn;
    readonly List<SceneObject> propItemList = [];

    public override void OnInit()
    {
        base.OnInit();
        UIManager.CreateUIPrefabPool<SceneObject>(RowPool, sceneObject.FindRecursively("PropPrefab"));
        BindButton(closePropPanelBtn = GetButton("ExtraBackBtn"), HideSelf);
    }

    public void OpenPropPanel() { }

    /// <summary>
    /// Rows are despawned before the list forgets them; with an empty list this does nothing, so it
    /// may be called repeatedly.
    /// </summary>
    public void RecyclePropItem()
    {
        foreach (var row in propItemList)
            AssetManager.Despawn(row);
        propItemList.Clear();
    }

    protected override void OnLeave() => RecyclePropItem();

    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        UIManager.ClearUIPrefabPool(RowPool);
    }
}
