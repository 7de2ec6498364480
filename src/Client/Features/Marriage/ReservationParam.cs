namespace Vela.Client;

/// <summary>An hour in which a wedding can begin.</summary>
public sealed class ReservationParam
{
    public delegate void ClickCallBack(ReservationItem item);

    /// <summary>A row of <see cref="MarryAppointmentData"/>.</summary>
    public string id = "";
    public string reservationTime = "";
    public APPOINTMENT_STATE state;
    public ClickCallBack? onClick;
}

/// <summary>Who marries in an hour; without names for nobody.</summary>
public sealed class ReservationViewParam
{
    public int ID;
    public string Name1 = "", Name2 = "";
    /// <summary>An <see cref="APPOINTMENT_STATE"/>.</summary>
    public int State;
    public string Time = "";
}
