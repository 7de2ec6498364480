namespace Vela.Client;

/// <summary>An offer that runs.</summary>
public readonly record struct RushItemRecordItem(RecordItem Values) : IRecordItem
{
    /// <summary>A row of <see cref="FlashSaleData"/>.</summary>
    public int uid => Values.GetInt32(column: 0, missing: 0);
    /// <summary>How often the player has bought it.</summary>
    public int cnt => Values.GetInt32(column: 1, missing: 0);
    /// <summary>In seconds of the server.</summary>
    public long begin_time => Values.GetInt64(column: 2, missing: 0);
    public long end_time => Values.GetInt64(column: 3, missing: 0);
    public int state => Values.GetInt32(column: 4, missing: 0);

    public bool CanBuy => state == (int)RushState.RUSH_STATE_CBUY;
}

/// <summary>What the server offers the player for a while.</summary>
public sealed class RushItemRecordData() : RecordData<int, RushItemRecordItem>(columns: 5, values => new(values))
{
    /// <summary>An offer came, changed or went.</summary>
    public UserDelegate rushItemChangeCallback { get; } = new();

    public RushItemRecordItem? GetItem(int id) => HasKey(id) ? GetValue(id) : null;
    /// <summary>All offers; nothing without any.</summary>
    public List<RushItemRecordItem>? GetList() => GetData().Count == 0 ? null : [.. GetData().Values];

    protected override void OnRowSet(int offer)
    {
        if (HasKey(offer))
            rushItemChangeCallback.ExecuteCalls([GetValue(offer)]);
    }

    public override void OnRecordRemovRow(CGameObject obj, GameTable table, int nRow)
    {
        base.OnRecordRemovRow(obj, table, nRow);
        rushItemChangeCallback.ExecuteCalls([]);
    }

    protected override void OnCleared() => rushItemChangeCallback.ExecuteCalls([]);
}

public partial class CRoleObject // offers for a while
{
    [RoleTable(DataViewRecordNameDefine.RushItemRec)]
    public RushItemRecordData flashSaleRecordData { get; } = new();

    partial void InitFlashSale()
    {
        flashSaleRecordData.rushItemChangeCallback.AppendCalls(RefreshFlashSale);
        RefreshFlashSale(null);
    }

    partial void UnInitFlashSale() => flashSaleRecordData.rushItemChangeCallback.RemoveCalls(RefreshFlashSale);

    /// <summary>The main screen has a button as long as something can be bought.</summary>
    public void RefreshFlashSale(Args? args) => UIManager.CallPanelFunc<PlayerMainPanel>((panel, _) =>
        ((PlayerMainPanel)panel).ShowFlashSaleBtn(HasDeathGift || flashSaleRecordData.GetData().Values.Any(static offer => offer.CanBuy)), null);
}

public partial class PlayerMainPanel
{
    public void ShowFlashSaleBtn(bool shown) => HudButtons.SetOccasion("Btn_RushItem", shown && !Config.mbVerifyVersion);
}
