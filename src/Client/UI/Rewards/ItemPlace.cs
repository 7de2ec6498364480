namespace Vela.Client;

/// <summary>A place for one item, as large as it: the element <c>itemPlace</c>. The cell is there while the place is seen.</summary>
public sealed class ItemPlace : Script
{
    NormalItem.NormalItemParam? _shown;
    NormalItem? _cell;

    public void Show(NormalItem.NormalItemParam? item)
    {
        _shown = item;
        if (IsActive)
            Fill();
    }

    protected override void Enabled() => Fill();

    protected override void Disabled()
    {
        UIManager.RecycleNormalItem(_cell);
        _cell = null;
    }

    void Fill()
    {
        if (_cell.Alive() is null && _shown is not null)
        {
            _cell = UIManager.LoadNormalItem();
            _cell.Alive()?.transform.AttachTo(transform);
            if (_cell.Alive() is { } made)
                made.sceneObject.rect!.sizeDelta = new(sceneObject.rect!.size.X);
        }
        _cell.Alive()?.Open(_shown is null ? null : [_shown]);
    }
}
