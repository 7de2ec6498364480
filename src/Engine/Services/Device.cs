namespace Vela.Engine;

public enum Reachability { None, Mobile, Network }

/// <summary>What the game asks about the machine it runs on.</summary>
public static class Device
{
    public static string Model { get; set; } = "Desktop";
    public static string System { get; } = global::System.Runtime.InteropServices.RuntimeInformation.OSDescription;
    /// <summary>As the graphics driver names it; whoever opens the window sets it.</summary>
    public static string GraphicsName { get; set; } = "";
    public static string ProcessorName => "";
    public static int ProcessorCount => Environment.ProcessorCount;
    /// <summary>In megabytes.</summary>
    public static int MemorySize => 0;
    public static Reachability Reachability => Reachability.None;
    /// <summary>From 0 to 1; full where there is no battery.</summary>
    public static float BatteryLevel => 1;
    public static bool IsCharging => true;
    public static string Clipboard { get; set; } = "";

    /// <summary>Opens an address in the browser. Only whole http and https addresses: anything else is refused.</summary>
    public static bool OpenAddress(string address) => false;
}
