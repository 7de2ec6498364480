namespace Vela.Client;

/// <summary>The pages of "Gifts".</summary>
public enum WelfareKind { Sign = 1, SevenDay, Online, LvGift, Fund, DailyGift, Regress, Opa, CDK, Jade }

/// <summary>How it stands with one of the gifts.</summary>
public enum WelfareState
{
    canGetReward,
    /// <summary>A missed day, which can still be made up for.</summary>
    canFillReward,
    UnGetReward,
    HasGotReward,
}

/// <summary>What the game gives to those who come back, grow and stay. Opened with a <see cref="WelfareKind"/>, or with nothing for the first page.</summary>
public sealed class WelfarePanel : PagesPanel
{
    protected override IReadOnlyList<Page> Pages { get; } =
    [
        new((int)WelfareKind.Sign, "tog_Sign", nameof(WelfarePanelSign)), new((int)WelfareKind.SevenDay, "tog_SevenDay", nameof(WelfarePanelSevenDay), static () => Role?.CheckSevenDayActivity() == true),
        new((int)WelfareKind.Online, "tog_Online", nameof(WelfarePanelOnline)), new((int)WelfareKind.LvGift, "tog_Upgrade", nameof(WelfarePanelLvGift), static () => Role?.CheckLvGiftActivity() == true),
        new((int)WelfareKind.Fund, "tog_Growth", nameof(WelfarePanelFund), static () => false), // only a way leads there
        new((int)WelfareKind.DailyGift, "tog_DailyGift", nameof(WelfarePanelDailyGift)),
        new((int)WelfareKind.Regress, "tog_Regress", nameof(WelfarePanelRegress), static () => Role?.CheckRegressActivity() == true), new((int)WelfareKind.CDK, "TogCDK", nameof(WelfarePanelCDK), static () => !Config.mbVerifyVersion),
        new((int)WelfareKind.Jade, "TogJade", nameof(JadeIdent), HasHoursLeft),
    ];

    static bool HasHoursLeft() => Role?.CheckFuncActivity(CRoleObject.AFMFunction.AFM_JADE_MASTER, showTip: false) == true
        && AchieveItemData.GetAchieveItemsByMainType((int)EAchieveMainType.EACHIEVE_MAIN_TYPE_FULI)
            ?.Exists(static row => Role.GetAchivementRecordItem(row.ID) is { } record && record.state != (int)ACHIEVEMENT_STATE_TYPE.ACHIEVEMENT_STATE_TYPE_FINISHED) == true;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        MessageHandler.OnRequestOnlineTime(); // for the badge of gifts for time
        base.OnOpen(showParams);
    }
}
