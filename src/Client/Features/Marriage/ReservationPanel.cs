/*
 * Lets the player pick a free hour for the wedding and order it from the server. OnOpen clears the
 * choice, listens for the hours and then asks for them; OnHours keeps the list and draws it. A
 * click goes from the ReservationItem through the hour's onClick to Choose, which draws the list
 * and the button again. Reserve sends the chosen id, and the next list of hours ends that request.
 */
using System.Globalization;

namespace Vela.Client;

/// <summary>The hours in which a wedding can begin: the two reserve one.</summary>
public sealed class ReservationPanel : PanelLogic
{
    /// <summary>
    /// What FindIndex returns when nothing matches.
    /// </summary>
    const int NoHour = -1;

    List<ReservationParam> appointmentParams = [];
    /// <summary>The chosen hour; empty for none. Rows come and go as the player scrolls.</summary>
    string _chosen = "";
    /// <summary>
    /// Reserve sends only if Begin agrees, which keeps a second click from ordering again; OnHours
    /// ends it.
    /// </summary>
    OneRequest _request;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(Child<Button>("btn_Reservation"), Reserve);
        var tips = Child("root_Tips");
        BindButton(Child<Button>("btn_Help"), () => tips.SetActive(!tips.activeSelf));
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        // The panel can be opened more than once, and a choice from last time must not be ready to
        // order.
        _chosen = "";
        Show("root_Tips", false);
        Follow(ShowNames, role.ChangesOf("Name"), role.ChangesOf(ObjPropDefine.PropMarryName), role.ChangesOf(ObjPropDefine.PropMarryWhishs));
        ShowNames();
        ShowReady();
        // Listening comes before asking, so that the answer finds its listener.
        Listeners.Add(role.OnAppointmentInfoChange, OnHours);
        MessageHandler.OnLogicSearchMarriageInfo();
        Child<ItemRow>("scroll_Rewards").ShowKinds(GameConfigManager.GetIntVal("WeddingRewardView"));
    }

    void ShowNames()
    {
        Write("txt_Name1", Role?.Name ?? "");
        Write("txt_Name2", Role?.PartnerName ?? "");
    }

    void OnHours(Args? args)
    {
        if (args is not [List<ReservationParam> hours, ..])
            return;
        appointmentParams = hours;
        _request.End();
        // A row knows only its hour, not this panel, so the way back for a click is laid into each
        // hour of a new list.
        foreach (var hour in hours)
            hour.onClick = Choose;
        ShowHours();
        // The choice outlives a new list. If somebody else has taken that hour meanwhile,
        // ShowReady finds it no longer free and asks for another.
        ShowReady();
    }

    /// <summary>First an hour is chosen, one that nobody has.</summary>
    void ShowReady() => Child<Button>("btn_Reservation").ShowReady(appointmentParams.Exists(hour => hour.id == _chosen && hour.state == APPOINTMENT_STATE.APPOINTMENT_STATE_NONE) ? null : Local("ChooseAnHour"));

    /// <summary>Where the list begins: with the first hour that somebody has, or else with the first that is free.</summary>
    internal static int FirstOf(List<ReservationParam> hours)
    {
        // With free, free, ordered this gives 2; with outdated, free it gives 1. If there is
        // neither kind, or no hour at all, Math.Max turns -1 into 0.
        var taken = hours.FindIndex(static hour => hour.state == APPOINTMENT_STATE.APPOINTMENT_STATE_ORDERED);
        return Math.Max(0, taken != NoHour ? taken : hours.FindIndex(static hour => hour.state == APPOINTMENT_STATE.APPOINTMENT_STATE_NONE));
    }

    void ShowHours() => Child<LoopList>("scrroll_Times").Show(appointmentParams, (ReservationItem row, ReservationParam hour) =>
    {
        row.Open([hour]);
        // Selection is worked out from the id at each drawing, because a row can be given another
        // hour.
        row.IsSelect = hour.id == _chosen;
    }, from: FirstOf(appointmentParams));

    /// <summary>
    /// An hour that is taken or past can be chosen too, but then ShowReady doesn't offer the
    /// reservation.
    /// </summary>
    void Choose(ReservationItem item)
    {
        _chosen = item.data?.id ?? "";
        ShowReady();
        ShowHours();
    }

    void Reserve()
    {
        // The length is tested first: int.Parse would throw on an empty text, and no request
        // should begin without an hour.
        if (_chosen.Length > 0 && _request.Begin(_chosen))
            MessageHandler.OnLogicOrderMarry(int.Parse(_chosen, CultureInfo.InvariantCulture));
    }
}

/// <summary>An hour in that list.</summary>
public sealed class ReservationItem : ChoiceItem
{
    public ReservationParam? data { get; private set; }

    public override void OnInit()
    {
        base.OnInit();
        IsSelect = false;
        // The data is read at the click, so a row that has been given another hour reports that
        // one.
        BindButton(Child<Button>("btn_Item"), () => data?.onClick?.Invoke(this), ButtonAniType.none);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [ReservationParam hour, ..])
            return;
        data = hour;
        Write("txt_Time", hour.reservationTime);
        // The three states exclude each other, so at most one flag is seen.
        foreach (var (mark, state) in (ReadOnlySpan<(string, APPOINTMENT_STATE)>)[("flag_State1", APPOINTMENT_STATE.APPOINTMENT_STATE_ORDERED),
            ("flag_State2", APPOINTMENT_STATE.APPOINTMENT_STATE_OUTDATE), ("flag_State3", APPOINTMENT_STATE.APPOINTMENT_STATE_NONE)])
            Show(mark, hour.state == state);
    }
}
