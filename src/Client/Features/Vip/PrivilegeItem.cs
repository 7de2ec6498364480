using System.Globalization;

namespace Vela.Client;

/// <summary>A line that says what VIPs have. The value stands in the text's gap, if it has one.</summary>
public sealed record PrivilegeParam(string dec, string value)
{
    /// <summary>All that a VIP level has. What is worth nothing there is left out, unless it is only granted from some level on.</summary>
    public static List<PrivilegeParam> OfLevel(int level) => [.. RightsAt(level).Where(right => right.Level != 0 || right.WorthAt(level) != 0).Select(right => Line(right, level))];

    /// <summary>What a card brings that can be counted.</summary>
    public static List<PrivilegeParam> OfCard(int level) => [.. RightsAt(level).Where(right => right.WorthAt(level) != 0).Select(right => Line(right, level))];

    static IEnumerable<VipRightTpl> RightsAt(int level) => (TemplateManager.GetTemplateData<VipRightData>()?.GetData() ?? []).Where(right => right.Level <= level);
    static PrivilegeParam Line(VipRightTpl right, int level) => new(GetString(right.ID, StringType.Null), right.TextAt(level));

    /// <summary>A number can be written as the text likes, such as "{0:0%}".</summary>
    public override string ToString() => value.Length == 0 ? dec
        : string.Format(dec, double.TryParse(value, CultureInfo.InvariantCulture, out var number) ? number : value);
}

/// <summary>Such a line. Opened with it.</summary>
public sealed class PrivilegeItem : SubPanelLogic
{
    public override void OnOpen(Args? args) => Write("txt_Content", args is [PrivilegeParam line] ? line.ToString() : "");
}
