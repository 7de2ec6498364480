/*
 * Shows a proposal to the player with a countdown and sends the answer. OnOpen and a later refresh
 * both go through OnRefresh, which reads name, tier and seconds from the role, not from the
 * arguments. Yes and no go through Answer, which closes the panel; the close button and the end of
 * the countdown close it without sending an answer.
 */
namespace Vela.Client;

/// <summary>Somebody asks the player: yes or no, while there is time.</summary>
public sealed class MarriedSpeakPanel : PanelLogic
{
    /// <summary>
    /// The countdown is started and destroyed under this name, so both calls have to use the same.
    /// </summary>
    const string MarriedSpeakTimer = "MarriedSpeakTimer";
    const int SaidNo = 160020;

    protected override bool ComesByItself => true;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_CloseUi"), HideSelf);
        BindButton(Child<Button>("Btn_IDo"), () => Answer(PROPOSE_REPLY_RESULT.PROPOSE_REPLY_AGREE));
        BindButton(Child<Button>("Btn_Gun"), () =>
        {
            Answer(PROPOSE_REPLY_RESULT.PROPOSE_REPLY_REJECT);
            SystemText.ShowNoneSystemText(SaidNo, null);
        });
        var tips = Child<Button>("Tips");
        BindButton(Child<Button>("Btn_Explain"), () => tips.sceneObject.SetActive(true));
        BindButton(tips, () => tips.sceneObject.SetActive(false), ButtonAniType.none);
    }

    void Answer(PROPOSE_REPLY_RESULT result)
    {
        Role?.AnswerProposal(result);
        HideSelf();
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        if (Role is not { } role)
            return;
        AskAnew();
        Show("Tips", false);
        Write("Title", Local("MarriedApplyTitle", role.marriedApplyName));
        // A tier missing from the table gives the row reward 0 instead of failing.
        Child<ItemRow>("Content").Show(TemplateManager.GetTemplateData<MarryBrideData>()?.GetTemplate(role.marriedApplyType, allowNull: true)?.RewardId ?? 0);
        TimerManager.CountDown(MarriedSpeakTimer, role.MarriedApplySeconds, left => // with none left, the server says whether it is too late
        {
            Write("Text_CountDownNum", UtilTools.ConvertSecsToMinute(left));
            if (left == 0)
                HideSelf();
        });
    }

    /// <summary>
    /// A countdown left running would go on writing to a closed panel and call HideSelf on it.
    /// </summary>
    protected override void OnLeave() => TimerManager.Destroy(MarriedSpeakTimer);
}
