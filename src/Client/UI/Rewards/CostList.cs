namespace Vela.Client;

/// <summary>
/// What something costs, one row for each: the element <c>costList</c> with "200021:3,0:500", three of an item and 500
/// copper. It follows the bag and the money, and tells its owner when all of it becomes affordable or no longer is.
/// </summary>
public sealed class CostList : SubPanelLogic
{
    const string Pool = "Prefab_CostListRow";

    readonly List<CostItem> _rows = [];
    string[] _costs = [];
    SceneObject _template = null!;

    /// <summary>The role has all of it.</summary>
    public bool Affordable { get; private set; }
    /// <summary>What it has too little of; nothing when it has all.</summary>
    public string? WhyNot => Affordable ? null : UtilTools.WhyNotPay(_costs);
    public Signal<bool> Changed { get; } = new();

    public override void OnInit() => _template = Child("CostRow");

    public void Show(params IEnumerable<string> costs)
    {
        Clear();
        _costs = [.. costs];
        foreach (var cost in UtilTools.ReadCosts(_costs))
        {
            if (UIManager.LoadCommonUIs<CostItem>(Pool, _template) is not { } row)
                return;
            row.transform.AttachTo(transform);
            row.transform.SetAsLastSibling();
            row.Open([cost]);
            _rows.Add(row);
        }
        foreach (var row in _rows)
            row.RegistCostChangedCallBack(_ => Judge());
        Affordable = _rows.All(static row => row.affordable);
        Changed.Raise(Affordable);
    }

    void Judge()
    {
        var affordable = _rows.All(static row => row.affordable);
        if (affordable == Affordable)
            return;
        Affordable = affordable;
        Changed.Raise(affordable);
    }

    protected override void OnLeave() => Clear();

    /// <summary>Gives back the rows. A panel does so when it is left.</summary>
    public void Clear()
    {
        foreach (var row in _rows)
            UIManager.RecycleCommonUI<CostItem>(Pool, row.Alive()?.sceneObject);
        _rows.Clear();
    }
}
