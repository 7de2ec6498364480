/*
 * Collects distinct materials that are alive when pushed, so that they can be counted and listed;
 * other kinds of asset are ignored and count as 0.
 */
namespace Vela.Client;

/// <summary>For developers: the different materials of a scene.</summary>
public static class Statistic
{
    static List<Material> matList = [];

    public static IReadOnlyList<Material> materials => matList;

    public static void Push(EngineObject? asset, AssetManager.TYPERES type)
    {
        if (type == AssetManager.TYPERES.ETE_MAT && asset.Alive() is Material material && !matList.Contains(material))
            matList.Add(material);
    }

    public static int Useage(AssetManager.TYPERES type) => type == AssetManager.TYPERES.ETE_MAT ? matList.Count : 0;
    /// <summary>
    /// Takes a new list, so that one handed out before keeps its content.
    /// </summary>
    public static void Clear() => matList = [];
}
