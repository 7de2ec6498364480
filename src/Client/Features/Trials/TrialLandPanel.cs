/*
 * Lists the team trials as cards and tells how many tries are left today. OnOpen listens for
 * changes of the record and hands over to OnRefresh, which notes the place to jump to, writes the
 * tries and rebuilds the cards. A click on a card, or the jump, leads to ShowDetails, which covers
 * the list with the page of that trial. OnLeave closes that page, which also drops its binding and
 * model.
 */
namespace Vela.Client;

/// <summary>The trials that a team can pass, each with a page of its own. Opened with the place of one in the list it shows that one at once.</summary>
public sealed partial class TrialLandPanel : PanelLogic
{
    const int ScrollSpeed = 800, TokenTab = 4;

    readonly List<TrialLandParam> showParams = [];
    /// <summary>
    /// Place of the trial to open at once. -1 is outside the list, so it matches no card.
    /// </summary>
    int jumpID = -1;

    static TeamInsChallengeRecordData? Times => Role?.teamInsChallengeRecordData;
    static int TimesOfDay => GameConfigManager.GetIntVal("TrialLandMaxNum");
    /// <summary>
    /// The ?? applies to the whole difference: with 3 a day, 1 bought and 2 used it is 3 + (1 - 2)
    /// = 2. Without a record the full number for the day is left.
    /// </summary>
    static int TimesLeft => TimesOfDay + (Times?.GetBuyTimesByInsType((int)TeamInstanceType.Team_Boss) - Times?.GetTotalTimesByInsType((int)TeamInstanceType.Team_Boss) ?? 0);

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(Child<Button>("btn_Exchange"), static () => UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.TokenShop]));
        BindButton(Child<Button>("BtnExplain"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["TrialLand"]));
        // Shown if the shop table has an OtherShop row with the token tab; without the table it is
        // hidden.
        Show("btn_Exchange", TemplateManager.GetTemplateData<ShopTypeData>()?.GetAll().Any(static shop => (ShopPage)shop.Type == ShopPage.OtherShop && shop.SubType1 == TokenTab) == true);
        InitDetails();
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Listeners.Add(Times, OnChallengeChange);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        if (showParams is [int index, ..])
            jumpID = index;
        ShowTimes(TimesLeft == 0 ? LabelTool.RedString("0") : TimesLeft.ToString());
        ShowCards();
    }

    protected override void OnLeave() => HideDetails();

    void OnChallengeChange(RecordMode mode, int type, TeamInsChallengeRecordItem times)
    {
        ShowTimes(TimesLeft.ToString());
        // The last try may just have been used or a new one bought, which changes whether the ways
        // in are ready.
        ShowWays();
    }

    void ShowTimes(string left)
    {
        // The list and the page each have a label for this, and both are kept alike.
        foreach (var label in (string[])["txt_Times", "txt_InsTime"])
            Write(label, $"{left}/{TimesOfDay}");
        Show("btn_VipAdd", false);
    }

    void ShowCards()
    {
        // The page hangs on a card, and the cards are about to be filled anew, so it is closed
        // first.
        HideDetails();
        showParams.Clear();
        foreach (var row in TemplateManager.GetTemplateData<TeamInstaceBossData>()?.GetAll() ?? [])
            showParams.Add(new()
            {
                insID = row.ID, insTitle = GetString(row.ID, StringType.InstanceName), insName = GetString(row.NpcID, StringType.NpcName),
                insIcon = NpcData.GetTpl(row.NpcID)?.sPicture ?? "", insBG = row.sScenePic, unLockLv = row.OpenLevel, tpl = row, onClick = ShowDetails,
            });
        var cards = Child<LoopList>("scroll_Items");
        cards.Show(showParams, (TrialLandItem card, TrialLandParam trial) =>
        {
            card.Open([trial]);
            // ShowDetails needs a card, so the wanted trial opens when its card is filled. Params
            // are compared by reference, and a place outside the list gives null, which equals
            // none of them.
            if (trial == showParams.ElementAtOrDefault(jumpID))
                ShowDetails(card);
        });
        // With 5 trials the places 0 to 4 can be scrolled to; 5 is left alone.
        if (jumpID != -1 && jumpID < showParams.Count)
            LoopScrollManager.GotoIndexWithSpeed(cards, jumpID, ScrollSpeed);
    }
}
