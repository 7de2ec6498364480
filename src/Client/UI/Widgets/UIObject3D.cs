/*
 * Keeps scene objects under an interface element by name and gives their renderers a place in the
 * drawing order. FirstFrame passes the authored objects to AddObject, which other code may call as
 * well; it registers, moves and then orders each through SetSortingOrder. JobSceneBoxOffset is
 * separate and looks up a position by job number.
 */
namespace Vela.Client;

/// <summary>Holds effects and small models among the interface, each in front of its canvas.</summary>
public class UIObject3D : UIGraphic
{
    const int ClearQueue = 3000;

    readonly Dictionary<string, SceneObject> objects = [];

    /// <summary>There from the start.</summary>
    [Authored] public SceneObject?[] preGos { get; set; } = [];

    protected override void FirstFrame()
    {
        foreach (var go in preGos)
            if (go != null)
                AddObject(go, go.name);
    }

    /// <summary>With an order of -1 it lies in front of those that came before.</summary>
    public void AddObject(SceneObject go, string name, int sortingOrder = -1)
    {
        if (string.IsNullOrEmpty(name))
            name = go.name;
        // Registered first, so that an object refused for its name keeps its layer, parent and
        // order.
        if (!objects.TryAdd(name, go))
        {
            LogHelper.WarningFormat("add 3d object {0} to ui failed, object already exist.", name);
            return;
        }
        go.SetLayerRecursively(GameLayer.Layer_UI);
        // An object that already lies here keeps its authored position and rotation.
        if (go.transform.parent != transform)
        {
            go.transform.SetParent(transform, keepWorld: false);
            (go.transform.localPosition, go.transform.localRotation) = (Vector3.Zero, Quaternion.Identity);
        }
        // The count includes the object just added: on a canvas of order 10, the third one gets
        // 13.
        SetSortingOrder(go, sortingOrder == -1 ? (UIMask.DrawerOf(transform).Alive()?.sortingOrder ?? 0) + objects.Count : sortingOrder);
    }

    public void SetSortingOrder(SceneObject go, int sortingOrder)
    {
        var renderers = new List<Renderer>();
        // Hidden children are included, so they have the right order once they are shown.
        go.GetAll(renderers, children: true, inactive: true);
        foreach (var renderer in renderers)
        {
            if (renderer.material.Alive() is { } material)
            {
                // Lower queues are raised to the limit and higher ones stay as they are.
                material.renderQueue = Math.Max(material.renderQueue, ClearQueue);
                material.SetFloat("_ZWrite", 0);
            }
            renderer.sortingOrder = sortingOrder;
        }
    }

    /// <summary>Forgets it; the object itself stays.</summary>
    public void RemoveObject(string name) => objects.Remove(name);

    /// <summary>
    /// Nothing of its own is drawn; the objects' renderers do that.
    /// </summary>
    protected override void BuildMesh(GraphicMesh mesh) { }
}

/// <summary>Where models of each job stand.</summary>
public class JobSceneBoxOffset : Script
{
    [Authored] public Vector3 Job1 { get; set; }
    [Authored] public Vector3 Job2 { get; set; }
    [Authored] public Vector3 Job3 { get; set; }
    [Authored] public Vector3 Job4 { get; set; }
    [Authored] public Vector3 Job5 { get; set; }

    /// <summary>
    /// A job outside 1 to 5 gets no offset.
    /// </summary>
    public Vector3 GetJobOffset(int job) => job switch { 1 => Job1, 2 => Job2, 3 => Job3, 4 => Job4, 5 => Job5, _ => Vector3.Zero };
}
