/*
 * Holds a role's books in two record tables, one with the level reached and the looked-at mark,
 * one with the level up to which a book may be activated, and beside them the templates for the
 * levels. A change in the first table passes through the base class and then goes out to the
 * callbacks. IsCanActive compares the two tables, and the red point is built on it.
 */
namespace Vela.Client;

/// <summary>How far the role has raised a book, and whether it has looked at it.</summary>
public readonly record struct MysticalBookItem(RecordItem Values) : IRecordItem
{
    public int bookID => Values.GetInt32(column: 0, missing: 0);
    public int level => Values.GetInt32(column: 1, missing: 0);
    /// <summary>
    /// Only exactly 1 counts as looked at; a missing cell reads as 0 and so as not looked at.
    /// </summary>
    public bool isLooked => Values.GetInt32(column: 2, missing: 0) == 1;
}

public sealed class MysticalBookRecordData() : RecordData<int, MysticalBookItem>(columns: 3, static values => new(values))
{
    /// <summary>
    /// LookColumn has to stay the column that isLooked reads. LastBook is passed to
    /// Enumerable.Range as a count, which equals the last book only because the range starts at 1.
    /// </summary>
    const int LookColumn = 2, LastBook = 7;

    /// <summary>Gets the row of which a cell has changed.</summary>
    public UserDelegate BookItemCallBack { get; } = new();
    public UserDelegate mysticalBookLookCallBack { get; } = new();
    public UserDelegate mysticalBookAddCallBack { get; } = new();

    public int GetMysticalBookLevel(int bookId) => GetValue(bookId).level;
    public bool IsLook(int bookId) => GetValue(bookId).isLooked;
    /// <summary>The role has looked at none yet.</summary>
    public bool IsFirstOpenMystical => !Enumerable.Range(1, LastBook).Any(IsLook);

    public void RegistBookItemCallBack(UserDelegate.OnCallBack callback) => BookItemCallBack.AppendCalls(callback);
    public void UnRegisBookItemCallBack(UserDelegate.OnCallBack callback) => BookItemCallBack.RemoveCalls(callback);

    public override void OnRecordNewRow(CGameObject obj, GameTable table, int nRow)
    {
        // The base goes first, so that listeners run after it has dealt with the row.
        base.OnRecordNewRow(obj, table, nRow);
        mysticalBookAddCallBack.ExecuteCalls([]);
    }

    /// <summary>
    /// A change in column 2 raises the look callback and then BookItemCallBack; one in column 1
    /// raises only the latter. Its listeners get the whole row, and aren't called when the key of
    /// the row isn't in the data.
    /// </summary>
    public override void OnRecordValueChanged(CGameObject obj, GameTable table, int nRow, int nCol)
    {
        base.OnRecordValueChanged(obj, table, nRow, nCol);
        if (nCol == LookColumn)
            mysticalBookLookCallBack.ExecuteCalls([]);
        if (GetData().TryGetValue(GetKey(table, nRow), out var book))
            BookItemCallBack.ExecuteCalls([book]);
    }
}

/// <summary>Up to which level a book can be activated now.</summary>
public readonly record struct MysticalBookActiveRecordItem(RecordItem Values) : IRecordItem
{
    public int bookID => Values.GetInt32(column: 0, missing: 0);
    public int level => Values.GetInt32(column: 1, missing: 0);
}

public sealed class MysticalBookActiveRecordData() : RecordData<int, MysticalBookActiveRecordItem>(columns: 2, static values => new(values))
{
    /// <summary>
    /// IsCanActive tests for Is first, so a level already reached doesn't count as Can even while
    /// the active table still allows it.
    /// </summary>
    const int No = 0, Can = 1, Is = 2, Levels = 5, Books = 5;

    public int CanActiveMaxLevel(int bookId) => GetValue(bookId).level;

    /// <returns>2 when it is active, 1 when it can be, otherwise 0.</returns>
    public int IsCanActive(int bookId, int level) =>
        ObjectManager.mRole?.mysticalBookRecordData.GetMysticalBookLevel(bookId) >= level ? Is : HasKey(bookId) && CanActiveMaxLevel(bookId) >= level ? Can : No;

    /// <summary>
    /// With a book at level 2 and activation allowed up to 3, IsCanActive gives 2, 2, 1, 0, 0 for
    /// levels 1 to 5, so level 3 makes this true. Once the book itself is at 3, it turns false.
    /// </summary>
    public bool IsHaveActive(int bookId) => Enumerable.Range(1, Levels).Any(level => IsCanActive(bookId, level) == Can);
    public bool IsBookRedPoint => Enumerable.Range(1, Books).Any(IsHaveActive);
}

/// <summary>What a level of a book gives and costs.</summary>
public sealed class TplMysticalBookActivity : ITemplate<string>
{
    public int ID, BookID, Level, ActivityType, PackLibID, ActivityValue;
    public string Property = "", BookBaptiseCost = "", Skill = "", SkillName = "", SkillDes = "", SkillIcon = "", BookIcon = "", BookName = "", BookDes = "", OpenCondition = "";

    /// <summary>
    /// Split anew on each read: "1001:20" gives itemId "1001" and itemNum 20. Split returns at
    /// least one part, so Cost[0] exists even for an empty cost.
    /// </summary>
    string[] Cost => BookBaptiseCost.Split(':');
    public string itemId => Cost[0];
    public int itemNum => UtilTools.IntParse(Cost.ElementAtOrDefault(1));

    /// <summary>
    /// Level 2 of book 3 has the key "3_2", the form that GetTpl has to be given.
    /// </summary>
    public string GetKey() => $"{BookID}_{Level}";
}

public sealed class MysticalBookActivityData : TemplateDict<string, TplMysticalBookActivity>
{
    public Dictionary<int, List<TplMysticalBookActivity>> MysticalBookActivityDic { get; } = [];

    public override void Init()
    {
        // Emptied before the base runs, so that rows added from then on don't land beside those of
        // an earlier Init.
        MysticalBookActivityDic.Clear();
        base.Init();
    }

    /// <summary>
    /// Groups the rows by book in the order in which they are finished; nothing sorts them by
    /// level.
    /// </summary>
    protected override void OnRowFinished(TplMysticalBookActivity row)
    {
        if (!MysticalBookActivityDic.TryGetValue(row.BookID, out var rows))
            MysticalBookActivityDic[row.BookID] = rows = [];
        rows.Add(row);
    }

    /// <summary>
    /// Null for a book without rows, otherwise the stored list itself: a caller that changes it
    /// changes it for the others too.
    /// </summary>
    public List<TplMysticalBookActivity>? GetTplMysticalBookActivityList(int bookId) => MysticalBookActivityDic.GetValueOrDefault(bookId);
    public TplMysticalBookActivity? GetTpl(string key) => GetTemplate(key, allowNull: true);
}

public partial class CRoleObject // its books
{
    [RoleTable(DataViewRecordNameDefine.MysticalBook)]
    public MysticalBookRecordData mysticalBookRecordData { get; } = new();

    [RoleTable(DataViewRecordNameDefine.MysticalBookActive)]
    public MysticalBookActiveRecordData mysticalBookActiveData { get; } = new();
}
