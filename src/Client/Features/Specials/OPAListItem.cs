namespace Vela.Client;

/// <summary>A row of a view's list: one entry of the activity. It opens with the activity's number and the entry, anew whenever something has changed.</summary>
public abstract class OPAListItem<TEntry> : SubPanelLogic
{
    protected int activityID;
    protected TEntry shopinfo = default!;

    /// <summary>It keeps a second tap from asking again.</summary>
    protected OPAViewBase View => sceneObject.GetInParent<OPAViewBase>()!;

    public override void OnOpen(Args? args)
    {
        if (args is not [int id, TEntry entry])
            return;
        (activityID, shopinfo) = (id, entry);
        RefreshUI();
    }

    public abstract void RefreshUI();

    protected void ShowItems(string place, string reward) => OPARewardList.Show(Names, place, reward);
}
