/*
 * Feeds the take-apart panel with the muhon of the bag: the base class takes the list, the gain
 * and the cell of each from the overrides here, and Send turns the chosen ones into one message.
 */
namespace Vela.Client;

/// <summary>Takes muhon of the bag apart, for what raises others.</summary>
public sealed class MuhonSolvePanel() : TakeApartPanel<PackDataViewMuhonItem>("ColorDrop")
{
    /// <summary>The muhon whose tip leads here.</summary>
    [WayIn]
    static Args Arguments(Args usual, Args given) => given is [PackDataViewMuhonItem] ? given : usual;

    static MuhonBagDataView Bag => Instance.Get<MuhonBagDataView>()!;

    protected override List<PackDataViewMuhonItem> Things => Bag.GetSortBagItems();
    protected override IChanging Changes => Bag.muhonBagDelegate;
    protected override int Gain(PackDataViewMuhonItem muhon) => muhon.decGet;
    protected override NormalItem.NormalItemParam Cell(PackDataViewMuhonItem muhon) => MuhonCells.Of(muhon);

    protected override void Send(IEnumerable<PackDataViewMuhonItem> things)
    {
        // The message names muhon by their index in the bag. The list is released only after the
        // message has been handed over.
        var places = ValueList.Get();
        foreach (var muhon in things)
            places.AddInt32(muhon.index);
        MessageHandler.OnDecposeMuhon(places);
        places.Release();
    }
}
