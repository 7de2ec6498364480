using System.Net.NetworkInformation;
using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Vela.Engine;

public enum Reachability { None, Mobile, Network }

/// <summary>How a phone is held. On its left side, its top points to the left.</summary>
public enum DeviceOrientation { Unknown, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, FaceUp, FaceDown }

/// <summary>What the game asks about the machine it runs on, with a desktop's answers.</summary>
public static unsafe class Device
{
    static string _clipboard = "";
    static Reachability _reachability;
    static bool _hearsOfNetwork;
    /// <summary>The system has told of a change. It does so on threads of its own.</summary>
    static volatile bool _hasNetworkChanged = true;

    public static string Model { get; set; } = "Desktop";
    public static DeviceOrientation Orientation { get; set; }
    public static string SystemName => RuntimeInformation.OSDescription;
    /// <summary>As the graphics driver names it.</summary>
    public static string GraphicsName { get => field ?? GraphicsDevice.Current?.Name ?? "None"; set; }
    public static string ProcessorName { get; } = FindProcessorName();

    /// <summary>In megabytes.</summary>
    public static int MemorySize { get; } = SDL_GetSystemRAM();
    /// <summary>In megabytes, as of the last look at it.</summary>
    public static int FreeMemory => GC.GetGCMemoryInfo() is { MemoryLoadBytes: > 0 } now ? (int)((now.TotalAvailableMemoryBytes - now.MemoryLoadBytes) >> 20) : MemorySize;
    /// <summary>What the game itself takes, in megabytes.</summary>
    public static int UsedMemory => (int)(Environment.WorkingSet >> 20);

    /// <summary>Bytes left where the game keeps its data.</summary>
    public static long FreeStorage => new DriveInfo(AppPaths.Data).AvailableFreeSpace;

    /// <summary>Costs nothing until the network changes.</summary>
    public static Reachability Reachability
    {
        get
        {
            if (!_hearsOfNetwork)
            {
                _hearsOfNetwork = true;
                NetworkChange.NetworkAddressChanged += static (_, _) => _hasNetworkChanged = true;
                NetworkChange.NetworkAvailabilityChanged += static (_, _) => _hasNetworkChanged = true;
            }
            if (_hasNetworkChanged)
            {
                _hasNetworkChanged = false;
                _reachability = NetworkInterface.GetIsNetworkAvailable() ? Reachability.Network : Reachability.None;
            }
            return _reachability;
        }
    }

    /// <summary>From 0 to 1; full where there is no battery.</summary>
    public static float BatteryLevel
    {
        get
        {
            int percent;
            SDL_GetPowerInfo(null, &percent);
            return percent < 0 ? 1 : percent / 100f;
        }
    }

    /// <summary>The system's clipboard; without a window, one of the game's own.</summary>
    public static string Clipboard
    {
        get => HasWindow ? SDL_GetClipboardText() ?? "" : _clipboard;
        set
        {
            _clipboard = value;
            if (HasWindow)
                SDL_SetClipboardText(value);
        }
    }

    static bool HasWindow => SDL_WasInit(SDL.SDL_InitFlags.SDL_INIT_VIDEO) != 0;

    /// <summary>Shows a page to the player; tests put their own in its place.</summary>
    public static Func<Uri, bool> Browser { get; set; } = static address => SDL_OpenURL(address.AbsoluteUri);

    /// <summary>Opens an address in the browser. Only whole http and https addresses: anything else is refused.</summary>
    public static bool OpenAddress(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps))
            return Browser(uri);
        Log.Warning($"[Device] This is no web address and isn't opened: {address}");
        return false;
    }

    static string FindProcessorName()
    {
        const string file = "/proc/cpuinfo";
        if (File.Exists(file))
            foreach (var line in File.ReadLines(file))
                if (line.StartsWith("model name") && line.IndexOf(':') is > 0 and var colon)
                    return line[(colon + 1)..].Trim();
        return Environment.GetEnvironmentVariable("PROCESSOR_IDENTIFIER") ?? RuntimeInformation.ProcessArchitecture.ToString();
    }
}
