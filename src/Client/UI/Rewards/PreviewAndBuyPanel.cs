/*
 * Fills a popup with reward cells and hands the decision to buy back to the caller. The static
 * Open methods wrap list, callback and label into OpenParams; OnOpen and OnRefresh both read them
 * from the arguments, so a refresh replaces everything shown. The panel itself pays for nothing
 * and only runs the callback.
 */
namespace Vela.Client;

/// <summary>Shows what a pack holds, with a button to get it.</summary>
public class PreviewAndBuyPanel : PanelLogic
{
    public class OpenParams
    {
        /// <summary>
        /// The caller's own list, not a copy; RefreshItems reads it anew each time.
        /// </summary>
        public List<PackDataViewBaseItem> listReward = [];
        public Action? onBuyCallback;
        public string btnStr = "";
    }

    OpenParams? _params;
    readonly RewardCells listNormalItems = new();

    /// <param name="btnStr">What stands on the button.</param>
    public static void Open(List<PackDataViewBaseItem> list, Action? action1, string btnStr) =>
        UIManager.CreatePanel<PreviewAndBuyPanel>(true, [new OpenParams { listReward = list, onBuyCallback = action1, btnStr = btnStr }]);

    /// <summary>The same for a reward, as the role's job gets it.</summary>
    public static void Open(int rewardID, Action? action1, string btnStr) => Open(UtilsItem.ConvertToListWithJob(rewardID, 1, 1, 1, 1), action1, btnStr);

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("CloseBtn"), HideSelf);
        BindButton(Child<Button>("cancel"), HideSelf);
        BindButton(Child<Button>("sure"), OnClickBuyItem);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        // Arguments without OpenParams leave no cells, an empty label and a button that does
        // nothing.
        _params = showParams is [OpenParams given, ..] ? given : null;
        RefreshItems();
        Write("sureText", _params?.btnStr ?? "");
    }

    public void RefreshItems()
    {
        // Without this a second refresh would add to the first: three rewards would show as six.
        listNormalItems.Clear();
        foreach (var reward in _params?.listReward ?? [])
            listNormalItems.Add(reward, Child<UIRect>("Content"));
    }

    public void OnClickBuyItem()
    {
        // With no callback the panel stays open.
        if (_params?.onBuyCallback is not { } buy)
            return;
        buy();
        HideSelf();
    }

    protected override void OnLeave()
    {
        _params = null;
        listNormalItems.Clear();
    }
}
