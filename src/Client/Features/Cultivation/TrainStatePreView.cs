/*
 * Shows the training states in rising order of fight ability. Opening keeps the owning panel from
 * the first argument and fills the scroll list; each row is then opened with its own state and
 * draws itself. Closing goes through the owner, and leaving drops the reference to it.
 */
namespace Vela.Client;

/// <summary>All states of training, the weakest first. Opened with the panel that it belongs to.</summary>
public sealed class TrainStatePreView : SubPanelLogic
{
    TrainStatePanel? parent;

    public override void OnInit()
    {
        BindButton(Child<Button>("Btn_Close"), CloseSelf);
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [not null, ..])
            return;
        parent = args[0] as TrainStatePanel;
        RefreshList();
    }

    public void RefreshList()
    {
        if (TemplateManager.GetTemplateData<TrainStateData>() is not { isEmpty: false } states)
            return;
        Child<LoopList>("UIScroll").Show<TrainStatePreItem, TrainStateTpl>([.. states.GetAll().OrderBy(static state => state.FightAbility)], RefreshItem);
    }

    public static void RefreshItem(TrainStatePreItem row, TrainStateTpl state) => row.Open([state]);

    public void CloseSelf() => parent.Alive()?.OnHidePreview();

    protected override void OnLeave() => parent = null;
}

/// <summary>One of them: its sign, and what it is worth.</summary>
public sealed class TrainStatePreItem : SubPanelLogic
{
    SceneObject? ins;

    public override void OnOpen(Args? args)
    {
        // A row may be opened again for another state, so its former icon goes first. Wrong
        // arguments then leave it without one.
        OnLeave();
        if (args is not [TrainStateTpl state])
            return;
        AssetManager.ShowTrainStateIcon(ref ins, Child("TrainStatePos").transform, state.LevelID);
        Write("Name", state.Name);
        Write("Text", state.FightAbility.ToString());
        // The power needed to reach a state stands in the state before it. If state 1 has
        // NextlevelID 2 and NeedPower 500, the row of state 2 shows 500; a state that none leads
        // to shows 0.
        Write("Needs", TemplateManager.GetTemplateData<TrainStateData>()!.Query(before => before.NextlevelID == state.LevelID)?.NeedPower.ToString() ?? "0");
        Show("IsHere", state.LevelID == Role?.trainStateLevel);
    }

    protected override void OnLeave()
    {
        AssetManager.Despawn(ins);
        ins = null;
        Write("Text", "");
    }
}
