/*
 * Checks the client's mirror of server state: objects with properties and tables, the views and
 * scenes that hold them, and the listeners told of each change. Most tests make changes and then
 * compare either the state or the notes of a Recorder, which also reads the table during the event
 * and so shows whether an event comes before or after its change. Refusals are checked by their
 * return value and by the lines that LogLines has caught. The last test runs the usual changes in
 * a loop and demands that they allocate no memory.
 */
namespace Vela.Client.Tests.Core;

using GameScene = Vela.Client.Core.GameScene; // what the server tells, not what is shown

public class MirrorTests
{
    /// <summary>Writes down what it hears, with what can be read of the table at that moment.</summary>
    sealed class Recorder : IGameObjectDataListener
    {
        readonly List<string> _heard = [];

        /// <summary>
        /// Empties the list as well, so each comparison covers only the events since the one
        /// before.
        /// </summary>
        public string[] Take()
        {
            var heard = _heard.ToArray();
            _heard.Clear();
            return heard;
        }

        public void OnPropAdd(IGameObject obj, string strName, Value value) => _heard.Add($"add {strName}={value.GetInt32()}");
        public void OnPropValueChanged(IGameObject obj, string strName, Value value) => _heard.Add($"change {strName}={value.GetInt32()}");
        public void OnTableAdd(IGameObject obj, GameTable table) => _heard.Add($"table {table.GetName()}");
        public void OnTableNewRow(IGameObject obj, GameTable table, int nRow) => _heard.Add($"new {nRow}: {Rows(table)}");
        public void OnTableRemovRow(IGameObject obj, GameTable table, int nRow) => _heard.Add($"remove {nRow}: {Rows(table)}");
        public void OnTableValueChanged(IGameObject obj, GameTable table, int nRow, int nCol) => _heard.Add($"cell {nRow},{nCol}: {Rows(table)}");
        public void OnTableClear(IGameObject obj, GameTable table) => _heard.Add($"clear: {Rows(table)}");

        /// <summary>
        /// Shows column 0 of each row as it stands during the event; -1 would mark a cell that
        /// gives no number.
        /// </summary>
        static string Rows(GameTable table) =>
            string.Join(' ', Enumerable.Range(0, table.GetRowCount()).Select(row => table.GetRow(row)!.GetInt32(0, -1)));
    }

    /// <summary>
    /// Makes a table that belongs to no object yet. The name is set here because the expected log
    /// lines contain it.
    /// </summary>
    static GameTable Table(params VarType[] columns)
    {
        var table = new GameTable(columns.Length);
        table.SetName("BagRec");
        for (var i = 0; i < columns.Length; i++)
            table.SetColType(i, columns[i]);
        return table;
    }

    [Test]
    public void TableEventsComeInTheOrderThatListenersRelyOn()
    {
        var obj = new LGameObject();
        var recorder = new Recorder();
        obj.SetDataListener(recorder);
        var table = Table(VarType.VT_INT32);
        obj.AddTable("BagRec", table);
        Assert.That(recorder.Take(), Is.EqualTo(new[] { "table BagRec" }));

        // The index is clamped to the row count, and the result is the row really used: 5 becomes
        // 0 in an empty table.
        Assert.That(table.InsertRow(5), Is.Zero, "beyond the end is at the end");
        obj.SetTableInt("BagRec", 0, 0, 7);
        Assert.That(table.InsertRow(0), Is.Zero);
        // A new row is already in place when its event comes, holding the default 0. The second
        // insertion at 0 pushes the 7 down to row 1.
        Assert.That(recorder.Take(), Is.EqualTo(new[] { "new 0: 0", "cell 0,0: 7", "new 0: 0 7" }));

        // With two rows only 0 and 1 are valid; the refusal raises no event, as the list below
        // shows.
        Assert.That(table.DeleteRow(2), Is.False);
        Assert.That(table.DeleteRow(0));
        Assert.That(table.GetRow(0)!.GetInt32(0, -1), Is.EqualTo(7));
        table.Clear();
        // A removal is announced while the row can still be read, but a clearing only once the
        // table is empty. Listeners that look up the leaving row depend on this order.
        Assert.That(recorder.Take(), Is.EqualTo(new[] { "remove 0: 0 7", "clear: " }));
    }

