using System.Globalization;
using static Vela.Client.TextManager;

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

public sealed class PrivilegeItem : SubPanelLogic
{
    const string Pool = "prefab_PrivilegeItem";

    PrivilegeParam? data;
    UIText _text = null!;

    public override void OnInit() => _text = Get<UICommonBind>()!.Get<UIText>("txt_Content")!;

    public override void OnOpen(Args? args)
    {
        data = args is [PrivilegeParam line] ? line : null;
        _text.text = data?.ToString() ?? "";
    }

    /// <param name="cell">The template of a line.</param>
    public static void Show(LoopList list, SceneObject cell, List<PrivilegeParam> rights) => LoopScrollManager.Start(list, rights.Count,
        (item, index, _) => item.Get<PrivilegeItem>()!.Open([rights[index]]), static (item, _) => UIManager.RecycleCommonUI<PrivilegeItem>(Pool, item.sceneObject),
        _ => UIManager.LoadCommonUIs<PrivilegeItem>(Pool, cell).Alive()?.sceneObject);
}
