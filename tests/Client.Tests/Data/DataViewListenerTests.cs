/*
 * A listener learns of a view's items through on_view_addObject and from then on passes their
 * property and table events to its overrides and to callbacks registered by name. The test builds
 * view 17 with an item in slot 3 on the game's core, changes the item step by step and compares
 * all that was heard in order. Everything runs in direct calls, so no frame has to pass in
 * between.
 */
namespace Vela.Client.Tests.Data;

public class DataViewListenerTests
{
    sealed class Bag : DataViewListener
    {
        public readonly List<string> Heard = [];
        public override void on_view_object_prop_add(IGameObject obj, string strName, Value value) => Heard.Add($"new {strName} {value.GetInt32()}");
        public override void on_view_object_prop_changed(IGameObject obj, string strName, Value value) => Heard.Add($"{strName} {value.GetInt32()}");
        public override void on_view_object_table_add(IGameObject obj, GameTable table) => Heard.Add($"table {table.GetName()}");
    }

    [Test]
    public void AViewHearsOfItsItemsFromWhenTheyCome()
    {
        // The core is shared through Instance, so the test starts from a cleared state and fetches
        // the core afterwards.
        Instance.ClearAll();
        var core = (GameCore)Instance.Get<Game>()!.GetCore();
        var nothing = new LoadArchive([], 0);
        core.OnCreateView(17, 4, 0, nothing);
        core.OnViewObjectAdd(17, 3, 0, nothing);
        var item = core.GetViewObject("17", "3")!;
        var bag = new Bag();

        bag.on_view_addObject("17", "2"); // no such slot
        // The bag doesn't follow the item yet, so this value is missing from what it heard. It
        // does make Amount a known property, so the next write counts as a change.
        item.SetPropInt("Amount", 1);
        bag.on_view_addObject("17", "3");
        UserDelegate.OnCallBack hear = args => bag.Heard.Add($"called with {((Value)args![2]!).GetInt32()}");
        bag.RegistViewObjPropChangedCallBack("Amount", hear);
        // A second registration of the same delegate adds no second call: "called with 2" appears
        // once.
        bag.RegistViewObjPropChangedCallBack("Amount", hear);
        item.SetPropInt("Amount", 2);
        // Star had no value before, so this arrives as an addition, and the callback for Amount
        // stays silent.
        item.SetPropInt("Star", 5);
        var table = new GameTable(1);
        table.SetName("gems");
        item.AddTable("gems", table);
        Assert.That(bag.Heard, Is.EqualTo(new[] { "Amount 2", "called with 2", "new Star 5", "table gems" }));

        // The property is written first and the event is raised by hand after it, since the
        // handler is given only the view and an index, not the value.
        core.GetView("17")!.SetPropInt("Capacity", 30);
        bag.on_view_property("17", 1);
        Assert.That(core.GetView("17")!.GetCapacity(), Is.EqualTo(30));
    }
}
