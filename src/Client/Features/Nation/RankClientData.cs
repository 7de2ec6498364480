/*
 * Holds the table of honours and picks from it the name and pictures that suit a camp.
 * GetRankClientByLv finds the row for a level; the static helpers of CRoleObject then choose the
 * first or second variant by the nation of an object or by a given camp. A missing object or row
 * gives null, so callers must expect it.
 */
namespace Vela.Client;

/// <summary>An honour that a camp gives. Names and pictures have one variant for each camp, with "," between them, or one for both.</summary>
public sealed class RankClient : ITemplate<int>
{
    /// <summary>
    /// The key of the table, and what GetRankClientByLv looks for.
    /// </summary>
    public int Lv;
    public string Name = "", Icon = "", Back = "";
    /// <summary>What it asks for.</summary>
    public int Contrib, HighestBA;
    public int PropPack;
    /// <summary>What it pays each day.</summary>
    public string Capital = "", WageItems = "";
    public int RankLevel;

    public string Name1 => Variant(Name, isFirst: true);
    public string Name2 => Variant(Name, isFirst: false);
    public string Icon1 => Variant(Icon, isFirst: true);
    public string Icon2 => Variant(Icon, isFirst: false);
    public string Back1 => Variant(Back, isFirst: true);
    public string Back2 => Variant(Back, isFirst: false);
    /// <summary>
    /// Both parts as one text with a comma between them; the comma is there even when one of them
    /// is empty.
    /// </summary>
    public string awardItem => $"{Capital},{WageItems}";

    public int GetKey() => Lv;

    /// <summary>
    /// "A,B" gives "A" for the first camp and "B" for the second, and "A" alone gives "A" for both.
    /// Anything but exactly two parts falls back to the first: "A,B,C" gives "A" to both camps. An
    /// empty text stays empty.
    /// </summary>
    static string Variant(string text, bool isFirst) => text.Split(',') is var parts && parts.Length == 2 && !isFirst ? parts[1] : parts[0];
}

public sealed class RankClientData : TemplateDict<int, RankClient>;

public partial class CRoleObject // the honours of both camps
{
    /// <summary>The highest honour.</summary>
    public static int rankMaxCnt { get; set; } = 74;

    /// <summary>
    /// Levels from 0 up to and including rankMaxCnt are looked up; others give null without
    /// touching the table. A level within the range that has no row gives null as well.
    /// </summary>
    public static RankClient? GetRankClientByLv(int level) =>
        level < 0 || level > rankMaxCnt ? null : TemplateManager.GetTemplateData<RankClientData>()?.GetTemplate(level, allowNull: true);

    /// <summary>
    /// Whatever isn't this one camp, also a number that belongs to no camp, gets the second
    /// variant.
    /// </summary>
    static bool IsFirst(int camp) => camp == (int)CampType.JIANG;

    public static string? GetRankName(CGameObject? obj, RankClient row) => obj is null ? null : IsFirst(obj.Nation) ? row.Name1 : row.Name2;
    public static string? GetRankName(int camp, int level) => GetRankClientByLv(level) is not { } row ? null : IsFirst(camp) ? row.Name1 : row.Name2;
    /// <summary>
    /// The object gives the camp, the level the row; null if either is missing.
    /// </summary>
    public static string? GetRankName(CGameObject? obj, int level) => obj is null ? null : GetRankName(obj.Nation, level);

    /// <summary>
    /// Gives the icon of the row. The overload with camp and level gives the picture behind it
    /// instead, so the two can't be swapped.
    /// </summary>
    public static string? GetRankIcon(CGameObject? obj, RankClient row) => obj is null ? null : IsFirst(obj.Nation) ? row.Icon1 : row.Icon2;
    /// <summary>What the sign stands on.</summary>
    public static string? GetRankIcon(int camp, int level) => GetRankClientByLv(level) is not { } row ? null : IsFirst(camp) ? row.Back1 : row.Back2;

    /// <summary>
    /// Goes through GetRankIcon by camp and level, which returns the back picture. Changing that
    /// overload changes this result too.
    /// </summary>
    public static string? GetRankBack(CGameObject? obj, int level) => obj is null ? null : GetRankIcon(obj.Nation, level);
    public static string? GetRankBack(CGameObject? obj, RankClient row) => obj is null ? null : IsFirst(obj.Nation) ? row.Back1 : row.Back2;
}