    [Test]
    public void APropertyKeepsTheKindOfItsFirstValue()
    {
        var obj = new LGameObject();
        var recorder = new Recorder();
        obj.SetDataListener(recorder);
        obj.SetPropInt("HP", 5);
        // Setting the same value again still counts as a change and is announced.
        obj.SetPropInt("HP", 5);
        // Switches off only the telling: the 6 is stored all the same, as the query further down
        // shows.
        obj.EnableDataListener(false);
        obj.SetPropInt("HP", 6);
        Assert.That(recorder.Take(), Is.EqualTo(new[] { "add HP=5", "change HP=5" }));

        using var log = new LogLines();
        // The first value made HP a VT_INT32, so a 64-bit write is refused and logged instead of
        // converting the property.
        Assert.That(obj.SetPropInt64("HP", 7), Is.False);
        Assert.That(log.Take(), Has.Some.Contains("set prop failed, prop type not match(name:HP type:VT_INT32)"));
        var hp = 0;
        var big = 1L;
        Assert.That(obj.QueryPropInt("HP", ref hp));
        Assert.That(obj.QueryPropInt64("HP", ref big), Is.False);
        Assert.That(log.Take(), Has.Some.StartsWith("query prop value exception(name:HP ex:"));
        // The failed query has left big at its starting value of 1.
        Assert.That((hp, big), Is.EqualTo((6, 1L)));
    }

    /// <summary>
    /// Throws from every callback, to show that a change is complete whatever its listener does.
    /// </summary>
    sealed class Clumsy : IGameObjectDataListener
    {
        public void OnPropAdd(IGameObject obj, string strName, Value value) => throw new InvalidOperationException("clumsy");
        public void OnPropValueChanged(IGameObject obj, string strName, Value value) => throw new InvalidOperationException("clumsy");
        public void OnTableAdd(IGameObject obj, GameTable table) => throw new InvalidOperationException("clumsy");
        public void OnTableNewRow(IGameObject obj, GameTable table, int nRow) => throw new InvalidOperationException("clumsy");
        public void OnTableRemovRow(IGameObject obj, GameTable table, int nRow) => throw new InvalidOperationException("clumsy");
        public void OnTableValueChanged(IGameObject obj, GameTable table, int nRow, int nCol) => throw new InvalidOperationException("clumsy");
        public void OnTableClear(IGameObject obj, GameTable table) => throw new InvalidOperationException("clumsy");
    }

    [Test]
    public void AListenersMistakeLeavesTheMirrorRight()
    {
        using var log = new LogLines();
        var obj = new LGameObject();
        obj.SetDataListener(new Clumsy());
        var table = Table(VarType.VT_INT32);
        Assert.That(obj.SetPropInt("HP", 1) && obj.SetPropInt("HP", 2) && obj.AddTable("BagRec", table));
        table.InsertRow(0);
        table.InsertRow(0);
        // The 9 marks the second row, so finding it in row 0 afterwards proves that the right row
        // was deleted.
        Assert.That(table.SetInt(1, 0, 9) && table.DeleteRow(0));
        Assert.That((table.GetRowCount(), table.GetRow(0)!.GetInt32(0, -1)), Is.EqualTo((1, 9)));
        // One line for each failed callback: property added, property changed, table added, two
        // new rows, one cell, one removed row.
        Assert.That(log.Take(), Has.Length.EqualTo(7));
    }

