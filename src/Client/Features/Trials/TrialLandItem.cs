/*
 * Fills one card with a trial and reports a click on it. The card is opened with a TrialLandParam,
 * keeps it as data, and passes itself to the param's onClick, so that whoever made the param can
 * read the trial back from the card. A role below the opening level sees the lock and the needed
 * level in place of the way in. The mark for a perfect pass follows the role's record through a
 * listener.
 */
namespace Vela.Client;

/// <summary>What a card of <see cref="TrialLandPanel"/> shows.</summary>
public sealed class TrialLandParam
{
    public delegate void ClickCallBack(TrialLandItem item);

    public int insID;
    public string insTitle = "", insName = "", insIcon = "", insBG = "";
    public int unLockLv;
    /// <summary>The role has passed it as well as one can.</summary>
    public bool isPerfact;
    public required TeamInstaceBossTpl tpl;
    public ClickCallBack? onClick;
}

/// <summary>A trial on its card.</summary>
public sealed class TrialLandItem : SubPanelLogic
{
    public TrialLandParam? data { get; private set; }

    static TeamInsPerfectRecordData? Passed => Role?.teamInsPerfectRecordData;

    public override void OnInit()
    {
        base.OnInit();
        // The card and its Enter button do the same. Both look data up at the click, so a card
        // that is opened again for another trial needs no new binding.
        foreach (var button in (ReadOnlySpan<string>)["btn_InsItem", "Enter"])
            BindButton(Child<Button>(button), () => data?.onClick?.Invoke(this));
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [TrialLandParam trial, ..])
            return;
        data = trial;
        Write("txt_Title", trial.insTitle);
        Write("txt_Name", trial.insName);
        Write("txt_Level", trial.unLockLv.ToString());
        BindIcon(Child<UIImage>("img_Icon"), trial.insIcon);
        BindRawImage(Child<UIRawImage>("img_BG"), trial.insBG, bSetNativeSize: false);
        // Below the opening level: 44 is locked for a trial from 45, 45 is not. Without a role the
        // comparison is false and the card counts as open.
        var isLocked = Role?.mLevel < trial.unLockLv;
        Show("mark_Lock", isLocked);
        Show("Enter", !isLocked);
        Show("NotYet", isLocked);
        Write("NotYet", Local("ActivityOpenLevel", trial.unLockLv));
        Show("Level", !isLocked); // it says so below
        Child<ItemRow>("Prizes").Show(trial.tpl.RewardID);
        Listeners.Add(Passed?.TeamInsPerfectDelegate, ShowPerfect);
        // The listener hears of later changes, so the present state is shown by hand. It needs
        // data, which is set above.
        ShowPerfect(null);
    }

    void ShowPerfect(Args? args)
    {
        data!.isPerfact = Passed?.GetItem((int)TeamInstanceType.Team_Boss, data.insID) is not null;
        Show("mark_Perfect", data.isPerfact);
    }
}
