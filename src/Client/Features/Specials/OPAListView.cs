using static Vela.Client.OPARewardState;

namespace Vela.Client;

/// <summary>A view that is a list: a row for each entry of the activity's data, drawn anew whenever that, the role's money or its bag has changed.</summary>
public abstract class OPAListView<TData, TEntry> : OPAViewBase where TData : OPADataBase
{
    protected TData? Data => OPAManager.GetOPAData<TData>(activityID);
    protected OpActivityDoingRecordItem? Row => Role?.opActivityDoingRecordData.GetItemByID(activityID);

    /// <summary>In the order in which they show.</summary>
    protected abstract IEnumerable<TEntry> Entries(TData data);
    protected abstract void Fill(UICommonBind row, TEntry entry);

    /// <summary>What can be taken comes first, and what was taken last.</summary>
    protected static int OrderOf(OPARewardState state) => state switch { OPA_REWARD_STATE_EXIST => 0, OPA_REWARD_STATE_RECEIVED => 2, _ => 1 };

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        Follow(Draw, Role?.moneyData, Role?.BagChanges);
        Draw();
    }

    protected override void OnOPADataChange(Args? args)
    {
        if (args is not [int id, ..] || id != activityID)
            return;
        Request.End();
        DrawSoon(Draw);
    }

    protected void Draw()
    {
        if (Data is not { } data)
            return;
        Write("Tex_Introduce", data.ActivityDesc);
        SetActivityTime(data);
        SetActivityTimeDown(data);
        Child<LoopList>(ListName).Show([.. Entries(data)], Fill);
        OnDraw(data);
    }

    protected virtual string ListName => "Content";

    /// <summary>For what stands beside the list.</summary>
    protected virtual void OnDraw(TData data) { }

    /// <summary>For rows that have a class of their own.</summary>
    protected void Open<TItem>(UICommonBind row, TEntry entry) where TItem : OPAListItem<TEntry>, new() => UIManager.ViewOn<TItem>(row.sceneObject).Open([activityID, entry]);

    protected static void ShowItems(UICommonBind row, string place, string reward) => OPARewardList.Show(row, place, reward);
}
