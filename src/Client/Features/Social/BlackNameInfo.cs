/*
 * Keeps a list of hidden names for each role in the device's preferences, with a copy in memory.
 * OnPropNameChange hands the role's Name to setInit, which derives the preference key from it and
 * loads the list. Lookups then use the dictionary alone, and changes to it reach the device
 * through SaveBlackData, so setInit has to run before anything is saved.
 */
namespace Vela.Client;

/// <summary>Somebody whom the chat hides.</summary>
public sealed class BlackItemData
{
    public string name = "", modelId = "";
    public int ination;
}

/// <summary>Names whose words the chat hides on this device, for each role. They are kept as "name,model,nation,name,model,nation".</summary>
[OfRole]
public static class BlackNameInfo
{
    const int MostNames = 200, ValuesPerName = 3;

    /// <summary>The role whose names these are.</summary>
    public static string isOldName { get; private set; } = "";
    public static string sBlackname_PlayerPrefs { get; private set; } = "";
    public static int ICeilBlacknameRange { get; set; }
    public static int IBlackStructSize { get; set; } = ValuesPerName;

    public static OrderedDictionary<string, BlackItemData> mAllStrDataList { get; } = [];
    public static bool isListNull => mAllStrDataList.Count == 0;

    /// <summary>A role has this name now: reads its list, unless that is here already.</summary>
    public static void setInit(string name)
    {
        // The same name again leaves the list in memory untouched, so entries that haven't been
        // saved yet aren't overwritten by a fresh read.
        if (name == isOldName)
            return;
        (isOldName, ICeilBlacknameRange, sBlackname_PlayerPrefs, IBlackStructSize) = (name, MostNames, "ChatPanelBlackName" + name, ValuesPerName);
        GetDataFromPlayerPerfers();
    }

    public static void GetDataFromPlayerPerfers()
    {
        mAllStrDataList.Clear();
        var parts = Uri.UnescapeDataString(Preferences.GetText(sBlackname_PlayerPrefs)).Split(',');
        // Takes whole groups of three: with 7 parts, entries begin at 0 and 3, and part 6 is
        // dropped. Of two entries with one name the first stays.
        for (var i = 0; i + ValuesPerName <= parts.Length; i += ValuesPerName)
            mAllStrDataList.TryAdd(parts[i], new() { name = parts[i], modelId = parts[i + 1], ination = UtilTools.IntParse(parts[i + 2]) });
    }

    /// <summary>
    /// The joined text is escaped as a whole, which is why loading unescapes it before it splits at
    /// the commas.
    /// </summary>
    public static void SaveBlackData() =>
        Preferences.SetText(sBlackname_PlayerPrefs, Uri.EscapeDataString(string.Join(',', mAllStrDataList.Values.Select(static entry => $"{entry.name},{entry.modelId},{entry.ination}"))));

    public static void DeleteOneMember(BlackItemData item)
    {
        mAllStrDataList.Remove(item.name);
        SaveBlackData();
    }

    public static bool IsBlackFriend(string name) => mAllStrDataList.ContainsKey(name);
}

public partial class CRoleObject
{
    protected override void OnPropNameChange(string name)
    {
        base.OnPropNameChange(name);
        BlackNameInfo.setInit(Name);
    }
}
