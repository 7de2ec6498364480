/*
 * Holds the checks that need the meaning of rows or a look into other tables, and the one sort
 * that the client depends on. Make calls CheckRules once every file is read and the plain
 * references are checked, then Sort, and only then writes the tables. A rule is a function that
 * gives a message for a wrong row; Check and CheckLevels turn the first fault into a
 * ContentException at the row's file and line, which ends the making.
 */
using System.Text.RegularExpressions;
using Vela.Client;

namespace Vela.Content.Kinds;

public sealed partial class TableRecipe // what the columns can't tell by themselves
{
    static void CheckRules(Dictionary<string, Table> tables)
    {
        Check<UiPanelTpl>(tables, static panel => panel.Layer is > UILayer.Top and < UILayer.Guide && panel.ID != "SkillBlackEffect"
            ? $"the layer {(int)panel.Layer} of {panel.ID} lies among the windows of {nameof(UILayer.Top)}: its own tips would open behind it" : null);
        Check<SystemInfoTpl>(tables, notice => tables["LocalString"].ByKey.ContainsKey($"CommonLocal{notice.sContent}")
            ? null : $"the message {notice.ID} has no text: there is no CommonLocal{notice.sContent} in LocalString");
        Check<LocalStringTpl>(tables, static text => OtherForm(text.Name) is { } fault ? $"{text.ID}: {fault}" : null);
        // A text broken by a real line break goes on as a row of its own, and its first words land
        // in the key column; the space gives it away.
        Check<LocalStringTpl>(tables, static text => text.ID.Contains(' ') ? "a text begins with its key; a new line within a text is written \\n" : null);
        Check<EquipItemInfo>(tables, gear => tables["LocalString"].ByKey.ContainsKey($"ItemDec{gear.strID}")
            ? null : $"nothing is said of {gear.strID}: there is no ItemDec{gear.strID} in LocalString");
        Check<BasePropTpl>(tables, pack => pack.GetPropsListWithoutZero().Keys.FirstOrDefault(property => !tables["RoleBattleAbilityValueClient"].ByKey.ContainsKey(property)) is { } without
            ? $"{without} adds nothing to anybody's power: it has no row in RoleBattleAbilityValueClient" : null);
        // Keys are compared as objects, so the number must become a string here, as NpcSounds has
        // text for its key; the rule below looks up Npc with the number itself.
        Check<NpcTpl>(tables, npc => npc.InteractType == 0 || tables["NpcSounds"].ByKey.ContainsKey(npc.ID.ToString())
            ? null : $"{npc.ID} greets without a voice: there is no row for it in NpcSounds");
        Check<NpcTpl>(tables, npc => npc.NpcBasePackage != 0 || npc.NpcType is 0 or >= 200 || !tables["Npc"].ByKey.ContainsKey(npc.ID)
            ? null : $"{npc.ID} falls at the first blow: its NpcBasePackage names no row of NpcAttributePack");
        // The first value splits the rows into groups that must each cover the levels alone: here
        // one for each Day, below a constant 0 for a single group.
        CheckLevels<VipInvestmentTpl>(tables, static row => (row.Day, row.LowerLevel, row.UpperLevel));
        CheckLevels<RouletteBaseTpl>(tables, static row => (0, row.LowerLevel, row.UpperLevel));
        CheckLevels<OfflineWorkAwardTpl>(tables, static row => (0, row.MinLevel, row.MaxLevel));
        // The chapter with the highest ID counts, wherever its row stands.
        var end = tables["TaskChapter"].Rows.Select(static row => (TaskChapterTpl)row.Object).MaxBy(static chapter => chapter.ID)?.LastTaskID.ToString();
        Check<GameConstClientTpl>(tables, constant => constant.ID == "LastTaskID" && constant.sValue != end ? $"the story ends with the task {end} by now" : null);
    }

    /// <summary>Functions stand in the order in which they open: the first that is closed is announced as the next one.</summary>
    static void Sort(Dictionary<string, Table> tables)
    {
        // With Type 1 the Value is the key of a task, sought in all tables, and the task's
        // AcceptMinLevel counts, or 0 if there is none; otherwise Value is the level itself.
        int LevelOf(ActivateFunctionTpl function) => function.Type != 1 ? function.Value
            : tables.Values.Select(table => table.ByKey.GetValueOrDefault(function.Value)?.Object).OfType<CTaskTpl>().FirstOrDefault()?.AcceptMinLevel ?? 0;
        var functions = tables["ActivateFunction"].Rows;
        // OrderBy keeps rows of one level in the order they were read. The array must be filled
        // before Clear, or the lazy query would read an empty list.
        var sorted = functions.OrderBy(row => LevelOf((ActivateFunctionTpl)row.Object)).ToArray();
        functions.Clear();
        functions.AddRange(sorted);
    }

    /// <summary>What is wrong with a level, a time or a date in a text; none for one that reads as everywhere.</summary>
    internal static string? OtherForm(string text) => OtherForms().Match(text) is { Success: true } other
        ? $"\"{other.Value}\": levels, times and dates read the same everywhere, as in \"Lv. {{0}}\", \"{{0}} h {{1}} min\", \"{{0}} s\", \"1 June\", \"OK ({{0}})\"" : null;

    /// <summary>
    /// Caught are "Lv.5", "OK(3)", "{0}s" and "Minutes 5", besides dates that begin with the year;
    /// "Lv. 5", "OK (3)" and "5 min" pass.
    /// </summary>
    [GeneratedRegex(@"\b(LV|Lvl|lv|Lv)\b(?!\.( [{\d]|$))|\bOK\(|[}\d](s|h|d|min|secs?)\b|\b\d{4}-\d\d?-\d|\b(Seconds|Minutes|Hours|Days) [{\d]")]
    private static partial Regex OtherForms();

    /// <summary>Whatever level a role has, there is a row for it.</summary>
    /// <param name="range">What the row is about, and its levels.</param>
    static void CheckLevels<T>(Dictionary<string, Table> tables, Func<T, (int About, int From, int To)> range)
    {
        foreach (var rows in tables.Values.Where(static table => table.RowType == typeof(T)).SelectMany(static table => table.Rows).GroupBy(row => range((T)row.Object).About))
        {
            // The lowest level that no row has covered so far. Rows for 1-10 and 12-20 leave it at
            // 11 after the first, so the second throws for level 11. Rows may overlap: Max keeps a
            // short row within a longer one from setting it back.
            var next = 1;
            Row? last = null;
            foreach (var row in rows.OrderBy(row => range((T)row.Object).From))
            {
                if (range((T)row.Object).From > next)
                    throw new ContentException(row.File, row.Line, $"nothing stands here for level {next}");
                (next, last) = (Math.Max(next, range((T)row.Object).To + 1), row);
            }
            // A group has at least one row, so last is set here.
            if (next <= Server.Player.HighestLevel)
                throw new ContentException(last!.File, last.Line, $"nothing stands here for level {next}");
        }
    }

    /// <param name="fault">Says what is wrong with a row; nothing when it is right.</param>
    static void Check<T>(Dictionary<string, Table> tables, Func<T, string?> fault)
    {
        // Several tables can share a row class, and the rule then runs over each of them.
        foreach (var table in tables.Values)
            if (table.RowType == typeof(T))
                foreach (var row in table.Rows)
                    if (fault((T)row.Object) is { } message)
                        throw new ContentException(row.File, row.Line, message);
    }
}
