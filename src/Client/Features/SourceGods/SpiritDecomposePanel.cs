using Vela.Client.Core;

namespace Vela.Client;

/// <summary>Takes gear of the source god apart.</summary>
public sealed class SpiritDecomposePanel() : TakeApartPanel<PackDataViewSpiritBoxItem>("Colorsister")
{
    static SpiritBoxDataView Bag => Instance.Get<SpiritBoxDataView>()!;

    protected override List<PackDataViewSpiritBoxItem> Things => Bag.GetSpiritBoxItems();
    protected override IChanging Changes => Bag.spiritBoxUpdateCallback;
    protected override int Gain(PackDataViewSpiritBoxItem piece) => piece.decompose;
    protected override NormalItem.NormalItemParam Cell(PackDataViewSpiritBoxItem piece) => new() { itemInfo = piece.itemInfo };

    protected override void Send(IEnumerable<PackDataViewSpiritBoxItem> things)
    {
        var ids = ValueList.Get();
        foreach (var piece in things)
            ids.AddString(piece.uniqueId);
        MessageHandler.OneKeyDecompositionEquip(ids);
        ids.Release();
    }
}
