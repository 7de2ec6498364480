namespace Vela.Client;

public partial class CRoleObject // links that lead to functions of the game
{
    public void GoToEvent(FuncRecType type)
    {
        if (TemplateManager.GetTemplateData<FuncRecData>()?.GetTemplate(((int)type).ToString()) is { } row)
            GoToEvent(row, []);
    }

    /// <param name="param">What the caller has for the panel; only panels with rules of their own take it.</param>
    public void GoToEvent(FuncRecTpl tpl, Args param)
    {
        if (tpl.UIPanel.Length == 0)
            return;
        UIManager.HideAllTop();
        UIManager.CreatePanel(tpl.UIPanel, true, false, tpl.Params.Length == 0 ? [] : [TemplateUtilTools.IntParse(tpl.Params)]);
        HideTip(bHideItemTip: true);
    }
}
