/*
 * Fills two mirrored halves, the own side and the other one, from two BaseBattleInfo objects.
 * Opening and refreshing take the same path through OnOpen, so the panel can be fed again while it
 * is shown. ShowResult passes each side with the names of its children to one Show method, which
 * calls Fill for each fighter. Titles are chosen separately, by the kind of battle.
 */
namespace Vela.Client;

/// <summary>Both sides of a battle with all who fought: while it goes on, and at its end. Opened with the own side, the other one, and maybe the kind of battle.</summary>
public sealed class BattleResultPanel : PanelLogic
{
    /// <summary>
    /// Only changes the titles: Asura names the two camps, otherwise they are called own side and
    /// enemy.
    /// </summary>
    public enum ResultEnum { Nono = 0, Asura = 1 }

    const int Medals = 3;

    ResultEnum battleEnum;
    /// <summary>
    /// Taken from the own side's result alone; None means that the battle goes on.
    /// </summary>
    bool _isOver;

    /// <summary>While the battle goes on, the player asks for it.</summary>
    protected override bool ComesByItself => _isOver;

    /// <summary>News have the same words within a sentence.</summary>
    static string Title(string key) => Local(key) is { Length: > 0 } text ? char.ToUpperInvariant(text[0]) + text[1..] : "";

    public override void OnInit() => BindButton(Child<Button>("Btn_Close"), HideSelf);
    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    public override void OnOpen(Args? showParams)
    {
        // Without both sides first in the arguments, the points and lists stay as they were.
        if (showParams is [BaseBattleInfo own, BaseBattleInfo enemy, ..])
        {
            _isOver = own.result != BaseBattleResult.None;
            ShowResult(own, enemy);
        }
        battleEnum = showParams is [_, _, ResultEnum kind, ..] ? kind : ResultEnum.Nono;
        var camp = Role?.Camp ?? 0;
        // Without a camp both titles stay empty. The camps are numbered 1 and 2, so 3 - camp is
        // the other one: 3 - 1 = 2 and 3 - 2 = 1.
        Write("Txt_my", battleEnum != ResultEnum.Asura ? Title("BattleSelf") : camp == 0 ? "" : AsuraBattlePanel.TitleOf(camp));
        Write("Txt_else", battleEnum != ResultEnum.Asura ? Title("BattleEnemy") : camp == 0 ? "" : AsuraBattlePanel.TitleOf(3 - camp));
    }

    void ShowResult(BaseBattleInfo own, BaseBattleInfo enemy)
    {
        Show(own, "SelfPoint", "LeftResult", "LeftNoPart", "SelfScroll", isOwn: true);
        Show(enemy, "EnemyPoint", "RightResult", "RightNoPart", "EnemyScroll", isOwn: false);
    }

    void Show(BaseBattleInfo side, string points, string badge, string nobody, string list, bool isOwn)
    {
        Write(points, side.point.ToString());
        var sign = Child<UIImage>(badge);
        sign.sceneObject.SetActive(side.result != BaseBattleResult.None);
        // What is not Fail gets the winner's picture, None too, but then the sign has just been
        // hidden.
        BindIcon(sign, side.result == BaseBattleResult.Fail ? "common_balance_fail1" : "common_balance_win1");
        Show(nobody, side.rankList is not { Count: > 0 });
        // The index goes along because Fill shades every second row by it.
        Child<LoopList>(list).Show([.. (side.rankList ?? []).Index()], (row, entry) => Fill(row, entry.Index, entry.Item, isOwn));
    }

    void Fill(UICommonBind row, int index, BattleRankInfo fighter, bool isOwn)
    {
        BindIcon(row.Get<UIImage>("BG"), isOwn ? "common_battlefield_bluebar" : "common_battlefield_redbar");
        // The server's name follows only in a cross scene, and only for a server that is set and
        // known.
        row.Write("Txt_name", GameSceneManager.bInCrossScene() && fighter.serverId != 0 && ServerStateManager.GetInfoById(fighter.serverId.ToString()) is { } server
            ? $"{fighter.name} 【{server.AliasName}】" : fighter.name);
        row.Write("Lv", fighter.lv.ToString());
        row.Write("Txt_ramk", fighter.rank.ToString());
        row.Write("Txt_devote", fighter.point.ToString());
        row.Write("Txt_killanddie", $"{fighter.killNum}/{fighter.dieNum}/{fighter.helpNum}");
        BindPhoto(row.Get<UIImage>("Img_icon"), fighter.name, null, fighter.job, fighter.sex);
        BindIcon(row.Get<UIImage>("SexImage"), UtilTools.GetSexIcon(fighter.sex));
        // Ranks up to 3 show the medal's image.
        row.Show("Img_rank", fighter.rank <= Medals);
        row.Show("Img_se", index % 2 == 1);
        var mark = row.Get<SceneObject>("Selected")!;
        // The player's own row is found by name. Rows are filled anew, so the mark must be
        // switched off for the others as well.
        mark.SetActive(fighter.name == Role?.Name);
        if (mark.rect is not { } rect)
            return;
        // The mark sits at the inner edge, halfway up: on the right for the own side, on the left
        // and turned round for the enemy.
        rect.anchorMin = rect.anchorMax = new(isOwn ? 1 : 0, .5f);
        rect.anchoredPosition = Vector2.Zero;
        rect.localEulerAngles = new(0, 0, isOwn ? 0 : 180);
    }
}
