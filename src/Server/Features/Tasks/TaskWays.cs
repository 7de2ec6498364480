using static Vela.Client.TaskType;
using TaskStatus = Vela.Client.TaskStatus;

namespace Vela.Server;

/// <summary>A gem was set into a worn thing.</summary>
public readonly record struct GemSetting(string Gem);

public partial class Player // tasks of the workbench, and tasks that can be brought on in several ways
{
    [Deed]
    void CountStrengthening(Strengthening piece) => ReachStrength();

    /// <summary>What is strengthened already counts, too.</summary>
    void ReachStrength()
    {
        var most = Worn.Items.Select(Container.SlotOf).Select(StepsAt).DefaultIfEmpty().Max();
        Progress(static task => task.TaskType == SubType.TASK_RULE_EQUIP_STREN_LVL, most);
    }

    [Deed]
    void CountGem(GemSetting gem) => Progress(static task => task.TaskType == SubType.TASK_RULE_JEWEL_INLAY);

    CTaskTpl? Doing(int task) => Record(Tasks).FindRow(task) is >= 0 and var row && Record(Tasks).GetRow(row)!.GetInt32(StatusColumn, 0) == (int)TaskStatus.TASK_STATUS_DOING
        ? CRoleObject.GetTaskTpl<CTaskTpl>(task) : null;

    /// <summary>Gives a piece of gear with a star from the bag for a task that asks for some.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_TASK_MSG, C2S_Task_SubMsg.C2S_TASK_SUBMSG_SUBMIT_EQUIP)]
    void OnGearForTask(ValueList args)
    {
        var (id, piece) = (args.GetInt32(1, 0), Bag.Items.FirstOrDefault(item => item.Text("UniqueID") == args.GetString(2, "")));
        if (piece is null || Doing(id) is not { TaskType: SubType.TASK_RULE_SUBMIT_EQUIP } || piece.Int("Star") < 1 || Smeltable(piece) is not EquipItemInfo gear
            || Goal(id)?.Item is { Length: > 0 } wanted && wanted != gear.strEquipType)
            return;
        Take(piece, 1, Bag);
        Progress(task => task.ID == id);
    }

    /// <summary>Pays to have a task done.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_TASK_MSG, C2S_Task_SubMsg.C2S_TASK_SUBMSG_ONEKEY_SUBMIT)]
    void OnBuyTask(ValueList args)
    {
        var id = args.GetInt32(1, 0);
        if (Doing(id)?.CompleteCost.Split(':') is [var kind, var amount] && int.TryParse(kind, out var money) && long.TryParse(amount, out var cost) && cost > 0
            && AddMoney((MoneyRecordData.CapitalType)money, -cost))
            Progress(task => task.ID == id, int.MaxValue);
    }
}
