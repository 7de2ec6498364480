namespace Vela.Client;

/// <summary>A treasure that the role looks for: a click leads to the place, and there it digs.</summary>
public sealed class PmpTreasureTaskItem : PmpTaskItem
{
    const float DigSeconds = 5, Near = 4, Beside = 1;

    TreasureTaskTpl? tpl;

    /// <param name="args">The treasure, and whether it was there before the list.</param>
    public override void OnOpen(Args? args)
    {
        tpl = args is [int id, bool] ? TreasureTaskData.GetTpl(id) : null;
        if (tpl is null || TargetPositionData.GetTpl(tpl.TargetPosition) is null)
        {
            LogHelper.Error($"[Task] no treasure, or no place for it: {args?.FirstOrDefault()}");
            Hide();
            return;
        }
        RefreshUI();
    }

    protected override void RefreshUI()
    {
        if (tpl is null || Role?.GetSpecialTaskID(SpecialTaskType.Treasure, tpl.Id) is not { } key)
            return;
        BindIcon(uiBind.Get<UIImage>("TaskIcon"), Role.GetTaskFlagStr(key));
        Show(TextManager.GetString(key, TextManager.StringType.TaskName), TextManager.GetString(key, TextManager.StringType.TaskDecs));
    }

    protected override void OnClickTaskBtn()
    {
        if (tpl is not null)
            Role?.AutoMove(tpl.TargetPosition, Near, StartTreasure, Beside, CRoleObject.AutoMoveMode.PLANE);
    }

    void StartTreasure()
    {
        if (tpl?.Id is { } id)
            Role?.mPlayerMainPanel.Alive()?.StartSlider("Treasure", DigSeconds, _ => MessageHandler.OnLogicTreasureCollect(id), null);
    }
}
