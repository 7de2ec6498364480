/*
 * Lets the role draw prizes and shows what it has won. LuckyDrawOne and LuckyDrawTen work out the
 * gold and go through Draw, which lets one request out at a time until EndDraw. The answer reaches
 * OnLuckyDrawAward, which tells the listeners and keeps the win in awardParams; ShowAward opens
 * the panel from there, at once or after the draw panel's run. That panel's button for another
 * draw leads back to the first two methods. The static methods at the end read the pool and find
 * the place of a prize in it.
 */
using static Vela.Client.GetAwardPanel;
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

public partial class CRoleObject // draws prizes, also from the panel that shows what it has won
{
    /// <summary>A place among the prizes.</summary>
    public sealed class LuckyDrawItemInfo
    {
        /// <summary>
        /// The numbers are those of KIND in the pool text, which ReadAll casts unchecked, so they
        /// must stay in step with the table.
        /// </summary>
        public enum LuckyDrawItemCateroty { Normal = 1, Rare, Best }

        public string itemId = "";
        public int num;
        /// <summary>The colour level of gear.</summary>
        public int quality;
        public LuckyDrawItemCateroty flag;

        /// <summary>"ITEM:COLOUR:NUMBER:KIND", with "," between them. What is written otherwise has no place.</summary>
        public static List<LuckyDrawItemInfo> ReadAll(string pool)
        {
            // "a:4:1:3,b:2" gives one place: a, colour 4, number 1, Best. The entry with two parts
            // is dropped, and those after it move up by one in the list.
            var places = new List<LuckyDrawItemInfo>();
            foreach (var place in pool.Split(','))
                if (place.Split(':') is [var item, var quality, var number, var kind])
                    places.Add(new() { itemId = item, quality = UtilTools.IntParse(quality), num = UtilTools.IntParse(number), flag = (LuckyDrawItemCateroty)UtilTools.IntParse(kind) });
            return places;
        }
    }

    const int OneDraw = 1;

    /// <summary>
    /// The latest win, null before the first. Both ShowAward and ShowAwardInPassing read it.
    /// </summary>
    GetAwardParams? awardParams;
    /// <summary>
    /// Begun in Draw and ended in EndDraw; while it waits, further draws are ignored.
    /// </summary>
    OneRequest _draw;

    [RoleTable(DataViewRecordNameDefine.LuckyDrawRecord)]
    public LuckyDrawRecordData luckyDrawRecordData { get; } = new();
    /// <summary>Gets what was won, "ITEM:NUMBER,ITEM:NUMBER".</summary>
    public UserDelegate LuckyDrawAwardCallback { get; } = new();

    /// <summary>
    /// The category decides, not whether one or ten are drawn: RUNE_DRAW reads the first setting,
    /// any other category the second.
    /// </summary>
    public static string TicketFor(LuckyDrawCategory category) => GameConfigManager.GetStrVal(category == LuckyDrawCategory.RUNE_DRAW ? "LuckyDrawOneFreeItemID" : "LuckyDrawTenFreeItemID");

    /// <summary>What the next single draw takes: the free one of the day goes first, then a ticket, which lasts, and then gold.</summary>
    internal LuckyDrawPanel.PayType PayFor(LuckyDrawCategory category) =>
        luckyDrawRecordData.GetFreeTimes(category) > 0 ? LuckyDrawPanel.PayType.Free
        : GetItemCountByItemId(TicketFor(category)) > 0 ? LuckyDrawPanel.PayType.SpecItem : LuckyDrawPanel.PayType.Gold;

    /// <summary>The same as it is shown.</summary>
    internal (string Icon, string Number) PriceOfDraw(LuckyDrawConfigTpl row) => PayFor((LuckyDrawCategory)row.ID) switch
    {
        LuckyDrawPanel.PayType.SpecItem => (UtilsProp.GetItemIconPath(TicketFor((LuckyDrawCategory)row.ID)), "1"),
        LuckyDrawPanel.PayType.Free => (UtilsItem.GetCapitalIcon(CapitalType.CAPITAL_GOLD), GetString(1, StringType.LuckyDraw)),
        _ => (UtilsItem.GetCapitalIcon(CapitalType.CAPITAL_GOLD), row.OneGold.ToString()),
    };

    /// <summary>False when the game has no such draws.</summary>
    public bool LuckyDrawOne(LuckyDrawCategory category)
    {
        if (LuckyDrawConfigData.GetTpl(category) is not { } row)
            return false;
        // With a free draw or a ticket the gold is 0, which skips the money check in Draw. The
        // result is true even if Draw then sends nothing.
        Draw(category, PayFor(category) == LuckyDrawPanel.PayType.Gold ? row.OneGold : 0, MessageHandler.LuckyDrawOne);
        return true;
    }

    /// <inheritdoc cref="LuckyDrawOne"/>
    public bool LuckyDrawTen(LuckyDrawCategory category)
    {
        if (LuckyDrawConfigData.GetTpl(category) is not { } row)
            return false;
        // Ten draws are checked against the full TenGold; free draws and tickets count only for
        // single ones.
        Draw(category, row.TenGold, MessageHandler.LuckyDrawTen);
        return true;
    }

    void Draw(LuckyDrawCategory category, int gold, Action<LuckyDrawCategory> ask)
    {
        // The order matters: a click during a waiting request brings up no money tip, and Begin
        // comes last so that missing gold doesn't leave a request open that no answer would end.
        if (!_draw.IsWaiting && (gold == 0 || HaveEnoughMoney(CapitalType.CAPITAL_GOLD, gold, jumpTo: true, completeCallBack: null, showTip: true)) && _draw.Begin())
            ask(category);
    }

