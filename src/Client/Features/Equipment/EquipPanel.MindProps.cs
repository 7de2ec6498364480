/*
 * Works out and draws what elf levels add to gear: the properties of the chosen piece, the tiers
 * of its suit, and a list of all suits. GetMindPropInfo turns the levels of a suit's positions
 * into three tier levels; a base id plus such a level names a pack, from which properties and
 * battle power are read. ShowMindActivePropInfo sets the present level against the next one, while
 * ShowMindTotalProp fills the separate list. What is shown comes from prefab pools through Spawn,
 * so the Clear methods have to hand it back before an area is filled again.
 */
using static Vela.Client.PoolManagerUtils;

namespace Vela.Client;

public partial class EquipPanel // what elves add, alone and together
{
    /// <summary>
    /// Titles and tiers stand mixed under TotalRoot but belong to different pools, so each kind is
    /// remembered for ClearMindTotalProp.
    /// </summary>
    readonly List<SceneObject> totalMindTitleList = [], totalMindPropList = [];

    /// <summary>How far each tier of a suit has come.</summary>
    /// <param name="bNext">With one more level at this position.</param>
    public static void GetMindPropInfo(int curPos, bool bLow, bool bNext, out int twoLv, out int threeLv, out int fiveLv)
    {
        // With bNext the position curPos counts one level higher: 3, 2, 0 with curPos in the
        // middle becomes 3, 3, 0. Without a suit the list is empty. A result that isn't exactly
        // three levels leaves all outs at 0.
        var levels = (EquipElfSuitConfigData.GetTpl(curPos)?.Positions ?? []).Select(position => (Elves?.LevelOf(position, bLow) ?? 0) + (bNext && position == curPos ? 1 : 0));
        (twoLv, threeLv, fiveLv) = MindRules.SuitLevels(levels) is [var two, var three, var five] ? (two, three, five) : default;
    }

    /// <summary>
    /// Keeps the order of Packs and MindRules.Tiers, so that one index fits all of them.
    /// </summary>
    static int[] SuitLevels(int position, bool bLow, bool bNext = false)
    {
        GetMindPropInfo(position, bLow, bNext, out var two, out var three, out var five);
        return [two, three, five];
    }

    /// <summary>The packs of a tier, from 1 on, at two levels; 0 for level 0.</summary>
    public void GetMindSuitProp(int curLv, int nextLv, int index, ref int curProp, ref int nextProp)
    {
        // index counts tiers from 1, the array from 0. Without a suit, or with an index outside
        // it, both refs keep what the caller put in.
        if (EquipElfSuitConfigData.GetTpl(GetSelectEquipPos())?.Packs(bMindLow) is { } packs && index >= 1 && index <= packs.Length)
            (curProp, nextProp) = (PackAt(curLv), PackAt(nextLv));

        // Ids of levels follow the base: with a base of 500, level 2 is pack 502. Level 0 has to
        // give 0 and not the bare base, because GetMindFight takes 0 as no pack.
        int PackAt(int level) => level > 0 ? level + packs[index - 1] : 0;
    }

    public static int GetMindFight(int propId) =>
        propId == 0 ? 0 : UtilsProp.GetBattleAbility(TemplateManager.GetTemplateData<EquipElfAttributePackData>()?.GetTemplate(propId, allowNull: true), 1);

    /// <summary>What is gained from one pack to the next.</summary>
    public static int GetMindFight(int nextPropId, int curPropId) => Math.Max(GetMindFight(nextPropId) - GetMindFight(curPropId), 0);

    /// <summary>What both elves of the chosen piece are worth, with their suits.</summary>
    public int GetMindTotalFight()
    {
        var position = GetSelectEquipPos();
        if (Elves?.HasKey(position) != true)
            return 0;
        var sum = 0;
        foreach (var bLow in (bool[])[true, false])
        {
            sum += GetMindFight(EquipElfConfigData.GetTpl(position, MindLevel(bLow))?.Pack(bLow) ?? 0);
            var packs = EquipElfSuitConfigData.GetTpl(position)?.Packs(bLow) ?? [];
            foreach (var (pack, level) in packs.Zip(SuitLevels(position, bLow)))
                sum += level > 0 ? GetMindFight(pack + level) : 0;
        }
        return sum;
    }

    // What the next level brings

