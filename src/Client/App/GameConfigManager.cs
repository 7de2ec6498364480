/*
 * Reads constants as text from the GameConstClientData table and converts them at each call, with
 * the invariant culture, so that the device's language doesn't change a number. The lists are
 * different: an Init method fills each one once and it is then kept in its static field, where
 * null means not read yet. Code that uses a list therefore needs its Init method to have run
 * before.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Vela.Client;

/// <summary>The game's constants by their id. A missing one, or one of another kind, reads as empty, 0 or false.</summary>
public static class GameConfigManager
{
    public static List<string>? postEffectsForAll;
    public static List<string>? postEffectsForDefaultOn;
    public static List<string>? postEffectsForSuperLow;
    public static List<string>? postEffectsForLow;
    public static List<string>? postEffectsForMiddle;
    public static List<string>? postEffectsForHigh;
    public static List<int>? needFuncBtnsForSecret;
    public static List<int>? defaultOpenFuncBtns;
    public static List<int>? newComerScene;
    public static List<int>? outSideScene;

    /// <summary>
    /// A missing table, row or value all end as the empty text, on which the other getters build.
    /// </summary>
    public static string GetStrVal(string id) => TemplateManager.GetTemplateData<GameConstClientData>()?.GetTemplate(id, allowNull: true)?.sValue ?? "";
    public static string GetConfigDataById(string id) => GetStrVal(id);

    /// <summary>
    /// Text that isn't a whole number, such as "1.5", or is too large gives 0.
    /// </summary>
    public static int GetIntVal(string id) => int.TryParse(GetStrVal(id), CultureInfo.InvariantCulture, out var value) ? value : 0;
    public static long GetLongVal(string id) => long.TryParse(GetStrVal(id), CultureInfo.InvariantCulture, out var value) ? value : 0;
    /// <summary>
    /// A comma counts as a separator of thousands, so "1,5" reads as 15.
    /// </summary>
    public static float GetFloatVal(string id) => float.TryParse(GetStrVal(id), CultureInfo.InvariantCulture, out var value) ? value : 0;
    public static double GetDoubleVal(string id) => double.TryParse(GetStrVal(id), CultureInfo.InvariantCulture, out var value) ? value : 0;
    /// <summary>
    /// "TRUE" is true, but "1" is false.
    /// </summary>
    public static bool GetBoolVal(string id) => GetStrVal(id).Equals("true", StringComparison.OrdinalIgnoreCase);
    /// <summary>
    /// An entry with empty text counts as missing.
    /// </summary>
    public static bool HasVal(string id) => GetStrVal(id) != "";

    // A list that is asked for before the constants are loaded stays empty.

    public static void InitPostEffects()
    {
        Init(ref postEffectsForAll, "PostEffect_All");
        Init(ref postEffectsForDefaultOn, "PostEffect_AtPrefab");
        Init(ref postEffectsForSuperLow, "Quality_PostEffect_SuperLow");
        Init(ref postEffectsForLow, "Quality_PostEffect_Low");
        Init(ref postEffectsForMiddle, "Quality_PostEffect_Middle");
        Init(ref postEffectsForHigh, "Quality_PostEffect_High");
    }

    public static void InitLeftTopFuncBtns()
    {
        Init(ref needFuncBtnsForSecret, "SecretOpenFuncBtns");
        Init(ref defaultOpenFuncBtns, "DefaultOpenFuncBtns");
    }

    public static void InitNewComerScene() => Init(ref newComerScene, "NewComerScene");
    public static void InitOutSideScene() => Init(ref outSideScene, "OutSideScene");

    static void Init(ref List<string>? list, string key)
    {
        // Parsing appends, so a second run without this check would double the elements.
        if (list is null)
            ParseElementValueForString(key, ref list);
    }

    static void Init(ref List<int>? list, string key)
    {
        if (list is null)
            ParseElementValueForInt(key, ref list);
    }

    public static void ParseElementValueForString(string key, [NotNull] ref List<string>? list)
    {
        list ??= [];
        // Parts are neither trimmed nor dropped: "a,,b" gives three elements, the middle one
        // empty.
        if (GetStrVal(key) is { Length: > 0 } text)
            list.AddRange(text.Split(','));
    }

    /// <summary>Throws at an element that is no number; those before it are in the list.</summary>
    public static void ParseElementValueForInt(string key, [NotNull] ref List<int>? list)
    {
        // The caller's field is set before parsing, so after a throw it isn't null and Init won't
        // read it again.
        list ??= [];
        if (GetStrVal(key) is { Length: > 0 } text)
            foreach (var part in text.Split(','))
                list.Add(int.Parse(part, CultureInfo.InvariantCulture));
    }
}
