using static Vela.Client.OPActivityState;

namespace Vela.Client;

/// <summary>Shows one special activity within a panel. It opens with its number.</summary>
public abstract class OPAViewBase : SubPanelLogic
{
    public const string OPABASETIMERKEY = "OPABaseTimerKey";
    protected const string EndsIn = "734";
    const string Over = "609", ResultsFor = "735", Taken = "73";

    string _timerKey = "";

    protected int activityID;
    /// <summary>Until the answer to what was asked is here.</summary>
    protected OneRequest Request;

    /// <summary>Asks the server, unless it still owes an answer.</summary>
    /// <param name="what">See <see cref="OneRequest.Begin"/>.</param>
    internal void Ask(Action send, object? what = null)
    {
        if (Request.Begin(what))
            send();
    }

    /// <summary>A button that takes a reward.</summary>
    /// <param name="reward">Its number, by which the view tells it from its others.</param>
    internal void FillTake(Button take, OPARewardState state, int reward, Action send)
    {
        take.ShowReady(state == OPARewardState.OPA_REWARD_STATE_EXIST ? null : Local("NotYet"));
        take.ShowOver(state == OPARewardState.OPA_REWARD_STATE_RECEIVED ? Local(Taken) : null);
        BindButton(take, () =>
        {
            if (state == OPARewardState.OPA_REWARD_STATE_EXIST)
                Ask(send, reward);
        });
    }

    /// <summary>Lists of rewards and places in the layout.</summary>
    IEnumerable<OPAComponentBase> Components
    {
        get
        {
            var found = new List<OPAComponentBase>();
            sceneObject.GetAll(found, children: true, inactive: true); // it goes after its view is out of sight
            return found;
        }
    }

    /// <summary>It fills its place.</summary>
    internal static void Place(SubPanelLogic view, Transform place)
    {
        var rect = view.sceneObject.rect!;
        rect.AttachTo(place);
        rect.Stretch();
    }

    public override void OnInit()
    {
        base.OnInit();
        foreach (var part in Components)
            part.Init();
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        activityID = args is [int id, ..] ? id : 0;
        DownloadImage();
        RegistCallback();
    }

    protected override void OnLeave()
    {
        base.OnLeave();
        DestroyTimer();
        foreach (var part in Components)
            part.Close();
    }

    protected virtual void DownloadImage()
    {
        if (OPAManager.GetOPAData<OPADataBase>(activityID) is { ActivityIcon.Length: > 0 } data && ChildIfAny<UIRawImage>("Img_Header") is { } header)
            BindTexture(header, data.ActivityIcon);
    }

    protected virtual void SetActivityTime(OPADataBase data)
    {
        Write("Text_begintime", data.ActivityStartTime);
        Write("Text_finishtime", data.ActivityEndTime);
    }

    /// <summary>Counts down until it closes for today, ends, or until its results go.</summary>
    protected virtual void SetActivityTimeDown(OPADataBase? data)
    {
        if (data is null || Role?.opActivityDoingRecordData.GetItemByID(data.ActivityID) is not { } row)
            return;
        DestroyTimer();
        _timerKey = $"{OPABASETIMERKEY}{data.ActivityID}";
        var (left, text) = (OPAManager.GetOPATimeDown(data, row.ActivityState), Child<Text>("Text_Limittime"));
        if (left < 1)
            text.text = Local(Over);
        else if (row.ActivityState is (int)OPA_STATE_BEGIN or (int)OPA_STATE_END)
            TimerManager.AddTimerCount(_timerKey, left, (seconds, _) =>
                text.text = seconds < 1 ? Local(Over) : Local(row.ActivityState == (int)OPA_STATE_END ? TextOfResults : EndsIn, UtilTools.ConvertSecs(seconds)));
    }

    /// <summary>How long the results of one that is over stay.</summary>
    protected virtual string TextOfResults => ResultsFor;

    protected virtual void DestroyTimer() => TimerManager.Destroy(_timerKey);

    /// <summary>Ends by itself when the view goes.</summary>
    protected virtual void RegistCallback()
    {
        if (Role is not { } role)
            return;
        Listeners.Add(role.OnOPAChangeCallback, OnOPADataChange);
        Follow(() => OnOPADataChange([activityID]), role.opActivityDoingRecordData); // it may end
        Listeners.Add(role.OnOPAAddCallback, OnOPADataAdd);
        Listeners.Add(role.OnOPADelCallback, OnOPADataDel);
    }

    /// <param name="args">The activity, and what in it when that isn't all.</param>
    protected virtual void OnOPADataChange(Args? args) { }
    /// <param name="args">Its row, an <see cref="OpActivityDoingRecordItem"/>.</param>
    protected virtual void OnOPADataAdd(Args? args) { }
    /// <inheritdoc cref="OnOPADataAdd"/>
    protected virtual void OnOPADataDel(Args? args) { }
}

/// <summary>A part of such a view that stands in its layout. The view makes it ready, and closes it with itself.</summary>
public abstract class OPAComponentBase : SubPanelLogic
{
}
