namespace Vela.Client;

/// <summary>
/// Tells whoever shows something of an entity when one of its properties changes, without holding the entity. Bind when
/// a panel opens, unbind when it closes. Of several callbacks the latest runs first.
/// </summary>
public static class BindPropManager
{
    /// <summary>Gets the entity's object, but not which property changed.</summary>
    public delegate void BindCallBackDelelage(IGameSceneObject? obj);

    static readonly Dictionary<string, Dictionary<string, CallList<BindCallBackDelelage>>> Bound = [];

    static readonly HashSet<string> Known = [.. typeof(ObjPropDefine).GetFields().Select(static field => field.GetRawConstantValue()).OfType<string>()];

    /// <param name="FirstCall">Whether to call at once with the present state, even if it was bound before.</param>
    public static bool BindProp(CGameObject? obj, string? prop, BindCallBackDelelage? callback, bool FirstCall = false)
    {
        if (obj is null || callback is null || string.IsNullOrEmpty(prop))
        {
            LogHelper.Info($"error:{obj}|{callback}|{prop}");
            return false;
        }
        if (!Known.Contains(prop))
            Missing.Report($"[Role] {prop} never changes: ObjPropDefine knows no such property"); // else nobody would see a misspelt one
        BindProp(obj.mstrIdent, prop, callback, FirstCall, obj.mDataObject);
        return true;
    }

    public static void BindProp(string ident, string prop, BindCallBackDelelage callback, bool FirstCall, IGameSceneObject? obj)
    {
        if (!Bound.TryGetValue(ident, out var props))
            Bound[ident] = props = [];
        if (!props.TryGetValue(prop, out var calls))
            props[prop] = calls = new();
        calls.Add(callback);
        if (FirstCall)
            callback(obj);
    }

    public static bool UnBindProp(CGameObject? obj, string prop, BindCallBackDelelage callback) =>
        obj is not null && UnBindProp(obj.mstrIdent, prop, callback);

    public static bool UnBindProp(string ident, string prop, BindCallBackDelelage callback)
    {
        if (!Bound.TryGetValue(ident, out var props) || !props.TryGetValue(prop, out var calls) || !calls.Remove(callback))
            return false;
        if (calls.Count == 0 && props.Remove(prop) && props.Count == 0)
            Bound.Remove(ident);
        return true;
    }

    /// <summary>A property of an entity as a thing that changes.</summary>
    public static IChanging ChangesOf(this CGameObject entity, string property) =>
        new Changing<BindCallBackDelelage>(call => BindProp(entity, property, call), call => UnBindProp(entity, property, call), static changed => _ => changed());

    /// <summary>The same without what is told once more, for whoever presents something or begins anew.</summary>
    public static IChanging NewsOf(this CGameObject entity, string property) => new News(entity.ChangesOf(property), () => entity.mDataObject?.QueryProp(property)?.Content);

    /// <summary>Forgets an entity that the server removed.</summary>
    public static void UnBindAllProp(string ident) => Bound.Remove(ident);
    public static void OnRemoveObject(string ident) => UnBindAllProp(ident);

    /// <summary>Forgets all, as when the player leaves the scene.</summary>
    public static void Clear() => Bound.Clear();

    public static bool IsHaveBind(string ident) => Bound.ContainsKey(ident);

    /// <summary>A property of the entity changed.</summary>
    public static void CallBackProp(CGameObject? obj, string prop)
    {
        if (obj is null)
            LogHelper.Info("CallBackProp: mObj is null");
        else
            CallBackProp(obj.mstrIdent, prop, obj.mDataObject);
    }

    public static void CallBackProp(string ident, string prop) => CallBackProp(ident, prop, Instance.Get<Game>()?.GetCore().GetSceneObject(ident));

    public static void CallBackProp(string ident, string prop, IGameSceneObject? obj)
    {
        if (!Bound.TryGetValue(ident, out var props) || !props.TryGetValue(prop, out var calls))
            return;
        foreach (var call in calls.NewestFirst())
        {
            try
            {
                call(obj);
            }
            catch (Exception e)
            {
                LogHelper.Exception(e);
            }
        }
    }
}