    /// <summary>The server has answered, whatever it said.</summary>
    internal void EndDraw() => _draw.End();

    /// <param name="type">1 for a single draw.</param>
    /// <param name="awardStr">"ITEM:NUMBER,ITEM:NUMBER"</param>
    public void OnLuckyDrawAward(LuckyDrawCategory category, int type, string awardStr)
    {
        // Listeners hear of the win even if the category has no row; in that case awardParams
        // keeps the earlier win and nothing is shown.
        LuckyDrawAwardCallback.ExecuteCalls([awardStr]);
        if (LuckyDrawConfigData.GetTpl(category) is not { } row)
            return;
        var (isOne, isForRunes) = (type == OneDraw, category == LuckyDrawCategory.RUNE_DRAW);
        var (icon, number) = isOne ? PriceOfDraw(row) : (UtilsItem.GetCapitalIcon(CapitalType.CAPITAL_GOLD), row.TenGold.ToString());
        // Drawing again passes through the payment check anew. Only a single draw gets priceNow,
        // as its price shifts between free, ticket and gold with the record and the bag, while ten
        // stay at TenGold.
        awardParams = new()
        {
            type = isForRunes ? isOne ? GetAwardType.RuneLuckyDrawOneAward : GetAwardType.RuneLuckyDrawTenAward : isOne ? GetAwardType.ItemLuckyDrawOneAward : GetAwardType.ItemLuckyDrawTenAward,
            awards = UtilsItem.ConvertItemToList(awardStr), moneySpriteName = icon, moneyNum = number, priceNow = isOne ? () => PriceOfDraw(row) : null,
            againBtnContent = Local(isOne ? "LuckyDraw01" : "LuckyDraw02"),
            againAction = () => _ = isOne ? LuckyDrawOne(category) : LuckyDrawTen(category),
        };
        // The three arrays run in parallel, one entry for each gain, and stay unset when the row
        // grants none.
        if (GainsOf(isOne ? row.sScoreOne : row.sScoreTen) is { Length: > 0 } gains)
            (awardParams.specSpriteNames, awardParams.specNums, awardParams.specNames) =
                ([.. gains.Select(static gain => gain.Icon)], [.. gains.Select(static gain => gain.Amount.ToString())], [.. gains.Select(static gain => gain.Name)]);
        // A single draw with its panel open hands ShowAward over as the callback of the run; ten
        // draws, or a closed panel, show the prizes at once.
        if (isOne && UIManager.GetPanelScript<LuckyDrawPanel>() is { isShowing: true } panel)
            panel.StartRunHorse(awardStr, ShowAward);
        else
            ShowAward();
    }

    /// <summary>
    /// "CapitalLuckyDraw:1" gives one gain with the amount 1; a ";" starts the next.
    /// </summary>
    static (string Icon, int Amount, string Name)[] GainsOf(string score) =>
    [
        .. from gain in TemplateUtilTools.FormatKeyNumber(score, [';'], [':'])
           let type = UtilsItem.GetCapitalTypeById(UtilsItem.GetCapitalStrId(gain.Key))
           select (UtilsItem.GetCapitalIcon(type), gain.Value, GetString((int)type, StringType.CapitalType)),
    ];

    public void ShowAward()
    {
        if (awardParams is not null)
            UIManager.CreatePanel<GetAwardPanel>(true, [awardParams]);
    }

    /// <summary>For whoever does something else by now: the prizes only fly into the bag.</summary>
    internal void ShowAwardInPassing()
    {
        foreach (var award in awardParams?.awards ?? [])
            if (award.itemInfo is not null)
                SystemText.AddTweenQueue(award.itemInfo, award.StackNumber);
    }

    /// <summary>
    /// Null for a missing row or an empty pool, which GetLuckyDrawTargetIndex answers with -1.
    /// </summary>
    public static List<LuckyDrawItemInfo>? GetLuckyDrawLists(LuckyDrawClientConfigTpl? cTpl) => cTpl is { sItemList.Length: > 0 } ? LuckyDrawItemInfo.ReadAll(cTpl.sItemList) : null;

    /// <summary>Where a prize lies; -1 for one without a place. A rune may lie under another one of its colour.</summary>
    /// <param name="number">How many; of gear its colour level.</param>
    public static int GetLuckyDrawTargetIndex(List<LuckyDrawItemInfo>? list, LuckyDrawClientConfigTpl? cTpl, string itemId, int number)
    {
        if (list is null || itemId.Length == 0 || UtilsItem.GetItemInfo(itemId, number) is not { } won)
            return -1;
        // The number is compared with the colour for gear and with the amount for the rest: 4
        // finds gear at "a:4:1:3", while 5 finds another item at "b:1:5:1".
        var index = list.FindIndex(place => place.itemId == itemId && number == (won.IsEquip ? place.quality : place.num));
        if (index >= 0 || won is not RuneItemInfo)
            return index;
        // Takes the first rune in sRandomRune with the colour level of the one won.
        var rune = (cTpl?.sRandomRune ?? "").Split(',').FirstOrDefault(rune => UtilsItem.GetItemInfo(rune, 0)?.iColorLevel == won.iColorLevel);
        return rune is null ? -1 : list.FindIndex(place => place.itemId == rune);
    }
}
