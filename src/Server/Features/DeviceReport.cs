namespace Vela.Server;

/// <summary>What a client tells of itself after each login.</summary>
/// <param name="Channel">Who sells the game there.</param>
public readonly record struct DeviceReport(string App, string Channel, string Id, string Model, string System)
{
    const int Length = 21;

    public static DeviceReport? Read(ValueList args) => args.GetCount() == Length
        ? new(args.GetString(3, ""), args.GetString(4, ""), args.GetString(7, ""), args.GetString(8, ""), args.GetString(10, ""))
        : null;
}

public partial class Player // on what it plays
{
    public DeviceReport? Device { get; private set; }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_TOKEN)]
    void OnDevice(ValueList args) => Device = DeviceReport.Read(args);
}
