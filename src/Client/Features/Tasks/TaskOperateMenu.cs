using static Vela.Client.CRoleObject;
using static Vela.Client.TaskType;

namespace Vela.Client;

/// <summary>The ways to bring on a task that has several, beside its entry. A press elsewhere ends the choice.</summary>
public sealed class TaskOperateMenu : UIBase
{
    const string Entry = "TaskBtn";
    const int Entries = 4;
    /// <summary>The press may be for an entry, which acts when it is let go.</summary>
    const float HideSeconds = .2f;

    /// <param name="IsThere">The game has what it leads to.</param>
    readonly record struct Way(string Text, StringType Kind, AFMFunction Needs, Action Go, bool IsThere = true);

    int curSelectTaskID;
    double _pressedAt;

    /// <summary>Offers the ways for a task; a second time for the same one, it takes them back.</summary>
    /// <param name="entry">Where the task stands.</param>
    public void Toggle(int taskID, Transform? entry)
    {
        if (taskID == curSelectTaskID)
        {
            Hide();
            return;
        }
        var ways = WaysOf(taskID);
        if (!Array.Exists(ways, IsOpen))
            return;
        (curSelectTaskID, _pressedAt) = (taskID, 0);
        for (var i = 0; i < Entries; i++)
        {
            var button = sceneObject.FindRecursively(Entry + (i + 1))!;
            button.SetActive(i < ways.Length && IsOpen(ways[i])); // each has its place, whatever isn't open yet
            if (i >= ways.Length)
                continue;
            var way = ways[i];
            button.FindChild<UIText>("Text")!.text = GetString(way.Text, way.Kind);
            BindButton(button.Get<Button>(), () =>
            {
                way.Go();
                Hide();
            });
        }
        if (entry != null)
            transform.position = entry.position;
        sceneObject.SetActive(true);
    }

    static bool IsOpen(Way way) => way.IsThere && Role?.CheckFuncActivity(way.Needs, showTip: false) == true;

    public void Hide()
    {
        curSelectTaskID = 0;
        sceneObject.SetActive(false);
    }

    /// <summary>It ends with its task.</summary>
    public void HideFor(int taskID)
    {
        if (taskID == curSelectTaskID)
            Hide();
    }

    static Way[] WaysOf(int taskID) => GetTaskTpl<CTaskTpl>(taskID) switch
    {
        { TaskType: SubType.TASK_RULE_UPGRADE_LEVEL } =>
        [
            To("554", StringType.CommonLocal, AFMFunction.AFM_EXP_COPY, "InstanceZoneTeamPanel", 1),
            To("555", StringType.CommonLocal, AFMFunction.NONE_FUNCTION_TYPE, "MapPanel"),
            To("PromoteName0", StringType.Null, AFMFunction.NONE_FUNCTION_TYPE, "StrongerPanel", 4, 0),
            To("401", StringType.PromoteSubName, AFMFunction.AFM_DAILY_TASK, nameof(TaskPanel), (int)TaskPanel.SubUIType.Daily),
        ],
        { TaskType: SubType.TASK_RULE_SUBMIT_EQUIP } task =>
        [
            To("558", StringType.CommonLocal, AFMFunction.AFM_AUCTION, "TradingPanel"),
            To("556", StringType.CommonLocal, AFMFunction.NONE_FUNCTION_TYPE, "PetReSolvePanel", taskID),
            new("557", StringType.CommonLocal, AFMFunction.NONE_FUNCTION_TYPE, () => OfferToBuy(task)),
        ],
        _ => [],
    };

    static Way To(string text, StringType kind, AFMFunction needs, string panel, params Args args) =>
        new(text, kind, needs, () => UIManager.CreatePanel(panel, true, false, args), UiPanelData.GetTpl(panel) is not null);

    /// <summary>Has a task done at once, for money.</summary>
    static void OfferToBuy(CTaskTpl task)
    {
        if (task.CompleteCost.Split(':') is not [var kind, var amount] || !int.TryParse(kind, out var capital) || !long.TryParse(amount, out var cost))
        {
            LogHelper.Error($"[Task] {task.ID} has no price: \"{task.CompleteCost}\"");
            return;
        }
        SystemPrompt.ShowMsgBox("47", Local("477", GetString(capital, StringType.CapitalType), amount), PromptType.Style.CANCEL_OK, _ =>
        {
            if (Role?.HaveEnoughMoney((MoneyRecordData.CapitalType)capital, cost, jumpTo: true, null, showTip: true) == true)
                MessageHandler.OnLogicRequestTaskOneKey(task.ID);
        }, sureText: "573");
    }

    protected override void Frame()
    {
        if (_pressedAt > 0 && Clock.RealTime - _pressedAt > HideSeconds)
            Hide();
        else if (Input.GetMouseDown(PointerButton.Left) && UIEvents.selected?.name.Contains(Entry) != true)
            _pressedAt = Clock.RealTime;
    }
}
