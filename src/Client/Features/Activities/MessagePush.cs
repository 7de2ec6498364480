namespace Vela.Client;

/// <summary>
/// The banner of the main screen: something begins soon, or goes on now. A tap leads there. It stays until the player closes it; that of a wedding goes with the party.
/// Opened with an activity and the seconds until it begins, or with -1 for a wedding and those until it ends.
/// </summary>
public sealed class MessagePush : SubPanelLogic
{
    const string MESSAGEPUSHTIMERKEY = "MessagePushTimerKey", WeddingPicture = "messagepush_86", Invitations = "InvitationPanel";
    const int Wedding = -1;

    int id;

    public override void OnInit()
    {
        BindButton(Child<Button>("Btn_close"), Hide);
        BindButton(Child<Button>("Btn_main"), OnClickEventBtn);
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [int what, int time])
            return;
        id = what;
        var row = DailyActivityData.GetTpl(id);
        Write("Text_name", row is null ? Local("EventWedding") : GetString(row.sEventName, StringType.Null));
        var picture = row?.sEventMarkBG ?? WeddingPicture;
        Child<RawImage>("Img_pic").enabled = picture.Length > 0;
        if (picture.Length > 0)
            BindRawImage(Child<RawImage>("Img_pic"), picture, bSetNativeSize: false);
        Show("Img_State1", time > 0);
        Show("Img_State2", time == 0);
        TimerManager.CountDown(MESSAGEPUSHTIMERKEY, time, left =>
        {
            if (left == 0 && id == Wedding)
                Hide();
            else
                Write("Text_TimeDown", Local("MessagePush01", id == Wedding ? UtilTools.ConvertSecs(left) : left));
        });
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(MESSAGEPUSHTIMERKEY);
        Role?.mPlayerMainPanel.Alive()?.OnPushGone();
    }

    void OnClickEventBtn()
    {
        if (id == Wedding)
            UIManager.CreatePanel(Invitations, true, false, []);
        else if (DailyActivityData.GetTpl(id) is { } row && TemplateManager.GetTemplateData<FuncRecData>()?.GetTemplate(row.LinkID.ToString(), allowNull: true) is { } way)
            SystemPrompt.ShowMsgBox("", GetString(row.sEventName, StringType.Null) + Local("ChallengContent"), PromptType.Style.CANCEL_OK, _ =>
            {
                Role?.GoToEvent(way, []);
                if (id == row.ID) // else it tells of something else by now
                    Hide();
            });
    }
}

public partial class PlayerMainPanel // the banner that tells what begins
{
    MessagePush? msgPush;
    /// <summary>What the banner tells of, 0 for nothing.</summary>
    int curMsgPushID;

    partial void InitMsgPush()
    {
        TimedActivitiesManager.UnRegistTimerActivityCallback(OnTimedActivityCallback); // the last scene's
        TimedActivitiesManager.RegistTimerActivityCallback(OnTimedActivityCallback);
    }

    void ShowPush(int activity, int seconds)
    {
        if (msgPush == null)
        {
            msgPush = uiMiddleBottom.Get<SceneObject>("MsgPushRoot")!.GetOrAdd<MessagePush>();
            msgPush.Init();
        }
        msgPush.Open([activity, seconds]);
        SystemText.MakeWay(); // what everybody hears would lie on it
    }

    internal bool HasBanner => msgPush.Alive() is { sceneObject.activeInHierarchy: true };

    public void OnTimedActivityCallback(int activity, int seconds)
    {
        if (GameSceneManager.bInCrossScene() || seconds > 0 && activity == curMsgPushID)
            return;
        curMsgPushID = activity;
        ShowPush(activity, seconds);
    }

    /// <summary>The same is news again on the next day.</summary>
    internal void OnPushGone()
    {
        curMsgPushID = 0;
        SystemText.LookAgain();
    }

    /// <summary>A wedding feast goes on for so many seconds, and the player may come.</summary>
    public void OnWeddingStarted(int seconds)
    {
        if (GameSceneManager.GetSceneMode() != SceneMode.WeddingPartyScene && IsOldForWeddings(Role?.mLevel))
            ShowPush(-1, seconds);
    }
}