    static IEnumerable<TestCaseData> Searches()
    {
        yield return Search("text", VarType.VT_STRING, StringValue.Of("Abc"), StringValue.Of("Abc"), false, true);
        yield return Search("text in another case", VarType.VT_STRING, StringValue.Of("Abc"), StringValue.Of("abc"), false, false);
        yield return Search("text, any case", VarType.VT_STRING, StringValue.Of("Abc"), StringValue.Of("abc"), true, true);
        yield return Search("wide text, any case", VarType.VT_WIDESTR, WideStrValue.Of("Ä"), WideStrValue.Of("ä"), true, true);
        // The sum rounds to the next float above 0.1f, about 7.5e-9 away, and counts as equal. The
        // next case is also a single float step, but at 1 that step is about 1.2e-7 and too much.
        // The tolerance is thus not counted in steps.
        yield return Search("nearly the same float", VarType.VT_F32, FloatValue.Of(0.1f), FloatValue.Of(0.1f + 1e-8f), false, true);
        yield return Search("a step too far", VarType.VT_F32, FloatValue.Of(1), FloatValue.Of(1 + MathF.Pow(2, -23)), false, false);
        yield return Search("object", VarType.VT_OBJECT, ObjectValue.Of(new(1, 2)), ObjectValue.Of(new(1, 2)), false, true);
        // Both numbers have only zeros in their lower 32 bits, so a comparison cut down to an int
        // would wrongly find a match.
        yield return Search("big number", VarType.VT_INT64, LongValue.Of(1L << 40), LongValue.Of(1L << 41), false, false);

        static TestCaseData Search(string name, VarType type, Value cell, Value key, bool ignoreCase, bool found) =>
            new TestCaseData(type, cell, key, ignoreCase, found).SetArgDisplayNames(name);
    }

    [TestCaseSource(nameof(Searches))]
    public void RowsAreFoundByTheirKey(VarType type, Value cell, Value key, bool ignoreCase, bool found)
    {
        // The key goes into the second column of the second row, so a search that ignored the
        // column or stopped at row 0 would not give 1.
        var table = Table(VarType.VT_INT32, type);
        table.InsertRow(0);
        table.InsertRow(1);
        Assert.That(table.SetValue(1, 1, cell));
        Assert.That(table.FindRow(1, key, 0, ignoreCase), Is.EqualTo(found ? 1 : -1));
        // A search that starts at row 2, just past the last row, finds nothing even when the key
        // is in the table.
        Assert.That(table.FindRow(1, key, 2, ignoreCase), Is.EqualTo(-1));
    }

    [Test]
    public void RefusedCellsStayAsTheyWereAndAreLogged()
    {
        using var log = new LogLines();
        // VT_NONE makes no cell, so the cells behind it move up by one: text is 0, object is 1 and
        // bool is 2, while the declared columns keep their numbers. SetValue refuses a bool at 2,
        // where SetBool accepts it.
        var table = Table(VarType.VT_STRING, VarType.VT_NONE, VarType.VT_OBJECT, VarType.VT_BOOL);
        table.InsertRow(0);

        Assert.That(table.SetValue(0, 0, IntValue.Of(3)), Is.False);
        Assert.That(log.Take(), Is.EqualTo(new[] { "table:BagRec param row:0 param col:0 ex:type not match, couldn't set value, type is:VT_STRING" }));
        Assert.That(table.SetValue(0, 3, IntValue.Of(3)), Is.False, "the untyped column gave no cell, so there are three");
        Assert.That(log.Take(), Is.EqualTo(new[] { "row has cols:3 param row:0 param col:3 table:BagRec" }));
        Assert.That(table.SetValue(0, 2, BooleanValue.Of(true)), Is.False);
        Assert.That(log.Take(), Is.EqualTo(new[] { "typer error type:1 param row:0 param col:2 table:BagRec" }));
        Assert.That(table.SetBool(0, 2, true));
        // SetBool reports a missing cell only by its result, whereas the missing row further down
        // is logged too.
        Assert.That(table.SetBool(0, 3, true), Is.False);
        Assert.That(log.Take(), Is.Empty);
        Assert.That(table.SetBool(1, 0, true), Is.False);
        Assert.That(log.Take(), Has.Length.EqualTo(1));
        // The cell exists and still holds its empty default; the "x" would come back only if no
        // text could be read.
        Assert.That(table.GetRow(0)!.GetString(0, "x"), Is.Empty);
    }

