/*
 * Shows the ranking of weddings with the faces of the players named in it. OnOpen subscribes and
 * asks for the ranking, OnRanking draws it at once and then searches for the players by name, and
 * their answers draw the list again so that HotRankItem can find the photos in
 * searchPlayerInfoDic. Each row uses one of two layouts, one for rank 1 and one for the rest.
 */
using System.Globalization;

namespace Vela.Client;

/// <summary>The merriest weddings.</summary>
public sealed class HotRankPanel : PanelLogic
{
    List<HotRankInfo> rankInfos = [];

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        // A new list instead of Clear(), because rankInfos may be the very list that the event
        // handed over. An answer to a search that comes before the ranking then draws no old rows.
        rankInfos = [];
        Listeners.Add(role.onGetHotRankInfo, OnRanking);
        Listeners.Add(role.searchInfoDelegate, _ => DrawSoon(Draw));
        MessageHandler.OnRequestHotRankInfo();
    }

    void OnRanking(Args? args)
    {
        if (args is not [List<HotRankInfo> ranking, ..])
            return;
        rankInfos = ranking;
        Draw();
        MessageHandler.OnLogicSearchPlayer(ranking.Select(static row => row.name), MessageDefine.QUERY_DATA_TYPE.QUERY_DATA_TYPE_BASE, bNow: true); // for all faces at once
    }

    void Draw() => Child<LoopList>("scroll_Rank").Show(rankInfos, static (HotRankItem row, HotRankInfo wedding) => row.Open([wedding]));
}

/// <summary>A wedding in that list. The merriest has more room.</summary>
public sealed class HotRankItem : SubPanelLogic
{
    const int First = 1, LastWithPicture = 3;

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [HotRankInfo row, ..])
            return;
        var (first, other) = (Child("root_First"), Child("root_Other"));
        var isFirst = row.rank == First;
        first.SetActive(isFirst);
        other.SetActive(!isFirst);
        sceneObject.rect!.sizeDelta = (isFirst ? first : other).rect!.sizeDelta;
        if (!isFirst)
            ShowPlace(row.rank);
        // The names of the children end in 1 or 2 by layout: rank 1 writes txt_Name1, rank 4
        // writes txt_Name2.
        var part = isFirst ? "1" : "2";
        Write($"txt_Lv{part}", row.level.ToString(CultureInfo.InvariantCulture));
        Write($"txt_Name{part}", row.name);
        Write($"txt_HotValue{part}", Local("MarryRankValue", row.hot));
        BindIcon(Child<UIImage>($"img_Sex{part}"), row.sex == 1 ? "common_sex_icon_01" : "common_sex_icon_02");
        if (Role?.searchPlayerInfoDic.GetValueOrDefault(row.name) is { } player)
            BindPhoto(Child<UIImage>($"img_Icon{part}"), player.name, player.headIcon, player.job, player.sex);
    }

    void ShowPlace(int rank)
    {
        // Ranks 2 and 3 have pictures of their own: rank 2 loads common_marryrankbg2 and
        // marryrank2, while rank 4 gets the common background and its number as text.
        var hasPicture = rank is > First and <= LastWithPicture;
        BindIcon(Child<UIImage>("img_bg2"), hasPicture ? $"common_marryrankbg{rank}" : "common_comprehensivplay_01");
        if (hasPicture)
            BindRawImage(Child<UIRawImage>("img_Rank2"), $"marryrank{rank}", bSetNativeSize: false);
        Show("img_Rank2", rank <= LastWithPicture);
        Write("txt_Rank", rank <= LastWithPicture ? "" : Local("MarryRank", rank));
    }
}
