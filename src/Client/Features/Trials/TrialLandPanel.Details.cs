/*
 * Runs the page of one trial on top of the list of cards. ShowDetails takes the clicked card,
 * fills the page from its param, loads the boss model and follows the role's AutoMatch property;
 * HideDetails undoes this. The buttons act on the trial of ins_Selected and do nothing when there
 * is none. Joining and matching send requests, and the match button's label changes when the
 * property does.
 */
namespace Vela.Client;

public sealed partial class TrialLandPanel // one trial: who waits there, what it brings, and the ways in
{
    const string AutoMatch = "AutoMatch", Sure = "573";
    const int BossPlace = 10;

    /// <summary>
    /// Cells stay here from one trial to the next; ShowRewards loads or returns just the
    /// difference.
    /// </summary>
    readonly List<NormalItem> rewardItems = [];
    TrialLandItem? ins_Selected;
    /// <summary>
    /// 0 while no match is sought. OnMatchStateChanged copies it from the role; a click does not
    /// set it.
    /// </summary>
    int matchState;

    UISceneBox BossBox => Child<UISceneBox>("box_InsBoss");
    TeamInstaceBossTpl? Selected => ins_Selected.Alive()?.data?.tpl;

    void InitDetails()
    {
        BindButton(Child<Button>("btn_TeamJoin"), OnClickJoin);
        BindButton(Child<Button>("btn_Match"), OnClickMatch);
        BindButton(Child<Button>("btn_InsClose"), HideDetails);
    }

    void ShowDetails(TrialLandItem item)
    {
        // Drops the former trial's property binding and model before new ones are made, or they
        // would pile up.
        if (ins_Selected != null)
            HideDetails();
        if (item.data is not { } trial)
            return;
        ShowPage(true);
        // Set before ShowWays, which reads the opening level through Selected.
        ins_Selected = item;
        ShowBoss(trial.tpl.NpcID);
        BindRawImage(Child<UIRawImage>("img_InsBG"), trial.insBG, bSetNativeSize: false);
        Write("txt_InsName", trial.insName);
        Write("txt_InsLevel", Local("11", trial.unLockLv));
        Write("txt_InsReward", GetString(trial.insID, StringType.InstanceReward));
        Write("txt_InsTime", $"{TimesLeft}/{TimesOfDay}");
        ShowWays();
        ShowRewards(trial.tpl.RewardID);
        BindPropManager.BindProp(Role, AutoMatch, OnMatchStateChanged, FirstCall: true);
    }

    /// <summary>Whoever gets nothing there any more can still lead friends.</summary>
    void ShowWays()
    {
        // A comparison with null is false, so without a role or a chosen trial neither button is
        // ready. That lets OnChallengeChange call this while the page is closed.
        foreach (var button in (ReadOnlySpan<string>)["btn_TeamJoin", "btn_Match"])
            Child<Button>(button).ShowReady(Role?.mLevel >= Selected?.OpenLevel && TimesLeft > 0);
    }

    void ShowBoss(int npc)
    {
        // An NPC without an avatar row gets no model, and the rest of the page is still filled.
        if (AvatarData.GetTpl(NpcData.GetTpl(npc)?.AvatarId ?? 0) is { } look)
            Instance.Get<AssemblerControl>()!.LoadUIModelByResPath(AssemblerControl.LoadModelEnum.Default, AssemblerControl.LEVELSTAGE, BossPlace, BossBox,
                UtilTools.GetResourceAssetPath(look.Bone), null, isChangeRot: true);
    }

    void ShowRewards(int reward)
    {
        var things = UtilsItem.ConvertToList(reward, 1, 1, 1, 1);
        // Surplus cells go back from the end: 5 cells for 3 things return two. With 2 cells for 4
        // things the loop below loads two more.
        while (rewardItems.Count > things.Count)
        {
            UIManager.RecycleNormalItem(rewardItems[^1]);
            rewardItems.RemoveAt(rewardItems.Count - 1);
        }
        for (var i = 0; i < things.Count; i++)
        {
            if (i == rewardItems.Count)
            {
                if (UIManager.LoadNormalItem() is not { } cell)
                    return;
                cell.transform.AttachTo(Child<ScrollView>("scroll_Rewards").content!);
                rewardItems.Add(cell);
            }
            var thing = things[i];
            rewardItems[i].Open([new NormalItem.NormalItemParam
            {
                // A thing with an ExpNumber shows that as its amount, any other the size of its
                // stack.
                itemInfo = thing.itemInfo, num = thing.ExpNumber != 0 ? thing.ExpNumber : thing.stackNumber, btnAction = () => Instance.Get<ShowTip>()!.ShowItemTip(thing.itemInfo, ShowTip.OpenType.RangTip),
            }]);
        }
    }

    /// <summary>
    /// ShowCards and OnLeave call this whether or not a trial is shown, so each step has to bear
    /// that there is none.
    /// </summary>
    void HideDetails()
    {
        BindPropManager.UnBindProp(Role, AutoMatch, OnMatchStateChanged);
        ins_Selected = null;
        Instance.Get<AssemblerControl>()?.DestoryUIModel(BossBox, AssemblerControl.LoadModelEnum.Default, destroyRoot: true);
        ShowPage(false);
    }

    /// <summary>The cross leads from the page back to the cards, and from the cards out.</summary>
    void ShowPage(bool shown)
    {
        Show("page_InsInfo", shown);
        Show("btn_Close", !shown);
    }

    void OnMatchStateChanged(IGameSceneObject? obj)
    {
        // The query writes into the field by reference, so it is reset first; without an object it
        // stays 0.
        matchState = 0;
        obj?.QueryPropInt(AutoMatch, ref matchState);
        Write("txt_FastMatch", Local(matchState == 0 ? "325" : "326"));
    }

    void OnClickJoin()
    {
        if (Role is not { } role || Selected is not { } trial)
            return;
        // Without a team the answer creates one and does not start the trial; that takes another
        // click. A team with listed members starts at once, and one with an empty list is asked
        // first.
        if (role.teamID == 0)
            Ask("578", () => MessageHandler.OnLogicTeamCreate(trial.TeamType));
        else if (role.GetTeamMemberList().Count > 0)
            Start(trial.ID);
        else
            Ask("561", () => Start(trial.ID));
    }

    static void Start(int trial) => MessageHandler.OnRequestInstanceZoneStart((int)TeamInstanceType.Team_Boss, trial, bTeam: true);

    static void Ask(string question, Action sure) =>
        SystemPrompt.ShowMsgBox("", Local(question), PromptType.Style.CANCEL_OK, _ => sure(), sureText: Local(Sure));

    /// <summary>Has the server look for a team, or for members of the role's own, and shows the page where one sees who comes.</summary>
    void OnClickMatch()
    {
        if (Selected is not { } trial)
            return;
        // The same button begins and ends the search: 1 is sent from state 0, otherwise 0, and
        // ending it opens no page.
        var begins = matchState == 0;
        MessageHandler.OnLogicTeamAutoMatch(begins ? 1 : 0, trial.TeamType);
        if (!begins)
            return;
        if (Role is { teamID: not 0 })
            UIManager.CreatePanel<MyTeamPanel>();
        else
            UIManager.CreatePanel<TeamPanel>(true, [trial.TeamType]);
    }
}
