/*
 * Fills arguments into a text found by its key. GetString goes through the arguments one by one;
 * where the text has a typed placeholder with that argument's index, the argument is swapped for
 * the name it stands for and the placeholder becomes a plain one. string.Format then fills in the
 * rest. A key without a text goes to Missed and comes back itself.
 */
namespace Vela.Client;

public static partial class TextManager
{
    /// <summary>What stands for an argument that is a key of something: "{Item:0}" shows the name of item 0's id.</summary>
    static readonly (string Prefix, Func<object?, object?> Name)[] Placeholders =
    [
        ("{Item:", static a => ItemName(Text(a))),
        ("{Scene:", static a => GetString(Text(a), StringType.SceneName)),
        ("{Npc:", static a => GetString(Text(a), StringType.NpcName)),
        ("{Reward:", static a => GetString(Text(a), StringType.RewardName)),
        ("{Capital:", static a => UtilsItem.GetColorName(UtilsItem.GetCapitalStrId(Text(a)).ToString(), 0)),
        ("{GuildBattle:", static a => ObjectManager.mRole?.guildBattleInfoDic.GetValueOrDefault((MessageDefine.EnumCamp)Number(a))?.guildName ?? a),
        ("{Area:", static a => Local("CityName" + Text(a))),
        ("{Result:", static a => Local(Text(a) == "1" ? 59 : 60)),
        ("{Achieve:", static a => GetString(Text(a), StringType.AchieveName)),
        ("{HeroCompose:", static a => GetString(Text(a), StringType.HeroComposeTitle)),
        ("{ElementType:", static a => Number(a) switch
        {
            1 => GetString("7", StringType.FuncName),
            2 => GetString("52", StringType.FuncName),
            3 => GetString("53", StringType.FuncName),
            _ => a,
        }),
    ];

    static string Text(object? argument) => argument?.ToString() ?? "";
    /// <summary>
    /// Null, and whatever isn't a whole number, counts as 0, which for "{ElementType:" leaves the
    /// argument as it was.
    /// </summary>
    static int Number(object? argument) => int.TryParse(Text(argument), out var number) ? number : 0;

    /// <summary>An item's id, or its id and colour level: "10001-3".</summary>
    static string ItemName(string argument) =>
        argument.Split('-') is [var id, var level, ..] ? UtilsItem.GetColorName(id, Number(level)) : UtilsItem.GetColorName(argument, 0);

    /// <summary>A text with its arguments filled in; keys of items, scenes and the like become their names where the text says so.</summary>
    public static string GetString(string key, StringType type, Args? arguments)
    {
        if (Find(key, type) is not { } text)
            return Missed(key, type);
        // Without arguments string.Format is skipped, so braces in the text stay as written.
        if (arguments is not { Length: > 0 })
            return text;
        // Names overwrite entries below, so this works on a copy and leaves the caller's array
        // alone.
        var shown = (Args)arguments.Clone();
        for (var i = 0; i < shown.Length; i++)
        {
            // The whole argument, braces included, is the key in the Source family; without a row
            // it comes back unchanged.
            if (shown[i] is string source && source.StartsWith(ItemToken) && source.EndsWith('}'))
                shown[i] = GetString(source, StringType.Source);
            foreach (var (prefix, name) in Placeholders)
            {
                if (!text.Contains(prefix, StringComparison.Ordinal))
                    continue;
                // For the prefix "{Item:" and i = 0 this is "{Item:0}", which is turned into "{0}"
                // below.
                var placeholder = $"{prefix}{i}}}";
                if (!text.Contains(placeholder))
                    continue;
                // From here on argument i is the name, so a plain "{0}" elsewhere in the text
                // shows the name too.
                shown[i] = name(shown[i]);
                text = text.Replace(placeholder, $"{{{i}}}");
            }
        }
        // Format throws when a text asks for more than it gets, such as "{2}" with two arguments,
        // or has an unpaired brace; the player then sees an empty text.
        try
        {
            return string.Format(text, shown);
        }
        catch (FormatException e)
        {
            LogHelper.Error($"{key}-->{shown.Length}--->{e.Message}");
            return "";
        }
    }
}
