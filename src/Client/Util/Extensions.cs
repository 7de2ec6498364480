namespace Vela.Client;

/// <summary>Finding and arranging scene objects. Searches go depth first, and the first match counts.</summary>
public static partial class Extensions
{
    public static Transform? FindTag(this Transform trans, string tag) => trans.FindFirst(tag, static (t, tag) => t.sceneObject.tag == tag);
    public static Transform? FindRecursively(this Transform root, string name) => root.FindFirst(name, static (t, name) => t.name == name);

    /// <summary>By a part of the name.</summary>
    public static Transform? FindRecursivelyLike(this Transform root, string name) => root.FindFirst(name, static (t, name) => t.name.Contains(name));

    static Transform? FindFirst(this Transform root, string text, Func<Transform, string, bool> matches)
    {
        if (matches(root, text))
            return root;
        for (var i = 0; i < root.childCount; i++)
            if (root.GetChild(i).FindFirst(text, matches) is { } found)
                return found;
        return null;
    }

    /// <summary>The children, but none below them, with this in their names.</summary>
    public static List<Transform> FindChildsLike(this Transform root, string name)
    {
        var found = new List<Transform>();
        for (var i = 0; i < root.childCount; i++)
            if (root.GetChild(i) is var child && child.name.Contains(name))
                found.Add(child);
        return found;
    }

    /// <summary>By path below the root; or else the first of a name, the root included.</summary>
    public static SceneObject? FindRecursively(this SceneObject root, string name, bool isPath = false)
    {
        if (!isPath)
            return root.transform.FindRecursively(name)?.sceneObject;
        var found = root.transform.Find(name)?.sceneObject;
        if (found is null)
            LogHelper.Error($"Path:{name}is not found in{root.name}");
        return found;
    }

    /// <summary>By path below this object or the root given, then in the same way below each of its children.</summary>
    public static SceneObject? FindChild(this SceneObject gameObject, string name, SceneObject? root = null)
    {
        var start = (root.Alive() ?? gameObject).transform;
        if (start.Find(name) is { } direct)
            return direct.sceneObject;
        for (var i = 0; i < start.childCount; i++)
            if (start.GetChild(i).sceneObject.FindChild(name) is { } found)
                return found;
        return null;
    }

    public static T? FindChild<T>(this SceneObject gameObject, string name, SceneObject? root = null) where T : class => Part<T>(gameObject.FindChild(name, root));

    /// <summary>By path only.</summary>
    public static T? FindChild<T>(this Transform root, string name) where T : class => Part<T>(root.Find(name)?.sceneObject);

    static T? Part<T>(SceneObject? child) where T : class
    {
        var found = child?.Get<T>();
        if (child is not null && found is null)
            LogHelper.WarningFormat("{0} is not has {1} component", child.name, typeof(T).Name);
        return found;
    }

    public static T GetOrAddComponent<T>(this SceneObject go) where T : Component, new() => go.GetOrAdd<T>();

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

    /// <summary>Switches the object unless it is already seen, or unseen, as asked.</summary>
    public static void SetActiveSelf(this SceneObject gameObject, bool real)
    {
        if (gameObject.activeInHierarchy != real)
            gameObject.SetActive(real);
    }

    /// <summary>With <paramref name="ignorEffect"/>, effects and all below them stay where they are.</summary>
    public static void SetLayerRecursively(this SceneObject go, int layer, bool ignorEffect = false)
    {
        if (ignorEffect && (go.tag == "Effect" || go.Get<ParticleSystem>() is not null))
            return;
        go.layer = layer;
        for (var i = 0; i < go.transform.childCount; i++)
            go.transform.GetChild(i).sceneObject.SetLayerRecursively(layer, ignorEffect);
    }

    /// <summary>Objects that have the tag <paramref name="exclude"/> keep it, those below them don't.</summary>
    public static void SetTagRecusively(this SceneObject go, string tag, string exclude = "")
    {
        if (exclude == "" || go.tag != exclude)
            go.tag = tag;
        for (var i = 0; i < go.transform.childCount; i++)
            go.transform.GetChild(i).sceneObject.SetTagRecusively(tag, exclude);
    }

    /// <summary>At the end of the frame, or so many seconds later.</summary>
    public static void Destroy(this EngineObject? obj, float t = 0) => EngineObject.Destroy(obj, Math.Max(t, 0));

    public static void Grey(this UIImage img, bool val) => img.isEnabled = !val;

    /// <summary>As an uncompressed picture file, the bottom row first.</summary>
    public static byte[] EncodeToTGA(this Texture tex, bool hasAlpha)
    {
        const int Header = 18;
        var (width, height, size) = (tex.width, tex.height, hasAlpha ? 4 : 3);
        var file = new byte[Header + width * height * size];
        file[2] = 2; // true colour
        (file[12], file[13], file[14], file[15]) = ((byte)width, (byte)(width >> 8), (byte)height, (byte)(height >> 8));
        file[16] = (byte)(size * 8);
        var to = Header;
        for (var y = height - 1; y >= 0; y--)
            for (var x = 0; x < width; x++, to += size)
            {
                var pixel = tex.Pixels.AsSpan((y * width + x) * 4, 4);
                (file[to], file[to + 1], file[to + 2]) = (pixel[2], pixel[1], pixel[0]);
                if (hasAlpha)
                    file[to + 3] = pixel[3];
            }
        return file;
    }
}
