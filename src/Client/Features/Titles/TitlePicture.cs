namespace Vela.Client;

/// <summary>Shows the picture of a title in a place, one at a time.</summary>
public sealed class TitlePicture(Transform place)
{
    SceneObject? _shown;
    int _request;

    /// <summary>False when there is nothing to show.</summary>
    public bool Show(int title)
    {
        Clear();
        if (TitleItemData.GetTpl(title) is not { sUIRes.Length: > 0 } row)
            return false;
        var request = _request;
        AssetManager.SpawnAsync(row.sUIRes, row.sUIRes, args =>
        {
            if (args is not [SceneObject picture])
                return;
            if (request != _request || place == null)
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
        _request++;
        AssetManager.Despawn(_shown);
        _shown = null;
    }
}
