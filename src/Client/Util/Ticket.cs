namespace Vela.Client;

/// <summary>
/// A request whose answer comes later: a model, a picture, a row of the server. The next request for the same place closes
/// it, and so does whoever wants nothing any more. What comes for a closed one goes back to where it came from.
/// <code>
/// var ticket = Ticket.Renew(ref _title);
/// LoadAsync(path, type, args =>
/// {
///     if (ticket.Take())
///         Show(args[0]);
///     else
///         Unload(args[0]);
/// });
/// </code>
/// </summary>
public class Ticket
{
    public bool IsOpen { get; private set; } = true;

    public void Close() => IsOpen = false;

    /// <summary>The answer is here. False when nobody waits for it any more.</summary>
    public bool Take()
    {
        var wanted = IsOpen;
        IsOpen = false;
        return wanted;
    }

    /// <summary>A new request for a place. The one before is closed.</summary>
    public static Ticket Renew(ref Ticket? place)
    {
        place?.Close();
        return place = new();
    }
}
