/*
 * Shows whether a hunt was won, with the rewards of a win, and closes itself after a short
 * countdown. OnOpen and OnRefresh both lead to Show, which reads the server's list by position and
 * starts the timer. The item cells come from UIManager and are held in _cells until GiveCellsBack
 * returns them, on a refresh and on leaving.
 */
namespace Vela.Client;

/// <summary>How a hunt of the team has ended. It goes by itself after a moment. Opened with what the server told.</summary>
public sealed class TeamWantedResultPanel : PanelLogic
{
    const string CloseTimer = "AutoClose";
    const int Lost = 0, Won = 1, CloseSeconds = 2, Reward = 0;

    readonly List<NormalItem> _cells = [];
    UIRect _place = null!;
    UIText _countDown = null!;

    public override void OnInit()
    {
        _place = Child<UIRect>("NormalItemContainer");
        var button = Child<Button>("ChallengeBtn");
        _countDown = button.Alive()!.sceneObject.FindChild<UIText>("Text")!;
        BindButton(button, HideSelf);
    }

    public override void OnOpen(Args? showParams) => Show(showParams);

    public override void OnRefresh(Args? showParams)
    {
        // Has to come before Show, or the cells of the last result would stay beside the new ones.
        GiveCellsBack();
        Show(showParams);
    }

    void Show(Args? showParams)
    {
        if (showParams is not [ValueList told, ..])
            return;
        // Place 0 isn't read here; the result is at 1, and Lost stands in when it can't be read.
        var result = told.GetInt32(1, Lost);
        Show("SuccessPanel", result == Won);
        Show("FailedPanel", result == Lost);
        Write("result", result == Won ? "" : Local("ArenaOverPanel_ChallengeFaild"));
        if (result == Won)
            ShowSuccess(told);
        TimerManager.AddTimerCount(CloseTimer, CloseSeconds, (left, _) =>
        {
            if (left < 1)
                HideSelf();
            else if (_countDown.IsAlive())
                _countDown.text = Local("ConfirmCountDown", left);
        });
    }

    void ShowSuccess(ValueList told)
    {
        Write("times", Local("Today_Times", $"{told.GetInt32(2, 0)}/{told.GetInt32(3, 0)}"));
        Write("passTime", Local("PassTime_Hint", UtilTools.ConvertSecsToMinute(told.GetInt32(4, 0))));
        // Experience gets a cell of its own, only above 0; its ratio falls back to 1.
        if (told.GetInt64(5, 0) is > 0 and var experience && UIManager.LoadNormalItem() is { } cell)
        {
            cell.Open([new NormalItem.NormalItemParam { itemInfo = UtilsItem.GetItemInfo("Exp", 0), num = experience, ratio = told.GetFloat(6, 1) }]);
            Add(cell);
        }
        var rewards = UtilsItem.ConvertToList(Reward, 1, 1, 1, 1);
        // A piece with an ExpNumber shows that number, another one its stack.
        foreach (var piece in rewards)
            Add(UIManager.CreateNormalItem(piece.itemInfo, piece.ExpNumber != 0 ? piece.ExpNumber : piece.StackNumber, tip: true));
        ItemPickUp.AddItemInfo(rewards);
    }

    void Add(NormalItem? cell)
    {
        if (cell == null)
            return;
        cell.transform.AttachTo(_place);
        cell.sceneObject.SetActive(true);
        _cells.Add(cell);
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(CloseTimer);
        GiveCellsBack();
    }

    void GiveCellsBack()
    {
        foreach (var cell in _cells)
            UIManager.RecycleNormalItem(cell);
        // Emptied at once, so that OnLeave after a refresh doesn't recycle a cell twice.
        _cells.Clear();
    }
}
