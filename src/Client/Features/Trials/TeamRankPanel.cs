namespace Vela.Client;

/// <summary>Who of the team has done how much on the present adventure.</summary>
public sealed class TeamRankPanel : PanelLogic
{
    const string RowPool = "Prefab_TeamRankItem";

    TeamRankPanelParam data = new();
    LoopList _rows = null!;

    public override void OnInit()
    {
        base.OnInit();
        _rows = uiComBind!.Get<LoopList>("scroll_Rank")!;
        BindButton(uiComBind.Get<Button>("btn_Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        data = new() { DamageInfos = ObjectManager.mRole?.DamageInfos ?? [] };
        LoopScrollManager.Start(_rows, data.DamageInfos.Count, FillRow, static (row, _) => UIManager.RecycleCommonUI<RankItem>(RowPool, row.sceneObject),
            _ => UIManager.LoadCommonUIs<RankItem>(RowPool, uiComBind!.Get<SceneObject>("RankItem")!).Alive()?.sceneObject);
        ObjectManager.mRole?.DamageChangedDelegate.AppendCalls(Refresh);
    }

    protected override void OnLeave()
    {
        ObjectManager.mRole?.DamageChangedDelegate.RemoveCalls(Refresh);
        LoopScrollManager.Clear(_rows);
    }

    /// <param name="args">A <see cref="TeamRankPanelParam"/>.</param>
    public void Refresh(Args? args)
    {
        if (args is not [TeamRankPanelParam told, ..])
            return;
        data = told;
        var count = data.DamageInfos.Count;
        LoopScrollManager.RefreshData(_rows, count == _rows.totalCount ? -1 : count); // somebody may have struck for the first time
    }

    void FillRow(SceneObject row, int index, bool refresh)
    {
        if (data.DamageInfos.ElementAtOrDefault(index) is { } info)
            row.Get<RankItem>()?.Open([info]);
    }
}