    void ShowMindActivePropInfo()
    {
        var (position, level) = (GetSelectEquipPos(), MindLevel(bMindLow));
        var cur = EquipElfConfigData.GetTpl(position, level)?.Pack(bMindLow) ?? 0;
        // Null means there is no level above. If level 1 has pack 11 and level 2, the last, has
        // pack 12, then level 0 shows (11, 0), level 1 shows (11, 12) and level 2 shows (12, 0).
        var next = EquipElfConfigData.GetTpl(position, level + 1)?.Pack(bMindLow);
        // Before the first level there is nothing to compare with, and neither after the last one.
        var (shown, then) = next is not { } pack ? (cur, 0) : level > 0 ? (cur, pack) : (pack, 0);
        var root = mindPart.Get<SceneObject>("PropRoot")!;
        ClearNextPropItems();
        SetMindPropItems(shown, then, root, bSuit: false, level);
        var gain = then == 0 ? GetMindFight(shown) : GetMindFight(then, shown);

        var (now, after) = (SuitLevels(position, bMindLow), SuitLevels(position, bMindLow, bNext: next is not null));
        var tier = now.Length - 1;
        // Goes down from the highest tier to the first that would grow; -1 means none does. From
        // [2, 1, 0] to [2, 2, 0] it passes index 2 and stops at 1.
        while (tier >= 0 && after[tier] <= now[tier])
            tier--;
        var (curProp, nextProp) = (0, 0);
        mindPart.Show("SuitPart", tier >= 0);
        if (tier >= 0)
        {
            mindPart.Write("Txt_number", Local("MindSuitTitle", MindRules.Tiers[tier]));
            GetMindSuitProp(now[tier], after[tier], tier + 1, ref curProp, ref nextProp);
        }
        mindPart.Write("FightValue", (gain + GetMindFight(nextProp, curProp)).ToString());
        ClearUpPropItems();
        SetMindPropItems(curProp, nextProp, mindPart.Get<SceneObject>("CurPropRoot")!, bSuit: true, tier < 0 ? 0 : now[tier]);
        ShowCurPropItems(now);
    }

    /// <summary>
    /// Properties of the present pack come first, then those that only the next one has, starting
    /// at "0". Now A 5, then A 8 and B 2 gives A with +5 and +8, and B with 0 and +2.
    /// </summary>
    void SetMindPropItems(int curPropId, int nextPropId, SceneObject propRoot, bool bSuit, int level)
    {
        string Colored(string text) => bSuit ? MindRules.SuitColor(level, text) : MindRules.PropColor(level, text);
        string Plus(string name, int value) => $"+{UtilsProp.GetPorpValueStr(name, value)}";
        var (now, then) = (UtilsItem.GetStrenMindPack(curPropId), UtilsItem.GetStrenMindPack(nextPropId));
        foreach (var (name, value) in now)
        {
            var text = Plus(name, value);
            AddMindRow(propRoot, Colored(Local(name)), bSuit && level == 0 ? Colored(text) : text, then.TryGetValue(name, out var next) ? Plus(name, next) : null);
        }
        foreach (var (name, value) in then)
            if (!now.ContainsKey(name))
                AddMindRow(propRoot, Colored(Local(name)), "0", Plus(name, value));
    }

    /// <summary>
    /// Rows are reused, so without a next value the text is emptied and the image hidden; else
    /// those of an earlier use would remain.
    /// </summary>
    void AddMindRow(SceneObject root, string name, string value, string? next)
    {
        if (Spawn(PoolKey.Prefab_EquipMindItem, "BaseProp", root)?.Get<UICommonBind>() is not { } row)
            return;
        row.Write("Txt_now", name);
        row.Write("Txt_value", value);
        row.Write("Txt_next", next ?? "");
        row.Show("Image", next is not null);
    }

    SceneObject? Spawn(string pool, string template, SceneObject root)
    {
        if (PopPrefab(pool, mindPart.Get<SceneObject>(template)) is not { } made)
            return null;
        made.transform.AttachTo(root.transform);
        made.transform.SetAsLastSibling();
        made.SetActive(true);
        return made;
    }

    // What suits bring now

    void ShowCurPropItems(int[] levels)
    {
        ClearCurPropItems();
        if (EquipElfSuitConfigData.GetTpl(GetSelectEquipPos()) is not { } suit)
            return;
        var list = mindPart.Get<UIScroll>("UIScroll")!.content!.sceneObject;
        foreach (var (tier, (pack, level)) in suit.Packs(bMindLow).Zip(levels).Index())
            SetCurPropItem(list, MindRules.Tiers[tier], pack, level);
        mindPart.Write("SuitTitle", TitleOf(suit, bMindLow));
    }

