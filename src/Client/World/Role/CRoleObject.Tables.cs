/*
 * Connects the server's record tables, and the changes of the bag, with whoever listens to them.
 * Properties marked with RoleTable are found once by reflection, and each role registers its own
 * views from that list under their table names. When a table changes, the handler looks up the
 * listeners by the table's name and calls them one after the other through Guard, passing the
 * role. Changes of the bag go a separate way, through a call list that can also be wrapped as an
 * IChanging.
 */
using System.Reflection;

namespace Vela.Client;

/// <summary>Marks a property of the role that holds the view of one of its record tables.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class RoleTableAttribute(string table) : Attribute
{
    public string Table => table;
}

public partial class CRoleObject // the tables and containers that the server keeps for the player
{
    /// <summary>A piece in the bag came, changed or went.</summary>
    public delegate void PackDataUpdataCallBack(UpdataType updataType, string? obj_index, string? name);

    /// <summary>
    /// Takes the role as its argument, so one delegate made from a getter serves every role.
    /// </summary>
    delegate IRecordListener RecordOf(CRoleObject role);

    /// <summary>
    /// Built once for the type. To add a table, mark a property declared in this class, private
    /// ones included; its type must be a class or interface that is an IRecordListener, or else
    /// CreateDelegate throws while the type is being initialized.
    /// </summary>
    static readonly (string Table, RecordOf Get)[] Records =
    [
        .. typeof(CRoleObject).GetProperties(BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.DeclaredOnly)
            .Select(static property => (property, mark: property.GetCustomAttribute<RoleTableAttribute>()))
            .Where(static marked => marked.mark is not null)
            .Select(static marked => (marked.mark!.Table, marked.property.GetGetMethod(nonPublic: true)!.CreateDelegate<RecordOf>())),
    ];

    readonly Dictionary<string, List<IRecordListener>> m_dictTableListeners = [];

    /// <summary>What the role has of each currency.</summary>
    [RoleTable(DataViewRecordNameDefine.MoneyDataRecordId)]
    public MoneyRecordData moneyData { get; } = new();

    [RoleTable(DataViewRecordNameDefine.EventTimerRecord)]
    public EventTimerRecordData eventTimerRecordData { get; } = new();

    /// <summary>
    /// Several listeners may share a table and are told in the order in which they came. Nothing
    /// checks for duplicates: whoever registers twice is told twice, and one removal takes out one
    /// entry.
    /// </summary>
    public void RegistTableListener(string strTableName, IRecordListener listener)
    {
        if (!m_dictTableListeners.TryGetValue(strTableName, out var listeners))
            m_dictTableListeners[strTableName] = listeners = [];
        listeners.Add(listener);
    }

    public void UnRegistTableListener(string strTableName, IRecordListener listener)
    {
        // A table that nobody has ever registered for is passed over, and then OnUnRegist isn't
        // called either.
        if (!m_dictTableListeners.TryGetValue(strTableName, out var listeners))
            return;
        listener.OnUnRegist(this, strTableName);
        listeners.Remove(listener);
    }

    void RegistTableChange()
    {
        foreach (var (table, get) in Records)
            RegistTableListener(table, get(this));
    }

    /// <summary>
    /// Reads the same properties again, so these must still return the objects that were
    /// registered, or Remove won't find them.
    /// </summary>
    void UnRegistTableChange()
    {
        foreach (var (table, get) in Records)
            UnRegistTableListener(table, get(this));
    }

    /// <summary>
    /// Static, as it goes through the shared views in RoleDataView.All and not through those of one
    /// role.
    /// </summary>
    static void RegistViewListeners()
    {
        foreach (var view in RoleDataView.All)
            view.RegistViewCallback();
    }

    static void UnRegistViewListeners()
    {
        foreach (var view in RoleDataView.All)
            view.UnRegistViewCallback();
    }

    // The listeners get the role, not its server object.

    public override void OnTableAdd(IGameObject obj, GameTable table) => Tell(table.GetName(), (table, 0, 0), static (l, role, at) => l.OnRecordAdd(role, at.Table));
    public override void OnTableNewRow(IGameObject obj, GameTable table, int nRow) => Tell(table.GetName(), (table, nRow, 0), static (l, role, at) => l.OnRecordNewRow(role, at.Table, at.Row));
    public override void OnTableRemovRow(IGameObject obj, GameTable table, int nRow) => Tell(table.GetName(), (table, nRow, 0), static (l, role, at) => l.OnRecordRemovRow(role, at.Table, at.Row));
    public override void OnTableValueChanged(IGameObject obj, GameTable table, int nRow, int nCol) => Tell(table.GetName(), (table, nRow, nCol), static (l, role, at) => l.OnRecordValueChanged(role, at.Table, at.Row, at.Column));
    public override void OnTableClear(IGameObject obj, GameTable table) => Tell(table.GetName(), (table, 0, 0), static (l, role, at) => l.OnRecordClear(role, at.Table));

    /// <summary>
    /// Only the name comes in here, no table, so this can't go through Tell. A name without
    /// listeners gives an empty loop.
    /// </summary>
    public override void OnTableRemoved(IGameObject obj, string strName)
    {
        foreach (var listener in m_dictTableListeners.GetValueOrDefault(strName) ?? [])
            Guard((this, listener), static (it, name) => it.listener.OnRecordRemoved(it.Item1, name), strName);
    }

    /// <summary>
    /// The one path for events that bring a table. The zeros that callers put in for row or column
    /// only fill the tuple, and their lambdas don't pass them on.
    /// </summary>
    void Tell(string name, (GameTable Table, int Row, int Column) at, Action<IRecordListener, CRoleObject, (GameTable Table, int Row, int Column)> what)
    {
        if (!m_dictTableListeners.TryGetValue(name, out var listeners))
            return;
        // The static lambda can't capture anything, so all that it needs travels in the tuple.
        foreach (var listener in listeners)
            Guard((this, listener, at, what), static (it, _) => it.what(it.listener, it.Item1, it.at), name);
    }

    // Changes of the bag

    readonly CallList<PackDataUpdataCallBack> packDataUpdataCallBack = new();

    public void AddPackDataUpdataCallBack(PackDataUpdataCallBack callBack) => packDataUpdataCallBack.Add(callBack);
    public void RemovePackDataUpdataCallBack(PackDataUpdataCallBack callBack) => packDataUpdataCallBack.Remove(callBack);

    /// <summary>
    /// Each read makes a new wrapper, which turns a plain action into a bag callback that ignores
    /// its arguments.
    /// </summary>
    public IChanging BagChanges => new Changing<PackDataUpdataCallBack>(AddPackDataUpdataCallBack, RemovePackDataUpdataCallBack, static changed => (_, _, _) => changed());

    /// <summary>Only of such things, or of the whole bag. What goes is still there when it is told that it will.</summary>
    public IChanging BagChangesOf(Func<ItemInfo, bool> isSuch) => new Changing<PackDataUpdataCallBack>(AddPackDataUpdataCallBack, RemovePackDataUpdataCallBack, changed => (_, slot, _) =>
    {
        // Without a slot the whole bag is meant, and the listener is called unasked. With one, say
        // "12", the piece in slot 12 is looked up and has to pass isSuch; an empty slot calls
        // nobody.
        if (slot is null || GetItemByIndex(UtilTools.IntParse(slot))?.itemInfo is { } item && isSuch(item))
            changed();
    });
}
