namespace Vela.Client;

public static partial class TextManager
{
    static UIText.OnQueryString? _query;

    /// <summary>Once at start: from then on texts of layouts are looked up by their keys.</summary>
    public static void SetQueryString() => UIText.moQuery = _query ??= static key => UiStringData.GetTpl(key) is { } row ? HandleSpecialString(row.Value) : key;
}
