namespace Vela.Client;

/// <summary>Shows the picture of a title in a place, one at a time.</summary>
public sealed class TitlePicture(Transform place)
{
    SceneObject? _shown;
    Ticket? _coming;

    /// <summary>False when there is nothing to show.</summary>
    public bool Show(int title)
    {
        Clear();
        if (TitleItemData.GetTpl(title) is not { sUIRes.Length: > 0 } row)
            return false;
        var ticket = Ticket.Renew(ref _coming);
        AssetManager.SpawnAsync(row.sUIRes, row.sUIRes, args =>
        {
            if (args is not [SceneObject picture])
                return;
            if (!ticket.Take() || place == null)
            {
                AssetManager.Despawn(picture);
                return;
            }
            _shown = picture;
            picture.SetActive(true);
            picture.transform.AttachTo(place);
        });
        return true;
    }

    public void Clear()
    {
        _coming?.Close();
        AssetManager.Despawn(_shown);
        _shown = null;
    }
}
