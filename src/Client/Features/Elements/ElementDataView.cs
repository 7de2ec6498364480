/*
 * Mirrors the elements in the role's view "16" as ElementItem objects and tells the pages what
 * changed. The server's callbacks come in by object: adding one reads its numbers, a changed
 * property goes through Follow, and a changed table goes through ReadRecord. Each of these updates
 * the item before it raises a delegate, so listeners can read the new state with GetElementByType.
 * A level that brings another step also presents the new look and may put it on.
 */
using System.Globalization;

namespace Vela.Client;

/// <summary>The elements of the player's role. Each delegate tells those who show something of them.</summary>
public sealed class ElementDataView() : RoleDataView("16")
{
    const string Souls = ObjPropDefine.ElementSoulRec, Exchanges = "exchange_item_rec";

    /// <summary>
    /// By place in the view, the number that PlaceOf reads from an ident: "3" is 3.
    /// </summary>
    readonly Dictionary<int, ElementItem> elementDataViewObjectItems = [];

    /// <summary>Anything changed about any of them.</summary>
    public UserDelegate ElementDataViewDelegate { get; } = new();
    /// <summary>Something changed about the mount.</summary>
    public UserDelegate MountDataDelegate { get; } = new();
    /// <summary>
    /// This and the next do for servants and immortal weapons what MountDataDelegate does for
    /// mounts; TellOf picks among the three.
    /// </summary>
    public UserDelegate ServantDataDelegate { get; } = new();
    public UserDelegate SacredgearDataDelegate { get; } = new();
    /// <summary>One has another level, with its <see cref="ElementType"/>; or the server answers that one was fed, with nothing.</summary>
    public UserDelegate ElementUpgradeDelegate { get; } = new();
    public UserDelegate ElementExpUpgradeDelegate { get; } = new();
    /// <summary>One is trained to a higher level.</summary>
    public UserDelegate ElementFightUpgradeDelegate { get; } = new();
    public UserDelegate ElementFightExpUpgradeDelegate { get; } = new();
    /// <summary>One has taken in a soul stone.</summary>
    public UserDelegate ElementSoulTableDelegate { get; } = new();
    /// <summary>One got a look in exchange.</summary>
    public UserDelegate ElementServantTableDelegate { get; } = new();

    /// <summary>
    /// Null until the view has brought an element of this type, and again after it has gone.
    /// </summary>
    public ElementItem? GetElementByType(ElementType type)
    {
        foreach (var element in elementDataViewObjectItems.Values)
            if (element.ElementType == type)
                return element;
        return null;
    }

    public void CallUpgradeDelegate() => ElementUpgradeDelegate.ExecuteCalls([]);

    /// <summary>
    /// Nobody is told here; listeners hear of the elements again as they are added.
    /// </summary>
    public override void on_create_view(string view_id, int capacity) => elementDataViewObjectItems.Clear();
    public override void on_delete_view(string view_id) => elementDataViewObjectItems.Clear();

    public override void on_view_addObject(string view_id, string obj_index)
    {
        base.on_view_addObject(view_id, obj_index);
        if (GetView(view_id)?.GetObject(obj_index) is not { } obj)
            return;
        var element = new ElementItem { index = PlaceOf(obj_index) };
        // Read directly and not through Follow, so an element that merely arrives raises no
        // upgrade delegate and presents no look.
        foreach (var name in (ReadOnlySpan<string>)["ElementType", "Level", "Exp", "FightLevel", "FightExp"])
            Read(obj, name, element);
        elementDataViewObjectItems[element.index] = element;
        ElementDataViewDelegate.ExecuteCalls([]);
        TellOf(element);
    }

    /// <summary>
    /// The delegate of its kind runs while the element can still be found, the general one after it
    /// has been removed.
    /// </summary>
    public override void on_view_removeObject(string view_id, string obj_index)
    {
        if (elementDataViewObjectItems.GetValueOrDefault(PlaceOf(obj_index)) is not { } element)
            return;
        TellOf(element);
        elementDataViewObjectItems.Remove(element.index);
        ElementDataViewDelegate.ExecuteCalls([]);
    }

    public override void on_view_object_prop_changed(IGameObject obj, string strName, Value value)
    {
        if (elementDataViewObjectItems.GetValueOrDefault(PlaceOf(obj.GetIdent())) is { } element)
            Follow(element, obj, strName);
        // Raised for every property message, even when the value is the old one or the element
        // isn't known.
        ElementDataViewDelegate.ExecuteCalls([]);
    }

    void Follow(ElementItem element, IGameObject obj, string name)
    {
        // Must be taken before Read, which overwrites the element in place; ElementStep is worked
        // out from the level and would already be the new one.
        var (step, training, before) = (element.ElementStep, element.ElementFightLevel, NumbersOf(element));
        Read(obj, name, element);
        if (NumbersOf(element) == before)
            return; // told once more
        // Level, Exp and FightExp tell of any change. What is left is FightLevel, which counts
        // only when it rises, from 4 to 5 but not back, and ElementType, which has no delegate of
        // its own here.
        if (name == "Level")
            ElementUpgradeDelegate.ExecuteCalls([element.ElementType]);
        else if (name == "Exp")
            ElementExpUpgradeDelegate.ExecuteCalls([]);
        else if (name == "FightExp")
            ElementFightExpUpgradeDelegate.ExecuteCalls([]);
        else if (element.ElementFightLevel > training)
            ElementFightUpgradeDelegate.ExecuteCalls([]);
        TellOf(element);
        if (name != "Level" || element.ElementStep == step)
            return;
        OpenCommonShow(element);
        WearNewSkin(element);
    }

