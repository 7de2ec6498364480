/*
 * Record views keep typed items in step with the rows of a GameTable and tell their subscribers
 * what changed. Here a table is built by Table, joined to a view by Binding and then edited, so
 * its events run through Binding into the view and from there into callbacks that write to _heard.
 * Heard returns these lines and empties the list, so each comparison covers just the steps since
 * the last one. Rows must go in through AddRow or InsertRow, which fill the cells before the view
 * is told.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client.Tests.Data;

public class RecordDataTests
{
    /// <summary>Hands a table's events on to a view, as the role does.</summary>
    sealed class Binding(IRecordListener view) : ITableDataListener
    {
        /// <summary>
        /// One role serves all events of a binding, so a view sees the same object each time.
        /// </summary>
        readonly CGameObject _role = new();
        public void OnTableNewRow(GameTable table, int nRow) => view.OnRecordNewRow(_role, table, nRow);
        public void OnTableRemovRow(GameTable table, int nRow) => view.OnRecordRemovRow(_role, table, nRow);
        public void OnTableValueChanged(GameTable table, int nRow, int nCol) => view.OnRecordValueChanged(_role, table, nRow, nCol);
        public void OnTableClear(GameTable table) => view.OnRecordClear(_role, table);
    }

    readonly List<string> _heard = [];
    EventTimerRecordData _timers = null!;
    MoneyRecordData _money = null!;

    [SetUp]
    public void Start()
    {
        // The list is readonly and is emptied, while both views are made anew, since items and
        // callbacks would otherwise carry over.
        _heard.Clear();
        _timers = new();
        _money = new();
    }

    static GameTable Table(IRecordListener view, params VarType[] columns)
    {
        var table = new GameTable(columns.Length);
        for (var i = 0; i < columns.Length; i++)
            table.SetColType(i, columns[i]);
        // The listener comes last, when the column kinds are set.
        table.Listener = new Binding(view);
        return table;
    }

    GameTable TimerTable() => Table(_timers, VarType.VT_INT32, VarType.VT_INT64);

    /// <summary>As the server's rows come: filled before anyone hears of them.</summary>
    static void AddRow(GameTable table, params long[] cells) => InsertRow(table, table.GetRowCount(), cells);

    static void InsertRow(GameTable table, int at, params long[] cells)
    {
        var listener = table.Listener!;
        // Without this the view would hear of the new row while its cells are still empty, and
        // then of each cell as a change. The listener is put back before the single event is
        // raised by hand.
        table.Listener = null;
        var row = table.InsertRow(at);
        // Fewer cells than columns may be given, and the rest keep their defaults. Kinds other
        // than INT32 and STRING go to SetInt64, so a value for a wide text column can't be passed
        // here.
        for (var i = 0; i < cells.Length; i++)
            if (table.GetColType(i) == VarType.VT_INT32)
                table.SetInt(row, i, (int)cells[i]);
            else if (table.GetColType(i) == VarType.VT_STRING)
                table.SetString(row, i, $"{cells[i]}");
            else
                table.SetInt64(row, i, cells[i]);
        table.Listener = listener;
        listener.OnTableNewRow(table, row);
    }

    /// <summary>
    /// When there is no item the line ends in a blank, as in "UPDATE 0 ".
    /// </summary>
    void Hear(RecordMode mode, int key, EventTimerRecordItem? item) => _heard.Add($"{mode} {key} {item?.endTime}");

    string[] Heard()
    {
        var heard = _heard.ToArray();
        _heard.Clear();
        return heard;
    }

    [Test]
    public void AViewFollowsItsRows()
    {
        _timers.RegistCallback(Hear);
        // Registering the same callback again has no effect, or each line below would come twice.
        _timers.RegistCallback(Hear);
        var table = TimerTable();
        AddRow(table, 1, 100);
        AddRow(table, 2, 200);
        AddRow(table, 2, 300); // of equal keys the first counts
        // This changes the row that holds key 2 in the view. The later row with 300 was ignored
        // and raised no event.
        table.SetInt64(1, 1, 250);
        Assert.That(Heard(), Is.EqualTo(new[] { "ADD 1 100", "ADD 2 200", "UPDATE 2 250" }));

        table.DeleteRow(0);
        AddRow(table, 3, 300);
        Assert.That(Heard(), Is.EqualTo(new[] { "REMOVE 1 100", "ADD 3 300" }));
        Assert.That((_timers.GetItem(1), _timers.GetItem(2)!.endTime), Is.EqualTo(((EventTimerRecordItem?)null, 250)));
        // A plain Dictionary would reuse the place of the removed key 1 and list 3 before 2, so
        // the view has to keep the order itself.
        Assert.That(_timers.GetData().Keys, Is.EqualTo(new[] { 2, 3 }), "the newest comes last, whatever has gone");

        // Emptying is told as one UPDATE with key 0 and no item, not as a REMOVE for each row.
        table.Clear();
        Assert.That(Heard(), Is.EqualTo(new[] { "UPDATE 0 " }));
        Assert.That(_timers.GetData(), Is.Empty);
    }

    /// <summary>
    /// Sorting by key makes the text independent of the order in the dictionary. The gifts below
    /// are left unsorted, because their order is part of what is tested.
    /// </summary>
    static string Rows(ConvoyRecordData carts) => string.Join(' ', carts.GetData().OrderBy(static cart => cart.Key).Select(static cart => $"{cart.Key}:{cart.Value.id}:{cart.Value.rewardId}"));
    static string Rows(WantedTrackRecordData hunts) => string.Join(' ', hunts.GetData().Values.Select(static hunt => int.Parse(hunt.taskUID)).Order());
    static string Rows(GiftHistoryRecordData gifts) => string.Join(' ', gifts.GetListData().Select(static gift => gift.id));

    /// <summary>
    /// The views are built once and kept for the whole class. A case uses the one at its index and
    /// leaves it empty by clearing the table.
    /// </summary>
    static readonly (IRecordListener View, VarType[] Columns, Func<string> Rows, string[] Seen)[] Views = [.. Make()];

    static IEnumerable<(IRecordListener, VarType[], Func<string>, string[])> Make()
    {
        var (carts, hunts, gifts) = (new ConvoyRecordData(), new WantedTrackRecordData(), new GiftHistoryRecordData());
        // Carts are keyed by row number, and both key and id have to follow when rows shift. After
        // 3 is put before 1 and 2, the row with reward 1 is 1:1:1; once it is deleted, reward 2
        // moves up from 2:2:2 to 1:1:2.
        yield return (carts, [VarType.VT_INT32, VarType.VT_INT32, VarType.VT_INT32], () => Rows(carts), ["0:0:3 1:1:1 2:2:2", "0:0:3 1:1:2", "0:0:3 1:1:4 2:2:2", ""]);
        yield return (hunts, [VarType.VT_STRING], () => Rows(hunts), ["1 2 3", "2 3", "2 3 4", ""]);
        yield return (gifts, [VarType.VT_STRING, VarType.VT_WIDESTR, VarType.VT_INT32, VarType.VT_INT32, VarType.VT_INT32], () => Rows(gifts), ["3 1 2", "3 2", "3 4 2", ""]);
    }

    /// <summary>A row comes before others, another one goes, the next takes its place, and then all are gone.</summary>
    [Test]
    public void RowsThatAreKnownByTheirPlacesMove([Range(0, 2)] int view)
    {
        var (records, columns, rows, seen) = Views[view];
        var table = Table(records, columns);
        // Carts take their reward from the third column, the other two views their id from the
        // first.
        long[] Cells(int id) => view == 0 ? [0, 0, id] : [id];
        AddRow(table, Cells(1));
        AddRow(table, Cells(2));
        // The rows are now 3, 1, 2, so the deletion of row 1 below hits id 1, and 4 then comes
        // between 3 and 2.
        InsertRow(table, 0, Cells(3));
        var told = new List<string> { rows() };
        table.DeleteRow(1);
        told.Add(rows());
        InsertRow(table, 1, Cells(4));
        told.Add(rows());
        table.Clear();
        told.Add(rows());
        Assert.That(told, Is.EqualTo(seen));
    }

    /// <summary>Whoever follows a table hears of that, too.</summary>
    [Test]
    public void ATableThatIsEmptiedAtOnceIsAChange()
    {
        var (hunts, days, journeys, heard) = (new FriendApplyRecordData(), new ActivityDegreeRecordData(), new PetTravelRecordData(), 0);
        hunts.FriendApplyRecordChange.AppendCalls(_ => heard++);
        days.ActivityDegreeChange.AppendCalls(_ => heard++);
        journeys.PetTravelChangedCallBack.AppendCalls(_ => heard++);
        // The tables have no rows at all, and Clear must still be passed on, once for each view.
        foreach (var records in (IRecordListener[])[hunts, days, journeys])
            Table(records, VarType.VT_INT32).Clear();
        Assert.That(heard, Is.EqualTo(3));
    }

    [Test]
    public void ARowIsDroppedEvenWhenItsKeyChanged()
    {
        var table = TimerTable();
        AddRow(table, 1, 100);
        AddRow(table, 7, 700);
        // Both rows now show key 7. Deleting the first must remove the item stored under 1; going
        // by the cell would drop the item of the second row instead.
        table.SetInt(0, 0, 7);
        // Registered after the key was changed, so only the removal is heard.
        _timers.RegistCallback(Hear);
        table.DeleteRow(0);

        Assert.That(Heard(), Is.EqualTo(new[] { "REMOVE 1 100" }));
        Assert.That(_timers.GetData().Keys, Is.EqualTo(new[] { 7 }));
    }

    [Test]
    public void ACallbackThatLeavesTakesNoEventFromTheNext()
    {
        void Once(RecordMode mode, int key, EventTimerRecordItem? item)
        {
            _heard.Add("once");
            // Leaving in the middle of a call shortens the list being walked, which must not make
            // the next callback miss this event.
            _timers.UnRegistCallback(Once);
        }
        _timers.RegistCallback(Once);
        // A callback that throws stops neither the ones behind it nor the table's edit.
        _timers.RegistCallback((_, _, _) => throw new InvalidOperationException());
        _timers.RegistCallback(Hear);
        var table = TimerTable();
        AddRow(table, 1, 100);
        AddRow(table, 2, 200);

        Assert.That(Heard(), Is.EqualTo(new[] { "once", "ADD 1 100", "ADD 2 200" }));
    }

    /// <summary>The table gives the list of a row that goes to the next one.</summary>
    [Test]
    public void WhoeverKeepsARowThatIsGoneReadsTheDefaults()
    {
        var table = TimerTable();
        AddRow(table, 1, 100);
        // The item reads its cells through the row's list. Once the row is gone it must let go of
        // that list, or it would show the 200 of the row that got the list next.
        var kept = _timers.GetItem(1)!;
        table.DeleteRow(0);
        AddRow(table, 2, 200);
        Assert.That((kept.uid, kept.endTime, _timers.GetItem(2)!.endTime), Is.EqualTo((0, 0L, 200L)));
    }

    [Test]
    public void MoneyIsReadByTypeNameAndItem()
    {
        // Without a row for a currency its amount is 0, not an error.
        Assert.That((_money.MGold, _money.GetMoneyValueByItemId("CapitalGold")), Is.EqualTo((0, 0)));
        var table = Table(_money, VarType.VT_INT32, VarType.VT_INT32, VarType.VT_INT64);
        // The second column is the currency and the third its amount. This one is larger than an
        // int can hold.
        AddRow(table, 0, (int)CapitalType.CAPITAL_GOLD, 5_000_000_000);
        AddRow(table, 0, (int)CapitalType.CAPITAL_TSILVER, 20);
        AddRow(table, 0, (int)CapitalType.CAPITAL_COPPER, 3);

        // Four ways to the same amount: property, type number, item name and item number.
        Assert.That(new[] { _money.MGold, _money.GetMoneyValueByType(1), _money.GetMoneyValueByItemId("CapitalGold"), _money.GetMoneyValueByItemId(100010001) },
            Is.All.EqualTo(5_000_000_000));
        // Both silver names lead to the one silver amount. Names are matched with their case, and
        // an unknown or null name gives -1, while an unknown item number falls back to the copper
        // amount of 3.
        Assert.That(new[] { _money.GetMoneyValueByItemId("CapitalSilver"), _money.GetMoneyValueByItemId("CapitalTradeSilver"), _money.GetMoneyValueByItemId("capitalgold"),
            _money.GetMoneyValueByItemId((string?)null), _money.GetMoneyValueByItemId(5), _money.GetMoneyValueByItemId(-1) }, Is.EqualTo(new[] { 20, 20, -1, -1, 3, 3 }));
        var errors = Log.ErrorCount;
        // A type outside the range gives 0 and logs one error for each call.
        Assert.That(_money.GetMoneyValueByType(17) + _money.GetMoneyValueByType(-1), Is.Zero);
        Assert.That(Log.ErrorCount, Is.EqualTo(errors + 2));
    }

    [Test]
    public void WhoShowsMoneyHearsOfItsChanges()
    {
        void Gold(long amount) => _heard.Add($"gold {amount}");
        // With firstCall the callback runs at once with the current amount, hence "gold 0" before
        // there is any row.
        _money.RegistMoneyCallback(CapitalType.CAPITAL_GOLD, Gold, firstCall: true);
        _money.RegistMoneyCallback(amount => _heard.Add($"any {amount}"));
        var table = Table(_money, VarType.VT_INT32, VarType.VT_INT32, VarType.VT_INT64);
        AddRow(table, 0, 1, 10);
        // Type 2 reaches only the callback registered without a type.
        AddRow(table, 0, 2, 20);
        table.SetInt64(0, 2, 11);
        Assert.That(Heard(), Is.EqualTo(new[] { "gold 0", "gold 10", "any 10", "any 20", "gold 11", "any 11" }));

        // The delegate made here is a new object but equals the registered one, because both point
        // to the same method and target.
        _money.UnRegistMoneyCallback(CapitalType.CAPITAL_GOLD, Gold);
        table.SetInt64(0, 2, 12);
        Assert.That(Heard(), Is.EqualTo(new[] { "any 12" }));
    }

    /// <summary>
    /// The type stands in the middle of the number: 100120001 is 100000001 + 12 * 10000. The ending
    /// must fit exactly and the type must be in range, so 100010002 and 100170001 give 0.
    /// </summary>
    [TestCase(100120001, 12)]
    [TestCase(100000001, 0)]
    [TestCase(100010002, 0)]
    [TestCase(100170001, 0)]
    [TestCase(int.MinValue, 0)]
    public void OnlyTheExactItemIsACurrency(int item, int type) => Assert.That((int)UtilsItem.GetCapitalTypeById(item), Is.EqualTo(type));
}
