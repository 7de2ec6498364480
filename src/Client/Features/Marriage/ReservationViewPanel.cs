/*
 * Shows which couple has which wedding hour, only to look at. OnOpen listens to the role and then
 * asks the server; OnHolders joins the answer with the table of hours, and ReservationViewItem
 * draws each one. The list opens at the place that FirstToSee finds.
 */
using System.Globalization;

namespace Vela.Client;

/// <summary>Who marries when.</summary>
public sealed class ReservationViewPanel : PanelLogic
{
    readonly List<ReservationViewParam> reservationParams = [];

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        Listeners.Add(role.onGetAppointmentInfos, OnHolders);
        MessageHandler.OnRequestAppointmentInfos();
    }

    void OnHolders(Args? args)
    {
        if (args is not [Dictionary<string, ReservationViewParam> holders, ..])
            return;
        // The same list serves every answer; without clearing it the hours would pile up.
        reservationParams.Clear();
        // The table decides which hours appear and in what order; the answer only adds names and
        // states. An hour that the answer lacks gets empty names and state 0, and an id that the
        // table lacks isn't shown.
        foreach (var hour in TemplateManager.GetTemplateData<MarryAppointmentData>()?.GetData() ?? [])
        {
            var holder = holders.GetValueOrDefault(hour.ID);
            reservationParams.Add(new()
            {
                ID = int.Parse(hour.ID, CultureInfo.InvariantCulture), Time = hour.sTime, Name1 = holder?.Name1 ?? "", Name2 = holder?.Name2 ?? "", State = holder?.State ?? 0,
            });
        }
        Child<LoopList>("scroll_Reservation").Show(reservationParams, static (ReservationViewItem row, ReservationViewParam hour) => row.Open([hour]), from: FirstToSee());
    }

    /// <summary>The first hour that somebody has, or else the next one.</summary>
    int FirstToSee()
    {
        var now = UtilTools.ConvertLocSecsToMinute(UtilTools.GetTotleSeconds());
        var taken = reservationParams.FindIndex(static hour => hour.Name1.Length > 0);
        // Times are compared as text, which needs equal widths: "09:30" comes before "10:00", but
        // "9:30" would come after it. With nobody booked and now at "11:15", the hours "10:00" and
        // "12:00" give 1. If all have passed, -1 becomes 0.
        return Math.Max(0, taken >= 0 ? taken : reservationParams.FindIndex(hour => string.CompareOrdinal(hour.Time, now) >= 0));
    }
}

/// <summary>An hour in that list.</summary>
public sealed class ReservationViewItem : SubPanelLogic
{
    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [ReservationViewParam hour, ..])
            return;
        // Both names are needed; with one missing the hour is shown as empty.
        var isTaken = hour is { Name1.Length: > 0, Name2.Length: > 0 };
        Write("txt_Time", hour.Time);
        Show("root_Info", isTaken);
        Show("root_Empty", !isTaken);
        Write("txt_Name1", hour.Name1);
        Write("txt_Name2", hour.Name2);
    }
}
