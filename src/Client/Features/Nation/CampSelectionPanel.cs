/*
 * Lists the candidates for a camp's offices and lets the role vote for one of them or stand itself
 * for a fee. Opening draws an empty list with the apply button hidden and then sends two requests;
 * the list and the button are filled in later through RefreshApplyers and SetApplyBtn. ShowList
 * redraws every row from mApplyers and from the role's present phase and vote count, so a change
 * to any of these has to end in a call of it. Voting and applying both pass through a message box
 * before anything is sent.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>The election of the camp's officials: who stands for it, and the role's own vote.</summary>
public sealed class CampSelectionPanel : PanelLogic
{
    const string Page = "MaskBG/Buttom/", Yes = "573";
    const int Votes = 1;

    List<CampBattleApplyer> mApplyers = [];
    Button _apply = null!;
    SceneObject _fee = null!;

    static string Fee => GameConfigManager.GetConfigDataById("OfficialApplyCost");

    public override void OnInit()
    {
        base.OnInit();
        (_apply, _fee) = (ChildAt<Button>(Page + "ApplyBtn"), ChildAt(Page + "Coin"));
        BindButton("MaskBG/Top/CloseBG/BtnClose", HideSelf, isPath: true);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Follow(ShowVotes, Role?.ChangesOf("VoteNum"));
        ShowVotes();
        RefreshOfficalState();
        // Starts from an empty list, so that candidates kept from an earlier opening don't show
        // while the new answer is under way.
        RefreshApplyers([]);
        _fee.FindChild<Text>("Text")!.text = Fee;
        MessageHandler.OnLogicLoopupApplyState();
        MessageHandler.OnLogicLookupApply();
    }

    void ShowVotes()
    {
        // With one vote allowed, a VoteNum of 0 leaves 1, shown in blue, and a VoteNum of 1 leaves
        // 0, shown in red. Without a role nothing counts as spent.
        var left = Votes - (Role?.VoteNum ?? 0);
        ChildAt<Text>(Page + "Time").text =
            Local("CampSelectionPanel_VoteNum", left > 0 ? LabelTool.BlueString(left.ToString()) : LabelTool.RedString(left.ToString()), Votes);
        // The vote buttons in the rows depend on VoteNum too, so they are redrawn together with
        // the count.
        ShowList();
    }

    public void RefreshApplyers(List<CampBattleApplyer> applyers)
    {
        // Keeps the caller's list itself, not a copy: whoever changes it afterwards changes what
        // the next ShowList draws.
        mApplyers = applyers;
        ShowList();
    }

    void ShowList()
    {
        ChildAt(Page + "Layer3/Nobody").SetActive(mApplyers.Count == 0);
        ChildAt<LoopList>(Page + "Layer3/Scroll View").Show(mApplyers, FillRow);
    }

    void FillRow(UICommonBind names, CampBattleApplyer applyer)
    {
        var row = names.sceneObject;
        row.FindChild<Text>("Rank")!.text = applyer.rank.ToString();
        row.FindChild<Text>("Name")!.text = applyer.name;
        row.FindChild<Text>("VoteNum")!.text = applyer.count.ToString();
        row.FindChild<Text>("Guild")!.text = applyer.GuildName;
        var vote = row.FindChild<Button>("VoteBtn")!;
        // The phase is judged before the votes. A missing role also ends in "NotYet", so VoteNum
        // is read only where there is a role; null means that nothing speaks against voting.
        vote.ShowReady(Role?.officialState is not (ENationOfficialState.NATION_OFFICIAL_vote or ENationOfficialState.NATION_OFFICIAL_init) ? Local("NotYet") : Role.VoteNum < Votes ? null : Local("NoVoteLeft")); // the server says why not
        // The name travels with the box as argsOk and comes back as okParam, so the vote goes to
        // the candidate the box named, even if the list is redrawn meanwhile.
        BindButton(vote, () => SystemPrompt.ShowMsgBox("SystemPrompt_UI00031", Local("CampBattleSelectionPanel_VoteTip", applyer.name), PromptType.Style.CANCEL_OK,
            static box => MessageHandler.OnLogicVoteSelection((string)box!.okParam!), argsOk: applyer.name, sureText: Yes), ButtonAniType.none);
        BindButton(row.FindChild<Button>("LookBtn"), () =>
        {
            ThirdRolePanel.Show(applyer.name);
            HideSelf();
        }, ButtonAniType.none);
    }

    /// <summary>The election has gone on: whether the role may stand for it, the server tells next.</summary>
    public void RefreshOfficalState()
    {
        // Hides button and fee until SetApplyBtn decides about them. Called after SetApplyBtn,
        // this would hide them again, which is why OnOpen runs it before it asks for the state.
        _apply.sceneObject.SetActive(false);
        _fee.SetActive(false);
        WriteAt(Page + "State", Local($"CampSelectionPanel_State{(int)(Role?.officialState ?? default)}"));
        ShowList();
    }

    public void SetApplyBtn(bool visible, bool applied)
    {
        var shown = visible && Role?.officialState is (ENationOfficialState.NATION_OFFICIAL_apply or ENationOfficialState.NATION_OFFICIAL_init); // not every server tells the phase
        _apply.sceneObject.SetActive(shown);
        // Handlers go first in all cases: a button that reads as already applied stays visible but
        // gets no new one.
        _apply.onClick.Clear();
        _fee.SetActive(shown && !applied);
        if (!shown)
            return;
        _apply.ShowReady(!applied);
        WriteAt(Page + "ApplyBtn/Text", Local(applied ? "CampSelectionPanel_HasApply" : "CampSelectionPanel_Apply"));
        if (!applied)
            BindButton(_apply, AskToApply);
    }

    static void AskToApply()
    {
        var fee = UtilTools.IntParse(Fee);
        SystemPrompt.ShowMsgBox("UI_Tips", Local("CampSelectionPanel_ApplyTip", fee), PromptType.Style.CANCEL_OK, _ =>
        {
            // The money is checked on confirming, against the amount the box has named. Without a
            // role the comparison with true fails and nothing is sent.
            if (Role?.HaveEnoughMoney(CapitalType.CAPITAL_GOLD, fee, jumpTo: true, completeCallBack: null, showTip: true) == true)
                MessageHandler.OnLogicApply();
        }, sureText: Yes);
    }
}

public partial class CRoleObject // the election of its camp
{
    /// <summary>How often it has voted this time.</summary>
    public int VoteNum => ReadInt("VoteNum");
}
