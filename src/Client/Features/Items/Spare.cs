namespace Vela.Client;

/// <summary>For all pages on which things are used up or taken apart: what they choose by themselves, and what they ask about first.</summary>
public static class Spare
{
    const int Named = 3;

    /// <summary>The plainest first, and nothing that the player could miss.</summary>
    public static IEnumerable<T> Choose<T>(IEnumerable<T> things) where T : PackDataViewBaseItem =>
        things.Where(static thing => !thing.IsDear).OrderBy(static thing => thing.itemInfo!.iColorLevel);

    /// <summary>What only the player can have chosen is asked about by name.</summary>
    public static void Ask(IEnumerable<PackDataViewBaseItem> things, Action use)
    {
        var dear = things.Where(static thing => thing.IsDear).Select(static thing => UtilsItem.GetColorName(thing.itemInfo)).ToArray();
        if (dear.Length == 0)
            use();
        else
            SystemPrompt.ShowMsgBox("", Local("SpareDear", string.Join(", ", dear.Take(Named)) + (dear.Length > Named ? " …" : "")),
                PromptType.Style.CANCEL_OK, _ => use(), sureText: "573");
    }
}