    static (ElementType, int, long, int, long) NumbersOf(ElementItem element) =>
        (element.ElementType, element.ElementLevel, element.ElementExp, element.ElementFightLevel, element.ElementFightExp);

    static void Read(IGameObject obj, string name, ElementItem element)
    {
        // Other names change nothing, so Follow sees equal numbers and stops. A property added
        // here must be added to NumbersOf as well, or its changes pass for repeats.
        switch (name)
        {
            case "Level":
                obj.QueryPropInt(name, ref element.ElementLevel);
                break;
            case "Exp":
                obj.QueryPropInt64(name, ref element.ElementExp);
                break;
            case "FightLevel":
                obj.QueryPropInt(name, ref element.ElementFightLevel);
                break;
            case "FightExp":
                obj.QueryPropInt64(name, ref element.ElementFightExp);
                break;
            case "ElementType":
                var type = 0;
                // Goes through a local because an enum can't be passed as a ref int; the old type
                // stays if the query fails.
                if (obj.QueryPropInt(name, ref type))
                    element.ElementType = (ElementType)type;
                break;
        }
    }

    // Their records

    public override void on_view_object_table_add(IGameObject obj, GameTable table) => ReadRecord(obj, table);
    public override void on_view_object_table_clear(IGameObject obj, GameTable table) => ReadRecord(obj, table);
    public override void on_view_object_table_new_row(IGameObject obj, GameTable table, int nRow) => ReadRecord(obj, table);
    public override void on_view_object_table_value_changed(IGameObject obj, GameTable table, int nRow, int nCol) => ReadRecord(obj, table);
    public override void on_view_object_table_remove_row(IGameObject obj, GameTable table, int nRow) => ReadRecord(obj, table, without: nRow);

    /// <param name="without">The row that is about to go.</param>
    void ReadRecord(IGameObject obj, GameTable table, int without = -1)
    {
        if (elementDataViewObjectItems.GetValueOrDefault(PlaceOf(obj.GetIdent())) is not { } element)
            return;
        // Index numbers the rows after the leaving one is skipped, so the keys have no gap: of
        // rows 0, 1 and 2 without 1, the last gets key 1, as it will have in the table.
        var rows = Enumerable.Range(0, table.GetRowCount()).Where(row => row != without).Select(row => table.GetRow(row)!).Index();
        switch (table.GetName())
        {
            case Souls:
                element.ElementSoulRecord.Clear();
                foreach (var (row, values) in rows)
                    element.ElementSoulRecord[row] = new(values.GetString(0, ""), values.GetInt32(1, 0));
                TellOf(element);
                ElementSoulTableDelegate.ExecuteCalls([]);
                break;
            case Exchanges:
                element.ElementServantRecord.Clear();
                foreach (var (row, values) in rows)
                    element.ElementServantRecord[row] = new(values.GetInt32(0, 0));
                TellOf(element);
                // A row that goes is no look gained, so then only the delegate of its kind is
                // told.
                if (without < 0)
                    ElementServantTableDelegate.ExecuteCalls([]);
                break;
        }
    }

    /// <summary>
    /// Throws on an ident that isn't a whole number, so the callbacks that use it count on numeric
    /// idents.
    /// </summary>
    static int PlaceOf(string ident) => int.Parse(ident, CultureInfo.InvariantCulture);

    /// <summary>
    /// Other types have no delegate of their own, and nothing is raised for them.
    /// </summary>
    void TellOf(ElementItem element) => (element.ElementType switch
    {
        ElementType.RIDE_ELEMENT => MountDataDelegate,
        ElementType.SERVANT_ELEMENT => ServantDataDelegate,
        ElementType.IMMORTAL_WEAPON_ELEMENT => SacredgearDataDelegate,
        _ => null,
    })?.ExecuteCalls([]);

    /// <summary>Presents the look of the step that an element has reached.</summary>
    public static void OpenCommonShow(ElementItem element)
    {
        CRoleObject.OpenServantCommonShow(element.GetElementSkinByStep(element.ElementStep), element);
        SoundControl.PlaySpecAudio(SoundControl.SoundKind.MountLvUp, []);
    }

    /// <summary>In place of the look of an earlier step, but not of one that the player chose.</summary>
    static void WearNewSkin(ElementItem element)
    {
        var skin = element.GetElementSkinByStep(element.ElementStep);
        // CurSkin is the player's choice if there is one, and otherwise the look of the step just
        // reached, since the level has been read by now.
        if (!CRoleObject.MayReplace((short)element.CurSkin, (short)skin))
            return;
        // Mounts change their form by a message of their own; other elements wear the look as a
        // fashion.
        if (element.ElementType == ElementType.RIDE_ELEMENT)
            MessageHandler.OnElementChangeForm(skin);
        else
            MessageHandler.OnLogicEquipFashion(skin);
    }
}
