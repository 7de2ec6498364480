/*
 * Lists titles from all groups, sums up what the held ones add, and fills a progress bar per
 * group. Opening and refreshing do the same work, reading the role's records anew. Rows are
 * TitleRow panels opened with an id alone; they look up the rest themselves and send the request
 * to wear a title.
 */
namespace Vela.Client;

/// <summary>All titles, the role's own first and then those that are soon had; what those bring together, and how many it has of each group.</summary>
public sealed class TitleOverview : SubPanelLogic
{
    /// <summary>
    /// The name is a prefix: "Achi" leads to "AchiSlider" and "AchiText".
    /// </summary>
    static readonly (string Name, TitleGroup Group)[] Bars = [("Achi", TitleGroup.Deeds), ("Act", TitleGroup.Activities), ("Other", TitleGroup.Others)];

    public override void OnOpen(Args? args) => OnRefresh(args);

    public override void OnRefresh(Args? args)
    {
        if (Role is not { } role)
            return;
        Child<LoopList>("Titles").Show(Sorted(role), static (TitleRow row, int title) => row.Open([title]));
        // Titles without a pack are skipped by OfType. The sum starts from a new pack, so a role
        // without titles gives nothing to list and "Text_notitle" appears.
        var sum = role.titleRecordData.GetData().Keys.Select(TitleItemData.GetPack).OfType<BasePropTpl>().Aggregate(new BasePropTpl(), static (sum, pack) => sum.CombinePack(pack)!);
        Show("Text_notitle", !TitleProperties.Show(Names, "Tex_total_prop_", sum));
        foreach (var (name, group) in Bars)
        {
            var (held, all) = (role.GetTitleUnlockItemNumByType((int)group), TitleItemData.GetTitleItemNumByType((int)group));
            // The cast keeps the fraction: 3 of 12 gives 0.25, where whole numbers would give 0. A
            // group without titles stays at 0 rather than dividing by zero.
            Child<Slider>($"{name}Slider").value = all == 0 ? 0 : held / (float)all;
            Write($"{name}Text", $"{held}/{all}");
        }
    }

    /// <summary>
    /// The worn title leads, then the other held ones, then the rest, with the lesser worth first
    /// within each part. If B is worn, A (worth 30) and C (worth 10) are held and D is not, the
    /// order is B, C, A, D.
    /// </summary>
    static List<int> Sorted(CRoleObject role) =>
    [
        .. Enum.GetValues<TitleGroup>().SelectMany(static group => TitleItemData.GetTitleItemsByType((int)group) ?? [])
            .OrderByDescending(title => title.ID == role.selectTitle).ThenByDescending(title => role.GetTitleRecordItem(title.ID) is not null).ThenBy(TitleProperties.Worth).Select(static title => title.ID),
    ];
}

/// <summary>A title among all: what it adds, how one gets it, and the button to wear it. Opened with its id.</summary>
public sealed class TitleRow : SubPanelLogic
{
    TitlePicture _picture = null!;
    int _title;

    public override void OnInit()
    {
        base.OnInit();
        _picture = new(Child("Picture").transform);
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [int title])
            return;
        // Loads the picture just when the row gets another title; OnClose resets the id so that a
        // reopened row loads it again.
        if (_title != title)
            _picture.Show(_title = title);
        var isHeld = Role?.GetTitleRecordItem(title) is not null;
        Write("Gives", TitleProperties.Line(TitleItemData.GetPack(title)));
        // Takes the first line of the description; a text without line breaks is used whole.
        Write("How", GetString(title, StringType.TitleDec).Split('\n')[0]);
        Show("Lock", !isHeld);
        var wear = Child<Button>("Wear");
        wear.sceneObject.SetActive(isHeld);
        wear.ShowOver(Role?.selectTitle == title ? Local("TitleWorn") : null);
        BindButton(wear, () => MessageHandler.EquipTitle(title));
    }

    public override void OnClose()
    {
        base.OnClose();
        _title = 0;
        _picture.Clear();
    }
}
