using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>
/// The banner of the main screen: something begins soon, or goes on now. A tap leads there, and with its end it goes by itself.
/// Opened with an activity and the seconds until it begins, or with -1 for a wedding and those until it ends.
/// </summary>
public sealed class MessagePush : SubPanelLogic
{
    const string MESSAGEPUSHTIMERKEY = "MessagePushTimerKey", WeddingPicture = "messagepush_86", Invitations = "InvitationPanel";
    /// <summary>A party goes on longer than its banner, and has a button beside the map.</summary>
    const int Wedding = -1, SecondsOfWedding = 30;

    UICommonBind uiBind = null!;
    int id;
    /// <summary>Seconds since 1970.</summary>
    long _begins, _ends;

    public override void OnInit()
    {
        uiBind = Get<UICommonBind>()!;
        BindButton(uiBind.Get<Button>("Btn_close"), Hide);
        BindButton(uiBind.Get<Button>("Btn_main"), OnClickEventBtn);
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [int what, int time])
            return;
        id = what;
        var row = DailyActivityData.GetTpl(id);
        uiBind.Get<Text>("Text_name")!.text = row is null ? GetString("EventWedding", StringType.CommonLocal) : GetString(row.sEventName, StringType.Null);
        var picture = row?.sEventMarkBG ?? WeddingPicture;
        uiBind.Get<RawImage>("Img_pic")!.enabled = picture.Length > 0;
        if (picture.Length > 0)
            BindRawImage(uiBind.Get<RawImage>("Img_pic"), picture, bSetNativeSize: false);
        _begins = UtilTools.GetUtcSconds() + (row is null ? 0 : time);
        _ends = _begins + (row is null ? Math.Min(time, SecondsOfWedding) : LengthOf(row, UtilTools.GetLocalTotleSecond() + time));
        TimerManager.AddTimerCount(MESSAGEPUSHTIMERKEY, 0, (_, _) => Count());
    }

    /// <summary>The seconds of those hours that begin at a second of the day.</summary>
    static long LengthOf(DailyActivityTpl row, long start) => row.sStartTime.Split(',').Zip(row.sEndTime.Split(','))
        .Select(static hours => (Start: UtilTools.GetSecondByFormate(hours.First), End: UtilTools.GetSecondByFormate(hours.Second)))
        .MinBy(hours => Math.Abs(hours.Start - start)) is var hours ? hours.End - hours.Start : 0;

    void Count()
    {
        var (now, left) = (UtilTools.GetUtcSconds(), Math.Max(_begins - UtilTools.GetUtcSconds(), 0));
        if (now >= _ends)
        {
            Hide();
            return;
        }
        uiBind.Get<SceneObject>("Img_State1")!.SetActive(left > 0);
        uiBind.Get<SceneObject>("Img_State2")!.SetActive(left == 0);
        uiBind.Get<Text>("Text_TimeDown")!.text = UtilTools.ConvertSecsToMinute((int)left);
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(MESSAGEPUSHTIMERKEY);
        ObjectManager.mRole?.mPlayerMainPanel.Alive()?.OnPushGone();
    }

    void OnClickEventBtn()
    {
        if (id == Wedding)
            UIManager.CreatePanel(Invitations, true, false, []);
        else if (DailyActivityData.GetTpl(id) is { } row && ActivateFunctionData.GetTpl(row.LinkID)?.Way is { } way)
            SystemPrompt.ShowMsgBox("", GetString("EventGoThere", StringType.CommonLocal, [GetString(row.sEventName, StringType.Null)]), PromptType.Style.CANCEL_OK, _ =>
            {
                ObjectManager.mRole?.GoToEvent(way, []);
                Hide();
            });
    }
}

public partial class PlayerMainPanel // the banner that tells what begins
{
    MessagePush? msgPush;
    /// <summary>What the banner tells of, 0 for nothing, and the seconds that came with it.</summary>
    int curMsgPushID, curMsgPushTime;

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
        (curMsgPushID, curMsgPushTime) = (activity, seconds);
        ShowPush(activity, seconds);
    }

    /// <summary>The same is news again on the next day.</summary>
    internal void OnPushGone()
    {
        (curMsgPushID, curMsgPushTime) = (0, 0);
        SystemText.LookAgain();
    }

    /// <summary>A wedding feast goes on for so many seconds, and the player may come.</summary>
    public void OnWeddingStarted(int seconds)
    {
        if (GameSceneManager.GetSceneMode() != SceneMode.WeddingPartyScene && ActivateFunctionData.GetTpl((int)CRoleObject.AFMFunction.AFM_MARRY) is { } function && Role?.mLevel >= function.Value)
            ShowPush(-1, seconds);
    }
}
