/*
 * Ties a treasure task to its place in the world. OnOpen resolves the template, the role and the
 * place, and registers a position check if the place is in the current scene. That check and the
 * arrival of an automatic walk both end in OnTimerGather, which shows or hides the dig button; the
 * button leads to StartTreasure. The id in specialID links the texts, the check and the removal in
 * OnClose.
 */
namespace Vela.Client;

/// <summary>A treasure that the role looks for: a click leads to the place, and there it can dig.</summary>
public sealed class PmpTreasureTaskItem : PmpTaskItem
{
    const string Button = PlayerMainPanel.NpcBtnKey_Treasure;
    const float DigSeconds = 5, DigDistance = 5, Near = 4, Beside = 1;

    TreasureTaskTpl? tpl;
    int specialID;

    /// <param name="args">The treasure, and whether it was there before the list.</param>
    public override void OnOpen(Args? args)
    {
        // Both values must be there, the id and the flag; with other arguments tpl is null and the
        // item hides itself.
        tpl = args is [int id, bool] ? TreasureTaskData.GetTpl(id) : null;
        if (tpl is null || Role is not { } role || TargetPositionData.GetTpl(tpl.TargetPosition) is not { } place)
        {
            LogHelper.Error($"[Task] no treasure, or no place for it: {args?.FirstOrDefault()}");
            Hide();
            return;
        }
        specialID = role.GetSpecialTaskID(SpecialTaskType.Treasure, tpl.Id);
        RefreshUI();
        if (place.SceneID == GameSceneManager.sceneID)
            CheckPosManager.Add(new(specialID, CRoleObject.OnGround(new(place.PosX, place.PosY, place.PosZ)), place.SceneID, OnTimerGather, DigDistance, null));
    }

    protected override void RefreshUI()
    {
        BindIcon(Child<UIImage>("TaskIcon"), Role!.GetTaskFlagStr(specialID));
        Show(GetString(specialID, StringType.TaskName), GetString(specialID, StringType.TaskDecs));
    }

    protected override void OnClickTaskBtn()
    {
        if (tpl is not null)
            Role?.AutoMove(tpl.TargetPosition, Near, () =>
            {
                // The check is asked again on arrival, so the button appears even if the role
                // stood inside the circle already.
                if (CheckPosManager.GetCheckPos(specialID) is { } check)
                    OnTimerGather(check);
            }, Beside, CRoleObject.AutoMoveMode.PLANE);
    }

    void OnTimerGather(CheckPos check)
    {
        if (check.isEnter)
            Role?.mPlayerMainPanel.Alive()?.ShowInteractiveBtn(Button, true, StartTreasure, null);
        else
            Role?.mPlayerMainPanel.Alive()?.HideBtn(Button, false);
    }

    void StartTreasure(Args? args)
    {
        // The id is copied before the role kneels, so the message still has it if OnClose clears
        // tpl meanwhile.
        if (tpl?.Id is { } id)
            Role?.Kneel(Button, DigSeconds, _ => MessageHandler.OnLogicTreasureCollect(id), null);
    }

    public override void OnClose()
    {
        base.OnClose();
        Role?.RemoveTask(specialID);
        Role?.mPlayerMainPanel.Alive()?.HideBtn(Button, false);
        tpl = null;
    }
}
