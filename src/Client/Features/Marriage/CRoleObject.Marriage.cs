using System.Globalization;

namespace Vela.Client;

public partial class CRoleObject // who has asked it to marry, and who comes to its wedding
{
    const string MarriedAcceptTime = "MarriedAcceptTime";

    /// <summary>The role is a new object in each scene, but a question stays asked.</summary>
    static (string Asked, string Name, int Type, long Time, bool IsAnswered) _proposal = ("", "", 0, 0, true);

    bool HasProposal => _proposal.Asked == mstrUid;

    /// <summary>Who has asked last.</summary>
    public string marriedApplyName => HasProposal ? _proposal.Name : "";
    /// <summary>What is offered: a row of <see cref="MarryBrideData"/>.</summary>
    public int marriedApplyType => HasProposal ? _proposal.Type : 0;
    /// <summary>When that was, in the server's seconds.</summary>
    public long marriedApplyTime => HasProposal ? _proposal.Time : 0;

    /// <summary>Seconds that are left for an answer; 0 for none, and once it is given.</summary>
    public int MarriedApplySeconds =>
        !HasProposal || _proposal.IsAnswered ? 0 : (int)Math.Clamp(_proposal.Time + GameConfigManager.GetIntVal(MarriedAcceptTime) - UtilTools.GetTotleSeconds(), 0, GameConfigManager.GetIntVal(MarriedAcceptTime));

    /// <summary>To whom it is married or promised; empty for nobody.</summary>
    public string PartnerName => marryName.Length > 0 ? marryName : marryWhishs;

    /// <summary>Those who may come to its wedding.</summary>
    public List<string> guestNames { get; } = [];
    /// <summary>Gets that list and, where they are news, how many invitations there are and when the wedding begins.</summary>
    public UserDelegate OnGuestInfoChange { get; } = new();
    /// <summary>Those who would like to come.</summary>
    public List<string> guest2Names { get; } = [];
    /// <summary>Gets that list, and perhaps how many invitations are left.</summary>
    public UserDelegate OnGuestListChange { get; } = new();

    /// <summary>Gets the hours, as <see cref="ReservationParam"/>.</summary>
    public UserDelegate OnAppointmentInfoChange { get; } = new();
    /// <summary>Gets who has reserved which hour: <see cref="ReservationViewParam"/> by its number.</summary>
    public UserDelegate onGetAppointmentInfos { get; } = new();

    // The question

    internal void OnMsgReceiveMarry(ValueList args, int index)
    {
        _proposal = (mstrUid, args.GetWideStr(index, ""), args.GetInt32(index + 1, 0), args.GetInt64(index + 2, 0), false);
        mPlayerMainPanel.Alive()?.ShowMarriedInfo(MarriedApplySeconds);
        if (UIManager.GetPanelScript<MarriedSpeakPanel>() is { isShowing: true } panel)
            panel.OnRefresh(null); // the newest counts
        else
            Notices.Show<MarriedSpeakPanel>(NoticeKind.Asked, static () => _proposal.IsAnswered ? null : []);
    }

    /// <summary>The player has said yes or no: nothing asks any more.</summary>
    internal void AnswerProposal(MessageDefine.PROPOSE_REPLY_RESULT result)
    {
        MessageHandler.OnLogicReplyMarry(marriedApplyName, (int)result);
        _proposal.IsAnswered = true;
        mPlayerMainPanel.Alive()?.ShowMarriedInfo(0);
    }

    internal void OnMarryNotice(ValueList args, int index)
    {
        var (name1, name2) = (args.GetWideStr(index, ""), args.GetWideStr(index + 1, ""));
        if (UIManager.GetPanelScript<MarryNoticePanel>() is { isShowing: true } notice)
            notice.ShowNotice(name1, name2);
        else
            Notices.Show<MarryNoticePanel>(NoticeKind.Happened, [name1, name2]);
    }

    /// <summary>The other one wants to part. A box that goes without an answer says no.</summary>
    internal void OnMsgBreakMarry(ValueList args, int index)
    {
        Notices.Ask(NoticeKind.Asked, static () => SystemPrompt.ShowMsgBox("", Local("MarriedBreak", ObjectManager.mRole!.PartnerName), PromptType.Style.CANCEL_OK,
            static _ => MessageHandler.OnLogicReplyDivorce(1), funCancel: static _ => MessageHandler.OnLogicReplyDivorce(0),
            sureText: Local("Agree"), cancelText: Local("Refuse")), static () => ObjectManager.mRole is { PartnerName.Length: > 0 });
    }

    // Guests

    static void Fill(List<string> names, ValueReader rows)
    {
        names.Clear();
        names.AddRange(rows.Rows(static row => row.Text()));
    }

    internal void OnGuestInfoChanged(ValueList args, int index)
    {
        var rows = new ValueReader(args, index);
        var (number, time) = (rows.Int(), rows.Long());
        Fill(guestNames, rows);
        OnGuestInfoChange.ExecuteCalls([guestNames, number, time]);
    }

    internal void OnAddGuest(ValueList args, int index)
    {
        if (args.GetWideStr(index, "") is var name && !guestNames.Contains(name))
            guestNames.Add(name);
        OnGuestInfoChange.ExecuteCalls([guestNames]);
    }

    internal void OnAddGuestTime(ValueList args, int index) => OnGuestInfoChange.ExecuteCalls([guestNames, args.GetInt32(index, 0)]);

    internal void OnGetGuestList(ValueList args, int index)
    {
        var rows = new ValueReader(args, index);
        var number = rows.Int();
        Fill(guest2Names, rows);
        OnGuestListChange.ExecuteCalls([guest2Names, number]);
    }

    internal void OnGuestListChanged(ValueList args, int index)
    {
        foreach (var name in new ValueReader(args, index).Rows(static row => row.Text()))
            guest2Names.Remove(name);
        OnGuestListChange.ExecuteCalls([guest2Names]);
    }

    internal void OnGuestAsk(ValueList args, int index) => mPlayerMainPanel.Alive()?.ShowRedPoint(true);

    // Hours

    internal void OnAppointmentSuccessed(ValueList args, int index)
    {
        UIManager.HidePanel(nameof(ReservationPanel));
        UIManager.CreatePanel<RsvtsPanel>(true, [args.GetWideStr(index, ""), args.GetInt32(index + 1, 0), args.GetInt64(index + 3, 0)]);
    }

    /// <summary>An hour that the game doesn't have is left out.</summary>
    internal void OnGetAppointmentInfo(ValueList args, int index)
    {
        var hours = new List<ReservationParam>();
        foreach (var (id, state) in new ValueReader(args, index).Rows(static row => (row.Int().ToString(CultureInfo.InvariantCulture), (APPOINTMENT_STATE)row.Int())))
            if (MarryAppointmentData.GetTpl(id) is { } hour)
                hours.Add(new() { id = id, reservationTime = hour.sTime, state = state });
        OnAppointmentInfoChange.ExecuteCalls([hours]);
    }

    internal void OnGetAppointmentInfos(ValueList args, int index)
    {
        var holders = new Dictionary<string, ReservationViewParam>();
        foreach (var holder in new ValueReader(args, index).Rows(static row => new ReservationViewParam { ID = row.Int(), Name1 = row.Text(), Name2 = row.Text(), State = row.Int() }))
            holders[holder.ID.ToString(CultureInfo.InvariantCulture)] = holder; // the last one counts
        onGetAppointmentInfos.ExecuteCalls([holders]);
    }
}