    /// <summary>"Hearthfolk (3/5)": how many of them have a level.</summary>
    static string TitleOf(EquipElfSuitConfigTpl suit, bool bLow)
    {
        var positions = suit.Positions;
        return $"{GetString(suit.Title(bLow), StringType.Null)} ({positions.Count(position => Elves?.LevelOf(position, bLow) > 0)}/{positions.Length})";
    }

    /// <summary>One tier. What isn't reached shows what its first level would bring.</summary>
    SceneObject? SetCurPropItem(SceneObject root, int num, int prop, int level)
    {
        if (prop == 0 || Spawn(PoolKey.Prefab_EquipCurMindItem, "BaseSuitProp", root) is not { } made)
            return null;
        var names = made.Get<UICommonBind>()!;
        names.Write("Txt_number", MindRules.SuitColor(level, Local("MindSuitTitle", num)));
        // Level 0 borrows the pack of level 1, but level itself is passed on unchanged, so the
        // colours still tell that the tier isn't reached. Base 500 shows 501 at level 0 and 503 at
        // level 3.
        SetMindPropItems(prop + Math.Max(level, 1), 0, names.Get<SceneObject>("PropRoot")!, bSuit: true, level);
        return made;
    }

    /// <summary>All suits, each with its small and its great elves.</summary>
    void ShowMindTotalProp()
    {
        mindPart.Show("TotalTip", true);
        var suits = new List<EquipElfSuitConfigTpl>();
        TemplateManager.GetTemplateData<EquipElfSuitConfigData>()?.Visit(suit =>
        {
            // Templates can share a SuitPos. The first one visited stands for the suit, which
            // would otherwise be listed repeatedly.
            if (!suits.Exists(other => other.SuitPos == suit.SuitPos))
                suits.Add(suit);
        });
        foreach (var suit in suits)
            foreach (var bLow in (bool[])[true, false])
                SetMindTotalSingleProp(suit, bLow);
    }

    void SetMindTotalSingleProp(EquipElfSuitConfigTpl suit, bool bLow)
    {
        var root = mindPart.Get<SceneObject>("TotalRoot")!;
        if (Spawn(PoolKey.Prefab_EquipMindTitle, "BaseSuitTitle", root) is not { } title)
            return;
        totalMindTitleList.Add(title);
        title.Get<Text>()!.text = TitleOf(suit, bLow);
        foreach (var (tier, (pack, level)) in suit.Packs(bLow).Zip(SuitLevels(suit.ID, bLow)).Index())
            if (SetCurPropItem(root, MindRules.Tiers[tier], pack, level) is { } made)
                totalMindPropList.Add(made);
    }

    // Giving back

    static void GiveBackRows(Transform root, string pool)
    {
        // From the last child to the first, so the indexes still to come hold even if a pushed
        // child leaves the root.
        for (var i = root.childCount - 1; i >= 0; i--)
            PushPrefab(pool, root.GetChild(i).sceneObject);
    }

    /// <summary>
    /// The property rows go back first: a tier pushed with them inside would bring them along at
    /// its next use, since SetCurPropItem just adds rows.
    /// </summary>
    static void GiveBackTier(SceneObject tier)
    {
        GiveBackRows(tier.Get<UICommonBind>()!.Get<SceneObject>("PropRoot")!.transform, PoolKey.Prefab_EquipMindItem);
        PushPrefab(PoolKey.Prefab_EquipCurMindItem, tier);
    }

    void ClearNextPropItems() => GiveBackRows(mindPart.Get<SceneObject>("PropRoot")!.transform, PoolKey.Prefab_EquipMindItem);
    void ClearUpPropItems() => GiveBackRows(mindPart.Get<SceneObject>("CurPropRoot")!.transform, PoolKey.Prefab_EquipMindItem);

    void ClearCurPropItems()
    {
        var list = mindPart.Get<UIScroll>("UIScroll")!.content!;
        for (var i = list.childCount - 1; i >= 0; i--)
            GiveBackTier(list.GetChild(i).sceneObject);
    }

    void ClearMindTotalProp()
    {
        foreach (var title in totalMindTitleList)
            PushPrefab(PoolKey.Prefab_EquipMindTitle, title);
        foreach (var tier in totalMindPropList)
            GiveBackTier(tier);
        totalMindTitleList.Clear();
        totalMindPropList.Clear();
    }
}
