namespace Vela.Client;

/// <summary>Finding and arranging scene objects.</summary>
public static partial class Extensions
{
    /// <summary>By path below the root; or else the first of a name, depth first, the root included.</summary>
    public static SceneObject? FindRecursively(this SceneObject root, string name, bool isPath = false)
    {
        if (!isPath)
            return root.name == name ? root : root.transform.FindDeep(name)?.sceneObject;
        var found = root.transform.Find(name)?.sceneObject;
        if (found is null)
            LogHelper.Error($"Path:{name}is not found in{root.name}");
        return found;
    }

    /// <summary>By path below this object, then in the same way below each of its children.</summary>
    public static SceneObject? FindChild(this SceneObject gameObject, string name)
    {
        if (gameObject.transform.Find(name) is { } direct)
            return direct.sceneObject;
        for (var i = 0; i < gameObject.transform.childCount; i++)
            if (gameObject.transform.GetChild(i).sceneObject.FindChild(name) is { } found)
                return found;
        return null;
    }

    public static T? FindChild<T>(this SceneObject gameObject, string name) where T : class
    {
        if (gameObject.FindChild(name) is not { } child)
            return null;
        var found = child.Get<T>();
        if (found is null)
            LogHelper.WarningFormat("{0} is not has {1} component", child.name, typeof(T).Name);
        return found;
    }

    public static void ClearPRS(this Transform t)
    {
        t.localPosition = Vector3.Zero;
        t.localRotation = Quaternion.Identity;
        t.localScale = Vector3.One;
    }

    /// <summary>Goes below a parent, or none; by default to its middle, unturned and in its scale.</summary>
    public static void AttachTo(this Transform t, Transform? parent, bool clearPRS = true)
    {
        t.SetParent(parent, keepWorld: !clearPRS);
        if (clearPRS)
            t.ClearPRS();
    }

    /// <summary>With <paramref name="ignorEffect"/>, effects and all below them stay where they are.</summary>
    public static void SetLayerRecursively(this SceneObject go, int layer, bool ignorEffect = false)
    {
        if (ignorEffect && go.tag == "Effect")
            return;
        go.layer = layer;
        for (var i = 0; i < go.transform.childCount; i++)
            go.transform.GetChild(i).sceneObject.SetLayerRecursively(layer, ignorEffect);
    }
}
