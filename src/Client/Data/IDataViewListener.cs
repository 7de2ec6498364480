namespace Vela.Client;

/// <summary>
/// Shows one of the server's containers, such as the bag. Containers go by the text of their number, items by that of their slot.
/// </summary>
public interface IDataViewListener
{
    void on_create_view(string view_id, int capacity);
    /// <summary>While the container still exists.</summary>
    void on_delete_view(string view_id);
    /// <summary>A property of the container itself has changed.</summary>
    void on_view_property(string view_id, int count);
    /// <summary>The item is complete.</summary>
    void on_view_addObject(string view_id, string obj_index);
    /// <summary>While the item is still there.</summary>
    void on_view_removeObject(string view_id, string obj_index);
}