    [Test]
    public void ItemsThatSwapSlotsAreFoundInTheNewOnes()
    {
        var bag = new GameView();
        var sword = new GameViewObject();
        var shield = new GameViewObject();
        bag.AddObject("1", sword);
        bag.AddObject("2", shield);
        // Both slots must be filled: nothing lies in "3", so this is refused and sword stays in
        // "1" for the swap that follows.
        Assert.That(bag.SwapIdent("1", "3"), Is.False);
        Assert.That(bag.SwapIdent("1", "2"));
        // A swap has two sides that must agree, the view's lookup by ident and the ident kept in
        // the object itself.
        Assert.That((bag.GetObject("2"), sword.GetIdent()), Is.EqualTo((sword, "2")));
        Assert.That((bag.GetObject("1"), shield.GetIdent()), Is.EqualTo((shield, "1")));
    }

    [Test]
    public void AViewHoldsWhatFitsAndEmptiesWhatLeaves()
    {
        using var log = new LogLines();
        var bag = new GameView();
        bag.SetCapacity(2);
        var sword = new GameViewObject();
        Assert.That(bag.AddObject("1", sword) && bag.AddObject("2", new GameViewObject()));
        Assert.That(bag.AddObject("3", new GameViewObject()), Is.False);
        Assert.That(log.Take(), Is.Empty, "a full bag is nothing to report");
        // Makes room again, so that the next refusal comes from the ident already in use and not
        // from the capacity.
        bag.RemoveObject("2");
        var second = new GameViewObject();
        Assert.That(bag.AddObject("1", second), Is.False);
        Assert.That(log.Take(), Is.EqualTo(new[] { "add object failed, ident: 1 is already exist!" }));
        Assert.That(bag.GetObject("1"), Is.SameAs(sword));

        sword.SetPropInt("Amount", 3);
        sword.AddTable("GemRec", Table(VarType.VT_INT32));
        sword.GetTable("GemRec")!.InsertRow(0);
        // Set only now, so that the recorder hears nothing of the filling and would hear any event
        // raised by the removal.
        var recorder = new Recorder();
        sword.SetDataListener(recorder);
        Assert.That(bag.RemoveObject("1"));
        // Leaving the view strips the object of its properties and tables without telling the
        // listener, but the object keeps its ident. Whoever still holds a reference finds it
        // empty.
        Assert.That((sword.GetPropCount(), sword.GetTable("GemRec"), sword.GetIdent()), Is.EqualTo((0, (GameTable?)null, "1")));
        Assert.That(recorder.Take(), Is.Empty);
    }

    [Test]
    public void ObjectsKeepTheOrderInWhichTheyCame()
    {
        var scene = new GameScene();
        foreach (var ident in new[] { "a", "b", "c" })
            scene.AddObject(ident, new GameSceneObject());
        // Taking out the first object opens a gap at the front; the newcomer must go to the end
        // and not fill it.
        scene.RemoveObject("a");
        scene.AddObject("d", new GameSceneObject());
        Assert.That(scene.GetObjectList().Select(obj => obj.GetIdent()), Is.EqualTo(new[] { "b", "c", "d" }));
    }

    [Test]
    public void ScenePropertiesAreHeardFromTheirFirstChangeOn()
    {
        var scene = new GameScene();
        var heard = new List<string>();
        // The scene brings its own listener, so nothing has to be set before properties can be
        // registered.
        var listener = (GameSceneListener)scene.GetDataListener()!;
        listener.RegistPropChange("ReviveType", heard.Add);
        // Each heard.Add makes a new delegate, but delegates with the same target and method are
        // equal. The second registration therefore adds nothing, and a third such delegate can
        // undo the first.
        listener.RegistPropChange("ReviveType", heard.Add);
        scene.SetPropInt("ReviveType", 1);
        // The first value adds the property and does not change it, so the registered callback
        // stays silent; the next call is heard although the value is the same.
        Assert.That(heard, Is.Empty);
        scene.SetPropInt("ReviveType", 1);
        Assert.That(heard, Is.EqualTo(new[] { "ReviveType" }));
        listener.UnRegistPropChange("ReviveType", heard.Add);
        scene.SetPropInt("ReviveType", 2);
        Assert.That(heard, Has.Count.EqualTo(1));
    }

