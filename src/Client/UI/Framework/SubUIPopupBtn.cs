namespace Vela.Client;

/// <summary>A button that is there only while what it opens has something in it.</summary>
public class SubUIPopupBtn : Script
{
    LayoutElement _place = null!;
    UIImage? _image;
    Button? _button;

    /// <summary>Holds the entries of the popup.</summary>
    [Authored] public Transform? subTrans { get; set; }

    protected override void Created()
    {
        _place = sceneObject.GetOrAdd<LayoutElement>();
        _image = Get<UIImage>();
        _button = Get<Button>();
    }

    protected override void Frame()
    {
        var isThere = IsActiveChid();
        if (_place.ignoreLayout != isThere)
            return;
        _place.ignoreLayout = !isThere;
        if (_button.Alive() is { } button)
            button.interactable = isThere;
        if (_image.Alive() is { } image)
            image.color = isThere ? Color.White : Color.Clear;
    }

    /// <summary>Whether any entry shows and takes part in the layout.</summary>
    public bool IsActiveChid()
    {
        if (subTrans.Alive() is not { } entries)
            return false;
        for (var i = 0; i < entries.childCount; i++)
            if (entries.GetChild(i).sceneObject is { activeSelf: true } entry && entry.Get<LayoutElement>() is not { ignoreLayout: true })
                return true;
        return false;
    }
}
