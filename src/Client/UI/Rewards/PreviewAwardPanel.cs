namespace Vela.Client;

/// <summary>Shows what can be won. It is opened with the numbers of rewards, "101,102", or with a list of them.</summary>
public class PreviewAwardPanel : PanelLogic
{
    UIRect itemParent = null!;
    readonly RewardCells itemList = new();

    public override void OnInit()
    {
        base.OnInit();
        itemParent = Child<UIRect>("Content");
        BindButton(Child<Button>("CloseBtn"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        var rewards = ListPool<PackDataViewBaseItem>.Get();
        switch (showParams)
        {
            case [string { Length: > 0 } ids, ..]:
                foreach (var id in ids.Split(','))
                    rewards.AddRange(UtilsItem.ConvertToList(int.Parse(id), 1, 1, 1, 1));
                break;
            case [List<PackDataViewBaseItem> given, ..]:
                rewards.AddRange(given);
                break;
        }
        ShowAward(rewards);
    }

    /// <param name="datas">From the pool of lists, and goes back there.</param>
    public void ShowAward(List<PackDataViewBaseItem> datas)
    {
        itemList.Clear();
        foreach (var reward in datas)
            itemList.Add(reward, itemParent);
        ListPool<PackDataViewBaseItem>.Recycle(datas);
    }

    protected override void OnLeave()
    {
        itemList.Clear();
    }
}
