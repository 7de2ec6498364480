namespace Vela.Client;

/// <summary>What payments need of the login over the web.</summary>
public static partial class PayManager
{
    /// <summary>Lets its holder pay: it must never reach a log.</summary>
    public static string mToken { get; set; } = "";
    public static string mChannelId { get; set; } = "";
    public static string mConnectId { get; set; } = "";

    /// <summary>Asks for what the store says of products, where a store sells them.</summary>
    public static void RequestIAPProducts(List<string> requestList)
    {
        if (PlatformUtils.payMethod == PlatformPayMethod.IAP)
            PlatformUtils.RequestIAPProducts(string.Join(',', requestList));
    }

    /// <summary>What the account service is told of app and device.</summary>
    public static Dictionary<string, object> GetAgentStr()
    {
        var device = new Dictionary<string, object>();
        if (Config.mCurServerInfo != null)
            device["gameId"] = Config.gameId;
        device["osVersion"] = Device.SystemName;
        device["os"] = "Android";
        device["deviceId"] = PlatformUtils.GetDeviceID();
        device["deviceModel"] = Device.Model;
        device["appCode"] = Config.remotedAppVersionCode;
        device["appVersion"] = Config.remotedVersionName;
        device["appAll"] = 0;
        device["appLvl"] = Config.remotedLVLVersion;
        device["appRvl"] = 0;
        device["appPatch"] = Config.remotedPatchVersion;
        device["cpu"] = Device.ProcessorName;
        device["gpu"] = Device.GraphicsName;
        device["mem"] = Device.MemorySize.ToString();
        device["deviceType"] = "Handheld";
        device["deviceName"] = Device.Model;
        return device;
    }
}
