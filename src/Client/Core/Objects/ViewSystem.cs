/*
 * Passes events about the server's containers on to the client views registered under the
 * container's id. Initialize subscribes to the events and Release ends that and forgets all
 * registrations. Each handler turns the numeric id into text through FindView, gives up if the
 * core has no such container, and reaches the views through Call. Property changes take another
 * way: this object is set as the container's data listener on creation and taken off on deletion.
 */
namespace Vela.Client;

/// <summary>
/// Tells the client's views of the server's containers what happens there. They may register before the container exists.
/// </summary>
public sealed class ViewSystem(IGameCore core) : IGameObjectDataListener
{
    /// <summary>
    /// Keyed by the id as text, which has to match both what FindView makes of the number and the
    /// container's ident.
    /// </summary>
    readonly Dictionary<string, List<IDataViewListener>> mViews = [];

    /// <summary>
    /// Needs the Game instance to be there already.
    /// </summary>
    public ViewSystem() : this(Instance.Get<Game>()!.GetCore()) { }

    public void Initialize()
    {
        Events<SysEventServerCreateView>.AddListener(OnCreateView);
        Events<SysEventServerDelView>.AddListener(OnDeleteView);
        Events<SysEventServerViewAddObject>.AddListener(OnViewAddObject);
        Events<SysEventServerViewRemoveObject>.AddListener(OnViewRemoveObject);
        Events<SysEventServerViewObjectChangePos>.AddListener(OnViewObjectChangePos);
    }

    public void Release()
    {
        Events<SysEventServerCreateView>.RemoveListener(OnCreateView);
        Events<SysEventServerDelView>.RemoveListener(OnDeleteView);
        Events<SysEventServerViewAddObject>.RemoveListener(OnViewAddObject);
        Events<SysEventServerViewRemoveObject>.RemoveListener(OnViewRemoveObject);
        Events<SysEventServerViewObjectChangePos>.RemoveListener(OnViewObjectChangePos);
        mViews.Clear();
    }

    /// <summary>
    /// Views are called in the order they registered, and a second registration of the same one
    /// changes nothing. A view that comes after the container was created gets no on_create_view
    /// for it.
    /// </summary>
    public void RegistViewCallback(string strViewID, IDataViewListener view)
    {
        if (!mViews.TryGetValue(strViewID, out var views))
            mViews[strViewID] = views = [];
        if (!views.Contains(view))
            views.Add(view);
    }

    public void UnRegistViewCallback(string strViewID, IDataViewListener view) => mViews.GetValueOrDefault(strViewID)?.Remove(view);

    void OnCreateView(SysEventServerCreateView e)
    {
        if (FindView(e.ViewId, out var id) is not { } created)
            return;
        // Set first, so that property changes made during on_create_view are heard as well.
        created.SetDataListener(this);
        Call(id, e.Capacity, static (view, id, capacity) => view.on_create_view(id, capacity));
    }

    void OnDeleteView(SysEventServerDelView e)
    {
        if (FindView(e.ViewId, out var id) is not { } deleted)
            return;
        deleted.SetDataListener(null);
        Call(id, 0, static (view, id, _) => view.on_delete_view(id));
    }

    void OnViewAddObject(SysEventServerViewAddObject e)
    {
        if (FindView(e.ViewId, out var id) != null)
            Call(id, e.ItemIndex.ToString(), static (view, id, item) => view.on_view_addObject(id, item));
    }

    void OnViewRemoveObject(SysEventServerViewRemoveObject e)
    {
        if (FindView(e.ViewId, out var id) is not { } container)
            return;
        var item = e.ItemIndex.ToString();
        // Views are told before the listener is taken off the item, while the container can still
        // be asked for it.
        Call(id, item, static (view, id, item) => view.on_view_removeObject(id, item));
        container.GetObject(item)?.SetDataListener(null);
    }

    /// <summary>Two items have changed places: both are read anew.</summary>
    void OnViewObjectChangePos(SysEventServerViewObjectChangePos e)
    {
        if (FindView((uint)e.ViewId, out var id) is null)
            return;
        // For places 3 and 7 the views hear remove 3, remove 7, add 3, add 7. Both removals come
        // first, so no view has the same item at two places in between.
        string[] places = [e.Index.ToString(), e.NewIndex.ToString()];
        foreach (var place in places)
            Call(id, place, static (view, id, item) => view.on_view_removeObject(id, item));
        foreach (var place in places)
            Call(id, place, static (view, id, item) => view.on_view_addObject(id, item));
    }

    /// <summary>
    /// The text id is set even when the answer is null.
    /// </summary>
    IGameView? FindView(uint viewId, out string id)
    {
        id = viewId.ToString();
        return core.GetView(id);
    }

    void Call<T>(string id, T what, Action<IDataViewListener, string, T> how)
    {
        if (!mViews.TryGetValue(id, out var views))
            return;
        // Counted by index because a view may register or unregister during its call, which would
        // make a foreach throw.
        for (var i = 0; i < views.Count; i++)
        {
            try
            {
                how(views[i], id, what);
            }
            catch (Exception e) // one view's mistake must not silence the others
            {
                LogHelper.Exception(e);
            }
        }
    }

    /// <summary>
    /// Sends a fixed count of 1 for each property set again. A first setting goes to OnPropAdd,
    /// which does nothing here.
    /// </summary>
    public void OnPropValueChanged(IGameObject obj, string strName, Value value) =>
        Call(obj.GetIdent(), 1, static (view, id, count) => view.on_view_property(id, count));
}
