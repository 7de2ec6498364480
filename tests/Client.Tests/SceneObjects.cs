namespace Vela.Client.Tests;

static class SceneObjects
{
    /// <summary>All of a kind, on an object and below.</summary>
    public static List<T> All<T>(this SceneObject o, bool inactive = false) where T : class
    {
        var found = new List<T>();
        o.GetAll(found, children: true, inactive);
        return found;
    }
}
