/*
 * Shows the rewards of one rank band and pages to the bands beside it. OnOpen hands its arguments
 * to OnRefresh, which finds the band of the given rank and lets ShowBand draw it; Turn calls
 * ShowBand again for the neighbouring ID. The arrows fit only if band IDs run without gaps from 1
 * to the number of bands.
 */
namespace Vela.Client;

/// <summary>What each place in the frontier's ranking brings. Opened with the role's own, it begins there.</summary>
public sealed class BorderAwardPanel : PanelLogic
{
    readonly RewardCells objs = new();
    /// <summary>How many bands there are, and the one that shows.</summary>
    int maxLine, currentLine;

    static BorderRankRewardsData? Bands => TemplateManager.GetTemplateData<BorderRankRewardsData>();

    public override void OnInit()
    {
        base.OnInit();
        foreach (var button in (ReadOnlySpan<string>)["ConfirmBtn", "CancelBtn"])
            BindButton(GetButton(button), HideSelf);
        BindButton(GetButton("Left"), () => Turn(-1));
        BindButton(GetButton("Right"), () => Turn(1));
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        if (showParams is not [int rank, ..])
            return;
        BindText("MyRank", Local("MyRank", rank));
        // Must be set before ShowBand, which compares with it to decide on the right arrow.
        maxLine = Bands.Alive()?.GetAll().Length ?? 0;
        if (BorderRankRewardsData.BandOf(rank) is { } band)
            ShowBand(band);
        else
            LogHelper.Error($"borderRankRewards has no data with rank:{rank}");
    }

    protected override void OnLeave() => objs.Clear();

    void Turn(int by)
    {
        // Past either end there is no template, so null comes back and the page stays as it is.
        if (Bands.Alive()?.GetTemplate(currentLine + by, allowNull: true) is { } band)
            ShowBand(band);
    }

    void ShowBand(BorderRankRewards band)
    {
        currentLine = band.ID;
        objs.Clear();
        BindText("PanelTitle", Local("AwardPanel_borderShow", band.Ranks));
        foreach (var reward in UtilsItem.ConvertToList(TemplateUtilTools.IntParse(band.GlobalRankRewards), 1, 1, 1, 1))
            objs.Add(reward, sceneObject.FindRecursively("Awards")!.transform);
        // With 5 bands, band 1 shows just the right arrow and band 5 just the left.
        GetButton("Left")!.sceneObject.SetActive(currentLine > 1);
        GetButton("Right")!.sceneObject.SetActive(currentLine < maxLine);
    }
}
