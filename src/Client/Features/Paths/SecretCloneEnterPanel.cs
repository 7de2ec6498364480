/*
 * Shows two pages about one old path: the entry page, from which it is entered or swept, and the
 * page of its first award. The entry page keeps just the row of the path and looks its record up
 * again at each use, so a change in the record reaches the sweep button without reopening. The
 * award page keeps to the record it was opened with, and stays open after a claim until the
 * server's reply for its own path arrives.
 */
namespace Vela.Client;

/// <summary>What one may find on an old path, and the way in. Opened with its row.</summary>
public sealed class SecretCloneEnterPanel : PanelLogic
{
    SecretItemTpl? mSelectItemUIData;
    /// <summary>What the record says of it now; none while it isn't open.</summary>
    CloneSceneRecordItem? mSelectItemData => Role?.cloneSceneRecordData.QueryCloneSceneDataByID(mSelectItemUIData?.ID ?? 0);

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("BtnEntry"), OnClickEnterHandler);
        BindButton(Child<Button>("BtnSweep"), OnClickSweep);
        BindButton(Child<Button>("ClosedBtn"), HideSelf);
        BindButton(Child<Button>("MaskImg"), HideSelf, ButtonAniType.none);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [SecretItemTpl path, ..])
            return;
        mSelectItemUIData = path;
        Write("labDesc", Local($"Clone{path.SceneID}"));
        // Follow redraws the button when the record changes; the call after it draws the first
        // state.
        Follow(ShowSweep, Role?.cloneSceneRecordData);
        ShowSweep();
        // A path that isn't open has no record, so its story and its things are not written.
        if (mSelectItemData is null)
            return;
        Write("labStoryContent", Local($"SecretStory_{path.SceneID}"));
        // Only the ids of the drops are used, without numbers, and empty ids are left out.
        Child<ItemRow>("Items").Show([.. UtilTools.FormatKeyNumberDot2(path.dropItems).Keys.Where(static id => id.Length > 0).Select(static id => new PackDataViewBaseItem { itemInfo = UtilsItem.GetItemInfo(id, 0) })]);
    }

    /// <summary>
    /// Stars are judged before visits. With 2 stars the reason is AllStarsFirst, however many
    /// visits are left; with 3 stars and no visit it is NoneLeftToday; with 3 stars and a visit no
    /// reason is given. A missing record counts as missing stars.
    /// </summary>
    void ShowSweep() => Child<Button>("BtnSweep").ShowReady(mSelectItemData?.maxScore != SecretCloneFirstAwardPanel.AllStars ? Local("AllStarsFirst")
        : mSelectItemData?.lastTimes > 0 ? null : Local("NoneLeftToday"));

    void OnClickEnterHandler()
    {
        // Nothing is sent for a path without a record.
        if (mSelectItemData is not null && mSelectItemUIData is { } path)
            MessageHandler.OnLogicRequestSecretSceneEnter(path.ID);
    }

    /// <summary>Whoever knows the whole path needn't walk it again.</summary>
    void OnClickSweep()
    {
        if (mSelectItemUIData is not { } path)
            return;
        if (mSelectItemData?.maxScore == SecretCloneFirstAwardPanel.AllStars)
            Role?.OnClickSweepBtn(this, path.ID);
        else
            SystemText.ShowNoneSystemText("SecretCloneEnterPanel_NoSweep", 2);
    }
}

/// <summary>What the first visit with three stars brings. Opened with a path and its record.</summary>
public sealed class SecretCloneFirstAwardPanel : PanelLogic
{
    /// <summary>
    /// The entry page measures against this number too, so sweeping and claiming ask for the same
    /// stars.
    /// </summary>
    internal const int AllStars = 3;

    SecretItemTpl? mSelectItemUIData;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("MaskImg"), HideSelf, ButtonAniType.none);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [SecretItemTpl path, CloneSceneRecordItem row, ..])
            return;
        mSelectItemUIData = path;
        // Listens before the button can send a claim, so that the reply finds this page.
        if (Role is { } role)
            Listeners.Add(role.SecretReplied, OnReciveSecret);
        Child<ItemRow>("Items").Show(
            [.. UtilTools.FormatKeyNumberDot3(path.FirstStarPass).Select(static thing => new PackDataViewBaseItem { itemInfo = UtilsItem.GetItemInfo(thing.Key, 0), stackNumber = thing.Value })]);
        // Decided once at opening: with three stars the button claims the award, with fewer it
        // only closes the page.
        var isWon = row.maxScore >= AllStars;
        Write("BtnText", Local(isWon ? "SecretCloneFirstAwardPanel_Award" : "OfflineHangUpPanel_Comfire"));
        BindButton(Child<Button>("ConfirmBtn"), isWon ? Claim : HideSelf);
    }

    void Claim()
    {
        if (mSelectItemUIData is { } path)
            MessageHandler.OnLogicRequestSecretGetAward(path.ID);
    }

    void OnReciveSecret(Core.ValueList args)
    {
        // Every reply about paths comes by here. The result of an award stands at 1 and its scene
        // at 2, hence the index.
        if ((SecretSecondMsg)args.GetInt32(0, 0) == SecretSecondMsg.SECRET_SCENE_GET_AWARD)
            OnGetFirstAwardSuccess(args, 1);
    }

    void OnGetFirstAwardSuccess(Core.ValueList args, int index)
    {
        if (args.GetInt32(index + 1, 0) != mSelectItemUIData?.SceneID)
            return; // the award of another path, whose page has closed
        // Only the result 0 brings the notice, but the page closes after a refusal as well.
        if (args.GetInt32(index, -1) == 0)
            SystemText.ShowNoneSystemText("SecretCloneFirstAwardPanel_Awardind", 2);
        HideSelf();
    }
}
