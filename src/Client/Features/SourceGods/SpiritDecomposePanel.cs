/*
 * Supplies the shared take-apart panel with the bag's pieces, what each yields and how to send
 * them. Its own button skips choosing: it gathers pieces of a poorer colour than the worn ones,
 * asks once, then hides and sends them.
 */
namespace Vela.Client;

/// <summary>Takes gear of the source god apart.</summary>
public sealed class SpiritDecomposePanel() : TakeApartPanel<PackDataViewSpiritBoxItem>("Colorsister")
{
    const string NothingOutgrown = "11", Question = "12";

    static SpiritBoxDataView Bag => Instance.Get<SpiritBoxDataView>()!;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Outgrown"), TakeOutgrownApart);
    }

    /// <summary>All at once, without choosing.</summary>
    void TakeOutgrownApart()
    {
        var worn = Instance.Get<SpiritEquipBoxDataView>()!;
        // Dear pieces stay: under a worn colour 5 worth 100, a colour 4 worth 120 is kept and one
        // worth 90 goes. The array fixes the selection, so the pieces sent are those counted in
        // the question, at most MaxResolve.
        var outgrown = Things.Where(piece => !piece.IsDear && worn.IsOutgrown(piece)).Take(GameConfigManager.GetIntVal("MaxResolve")).ToArray();
        if (outgrown.Length == 0)
        {
            SourceGodPanel.Tell(NothingOutgrown);
            return;
        }
        SystemPrompt.ShowMsgBox("", GetString(Question, StringType.CommonLocalSourceGod, [outgrown.Length, outgrown.Sum(Gain)]), PromptType.Style.CANCEL_OK, _ =>
        {
            HideSelf();
            Send(outgrown);
        }, sureText: "573");
    }

    protected override List<PackDataViewSpiritBoxItem> Things => Bag.GetSpiritBoxItems();
    protected override IChanging Changes => Bag;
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