    [Test]
    public void SchemasAnswerOnlyWhatTheyHold()
    {
        var schema = new PropertyTables();
        // Before Initilize there is neither a digest nor any property, and asking gives null and
        // false instead of an exception.
        Assert.That((schema.GetMd5(), schema.GetPropByIndex(0, out _)), Is.EqualTo(((string?)null, false)));
        schema.Initilize("digest", [new("HP", 3), new("Name", 8)]);
        Assert.That(schema.GetPropByIndex(1, out var name) && name.strName == "Name");
        Assert.That(schema.GetPropByIndex(2, out _) || schema.GetPropByIndex(-1, out _), Is.False);

        var record = new RecData();
        Assert.That(record.AddRecColType(2, 7));
        // The type given first wins: a second one for the same column is refused, and 7 stays. A
        // column never added answers 0.
        Assert.That(record.AddRecColType(2, 3), Is.False);
        Assert.That((record.GetColType(2), record.GetColType(1)), Is.EqualTo((7, 0)));
    }

    sealed class Bell : BaseEvent
    {
        public ObjectID Id;
    }

    /// <summary>
    /// Plays a round of typical server changes and measures what it allocates. Objects, argument
    /// lists and events all have to come from what already exists, so a single string or boxed
    /// value per round would fail the test.
    /// </summary>
    [Test]
    public void ApplyingChangesAllocatesNothing()
    {
        var scene = new GameScene();
        var id = new ObjectID(77, 5);
        scene.AddObject(id.ToString(), new GameSceneObject());
        var table = Table(VarType.VT_INT32, VarType.VT_F32, VarType.VT_OBJECT, VarType.VT_STRING);
        var rings = 0;
        var callbacks = new TIntCallback<ValueList>();
        callbacks.RegistListener(7, (_, args, _) => rings += args.GetInt32(0, 0), null);
        Events<Bell>.AddListener(Ring);
        void Ring(Bell bell) => rings += bell.Id == id ? 1 : 0;
        scene.GetObject(id.ToString())!.AddTable("BagRec", table);
        // A listener is attached so that the path that notifies it is measured too.
        scene.GetObject(id.ToString())!.SetDataListener(new GameSceneListener());

        // Warms up first: whatever is created on first use, such as the properties, a pooled list
        // or a pooled event, must exist before the count begins.
        for (var round = 0; round < 100; round++)
            Change();
        // Counts this thread only, so work on other threads does not disturb the result.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var round = 0; round < 1000; round++)
            Change();
        Assert.That(GC.GetAllocatedBytesForCurrentThread() - before, Is.Zero);
        // Each round adds 3 from the dispatched list and 1 from the bell, over 100 + 1000 rounds.
        // This proves that the callbacks really ran and that the zero above was not gained by
        // doing nothing.
        Assert.That(rings, Is.EqualTo(1100 * 4));
        Events<Bell>.RemoveListener(Ring);

        void Change()
        {
            // Makes the ident anew each time, so turning an equal ObjectID into text must not
            // build a new string either.
            var obj = (GameSceneObject)scene.GetObject(new ObjectID(77, 5).ToString())!;
            obj.SetPropInt("HP", 3);
            obj.SetPropInt64("Exp", 4);
            obj.SetPropObject("Target", id);
            obj.SetLocation(1, 2, 3, 0);
            table.InsertRow(0);
            table.SetFloat(0, 1, 2.5f);
            table.SetObject(0, 2, id);
            // Takes back the row inserted above, so the table ends each round at the size it began
            // with and has no reason to grow.
            table.DeleteRow(0);
            var args = ValueList.Get();
            args.AddInt32(3);
            callbacks.Dispatch(7, args);
            // The list goes back only after the dispatch, since the callbacks read from it;
            // without its return the next Get would need another one.
            args.Release();
            var bell = TEventsPool<Bell>.Instance().Create();
            bell.Id = id;
            Events<Bell>.Fire(bell);
            // As with the list, the event may be returned only when Fire is done with it.
            TEventsPool<Bell>.Instance().Destory(bell);
        }
    }
}
