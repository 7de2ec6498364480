/*
 * Shows the thanks for a finished download in the same window that showed its progress.
 * ChangeStage calls ShowAward for the texts and the button, MinimizePanel calls MakeAwardItems
 * when the window unfolds, and OnLeave calls ClearAward. With a role, the items become reward
 * cells and the button asks the server for them; without one, they are copies of a template and
 * the button only closes the panel.
 */
namespace Vela.Client;

public sealed partial class DownloadPanel // thanks to those who have all of it
{
    const int Orange = 4, Red = 5;

    readonly RewardCells _cells = new();
    readonly List<SceneObject> _copies = [];
    SceneObject itemGo = null!, getGo = null!;
    UIRect awartItemsParent = null!;
    bool bInit;

    void InitAward()
    {
        awartItemsParent = Child<UIRect>("AwardContainer");
        itemGo = Child("AwardItem");
        getGo = Child("Get");
    }

    void ShowAward()
    {
        // The timer rewrites lblInfo at each tick, so it has to go before the text is emptied, or
        // the checking text would come back.
        TimerManager.Destroy(DotsTimer);
        var hasRole = ObjectManager.mRole is not null;
        lblInfo.text = "";
        textTitle.text = GetString("GetAward", StringType.DownLoad);
        textTipContent.text = GetString(hasRole ? "GetAwardTip" : "GetAwardTip1", StringType.DownLoad);
        lblFunc1.text = GetString(hasRole ? "GetAward" : "Comfirm", StringType.DownLoad);
        btnFunc1.sceneObject.SetActive(true);
        BindButton(btnFunc1, hasRole ? OnClickGetAwardBtn : OnClickComfirmBtn);
        sliderProgress.value = curProgress = 1;
        textCurProgress.text = $"{100:F1}";
    }

    /// <summary>Once, when the window first shows.</summary>
    void MakeAwardItems()
    {
        // MinimizePanel gets here at each unfolding; without this the items would be added again.
        if (bInit)
            return;
        bInit = true;
        var hasRole = ObjectManager.mRole is not null;
        getGo.SetActive(hasRole);
        foreach (var item in DownloadAward.Items)
            if (hasRole)
                _cells.Add(item, awartItemsParent, named: false);
            else
                MakeCopy(item);
    }

    /// <summary>The usual cells are made for a role's eyes.</summary>
    void MakeCopy(PackDataViewBaseItem item)
    {
        var copy = Copy(itemGo);
        _copies.Add(copy);
        copy.transform.AttachTo(awartItemsParent);
        copy.SetActive(true);
        // An item without itemInfo counts as colour 0, so neither frame plays.
        var (names, color) = (copy.Get<UICommonBind>()!, item.itemInfo?.iColorLevel ?? 0);
        BindIcon(names.Get<UIImage>("ItemPic"), item.itemInfo?.strPhoto ?? "");
        BindIcon(names.Get<UIImage>("BG"), UtilsItem.GetItemFrame(color));
        names.Write("ItemCount", (item.ExpNumber != 0 ? item.ExpNumber : item.StackNumber).ToString());
        PlayFrame(names.Get<UIImageAnimation>("orange"), color == Orange);
        PlayFrame(names.Get<UIImageAnimation>("red"), color == Red);
    }

    static void PlayFrame(UIImageAnimation? frame, bool plays)
    {
        frame.Alive()?.sceneObject.SetActive(plays);
        if (plays)
            frame.Alive()?.Play();
    }

    void ClearAward()
    {
        _cells.Clear();
        foreach (var copy in _copies)
            Destroy(copy);
        _copies.Clear();
        // Lets the next unfolding fill the emptied container again.
        bInit = false;
    }

    public void OnClickGetAwardBtn()
    {
        // Ask notes the award as taken only if the request got out; otherwise it stays on offer.
        DownloadAward.Ask();
        HideSelf();
    }

    public void OnClickComfirmBtn() => HideSelf();
}
