namespace Vela.Client;

/// <summary>What all titles of the role bring together, and how many it has of each group.</summary>
public sealed class TitleOverview : SubPanelLogic
{
    static readonly (string Name, TitleGroup Group)[] Bars = [("Achi", TitleGroup.Deeds), ("Act", TitleGroup.Activities), ("Other", TitleGroup.Others)];

    UICommonBind _names = null!;

    public override void OnInit()
    {
        base.OnInit();
        _names = Get<UICommonBind>()!;
    }

    public override void OnOpen(Args? args) => OnRefresh(args);

    public override void OnRefresh(Args? args)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        var sum = role.titleRecordData.GetData().Keys.Select(TitleItemData.GetPack).OfType<BasePropTpl>().Aggregate(new BasePropTpl(), static (sum, pack) => sum.CombinePack(pack)!);
        _names.Get<SceneObject>("Text_notitle")!.SetActive(!TitleProperties.Show(_names, "Tex_total_prop_", sum));
        foreach (var (name, group) in Bars)
        {
            var (held, all) = (role.GetTitleUnlockItemNumByType((int)group), TitleItemData.GetTitleItemNumByType((int)group));
            _names.Get<Slider>($"{name}Slider")!.value = all == 0 ? 0 : held / (float)all;
            _names.Get<Text>($"{name}Text")!.text = $"{held}/{all}";
        }
    }
}
